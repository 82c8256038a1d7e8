#include "model/application/DesignResources.h"
#include "model/values/DataType.h"
#include "railway/RailwayObject.h"
#include "railway/ui/RailwayDialogs.h"
#include "road/reports/StationReports.h"
#include "road/ui/lists/ReportDialog.h"

void OpenDlgRlPisaniVzdolzni(c_RuRlRailwayObject& railway) {
    using enum DataType;
    constexpr int Layout = 2073;
    const c_DataDescArray columns{Name,      Station,    TrackShift,  ExistingRailHeight, GradeLineHeight,
                                  TrackLift, PoleHeight, PoleDistance};
    const c_Ruvi_ResourceOverride resources;
    ShowReport(Layout, railway, [&] { return ListSectionValues(railway, columns); });
}
