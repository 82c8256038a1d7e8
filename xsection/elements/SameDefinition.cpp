#include "xsection/elements/SameDefinition.h"

#include "xsection/elements/Quantities.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/DirectedPoints.h"

#include <algorithm>

namespace {

// What was copied is the same to the last digit, and what was drawn once more nearly so.
constexpr double Tolerance = 1e-6;

using Point = const c_RuMnPrElemPoint&;

bool AreNear(double a, double b) {
    return std::abs(a - b) < Tolerance;
}

// The record, without the place of the last evaluation.
std::string RecordOf(Point point) {
    const auto copy = point.Clone();
    copy->SetPosition({});
    copy->ResetCalculated();
    RecordWriter out;
    copy->Save(out);
    return out.Take();
}

// None for a step in the direction or to the height of other points.
bool AreSameSteps(const c_RuMnPrElemPointVector& a, const c_RuMnPrElemPointVector& b) {
    using enum c_RuMnPrPointDirection::Mode;
    const AcGeVector2d between = a.direction.vector.normal() - b.direction.vector.normal();
    return a.direction.mode == Vector && b.direction.mode == Vector && !a.HasTarget() &&
           a.basePoint == b.basePoint && a.distanceMode == b.distanceMode && AreNear(a.value, b.value) &&
           between.length() < Tolerance;
}

bool AreSame(Point a, Point b);

bool AreSameSources(const CoordinateSource& a, const CoordinateSource& b) {
    if (a.point && b.point) return AreSame(*a.point, *b.point);
    return !a.point && !b.point && !a.line && !b.line && AreNear(a.value, b.value);
}

bool AreSame(Point a, Point b) {
    if (a.GetKind() != b.GetKind() || a.GetId() != b.GetId()) return false;
    if (a.GetKind() == PointKind::Fixed) return c_RuMnPrElemPoint::IsSamePosition(a, b, Tolerance);
    if (a.GetKind() == PointKind::SeparateXY) {
        const auto& one = static_cast<const c_RuMnPrElemPointSeparateXY&>(a);
        const auto& other = static_cast<const c_RuMnPrElemPointSeparateXY&>(b);
        return AreSameSources(one.xSource, other.xSource) && AreSameSources(one.ySource, other.ySource);
    }
    if (a.GetKind() == PointKind::Vector && AreSameSteps(static_cast<const c_RuMnPrElemPointVector&>(a),
                                                         static_cast<const c_RuMnPrElemPointVector&>(b)))
        return true;
    return RecordOf(a) == RecordOf(b);
}

std::string RecordOf(const c_RuMnPrElementCommandArray& commands) {
    RecordWriter out;
    commands.Save(out);
    return out.Take();
}

bool AreClosedAlike(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    const auto *const one = dynamic_cast<const c_RuMnPrKolicina*>(&a),
                      *const other = dynamic_cast<const c_RuMnPrKolicina*>(&b);
    return !one || !other ||
           (one->IsClosedWithTerrain() == other->IsClosedWithTerrain() &&
            one->IsClosedWithHumus() == other->IsClosedWithHumus());
}

}  // namespace

bool HaveSameDefinition(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    return a.GetKind() == b.GetKind() && a.GetElemTipId() == b.GetElemTipId() &&
           std::ranges::equal(a.GetActivePointArray(), b.GetActivePointArray(),
                              [](const auto& one, const auto& other) { return AreSame(*one, *other); }) &&
           AreClosedAlike(a, b) && RecordOf(a.GetCommands()) == RecordOf(b.GetCommands());
}
