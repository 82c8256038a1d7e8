/*
 * Keeps the user's areas in step with the lines on which their corners are built. LetAreasFollow
 * compares a line before and after a change through ChangedLine, which drops corners that are gone
 * and puts in new ones between neighbours. RemoveReplacedAreas and RemoveFormerAreas clear away
 * areas whose place copied ones take: the first compares the copies with the section's former
 * lines, the second expects the copies to be in the section already. The rest finds areas, and
 * gives a new one its type and the bends that the user didn't pick.
 */
#include "xsedit/elements/AreasOnLines.h"

#include "host/geometry/Point2d.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/calc/building/PointIds.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/Quantities.h"
#include "xsection/elements/SameDefinition.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/points/SectionPaths.h"
#include "xsection/profile/FreeCorners.h"
#include "xsection/profile/RoadLines.h"
#include "xsedit/polylines/PolylinePoints.h"
#include "xsedit/sections/SectionChanges.h"

#include <algorithm>

namespace {

using PointIds = std::vector<std::int32_t>;

constexpr double SmallestArea = 1e-6;  // m2

bool Contains(const auto& list, const auto& one) {
    return std::ranges::find(list, one) != list.end();
}

// The section itself comes first, then those it refers to that have no definition of their own. Of
// each type the first one found is taken, so the section's own area hides a given one. Types
// deleted here are left out even if another section has them. The pointers lead into the templates
// of these sections, so they are good only as long as the areas stay there.
Areas FindAreas(const c_RuMnPrProfil& profile) {
    c_RuMnObjectsRefList others;
    profile.CollectReferencedProfiles(others);
    std::vector<const c_RuMnPrProfil*> profiles{&profile};
    for (const c_RuMnObjectRef& other : others)
        if (const auto* const one = other.GetObjectPtr<c_RuMnPrProfil>(); one && !one->GetProfilDef())
            profiles.push_back(one);

    Areas areas;
    for (const c_RuMnPrProfil* const one : profiles)
        for (int i = 0; i < one->GetTmplCount(); ++i)
            for (const c_RuMnPrElement& element : one->GetTmpl(i)->GetElements().Items())
                if (IsDrawnArea(element) && !profile.GetDeletedTypes().Contains(element.GetElemTipId()) &&
                    std::ranges::count(areas, element.GetElemTipId(), &c_RuMnPrElement::GetElemTipId) == 0)
                    areas.push_back(&element);
    return areas;
}

struct NameOnLine {
    explicit NameOnLine(const c_RuMnPrElement& area)
        : name(CountedName(*area.GetElemTip())), line(FindLineOf(PointsOf(area))) {}
    bool operator==(const NameOnLine&) const = default;

    std::string name;
    c_RuMnPrElemTipId line;
};

void RemoveArea(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const auto changed = ChangeSection(profile);
    // The section may have the area itself, be given it by another, or both. The giver is looked
    // up after the section's own has been removed, so the two cases are dealt with in turn.
    if (changed->FindTmplElement(type)) changed->RemoveElement(type);
    if (FindGiverOf(profile, type)) changed->RemoveElement(type);
}

// From whichever of them it was begun.
bool HaveSameCorners(const c_RuMnPrElement& one, const c_RuMnPrElement& other) {
    return std::ranges::is_permutation(
        one.GetActivePointArray(), other.GetActivePointArray(),
        [](const auto& corner, const auto& there) { return HaveSameDefinition(*corner, *there); });
}

bool HaveSameName(const c_RuMnPrElement& one, const c_RuMnPrElement& other) {
    return CountedName(*one.GetElemTip()) == CountedName(*other.GetElemTip());
}

// Each has most of the other's. Neighbours may overlap by a little where the user drew them so.
bool HaveSamePlace(const c_RuMnPrElement& one, const c_RuMnPrElement& other) {
    // The casts need two areas, which the caller has to check. Half of the larger one is the
    // measure: of 10 and 8 m2 with 6 in common, 6 is more than 5, so the place is the same; a
    // small one of 4 wholly within the 10 isn't, as 4 is less than 5.
    const auto &area = static_cast<const c_RuMnPrPovrsina&>(one),
               &second = static_cast<const c_RuMnPrPovrsina&>(other);
    const double larger = std::max(area.CalcCommonArea(area), second.CalcCommonArea(second));
    return area.CalcCommonArea(second) > larger / 2;
}

// Whether the section has the line with other corners only, so that nothing there can follow it.
bool HasOnlyNewCorners(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line) {
    // A line that the section didn't have gives false. A single id in common is enough for the
    // areas to follow the line.
    const c_RuMnPrElement* const former = profile.FindTmplElement(line.GetElemTipId());
    return former && std::ranges::none_of(former->GetActivePointArray(), [&](const auto& corner) {
               return line.FindPointById(corner->GetId());
           });
}

// Where another line begins at a corner of this one, as a slope does at the end of a river's bed, an area may
// have been built on either.
c_RuMnPrPointReference CornerOn(const c_RuMnPrElemTipId& line, const c_RuMnPrProfil& profile,
                                const c_RuMnPrPointReference& corner) {
    // A vector point without a distance lies right on its base, so the corner is named by that
    // base if the base is on the line. Otherwise, as when the point isn't found, the corner is
    // returned unchanged.
    const auto* const there = dynamic_cast<const c_RuMnPrElemPointVector*>(profile.FindPoint(corner));
    const bool isOnLine = there && there->distanceMode == c_RuMnPrElemPointVector::DistanceMode::None &&
                          there->basePoint.elementType == line;
    return isOnLine ? there->basePoint : corner;
}

// An area closed along the ground or the humus has no side of its own from its last corner to its
// first.
bool IsRing(const c_RuMnPrPovrsina& area) {
    return area.GetPointCount() > 2 && !area.IsClosedWithTerrain() && !area.IsClosedWithHumus();
}

// A carriageway, a railway's formation or a layer of these, of the calculation or the user's own.
bool MayHaveCrown(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line) {
    const c_RuMnPrElemTip* const type = line.GetElemTip();
    return type && (IsCarriageway(type->name) || IsUndersideOfLayer(type->name) ||
                    IsFormation(profile, line) || IsOfUser(profile, line.GetElemTipId()));
}

bool MayBeBend(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line, const c_RuMnPrElemPoint& corner) {
    // On a line of the calculation the id decides, up to that of the second widening edge. On a
    // line of the user's own only a point at the axis counts, and none does where the section has
    // no axis.
    if (!IsOfUser(profile, line.GetElemTipId())) return corner.GetId() <= PointId::SecondWideningEdge.right;
    const auto axis = FindAxisPoint(profile);
    return axis && std::abs(corner.GetPositionRef().x - axis->position.x) <= PointTolerance;
}

// The crown and the edges of lanes between two corners of such a line, if it's straight from one to the
// other. None where it isn't: there the user has seen that the area cuts across.
c_RuMnPrPointReferenceArray FindHiddenBends(const c_RuMnPrProfil& profile, const c_RuMnPrPointReference& from,
                                            const c_RuMnPrPointReference& to) {
    const c_RuMnPrElement* const line = profile.FindElement(from.elementType);
    if (from.elementType != to.elementType || !line || !line->IsCalculated() || !MayHaveCrown(profile, *line))
        return {};
    const int start = line->FindPointIndex(line->FindPointById(from.pointId)),
              end = line->FindPointIndex(line->FindPointById(to.pointId));
    if (start < 0 || end < 0) return {};
    const std::array side{line->GetPointAt(start)->GetPositionRef(), line->GetPointAt(end)->GetPositionRef()};
    c_RuMnPrPointReferenceArray bends;
    AcGePoint2d before = side.front();
    // Goes from one corner to the other in either direction, so the bends come in the order of the
    // side: from index 5 to 2 it visits 5, 4 and 3. A point off the straight side ends the search
    // with no bends at all. A point that lies on the one before it or on the side's end is passed
    // over, as it would add a side without length.
    for (int i = start; i != end; i += start < end ? 1 : -1) {
        const AcGePoint2d& place = line->GetPointAt(i)->GetPositionRef();
        if (!VerticesBetween(side, side.front(), place, PointTolerance)) return {};
        const c_RuMnPrPointReference corner = line->GetPointReferenceAt(i);
        if (MayBeBend(profile, *line, *line->GetPointAt(i)) && !AreWithin(place, before, PointTolerance) &&
            !AreWithin(place, side.back(), PointTolerance))
            bends.push_back(corner);
        before = place;
    }
    return bends;
}

c_RuMnPrPointReferenceArray WithHiddenBends(const c_RuMnPrProfil& profile,
                                            const c_RuMnPrPointReferenceArray& corners, bool isRing) {
    c_RuMnPrPointReferenceArray all;
    for (std::size_t i = 0; i < corners.size(); ++i) {
        all.push_back(corners[i]);
        // In a ring the last corner is followed by the first, so three corners have three sides to
        // search; otherwise there are two.
        if (i + 1 == corners.size() && !isRing) break;
        for (const c_RuMnPrPointReference& bend :
             FindHiddenBends(profile, corners[i], corners[(i + 1) % corners.size()]))
            if (!Contains(corners, bend)) all.push_back(bend);
    }
    return all;
}

// Whether the two, as they would be in that section, have nothing in common.
bool LieApart(const c_RuMnPrProfil& profile, c_RuMnPrPovrsina one, c_RuMnPrPovrsina other) {
    // Both are the function's own copies, for they are given to the section and calculated anew.
    // One that shrinks to nothing there shows nothing about its place, so the two don't count as
    // lying apart.
    for (c_RuMnPrPovrsina* const area : {&one, &other}) {
        area->SetOwnerProfile(&profile);
        area->Calculate(&profile.GetElements(), true);
        if (area->CalcCommonArea(*area) < SmallestArea) return false;
    }
    return one.CalcCommonArea(other) < SmallestArea;
}

// What becomes of the corners along a line, each known by its point's id. Where the line comes from another
// section, a corner that was added there may have the id of another one that was added here.
class ChangedLine {
public:
    ChangedLine(const c_RuMnPrProfil& profile, const c_RuMnPrElement& before, const c_RuMnPrElement& now)
        : m_profile(profile), m_type(now.GetElemTipId()), m_before(IdsOf(before)), m_now(IdsOf(now)) {
        // Has to come before the search below, as it gives the two ends of a closed line the same
        // id in both lists.
        JoinEnds(before);
        // Each search begins where the last hit was, so only corners that are still in the same
        // order are kept. When 1, 2, 3, 4 becomes 1, 3, 2, 4, the kept ones are 1, 3 and 4. Corner
        // 2 then counts both as lost and as new, and so moves to its new place in the area.
        for (auto next = m_before.begin(); const std::int32_t corner : m_now)
            if (const auto found = std::find(next, m_before.end(), corner); found != m_before.end()) {
                m_kept.push_back(corner);
                next = found;
            }
    }

    // Whether the area has the whole line. It then goes on where the line does.
    bool IsOutlineOf(const c_RuMnPrPovrsina& area) const {
        const c_RuMnPrPointReferenceArray points = PointsOf(area);
        return IsRing(area) && m_before.size() > 2 && std::ranges::all_of(m_before, [&](std::int32_t corner) {
                   return Contains(points, c_RuMnPrPointReference(m_type, corner));
               });
    }

    // Whether the area has changed.
    bool LetFollow(c_RuMnPrPovrsina& area) const {
        const bool isRing = IsRing(area), goesOn = IsOutlineOf(area);
        // Read before anything is removed, for the first and last corner tell whether the area
        // ended with the line, and they may be the very ones that are lost.
        const std::optional<std::int32_t> newStart = NewEndFor(area, 0),
                                          newEnd = NewEndFor(area, area.GetPointCount() - 1);
        bool hasChanged = RemoveLost(area);
        if (newEnd) hasChanged |= LeadTo(*newEnd, area, area.GetPointCount());
        if (newStart) hasChanged |= LeadTo(*newStart, area, 0);
        c_RuMnPrPointReferenceArray kept = PointsOf(area);
        for (c_RuMnPrPointReference& corner : kept) corner = CornerOn(m_type, m_profile, corner);
        const int last = static_cast<int>(kept.size()) - 1;
        // From the back, so that an insertion doesn't shift the indices still to come. With
        // corners 1 and 3 in the area and a line that now runs 1, 5, 6, 3, the new 5 and 6 go in
        // at 1 and 2. A ring begins with its last corner, whose neighbour is the first; what is
        // new between these is appended.
        for (int i = isRing ? last : last - 1; i >= 0; --i)
            for (int place = i + 1;
                 const std::int32_t corner : Between(kept[i], kept[i < last ? i + 1 : 0], goesOn)) {
                area.InsertPointAt(place++, std::make_unique<c_RuMnPrElemPointVector>(
                                                c_RuMnPrPointReference(m_type, corner)));
                hasChanged = true;
            }
        return hasChanged;
    }

private:
    static PointIds IdsOf(const c_RuMnPrElement& line) {
        PointIds ids;
        for (const auto& point : line.GetActivePointArray()) ids.push_back(point->GetId());
        return ids;
    }

    // The last corner of a closed line is its first one.
    void JoinEnds(const c_RuMnPrElement& before) {
        const c_RuMnPrElemPoint *const first = before.GetFirstPoint(), *const last = before.GetLastPoint();
        if (m_before.size() < 3 || !c_RuMnPrElemPoint::IsSamePosition(*first, *last, PointTolerance)) return;
        m_closing = last->GetId();
        // With one id for both ends, a corner of the area at either of them is found as the same
        // one.
        for (PointIds* const ids : {&m_before, &m_now}) std::ranges::replace(*ids, m_closing, first->GetId());
    }

    bool RemoveLost(c_RuMnPrPovrsina& area) const {
        const c_RuMnPrPointReferenceArray points = PointsOf(area);
        bool hasLost = false;
        // Backwards, as a removal shifts the corners behind it. Corners on other lines, and those
        // that this line didn't have before, stay.
        for (int i = static_cast<int>(points.size()) - 1; i >= 0; --i)
            if (points[i].elementType == m_type && Contains(m_before, points[i].pointId) &&
                !Contains(m_kept, points[i].pointId))
                hasLost |= area.RemovePoint(area.GetPointReferenceAt(i));
        return hasLost;
    }

    // Closed along the ground, an area that ends with the line goes on with it. It stays on a line of which
    // only the first corner is left, for the user will lead that on.
    std::optional<std::int32_t> NewEndFor(const c_RuMnPrPovrsina& area, int index) const {
        const c_RuMnPrPointReferenceArray points = PointsOf(area);
        if (!area.IsClosedWithTerrain() || points.size() < 2 || m_now.empty() ||
            points[index].elementType != m_type || m_closing != c_RuMnPrPointReference::NoPoint)
            return std::nullopt;
        const std::int32_t end = points[index].pointId;
        // When 1, 2, 3 becomes 1, 2, 3, 4, an area that ended at 3 is led on to 4; when it becomes
        // 7, 1, 2, 3, one that began at 1 is led to 7. An end that hasn't changed gives at most
        // its own id, which LeadTo finds in the area and ignores.
        if (end == m_before.front() && end != m_now.front()) return m_now.front();
        return end == m_before.back() ? std::optional(m_now.back()) : std::nullopt;
    }

    // Adds the line's end before the area's corner with that index. What is new on the way follows from that.
    bool LeadTo(std::int32_t end, c_RuMnPrPovrsina& area, int index) const {
        const c_RuMnPrPointReference corner(m_type, end);
        if (Contains(PointsOf(area), corner)) return false;
        area.InsertPointAt(index, std::make_unique<c_RuMnPrElemPointVector>(corner));
        return true;
    }

    // The new corners between two that followed each other, on the way from one to the other.
    PointIds Between(const c_RuMnPrPointReference& from, const c_RuMnPrPointReference& to,
                     bool roundTheEnds) const {
        if (from.elementType != m_type || to.elementType != m_type) return {};
        const auto cornerOf = [&](const c_RuMnPrPointReference& point) {
            return point.pointId == m_closing ? m_before.front() : point.pointId;
        };
        // The area may run against the line. The new corners are then sought from `to` to `from`
        // and turned round: 5 and 6 between 1 and 3 become 6 and 5 for an area that goes from 3 to
        // 1. If neither way leads from one to the other without passing a kept corner, nothing is
        // added.
        if (const auto ahead = NewAhead(cornerOf(from), cornerOf(to), roundTheEnds)) return *ahead;
        PointIds corners = NewAhead(cornerOf(to), cornerOf(from), roundTheEnds).value_or(PointIds());
        std::ranges::reverse(corners);
        return corners;
    }

    // None when there is another of the old ones on the way.
    std::optional<PointIds> NewAhead(std::int32_t from, std::int32_t to, bool roundTheEnds) const {
        for (std::size_t i = 0; i < m_now.size(); ++i) {
            if (m_now[i] != from) continue;
            PointIds corners;
            // To go round the ends, the list is gone through a second time from its start. With 1,
            // 2, 3, 8, of which 8 is new, the way from 3 to 1 finds 8 and then reaches 1; without
            // going round it would stop after 8 and give none.
            for (std::size_t next = i + 1; next < m_now.size() * (roundTheEnds ? 2 : 1); ++next) {
                const std::int32_t corner = m_now[next % m_now.size()];
                if (corner == to) return corners;
                if (Contains(m_kept, corner)) break;
                corners.push_back(corner);
            }
        }
        return std::nullopt;
    }

    const c_RuMnPrProfil& m_profile;
    const c_RuMnPrElemTipId m_type;
    // Ids rather than points, so the lines given to the constructor may be gone afterwards, as the
    // temporary outline in LetAreasFollow is.
    PointIds m_before, m_now;
    PointIds m_kept;                                           // in the same order
    std::int32_t m_closing = c_RuMnPrPointReference::NoPoint;  // the last point of a closed line
};

struct Corner {
    std::int32_t id;
    AcGePoint2d place;
};

// As the line lies, or would lie, in a section that is calculated. None when a corner isn't.
std::optional<std::vector<Corner>> CornersIn(const c_RuMnPrProfil& profile, const c_RuMnPrElement& line) {
    const auto there = c_RuMnPrElement::CreateCopy(line, &profile);
    const TrialEvaluation trial(*there);
    std::vector<Corner> corners;
    for (const auto& point : there->GetActivePointArray()) {
        const auto place = trial.PlaceOf(there->GetPointReference(point->GetId()));
        if (!place) return std::nullopt;
        corners.push_back({point->GetId(), *place});
    }
    return corners;
}

// How many corners at the end of `now` lead on from where `before` ends, away from its other end, as a path
// does behind a wall.
int CountLeadingAway(const std::vector<Corner>& before, const std::vector<Corner>& now) {
    const AcGePoint2d &end = before.back().place, &otherEnd = before.front().place;
    // Sought from the new end backwards. Nothing leads on when the old end is still the end or no
    // corner lies there, and without a corner before it there is no direction to compare with.
    const auto there = std::find_if(now.rbegin(), now.rend(), [&](const Corner& corner) {
        return AreWithin(corner.place, end, PointTolerance);
    });
    if (there == now.rbegin() || there == now.rend() || std::next(there) == now.rend()) return 0;
    // The old end may have moved on to the new one. With others of the old corners behind it, this is another
    // shape.
    const bool isLedOn = std::none_of(std::next(now.rbegin()), there, [&](const Corner& corner) {
        return std::ranges::count(before, corner.id, &Corner::id) > 0;
    });
    // As `way` has length 1, the cross products are distances to either side of the stretch that
    // reaches the old end. Take a line (0,0), (0,-2), (4,-2) that goes on to (5,-3): the old start
    // lies 2 to one side and the new end 1 to the other, so one corner leads away. A new end at
    // (5,-1) would be on the same side as the start, and the result 0.
    const AcGeVector2d way = (end - std::next(there)->place).normal();
    const double inside = way.cross(otherEnd - end), outside = way.cross(now.back().place - end);
    const bool leadsAway =
        std::min(inside, outside) < -PointTolerance && std::max(inside, outside) > PointTolerance;
    return isLedOn && leadsAway ? static_cast<int>(there - now.rbegin()) : 0;
}

// The line as far as it can bound an area.
std::unique_ptr<c_RuMnPrElement> WithoutWhatLeadsAway(const c_RuMnPrProfil& profile,
                                                      const c_RuMnPrElement& before,
                                                      const c_RuMnPrElement& now) {
    auto outline = now.Clone();
    if (before.GetPointCount() < 3 || now.GetPointCount() <= before.GetPointCount()) return outline;
    // The places compared below are worked out from the section's other elements, so these have to
    // be up to date.
    RecalculateSection(profile);
    auto cornersBefore = CornersIn(profile, before), cornersNow = CornersIn(profile, now);
    if (!cornersBefore || !cornersNow) return outline;
    for (int i = CountLeadingAway(*cornersBefore, *cornersNow); i > 0; --i)
        outline->RemovePoint(outline->GetLastPointReference());
    // The same function serves the other end once both lists are turned round. They still have the
    // corners taken off at the first end, so each end is judged by the whole line.
    std::ranges::reverse(*cornersBefore);
    std::ranges::reverse(*cornersNow);
    for (int i = CountLeadingAway(*cornersBefore, *cornersNow); i > 0; --i)
        outline->RemovePoint(outline->GetFirstPointReference());
    return outline;
}

}  // namespace

Areas FindAreasOn(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line) {
    Areas areas = FindAreas(profile);
    std::erase_if(areas, [&](const c_RuMnPrElement* area) {
        return std::ranges::none_of(PointsOf(*area),
                                    [&](const auto& point) { return point.elementType == line; });
    });
    return areas;
}

void AddHiddenBends(const c_RuMnPrProfil& profile, c_RuMnPrPovrsina& area) {
    const c_RuMnPrPointReferenceArray corners = PointsOf(area),
                                      all = WithHiddenBends(profile, corners, IsRing(area));
    // `all` has the area's corners in their order, so going forwards each index is right when its
    // turn comes: A, C with the bend B between them becomes A, B, C by one insertion at 1.
    for (std::size_t i = 0; i < all.size(); ++i)
        if (!Contains(corners, all[i]))
            area.InsertPointAt(static_cast<int>(i), std::make_unique<c_RuMnPrElemPointVector>(all[i]));
}

c_RuMnPrElemTipId FindTypeForArea(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& named,
                                  const c_RuMnPrPointReferenceArray& points) {
    c_RuMnPrElemTipMap& types = *profile.GetElemTipMap();
    const std::string_view name = CountedName(*types.FindById(named));
    // An area may have been drawn before areas got the bends.
    const c_RuMnPrPointReferenceArray corners = WithHiddenBends(profile, points, true);
    for (const c_RuMnPrElement& other : profile.GetElements().Items())
        if (IsDrawnArea(other) && CountedName(*other.GetElemTip()) == name &&
            std::ranges::is_permutation(WithHiddenBends(profile, PointsOf(other), true), corners))
            return other.GetElemTipId();
    // Numbers are tried from 1 up until the section has no element of that type, so a second area
    // of the same name on the same line gets a type beside the first.
    for (int number = 1;; ++number)
        if (const auto type = GetOrAddTypeOnLine(types, named, FindLineOf(corners), number);
            !profile.FindElement(type))
            return type;
}

bool ReplacesAreaBeside(const c_RuMnPrProfil& profile, const c_RuMnPrElement& copy) {
    const auto *const area = dynamic_cast<const c_RuMnPrPovrsina*>(&copy),
                      *const there =
                          dynamic_cast<const c_RuMnPrPovrsina*>(profile.FindElement(copy.GetElemTipId()));
    return area && there && LieApart(profile, *area, *there);
}

int CountAreasOfName(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const std::string_view name = CountedName(*profile.GetElemTipMap()->FindById(type));
    return static_cast<int>(std::ranges::count_if(FindAreas(profile), [&](const c_RuMnPrElement* area) {
        return CountedName(*area->GetElemTip()) == name;
    }));
}

c_RuMnPrElemTipIdArray RemoveReplacedAreas(const c_RuMnPrProfil& profile,
                                           std::span<const std::unique_ptr<c_RuMnPrElement>> copies) {
    std::vector<NameOnLine> brought;
    c_RuMnPrElemTipIdArray lines, linesOfUser, drawnAnew;
    for (const auto& copy : copies) {
        if (IsDrawnArea(*copy)) {
            brought.emplace_back(*copy);
            continue;
        }
        lines.push_back(copy->GetElemTipId());
        if (!IsOfUser(profile, copy->GetElemTipId())) continue;
        linesOfUser.push_back(copy->GetElemTipId());
        // Compares with the line as the section has had it until now, so the copies mustn't be in
        // the section yet.
        if (HasOnlyNewCorners(profile, *copy)) drawnAnew.push_back(copy->GetElemTipId());
    }
    const auto isReplaced = [&](const NameOnLine& area) {
        // An area with the name and line of a copied one goes if that line is copied too. Any
        // other goes only from a copied line of the user's, and only if some copied area is on it.
        return Contains(brought, area) ? lines.Contains(area.line)
                                       : linesOfUser.Contains(area.line) &&
                                             std::ranges::count(brought, area.line, &NameOnLine::line) > 0;
    };
    const auto losesCorners = [&](const c_RuMnPrElement& area) {
        return std::ranges::any_of(PointsOf(area), [&](const c_RuMnPrPointReference& corner) {
            return drawnAnew.Contains(corner.elementType);
        });
    };

    c_RuMnPrElemTipIdArray replaced, lost;
    for (const c_RuMnPrElement* const area : FindAreas(profile)) {
        const NameOnLine known(*area);
        if (!isReplaced(known) && !losesCorners(*area)) continue;
        replaced.push_back(area->GetElemTipId());
        // An area whose type is among the copies comes back with them, so it isn't reported as
        // lost.
        if (std::ranges::count(copies, area->GetElemTipId(), &c_RuMnPrElement::GetElemTipId) == 0)
            lost.push_back(area->GetElemTipId());
    }
    // Only after the loop, because the areas found are read there to its end.
    for (const c_RuMnPrElemTipId& type : replaced) RemoveArea(profile, type);
    return lost;
}

c_RuMnPrElemTipIdArray RemoveFormerAreas(const c_RuMnPrProfil& profile, const c_RuMnPrProfil& source,
                                         std::span<const std::unique_ptr<c_RuMnPrElement>> copied) {
    c_RuMnPrElemTipIdArray former, ofOtherShape;
    for (const auto& copy : copied) {
        const c_RuMnPrElement* const area = profile.FindElement(copy->GetElemTipId());
        if (!area || !IsDrawnArea(*area)) continue;
        for (const c_RuMnPrElement& other : profile.GetElements().Items()) {
            const c_RuMnPrElemTipId& type = other.GetElemTipId();
            // An area that the source has too isn't a former one, for the two stand beside each
            // other there.
            if (!IsDrawnArea(other) || source.FindElement(type) || !HaveSameName(*area, other)) continue;
            const bool hasSameCorners = HaveSameCorners(*area, other);
            if (!hasSameCorners && !HaveSamePlace(*area, other)) continue;
            former.push_back(type);
            if (!hasSameCorners) ofOtherShape.push_back(type);
        }
    }
    for (const c_RuMnPrElemTipId& type : former) RemoveArea(profile, type);
    if (!former.empty()) RecalculateSection(profile);
    // Those with the same corners have been removed too, but a like area stands in their place, so
    // only the others are reported.
    return ofOtherShape;
}

void LetAreasFollow(const c_RuMnPrProfil& profile, const c_RuMnPrElement& before,
                    const c_RuMnPrElement& now) {
    Areas areas = FindAreas(profile);
    std::erase_if(areas, [&](const c_RuMnPrElement* area) {
        return std::ranges::none_of(PointsOf(*area), [&](const c_RuMnPrPointReference& corner) {
            return CornerOn(now.GetElemTipId(), profile, corner).elementType == now.GetElemTipId();
        });
    });
    // Saves the work below, which may recalculate the section.
    if (areas.empty()) return;
    const auto earlier = before.Clone();  // a calculation may be the end of `before`
    const ChangedLine line(profile, *earlier, now);
    const ChangedLine outline(profile, *earlier, *WithoutWhatLeadsAway(profile, *earlier, now));
    for (const c_RuMnPrElement* const area : areas) {
        // A copy, because the area may belong to a section that gives it, while the change goes
        // into this one. If nothing has changed, the copy is dropped and the section isn't
        // touched.
        auto changed = std::make_unique<c_RuMnPrPovrsina>(static_cast<const c_RuMnPrPovrsina&>(*area));
        // An area that has the whole line follows it without the ends that lead away. One that
        // runs along a part of it follows the line as it is.
        if ((line.IsOutlineOf(*changed) ? outline : line).LetFollow(*changed))
            ChangeSection(profile)->AddElement(std::move(changed));
    }
}
