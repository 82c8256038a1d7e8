/*
 * Uses a tree widget as a flat table whose rows are addressed by number. A new row is an item that
 * carries the caller's data in its first column; later changes go through the model by index, and
 * an index that is out of range is invalid there and changes nothing.
 */
#include "platform/window/controls/ReportList.h"

#include "platform/window/dialogs/Form.h"

#include <QHeaderView>

#include <algorithm>

ReportList::ReportList() {
    setRootIsDecorated(false);
    setAlternatingRowColors(true);
}

int ReportList::insertRow(int row, const std::vector<std::string>& texts, std::any data) {
    auto* const item = new QTreeWidgetItem(TextsOf(texts));
    item->setData(0, RowDataRole, QVariant::fromValue(std::move(data)));
    // With 5 rows, 9 becomes 5 and -1 becomes 0; the caller gets the row that was really used.
    row = std::clamp(row, 0, rowCount());
    insertTopLevelItem(row, item);
    return row;
}

void ReportList::removeRow(int row) {
    model()->removeRow(row);
}

void ReportList::refill(const std::function<void()>& addRows) {
    // Read before clearing, which drops the selection. If row 4 was selected and 3 rows come back,
    // row 2 is taken; -1 stays -1.
    const int selected = selectedRow();
    clear();
    addRows();
    selectRow(std::min(selected, rowCount() - 1));
}

void ReportList::setText(int row, int column, std::string_view text) {
    model()->setData(model()->index(row, column), QString::fromUtf8(text.data(), text.size()));
}

void ReportList::setIcon(int row, const QPixmap& picture) {
    model()->setData(model()->index(row, 0), QIcon(picture), Qt::DecorationRole);
}

void ReportList::setChecked(int row, bool checked) {
    model()->setData(model()->index(row, 0), checked ? Qt::Checked : Qt::Unchecked, Qt::CheckStateRole);
}

bool ReportList::isChecked(int row) const {
    // Without a check box the data is empty and reads as 0, which is Unchecked.
    return model()->index(row, 0).data(Qt::CheckStateRole).toInt() == Qt::Checked;
}

int ReportList::selectedRow() const {
    const std::vector<int> rows = selectedRows();
    return rows.empty() ? -1 : rows.front();
}

void ReportList::selectRow(int row) {
    const QModelIndex index = model()->index(row, 0);
    selectionModel()->setCurrentIndex(index, QItemSelectionModel::ClearAndSelect | QItemSelectionModel::Rows);
    scrollTo(index);
}

void ReportList::allowMovingColumns() {
    // A tree's first column stays fixed unless it is released separately.
    header()->setSectionsMovable(true);
    header()->setFirstSectionMovable(true);
}

std::vector<int> ReportList::columnsInOrder() const {
    std::vector<int> columns;
    // Goes by place on the screen: when the last of three columns was dragged to the front, the
    // result is 2, 0, 1.
    for (int place = 0; place < header()->count(); ++place) columns.push_back(header()->logicalIndex(place));
    return columns;
}

void ReportList::onHeaderClick(std::function<void(int)> handler) {
    header()->setSectionsClickable(true);
    // Later, since the handler may take away the column on which the header still works.
    connect(header(), &QHeaderView::sectionClicked, this,
            [this, handler](int column) { RunClickLater(*this, [=] { handler(column); }); });
}
