#include "xsedit/points/HangingOrder.h"

#include "xsection/calc/SectionTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/profile/RoadLines.h"
#include "xsection/profile/StandingElements.h"
#include "xsedit/points/BodySizes.h"
#include "xsedit/points/SlopeCovers.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/sections/SectionChanges.h"

#include <algorithm>
#include <limits>
#include <map>
#include <numeric>
#include <ranges>

namespace {

// Whether the outline leads round from one place on a slope to another, along with that, and only the side on
// the slope itself is missing.
bool IsOpenLining(const c_RuMnPrProfil& profile, const AcGePoint2dArray& outline) {
    constexpr double SameFall = 0.01;
    if (outline.size() < 4 || !FindLinedSlope(profile, outline.back(), outline.front())) return false;
    const AcGeVector2d open = outline.front() - outline.back();
    const auto leadsAlong = [&](const AcGePoint2d& from, const AcGePoint2d& to) {
        const AcGeVector2d side = to - from;
        return side.length() > open.length() / 2 && std::abs(side.normal().cross(open.normal())) < SameFall;
    };
    return std::ranges::adjacent_find(outline, leadsAlong) != outline.end();
}

bool IsClosed(std::span<const AcGePoint2d> outline) {
    return AreWithin(outline.front(), outline.back(), SamePlace);
}

// The corners of a body, each once, as they follow each other round it.
class Ring {
public:
    explicit Ring(std::span<const AcGePoint2d> corners) : m_corners(corners) {
        for (int i = 0; i < Count(); ++i) m_turn += (At(i) - At(0)).cross(At(i + 1) - At(0));
    }

    // From that corner along the upper line or, where it doesn't lie on that, up the steeper side.
    std::vector<int> From(int start) const {
        const auto rank = [&](int way) {
            const AcGePoint2d &from = At(start), &to = At(start + way);
            const bool isUpper = std::abs(to.x - from.x) > SamePlace && (to.x - from.x) * way * m_turn < 0;
            return std::tuple(isUpper, InMillimetres((to - from).normal().y), InMillimetres(to.x));
        };
        const int way = rank(1) > rank(-1) ? 1 : -1;
        std::vector<int> order;
        for (int i = 0; i < Count(); ++i) order.push_back(IndexOf(start + way * i));
        return order;
    }

    static long InMillimetres(double length) { return std::lround(length / SamePlace); }

private:
    int Count() const { return static_cast<int>(m_corners.size()); }
    int IndexOf(int i) const { return (i + Count()) % Count(); }
    const AcGePoint2d& At(int i) const { return m_corners[IndexOf(i)]; }

    std::span<const AcGePoint2d> m_corners;
    double m_turn = 0;  // positive for one that was drawn counter-clockwise
};

// Whether a corner there stands on a line that the section has of itself, as on a lane or a slope, and not in
// the road under one of its layers.
bool StandsOnLine(const c_RuMnPrProfil& profile, const AcGePoint2d& place) {
    const auto corner = MakeCornerOnLine(profile, place, nullptr);
    const c_RuMnPrElemPointIntersect* const foot = AsFoot(corner.get());
    const c_RuMnPrElemTip* const line =
        foot ? profile.GetElemTipMap()->FindById(foot->elementTypes.front()) : nullptr;
    return line && !IsOfUser(profile, line->id) && !IsUndersideOfLayer(line->name);
}

// Whether it was begun on the ground, or on what else the user has drawn: then it stays there.
bool IsBegunElsewhere(const c_RuMnPrProfil& profile, const AcGePoint2d& first) {
    c_RuMnPrElement* met = nullptr;
    return profile.FindOtherElementAtPoint(first, nullptr, met) && !StandsOnLine(profile, first);
}

// On which a body hangs: one on a point of the section. Without such, the lining of a slope hangs on that,
// and what else has a single corner on a line on this.
std::optional<int> FindCornerToHangOn(const c_RuMnPrProfil& profile, std::span<const AcGePoint2d> corners,
                                      std::span<const AcGePoint2d> free) {
    std::vector<int> found;
    const int count = static_cast<int>(corners.size());
    const auto take = [&](auto holds) {
        for (int i = 0; i < count; ++i)
            if (std::ranges::count(free, corners[i]) == 0 && holds(profile, corners[i])) found.push_back(i);
    };
    take(IsTiedTo);
    for (int i = 0; found.empty() && i < count; ++i)
        if (const int next = (i + 1) % count; FindLinedSlope(profile, corners[i], corners[next]))
            found = {i, next};
    if (found.empty() && !IsBegunElsewhere(profile, corners.front())) {
        take(StandsOnLine);
        if (found.size() > 1) return std::nullopt;  // each carries what is next to it
    }
    if (found.empty()) return std::nullopt;
    const auto axis = FindAxisPoint(profile);
    const double middle = axis ? axis->position.x : 0;
    return std::ranges::min(found, {}, [&](int i) {
        const AcGePoint2d& corner = corners[i];
        return std::tuple(Ring::InMillimetres(std::abs(corner.x - middle)), -Ring::InMillimetres(corner.y),
                          Ring::InMillimetres(corner.x));
    });
}

// That at whose end a berm begins, and which it meets with its top from the corner after that. On its other
// side, the berm comes down to the ground. Null for any other body, as a blanket under the slope, and in any
// other order.
const c_RuMnPrElement* FindSlopeOverBerm(const c_RuMnPrProfil& profile,
                                         std::span<const AcGePoint2d> corners) {
    const c_RuMnPrElement* const slope = FindSlopeUpTo(profile, corners[0], corners[1]);
    const c_RuMnPrElement* const ground = FindGround(profile);
    const auto isOnGround = [&](const AcGePoint2d& corner) { return ground && ground->IsPointOn(corner); };
    const AcGeVector2d up = corners[1] - corners[0];
    const bool isOverSlope = up.cross(corners[2] - corners[0]) * up.x > 0;
    return slope && isOverSlope && FirstMeetsAt(*slope, corners[2], corners[1]) && !isOnGround(corners[2]) &&
                   std::ranges::any_of(corners.subspan(3), isOnGround)
               ? slope
               : nullptr;
}

// Lets the top stay as high over the slope's end, and reach up to the slope wherever that is.
void LetTopMeetSlope(const c_RuMnPrElement& slope, c_RuMnPrElement& element,
                     std::span<const AcGePoint2d> corners) {
    const c_RuMnPrPointReference outer = element.GetPointReferenceAt(2);
    const AcGeVector2d way = corners[1] - corners[2];
    element.ReplacePoint(outer, BasePoint{element.GetPointReferenceAt(0), corners[0]}.StepTo(corners[2]));
    element.ReplacePoint(element.GetPointReferenceAt(1), std::make_unique<c_RuMnPrElemPointIntersect>(
                                                             outer, way.x, way.y, slope.GetElemTipId()));
}

// The indices of the places in the order in which they are hung. Empty for the order in which they come.
std::vector<int> FindOrder(const c_RuMnPrProfil& profile, const AcGePoint2dArray& places,
                           std::span<const AcGePoint2d> free) {
    if (places.size() < 3 || !(EnclosesBody(places) || IsOpenLining(profile, places))) return {};
    const auto corners = std::span(places).first(places.size() - IsClosed(places));
    if (corners.size() < 3) return {};
    const auto start = FindCornerToHangOn(profile, corners, free);
    if (!start) return {};
    std::vector<int> order = Ring(corners).From(*start);
    std::vector<int> turned = order;
    std::reverse(turned.begin() + 1, turned.end());
    const auto inOrder = [&](const std::vector<int>& way) {
        AcGePoint2dArray ring;
        for (const int i : way) ring.push_back(corners[i]);
        return ring;
    };
    for (const std::vector<int>& way : {order, turned})
        if (FindSlopeUnderRiprap(profile, inOrder(way))) return way;
    if (FindSlopeOverBerm(profile, inOrder(order))) return order;
    // What else has a corner amid the slope meets that with its last one. A step from the slope's end would
    // lead it out over the road where the slope is shorter.
    if (FindSlopeUpTo(profile, corners[order[0]], corners[order[1]])) order = turned;
    return std::ranges::is_sorted(order) ? std::vector<int>() : order;
}

// In the order in which the corners were drawn.
c_RuMnPrPointReference CornerAt(const HungElement& hung, int index) {
    return hung.drawn.empty() ? hung.element->GetPointReferenceAt(index)
                              : hung.element->GetPointReference(hung.drawn[index]);
}

// Which corner of the former body stands for each of the new one: they follow each other alike, and the
// bodies have nearly the same shape, wherever they lie.
std::vector<int> MatchRings(const AcGePoint2dArray& now, const AcGePoint2dArray& before) {
    const int count = static_cast<int>(now.size()) - 1;
    const auto centred = [&](AcGePoint2dArray ring) {
        AcGeVector2d middle;
        for (int i = 0; i < count; ++i) middle = middle + (ring[i] - AcGePoint2d()) * (1.0 / count);
        for (AcGePoint2d& corner : ring) corner = corner - middle;
        return ring;
    };
    const AcGePoint2dArray to = centred(now), from = centred(before);
    std::vector<int> best;
    double least = std::numeric_limits<double>::max();
    for (const int way : {1, -1})
        for (int start = 0; start < count; ++start) {
            std::vector<int> match;
            double apart = SamePlace;  // of several that are alike, the first one holds
            for (int i = 0; i < count; ++i) {
                match.push_back((start + way * i + count) % count);
                apart += to[i].distanceTo(from[match.back()]);
            }
            if (apart >= least) continue;
            least = apart - SamePlace;
            best = match;
        }
    return best;
}

HungElement HangInOrder(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type,
                        const AcGePoint2dArray& places, const AcGePoint2dArray& free,
                        const std::vector<int>& order) {
    HungElement hung{std::make_unique<c_RuMnPrElement>(type), {}, places, free};
    AcGePoint2dArray corners;
    for (const int i : order) corners.push_back(places[i]);
    if (IsClosed(places)) corners.push_back(corners.front());
    std::erase(hung.free, corners.front());
    const AcGePoint2d& last = places[order.back()];
    if (FindSlopeUpTo(profile, corners.front(), last)) std::erase(hung.free, last);
    AddTiedPoints(profile, *hung.element, corners, hung.free);
    const auto ring = std::span(corners).first(order.size());
    if (const c_RuMnPrElement* const lined = FindSlopeUnderRiprap(profile, ring))
        HoldRiprap(*lined, *hung.element, ring);
    else if (const c_RuMnPrElement* const slope = FindSlopeOverBerm(profile, ring))
        LetTopMeetSlope(*slope, *hung.element, ring);
    hung.drawn.resize(corners.size(), hung.element->GetLastPoint()->GetId());
    for (std::size_t i = 0; i < order.size(); ++i)
        hung.drawn[order[i]] = hung.element->GetPointAt(static_cast<int>(i))->GetId();
    std::vector<std::int32_t> ids(corners.size());
    std::iota(ids.begin(), ids.end(), 1);
    TakeOverIds(hung, ids);
    return hung;
}

// Where two lines meet, the user may have picked the point of one of them.
void StayOnPickedPoints(const c_RuMnPrProfil& profile, const HungElement& hung, const HungElement& former) {
    const auto findBelow = [&](const HungElement& one, int index) {
        const c_RuMnPrPointReference corner = CornerAt(one, index),
                                     below = FindPointBelow(*one.element->FindPointById(corner.pointId));
        return below.elementType == corner.elementType ? c_RuMnPrPointReference() : below;
    };
    for (int i = 0; i < hung.element->GetPointCount(); ++i) {
        const c_RuMnPrPointReference picked = findBelow(former, i), below = findBelow(hung, i);
        if (!picked.IsEmpty() && !below.IsEmpty() && picked != below && profile.FindPoint(picked))
            hung.element->ReplacePoint(CornerAt(hung, i), std::make_unique<c_RuMnPrElemPointVector>(picked));
    }
}

// Builds each free corner on the one that was drawn beside it, as far as both go with the same corner. So the
// body stands as before everywhere, and has the sides that the user has drawn when he gives one another
// length.
void BuildOnNeighbours(c_RuMnPrElement& element, const AcGePoint2dArray& places) {
    std::vector<int> carriers;
    for (int i = 0; i < element.GetPointCount(); ++i) carriers.push_back(FindCarrier(element, i));
    const bool isClosed = FindCornerBefore(element, 0) >= 0;
    for (int i = 0; i < element.GetPointCount(); ++i) {
        if (carriers[i] == i) continue;
        const int beside = isClosed || carriers[i] < i ? FindCornerBefore(element, i) : i + 1,
                  from = carriers[beside] == carriers[i] ? beside : carriers[i];
        const BasePoint base{element.GetPointReferenceAt(from), places[from]};
        element.ReplacePoint(element.GetPointReferenceAt(i), base.StepTo(places[i]));
    }
}

// Whether a click gives the corner, and not a slope or a length, nor a point of an element where a click
// finds none.
bool IsPutAtPlace(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                  const c_RuMnPrElemPoint& corner) {
    if (const auto* const met = dynamic_cast<const c_RuMnPrElemPointIntersect*>(&corner))
        return met->search == HitSearch::FirstListed &&
               (met->reach != HitReach::Ray || met->elementTypes.size() == 1);
    const c_RuMnPrPointReference below = FindPointBelow(corner);
    if (below.IsEmpty()) return AsPutFreely(&corner);
    if (below.elementType == element.GetElemTipId()) return true;
    c_RuMnPrPointReference there;
    return FindPointToBuildOn(profile, corner.GetPositionRef(), there);
}

// How wide it is beside the carriageways.
double WidthBesideRoad(const c_RuMnPrProfil& profile, double left, double right) {
    double width = right - left;
    for (const CarriagewayTypes& types : Type::Carriageways)
        if (const c_RuMnPrElement* const surface = profile.FindElementByName(types.surface.left);
            surface && surface->IsCalculated())
            width -= std::max(0.0, std::min(right, surface->GetRightmostPoint()->GetPositionRef().x) -
                                       std::max(left, surface->GetLeftmostPoint()->GetPositionRef().x));
    return width;
}

// As paving up to a yard or a bank of earth: flatter than a wall, and wider than what runs beside the road,
// or begun on the ground. The lining of a slope belongs to that.
bool LeadsAside(const c_RuMnPrProfil& profile, const AcGePoint2dArray& outline) {
    const auto [left, right] = std::ranges::minmax(outline, {}, &AcGePoint2d::x);
    const auto [low, high] = std::ranges::minmax(outline, {}, &AcGePoint2d::y);
    const bool isFlat = right.x - left.x > (high.y - low.y) * 4 / 3;
    const auto isLining = [&](const AcGePoint2d& from, const AcGePoint2d& to) {
        return FindLinedSlope(profile, from, to) != nullptr;
    };
    const c_RuMnPrElement* const ground = FindGround(profile);
    const bool isOnGround = ground && ground->IsPointOn(outline.front());
    return isFlat && WidthBesideRoad(profile, left.x, right.x) > (isOnGround ? WidestGutter : WidestPath) &&
           std::ranges::adjacent_find(outline, isLining) == outline.end();
}

}  // namespace

HungElement HangPlaces(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type,
                       const AcGePoint2dArray& places, const AcGePoint2dArray& free) {
    AcGePoint2dArray meant;
    for (const AcGePoint2d& place : places)
        meant.push_back(std::ranges::count(free, place) > 0 ? place : PlaceMeant(profile, place));
    if (const std::vector<int> order = FindOrder(profile, meant, free); !order.empty())
        return HangInOrder(profile, type, meant, free, order);
    HungElement hung{std::make_unique<c_RuMnPrElement>(type), {}, places, free};
    AddTiedPoints(profile, *hung.element, places, free);
    return hung;
}

HungElement HangClicked(const c_RuMnPrProfil& profile, std::unique_ptr<c_RuMnPrElement> clicked) {
    HungElement asClicked{std::move(clicked), {}};
    const c_RuMnPrElement& element = *asClicked.element;
    AcGePoint2dArray places, free;
    for (const auto& corner : element.GetActivePointArray()) {
        if (!corner->IsCalculated() || !IsPutAtPlace(profile, element, *corner)) return asClicked;
        places.push_back(corner->GetPositionRef());
        if (places.size() > 1 && AsPutFreely(corner.get())) free.push_back(places.back());
    }
    if (!IsTiedTo(profile, places.front()) && LeadsAside(profile, places)) return asClicked;
    // A click along a line from a corner there leaves the next one free.
    if (std::ranges::none_of(places, [&](const AcGePoint2d& place) { return IsTiedTo(profile, place); }))
        std::erase_if(free, [&](const AcGePoint2d& place) { return StandsOnLine(profile, place); });
    asClicked.places = places;
    asClicked.free = free;
    const std::vector<int> order = FindOrder(profile, places, free);
    if (order.empty()) return asClicked;
    HungElement hung = HangInOrder(profile, element.GetElemTipId(), places, free, order);
    StayOnPickedPoints(profile, hung, asClicked);
    return hung;
}

void TakeOverIds(HungElement& hung, std::span<const std::int32_t> ids) {
    c_RuMnPrElement& element = *hung.element;
    std::map<std::int32_t, std::int32_t> taken;
    for (int i = 0; i < element.GetPointCount(); ++i) taken[CornerAt(hung, i).pointId] = ids[i];
    for (int i = 0; i < element.GetPointCount(); ++i) {
        c_RuMnPrElemPoint& corner = *element.GetPointAt(i);
        corner.SetId(taken[corner.GetId()]);
        if (auto* const built = dynamic_cast<DirectedPoint*>(&corner);
            built && built->basePoint.elementType == element.GetElemTipId())
            built->basePoint.pointId = taken[built->basePoint.pointId];
    }
    for (std::int32_t& id : hung.drawn) id = taken[id];
}

void TakePlaceOf(const c_RuMnPrElement& former, HungElement& hung) {
    AcGePoint2dArray before;
    for (const auto& corner : former.GetActivePointArray()) before.push_back(corner->GetPositionRef());
    if (before.size() < 4 || before.size() != hung.places.size() || !IsClosed(before) ||
        !IsClosed(hung.places))
        return;
    std::vector<std::int32_t> ids;
    for (const int i : MatchRings(hung.places, before)) ids.push_back(former.GetPointAt(i)->GetId());
    ids.push_back(former.GetLastPoint()->GetId());
    TakeOverIds(hung, ids);
}

void PutInDrawnOrder(const HungElement& hung) {
    if (hung.drawn.empty()) return;
    c_RuMnPrElement& element = *hung.element;
    std::vector<std::unique_ptr<c_RuMnPrElemPoint>> corners;
    for (const std::int32_t id : hung.drawn) corners.push_back(element.FindPointById(id)->Clone());
    for (std::size_t i = 0; i < corners.size(); ++i)
        element.ReplacePoint(element.GetPointReferenceAt(static_cast<int>(i)), std::move(corners[i]));
    for (std::size_t i = 0; i < corners.size(); ++i)
        element.GetPointAt(static_cast<int>(i))->SetId(hung.drawn[i]);
    // A last corner on the first one goes wherever that goes.
    if (FindPointBelow(*element.GetLastPoint()).elementType == element.GetElemTipId())
        element.ReplacePoint(element.GetLastPointReference(),
                             std::make_unique<c_RuMnPrElemPointVector>(element.GetFirstPointReference()));
    BuildOnNeighbours(element, hung.places);
}
