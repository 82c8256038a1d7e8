/*
 * Tests the points that IntersectPolyArc finds where a path of lines and arcs meets a surface. The
 * first test compares stations and heights with values worked out by hand on the pyramid, whose
 * edges are the sides and diagonals of a square. The second takes random paths over a scattered
 * surface and compares the number of points with a count made edge by edge, and the heights with
 * those from GetZ.
 */
#include "terrain/cdt/Profile.h"

#include "host/geometry/Arc2d.h"
#include "host/geometry/Line2d.h"
#include "host/geometry/PolyArc2d.h"
#include "terrain/cdt/Builder.h"
#include "terrain/cdt/Traversal.h"
#include "tests/terrain_cdt/Pyramid.h"

#include <gtest/gtest.h>

#include <cmath>
#include <numbers>
#include <random>

using namespace cdt;

namespace {

// A vertex is x, y and the bulge of the segment that starts there, so the bulge of the last one
// has no segment to shape.
c_PolyArc2d PathOf(std::initializer_list<c_PolyArcPoint2d> vertices) {
    c_PolyArc2d path;
    for (const c_PolyArcPoint2d& vertex : vertices) path.push_back(vertex);
    return path;
}

}  // namespace

TEST(Profile, MeetsEveryPlaceOnceInTheOrderOfTravel) {
    using std::numbers::pi, std::numbers::sqrt2;
    // Stations are lengths along the path from its first vertex. "Across" starts at x = -5 on y =
    // 2 and meets the side at x = 0, the diagonals at 2 and 8 and the far side at 10: 5, 7, 13,
    // 15. In the arc over an edge, the diagonal runs parallel to the chord at half the radius from
    // the centre, so it cuts the half circle after one sixth and five sixths of its length.
    const struct {
        const char* name;
        c_PolyArc2d path;
        std::vector<double> stations;
    } cases[] = {
        {"across", PathOf({{-5, 2, 0}, {15, 2, 0}}), {5, 7, 13, 15}},
        {"from triangle to triangle", PathOf({{1, 2, 0}, {4, 2, 0}}), {0, 1, 3}},
        {"over the middle", PathOf({{5, 1, 0}, {5, 9, 0}}), {0, 4, 8}},
        {"beside the middle within the tolerance", PathOf({{5 + 2e-6, 1, 0}, {5 + 4e-6, 9, 0}}), {0, 4, 8}},
        {"along edges", PathOf({{-1, -1, 0}, {11, 11, 0}}), {sqrt2, 6 * sqrt2, 11 * sqrt2}},
        {"from edge to edge", PathOf({{2, 2, 0}, {8, 2, 0}}), {0, 6}},
        {"with a bend on an edge", PathOf({{1, 2, 0}, {2, 2, 0}, {2, 3, 0}}), {0, 1, 2}},
        {"with a vertex twice", PathOf({{1, 2, 0}, {4, 2, 0}, {4, 2, 0}, {4, 3, 0}}), {0, 1, 3, 4}},
        {"from outside the frame", PathOf({{-1000, 5, 0}, {3, 5, 0}}), {1000, 1003}},
        {"touching a corner", PathOf({{-1, 1, 0}, {1, -1, 0}}), {sqrt2}},
        {"past the ground", PathOf({{-500, -1, 0}, {500, -1, 0}}), {}},
        {"a single vertex", PathOf({{3, 5, 0}}), {0}},
        {"half a circle around the middle", PathOf({{3, 5, -1}, {7, 5, 0}}), {0, pi / 2, 3 * pi / 2, 2 * pi}},
        {"an arc over an edge and back",
         PathOf({{2, 2.5, 1}, {3, 3.5, 0}}),
         {0, pi / sqrt2 / 6, 5 * pi / sqrt2 / 6, pi / sqrt2}},
        {"a segment too flat for an arc", PathOf({{1, 2, 1e-9}, {4, 2, 0}}), {0, 1, 3}},
    };
    auto surface = MakePyramid();
    for (const auto& one : cases) {
        ct_trStacPoints points;
        // The 100 is the station of the path's start and is added to the expected ones below.
        surface->IntersectPolyArc(one.path, points, 100);
        ASSERT_EQ(points.size(), one.stations.size()) << one.name;
        for (std::size_t i = 0; i < points.size(); ++i) {
            const c_trStacPoint& p = points[i];
            EXPECT_NEAR(p.stac, 100 + one.stations[i], 1e-5) << one.name;
            // The pyramid rises 2 for each unit from the nearest side: 4 at (2, 2), 10 at (5, 5).
            // An offset in plan is doubled in height, hence twice the tolerance of the station.
            EXPECT_NEAR(p.z, 2 * std::min({p.x, 10 - p.x, p.y, 10 - p.y}), 2e-5) << one.name;
        }
    }
}

// Against a plain count: every edge of a scattered surface that a path crosses gives one point.
TEST(Profile, MissesNoEdge) {
    std::mt19937 random(3);
    std::uniform_real_distribution<double> place(0, 100);
    c_cdtSurface surface;
    c_cdtBuilder builder(surface);
    for (int i = 0; i < 500; ++i) builder.AddPoint(place(random), place(random), place(random));
    builder.Build();

    for (int i = 0; i < 100; ++i) {
        const c_Point2d from(place(random), place(random)), to(place(random), place(random));
        // Straight, then an arc of about 140 degrees counter-clockwise, then one of about 273
        // degrees clockwise, which can leave the ground and return.
        for (const double bulge : {0.0, 0.7, -2.5}) {
            c_Arc2d arc;
            const bool isArc = arc.SetByBulge(from, to, bulge);
            ct_trStacPoints points;
            surface.IntersectPolyArc(PathOf({{from.x, from.y, bulge}, {to.x, to.y, 0}}), points, 0);
            std::size_t crossings = 0;
            surface.GetMesh()->pools->ForEachEdge([&](const c_cdtEdge* e) {
                if (!IsDataEdge(*surface.GetMesh(), e)) return;
                const c_Point2d &a = *e->org, &b = *e->Dest();
                if (!isArc) {
                    // Both products are negative when the ends of each segment lie on opposite
                    // sides of the other. An edge that is merely touched gives 0 and isn't
                    // counted.
                    crossings += SideValue(from, to, a) * SideValue(from, to, b) < 0 &&
                                 SideValue(a, b, from) * SideValue(a, b, to) < 0;
                    return;
                }
                c_Point2d p1, p2;
                // Adds the number of intersections, as an arc can cross the same edge twice.
                crossings += arc.IntersectLine({a, b, c_Line2d::Segment}, p1, p2);
            });
            for (const c_Point2d& end : {from, to}) {
                double z;
                c_cdtEdge* hint = nullptr;
                // An end of the path that lies on the ground gives a point too; GetZ tells whether
                // it does, and true adds 1.
                crossings += surface.GetZ(end.x, end.y, z, hint);
            }
            // Holds as long as a path misses the vertices: there several edges meet in one point,
            // and the plain count would be higher.
            ASSERT_EQ(points.size(), crossings) << "path " << i << ", bulge " << bulge;
            for (const c_trStacPoint& p : points) {
                double z;
                c_cdtEdge* hint = nullptr;
                ASSERT_TRUE(surface.GetZ(p.x, p.y, z, hint));
                ASSERT_NEAR(p.z, z, 1e-6);
            }
        }
    }
}
