/*
 * Shows a tree whose rows are given their texts when they are inserted, when their parent opens
 * and when the mouse is pressed, and lets cells be changed in place. In c_TreeListEditColumns a
 * click goes through BeginCellEdit and edit to the delegate, which has MakeEditor build the
 * control that fits the cell. The user's input comes back through TakeEdit or, for a button,
 * OnCellButton. Either may change the tree, so cells are held as persistent indexes and tested
 * again afterwards.
 */
#include "host/ui/TreeList.h"

#include "platform/window/controls/CellDelegate.h"
#include "platform/window/controls/CellEdit.h"
#include "platform/window/dialogs/Form.h"

#include <QMouseEvent>

namespace {

constexpr int NarrowestEditedColumn = 5;  // pixels

// Goes on below closed nodes too, where setExpanded sends no signal, so that a node opened again
// shows only its direct children.
void FoldBelow(const QTreeWidgetItem* node) {
    for (int i = 0; i < node->childCount(); ++i) {
        node->child(i)->setExpanded(false);
        FoldBelow(node->child(i));
    }
}

}  // namespace

void c_TreeListItemData::SetTexts(const std::vector<std::string>& texts) {
    for (int column = 0; column < int(texts.size()); ++column)
        setText(column, QString::fromStdString(texts[column]));
}

c_TreeList::c_TreeList() {
    connect(this, &QTreeWidget::itemCollapsed, this, FoldBelow);
    // The children's texts are asked for again, as those of rows out of sight may be out of date.
    connect(this, &QTreeWidget::itemExpanded, this, [this](QTreeWidgetItem* node) {
        RunHandler(*this, [&] {
            for (int i = 0; i < node->childCount(); ++i)
                SetRowTexts(*static_cast<c_TreeListItemData*>(node->child(i)));
        });
    });
}

c_TreeListItemData* c_TreeList::InsertItem(c_TreeListItemData* parent, int index, int image,
                                           const void* itemData) {
    QTreeWidgetItem* const above = parent ? parent : invisibleRootItem();
    auto* const node = new c_TreeListItemData(image, itemData);
    // Tree widget items aren't editable by default, and the view refuses to edit a cell without
    // this flag.
    node->setFlags(node->flags() | Qt::ItemIsEditable);
    // A negative index or one past the end appends: with 3 children, -1 and 7 both give 3. The
    // parent owns the node from here on.
    above->insertChild(index < 0 || index > above->childCount() ? above->childCount() : index, node);
    SetRowTexts(*node);
    return node;
}

bool c_TreeList::DeleteItem(c_TreeListItemData* node) {
    // Removing the row deletes the node and all below it; pointers to them are no longer good.
    const QModelIndex index = indexFromItem(node);
    return model()->removeRow(index.row(), index.parent());
}

c_TreeListItemData* c_TreeList::GetSelectedItemData() const {
    return static_cast<c_TreeListItemData*>(selectedItems().value(0));
}

c_TreeListItemData* c_TreeList::NodeAt(const QModelIndex& index) const {
    return static_cast<c_TreeListItemData*>(itemFromIndex(index));
}

void c_TreeList::RefreshAllRows() {
    for (const QModelIndex& row : ShownRows(*this)) SetRowTexts(*NodeAt(row));
}

void c_TreeList::mousePressEvent(QMouseEvent* event) {
    // First, so that the texts are asked for with the new selection.
    ItemView::mousePressEvent(event);
    RunHandler(*this, [this] { RefreshAllRows(); });
}

class c_TreeListEditColumns::Delegate : public CellDelegate {
public:
    explicit Delegate(c_TreeListEditColumns& list) : CellDelegate(list.columnLayout()), m_list(list) {}

    QWidget* createEditor(QWidget* parent, const QStyleOptionViewItem&,
                          const QModelIndex& index) const override {
        RunHandler(m_list, [&] { m_list.m_editor = m_list.MakeEditor(parent, index); });
        return m_list.m_editor;
    }
    void setEditorData(QWidget* editor, const QModelIndex& index) const override {
        if (auto* const line = qobject_cast<QLineEdit*>(editor)) line->setText(index.data().toString());
    }
    // A text that was only looked at isn't given back: it may show fewer decimals than its value has.
    void setModelData(QWidget* editor, QAbstractItemModel*, const QModelIndex& index) const override {
        const auto* const line = qobject_cast<QLineEdit*>(editor);
        if (line && line->isModified()) m_list.TakeEdit(index, line->text(), 0);
    }

private:
    // Enter is the drop-down list's and the button's own.
    bool eventFilter(QObject* editor, QEvent* event) override {
        const int key = event->type() == QEvent::KeyPress ? static_cast<QKeyEvent*>(event)->key() : 0;
        const bool isEnter = key == Qt::Key_Return || key == Qt::Key_Enter;
        // False passes Enter on to the control's own keyPressEvent; the base class would take it
        // as the end of the edit.
        return (!isEnter || qobject_cast<QLineEdit*>(editor)) && CellDelegate::eventFilter(editor, event);
    }

    c_TreeListEditColumns& m_list;
};

c_TreeListEditColumns::c_TreeListEditColumns() {
    setItemDelegate(new Delegate(*this));
    // Only the edit key starts an edit by itself; clicks come through mousePressEvent.
    setEditTriggers(EditKeyPressed);
}

QWidget* c_TreeListEditColumns::BeginCellEdit(c_TreeListItemData& node, int column) {
    DestroyInPlaceControls();
    // AllEditTriggers makes the view edit whatever setEditTriggers allows, and passes the test in
    // edit().
    return edit(indexFromItem(&node, column), AllEditTriggers, nullptr) ? m_editor.data() : nullptr;
}

void c_TreeListEditColumns::DestroyInPlaceControls() {
    if (m_editor && !m_editor->isHidden()) closeEditor(m_editor, QAbstractItemDelegate::NoHint);
    m_editor = nullptr;
}

bool c_TreeListEditColumns::edit(const QModelIndex& index, EditTrigger trigger, QEvent* event) {
    // With a fixed column 1, a click in column 0 edits column 1 of that row.
    const QModelIndex cell = index.siblingAtColumn(m_fixedColumn.value_or(index.column()));
    // A click asks too, and must not be taken for one into an editor.
    if (trigger != AllEditTriggers && trigger != EditKeyPressed) return false;
    if (!cell.isValid() || columnWidth(cell.column()) < NarrowestEditedColumn ||
        GetCellEditKind(*NodeAt(cell), cell.column()) == CellEdit::None)
        return false;
    scrollTo(cell);
    return c_TreeList::edit(cell, trigger, event);
}

void c_TreeListEditColumns::mousePressEvent(QMouseEvent* event) {
    // Cell and position are taken before the press is handled, which may fold or scroll rows; the
    // persistent index follows its row, or turns invalid when that goes.
    const QPersistentModelIndex cell = indexAt(event->pos());
    // Left of its text a row has the box that folds it.
    const bool isOnCell = visualRect(cell).contains(event->pos());
    c_TreeList::mousePressEvent(event);
    if (event->button() == Qt::LeftButton && isOnCell && cell.isValid())
        BeginCellEdit(*NodeAt(cell), cell.column());
}

QWidget* c_TreeListEditColumns::MakeEditor(QWidget* parent, const QPersistentModelIndex& cell) {
    const c_TreeListItemData& node = *NodeAt(cell);
    const CellEdit kind = GetCellEditKind(node, cell.column());
    if (kind == CellEdit::Text) return new c_EditCtrlEx(parent, columnLayout().alignment(cell.column()));
    if (kind == CellEdit::Combo) {
        auto* const combo = new c_QelInPlaceComboBox(parent);
        FillCellCombo(node, cell.column(), *combo);
        // Filling the box doesn't send activated; a choice of the user does, even of the entry
        // that was current.
        connect(combo, &QComboBox::activated, this,
                [=, this] { TakeEdit(cell, combo->currentText(), combo->currentData().toInt()); });
        return combo;
    }
    auto* const button = new c_QelInPlaceButton(parent);
    SetupCellButton(node, cell.column(), *button);
    const auto pressed = [this, cell] {
        if (cell.isValid()) OnCellButton(*NodeAt(cell), cell.column());
        if (cell.isValid()) SetRowTexts(*NodeAt(cell));
    };
    // Later, since a dialog that opens takes the keyboard, and that ends the button.
    connect(button, &QPushButton::clicked, this, [this, pressed] { RunClickLater(*this, pressed); });
    return button;
}

void c_TreeListEditColumns::TakeEdit(const QPersistentModelIndex& cell, const QString& text, int entry) {
    RunHandler(*this, [&] {
        const bool isTaken =
            cell.isValid() && OnCellEdited(*NodeAt(cell), cell.column(), text.toStdString(), entry);
        // Noted whether or not the edit was taken; only a taken one renews the row's texts.
        NoteCellEdit(*this, text.toStdString(), isTaken);
        if (isTaken && cell.isValid()) SetRowTexts(*NodeAt(cell));
    });
}
