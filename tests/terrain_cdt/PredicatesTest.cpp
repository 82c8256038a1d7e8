#include "terrain/cdt/Predicates.h"

#include <gtest/gtest.h>

using cdt::InCircle, cdt::SideValue;

namespace {

// So large that one unit more or less is the last bit of a coordinate.
constexpr double Huge = 1125899906842597;

c_Point2d Move(const c_Point2d& p, double dx, double dy) {
    return {p.x + dx, p.y + dy};
}

}  // namespace

TEST(Predicates, TellTheSideToTheLastBit) {
    const c_Point2d a(-3 * Huge, -Huge), b(3 * Huge, Huge);
    for (const double along : {-2, 0, 2}) {
        const c_Point2d on(3 * along * Huge, along * Huge);
        EXPECT_EQ(SideValue(a, b, on), 0);
        EXPECT_GT(SideValue(a, b, Move(on, 1, 0)), 0);
        EXPECT_LT(SideValue(a, b, Move(on, -1, 0)), 0);
        EXPECT_LT(SideValue(a, b, Move(on, 0, 1)), 0);
        EXPECT_GT(SideValue(a, b, Move(on, 0, -1)), 0);
    }
}

TEST(Predicates, TellInsideFromOutsideToTheLastBit) {
    // Whole numbers on one circle, counter-clockwise.
    constexpr int Count = 12;
    constexpr int X[Count] = {5, 4, 3, 0, -3, -4, -5, -4, -3, 0, 3, 4};
    constexpr int Y[Count] = {0, 3, 4, 5, 4, 3, 0, -3, -4, -5, -4, -3};
    const auto point = [&](int i) { return c_Point2d(X[i] * Huge, Y[i] * Huge); };
    for (int i = 0; i < Count; ++i) {
        for (int j = i + 1; j < Count; ++j) {
            for (int k = j + 1; k < Count; ++k) {
                const c_Point2d a = point(i), b = point(j), c = point(k);
                for (int l = k + 1; l < Count; ++l) {
                    const c_Point2d d = point(l);
                    const int right = (X[l] > 0) - (X[l] < 0), up = (Y[l] > 0) - (Y[l] < 0);
                    ASSERT_FALSE(InCircle(a, b, c, Move(d, right, up)));
                    ASSERT_TRUE(InCircle(a, b, c, Move(d, -right, -up)));
                    // Of the two diagonals between four points on a circle one is right, however it is asked.
                    ASSERT_EQ(InCircle(a, b, c, d), InCircle(c, d, a, b));
                    ASSERT_NE(InCircle(a, b, c, d), InCircle(b, c, d, a));
                }
            }
        }
    }
}
