/*
 * Recognises a thin four-cornered body lying on a slope and ties two of its corners to that slope.
 * FindSlopeUnderRiprap tests the shape first, then the line under the first side, and HoldRiprap
 * takes the slope found that way with the corners in the same order. IsHeldAmidSlope later tells a
 * held corner only by the kind of reach that HoldRiprap gave it, so the two have to change
 * together.
 */
#include "xsedit/points/SlopeCovers.h"

#include "xsection/profile/RoadLines.h"
#include "xsedit/points/TiedPoints.h"

#include <algorithm>

namespace {

// Whether both long sides of the body run alike, and are several times as long as it is thick. A berm, which
// may be as slender, has a level top there.
bool IsThinCover(std::span<const AcGePoint2d> corners) {
    constexpr double SameFall = 0.01, LeastSlenderness = 4, LevelTop = 0.5;
    if (corners.size() != 4) return false;
    const AcGeVector2d up = corners[1] - corners[0], across = corners[2] - corners[1],
                       down = corners[3] - corners[2];
    // The cross product with a unit vector gives the distance square to the side. For up = (4, 2)
    // and across = (0, 0.5) that is 0.45, and a side of 4.47 is more than four times as long.
    const double thickness = std::abs(up.normal().cross(across));
    return up.dot(down) < 0 && std::abs(up.normal().cross(down.normal())) < SameFall &&
           std::min(up.length(), down.length()) > LeastSlenderness * thickness &&
           std::abs(across.y) > LevelTop * std::abs(across.x);
}

}  // namespace

const c_RuMnPrElement* FindLinedSlope(const c_RuMnPrProfil& profile, const AcGePoint2d& from,
                                      const AcGePoint2d& to) {
    if (AreWithin(from, to, SamePlace)) return nullptr;
    // The middle is tested too, since both ends may lie on a slope with a bend while the side cuts
    // across it. The first such line in the profile's order is taken.
    for (const c_RuMnPrElement& line : profile.GetElements().Items())
        if ((IsSlope(line) || IsBankSlope(line)) && line.IsCalculated() && line.IsPointOn(from) &&
            line.IsPointOn(to) && line.IsPointOn(from + (to - from) * 0.5))
            return &line;
    return nullptr;
}

const c_RuMnPrElement* FindSlopeUpTo(const c_RuMnPrProfil& profile, const AcGePoint2d& end,
                                     const AcGePoint2d& amid) {
    const c_RuMnPrElement* const slope = FindLinedSlope(profile, end, amid);
    const bool isAmid = slope && AreWithin(slope->GetLastPoint()->GetPositionRef(), end, SamePlace) &&
                        !IsTiedTo(profile, amid);
    return isAmid ? slope : nullptr;
}

const c_RuMnPrElement* FindSlopeUnderRiprap(const c_RuMnPrProfil& profile,
                                            std::span<const AcGePoint2d> corners) {
    return IsThinCover(corners) ? FindSlopeUpTo(profile, corners[0], corners[1]) : nullptr;
}

void HoldRiprap(const c_RuMnPrElement& slope, c_RuMnPrElement& element,
                std::span<const AcGePoint2d> corners) {
    const AcGeVector2d up = corners[1] - corners[0];
    element.ReplacePoint(element.GetPointReferenceAt(1),
                         std::make_unique<c_RuMnPrElemPointIntersect>(
                             element.GetPointReferenceAt(0), up.x, up.y, slope.GetElemTipId(),
                             HitSearch::FirstListed, HitReach::Upright));
    // The side opposite runs as the slope does, down to the ground if it was drawn so.
    const c_RuMnPrPointReference end = slope.GetLastPointReference();
    // A corner that meets something along a ray only gets another direction. One put freely is
    // rebuilt from corner 2 with its drawn width, 4 for x = 4 and x = 0. One of any other kind
    // stays as it is.
    c_RuMnPrElemPoint* const last = element.GetPointAt(3);
    if (auto* const met = dynamic_cast<c_RuMnPrElemPointIntersect*>(last)) {
        if (met->reach == HitReach::Ray) met->direction.SetFromPoint(end);
    } else if (AsPutFreely(last)) {
        auto step = std::make_unique<c_RuMnPrElemPointVector>(element.GetPointReferenceAt(2));
        step->direction.SetFromPoint(end);
        step->SetDeltaX(std::abs(corners[3].x - corners[2].x));
        element.ReplacePoint(element.GetPointReferenceAt(3), std::move(step));
    }
}

bool IsHeldAmidSlope(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& corner) {
    const auto* const held = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner);
    const c_RuMnPrElement* const line =
        held && held->reach == HitReach::Upright ? profile.FindElement(held->elementTypes.front()) : nullptr;
    return line && (IsSlope(*line) || IsBankSlope(*line));
}
