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

void DropCommon(EditedPlaces& places) {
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
                                                             const EditedPlaces& places) {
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

UndoOfPlaces::UndoOfPlaces(c_RuMnPrProfilDefSeznam& sections)
    : m_sections(sections), m_places{sections.TakePlaces(), {}} {}

UndoOfPlaces::~UndoOfPlaces() {
    m_places.after = m_sections.TakePlaces();
    DropCommon(m_places);
    if (m_places.before.empty() && m_places.after.empty()) return;
    const c_RuMnBaseObjectId owner = m_sections.GetDesignObject()->GetId();
    c_RuUndoManager::GetInstance()->AddConsequence(
        *m_sections.GetAlignment(), [owner, places = std::move(m_places)] {
            if (auto* const object = FindObject<SectionedRoute>(owner))
                object->GetPrProfilDefSeznam().TakeBackPlaces(places);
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

// Where the sections stood before the edits that follow each other; those begin here when there are none.
std::unique_ptr<AxisEdits> c_RuMnPrProfilDefSeznam::GoBackToFirstEdit(const SectionPlaces& now) {
    std::unique_ptr<AxisEdits> edits = std::move(m_axisEdits);
    const auto isUnchanged = [](const auto& one, const auto& other) {
        return one.first == other.first && one.second.work == other.second.work &&
               IsSameDefinition(one.second.position, other.second.position);
    };
    const auto holdsWork = [](const auto& one) { return !one.second.work.empty(); };
    if (!edits || std::ranges::none_of(edits->before, holdsWork) ||
        !std::ranges::equal(edits->after, now, isUnchanged)) {
        edits = std::make_unique<AxisEdits>();
        edits->before = now;
        return edits;
    }
    BringBack(edits->before);
    SectionSet added;
    for (c_RuMnPrProfilDef& section : Items()) {
        const auto then = edits->before.find(section.GetId().GetId());
        if (then != edits->before.end())
            section.StandAsThen(then->second);
        else if (!section.IsAutomatic())
            added.insert(&section);
    }
    TakeOut(added);
    std::ranges::stable_sort(m_definitions, {}, [](const Definition& one) {
        const c_RuMnAlgnPosition& stood = one->GetSampledPosition();
        return stood.HasStac() ? stood.GetStac() : NoStation;
    });
    return edits;
}

// What the edit has added goes, what it has withdrawn comes back, and what it has moved stands where it
// stood. What the user has made or moved since keeps its place in the plan.
void c_RuMnPrProfilDefSeznam::TakeBackPlaces(const EditedPlaces& places) {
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
