/*
 * Sizes the columns of a view and reads its rows as text, data or selection. Changes in the model
 * and unfolded branches lead to fitSoon, which gathers them into one fit. The widths noted in
 * m_columns only grow there, and sizeHint adds them up for the view's own size. TabText builds on
 * ShownRows, so what is folded away in a tree is left out of the copy.
 */
#include "platform/window/controls/Columns.h"

#include "platform/os/DecimalComma.h"
#include "platform/window/controls/CellDelegate.h"

#include <QHeaderView>
#include <QLocale>
#include <QScrollBar>
#include <QTimer>
#include <QTreeView>

#include <algorithm>
#include <utility>

namespace {

constexpr int WidestColumn = 60;  // letters to which a text can widen its column
constexpr int WidestView = 180;
constexpr int UsualRows = 11;
constexpr int TextMargin = 10;
// Limits the work in long lists. A wide text beyond the measured rows may not widen its column.
constexpr int RowsMeasured = 200;

int WidthOf(const QWidget& view, int letters) {
    // An estimate from the average letter: with 7 pixels a letter, 60 letters make 420.
    return letters * view.fontMetrics().averageCharWidth();
}

void CollectRows(const QAbstractItemView& view, const QModelIndex& parent, std::vector<QModelIndex>& rows) {
    const auto* const tree = qobject_cast<const QTreeView*>(&view);
    for (int row = 0; row < view.model()->rowCount(parent); ++row) {
        const QModelIndex index = view.model()->index(row, 0, parent);
        rows.push_back(index);
        // A row comes before its children, and a folded branch isn't entered. Views that aren't
        // trees give their top rows alone.
        if (tree && tree->isExpanded(index)) CollectRows(view, index, rows);
    }
}

}  // namespace

ColumnLayout::ColumnLayout(QAbstractItemView& view, QHeaderView& header)
    : QObject(&view), m_view(view), m_header(header) {
    header.setStretchLastSection(true);
    header.setSectionsMovable(false);
    header.setHighlightSections(false);
    header.setResizeContentsPrecision(RowsMeasured);
    connect(view.model(), &QAbstractItemModel::rowsInserted, this, &ColumnLayout::fitSoon);
    connect(view.model(), &QAbstractItemModel::dataChanged, this, &ColumnLayout::fitSoon);
    // Unfolding brings rows into sight without inserting them, so the model's signals wouldn't
    // tell of it.
    if (const auto* tree = qobject_cast<QTreeView*>(&view))
        connect(tree, &QTreeView::expanded, this, &ColumnLayout::fitSoon);
}

// The model must have its columns already, or there are no header sections to align and resize.
void ColumnLayout::set(std::vector<ListColumn> columns) {
    m_columns = std::move(columns);
    for (int i = 0; i < int(m_columns.size()); ++i) {
        m_view.model()->setHeaderData(i, Qt::Horizontal, int(alignment(i)), Qt::TextAlignmentRole);
        // Puts the columns back in their own order from the left. From 2, 0, 1 the first step
        // makes 0, 2, 1 and the second 0, 1, 2.
        m_header.moveSection(m_header.visualIndex(i), i);
        m_header.resizeSection(i, m_columns[i].width);
    }
    // Numbers at the right edge of a stretched column would stand far from their row.
    m_header.setStretchLastSection(m_columns.empty() || m_columns.back().alignment == Qt::AlignLeft);
    m_header.setHidden(m_columns.empty());
    fit();
}

Qt::Alignment ColumnLayout::alignment(int column) const {
    const bool isKnown = column >= 0 && column < int(m_columns.size());
    // A column that isn't known is aligned left, so this may be asked before set.
    return (isKnown ? m_columns[column].alignment : Qt::AlignLeft) | Qt::AlignVCenter;
}

void ColumnLayout::fitSoon() {
    // Many rows inserted in a row start one timer. The fit runs when control is back in the event
    // loop, and is dropped if the layout is destroyed before.
    if (std::exchange(m_isFitDue, true)) return;
    m_view.updateGeometry();
    QTimer::singleShot(0, this, &ColumnLayout::fit);
}

void ColumnLayout::fit() {
    // Reset first, so that a change from here on can ask for another fit.
    m_isFitDue = false;
    for (int i = 0; i < int(m_columns.size()); ++i) {
        const int needed = std::max(m_header.sectionSizeHint(i), m_view.sizeHintForColumn(i) + TextMargin);
        const int width = std::min(needed, WidthOf(m_view, WidestColumn));
        // Compared with the noted width, not the one on the screen, so a column that the user has
        // dragged stays until a text outgrows the noted width. With a noted width of 80 and a
        // limit of 420, texts of 90 need 100 and get it, while texts of 600 get 420.
        if (width <= m_columns[i].width) continue;
        m_columns[i].width = width;
        m_header.resizeSection(i, width);
    }
}

QSize ColumnLayout::sizeHint() {
    // A layout may ask for the size before the fit that is due has run.
    fit();
    // Room for the scroll bar is kept even when it isn't shown, so that its appearing doesn't
    // cover a column.
    int width = 2 * m_view.frameWidth() + m_view.verticalScrollBar()->sizeHint().width();
    for (const ListColumn& column : m_columns) width += column.width;
    return {std::min(width, WidthOf(m_view, WidestView)),
            UsualRows * (m_view.fontMetrics().height() + CellDelegate::Padding)};
}

std::vector<QModelIndex> ShownRows(const QAbstractItemView& view) {
    std::vector<QModelIndex> rows;
    CollectRows(view, {}, rows);
    return rows;
}

std::string CellText(const QAbstractItemView& view, int row, int column) {
    return view.model()->index(row, column).data().toString().toStdString();
}

std::any RowData(const QAbstractItemView& view, int row) {
    return view.model()->index(row, 0).data(RowDataRole).value<std::any>();
}

std::vector<int> SelectedRows(const QAbstractItemView& view) {
    std::vector<int> rows;
    for (const QModelIndex& index : view.selectionModel()->selectedRows()) rows.push_back(index.row());
    // Qt gives the selected rows in no particular order.
    std::ranges::sort(rows);
    return rows;
}

std::string TabText(const QAbstractItemView& view, bool allRows, bool withHeader) {
    const QAbstractItemModel& model = *view.model();
    const std::string separator = QString(QLocale::system().decimalPoint()).toStdString();
    std::string text;
    const auto writeLine = [&](const auto& cell) {
        for (int column = 0; column < model.columnCount(); ++column)
            text += WithDecimalSeparator(cell(column).toString().toStdString(), separator) + '\t';
        text += "\r\n";
    };
    if (withHeader) writeLine([&](int column) { return model.headerData(column, Qt::Horizontal); });
    for (const QModelIndex& row : ShownRows(view))
        if (allRows || view.selectionModel()->isSelected(row))
            writeLine([&](int column) { return row.siblingAtColumn(column).data(); });
    return text;
}
