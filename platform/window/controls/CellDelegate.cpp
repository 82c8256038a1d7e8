/*
 * Adapts Qt's standard cell painting to the column layout. The size hint serves twice: it gives
 * rows their height, and helpEvent compares its width with the cell to see whether the text is cut
 * off.
 */
#include "platform/window/controls/CellDelegate.h"

#include <QHelpEvent>
#include <QToolTip>

QSize CellDelegate::sizeHint(const QStyleOptionViewItem& option, const QModelIndex& index) const {
    // A width of 0 leaves the text's own width alone. With a font 16 pixels high the row gets at
    // least 22.
    return QStyledItemDelegate::sizeHint(option, index)
        .expandedTo({0, option.fontMetrics.height() + Padding});
}

bool CellDelegate::helpEvent(QHelpEvent* event, QAbstractItemView* view, const QStyleOptionViewItem& option,
                             const QModelIndex& index) {
    if (event->type() != QEvent::ToolTip || !index.isValid() ||
        sizeHint(option, index).width() <= option.rect.width())
        return QStyledItemDelegate::helpEvent(event, view, option, index);
    // The text is escaped because the tip is rich text, where a "<" in a cell would start a tag.
    // Without nobr a long text would wrap.
    QToolTip::showText(event->globalPos(), "<nobr>" + index.data().toString().toHtmlEscaped() + "</nobr>",
                       view);
    return true;
}

void CellDelegate::initStyleOption(QStyleOptionViewItem* option, const QModelIndex& index) const {
    QStyledItemDelegate::initStyleOption(option, index);
    option->displayAlignment = m_columns.alignment(index.column());
}
