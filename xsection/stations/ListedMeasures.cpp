#include "xsection/stations/ListedMeasures.h"

#include "alignment/Alignment.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <cmath>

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

// Whether the section has all that runs on there.
bool PassOn(c_RuMnPrProfilDef& section, const c_RuMnPrProfilDef& before, const c_RuMnPrProfilDef& after) {
    auto* const measured = dynamic_cast<MeasuredSection*>(&section);
    if (!measured) return true;
    const OwnMeasures running = RunOn(*measured, StationOf(section), before, after);
    const std::vector<double> planned = measured->GetPlannedMeasures();
    OwnMeasures measures = measured->GetOwnMeasures();
    bool hasAll = true;
    for (std::size_t i = 0; i < measures.size(); ++i) {
        if (!measures[i])
            measures[i] = running[i];
        else if (std::abs(*measures[i] - running[i].value_or(planned[i])) > Rounding)
            hasAll = false;
    }
    measured->TakeOwnMeasures(measures);
    return hasAll;
}

}  // namespace

std::vector<const c_RuMnPrProfilDef*> RunListedMeasuresThrough(
    const c_RuMnPrProfilDefSeznam& sections, const std::unordered_set<const c_RuMnPrProfilDef*>& listed) {
    const auto haveCurveBetween = [&](const c_RuMnPrProfilDef& before, const c_RuMnPrProfilDef& after) {
        return std::ranges::any_of(sections.GetAlignment()->Items(), [&](const c_RuMnKrivina& curve) {
            return curve.GetLength() > 0 && curve.GetStac() > StationOf(before) &&
                   curve.GetEndStac() < StationOf(after);
        });
    };
    const c_RuMnPrProfilDef* before = nullptr;
    std::vector<c_RuMnPrProfilDef*> passedOver;
    std::vector<const c_RuMnPrProfilDef*> different;
    for (c_RuMnPrProfilDef& section : sections.Items()) {
        if (!listed.contains(&section)) {
            passedOver.push_back(&section);
            continue;
        }
        if (before && !passedOver.empty() && !haveCurveBetween(*before, section))
            for (c_RuMnPrProfilDef* const between : passedOver)
                if (!PassOn(*between, *before, section)) different.push_back(between);
        before = &section;
        passedOver.clear();
    }
    return different;
}
