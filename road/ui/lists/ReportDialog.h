#pragma once

#include "platform/window/dialogs/Dialog.h"
#include "road/reports/Report.h"

class c_RuMnDesignObject;

// Makes a report on the object, unless the user stops that, and shows it, to be copied for a spreadsheet. The
// layout has the list "rows" and the button "copy", and for a report that can have gaps the list "gaps". Who
// has more to set in the dialog does it in `prepare`.
void ShowReport(int layout, const c_RuMnDesignObject& object, const std::function<Report()>& makeReport,
                const std::function<void(Dialog&)>& prepare = {});
