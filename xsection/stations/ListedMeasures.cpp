#include "xsection/stations/ListedMeasures.h"

#include "alignment/Alignment.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace {

constexpr double Rounding = 0.001;  // metres, in a list

// Where the listed values differ from the planned ones, so do those between them, by a share of both.
// Otherwise what is planned goes on: a list gives the curve's own cant as well, at a few places of its ramp.
OwnMeasures RunOn(const MeasuredSection& section, double stac, const c_RuMnPrProfilDef& before,
                  const c_RuMnPrProfilDef& after) {
    const double from = StationOf(before), share = (stac - from) / (StationOf(after) - from);
    const auto plannedFor = [](const c_RuMnPrProfilDef& listed) {
        return dynamic_cast<const MeasuredSection&>(listed).GetPlannedMeasures();
    };
    const OwnMeasures listedBefore = MeasuresOf(before), listedAfter = MeasuresOf(after);
    const std::vector<double> planned = section.GetPlannedMeasures(), plannedBefore = plannedFor(before),
                              plannedAfter = plannedFor(after);
    OwnMeasures measures(planned.size());
    for (std::size_t i = 0; i < planned.size(); ++i) {
        if (!listedBefore[i] || !listedAfter[i]) continue;
        const double first = *listedBefore[i] - plannedBefore[i], last = *listedAfter[i] - plannedAfter[i];
        if (std::max(std::abs(first), std::abs(last)) <= Rounding) continue;
        const auto [least, most] = std::minmax({*listedBefore[i], *listedAfter[i], planned[i]});
        measures[i] = std::clamp(planned[i] + std::lerp(first, last, share), least, most);
    }
    return measures;
}

bool IsNamed(const c_RuMnPrProfilDef& section) {
    return section.HasFlags(PrProfilDefFlag::NamedByUser);
}

// Whether the section has all that runs on there. What a list or the user has given one stays; the program's
// own sections only have what ran on through them before, and take what does now.
bool PassOn(c_RuMnPrProfilDef& section, const c_RuMnPrProfilDef& before, const c_RuMnPrProfilDef& after) {
    auto* const measured = dynamic_cast<MeasuredSection*>(&section);
    if (!measured) return true;
    const OwnMeasures running = RunOn(*measured, StationOf(section), before, after);
    const std::vector<double> planned = measured->GetPlannedMeasures();
    OwnMeasures measures = measured->GetOwnMeasures();
    bool hasAll = true;
    for (std::size_t i = 0; i < measures.size(); ++i) {
        if (!measures[i] || !IsNamed(section))
            measures[i] = running[i];
        else if (std::abs(*measures[i] - running[i].value_or(planned[i])) > Rounding)
            hasAll = false;
    }
    measured->TakeOwnMeasures(measures);
    return hasAll;
}

using Sections = std::vector<c_RuMnPrProfilDef*>;

// Calls for each two ends that follow each other, with the sections between them, where no whole curve lies
// there.
void ForEachStretch(
    const c_RuMnPrProfilDefSeznam& sections, const std::function<bool(const c_RuMnPrProfilDef&)>& isEnd,
    const std::function<void(const c_RuMnPrProfilDef&, const Sections&, const c_RuMnPrProfilDef&)>& call) {
    const auto haveCurveBetween = [&](const c_RuMnPrProfilDef& before, const c_RuMnPrProfilDef& after) {
        return std::ranges::any_of(sections.GetAlignment()->Items(), [&](const c_RuMnKrivina& curve) {
            return curve.GetLength() > 0 && curve.GetStac() > StationOf(before) &&
                   curve.GetEndStac() < StationOf(after);
        });
    };
    const c_RuMnPrProfilDef* before = nullptr;
    Sections between;
    for (c_RuMnPrProfilDef& section : sections.Items()) {
        if (!isEnd(section)) {
            between.push_back(&section);
            continue;
        }
        if (before && !between.empty() && !haveCurveBetween(*before, section))
            call(*before, between, section);
        before = &section;
        between.clear();
    }
}

}  // namespace

std::vector<const c_RuMnPrProfilDef*> RunListedMeasuresThrough(
    const c_RuMnPrProfilDefSeznam& sections, const std::unordered_set<const c_RuMnPrProfilDef*>& listed) {
    const auto isListed = [&](const c_RuMnPrProfilDef& section) { return listed.contains(&section); };
    std::vector<const c_RuMnPrProfilDef*> different;
    ForEachStretch(sections, isListed, [&](const auto& before, const Sections& between, const auto& after) {
        for (c_RuMnPrProfilDef* const section : between)
            if (IsNamed(*section) && !PassOn(*section, before, after)) different.push_back(section);
    });
    const auto holdsItsOwn = [&](const c_RuMnPrProfilDef& section) {
        return isListed(section) ||
               (IsNamed(section) &&
                std::ranges::any_of(MeasuresOf(section), [](const auto& own) { return !!own; }));
    };
    ForEachStretch(sections, holdsItsOwn,
                   [&](const auto& before, const Sections& between, const auto& after) {
                       if (!isListed(before) && !isListed(after)) return;
                       for (c_RuMnPrProfilDef* const section : between) PassOn(*section, before, after);
                   });
    return different;
}
