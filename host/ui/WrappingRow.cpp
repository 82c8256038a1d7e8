/*
 * Flows the items from left to right at their size hints and starts a new line where the next one
 * would pass the right edge. Measuring a height and moving the items share one walk, place(), so
 * the height reported for a width agrees with what setGeometry() then lays out.
 */
#include "host/ui/WrappingRow.h"

QLayoutItem* WrappingRow::itemAt(int index) const {
    return index >= 0 && index < count() ? m_items[index].get() : nullptr;
}

QLayoutItem* WrappingRow::takeAt(int index) {
    if (!itemAt(index)) return nullptr;
    // Ownership passes to the caller, as QLayout asks of takeAt(); the emptied slot is then
    // erased.
    QLayoutItem* const item = m_items[index].release();
    m_items.erase(m_items.begin() + index);
    return item;
}

QSize WrappingRow::sizeHint() const {
    QSize size(0, 0);
    for (const auto& item : m_items) {
        size.rwidth() += item->sizeHint().width() + (size.width() > 0 ? spacing() : 0);
        size.setHeight(std::max(size.height(), item->sizeHint().height()));
    }
    return size;
}

QSize WrappingRow::minimumSize() const {
    QSize size;
    for (const auto& item : m_items) size = size.expandedTo(item->minimumSize());
    return size;
}

void WrappingRow::setGeometry(const QRect& rectangle) {
    QLayout::setGeometry(rectangle);
    place(rectangle, true);
}

int WrappingRow::place(const QRect& rectangle, bool moves) const {
    QPoint at = rectangle.topLeft();
    int bottom = at.y();
    for (const auto& item : m_items) {
        const QSize size = item->sizeHint();
        // An item at the left edge stays there even when it is too wide, so no line is left empty.
        // With width 100 and spacing 5, items of 60 and 40 wrap, since 65 + 40 > 100.
        if (at.x() > rectangle.left() && at.x() + size.width() > rectangle.left() + rectangle.width())
            at = {rectangle.left(), bottom + spacing()};
        if (moves) item->setGeometry({at, size});
        at.rx() += size.width() + spacing();
        bottom = std::max(bottom, at.y() + size.height());
    }
    return bottom - rectangle.top();
}
