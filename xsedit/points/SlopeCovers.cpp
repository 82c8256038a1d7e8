#include "xsedit/points/SlopeCovers.h"

#include "xsection/profile/FreeCorners.h"
#include "xsection/profile/RoadLines.h"
#include "xsedit/points/TiedPoints.h"

#include <algorithm>
#include <ranges>

namespace {

// Whether a level top leads from the slope to that outer corner. What is higher than wide lines the slope,
// whichever way it ends.
bool IsBerm(const AcGePoint2d& foot, const AcGePoint2d& inner, const AcGePoint2d& outer) {
    constexpr double LevelTop = 0.1;
    const AcGeVector2d top = outer - inner;
    return std::abs(top.y) <= LevelTop * std::abs(top.x) && std::abs(top.x) > std::abs(inner.y - foot.y);
}

// The corner with the longest side of those that lead on from the slope, back to its end.
int FindFarCorner(std::span<const AcGePoint2d> places) {
    const auto sideTo = [&](int corner) { return places[corner - 1].distanceTo(places[corner]); };
    return std::ranges::max(std::views::iota(3, static_cast<int>(places.size())), {}, sideTo);
}

// Lets riprap be as thick along the slope wherever that has another inclination: its side there runs as the
// slope does. One that gets thicker ends where it was drawn, beside the slope's end.
void RunAlong(const c_RuMnPrElement& slope, std::span<const AcGePoint2d> places, c_RuMnPrElement& element) {
    constexpr double SameFall = 0.01;
    const int far = FindFarCorner(places);
    const AcGeVector2d down = places[0] - places[1], side = places[far] - places[far - 1];
    const bool runsAlong = side.dot(down) > 0 && std::abs(side.normal().cross(down.normal())) < SameFall;
    const c_RuMnPrPointReference end = slope.GetLastPointReference(),
                                 corner = element.GetPointReferenceAt(far);
    auto* const met = dynamic_cast<c_RuMnPrElemPointIntersect*>(element.GetPointAt(far));
    if (met && met->reach == HitReach::Ray && runsAlong) met->direction.SetFromPoint(end);
    if (!AsPutFreely(element.GetPointAt(far))) return;
    if (!runsAlong) {
        element.ReplacePoint(corner,
                             BasePoint{element.GetPointReferenceAt(0), places[0]}.StepTo(places[far]));
        return;
    }
    auto step = std::make_unique<c_RuMnPrElemPointVector>(element.GetPointReferenceAt(far - 1));
    step->direction.SetFromPoint(end);
    step->SetDeltaX(std::abs(side.x));
    element.ReplacePoint(corner, std::move(step));
}

}  // namespace

const c_RuMnPrElement* FindLinedSlope(const c_RuMnPrProfil& profile, const AcGePoint2d& from,
                                      const AcGePoint2d& to) {
    if (AreWithin(from, to, SamePlace)) return nullptr;
    for (const c_RuMnPrElement& line : profile.GetElements().Items())
        if ((IsSlope(line) || IsBankSlope(line)) && line.IsCalculated() && line.IsPointOn(from) &&
            line.IsPointOn(to) && line.IsPointOn(from + (to - from) * 0.5))
            return &line;
    return nullptr;
}

const c_RuMnPrElement* FindCoveredSlope(const c_RuMnPrProfil& profile, const AcGePoint2d& from,
                                        const AcGePoint2d& to) {
    const c_RuMnPrElement* const slope = FindLinedSlope(profile, from, to);
    return slope && AreWithin(slope->GetLastPoint()->GetPositionRef(), from, SamePlace) &&
                   !IsTiedTo(profile, to)
               ? slope
               : nullptr;
}

void HoldOnSlope(c_RuMnPrElement& element, std::span<const AcGePoint2d> places,
                 const c_RuMnPrProfil& profile) {
    const AcGePoint2d &end = places[0], &amid = places[1], &beside = places[2];
    const c_RuMnPrElement* const slope = FindCoveredSlope(profile, end, amid);
    if (!slope) return;
    const c_RuMnPrPointReference first = element.GetPointReferenceAt(0),
                                 second = element.GetPointReferenceAt(1),
                                 third = element.GetPointReferenceAt(2);
    const c_RuMnPrElemTipId line = slope->GetElemTipId();
    if (IsBerm(end, amid, beside) && AsPutFreely(element.GetPointAt(2))) {
        const AcGeVector2d top = amid - beside;
        element.ReplacePoint(third, BasePoint{first, end}.StepTo(beside));
        element.ReplacePoint(second, std::make_unique<c_RuMnPrElemPointIntersect>(third, top.x, top.y, line));
        return;
    }
    const AcGeVector2d up = amid - end;
    element.ReplacePoint(second, std::make_unique<c_RuMnPrElemPointIntersect>(
                                     first, up.x, up.y, line, HitSearch::FirstListed, HitReach::Upright));
    if (places.size() > 3) RunAlong(*slope, places, element);
}

bool IsHeldAmidSlope(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& corner) {
    const auto* const held = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    const c_RuMnPrElement* const line =
        held && held->reach == HitReach::Upright ? profile.FindElement(held->elementTypes.front()) : nullptr;
    return line && (IsSlope(*line) || IsBankSlope(*line));
}

int FindLeadingCorner(const c_RuMnPrElement& element, const c_RuMnPrElemPoint& corner) {
    const auto baseOf = [&](const DirectedPoint* point) {
        return point && point->basePoint.elementType == element.GetElemTipId()
                   ? element.FindPointById(point->basePoint.pointId)
                   : nullptr;
    };
    const auto* const directed = DirectedPoint::Cast(&corner);
    const c_RuMnPrElemPoint* const leading = baseOf(directed);
    const c_RuMnPrElemPoint* const end = baseOf(AsPutFreely(leading));
    if (!end) return -1;
    const auto* const top = dynamic_cast<const c_RuMnPrElemPointIntersect*>(directed);
    const bool isTopOfBerm =
        top && top->reach == HitReach::Ray && top->elementTypes.Contains(FindPointBelow(*end).elementType);
    const int before = FindCornerBefore(element, element.FindPointIndex(&corner));
    const int found = element.FindPointIndex(leading);
    const bool isBesideEnd = !top && directed->direction.mode == c_RuMnPrPointDirection::Mode::OfPoint &&
                             before >= 0 && (before == found || IsPutOnPointOfOther(element, before));
    return isTopOfBerm || isBesideEnd ? found : -1;
}
