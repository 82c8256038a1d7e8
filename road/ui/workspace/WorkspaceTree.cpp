/*
 * Shows the current workspace as a tree of projects, folders, design objects and their categories,
 * and passes renames and drops on to the model. An item holds an id, and for a category its kind
 * as well; ObjectOf looks the object up by that id whenever it is needed. FillWorkspace builds the
 * tree from the top, with AddContents and AddFolderItem calling each other down through the
 * folders. Edits reach the objects after AllowEditing has connected the signal and set the
 * m_actions that a drop needs.
 */
#include "road/ui/workspace/WorkspaceTree.h"

#include "design/objects/DesignObjectPointer.h"
#include "design/workspace/Workspace.h"
#include "host/ui/PaletteActions.h"
#include "model/application/DesignResources.h"
#include "platform/os/ShownNames.h"
#include "platform/window/dialogs/Templates.h"

#include <QCoreApplication>
#include <QDropEvent>
#include <QMimeData>
#include <QTreeWidgetItemIterator>

namespace {

enum class TreeText {
    Root = 50804,
    Plan = 4046,
    Profile = 4047,
    Sections = 4048,
    Traffic = 4158,
    ResultantSlopes = 33209,
};

// In the order of ObjectCategory.
constexpr TreeText CategoryLabels[] = {TreeText::Plan, TreeText::Profile, TreeText::Sections,
                                       TreeText::Traffic, TreeText::ResultantSlopes};

// An empty name is refused, and so is one equal to a category label as it is loaded from the
// resources.
bool IsFitName(const std::string& name) {
    return !name.empty() && std::ranges::none_of(CategoryLabels, [&](TreeText label) {
        return LoadRuviString(label) == name;
    });
}

const char* PictureOf(DesignObjectKind kind) {
    switch (kind) {
        case DesignObjectKind::Road:
            return "TREE_ROAD";
        case DesignObjectKind::Railway:
            return "TREE_RAILWAY";
        case DesignObjectKind::Sewer:
            return "TREE_SEWER";
        case DesignObjectKind::Regulation:
            return "TREE_REGULATION";
        default:
            return "TREE_CATEGORY";
    }
}

// What is dragged is an id, which means nothing to another run of the program.
QString DragFormat() {
    // The number of the process is part of the format, so process 1234 offers
    // "application/x-ruvi-object-1234" and another running copy doesn't recognise it.
    return QString("application/x-ruvi-object-%1").arg(QCoreApplication::applicationPid());
}

// The tree scrolls and opens its items under anything that is dragged, though it takes only its own objects.
void AcceptForeignDrag(QDragMoveEvent& event) {
    // For the tree's own objects the answer given before this call stands.
    if (event.mimeData()->hasFormat(DragFormat())) return;
    event.setDropAction(event.modifiers() & Qt::ShiftModifier ? Qt::MoveAction : Qt::CopyAction);
    event.accept();
}

// A new project or folder has a name of the system's until the user gives it one. A design object's is his.
template <typename T>
std::string NameToShow(const T& object) {
    if constexpr (std::is_same_v<T, c_RuMnDesignObject>)
        return object.GetName();
    else
        return ShownName(object.GetName());
}

}  // namespace

c_DlgMnTreeWorkspace::c_DlgMnTreeWorkspace() {
    setObjectName("workspace");
    // The name as text would take the place of an object that was copied before.
    onCopyKey([this] {
        if (const c_RuMnDesignObject* const object = GetSelectedObject()) object->CopyToClipboard();
    });
}

// Serves also as the test of what an item shows, since the lookup gives null when the id doesn't
// lead to a T.
template <typename T>
T* c_DlgMnTreeWorkspace::ObjectOf(const QTreeWidgetItem* item) {
    return item ? FindObject<T>(itemData<Shown>(item).id) : nullptr;
}

// --- Items

void c_DlgMnTreeWorkspace::FillWorkspace() {
    const QSignalBlocker quiet(this);
    clear();
    // The root is made even without a workspace; AddProjectItem hangs its items on it.
    QTreeWidgetItem* const root = AddItem(nullptr, LoadRuviString(TreeText::Root), "TREE_WORKSPACE", {});
    if (const c_RuMnDesignWorkspace* const workspace = GetCurrentWorkspace())
        for (const c_RuMnDesignProject& project : workspace->GetProjects().Items())
            AddProjectItem(project)->setExpanded(true);
    root->setExpanded(true);
}

// The caller says in `abilities` what else the item can do. Folders alone take drops; objects and
// categories can be dragged.
QTreeWidgetItem* c_DlgMnTreeWorkspace::AddItem(QTreeWidgetItem* parent, const std::string& text,
                                               const char* picture, Shown shown, Qt::ItemFlags abilities) {
    const c_Ruvi_ResourceOverride resources;
    // Text, picture and flags would each send itemChanged, which is otherwise taken for an edit by
    // the user.
    const QSignalBlocker quiet(this);
    QTreeWidgetItem* const item = addItem(parent, "", shown);
    item->setText(0, QString::fromStdString(text));
    item->setIcon(0, LoadBitmap(picture));
    item->setFlags(Qt::ItemIsEnabled | Qt::ItemIsSelectable | abilities);
    return item;
}

QTreeWidgetItem* c_DlgMnTreeWorkspace::AddProjectItem(const c_RuMnDesignProject& project) {
    QTreeWidgetItem* const item =
        AddItem(topLevelItem(0), NameToShow(project), "TREE_PROJECT", {project.GetId()}, Qt::ItemIsEditable);
    // The root folder gets no item of its own: what it holds hangs directly on the project.
    AddContents(project.GetRootFolder(), item);
    return item;
}

QTreeWidgetItem* c_DlgMnTreeWorkspace::AddFolderItem(const c_RuMnFolderOfObjects& folder,
                                                     QTreeWidgetItem* parent) {
    QTreeWidgetItem* const item = AddItem(parent, NameToShow(folder), "TREE_FOLDER", {folder.GetId()},
                                          Qt::ItemIsEditable | Qt::ItemIsDropEnabled);
    // Folders stand before the objects, a new one too.
    int place = 0;
    while (ObjectOf<c_RuMnFolderOfObjects>(parent->child(place))) ++place;
    // The new item was added last. After two folders and three objects, place stops at 2 and the
    // item moves there. Where just folders stand before it, the count runs past the new item too,
    // and it stays.
    if (place < parent->childCount()) {
        const QSignalBlocker quiet(this);
        parent->insertChild(place, parent->takeChild(parent->indexOfChild(item)));
    }
    AddContents(folder, item);
    return item;
}

void c_DlgMnTreeWorkspace::AddContents(const c_RuMnFolderOfObjects& folder, QTreeWidgetItem* parent) {
    for (const c_RuMnFolderOfObjects& inner : folder.GetSubFolders().Items()) AddFolderItem(inner, parent);
    for (const c_RuMnDesignObject& object : folder.GetObjects().Items()) AddObjectItem(object, parent);
}

QTreeWidgetItem* c_DlgMnTreeWorkspace::AddObjectItem(const c_RuMnDesignObject& object,
                                                     QTreeWidgetItem* parent) {
    const DesignObjectKind kind = object.GetObjectKind();
    QTreeWidgetItem* const item = AddItem(parent, NameToShow(object), PictureOf(kind), {object.GetId()},
                                          Qt::ItemIsEditable | Qt::ItemIsDragEnabled);
    // This relies on the order of ObjectCategory: a road gets all five categories, other kinds the
    // first three, up to Sections.
    const auto last =
        kind == DesignObjectKind::Road ? ObjectCategory::ResultantSlopes : ObjectCategory::Sections;
    // Each category carries the id of its object, so selecting or dragging one leads to that
    // object.
    for (int i = 0; i <= static_cast<int>(last); ++i)
        AddItem(item, LoadRuviString(CategoryLabels[i]), "TREE_CATEGORY", {object.GetId(), ObjectCategory(i)},
                Qt::ItemIsDragEnabled);
    return item;
}

QTreeWidgetItem* c_DlgMnTreeWorkspace::FindItem(c_RuMnBaseObjectId id) const {
    // The walk meets a parent before its children, so an object's own item is found before its
    // categories, which have the same id. Null if no item has it.
    QTreeWidgetItemIterator item(topLevelItem(0));
    while (*item && itemData<Shown>(*item).id != id) ++item;
    return *item;
}

// --- The selection

void c_DlgMnTreeWorkspace::Select(QTreeWidgetItem* item) {
    item->setExpanded(true);
    setCurrentItem(item, 0, QItemSelectionModel::ClearAndSelect);
    scrollToItem(item);
}

void c_DlgMnTreeWorkspace::RemoveSelectedItem() {
    // The item is deleted at the end of the function, which takes it and its children out of the
    // tree. The object that it shows isn't touched.
    const std::unique_ptr<QTreeWidgetItem> item(selectedItem());
    // First, or the selection would pass to a neighbour.
    selectionModel()->clear();
}

c_RuMnDesignObject* c_DlgMnTreeWorkspace::GetSelectedObject() const {
    return ObjectOf<c_RuMnDesignObject>(selectedItem());
}

c_RuMnDesignProject* c_DlgMnTreeWorkspace::GetSelectedProject() const {
    return ObjectOf<c_RuMnDesignProject>(selectedItem());
}

c_RuMnFolderOfObjects* c_DlgMnTreeWorkspace::GetSelectedFolder() const {
    return ObjectOf<c_RuMnFolderOfObjects>(selectedItem());
}

std::optional<ObjectCategory> c_DlgMnTreeWorkspace::GetSelectedCategory() const {
    return selectedItem() ? itemData<Shown>(selectedItem()).category : std::nullopt;
}

bool c_DlgMnTreeWorkspace::IsRootSelected() const {
    // The root is the one item added without a parent.
    return selectedItem() && !selectedItem()->parent();
}

// --- Editing

// Nothing for an item that shows no T.
template <typename T>
void c_DlgMnTreeWorkspace::Rename(QTreeWidgetItem& item) {
    T* const object = ObjectOf<T>(&item);
    const std::string name = item.text(0).toStdString();
    // The comparison is with the name as shown, so a system name that was left alone isn't stored
    // as if the user had given it.
    if (!object || name == NameToShow(*object)) return;
    if (IsFitName(name)) {
        object->SetName(name);
        if constexpr (std::is_same_v<T, c_RuMnDesignObject>) DesignObjectPointer::TellRename(*object);
        return;
    }
    // Setting the text back sends itemChanged again; that call finds the shown name unchanged and
    // returns.
    item.setText(0, QString::fromStdString(NameToShow(*object)));
    setProperty(EditRefused, true);
}

void c_DlgMnTreeWorkspace::AllowEditing(PaletteActions& actions) {
    m_actions = &actions;
    setEditTriggers(EditKeyPressed);  // after a click, what is typed is a command
    connect(this, &QTreeWidget::itemChanged, this, [this](QTreeWidgetItem* item) {
        // A category has its object's id, so without this test a change to its item could rename
        // the object.
        if (itemData<Shown>(item).category) return;
        Rename<c_RuMnDesignProject>(*item);
        Rename<c_RuMnFolderOfObjects>(*item);
        Rename<c_RuMnDesignObject>(*item);
    });
    setDragDropMode(DragDrop);
    setDefaultDropAction(Qt::MoveAction);
    setDragDropOverwriteMode(true);  // onto an item, never between two
    setAutoExpandDelay(500);
    // Without the ability to take drops on the invisible root, the empty space beside the items
    // refuses them.
    invisibleRootItem()->setFlags(Qt::ItemIsEnabled);
}

void c_DlgMnTreeWorkspace::keyPressEvent(QKeyEvent* event) {
    const bool isCombined = event->modifiers() & (Qt::ShiftModifier | Qt::ControlModifier | Qt::AltModifier);
    // Delete together with Shift, Ctrl or Alt ends here and isn't ignored, so it doesn't go on to
    // the parent widget either. Delete alone takes the usual way.
    if (event->key() != Qt::Key_Delete || !isCombined) ColumnTree::keyPressEvent(event);
}

QStringList c_DlgMnTreeWorkspace::mimeTypes() const {
    return {DragFormat()};
}

QMimeData* c_DlgMnTreeWorkspace::mimeData(const QList<QTreeWidgetItem*>& items) const {
    // The first item decides, and an empty list gives null. Without data Qt starts no drag.
    const c_RuMnDesignObject* const object = ObjectOf<c_RuMnDesignObject>(items.value(0));
    if (!object) return nullptr;
    auto* const dragged = new QMimeData;
    // The id travels as decimal text, 42 as "42", which dropEvent reads back with toUInt.
    dragged->setData(DragFormat(), QByteArray::number(object->GetId().GetId()));
    return dragged;
}

void c_DlgMnTreeWorkspace::dragEnterEvent(QDragEnterEvent* event) {
    // Qt's own handler would do this just for formats that the tree takes. Unless the enter event
    // is accepted, no moves follow, and the tree couldn't scroll or open items.
    setState(DraggingState);
    event->accept();
    AcceptForeignDrag(*event);
}

void c_DlgMnTreeWorkspace::dragMoveEvent(QDragMoveEvent* event) {
    // The base class does the scrolling and opening but turns down foreign formats, so the
    // acceptance has to come after it.
    ColumnTree::dragMoveEvent(event);
    AcceptForeignDrag(*event);
}

void c_DlgMnTreeWorkspace::dropEvent(QDropEvent* event) {
    // The base class's drop handler isn't called, so a leave event made here ends the dragging
    // state and the scrolling.
    QDragLeaveEvent leave;
    dragLeaveEvent(&leave);
    const c_RuMnBaseObjectId id(event->mimeData()->data(DragFormat()).toUInt());
    // Ids are handed on, not pointers: MoveObject looks both up when the action runs and stops if
    // either is gone.
    if (const auto* folder = ObjectOf<c_RuMnFolderOfObjects>(itemAt(event->position().toPoint())))
        m_actions->Run([this, id, folderId = folder->GetId()] { MoveObject(id, folderId); });
    // After an accepted move the source would delete what was dragged.
    event->setDropAction(Qt::IgnoreAction);
    event->ignore();
}

void c_DlgMnTreeWorkspace::MoveObject(c_RuMnBaseObjectId id, c_RuMnBaseObjectId folderId) {
    c_RuMnDesignObject* const object = FindObject<c_RuMnDesignObject>(id);
    c_RuMnFolderOfObjects* const folder = FindObject<c_RuMnFolderOfObjects>(folderId);
    // The model moves the object first; if it refuses, the tree stays as it was.
    if (!object || !folder || !folder->GetProject()->MoveObjectToFolder(object, folder)) return;
    selectionModel()->clear();
    // The old item must be found before the new one is added, as both then carry the same id. It
    // is deleted when the function ends.
    const std::unique_ptr<QTreeWidgetItem> before(FindItem(id));
    // A project stands for its own folder.
    QTreeWidgetItem* const target = FindItem(folderId);
    Select(AddObjectItem(*object, target ? target : FindItem(folder->GetProject()->GetId())));
}
