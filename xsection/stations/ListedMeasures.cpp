#include "xsection/stations/ListedMeasures.h"

#include "xsection/stations/ListedStations.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double Rounding = 0.001;  // metres, in a list

using Sections = std::vector<c_RuMnPrProfilDef*>;

// None for a section of a kind that has no measures.
std::vector<double> PlannedFor(const c_RuMnPrProfilDef& section) {
    const auto* const measured = dynamic_cast<const MeasuredSection*>(&section);
    return measured ? measured->GetPlannedMeasures() : std::vector<double>();
}

// What runs on between two sections that have measures.
class Running {
public:
    Running(const c_RuMnPrProfilDef& before, const Sections& between, const c_RuMnPrProfilDef& after)
        : m_from(StationOf(before)),
          m_to(StationOf(after)),
          m_first(MeasuresOf(before)),
          m_last(MeasuresOf(after)),
          m_plannedFirst(PlannedFor(before)),
          m_plannedLast(PlannedFor(after)) {
        for (const c_RuMnPrProfilDef* const section : between) LeaveWhatRisesAndFalls(PlannedFor(*section));
    }

    // Where the listed values differ from the planned ones, so do those between them, by a share of both.
    // Otherwise what is planned goes on: a list gives the curve's own cant as well, at a few places of its
    // ramp.
    OwnMeasures At(const c_RuMnPrProfilDef& section) const {
        const double share = ShareBetween(StationOf(section), m_from, m_to);
        const std::vector<double> planned = PlannedFor(section);
        OwnMeasures measures(planned.size());
        for (std::size_t i = 0; i < planned.size(); ++i) {
            if (!m_first[i] || !m_last[i]) continue;
            const double first = *m_first[i] - m_plannedFirst[i], last = *m_last[i] - m_plannedLast[i];
            if (std::max(std::abs(first), std::abs(last)) <= Rounding) continue;
            const auto [least, most] = std::minmax({*m_first[i], *m_last[i], planned[i]});
            measures[i] = std::clamp(planned[i] + std::lerp(first, last, share), least, most);
        }
        return measures;
    }

private:
    // As the cant of a curve between the two does: the list says nothing about that.
    void LeaveWhatRisesAndFalls(const std::vector<double>& planned) {
        for (std::size_t i = 0; i < planned.size(); ++i) {
            const auto [least, most] = std::minmax(m_plannedFirst[i], m_plannedLast[i]);
            if (planned[i] < least - Rounding || planned[i] > most + Rounding) m_first[i].reset();
        }
    }

    double m_from;
    double m_to;
    OwnMeasures m_first;
    OwnMeasures m_last;
    std::vector<double> m_plannedFirst;
    std::vector<double> m_plannedLast;
};

bool HasAll(const c_RuMnPrProfilDef& section, const OwnMeasures& running) {
    const OwnMeasures own = MeasuresOf(section);
    const std::vector<double> planned = PlannedFor(section);
    for (std::size_t i = 0; i < own.size(); ++i)
        if (running[i] && std::abs(own[i].value_or(planned[i]) - *running[i]) > Rounding) return false;
    return true;
}

void TakeRunning(c_RuMnPrProfilDef& section, const Running& running) {
    auto* const measured = dynamic_cast<MeasuredSection*>(&section);
    if (!measured) return;
    measured->TakeOwnMeasures(running.At(section));
    section.SetFlags(section.GetFlags() | PrProfilDefFlag::HasRunningMeasures);
}

// Calls for each two ends that follow each other, with the sections between them.
void ForEachStretch(const c_RuMnPrProfilDefSeznam& sections, const ListedSections& ends, auto call) {
    const c_RuMnPrProfilDef* before = nullptr;
    Sections between;
    for (c_RuMnPrProfilDef& section : sections.Items()) {
        if (!ends.contains(&section)) {
            between.push_back(&section);
            continue;
        }
        if (before && !between.empty()) call(*before, between, section);
        before = &section;
        between.clear();
    }
}

bool HasMeasures(const c_RuMnPrProfilDef& section) {
    return std::ranges::any_of(MeasuresOf(section), [](const auto& own) { return own.has_value(); });
}

// From a list. What runs on through the program's own sections may have come with them.
bool HasOwnMeasures(const c_RuMnPrProfilDef& section) {
    return section.HasFlags(PrProfilDefFlag::NamedByUser) &&
           !section.HasFlags(PrProfilDefFlag::HasRunningMeasures) && HasMeasures(section);
}

}  // namespace

void ForgetFormerMeasures(c_RuMnPrProfilDefSeznam& sections, const ListedSections& listed,
                          const std::multiset<std::string, LessNoCase>& names) {
    Sections former;
    ForEachStretch(sections, listed, [&](const auto&, const Sections& between, const auto&) {
        std::ranges::copy_if(between, std::back_inserter(former),
                             [](const c_RuMnPrProfilDef* section) { return HasOwnMeasures(*section); });
    });
    const auto comesAgain = [&](const c_RuMnPrProfilDef* section) {
        return names.count(section->GetName()) == 1;
    };
    if (!std::ranges::all_of(former, comesAgain)) return;
    constexpr std::uint32_t ProgramsOwn = PrProfilDefFlag::AtInterval | PrProfilDefFlag::AtMainPoint;
    for (c_RuMnPrProfilDef* const section : former) {
        dynamic_cast<MeasuredSection&>(*section).TakeOwnMeasures(OwnMeasures(MeasuresOf(*section).size()));
        section->SetFlags(section->GetFlags() & ~PrProfilDefFlag::NamedByUser);
        if (!section->HoldsUserWork() && !(section->GetFlags() & ProgramsOwn)) sections.Remove(section);
    }
    if (!former.empty()) sections.Renumber();
}

std::vector<const c_RuMnPrProfilDef*> RunListedMeasuresThrough(const c_RuMnPrProfilDefSeznam& sections,
                                                               const ListedSections& listed) {
    ListedSections fixed = listed, ranOn;
    for (const c_RuMnPrProfilDef& section : sections.Items())
        if (HasMeasures(section)) (HasOwnMeasures(section) ? fixed : ranOn).insert(&section);

    std::vector<const c_RuMnPrProfilDef*> different;
    ForEachStretch(sections, listed, [&](const auto& before, const Sections& between, const auto& after) {
        const Running running(before, between, after);
        for (c_RuMnPrProfilDef* const section : between)
            if (!fixed.contains(section) && !ranOn.contains(section))
                TakeRunning(*section, running);
            else if (fixed.contains(section) && !HasAll(*section, running.At(*section)))
                different.push_back(section);
    });
    // What ran on to a section that the list has now, also from beyond its ends, follows that.
    ForEachStretch(sections, fixed, [&](const auto& before, const Sections& between, const auto& after) {
        if (!listed.contains(&before) && !listed.contains(&after)) return;
        const Running running(before, between, after);
        for (c_RuMnPrProfilDef* const section : between)
            if (ranOn.contains(section)) TakeRunning(*section, running);
    });
    return different;
}
