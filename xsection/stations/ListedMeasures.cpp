#include "xsection/stations/ListedMeasures.h"

#include "xsection/stations/ListedStations.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr double Rounding = 0.001;  // metres, in a list

using Sections = std::vector<c_RuMnPrProfilDef*>;

// For that far behind the section. None for one of a kind that has no measures.
std::vector<double> PlannedFor(const c_RuMnPrProfilDef& section, double behind = 0) {
    const auto* const measured = dynamic_cast<const MeasuredSection*>(&section);
    return measured ? measured->GetPlannedMeasuresAt(StationOf(section) + behind) : std::vector<double>();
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
          m_plannedLast(PlannedFor(after)),
          m_hasOwnRamp(FindOwnRamps(before, after)) {
        for (const c_RuMnPrProfilDef* const section : between) LeaveWhatRisesAndFalls(PlannedFor(*section));
    }

    // Where the two are the ends of a ramp that is a little longer than the planned one, the list has it so.
    // Otherwise it gives places of the planned course: where the listed values differ from that, so do those
    // between them, by a share of both.
    OwnMeasures At(const c_RuMnPrProfilDef& section) const {
        const double share = ShareBetween(StationOf(section), m_from, m_to);
        const std::vector<double> planned = PlannedFor(section);
        OwnMeasures measures(planned.size());
        for (std::size_t i = 0; i < planned.size(); ++i) {
            if (!m_first[i] || !m_last[i]) continue;
            const double first = *m_first[i] - m_plannedFirst[i], last = *m_last[i] - m_plannedLast[i];
            const auto [least, most] = std::minmax({*m_first[i], *m_last[i], planned[i]});
            measures[i] = m_hasOwnRamp[i]
                              ? std::lerp(*m_first[i], *m_last[i], share)
                              : std::clamp(planned[i] + std::lerp(first, last, share), least, most);
        }
        return measures;
    }

private:
    // For each measure, whether the planned one is level at both ends, begins to rise or fall soon behind the
    // first and until shortly before the last, and is still on its way in the middle.
    std::vector<bool> FindOwnRamps(const c_RuMnPrProfilDef& before, const c_RuMnPrProfilDef& after) const {
        constexpr double AtEnd = 5, Longer = 30, Level = 0.0005;  // metres
        const double middle = (m_to - m_from) / 2;
        const auto differ = [](const std::vector<double>& a, const std::vector<double>& b, std::size_t i) {
            return std::abs(a[i] - b[i]) > Level;
        };
        const std::vector<double>&first = m_plannedFirst, &last = m_plannedLast;
        std::vector<bool> found(first.size());
        for (std::size_t i = 0; i < found.size(); ++i)
            found[i] =
                !differ(first, PlannedFor(before, AtEnd), i) && !differ(last, PlannedFor(after, -AtEnd), i) &&
                differ(first, PlannedFor(before, Longer), i) && differ(last, PlannedFor(after, -Longer), i) &&
                differ(PlannedFor(before, middle - 1), PlannedFor(before, middle + 1), i);
        return found;
    }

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
    std::vector<bool> m_hasOwnRamp;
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

bool HasRunning(const c_RuMnPrProfilDef& section) {
    return section.HasFlags(PrProfilDefFlag::HasRunningMeasures) && HasMeasures(section);
}

void LoseMeasures(c_RuMnPrProfilDef& section) {
    dynamic_cast<MeasuredSection&>(section).TakeOwnMeasures(OwnMeasures(MeasuresOf(section).size()));
    section.SetFlags(section.GetFlags() &
                     ~(PrProfilDefFlag::HasRunningMeasures | PrProfilDefFlag::HasMeasuresOfAnother));
}

// Where a section with measures of its own has gone. What ran on from it to both sides runs on between the
// next ones; at an end of the list it goes too.
void RunAnewAround(const c_RuMnPrProfilDefSeznam& sections, double stac) {
    const c_RuMnPrProfilDef *before = nullptr, *after = nullptr;
    Sections ranOn;
    bool isEnd = false;
    for (c_RuMnPrProfilDef& section : sections.Items()) {
        const bool isBehind = StationOf(section) > stac;
        if (std::abs(StationOf(section) - stac) < SameStation) continue;  // it has lost its measures alone
        if (HasRunning(section)) {
            ranOn.push_back(&section);
        } else if (HasMeasures(section) && isBehind) {
            after = &section;
            break;
        } else if (isBehind) {
            isEnd = true;
            break;
        } else {
            before = HasMeasures(section) ? &section : nullptr;
            ranOn.clear();
        }
    }
    if (isEnd || !before || !after) {
        for (c_RuMnPrProfilDef* const section : ranOn) LoseMeasures(*section);
        return;
    }
    const Running running(*before, ranOn, *after);
    for (c_RuMnPrProfilDef* const section : ranOn) TakeRunning(*section, running);
}

// Those with measures of their own that stand between the listed ones.
Sections FindBetween(const c_RuMnPrProfilDefSeznam& sections, const ListedSections& listed) {
    Sections found;
    ForEachStretch(sections, listed, [&](const auto&, const Sections& between, const auto&) {
        std::ranges::copy_if(between, std::back_inserter(found),
                             [](const auto* section) { return HasListedMeasures(*section); });
    });
    return found;
}

// The ends of a list that has got shorter: the next ones beyond its first or last section, as far as its
// measures run on, whose names it has elsewhere now.
Sections FindFormerEnds(const c_RuMnPrProfilDefSeznam& sections, const MeasureList& list,
                        const Sections& between) {
    Sections outwards[2];  // before the list, and behind it
    bool isBehind = false;
    for (c_RuMnPrProfilDef& section : sections.Items())
        if (list.sections.contains(&section)) {
            isBehind = true;
            outwards[1].clear();
        } else {
            outwards[isBehind].push_back(&section);
        }
    std::ranges::reverse(outwards[0]);

    Sections found;
    const auto isKnown = [](const Sections& some, const std::string& name) {
        return std::ranges::any_of(some, [&](const auto* one) { return EqualsNoCase(one->GetName(), name); });
    };
    for (const Sections& way : outwards)
        for (c_RuMnPrProfilDef* const section : way) {
            const std::string& name = section->GetName();
            if (HasRunning(*section)) continue;
            if (!HasListedMeasures(*section) || list.names.count(name) != 1 ||
                list.namesAgain.contains(name) || isKnown(between, name) || isKnown(found, name))
                break;
            found.push_back(section);
        }
    return found;
}

}  // namespace

bool HasListedMeasures(const c_RuMnPrProfilDef& section) {
    return section.HasFlags(PrProfilDefFlag::NamedByUser) && !HasRunning(section) && HasMeasures(section);
}

void ForgetFormerMeasures(c_RuMnPrProfilDefSeznam& sections, const MeasureList& list) {
    Sections former = FindBetween(sections, list.sections);
    const auto comesAgain = [&](const c_RuMnPrProfilDef* section) {
        return list.names.count(section->GetName()) == 1;
    };
    const auto hasAnothers = [](const c_RuMnPrProfilDef* section) {
        return section->HasFlags(PrProfilDefFlag::HasMeasuresOfAnother);
    };
    const bool isReadAgain = !list.namesAgain.empty() || std::ranges::any_of(former, comesAgain);
    if (!isReadAgain || !std::ranges::all_of(former, [&](const auto* section) {
            return comesAgain(section) || hasAnothers(section);
        }))
        return;
    std::ranges::copy(FindFormerEnds(sections, list, former), std::back_inserter(former));
    constexpr std::uint32_t ProgramsOwn = PrProfilDefFlag::AtInterval | PrProfilDefFlag::AtMainPoint;
    for (c_RuMnPrProfilDef* const section : former) {
        const double stac = StationOf(*section);
        const bool keepsName = hasAnothers(section);
        LoseMeasures(*section);
        if (!keepsName) section->SetFlags(section->GetFlags() & ~PrProfilDefFlag::NamedByUser);
        if (!keepsName && !section->HoldsUserWork() && !(section->GetFlags() & ProgramsOwn))
            sections.Remove(section);
        RunAnewAround(sections, stac);
    }
    if (!former.empty()) sections.Renumber();
}

void RemoveMeasured(c_RuMnPrProfilDefSeznam& sections, const c_RuMnPrProfilDef& section) {
    const bool hadMeasures = HasMeasures(section) && !HasRunning(section);
    const double stac = StationOf(section);
    sections.Remove(&section);
    if (hadMeasures) RunAnewAround(sections, stac);
}

std::vector<const c_RuMnPrProfilDef*> RunListedMeasuresThrough(const c_RuMnPrProfilDefSeznam& sections,
                                                               const ListedSections& listed) {
    ListedSections fixed = listed, ranOn;
    for (const c_RuMnPrProfilDef& section : sections.Items())
        if (HasMeasures(section)) (HasListedMeasures(section) ? fixed : ranOn).insert(&section);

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
