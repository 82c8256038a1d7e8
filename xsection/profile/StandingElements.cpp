#include "xsection/profile/StandingElements.h"

#include "xsection/elements/ElementTypes.h"
#include "xsection/points/CombinedPoints.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/BodiesOnFormation.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandIns.h"
#include "xsection/route/SectionedRoute.h"

namespace {

constexpr double ClickedBeside = 0.05;  // metres, from a line that a click by hand was meant to hit

// As a median's grass.
bool IsAstride(const c_RuMnPrElement& line, const BasePoint& axis) {
    return line.GetLeftmostPoint()->GetPositionRef().x < axis.position.x &&
           axis.position.x < line.GetRightmostPoint()->GetPositionRef().x;
}

// That of a berm or a shoulder must be the one that both have.
const c_RuMnPrElemPoint* FindCornerToStandBeside(const c_RuMnPrElement& line, const AcGePoint2d& place,
                                                 const BasePoint& axis) {
    return line.FindNearestPoint(IsBermOrShoulder(line) ? AcGePoint2d(axis.position.x, place.y) : place);
}

BasePoint AsBase(const c_RuMnPrElement& line, const c_RuMnPrElemPoint& corner) {
    return {line.GetPointReference(corner.GetId()), corner.GetPositionRef()};
}

// The end of the bed beside a river's bank. What the user has put between them may be in this section alone.
BasePoint FindEndOfBed(const c_RuMnPrProfil& profile, const c_RuMnPrElement& bank) {
    constexpr int MostSteps = 1000;  // should corners of a damaged file hang on each other
    const SectionedRoute* const river = profile.GetDesignObject();
    const c_RuMnPrElemPoint* corner = bank.GetFirstPoint();
    for (int i = 0; river && i < MostSteps; ++i) {
        const DirectedPoint* const built = DirectedPoint::Cast(corner);
        corner = built ? profile.FindPoint(built->basePoint) : nullptr;
        if (!corner || !corner->IsCalculated()) break;
        const c_RuMnPrElement* const line =
            river->GetPrProfil().FindTmplElement(built->basePoint.elementType);
        if (line && line->GetElemTipId() != bank.GetElemTipId() &&
            line->FindPointById(built->basePoint.pointId))
            return {built->basePoint, corner->GetPositionRef()};
    }
    return AsBase(bank, *bank.GetFirstPoint());
}

// On a slope's berm the outer corner of that, which is there only where the whole berm is. Elsewhere the
// corner of the shoulder, or of what else the slope begins at: a section with another slope has that too.
BasePoint FindCornerOfSlope(const c_RuMnPrProfil& profile, const c_RuMnPrElement& slope,
                            const AcGePoint2d& place, const BasePoint& axis) {
    using Step = c_RuMnPrElemPointVector;
    for (int i = 1; i < slope.GetPointCount(); ++i) {
        const auto* const outer = dynamic_cast<const Step*>(slope.GetPointAt(i));
        if (!outer || outer->distanceMode != Step::DistanceMode::DeltaX) continue;
        const double from = slope.GetPointAt(i - 1)->GetPositionRef().x, to = outer->GetPositionRef().x;
        if ((from - place.x) * (to - place.x) <= 0) return AsBase(slope, *outer);
    }
    const c_RuMnPrPointReference edge = FindPointBelow(*slope.GetFirstPoint());
    const c_RuMnPrElement* const strip = profile.FindElement(edge.elementType);
    return strip && IsBorder(profile, *strip) ? AsBase(*strip, *FindCornerToStandBeside(*strip, place, axis))
                                              : AsBase(slope, *slope.GetFirstPoint());
}

// Empty for a section without a median of shoulders.
c_RuMnPrElemTipIdArray FindMedianGround(const c_RuMnPrProfil& profile) {
    c_RuMnPrElemTipIdArray ground;
    for (const std::string_view name : MedianGround)
        if (const c_RuMnPrElement* const line = profile.FindElementByName(name))
            ground.push_back(line->GetElemTipId());
    return ground;
}

// All keeps its distance from the track, as masts and platforms do, but for a railing or a wall at the edge.
BasePoint FindBaseOnFormation(const c_RuMnPrElement& formation, const AcGePoint2d& place,
                              const BasePoint& axis) {
    constexpr double AtEdge = 0.25;  // metres
    const BasePoint edge = FindEdgeOfFormation(formation, place, axis);
    const bool isAtEdge =
        std::abs(edge.position.x - place.x) <= AtEdge && std::abs(place.x - axis.position.x) >= ClearOfTrack;
    return isAtEdge ? edge : axis;
}

// From which what stands there on the line keeps its distance.
BasePoint FindBaseOnLine(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line, const AcGePoint2d& place,
                         const BasePoint& axis) {
    constexpr double SameDistance = 0.0001;
    if (IsSlope(line)) return FindCornerOfSlope(profile, line, place, axis);
    if (IsBankSlope(line)) return FindEndOfBed(profile, line);
    if (IsFormation(profile, line)) return FindBaseOnFormation(line, place, axis);
    const bool isWall = IsWall(profile, line);
    if (!isWall && !IsBorder(profile, line)) return axis;
    const c_RuMnPrElemPoint* const corner = FindCornerToStandBeside(line, place, axis);
    if (!corner) return axis;
    const BasePoint beside = AsBase(line, *corner);
    const auto distanceFrom = [&](const BasePoint& base) { return std::abs(place.x - base.position.x); };
    const bool isMedian = FindMedianGround(profile).Contains(line.GetElemTipId());
    const bool isInMiddle = !isWall && (isMedian || IsAstride(line, axis)) &&
                            distanceFrom(axis) <= distanceFrom(beside) + SameDistance;
    return isInMiddle ? axis : beside;
}

// Whether the corner was put on one of the lines: on top of it, where a side of its element comes down there,
// or on one of its points.
bool IsPutOn(const c_RuMnPrElemTipIdArray& lines, const c_RuMnPrElemPoint& corner) {
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    if (!met) return lines.Contains(FindPointBelow(corner).elementType);
    const bool isAskedFor = met->reach != HitReach::Top && met->elementTypes.size() > 1;
    return !isAskedFor && !IsSlopeToLine(corner) && !met->elementTypes.empty() &&
           lines.Contains(met->elementTypes.front());
}

// Where a click at that place was meant to hit a shoulder or a berm: from which corner what stands there
// keeps its distance. Not all sections have a sidewalk, and what follows one is missing in the others.
std::optional<BasePoint> FindBaseOfClick(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                         const c_RuMnPrElemTipId& own, const BasePoint& axis) {
    for (const auto& [berm, shoulder] : BermsAndShoulders)
        for (const std::string_view name : {berm, shoulder}) {
            const c_RuMnPrElement* const strip = profile.FindElementByName(name);
            if (!strip || strip->GetElemTipId() == own || !strip->IsCalculated()) continue;
            const auto height = HeightOverTop(strip->GetPath(PathBuffer()), place);
            if (height && std::abs(*height) <= ClickedBeside)
                return FindBaseOnLine(profile, *strip, place, axis);
        }
    return std::nullopt;
}

// Null for one that has no place in the section, or isn't built on another.
const DirectedPoint* PlaceCorner(c_RuMnPrElement& element, int index, const c_RuMnPrProfil& profile) {
    c_RuMnPrElemPoint& corner = *element.GetPointAt(index);
    if (!corner.IsCalculated()) corner.Calculate(&profile, &element, &profile.GetElements());
    return corner.IsCalculated() ? DirectedPoint::Cast(&corner) : nullptr;
}

// What stands in a median, and on none of its edges, keeps its distance from the axis when one half or both
// get wider, and its feet stand on what lies there then.
void StandInMedian(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    constexpr double Tolerance = 0.0001;
    const auto axis = FindAxisPoint(profile);
    const c_RuMnPrElemTipIdArray ground = FindMedianGround(profile);
    if (!axis || ground.empty() || ground.Contains(element.GetElemTipId())) return;

    std::vector<BasePoint> feet;
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const DirectedPoint* const corner = PlaceCorner(element, i, profile);
        if (!corner) return;
        const AcGePoint2d& place = corner->GetPositionRef();
        const bool isInMiddle = std::abs(place.x - axis->position.x) <= Tolerance;
        const bool isFoot = IsPutOn(ground, *corner) && std::ranges::any_of(ground, [&](const auto& line) {
                                return IsOnTop(*profile.FindElement(line), place);
                            });
        const bool hangsOnAxis = corner->basePoint.elementType == element.GetElemTipId() ||
                                 corner->basePoint == axis->reference || (isFoot && isInMiddle);
        if (!hangsOnAxis) return;
        if (isFoot) feet.push_back({element.GetPointReferenceAt(i), place});
    }
    for (const BasePoint& foot : feet) {
        const c_RuMnPrPointReference picked = FindPointBelow(*element.FindPointById(foot.reference.pointId));
        element.ReplacePoint(foot.reference, StandOnTop(ground, foot.position, *axis));
        if (!picked.IsEmpty()) BuildOnCorner(element, picked, foot.reference);
    }
}

// What was begun a little beside the line of a shoulder or a berm goes with that, as if begun on it. Only its
// foot tells so: what reaches deeper, or is built on other elements too, hangs on the axis, as do the parts
// that were drawn beside or under it. So does what reaches over the axis.
void StandOnClickedShoulder(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto axis = FindAxisPoint(profile);
    if (!axis || IsBesideTrack(profile) || element.GetPointCount() == 0) return;
    if (!IsFreeCorner(profile, *element.GetFirstPoint())) return;
    AcGePoint2dArray outline;
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const DirectedPoint* const corner = PlaceCorner(element, i, profile);
        if (!corner) return;
        if (i > 0 && corner->basePoint.elementType != element.GetElemTipId()) return;
        outline.push_back(corner->GetPositionRef());
    }
    const AcGePoint2d foot = outline.front();
    const auto [left, right] = std::ranges::minmax(outline, {}, &AcGePoint2d::x);
    const bool isOverAxis = left.x <= axis->position.x && axis->position.x <= right.x;
    if (isOverAxis || std::ranges::min(outline, {}, &AcGePoint2d::y).y < foot.y - ClickedBeside) return;
    if (const auto base = FindBaseOfClick(profile, foot, element.GetElemTipId(), *axis))
        element.ReplacePoint(element.GetFirstPointReference(), base->StepTo(foot));
}

}  // namespace

std::unique_ptr<c_RuMnPrElemPoint> StandOnTop(const c_RuMnPrElemTipIdArray& lines, const AcGePoint2d& place,
                                              const BasePoint& base) {
    const AcGeVector2d way = place - base.position;
    return std::make_unique<c_RuMnPrElemPointIntersect>(base.reference, way.x, way.y, lines,
                                                        HitSearch::FirstListed, HitReach::Top);
}

bool IsOnTop(const c_RuMnPrElement& line, const AcGePoint2d& place) {
    constexpr double Tolerance = 0.0001;
    const auto top = TopOfPath(line.GetPath(PathBuffer()), place.x);
    return top && std::abs(*top - place.y) <= Tolerance;
}

const c_RuMnPrElemPointIntersect* AsFoot(const c_RuMnPrElemPoint* point) {
    const auto* const foot = dynamic_cast<const c_RuMnPrElemPointIntersect*>(point);
    return foot && foot->reach == HitReach::Top ? foot : nullptr;
}

BasePoint FindEdgeOfFormation(const c_RuMnPrElement& formation, const AcGePoint2d& place,
                              const BasePoint& axis) {
    return AsBase(formation,
                  place.x < axis.position.x ? *formation.GetLeftmostPoint() : *formation.GetRightmostPoint());
}

std::unique_ptr<c_RuMnPrElemPoint> MakeCornerOnLine(const c_RuMnPrProfil& profile, const AcGePoint2d& place,
                                                    const c_RuMnPrElement* own) {
    const auto axis = FindAxisPoint(profile);
    const c_RuMnPrElement* const ground = FindGround(profile);
    const c_RuMnPrElement* const itself = own ? profile.FindElement(own->GetElemTipId()) : nullptr;
    c_RuMnPrElement* line = nullptr;
    if (!axis || (ground && ground->IsPointOn(place)) ||
        !profile.FindOtherElementAtPoint(place, itself, line) || IsGround(profile, line->GetElemTipId()))
        return nullptr;
    if (!IsOnTop(*line, place)) return nullptr;
    const c_RuMnPrElemTipIdArray median = FindMedianGround(profile);
    const c_RuMnPrElemTipId type = line->GetElemTipId();
    return StandOnTop(median.Contains(type) ? median : c_RuMnPrElemTipIdArray{type}, place,
                      FindBaseOnLine(profile, *line, place, *axis));
}

void LetFeetStandTogether(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const c_RuMnPrElemPointIntersect* const first = AsFoot(element.GetFirstPoint());
    const auto axis = FindAxisPoint(profile);
    const c_RuMnPrElement* const line = first ? profile.FindElement(first->elementTypes.front()) : nullptr;
    const c_RuMnPrElemPoint* const corner = line ? profile.FindPoint(first->basePoint) : nullptr;
    if (!axis || !corner || !corner->IsCalculated()) return;

    const c_RuMnPrElemTipIdArray lines = first->elementTypes;
    std::vector<BasePoint> feet;
    for (int i = 0; i < element.GetPointCount(); ++i) {
        const c_RuMnPrElemPointIntersect* const foot = AsFoot(element.GetPointAt(i));
        if (!foot || foot->elementTypes != lines) continue;
        const auto placed = foot->Clone();
        if (placed->Calculate(&profile, &element, &profile.GetElements()) != PointStatus::Calculated) return;
        feet.push_back({element.GetPointReferenceAt(i), placed->GetPositionRef()});
    }
    const auto [left, right] =
        std::ranges::minmax(feet, {}, [](const BasePoint& foot) { return foot.position.x; });
    const bool areAstride = left.position.x < axis->position.x && axis->position.x < right.position.x;
    const BasePoint base =
        areAstride && !IsWall(profile, *line) ? *axis : BasePoint{first->basePoint, corner->GetPositionRef()};
    for (const BasePoint& foot : feet)
        if (!element.FindPointById(foot.reference.pointId)->IsBasedOn(base.reference))
            element.ReplacePoint(foot.reference, StandOnTop(lines, foot.position, base));
}

void StandOnRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    StandInMedian(element, profile);
    StandOnClickedShoulder(element, profile);
    StandOnFormation(element, profile);
}
