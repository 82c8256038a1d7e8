/*
 * Holds what the import wizards share: the question for a file, the report of a failed import, the
 * page with the file's name, and a list whose titles stand for columns. In that list a drag
 * changes only the order shown, while m_types stays sorted by column number. Whoever needs the
 * user's order goes through shownTypes(), and each choice of a type rebuilds the titles from that
 * order.
 */
#include "road/ui/import/ImportPages.h"

#include "model/application/DesignResources.h"
#include "model/values/ValueId.h"
#include "platform/os/Format.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/import/TextImport.h"

#include <QHeaderView>
#include <QScrollBar>

namespace {

enum class ImportPageText { NoTypeChosen = 4051, CannotOpen = 52320, NoColumns = 52321 };

class c_DlgDataDescSelect : public Dialog {
public:
    explicit c_DlgDataDescSelect(const c_DataDescArray& offered) : Dialog(2063) {
        for (const DataType type : offered) m_types.addRow({c_DataDesc::GetTypeName(type)}, type);
        m_types.onDoubleClick([this] { accept(); });
    }

    // Only for use after the dialog was accepted: check() makes sure that a row is selected.
    DataType chosenType() const { return m_types.rowData<DataType>(m_types.selectedRow()); }

private:
    bool check() override {
        return m_types.selectedRow() >= 0 || refuse("types", LoadRuviString(ImportPageText::NoTypeChosen));
    }

    ReportList& m_types = place<ReportList>("types");
};

}  // namespace

std::optional<std::string> ChooseSurveyFile() {
    FileQuestion question;
    question.filter = "Text files (*.txt)|*.txt|Coordinates (*.xyz)|*.xyz|All files (*.*)|*.*||";
    question.defaultExtension = "*.txt";
    return GetUserDialogs().chooseFile(question);
}

bool CheckImport(int result, const std::string& path) {
    // Zero passes too, so a file that gave nothing is no failure here.
    if (result >= 0) return true;
    RuviMessageBoxText(result == ImportFailure::CannotOpen
                           ? FormatText(LoadRuviString(ImportPageText::CannotOpen), path)
                           : LoadRuviString(ImportPageText::NoColumns),
                       MessageButtons::Ok, MessageIcon::Error);
    return false;
}

ImportFilePage::ImportFilePage(int layout, std::string& path) : DialogPage(layout) {
    bindText("file", path).notEmpty().refuseWith("");
    onClick("browse", [this] {
        if (const auto chosenPath = ChooseSurveyFile()) setText("file", *chosenPath);
    });
}

ColumnOrderList::ColumnOrderList() {
    onHeaderClick([this](int column) { chooseType(column); });
}

void ColumnOrderList::offer(const c_DataDescArray& columns, const c_DataDescArray& pool) {
    constexpr std::size_t ColumnCount = 64;
    // Pages offer their columns whenever they are entered. The same pool keeps the user's
    // arrangement, even if `columns` differs; another pool starts afresh.
    if (pool == m_pool) return;
    m_pool = pool;
    c_DataDescArray types = columns;
    // Fills up with spare columns that the user can click: five types leave 59 of them.
    types.resize(ColumnCount, DataType::None);
    showTypes(std::move(types));
}

c_DataDescArray ColumnOrderList::columns() const {
    c_DataDescArray types = shownTypes();
    std::erase(types, DataType::None);
    return types;
}

// Most of its columns are spare, and it has no rows.
QSize ColumnOrderList::sizeHint() const {
    constexpr int Width = 560;
    return {Width, 2 * header()->sizeHint().height() + horizontalScrollBar()->sizeHint().height()};
}

c_DataDescArray ColumnOrderList::shownTypes() const {
    c_DataDescArray types;
    for (const int column : columnsInOrder())
        if (column < int(m_types.size())) types.push_back(m_types[column]);
    return types;
}

// Takes the types from left to right, since they are numbered anew in that order.
void ColumnOrderList::showTypes(c_DataDescArray types) {
    constexpr int ColumnWidth = 60;
    m_types = std::move(types);
    std::vector<ListColumn> titles;
    for (const DataType type : m_types) titles.push_back({c_DataDesc::GetTypeName(type), ColumnWidth});
    setColumns(titles);
    allowMovingColumns();
}

void ColumnOrderList::chooseType(int column) {
    // Types that some column already holds are taken out, so none can be chosen twice. None comes
    // first and clears the column.
    c_DataDescArray offered = m_pool;
    offered.RemoveTypes(columns());
    offered.insert(offered.begin(), DataType::None);
    c_DlgDataDescSelect choice(offered);
    if (choice.run() != QDialog::Accepted) return;

    c_DataDescArray types = shownTypes();
    // `column` is the number of the title, but `types` is in the order shown. If column 3 was
    // dragged to the front, its visual index is 0 and the first entry changes.
    const auto clicked = types.begin() + header()->visualIndex(column);
    if (choice.chosenType() != DataType::None)
        *clicked = choice.chosenType();
    else if (*clicked != DataType::None)
        types.erase(clicked);
    showTypes(std::move(types));
}
