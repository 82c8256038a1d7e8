#pragma once

#include "tests/RecordOf.h"
#include "tests/TestRoute.h"
#include "tests/TestSite.h"

#include <gtest/gtest.h>

inline testing::AssertionResult IsAt(const c_Point2d& found, const c_Point2d& expected,
                                     double tolerance = 1e-6) {
    if (found.GetDistanceTo(expected) <= tolerance) return testing::AssertionSuccess();
    return testing::AssertionFailure()
           << "off by (" << found.x - expected.x << ", " << found.y - expected.y << ")";
}

// An axis that is easily worked by hand: 800 m east from the origin, a quarter circle to the left around
// (800, 200), and 800 m north.
class RightAngleAxis : public testing::Test {
protected:
    static constexpr double Pi = std::numbers::pi;
    static constexpr double ArcEnd = 800 + 100 * Pi;
    static constexpr double End = ArcEnd + 800;

    RightAngleAxis() {
        LayAxis(axis, {{0, 0}});
        LayAxis(axis, {{1000, 0}}, 200);
        LayAxis(axis, {{1000, 1000}});
        design.Object().changes.clear();
    }

    // Of the arc, or beside it with another radius.
    static c_Point2d OnArc(double turned, double radius = 200) {
        return {800 + radius * std::sin(turned), 200 - radius * std::cos(turned)};
    }

    // Lets the axis begin so much earlier.
    void MoveStartBack(double distance) {
        EditCurve(axis, 0, [&](auto& start) { start.SetTeme({-distance, 0}, true); });
    }

    RouteSite design;
    c_RuMnAlignment& axis = design.Object().GetOs();
    c_RuMnAlignment& gradeLine = design.Object().GetNiveleta();
};
