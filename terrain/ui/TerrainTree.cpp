/*
 * Fills the tree from the database, the surface list and the break lines, and finds the records
 * behind the selected item. An item stores just a kind and an id, and the getters look the record
 * up on every call, so no pointer to a record is kept in the tree. Rebuild discards all items and
 * uses the same pairs to find the selection and the open surfaces again. A context menu request is
 * passed on as menuWanted once the right item is current.
 */
#include "terrain/ui/TerrainTree.h"

#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/surfaces/SurfaceList.h"

#include <QContextMenuEvent>
#include <QSignalBlocker>

#include <set>

namespace {

constexpr int KindRole = Qt::UserRole;
constexpr int IdRole = Qt::UserRole + 1;

using ItemKey = std::pair<int, int>;  // kind and id
ItemKey KeyOf(const QTreeWidgetItem* item) {
    // No item gives the pair 0 and 0. Kind 0 is None, which no item is created with, so this key
    // matches nothing in the tree.
    if (!item) return {};
    return {item->data(0, KindRole).toInt(), item->data(0, IdRole).toInt()};
}

template <typename Action>
void ForEachItem(QTreeWidgetItem* parent, Action action) {
    // Visits a parent before its children. The action must not add or remove items, since the loop
    // counts by index.
    for (int i = 0; i < parent->childCount(); ++i) {
        action(parent->child(i));
        ForEachItem(parent->child(i), action);
    }
}

// Shorter from 1000 and from a million points on, where GetNameWithCount begins above them.
std::string NameWithCount(const c_trPovrsina& surface) {
    const std::int64_t count = surface.GetCount();
    const std::string name = ShownName(surface.GetName());
    // For example 999 stays "(999)", 1400 becomes "(1K)" and 2340000 becomes "(2.3M)". Rounding
    // comes after the choice of unit, so 999999 shows as "(1000K)".
    if (count >= 1'000'000) return FormatText("%s (%.1lfM)", name, count / 1e6);
    if (count >= 1000) return FormatText("%s (%.0lfK)", name, count / 1e3);
    return FormatText("%s (%ld)", name, count);
}

}  // namespace

c_DlgTreeZemin::c_DlgTreeZemin(QWidget* parent) : QTreeWidget(parent) {
    setObjectName("terrain");
    setHeaderHidden(true);
    // Leaves the double click to the palette, which runs a command on it.
    setExpandsOnDoubleClick(false);
}

void c_DlgTreeZemin::Rebuild(const c_RuTrDatabase& database, bool keepExpanded) {
    // Selection and open items must be read before clear() deletes the items that hold them.
    const ItemKey selected = KeyOf(currentItem());
    std::set<ItemKey> expanded;
    ForEachItem(invisibleRootItem(), [&](QTreeWidgetItem* item) {
        if (keepExpanded && item->isExpanded()) expanded.insert(KeyOf(item));
    });

    // Keeps listeners from acting on a half-built tree, both at clear() and when the selection is
    // restored. Whoever calls Rebuild has to update what depends on the selection.
    const QSignalBlocker silence(this);
    clear();
    QTreeWidgetItem* const root =
        AddItem(ZeminItemKind::Database, 0, LoadZeminString(ZeminText::TreeRoot), invisibleRootItem());
    for (const auto& surface : database.GetPovrsine()) {
        // Only surfaces of the database get their open state back this way; the root is always
        // opened below.
        const ItemKey key(int(ZeminItemKind::Povrsina), surface->GetId().value);
        AddPovrsinaItem(database, *surface, root, expanded.contains(key));
    }
    if (const c_trPovrsinaList* const list = c_trPovrsinaList::Get())
        for (const auto& surface : list->GetSurfaces())
            AddItem(ZeminItemKind::TrPovrsina, int(surface->GetId()), NameWithCount(*surface), root);
    // With no break lines there is no item for them.
    if (const std::size_t lines = GetZeminApp()->GetBreakLines().size())
        AddItem(ZeminItemKind::BreakLines, 0, FormatText("Objects (%lld)", lines), root);
    root->setExpanded(true);

    // If the selected record is gone, no key matches and nothing is made current.
    ForEachItem(invisibleRootItem(), [&](QTreeWidgetItem* item) {
        if (KeyOf(item) == selected) setCurrentItem(item);
    });
}

QTreeWidgetItem* c_DlgTreeZemin::AddPovrsinaItem(const c_RuTrDatabase& database,
                                                 const c_RuTrPovrsina& surface, QTreeWidgetItem* parent,
                                                 bool expanded) {
    QTreeWidgetItem* const item =
        AddItem(ZeminItemKind::Povrsina, surface.GetId().value, surface.GetDisplayName(), parent);
    // Called twice to split the point groups around the string groups. With A and C included and B
    // not, the order is A, C, the string groups, B. Ids that the database doesn't find are
    // skipped.
    const auto addSkupineTock = [&](bool included) {
        for (const c_RuTrSkupTockId& id : surface.GetSkupTockIds()) {
            const c_RuTrSkupTock* const group = database.FindSkupTock(id);
            if (group && group->included == included) AddSkupTockItem(*group, item);
        }
    };
    addSkupineTock(true);
    for (const c_RuTrSkupNizovId& id : surface.GetSkupNizovIds())
        if (const c_RuTrSkupNizov* const group = database.FindSkupNizov(id)) AddSkupNizovItem(*group, item);
    addSkupineTock(false);
    item->setExpanded(expanded);
    return item;
}

QTreeWidgetItem* c_DlgTreeZemin::AddTrPovrsinaItem(const c_trPovrsina& surface, QTreeWidgetItem* parent,
                                                   bool expanded) {
    QTreeWidgetItem* const item =
        AddItem(ZeminItemKind::TrPovrsina, int(surface.GetId()), GetNameWithCount(surface), parent);
    item->setExpanded(expanded);
    return item;
}

void c_DlgTreeZemin::AddSkupTockItem(const c_RuTrSkupTock& group, QTreeWidgetItem* parent) {
    AddItem(ZeminItemKind::SkupTock, group.id.value,
            FormatText("%s (%ld)", ShownName(group.name), group.GetTockaCount()), parent);
}

void c_DlgTreeZemin::AddSkupNizovItem(const c_RuTrSkupNizov& group, QTreeWidgetItem* parent) {
    AddItem(ZeminItemKind::SkupNizov, group.id.value,
            FormatText("%s (%ld)", ShownName(group.name), group.GetNizCount()), parent);
}

QTreeWidgetItem* c_DlgTreeZemin::AddItem(ZeminItemKind kind, int id, const std::string& text,
                                         QTreeWidgetItem* parent) {
    // Without a parent the item goes under the first top-level item, so the root must already
    // exist. Rebuild therefore passes invisibleRootItem() when it makes the root itself. The
    // parent owns the new item.
    auto* const item = new QTreeWidgetItem(parent ? parent : topLevelItem(0), {QString::fromStdString(text)});
    item->setData(0, KindRole, int(kind));
    item->setData(0, IdRole, id);
    return item;
}

QTreeWidgetItem* c_DlgTreeZemin::GetSelectedItemOfKind(ZeminItemKind kind) const {
    return KeyOf(currentItem()).first == int(kind) ? currentItem() : nullptr;
}

int c_DlgTreeZemin::SelectedId(ZeminItemKind kind) const {
    // Gives 0 when the selection is of another kind, because KeyOf then gets null.
    return KeyOf(GetSelectedItemOfKind(kind)).second;
}

c_RuTrPovrsina* c_DlgTreeZemin::GetSelectedPovrsina() const {
    // For a selected group this id starts as 0 and is replaced by that of the surface the group
    // belongs to.
    c_RuTrPovrsinaId id(SelectedId(ZeminItemKind::Povrsina));
    if (const c_RuTrSkupTock* const group = GetSelectedSkupTock()) id = group->povrsina;
    if (const c_RuTrSkupNizov* const group = GetSelectedSkupNizov()) id = group->povrsina;
    return GetZeminApp()->GetDatabase().FindPovrsina(id);
}

const c_RuTrSkupTock* c_DlgTreeZemin::GetSelectedSkupTock() const {
    return GetZeminApp()->GetDatabase().FindSkupTock(c_RuTrSkupTockId(SelectedId(ZeminItemKind::SkupTock)));
}

const c_RuTrSkupNizov* c_DlgTreeZemin::GetSelectedSkupNizov() const {
    return GetZeminApp()->GetDatabase().FindSkupNizov(
        c_RuTrSkupNizovId(SelectedId(ZeminItemKind::SkupNizov)));
}

c_trPovrsina* c_DlgTreeZemin::GetSelectedTrPovrsina() const {
    // The list may not exist, unlike the database, which is reached through the application.
    const c_trPovrsinaList* const list = c_trPovrsinaList::Get();
    return list ? list->Find(SelectedId(ZeminItemKind::TrPovrsina)) : nullptr;
}

void c_DlgTreeZemin::RefreshPovrsinaItem() {
    std::string text;
    // The kind is checked for a database surface because GetSelectedPovrsina also answers for
    // groups, and a group's item would otherwise take its surface's name. When neither case
    // applies the text stays empty, which also keeps currentItem() from being used when it is
    // null.
    if (const c_trPovrsina* const surface = GetSelectedTrPovrsina())
        text = GetNameWithCount(*surface);
    else if (GetSelectedItemOfKind(ZeminItemKind::Povrsina) && GetSelectedPovrsina())
        text = GetSelectedPovrsina()->GetDisplayName();
    if (!text.empty()) currentItem()->setText(0, QString::fromStdString(text));
}

void c_DlgTreeZemin::contextMenuEvent(QContextMenuEvent* event) {
    QPoint place = event->pos();
    // A menu opened by key has no useful mouse position, so it is placed slightly inside the
    // current item, 15 to the right and 8 down.
    if (event->reason() == QContextMenuEvent::Keyboard)
        place = visualItemRect(currentItem()).topLeft() + QPoint(15, 8);
    else
        setCurrentItem(itemAt(place));
    // A right click has just made the item under the mouse current, so the menu and the buttons
    // speak of the same item. A click on empty space leaves none current and opens no menu.
    // Positions here are relative to the viewport, hence the mapping through it.
    if (currentItem()) emit menuWanted(viewport()->mapToGlobal(place));
}
