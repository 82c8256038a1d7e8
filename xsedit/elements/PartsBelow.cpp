/*
 * Finds the user's bodies on which an element rests, one under the other, and defines elements
 * anew so that they go with the road. FindPartsBelow collects them with their places, HungAnew
 * makes a new definition from such places, and IsInPlace tells whether a definition still leads
 * there. HangOnRoad instead replaces single corners that depend on other elements of the user's.
 * IsLoose is the common measure: it tells whether an element, with all on which it hangs, is tied
 * only to the axis. The places are read as calculated, so the profile has to be calculated before.
 */
#include "xsedit/elements/PartsBelow.h"

#include "road/sections/SectionProblems.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/points/ConditionalPoint.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"
#include "xsedit/elements/PointEditing.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/sections/SectionChanges.h"

#include <algorithm>
#include <array>
#include <ranges>

namespace {

using Ray = c_RuMnPrElemPointIntersect;

// The profile must belong to a section, as its definition is used here without a test.
bool IsDrawnByUser(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    return IsOfUser(profile, type) && TypesOfUser(*profile.GetProfilDef()).Contains(type);
}

bool IsOnlyIn(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    return profile.FindTmplElement(type) && !FindGiverOf(profile, type) &&
           std::ranges::none_of(section->GetSeznam()->Items(), [&](const c_RuMnPrProfilDef& other) {
               // Sections are told apart by address, so this one has to be an item of the list
               // itself.
               return &other != section && other.GetProfil().FindTmplElement(type);
           });
}

// Whether the underside of the one lies on the top of the other, over half the width of one of them.
bool RestsOn(AcGePoint2dArray upper, const AcGePoint2dArray& lower) {
    // Neither path may be empty. With the upper one from x = 0 to 4 and the lower from 1 to 9,
    // they share 3, more than half of the narrower one's 4, and are compared at x = 1.3, 2.5 and
    // 3.7. These lie inside both, so TopOfPath has a height to give.
    constexpr double Gap = 0.02;  // metres, as a hand leaves it
    const auto [left, right] = std::ranges::minmax(upper, {}, &AcGePoint2d::x);
    const auto [from, to] = std::ranges::minmax(lower, {}, &AcGePoint2d::x);
    const double begin = std::max(left.x, from.x), width = std::min(right.x, to.x) - begin;
    if (width <= Gap || width < std::min(right.x - left.x, to.x - from.x) / 2) return false;
    // Turned upside down, the underside becomes the top. An underside at 2.00 gives -2.00, and
    // with a lower top at 1.99 the sum is -0.01, which is within the gap.
    for (AcGePoint2d& corner : upper) corner.y = -corner.y;
    return std::ranges::all_of(std::array{0.1, 0.5, 0.9}, [&](double part) {
        const double x = begin + width * part;
        return std::abs(*TopOfPath(upper, x) + *TopOfPath(lower, x)) <= Gap;
    });
}

// Whether the element keeps its distance from the axis and its height over the grade line, and hangs on no
// line of the road or the river.
bool IsLoose(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    std::vector<const c_RuMnPrElement*> linked{&element};  // with the others on which it hangs
    const auto isLinked = [&](const c_RuMnPrElemTipId& line) {
        if (std::ranges::find(linked, line, &c_RuMnPrElement::GetElemTipId) != linked.end()) return true;
        const c_RuMnPrElement* const other =
            IsDrawnByUser(profile, line) ? profile.FindElement(line) : nullptr;
        if (other) linked.push_back(other);
        return other != nullptr;
    };
    // The list grows on the way: isLinked adds further elements of the user's, and their corners
    // are tested in turn. Hence the index, as push_back would spoil iterators. Each type is added
    // once, so elements that hang on each other don't keep this going.
    for (std::size_t i = 0; i < linked.size(); ++i)
        for (const auto& corner : linked[i]->GetActivePointArray()) {
            const DirectedPoint* const built = DirectedPoint::Cast(corner.get());
            const auto* const met = dynamic_cast<const Ray*>(built);
            // For a corner that isn't directed `built` is null, and this has to be false then, as
            // the next test reads its base.
            const bool isPut = met ? AsFoot(met) || (!IsSlopeToLine(*met) &&
                                                     std::ranges::all_of(met->elementTypes, isLinked))
                                   : AsPutFreely(built) || (built && !FindPointBelow(*built).IsEmpty());
            if (!isPut || !(IsAxisPoint(profile, built->basePoint) || isLinked(built->basePoint.elementType)))
                return false;
        }
    return true;
}

// Whether it hangs from the upper end of a slope, where that meets the ground.
bool HangsFromGround(const c_RuMnPrProfil& profile, const c_RuMnPrElement& placed) {
    return std::ranges::any_of(placed.GetActivePointArray(), [&](const auto& corner) {
        c_RuMnPrPointReference base;
        const c_RuMnPrElement* const slope = c_RuMnPrElemPoint::GetSourcePointReference(*corner, base)
                                                 ? profile.FindElement(base.elementType)
                                                 : nullptr;
        // A slope from a height of 100 to 103 counts. One from 103 to 100 has its last point at
        // the lower end, and doesn't.
        return slope && (IsSlope(*slope) || IsBankSlope(*slope)) && base == slope->GetLastPointReference() &&
               slope->GetLastPoint()->GetPositionRef().y > slope->GetFirstPoint()->GetPositionRef().y;
    });
}

// Whether only its places tell where the new element is: no slope or length was asked for, and it wasn't
// begun beside the road, as paving at a yard, which stays there.
bool IsPutAtPlaces(const c_RuMnPrElement& element) {
    const auto isPut = [](const auto& corner) {
        const auto* const met = dynamic_cast<const Ray*>(corner.get());
        return met ? !IsSlopeToLine(*met) && (met->reach != HitReach::Ray || met->elementTypes.size() == 1)
                   : AsPutFreely(corner.get()) || !FindPointBelow(*corner).IsEmpty();
    };
    const auto isOnPoint = [&](int i) { return IsPutOnPointOfOther(element, i); };
    const DirectedPoint* const first = DirectedPoint::Cast(element.GetFirstPoint());
    // The order matters: `first` is read only once every corner, the first included, has passed
    // isPut. An element that begins beside something and only later comes to a point of another
    // one is refused.
    return std::ranges::all_of(element.GetActivePointArray(), isPut) &&
           (first->basePoint.elementType == element.GetElemTipId() || isOnPoint(0) ||
            std::ranges::none_of(std::views::iota(1, element.GetPointCount()), isOnPoint));
}

// Where a corner hangs in the road in the end, whatever corners of the user's lie between.
struct Support {
    BasePoint base;
    const Ray* layer = nullptr;  // of the road, over or under which the corner keeps its height
    AcGePoint2d overLayer{};

    // One that goes along with the corner. Null where no single point can do so.
    std::unique_ptr<c_RuMnPrElemPoint> MakeCorner(const AcGePoint2d& place) const {
        if (!layer && AreWithin(place, base.position, SamePlace))
            return std::make_unique<c_RuMnPrElemPointVector>(base.reference);
        if (!layer) return base.StepTo(place);
        // The height over a layer is known only straight above or below the corner that was kept
        // there. Aside from it the layer may run differently, so there is no answer.
        if (std::abs(place.x - overLayer.x) > SamePlace) return nullptr;
        auto corner = std::make_unique<Ray>(*layer);
        corner->basePoint = base.reference;
        corner->SetDirection(place - base.position);
        // With `over` at 0.10 and the new corner 0.30 higher than the former one, it becomes 0.40.
        corner->over += place.y - overLayer.y;
        return corner;
    }
};

// None where steps alone don't lead there.
std::optional<Support> FindSupport(const c_RuMnPrProfil& profile, c_RuMnPrPointReference corner) {
    constexpr int MostSteps = 1000;  // should corners of a damaged file hang on each other
    Support support;
    // Each round goes from a corner of the user's to the one on which it's built, until one is
    // reached that he hasn't drawn. The first corner kept over a layer is remembered on the way. A
    // second isn't, and ends the search unless it's also a plain step.
    for (int i = 0; i < MostSteps; ++i) {
        const c_RuMnPrElemPoint* point = profile.FindPoint(corner);
        if (!point || !point->IsCalculated()) return std::nullopt;
        const AcGePoint2d place = point->GetPositionRef();
        if (!IsDrawnByUser(profile, corner.elementType)) {
            support.base = {corner, place};
            return support;
        }
        // A single alternative leaves no doubt how the corner is built, so it's looked through.
        // With several the conditional point stays as it is.
        if (const auto* const conditional = dynamic_cast<const c_RuMnPrElemPointIf*>(point);
            conditional && conditional->GetAlternatives().size() == 1)
            point = conditional->GetAlternatives().front().point.get();
        const DirectedPoint* const built = DirectedPoint::Cast(point);
        const auto* const met = dynamic_cast<const Ray*>(built);
        if (met && met->reach == HitReach::Layer && !support.layer) {
            support.layer = met;
            support.overLayer = place;
        } else if (!built || !(AsPutFreely(built) || !FindPointBelow(*built).IsEmpty())) {
            return std::nullopt;
        }
        corner = built->basePoint;
    }
    return std::nullopt;
}

}  // namespace

std::vector<DrawnPart> FindPartsBelow(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    constexpr int MostCorners = 12;  // what has more is round, as a pipe
    std::vector<DrawnPart> found;
    // The element itself is always the first entry, even if nothing lies below it.
    found.push_back({element.Clone(), PlacesOf(*PlacedCopy(element, profile))});
    if (!profile.GetProfilDef() || !EnclosesBody(found.front().places) || !IsPutAtPlaces(element))
        return found;
    for (int i = 1; i < element.GetPointCount(); ++i)
        if (AsPutFreely(element.GetPointAt(i))) found.front().free.push_back(found.front().places[i]);
    const auto isKnown = [&](const c_RuMnPrElemTipId& type) {
        return std::ranges::any_of(
            found, [&](const DrawnPart& part) { return part.element->GetElemTipId() == type; });
    };
    // What is found is searched beneath in its turn, so a whole stack is collected from the top
    // down. isKnown keeps a part from coming twice, and so the loop ends.
    for (std::size_t i = 0; i < found.size(); ++i)
        for (const c_RuMnPrElemTipId& type : TypesOfUser(*profile.GetProfilDef())) {
            const c_RuMnPrElement* const other = profile.FindElement(type);
            if (!other || isKnown(type) || !IsLine(other->GetKind()) ||
                other->GetPointCount() > MostCorners || !IsOnlyIn(profile, type))
                continue;
            AcGePoint2dArray places = PlacesOf(*other);
            if (!places.empty() && RestsOn(found[i].places, places) && IsLoose(profile, *other))
                found.push_back({profile.FindTmplElement(type)->Clone(), std::move(places)});
        }
    const auto axis = FindAxisPoint(profile);
    const auto isAcrossAxis = [&](const DrawnPart& part) {
        const auto [left, right] = std::ranges::minmax(part.places, {}, &AcGePoint2d::x);
        return axis && left.x < axis->position.x && axis->position.x < right.x;
    };
    // A slab under the walls on both sides stays between them.
    if (!isAcrossAxis(found.front()) && std::ranges::any_of(found, isAcrossAxis))
        found.erase(found.begin() + 1, found.end());
    return found;
}

HungElement HungAnew(const c_RuMnPrProfil& profile, const DrawnPart& part) {
    HungElement hung = HangPlaces(profile, part.element->GetElemTipId(), part.places, part.free);
    // The new corners take over the former ids in their order, so that a reference to a corner by
    // its id still fits. The commands can't be told from places and are copied.
    std::vector<std::int32_t> ids;
    for (const auto& corner : part.element->GetActivePointArray()) ids.push_back(corner->GetId());
    TakeOverIds(hung, ids);
    for (const c_RuMnPrElementCommand& command : part.element->GetCommands())
        hung.element->AddCommand(command);
    return hung;
}

bool DrawnPart::IsInPlace(const c_RuMnPrElement& hung, const c_RuMnPrProfil& profile) const {
    // The number of corners has to agree too.
    return std::ranges::equal(PlacesOf(*PlacedCopy(hung, profile)), places,
                              [](auto& now, auto& drawn) { return AreWithin(now, drawn, SamePlace); });
}

bool MayCarryParts(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile) {
    return !IsLoose(profile, element) && !HangsFromGround(profile, *PlacedCopy(element, profile));
}

bool HangOnRoad(c_RuMnPrElement& part, const c_RuMnPrProfil& profile) {
    // Placed once before the first change, so every corner is led to where it was drawn, though
    // the part changes meanwhile. After a false result some corners may be replaced already, so
    // the caller should give a copy that can be thrown away.
    const auto placed = PlacedCopy(part, profile);
    const auto isOther = [&](const c_RuMnPrElemTipId& line) {
        return line != part.GetElemTipId() && IsDrawnByUser(profile, line);
    };
    for (int i = 0; i < part.GetPointCount(); ++i) {
        const DirectedPoint* const built = DirectedPoint::Cast(part.GetPointAt(i));
        if (!built) return false;
        const auto* const met = dynamic_cast<const Ray*>(built);
        const bool endsOnOther = met && std::ranges::any_of(met->elementTypes, isOther);
        const AcGePoint2d& place = placed->GetPointAt(i)->GetPositionRef();
        std::unique_ptr<c_RuMnPrElemPoint> corner;
        if (isOther(built->basePoint.elementType)) {
            const auto support = FindSupport(profile, built->basePoint);
            // A ray that is built on another element but ends on a line of the road is refused: a
            // corner made from the support would lose that end.
            corner = support && (!met || endsOnOther) ? support->MakeCorner(place) : nullptr;
            if (!corner) return false;
        } else if (endsOnOther) {
            // Only the end hangs on another element here, so a step from the corner's own base
            // takes the place of the ray.
            const auto base = BaseOf(*placed->GetPointAt(i), *placed);
            if (!base) return false;
            corner = base->StepTo(place);
        }
        if (corner) part.ReplacePoint(part.GetPointReferenceAt(i), std::move(corner));
    }
    return !IsLoose(profile, part);
}
