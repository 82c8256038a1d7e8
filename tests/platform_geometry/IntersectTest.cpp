/*
 * Checks where two curves meet, first with cases worked out by hand, then at the limits of
 * precision and at last with random paths against a plain search by chords. Paths are given as
 * vertices with bulges, turned into curves by CurveOfPath and handed to Intersect, which returns
 * each meeting point with its parameter on both curves, in the order of the first one. An overlap
 * is reported by its two ends. IntersectExtended does the same with either curve lengthened beyond
 * its ends if wanted.
 */
#include "platform/geometry/CurveOperations.h"

#include <gtest/gtest.h>

#include <numbers>
#include <random>

namespace {

constexpr double Pi = std::numbers::pi;
// Doubles near 500000 are about 6e-11 apart, so that the tolerance of 1e-9 used below leaves room
// for some steps of rounding.
constexpr AcGeVector2d Grid{500000, 100000};

// Takes the path by value, so the caller's stays where it was. Bulges don't depend on the place
// and are kept.
BulgePath Moved(BulgePath path, const AcGeVector2d& by) {
    for (BulgeVertex& vertex : path) vertex.point = vertex.point + by;
    return path;
}

// Expects the points in the given order. They are given without the shift, and the message takes
// it off again, so that it can be compared with the case as written.
void ExpectCrossings(const std::vector<CurveCrossing2d>& actual, const AcGePoint2dArray& expected,
                     const AcGeVector2d& shift, const char* what) {
    std::string found;
    for (const CurveCrossing2d& each : actual)
        found += "(" + std::to_string(each.point.x - shift.x) + ", " +
                 std::to_string(each.point.y - shift.y) + ") ";
    // A wrong count leaves this function at once, as the loop below would otherwise read past the
    // end of the shorter list.
    ASSERT_EQ(actual.size(), expected.size()) << what << ": " << found;
    for (std::size_t i = 0; i < actual.size(); ++i)
        EXPECT_LE(actual[i].point.distanceTo(expected[i] + shift), 1e-9) << what << " " << i << ": " << found;
}

TEST(Intersect, FindsEachPlaceOnceInOrder) {
    // Where the unit circle has the height 0.5, or 0.5 to the side.
    const double h = std::sqrt(0.75);
    struct Case {
        const char* what;
        BulgePath first, second;
        AcGePoint2dArray expected;
    };
    const BulgePath line{{{0, 0}}, {{10, 0}}};
    // A bulge is the tangent of a quarter of the sweep: 1 is a half circle counterclockwise,
    // tan(Pi / 8) a quarter. Overlaps give their ends in the first curve's order even if the
    // second runs the other way: 0 to 10 against 14 to 4 gives 4, then 10. Vertices inside an
    // overlap aren't reported, nor is a point twice where several pieces meet in it. The last two
    // cases hold the default tolerance between 9e-7 and 2e-6.
    const std::vector<Case> cases{
        {"crossing straights", line, {{{3, -1}}, {{5, 1}}}, {{4, 0}}},
        {"straights that end before they cross", line, {{{3, -2}}, {{5, -0.1}}}, {}},
        {"an end on a straight", line, {{{3, 0}}, {{5, 1}}}, {{3, 0}}},
        {"ends that touch", line, {{{10, 0}}, {{20, 3}}}, {{10, 0}}},
        {"parallels", line, {{{0, 1}}, {{10, 1}}}, {}},
        {"overlapping straights", line, {{{14, 0}}, {{4, 0}}}, {{4, 0}, {10, 0}}},
        {"the same straight", line, line, {{0, 0}, {10, 0}}},
        {"straights one after the other", line, {{{10, 0}}, {{20, 0}}}, {{10, 0}}},
        {"a crossing in the vertices of both",
         {{{0, 0}}, {{5, 5}}, {{10, 0}}},
         {{{0, 10}}, {{5, 5}}, {{10, 10}}},
         {{5, 5}}},
        {"an overlap over many vertices",
         {{{0, 3}}, {{1, 0}}, {{2, 0}}, {{5, 0}}, {{5, 5}}, {{7, 7}}},
         {{{9, 5}}, {{5, 5}}, {{5, 1}}, {{5, 0}}, {{4, 0}}, {{1.5, 0}}, {{1.5, 3}}},
         {{1.5, 0}, {5, 5}}},
        {"back and forth",
         {{{0, 1}}, {{10, 1}}, {{10, -1}}, {{0, -1}}},
         {{{5, -5}}, {{5, 5}}},
         {{5, 1}, {5, -1}}},
        {"a straight through an arc",
         {{{-5, 0.5}}, {{5, 0.5}}},
         {{{1, 0}, 1}, {{-1, 0}}},
         {{-h, 0.5}, {h, 0.5}}},
        {"a straight beside an arc's end",
         {{{-5, 0.5}}, {{5, 0.5}}},
         {{{0, 1}, std::tan(Pi / 8)}, {{-1, 0}}},
         {{-h, 0.5}}},
        {"a straight touching an arc", {{{-5, 1}}, {{5, 1}}}, {{{1, 0}, 1}, {{-1, 0}}}, {{0, 1}}},
        {"an arc touching an arc", {{{1, 0}, 1}, {{-1, 0}}}, {{{-2, 3}, 1}, {{2, 3}}}, {{0, 1}}},
        {"crossing arcs", {{{0, -1}, 1}, {{0, 1}}}, {{{1, 1}, 1}, {{1, -1}}}, {{0.5, -h}, {0.5, h}}},
        {"an arc on its own circle", {{{1, 0}, 1}, {{-1, 0}}}, {{{0, 1}, 1}, {{0, -1}}}, {{0, 1}, {-1, 0}}},
        {"a tangent that leaves an arc", {{{-5, -1}}, {{0, -1}}}, {{{0, -1}, 1}, {{0, 1}}}, {{0, -1}}},
        {"pieces without length",
         {{{0, 0}}, {{5, 0}}, {{5, 0}}, {{9, 0}}},
         {{{5, -1}}, {{5, 0}, 1}, {{5, 0}}, {{5, 1}}},
         {{5, 0}}},
        {"within the tolerance of an end", line, {{{4, 9}}, {{4, 9e-7}}}, {{4, 9e-7}}},
        {"out of the tolerance of an end", line, {{{4, 9}}, {{4, 2e-6}}}, {}},
    };
    for (const Case& each : cases) {
        // Each case runs at the origin and again far from it, where rounding is coarser.
        for (const AcGeVector2d& shift : {AcGeVector2d{}, Grid}) {
            const auto first = CurveOfPath(Moved(each.first, shift), false);
            const auto second = CurveOfPath(Moved(each.second, shift), false);
            ExpectCrossings(Intersect(*first, *second), each.expected, shift, each.what);
            // Swapped, the points come in the other curve's order, so just their number is
            // compared.
            EXPECT_EQ(Intersect(*second, *first).size(), each.expected.size()) << each.what;
        }
    }
}

TEST(Intersect, ClosedCurvesHaveNoEndWhereTheyBegin) {
    const auto square = CurveOfPath({{{0, 0}}, {{10, 0}}, {{10, 10}}, {{0, 10}}}, true);
    // The corner belongs to the first and the last side, but is one place.
    ExpectCrossings(Intersect(*square, AcGeLineSeg2d({-1, -1}, {1, 1})), {{0, 0}}, {}, "through the start");
    // The overlap runs through the square's start, which isn't an end of it. (5, 0) comes first
    // because the square reaches it at 0.5 and (0, 5) at 3.5.
    ExpectCrossings(Intersect(*square, AcGePolyline2d({{0, 5}, {0, 0}, {5, 0}})), {{5, 0}, {0, 5}}, {},
                    "along the start");
    // An overlap all the way round has no ends, so the start stands for it.
    ExpectCrossings(Intersect(*square, *square), {{0, 0}}, {}, "itself");
}

TEST(Intersect, GivesParametersOnBothCurves) {
    // The parameter runs 1 along the lower straight, Pi along the half circle and 1 along the
    // upper straight.
    const auto path = CurveOfPath({{{0, 0}}, {{10, 0}, 1}, {{10, 20}}, {{0, 20}}}, false);
    const auto crossings = Intersect(AcGeLine2d({5, -5}, {5, 5}), *path);
    ASSERT_EQ(crossings.size(), 2u);
    EXPECT_NEAR(crossings[0].first, 0.5, 1e-12);
    EXPECT_NEAR(crossings[0].second, 0.5, 1e-12);
    // The line counts 1 for the 10 from y = -5 to 5, so y = 20 is at 2.5. On the path, half of the
    // last straight comes after 1 + Pi.
    EXPECT_NEAR(crossings[1].first, 2.5, 1e-12);
    EXPECT_NEAR(crossings[1].second, 1.5 + Pi, 1e-12);
    // The ray starts between the two straights and goes down, so it misses the upper one.
    EXPECT_EQ(Intersect(AcGeRay2d({5, 5}, {5, 4}), *path).size(), 1u);
}

TEST(IntersectExtended, GoesOnAsTheOuterPiecesDo) {
    // The last piece is the upper half of a circle around (9, 10) with radius 1, and the first a
    // straight along y = 0.
    const auto bent = CurveOfPath({{{0, 0}}, {{10, 0}}, {{10, 10}, 1}, {{8, 10}}}, false);
    const AcGeLineSeg2d upright({-5, 5}, {-5, 6});
    // Backwards the path passes (-5, 0), but the upright covers y = 5 to 6 there. It has to be
    // lengthened too.
    EXPECT_TRUE(IntersectExtended(*bent, true, upright, false).empty());
    ExpectCrossings(IntersectExtended(*bent, true, upright, true), {{-5, 0}}, {}, "backwards");
    // An arc goes on along its circle, whose lowest point is (9, 9).
    ExpectCrossings(IntersectExtended(*bent, true, AcGeLineSeg2d({9, 8}, {9, 9.5}), false), {{9, 9}}, {},
                    "the arc's circle");
    // The path itself isn't lengthened here and begins at x = 0.
    ExpectCrossings(IntersectExtended(*bent, false, upright, true), {}, {}, "neither");
    const auto square = CurveOfPath({{{0, 0}}, {{10, 0}}, {{10, 10}}, {{0, 10}}}, true);
    EXPECT_TRUE(IntersectExtended(*square, true, upright, false).empty());
}

// Two circles that cut each other by less than a micrometre, at national coordinates, still cross in two
// points some centimetres apart. Below the rounding of coordinates they touch in one.
TEST(Intersect, TellsCrossingFromTouching) {
    const double r = 100;
    for (const double depth : {1e-3, 1e-6, 1e-7}) {
        for (const double bearing : {0.3, 2.0, 5.5}) {
            const AcGeVector2d way = AcGeVector2d{1, 0}.rotatedBy(bearing);
            const AcGePoint2d centre = AcGePoint2d{} + Grid;
            // Covers 3 radians to both sides of the bearing, and the other arc does so towards
            // this one. The place where they meet is thus in the middle of both, far from their
            // ends.
            const AcGeCircArc2d first(centre, r, bearing - 3, 6);
            const auto other = [&](double distance) {
                return AcGeCircArc2d(centre + way * distance, 2 * r, bearing + Pi - 3, 6);
            };
            const auto crossings = Intersect(first, other(3 * r - depth));
            ASSERT_EQ(crossings.size(), 2u) << depth;
            // by the triangle of the centres and the crossing
            const double d = 3 * r - depth;
            // Distance from the first centre to the line through both crossings, by the law of
            // cosines with the radii r and 2 * r.
            const double along = (d * d + r * r - 4 * r * r) / (2 * d);
            // The product of sum and difference instead of r * r - along * along, which would lose
            // digits when along is almost r. A depth of 1e-3 gives crossings 0.73 apart, 1e-7
            // still 0.0073.
            const double half = std::sqrt((r - along) * (r + along));
            EXPECT_NEAR(crossings[0].point.distanceTo(crossings[1].point), 2 * half, 1e-3 * half);
            // Here the formula would still give two points 0.2 mm apart, but the depth is close to
            // the rounding of the coordinates.
            EXPECT_EQ(Intersect(first, other(3 * r - 1e-10)).size(), 1u);
            // A gap below the tolerance still counts as touching, a gap of 2e-6 doesn't.
            EXPECT_EQ(Intersect(first, other(3 * r + 9e-7)).size(), 1u);
            EXPECT_EQ(Intersect(first, other(3 * r + 2e-6)).size(), 0u);
        }
    }
}

// A straight that crosses a line at a slight slant is near it for a while, over vertices of both.
TEST(Intersect, FindsOneCrossingAtASlightSlant) {
    // The slant is 1 in 1000 and meets the even line at x = 0.50003, between two vertices of
    // either. With the tolerance 1e-4 the two are near each other for 0.1 to both sides, about 200
    // pieces of the even line, and that mustn't count as an overlap or as many crossings.
    AcGePoint2dArray even, slanted;
    for (int i = 0; i <= 1000; ++i) {
        even.push_back({i * 0.001, 0});
        slanted.push_back({i * 0.0011, (i * 0.0011 - 0.50003) * 1e-3});
    }
    for (const double tolerance : {1e-6, 1e-4}) {
        const auto crossings =
            Intersect(AcGePolyline2d(even), AcGePolyline2d(slanted), {tolerance, tolerance});
        ExpectCrossings(crossings, {{0.50003, 0}}, {}, "slanted");
    }
}

BulgePath RandomPath(std::mt19937& random, int count, double size) {
    std::uniform_real_distribution<double> place(-size, size), bulge(-1.5, 1.5);
    BulgePath path;
    // Every third piece is straight. Braces evaluate from left to right, so the numbers are drawn
    // in a fixed order.
    for (int i = 0; i < count; ++i)
        path.push_back({{place(random), place(random)}, i % 3 ? bulge(random) : 0});
    return path;
}

// Finds crossings by following both curves in small steps, without any formula for arcs.
AcGePoint2dArray CrossingsOfChords(const AcGeCurve2d& first, const AcGeCurve2d& second) {
    const auto a = SamplePoints(first, 0, first.interval().upper, 1e-4);
    const auto b = SamplePoints(second, 0, second.interval().upper, 1e-4);
    AcGePoint2dArray found;
    for (std::size_t i = 1; i < a.size(); ++i) {
        for (std::size_t j = 1; j < b.size(); ++j) {
            const AcGeVector2d u = a[i].point - a[i - 1].point, v = b[j].point - b[j - 1].point;
            const AcGeVector2d w = b[j - 1].point - a[i - 1].point;
            // Solves a + u * s = b + v * t by cross products, where s and t are the shares of the
            // two chords. For parallel chords the division gives infinity or no number, and the
            // comparisons below turn both away.
            const double s = w.cross(v) / u.cross(v), t = w.cross(u) / u.cross(v);
            if (s >= 0 && s <= 1 && t >= 0 && t <= 1) found.push_back(a[i - 1].point + u * s);
        }
    }
    return found;
}

TEST(Intersect, MissesNoCrossingOfRandomPaths) {
    // The fixed seed lets a round named in a message be run again.
    std::mt19937 random(7);
    for (int round = 0; round < 60; ++round) {
        const auto first = CurveOfPath(Moved(RandomPath(random, 6, 10), Grid), false);
        // Every other round closes the second path, so that its start lies between two pieces.
        const auto second = CurveOfPath(Moved(RandomPath(random, 6, 10), Grid), round % 2);
        const auto crossings = Intersect(*first, *second);
        for (std::size_t i = 0; i < crossings.size(); ++i) {
            const CurveCrossing2d& each = crossings[i];
            EXPECT_LE(first->pointAt(each.first).distanceTo(each.point), 1e-9) << round;
            EXPECT_LE(second->pointAt(each.second).distanceTo(each.point), 1e-9) << round;
            // Strictly rising, so neither a wrong order nor the same place twice gets through.
            EXPECT_TRUE(i == 0 || crossings[i - 1].first < each.first) << round;
        }
        const AcGePoint2dArray sampled = CrossingsOfChords(*first, *second);
        // A tolerance of 0 asks for equal numbers. Together with the search below, a crossing that
        // is missed shows up, and so does one too many.
        EXPECT_NEAR(crossings.size(), sampled.size(), 0) << round;
        for (const AcGePoint2d& p : sampled) {
            double least = INFINITY;
            for (const CurveCrossing2d& each : crossings) least = std::min(least, each.point.distanceTo(p));
            // Much wider than the 1e-9 above, because chords run beside their arc, and at a slight
            // slant a small distance moves the crossing a long way.
            EXPECT_LE(least, 0.05) << round;
        }
    }
}

}  // namespace
