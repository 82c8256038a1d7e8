#include "xsection/stations/ListedMeasures.h"

#include "alignment/Alignment.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/StationList.h"

#include <algorithm>
#include <cmath>

namespace {

struct Listed {
    const c_RuMnPrProfilDef& section;
    OwnMeasures measures;
};

// Where the listed values differ from the planned ones, so do those between them, by a share of both.
// Otherwise what is planned goes on: a list gives the curve's own cant as well, at a few places of its ramp.
OwnMeasures RunOn(const MeasuredSection& section, double stac, const Listed& before, const Listed& after) {
    constexpr double Rounding = 0.001;  // metres
    const double from = StationOf(before.section), share = (stac - from) / (StationOf(after.section) - from);
    const auto plannedFor = [](const Listed& listed) {
        return dynamic_cast<const MeasuredSection&>(listed.section).GetPlannedMeasures();
    };
    const std::vector<double> planned = section.GetPlannedMeasures(), plannedBefore = plannedFor(before),
                              plannedAfter = plannedFor(after);
    OwnMeasures measures(planned.size());
    for (std::size_t i = 0; i < planned.size(); ++i) {
        if (!before.measures[i] || !after.measures[i]) continue;
        const double first = *before.measures[i] - plannedBefore[i],
                     last = *after.measures[i] - plannedAfter[i];
        if (std::max(std::abs(first), std::abs(last)) <= Rounding) continue;
        const auto [least, most] = std::minmax({*before.measures[i], *after.measures[i], planned[i]});
        measures[i] = std::clamp(planned[i] + std::lerp(first, last, share), least, most);
    }
    return measures;
}

}  // namespace

ListedMeasures::ListedMeasures(const c_RuMnPrProfilDefSeznam& sections) : m_sections(sections) {
    for (const c_RuMnPrProfilDef& section : sections.Items()) m_former[&section] = MeasuresOf(section);
}

void ListedMeasures::RunThrough(const std::unordered_set<const c_RuMnPrProfilDef*>& listed) const {
    const auto haveCurveBetween = [&](const c_RuMnPrProfilDef& before, const c_RuMnPrProfilDef& after) {
        return std::ranges::any_of(m_sections.GetAlignment()->Items(), [&](const c_RuMnKrivina& curve) {
            return curve.GetLength() > 0 && curve.GetStac() > StationOf(before) &&
                   curve.GetEndStac() < StationOf(after);
        });
    };
    const c_RuMnPrProfilDef* before = nullptr;
    std::vector<c_RuMnPrProfilDef*> passedOver;
    for (c_RuMnPrProfilDef& section : m_sections.Items()) {
        if (!listed.contains(&section)) {
            passedOver.push_back(&section);
            continue;
        }
        if (before && !passedOver.empty() && !haveCurveBetween(*before, section))
            for (c_RuMnPrProfilDef* const between : passedOver) PassOn(*between, *before, section);
        before = &section;
        passedOver.clear();
    }
}

void ListedMeasures::PassOn(c_RuMnPrProfilDef& section, const c_RuMnPrProfilDef& before,
                            const c_RuMnPrProfilDef& after) const {
    auto* const measured = dynamic_cast<MeasuredSection*>(&section);
    if (!measured) return;
    const double stac = StationOf(section);
    const OwnMeasures running =
        RunOn(*measured, stac, {before, MeasuresOf(before)}, {after, MeasuresOf(after)});
    OwnMeasures measures = measured->GetOwnMeasures(), former(measures.size());
    const auto known = m_former.find(&before), next = m_former.find(&after);
    if (known != m_former.end() && next != m_former.end())
        former = RunOn(*measured, stac, {before, known->second}, {after, next->second});
    for (std::size_t i = 0; i < measures.size(); ++i)
        if (!measures[i] || IsSameMeasure(measures[i], former[i])) measures[i] = running[i];
    measured->TakeOwnMeasures(measures);
}
