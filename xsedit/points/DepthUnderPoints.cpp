#include "xsedit/points/DepthUnderPoints.h"

#include "road/sections/DrawnBodies.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsedit/points/TiedPoints.h"

#include <algorithm>
#include <array>
#include <map>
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

AcGePoint2dArray PlacesOfCorners(const c_RuMnPrElement& element) {
    AcGePoint2dArray places;
    for (const auto& corner : element.GetActivePointArray()) places.push_back(corner->GetPositionRef());
    return places;
}

// The upper corners of a closed body, and how high each of them is over the lower side, by which the section
// holds the body. Empty for an open line.
std::map<int, double> FindThicknesses(const c_RuMnPrElement& element, const AcGePoint2dArray& places) {
    std::map<int, double> thicknesses;
    AcGePoint2dArray bottom;
    for (int i = 0; i <= FindCornerBefore(element, 0); ++i) {
        if (IsHeld(element, i) && !IsOverGround(*element.GetPointAt(i)))
            bottom.push_back(places[i]);
        else
            thicknesses[i] = 0;
    }
    std::ranges::sort(bottom, {}, &AcGePoint2d::x);
    for (auto& [corner, thickness] : thicknesses)
        if (const auto height = HeightOfLayer(bottom, places[corner].x))
            thickness = places[corner].y - *height;
    return thicknesses;
}

// Whether the corner is a step from the lower side upright, or along the end of the body, and not aside from
// a foot farther away.
bool LeadsUp(const c_RuMnPrElement& element, const AcGePoint2dArray& places, int corner) {
    const int base = FindHeldBase(element, corner), apart = std::abs(corner - base);
    return base >= 0 && (apart == 1 || apart == FindCornerBefore(element, 0) ||
                         std::abs(places[corner].x - places[base].x) <= SamePlace);
}

// Whether the way to the corner is how thick a layer is everywhere, as a blanket from toe to toe. A river's
// lining hangs on its upper side.
bool IsThicknessOfAll(const c_RuMnPrElement& element, const AcGePoint2dArray& places, int corner) {
    const auto thicknesses = FindThicknesses(element, places);
    const auto own = thicknesses.find(corner);
    return own != thicknesses.end() && own->second > SamePlace && LeadsUp(element, places, corner) &&
           std::ranges::all_of(thicknesses | std::views::values, [&](double thickness) {
               return std::abs(thickness - own->second) <= Touching;
           });
}

// All but the edited corner, which is so already. At its ends the layer gets thicker along their slopes.
void MakeLayerThicker(c_RuMnPrElement& element, const AcGePoint2dArray& places, int edited, double times) {
    for (const auto& [corner, thickness] : FindThicknesses(element, places)) {
        const int base = FindHeldBase(element, corner);
        if (c_RuMnPrElemPoint& point = *element.GetPointAt(corner); IsOverGround(point))
            static_cast<c_RuMnPrElemPointIntersect&>(point).over *= times;
        if (corner == edited || base < 0) continue;
        const AcGeVector2d up =
            LeadsUp(element, places, corner) ? places[corner] - places[base] : AcGeVector2d(0, thickness);
        const BasePoint foot{element.GetPointReferenceAt(base), places[base]};
        element.ReplacePoint(element.GetPointReferenceAt(corner),
                             foot.StepTo(places[corner] + up * (times - 1)));
    }
}

}  // namespace

bool IsOverGround(const c_RuMnPrElemPoint& corner) {
    const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    return met && met->reach == HitReach::Upright && met->over > 0;
}

void StayAsDeepUnderAll(c_RuMnPrElement& element, int edited, const c_RuMnPrElemPoint& former,
                        const c_RuMnPrElement* typed) {
    const c_RuMnPrProfil& profile = *element.GetOwnerProfile();
    const int held = FindHeldBase(element, edited);
    if (held < 0) return;
    AcGePoint2dArray places = PlacesOfCorners(element);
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

    const double times = now.dot(before) / before.dot(before);
    if (typed ? IsThicknessOfAll(*typed, PlacesOfCorners(*typed), edited)
              : IsThicknessOfAll(element, places, edited))
        return MakeLayerThicker(element, places, edited, times);
    const auto isUnder = [&](int corner, int base) {
        const c_RuMnPrElemPoint& point = *element.GetPointAt(corner);
        const bool isOnLineByChance = point.GetKind() == PointKind::Intersection && !IsSlopeToLine(point);
        return AreAsDeep(places[corner] - places[base], before) &&
               (FindHeldBase(element, corner) == base ||
                (isOnLineByChance && IsPutOnPointOfOther(element, base)));
    };
    const auto corners = std::views::iota(0, element.GetPointCount());
    for (const int corner : corners) {
        const auto base = std::ranges::find_if(corners, [&](int one) { return isUnder(corner, one); });
        if (corner == edited || base == corners.end()) continue;
        const BasePoint top{element.GetPointReferenceAt(*base), places[*base]};
        const AcGeVector2d way = places[corner] - top.position;
        element.ReplacePoint(element.GetPointReferenceAt(corner), top.StepTo(top.position + way * times));
    }
}
