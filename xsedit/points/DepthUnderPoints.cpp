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

// The corner on which that one is a step, if it was put on a point of the section. -1 for any other.
int FindHeldBase(const c_RuMnPrElement& element, int corner) {
    const auto* const step = dynamic_cast<const c_RuMnPrElemPointVector*>(element.GetPointAt(corner));
    const int base = step ? IndexOf(element, step->basePoint) : -1;
    return base >= 0 && IsPutOnPointOfOther(element, base) ? base : -1;
}

bool LieOnOneSlope(const c_RuMnPrProfil& profile, const AcGePoint2d& one, const AcGePoint2d& other) {
    return std::ranges::any_of(profile.GetElements().Items(), [&](const c_RuMnPrElement& line) {
        return (IsSlope(line) || IsBankSlope(line)) && line.IsPointOn(one) && line.IsPointOn(other);
    });
}

// Whether the bottom goes on from the corner behind a step that is as deep as that gets.
bool LevelsStep(const c_RuMnPrElement& element, const AcGePoint2dArray& places, int edited,
                const AcGeVector2d& before, const AcGeVector2d& now) {
    constexpr double Unevenness = 0.02;  // metres
    return std::ranges::any_of(std::array{FindCornerBefore(element, edited), edited + 1}, [&](int beside) {
        if (beside < 0 || beside >= std::ssize(places)) return false;
        const double off = DistanceTo(places, places[beside] - now);
        return off <= Unevenness && off < DistanceTo(places, places[beside] - before);
    });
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
    const auto& typed = static_cast<const c_RuMnPrElemPointVector&>(*element.GetPointAt(edited));
    const AcGeVector2d before = findWay(former), now = findWay(typed);
    places[edited] = places[held] + before;
    if (std::abs(before.normal().cross(now)) > SamePlace || LevelsStep(element, places, edited, before, now))
        return;

    const auto isUnder = [&](int corner, int base) {
        const c_RuMnPrElemPoint& point = *element.GetPointAt(corner);
        const bool isOnLineByChance = point.GetKind() == PointKind::Intersection && !IsSlopeToLine(point);
        return IsPutOnPointOfOther(element, base) &&
               AreWithin(places[corner], places[base] + before, SamePlace) &&
               (isOnLineByChance || FindHeldBase(element, corner) == base);
    };
    const auto corners = std::views::iota(0, element.GetPointCount());
    for (const int corner : corners) {
        const auto base = std::ranges::find_if(corners, [&](int one) { return isUnder(corner, one); });
        if (corner == edited || base == corners.end() || LieOnOneSlope(profile, places[held], places[*base]))
            continue;
        auto alike = std::make_unique<c_RuMnPrElemPointVector>(typed);
        alike->basePoint = element.GetPointReferenceAt(*base);
        element.ReplacePoint(element.GetPointReferenceAt(corner), std::move(alike));
    }
}
