/*
 * Checks what surfaces put into the drawing and print. A test draws something, then Drawn() counts
 * the entities the host holds and the result is compared with a whole expected picture, so a
 * leftover or doubled entity fails just as a missing one does. Entities stay in the host for the
 * length of a test, so the order of the draw calls matters. Triangulated surfaces are filled by
 * AddSquare; AddBlocks sets the fields of a grid directly, and the grid test also asks for heights
 * and sections before it draws.
 */
#include "host/commands/LibraryEntry.h"
#include "host/geometry/PolyArc2d.h"
#include "host/geometry/PolyLine2d.h"
#include "platform/database/entities/Curves.h"
#include "platform/editor/view/View.h"
#include "terrain/drawing/TinDrawing.h"
#include "terrain/surfaces/GridSurface.h"
#include "terrain/surfaces/TinSurface.h"
#include "tests/TestHost.h"
#include "tests/terrain_model/TestLanguage.h"

#include <gtest/gtest.h>
#include <map>

namespace {

// Numbers of entities by kind, layer and colour.
using Picture = std::map<std::string, int>;

class SurfaceDrawing : public testing::Test {
protected:
    // The host member is complete before this body runs and is destroyed after the body of the
    // destructor, so both messages reach the entry point while the host exists.
    SurfaceDrawing() { PylonEntryPoint(AcRx::kInitAppMsg, nullptr); }
    ~SurfaceDrawing() override { PylonEntryPoint(AcRx::kUnloadAppMsg, nullptr); }

    // The key joins class, layer and colour with spaces, for example "AcDbPoint vexo_points 256".
    // 256 is the platform's colour number for ByLayer.
    Picture Drawn() const {
        Picture picture;
        for (const AcDbEntity* entity : host.All())
            ++picture[entity->isA()->name + " " + entity->layer() + " " + std::to_string(entity->colour())];
        return picture;
    }

    TestHost host;
};

// A square of four triangles around (0, 0), with a break line from there to a corner.
void AddSquare(c_trPovrsinaCdt& surface) {
    for (const c_Point2d& p : {c_Point2d(-10, -10), {10, -10}, {10, 10}, {-10, 10}, {0, 0}})
        surface.AddPoint(p.x, p.y, 5);
    // Both ends repeat points added above with the same height, so the break line lies on an
    // existing edge and adds no triangle.
    surface.GetTriangulation().InsertConstraint({0, 0, 5}, {10, 10, 5});
}

// The first corner is repeated at the end to close the ring; a and b are opposite corners.
c_PolyLine2d MakeSquare(const c_Point2d& a, const c_Point2d& b) {
    return {a, {b.x, a.y}, b, {a.x, b.y}, a};
}

}  // namespace

TEST_F(SurfaceDrawing, ReplacesOrAddsEachPictureOfATin) {
    c_trPovrsinaCdt surface;
    surface.Draw();
    EXPECT_EQ(Drawn(), Picture{}) << "there is nothing yet";
    AddSquare(surface);

    const Picture overview = {{"AcDb3dPolyline vexo_triangles 256", 1},
                              {"AcDb3dPolyline vexo_boundary 256", 1},
                              {"AcDb3dPolyline vexo_cdt 256", 1}};
    surface.DrawOutline();
    surface.Draw();
    EXPECT_EQ(Drawn(), overview);
    EXPECT_EQ(GetView().center, (AcGePoint2d{-10, -10})) << "the frame is in the middle";

    c_PolyLine2d corner = MakeSquare({9, 9}, {11, 11});
    c_PolyLine2d middle = MakeSquare({-1, -1}, {1, 1});
    const std::vector<c_PolyLine2d*> polygons{&corner, &middle};
    // The two left corners have x = -10, exactly on the side of this box, so its border has to
    // count as inside.
    const AcGeBoundBlock2d left({-10, -11}, {-5, 11});
    EXPECT_EQ(surface.DrawPoints(&left, nullptr), 2);
    // The polygons hold (10, 10) and (0, 0). With the two points of the box that makes the 4
    // expected below: a second call adds to the points of the first, and a call with neither box
    // nor polygons draws none and removes none.
    EXPECT_EQ(surface.DrawPoints(nullptr, &polygons), 2);
    EXPECT_EQ(surface.DrawPoints(nullptr, nullptr), 0);
    surface.DrawTriangles(nullptr);
    Picture all = overview;
    all["AcDbPoint vexo_points 256"] = 4;
    all["AcDb3dPolyline vexo_triangles 7"] = 4;
    // Four triangles over five points have 8 edges: 4 sides and 4 spokes to the middle. The break
    // line comes on top as the single AcDbLine.
    all["AcDb3dPolyline vexo_triangles 253"] = 8;
    all["AcDbLine vexo_triangles 1"] = 1;
    EXPECT_EQ(Drawn(), all);

    // The surface of a file finds what was drawn before.
    RecordWriter out;
    surface.Write(out);
    RecordReader in(out.Data());
    c_trPovrsinaCdt back;
    ASSERT_TRUE(back.Read(in));
    c_PolyArc2d path;
    path.AddVertex(-5, 0, 0);
    path.AddVertex(5, 0, 0);
    const Picture crossings = {{"AcDbPolyline cdt_intersect 256", 1},
                               {"AcDbCircle cdt_intersect 1", 3},
                               {"AcDbLine cdt_intersect 2", 1}};
    back.DrawIntersections(path);
    // Drawn twice but expected once, so the second call replaces the first. EraseDrawing then
    // removes the other layers, though another object drew them, and leaves the crossings.
    back.DrawIntersections(path);
    back.EraseDrawing();
    EXPECT_EQ(Drawn(), crossings);

    // Without a current database drawing must do nothing; the same box gave 2 points above.
    SetCurrentDatabase(nullptr);
    back.Draw();
    EXPECT_EQ(back.DrawPoints(&left, nullptr), 0);
}

TEST_F(SurfaceDrawing, ShowsTheEdgesOfATestSurface) {
    const auto surface = cdt::CreateSampleSurface(0, 10, 0, 20);
    host.Type();
    EXPECT_TRUE(cdt::DrawTest(*surface));
    EXPECT_TRUE(cdt::DrawTest(*surface));
    EXPECT_EQ(Drawn(), (Picture{{"AcDb3dPolyline vexo_triangles 253", 2}}));
    EXPECT_EQ(host.Output(), "\nvexo.cdt: Drawn 2 triangles.\nvexo.cdt: Drawn 2 triangles.");

    host.Type();
    cdt::ShowEdge(*surface, 1, 0);
    const std::string first = host.Output();
    // Edge e 1 runs up the left side from (0, 0) to (0, 20), so there is no triangle on its left.
    // That is why onext, dprev, lnext and lprev are NULL, while the neighbours on its right exist.
    EXPECT_EQ(first, R"(
********************
edge= e 1 next=NULL (NULL) non-constraint  org(0.00,0.00)  dest(0.00,20.00) 
sym= e 1.sym next= e 2 non-constraint  org(0.00,20.00)  dest(0.00,0.00) 
--------------------
onext= NULL
oprev=  e 5 next= e 1 non-constraint  org(0.00,0.00)  dest(10.00,20.00) 
dnext=  e 2.sym next= e 5.sym non-constraint  org(10.00,20.00)  dest(0.00,20.00) 
dprev= NULL
--------------------
lnext= NULL
lprev= NULL
rnext=  e 5.sym next= e 3 non-constraint  org(10.00,20.00)  dest(0.00,0.00) 
rprev=  e 2 next=NULL (NULL) non-constraint  org(0.00,20.00)  dest(10.00,20.00) )");
    host.Type();
    // The segment runs from (0, 20) down to (0, 0), against the direction of e 1, and must still
    // find that edge and print it the same way.
    cdt::ShowEdgesOnSegment(*surface, 0, 20, 0, 0);
    EXPECT_EQ(host.Output(), first);
    host.Type();
    cdt::ShowEdge(*surface, 3, 7);
    EXPECT_EQ(host.Output(), "vexo.cdt: invalid filter edge num!");
}

namespace {

// Two blocks of 3 by 3 nodes side by side, 1 apart, with the height x + 10 * y.
void AddBlocks(c_trPovrsinaGrid& grid) {
    grid.blockWidth = grid.blockHeight = 3;
    c_trGridBlock* previous = nullptr;
    for (const double x0 : {0.0, 3.0}) {
        c_trGridColumn& column = grid.columns.emplace_back();
        column.x0 = x0;
        // The blocks live on the heap, so the raw links between neighbours hold even if the
        // columns move when another one is added.
        auto& block = column.blocks.emplace_back(std::make_unique<c_trGridBlock>());
        block->x0 = block->xmin = x0;
        block->xmax = x0 + 3;
        block->ymax = 3;
        block->nx = block->ny = 3;
        // Heights are stored by column: heights[i][j] belongs to x0 + i and y = j.
        for (int i = 0; i < 3; ++i) block->heights.push_back({x0 + i, x0 + i + 10, x0 + i + 20});
        block->left = previous;
        if (previous) previous->right = block.get();
        previous = block.get();
    }
}

}  // namespace

TEST_F(SurfaceDrawing, GridsHaveHeightsBetweenTheirNodes) {
    const TestLanguage language;
    c_trPovrsinaGrid grid;
    AddBlocks(grid);
    constexpr double None = -1;
    // (2.5, 1.5) lies between the last nodes of the left block and the first of the right one, so
    // 2.5 + 15 = 17.5 needs the link between them. None is below every height here and shows that
    // a failed GetZ leaves z alone.
    const struct {
        c_Point2d place;
        double z;
    } cases[] = {{{0, 0}, 0},        {{0.5, 0.25}, 3}, {{2.5, 1.5}, 17.5},
                 {{3.75, 1}, 13.75}, {{5.5, 1}, None},  // no block to the right
                 {{1, 2.5}, None},                      // none above
                 {{9, 9}, None}};
    for (const auto& one : cases) {
        double z = None;
        EXPECT_EQ(grid.GetZ(one.place.x, one.place.y, z), one.z != None);
        EXPECT_DOUBLE_EQ(z, one.z);
    }
    ct_trStacPoints section;
    // Direction 0 cuts along y: 0, 0.5, 1 and 1.5 have heights, while y = 2 is the last row with
    // no cell above it. The next cut runs along x from 0 to 4.5, which makes 10.
    EXPECT_EQ(grid.GetSection({2, 1}, 0, 0.5, 9, 9, section), 4);
    EXPECT_EQ(grid.GetSection({2, 1}, std::acos(0), 0.5, 9, 9, section), 10) << "over both blocks";
    for (const c_trStacPoint& p : section) EXPECT_DOUBLE_EQ(p.z, p.x + 10);
    const auto place = grid.CreatePos(2, 1);
    EXPECT_TRUE(place->IsValid());
    // The move is evaluated first: x = 9 is off the grid, so it must fail and also leave the place
    // invalid.
    EXPECT_FALSE(grid.MovePos(*place, 7, 0) || place->IsValid());

    const AcGeBoundBlock2d area({0, 0}, {1, 1});
    c_PolyLine2d corner = MakeSquare({4.5, 1.5}, {9, 9});
    const std::vector<c_PolyLine2d*> polygons{&corner};
    host.Type();
    // The box holds 4 nodes and the polygon only (5, 2). Nodes in either of them are drawn.
    EXPECT_EQ(grid.DrawPoints(&area, &polygons), 5);
    EXPECT_TRUE(host.HasPrinted("TrRes 50003: 5 ")) << host.Output();
    EXPECT_EQ(Drawn(), (Picture{{"AcDbPoint vexo_grid 256", 5}}));
    grid.Draw();
    // Unlike on a TIN, the points are gone after Draw, and the two blocks give two polylines.
    EXPECT_EQ(Drawn(), (Picture{{"AcDb3dPolyline vexo_grid 256", 2}}));
    grid.EraseDrawing();
    EXPECT_EQ(Drawn(), Picture{});
}
