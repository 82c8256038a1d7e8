#include "xsection/profile/Redefinition.h"

#include "xsection/elements/ElementArray.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/StepHeading.h"
#include "xsection/profile/LaneTilt.h"
#include "xsection/route/ElementPoints.h"

#include <algorithm>
#include <cmath>
#include <ranges>

namespace {

// A copy; of a conditional point that of what it falls back on. Null for one without alternatives, and for
// none.
std::unique_ptr<c_RuMnPrElemPoint> Unconditional(const c_RuMnPrElemPoint* point) {
    const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(point);
    if (!conditional) return point ? point->Clone() : nullptr;
    const int count = static_cast<int>(conditional->GetAlternatives().size());
    return count > 0 ? Unconditional(conditional->CopyAlternativePoint(count - 1).get()) : nullptr;
}

// In place of what a conditional point falls back on.
std::unique_ptr<c_RuMnPrElemPoint> OnConditionsOf(const c_RuMnPrElemPoint& point,
                                                  std::unique_ptr<c_RuMnPrElemPoint> moved) {
    const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(&point);
    if (!conditional || conditional->GetAlternatives().back().preConditions.empty()) return moved;
    c_RuMnPrElemPointIf_AlternativeArray alternatives;
    alternatives.emplace_back(std::move(moved), conditional->GetAlternatives().back().preConditions);
    return std::make_unique<c_RuMnPrElemPointIf>(std::move(alternatives));
}

// Such a step, as to the edge of a lane, isn't longer or shorter for another height of its end.
bool HasGivenWidth(const c_RuMnPrElemPointVector& step) {
    using enum c_RuMnPrElemPointVector::DistanceMode;
    return step.distanceMode == DeltaX || step.distanceMode == AbsoluteX || step.distanceMode == TargetX;
}

AcGeVector2d HeadingOf(const DirectedPoint& point) {
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(&point);
    return step ? TurnedByLength(*step, step->direction.vector) : point.direction.vector;
}

// The point keeps its direction and goes on until it meets the line. One that runs along the line is turned
// towards it. Where the line lies inside, by less than the leeway, the point stays at its base.
std::unique_ptr<c_RuMnPrElemPoint> UntilLine(const c_RuMnDodatnaOsRedefinicija& redefinition,
                                             const DirectedPoint& directed, const c_RuMnPrElementXline& line,
                                             double leeway) {
    AcGeVector2d direction = HeadingOf(directed);
    const AcGeVector2d toLine = line.GetBasePoint().plan() - directed.GetPositionRef();
    if (redefinition.horizontal && direction.x == 0) direction.x = toLine.x > 0 ? 1 : -1;
    if (!redefinition.horizontal && direction.y == 0) direction.y = toLine.y > 0 ? 1 : -1;
    const bool isLane = redefinition.kind == ElementPointMode::Lane;
    if (isLane && redefinition.hasSlope) direction.y = std::abs(direction.x) * redefinition.slope / 100;
    auto point = std::make_unique<c_RuMnPrElemPointIntersect>(directed.basePoint, direction.x, direction.y,
                                                              redefinition.axisType);
    point->leeway = leeway;
    return point;
}

// The ground, as it is or stripped of its topsoil.
bool IsGround(const c_RuMnPrElement& element, const c_RuMnPrElementArray& elements) {
    const auto* const offset = dynamic_cast<const c_RuMnPrElementOffset*>(&element);
    const c_RuMnPrElement* const given = offset ? elements.FindElement(offset->GetBaseType()) : &element;
    return given && given->GetKind() == ElementKind::FixedPolyline;
}

// Null for a point that wasn't built to lie on it.
const c_RuMnPrElement* FindGroundUnder(const c_RuMnPrElemPoint& point, const c_RuMnPrElementArray& elements) {
    const auto* const hit = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&point);
    if (!hit || hit->elementTypes.empty()) return nullptr;
    const c_RuMnPrElement* const element = elements.FindElement(hit->elementTypes.front());
    return element && IsGround(*element, elements) ? element : nullptr;
}

// One coordinate is the line's, the other stays what it was. What lies on the ground does so at the line too.
std::unique_ptr<c_RuMnPrElemPoint> MovedOntoLine(const c_RuMnDodatnaOsRedefinicija& redefinition,
                                                 const c_RuMnPrElemPoint& point,
                                                 const c_RuMnPrElementXline& line,
                                                 const c_RuMnPrElement* ground) {
    const bool horizontal = redefinition.horizontal;
    auto moved = std::make_unique<c_RuMnPrElemPointSeparateXY>();
    if (const auto* separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point))
        *moved = *separate;
    else if (horizontal && ground)
        moved->SetYFromPoint(std::make_unique<c_RuMnPrElemPointIntersectElements>(redefinition.axisType,
                                                                                  ground->GetElemTipId()));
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

// From the point on which it is built. One on the ground is as far from there as it was calculated.
std::optional<AcGeVector2d> WayFromBase(const c_RuMnPrElementArray& elements, const DirectedPoint& corner) {
    if (const auto* const step = AsStep(&corner)) return WayOf(*step);
    const c_RuMnPrElemPoint* const base = elements.FindPoint(corner.basePoint);
    if (!base || !base->IsCalculated() || !corner.IsCalculated()) return std::nullopt;
    return corner.GetPositionRef() - base->GetPositionRef();
}

// The corners that are steps from this one become steps from where it was itself built. Where it has moved
// aside already they go along, and only their heights are from there.
void LeaveToMoveAlone(const c_RuMnPrElementArray& elements, c_RuMnPrElement& element,
                      const c_RuMnPrPointReference& corner) {
    const c_RuMnPrElemPoint* const built = element.FindPointById(corner.pointId);
    const auto* const aside = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(built);
    const DirectedPoint* const own = DirectedPoint::Cast(aside ? aside->ySource.point.get() : built);
    const auto toCorner = own ? WayFromBase(elements, *own) : std::nullopt;
    if (!toCorner) return;
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const c_RuMnPrElemPointVector* const next = AsStep(element.GetPointAt(i));
        if (!next || next->basePoint != corner) continue;
        const AcGeVector2d way = *toCorner + WayOf(*next);
        auto step = std::make_unique<c_RuMnPrElemPointVector>(own->basePoint);
        step->SetDirection(way);
        step->SetLength(way.length());
        if (!aside) {
            element.ReplacePoint(element.GetPointReferenceAt(i), std::move(step));
            continue;
        }
        auto besideIt = std::make_unique<c_RuMnPrElemPointSeparateXY>();
        besideIt->SetXFromPoint(next->Clone());
        besideIt->SetYFromPoint(std::move(step));
        element.ReplacePoint(element.GetPointReferenceAt(i), std::move(besideIt));
    }
}

const c_RuMnPrElemPointVector* FindStep(const c_RuMnPrElementArray& elements,
                                        const c_RuMnPrPointReference& point) {
    return dynamic_cast<const c_RuMnPrElemPointVector*>(elements.FindPoint(point));
}

const c_RuMnPrElemPointVector* FindStepFrom(const c_RuMnPrElement& element,
                                            const c_RuMnPrPointReference& base) {
    for (const auto& point : element.GetActivePointArray())
        if (const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(point.get());
            step && step->basePoint == base)
            return step;
    return nullptr;
}

// Lets a step go on, or come back, to that place.
void GoTo(c_RuMnPrElementArray& elements, const c_RuMnPrPointReference& point, double x) {
    auto moved = elements.FindPoint(point)->Clone();
    auto& step = static_cast<c_RuMnPrElemPointVector&>(*moved);
    const c_RuMnPrElemPoint* const base = elements.FindPoint(step.basePoint);
    if (base && (x - base->GetPositionRef().x) * step.direction.vector.x < 0)
        step.SetDirection(-step.direction.vector);
    step.distanceMode = c_RuMnPrElemPointVector::DistanceMode::AbsoluteX;
    step.value = x;
    step.SetPosition(x, step.GetPositionRef().y);
    elements.FindElement(point.elementType)->ReplacePoint(point, std::move(moved));
}

// Where a motorway's two lanes meet may move over the carriageway, whose edges stay.
bool MoveLaneJoint(c_RuMnPrElementArray& elements, const c_RuMnPrPointReference& joint, double x) {
    const c_RuMnPrElement& surface = *elements.FindElement(joint.elementType);
    AcGePoint2dArray places;
    surface.GetPoints2d(places);
    if (!IsLaneJoint(elements, joint) || x <= places.front().x || places.back().x <= x) return false;
    const double former = elements.FindPoint(joint)->GetPositionRef().x;
    GoTo(elements, joint, x);
    for (int i = 0; i < surface.GetPointCount(); ++i) {
        const c_RuMnPrPointReference edge = surface.GetPointReferenceAt(i);
        const auto* const step = FindStep(elements, edge);
        if (step && step->basePoint == joint && (step->GetPositionRef().x - former) * (x - former) > 0)
            GoTo(elements, edge, step->GetPositionRef().x);
    }
    return true;
}

// What is built on one side takes its direction from the carriageway there. So an edge that is led to the
// road's crown, or past it by no more than coordinates are rounded, keeps a hair of width. False for one that
// is led elsewhere.
bool LeadToCrown(c_RuMnPrElementArray& elements, const c_RuMnPrPointReference& edge, double x) {
    constexpr double Rounding = 0.005, LeastWidth = 0.0004;  // metres; it is shown as none
    std::vector<c_RuMnPrPointReference> side;
    c_RuMnPrPointReference crown = edge;
    const c_RuMnPrElemPointVector* step = FindStep(elements, edge);
    const double outwards = step && HeadingOf(*step).x < 0 ? -1 : 1;
    for (; step && step->basePoint.elementType == edge.elementType; step = FindStep(elements, crown)) {
        side.push_back(crown);
        crown = step->basePoint;
    }
    if (side.empty() || !step || !step->IsCalculated() || !HasGivenWidth(*step) ||
        IsLaneJoint(elements, crown))
        return false;
    const double middle = step->GetPositionRef().x, width = (x - middle) * outwards;
    if (width < -Rounding || width >= LeastWidth) return false;
    for (const c_RuMnPrPointReference& point : side | std::views::reverse)
        GoTo(elements, point, middle + outwards * LeastWidth);
    return true;
}

// An edge that is to lie inside of the places from which it goes on takes those along, as where an old
// pavement is narrower than the lanes, or a median gets wider. It can't pass a road's crown, and then nothing
// moves.
void TakeAlongInwards(c_RuMnPrElementArray& elements, const c_RuMnPrPointReference& edge, double x) {
    const c_RuMnPrElemPointVector* step = FindStep(elements, edge);
    const double outwards = step && HeadingOf(*step).x < 0 ? -1 : 1;
    std::vector<c_RuMnPrPointReference> passed;
    while (step && step->basePoint.elementType == edge.elementType) {
        const c_RuMnPrPointReference base = step->basePoint;
        step = FindStep(elements, base);
        if (!step || !step->IsCalculated() || (step->GetPositionRef().x - x) * outwards <= 0) break;
        if (!HasGivenWidth(*step)) return;
        if (step->basePoint.elementType != edge.elementType) {
            if (!MoveLaneJoint(elements, base, x)) return;
            break;
        }
        passed.push_back(base);
    }
    for (const c_RuMnPrPointReference& point : passed | std::views::reverse) GoTo(elements, point, x);
}

// Whether it has been put on that line before.
bool LiesOn(const c_RuMnPrElemPoint& point, const c_RuMnPrElemTipId& line, bool horizontal) {
    if (const auto* const separate = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(&point)) {
        const auto& source = horizontal ? separate->xSource.point : separate->ySource.point;
        return source && LiesOn(*source, line, horizontal);
    }
    const auto* const hit = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&point);
    return hit && hit->elementTypes.size() == 1 && hit->elementTypes.front().number == line.number;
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

// A stone at the end of a line, level with it, as the edging of a sidewalk.
struct EdgeStone {
    c_RuMnPrPointReference start;  // the end of that line
    double width = 0;              // to the right
};

// Whose outer top corner that is, also when that lies on a line already.
std::optional<EdgeStone> FindEdgeStone(const c_RuMnPrElementArray& elements,
                                       const c_RuMnPrPointReference& corner) {
    const auto isOfStone = [&](const c_RuMnPrPointReference& point) {
        return point.elementType == corner.elementType;
    };
    const c_RuMnPrElemPoint* top = elements.FindPoint(corner);
    if (const auto* const moved = dynamic_cast<const c_RuMnPrElemPointSeparateXY*>(top))
        top = moved->xSource.point.get();
    const DirectedPoint* const outer = DirectedPoint::Cast(top);
    if (!outer || outer->direction.vector.y != 0 || !isOfStone(outer->basePoint)) return std::nullopt;
    const auto* const inner =
        dynamic_cast<const c_RuMnPrElemPointVector*>(elements.FindPoint(outer->basePoint));
    if (!inner || inner->distanceMode != c_RuMnPrElemPointVector::DistanceMode::None ||
        isOfStone(inner->basePoint))
        return std::nullopt;
    const c_RuMnPrElement& stone = *elements.FindElement(corner.elementType);
    const c_RuMnPrElemPointVector* const foot = FindStepFrom(stone, corner);
    const c_RuMnPrElemPointVector* const bottom =
        foot ? FindStepFrom(stone, stone.GetPointReference(foot->GetId())) : nullptr;
    if (!bottom || foot->direction.vector.x != 0 || bottom->direction.vector.y != 0) return std::nullopt;
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(outer);
    const auto width = step ? RunOf(*step) : std::nullopt;
    return EdgeStone{inner->basePoint,
                     width.value_or(std::copysign(bottom->value, -bottom->direction.vector.x))};
}

bool EndsAtEdgeStone(const c_RuMnPrElementArray& elements, const c_RuMnPrPointReference& end) {
    return std::ranges::any_of(elements.Items(), [&](const c_RuMnPrElement& element) {
        if (element.GetPointCount() < 2) return false;
        const auto stone = FindEdgeStone(elements, element.GetPointReferenceAt(1));
        return stone && stone->start == end;
    });
}

// The line before the stone ends where that reaches its place, and takes it along. Where there is no room, as
// beside a deep parking bay, the line has no width. False for a line that doesn't end in a step.
bool LeadTo(double x, const EdgeStone& stone, c_RuMnPrElementArray& elements) {
    const c_RuMnPrElemPointVector* const end = FindStep(elements, stone.start);
    if (!end) return false;
    auto moved = std::make_unique<c_RuMnPrElemPointVector>(*end);
    moved->distanceMode = c_RuMnPrElemPointVector::DistanceMode::AbsoluteX;
    moved->value = x - stone.width;
    moved->mayTurnBack = false;
    elements.FindElement(stone.start.elementType)->ReplacePoint(stone.start, std::move(moved));
    return true;
}

// How far inside of the point's base a line may lie. Where it leaves the edge, or comes back to it, that is a
// hair: a lane has no width there yet. Farther inside, only the axis of a lane means the same, and a sidewalk
// that finds no room.
double LeewayOf(const c_RuMnDodatnaOsRedefinicija& redefinition, const c_RuMnPrElementArray& elements) {
    constexpr double Hair = 0.05;
    const bool mayLackRoom = redefinition.kind == ElementPointMode::Lane ||
                             (redefinition.horizontal && EndsAtEdgeStone(elements, redefinition.point));
    return mayLackRoom ? INFINITY : Hair;
}

}  // namespace

void c_RuMnDodatnaOsRedefinicija::ApplyTo(c_RuMnPrElementArray& elements, bool isOfUser,
                                          std::span<const c_RuMnPrPointReference> laneEdges) const {
    const c_RuMnPrPointReference point = UnderPipe(elements, this->point);
    c_RuMnPrElement* const element = elements.FindElement(point.elementType);
    const auto old = Unconditional(elements.FindPoint(point));
    const auto* line = dynamic_cast<const c_RuMnPrElementXline*>(elements.FindElement(axisType));
    if (!old || !line) return;

    const WithoutIds withoutIds;
    if (const auto stone = isOfUser ? std::nullopt : FindEdgeStone(elements, point)) {
        if (horizontal) {
            if (LeadTo(line->GetBasePoint().x, *stone, elements)) return;
        } else {
            c_RuMnDodatnaOsRedefinicija ofStart = *this;
            ofStart.point = stone->start;
            ofStart.ApplyTo(elements);
        }
    } else if (horizontal && !isOfUser && kind == ElementPointMode::User) {
        if (LeadToCrown(elements, point, line->GetBasePoint().x)) return;
        TakeAlongInwards(elements, point, line->GetBasePoint().x);
    }
    if (LiesOn(*old, axisType, horizontal)) return;

    if (isOfUser && !horizontal) LeaveToMoveAlone(elements, *element, point);
    const auto* step = dynamic_cast<const c_RuMnPrElemPointVector*>(old.get());
    const bool goesOn = step && !isOfUser && (horizontal || !HasGivenWidth(*step));
    const c_RuMnPrElement* const ground = FindGroundUnder(*old, elements);
    const bool isBesideLane = step && std::ranges::find(laneEdges, step->basePoint) != laneEdges.end();
    const double leeway = isBesideLane ? INFINITY : LeewayOf(*this, elements);
    auto moved = goesOn ? UntilLine(*this, *step, *line, leeway) : MovedOntoLine(*this, *old, *line, ground);
    if (horizontal && !isOfUser && ground) {
        // A slope of the calculation still has to run that way, and to be a fill or a cut there.
        static_cast<c_RuMnPrElemPointSeparateXY&>(*moved).SetXFromPoint(
            UntilLine(*this, *DirectedPoint::Cast(old.get()), *line, leeway));
        moved = OnConditionsOf(*elements.FindPoint(point), std::move(moved));
    }
    element->ReplacePoint(point, std::move(moved));
}
