// How the sections follow an edit of the axis: one rule for all. What is the user's keeps its place in the
// plan, and with it the sections beside which his work begins, ends or changes, so that a wall stays as long
// as it was. The others go to the regular station that is nearest to where they stood, or with their curve.
// What isn't wanted any more waits for undo, and for an edit that wants it again.

#include "alignment/Alignment.h"
#include "alignment/Overlong.h"
#include "alignment/positions/AxisEnd.h"
#include "alignment/route/Route.h"
#include "platform/os/Format.h"
#include "platform/os/System.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/RegularStations.h"
#include "xsection/stations/SectionsToName.h"
#include "xsection/stations/StationList.h"
#include "xsection/stations/StretchEnds.h"
#include "xsection/stations/UndoOfPlaces.h"
#include "xsection/stations/WaterLevel.h"

namespace {

using Flag = PrProfilDefFlag;

// On the axis as it is now.
double StationWhereItStood(const c_RuMnPrProfilDef& section, const c_RuMnAlignment& axis) {
    const KnownPlace then = section.GetSampledPlace();
    return axis.IsEmpty() ? then.stac : axis.GetStacOfPlace(then);
}

// One that has kept its place through an earlier edit goes on from that, as a stretch does.
double StationToKeep(const c_RuMnPrProfilDef& section, const c_RuMnAlignment& axis) {
    const bool hasKeptPlace = section.GetPosition().GetKind() == PositionKind::FollowingStation;
    return hasKeptPlace ? StationOf(section) : StationWhereItStood(section, axis);
}

bool StoodAtEndOfStretch(const c_RuMnPrProfilDef& section, const c_RuMnAlignment& axis) {
    const auto* const one = dynamic_cast<const SectionWithStretches*>(&section);
    return one && one->IsEndOfStretch(StationToKeep(section, axis));
}

// Sections beyond have no height: without this one the road's first or last metres would be lost.
bool StoodAtEndOfGradeLine(const c_RuMnPrProfilDef& section, const c_RuMnAlignment& axis) {
    const double stac = StationToKeep(section, axis);
    const bool isOnAxis = stac > -SameStation && stac < axis.GetEndStac() + SameStation;
    return isOnAxis && BeginsOrEndsAt(section.GetDesignObject()->GetNiveleta(), stac);
}

// An end of the road that hardly moves takes its section along: a second one would come to stand beside it.
bool GoesWithEnd(const c_RuMnPrProfilDef& section, const c_RuMnAlignment& axis) {
    if (!section.GetPosition().GetRelativePos() || HasLostItsCurve(section.GetPosition())) return false;
    const double stac = StationOf(section);
    const bool isAtEnd = stac < SameStation || std::abs(stac - axis.GetEndStac()) < SameStation;
    return isAtEnd && std::abs(StationWhereItStood(section, axis) - stac) < SlightMoveOfEnd;
}

// Those whose main points an edit may have made or drawn apart: the changed curve and its neighbours, and
// after an insertion all that are new. After an edit of the whole axis, those that had sections.
std::vector<const c_RuMnKrivina*> CurvesToComplete(const c_RuMnPrProfilDefSeznam& sections,
                                                   const AxisEdits& edits) {
    std::unordered_set<const c_RuMnKrivina*> known;
    for (const c_RuMnPrProfilDef& section : sections.Items()) known.insert(section.GetRelativeKrivina());
    std::vector<const c_RuMnKrivina*> curves;
    for (const c_RuMnKrivina& curve : sections.GetAlignment()->Items()) {
        const auto isTouchedBy = [&](const AxisEdits::Edit& edit) {
            const auto* const changed = edit.curve.GetObjectPtr<c_RuMnKrivina>();
            if (!changed) return known.contains(&curve);
            return std::abs(curve.GetIndex() - changed->GetIndex()) <= 1 ||
                   (edit.change == AlignmentChange::Inserted && !known.contains(&curve));
        };
        if (std::ranges::any_of(edits.edits, isTouchedBy)) curves.push_back(&curve);
    }
    return curves;
}

// The ends of the road that had a section. That may have stood for the end of a curve too, or for a regular
// station, and goes along with that: another one must come in its place.
std::vector<const c_RuMnKrivina*> FindEndsWithSection(const c_RuMnPrProfilDefSeznam& sections) {
    const c_RuMnAlignment& axis = *sections.GetAlignment();
    std::vector<const c_RuMnKrivina*> ends;
    for (const auto& [curve, stac] :
         {std::pair(axis.GetFirstKrivina(), 0.0), std::pair(axis.GetLastKrivina(), axis.GetEndStac())}) {
        const auto stoodThere = [&](const c_RuMnPrProfilDef& section) {
            return !section.IsAutomatic() && section.GetSampledPosition().HasPoint() &&
                   std::abs(StationWhereItStood(section, axis) - stac) < SameStation;
        };
        if (curve && std::ranges::any_of(sections.Items(), stoodThere)) ends.push_back(curve);
    }
    return ends;
}

// The new ones at an end of the road, where the user has left the stretch before them without any: the totals
// count that too. They hardly change by a single one that he has deleted.
void TellOfNewBeyondDeleted(const c_RuMnPrProfilDefSeznam& sections, const SectionPlaces& before,
                            std::span<const c_RuMnAlgnPosDefinition> keptFree) {
    const auto isNew = [&](const c_RuMnPrProfilDef& one) { return !before.contains(one.GetId().GetId()); };
    std::vector<const c_RuMnPrProfilDef*> former;
    for (const c_RuMnPrProfilDef& one : sections.Items())
        if (!one.IsAutomatic() && !isNew(one) && one.GetPosition().IsValid()) former.push_back(&one);
    if (former.empty()) return;

    const double first = StationOf(*former.front()), last = StationOf(*former.back());
    SectionsToName beyond(SectionText::BeyondDeleted);
    for (const c_RuMnPrProfilDef& one : sections.Items()) {
        const double stac = StationOf(one), from = std::min(stac, last), to = std::max(stac, first);
        const auto isBetween = [&](const c_RuMnAlgnPosDefinition& place) {
            return !HasLostItsCurve(place) && place.IsValid() && place.GetStac() > from &&
                   place.GetStac() < to;
        };
        const bool isBeyond = stac < first || stac > last;
        if (isBeyond && !one.IsAutomatic() && isNew(one) && std::ranges::count_if(keptFree, isBetween) > 1)
            beyond.Add(one, stac);
    }
    beyond.Tell();
}

// How far the sections stood from those beside them, in an earlier state of the axis.
class FormerWays {
public:
    FormerWays(const SectionPlaces& places, const c_RuMnPrProfilDefSeznam& sections) {
        std::vector<std::pair<double, std::int64_t>> row;
        for (const auto& [id, place] : places)
            if (place.wasOnAxis) row.emplace_back(place.stood.GetStac(), id);
        std::ranges::sort(row);
        for (std::size_t i = 1; i < row.size(); ++i)
            m_ways[row[i - 1].second].next = m_ways[row[i].second].previous = row[i].first - row[i - 1].first;
        // Those that are still there stand in the other order on an axis that was turned.
        std::vector<double> stood;
        for (const c_RuMnPrProfilDef& one : sections.Items())
            if (const auto then = places.find(one.GetId().GetId());
                then != places.end() && then->second.wasOnAxis)
                stood.push_back(then->second.stood.GetStac());
        m_isTurned = !stood.empty() && stood.front() > stood.back();
    }

    // By how much it's farther now, with a minus for less. Nothing when there was none on that side.
    std::optional<double> ChangeOf(const c_RuMnPrProfilDef& section,
                                   const c_RuMnPrProfilDef& neighbour) const {
        const auto its = m_ways.find(section.GetId().GetId());
        const double way = StationOf(neighbour) - StationOf(section);
        if (its == m_ways.end()) return std::nullopt;
        const std::optional<double>& then = (way > 0) != m_isTurned ? its->second.next : its->second.previous;
        return then ? std::optional(std::abs(way) - *then) : std::nullopt;
    }

private:
    struct Ways {
        std::optional<double> previous, next;
    };
    std::map<std::int64_t, Ways> m_ways;
    bool m_isTurned = false;
};

// What the user has drawn up to a section counts halfway on to the next one. Where that has come much nearer,
// or has gone farther off, the totals change. An edit that takes back the ones before it changes none.
void TellOfOtherReach(const c_RuMnPrProfilDefSeznam& sections, const SectionPlaces& before,
                      const SectionPlaces& first) {
    constexpr double LeastChange = 1;
    const FormerWays waysBefore(before, sections), waysAtFirst(first, sections);
    SectionsToName cutShort(SectionText::WorkCutShort), reachesOn(SectionText::WorkReachesOn);
    const auto compare = [&](const c_RuMnPrProfilDef& end, const c_RuMnPrProfilDef& neighbour) {
        const auto sinceBefore = waysBefore.ChangeOf(end, neighbour),
                   sinceFirst = waysAtFirst.ChangeOf(end, neighbour);
        const auto [least, most] = std::minmax(
            {sinceBefore.value_or(sinceFirst.value_or(0)), sinceFirst.value_or(sinceBefore.value_or(0))});
        const bool isNearer = most < -LeastChange;
        const bool isFarther = least > LeastChange;
        if ((!isNearer && !isFarther) || !LacksElementsOf(neighbour, end)) return;
        if (isNearer)
            cutShort.Add(neighbour, StationOf(neighbour));
        else
            reachesOn.Add(end, StationOf(end));
    };
    const c_RuMnPrProfilDef* last = nullptr;
    for (const c_RuMnPrProfilDef& one : sections.Items()) {
        if (one.IsAutomatic() || !one.GetPosition().HasPoint()) continue;
        if (last) {
            compare(*last, one);
            compare(one, *last);
        }
        last = &one;
    }
    cutShort.Tell();
    reachesOn.Tell();
}

}  // namespace

// One that waited beyond an end of the road doesn't count.
void c_RuMnPrProfilDefSeznam::GoOnBeyondEnds(const SectionPlaces& before) const {
    const auto stoodIdle = [](const auto& one) { return one.second.wasOnAxis && one.second.work.empty(); };
    if (before.endedWork || std::ranges::any_of(before, stoodIdle)) return;
    std::vector<const c_RuMnPrProfilDef*> former;
    for (const c_RuMnPrProfilDef& section : Items())
        if (const auto then = before.find(section.GetId().GetId());
            then != before.end() && then->second.wasOnAxis && section.PassesWorkOn())
            former.push_back(&section);
    for (c_RuMnPrProfilDef& section : Items())
        if (!section.IsAutomatic() && !before.contains(section.GetId().GetId()))
            TakeWhatAllHave(section, former);
}

void c_RuMnPrProfilDefSeznam::FollowAxis(const AxisEdits& edits) {
    const std::vector<const c_RuMnKrivina*> ends = FindEndsWithSection(*this);
    const SectionSet given = FindGiven([](const c_RuMnPrProfilDef&) { return true; });
    const SectionSet movable = FindMovable(given);
    std::vector<c_RuMnPrProfilDef*> staying;
    for (c_RuMnPrProfilDef& section : Items())
        if (!section.IsAutomatic() && !movable.contains(&section)) staying.push_back(&section);
    SectionSet unwanted = KeepPlaces(staying, given);

    RegularStations regular(m_startStac, m_interval, m_alignment->GetEndStac());
    for (const c_RuMnAlgnPosDefinition& place : m_keptFree) regular.Take(place);
    // One at the end of a road that was turned has the station of its start: it takes what is left.
    const auto takeStations = [&](bool atMainPoint) {
        for (const c_RuMnPrProfilDef* const section : staying)
            if (!given.contains(section) && section->HasFlags(Flag::AtMainPoint) == atMainPoint)
                regular.Take(section->GetPosition());
    };
    takeStations(false);
    for (const c_RuMnPrProfilDef* const section : staying) {
        if (!given.contains(section)) continue;
        const bool hasStation = regular.Take(section->GetPosition()) || regular.Has(StationOf(*section));
        const bool isBeyondEnd = !section->GetPosition().HasPoint() && !section->HoldsUserWork();
        if (!hasStation || isBeyondEnd) unwanted.insert(section);
    }
    takeStations(true);
    for (c_RuMnPrProfilDef& section : Items())
        if (movable.contains(&section) && !GoWhereWanted(section, regular)) unwanted.insert(&section);
    TakeOut(unwanted);
    SortByStac();
    std::vector<const c_RuMnKrivina*> curves = CurvesToComplete(*this, edits);
    std::ranges::copy(ends, std::back_inserter(curves));
    const SectionSet misplaced = FindMisplaced(movable, given);
    for (const c_RuMnPrProfilDef* const section : misplaced) curves.push_back(section->GetRelativeKrivina());
    TakeOut(misplaced);
    if (m_atCurveMainPoints)
        for (const c_RuMnKrivina* one : curves)
            if (!IsLeftOut(one)) AddAtCurveMainPointsRelative(one);
    AddIntervalDefs();
    GoOnBeyondEnds(*edits.before);
}

// Who has deleted all sections at the curve's main points, as where another contractor builds, wants none at
// those that it gets later.
bool c_RuMnPrProfilDefSeznam::IsLeftOut(const c_RuMnKrivina* curve) const {
    const auto isThere = [&](const c_RuMnPrProfilDef& section) {
        return section.HasFlags(Flag::AtMainPoint) && section.GetRelativeKrivina() == curve;
    };
    return std::ranges::any_of(m_keptFree,
                               [&](auto& place) { return place.GetRelativeKrivina() == curve; }) &&
           std::ranges::none_of(Items(), isThere);
}

// Of those that the list can make again, the ones that have no place of their own. Where the user's work
// begins, ends or changes, all have one from the regular section before to the next regular one: how far that
// work reaches depends on them, and on no other coming to stand between. So has one where the grade line or a
// stretch of other constants begins or ends, and one for which the water was calculated.
auto c_RuMnPrProfilDefSeznam::FindMovable(const SectionSet& given) const -> SectionSet {
    const RegularStations regular(m_startStac, m_interval, m_alignment->GetEndStac());
    SectionSet movable, besideStep;
    std::vector<const c_RuMnPrProfilDef*> sinceRegular = {nullptr};
    bool hasStep = false;
    const auto goOnTo = [&](const c_RuMnPrProfilDef* section) {
        hasStep |= !HoldSameWork(sinceRegular.back(), section);
        sinceRegular.push_back(section);
        if (section && !regular.IsGivenTo(section->GetPosition())) return;
        if (std::exchange(hasStep, false)) besideStep.insert(sinceRegular.begin(), sinceRegular.end());
        sinceRegular = {section};
    };
    for (const c_RuMnPrProfilDef& section : Items())
        if (section.PassesWorkOn()) goOnTo(&section);
    goOnTo(nullptr);

    for (const c_RuMnPrProfilDef* const section : given) {
        const bool isAtStep = !section->HasFlags(Flag::AtMainPoint) && besideStep.contains(section);
        const bool hasPlace =
            section->PassesWorkOn() && (isAtStep || StoodAtEndOfStretch(*section, *m_alignment) ||
                                        StoodAtEndOfGradeLine(*section, *m_alignment));
        if (!hasPlace && !GetWaterLevel(*section)) movable.insert(section);
    }
    return movable;
}

// Places that were found on different axes may come to lie in another order than they had. Then the user's
// sections go back to where they last stood, for those places are in order. What the list can make again
// gives way: it is no longer among those that stay.
auto c_RuMnPrProfilDefSeznam::KeepPlaces(std::vector<c_RuMnPrProfilDef*>& staying,
                                         const SectionSet& given) const -> SectionSet {
    for (c_RuMnPrProfilDef* const section : staying)
        if (!GoesWithEnd(*section, *m_alignment)) section->KeepPlace();
    const auto isOfUser = [&](const c_RuMnPrProfilDef* section) {
        return !given.contains(section) || GetWaterLevel(*section);
    };
    std::vector<c_RuMnPrProfilDef*> ofUser;
    std::ranges::copy_if(staying, std::back_inserter(ofUser), isOfUser);
    const bool isTurned = !ofUser.empty() && StationOf(*ofUser.front()) > StationOf(*ofUser.back());
    const auto isInOrder = [&](const c_RuMnPrProfilDef* before, const c_RuMnPrProfilDef* after) {
        if (isTurned) std::swap(before, after);
        return !before || !after || StationOf(*before) <= StationOf(*after);
    };
    SectionSet known;
    for (bool isChanged = true; std::exchange(isChanged, false);) {
        for (std::size_t i = 1; i < ofUser.size(); ++i) {
            if (isInOrder(ofUser[i - 1], ofUser[i])) continue;
            for (c_RuMnPrProfilDef* const section : {ofUser[i - 1], ofUser[i]}) {
                if (!known.insert(section).second) continue;
                section->KeepLastPlace();
                isChanged = true;
            }
        }
    }

    SectionSet givingWay;
    const c_RuMnPrProfilDef* before = nullptr;
    for (auto one = staying.begin(); one != staying.end(); ++one) {
        const auto next = std::find_if(one, staying.end(), isOfUser);
        if (next == one)
            before = *one;
        else if (!isInOrder(before, *one) || !isInOrder(*one, next == staying.end() ? nullptr : *next))
            givingWay.insert(*one);
    }
    std::erase_if(staying, [&](const c_RuMnPrProfilDef* section) { return givingWay.contains(section); });
    return givingWay;
}

// False when the list has no more use for it.
bool c_RuMnPrProfilDefSeznam::GoWhereWanted(c_RuMnPrProfilDef& section, RegularStations& regular) const {
    if (section.HoldsUserWork()) section.TieWhereItStood();
    if (HasKeptPlace(section))
        if (const auto places = FindMainPoints(StationOf(section), SlightMoveOfEnd); !places.empty())
            section.m_position = places.front();
    if (section.GetPosition().GetRelativePos())
        return m_atCurveMainPoints && !HasLostItsCurve(section.GetPosition());
    if (!section.HasFlags(Flag::AtInterval)) return false;
    if (IsOverlong(*m_alignment)) return true;  // a mistyped coordinate, which costs no sections
    const double* const stac = regular.TakeNearest(StationWhereItStood(section, *m_alignment));
    if (stac) section.m_position.SetDefStac(*stac, false);
    return stac;
}

// Of the sections that the list can make again, those that have come to stand where the user's work is
// another, as when a curve takes its own along, or may be, beside a step of his wall, and those that share
// their station with a better one.
auto c_RuMnPrProfilDefSeznam::FindMisplaced(const SectionSet& movable, const SectionSet& given) const
    -> SectionSet {
    SectionSet misplaced;
    std::vector<const c_RuMnPrProfilDef*> between;
    const c_RuMnPrProfilDef* before = nullptr;
    const auto check = [&](const c_RuMnPrProfilDef* after) {
        // Up to an end of the road, they take their ground as the outermost one does.
        const c_RuMnPrProfilDef* const outermost = between.empty() ? nullptr
                                                   : !before       ? between.front()
                                                   : !after        ? between.back()
                                                                   : nullptr;
        for (const c_RuMnPrProfilDef* section : std::exchange(between, {}))
            if (section->HasFlags(Flag::AtStep) || IsEndOfChosenGround(outermost, *section, nullptr) ||
                !HoldsWhatBothHave(*section, before, after, StationOf))
                misplaced.insert(section);
        before = after;
    };
    for (const c_RuMnPrProfilDef& section : Items())
        if (movable.contains(&section))
            between.push_back(&section);
        else if (section.PassesWorkOn())
            check(&section);
    check(nullptr);

    const auto rankOf = [&](const c_RuMnPrProfilDef& section) {
        if (!movable.contains(&section)) return given.contains(&section) ? 2 : 3;
        return section.HasFlags(Flag::AtMainPoint) ? 1 : 0;
    };
    const c_RuMnPrProfilDef* last = nullptr;
    for (const c_RuMnPrProfilDef& section : Items()) {
        if (section.IsAutomatic() || misplaced.contains(&section)) continue;
        const bool isShared = last && StationOf(section) - StationOf(*last) < SameStation;
        if (isShared && rankOf(section) < 3 && rankOf(section) <= rankOf(*last)) {
            misplaced.insert(&section);
            continue;
        }
        if (isShared && rankOf(*last) < 3) misplaced.insert(last);
        last = &section;
    }
    return misplaced;
}

void c_RuMnPrProfilDefSeznam::UpdateAfterAlignmentChange(const c_RuMnAlignment* alignment,
                                                         AlignmentChange change, const c_RuMnKrivina* curve) {
    if (alignment != m_alignment || m_takenBackTo == alignment->GetRevision()) return;
    const std::shared_ptr<const SectionPlaces> before = SharePlaces();
    const std::shared_ptr<const AxisEdits> former = m_axisEdits;
    AxisEdits edits = GoBackToFirstEdit(before);
    edits.edits.push_back({change, c_RuMnObjectRef(curve)});
    FollowAxis(edits);

    SectionsToName offAxis(SectionText::OffAxis), groundLeft(SectionText::GroundLeftBehind);
    int number = 0;
    for (c_RuMnPrProfilDef& definition : Items()) {
        ++number;
        const c_Point2d before = definition.GetPosition().GetPoint();
        definition.AttachToAlignment(m_alignment);
        if (before.IsNotEqual(definition.GetPosition().GetPoint()))
            WriteDebugText(FormatText("Section %d has changed\n", number));
        const double stood = definition.GetSampledPosition().GetStac();
        if (!definition.NotePlace() && definition.HoldsUserWork()) offAxis.Add(definition, stood);
        if (const auto left = definition.TakeGroundLeft()) groundLeft.Add(definition, *left);
    }
    offAxis.Tell();
    groundLeft.Tell();
    SortAndNumber();
    TellOfNewBeyondDeleted(*this, *before, m_keptFree);
    TellOfOtherReach(*this, *before, *edits.before);
    edits.after = std::make_shared<const SectionPlaces>(TakePlaces());
    LetUndoTakeBack({before, edits.after, former});
    m_axisEdits = std::make_shared<const AxisEdits>(std::move(edits));
}

void c_RuMnPrProfilDefSeznam::SortAndNumber() {
    GetZeminApp()->GetDatabase().RemoveUnlistedTocke();
    SortByStac();
    Renumber();
}
