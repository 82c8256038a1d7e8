/*
 * Tabulates a railway's sections with the values of the track beside the existing rails and the
 * poles, and reports sections with doubtful or unmeasured rails as gaps.
 */
#include "model/application/DesignResources.h"
#include "model/values/DataType.h"
#include "railway/RailwayObject.h"
#include "railway/ui/RailwayDialogs.h"
#include "road/reports/StationReports.h"
#include "road/sections/SectionProblems.h"
#include "road/ui/lists/ReportDialog.h"

namespace {

Report ListExistingTrack(c_RuRlRailwayObject& railway) {
    using enum DataType;
    Report report = ListSectionValues(railway, {Name, Station, TrackShift, ExistingRailHeight,
                                                GradeLineHeight, TrackLift, PoleHeight, PoleDistance});
    // Other problems of the sections are passed over, as only these two concern the existing
    // rails.
    for (const SectionProblemRange& range : FindSectionProblems(railway))
        if (range.problem == SectionProblem::RailsUnmeasured ||
            range.problem == SectionProblem::RailsMaybeOther)
            report.gaps.push_back(DescribeSectionProblem(railway, range));
    return report;
}

}  // namespace

void OpenDlgRlPisaniVzdolzni(c_RuRlRailwayObject& railway) {
    constexpr int Layout = 2073;
    const c_Ruvi_ResourceOverride resources;
    // The callback holds the railway by reference, so the railway must outlive its use.
    ShowReport(Layout, railway, [&] { return ListExistingTrack(railway); });
}
