/*
 * Gives the table forms their common way to show a size, with one decimal, to read it back from
 * typed text, and to lay out the list of rows.
 */
#include "road/ui/shared/TableRowList.h"

#include "model/application/DesignResources.h"
#include "platform/os/DecimalComma.h"
#include "platform/os/Format.h"
#include "road/ui/settings/SettingsTexts.h"
#include "road/ui/shared/ColumnTitles.h"

namespace {

std::optional<double> LeadingNumber(std::string_view text) {
    // Checked before the scan, which could otherwise stop at the comma and take "2,5" for 2.
    if (!DecimalCommaAdvice(text).empty()) return std::nullopt;
    double number = 0;
    ScanReal(text, number);
    return number;
}

}  // namespace

std::string RowSizeText(double size) {
    return FormatText("%.1lf", size);
}

void BindRowSize(Form& form, const char* name, double& size) {
    form.bindNumber(name, size, {RowSizeText, LeadingNumber}).emptyIsZero();
}

c_ListCtrlEx& PlaceRowList(Form& form) {
    c_ListCtrlEx& list = form.place<c_ListCtrlEx>("rows");
    // The columns must keep the order of the cells that TableRowList::Fill() gives to addRow().
    list.setColumns({{LoadRuviString(SettingsText::RowField), 100},
                     {LoadRuviString(SettingsText::RowTitle), 125},
                     {LoadRuviString(ColumnText::Height), 60, Qt::AlignRight},
                     {LoadRuviString(SettingsText::RowTitleHeight), 62, Qt::AlignRight},
                     {LoadRuviString(SettingsText::RowValueHeight), 60, Qt::AlignRight}});
    return list;
}
