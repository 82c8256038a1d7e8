/*
 * Checks how lines cross, hold points, shift sideways and touch circles. A line is two points and
 * a kind, which decides whether it stops at its ends, runs on past the second or has no limits.
 * The methods report through a return code or flag and fill a point or the line itself, so the
 * tests look at both. Large coordinates such as 462000 are mixed in because rounding shows there
 * first.
 */
#include "host/geometry/Line2d.h"

#include "host/geometry/Arc2d.h"

#include <gtest/gtest.h>

using std::numbers::pi;

TEST(Line2d, CrossesAnotherLine) {
    constexpr int Ray = c_Line2d::Ray, Unbounded = c_Line2d::Unbounded;
    struct Case {
        const char* what;
        c_Line2d a, b;
        int result;
        c_Point2d crossing;
    };
    // Result 1 is a crossing on both lines, -1 one that lies beyond an end, 0 none at all. The
    // point is filled for -1 too, while 0 leaves the preset (-9, -9). In the steep case the
    // crossing is a whole unit past the end in y but just 0.000005 in x, so comparing x alone
    // would accept it.
    const Case cases[] = {
        {"shared end", {{0, 0}, {1, 0}}, {{1, 0}, {1, 5}}, 1, {1, 0}},
        {"parallel with a shared end", {{0, 0}, {1, 0}}, {{2, 0}, {0, 0}}, 1, {0, 0}},
        {"beyond the end", {{0, 0}, {1, 0}}, {{2, -1}, {2, 1}}, -1, {2, 0}},
        {"unbounded", {{0, 0}, {1, 0}, Unbounded}, {{2, -1}, {2, 1}}, 1, {2, 0}},
        {"parallel", {{0, 0}, {1, 0}}, {{0, 1}, {1, 1}}, 0, {-9, -9}},
        {"a hair behind a ray", {{0, 0}, {0, 1}, Ray}, {{-5, -0.000005}, {5, -0.000005}}, 1, {0, -0.000005}},
        {"behind a ray", {{0, 0}, {0, 1}, Ray}, {{-5, -1}, {5, -1}}, -1, {0, -1}},
        {"ray to the left", {{0, 0}, {-1, 1}, Ray}, {{-7, 0}, {-7, 9}}, 1, {-7, 7}},
        {"beyond the end of a steep line",
         {{462000.001, 101000}, {462000, 101200}},
         {{461900, 101201}, {462100, 101201}},
         -1,
         {461999.999995, 101201}},
        {"country coordinates",
         {{462000.1, 101000.2}, {462010.3, 101004.9}},
         {{462002.7, 101009.8}, {462006.4, 100995.1}},
         1,
         {462004.59499790834, 101002.2712245264}},
        {"nearly parallel",
         {{462000, 101000}, {462100, 101000.01}},
         {{462000, 101000.005}, {462100, 101000}},
         1,
         {462033.33333336567, 101000.00333333333}},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        c_Point2d p(-9, -9);
        EXPECT_EQ(one.a.Intersect(one.b, p, -1), one.result);
        // The std::string makes this compare text, not pointers. Lines that meet at a tiny angle
        // magnify rounding along their direction, here x, hence the wider limit.
        EXPECT_NEAR(p.x, one.crossing.x, one.what == std::string("nearly parallel") ? 1e-6 : 1e-9);
        EXPECT_NEAR(p.y, one.crossing.y, 1e-9);
    }

    const c_Line2d far{{400, 0}, {400, 500}};
    c_Point2d p;
    // The ray climbs 3 for every 4 across, so it reaches x = 400 at y = 300. Seen from (800, 600)
    // that same point lies behind the ray.
    EXPECT_EQ(far.IntersectRay({0, 0}, std::atan(0.75), p), 1);
    EXPECT_NEAR(p.y, 300, 1e-9);
    EXPECT_EQ(far.IntersectRay({800, 600}, std::atan(0.75), p), -1);
}

TEST(Line2d, KnowsItsPoints) {
    const c_Line2d ray{{0, 0}, {1, 0}, c_Line2d::Ray};
    EXPECT_TRUE(ray.IsPointOn({5, 0}));
    EXPECT_FALSE(ray.IsPointOn({5, 0.0000001}));
    EXPECT_FALSE(ray.IsPointOn({-5, 0}));
    const c_Line2d segment{{0, 0}, {30, 40}};
    // The point is 0.0003 off the segment measured squarely, and passes; 4.01 puts it 0.006 off.
    // The ray above refuses even 0.0000001.
    EXPECT_TRUE(segment.IsPointOn({3, 4.0005}));
    EXPECT_FALSE(segment.IsPointOn({3, 4.01}));
    EXPECT_FALSE(segment.IsPointOn({33, 44}));
    EXPECT_TRUE((c_Line2d{{0, 0}, {30, 40}, c_Line2d::Unbounded}).IsPointOn({33, 44}));
    // Two equal points give no direction, so even an unbounded line does not reach other points.
    EXPECT_FALSE((c_Line2d{{3, 3}, {3, 3}, c_Line2d::Unbounded}).IsPointOn({4, 4}));
}

TEST(Line2d, MovesSidewaysAndDropsPerpendiculars) {
    c_Line2d line{{0, 0}, {0, 10}};
    // Side 1 is right and 2 is left of the direction of travel. The line itself moves, so the
    // shifts add up: 0 + 2 - 5 = -3.
    line.Offset(2, 1);
    EXPECT_NEAR(line.p2.x, 2, 1e-12);
    line.Offset(5, 2);
    EXPECT_NEAR(line.p1.x, -3, 1e-12);

    c_Point2d foot;
    EXPECT_EQ(line.GetPerpendicularFoot({4, 7}, foot, false), 1);
    EXPECT_NEAR(foot.y, 7, 1e-12);
    // A foot past the end returns 0 but is still filled in: on the extension at 12, or with true
    // at the nearer end, 10.
    EXPECT_EQ(line.GetPerpendicularFoot({4, 12}, foot, false), 0);
    EXPECT_NEAR(foot.y, 12, 1e-12);
    EXPECT_EQ(line.GetPerpendicularFoot({4, 12}, foot, true), 0);
    EXPECT_NEAR(foot.y, 10, 1e-12);
}

TEST(Line2d, TouchesACircleFromAPoint) {
    c_Arc2d circle;
    circle.Set({10, 0}, 6, 0, 2 * pi, c_Arc2d::CounterClockwise);
    for (const int side : {1, 2}) {
        c_Line2d tangent;
        ASSERT_TRUE(tangent.SetTangentFromPoint({0, 0}, circle, side));
        EXPECT_EQ(tangent.kind, c_Line2d::Unbounded);
        // The circle's centre lies 6 to the right (side 1) or left of the line.
        const double angle = tangent.GetAngle();
        const double toTheRight = 10 * std::sin(angle);
        EXPECT_NEAR(toTheRight, side == 1 ? 6 : -6, 1e-9);
        // One unit from the centre is inside the circle, where no tangent exists.
        EXPECT_FALSE(tangent.SetTangentFromPoint({11, 0}, circle, side));

        // A point of the circle, which rounding may put inside.
        for (double bearing = 0; bearing < 6; bearing += 0.1) {
            const c_Point2d p(10 + 6 * std::cos(bearing), 6 * std::sin(bearing));
            ASSERT_TRUE(tangent.SetTangentFromPoint(p, circle, side)) << bearing;
            // A tangent stands square to the radius, so the cosine is 0 whichever way it points.
            // Near the circle a small error in distance grows to its square root in the angle,
            // hence the coarse limit.
            EXPECT_NEAR(std::cos(tangent.GetAngle() - bearing), 0, 1e-6);
        }
    }
}

// Straights between two curves leave the first and reach the second in the direction of travel.
TEST(Line2d, JoinsTwoArcsInTheirDirectionsOfTravel) {
    constexpr int Right = c_Arc2d::Clockwise, Left = c_Arc2d::CounterClockwise;
    // Gives the centre's signed distance from the line, positive on the left. A curve to the left
    // has its centre there, so the sign tells the direction of travel.
    const auto sideOfCentre = [](const c_Line2d& line, const c_Arc2d& arc) {
        const double angle = line.GetAngle();
        return -(arc.centre.x - line.p1.x) * std::sin(angle) + (arc.centre.y - line.p1.y) * std::cos(angle);
    };
    for (const int first : {Right, Left}) {
        for (const int second : {Right, Left}) {
            SCOPED_TRACE(testing::Message() << first << " to " << second);
            c_Arc2d a, b;
            // The centres are about 427 apart, more than 120 + 75, so a tangent exists for each of
            // the four pairs of directions.
            a.Set({462000, 101000}, 120, 1, 2, first);
            b.Set({462400, 101150}, 75, 3, 4, second);
            c_Line2d line;
            ASSERT_TRUE(line.SetCommonTangent(a, b));
            EXPECT_NEAR(line.p1.GetDistanceTo(a.centre), 120, 1e-9);
            EXPECT_NEAR(line.p2.GetDistanceTo(b.centre), 75, 1e-9);
            EXPECT_NEAR(sideOfCentre(line, a), first == Left ? 120 : -120, 1e-9);
            EXPECT_NEAR(sideOfCentre(line, b), second == Left ? 75 : -75, 1e-9);
        }
    }

    // Circles that touch from outside: the way goes on from the right curve into the left one.
    c_Arc2d a, b;
    a.Set({0, 0}, 10, pi, 0, Right);
    b.Set({25, 0}, 15, pi, 0, Left);
    c_Line2d line;
    // Both tangent points fall on (10, 0), so the line has practically no length, yet it must keep
    // a direction. Clockwise travel at the rightmost point of a heads straight down, 3 * pi / 2.
    ASSERT_TRUE(line.SetCommonTangent(a, b));
    EXPECT_NEAR(line.p1.x, 10, 1e-6);
    EXPECT_NEAR(line.GetAngle(), 3 * pi / 2, 1e-6);

    b.Set({2, 0}, 3, 0, 1, Right);
    // Circle b lies wholly within a, as 2 + 3 is less than 10. After the refusal p2 no longer
    // holds the old tangent point: its x is that of b's centre.
    EXPECT_FALSE(line.SetCommonTangent(a, b));
    EXPECT_EQ(line.p2.x, 2);
}
