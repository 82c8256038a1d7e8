#include "xsedit/points/SidesIntoSlopes.h"

#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsedit/points/TiedPoints.h"

#include <algorithm>
#include <numeric>
#include <span>

namespace {

using Ray = c_RuMnPrElemPointIntersect;

// On which the corner lies, as it is in this section. Null for one on no slope or bank.
const c_RuMnPrElement* FindSlopeUnder(const c_RuMnPrProfil& profile, const Ray* corner) {
    const c_RuMnPrElement* const line =
        corner && !corner->elementTypes.empty() ? profile.FindElement(corner->elementTypes.front()) : nullptr;
    return line && (IsSlope(*line) || IsBankSlope(*line)) ? line : nullptr;
}

// All corners as they follow each other, each once. Those of a body begin where it leaves the line on which
// it stands.
std::vector<int> FindWayFromFoot(const c_RuMnPrElement& element, bool isClosed) {
    std::vector<int> way(element.GetPointCount() - isClosed);
    std::iota(way.begin(), way.end(), 0);
    const auto isFoot = [&](int corner) { return AsFoot(element.GetPointAt(corner)) != nullptr; };
    for (std::size_t i = 0; isClosed && i < way.size() && !(isFoot(way[0]) && !isFoot(way[1])); ++i)
        std::ranges::rotate(way, way.begin() + 1);
    return way;
}

bool MeetsNearlyLevel(const c_RuMnPrElement& slope, const AcGePoint2d& inner, const AcGePoint2d& end) {
    constexpr double Steepest = 0.2, Along = 0.1;
    const AcGeVector2d side = end - inner;
    return std::abs(side.y) <= Steepest * std::abs(side.x) && !RunsAlong(slope, side, end, Along) &&
           FirstMeetsAt(slope, inner, end);
}

// A slope that is lower than the side ends on the ground before it, and so does the side. In a low fill it
// would meet neither, and leads up to the slope's end. At a bank it always meets one; of several places a
// river's section would take the last.
std::unique_ptr<c_RuMnPrElemPoint> MakeEnd(const c_RuMnPrProfil& profile, const c_RuMnPrElement& slope,
                                           const BasePoint& inner, const AcGePoint2d& end) {
    const c_RuMnPrElemTipId& line = slope.GetElemTipId();
    c_RuMnPrElemTipIdArray lines{line};
    if (const c_RuMnPrElement* const ground = FindGround(profile)) lines.push_back(ground->GetElemTipId());
    const AcGeVector2d side = end - inner.position;
    auto met = std::make_unique<Ray>(inner.reference, side.x, side.y, std::move(lines));
    if (IsBankSlope(slope)) return met;
    c_RuMnPrElemPointIf_AlternativeArray places;
    places.emplace_back(std::move(met));
    places.emplace_back(StandOnTop({line}, end, inner));
    return std::make_unique<c_RuMnPrElemPointIf>(std::move(places));
}

// Whether the corner is such an end, where a section has its slope.
bool IsEnd(const c_RuMnPrProfil& profile, const Ray& corner) {
    return FindSlopeUnder(profile, &corner) &&
           (corner.elementTypes.size() > 1 ? corner.reach == HitReach::Ray : AsFoot(&corner) != nullptr);
}

void LeadTo(c_RuMnPrElemPoint& end, const AcGeVector2d& way) {
    if (auto* const met = dynamic_cast<Ray*>(&end)) met->SetDirection(way);
    auto* const conditional = dynamic_cast<c_RuMnPrElemPointIf*>(&end);
    for (int i = 0; conditional && i < std::ssize(conditional->GetAlternatives()); ++i) {
        auto place = conditional->CopyAlternativePoint(i);
        LeadTo(*place, way);
        conditional->ReplaceAlternativePoint(i, std::move(place));
    }
}

// The corners of an element that begins on a slope, and may end there too.
struct CornersAtSlope {
    const c_RuMnPrElement* slope = nullptr;  // null for any other element
    std::vector<int> inner;                  // as they follow each other
    struct Side {
        int inner, end;
    };
    std::vector<Side> sides;  // that lead to the slope
};

CornersAtSlope FindCornersAtSlope(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const bool isClosed = FindCornerBefore(element, 0) >= 0;
    std::vector<int> way = FindWayFromFoot(element, isClosed);
    const auto findSlope = [&](int corner) {
        return FindSlopeUnder(profile, AsFoot(element.GetPointAt(corner)));
    };
    const c_RuMnPrElement* const slope = way.size() > 1 ? findSlope(way.front()) : nullptr;
    const bool endsThere = slope && findSlope(way.back()) == slope;
    if (!slope || endsThere < isClosed || (endsThere && way.size() < 3)) return {};
    std::vector<CornersAtSlope::Side> sides{{way[1], way.front()}};
    if (endsThere) sides.push_back({way[way.size() - 2], way.back()});
    return {slope, {way.begin() + 1, way.end() - endsThere}, std::move(sides)};
}

}  // namespace

void LetLevelSidesEndAtSlope(c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    const auto [slope, inner, sides] = FindCornersAtSlope(element, profile);
    if (!slope) return;
    const c_RuMnPrPointReference base = AsFoot(element.GetPointAt(sides.front().end))->basePoint;
    const c_RuMnPrElemPoint* const held = profile.FindPoint(base);
    const auto placed = PlacedCopy(element, profile);
    if (!held || !held->IsCalculated() || !placed->IsCalculated()) return;

    AcGePoint2dArray surface;
    slope->GetPoints2d(surface);
    const auto placeOf = [&](int corner) { return placed->GetPointAt(corner)->GetPositionRef(); };
    const auto isFreeInGround = [&](int corner) {
        const AcGePoint2d place = placeOf(corner);
        return AsPutFreely(element.GetPointAt(corner)) && place.y < *TopOfPath(surface, place.x);
    };
    const auto isNearlyLevel = [&](const CornersAtSlope::Side& side) {
        return MeetsNearlyLevel(*slope, placeOf(side.inner), placeOf(side.end));
    };
    // A short body, as a headwall, is rather a part of the slope: kept in its place, it would stand out of a
    // flatter one.
    const auto isLong = [&](const CornersAtSlope::Side& side) {
        constexpr double Shortest = 2;  // metres
        return std::abs(placeOf(side.end).x - placeOf(side.inner).x) >= Shortest;
    };
    if (!std::ranges::all_of(inner, isFreeInGround) || !std::ranges::all_of(sides, isNearlyLevel) ||
        std::ranges::none_of(sides, isLong))
        return;

    BasePoint last{base, held->GetPositionRef()};
    for (const int corner : inner) {
        const c_RuMnPrPointReference reference = element.GetPointReferenceAt(corner);
        element.ReplacePoint(reference, last.StepTo(placeOf(corner)));
        last = {reference, placeOf(corner)};
    }
    for (const auto& [from, end] : sides)
        element.ReplacePoint(
            element.GetPointReferenceAt(end),
            MakeEnd(profile, *slope, {element.GetPointReferenceAt(from), placeOf(from)}, placeOf(end)));
}

int FindCarrierOfEnd(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile, int end) {
    const c_RuMnPrElemPoint* corner = element.GetPointAt(end);
    if (const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(corner))
        corner = conditional->GetValidAlternativePoint();
    const Ray* const met = dynamic_cast<const Ray*>(corner);
    const int inner = met && IsEnd(profile, *met) ? IndexOf(element, met->basePoint) : -1;
    const int carrier = inner < 0 ? -1 : FindCarrier(element, inner);
    const c_RuMnPrElemPointVector* const step =
        carrier < 0 ? nullptr : AsPutFreely(element.GetPointAt(carrier));
    return step && !IsAxisPoint(profile, step->basePoint) ? carrier : -1;
}

bool LetEndsStay(c_RuMnPrElement& element, const c_RuMnPrProfil& profile, int carrier,
                 const AcGeVector2d& moved) {
    bool hasEnds = false;
    for (int end = 0; end < element.GetPointCount(); ++end) {
        if (FindCarrierOfEnd(element, profile, end) != carrier) continue;
        hasEnds = true;
        c_RuMnPrElemPoint& corner = *element.GetPointAt(end);
        c_RuMnPrPointReference inner;
        c_RuMnPrElemPoint::GetSourcePointReference(corner, inner);
        const AcGePoint2d from = element.FindPointById(inner.pointId)->GetPositionRef();
        const AcGeVector2d way = corner.GetPositionRef() - from;
        if (std::abs(way.normal().cross(moved)) > PointTolerance) LeadTo(corner, way - moved);
    }
    return hasEnds;
}
