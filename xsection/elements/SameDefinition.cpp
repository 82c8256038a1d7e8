#include "xsection/elements/SameDefinition.h"

#include "xsection/elements/EditedElement.h"
#include "xsection/elements/Quantities.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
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
    copy->SetId(0);
    copy->SetPosition({});
    copy->ResetCalculated();
    RecordWriter out;
    copy->Save(out);
    return out.Take();
}

std::string RecordOf(const auto& commandsOrConditions) {
    RecordWriter out;
    commandsOrConditions.Save(out);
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

bool AreSameAlternatives(const c_RuMnPrElemPointIf_Alternative& a, const c_RuMnPrElemPointIf_Alternative& b) {
    return AreSame(*a.point, *b.point) && RecordOf(a.preConditions) == RecordOf(b.preConditions) &&
           RecordOf(a.postConditions) == RecordOf(b.postConditions);
}

bool AreSame(Point a, Point b) {
    if (a.GetKind() != b.GetKind()) return false;
    if (a.GetKind() == PointKind::Conditional) {
        const auto& one = static_cast<const c_RuMnPrElemPointIf&>(a);
        const auto& other = static_cast<const c_RuMnPrElemPointIf&>(b);
        return one.GetReferencePoint() == other.GetReferencePoint() &&
               std::ranges::equal(one.GetAlternatives(), other.GetAlternatives(), AreSameAlternatives);
    }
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

// Areas are built on the points of a line, and nothing on theirs.
bool HaveSamePoints(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    return std::ranges::equal(
        a.GetActivePointArray(), b.GetActivePointArray(), [&](const auto& one, const auto& other) {
            return (a.GetKind() == ElementKind::Area || one->GetId() == other->GetId()) &&
                   AreSame(*one, *other);
        });
}

double Between(double a, double b, double share) {
    return a + (b - a) * share;
}

AcGeVector2d Between(const AcGeVector2d& a, const AcGeVector2d& b, double share) {
    return {Between(a.x, b.x, share), Between(a.y, b.y, share)};
}

// Where the two are on different sides of the axis there is nothing between them.
bool PutBetween(AcGeVector2d& own, const AcGeVector2d& other, double share) {
    if (own.x * other.x < 0) return false;
    own = Between(own, other, share);
    return true;
}

bool PutBetween(c_RuMnPrElemPoint& own, Point other, double share);

bool PutBetween(CoordinateSource& own, const CoordinateSource& other, double share) {
    if (own.point && other.point) return PutBetween(*own.point, *other.point, share);
    if (own.point || other.point || own.line || other.line || own.value * other.value < 0) return false;
    own.value = Between(own.value, other.value, share);
    return true;
}

bool PutBetween(c_RuMnPrElemPointVector& own, const c_RuMnPrElemPointVector& other, double share) {
    using enum c_RuMnPrPointDirection::Mode;
    if (own.direction.mode != Vector || other.direction.mode != Vector || own.HasTarget() ||
        own.basePoint != other.basePoint || own.distanceMode != other.distanceMode)
        return false;
    const bool isStep = own.distanceMode == c_RuMnPrElemPointVector::DistanceMode::Length;
    AcGeVector2d way = own.direction.vector.normal() * (isStep ? own.value : 1);
    if (!PutBetween(way, other.direction.vector.normal() * (isStep ? other.value : 1), share)) return false;
    own.SetDirection(way);
    own.SetValue(isStep ? way.length() : Between(own.value, other.value, share));
    return true;
}

// Of corners that stand on a line or as high over it, each as far from the axis as it was drawn. A layer of
// the road may end within the edge in one section, and beyond that in another.
bool PutBetween(c_RuMnPrElemPointIntersect& own, const c_RuMnPrElemPointIntersect& other, double share) {
    if (!own.KeepsAside() || own.reach != other.reach || own.basePoint != other.basePoint ||
        own.elementTypes != other.elementTypes)
        return false;
    AcGeVector2d way = own.direction.vector;
    if (own.reach == HitReach::Layer)
        way = Between(way, other.direction.vector, share);
    else if (!PutBetween(way, other.direction.vector, share))
        return false;
    own.SetDirection(way);
    own.over = Between(own.over, other.over, share);
    return true;
}

// False where they are made in different ways.
bool PutBetween(c_RuMnPrElemPoint& own, Point other, double share) {
    if (AreSame(own, other)) return true;
    if (own.GetKind() != other.GetKind() || own.GetId() != other.GetId()) return false;
    if (own.GetKind() == PointKind::Fixed) {
        AcGeVector2d place = own.GetPositionRef() - AcGePoint2d();
        if (!PutBetween(place, other.GetPositionRef() - AcGePoint2d(), share)) return false;
        own.SetPosition(place.x, place.y);
        return true;
    }
    if (own.GetKind() == PointKind::SeparateXY) {
        auto& one = static_cast<c_RuMnPrElemPointSeparateXY&>(own);
        const auto& another = static_cast<const c_RuMnPrElemPointSeparateXY&>(other);
        return PutBetween(one.xSource, another.xSource, share) &&
               PutBetween(one.ySource, another.ySource, share);
    }
    if (own.GetKind() == PointKind::Intersection)
        return PutBetween(static_cast<c_RuMnPrElemPointIntersect&>(own),
                          static_cast<const c_RuMnPrElemPointIntersect&>(other), share);
    return own.GetKind() == PointKind::Vector &&
           PutBetween(static_cast<c_RuMnPrElemPointVector&>(own),
                      static_cast<const c_RuMnPrElemPointVector&>(other), share);
}

// How the calculation laid a line that was edited in both places: what follows that goes on doing so.
void PutLaidBetween(c_RuMnPrElement& between, const c_RuMnPrElement& other, double share) {
    auto* const edited = dynamic_cast<EditedElement*>(&between);
    const auto* const otherEdited = dynamic_cast<const EditedElement*>(&other);
    if (!edited || !otherEdited || edited->GetLaid().size() != otherEdited->GetLaid().size()) return;
    for (std::size_t i = 0; i < edited->GetLaid().size(); ++i)
        PutBetween(*edited->GetLaid()[i], *otherEdited->GetLaid()[i], share);
}

bool AreClosedAlike(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    const auto *const one = dynamic_cast<const c_RuMnPrKolicina*>(&a),
                      *const other = dynamic_cast<const c_RuMnPrKolicina*>(&b);
    return !one || !other ||
           (one->IsClosedWithTerrain() == other->IsClosedWithTerrain() &&
            one->IsClosedWithHumus() == other->IsClosedWithHumus());
}

// All but their points.
bool AreMadeAlike(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    return a.GetKind() == b.GetKind() && a.GetElemTipId() == b.GetElemTipId() && AreClosedAlike(a, b) &&
           RecordOf(a.GetCommands()) == RecordOf(b.GetCommands());
}

bool LiesRight(const c_RuMnPrElement& element) {
    return std::ranges::all_of(element.GetActivePointArray(),
                               [](const auto& point) { return point->GetPositionRef().x > 0; });
}

bool LiesLeft(const c_RuMnPrElement& element) {
    return std::ranges::all_of(element.GetActivePointArray(),
                               [](const auto& point) { return point->GetPositionRef().x < 0; });
}

}  // namespace

bool HaveSameDefinition(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    return AreMadeAlike(a, b) && HaveSamePoints(a, b);
}

bool HaveSameDefinition(const c_RuMnPrElemPoint& a, const c_RuMnPrElemPoint& b) {
    return AreSame(a, b);
}

std::unique_ptr<c_RuMnPrElement> MakeBetween(const c_RuMnPrElement& a, const c_RuMnPrElement& b,
                                             double share) {
    if (HaveSameDefinition(a, b)) return a.Clone();
    const int count = a.GetPointCount();
    if (count < 2 || b.GetPointCount() != count || !AreMadeAlike(a, b)) return nullptr;
    std::unique_ptr<c_RuMnPrElement> between = a.Clone();
    for (int i = 0; i < count; ++i)
        if (!PutBetween(*between->GetPointAt(i), *b.GetPointAt(i), share)) return nullptr;
    PutLaidBetween(*between, b, share);
    return between;
}

bool CanStepTo(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    const bool isAcross = (LiesLeft(a) && LiesRight(b)) || (LiesRight(a) && LiesLeft(b));
    return a.GetPointCount() > 1 && b.GetPointCount() > 1 && !isAcross;
}
