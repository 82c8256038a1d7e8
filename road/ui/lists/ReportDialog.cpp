/*
 * Shows reports on a road as tables that can be copied as tabbed text. Each of the OpenDlg
 * functions passes ShowReport() a layout and a function that makes the report. ShowReport() runs
 * that as a job first and builds the dialog only from a finished report, so a stopped job shows
 * nothing. What differs between dialogs of one layout, such as the caption, is set through
 * `prepare` before the dialog runs.
 */
#include "road/ui/lists/ReportDialog.h"

#include "host/ui/ListControl.h"
#include "model/application/DesignResources.h"
#include "model/values/Units.h"
#include "platform/editor/Jobs.h"
#include "platform/os/Clipboard.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/reports/QuantityReports.h"
#include "road/reports/StationReports.h"
#include "road/ui/lists/ListDialogs.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"

namespace {

enum Layout {
    StakeOutLayout = 2064,
    WrittenProfileLayout = 2065,
    SectionsLayout = 2098,
    TotalsLayout = 2099
};
enum class ReportText { Volumes = 52305, TotalsBetween = 52308 };

// The gaps go along, after an empty line: in a spreadsheet, sums without them would pass for complete.
void CopyReport(const c_ListCtrlEx& rows, const std::vector<std::string>& gaps) {
    // Gaps "a" and "b" add an empty line, then "a" and "b" on lines of their own, each ended by a
    // tab. Without gaps the text is the rows alone.
    std::string text;
    rows.WriteTabText(text, true, true);
    if (!gaps.empty()) text += "\r\n";
    for (const std::string& gap : gaps) text += gap + "\t\r\n";
    GetClipboard().SetText(text);
}

class ReportDialog : public Dialog {
public:
    ReportDialog(int layout, const Report& report);

private:
    void showGaps(const std::vector<std::string>& gaps);
};

ReportDialog::ReportDialog(int layout, const Report& report) : Dialog(layout) {
    constexpr int ColumnWidth = 70;
    std::vector<ListColumn> columns;
    // `columns` is empty only for the first title, so three titles are aligned left, right, right.
    for (const std::string& title : report.titles)
        columns.push_back({title, ColumnWidth, columns.empty() ? Qt::AlignLeft : Qt::AlignRight});
    c_ListCtrlEx& rows = place<c_ListCtrlEx>("rows");
    rows.setColumns(columns);
    for (const Report::Row& row : report.rows) rows.addRow(row);
    // The gaps are captured by value and the list by reference; the list is a control of this
    // dialog.
    onClick("copy", [&rows, gaps = report.gaps] { CopyReport(rows, gaps); });
    // A layout without this list still has its gaps in the copied text.
    if (optionalControl<QWidget>("gaps")) showGaps(report.gaps);
}

void ReportDialog::showGaps(const std::vector<std::string>& gaps) {
    constexpr int Height = 100, RoomForScrollBar = 30;
    ReportList& list = place<ReportList>("gaps");
    list.setFixedHeight(Height);
    for (const std::string& gap : gaps) list.addRow({gap});
    // A list doesn't wrap its lines, and the stations stand at their ends.
    const QAbstractItemView& view = list;
    // Measured after the rows are in, since the width comes from them: a widest line of 400 gives
    // 430. The call goes through the base class because Qt makes this method protected in its
    // table and tree views.
    list.setMinimumWidth(view.sizeHintForColumn(0) + RoomForScrollBar);
    setShown({"gaps"}, !gaps.empty());
}

}  // namespace

void ShowReport(int layout, const c_RuMnDesignObject& object, const std::function<Report()>& makeReport,
                const std::function<void(Dialog&)>& prepare) {
    Report report;
    if (!RunJob([&] { report = makeReport(); })) return;
    ReportDialog dialog(layout, report);
    // `prepare` is empty by default, and calling an empty std::function throws.
    if (prepare) prepare(dialog);
    dialog.setSubject(object.GetName());  // reports of variants look alike
    dialog.run();
}

void OpenDlgRdProfiliPovrsine(bool quantities, c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    // Captures by reference, which works because ShowReport() returns only after the report is
    // made and the dialog closed.
    const auto makeReport = [&] { return quantities ? ListSectionVolumes(road) : ListSectionAreas(road); };
    ShowReport(SectionsLayout, road, makeReport, [&](Dialog& dialog) {
        if (quantities) dialog.setCaption(LoadRuviString(ReportText::Volumes));
        // Both method controls are in the one layout, and exactly one of them is shown.
        dialog.setShown({"volumeMethod"}, quantities);
        dialog.setShown({"areaMethod"}, !quantities);
    });
}

void OpenDlgRdProfiliMaseTotal(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    ShowReport(TotalsLayout, road, [&] { return ListTotalVolumes(road); });
}

void OpenDlgRdProfiliMaseOdDo(c_RuRdRoadObject& road, const c_RuMnPrProfil& first,
                              const c_RuMnPrProfil& second) {
    const c_Ruvi_ResourceOverride resources;
    const c_RuMnPrProfilDef *from = first.GetProfilDef(), *to = second.GetProfilDef();
    // A profile without a definition has no station to start or end at, so no report is made.
    if (!from || !to) return;
    // Puts the stations in rising order for the caption: sections at 250 and 100 give 100 and 250.
    // The braces matter: with a list std::minmax returns values, while with two arguments it would
    // return references to temporaries.
    const auto [start, end] = std::minmax({from->GetPosition().GetStac(), to->GetPosition().GetStac()});
    const std::string caption =
        FormatText(LoadRuviString(ReportText::TotalsBetween), road.GetUnits().FormatStacValue(start),
                   road.GetUnits().FormatStacValue(end));
    ShowReport(
        TotalsLayout, road, [&] { return ListTotalVolumes(road, *from, *to); },
        [&](Dialog& dialog) { dialog.setCaption(caption); });
}

void OpenDlgRdPisaniVzdolzni(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    ShowReport(WrittenProfileLayout, road, [&] { return ListWrittenProfile(road); });
}

void OpenDlgRdZakolidzba(c_RuRdRoadObject& road) {
    const c_Ruvi_ResourceOverride resources;
    ShowReport(StakeOutLayout, road, [&] { return ListStakeOut(road); });
}
