#include "xsection/stations/ListedMeasures.h"

#include "alignment/Alignment.h"
#include "xsection/stations/ListedStations.h"
#include "xsection/stations/StationList.h"

#include <algorithm>

ListedMeasures::ListedMeasures(const c_RuMnPrProfilDefSeznam& sections) : m_sections(sections) {
    for (const c_RuMnPrProfilDef& section : sections.Items()) {
        OwnMeasures& measures = m_ownAlone[&section] = MeasuresOf(section);
        const auto [before, after] = sections.FindNeighbours(StationOf(section));
        if (!before || !after) continue;
        const OwnMeasures running = MeasuresBetween(*before, *after, StationOf(section));
        for (std::size_t i = 0; i < measures.size(); ++i)
            if (IsSameMeasure(measures[i], running[i])) measures[i].reset();
    }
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
    OwnMeasures measures = MeasuresBetween(before, after, StationOf(section));
    if (const auto known = m_ownAlone.find(&section); known != m_ownAlone.end())
        for (std::size_t i = 0; i < measures.size(); ++i)
            if (known->second[i]) measures[i] = known->second[i];
    measured->TakeOwnMeasures(measures);
}
