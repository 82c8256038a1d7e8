/*
 * Edits the rows of a profile table on a settings page. The page leaves the list handling to
 * m_rows and gives it two functions, one that names a row by its field and one that opens the row
 * dialog. The same dialog can also be opened from elsewhere through OpenDlgVpTableVrstica.
 */
#include "road/ui/settings/ProfileTablePage.h"

#include "model/application/DesignResources.h"
#include "platform/window/dialogs/Dialog.h"

namespace {

std::string FieldNameOf(const c_RuMnVpTableVrstica& row) {
    return GetVpTableFieldName(row.field);
}

class c_DlgVpTableVrstica : public Dialog {
public:
    c_DlgVpTableVrstica(c_RuMnVpTableVrstica& row, QWidget* parent) : Dialog(190, parent) {
        std::vector<ComboEntry> fields;
        for (const ProfileBand field : GetVpTableFieldIds())
            fields.emplace_back(GetVpTableFieldName(field), field);
        bindCombo("field", fields, row.field);
        BindRowFields(*this, row);
    }
};

}  // namespace

int OpenDlgVpTableVrstica(QWidget* parent, const c_RuMnVpTableVrstica* row, c_RuMnVpTableVrstica& out) {
    const c_Ruvi_ResourceOverride resources;
    // The dialog works on a copy, and a null row starts from default values. As out is written
    // last and only on acceptance, it may even be the row passed in.
    c_RuMnVpTableVrstica edited = row ? *row : c_RuMnVpTableVrstica();
    const int result = c_DlgVpTableVrstica(edited, parent).run();
    if (result == QDialog::Accepted) out = edited;
    return result;
}

c_DlgRdNastavitvePageVpTabela::c_DlgRdNastavitvePageVpTabela(bool useFirst, c_RuMnVpTableVrsticaList& first,
                                                             const c_RuMnVpTableVrsticaList* second)
    : c_DlgIndirectPage(189),
      m_rows(*this, useFirst, first, second, FieldNameOf,
             [this](const c_RuMnVpTableVrstica* row, c_RuMnVpTableVrstica& out) {
                 return OpenDlgVpTableVrstica(this, row, out) == QDialog::Accepted;
             }) {}
