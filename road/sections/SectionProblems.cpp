#include "road/sections/SectionProblems.h"

#include "design/objects/DesignObject.h"
#include "host/prompts/EditorInterface.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "road/sections/RoadDefinition.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/StationList.h"

namespace {

enum class SectionRangeText { AtStation = 51103, BetweenStations = 51104 };

// A point that never meets its course takes with it all that is built on it, out to the slopes. In a section
// that has its slopes, a point without a place is merely of a part that isn't needed there.
SectionProblem WhySlopesFail(const c_RuMnPrProfilDef& section) {
    for (const c_RuMnDodatnaOsElementPoint& bound : section.GetDesignObject()->GetDodatnaOsElementPoints())
        if (const auto* point = section.GetProfil().FindPoint(bound.point); point && !point->IsCalculated())
            return SectionProblem::PointMissesCourse;
    return SectionProblem::SlopeMissesGround;
}

}  // namespace

SectionProblem FindSectionProblem(const c_RuMnPrProfilDef& section) {
    if (double height = 0; !section.GetNiveletaHeight(height)) return SectionProblem::NoGradeLine;
    if (section.GetTerrainPoints().GetCount() < 2) return SectionProblem::NoGround;
    const c_RuRdPrProfilDef* ofRoad = c_RuRdPrProfilDef::FromObject(&section);
    const bool isWhole = ofRoad && ofRoad->GetCalculation() && ofRoad->GetDetail() >= SectionDetail::Whole;
    return isWhole && !ofRoad->GetCalculation()->DoSlopesMeetGround() ? WhySlopesFail(section)
                                                                      : SectionProblem::None;
}

std::vector<SectionProblemRange> FindSectionProblems(const c_RuMnDesignObject& object) {
    std::vector<SectionProblemRange> ranges;
    SectionProblem before = SectionProblem::None;
    for (const c_RuMnPrProfilDef& section : object.GetPrProfilDefSeznam().Items()) {
        double stac = 0;
        if (!section.GetStac(stac) || !section.GetPosition().IsValid()) continue;
        const SectionProblem problem = FindSectionProblem(section);
        if (problem != SectionProblem::None) {
            if (problem != before) ranges.push_back({problem, stac, stac});
            ranges.back().to = stac;
        }
        before = problem;
    }
    return ranges;
}

std::string DescribeSectionProblem(const c_RuMnDesignObject& object, const SectionProblemRange& range) {
    const std::string from = object.GetUnits().FormatStacValue(range.from);
    const std::string to = object.GetUnits().FormatStacValue(range.to);
    const std::string where = range.from == range.to
                                  ? FormatText(LoadRuviString(SectionRangeText::AtStation), from)
                                  : FormatText(LoadRuviString(SectionRangeText::BetweenStations), from, to);
    return FormatText(LoadRuviString(range.problem), where);
}

void PrintSectionProblems(const c_RuMnDesignObject& object) {
    for (const SectionProblemRange& range : FindSectionProblems(object))
        GetEditorInterface().Prompt("\n" + object.GetName() + ": " + DescribeSectionProblem(object, range));
}
