#include "road/sections/MisplacedElements.h"

#include "road/sections/DrawnBodies.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/ElementsAtSlopes.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandIns.h"
#include "xsection/stations/ProfileDefinition.h"

#include <algorithm>

namespace {

constexpr double Obstacle = 0.3;  // metres: what rises higher from a road's surface

AcGePoint2dArray PathOf(const c_RuMnPrElement* line) {
    return line ? PlacesOf(*line) : AcGePoint2dArray();
}

// How far from the axis its sides rise from the surface. A cover lies in that, and a sign or a rock's surface
// over it.
std::vector<double> FindFaces(AcGePoint2dArray surface, const AcGePoint2dArray& outline) {
    std::vector<double> faces;
    for (AcGePoint2d& place : surface) place.y += Obstacle;
    for (std::size_t i = 1; i < outline.size(); ++i) {
        const std::array side{outline[i - 1], outline[i]};
        const AcGeVector2d way = side[1] - side[0];
        if (std::abs(way.y) <= std::abs(way.x)) continue;
        if (const auto place = FirstCrossing(side, surface)) faces.push_back(place->x);
    }
    return faces;
}

// And not just at the edge of the surface.
int CountFacesOn(const AcGePoint2dArray& surface, const AcGePoint2dArray& outline, double atEdge) {
    if (surface.size() < 2) return 0;
    const auto [left, right] = std::ranges::minmax(surface, {}, &AcGePoint2d::x);
    return static_cast<int>(
        std::ranges::count_if(FindFaces(surface, outline), [&, left = left.x, right = right.x](double face) {
            return left + atEdge < face && face < right - atEdge;
        }));
}

bool RisesFrom(const AcGePoint2dArray& surface, const AcGePoint2dArray& outline) {
    constexpr double AtEdge = 0.02;  // metres
    return CountFacesOn(surface, outline, AtEdge) > 0;
}

bool IsClosed(const AcGePoint2dArray& outline) {
    constexpr double Unnoticed = 0.05;  // metres
    return outline.front().distanceTo(outline.back()) <= Unnoticed;
}

bool HasCarriageway(const c_RuMnPrProfil& section) {
    return std::ranges::any_of(Type::Carriageways, [&](const CarriagewayTypes& types) {
        return section.FindElementByName(types.surface.left);
    });
}

// What was drawn over the road goes with that, and not with the ground, also in a deep cut.
bool StandsOnGround(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    return std::ranges::any_of(element.GetActivePointArray(), [&](const auto& corner) {
        const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(corner.get());
        return met && met->reach == HitReach::Upright &&
               std::ranges::any_of(met->elementTypes,
                                   [&](const auto& line) { return IsGround(section, line); });
    });
}

// Whether it keeps to the ground and lies in that, as soft soil that is exchanged, or a footing.
bool LiesInGround(const c_RuMnPrProfil& section, const c_RuMnPrElement& element,
                  const AcGePoint2dArray& outline) {
    constexpr double Unnoticed = 0.05;  // metres
    if (outline.size() < 4 || !IsClosed(outline) || !StandsOnGround(section, element)) return false;
    const AcGePoint2dArray ground = PathOf(section.FindElementByName(Type::Ground.left));
    return std::ranges::all_of(outline, [&](const AcGePoint2d& corner) {
        return HeightOverTop(ground, corner).value_or(1) <= Unnoticed;
    });
}

// Whether it's an exchange of soft ground under the road, or was one before the road was laid into a cut.
// Nothing that wide stands beside a carriageway so near the axis.
bool IsSoilUnderRoad(const c_RuMnPrProfil& section, const c_RuMnPrElement& element,
                     const AcGePoint2dArray& outline) {
    constexpr double LeastWidth = 2.95, NearAxis = 1.5;  // metres
    if (!HasCarriageway(section) || !LiesInGround(section, element, outline)) return false;
    const auto [left, right] = std::ranges::minmax(outline, {}, &AcGePoint2d::x);
    return right.x - left.x >= LeastWidth && left.x <= NearAxis && right.x >= -NearAxis;
}

// In the middle of where they lie above each other, so that most of the soil does.
bool LiesOver(const AcGePoint2dArray& surface, const AcGePoint2dArray& outline) {
    constexpr double Unnoticed = 0.05;  // metres
    if (surface.size() < 2) return false;
    const auto [first, last] = std::ranges::minmax(surface, {}, &AcGePoint2d::x);
    const auto [left, right] = std::ranges::minmax(outline, {}, &AcGePoint2d::x);
    const double from = std::max(first.x, left.x), to = std::min(last.x, right.x), middle = (from + to) / 2;
    return from < to && BottomOfPath(outline, middle) - *TopOfPath(surface, middle) > Unnoticed;
}

bool LiesOverCarriageway(const c_RuMnPrProfil& section, const AcGePoint2dArray& outline) {
    return std::ranges::any_of(Type::Carriageways, [&](const CarriagewayTypes& types) {
        return LiesOver(PathOf(section.FindElementByName(types.surface.left)), outline);
    });
}

// As a trench up to the ground, which may lie over the road elsewhere. But a closed body that keeps to the
// ground, as an old footing, is in the way there.
bool LiesInCarriageway(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    const AcGePoint2dArray outline = PathOf(&element);
    const auto isIn = [&](const CarriagewayTypes& types) {
        const AcGePoint2dArray surface = PathOf(section.FindElementByName(types.surface.left));
        return std::ranges::all_of(outline, [&](const AcGePoint2d& corner) {
            const auto height = HeightOverTop(surface, corner);
            return height && *height < Obstacle;
        });
    };
    return outline.size() > 1 && !(IsClosed(outline) && StandsOnGround(section, element)) &&
           std::ranges::any_of(Type::Carriageways, isIn);
}

// Of what stands beside the carriageway.
PlacePut FindPlace(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    constexpr double AtEdge = 0.05;  // metres
    if (!element.IsPolyline()) return PlacePut::BesideBoth;
    const AcGePoint2dArray outline = PathOf(&element);
    if (IsSoilUnderRoad(section, element, outline)) return PlacePut::BesideBoth;
    const auto countFacesOn = [&](const auto& strips) {
        int faces = 0;
        for (const Side side : BothSides)
            faces += CountFacesOn(PathOf(section.FindElementByName(strips[side])), outline, AtEdge);
        return faces;
    };
    if (const int faces = countFacesOn(Type::Swale))
        return faces == 1 ? PlacePut::AcrossGuttersEdge : PlacePut::InGutter;
    const int faces = countFacesOn(Type::Sidewalk);
    return faces == 0   ? PlacePut::BesideBoth
           : faces == 1 ? PlacePut::AcrossSidewalksEdge
                        : PlacePut::OnSidewalk;
}

// Whether it stands farther on a sidewalk or in a gutter than where it was put. A lamp that was put on the
// sidewalk belongs there, but not in a gutter.
bool IsFartherIn(PlacePut now, PlacePut put) {
    return put > PlacePut::BesideCarriageway &&
           (now < std::min(put, PlacePut::BesideBoth) || now > std::max(put, PlacePut::BesideBoth));
}

// Whether the underside of the one is somewhere on or in the other. Rock that runs past under a wall isn't.
bool LiesOn(const AcGePoint2dArray& other, const AcGePoint2dArray& outline) {
    constexpr double Close = 0.05;  // metres
    if (other.size() < 2 || outline.size() < 2) return false;
    const auto reaches = [](const AcGePoint2dArray& path, double x) {
        const auto [left, right] = std::ranges::minmax(path, {}, &AcGePoint2d::x);
        return left.x - Close <= x && x <= right.x + Close;
    };
    const auto meetAt = [&](const AcGePoint2d& corner) {
        if (!reaches(other, corner.x) || !reaches(outline, corner.x)) return false;
        const double underside = BottomOfPath(outline, corner.x);
        return BottomOfPath(other, corner.x) - Close <= underside &&
               underside <= *TopOfPath(other, corner.x) + Close;
    };
    return std::ranges::any_of(outline, meetAt) || std::ranges::any_of(other, meetAt);
}

// As a stem does on its footing. `carries` tells whether that element is firm there.
bool StandsOnOther(const c_RuMnPrProfil& section, const c_RuMnPrElement& element, const auto& carries) {
    const AcGePoint2dArray outline = PathOf(&element);
    return std::ranges::any_of(section.GetElements().Items(), [&](const c_RuMnPrElement& other) {
        return other.GetElemTipId() != element.GetElemTipId() && other.IsPutBesideRoad() &&
               LiesOn(PathOf(&other), outline) && carries(other);
    });
}

bool HangsOver(const AcGePoint2dArray& strip, const AcGePoint2dArray& outline, const AcGePoint2d& foot) {
    constexpr double Unnoticed = 0.05;  // metres
    const auto isOver = [&](const AcGePoint2d& corner) {
        const auto height = HeightOverTop(strip, corner);
        return !height || *height > Unnoticed;
    };
    return HeightOverTop(strip, foot) && std::ranges::all_of(outline, isOver);
}

// The slope of a river's bank, for the corner with which its lining begins: that is only where this has a
// height. Null for any other corner.
const c_RuMnPrElement* FindLinedBank(const c_RuMnPrProfil& section, const c_RuMnPrElemPoint& corner) {
    const auto* const begun = dynamic_cast<const c_RuMnPrElemPointIf*>(&corner);
    if (!begun || begun->GetAlternatives().size() != 1) return nullptr;
    for (const auto& condition : begun->GetAlternatives().front().preConditions)
        if (const auto* const hasSlope =
                dynamic_cast<const c_RuMnPrElemPointIf_Condition_PointDistance*>(condition.get()))
            return section.FindElement(hasSlope->points.front().elementType);
    return nullptr;
}

bool LinesBank(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    return std::ranges::any_of(element.GetActivePointArray(),
                               [&](const auto& corner) { return FindLinedBank(section, *corner); });
}

// Whether a lining has no side on its slope, which ends sooner than it or has another inclination. One that
// has ended with its slope is nowhere else.
bool LeavesBank(const c_RuMnPrProfil& section, const c_RuMnPrElement& element,
                const AcGePoint2dArray& outline) {
    constexpr double Rounding = 0.001, Unnoticed = 0.02;  // metres
    for (const auto& corner : element.GetActivePointArray()) {
        const AcGePoint2dArray slope = PathOf(FindLinedBank(section, *corner));
        if (slope.empty()) continue;
        const AcGePoint2d& start = corner->GetPositionRef();
        const auto isElsewhere = [&](const AcGePoint2d& end) { return end.distanceTo(start) > Rounding; };
        const auto isAlong = [&](const AcGePoint2d& end) {
            return isElsewhere(end) && VerticesBetween(slope, start, end, Unnoticed);
        };
        return std::ranges::any_of(outline, isElsewhere) && std::ranges::none_of(outline, isAlong);
    }
    return false;
}

// That on whose top the element was begun, as a path; null for a lining, which ends with its slope.
const c_RuMnPrElement* FindBankUnder(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    const c_RuMnPrElemPoint* const held = element.GetPointAt(FindHeldCorner(element));
    const c_RuMnPrPointReference below = held ? FindPointBelow(*held) : c_RuMnPrPointReference();
    const c_RuMnPrElement* const bank = section.FindElement(below.elementType);
    const bool isOnTop = bank && IsBankSlope(*bank) && below == bank->GetLastPointReference();
    return isOnTop && !LinesBank(section, element) ? bank : nullptr;
}

// Over an old, deeper bed a bank has no slope, and in one that a flood has widened it ends right at its foot.
bool LiesInRiver(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    constexpr double LowestBank = 0.3;  // metres
    const AcGePoint2dArray slope = PathOf(FindBankUnder(section, element));
    return !slope.empty() && slope.back().y - slope.front().y < LowestBank;
}

SectionProblem FindMisplacement(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    if (!IsLine(element.GetKind()) || !element.IsPolyline()) return SectionProblem::None;
    const AcGePoint2dArray outline = PathOf(&element);
    if (outline.size() < 2) return SectionProblem::None;
    if (LiesInGround(section, element, outline) && LiesOverCarriageway(section, outline))
        return SectionProblem::SoilOverCarriageway;
    if (IsSoilUnderRoad(section, element, outline)) return SectionProblem::None;
    for (const CarriagewayTypes& types : Type::Carriageways)
        if (RisesFrom(PathOf(section.FindElementByName(types.surface.left)), outline))
            return SectionProblem::StandsInCarriageway;
    const AcGePoint2d foot = std::ranges::min(outline, {}, &AcGePoint2d::y);
    for (const auto& [berm, shoulder] : BermsAndShoulders)
        for (const std::string_view strip : {berm, shoulder})
            if (HangsOver(PathOf(section.FindElementByName(strip)), outline, foot) &&
                !StandsOnOther(section, element, [](const c_RuMnPrElement&) { return true; }))
                return SectionProblem::HangsOverShoulder;
    if (LiesInRiver(section, element)) return SectionProblem::LiesInRiver;
    return LeavesBank(section, element, outline) ? SectionProblem::LeavesSlope : SectionProblem::None;
}

// Whether all of it is in the air or in a fill, also what carries it, as piles do.
bool IsOverGround(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    constexpr double Unnoticed = 0.05;  // metres
    const AcGePoint2dArray outline = PathOf(&element),
                           ground = PathOf(section.FindElementByName(Type::Ground.left));
    if (outline.empty()) return false;
    const AcGePoint2d foot = std::ranges::min(outline, {}, &AcGePoint2d::y);
    const auto reachesGround = [&](const c_RuMnPrElement& other) {
        const AcGePoint2dArray below = PathOf(&other);
        return !below.empty() && std::ranges::min(below, {}, &AcGePoint2d::y).y < foot.y &&
               !IsOverGround(section, other);
    };
    return std::ranges::all_of(outline,
                               [&](const AcGePoint2d& corner) {
                                   return HeightOverTop(ground, corner).value_or(0) > Unnoticed;
                               }) &&
           !StandsOnOther(section, element, reachesGround);
}

SectionProblem FindLostFooting(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    const bool isWall = HoldsFill(element, section) || IsWallInFill(element, section);
    return element.IsPutInGround() && isWall && IsOverGround(section, element) ? SectionProblem::FootInFill
                                                                               : SectionProblem::None;
}

SectionProblem FindMissedSlopeOf(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    switch (FindMissedSlope(element, section)) {
        case MissedSlope::Cut:
            return SectionProblem::HoldsNoCut;
        case MissedSlope::Fill:
            return SectionProblem::HoldsNoFill;
        default:
            return SectionProblem::None;
    }
}

bool StandsInGutter(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    return IsFartherIn(FindPlace(section, element), element.GetPlacePut());
}

SectionProblem FindNewMisplacement(const c_RuMnPrProfil& section, const c_RuMnPrElement& element) {
    if (!element.IsPutBesideRoad()) return SectionProblem::None;
    const SectionProblem problem = FindMisplacement(section, element);
    return problem == SectionProblem::None && StandsInGutter(section, element)
               ? SectionProblem::StandsInGutter
               : problem;
}

bool IsMisplacedIn(const c_RuMnPrProfil& section, const c_RuMnPrElement& definition) {
    return FindMisplacement(section, *PlacedCopy(definition, section)) != SectionProblem::None;
}

}  // namespace

std::vector<MisplacedElement> FindMisplacedElements(const c_RuMnPrProfilDef& section) {
    std::vector<MisplacedElement> found;
    const c_RuMnPrProfil& profile = section.GetProfil();
    for (const c_RuMnPrElemTipId& id : TypesOfUser(section)) {
        const c_RuMnPrElement* const element = profile.FindElement(id);
        if (!element || !element->GetElemTip()) continue;
        for (const SectionProblem problem :
             {FindNewMisplacement(profile, *element), FindMissedSlopeOf(profile, *element),
              FindLostFooting(profile, *element)})
            if (problem != SectionProblem::None)
                found.push_back({problem, element->GetElemTip()->ShownName()});
    }
    return found;
}

void RememberWherePut(c_RuMnPrElement& element, const c_RuMnPrProfil& section,
                      const c_RuMnPrElement* before) {
    const bool wasBeside = before && before->IsPutBesideRoad();
    const bool isBeside =
        IsLine(element.GetKind()) &&
        (HasCarriageway(section) || LinesBank(section, element) || FindBankUnder(section, element)) &&
        !LiesInCarriageway(section, *PlacedCopy(element, section)) &&
        (!IsMisplacedIn(section, element) || (wasBeside && IsMisplacedIn(section, *before)));
    PlacePut place = isBeside ? FindPlace(section, *PlacedCopy(element, section)) : PlacePut::InRoad;
    if (isBeside && wasBeside && IsFartherIn(place, before->GetPlacePut()) &&
        StandsInGutter(section, *PlacedCopy(*before, section)))
        place = before->GetPlacePut();
    element.SetPlacePut(place);
    const bool isStillOver =
        before && before->IsPutInGround() && IsOverGround(section, *PlacedCopy(*before, section));
    element.SetPutInGround(isStillOver || !IsOverGround(section, *PlacedCopy(element, section)));
}
