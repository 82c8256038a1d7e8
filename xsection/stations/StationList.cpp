/*
 * Keeps the sections in one vector sorted by station, because lookup is a binary search and new
 * sections are placed by its result. The adders build a definition with Create and pass it to
 * Insert, which settles who gets a station that is taken. What the settings ask for goes through
 * AddUnnamed, which first consults m_keptFree for places the user has cleared and m_withdrawn for
 * a section that can come back. Removal has two ways: RemoveAt and RemoveIf delete, while Withdraw
 * moves to m_withdrawn what FindGiven finds to hold nothing of its own. A change of interval adds
 * new sections before it withdraws old ones, since the new ones take over work from those around
 * them.
 */
#include "xsection/stations/StationList.h"

#include "alignment/Alignment.h"
#include "alignment/ground/GroundSampling.h"
#include "alignment/positions/AxisCrossing.h"
#include "alignment/positions/AxisEnd.h"
#include "model/settings/DesignSettings.h"
#include "platform/os/Format.h"
#include "platform/os/Text.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/AutomaticSections.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/RegularStations.h"
#include "xsection/stations/SectionLimit.h"
#include "xsection/stations/SectionsToName.h"
#include "xsection/stations/UndoOfPlaces.h"
#include "xsection/stations/WaterLevel.h"

#include <set>
#include <utility>

namespace {

using Flag = PrProfilDefFlag;

// The surface bit tells only where the ground comes from, so TakeBack masks it out when it looks
// for a withdrawn section of the same kind.
constexpr std::uint32_t AutomaticFlags = Flag::Automatic | Flag::TerrainFromSurface;
constexpr std::uint32_t MainPointFlags = Flag::AtMainPoint | Flag::TerrainFromSurface;

// The order counts where two of these fall on one station: FindMainPoints reports the first that
// fits, and AddUnnamed refuses a later one because the station is taken.
constexpr RelativeKind MainPoints[] = {RelativeKind::Start, RelativeKind::ArcStart, RelativeKind::ArcEnd,
                                       RelativeKind::End};

// Whether both name one station, or one point of one curve.
bool IsSamePlace(const c_RuMnAlgnPosDefinition& a, const c_RuMnAlgnPosDefinition& b) {
    // Two main points are compared by curve and kind, not by station, so they still match after
    // the curve has moved.
    if (const c_RuMnKrivRelativePos* one = a.GetRelativePos(), *other = b.GetRelativePos(); one && other)
        return one->GetKrivina() == other->GetKrivina() && one->GetKind() == other->GetKind();
    // A main point never matches a plain station here, even when both lie at the same spot, and a
    // place given only by a point matches nothing.
    return a.GetDefStac() && b.GetDefStac() && std::abs(*a.GetDefStac() - *b.GetDefStac()) < SameStation;
}

// Measures to the nearer end and also accepts a station slightly outside. On an axis of 100 with a
// tolerance of 0.5, both 99.7 and 100.3 are at the end, 99.5 is not.
bool IsAtEnd(const c_RuMnAlignment& axis, double stac, double tolerance) {
    return std::min(std::abs(stac), std::abs(axis.GetEndStac() - stac)) < tolerance;
}

// Of a place that is kept free: whether it isn't that of a curve's main point.
bool WasStation(const c_RuMnAlgnPosDefinition& place) {
    // KeepFree stores a former station either as a station or, at an end of the axis, as a point
    // of the plan, so both forms count.
    return place.GetDefStac() || place.GetDefPoint();
}

}  // namespace

c_RuMnPrProfilDefSeznam::c_RuMnPrProfilDefSeznam(SectionedRoute* designObject, c_RuMnAlignment* alignment)
    : m_designObject(designObject), m_alignment(alignment) {}

// Defined here because the header only declares the definition type, and unique_ptr needs the
// complete type to delete it.
c_RuMnPrProfilDefSeznam::~c_RuMnPrProfilDefSeznam() = default;

// The range check lets callers pass on the -1 of FindByStac or IndexOf and get null.
c_RuMnPrProfilDef* c_RuMnPrProfilDefSeznam::GetAt(int index) const {
    return index >= 0 && index < GetCount() ? m_definitions[index].get() : nullptr;
}

int c_RuMnPrProfilDefSeznam::IndexOf(const c_RuMnPrProfilDef* definition) const {
    const auto found = std::ranges::find(m_definitions, definition, &Definition::get);
    return found == m_definitions.end() ? -1 : static_cast<int>(found - m_definitions.begin());
}

c_RuMnPrProfilDef* c_RuMnPrProfilDefSeznam::FindByName(std::string_view name) const {
    // The first match is only held back, since one named by the user may still follow further
    // along the axis.
    c_RuMnPrProfilDef* found = nullptr;
    for (c_RuMnPrProfilDef& definition : Items()) {
        if (!EqualsNoCase(definition.GetName(), name)) continue;
        if (definition.HasFlags(Flag::NamedByUser)) return &definition;
        if (!found) found = &definition;
    }
    return found;
}

// Relies on the list being sorted by station. Whenever the search turns left, the middle is the
// best candidate so far for the next section. With sections at 0, 20 and 40, a search for 25
// passes 20, turns left at 40 and ends with -1 and next = 2; for 50 next stays -1.
int c_RuMnPrProfilDefSeznam::FindByStac(double stac, int& next, double tolerance) const {
    next = -1;
    for (int low = 0, high = GetCount() - 1; low <= high;) {
        const int middle = (low + high) / 2;
        const double there = StationOf(*m_definitions[middle]);
        // Takes the first one met within the tolerance, which need not be the nearest when several
        // lie that close.
        if (std::abs(there - stac) < tolerance) {
            next = middle + 1 < GetCount() ? middle + 1 : -1;
            return middle;
        }
        if (stac <= there) {
            next = middle;
            high = middle - 1;
        } else {
            low = middle + 1;
        }
    }
    return -1;
}

auto c_RuMnPrProfilDefSeznam::Create(std::uint32_t flags, std::optional<std::string_view> name,
                                     const c_RuMnAlgnPosDefinition& position) const -> Definition {
    // An empty name still counts as given by the user; only a missing one leaves the naming to the
    // list.
    if (name) flags |= Flag::NamedByUser;
    Definition definition = m_designObject->CreatePrProfilDef(flags, name.value_or(""), &position);
    definition->AttachToAlignment(m_alignment);
    definition->NotePlace();
    return definition;
}

// Gives the index; -1, with the definition dropped, when its station is taken.
int c_RuMnPrProfilDefSeznam::Insert(Definition definition) {
    const double stac = StationOf(*definition);
    // A section on the axis without drawn work means that the user's work no longer stands in all
    // of them, so new sections beyond the ends may take it over again.
    if (m_endedWork && IsIdle(*definition)) m_endedWork = false;
    int next = -1;
    // Without a station there is nothing to look up: next stays -1 and the section goes to the end
    // of the list.
    int index = stac == NoStation ? -1 : FindByStac(stac, next, SameStation);
    if (index >= 0) {
        // Only a fixed section arriving at an automatic one wins the station. The automatic
        // definition is then deleted by the assignment below, so pointers to it end here.
        if (definition->IsAutomatic() || !m_definitions[index]->IsAutomatic()) return -1;
        m_definitions[index] = std::move(definition);
    } else {
        // Placing it right before the next later section keeps the order that FindByStac needs.
        index = next < 0 ? GetCount() : next;
        m_definitions.insert(m_definitions.begin() + index, std::move(definition));
    }
    if (!m_definitions[index]->IsAutomatic()) MarkModified();
    Renumber();
    return index;
}

void c_RuMnPrProfilDefSeznam::MarkModified() {
    // The remembered axis edits describe sections as they were before this change, so they are
    // dropped even when there is no design object to mark.
    EndAxisEdits();
    if (m_designObject) m_designObject->MarkChanged();
}

void c_RuMnPrProfilDefSeznam::EndAxisEdits() {
    m_axisEdits.reset();
}

int c_RuMnPrProfilDefSeznam::InsertNew(Definition definition) {
    // Done before the insertion, while the section isn't yet among those that TakeFromNeighbours
    // collects from the list. Afterwards ownership has passed on, and Insert may have dropped it.
    TakeFromNeighbours(*definition);
    return Insert(std::move(definition));
}

void c_RuMnPrProfilDefSeznam::TakeFromNeighbours(c_RuMnPrProfilDef& section) const {
    // Beyond the first or last section there is only one neighbour, so what all sections share
    // decides instead. Where the user's work has been marked as ended, nothing is carried on.
    if (TakeFromBoth(section) || m_endedWork) return;
    std::vector<const c_RuMnPrProfilDef*> all;
    for (const c_RuMnPrProfilDef& one : Items())
        if (one.PassesWorkOn()) all.push_back(&one);
    TakeWhatAllHave(section, all);
}

// False before the first section and behind the last one.
bool c_RuMnPrProfilDefSeznam::TakeFromBoth(c_RuMnPrProfilDef& section) const {
    const auto [before, after] = FindNeighbours(StationOf(section));
    if (before && after) section.TakeFrom(*before, *after);
    return before && after;
}

auto c_RuMnPrProfilDefSeznam::FindNeighbours(double stac) const -> Neighbours {
    int next = -1;
    const int there = FindByStac(stac, next, SameStation);
    // A section at the station itself is neither neighbour. With sections at 0, 20 and 40, station
    // 20 gives 0 and 40, and station 25 gives 20 and 40. The loops then pass over those that don't
    // pass on their work.
    int after = next < 0 ? GetCount() : next, before = (there < 0 ? after : there) - 1;
    while (before >= 0 && !GetAt(before)->PassesWorkOn()) --before;
    while (after < GetCount() && !GetAt(after)->PassesWorkOn()) ++after;
    // An index that has run off either end becomes null in GetAt.
    return {GetAt(before), GetAt(after)};
}

bool c_RuMnPrProfilDefSeznam::AddUnnamed(std::uint32_t flags, const c_RuMnAlgnPosDefinition& position) {
    int next = -1;
    const int there = position.HasStac() ? FindByStac(position.GetStac(), next, SameStation) : -1;
    // Settled before TakeBack, which would otherwise take a section out of m_withdrawn only for
    // Insert to drop it.
    if (there >= 0 && !m_definitions[there]->IsAutomatic()) return false;
    // Automatic sections skip the kept free places and the neighbours' work; Insert refuses them
    // wherever any section stands.
    if (flags & Flag::Automatic) return Insert(Create(flags, std::nullopt, position)) >= 0;
    if (IsKeptFree(position)) return false;
    Definition section = TakeBack(flags, position);
    if (!section) section = Create(flags, std::nullopt, position);
    // Works only between two neighbours. For sections beyond the ends, UpdateIntervalDefs,
    // RemakeIntervalDefs and SetAtCurveMainPoints call GoOnBeyondEnds afterwards.
    TakeFromBoth(*section);
    return Insert(std::move(section)) >= 0;
}

// It stays free at its place in the plan, and the main point with its curve. Where a curve ends with the
// road, that does only where it ends now. When the road is led on from there, that is no regular station any
// more. One that had kept its place beside a main point stood for that.
void c_RuMnPrProfilDefSeznam::KeepFree(const c_RuMnPrProfilDef& left) {
    // Must run while the section still stands at the place it leaves, hence before the erase in
    // RemoveAt and before SetStac in MoveTo. Sections that the settings haven't asked for leave
    // nothing to keep free.
    if (!(left.GetFlags() & (Flag::AtInterval | Flag::AtMainPoint))) return;
    const double stac = StationOf(left);
    const auto hasAnother = [&](const c_RuMnAlgnPosDefinition& place) {
        int next = -1;
        const c_RuMnPrProfilDef* const there = GetAt(FindByStac(place.GetStac(), next, SameStation));
        return there && there != &left;
    };
    c_RuMnAlgnPosDefinition place = left.GetPosition();
    if (HasKeptPlace(left)) {
        // The section stands a little beside its main point, so the wider tolerance is needed to
        // find it. A main point that has another section isn't noted, as that one remains.
        std::ranges::remove_copy_if(FindMainPoints(stac, SlightMoveOfEnd), std::back_inserter(m_keptFree),
                                    hasAnother);
    } else if (place.GetRelativePos() && IsAtEndOfAxis(stac)) {
        const auto isOfRoad = [](const c_RuMnAlgnPosDefinition& one) {
            return one.GetRelativeKrivina()->GetLength() == 0;
        };
        // A curve that ends exactly with the road shares this station with an apex of length 0.
        // Only the main points of curves with a length are noted here.
        const auto mainPoints = FindMainPoints(stac, SameStation);
        std::ranges::remove_copy_if(mainPoints, std::back_inserter(m_keptFree), isOfRoad);
        // If a curve with a length ends here as well, the section's own place is noted apart from
        // it, by its station. Otherwise the place remains tied to its apex.
        if (!std::ranges::all_of(mainPoints, isOfRoad)) place.SetDefStac(stac, false);
    }
    if (place.GetKind() == PositionKind::Station && IsAtEndOfAxis(stac))
        place.SetDefPoint(c_Point2d(place.GetPoint()));
    else if (place.GetKind() == PositionKind::Station)
        place.SetDefStac(*place.GetDefStac(), true);
    m_keptFree.push_back(place);
}

void c_RuMnPrProfilDefSeznam::ForgetFreeStations() {
    // Main points stay free; those are forgotten in SetAtCurveMainPoints, when that setting
    // changes.
    std::erase_if(m_keptFree, WasStation);
}

bool c_RuMnPrProfilDefSeznam::IsKeptFree(const c_RuMnAlgnPosDefinition& place) const {
    return std::ranges::any_of(m_keptFree, [&](const c_RuMnAlgnPosDefinition& free) {
        // A place whose curve is gone blocks nothing. For the others only the station counts, so a
        // main point kept free also blocks a regular station that falls on it.
        return !HasLostItsCurve(free) && free.HasStac() &&
               std::abs(free.GetStac() - place.GetStac()) < SameStation;
    });
}

// Null when none was withdrawn from there, or the user's work doesn't run there as it did. Nor when it has a
// water level, since that may be of an older calculation than the others'. To the hair it stands where it is
// wanted now: another section could have its old station.
auto c_RuMnPrProfilDefSeznam::TakeBack(std::uint32_t flags, const c_RuMnAlgnPosDefinition& position)
    -> Definition {
    // The neighbours of today decide: a withdrawn section comes back only if it still fits between
    // them.
    const Neighbours neighbours = FindNeighbours(position.GetStac());
    const auto found = std::ranges::find_if(m_withdrawn, [&](const Definition& one) {
        return one->HasFlags(flags & ~Flag::TerrainFromSurface) &&
               IsSamePlace(one->GetPosition(), position) && !GetWaterLevel(*one) &&
               HoldsWhatBothHave(*one, neighbours.before, neighbours.after, StationOf);
    });
    if (found == m_withdrawn.end()) return nullptr;
    // Ownership is moved out first, so that the erase removes only an empty slot.
    Definition definition = std::move(*found);
    m_withdrawn.erase(found);
    definition->m_position = position;
    definition->AttachToAlignment(m_alignment);
    definition->NotePlace();
    return definition;
}

// Each station is computed as first + i * step, so rounding errors don't add up over a long road.
// From 0 to 50 by 20 this gives 0, 20 and 40. A step that IsUsableStep refuses adds nothing.
int c_RuMnPrProfilDefSeznam::AddSeries(double first, double end, double step, std::uint32_t flags) {
    if (!IsUsableStep(step, end - first, MostSections)) return 0;
    int added = 0;
    for (int i = 0; i <= MostSections && !IsBeyond(first + i * step, end); ++i)
        added += AddUnnamed(flags, {m_alignment, first + i * step, false});
    return added;
}

int c_RuMnPrProfilDefSeznam::AddByInterval(double step) {
    return m_alignment ? AddSeries(m_startStac, m_alignment->GetEndStac(), step, AutomaticFlags) : 0;
}

bool c_RuMnPrProfilDefSeznam::AddAtStac(double stac) {
    return AddUnnamed(AutomaticFlags, {m_alignment, stac, false});
}

int c_RuMnPrProfilDefSeznam::AddAtCurveMainPoints(const c_RuMnKrivina* curve, bool project, bool limit,
                                                  double from, double to) {
    int added = 0;
    for (const RelativeKind kind : MainPoints) {
        c_Point2d point;
        if (!curve || !curve->GetRelativePoint(kind, 0, point)) continue;
        // On a grade line x is the station itself. With project the station belongs to the foot on
        // the axis, and a main point that has none is skipped.
        double stac = point.x;
        c_Point2d foot;
        if (project && !m_alignment->GetStacAtPoint(point, foot, stac)) continue;
        // Both limits are included.
        if (limit && (stac < from || stac > to)) continue;
        added += project ? AddUnnamed(AutomaticFlags, {m_alignment, foot}) : AddAtStac(stac);
    }
    return added;
}

int c_RuMnPrProfilDefSeznam::AddNamedAtStac(std::optional<std::string_view> name, double stac) {
    return AddNamedAtStac(name, {}, stac);
}

int c_RuMnPrProfilDefSeznam::AddNamedAtStac(std::optional<std::string_view> name,
                                            std::string_view description, double stac) {
    Definition definition = Create(0, name, {m_alignment, stac, false});
    definition->SetDescription(description);
    // The definition is made first and asked afterwards: off the axis its position isn't valid,
    // and it is dropped without having touched the list.
    return definition->GetPosition().IsValid() ? InsertNew(std::move(definition)) : -1;
}

int c_RuMnPrProfilDefSeznam::AddAtPosition(std::optional<std::string_view> name, std::string_view description,
                                           const c_Point2d& point, const c_RuTrTockaIdArray* points) {
    const std::uint32_t flags =
        points ? Flag::TerrainFromPoints : Flag::TerrainFromSurface | Flag::TerrainFromNearPoints;
    Definition definition = Create(flags, name, {m_alignment, point});
    definition->SetDescription(description);
    if (points) definition->SetTerrainPoints(*points);
    const double stac = StationOf(*definition);
    // Refuses a place before the start of the axis. A section without a station is not looked up
    // below, and Insert puts it last.
    if (stac < 0) return -1;
    int next = -1;
    // A survey rarely hits the station exactly, so it gets the wider tolerance: one at 100.006
    // takes over the section at 100, being 0.006 away and thus within 0.01.
    const int there =
        stac == NoStation ? -1 : FindByStac(stac, next, points ? SameSurveyedStation : SameStation);
    if (there < 0 || GetAt(there)->IsAutomatic()) return InsertNew(std::move(definition));
    c_RuMnPrProfilDef& section = *GetAt(there);
    if (!points) {
        // A regular section goes with the axis from now on, and outlasts another interval, as an added one
        // does.
        if (!section.HasFlags(Flag::AtInterval)) return -1;
        // Without this flag RemoveIntervalDefs and a change of interval no longer reach the
        // section.
        section.SetFlags(section.GetFlags() & ~Flag::AtInterval);
        section.m_position = definition->GetPosition();
        MarkModified();
        return there;
    }

    // What was built on the section there stays, and so does a name that the user gave it.
    if (!section.HasFlags(Flag::NamedByUser)) section.SetName(definition->m_name);
    // From now on it belongs to the user: neither the interval nor the main points setting may
    // withdraw it.
    section.SetFlags((section.GetFlags() & ~(Flag::AtInterval | Flag::AtMainPoint)) |
                     (definition->GetFlags() & Flag::NamedByUser));
    section.SetProfile(*points);
    Renumber();
    return there;
}

std::optional<c_Point2d> c_RuMnPrProfilDefSeznam::FindAxisCrossing(const c_RuTrTockaIdArray& points) const {
    AcGePoint2dArray places;
    GetZeminApp()->GetDatabase().GetTockePoints2d(points, places);
    return FindCrossingWithAxis(*m_alignment, places);
}

int c_RuMnPrProfilDefSeznam::AddAtAxisCrossing(std::optional<std::string_view> name,
                                               std::string_view description,
                                               const c_RuTrTockaIdArray& points) {
    const std::optional<c_Point2d> crossing = FindAxisCrossing(points);
    return crossing ? AddAtPosition(name, description, *crossing, &points) : -1;
}

int c_RuMnPrProfilDefSeznam::AddIntervalDefs() {
    if (!m_alignment) return 0;
    int added = 0;
    // Stations of fixed sections and places kept free are already taken out, so only the gaps are
    // filled.
    for (const double stac : FindRegularStations().GetFree())
        added += AddUnnamed(IntervalFlags, {m_alignment, stac, false});
    return added + AddAtCutEnds();
}

// Where the road ends within the user's work, that reaches up to its end.
int c_RuMnPrProfilDefSeznam::AddAtCutEnds() {
    if (m_alignment->IsEmpty()) return 0;
    int added = 0;
    for (const auto& [curve, end] : {std::pair(m_alignment->GetFirstKrivina(), RelativeKind::Start),
                                     std::pair(m_alignment->GetLastKrivina(), RelativeKind::End)}) {
        const c_RuMnAlgnPosDefinition place(m_alignment, c_RuMnKrivRelativePos(curve, end, 0));
        const auto [before, after] = FindNeighbours(place.GetStac());
        // A neighbour behind the end exists while a shortened road still lists its old sections.
        // Cut from 100 to 70, with work in the sections at 60 and 80, it gets one at 70 that takes
        // what both have.
        if (before && after && before->HoldsUserWork() && after->HoldsUserWork())
            added += AddUnnamed(MainPointFlags, place);
    }
    return added;
}

// Also where the user had deleted the last ones.
void c_RuMnPrProfilDefSeznam::UpdateIntervalDefs() {
    if (!m_alignment || m_interval == 0) return;
    // With no regular section left this stays -1, so all kept free stations along the axis are
    // forgotten below.
    double last = -1;
    for (const c_RuMnPrProfilDef& section : Items())
        if (section.HasFlags(Flag::AtInterval)) last = StationOf(section);
    // If the user deleted 60 behind sections at 0, 20 and 40, that station is filled again. A
    // deleted 20 stays free, as it lies before the last one.
    std::erase_if(m_keptFree, [&](const c_RuMnAlgnPosDefinition& place) {
        return WasStation(place) && place.HasStac() && place.GetStac() > last;
    });
    const SectionPlaces before = TakePlaces();
    AddIntervalDefs();
    GoOnBeyondEnds(before);
    // Comes last, because the sections beyond the end serve AddAtCutEnds as neighbours. Those
    // without a station are left alone, as nothing tells that they lie beyond it.
    Withdraw([&](const c_RuMnPrProfilDef& section) {
        return section.HasFlags(Flag::AtInterval) && StationOf(section) != NoStation &&
               IsBeyond(StationOf(section), m_alignment->GetEndStac());
    });
}

RegularStations c_RuMnPrProfilDefSeznam::FindRegularStations() const {
    RegularStations regular(m_startStac, m_interval, m_alignment->GetEndStac());
    for (const c_RuMnPrProfilDef& section : Items())
        if (!section.IsAutomatic()) regular.Take(section.GetPosition());
    for (const c_RuMnAlgnPosDefinition& place : m_keptFree) {
        // When an apex is moved elsewhere, the regular station of an end comes to lie beside that.
        const bool isAtEnd = !HasLostItsCurve(place) && place.HasStac() &&
                             IsAtEnd(*m_alignment, place.GetStac(), SlightMoveOfEnd);
        // A free main point may claim a regular station only within a slight move. An end noted as
        // a point of the plan claims the nearest one at whatever distance.
        const double reach = place.GetRelativePos() ? SlightMoveOfEnd : INFINITY;
        if (isAtEnd && !place.GetDefStac())
            regular.TakeNearest(place.GetStac(), reach);
        else
            regular.Take(place);
    }
    return regular;
}

int c_RuMnPrProfilDefSeznam::AddAtCurveMainPointsRelative(const c_RuMnKrivina* curve) {
    // Null and curves of another kind add nothing.
    if (!curve || curve->GetType() != CurveKind::HorizontalCurve) return 0;
    int added = 0;
    for (const RelativeKind kind : MainPoints)
        if (const c_RuMnAlgnPosDefinition place(m_alignment, c_RuMnKrivRelativePos(curve, kind, 0));
            !IsStoodFor(place))
            added += AddUnnamed(MainPointFlags, place);
    return added;
}

bool c_RuMnPrProfilDefSeznam::HasKeptPlace(const c_RuMnPrProfilDef& section) {
    return section.HasFlags(Flag::AtMainPoint) && !section.GetPosition().GetRelativePos();
}

// When an apex is touched up, a section that keeps its place comes to stand a little beside the main point
// for which it was made, and still stands for that. One of its own right beside would cut off a wall that
// ends there, also where the wall's section is a regular one. The ends of the road have theirs in any case.
bool c_RuMnPrProfilDefSeznam::IsStoodFor(const c_RuMnAlgnPosDefinition& mainPoint) const {
    const double stac = mainPoint.GetStac();
    if (IsAtEndOfAxis(stac)) return false;
    // A section within SameStation of the main point appears as neither neighbour; AddUnnamed
    // handles that case by refusing the new one.
    const auto [before, after] = FindNeighbours(stac);
    const auto isBeside = [&](const c_RuMnPrProfilDef* one) {
        return one && std::abs(StationOf(*one) - stac) < SlightMoveOfEnd;
    };
    const auto standsForIt = [&](const c_RuMnPrProfilDef* one) {
        return isBeside(one) && HasKeptPlace(*one);
    };
    // A regular section close by also suffices if the work differs on the two sides, for then
    // something begins or ends right there. If both sides hold the same, a section in between cuts
    // off nothing.
    return standsForIt(before) || standsForIt(after) ||
           ((isBeside(before) || isBeside(after)) && !HoldSameWork(before, after));
}

bool c_RuMnPrProfilDefSeznam::IsAtEndOfAxis(double stac) const {
    return IsAtEnd(*m_alignment, stac, SameStation);
}

std::vector<c_RuMnAlgnPosDefinition> c_RuMnPrProfilDefSeznam::FindMainPoints(double stac,
                                                                             double tolerance) const {
    std::vector<c_RuMnAlgnPosDefinition> found;
    for (const c_RuMnKrivina& curve : m_alignment->Items())
        for (const RelativeKind kind : MainPoints)
            if (const c_RuMnAlgnPosDefinition place(m_alignment, c_RuMnKrivRelativePos(&curve, kind, 0));
                std::abs(place.GetStac() - stac) < tolerance) {
                found.push_back(place);
                // Leaves only the inner loop, so a curve whose main points all fall together gives
                // one entry, not four.
                break;
            }
    return found;
}

bool c_RuMnPrProfilDefSeznam::MoveTo(c_RuMnPrProfilDef& section, double stac) {
    c_Point2d point;
    int next = -1;
    const c_RuMnPrProfilDef* there = GetAt(FindByStac(stac, next, SameStation));
    // All refusals come before the first change, so a failed move leaves the list as it was.
    if (!m_alignment->GetPointAtStac(stac, point)) return false;
    if (there && there != &section) {
        if (!there->IsAutomatic()) return false;
        // Deletes the automatic section, so there must not be used after this. The reference to
        // section stays good, because the vector moves only the owning pointers.
        Remove(there);
    }
    KeepFree(section);
    section.SetStac(stac);
    SectionsToName groundLeft(SectionText::GroundLeftBehind);
    if (const auto left = section.TakeGroundLeft()) groundLeft.Add(section, *left);
    groundLeft.Tell();
    // The new station can break the order: 20 moved to 50 among 0, 20, 40 and 60 has to go behind
    // 40, or FindByStac would miss it.
    SortByStac();
    MarkModified();
    return true;
}

bool c_RuMnPrProfilDefSeznam::IsIdle(const c_RuMnPrProfilDef& section) {
    return !section.IsAutomatic() && section.m_stoodOnAxis && !HoldsDrawnWork(section);
}

bool c_RuMnPrProfilDefSeznam::HasIdle() const {
    return std::ranges::any_of(Items(), IsIdle);
}

template <typename Predicate>
int c_RuMnPrProfilDefSeznam::RemoveIf(Predicate isRemoved) {
    const auto isFixedAndRemoved = [&](const Definition& one) {
        return !one->IsAutomatic() && isRemoved(*one);
    };
    // Asked before the erase, as afterwards nobody could tell whether a fixed section went. The
    // predicate therefore runs twice on a section and must answer the same both times.
    if (std::ranges::any_of(m_definitions, isFixedAndRemoved)) MarkModified();
    const auto removed = std::erase_if(m_definitions, [&](const Definition& one) { return isRemoved(*one); });
    if (removed > 0) Renumber();
    return static_cast<int>(removed);
}

// The list's own sections that hold only what the others give them: it can make them again as they are.
auto c_RuMnPrProfilDefSeznam::FindGiven(const Condition& isAsked) const -> SectionSet {
    // Walks along the axis one section behind, so that each is judged with the next one known.
    // before is the last section that stays, last the one directly in front. A section found to be
    // given doesn't become before: in A, B, C, D, once B is given, C is compared with A and D, so
    // that what remains is enough to make both again.
    SectionSet given;
    const c_RuMnPrProfilDef *before = nullptr, *last = nullptr, *section = nullptr;
    // Those that don't pass on work wait here until the section in front of them is decided, for
    // only then is it known which one is before them.
    std::vector<const c_RuMnPrProfilDef*> atStep;  // between that section and the next
    const auto isGiven = [&](const c_RuMnPrProfilDef* one, const c_RuMnPrProfilDef* after) {
        return one->IsOfList() && isAsked(*one) && HoldsWhatBothHave(*one, before, after, FormerStationOf);
    };
    const auto decide = [&](const c_RuMnPrProfilDef* after) {
        if (section && !IsEndOfChosenGround(last, *section, after) && isGiven(section, after))
            given.insert(section);
        else
            before = section;
        for (const c_RuMnPrProfilDef* one : std::exchange(atStep, {}))
            if (isGiven(one, after)) given.insert(one);
        last = std::exchange(section, after);
    };
    for (const c_RuMnPrProfilDef& one : Items())
        if (one.PassesWorkOn())
            decide(&one);
        else if (!one.IsAutomatic())
            atStep.push_back(&one);
    // Judges the last section, and those waiting behind it, with nothing after them.
    decide(nullptr);
    return given;
}

std::vector<c_RuMnPrProfilDef*> c_RuMnPrProfilDefSeznam::FindGivenBeside(double stac, double distance) const {
    const auto wayTo = [&](const c_RuMnPrProfilDef* one) { return std::abs(StationOf(*one) - stac); };
    const SectionSet given = FindGiven([&](const c_RuMnPrProfilDef& section) {
        return wayTo(&section) < distance && !IsAtEndOfAxis(StationOf(section));
    });
    // The set holds const pointers in no order. Going through the list gives writable ones by
    // station, so of two at the same distance, such as 20 and 40 around 30, the lower comes first.
    std::vector<c_RuMnPrProfilDef*> found;
    for (c_RuMnPrProfilDef& section : Items())
        if (given.contains(&section)) found.push_back(&section);
    std::ranges::stable_sort(found, {}, wayTo);
    return found;
}

// Takes out what the list no longer wants, but for the user's work.
int c_RuMnPrProfilDefSeznam::Withdraw(const Condition& isUnwanted) {
    return TakeOut(FindGiven(isUnwanted));
}

int c_RuMnPrProfilDefSeznam::TakeOut(const SectionSet& sections) {
    if (sections.empty()) return 0;
    // Has to be asked before the sections go, since NoteEndOfWork compares it with what is left.
    const bool hadIdle = HasIdle();
    // A stable partition leaves those that stay sorted by station, as lookups need them.
    const auto gone = std::ranges::stable_partition(
        m_definitions, [&](const Definition& one) { return !sections.contains(one.get()); });
    for (Definition& one : gone) {
        one->ForgetGround();
        m_withdrawn.push_back(std::move(one));
    }
    // The slots were emptied by the moves above, so they must be gone before HasIdle, called by
    // NoteEndOfWork, goes through the list again.
    m_definitions.erase(gone.begin(), gone.end());
    NoteEndOfWork(hadIdle);
    MarkModified();
    Renumber();
    return static_cast<int>(sections.size());
}

bool c_RuMnPrProfilDefSeznam::RemoveAt(int index) {
    if (!GetAt(index)) return false;
    if (!GetAt(index)->IsAutomatic()) MarkModified();
    // Tells the settings not to fill this place again. The section itself is deleted and not put
    // into m_withdrawn, so TakeBack can't return it.
    KeepFree(*GetAt(index));
    m_definitions.erase(m_definitions.begin() + index);
    Renumber();
    return true;
}

bool c_RuMnPrProfilDefSeznam::RemoveAll() {
    RemoveIf([](const c_RuMnPrProfilDef&) { return true; });
    // Nothing of the old sections may come back, and with no places kept free the settings can
    // fill every station anew.
    m_withdrawn.clear();
    m_keptFree.clear();
    m_endedWork = false;
    m_numberFrom.reset();
    return true;
}

int c_RuMnPrProfilDefSeznam::RemoveByFlags(std::uint32_t mask) {
    // Unlike Withdraw this doesn't ask whether a section holds the user's work, and it keeps no
    // place free.
    return RemoveIf([&](const c_RuMnPrProfilDef& definition) { return definition.HasFlags(mask); });
}

int c_RuMnPrProfilDefSeznam::RemoveIntervalDefs() {
    return Withdraw([](const c_RuMnPrProfilDef& section) { return section.HasFlags(Flag::AtInterval); });
}

int c_RuMnPrProfilDefSeznam::RemoveAtCurveMainPoints(const c_RuMnKrivina* curve) {
    return Withdraw([&](const c_RuMnPrProfilDef& definition) {
        return definition.HasFlags(Flag::AtMainPoint) && (!curve || definition.GetRelativeKrivina() == curve);
    });
}

void c_RuMnPrProfilDefSeznam::SetInterval(double interval) {
    // Written this way round so that a value that isn't a number is refused too.
    if (!(interval >= 0)) return;
    if (std::exchange(m_interval, interval) == interval) {
        AddIntervalDefs();  // after the removal of all
        return;
    }
    RemakeIntervalDefs();
}

void c_RuMnPrProfilDefSeznam::SetStartStac(double stac) {
    if (stac == m_startStac) return;
    m_startStac = stac;
    RemakeIntervalDefs();
}

// The new ones come first, and take over what those have between which they stand.
void c_RuMnPrProfilDefSeznam::RemakeIntervalDefs() {
    MarkModified();
    ForgetFreeStations();
    // Noted before anything is added: GoOnBeyondEnds has to know which sections were the first and
    // the last.
    const SectionPlaces before = TakePlaces();
    AddIntervalDefs();
    GoOnBeyondEnds(before);
    // From an interval of 20 to 25 on a road of 100, the sections at 25, 50 and 75 have been added
    // by now. Those at 20, 40, 60 and 80 go unless they hold work, and 0 and 100 stay as they are
    // still regular.
    const RegularStations regular = FindRegularStations();
    Withdraw([&](const c_RuMnPrProfilDef& section) {
        return section.HasFlags(Flag::AtInterval) && !regular.Has(StationOf(section));
    });
    AddIntervalDefs();  // where one stood nearby that had kept its place, and isn't needed any more
    Renumber();
}

void c_RuMnPrProfilDefSeznam::SetAtCurveMainPoints(bool on) {
    // Only a real change forgets the main points that the user has cleared; setting the same value
    // again leaves them free.
    if (std::exchange(m_atCurveMainPoints, on) != on) {
        MarkModified();
        std::erase_if(m_keptFree,
                      [](const c_RuMnAlgnPosDefinition& place) { return place.GetRelativePos(); });
    }
    if (!on) {
        // Some may have stood for a regular one.
        if (RemoveAtCurveMainPoints(nullptr) > 0) AddIntervalDefs();
    } else if (m_alignment) {
        const SectionPlaces before = TakePlaces();
        for (const c_RuMnKrivina& curve : m_alignment->Items()) AddAtCurveMainPointsRelative(&curve);
        GoOnBeyondEnds(before);
    }
    Renumber();
}

void c_RuMnPrProfilDefSeznam::SetSampling(const Sampling& sampling) {
    if (std::exchange(m_sampling, sampling) != sampling) MarkModified();
}

void c_RuMnPrProfilDefSeznam::Renumber() {
    const int first =
        m_designObject ? m_designObject->GetNastavitve().GetInt(Setting::FirstSectionNumber) : -1;
    // Only notes that names are due, so that many insertions cost one numbering. No design object
    // or a negative setting starts at 1, while 0 is a first number like any other.
    m_numberFrom = first < 0 ? 1 : first;
}

// A number of the row that the user has given to a section is that one's, wherever it stands.
void c_RuMnPrProfilDefSeznam::GiveNames() const {
    if (!m_numberFrom) return;
    // The request is cleared first, so a further call returns at once. The wide type keeps a large
    // first number from overflowing while counting up.
    std::int64_t number = *std::exchange(m_numberFrom, std::nullopt);
    const auto nameOf = [](std::int64_t numbered) { return "P" + std::to_string(numbered); };
    std::set<std::string, LessNoCase> byUser, taken;
    std::int64_t end = number;
    for (const c_RuMnPrProfilDef& definition : Items()) {
        if (definition.HasFlags(Flag::NamedByUser)) byUser.insert(definition.m_name);
        // The row can't get past this end: each fixed section uses up at most one number or
        // accounts for one that is skipped.
        end += !definition.IsAutomatic();
    }
    if (!byUser.empty())
        for (std::int64_t i = number; i < end; ++i)
            if (byUser.contains(nameOf(i))) taken.insert(nameOf(i));

    int automatic = 0;
    for (c_RuMnPrProfilDef& definition : Items()) {
        // These have a row of their own and use up no number of the fixed ones.
        if (definition.IsAutomatic()) {
            definition.m_name = "D" + std::to_string(++automatic);
            continue;
        }
        const bool isByUser = definition.HasFlags(Flag::NamedByUser);
        // With a second of three sections named "P2", the row is P1, P2, P3: the name holds its
        // number and is passed over. Named "Bridge", it uses up the number 2 at its place, and the
        // third is again P3.
        if (isByUser && taken.contains(definition.m_name)) continue;
        while (taken.contains(nameOf(number))) ++number;
        if (!isByUser) definition.m_name = nameOf(number);
        ++number;
    }
}

void c_RuMnPrProfilDefSeznam::SortByStac() {
    const auto station = [](const Definition& definition) { return StationOf(*definition); };
    if (std::ranges::is_sorted(m_definitions, {}, station)) return;
    // Names still due are given in the old order, since numbering after the sort would hand the
    // sections other numbers.
    GiveNames();
    std::ranges::stable_sort(m_definitions, {}, station);
}
