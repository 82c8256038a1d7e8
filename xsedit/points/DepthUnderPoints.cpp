#include "xsedit/points/DepthUnderPoints.h"

#include "road/sections/DrawnBodies.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsedit/points/TiedPoints.h"

#include <algorithm>
#include <array>
#include <ranges>

namespace {

// Whether the corner hangs on the section, and not on another one of the element.
bool IsHeld(const c_RuMnPrElement& element, int corner) {
    c_RuMnPrPointReference base;
    return c_RuMnPrElemPoint::GetSourcePointReference(*element.GetPointAt(corner), base) &&
           base.elementType != element.GetElemTipId();
}

// The corner on which that one is a step, if the section holds it. -1 for any other.
int FindHeldBase(const c_RuMnPrElement& element, int corner) {
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(element.GetPointAt(corner));
    const int base = step ? IndexOf(element, step->basePoint) : -1;
    return base >= 0 && IsHeld(element, base) ? base : -1;
}

bool HangsOnOneSlope(const c_RuMnPrElement& element, const AcGePoint2dArray& places) {
    return std::ranges::any_of(element.GetOwnerProfile()->GetElements().Items(), [&](const auto& line) {
        return (IsSlope(line) || IsBankSlope(line)) &&
               std::ranges::all_of(std::views::iota(0, element.GetPointCount()), [&](int corner) {
                   return !IsHeld(element, corner) || line.IsPointOn(places[corner]);
               });
    });
}

// Whether two ways lead as deep. The sides of an excavation may slope otherwise.
bool AreAsDeep(const AcGeVector2d& one, const AcGeVector2d& other) {
    constexpr double Flattest = 0.2;
    const auto leadsDown = [](const AcGeVector2d& way) { return -way.y > Flattest * std::abs(way.x); };
    return std::abs(one.y - other.y) <= SamePlace &&
           (std::abs(one.x - other.x) <= SamePlace || (leadsDown(one) && leadsDown(other)));
}

// Whether the bottom goes on from the corner behind a step that is as deep as that gets.
bool LevelsStep(const c_RuMnPrElement& element, const AcGePoint2dArray& places, int edited,
                const AcGeVector2d& before, const AcGeVector2d& now) {
    constexpr double Unevenness = 0.02;  // metres
    const AcGePoint2d top = places[edited] - before;
    return std::ranges::any_of(std::array{FindCornerBefore(element, edited), edited + 1}, [&](int beside) {
        if (beside < 0 || beside >= std::ssize(places) || AreWithin(places[beside], top, SamePlace))
            return false;
        const double off = DistanceTo(places, places[beside] - now);
        return off <= Unevenness && off < DistanceTo(places, places[beside] - before);
    });
}

// Whether the ways up from both ends of the body's lower side lead to those of its upper one, which runs
// along with it, as in a blanket from toe to toe. Each lies along its own slope.
bool CarryOneTop(const AcGePoint2dArray& places, std::array<int, 2> lower, std::array<int, 2> upper) {
    constexpr std::size_t ClosedWithFour = 5;
    if (places.size() != ClosedWithFour || lower[0] == lower[1] || (lower[0] + upper[1]) % 2 != 0)
        return false;
    const AcGeVector2d side = (places[lower[1]] - places[lower[0]]).normal(),
                       one = places[upper[0]] - places[lower[0]], other = places[upper[1]] - places[lower[1]];
    return one.y > 0 && other.y > 0 && std::abs(side.cross(one) - side.cross(other)) <= SamePlace;
}

}  // namespace

void StayAsDeepUnderAll(c_RuMnPrElement& element, int edited, const c_RuMnPrElemPoint& former) {
    const c_RuMnPrProfil& profile = *element.GetOwnerProfile();
    const int held = FindHeldBase(element, edited);
    if (held < 0) return;
    AcGePoint2dArray places;
    for (const auto& corner : element.GetActivePointArray()) places.push_back(corner->GetPositionRef());
    const auto findWay = [&](const c_RuMnPrElemPoint& corner) {
        const auto placed = corner.Clone();
        placed->Calculate(&profile, &element, &profile.GetElements());
        return placed->GetPositionRef() - places[held];
    };
    const AcGeVector2d before = findWay(former), now = findWay(*element.GetPointAt(edited));
    places[edited] = places[held] + before;
    if (std::abs(before.normal().cross(now)) > SamePlace || HangsOnOneSlope(element, places) ||
        LevelsStep(element, places, edited, before, now))
        return;

    const auto isUnder = [&](int corner, int base) {
        const c_RuMnPrElemPoint& point = *element.GetPointAt(corner);
        const bool isOnLineByChance = point.GetKind() == PointKind::Intersection && !IsSlopeToLine(point);
        const bool isHeldThere = FindHeldBase(element, corner) == base;
        return (isHeldThere && CarryOneTop(places, {held, base}, {edited, corner})) ||
               (AreAsDeep(places[corner] - places[base], before) &&
                (isHeldThere || (isOnLineByChance && IsPutOnPointOfOther(element, base))));
    };
    const auto corners = std::views::iota(0, element.GetPointCount());
    for (const int corner : corners) {
        const auto base = std::ranges::find_if(corners, [&](int one) { return isUnder(corner, one); });
        if (corner == edited || base == corners.end()) continue;
        const BasePoint top{element.GetPointReferenceAt(*base), places[*base]};
        const AcGeVector2d way = places[corner] - top.position;
        element.ReplacePoint(element.GetPointReferenceAt(corner),
                             top.StepTo(top.position + way * (now.dot(before) / before.dot(before))));
    }
}
