/*
 * Lets the user edit the table rows of a design object on a copy, and stores them together after
 * OK. The dialog leaves the list to `TableRowList`, which calls back into `editRow` for a single
 * row; copying is added here.
 */
#include "xsedit/table/SectionTableDialog.h"

#include "design/objects/DesignObject.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/shared/TableRowList.h"
#include "xsedit/table/TableRowDialog.h"

namespace {

using Row = c_RuMnPrTableVrstica;

std::string KindNameOf(const Row& row) {
    return Row::GetKindName(row.kind);
}

// Changes the first rows at once; see TableRowList.
class c_DlgMnPrTabela : public Dialog {
public:
    c_DlgMnPrTabela(const c_RuMnDesignObject& object, bool useFirst, c_RuMnPrTableVrsticaList& first,
                    const c_RuMnPrTableVrsticaList* second)
        : Dialog(2222),
          m_object(object),
          m_rows(*this, useFirst, first, second, KindNameOf,
                 [this](const Row* row, Row& out) { return editRow(row, out); }) {
        enableWhile("own", {"copy"});
        onClick("copy", [this] { copyRow(); });
    }

private:
    // `out` is written only after OK, so a cancelled row stays as it was.
    bool editRow(const Row* row, Row& out) {
        c_DlgMnPrTableVrstica dialog(m_object, row, this);
        if (dialog.run() != Accepted) return false;
        out = dialog.row();
        return true;
    }

    void copyRow() {
        const Row* const selected = m_rows.Selected();
        // Nothing may be selected, and then there is nothing to copy.
        if (!selected) return;
        Row copy;
        copy.CopyFrom(*selected);
        m_rows.Append(std::move(copy));
    }

    const c_RuMnDesignObject& m_object;
    TableRowList<Row> m_rows;
};

}  // namespace

void EditPrTabelaForObject(c_RuMnDesignObject& object) {
    if (!RoadsAndRivers.Has(object.GetObjectKind())) return;
    const c_Ruvi_ResourceOverride resources;
    // The dialog changes its rows at once, even before OK. Working on this copy is what lets
    // Cancel drop them.
    c_RuMnPrTableVrsticaList rows = object.GetPrTabela();
    if (c_DlgMnPrTabela(object, true, rows, nullptr).run() != QDialog::Accepted) return;
    object.SetPrTabela(rows);
    object.RedrawQueuedPrecni();
}
