#pragma once

#include "platform/window/dialogs/Dialog.h"
#include "road/reports/Report.h"

// Shows a report, and copies it for a spreadsheet. The layout has the list "rows" and the button "copy", and
// for a report that can have gaps the list "gaps".
class ReportDialog : public Dialog {
public:
    // The user sees the wait cursor while the report is made.
    ReportDialog(int layout, const std::function<Report()>& makeReport);

private:
    void showGaps(const std::vector<std::string>& gaps);
};
