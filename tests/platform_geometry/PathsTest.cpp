/*
 * Checks the path helpers beside offsetting: joining arcs by a tangent, splitting, measuring,
 * sampling and clipping. The tests are independent of each other and mostly compare with results
 * that follow from simple geometry. Many of them run at Grid, where coordinates are large enough
 * for rounding to show. Some comparisons are exact on purpose, because the callee has to hand back
 * given points or parameters unchanged.
 */
#include "platform/geometry/CurveOperations.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {

constexpr double Pi = std::numbers::pi;
constexpr AcGeVector2d Grid{500000, 100000};

// Independent of how the tangent is found: it touches both circles, and where it does, both arcs travel
// along it.
void ExpectJoins(const AcGeLineSeg2d& tangent, const AcGeCircArc2d& first, const AcGeCircArc2d& second) {
    EXPECT_NEAR(tangent.p1().distanceTo(first.centre()), first.radius(), 1e-9);
    EXPECT_NEAR(tangent.p2().distanceTo(second.centre()), second.radius(), 1e-9);
    // The direction from the centre to the point, turned right, is the way a clockwise arc
    // travels: at the top of a circle it points to +x.
    const auto travelAt = [](const AcGeCircArc2d& arc, const AcGePoint2d& p) {
        const AcGeVector2d ahead = (p - arc.centre()).normal().right();
        return arc.isClockWise() ? ahead : -ahead;
    };
    // Touching circles give a tangent without length, which has no direction to compare.
    if (tangent.length() < 1e-9) return;
    const AcGeVector2d direction = tangent.direction().normal();
    // For unit vectors this allows an angle of about 1.4e-6 radians, and it rejects a tangent that
    // runs against the travel.
    EXPECT_GT(direction.dot(travelAt(first, tangent.p1())), 1 - 1e-12);
    EXPECT_GT(direction.dot(travelAt(second, tangent.p2())), 1 - 1e-12);
}

TEST(CommonTangent, JoinsArcsInTheirDirectionsOfTravel) {
    struct Case {
        double distance, firstRadius, secondRadius;
        bool sameTurn, oppositeTurn;  // whether there is a tangent
    };
    // Arcs that turn the same way need centres at least the difference of the radii apart,
    // opposite turns at least their sum. For 30 and 20 the limits are 10 and 50: at 40 only the
    // first kind exists, at 9.9 neither. Identical circles have no single tangent and count as
    // none.
    for (const Case& each : {Case{100, 30, 20, true, true}, Case{100, 30, 30, true, true},
                             Case{50, 30, 20, true, true},     // touching from outside
                             Case{40, 30, 20, true, false},    // overlapping
                             Case{10, 30, 20, true, false},    // touching from inside
                             Case{9.9, 30, 20, false, false},  // nested
                             Case{0, 30, 20, false, false}, Case{0, 30, 30, false, false},
                             Case{1000, 0.01, 900, true, true}, Case{1e6, 5, 999000, true, true}}) {
        for (const double firstSweep : {1.0, -1.0}) {
            for (const double secondSweep : {1.0, -1.0}) {
                for (const double bearing : {0.0, 1.0, 4.0}) {
                    const AcGePoint2d centre = AcGePoint2d{} + Grid;
                    const AcGePoint2d other = centre + AcGeVector2d{each.distance, 0}.rotatedBy(bearing);
                    // The signs of the sweeps decide which tangent is wanted. ExpectJoins measures
                    // from the centres only, so the tangent may touch the circles outside the
                    // arcs' own extent.
                    const AcGeCircArc2d first(centre, each.firstRadius, 0.5, firstSweep);
                    const AcGeCircArc2d second(other, each.secondRadius, 2, secondSweep);
                    const auto tangent = CommonTangent(first, second);
                    const bool expected = firstSweep == secondSweep ? each.sameTurn : each.oppositeTurn;
                    ASSERT_EQ(tangent.has_value(), expected)
                        << each.distance << " " << firstSweep << secondSweep;
                    if (tangent) ExpectJoins(*tangent, first, second);
                }
            }
        }
    }
}

// Curves of a road computed to touch do so only up to rounding, which must not make a straight of some
// tenths of a millimetre between them.
TEST(CommonTangent, HasNoLengthWhereCirclesTouch) {
    for (double bearing = 0; bearing < 6; bearing += 0.37) {
        const AcGePoint2d centre = AcGePoint2d{0.1, 0.7} + Grid;
        const AcGePoint2d inner = centre + AcGeVector2d{100, 0}.rotatedBy(bearing);
        // The centres are 100 apart and the radii differ by 100, so the circles touch from inside.
        // The tangent's length is the root of the difference of those squares, which magnifies
        // errors: a centre distance off by 6e-11 would already give a length of about 1e-4.
        const auto tangent = CommonTangent({centre, 300, 0, 1}, {inner, 200, 0, 1});
        ASSERT_TRUE(tangent);
        EXPECT_LE(tangent->length(), 1e-9);
        EXPECT_LE(tangent->p1().distanceTo(centre + AcGeVector2d{300, 0}.rotatedBy(bearing)), 1e-8);
    }
}

TEST(SplitPath, CutsArcsAndLeavesTheEnds) {
    // a straight, then a half circle to the left
    const BulgePath path{{{0, 0}}, {{10, 0}, 1}, {{10, 20}}};
    // The cuts come unsorted, with one repeated, one off the path, both ends and an inner vertex.
    // Only (4, 0), (10, 0) and (20, 10) divide the path, which makes four pieces in the order of
    // travel.
    const auto pieces = SplitPath(path, {{20, 10}, {4, 0}, {0, 0}, {10, 0}, {10, 20}, {50, 50}, {4, 0}});
    ASSERT_EQ(pieces.size(), 4u);
    EXPECT_EQ(pieces[0], (BulgePath{{{0, 0}}, {{4, 0}}}));
    EXPECT_EQ(pieces[1], (BulgePath{{{4, 0}}, {{10, 0}}}));
    EXPECT_EQ(pieces[2][1].point, AcGePoint2d(20, 10));
    // (20, 10) is the middle of the half circle around (10, 10), so each half is a quarter circle
    // with its own bulge.
    EXPECT_NEAR(pieces[2][0].bulge, std::tan(Pi / 8), 1e-12);
    EXPECT_NEAR(pieces[3][0].bulge, std::tan(Pi / 8), 1e-12);
    // A cut at an end removes nothing and leaves no empty piece.
    EXPECT_EQ(SplitPath(path, {{0, 0}}), std::vector<BulgePath>{path});
}

TEST(AreaOfPath, CountsBows) {
    const auto moved = [](BulgePath path) {
        for (BulgeVertex& vertex : path) vertex.point = vertex.point + Grid;
        return path;
    };
    // An open path is closed by a straight from its last point to its first. This triangle runs
    // clockwise and the circle below counter-clockwise, yet both areas are positive.
    EXPECT_NEAR(AreaOfPath(moved({{{0, 0}}, {{0, 3}}, {{4, 3}}})), 6, 1e-9);
    EXPECT_NEAR(AreaOfPath(moved({{{-5, 0}, 1}, {{5, 0}, 1}, {{-5, 0}}})), 25 * Pi, 1e-9);
    // Leaving out the repeated start gives the same circle, because the last bulge then shapes the
    // closing piece.
    EXPECT_NEAR(AreaOfPath(moved({{{-5, 0}, 1}, {{5, 0}, 1}})), 25 * Pi, 1e-9);
    EXPECT_NEAR(AreaOfPath(moved({{{5, 0}, -1}, {{-5, 0}}})), 12.5 * Pi, 1e-9);
    // the bow of a flat arc is two thirds of its box, by Archimedes
    for (const double bulge : {1e-8, 1e-4, 0.00999, 0.01001})
        EXPECT_NEAR(AreaOfPath({{{0, 0}, bulge}, {{10, 0}}}) / (100 * bulge / 3), 1,
                    1.01 * bulge * bulge / 5 + 1e-10);
    EXPECT_EQ(AreaOfPath({}), 0);
}

TEST(SamplePoints, KeepToTheCurveAndItsCorners) {
    const auto curve = CurveOfPath({{{0, 0}}, {{10, 0}, 1}, {{10, 20}, -0.2}, {{0, 20}}}, false);
    // Both limits lie inside the curve, and the first and last sample must have exactly these
    // parameters.
    const double to = curve->interval().upper - 0.1;
    const auto samples = SamplePoints(*curve, 0.25, to, 0.01);
    EXPECT_EQ(samples.front().parameter, 0.25);
    EXPECT_EQ(samples.back().parameter, to);
    int corners = 0;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        EXPECT_LE(samples[i].point.distanceTo(curve->pointAt(samples[i].parameter)), 1e-9);
        // Compared exactly: the corners have to be samples themselves, not merely lie near some.
        corners += samples[i].point == AcGePoint2d(10, 0) || samples[i].point == AcGePoint2d(10, 20);
        if (i == 0) continue;
        ASSERT_GT(samples[i].parameter, samples[i - 1].parameter);
        // Halfway between two samples the curve is about farthest from their chord, so this is
        // where the tolerance of 0.01 is tested.
        const AcGePoint2d bow = curve->pointAt((samples[i].parameter + samples[i - 1].parameter) / 2);
        EXPECT_LE(
            AcGeLineSeg2d(samples[i - 1].point, samples[i].point).closestPoint(bow).point.distanceTo(bow),
            0.01);
    }
    EXPECT_EQ(corners, 2);
    // Guards against needless samples. At this tolerance the half circle takes about 35 steps and
    // the flat arc about 10.
    EXPECT_LT(samples.size(), 60u);
    // Limits in reverse order still give both ends, and equal limits give a single sample.
    EXPECT_EQ(SamplePoints(*curve, 1, 0, 1).size(), 2u);
    EXPECT_EQ(SamplePoints(*curve, 1, 1, 1).size(), 1u);
}

TEST(ClipPolygon, KeepsVerticesInsideToTheLastBit) {
    // A stripe whose ends lie on two sides of a slanted boundary, as rounding puts them.
    const AcGeVector2d along = AcGeVector2d{1, 0}.rotatedBy(0.3);
    const AcGeVector2d across = along.right();
    // Equal arguments give equal bits, so the comparisons below can be exact although the frame is
    // turned and far from the origin.
    const auto corner = [&](double s, double t) { return AcGePoint2d{} + Grid + along * s + across * t; };
    const AcGePoint2dArray boundary{corner(0, 0), corner(20, 0), corner(20, 4), corner(0, 4), corner(0, 0)};
    const AcGePoint2dArray stripe{corner(3, 0), corner(3, 4), corner(3.5, 4), corner(3.5, 0), corner(3, 0)};
    // The stripe's ends lie on the boundary only up to rounding. Clipping must neither move them
    // nor add vertices beside them, whichever way the boundary runs.
    EXPECT_EQ(ClipPolygon(stripe, boundary), stripe);
    EXPECT_EQ(ClipPolygon(stripe, {boundary.rbegin(), boundary.rend()}), stripe);

    // This polygon doesn't repeat its first point, and neither does the result. The two corners at
    // 23 are cut back to the boundary's end at 20.
    const AcGePoint2dArray cut =
        ClipPolygon({corner(19, 1), corner(19, 2), corner(23, 2), corner(23, 1)}, boundary);
    ASSERT_EQ(cut.size(), 4u);
    EXPECT_EQ(cut[0], corner(19, 1));
    EXPECT_LE(cut[2].distanceTo(corner(20, 2)), 1e-9);

    // Sharing nothing but an edge leaves no area, so the result is empty, as it is for a polygon
    // far outside or an empty boundary.
    EXPECT_TRUE(ClipPolygon({corner(20, 1), corner(20, 2), corner(23, 2), corner(23, 1)}, boundary).empty());
    EXPECT_TRUE(ClipPolygon({corner(30, 1), corner(30, 2), corner(33, 2)}, boundary).empty());
    EXPECT_TRUE(ClipPolygon(stripe, {}).empty());
}

}  // namespace
