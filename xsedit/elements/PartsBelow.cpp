#include "xsedit/elements/PartsBelow.h"

#include "road/sections/SectionProblems.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"
#include "xsedit/sections/SectionChanges.h"

#include <algorithm>
#include <array>
#include <ranges>

namespace {

bool IsLoose(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element);

// Whether the corner hangs on nothing but its own element, the axis, or another loose one.
bool IsLooseCorner(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                   const c_RuMnPrElemPoint& corner) {
    const DirectedPoint* const built = DirectedPoint::Cast(&corner);
    const bool isPut = AsPutFreely(&corner) || AsFoot(&corner) || !FindPointBelow(corner).IsEmpty();
    if (!built || !isPut) return false;
    const c_RuMnPrElemTipId& base = built->basePoint.elementType;
    if (base == element.GetElemTipId() || IsAxisPoint(profile, built->basePoint)) return true;
    const c_RuMnPrElement* const other = IsOfUser(profile, base) ? profile.FindElement(base) : nullptr;
    return other && IsLoose(profile, *other);
}

bool IsOnlyIn(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    return section && profile.FindTmplElement(type) && !FindGiverOf(profile, type) &&
           std::ranges::none_of(section->GetSeznam()->Items(), [&](const c_RuMnPrProfilDef& other) {
               return &other != section && other.GetProfil().FindTmplElement(type);
           });
}

// Whether the underside of the one lies on the top of the other, over half the width of one of them.
bool RestsOn(AcGePoint2dArray upper, const AcGePoint2dArray& lower) {
    constexpr double Gap = 0.02;  // metres, as a hand leaves it
    const auto [left, right] = std::ranges::minmax(upper, {}, &AcGePoint2d::x);
    const auto [from, to] = std::ranges::minmax(lower, {}, &AcGePoint2d::x);
    const double begin = std::max(left.x, from.x), width = std::min(right.x, to.x) - begin;
    if (width <= Gap || width < std::min(right.x - left.x, to.x - from.x) / 2) return false;
    for (AcGePoint2d& corner : upper) corner.y = -corner.y;
    return std::ranges::all_of(std::array{0.1, 0.5, 0.9}, [&](double part) {
        const double x = begin + width * part;
        return std::abs(*TopOfPath(upper, x) + *TopOfPath(lower, x)) <= Gap;
    });
}

// Whether all its corners were put at places, and hang on no line of the road or the river: it only keeps its
// distance from the axis and its height over the grade line.
bool IsLoose(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    return std::ranges::all_of(element.GetActivePointArray(),
                               [&](const auto& corner) { return IsLooseCorner(profile, element, *corner); });
}

// The loose parts on which the element rests, and those under these, from the top down.
std::vector<PartBelow> FindPartsBelow(const c_RuMnPrProfil& profile, const HungElement& element) {
    constexpr int MostCorners = 12;  // what has more is round, as a pipe
    if (!profile.GetProfilDef() || element.places.size() < 3) return {};
    std::vector<PartBelow> found{{element.element->GetElemTipId(), element.places, {}}};
    const auto isKnown = [&](const c_RuMnPrElemTipId& type) {
        return std::ranges::find(found, type, &PartBelow::type) != found.end();
    };
    for (std::size_t i = 0; i < found.size(); ++i)
        for (const c_RuMnPrElemTipId& type : TypesOfUser(*profile.GetProfilDef())) {
            const c_RuMnPrElement* const other = profile.FindElement(type);
            if (!other || isKnown(type) || !other->IsCalculated() || !IsLine(other->GetKind()) ||
                other->GetPointCount() > MostCorners || !IsOnlyIn(profile, type))
                continue;
            PartBelow part{type, {}, {}};
            other->GetPoints2d(part.corners);
            for (const auto& corner : other->GetActivePointArray()) part.ids.push_back(corner->GetId());
            if (RestsOn(found[i].corners, part.corners) && IsLoose(profile, *other))
                found.push_back(std::move(part));
        }
    found.erase(found.begin());
    return found;
}

}  // namespace

std::vector<PartBelow> HangWithoutPartsBelow(const c_RuMnPrProfil& profile, HungElement& hung) {
    std::vector<PartBelow> parts = FindPartsBelow(profile, hung);
    if (parts.empty()) return parts;
    const c_RuMnPrElemTipId type = hung.element->GetElemTipId();
    c_RuMnPrElemTipIdArray without{type};
    for (const PartBelow& part : parts) without.push_back(part.type);
    RecalculateWithout(profile, without);
    if (HungElement alone = HangAgain(profile, hung); !IsLoose(profile, *alone.element)) {
        hung = std::move(alone);
        return parts;
    }
    RecalculateWithout(profile, {type});
    return {};
}
