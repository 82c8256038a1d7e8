/*
 * Checks the point and angle arithmetic that the other shapes build on: equality within a
 * tolerance, directions, turns, grades, heights between two points and the stored form. Angles are
 * in radians, counter-clockwise from the x axis. The last test writes a point and an extent to one
 * record and must read them back in the same order.
 */
#include "host/geometry/Point2d.h"

#include "host/geometry/Angles.h"
#include "host/geometry/Extents2d.h"
#include "platform/os/Record.h"

#include <gtest/gtest.h>

#include <numbers>

using std::numbers::pi;

TEST(Point2d, TellsPointsApartByTheTolerance) {
    const c_Point2d p(462000, 101000);
    // The tolerance lies between 0.000009 and 0.000011.
    EXPECT_TRUE(p.IsEqual({462000.000009, 101000}));
    EXPECT_FALSE(p.IsEqual({462000.000011, 101000}));
    EXPECT_TRUE(p.IsNotEqual({462000.000011, 101000}));
    EXPECT_TRUE(c_Point25d(1, 2, 3).IsEqualXY({1, 2}));
}

TEST(Point2d, DirectionsLieInOneTurn) {
    const c_Point2d p(0, 0);
    EXPECT_DOUBLE_EQ(p.GetAngleTo({0, -1}), 3 * pi / 2);
    EXPECT_EQ(p.GetAngleTo(p), 0);
    EXPECT_EQ(p.GetAngleTo({1, -1e-20}), 0) << "a hair below the axis is no whole turn";
    // GetVectorAngle takes y before x, so (0, -1) points left. For a zero vector with a negative
    // zero, atan2 would give pi, so it needs its own answer.
    EXPECT_EQ(GetVectorAngle(0, -0.0), 0);
    EXPECT_DOUBLE_EQ(GetVectorAngle(0, -1), pi);
    EXPECT_DOUBLE_EQ(p.GetAngleBetween({1, 0}, {0, -1}), pi / 2);
}

TEST(Point2d, TellsTheTurnOfAPath) {
    struct Case {
        c_Point2d a, b, c;
        int turn;
    };
    // Turn 1 is right, 2 left and 0 straight. A point b or c within the tolerance of a gives 0,
    // yet a deviation of 1e-9 over long legs still counts as a turn.
    const Case cases[] = {
        {{0, 0}, {1, 0}, {1, -1}, 1},        {{0, 0}, {1, 0}, {1, 1}, 2},
        {{0, 0}, {1, 0}, {-1, 0.001}, 2},    {{0, 0}, {0, -1}, {1, 0}, 2},
        {{0, 0}, {7, 3}, {14, 6}, 0},        {{7, 3}, {0, 0}, {14, 6}, 0},
        {{0, 0}, {0.000005, 0}, {1, 1}, 0},  {{0, 0}, {1, 1}, {0, 0.000005}, 0},
        {{0, 0}, {100, 0}, {200, -1e-9}, 1},
    };
    for (const Case& one : cases)
        EXPECT_EQ(one.a.GetTurnDirection(one.b, one.c), one.turn) << one.b.x << " " << one.c.y;
}

TEST(Point2d, GradesMovesAndInterpolates) {
    EXPECT_DOUBLE_EQ(c_Point2d(100, 5).GetGradePercentTo({150, 6}), 2);
    // A run below the tolerance gives 0 instead of a grade of 20 million percent.
    EXPECT_EQ(c_Point2d(100, 5).GetGradePercentTo({100.000005, 6}), 0);

    c_Point2d p(1, 1);
    // A negative distance moves away from the target: 5 along (3, 4) / 5 takes (1, 1) to (-2, -3).
    p.MoveTowards(-5, {4, 5});
    EXPECT_NEAR(p.x, -2, 1e-12);
    EXPECT_NEAR(p.y, -3, 1e-12);

    const c_Point25d a(0, 0, 10), b(30, 40, 20);
    // (3, 4) is 5 of 50 along, so a tenth of the rise of 10 is added. When both ends coincide, the
    // first height is taken.
    EXPECT_DOUBLE_EQ(InterpolateHeight(a, b, {3, 4}), 11);
    EXPECT_EQ(InterpolateHeight(a, b, b), 20);
    EXPECT_EQ(InterpolateHeight(a, {0, 0, 99}, {3, 4}), 10);
}

TEST(Angles, MeanDifferenceAndReadableDirection) {
    EXPECT_DOUBLE_EQ(GetMeanAngle(0, pi / 2), pi / 4);
    EXPECT_DOUBLE_EQ(GetMeanAngle(0, pi), pi / 2);
    EXPECT_NEAR(GetMeanAngle(0.1, 2 * pi - 0.3), -0.1, 1e-15);

    EXPECT_DOUBLE_EQ(GetAngleDifference(0.1, 0), 2 * pi - 0.1);
    // The difference runs counter-clockwise from the first angle to the second, and a whole turn
    // is not reduced to 0.
    EXPECT_DOUBLE_EQ(GetAngleDifference(0, 2 * pi), 2 * pi);
    EXPECT_NEAR(GetAngleDifference(-9 * pi, 0.5), 0.5 + pi, 1e-14);

    EXPECT_DOUBLE_EQ(PercentToAngle(100), pi / 4);
    EXPECT_DOUBLE_EQ(PerMilleToAngle(1000), pi / 4);

    // Directions that would put text upside down are turned by half a circle.
    for (const auto& [angle, readable] : {std::pair{pi, 0.0}, std::pair{3 * pi / 2, pi / 2},
                                          std::pair{7 * pi / 4, -pi / 4}, std::pair{pi / 2, pi / 2}})
        EXPECT_DOUBLE_EQ(GetReadableTextAngle(angle), readable);
}

TEST(Point2d, ReadsRecordsAndNoticesTheirEnd) {
    RecordWriter out;
    c_Point25d(1, -2, 0.5).Write(out);
    c_Extents2d{1, 2, 3, 4}.Write(out);
    ASSERT_EQ(out.Size(), c_Point25d::RecordSize + c_Extents2d::RecordSize);
    // The explicit length 24 is needed, since the text is full of zero bytes. Doubles are stored
    // low byte first.
    EXPECT_EQ(out.Data().substr(0, 24), std::string("\0\0\0\0\0\0\xF0\x3F"
                                                    "\0\0\0\0\0\0\0\xC0"
                                                    "\0\0\0\0\0\0\xE0\x3F",
                                                    24));
    RecordReader in(out.Data());
    c_Point25d p;
    c_Extents2d extents;
    EXPECT_TRUE(p.Read(in) && extents.Read(in));
    EXPECT_EQ(p.z, 0.5);
    EXPECT_EQ(extents.ymax, 4);
    EXPECT_FALSE(p.Read(in));
}
