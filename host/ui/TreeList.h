#pragma once

#include "host/ui/InPlaceControls.h"
#include "platform/window/controls/ItemView.h"

#include <QPointer>

#include <optional>

// One node of a tree list.
class c_TreeListItemData : public QTreeWidgetItem {
public:
    c_TreeListItemData(int kind, const void* data) : image(kind), itemData(data) {}

    // Null for a root.
    c_TreeListItemData* GetParent() const { return static_cast<c_TreeListItemData*>(parent()); }
    c_TreeListItemData* GetChild(int index) const { return static_cast<c_TreeListItemData*>(child(index)); }
    void SetTexts(const std::vector<std::string>& texts);

    // Both are the caller's: what sort of node it is, and what it shows.
    const int image;
    const void* const itemData;
};

// A tree with further columns, whose texts a derived class gives. A node that is folded folds all below it.
class c_TreeList : public ItemView {
public:
    c_TreeList();

    // At that place among the children of the parent, or among the roots; last for a place that there isn't.
    c_TreeListItemData* InsertItem(c_TreeListItemData* parent, int index, int image, const void* itemData);
    // With all below it.
    bool DeleteItem(c_TreeListItemData* node);
    void DeleteAllItems() { clear(); }
    void Expand(c_TreeListItemData* node, bool expand) { node->setExpanded(expand); }

    c_TreeListItemData* GetRoot(int index) const {
        return static_cast<c_TreeListItemData*>(topLevelItem(index));
    }
    // Null when none is selected.
    c_TreeListItemData* GetSelectedItemData() const;
    // Asks for the texts of the rows that are shown, as every click does.
    void RefreshAllRows();

protected:
    // Gives the node its texts.
    virtual void SetRowTexts(c_TreeListItemData& node) = 0;

    c_TreeListItemData* NodeAt(const QModelIndex& index) const;
    void mousePressEvent(QMouseEvent* event) override;
};

// A tree list in which a click on a cell, or F2, opens an editor there.
class c_TreeListEditColumns : public c_TreeList {
public:
    enum class CellEdit { None, Text, Combo, Button };

    c_TreeListEditColumns();

    // Whichever cell of a row is clicked, this column's is edited.
    void SetFixedColumn(int column) { m_fixedColumn = column; }
    // The editor; null where the cell can't be edited.
    QWidget* BeginCellEdit(c_TreeListItemData& node, int column);
    // Ends an edit without taking its text.
    void DestroyInPlaceControls();

protected:
    virtual CellEdit GetCellEditKind(const c_TreeListItemData& node, int column) const = 0;
    // `entry` is the number of the entry chosen in a drop-down list. True has the row's texts asked for anew;
    // false refuses.
    virtual bool OnCellEdited(c_TreeListItemData& node, int column, const std::string& text, int entry) = 0;
    virtual void OnCellButton(c_TreeListItemData& /*node*/, int /*column*/) {}
    virtual void FillCellCombo(const c_TreeListItemData& /*node*/, int /*column*/, c_QelInPlaceComboBox&) {}
    virtual void SetupCellButton(const c_TreeListItemData& /*node*/, int /*column*/, c_QelInPlaceButton&) {}

    bool edit(const QModelIndex& index, EditTrigger trigger, QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;

private:
    class Delegate;

    QWidget* MakeEditor(QWidget* parent, const QPersistentModelIndex& cell);
    void TakeEdit(const QPersistentModelIndex& cell, const QString& text, int entry);

    std::optional<int> m_fixedColumn;
    QPointer<QWidget> m_editor;
};
