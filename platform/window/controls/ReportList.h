#pragma once

#include "platform/window/controls/ItemView.h"

// Rows of texts under the titles of columns. Rows and columns are counted from 0, and -1 is no row. A row
// that there isn't has no texts and no data, and takes none.
class ReportList : public ItemView {
public:
    ReportList();

    int rowCount() const { return topLevelItemCount(); }
    // They give the row's number.
    int addRow(const std::vector<std::string>& texts, std::any data = {}) {
        return insertRow(rowCount(), texts, std::move(data));
    }
    int insertRow(int row, const std::vector<std::string>& texts, std::any data = {});
    void removeRow(int row);
    // Empties the list and has it filled anew. The selection stays at its row, or as near as it can.
    void refill(const std::function<void()>& addRows);

    std::string text(int row, int column) const { return CellText(*this, row, column); }
    void setText(int row, int column, std::string_view text);
    void setIcon(int row, const QPixmap& picture);
    template <typename T>
    T rowData(int row) const {
        return RowDataAs<T>(RowData(*this, row));
    }
    // A row has a check box once it was set either way.
    void setChecked(int row, bool checked);
    bool isChecked(int row) const;

    // The first of the selected rows.
    int selectedRow() const;
    std::vector<int> selectedRows() const { return SelectedRows(*this); }
    // The row that has the keyboard, selected or not.
    int focusedRow() const { return currentIndex().row(); }
    // Selects it alone, gives it the keyboard and brings it into sight.
    void selectRow(int row);

    // Lets the user drag the titles into another order. Columns keep their numbers, until they are set anew.
    void allowMovingColumns();
    std::vector<int> columnsInOrder() const;
    void onHeaderClick(std::function<void(int column)> handler);
};
