/*
 * Gives lists and trees their common set-up and passes double clicks, keys and menu requests on to
 * handlers that the owner registers. These run through RunHandler or RunClickLater, not straight
 * from the toolkit's events. Where no handler is set, copying has a default of its own and Delete
 * goes to the base class.
 */
#include "platform/window/controls/ItemView.h"

#include "platform/os/Clipboard.h"
#include "platform/window/controls/CellDelegate.h"
#include "platform/window/dialogs/Form.h"

#include <QHeaderView>
#include <QKeyEvent>

ItemView::ItemView() : m_columns(new ColumnLayout(*this, *header())) {
    setItemDelegate(new CellDelegate(*m_columns));
    setHeaderHidden(true);
    setUniformRowHeights(true);
    setAllColumnsShowFocus(true);
    setEditTriggers(NoEditTriggers);
    setIndentation(14);
}

QStringList ItemView::TextsOf(const std::vector<std::string>& texts) {
    QStringList list;
    for (const std::string& text : texts) list.append(QString::fromStdString(text));
    return list;
}

void ItemView::setColumns(std::vector<ListColumn> columns) {
    setColumnCount(std::max(1, int(columns.size())));
    for (int i = 0; i < int(columns.size()); ++i)
        headerItem()->setText(i, QString::fromStdString(columns[i].title));
    // Last, since the move takes away the titles that the loop reads.
    m_columns->set(std::move(columns));
}

void ItemView::onDoubleClick(std::function<void()> handler) {
    // Later, since the handler may take away the row on which the view still works.
    connect(this, &QAbstractItemView::doubleClicked, this,
            [this, handler] { RunClickLater(*this, handler); });
    // Otherwise the same double click would also fold or unfold a row with children.
    setExpandsOnDoubleClick(false);
}

// Each call adds a connection, so earlier handlers go on running; those for Delete, copy and the
// menu are replaced instead.
void ItemView::onSelectionChange(std::function<void()> handler) {
    connect(this, &QTreeWidget::itemSelectionChanged, this, [this, handler] { RunHandler(*this, handler); });
}

void ItemView::keyPressEvent(QKeyEvent* event) {
    // The keypad modifier isn't tested, so the number pad's Delete counts too.
    const bool isAlone = !(event->modifiers() & (Qt::ShiftModifier | Qt::ControlModifier | Qt::AltModifier));
    if (event->key() == Qt::Key_Delete && isAlone && m_onDelete)
        RunHandler(*this, m_onDelete);
    else if (event->matches(QKeySequence::Copy) && m_onCopy)
        RunHandler(*this, m_onCopy);
    else if (event->matches(QKeySequence::Copy))
        GetClipboard().SetText(TabText(*this, false, false));
    else
        QTreeWidget::keyPressEvent(event);
}

void ItemView::contextMenuEvent(QContextMenuEvent* event) {
    const bool isByKey = event->reason() == QContextMenuEvent::Keyboard;
    // A click opens the menu of the row under it. The toolkit selects none when it hits the fold mark, or
    // misses.
    QTreeWidgetItem* const clicked = isByKey ? currentItem() : itemAt(event->pos());
    // A selected row is left as it is, since making it current would reduce a multiple selection
    // to that row.
    if (clicked && !clicked->isSelected()) setCurrentItem(clicked);
    if (!m_onMenu || !clicked || selectedItems().empty()) return;
    // Both places are in the viewport's coordinates, as the mapping below expects.
    const QPoint place = isByKey ? visualItemRect(currentItem()).bottomLeft() : event->pos();
    RunHandler(*this, [&] { m_onMenu(viewport()->mapToGlobal(place)); });
}
