#pragma once

#include "platform/window/controls/Columns.h"

#include <QTreeWidget>

#include <functional>

// What lists and trees with columns share. Whole rows are selected, one at a time unless more are allowed,
// and Ctrl+C copies them. Without columns there is one, and no header.
class ItemView : public QTreeWidget {
public:
    ItemView();
    // Its handlers belong to a form that is gone by now.
    ~ItemView() override { blockSignals(true); }

    void setColumns(std::vector<ListColumn> columns);
    void allowMultiSelection() { setSelectionMode(ExtendedSelection); }

    // A double click on a row, which is the current one by then.
    void onDoubleClick(std::function<void()> handler);
    void onSelectionChange(std::function<void()> handler);
    void onDeleteKey(std::function<void()> handler) { m_onDelete = std::move(handler); }
    // In place of copying the selected rows as text.
    void onCopyKey(std::function<void()> handler) { m_onCopy = std::move(handler); }
    // The menu of the current row is asked for, at a place on the screen; see PopUpMenu.
    void onMenu(std::function<void(const QPoint&)> handler) { m_onMenu = std::move(handler); }

    QSize sizeHint() const override { return m_columns->sizeHint(); }

protected:
    ColumnLayout& columnLayout() const { return *m_columns; }
    static QStringList TextsOf(const std::vector<std::string>& texts);

    void keyPressEvent(QKeyEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;

private:
    ColumnLayout* m_columns;
    std::function<void()> m_onDelete;
    std::function<void()> m_onCopy;
    std::function<void(const QPoint&)> m_onMenu;
};
