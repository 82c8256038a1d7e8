/*
 * Compares elements by how they are defined instead of where they came to lie, and makes an
 * element that lies a given share of the way from one to another. Two elements match when kind,
 * type, closing and commands agree and their points do so pair by pair, down through the points
 * that other points are made of. MakeBetween asks for the same likeness except in the points,
 * clones the first element and moves the clone's points towards those of the second. A pair made
 * in different ways ends that with null. PutBetween may have changed part of a point before it
 * fails, which is why it is given the clone.
 */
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
    // The clone is stripped, so the point itself keeps its evaluation. The id goes too: a caller
    // to whom ids matter must compare them itself, as HaveSamePoints does.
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
    // Unit vectors are compared, so the directions (2, 0) and (1, 0) are the same here; how far
    // the step goes is up to the value.
    const AcGeVector2d between = a.direction.vector.normal() - b.direction.vector.normal();
    return a.direction.mode == Vector && b.direction.mode == Vector && !a.HasTarget() &&
           a.basePoint == b.basePoint && a.distanceMode == b.distanceMode && AreNear(a.value, b.value) &&
           between.length() < Tolerance;
}

// So too where one was made between others, and so has its direction but for rounding.
bool AreSameHits(const c_RuMnPrElemPointIntersect& a, const c_RuMnPrElemPointIntersect& b) {
    // The copy takes over direction and height where these are nearly equal, so the records differ
    // only by what really differs. Everything else in them has to match exactly.
    c_RuMnPrElemPointIntersect other = b;
    if ((a.direction.vector - b.direction.vector).length() < Tolerance)
        other.direction.vector = a.direction.vector;
    if (AreNear(a.over, b.over)) other.over = a.over;
    return RecordOf(Point(a)) == RecordOf(Point(other));
}

// Declared ahead because conditional and separate points hold points of their own, which are
// compared by the same rules.
bool AreSame(Point a, Point b);

bool AreSameSources(const CoordinateSource& a, const CoordinateSource& b) {
    // Two points are compared as points. Otherwise both must be plain values: a point on one side
    // only, or a line on either, gives false.
    if (a.point && b.point) return AreSame(*a.point, *b.point);
    return !a.point && !b.point && !a.line && !b.line && AreNear(a.value, b.value);
}

bool HaveSameConditions(const c_RuMnPrElemPointIf_Alternative& a, const c_RuMnPrElemPointIf_Alternative& b) {
    return RecordOf(a.preConditions) == RecordOf(b.preConditions) &&
           RecordOf(a.postConditions) == RecordOf(b.postConditions);
}

bool AreSameAlternatives(const c_RuMnPrElemPointIf_Alternative& a, const c_RuMnPrElemPointIf_Alternative& b) {
    return AreSame(*a.point, *b.point) && HaveSameConditions(a, b);
}

bool AreSame(Point a, Point b) {
    // The casts below rely on both being of the same kind.
    if (a.GetKind() != b.GetKind()) return false;
    if (a.GetKind() == PointKind::Conditional) {
        const auto& one = static_cast<const c_RuMnPrElemPointIf&>(a);
        const auto& other = static_cast<const c_RuMnPrElemPointIf&>(b);
        // Alternatives are compared in order, so the same ones in another order make a different
        // point.
        return one.GetReferencePoint() == other.GetReferencePoint() &&
               std::ranges::equal(one.GetAlternatives(), other.GetAlternatives(), AreSameAlternatives);
    }
    // RecordOf clears the position, which is all that defines a fixed point, so its record can't
    // be used here.
    if (a.GetKind() == PointKind::Fixed) return c_RuMnPrElemPoint::IsSamePosition(a, b, Tolerance);
    if (a.GetKind() == PointKind::SeparateXY) {
        const auto& one = static_cast<const c_RuMnPrElemPointSeparateXY&>(a);
        const auto& other = static_cast<const c_RuMnPrElemPointSeparateXY&>(b);
        return AreSameSources(one.xSource, other.xSource) && AreSameSources(one.ySource, other.ySource);
    }
    // Steps that don't match in this way aren't given up yet: the records at the end decide, as
    // for a step with a target.
    if (a.GetKind() == PointKind::Vector && AreSameSteps(static_cast<const c_RuMnPrElemPointVector&>(a),
                                                         static_cast<const c_RuMnPrElemPointVector&>(b)))
        return true;
    if (a.GetKind() == PointKind::Intersection)
        return AreSameHits(static_cast<const c_RuMnPrElemPointIntersect&>(a),
                           static_cast<const c_RuMnPrElemPointIntersect&>(b));
    return RecordOf(a) == RecordOf(b);
}

// Areas are built on the points of a line, and nothing on theirs.
bool HaveSamePoints(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    return std::ranges::equal(
        a.GetActivePointArray(), b.GetActivePointArray(), [&](const auto& one, const auto& other) {
            // The ids of an area's points may differ. For other elements they must agree, since
            // other points can refer to them.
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
    constexpr double Upright = 0.01;  // metres aside: on neither side
    // Ways of -0.5 and 2 aside are refused. With -0.005 and 2 the smaller is within the limit, and
    // midway gives 0.9975.
    if (own.x * other.x < 0 && std::min(std::abs(own.x), std::abs(other.x)) > Upright) return false;
    own = Between(own, other, share);
    return true;
}

bool PutBetween(c_RuMnPrElemPoint& own, Point other, double share);

bool PutBetween(CoordinateSource& own, const CoordinateSource& other, double share) {
    if (own.point && other.point) return PutBetween(*own.point, *other.point, share);
    // A point or line on one side has no counterpart to be mixed with, and values of opposite sign
    // are refused. Zero goes with either sign: 0 and 3 give 1.5 midway.
    if (own.point || other.point || own.line || other.line || own.value * other.value < 0) return false;
    own.value = Between(own.value, other.value, share);
    return true;
}

// From a slope of 1:1.5 to one of 1:4, the one midway has 1:2.75: what goes up to the same height on all
// three ends on a straight.
AcGeVector2d PerMetreOfRise(const AcGeVector2d& way) {
    // The sign of the rise stays, so (3, -2) becomes (1.5, -1). A level way would divide by zero;
    // callers rule that out with RiseOrFallBoth.
    return way * (1 / std::abs(way.y));
}

bool RiseOrFallBoth(const DirectedPoint& a, const DirectedPoint& b) {
    // A level way makes the product 0 and so is refused along with opposite ones.
    return a.direction.vector.y * b.direction.vector.y > 0;
}

bool PutBetween(c_RuMnPrElemPointVector& own, const c_RuMnPrElemPointVector& other, double share) {
    using enum c_RuMnPrPointDirection::Mode;
    using enum c_RuMnPrElemPointVector::DistanceMode;
    if (own.direction.mode != Vector || other.direction.mode != Vector || own.HasTarget() ||
        own.basePoint != other.basePoint || own.distanceMode != other.distanceMode)
        return false;
    const bool isStep = own.distanceMode == Length,
               isUpToHeight = (own.distanceMode == DeltaY || own.distanceMode == AbsoluteY) &&
                              RiseOrFallBoth(own, other);
    const auto wayOf = [&](const c_RuMnPrElemPointVector& point) {
        const AcGeVector2d& way = point.direction.vector;
        // A step is mixed as a whole, length included, so that it ends between the two ends. From
        // 2 along (1, 0) and 4 along (0, 1), midway gives the way (1, 2).
        return isUpToHeight ? PerMetreOfRise(way) : way.normal() * (isStep ? point.value : 1);
    };
    AcGeVector2d way = wayOf(own);
    if (!PutBetween(way, wayOf(other), share)) return false;
    own.SetDirection(way);
    // For a step the length comes from the mixed way, about 2.24 in that example and not the 3
    // midway between 2 and 4. In the other modes the value is mixed by itself.
    own.SetValue(isStep ? way.length() : Between(own.value, other.value, share));
    return true;
}

// Of slopes that run up or down to the same line.
bool PutSlopeBetween(c_RuMnPrElemPointIntersect& own, const c_RuMnPrElemPointIntersect& other, double share) {
    if (own.direction.mode != c_RuMnPrPointDirection::Mode::Vector || !RiseOrFallBoth(own, other))
        return false;
    // Given the first one's direction, the copy differs from it only in what may not differ, so
    // AreSameHits checks all but the slope.
    c_RuMnPrElemPointIntersect turned = other;
    turned.direction.vector = own.direction.vector;
    AcGeVector2d way = PerMetreOfRise(own.direction.vector);
    if (!AreSameHits(own, turned) || !PutBetween(way, PerMetreOfRise(other.direction.vector), share))
        return false;
    own.SetDirection(way);
    return true;
}

// Of corners that stand on a line or as high over it, each as far from the axis as it was drawn. A layer of
// the road may end within the edge in one section, and beyond that in another.
bool PutBetween(c_RuMnPrElemPointIntersect& own, const c_RuMnPrElemPointIntersect& other, double share) {
    if (own.reach == HitReach::Ray) return PutSlopeBetween(own, other, share);
    if (!own.KeepsAside() || own.reach != other.reach || own.basePoint != other.basePoint ||
        own.elementTypes != other.elementTypes)
        return false;
    AcGeVector2d way = own.direction.vector;
    // Here the ways may lie on different sides: -0.5 and 1.5 aside give 0.5 midway, where the
    // other reaches would refuse them.
    if (own.reach == HitReach::Layer)
        way = Between(way, other.direction.vector, share);
    else if (!PutBetween(way, other.direction.vector, share))
        return false;
    own.SetDirection(way);
    own.over = Between(own.over, other.over, share);
    return true;
}

// A road's slope looks for the ground in several ways.
bool PutBetween(c_RuMnPrElemPointIf& own, const c_RuMnPrElemPointIf& other, double share) {
    c_RuMnPrElemPointIf_AlternativeArray between = own.GetAlternatives();
    const c_RuMnPrElemPointIf_AlternativeArray& others = other.GetAlternatives();
    if (own.GetReferencePoint() != other.GetReferencePoint() || between.size() != others.size()) return false;
    // Alternatives are paired by their place in the list, and one pair that fails refuses the
    // whole point.
    for (std::size_t i = 0; i < between.size(); ++i)
        if (!HaveSameConditions(between[i], others[i]) ||
            !PutBetween(*between[i].point, *others[i].point, share))
            return false;
    own.SetAlternatives(std::move(between));
    return true;
}

// False where they are made in different ways.
bool PutBetween(c_RuMnPrElemPoint& own, Point other, double share) {
    // Comes before the test of ids, so points defined alike pass even when their ids differ, and
    // stay as they are.
    if (AreSame(own, other)) return true;
    if (own.GetKind() != other.GetKind() || own.GetId() != other.GetId()) return false;
    if (own.GetKind() == PointKind::Fixed) {
        // Taken as a vector from the origin, so that the test for sides applies to x: places at -3
        // and 3 have nothing between them.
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
    if (own.GetKind() == PointKind::Conditional)
        return PutBetween(static_cast<c_RuMnPrElemPointIf&>(own),
                          static_cast<const c_RuMnPrElemPointIf&>(other), share);
    // Any other kind gets through only by being the same in both.
    return own.GetKind() == PointKind::Vector &&
           PutBetween(static_cast<c_RuMnPrElemPointVector&>(own),
                      static_cast<const c_RuMnPrElemPointVector&>(other), share);
}

// How the calculation laid a line that was edited in both places: what follows that goes on doing so.
void PutLaidBetween(c_RuMnPrElement& between, const c_RuMnPrElement& other, double share) {
    auto* const edited = dynamic_cast<EditedElement*>(&between);
    const auto* const otherEdited = dynamic_cast<const EditedElement*>(&other);
    // Without a laid line of as many points in both, the clone keeps the one it has from the first
    // element.
    if (!edited || !otherEdited || edited->GetLaid().size() != otherEdited->GetLaid().size()) return;
    // The results aren't looked at: a laid point that can't be mixed doesn't prevent the element
    // from being made.
    for (std::size_t i = 0; i < edited->GetLaid().size(); ++i)
        PutBetween(*edited->GetLaid()[i], *otherEdited->GetLaid()[i], share);
}

bool AreClosedAlike(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    const auto *const one = dynamic_cast<const c_RuMnPrKolicina*>(&a),
                      *const other = dynamic_cast<const c_RuMnPrKolicina*>(&b);
    // Elements that aren't quantities have nothing to close and pass.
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
    // Goes by the places of the last evaluation. A point at x = 0 makes the element neither right
    // nor left.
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
    // Equal elements are cloned whatever their number of points; the minimum of two below is for
    // those that have to be mixed.
    if (HaveSameDefinition(a, b)) return a.Clone();
    const int count = a.GetPointCount();
    if (count < 2 || b.GetPointCount() != count || !AreMadeAlike(a, b)) return nullptr;
    std::unique_ptr<c_RuMnPrElement> between = a.Clone();
    // Points are paired by index, which is why the counts had to be equal.
    for (int i = 0; i < count; ++i)
        if (!PutBetween(*between->GetPointAt(i), *b.GetPointAt(i), share)) return nullptr;
    PutLaidBetween(*between, b, share);
    return between;
}

bool CanStepTo(const c_RuMnPrElement& a, const c_RuMnPrElement& b) {
    // Only elements wholly on opposite sides are kept apart. One that reaches over the axis, or
    // touches it, can step to either side.
    const bool isAcross = (LiesLeft(a) && LiesRight(b)) || (LiesRight(a) && LiesLeft(b));
    return a.GetPointCount() > 1 && b.GetPointCount() > 1 && !isAcross;
}
