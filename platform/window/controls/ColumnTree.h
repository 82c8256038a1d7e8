#pragma once

#include "platform/window/controls/ItemView.h"

// A tree whose rows have texts in several columns. Folding, colours and removing are the toolkit's.
class ColumnTree : public ItemView {
public:
    // Last under its parent, or among the roots. Tabs in the text part the columns.
    QTreeWidgetItem* addItem(QTreeWidgetItem* parent, std::string_view text, std::any data = {}) {
        const QStringList texts = QString::fromUtf8(text.data(), text.size()).split('\t');
        auto* const item = new QTreeWidgetItem(parent ? parent : invisibleRootItem(), texts);
        item->setData(0, RowDataRole, QVariant::fromValue(std::move(data)));
        return item;
    }
    void setColour(QTreeWidgetItem& item, const QColor& colour) const {
        for (int column = 0; column < columnCount(); ++column) item.setForeground(column, colour);
    }

    // Null when none is.
    QTreeWidgetItem* selectedItem() const { return selectedItems().value(0); }
    template <typename T>
    static T itemData(const QTreeWidgetItem* item) {
        return RowDataAs<T>(item ? item->data(0, RowDataRole).value<std::any>() : std::any());
    }
};
