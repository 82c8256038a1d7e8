/*
 * Checks polylines whose vertices carry a station and a direction, and the offset lines made from
 * them. Small builders lay an arc or a straight as base line and a profile of offsets by station.
 * IntersectWithPolyline then moves the base line aside in place, and the outcome is compared with
 * values worked out by hand. Positive offsets lie to the right, so an eastward line at offset 2
 * comes to y = -2.
 */
#include "alignment/polylines/OffsetProfile.h"
#include "alignment/polylines/StationPolyline.h"
#include "tests/alignment/TestAlignments.h"

namespace {

using std::numbers::pi;

// Of radius 100 around the origin, counter-clockwise from the direction -pi / 2 (heading east), or mirrored.
c_RuMnAlgnPolyline Arc(double sweep) {
    const double side = sweep > 0 ? 1 : -1;
    c_RuMnAlgnPolyline arc;
    // The bulge is the tangent of a quarter of the sweep and takes its sign, so more than half a
    // circle works too: 5.0 gives tan(1.25), about 3.01.
    arc.AddVertexBulge(0, 0, -100 * side, std::tan(sweep / 4), 0);
    arc.AddVertex(100 * std::abs(sweep), 100 * side * std::sin(sweep), -100 * side * std::cos(sweep), sweep);
    return arc;
}

c_RuMnAlgnPolyline Eastwards(std::initializer_list<double> stations) {
    c_RuMnAlgnPolyline line;
    for (const double stac : stations) line.AddVertex(stac, stac, 0, 0);
    return line;
}

c_RuMnStacFlagPolyline Profile(const AcGePoint2dArray& points) {
    c_RuMnStacFlagPolyline profile;
    for (const auto [stac, offset] : points) profile.AddVertex(stac, offset, 0, false);
    return profile;
}

void ExpectVertices(const AcDbPolyline& polyline, const AcGePoint2dArray& expected) {
    // A differing count ends this function before `expected` could be read past its end, but the
    // calling test goes on.
    ASSERT_EQ(polyline.numVerts(), std::ssize(expected));
    for (int i = 0; i < polyline.numVerts(); ++i) EXPECT_TRUE(IsAt(polyline.pointAt(i), expected[i])) << i;
}

TEST(StationPolyline, GivesPointsAndDirectionsByStation) {
    c_RuMnAlgnPolyline line = Arc(pi / 2);
    line.InsertVertexAt(0, -20, -40, -100, 0);  // stations needn't be lengths
    line.AddVertex(50 * pi, 100, 0, pi / 2);
    line.AddVertex(200, 100, 10, 7);

    // Between vertices the place follows the share of stations: -5 is 15 of 20 stations past -20,
    // so 30 of the 40 m, at x = -10.
    const struct {
        double stac;
        c_Point2d point;
        double direction;
    } cases[] = {{-20, {-40, -100}, 0},
                 {-5, {-10, -100}, 0},
                 {100, {100 * std::sin(1), -100 * std::cos(1)}, 1},
                 {50 * pi, {100, 0}, pi / 2},
                 {200, {100, 10}, pi / 2}};
    c_Point2d found;
    double dx = 0, dy = 0;
    for (const auto& [stac, point, direction] : cases) {
        ASSERT_TRUE(line.GetPointAtStac(stac, found));
        EXPECT_TRUE(IsAt(found, point));
        ASSERT_TRUE(line.GetDirectionAtStac(stac, dx, dy));
        EXPECT_NEAR(std::atan2(dy, dx), direction, 1e-9);
    }
    EXPECT_FALSE(line.GetPointAtStac(-21, found));
    EXPECT_FALSE(line.GetDirectionAtStac(201, dx, dy));
    // The direction 7 given to the last vertex comes back less a full turn, while at station 200
    // the segment's own direction counted.
    EXPECT_NEAR(line.GetDirectionAt(4), 7 - 2 * pi, 1e-12);
    EXPECT_EQ(line.GetStacAt(5), -1);
    EXPECT_TRUE(line.GetPoint(4, found) && IsAt(found, {100, 10}));
    EXPECT_FALSE(line.GetPoint(5, found));
}

TEST(StationPolyline, ReversedKeepsItsArcsAndCountsFromTheOtherEnd) {
    c_RuMnAlgnPolyline line = Arc(1);
    // Appends to the arc instead of replacing it. The line then runs from 0 to 130, so station 40
    // becomes 130 - 40 = 90 once reversed.
    line.AssignFromPolyline(Eastwards({130}));
    c_RuMnAlgnPolyline reversed = line;
    reversed.Reverse();
    c_Point2d forwards, backwards;
    ASSERT_TRUE(line.GetPointAtStac(40, forwards));
    ASSERT_TRUE(reversed.GetPointAtStac(90, backwards));
    EXPECT_TRUE(IsAt(backwards, forwards));
    EXPECT_EQ(reversed.GetDirectionAt(1), 1);
}

TEST(StationPolyline, TakesTheStationsOfAnotherAlignment) {
    c_RuMnAlignment axis;
    LayAxis(axis, {{-100, 7}, {500, 7}});
    c_RuMnAlgnPolyline line = Eastwards({0, 40, 300});
    // The axis begins 100 m before the line, so the vertices fall at 100, 140 and 400, and the
    // outer two are held to the limits 110 and 200.
    ASSERT_TRUE(line.ReStation(axis, 110, 200));
    EXPECT_NEAR(line.GetStacAt(0), 110, 1e-9);
    EXPECT_NEAR(line.GetStacAt(1), 140, 1e-9);
    EXPECT_NEAR(line.GetStacAt(2), 200, 1e-9);
    EXPECT_FALSE(line.ReStation(axis, 110, 2000));
}

TEST(OffsetLine, HasAVertexWhereverBaseLineOrProfileHasOne) {
    c_RuMnAlgnPolyline line = Eastwards({0, 30, 30, 60});
    ASSERT_TRUE(
        line.IntersectWithPolyline(Profile({{-9, 9}, {0, 1}, {10, 2}, {50, 2}, {60, -3}, {70, 9}}), false));
    // Where both have a vertex, as at 0 and 60, it isn't doubled, but the base line's own pair at
    // 30 stays.
    ExpectVertices(line, {{0, -1}, {10, -2}, {30, -2}, {30, -2}, {50, -2}, {60, 3}});
    EXPECT_EQ(line.GetStacAt(4), 50);

    line = Eastwards({0, 30});
    // A profile may begin late: the vertex before it keeps its place on the base line.
    ASSERT_TRUE(line.IntersectWithPolyline(Profile({{10, 2}, {30, 2}}), false));
    ExpectVertices(line, {{0, 0}, {10, -2}, {30, -2}});
}

TEST(OffsetLine, IsRefusedWhenTheProfileEndsFirst) {
    // The profile ends before the base line begins, or partway along it. Either way the line must
    // stay untouched.
    for (const double profileEnd : {-5, 20}) {
        c_RuMnAlgnPolyline line = Eastwards({0, 30});
        EXPECT_FALSE(line.IntersectWithPolyline(Profile({{-10, 2}, {profileEnd, 2}}), false));
        ExpectVertices(line, {{0, 0}, {30, 0}});
    }
}

TEST(OffsetLine, BesideAnArcIsConcentric) {
    for (const double sweep : {1.0, -1.0, pi, 5.0, -5.0}) {
        for (const double cut : {0.0, 0.1}) {
            SCOPED_TRACE(sweep);
            c_RuMnAlgnPolyline line = Arc(sweep);
            // The right side is the outside of a counter-clockwise arc and the inside of a
            // clockwise one, hence 100 + 4 or 100 - 4.
            const double length = 100 * std::abs(sweep), radius = sweep > 0 ? 104 : 96;
            ASSERT_TRUE(
                line.IntersectWithPolyline(Profile({{-1, 4}, {cut * length, 4}, {length, 4}}), false));
            EXPECT_NEAR(line.length(), radius * std::abs(sweep), 1e-4);
            c_Point2d middle;
            ASSERT_TRUE(line.GetPointAtStac(length / 2, middle));
            EXPECT_NEAR(middle.GetDistanceTo({0, 0}), radius, 1e-4);
        }
    }
}

TEST(OffsetLine, KeepsTheRadiusOrWidensThroughTheMiddle) {
    c_RuMnAlgnPolyline line = Arc(1);
    ASSERT_TRUE(line.IntersectWithPolyline(Profile({{0, 4}, {100, 4}}), true));
    double radius = 0;
    ASSERT_TRUE(GetPolylineSegmentRadius(line, 0, radius));
    EXPECT_NEAR(radius, 100, 1e-9);

    for (const double sweep : {1, 4}) {
        line = Arc(sweep);
        // Halfway between offsets 2 and 6 it is 4, so the new arc must pass the middle at 104 from
        // the origin.
        ASSERT_TRUE(line.IntersectWithPolyline(Profile({{0, 2}, {100 * sweep, 6}}), false));
        EXPECT_TRUE(line.distAtPoint({104 * std::sin(sweep / 2), -104 * std::cos(sweep / 2)})) << sweep;
    }
}

TEST(OffsetLine, TurnsWithTheDirectionsOfFlaggedVertices) {
    c_RuMnStacFlagPolyline original = Profile({{-5, 9}});
    // The vertex at -5 has to go together with its flag, or the flags of the next two would be out
    // of step.
    original.Clear();
    original.AddVertex(0, 2, 0, true);
    original.AddVertex(20, 4, pi / 2, true);
    const c_RuMnStacFlagPolyline profile = original;
    c_RuMnAlgnPolyline line = Eastwards({0, 10, 20});
    ASSERT_TRUE(line.IntersectWithPolyline(profile, false));
    // At station 10 the offset is 3 and the direction pi / 4, halfway between the flagged ones.
    // Without the flags this vertex would be at (10, -3).
    ExpectVertices(line, {{0, -2}, {10 + 3 / std::sqrt(2), -3 / std::sqrt(2)}, {24, 0}});
}

TEST(OffsetProfile, AddsAnotherWithinItsOwnStations) {
    const struct {
        AcGePoint2dArray other, sum;
    } cases[] = {
        {{{5, 2}}, {{0, 1}, {5, 4}, {10, 3}}},
        {{{-10, 0}, {30, 4}}, {{0, 2}, {10, 5}}},
        {{{0, 1}, {10, 1}}, {{0, 2}, {10, 4}}},
        {{}, {{0, 1}, {10, 3}}},
    };
    // Outside its stations the other profile adds nothing, so a lone {5, 2} raises the middle from
    // 2 to 4 and leaves the ends at 1 and 3.
    for (const auto& [other, sum] : cases) {
        c_RuMnStacFlagPolyline profile = Profile({{0, 1}, {10, 3}});
        ASSERT_TRUE(profile.MergeWith(Profile(other)));
        ExpectVertices(profile, sum);
    }
}

}  // namespace
