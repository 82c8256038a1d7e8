#include "xsection/stations/UndoOfPlaces.h"

#include "alignment/Alignment.h"
#include "alignment/undo/UndoManager.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/StationList.h"

namespace {

constexpr std::uint32_t Origin = PrProfilDefFlag::AtInterval | PrProfilDefFlag::AtMainPoint;

// Leaves those that the edit has changed.
void DropCommon(SectionPlaces& before, SectionPlaces& after) {
    std::erase_if(before.sections, [&](const auto& one) {
        const auto now = after.sections.find(one.first);
        if (now == after.sections.end() || !(now->second == one.second)) return false;
        after.sections.erase(now);
        return true;
    });
}

}  // namespace

bool SectionPlaces::Place::operator==(const Place& other) const {
    const double* const stac = definition.GetDefStac();
    const double* const otherStac = other.definition.GetDefStac();
    const c_RuMnKrivRelativePos* const relative = definition.GetRelativePos();
    const c_RuMnKrivRelativePos* const otherRelative = other.definition.GetRelativePos();
    return origin == other.origin && definition.GetKind() == other.definition.GetKind() &&
           (!stac || *stac == *otherStac) &&
           (!relative || (relative->GetKrivina() == otherRelative->GetKrivina() &&
                          relative->GetKind() == otherRelative->GetKind() &&
                          relative->GetValue() == otherRelative->GetValue()));
}

UndoOfPlaces::UndoOfPlaces(c_RuMnPrProfilDefSeznam& sections)
    : m_sections(sections), m_before(sections.TakePlaces()) {}

UndoOfPlaces::~UndoOfPlaces() {
    SectionPlaces after = m_sections.TakePlaces();
    DropCommon(m_before, after);
    if (m_before.sections.empty() && after.sections.empty()) return;
    const c_RuMnBaseObjectId owner = m_sections.GetDesignObject()->GetId();
    c_RuUndoManager::GetInstance()->AddConsequence(
        *m_sections.GetAlignment(), [owner, before = std::move(m_before), after = std::move(after)] {
            if (auto* const object = FindObject<SectionedRoute>(owner))
                object->GetPrProfilDefSeznam().TakeBackPlaces(after, before);
        });
}

SectionPlaces c_RuMnPrProfilDefSeznam::TakePlaces() const {
    SectionPlaces places{m_interval, {}};
    for (const c_RuMnPrProfilDef& section : Items())
        if (!section.IsAutomatic())
            places.sections[section.GetId().GetId()] = {section.GetFlags() & Origin, section.GetPosition()};
    return places;
}

// What the user has moved since stays where he has put it.
void c_RuMnPrProfilDefSeznam::TakeBackPlaces(const SectionPlaces& from, const SectionPlaces& to) {
    const auto idOf = [](const Definition& one) { return std::int64_t(one->GetId().GetId()); };
    Withdraw([&](const c_RuMnPrProfilDef& section) {
        const std::int64_t id = section.GetId().GetId();
        return from.sections.contains(id) && !to.sections.contains(id);
    });
    // The settings may have changed since.
    const auto isWanted = [&](const Definition& one) {
        const bool isAsked =
            one->HasFlags(PrProfilDefFlag::AtInterval) ? m_interval == to.interval : m_atCurveMainPoints;
        return isAsked && to.sections.contains(idOf(one));
    };
    const auto back = std::ranges::stable_partition(m_withdrawn, std::not_fn(isWanted));
    std::ranges::move(back, std::back_inserter(m_definitions));
    m_withdrawn.erase(back.begin(), back.end());

    for (const Definition& section : m_definitions) {
        const auto old = to.sections.find(idOf(section));
        if (old == to.sections.end()) continue;
        const auto moved = from.sections.find(idOf(section));
        const SectionPlaces::Place now{section->GetFlags() & Origin, section->GetPosition()};
        if (moved != from.sections.end() && !(moved->second == now)) continue;
        section->m_position = old->second.definition;
        section->SetFlags((section->GetFlags() & ~Origin) | old->second.origin);
    }
    StandWhereTheyAre();
}

// The next edit is followed from here.
void c_RuMnPrProfilDefSeznam::StandWhereTheyAre() {
    for (c_RuMnPrProfilDef& section : Items()) {
        section.AttachToAlignment(m_alignment);
        LetGroundFollow(section);
        section.NotePlace();
    }
    SortByStac();
    Renumber();
}
