/*
 * Checks OffsetPath and OffsetCurve in two ways: against tables of worked results, and, for random
 * paths, against what has to hold for a parallel. The random tests build a path vertex by vertex
 * around Grid and then either count what OffsetPath returns or pass the path to ExpectParallel.
 * That helper measures distances with CurveOfPath and closestPoint, so it needs no expected
 * result. A positive distance lies to the right of the direction of travel, a negative one to the
 * left. Generators start from fixed seeds, so adding, dropping or reordering a draw changes the
 * paths after it.
 */
#include "platform/geometry/CurveOperations.h"

#include <gtest/gtest.h>

#include <numbers>
#include <random>

namespace {

constexpr double Pi = std::numbers::pi;
// Coordinates of this size cost precision: neighbouring doubles near 500000 are about 6e-11 apart.
// Tolerances below have to leave room for that.
constexpr AcGeVector2d Grid{500000, 100000};

// The path is taken by value, so the caller's table entry stays as it is. Bulges need no change,
// because moving an arc doesn't alter its shape.
BulgePath Moved(BulgePath path, const AcGeVector2d& by) {
    for (BulgeVertex& vertex : path) vertex.point = vertex.point + by;
    return path;
}

// Coordinates are printed without the shift, so a failure at Grid reads like the table.
// std::to_string gives six decimals, so a deviation below about 1e-6 can fail a test without
// showing in the text.
std::string Text(const std::vector<BulgePath>& paths, const AcGeVector2d& shift) {
    std::string text;
    for (const BulgePath& path : paths) {
        text += "\n ";
        for (const BulgeVertex& each : path)
            text += " (" + std::to_string(each.point.x - shift.x) + ", " +
                    std::to_string(each.point.y - shift.y) + "; " + std::to_string(each.bulge) + ")";
    }
    return text;
}

TEST(OffsetPath, MatchesDrawnParallels) {
    struct Case {
        const char* what;
        BulgePath path;
        // A closed path has one more piece, from the last vertex back to the first, shaped by the
        // last vertex's bulge. The rounded rectangle uses this for its arc from (0, 2) to (2, 0).
        bool closed;
        // Along (0, 0) to (10, 0) the value 2 leads to y = -2. A counter-clockwise area therefore
        // grows with a positive distance and shrinks with a negative one.
        double distance;
        // Empty where nothing is left, and longer than one where the parallel falls apart. The
        // order of the pieces and their first vertices count too, since the comparison goes index
        // by index.
        std::vector<BulgePath> expected;
    };
    // A bulge is the tangent of a quarter of the arc's sweep, positive for a left turn. A quarter
    // circle sweeps Pi / 2 and gets tan(Pi / 8), about 0.414; a half circle gets 1.
    const double quarter = std::tan(Pi / 8);
    const BulgePath rectangle{{{0, 0}}, {{10, 0}}, {{10, 6}}, {{0, 6}}};  // counter-clockwise
    // The same 10 by 6 rectangle with corners of radius 2, so an inward distance of 2 uses up the
    // arcs while the straights still have room.
    const BulgePath rounded{{{2, 0}}, {{8, 0}, quarter}, {{10, 2}}, {{10, 4}, quarter},
                            {{8, 6}}, {{2, 6}, quarter}, {{0, 4}},  {{0, 2}, quarter}};
    // Outer corners are extended, not rounded: at distance 2 the corner (10, 0) goes to (12, -2).
    // Where a path turns back there is no such corner, and a half circle of bulge 1 leads around
    // the end. The short hook shows how a parallel is trimmed by an end point: (10, 1) is exactly
    // 2 away from (10 - sqrt(3), 2), because 3 + 1 = 4. Sides that meet leave nothing: a rectangle
    // 6 high vanishes at 3 already, not just beyond it.
    const std::vector<Case> cases{
        {"right of a straight", {{{0, 0}}, {{10, 0}}}, false, 2, {{{{0, -2}}, {{10, -2}}}}},
        {"left of a straight", {{{0, 0}}, {{10, 0}}}, false, -2, {{{{0, 2}}, {{10, 2}}}}},
        {"a straight with vertices",
         {{{0, 0}}, {{1, 1}}, {{3, 3}}, {{4, 4}}},
         false,
         std::sqrt(2.0),
         {{{{1, -1}}, {{2, 0}}, {{4, 2}}, {{5, 3}}}}},
        {"outside of a corner",
         {{{0, 0}}, {{10, 0}}, {{10, 10}}},
         false,
         2,
         {{{{0, -2}}, {{12, -2}}, {{12, 10}}}}},
        {"inside of a corner",
         {{{0, 0}}, {{10, 0}}, {{10, 10}}},
         false,
         -2,
         {{{{0, 2}}, {{8, 2}}, {{8, 10}}}}},
        {"outside of an arc", {{{5, 0}, 1}, {{-5, 0}}}, false, 2, {{{{7, 0}, 1}, {{-7, 0}}}}},
        {"inside of an arc", {{{5, 0}, 1}, {{-5, 0}}}, false, -2, {{{{3, 0}, 1}, {{-3, 0}}}}},
        {"more than an arc's radius", {{{5, 0}, 1}, {{-5, 0}}}, false, -6, {}},
        {"a straight that leaves an arc",
         {{{-9, -5}}, {{0, -5}, 1}, {{0, 5}}, {{-9, 5}}},
         false,
         -2,
         {{{{-9, -3}}, {{0, -3}, 1}, {{0, 3}}, {{-9, 3}}}}},
        {"a rectangle outwards", rectangle, true, 1, {{{{-1, -1}}, {{11, -1}}, {{11, 7}}, {{-1, 7}}}}},
        {"a rectangle inwards", rectangle, true, -1, {{{{1, 1}}, {{9, 1}}, {{9, 5}}, {{1, 5}}}}},
        {"a rectangle down to a line", rectangle, true, -3, {}},
        {"a rectangle down to nothing", rectangle, true, -4, {}},
        {"a circle inwards", {{{5, 0}, 1}, {{-5, 0}, 1}}, true, -2, {{{{3, 0}, 1}, {{-3, 0}, 1}}}},
        {"a circle to nothing", {{{5, 0}, 1}, {{-5, 0}, 1}}, true, -5, {}},
        {"round corners inwards",
         rounded,
         true,
         -1,
         {{{{2, 1}},
           {{8, 1}, quarter},
           {{9, 2}},
           {{9, 4}, quarter},
           {{8, 5}},
           {{2, 5}, quarter},
           {{1, 4}},
           {{1, 2}, quarter}}}},
        {"round corners to sharp ones", rounded, true, -2, {{{{2, 2}}, {{8, 2}}, {{8, 4}}, {{2, 4}}}}},
        {"round corners beyond sharp ones",
         rounded,
         true,
         -2.5,
         {{{{2.5, 2.5}}, {{7.5, 2.5}}, {{7.5, 3.5}}, {{2.5, 3.5}}}}},
        {"a dent that is swallowed",
         {{{0, 0}}, {{4, 0}}, {{5, -1}}, {{6, 0}}, {{10, 0}}},
         false,
         -3,
         {{{{0, 3}}, {{6, 3}}, {{10, 3}}}}},
        {"a dent in a ridge",
         {{{0, 0}}, {{4, 4}}, {{5, 3}}, {{6, 4}}, {{10, 0}}},
         false,
         -std::sqrt(8.0),
         {{{{-2, 2}}, {{5, 9}}, {{12, 2}}}}},
        // what remains of the arcs around two corners is drawn by its tangents
        {"a dent in a step",
         {{{0, 0}}, {{4, 0}}, {{5, -1}}, {{6, 0.2}}, {{10, 0.2}}},
         false,
         -3,
         {{{{0, 3}},
           {{4.364678760198, 3}},
           {{4.718736936497, 2.912630635030}},
           {{5.327142005832, 3.2}},
           {{10, 3.2}}}}},
        {"a waist that parts the inside",
         {{{0, 0}},
          {{10, 0}},
          {{10, 4}},
          {{12, 4}},
          {{12, 0}},
          {{22, 0}},
          {{22, 10}},
          {{12, 10}},
          {{12, 6}},
          {{10, 6}},
          {{10, 10}},
          {{0, 10}}},
         true,
         -1.5,
         {{{{1.5, 1.5}}, {{8.5, 1.5}}, {{8.5, 6}}, {{8.5, 8.5}}, {{1.5, 8.5}}},
          {{{13.5, 4}}, {{13.5, 1.5}}, {{20.5, 1.5}}, {{20.5, 8.5}}, {{13.5, 8.5}}}}},
        {"a hook shorter than the distance",
         {{{0, 0}}, {{10, 0}}, {{10, 1}}},
         false,
         -2,
         {{{{0, 2}}, {{10 - std::sqrt(3.0), 2}}}}},
        {"a path that turns back",
         {{{0, 0}}, {{10, 0}}, {{5, 0}}},
         false,
         1,
         {{{{0, -1}}, {{10, -1}, 1}, {{10, 1}}, {{5, 1}}}}},
        {"a path that all but turns back",
         {{{0, 0}}, {{10, 0}}, {{0, 1e-10}}},
         false,
         1,
         {{{{0, -1}}, {{10, -1}, 1}, {{10, 1}}, {{0, 1}}}}},
        {"repeated vertices",
         {{{0, 0}}, {{0, 0}}, {{10, 0}}, {{10, 0}, 0.5}, {{10, 0}}, {{10, 10}}},
         false,
         2,
         {{{{0, -2}}, {{12, -2}}, {{12, 10}}}}},
        {"no length", {{{3, 3}}, {{3, 3}}}, false, 2, {}},
    };
    for (const Case& each : cases) {
        // Each case runs at the origin and again at Grid; the result may differ by the shift
        // alone.
        for (const AcGeVector2d& shift : {AcGeVector2d{}, Grid}) {
            const auto actual = OffsetPath(Moved(each.path, shift), each.closed, each.distance);
            // The sizes are asserted, here and for each piece, because the loops index both lists
            // by the actual size and would otherwise read past the end of the expected one.
            ASSERT_EQ(actual.size(), each.expected.size()) << each.what << Text(actual, shift);
            for (std::size_t i = 0; i < actual.size(); ++i) {
                ASSERT_EQ(actual[i].size(), each.expected[i].size()) << each.what << Text(actual, shift);
                for (std::size_t j = 0; j < actual[i].size(); ++j) {
                    EXPECT_LE(actual[i][j].point.distanceTo(each.expected[i][j].point + shift), 1e-9)
                        << each.what << Text(actual, shift);
                    EXPECT_NEAR(actual[i][j].bulge, each.expected[i][j].bulge, 1e-9)
                        << each.what << Text(actual, shift);
                }
            }
        }
    }
}

// A parallel comes nowhere nearer to its path than the distance, and is farther away only at its extended
// corners. Every point straight beside the path that has no part of the path nearer lies on it.
void ExpectParallel(const BulgePath& path, bool closed, double distance, const std::string& what) {
    const auto source = CurveOfPath(path, closed);
    const auto offsets = OffsetPath(path, closed, distance);
    // The sign only chooses the side; measured distances have none.
    const double d = std::abs(distance);
    std::vector<std::unique_ptr<AcGeCurve2d>> curves;
    for (const BulgePath& offset : offsets) {
        curves.push_back(CurveOfPath(offset, closed));
        // The samples are points of the offset curve itself, so 0.01 governs how densely they lie
        // and doesn't loosen the distance check.
        for (const auto& sample : SamplePoints(*curves.back(), 0, curves.back()->interval().upper, 0.01)) {
            const double actual = source->closestPoint(sample.point).point.distanceTo(sample.point);
            // Only a lower bound can be asked for, since an extended right-angled corner is d *
            // sqrt(2) away from its vertex. A failed assertion leaves this function but not the
            // test that called it, which goes on with its next round.
            ASSERT_GE(actual, d - 2e-8)
                << what << " at " << sample.parameter << Text({path}, Grid) << "\n->" << Text(offsets, Grid);
        }
    }
    for (double t = 0.001; t < source->interval().upper; t += 0.0371) {
        // Turning right makes the sign of the distance mean the same here as in OffsetPath.
        const AcGeVector2d aside = source->derivativeAt(t).normal().right();
        const AcGePoint2d beside = source->pointAt(t) + aside * distance;
        // A little farther there must be room too: two sides that meet leave nothing.
        const AcGePoint2d behind = source->pointAt(t) + aside * (distance + std::copysign(1e-5, distance));
        // Another part of the path is nearer than d, so the parallel has been cut away here and
        // there is nothing to find.
        if (source->closestPoint(beside).point.distanceTo(beside) < d - 1e-9) continue;
        // Between two sides 6 apart, at distance 3, the first point is 3 away from both and passes
        // the check above. The one behind it is only 2.99999 from the far side, so the place is
        // skipped. The missing hundredth of the 1e-5 step is room for rounding.
        if (source->closestPoint(behind).point.distanceTo(behind) < d + 0.99e-5) continue;
        // With no offset curves at all this stays infinite, so a parallel that vanished although
        // there was room for it fails the assertion.
        double least = INFINITY;
        for (const auto& curve : curves)
            least = std::min(least, curve->closestPoint(beside).point.distanceTo(beside));
        ASSERT_LE(least, 1e-7) << what << " beside " << t << Text({path}, Grid) << "\n->"
                               << Text(offsets, Grid);
    }
}

TEST(OffsetPath, KeepsItsDistanceFromRandomPaths) {
    std::mt19937 random(3);
    std::uniform_real_distribution<double> step(0.2, 5), turn(-1.5, 1.5), bulge(-0.9, 0.9), distance(-4, 4);
    for (int round = 0; round < 400; ++round) {
        // The path starts with one vertex because the loop reads path.back() from its first pass
        // on.
        BulgePath path{{AcGePoint2d{} + Grid}};
        double bearing = 0;
        for (int i = 0; i < 12; ++i) {
            // A bulge belongs to the vertex where its piece starts, so it is set before the next
            // vertex is added. Odd rounds mix arcs with straights, even rounds have straights
            // alone.
            path.back().bulge = round % 2 && i % 2 ? bulge(random) : 0;
            bearing += turn(random);
            path.push_back({path.back().point + AcGeVector2d{step(random), 0}.rotatedBy(bearing)});
        }
        ExpectParallel(path, false, distance(random), "open " + std::to_string(round));
    }
}

// A digitised line or a road's axis bends by next to nothing at most of its vertices.
TEST(OffsetPath, KeepsTheVerticesOfSlightBends) {
    std::mt19937 random(1);
    // bend and bow are exponents of ten, so tiny values come up as often as larger ones: bends
    // from 1e-12 to about 0.03 radians, bulges from 1e-7 to 0.01. side supplies the signs.
    std::uniform_real_distribution<double> length(0.5, 20), bend(-12, -1.5), bow(-7, -2), side(-1, 1);
    for (int round = 0; round < 500; ++round) {
        BulgePath path{{AcGePoint2d{} + Grid}};
        double bearing = 1;
        for (int i = 0; i < 8; ++i) {
            // Every third piece is straight, and the round number shifts which ones, so each order
            // of straights and arcs at a vertex occurs.
            const double bulge = (i + round) % 3 ? std::copysign(std::pow(10, bow(random)), side(random)) : 0;
            // The inverse of the bulge formula gives the arc's whole sweep. Its chord departs from
            // the starting direction by half of that, and the next piece starts from the full turn
            // plus the small bend.
            const double turn = 4 * std::atan(bulge);
            path.back().bulge = bulge;
            path.push_back(
                {path.back().point + AcGeVector2d{length(random), 0}.rotatedBy(bearing + turn / 2)});
            bearing += turn + std::copysign(std::pow(10, bend(random)), side(random));
        }
        const double distance = 3 * side(random);
        const auto offsets = OffsetPath(path, false, distance);
        ASSERT_EQ(offsets.size(), 1u) << round << Text({path}, Grid) << "\n->" << Text(offsets, Grid);
        // Each vertex needs exactly one counterpart: a slight bend may neither be merged away nor
        // gain an extra vertex.
        ASSERT_EQ(offsets[0].size(), path.size())
            << round << Text({path}, Grid) << "\n->" << Text(offsets, Grid);
        const auto source = CurveOfPath(path, false);
        // Here the distance is bounded on both sides, which works because the bends are slight. A
        // corner of 0.03 radians extended at distance 3 is only about 4e-4 too far away, well
        // within 2e-3.
        for (const auto& sample : SamplePoints(*CurveOfPath(offsets[0], false), 0, 1e9, 0.01))
            ASSERT_NEAR(source->closestPoint(sample.point).point.distanceTo(sample.point), std::abs(distance),
                        2e-3);
    }
}

// The edge of a road has vertices at its stations, some of which are almost the same. Their parallels lie on
// one another up to rounding.
TEST(OffsetPath, StaysWholeWhereVerticesAlmostRepeat) {
    std::mt19937 random(2);
    std::uniform_real_distribution<double> size(-5, 0), radius(1.5, 4), side(-0.8, 0.8);
    for (int round = 0; round < 500; ++round) {
        const double turned = std::pow(10, radius(random));
        BulgePath path;
        double along = 0;
        for (int i = 0; i < 20; ++i) {
            // The vertices lie on a circle of radius turned; dividing the length along it by the
            // radius gives the angle.
            path.push_back({AcGePoint2d{} + Grid + AcGeVector2d{turned, 0}.rotatedBy(1 + along / turned)});
            // Every third step is between 1e-5 and 1 long, the others between 1 and 4, so near
            // repeats lie among ordinary stations.
            along += i % 3 ? 1 + i % 4 : std::pow(10, size(random));
        }
        // At most 0.8 * 15 = 12, while the smallest radius is about 32, so the parallel can't
        // reach the centre and shrink away.
        const double distance = side(random) * std::min(turned, 15.0);
        const auto offsets = OffsetPath(path, false, distance);
        EXPECT_EQ(offsets.size(), 1u) << round << " by " << distance << Text({path}, Grid);
    }
}

// Drawn on a raster, parallels fall together, meet in one point or shrink to nothing all the time.
TEST(OffsetPath, KeepsItsDistanceFromPathsOnARaster) {
    std::mt19937 random(11);
    std::uniform_int_distribution<int> step(-3, 3), distance(-6, 6), bow(0, 9);
    for (int round = 0; round < 400; ++round) {
        BulgePath path{{AcGePoint2d{} + Grid}};
        for (int i = 0; i < 8; ++i) {
            // In odd rounds about one piece in ten is a half circle.
            path.back().bulge = round % 2 && bow(random) == 0 ? 1 : 0;
            // Both steps can be 0, which repeats a vertex.
            path.push_back({path.back().point + AcGeVector2d{double(step(random)), double(step(random))}});
        }
        // Halves from -3 to 3 match the raster, so opposite sides often meet exactly. 0 is among
        // them, and the parallel is then the path itself.
        ExpectParallel(path, false, distance(random) / 2.0, "raster " + std::to_string(round));
    }
}

bool CrossesItself(const BulgePath& path) {
    const auto curve = CurveOfPath(path, true);
    const auto& pieces = curve->pieces();
    for (std::size_t i = 0; i < pieces.size(); ++i)
        for (std::size_t j = i + 1; j < pieces.size(); ++j) {
            // Neighbours share a vertex, which counts as one intersection; a second one is a real
            // crossing. The last piece is also a neighbour of the first, as the path is closed.
            // This needs at least three pieces, since two would share both ends.
            const bool areNeighbours = j == i + 1 || (i == 0 && j + 1 == pieces.size());
            if (Intersect(*pieces[i], *pieces[j]).size() > (areNeighbours ? 1 : 0)) return true;
        }
    return false;
}

TEST(OffsetPath, KeepsItsDistanceFromRandomAreas) {
    std::mt19937 random(5);
    std::uniform_real_distribution<double> radius(4, 12), bulge(-0.15, 0.3), distance(-5, 5);
    for (int round = 0; round < 400; ++round) {
        BulgePath path;
        // Between 5 and 17 vertices, at even angles around one centre and at random radii.
        // Straight sides can't cross in such a star, but bowed ones can.
        const int count = 5 + round % 13;
        for (int i = 0; i < count; ++i)
            path.push_back(
                {AcGePoint2d{} + Grid + AcGeVector2d{radius(random), 0}.rotatedBy(i * 2 * Pi / count),
                 round % 2 ? bulge(random) : 0});
        // Reversing makes the area clockwise, so a positive distance shrinks it. Each bulge moves
        // with its vertex and then shapes a different side, so the check for crossings has to come
        // afterwards.
        if (round % 3 == 0) std::reverse(path.begin(), path.end());
        // Drawn before the check, so that a skipped path uses as many random numbers as a tested
        // one.
        const double aside = distance(random);
        if (!CrossesItself(path)) ExpectParallel(path, true, aside, "closed " + std::to_string(round));
    }
}

TEST(OffsetCurve, KeepsTheKindOfSimpleCurves) {
    // Gives null for no offset as well as for several, so a non-null result also says that there
    // was exactly one.
    const auto only = [](const AcGeCurve2d& curve, double distance) {
        auto offsets = OffsetCurve(curve, distance);
        return offsets.size() == 1 ? std::move(offsets.front()) : nullptr;
    };
    const auto line = only(AcGeLineSeg2d({0, 0}, {10, 0}), 2);
    ASSERT_TRUE(line);
    EXPECT_EQ(line->kind(), AcGeCurve2d::Kind::Segment);
    EXPECT_EQ(line->endPoint(), AcGePoint2d(10, -2));
    EXPECT_EQ(only(AcGeLine2d({0, 0}, {0, 10}), -2)->pointAt(0), AcGePoint2d(-2, 0));
    // A negative sweep runs clockwise, with the centre on its right. The radius shrinks from 10 to
    // 8, and a sweep of one radian is then 8 long. At distance 10 no radius is left.
    EXPECT_NEAR(only(AcGeCircArc2d({0, 0}, 10, 0, -1), 2)->length(), 8, 1e-12);
    EXPECT_FALSE(only(AcGeCircArc2d({0, 0}, 10, 0, -1), 10));
    // The outer corner is extended by 1 on both sides, giving 11 + 11.
    EXPECT_EQ(only(AcGePolyline2d({{0, 0}, {10, 0}, {10, 10}}), 1)->length(), 22);
    // Equal first and last points make this polyline an area, so its start is a corner like the
    // others: y = -1 meets the shifted diagonal y = x + sqrt(2) at x = -1 - sqrt(2).
    const auto triangle = only(AcGePolyline2d({{0, 0}, {10, 0}, {10, 10}, {0, 0}}), 1);
    EXPECT_LE(triangle->startPoint()->distanceTo({-1 - std::sqrt(2.0), -1}), 1e-12);
    EXPECT_EQ(triangle->startPoint(), triangle->endPoint());
}

}  // namespace
