/*
 * Checks the heights that a terrain surface gives after its points and strings change, and the
 * profiles made from it along curves. The fixture fills one surface with a regular slope whose
 * height is 300 + x / 10, so expected values can be worked out by hand. HeightAt asks through the
 * application by surface id, and Profile turns collected points into pairs of station and height.
 * Tests change the data through the host's terrain, the surface or the application, and then ask
 * again without an explicit rebuild. The last test replaces the ground by a Civil surface that is
 * reached through a loaded bridge.
 */
#include "platform/database/entities/Polylines.h"
#include "platform/geometry/CurveOperations.h"
#include "terrain/model/PointsOnCurve.h"
#include "terrain/surfaces/CivilSurfaceBridge.h"
#include "tests/terrain_model/TerrainHost.h"

#include <gtest/gtest.h>

#include <filesystem>

namespace {

// A slope of 100 m by 100 m, measured every 10 m, that rises by 1 m in 10 m along x.
class SurfaceHeights : public testing::Test {
protected:
    SurfaceHeights() {
        for (int i = 0; i <= 10; ++i)
            for (int j = 0; j <= 10; ++j) surface.AddImportedTocka({i * 10.0, j * 10.0, 300.0 + i}, "", "");
    }
    // Adds a string to the surface's group of constraints. With constraint false it stays in that
    // group but doesn't shape the ground.
    c_RuTrNizId AddString(const AcGePoint3dArray& vertices, bool constraint = true) {
        c_RuTrNiz niz;
        niz.constraint = constraint;
        const c_RuTrNizId id =
            host.Terrain().AddNiz(surface.EnsureSkupNizov(SkupNizovType::Constraints)->id, niz);
        for (const AcGePoint3d& vertex : vertices)
            EXPECT_TRUE(host.Terrain().AddTockaToNiz(id, c_RuTrTocka(vertex, true)));
        return id;
    }
    // GetZ leaves z alone where there is no height, so -1 means none; real heights here lie far
    // above it.
    double HeightAt(double x, double y) {
        double z = -1;
        GetZeminApp()->GetZ(surface.GetId(), x, y, z);
        return z;
    }
    // In each pair x is the station along the curve and y the height.
    static AcGePoint2dArray Profile(const c_RuTrTockeOnCurve& points) {
        AcGePoint2dArray profile;
        points.GetPoints2d(profile);
        return profile;
    }

    // Must stay the first member: the surface reference below is taken from it during
    // construction.
    TerrainHost host;
    c_RuTrPovrsina& surface = host.Surface();
    c_ZeminApp& app = *GetZeminApp();
    // No surface has this id; functions that look one up answer -1 for it.
    const c_RuTrPovrsinaId missing{99};
};

TEST_F(SurfaceHeights, FollowEveryChangeOfTheData) {
    EXPECT_DOUBLE_EQ(HeightAt(55, 52), 305.5);
    const c_RuTrTockaId top = surface.AddManualTocka({55, 52, 320}, "", "");
    // The point itself is asked for, so its height must come back exactly. Without it the slope
    // gives 300 + 5.5 = 305.5 again.
    EXPECT_EQ(HeightAt(55, 52), 320);
    app.SetTockaPoint(top, {55, 52, 310});
    EXPECT_EQ(HeightAt(55, 52), 310);
    host.Terrain().RemoveTocka(top);
    EXPECT_DOUBLE_EQ(HeightAt(55, 52), 305.5);

    const c_RuTrNizId wall = AddString({{33, 33, 350}, {33, 77, 350}});
    EXPECT_EQ(HeightAt(33, 50), 350);
    app.SetTockaPoint(host.Terrain().FindNiz(wall)->GetTockaIds()[1], {33, 77, 360});
    // y = 55 is half way between 33 and 77, so the height is the mean of 350 and 360.
    EXPECT_DOUBLE_EQ(HeightAt(33, 55), 355);
    host.Terrain().SetNizConstraint(wall, false);
    // The string's vertices no longer count either, and the plain slope is back: 300 + 3.3.
    EXPECT_DOUBLE_EQ(HeightAt(33, 55), 303.3);

    // Old projects don't tell measured points from calculated ones.
    const c_RuTrSkupTockId old =
        host.Terrain().AddSkupTock(surface.GetId(), c_RuTrSkupTock(SkupTockType::FromOldProjects, true));
    const c_RuTrTockaId measured = host.Terrain().AddTocka(old, c_RuTrTocka({15, 15, 330}, false));
    app.SetTockaPoint(measured, {15, 15, 340});
    EXPECT_EQ(HeightAt(15, 15), 340);
}

TEST_F(SurfaceHeights, ChangeWithoutANewTriangulation) {
    const c_RuTrTockaId top = surface.AddManualTocka({55, 52, 320}, "", "");
    const c_RuTrNizId wall = AddString({{33, 33, 350}, {33, 77, 350}});
    EXPECT_EQ(HeightAt(33, 33), 350);
    // The first question for a height builds the triangulation, which prints a report. The output
    // collected so far is the mark for the comparison at the end.
    const std::string reportOfTriangulation = host.Output();

    // Both points keep their x and y and change only in height. The triangles can stay, so the new
    // heights must show without another report.
    app.SetTockaPoint(top, {55, 52, 310});
    app.SetTockaPoint(host.Terrain().FindNiz(wall)->GetTockaIds()[0], {33, 33, 360});
    EXPECT_DOUBLE_EQ(HeightAt(33, 55), 355);
    EXPECT_EQ(HeightAt(55, 52), 310);
    EXPECT_EQ(host.Output(), reportOfTriangulation);
}

// As a stream under a bridge. A survey that is read later has warnings of its own.
TEST_F(SurfaceHeights, TellOnceWhereBreakLinesCross) {
    // Asks for one height, which brings the triangulation up to date, and counts message 418 in
    // what was printed since. Stepping on by one after a hit keeps find from returning the same
    // place for ever.
    const auto countTold = [&] {
        const std::size_t before = host.Output().size();
        HeightAt(50, 50);
        const std::string told = host.Output().substr(before);
        int count = 0;
        for (std::size_t at = 0; (at = told.find("TrRes 418", at)) != std::string::npos; ++at) ++count;
        return count;
    };
    AddString({{5, 33, 290}, {95, 33, 290}});
    // Crosses the first string at (47, 33), where one is at 290 and the other at 320.
    const c_RuTrNizId bridge = AddString({{47, 5, 320}, {47, 95, 320}});
    EXPECT_EQ(countTold(), 1) << host.Output();
    // Changes the ground but not the crossing, so a new triangulation must not repeat the warning.
    surface.AddManualTocka({55, 52, 320}, "", "");
    EXPECT_EQ(countTold(), 0) << host.Output();
    // Crosses the stream at (52, 33) and runs parallel to the bridge. Only this new crossing is
    // told, not the one at x = 47 again.
    AddString({{52, 5, 320}, {52, 95, 320}});
    EXPECT_EQ(countTold(), 1) << host.Output();

    // It has gone, and comes back.
    host.Terrain().SetNizConstraint(bridge, false);
    EXPECT_EQ(countTold(), 0) << host.Output();
    host.Terrain().SetNizConstraint(bridge, true);
    EXPECT_EQ(countTold(), 1) << host.Output();
}

TEST_F(SurfaceHeights, ComeFromWhatCanBeTriangulated) {
    EXPECT_EQ(HeightAt(-1, 50), -1);
    host.Terrain().ClearPovrsina(surface.GetId());
    EXPECT_EQ(HeightAt(50, 50), -1);
    EXPECT_FALSE(surface.IsValid());
    surface.AddIntersectionTocka({50, 50, 300});  // calculated, and no part of the ground
    // With nothing but a calculated point there is nothing to triangulate, and the build reports
    // failure.
    EXPECT_FALSE(surface.BuildTriangulation());

    // One point, and points on a line along an axis, have an extent without area.
    surface.AddManualTocka({500000, 100000, 301}, "", "");
    EXPECT_TRUE(surface.BuildTriangulation());
    EXPECT_EQ(HeightAt(500000, 100000), 301);
    surface.AddManualTocka({500010, 100000, 303}, "", "");
    // Half way between the two points the mean of 301 and 303 comes back; one unit beside the line
    // there is no ground.
    EXPECT_EQ(HeightAt(500005, 100000), 302);
    EXPECT_EQ(HeightAt(500005, 100001), -1);
}

TEST_F(SurfaceHeights, AreSampledAlongACurve) {
    const AcGeLineSeg2d line({1, 5}, {11, 5});
    c_RuTrTockeOnCurve points;
    EXPECT_EQ(app.SampleCurveHeights(missing, line, 4, 0, true, points), -1);
    // A step that is zero, negative or not a number could never reach the end of the curve, so it
    // must give no samples instead of looping.
    for (const double step : {0.0, -1.0, double(NAN)})
        EXPECT_EQ(app.SampleCurveHeights(surface.GetId(), line, step, 0, true, points), 0);
    // The curve is 10 long, so 12 as the fourth argument leaves nothing to sample.
    EXPECT_EQ(app.SampleCurveHeights(surface.GetId(), line, 4, 12, true, points), 0);
    // Stations 0, 4 and 8 are at x = 1, 5 and 9. The end at station 10 isn't a multiple of the
    // step and comes only when asked for.
    EXPECT_EQ(app.SampleCurveHeights(surface.GetId(), line, 4, 0, false, points), 3);
    EXPECT_EQ(Profile(points), (AcGePoint2dArray{{0, 300.1}, {4, 300.5}, {8, 300.9}}));
    EXPECT_TRUE(surface.IsValid()) << "calculated points don't change the ground";

    // Once more, with the end: only that is new.
    EXPECT_EQ(app.SampleCurveHeights(surface.GetId(), line, 4, 0, true, points), 1);
    EXPECT_EQ(points.GetCount(), 4);
    // The samples are also stored with the surface in a group of their own; the three repeated
    // ones are not stored twice.
    EXPECT_EQ(surface.FindSkupTockByType(SkupTockType::Triangulation)->GetTockaCount(), 4);

    // Quarter circles in ten steps, whose lengths are rounded; the second one leaves the terrain.
    for (const auto& [x, count] : {std::pair{60, 11}, {90, 4}}) {
        // The bulge is the tangent of a quarter of the angle, so this is a quarter circle, with
        // radius 20. It starts along x, and sample k is at x + 20 * sin(9k degrees). From x = 90
        // that passes 100 after k = 3, which leaves 4 samples; the first arc gives all 11, with
        // its end neither lost nor doubled.
        const auto arc =
            AcGeCircArc2d::ofBulge({x + 0.0, 52}, {x + 20.0, 72}, std::tan(std::numbers::pi / 8));
        c_RuTrTockeOnCurve along;
        EXPECT_EQ(app.SampleCurveHeights(surface.GetId(), *arc, arc->length() / 10, 0, true, along), count);
        EXPECT_NEAR(along.GetPoint2dAt(1).y, 300 + x / 10.0 + 2 * std::sin(std::numbers::pi / 20), 1e-9);
    }
}

// A ditch across the slope, narrower than the step.
TEST_F(SurfaceHeights, AreAddedWhereTheGroundBreaksBetweenSamples) {
    // The outer strings lie on the slope itself and only the middle one is lower, 302.0 instead of
    // 304.2. So the ground breaks in three places.
    for (const auto& [x, height] : {std::pair(41, 304.1), {42, 302.0}, {43, 304.3}})
        AddString({{x + 0.0, -1, height}, {x + 0.0, 101, height}});
    const AcGeLineSeg2d across({1, 5}, {99, 5}), onPoints({1, 50}, {99, 50}), slanting({90, 9}, {7, 85});
    const AcGeCircArc2d arc({40, -150}, 200, 1.4, 0.35);
    for (const AcGeCurve2d* curve :
         std::initializer_list<const AcGeCurve2d*>{&across, &onPoints, &slanting, &arc}) {
        const auto placeAt = [&](double length) {
            return curve->pointAt(curve->parameterAtLength(0, length));
        };
        c_RuTrTockeOnCurve points;
        surface.SampleCurveHeights(*curve, 15, 0, true, points);
        // A curve crosses many triangle edges, but on the even slope they change nothing. Only the
        // two rims and the bottom of the ditch may be added to the samples.
        const int added = surface.AddBreaks(surface.CrossTriangles(*curve), placeAt, points);
        EXPECT_EQ(added, 3);
        const AcGePoint2dArray ground = Profile(points);
        for (double length = 0.05; length < curve->length(); length += 0.1) {
            // The neighbours always exist: station 0 is sampled and the loop starts at 0.05, and
            // the end is sampled too, while length stays below it. Between them the profile must
            // follow the ground to about 1 cm.
            const auto next = std::ranges::upper_bound(ground, length, {}, &AcGePoint2d::x);
            const AcGePoint2d &a = *(next - 1), &b = *next, place = placeAt(length);
            EXPECT_NEAR(std::lerp(a.y, b.y, (length - a.x) / (b.x - a.x)), HeightAt(place.x, place.y), 0.011)
                << length;
        }
    }
}

TEST_F(SurfaceHeights, OfStringsAreFoundWhereACurveCrossesThem) {
    AddString({{20, -5, 400}, {20, 105, 411}});
    AddString({{5, 48, 500}, {95, 48, 500}}, false);
    AddString({{5, 96, 500}, {95, 96, 500}});
    // Up through both, over a half circle and down again. Pieces meet on the first string.
    const auto way = CurveOfPath({{{10, 35}}, {{20, 55}}, {{30, 55}, -1}, {{50, 55}}, {{50, 10}}}, false);
    c_RuTrTockeOnCurve points;
    EXPECT_EQ(app.IntersectCurveWithNizi(missing, *way, points), -1);
    EXPECT_EQ(app.IntersectCurveWithNizi(surface.GetId(), *way, points), 3);
    const double rise = std::hypot(10, 20);
    // The first piece climbs from y = 35 to 55 and meets y = 48 after 13 / 20 = 0.65 of its
    // length; this string is no constraint but counts. At (20, 55) the other string has 400 + 60 /
    // 10 = 406, and that place comes once though two pieces touch it. The last crossing is 7 below
    // the end of the half circle.
    const AcGePoint2dArray expected{
        {rise * 0.65, 500}, {rise, 406}, {rise + 10 + 10 * std::numbers::pi + 7, 500}};
    const AcGePoint2dArray profile = Profile(points);
    ASSERT_EQ(profile.size(), expected.size());
    for (std::size_t i = 0; i < profile.size(); ++i)
        EXPECT_TRUE(profile[i].isEqualTo(expected[i], {1e-9, 1e-9})) << profile[i].x << " " << profile[i].y;
}

TEST_F(SurfaceHeights, PointsNearACurveHaveTheirStation) {
    host.Terrain().ClearPovrsina(surface.GetId());
    for (const AcGePoint3d& p :
         {AcGePoint3d{50, 4.99999999, 1}, {50, 5.1, 2}, {-3, 0, 3}, {104, -1, 4}, {70, -2, 5}})
        surface.AddManualTocka(p, "", "");
    // A calculated point right on the line, which must not be found.
    surface.AddIntersectionTocka({60, 0, 9});
    const AcGeLineSeg2d line({0, 0}, {100, 0});
    c_RuTrTockeOnCurve points;
    EXPECT_EQ(app.GetTockeNearCurve(missing, line, 5, 0, points), -1);
    // 0 stands for success and not for a number: two points are collected by this call.
    EXPECT_EQ(app.GetTockeNearCurve(surface.GetId(), line, 5, 0, points), 0);
    EXPECT_EQ(Profile(points), (AcGePoint2dArray{{50, 1}, {70, 5}}));
    // The fourth argument lets the search reach 10 past both ends, so stations of -3 and 104
    // appear. The points found before are still in the list and don't come twice.
    app.GetTockeNearCurve(surface.GetId(), line, 5, 10, points);
    EXPECT_EQ(Profile(points), (AcGePoint2dArray{{-3, 3}, {50, 1}, {70, 5}, {104, 4}}));

    // What changes is found where it is then. In old projects calculated points count too.
    app.SetTockaPoint(points.GetIdArray()[1], {20, 0, 1});
    const c_RuTrSkupTockId old =
        host.Terrain().AddSkupTock(surface.GetId(), c_RuTrSkupTock(SkupTockType::FromOldProjects, true));
    // The search runs after each new point, so a point added after an earlier search must be found
    // as well.
    for (const double x : {30, 40}) {
        host.Terrain().AddTocka(old, c_RuTrTocka({x, 0, x}, false));
        points.RemoveAll();
        app.GetTockeNearCurve(surface.GetId(), line, 5, 0, points);
    }
    EXPECT_EQ(Profile(points), (AcGePoint2dArray{{20, 1}, {30, 30}, {40, 40}, {70, 5}}));
}

// The search goes along the curve in stretches of some metres, and a corner lies far from the chord of its
// own.
TEST_F(SurfaceHeights, PointsOutsideASharpCornerAreNearToo) {
    host.Terrain().ClearPovrsina(surface.GetId());
    // 0.06 * sqrt(2) = 0.085 from the corner and so within 0.1; the next one is 0.113 away and
    // stays out. The station is that of the corner, 7.5.
    surface.AddManualTocka({7.56, -0.06, 1}, "", "");
    surface.AddManualTocka({7.58, -0.08, 2}, "", "");
    c_RuTrTockeOnCurve points;
    surface.GetTockeNearCurve(AcGePolyline2d({{0, 0}, {7.5, 0}, {7.5, 7.5}}), 0.1, 0, points);
    EXPECT_EQ(Profile(points), (AcGePoint2dArray{{7.5, 1}}));
}

TEST_F(SurfaceHeights, AreDrawnAsOneSetOfTriangles) {
    host.Add(AcDb3dPolyline());  // the user's own
    surface.DrawTriangles();
    surface.DrawTriangles();
    const auto triangles = host.All<AcDb3dPolyline>();
    // 10 by 10 cells with two triangles each, and the user's polyline, which comes first. Drawing
    // again replaces the set.
    ASSERT_EQ(triangles.size(), 201u);
    EXPECT_EQ(triangles[1]->layer(), surface.GetSettings().layer + "_Triangles");
    EXPECT_EQ(triangles[1]->vertices().size(), 4u);
    surface.EraseTriangles();
    EXPECT_EQ(host.All().size(), 1u);
}

TEST_F(SurfaceHeights, OfACivilSurfaceComeThroughTheBridge) {
    surface.SetCivilSurface("Pobočje");
    // Once a Civil surface is set the surface's own points no longer answer, and without the
    // bridge there is no height.
    EXPECT_EQ(HeightAt(50, 50), -1);
    const std::filesystem::path program = ModuleFileOf(reinterpret_cast<const void*>(&GetZeminApp));
    // The bridge is looked for beside the module that holds GetZeminApp, wherever the tests are
    // started from.
    ASSERT_TRUE(GetCivSurfaceInterface().Load((program.parent_path() / "CivBridge.arx").string()));
    EXPECT_EQ(HeightAt(50, 50), 105);
    c_RuTrTockeOnCurve points;
    const AcGeLineSeg2d line({-10, 3}, {10, 3});
    EXPECT_EQ(app.SampleCurveHeights(surface.GetId(), line, 5, 0, true, points), 3);
    // Stations 0 and 5 are at x = -10 and -5, where this surface gives no height. They are left
    // out, and the others keep their station along the line.
    EXPECT_EQ(Profile(points), (AcGePoint2dArray{{10, 100}, {15, 100.5}, {20, 101}}));
    // The interface is shared by the whole process, so the bridge must not stay loaded for other
    // tests.
    GetCivSurfaceInterface().Unload();
}

}  // namespace
