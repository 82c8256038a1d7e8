/*
 * Checks the plane geometry against values worked out by hand: vectors, boxes and matrices first,
 * then arcs, straights, polylines and curves joined from pieces. The curves share a set of
 * questions, such as pointAt, closestPoint and normalPoint, and a parameter whose unit depends on
 * the kind: a straight counts from 0 to 1 between its two points, an arc counts the angle
 * travelled, a polyline counts vertices, and a composite curve adds up its pieces' ranges.
 * closestPoint gives the nearest place, if need be an end, while normalPoint gives nothing unless
 * a perpendicular foot lies on the curve. Several tests work far from the origin, where
 * coordinates are rounded more coarsely.
 */
#include "platform/geometry/CurveOperations.h"

#include <gtest/gtest.h>

#include <numbers>
#include <random>

namespace {

constexpr double Pi = std::numbers::pi;
// Where national grids have their origin for us.
constexpr AcGeVector2d Grid{500000, 100000};

// Compares by distance, so the tolerance is the radius of a circle around the expected point and
// not a limit for each coordinate.
void ExpectNear(const AcGePoint2d& actual, const AcGePoint2d& expected, double tolerance = 1e-9) {
    EXPECT_LE(actual.distanceTo(expected), tolerance)
        << "(" << actual.x << ", " << actual.y << ") for (" << expected.x << ", " << expected.y << ")";
}

TEST(Vectors, HaveTheirAngleInOneTurn) {
    EXPECT_DOUBLE_EQ((AcGeVector2d{0, -1}.angle()), 1.5 * Pi);
    // Adding a whole turn to an angle of -1e-20 rounds to the whole turn itself, which is outside
    // the range, so the answer has to be 0.
    EXPECT_EQ((AcGeVector2d{1, -1e-20}.angle()), 0);
    // A vector without length has no direction. It stays zero instead of becoming a division by
    // zero.
    EXPECT_EQ((AcGeVector2d{}.normal()), AcGeVector2d());
}

TEST(BoundBlock, ShrunkAwayHoldsNothing) {
    AcGeBoundBlock2d block({0, 0}, {10, 2});
    // Leaves (0.5, 0.5) to (9.5, 1.5), so that the height is 1. Growing by -1 takes 2 off it, more
    // than there is, and the block becomes empty instead of turning inside out.
    block.grow(-0.5);
    EXPECT_EQ(block.maxPoint(), AcGePoint2d(9.5, 1.5));
    EXPECT_TRUE(block.contains({0.5, 1.5}));
    block.grow(-1);
    EXPECT_TRUE(block.isEmpty());
    EXPECT_FALSE(block.contains({5, 1}));
    EXPECT_TRUE(block.isDisjoint({{-100, -100}, {100, 100}}));
}

TEST(Matrix, StretchesThenTurnsThenShifts) {
    const auto matrix = AcGeMatrix2d::placement({10, 20}, Pi / 2, 2, 3);
    // (1, 1) is stretched to (2, 3), turned by a quarter to (-3, 2) and shifted to (7, 22).
    // Another order of the steps gives another point.
    ExpectNear(matrix * AcGePoint2d{1, 1}, {7, 22});
    // Stretched by 2 and 3 a circle becomes an ellipse. Below, -2 and 2 differ in sign alone,
    // which mirrors but keeps shapes.
    EXPECT_FALSE(matrix.keepsShapes());
    const auto mirrored = AcGeMatrix2d::placement({1, 2}, 0.3, -2, 2);
    EXPECT_TRUE(mirrored.keepsShapes());
    EXPECT_TRUE(mirrored.mirrors());
    EXPECT_DOUBLE_EQ(mirrored.uniformScale(), 2);
    // A product applies its right factor first.
    ExpectNear((matrix * mirrored) * AcGePoint2d{3, 4}, matrix * (mirrored * AcGePoint2d{3, 4}));
}

TEST(Arc, GoesThroughThreePoints) {
    struct Case {
        AcGePoint2d start, middle, end, centre;
        double radius, sweep;
    };
    // Both coordinates of the unit circle's points at 45 degrees.
    const double h = std::sqrt(0.5);
    // A positive sweep is counterclockwise. From (0, 0) over (1, 1) to (2, 0) the way is
    // clockwise, so the sweep is -Pi. The middle point decides between the two ways round: from 0
    // over 135 to 270 degrees makes 1.5 Pi.
    for (const Case& each :
         {Case{{0, 0}, {1, 1}, {2, 0}, {1, 0}, 1, -Pi}, Case{{0, 0}, {1, -1}, {2, 0}, {1, 0}, 1, Pi},
          // three quarters of a circle, either way
          Case{{1, 0}, {-h, h}, {0, -1}, {0, 0}, 1, 1.5 * Pi},
          Case{{1, 0}, {-h, -h}, {0, 1}, {0, 0}, 1, -1.5 * Pi}}) {
        const auto arc = AcGeCircArc2d::through(each.start + Grid, each.middle + Grid, each.end + Grid);
        ASSERT_TRUE(arc);
        ExpectNear(arc->centre(), each.centre + Grid);
        EXPECT_NEAR(arc->radius(), each.radius, 1e-9);
        EXPECT_NEAR(arc->sweep(), each.sweep, 1e-9);
        // The parameter counts the angle from the start upwards, also on a clockwise arc, so it is
        // compared with the sweep's absolute value.
        EXPECT_LE(arc->parameterOf(each.middle + Grid, {1e-9}).value_or(-1), std::abs(each.sweep));
        EXPECT_EQ(arc->endPoint(), each.end + Grid);
    }
    // Three points on a straight have no circle. Shifted by Grid they are rounded and may be off
    // the straight by a hair, which mustn't produce a giant arc.
    EXPECT_FALSE(AcGeCircArc2d::through(AcGePoint2d{1, 1} + Grid, AcGePoint2d{2.1, 2.1} + Grid,
                                        AcGePoint2d{9.3, 9.3} + Grid));
    // With the start as its end, any number of circles go through the points.
    EXPECT_FALSE(AcGeCircArc2d::through({0, 0}, {1, 1}, {0, 0}));
}

// An almost straight arc has its centre beyond the precision of coordinates, a huge bulge makes almost a
// whole circle out of a tiny chord.
TEST(Arc, KeepsItsPrecisionForAnyBulge) {
    for (const double bulge : {1e-300, 1e-12, 1e-8, 1e-5, 0.3, -0.3, 1.0, 7.0, -1e4, 1e7}) {
        const AcGePoint2d start = AcGePoint2d{3, 4} + Grid;
        // The chord is 50 long and shrinks with bulges above 1, so that the bow stays 25 high: for
        // 1e7 the chord is only 5e-6.
        const AcGePoint2d end = start + AcGeVector2d{30, 40} * (1 / std::max(1.0, std::abs(bulge)));
        const auto path = CurveOfPath({{start, bulge}, {end}}, false);
        const double chord = start.distanceTo(end);
        const double top = path->interval().upper;
        EXPECT_EQ(path->startPoint(), start);
        EXPECT_EQ(path->endPoint(), end);
        // The bow stands bulge half chords to the right of the chord's middle.
        const AcGePoint2d bow =
            start + (end - start) * 0.5 + (end - start).normal().right() * (bulge * chord / 2);
        ExpectNear(path->pointAt(top / 2), bow);
        const AcGePoint2d quarter = path->pointAt(top / 4);
        ExpectNear(path->closestPoint(quarter).point, quarter);
        EXPECT_NEAR(path->closestPoint(quarter).parameter, top / 4, top * 1e-9);
        // The quarter point is the middle of the arc between start and bow, so it is equally far
        // from both.
        EXPECT_NEAR(quarter.distanceTo(start), quarter.distanceTo(bow), 1e-9);
        EXPECT_TRUE(path->boundBlock().contains(quarter));
    }
}

TEST(Arc, FindsFeetOnBothSidesOfItsCentre) {
    const AcGeCircArc2d arc({0, 0}, 10, 0, Pi / 2);
    ExpectNear(arc.normalPoint({6, 8}, {})->point, {6, 8});
    // The circle's feet for this point are (6, -8) and, across the centre, (-6, 8). Neither is on
    // the arc, which covers the first quarter.
    EXPECT_FALSE(arc.normalPoint({6, -8}, {}));
    // The near foot (-6, -8) is off the arc, but the one across the centre is on it.
    ExpectNear(arc.normalPoint({-3, -4}, {})->point, {6, 8});
    // Without a foot the nearer end counts: (10, 0) is 8.9 away, (0, 10) is 19.
    const auto nearest = arc.closestPoint({6, -8});
    ExpectNear(nearest.point, {10, 0});
    EXPECT_EQ(nearest.parameter, 0);
    EXPECT_NEAR(arc.closestPoint({-20, 1}).parameter, Pi / 2, 1e-12);
}

TEST(Arc, IsBoundedWithItsBow) {
    // Runs clockwise from 30 to -60 degrees. The ends give the left, lower and upper bounds, but
    // the right one, 15, comes from passing 0 degrees between them.
    const AcGeBoundBlock2d block = AcGeCircArc2d({5, 5}, 10, Pi / 6, -Pi / 2).boundBlock();
    ExpectNear(block.minPoint(), {10, 5 - 10 * std::sqrt(0.75)});
    ExpectNear(block.maxPoint(), {15, 10});
    EXPECT_EQ(AcGeCircArc2d({5, 5}, 10, 1, 2 * Pi).boundBlock().minPoint(), AcGePoint2d(-5, -5));
}

TEST(Straights, EndWhereTheirKindSays) {
    const AcGePoint2d a{0, 0}, b{10, 0}, p{-5, 3};
    // The parameter is 1 per distance from a to b, here 10, so a foot 5 before a is at -0.5. The
    // ray stops at 0 instead and has no foot there.
    EXPECT_EQ(AcGeLine2d(a, b).closestPoint(p).parameter, -0.5);
    EXPECT_EQ(AcGeRay2d(a, b).closestPoint(p).parameter, 0);
    EXPECT_FALSE(AcGeRay2d(a, b).normalPoint(p, {}));
    EXPECT_FALSE(AcGeRay2d(a, b).endPoint());
    EXPECT_TRUE(AcGeRay2d(a, b).startPoint());
    EXPECT_FALSE(AcGeLine2d(a, b).startPoint());
    // within the tolerance a foot counts as lying on the end
    EXPECT_EQ(AcGeLineSeg2d(a, b).normalPoint({10.00005, 1}, {1e-4})->point, b);
    EXPECT_FALSE(AcGeLineSeg2d(a, b).normalPoint({10.00005, 1}, {}));
    // Without a direction there is no perpendicular, but there is still a nearest point.
    EXPECT_FALSE(AcGeLineSeg2d(a, a).normalPoint({0, 1}, {}));
    EXPECT_EQ(AcGeLineSeg2d(a, a).closestPoint({0, 1}).point, a);
}

TEST(Polyline, CountsItsParameterByVertices) {
    // The doubled vertex makes a piece without length that still takes up one unit of the
    // parameter.
    const AcGePolyline2d polyline({{0, 0}, {10, 0}, {10, 0}, {10, 20}});
    EXPECT_EQ(polyline.interval().upper, 3);
    EXPECT_EQ(polyline.length(), 30);
    // Half of the first piece, nothing for the second and half of the third: 5 + 0 + 10.
    EXPECT_EQ(polyline.length(0.5, 2.5), 15);
    EXPECT_EQ(polyline.parameterAtLength(0.5, 15), 2.5);
    EXPECT_EQ(polyline.pointAt(2.5), AcGePoint2d(10, 10));
    EXPECT_EQ(polyline.derivativeAt(2).y, 20) << "of the piece that begins at the corner";
    // Lengths beyond the end go on in the last piece's scale: 10 more on a piece of 20 add 0.5.
    EXPECT_EQ(polyline.parameterAtLength(0, 40), 3.5);
    EXPECT_EQ(polyline.pointAt(3.5), AcGePoint2d(10, 30));
    EXPECT_EQ(polyline.closestPoint({11, 5}).parameter, 2.25);
    // Outside a corner neither neighbour has a foot: x = 11 is beyond the first piece, y = -1
    // before the last.
    EXPECT_FALSE(polyline.normalPoint({11, -1}, {}));

    // Without vertices the answers are empty or 0, and with a single one the start is also the
    // end.
    const AcGePolyline2d nothing{AcGePoint2dArray{}};
    EXPECT_FALSE(nothing.startPoint());
    EXPECT_FALSE(nothing.parameterOf({0, 0}));
    EXPECT_EQ(nothing.length(), 0);
    EXPECT_EQ(AcGePolyline2d({{1, 2}}).endPoint(), AcGePoint2d(1, 2));
}

TEST(CompositeCurve, JoinsItsPiecesParameters) {
    AcGeCompositeCurve2d::Pieces inner;
    // Goes on from (10, 0), where the straight ends, to (20, 10). Its range is Pi / 2, which with
    // 1 for the straight and 2 for the polyline makes 3 + Pi / 2.
    inner.push_back(std::make_unique<AcGeCircArc2d>(AcGePoint2d{10, 10}, 10, -Pi / 2, Pi / 2));
    inner.push_back(std::make_unique<AcGePolyline2d>(AcGePoint2dArray{{20, 10}, {20, 20}, {20, 30}}));
    AcGeCompositeCurve2d::Pieces pieces;
    pieces.push_back(std::make_unique<AcGeLineSeg2d>(AcGePoint2d{0, 0}, AcGePoint2d{10, 0}));
    // A composite can itself be a piece, and its parameters are counted on as if its pieces stood
    // in the outer curve.
    pieces.push_back(std::make_unique<AcGeCompositeCurve2d>(std::move(inner)));
    const AcGeCompositeCurve2d curve(std::move(pieces));

    EXPECT_NEAR(curve.interval().upper, 3 + Pi / 2, 1e-12);
    EXPECT_NEAR(curve.length(), 30 + 5 * Pi, 1e-12);
    // 1 for the straight and Pi / 2 for the arc leave 1 on the polyline, its second vertex.
    ExpectNear(curve.pointAt(2 + Pi / 2), {20, 20});
    EXPECT_NEAR(curve.parameterAtLength(0, 10 + 5 * Pi), 1 + Pi / 2, 1e-12);
    EXPECT_NEAR(curve.closestPoint({25, 15}).parameter, 1.5 + Pi / 2, 1e-12);
    // 0.5 into the arc, which starts in the direction 0 and turns by its parameter.
    EXPECT_NEAR(curve.derivativeAt(1.5).angle(), 0.5, 1e-12);
    EXPECT_EQ(curve.endPoint(), AcGePoint2d(20, 30));
    EXPECT_EQ(curve.copy()->length(), curve.length());
}

TEST(CompositeCurve, FindsTheNearestOfManyPieces) {
    // A fixed seed gives the same path in every run. The expected values come from asking the
    // pieces themselves, so they don't depend on the numbers drawn.
    std::mt19937 random(2);
    std::uniform_real_distribution<double> place(0, 100), bulge(-1, 1);
    BulgePath path;
    for (int i = 0; i < 60; ++i) path.push_back({{place(random), place(random)}, i % 2 ? bulge(random) : 0});
    const auto curve = CurveOfPath(path, false);
    for (int i = 0; i < 500; ++i) {
        const AcGePoint2d p{place(random), place(random)};
        double closest = INFINITY, normal = INFINITY;
        // Asks one piece after another, the slow way. The curve has to arrive at exactly the same
        // distance, so it may not leave out a piece that could be nearer.
        for (const auto& piece : curve->pieces()) {
            closest = std::min(closest, piece->closestPoint(p).point.distanceTo(p));
            if (const auto foot = piece->normalPoint(p)) normal = std::min(normal, foot->point.distanceTo(p));
        }
        EXPECT_EQ(curve->closestPoint(p).point.distanceTo(p), closest);
        EXPECT_EQ(curve->normalPoint(p, {})->point.distanceTo(p), normal);
    }
}

TEST(Polyline3d, TakesTheHeightOfTheNearestPlace) {
    const AcGePolyline3d line({{0, 0, 100}, {10, 0, 110}, {10, 10, 130}});
    // The height asked with, -7, plays no part. The foot (4, 0) is at 0.4 of a piece that rises
    // from 100 to 110.
    EXPECT_EQ(line.closestPointInPlan({4, 3, -7}), AcGePoint3d(4, 0, 104));
    EXPECT_EQ(line.closestPointInPlan({12, 5, 0}), AcGePoint3d(10, 5, 120));
    // Beyond the corner in both directions, so the corner's own height is taken.
    EXPECT_EQ(line.closestPointInPlan({99, -9, 0}), AcGePoint3d(10, 0, 110));
}

}  // namespace
