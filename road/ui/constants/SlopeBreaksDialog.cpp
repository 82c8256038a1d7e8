/*
 * Shows slope breaks as rows of text and builds the list anew from the rows when accepted. Cells
 * are tested one by one while typing, whereas completeness of a row is judged in apply. The
 * caller's list is left alone until then, so cancelling keeps it.
 */
#include "road/ui/constants/SlopeBreaksDialog.h"

#include "host/text/NumberText.h"
#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "platform/window/controls/EditGrid.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/ui/constants/ConstantsTexts.h"
#include "road/ui/constants/SlopeText.h"
#include "road/ui/shared/ColumnTitles.h"

namespace {

// In the order of setColumns and of the texts given to addRow; change all three together.
enum Column { RowNumber, Height, Slope, BermWidth, BermFall };

// Blank rows below the existing breaks, for typing new ones.
constexpr int EmptyRows = 99;

std::string Shown(double value, bool mayBeWhole) {
    std::string text;
    return FormatDouble(value, 3, true, mayBeWhole, text);
}

// The sign may be left out: "2.5%" and "2.5" both give 2.5.
std::optional<double> ParsePercent(std::string_view text) {
    text = Trim(text);
    if (text.ends_with('%')) text.remove_suffix(1);
    return ParseReal(text);
}

// An empty cell too, or no break could be taken out.
bool Suits(int column, const std::string& text) {
    if (Trim(text).empty()) return true;
    if (column == Slope) return ParseSlopeRatio(text).has_value();
    return (column == BermFall ? ParsePercent(text) : ParseReal(text)).has_value();
}

class c_DlgRdLomiBrezin : public Dialog {
public:
    c_DlgRdLomiBrezin(QWidget* parent, c_RuRdLomiBrezineList& breaks)
        : Dialog(2092, parent), m_breaks(breaks) {
        m_grid.setColumns({{LoadRuviString(ColumnText::RowNumber), 60, Qt::AlignRight},
                           {LoadRuviString(ColumnText::Height) + " [m] ", 80, Qt::AlignRight},
                           {LoadRuviString(ConstantsText::BreakSlope) + " [dy:dx] ", 80, Qt::AlignRight},
                           {LoadRuviString(ConstantsText::BreakBermWidth) + " [m] ", 80, Qt::AlignRight},
                           {LoadRuviString(ConstantsText::BreakBermFall) + " [%] ", 80, Qt::AlignRight}});
        for (const c_RuRdLomiBrezine& one : breaks)
            m_grid.addRow({NextNumber(), Shown(one.height, false),
                           Shown(one.slopeDy, true) + " : " + Shown(one.slopeDx, true),
                           Shown(one.bermWidth, false), Shown(one.bermDy, true) + "%"});
        for (int i = 0; i < EmptyRows; ++i) m_grid.addRow({NextNumber(), "", "", "", ""});
        m_grid.onEdit([](int, int column, const std::string& text) { return Suits(column, text); });
    }

private:
    // Counts the rows already there, so it must be called before its row is added: the first gets
    // 1.
    std::string NextNumber() const { return std::to_string(m_grid.rowCount() + 1); }

    bool apply() override {
        // The list is refilled in the order of the rows, so a break whose row was emptied
        // disappears.
        m_breaks.clear();
        for (int row = 0; row < m_grid.rowCount(); ++row) {
            const auto height = ParseReal(m_grid.text(row, Height));
            const auto slope = ParseSlopeRatio(m_grid.text(row, Slope));
            const auto width = ParseReal(m_grid.text(row, BermWidth));
            const auto fall = ParsePercent(m_grid.text(row, BermFall));
            // A row with a blank cell is dropped without a message. From "1 : 1.5" the run 1.5 is
            // stored ahead of the rise 1, the reverse of how it is typed. The fall in percent goes
            // in after its base of 100, so 3% is 3 over 100.
            if (height && slope && width && fall)
                m_breaks.push_back({*height, slope->run, slope->rise, *width, 100, *fall});
        }
        return true;
    }

    c_RuRdLomiBrezineList& m_breaks;
    EditGrid& m_grid = place<EditGrid>("breaks");
};

}  // namespace

bool ShowDlgRdLomiBrezin(QWidget* parent, c_RuRdLomiBrezineList& breaks) {
    // Must be in place before the dialog is built, as its constructor loads the column titles.
    const c_Ruvi_ResourceOverride resources;
    return c_DlgRdLomiBrezin(parent, breaks).run() == QDialog::Accepted;
}
