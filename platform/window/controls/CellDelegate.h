#pragma once

#include "platform/window/controls/Columns.h"

#include <QStyledItemDelegate>

// Paints the cells of a list, tree or grid with their column's alignment and with air around them. A text
// that doesn't fit ends in dots, and shows whole under the cursor.
class CellDelegate : public QStyledItemDelegate {
public:
    explicit CellDelegate(ColumnLayout& columns) : QStyledItemDelegate(&columns), m_columns(columns) {}

    QSize sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const override;
    bool helpEvent(QHelpEvent* event, QAbstractItemView* view, const QStyleOptionViewItem& option,
                   const QModelIndex& index) override;

    static constexpr int Padding = 6;  // pixels by which a row is higher than its text

protected:
    void initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const override;

    ColumnLayout& m_columns;
};
