#include "road/ui/settings/ProfileTablePage.h"

#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/ui/settings/SettingsTexts.h"
#include "road/ui/shared/ColumnTitles.h"

namespace {

std::string SizeText(double size) {
    return FormatText("%.1lf", size);
}

// "2 cm" is 2, and what doesn't begin with a number is 0.
std::optional<double> LeadingNumber(std::string_view text) {
    double number = 0;
    ScanReal(text, number);
    return number;
}

class c_DlgVpTableVrstica : public Dialog {
public:
    c_DlgVpTableVrstica(c_RuMnVpTableVrstica& row, bool isNew, QWidget* parent) : Dialog(190, parent) {
        std::vector<ComboEntry> fields;
        for (const ProfileBand field : GetVpTableFieldIds())
            fields.emplace_back(std::string(GetVpTableFieldName(field)), field);
        bindCombo("field", fields, row.field);
        bindText("title", row.title);
        bindText("layer", row.layerPart);
        for (const auto& [name, size] :
             {std::pair("rowHeight", &row.rowHeight), std::pair("titleHeight", &row.titleHeight),
              std::pair("valueHeight", &row.valueHeight)}) {
            NumberField& field = bindNumber(name, *size, {SizeText, LeadingNumber}).emptyIsZero();
            if (isNew) field.setValue({});
        }
    }
};

}  // namespace

int OpenDlgVpTableVrstica(QWidget* parent, const c_RuMnVpTableVrstica* row, c_RuMnVpTableVrstica& out) {
    const c_Ruvi_ResourceOverride resources;
    c_RuMnVpTableVrstica edited = row ? *row : c_RuMnVpTableVrstica();
    const int result = c_DlgVpTableVrstica(edited, !row, parent).run();
    if (result == QDialog::Accepted) out = edited;
    return result;
}

c_DlgRdNastavitvePageVpTabela::c_DlgRdNastavitvePageVpTabela(bool useFirst, c_RuMnVpTableVrsticaList& first,
                                                             const c_RuMnVpTableVrsticaList* second)
    : c_DlgIndirectPage(189), m_first(first), m_second(second) {
    m_list.setColumns({{LoadRuviString(SettingsText::RowField), 100},
                       {LoadRuviString(SettingsText::RowTitle), 125},
                       {LoadRuviString(ColumnText::Height), 60, Qt::AlignRight},
                       {LoadRuviString(SettingsText::RowTitleHeight), 62, Qt::AlignRight},
                       {LoadRuviString(SettingsText::RowValueHeight), 60, Qt::AlignRight}});
    setChecked("own", useFirst);
    enableWhile("own", {"rows", "add", "edit", "delete", "up", "down"});
    onChange({"own"}, [this] { fillList(); });
    onClick("add", [this] { addRow(); });
    onClick("edit", [this] { editRow(); });
    onClick("delete", [this] { deleteRow(); });
    onClick("up", [this] { moveRow(-1); });
    onClick("down", [this] { moveRow(1); });
    m_list.onDoubleClick([this] { editRow(); });
    fillList();
}

void c_DlgRdNastavitvePageVpTabela::fillList() {
    const c_RuMnVpTableVrsticaList* shown = isChecked("own") ? &m_first : m_second;
    if (!shown) return;
    m_list.refill([&] {
        for (const c_RuMnVpTableVrstica& row : *shown)
            m_list.addRow({std::string(GetVpTableFieldName(row.field)), row.title, SizeText(row.rowHeight),
                           SizeText(row.titleHeight), SizeText(row.valueHeight)});
    });
    if (m_list.selectedRow() < 0) m_list.selectRow(0);
}

void c_DlgRdNastavitvePageVpTabela::addRow() {
    c_RuMnVpTableVrstica row;
    if (OpenDlgVpTableVrstica(this, nullptr, row) != QDialog::Accepted) return;
    m_first.push_back(row);
    fillList();
    m_list.selectRow(m_list.rowCount() - 1);
}

void c_DlgRdNastavitvePageVpTabela::editRow() {
    const int row = m_list.selectedRow();
    if (row >= 0 && OpenDlgVpTableVrstica(this, &m_first[row], m_first[row]) == QDialog::Accepted) fillList();
}

void c_DlgRdNastavitvePageVpTabela::deleteRow() {
    const int row = m_list.selectedRow();
    if (row < 0) return;
    m_first.erase(m_first.begin() + row);
    fillList();
}

void c_DlgRdNastavitvePageVpTabela::moveRow(int by) {
    const int from = m_list.selectedRow(), to = from + by;
    if (from < 0 || to < 0 || to >= m_list.rowCount()) return;
    std::swap(m_first[from], m_first[to]);
    fillList();
    m_list.selectRow(to);
}
