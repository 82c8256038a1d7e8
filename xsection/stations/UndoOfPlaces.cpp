#include "xsection/stations/UndoOfPlaces.h"

#include "alignment/Alignment.h"
#include "alignment/undo/UndoManager.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/StationList.h"

namespace {

bool IsSameDefinition(const c_RuMnAlgnPosDefinition& a, const c_RuMnAlgnPosDefinition& b) {
    const double *const stac = a.GetDefStac(), *const otherStac = b.GetDefStac();
    const c_RuMnKrivRelativePos *const relative = a.GetRelativePos(), *const otherRelative =
                                                                          b.GetRelativePos();
    return a.GetKind() == b.GetKind() && (!stac || *stac == *otherStac) &&
           (!relative || (relative->GetKrivina() == otherRelative->GetKrivina() &&
                          relative->GetKind() == otherRelative->GetKind() &&
                          relative->GetValue() == otherRelative->GetValue()));
}

bool AreSame(const SectionPlaces& places, const SectionPlaces& others) {
    return std::ranges::equal(places, others, [](const auto& one, const auto& other) {
        return one.first == other.first && one.second.work == other.second.work &&
               IsSameDefinition(one.second.position, other.second.position);
    });
}

// What an edit of the axis has made of the sections: those that it has moved, added or withdrawn.
struct ChangedPlaces {
    SectionPlaces before, after;
};

void DropCommon(ChangedPlaces& places) {
    std::erase_if(places.before, [&](const auto& one) {
        const auto now = places.after.find(one.first);
        if (now == places.after.end() || !IsSameDefinition(now->second.position, one.second.position))
            return false;
        places.after.erase(now);
        return true;
    });
}

// Beyond the ends that the road had before an edit, and as that has left them: they hold what stands in all.
std::unordered_set<const c_RuMnPrProfilDef*> FindAddedAtEnds(const c_RuMnPrProfilDefSeznam& sections,
                                                             const ChangedPlaces& places) {
    const auto isAdded = [&](const c_RuMnPrProfilDef& section) {
        const auto now = places.after.find(section.GetId().GetId());
        return section.IsAutomatic() || (now != places.after.end() && !places.before.contains(now->first) &&
                                         RecordOfWork(section) == now->second.work);
    };
    std::unordered_set<const c_RuMnPrProfilDef*> added;
    const auto addUpToFormerEnd = [&](auto&& inwards) {
        for (const c_RuMnPrProfilDef& section : inwards)
            if (!isAdded(section))
                return;
            else if (!section.IsAutomatic())
                added.insert(&section);
    };
    addUpToFormerEnd(sections.Items());
    addUpToFormerEnd(sections.Items() | std::views::reverse);
    return added;
}

}  // namespace

void c_RuMnPrProfilDefSeznam::LetUndoTakeBack(const EditOfPlaces& edit) const {
    c_RuUndoManager::GetInstance()->AddConsequence(*m_alignment, [owner = m_designObject->GetId(), edit] {
        if (auto* const object = FindObject<SectionedRoute>(owner))
            object->GetPrProfilDefSeznam().TakeBackPlaces(edit);
    });
}

SectionPlaces c_RuMnPrProfilDefSeznam::TakePlaces() const {
    SectionPlaces places;
    places.endedWork = m_endedWork;
    for (const c_RuMnPrProfilDef& section : Items())
        if (!section.IsAutomatic())
            places.emplace(
                section.GetId().GetId(),
                SectionPlace{section.GetPosition(), RecordOfWork(section), section.m_sampledPosition,
                             section.m_sampledRevision, section.m_stoodOnAxis});
    return places;
}

// One record serves for all edits between which nothing has changed.
std::shared_ptr<const SectionPlaces> c_RuMnPrProfilDefSeznam::SharePlaces() const {
    auto places = std::make_shared<const SectionPlaces>(TakePlaces());
    return m_axisEdits && AreSame(*m_axisEdits->after, *places) ? m_axisEdits->after : places;
}

// Those of these places that the list had no more use for.
auto c_RuMnPrProfilDefSeznam::BringBack(const SectionPlaces& places) -> SectionSet {
    const auto isElsewhere = [&](const Definition& one) { return !places.contains(one->GetId().GetId()); };
    const auto back = std::ranges::stable_partition(m_withdrawn, isElsewhere);
    SectionSet sections;
    for (const Definition& one : back) sections.insert(one.get());
    std::ranges::move(back, std::back_inserter(m_definitions));
    m_withdrawn.erase(back.begin(), back.end());
    NoteEndOfWork(false);
    return sections;
}

void c_RuMnPrProfilDefSeznam::GoBackTo(const SectionPlaces& then) {
    BringBack(then);
    SectionSet added;
    for (c_RuMnPrProfilDef& section : Items()) {
        const auto place = then.find(section.GetId().GetId());
        if (place != then.end())
            section.StandAsThen(place->second);
        else if (!section.IsAutomatic())
            added.insert(&section);
    }
    TakeOut(added);
    std::ranges::stable_sort(m_definitions, {}, [](const Definition& one) {
        const c_RuMnAlgnPosition& stood = one->GetSampledPosition();
        return stood.HasStac() ? stood.GetStac() : NoStation;
    });
}

// Where the sections stood before the edits that follow each other; those begin here when there are none.
AxisEdits c_RuMnPrProfilDefSeznam::GoBackToFirstEdit(const std::shared_ptr<const SectionPlaces>& now) {
    const std::shared_ptr<const AxisEdits> edits = m_axisEdits;
    const auto holdsWork = [](const auto& one) { return !one.second.work.empty(); };
    if (!edits || edits->after != now || std::ranges::none_of(*edits->before, holdsWork))
        return {now, nullptr, {}};
    GoBackTo(*edits->before);
    return *edits;
}

// All is as it was, and so are the edits that count as one, unless the user has changed the sections since.
void c_RuMnPrProfilDefSeznam::TakeBackPlaces(const EditOfPlaces& edit) {
    if (!AreSame(*edit.after, TakePlaces())) return TakeBackAroundChanges(edit);
    GoBackTo(*edit.before);
    m_endedWork = edit.before->endedWork;
    m_axisEdits = edit.former;
    // Of a step with several edits, the axis is back as it was before the first of them.
    const auto isBack = [&](c_RuMnPrProfilDef& section) {
        section.AttachToAlignment(m_alignment);
        const auto then = edit.before->find(section.GetId().GetId());
        return then == edit.before->end() || !then->second.wasOnAxis ||
               section.GetPosition().GetPoint().IsEqual(then->second.stood.GetPoint());
    };
    if (!std::ranges::all_of(Items(), isBack)) return;
    for (c_RuMnPrProfilDef& section : Items()) section.NotePlace();
    SortAndNumber();
    m_takenBackTo = m_alignment->GetRevision();
}

// What the edit has added goes, what it has withdrawn comes back, and what it has moved stands where it
// stood. What the user has made or moved since keeps its place in the plan.
void c_RuMnPrProfilDefSeznam::TakeBackAroundChanges(const EditOfPlaces& edit) {
    ChangedPlaces places{*edit.before, *edit.after};
    DropCommon(places);
    const auto findIn = [](const SectionPlaces& known, const c_RuMnPrProfilDef& section) {
        const auto found = known.find(section.GetId().GetId());
        return found == known.end() ? nullptr : &found->second;
    };
    m_axisEdits.reset();
    TakeOut(FindAddedAtEnds(*this, places));
    SectionSet given = FindGiven([](const c_RuMnPrProfilDef&) { return true; });
    given.merge(BringBack(places.before));

    SectionSet added;
    for (c_RuMnPrProfilDef& section : Items()) {
        if (section.IsAutomatic()) continue;
        const SectionPlace* const then = findIn(places.before, section);
        const SectionPlace* const now = findIn(places.after, section);
        const std::string work = now ? RecordOfWork(section) : "";
        const bool hasNewWork = !work.empty() && work != now->work;
        if (then && !hasNewWork && (!now || IsSameDefinition(now->position, section.GetPosition())))
            section.m_position = then->position;
        else if (hasNewWork || !given.contains(&section))
            section.KeepPlace();
        else if (now)
            added.insert(&section);
    }
    TakeOut(added);
    SortByStac();
    TakeOut(FindMisplaced(given));
    for (c_RuMnPrProfilDef& section : Items()) {
        section.AttachToAlignment(m_alignment);
        section.NotePlace();
    }
    UpdateAfterAlignmentChange(m_alignment, AlignmentChange::Changed, nullptr);
}
