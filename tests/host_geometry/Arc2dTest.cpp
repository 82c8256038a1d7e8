/*
 * Tests a circular arc given by centre, radius, start and end angle and direction. It is built
 * from three points, from two points with a radius or a bulge, as a fillet, or directly by Set;
 * then its points, lengths, tangents, extents and meetings with lines are compared with values
 * worked out by hand. Methods that can fail return false, so most results are asserted before the
 * output is used. Many cases run both ways round, since start, end and the sign of sweep and bulge
 * depend on the direction.
 */
#include "host/geometry/Arc2d.h"

#include "host/geometry/Angles.h"
#include "host/geometry/Extents2d.h"
#include "host/geometry/Line2d.h"
#include "platform/os/Record.h"

#include <gtest/gtest.h>

using std::numbers::pi;

namespace {

void ExpectPoint(const c_Point2d& p, double x, double y, double tolerance = 1e-9) {
    EXPECT_NEAR(p.x, x, tolerance);
    EXPECT_NEAR(p.y, y, tolerance);
}

}  // namespace

// Centres, radii and lengths worked out with 40 digits.
TEST(Arc2d, GoesThroughThreePoints) {
    struct Case {
        c_Point2d p1, p2, p3, centre;
        double radius, length;
        int direction;
    };
    const c_Point2d west(462013.27, 101518.04), middle(462055.81, 101529.66), east(462098.43, 101526.19);
    // The same three points in reverse order give the same circle and length with the other
    // direction. In the last case the middle point forces the long way round: clockwise from 0° to
    // 53.13° is 306.87°, or 5.3559 radians, times 10.
    const Case cases[] = {
        {{0, 0}, {1, 1}, {2, 0}, {1, 0}, 1, pi, c_Arc2d::Clockwise},
        {west,
         middle,
         east,
         {462067.08714157337, 101404.69721148631},
         125.47060386872825,
         87.299387339982425,
         c_Arc2d::Clockwise},
        {east,
         middle,
         west,
         {462067.08714157337, 101404.69721148631},
         125.47060386872825,
         87.299387339982425,
         c_Arc2d::CounterClockwise},
        {{10, 0}, {-6, 8}, {6, 8}, {0, 0}, 10, 53.558900891779742, c_Arc2d::Clockwise},
    };
    for (const Case& one : cases) {
        const c_Arc2d arc(one.p1, one.p2, one.p3);
        EXPECT_TRUE(arc.valid);
        ExpectPoint(arc.centre, one.centre.x, one.centre.y);
        EXPECT_NEAR(arc.radius, one.radius, 1e-9);
        EXPECT_NEAR(arc.GetLength(), one.length, 1e-9);
        EXPECT_EQ(arc.direction, one.direction);
    }

    // Barely bent, with a centre 245 km away: what counts is where the arc runs.
    const c_Arc2d flat({0, 0}, {50, 0.0051}, {100, 0});
    c_Point2d p;
    ASSERT_TRUE(flat.GetMidPoint(p));
    ExpectPoint(p, 50, 0.0051);
    // The arc is longer than its chord by about 8 * 0.0051² / (3 * 100) = 0.00000069, which a
    // length taken from the chord would miss.
    EXPECT_NEAR(flat.GetLength(), 100.0000006936, 1e-9);
}

TEST(Arc2d, PointsOnOneLineLeaveItInvalid) {
    // The second point is off the line by only 0.00007 and still counts as on it. The third lies
    // on the far side of the first.
    for (const c_Point2d& last : {c_Point2d(2, 2), c_Point2d(2, 2.0001), c_Point2d(-3, -3)}) {
        c_Arc2d arc;
        arc.radius = 7;
        EXPECT_FALSE(arc.SetBy3Points({0, 0}, {1, 1}, last));
        EXPECT_FALSE(arc.valid);
        // A failed attempt does not leave the old radius of 7 behind.
        EXPECT_EQ(arc.radius, 1);
        c_Point2d untouched(5, 5);
        // Getters of an invalid arc return false and leave the output alone.
        EXPECT_FALSE(arc.GetStartPoint(untouched) || arc.GetPointAtLength(1, untouched));
        EXPECT_EQ(untouched.x, 5);
    }
}

TEST(Arc2d, TwoPointsAndARadius) {
    c_Arc2d arc;
    EXPECT_TRUE(arc.SetBy2PointsRadius({0, 0}, {2, 0}, 1, c_Arc2d::Clockwise));
    ExpectPoint(arc.centre, 1, 0);
    // A radius of 0.9 spans at most 1.8, less than the chord of 2.
    EXPECT_FALSE(arc.SetBy2PointsRadius({0, 0}, {2, 0}, 0.9, c_Arc2d::Clockwise));
    EXPECT_EQ(arc.radius, 1);

    // Half a circle in any direction, though its chord may come out longer than the diameter.
    for (int i = 0; i < 360; ++i) {
        const double angle = i * pi / 180;
        const c_Point2d start(100 + 30 * std::cos(angle), 200 + 30 * std::sin(angle));
        const c_Point2d end(100 - 30 * std::cos(angle), 200 - 30 * std::sin(angle));
        ASSERT_TRUE(arc.SetBy2PointsRadius(start, end, 30, c_Arc2d::CounterClockwise)) << i;
        // The tolerance is wide because the centre's distance from the chord is a root of a
        // difference near zero: an error of 1e-14 in half the chord moves the centre by sqrt(2 *
        // 30 * 1e-14), about 8e-7.
        ExpectPoint(arc.centre, 100, 200, 1e-6);
        EXPECT_NEAR(arc.GetBulge(), 1, 1e-7);
        EXPECT_NEAR(arc.GetBulgeForChord(start, end), 1, 1e-7);
    }
}

TEST(Arc2d, KeepsThePolylinesBulge) {
    const c_Point2d start(462013.27, 101518.04);
    for (const double bulge : {0.0002, -0.0002, 0.1, -0.41421356237309503, 1.0, -1.0, 2.5, -30.0}) {
        for (const c_Point2d& end : {c_Point2d(462063.27, 101518.04), c_Point2d(461990.5, 101411.1)}) {
            c_Arc2d arc;
            c_Point2d p;
            ASSERT_TRUE(arc.SetByBulge(start, end, bulge));
            // The bulge is tan(sweep / 4), whose slope grows with 1 + bulge², so the same error in
            // the angle weighs more for a large bulge. For -30 the tolerance is 900 times as wide.
            EXPECT_NEAR(arc.GetBulge(), bulge, 1e-9 * std::max(1.0, bulge * bulge));
            EXPECT_NEAR(arc.GetBulgeForChord(start, end), bulge, 1e-6 * std::max(1.0, bulge * bulge));
            ASSERT_TRUE(arc.GetStartPoint(p));
            ExpectPoint(p, start.x, start.y);
            ASSERT_TRUE(arc.GetEndPoint(p));
            ExpectPoint(p, end.x, end.y);
            // The middle lies off the chord by the bulge's share of half of it.
            ASSERT_TRUE(arc.GetMidPoint(p));
            const c_Point2d chordMiddle((start.x + end.x) / 2, (start.y + end.y) / 2);
            EXPECT_NEAR(p.GetDistanceTo(chordMiddle), std::abs(bulge) * start.GetDistanceTo(end) / 2, 1e-8);
        }
    }
    c_Arc2d arc;
    // A bulge of 0 is a straight line, and equal ends give no chord to bend; neither is an arc.
    EXPECT_FALSE(arc.SetByBulge({0, 0}, {1, 0}, 0));
    EXPECT_FALSE(arc.SetByBulge({1, 0}, {1, 0}, 1));
    EXPECT_FALSE(arc.valid);
}

TEST(Arc2d, RoundsACorner) {
    c_Arc2d arc;
    // The corner comes first, then a point on each arm. At a right angle the arc begins 10 /
    // tan(45°) = 10 from the corner on both arms.
    ASSERT_TRUE(arc.SetFillet({0, 0}, {50, 0}, {0, 50}, 10));
    c_Point2d start, end;
    arc.GetStartPoint(start), arc.GetEndPoint(end);
    ExpectPoint(start, 10, 0);
    ExpectPoint(end, 0, 10);
    ExpectPoint(arc.centre, 10, 10);
    EXPECT_EQ(arc.direction, c_Arc2d::Clockwise);
    // The arms point in opposite directions, so there is no corner to round.
    EXPECT_FALSE(arc.SetFillet({0, 0}, {7, 3}, {-7, -3}, 10));
    EXPECT_EQ(arc.radius, 10);
}

// A quarter that passes through angle 0, walked both ways.
TEST(Arc2d, WithoutLengthIsOnePointOfItsCircle) {
    c_Arc2d arc;
    // Equal angles mean a sweep of 0, not a full circle. The circle's nearest point to (20, 0)
    // would be (10, 0), but only (0, 10) is on the arc.
    arc.Set({0, 0}, 10, pi / 2, pi / 2, c_Arc2d::CounterClockwise);
    c_Point2d nearest;
    double fromStart;
    ExpectPoint(arc.GetClosestPoint({20, 0}, nearest, fromStart), 0, 10);
}

TEST(Arc2d, IsWalkedFromStartToEnd) {
    for (const int direction : {c_Arc2d::Clockwise, c_Arc2d::CounterClockwise}) {
        const double sign = direction == c_Arc2d::CounterClockwise ? 1 : -1;
        c_Arc2d arc;
        // GetVectorAngle takes y before x, as atan2 does. Counter-clockwise the arc runs from -45°
        // to 45°, clockwise from 45° to -45°.
        arc.Set({100, 50}, 20, GetVectorAngle(-sign, 1), GetVectorAngle(sign, 1), direction);
        const double length = 20 * pi / 2;
        EXPECT_NEAR(arc.GetSweep(), sign * pi / 2, 1e-12);
        EXPECT_NEAR(arc.GetLength(), length, 1e-12);
        EXPECT_TRUE(arc.IsAngleOnArc(0));
        EXPECT_FALSE(arc.IsAngleOnArc(pi));

        c_Point2d p;
        double angle, fromStart;
        ASSERT_TRUE(arc.GetPointAtLength(length / 4, p));
        // A quarter of the way is 22.5° from the start, which leaves 22.5° to angle 0, on the
        // start's side.
        ExpectPoint(p, 100 + 20 * std::cos(pi / 8), 50 - sign * 20 * std::sin(pi / 8));
        EXPECT_NEAR(arc.GetLengthAtPoint(p), length / 4, 1e-9);
        ASSERT_TRUE(arc.GetTangentAngleAtLength(length / 2, angle));
        // Halfway, at angle 0, the arc runs straight up or straight down. The sine is compared so
        // that -90° and 270° count as equal.
        EXPECT_NEAR(std::sin(angle), sign, 1e-12);

        // A length slightly past the end is still accepted; the limit lies between these two
        // values.
        EXPECT_TRUE(arc.GetPointAtLength(length + 0.000009, p));
        EXPECT_FALSE(arc.GetPointAtLength(length + 0.00002, p));

        ExpectPoint(arc.GetClosestPoint({130, 50}, p, fromStart), 120, 50);
        EXPECT_NEAR(fromStart, length / 2, 1e-9);
        // The direction to this point misses the arc, so the nearer end is the answer, at the full
        // length.
        ExpectPoint(arc.GetClosestPoint({99, 50 + sign * 30}, p, fromStart), 100 + 20 / std::sqrt(2),
                    50 + sign * 20 / std::sqrt(2));
        EXPECT_NEAR(fromStart, length, 1e-9);

        ASSERT_TRUE(arc.GetTangentVertex(p));
        // The tangents at ±45° meet at 20 / cos(45°) from the centre.
        ExpectPoint(p, 100 + 20 * std::sqrt(2), 50);
    }
}

TEST(Arc2d, TangentsOfALongArcMeetBehindIt) {
    c_Arc2d arc;
    arc.Set({0, 0}, 1, 0, 3 * pi / 2, c_Arc2d::CounterClockwise);
    c_Point2d p;
    ASSERT_TRUE(arc.GetTangentVertex(p));
    // The tangents at (1, 0) and (0, -1) are x = 1 and y = -1, so they meet on the side of the
    // quarter that the arc leaves out.
    ExpectPoint(p, 1, -1);
}

TEST(Arc2d, FindsTheHeightOfAVerticalCurve) {
    // A crest of 5 km radius, as the long section has it.
    const double half = 0.02;
    c_Arc2d crest, sag, backwards;
    crest.Set({1000, -4700}, 5000, pi / 2 + half, pi / 2 - half, c_Arc2d::Clockwise);
    sag.Set({1000, 5300}, 5000, 3 * pi / 2 - half, 3 * pi / 2 + half, c_Arc2d::CounterClockwise);
    backwards.Set({1000, -4700}, 5000, pi / 2 - half, pi / 2 + half, c_Arc2d::CounterClockwise);
    c_Point2d p;
    ASSERT_TRUE(crest.GetPointAtX(1060, p));
    // The top is at -4700 + 5000 = 300. At 60 from it the crest is lower by 5000 - sqrt(5000² -
    // 60²) = 0.360013, and the sag is higher by as much.
    ExpectPoint(p, 1060, 299.639987039066797);
    ASSERT_TRUE(sag.GetPointAtX(1060, p));
    ExpectPoint(p, 1060, 300.360012960933203);
    // The arc ends about 5000 * sin(0.02) = 99.99 from the top, so 1101 is beyond it.
    EXPECT_FALSE(crest.GetPointAtX(1101, p));
    // The same curve walked towards smaller x is refused: GetPointAtX needs an arc that runs
    // towards larger x.
    EXPECT_FALSE(backwards.GetPointAtX(1060, p));
}

TEST(Arc2d, ExtentsOfLongArcsAreExact) {
    c_Arc2d arc;
    c_Extents2d extents;
    // Three quarters, from the top over the left and the bottom to the right, so all four extremes
    // of the circle are reached, two of them by the ends.
    arc.Set({10, 0}, 1, pi / 2, 0, c_Arc2d::CounterClockwise);
    arc.GetExtents(extents);
    EXPECT_NEAR(extents.xmin, 9, 1e-12);
    EXPECT_NEAR(extents.ymin, -1, 1e-12);
    EXPECT_NEAR(extents.xmax, 11, 1e-12);
    EXPECT_NEAR(extents.ymax, 1, 1e-12);

    arc.Set({0, 0}, 1, pi / 6, 2 * pi / 3, c_Arc2d::CounterClockwise);
    arc.GetExtents(extents);
    // For this quarter the height is expected from the arc's middle angle, between 30° and 120°:
    // sin(75°), about 0.966. The lowest x is that of the end, cos(120°).
    EXPECT_NEAR(extents.ymax, std::sin(5 * pi / 12), 1e-12);
    EXPECT_NEAR(extents.xmin, -0.5, 1e-12);
}

TEST(Arc2d, MeetsLinesOfEveryKind) {
    c_Arc2d upper;  // the upper half of a circle of radius 5 around (100, 0)
    upper.Set({100, 0}, 5, pi, 0, c_Arc2d::Clockwise);
    struct Case {
        c_Line2d line;
        int count;
        c_Point2d first;
    };
    // At height 3 the circle is met at x = 96 and 104, and the kind of line decides which of them
    // count. A line that touches the top gives one point, not two. The last segment meets the
    // circle at (103, -4), which is not on the upper half.
    const Case cases[] = {
        {{{0, 3}, {1, 3}, c_Line2d::Unbounded}, 2, {96, 3}},
        {{{98, 3}, {120, 3}, c_Line2d::Segment}, 1, {104, 3}},
        {{{100, 3}, {99, 3}, c_Line2d::Ray}, 1, {96, 3}},
        {{{103, -9}, {103, 9}, c_Line2d::Unbounded}, 1, {103, 4}},
        {{{0, 5}, {1, 5}, c_Line2d::Unbounded}, 1, {100, 5}},
        {{{0, 5.1}, {1, 5.1}, c_Line2d::Unbounded}, 0, {}},
        {{{103, -9}, {103, -1}, c_Line2d::Segment}, 0, {}},
    };
    for (const Case& one : cases) {
        c_Point2d p1, p2;
        EXPECT_EQ(upper.IntersectLine(one.line, p1, p2), one.count) << one.line.p1.x << " " << one.line.p1.y;
        if (one.count) ExpectPoint(p1, one.first.x, one.first.y);
    }

    // The meeting is rounded, and may lie beside a ray along an axis.
    upper.Set({0.3, 0.7}, 5.1, pi, 0, c_Arc2d::Clockwise);
    // The lines pass above the centre at 0.7 and below the top at 5.8. The ray starts at x = 0 and
    // runs left, so the meeting on the right lies behind it.
    for (double height = 0.8; height < 5; height += 0.1) {
        c_Point2d p1, p2;
        ASSERT_EQ(upper.IntersectLine({{0, height}, {-1, height}, c_Line2d::Ray}, p1, p2), 1) << height;
    }
}

TEST(Arc2d, TakesFortyFiveBytes) {
    c_Arc2d arc;
    arc.Set({1, 2}, 3, 4, 5, c_Arc2d::Clockwise);
    RecordWriter out;
    arc.Write(out);
    ASSERT_EQ(out.Size(), c_Arc2d::RecordSize);
    // Centre, radius and the two angles fill 40 bytes as doubles; the last five hold a 1 in four
    // bytes, low byte first, and a 1 in a single byte.
    EXPECT_EQ(out.Data().substr(40), std::string("\1\0\0\0\1", 5));
    RecordReader in(out.Data()), tooShort(std::string_view(out.Data()).substr(0, 44));
    c_Arc2d read;
    EXPECT_TRUE(read.Read(in));
    EXPECT_EQ(read.endAngle, 5);
    // One byte short is enough to make the read fail.
    EXPECT_FALSE(read.Read(tooShort));
}
