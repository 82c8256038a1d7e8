#pragma once

#include "platform/window/controls/Columns.h"

#include <QTableWidget>

#include <functional>

// A table whose cells the user types into. Rows are counted from 0, below the titles, and -1 is no row.
// Column 0 names the row and can't be edited. Whole rows are selected, and Ctrl+C copies them.
class EditGrid : public QTableWidget {
public:
    EditGrid();

    void setColumns(std::vector<ListColumn> columns);
    // No editor opens in it.
    void setReadOnly(int column) { m_readOnly.push_back(column); }

    // Gives the row's number. Rows go with removeRow and setRowCount.
    int addRow(const std::vector<std::string>& texts, std::any data = {});
    std::string text(int row, int column) const { return CellText(*this, row, column); }
    // The cell then counts as unmodified.
    void setText(int row, int column, std::string_view text);
    template <typename T>
    T rowData(int row) const {
        return RowDataAs<T>(RowData(*this, row));
    }
    void setRowData(int row, std::any data);

    // Whether the user has changed the cell, or any, since it was filled.
    bool isModified(int row, int column) const;
    bool isModified() const;

    std::vector<int> selectedRows() const { return SelectedRows(*this); }
    int focusedRow() const { return currentRow(); }
    // From the top down. The handler hears of each row just before it goes, under the number that it has
    // then.
    void removeSelectedRows(const std::function<void(int row)>& removing = {});
    // Selects the row and opens the cell's editor.
    void editCell(int row, int column);

    // The user has given a cell another text, which it shows already. False puts the old one back.
    using EditHandler = std::function<bool(int row, int column, const std::string& text)>;
    void onEdit(EditHandler handler) { m_onEdit = std::move(handler); }
    void onDeleteKey(std::function<void()> handler) { m_onDelete = std::move(handler); }

    QSize sizeHint() const override { return m_columns->sizeHint(); }

protected:
    bool edit(const QModelIndex& index, EditTrigger trigger, QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    class Delegate;

    void takeEdit(const QPersistentModelIndex& cell, const QString& typed);

    ColumnLayout* m_columns;
    std::vector<int> m_readOnly{0};
    EditHandler m_onEdit;
    std::function<void()> m_onDelete;
};
