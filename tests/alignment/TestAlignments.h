#pragma once

#include "alignment/Alignment.h"
#include "alignment/curves/Cascade.h"
#include "alignment/curves/GradeBreak.h"
#include "alignment/curves/HorizontalCurve.h"
#include "tests/TestDesign.h"

#include <gtest/gtest.h>

struct TestApex {
    c_Point2d point;
    double radius = 0;
    double transitions = 0;
};

inline void AddApexes(c_RuMnAlignment& axis, const std::vector<TestApex>& apexes) {
    for (const auto& [point, radius, length] : apexes)
        axis.InsertKrivina(nullptr, std::make_unique<c_RuMnKrivLokPreh>(&axis, point, radius, length, length),
                           true, false);
}

// The points are (station, height) over the axis of the grade line's design object.
inline void AddBreaks(c_RuMnAlignment& gradeLine, const std::vector<TestApex>& apexes) {
    for (const TestApex& apex : apexes) {
        const c_RuMnAlgnPosDefinition position(&gradeLine.GetOwner()->GetOs(), apex.point.x, true);
        gradeLine.InsertKrivina(
            nullptr, std::make_unique<c_RuMnKrivVertLom>(&gradeLine, position, apex.point.y, apex.radius),
            true, false);
    }
}

// Before the element of that index, or at the end.
inline void AddCascade(c_RuMnAlignment& gradeLine, int index, double stac, double from, double to) {
    const c_RuMnAlgnPosDefinition position(&gradeLine.GetOwner()->GetOs(), stac, true);
    gradeLine.InsertKrivina(gradeLine.GetKrivinaAt(index),
                            std::make_unique<c_RuMnKrivVertKaskada>(&gradeLine, position, from, to), true,
                            false);
}

// Calls `change` with the element of that index, within an edit.
template <typename Kind = c_RuMnKrivLokPreh, typename Change>
void EditCurve(c_RuMnAlignment& alignment, int index, Change change) {
    Kind& curve = dynamic_cast<Kind&>(*alignment.GetKrivinaAt(index));
    curve.BeginEdit();
    change(curve);
    curve.EndEdit();
}

template <typename T>
std::string RecordOf(const T& object) {
    RecordWriter out;
    EXPECT_TRUE(object.Save(out));
    return out.Take();
}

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
        AddApexes(axis, {{{0, 0}}, {{1000, 0}, 200}, {{1000, 1000}}});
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

    TestDesign design;
    c_RuMnAlignment& axis = design.Object().GetOs();
    c_RuMnAlignment& gradeLine = design.Object().GetNiveleta();
};
