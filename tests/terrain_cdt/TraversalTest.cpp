/*
 * Checks the walks over the mesh against plain sums. VisitTriangles and the hull functions find
 * their way from one edge to the next, while ForEachEdge runs through the stored edges without
 * regard to neighbours, so counts and areas taken from it serve as the expected values.
 */
#include "terrain/cdt/Traversal.h"

#include "terrain/cdt/Surface.h"

#include <gtest/gtest.h>

#include <random>

using namespace cdt;

namespace {

std::unique_ptr<c_cdtSurface> MakeScattered() {
    std::mt19937 random(5);
    std::uniform_real_distribution<double> place(0, 100);
    auto surface = CreateSampleSurface(-10, 110, -10, 110);
    for (int i = 0; i < 500; ++i) surface->InsertPoint(place(random), place(random), 0);
    return surface;
}

double AreaOf(const c_cdtEdge* e) {
    // SideValue is twice the area with a sign; the minus makes triangles count as positive.
    return -SideValue(*e->org, *e->Dest(), *Apex(e)) / 2;
}

}  // namespace

TEST(Traversal, VisitsTheTrianglesOfAnAreaOnce) {
    auto surface = MakeScattered();
    c_cdtMesh& mesh = *surface->GetMesh();
    const auto box = [](double x1, double y1, double x2, double y2) {
        c_BoundBox3d area;
        area.AddXY(x1, y1);
        area.AddXY(x2, y2);
        return area;
    };
    const c_BoundBox3d areas[] = {
        {},  // not valid: everything
        box(20, 30, 60, 45),
        box(50.001, 50.001, 50.002, 50.002),  // inside one triangle
        box(-1000, 40, 105, 41),              // sticks out far to the left
        box(-500, -500, 500, 500),
        box(200, 200, 300, 300),  // beside the frame
    };
    for (const c_BoundBox3d& area : areas) {
        std::size_t expected = 0;
        mesh.pools->ForEachEdge([&](const c_cdtEdge* e) {
            // Both sides of an edge are looked at, and a side without next has no triangle. A
            // triangle is met through its three edges, hence the 3 in the comparison below.
            for (const c_cdtEdge* x : {e, static_cast<const c_cdtEdge*>(e->sym)}) {
                expected += x->next && (!area.valid || FaceOverlapsArea(x, area));
            }
        });
        std::size_t visited = 0;
        VisitTriangles(
            mesh, &area, [&](c_cdtEdge*) { ++visited; }, false);
        EXPECT_EQ(3 * visited, expected) << area.minX << ", " << area.minY;
    }
}

// The stamps by which triangles are told apart run out at some time.
TEST(Traversal, GoesOnAfterManyPasses) {
    auto surface = CreateSampleSurface(0, 10, 0, 10);
    for (int i = 0; i < 70000; ++i) {
        int visited = 0;
        VisitTriangles(
            *surface->GetMesh(), nullptr, [&](c_cdtEdge*) { ++visited; }, false);
        // The empty frame is a square halved into two triangles. One that was wrongly taken for
        // visited would bring the count below 2.
        ASSERT_EQ(visited, 2) << i;
    }
}

// A field and a triangle in opposite corners of the frame: the two other corners come between them.
TEST(Traversal, HullGoesAroundEveryPieceOfGround) {
    auto surface = MakeScattered();
    for (const c_Point2d& p : {c_Point2d(5000, 5000), {5010, 5000}, {5000, 5010}}) {
        surface->InsertPoint(p.x, p.y, 0);
    }
    double ground = 0;
    surface->GetMesh()->pools->ForEachEdge([&](const c_cdtEdge* e) {
        for (const c_cdtEdge* x : {e, static_cast<const c_cdtEdge*>(e->sym)}) {
            // Met three times, so a third of the area is added each time.
            if (x->Has(CDT_INSIDE)) ground += AreaOf(x) / 3;
        }
    });

    double around = 0;
    const auto chains = FindHullChains(*surface->GetMesh());
    for (c_cdtEdge* const first : chains) {
        c_cdtEdge* e = first;
        do {
            // Adds the strip between the edge and the x axis. The sum is positive for a clockwise
            // round, so comparing it with the ground checks the direction too.
            around += (e->Dest()->x - e->org->x) * (e->Dest()->y + e->org->y) / 2;
            e = NextHullEdge(e);
        } while (e != first);
    }
    EXPECT_EQ(chains.size(), 2);
    EXPECT_NEAR(around, ground, 1e-9 * ground);

    EXPECT_TRUE(FindHullChains(*CreateSampleSurface(0, 1, 0, 1)->GetMesh()).empty());
}
