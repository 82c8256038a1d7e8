/*
 * Checks the formulas for clothoids and cubic parabolas, and the search for a transition between
 * two circles. The expected points come from a Traveller that follows a path whose curvature runs
 * evenly from one value to another, or from numbers worked out by hand. The last tests cover
 * circles between which nothing fits and circles that touch.
 */
#include "alignment/curves/ClothoidMath.h"

#include "host/geometry/Arc2d.h"
#include "tests/DesignLanguage.h"
#include "tests/TestHost.h"
#include "tests/alignment/Traveller.h"

#include <gtest/gtest.h>

namespace {

using Math = c_RuMnKlotoidaMath;

c_Arc2d Circle(const c_Point2d& centre, double radius) {
    c_Arc2d circle;
    circle.centre = centre;
    circle.radius = radius;
    return circle;
}

TEST(ClothoidMath, FullClothoidAgreesWithIntegration) {
    // The end direction is L / 2R, so the pairs reach from almost straight to 1.5 radians for 300
    // into 100. Some functions take the product R * L as their last argument and others R itself.
    for (const auto& [L, R] : {std::pair{50.0, 300.0}, {100, 100}, {4000, 2000}, {300, 100}, {0.01, 5000}}) {
        SCOPED_TRACE(L);
        const Traveller end = Traveller().Go(L, 0, 1 / R);
        EXPECT_NEAR(Math::KlotoidaX(L, R * L), end.point.x, 1e-6);
        EXPECT_NEAR(Math::KlotoidaY(L, R), end.point.y, 1e-6);
        EXPECT_NEAR(Math::KlotoidaXm(L, R), end.Beside(R).x, 1e-6);
        EXPECT_NEAR(Math::KlotoidaPremik(L, R), end.Beside(R).y - R, 1e-6);

        // Curvature grows evenly with length, so at 0.9 L it is 0.9 / R and the point lies on the
        // same clothoid.
        const c_Point2d late = Traveller().Go(0.9 * L, 0, 0.9 / R).point;
        EXPECT_NEAR(Math::KlotoidaLodX(late.x, L, R * L), 0.9 * L, 1e-5);
        EXPECT_NEAR(Math::KlotoidaYodX(late.x, L, R), late.y, 1e-5);
    }
    // An x beyond the end gives the full length, here 50.
    EXPECT_EQ(Math::KlotoidaLodX(51, 50, 15000), 50);
}

TEST(ClothoidMath, CubicParabolaHasTheValuesOfItsConvention) {
    // L 100 into R 500: the end lies at 100 * (1 - 0.1^2 / 10), and c is 1.00998001^1.5 / 299700.
    EXPECT_NEAR(Math::ParabolaX(100, 50000), 99.9, 1e-9);
    // The height is c * x^3, with 99.9^3 = 997003. Half the length halves x, which leaves an
    // eighth of the height.
    EXPECT_NEAR(Math::ParabolaY(100, 500), 3.376595, 1e-5);
    EXPECT_NEAR(Math::ParabolaYodL(50, 100, 50000), 3.376595 / 8, 1e-5);
    EXPECT_NEAR(Math::ParabolaLodX(49.95, 100, 50000), 50, 1e-9);
    EXPECT_NEAR(Math::ParabolaPremik(100, 500), 0.82580, 1e-4);
    EXPECT_NEAR(Math::ParabolaXm(100, 500), 49.4590, 1e-3);
    EXPECT_EQ(Math::ParabolaPremik(0, 500), 0);
    EXPECT_EQ(Math::ParabolaPremik(100, 0), 0);
}

TEST(ClothoidMath, FindsThePartialClothoidBetweenTwoCircles) {
    for (const auto& [L, R1, R2] : {std::tuple{60.0, 500.0, 200.0}, {500, 2000, 300}, {280, 300, 280}}) {
        SCOPED_TRACE(L);
        const Traveller start{{5000, 7000}, 2}, end = Traveller(start).Go(L, -1 / R1, -1 / R2);
        // Negative curvature turns right, so both centres lie on the right of the path.
        const c_Arc2d larger = Circle(start.Beside(-R1), R1), smaller = Circle(end.Beside(-R2), R2);
        double length, a1, a2;
        ASSERT_TRUE(Math::KlotoidaIteriraj_Delna(larger, smaller, length, a1, a2));
        EXPECT_NEAR(length, L, 1e-4);
        EXPECT_NEAR(a1, larger.centre.GetAngleBetween(start.point, smaller.centre), 1e-7);
        // Together the angles make up the whole turn, L / 2 * (1 / R1 + 1 / R2): 0.21 radians in
        // the first case.
        EXPECT_NEAR(a1 + a2, start.direction - end.direction, 1e-7);

        AcGePoint2dArray points;
        Math::KlotoidaTocke_Delna(L, R1, R2, larger.centre, smaller.centre, c_Arc2d::Clockwise, points);
        ASSERT_EQ(points.size(), 11u);
        // The eleven points divide the length into ten equal parts, so point 5 is the middle,
        // where the curvature is the mean of both ends.
        const Traveller middle = Traveller(start).Go(L / 2, -1 / R1, -0.5 / R1 - 0.5 / R2);
        EXPECT_LT(points[5].distanceTo(middle.point), 1e-6);
        EXPECT_LT(points[10].distanceTo(end.point), 1e-6);
    }
}

TEST(ClothoidMath, SearchEndsWithAMessageWhereNothingFits) {
    const struct {
        c_Arc2d larger, smaller;
    } cases[] = {
        {Circle({0, 0}, 500), Circle({300.5, 0}, 200)},
        {Circle({0, 0}, 9e6), Circle({1, 0}, 1e6)},
        {Circle({0, 0}, INFINITY), Circle({1, 0}, 200)},
        {Circle({0, 0}, 500), Circle({1, 0}, NAN)},
    };
    const DesignLanguage language;
    for (const auto& [larger, smaller] : cases) {
        TestHost host;
        double length = 7, a1 = 7, a2 = 7;
        EXPECT_FALSE(Math::KlotoidaIteriraj_Delna(larger, smaller, length, a1, a2));
        EXPECT_EQ(length, 7);
        EXPECT_EQ(host.Output(),
                  "\nNo transition fits between the two arcs: one has to lie inside the other.");
    }
}

TEST(ClothoidMath, CirclesThatTouchNeedNoTransition) {
    double length = 7, a1 = 7, a2 = 7;
    // The gap of 5e-7 counts as touching, which is a success with zero length and angles.
    EXPECT_TRUE(
        Math::KlotoidaIteriraj_Delna(Circle({0, 0}, 500), Circle({300 - 5e-7, 0}, 200), length, a1, a2));
    EXPECT_EQ(length + a1 + a2, 0);
}

}  // namespace
