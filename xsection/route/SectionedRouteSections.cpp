// The cross sections that a route adds between the user's, for a finer road body.

#include "alignment/Alignment.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/AutomaticSections.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

// At station 0 itself the user's first section usually stands.
constexpr double FirstStation = 0.001;

// Where a lane begins and ends: the first four curves of its line, and the last four from the end.
std::vector<const c_RuMnKrivina*> CurvesAtEnds(const c_RuMnAlignment& alignment) {
    const int count = std::min(alignment.GetCount(), 4);
    std::vector<const c_RuMnKrivina*> curves;
    for (int i = 0; i < count; ++i) curves.push_back(alignment.GetKrivinaAt(i));
    for (int i = 1; i <= count; ++i) curves.push_back(alignment.GetKrivinaAt(alignment.GetCount() - i));
    return curves;
}

bool IsFollowed(const c_RuMnDodatnaOsElementPointList& points, const c_RuMnAlignment& line,
                AdditionalLine kind) {
    c_RuMnDodatnaOsElementPointList found;
    FindDodatnaOsElementPoints(found, points, line.GetName(), kind);
    return !found.empty();
}

void FinishSections(const c_RuMnPrProfilDefSeznam& sections, bool refreshTerrain,
                    const c_RuMnPrElemTipIdArray* types) {
    FillAutomaticSections(sections, types);
    if (!refreshTerrain) return;
    for (c_RuMnPrProfilDef& section : sections.Items()) sections.RefreshTerrain(&section, false);
}

}  // namespace

int SectionedRoute::AddPrecniByInterval(double step, bool refreshTerrain,
                                        const c_RuMnPrElemTipIdArray* types) {
    const int added = m_prProfilDefs->AddByInterval(step);
    FinishSections(*m_prProfilDefs, refreshTerrain, types);
    return added;
}

int SectionedRoute::AddPrecniAtMainPoints(bool useRange, double from, double to, bool refreshTerrain,
                                          const c_RuMnPrElemTipIdArray* types) {
    int added = m_prProfilDefs->AddAtStac(FirstStation) ? 1 : 0;
    const auto addAt = [&](const c_RuMnKrivina* curve, AdditionalLine kind) {
        added +=
            m_prProfilDefs->AddAtCurveMainPoints(curve, kind == AdditionalLine::Axis, useRange, from, to);
    };
    const auto addAtEndsOf = [&](const Alignments& lines, AdditionalLine kind) {
        for (const auto& line : lines) {
            if (!IsFollowed(*m_elementPoints, *line, kind)) continue;
            for (const c_RuMnKrivina* curve : CurvesAtEnds(*line)) addAt(curve, kind);
        }
    };
    for (const c_RuMnKrivina& curve : Route::GetOs().Items()) addAt(&curve, AdditionalLine::Axis);
    addAtEndsOf(GetDodatneNivelete(), AdditionalLine::GradeLine);
    addAtEndsOf(GetDodatneOsi(), AdditionalLine::Axis);
    FinishSections(*m_prProfilDefs, refreshTerrain, types);
    return added;
}
