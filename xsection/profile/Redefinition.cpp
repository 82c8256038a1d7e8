#include "xsection/profile/Redefinition.h"

#include "xsection/elements/ElementArray.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/route/ElementPoints.h"

#include <cmath>

namespace {

// A copy; of a conditional point that of what it falls back on. Null for one without alternatives, and for
// none.
std::unique_ptr<c_RuMnPrElemPoint> Unconditional(const c_RuMnPrElemPoint* point) {
    const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(point);
    if (!conditional) return point ? point->Clone() : nullptr;
    const int count = static_cast<int>(conditional->GetAlternatives().size());
    return count > 0 ? Unconditional(conditional->CopyAlternativePoint(count - 1).get()) : nullptr;
}

// Such a step, as to the edge of a lane, isn't longer or shorter for another height of its end.
bool HasGivenWidth(const c_RuMnPrElemPointVector& step) {
    using enum c_RuMnPrElemPointVector::DistanceMode;
    return step.distanceMode == DeltaX || step.distanceMode == AbsoluteX || step.distanceMode == TargetX;
}

// The step keeps its direction and goes on until it meets the line. One that runs along the line is turned
// towards it.
std::unique_ptr<c_RuMnPrElemPoint> StepUntilLine(const c_RuMnDodatnaOsRedefinicija& redefinition,
                                                 const c_RuMnPrElemPointVector& step,
                                                 const c_RuMnPrElementXline& line) {
    AcGeVector2d direction = step.direction.vector;
    const AcGeVector2d toLine = line.GetBasePoint().plan() - step.GetPositionRef();
    if (redefinition.horizontal && direction.x == 0) direction.x = toLine.x > 0 ? 1 : -1;
    if (!redefinition.horizontal && direction.y == 0) direction.y = toLine.y > 0 ? 1 : -1;
    const bool isLane = redefinition.kind == ElementPointMode::Lane;
    if (isLane && redefinition.hasSlope) direction.y = std::abs(direction.x) * redefinition.slope / 100;
    auto point = std::make_unique<c_RuMnPrElemPointIntersect>(step.basePoint, direction.x, direction.y,
                                                              redefinition.axisType);
    // Where a line leaves the edge, or comes back to it, it may lie a hair inside that: a lane has no width
    // there yet. Farther inside, only the axis of a lane means the same.
    constexpr double Hair = 0.05;
    point->leeway = isLane ? INFINITY : Hair;
    return point;
}

// One coordinate is the line's, the other stays what it was.
std::unique_ptr<c_RuMnPrElemPoint> MovedOntoLine(bool horizontal, const c_RuMnPrElemPoint& point,
                                                 const c_RuMnPrElementXline& line) {
    auto moved = std::make_unique<c_RuMnPrElemPointSeparateXY>();
    if (const auto* separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point))
        *moved = *separate;
    else if (horizontal)
        moved->SetYFromPoint(point.Clone());
    else
        moved->SetXFromPoint(point.Clone());
    moved->ResetCalculated();

    auto lineCopy = std::make_unique<c_RuMnPrElementXline>(line);
    if (horizontal)
        moved->SetXFromXline(std::move(lineCopy));
    else
        moved->SetYFromXline(std::move(lineCopy));
    return moved;
}

const c_RuMnPrElemPointVector* AsStep(const c_RuMnPrElemPoint* point) {
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(point);
    return step && step->distanceMode == c_RuMnPrElemPointVector::DistanceMode::Length ? step : nullptr;
}

AcGeVector2d WayOf(const c_RuMnPrElemPointVector& step) {
    return step.direction.vector.normal() * step.value;
}

// The corners that are steps from this one become steps from where it was itself built.
void LeaveToMoveAlone(c_RuMnPrElement& element, const c_RuMnPrPointReference& corner) {
    const c_RuMnPrElemPointVector* const own = AsStep(element.FindPointById(corner.pointId));
    if (!own) return;
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const c_RuMnPrElemPointVector* const next = AsStep(element.GetPointAt(i));
        if (!next || next->basePoint != corner) continue;
        const AcGeVector2d way = WayOf(*own) + WayOf(*next);
        auto step = std::make_unique<c_RuMnPrElemPointVector>(own->basePoint);
        step->SetDirection(way);
        step->SetLength(way.length());
        element.ReplacePoint(element.GetPointReferenceAt(i), std::move(step));
    }
}

bool EndsOnlyOn(const c_RuMnPrElemPoint& point, const c_RuMnPrElemTipId& type) {
    const auto* hit = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&point);
    return hit && hit->elementTypes.size() == 1 && hit->elementTypes.front().number == type.number;
}

// A pipe lies on its trench's bottom, and a click there may find either. The trench's point is what moves
// both.
c_RuMnPrPointReference UnderPipe(const c_RuMnPrElementArray& elements, const c_RuMnPrPointReference& point) {
    c_RuMnPrPointReference under = point;
    double height = 0;
    const auto isOnCircle = [&] {
        const c_RuMnPrElement* const element = elements.FindElement(under.elementType);
        return element && element->GetKind() == ElementKind::Circle;
    };
    while (isOnCircle()) {
        const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(elements.FindPoint(under));
        if (!step || step->direction.vector.x != 0) return point;
        height += std::copysign(step->value, step->direction.vector.y);
        under = step->basePoint;
    }
    return height == 0 ? under : point;
}

}  // namespace

void c_RuMnDodatnaOsRedefinicija::ApplyTo(c_RuMnPrElementArray& elements, bool isOfUser) const {
    const c_RuMnPrPointReference point = UnderPipe(elements, this->point);
    c_RuMnPrElement* element = elements.FindElement(point.elementType);
    const auto old = Unconditional(elements.FindPoint(point));
    const auto* line = dynamic_cast<const c_RuMnPrElementXline*>(elements.FindElement(axisType));
    if (!old || !line || EndsOnlyOn(*old, axisType)) return;

    const WithoutIds withoutIds;
    if (isOfUser && !horizontal) LeaveToMoveAlone(*element, point);
    const auto* step = dynamic_cast<const c_RuMnPrElemPointVector*>(old.get());
    const bool goesOn = step && !isOfUser && (horizontal || !HasGivenWidth(*step));
    element->ReplacePoint(
        point, goesOn ? StepUntilLine(*this, *step, *line) : MovedOntoLine(horizontal, *old, *line));
}
