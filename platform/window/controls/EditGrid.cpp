/*
 * Routes what is typed into a table through the caller's handler before it counts. The delegate
 * makes the editor and hands its text to takeEdit, which shows it, asks the handler, and then
 * marks the cell as modified or restores it. Texts set by the program go through setText and clear
 * the mark. Column widths and alignments come from the ColumnLayout, which the delegate shares.
 */
#include "platform/window/controls/EditGrid.h"

#include "platform/os/Clipboard.h"
#include "platform/window/controls/CellDelegate.h"
#include "platform/window/controls/CellEdit.h"
#include "platform/window/dialogs/Form.h"

#include <QHeaderView>
#include <QKeyEvent>
#include <QLineEdit>

#include <algorithm>

namespace {

// Next to RowDataRole, so the mark and the caller's data can lie in the same cell of column 0.
constexpr int ModifiedRole = RowDataRole + 1;
constexpr QColor EditableColour(255, 255, 224);

}  // namespace

// Paints and edits the grid's cells. Its parent is the ColumnLayout, which therefore must exist
// before it and deletes it; setItemDelegate takes no ownership.
class EditGrid::Delegate : public CellDelegate {
public:
    explicit Delegate(EditGrid& grid) : CellDelegate(*grid.m_columns), m_grid(grid) {}

    QWidget* createEditor(QWidget* parent, const QStyleOptionViewItem&,
                          const QModelIndex& index) const override {
        auto* const editor = new QLineEdit(parent);
        editor->setAlignment(m_columns.alignment(index.column()));
        return editor;
    }
    void setModelData(QWidget* editor, QAbstractItemModel*, const QModelIndex& index) const override {
        // The model isn't written here, since takeEdit still needs the old text from it. The cast
        // relies on createEditor, which makes nothing but a QLineEdit.
        m_grid.takeEdit(index, static_cast<QLineEdit*>(editor)->text());
    }

private:
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override {
        CellDelegate::initStyleOption(option, index);
        // Column 0 looks like a title. Other read-only columns keep the usual background, and only
        // cells that can be edited are tinted.
        if (index.column() == 0)
            option->backgroundBrush = option->palette.window();
        else if (std::ranges::count(m_grid.m_readOnly, index.column()) == 0)
            option->backgroundBrush = EditableColour;
    }

    EditGrid& m_grid;
};

EditGrid::EditGrid() : m_columns(new ColumnLayout(*this, *horizontalHeader())) {
    setItemDelegate(new Delegate(*this));
    verticalHeader()->hide();
    // The same height that ColumnLayout::sizeHint reckons with, so the usual number of rows fits.
    verticalHeader()->setDefaultSectionSize(fontMetrics().height() + CellDelegate::Padding);
    setSelectionBehavior(SelectRows);
    setEditTriggers(DoubleClicked | SelectedClicked | EditKeyPressed | AnyKeyPressed);
    // Tab goes from cell to cell while one is edited, and else on through the dialog.
    setTabKeyNavigation(false);
    setWordWrap(false);
}

void EditGrid::setColumns(std::vector<ListColumn> columns) {
    // The columns and their titles come before the layout, as a QTableWidget keeps a header's
    // alignment in the header item that the title creates.
    setColumnCount(int(columns.size()));
    QStringList titles;
    for (const ListColumn& column : columns) titles.append(QString::fromStdString(column.title));
    setHorizontalHeaderLabels(titles);
    m_columns->set(std::move(columns));
}

int EditGrid::addRow(const std::vector<std::string>& texts, std::any data) {
    const int row = rowCount();
    insertRow(row);
    // A text beyond the last column has no cell and is dropped. Missing texts leave their cells
    // empty.
    for (int column = 0; column < int(texts.size()); ++column) setText(row, column, texts[column]);
    setRowData(row, std::move(data));
    return row;
}

void EditGrid::setText(int row, int column, std::string_view text) {
    const QModelIndex cell = model()->index(row, column);
    model()->setData(cell, QString::fromUtf8(text.data(), text.size()));
    // Written only where the mark is set, which spares other cells a second change signal.
    if (isModified(row, column)) model()->setData(cell, false, ModifiedRole);
}

void EditGrid::setRowData(int row, std::any data) {
    // Column 0 is where RowData looks for it.
    model()->setData(model()->index(row, 0), QVariant::fromValue(std::move(data)), RowDataRole);
}

bool EditGrid::isModified(int row, int column) const {
    return model()->index(row, column).data(ModifiedRole).toBool();
}

bool EditGrid::isModified() const {
    for (int row = 0; row < rowCount(); ++row)
        for (int column = 0; column < columnCount(); ++column)
            if (isModified(row, column)) return true;
    return false;
}

void EditGrid::removeSelectedRows(const std::function<void(int)>& removing) {
    int gone = 0;
    for (const int row : selectedRows()) {
        // The numbers were collected before the first removal, and each removal moves the later
        // rows up. Rows 2, 5 and 6 go as 2, 4 and 4. The handler must not add or remove rows
        // itself, or this count is wrong.
        if (removing) removing(row - gone);
        removeRow(row - gone++);
    }
}

void EditGrid::editCell(int row, int column) {
    const QModelIndex cell = model()->index(row, column);
    setFocus();
    selectionModel()->setCurrentIndex(cell, QItemSelectionModel::ClearAndSelect | QItemSelectionModel::Rows);
    scrollTo(cell);
    // With AllEditTriggers Qt opens the editor whatever triggers the grid has set. The override
    // below still refuses read-only columns.
    edit(cell, AllEditTriggers, nullptr);
}

bool EditGrid::edit(const QModelIndex& index, EditTrigger trigger, QEvent* event) {
    return std::ranges::count(m_readOnly, index.column()) == 0 && QTableWidget::edit(index, trigger, event);
}

// The index is persistent, so it follows its row when the handler adds or removes others. If the
// handler removes this very row, the index becomes invalid and the last step changes nothing.
void EditGrid::takeEdit(const QPersistentModelIndex& cell, const QString& typed) {
    const QString old = cell.data().toString();
    // An unchanged text doesn't reach the handler, and doesn't mark the cell.
    if (typed == old) return;
    model()->setData(cell, typed);
    // Without a handler everything is accepted. With one, the edit stays refused unless the
    // handler returns true.
    bool isTaken = !m_onEdit;
    if (m_onEdit)
        RunHandler(*this, [&] { isTaken = m_onEdit(cell.row(), cell.column(), typed.toStdString()); });
    NoteCellEdit(*this, typed.toStdString(), isTaken);
    // The handler may have put a tidier text into the cell with setText. That text stays, but
    // setText cleared the mark, so it is set afterwards.
    if (isTaken)
        model()->setData(cell, true, ModifiedRole);
    else
        model()->setData(cell, old);
}

void EditGrid::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Delete && m_onDelete)
        RunHandler(*this, m_onDelete);
    else if (event->matches(QKeySequence::Copy))
        GetClipboard().SetText(TabText(*this, false, false));
    else
        QTableWidget::keyPressEvent(event);
}
