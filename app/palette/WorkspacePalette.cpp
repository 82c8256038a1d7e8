/*
 * Connects the buttons, the menus and the Delete key with the commands on the tree. A MenuEntry
 * number is the common currency: the table of buttons holds it, the menus' actions carry it as
 * their data, and CarryOut turns it into a tree command, a move or an action of the selected
 * object. Button states, menu entries and CarryOut all ask FindObjectAction what applies to an
 * object, so they agree. Commands run through m_actions. A change of selection passes the object
 * on to the typed commands and the constants palette, and then updates the buttons.
 */
#include "app/palette/WorkspacePalette.h"

#include "app/ShellTexts.h"
#include "app/palette/ObjectEntries.h"
#include "app/palette/TreeCommands.h"
#include "design/objects/DesignClipboard.h"
#include "design/objects/DesignObject.h"
#include "host/ui/ButtonRow.h"
#include "platform/os/Format.h"
#include "platform/window/dialogs/Templates.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/commands/Launchers.h"
#include "road/ui/constants/ConstantsPaletteSet.h"
#include "road/ui/workspace/WorkspaceTree.h"
#include "terrain/application/TerrainApplication.h"

#include <QToolButton>

namespace {

// The order counts: UpdateButtonStates matches each row with the button of the same index in
// m_objectButtons, which CreateButtons fills from this table alone.
constexpr struct {
    const char* bitmap;
    ShellText tip;
    MenuEntry entry;
    bool endsGroup = false;
} ObjectButtons[] = {
    {"BITMAP_EDIT_PLAN", ShellText::EditPlanTip, MenuEntry::EditAxis},
    {"BITMAP_EDIT_PROFILE", ShellText::EditProfileTip, MenuEntry::EditGradeLine, true},
    {"BITMAP_DRAW_PLAN", ShellText::DrawPlanTip, MenuEntry::DrawPlan},
    {"BITMAP_DRAW_PROFILE", ShellText::DrawProfileTip, MenuEntry::DrawProfile},
    {"BITMAP_RECALCULATE", ShellText::RecalculateTip, MenuEntry::Recalculate, true},
    {"BITMAP_CONSTANTS", ShellText::ConstantsTip, MenuEntry::Constants},
    {"BITMAP_SETTINGS", ShellText::SettingsTip, MenuEntry::Settings},
    {"BITMAP_RESULTANT_SLOPES", ShellText::ResultantSlopesTip, MenuEntry::DrawResultantSlopes},
};

// The menus of the language library. That of the objects has a popup for each kind, those of the categories
// one for each category.
enum Menu {
    ProjectMenu = 2010,
    ObjectsMenu = 2011,
    WorkspaceMenu = 2012,
    FolderMenu = 2013,
    RoadCategoriesMenu = 2065,
    RailwayCategoriesMenu = 2066,
    RiverCategoriesMenu = 2068,
};

// A category's value serves directly as the number of its popup, so the values of ObjectCategory
// and the popups in the category menus must stay in step. Other kinds give null, and ShowMenu then
// opens nothing.
std::unique_ptr<QMenu> LoadObjectMenu(DesignObjectKind kind, std::optional<ObjectCategory> category) {
    const auto load = [&](int popup, Menu categories) {
        return category ? LoadMenu(categories, static_cast<int>(*category)) : LoadMenu(ObjectsMenu, popup);
    };
    switch (kind) {
        case DesignObjectKind::Road:
            return load(0, RoadCategoriesMenu);
        case DesignObjectKind::Railway:
            return load(1, RailwayCategoriesMenu);
        case DesignObjectKind::Sewer:
            // Sewers have no menu of categories here, so the category is ignored.
            return LoadMenu(ObjectsMenu, 2);
        case DesignObjectKind::Regulation:
            return load(3, RiverCategoriesMenu);
        default:
            return nullptr;
    }
}

// Null when the selected item has none.
std::unique_ptr<QMenu> LoadMenuOfSelection(const c_DlgMnTreeWorkspace& tree) {
    // The object is asked for before the rest because a selected category comes with its object,
    // and the two together choose the menu.
    if (const c_RuMnDesignObject* const object = tree.GetSelectedObject())
        return LoadObjectMenu(object->GetObjectKind(), tree.GetSelectedCategory());
    if (tree.GetSelectedProject()) return LoadMenu(ProjectMenu, 0);
    if (tree.GetSelectedFolder()) return LoadMenu(FolderMenu, 0);
    return tree.IsRootSelected() ? LoadMenu(WorkspaceMenu, 0) : nullptr;
}

void AddFolders(QMenu& menu, const c_DlgMnTreeWorkspace& tree) {
    // Counts up from the first folder's number in the order of FindMoveTargets: the third target
    // gets MoveToFirstFolder + 2, from which CarryOut works out index 2 again. Other entries must
    // therefore have numbers below MoveToFirstFolder.
    int command = static_cast<int>(MenuEntry::MoveToFirstFolder);
    // An ampersand in a folder's name is doubled, since Qt takes a single one as the mark of a
    // shortcut letter.
    for (const MoveTarget& target : FindMoveTargets(tree))
        menu.addAction(QString::fromStdString(target.path).replace('&', "&&"))->setData(command++);
}

// Rename and Delete are exempt from the question to FindObjectAction, as CarryOut does them
// without it. Without a selected object, entries other than Move and Paste stay as they were
// loaded.
void PrepareEntry(QAction& action, QMenu& menu, const c_DlgMnTreeWorkspace& tree) {
    const auto entry = MenuEntry(action.data().toInt());
    if (entry == MenuEntry::Move) {
        // The menu is made the parent because QAction::setMenu doesn't take ownership; the folders
        // then go when the menu goes.
        auto* const folders = new QMenu(&menu);
        AddFolders(*folders, tree);
        action.setMenu(folders);
        action.setEnabled(!folders->isEmpty());
    } else if (entry == MenuEntry::Paste) {
        action.setEnabled(ClipboardHoldsDesignObject());
    } else if (const c_RuMnDesignObject* const object = tree.GetSelectedObject();
               object && entry != MenuEntry::Rename && entry != MenuEntry::Delete &&
               !FindObjectAction(entry, *object)) {
        action.setEnabled(false);
        action.setText(QString::fromStdString(
            FormatText(LoadRuviString(ShellText::EntryNotForThisKind), action.text().toStdString())));
    }
}

void CarryOut(MenuEntry entry, c_DlgMnTreeWorkspace& tree) {
    switch (entry) {
        case MenuEntry::NewProject:
            return OnNewProject(tree);
        case MenuEntry::NewFolder:
            return OnNewFolder(tree);
        case MenuEntry::NewObject:
            return OnNewObject(tree);
        case MenuEntry::Paste:
            return OnPaste(tree);
        case MenuEntry::Rename:
            return OnRename(tree);
        case MenuEntry::Delete:
            return OnDelete(tree);
        default:
            // Tested before the object's actions, because the numbers of the folders are made up
            // at run time and have no case of their own.
            if (entry >= MenuEntry::MoveToFirstFolder)
                return OnMove(tree, static_cast<int>(entry) - static_cast<int>(MenuEntry::MoveToFirstFolder));
            c_RuMnDesignObject* const object = tree.GetSelectedObject();
            const ObjectAction* const action = object ? FindObjectAction(entry, *object) : nullptr;
            if (!action) return;
            (*action)(*object);
            TellPaletteListener();  // no command has ended after which the drawing would follow
    }
}

}  // namespace

// The callbacks are in place before the first Refresh, so a change of selection while the tree is
// filled already reaches FollowSelection. The buttons must exist by then too, as Refresh sets
// their states.
c_WorkspacePalette::c_WorkspacePalette() : m_tree(new c_DlgMnTreeWorkspace), m_actions(RuviResources()) {
    LayOutPalette(*this, CreateButtons(), m_tree);
    m_tree->AllowEditing(m_actions);
    m_tree->onSelectionChange([this] { FollowSelection(); });
    m_tree->onMenu([this](const QPoint& place) { ShowMenu(place); });
    m_tree->onDeleteKey([this] { m_actions.Run([this] { OnDelete(*m_tree); }); });
    Refresh();
}

ButtonRow* c_WorkspacePalette::CreateButtons() {
    auto* const row = new ButtonRow;
    // Needs no selection, so it stays out of m_objectButtons and is never disabled by
    // UpdateButtonStates.
    row->Add("BITMAP_TERRAIN", LaunchZemin)
        ->setToolTip(QString::fromStdString(LoadRuviString(ShellText::TerrainTip)));
    row->EndGroup();
    for (const auto& button : ObjectButtons) {
        // Capturing button by reference works because it refers to an element of the static table,
        // which outlives the palette. A copy made in the loop would be gone when the button is
        // pressed.
        m_objectButtons.push_back(row->Add(button.bitmap, [this, &button] { Run(button.entry); }));
        if (button.endsGroup) row->EndGroup();
    }
    return row;
}

void c_WorkspacePalette::Refresh() {
    m_tree->FillWorkspace();
    // Called here as well, so that the states are right even if filling the tree reports no change
    // of selection.
    UpdateButtonStates();
}

void c_WorkspacePalette::UpdateButtonStates() {
    const c_RuMnDesignObject* const object = m_tree->GetSelectedObject();
    for (std::size_t i = 0; i < m_objectButtons.size(); ++i) {
        const bool applies = object && FindObjectAction(ObjectButtons[i].entry, *object);
        // Loaded afresh each time, so that the reason added below doesn't pile up from one
        // selection to the next.
        std::string tip = LoadRuviString(ObjectButtons[i].tip);
        if (!applies)
            tip += "\n" + LoadRuviString(object ? ShellText::NotForThisKind : ShellText::NeedsObject);
        m_objectButtons[i]->setEnabled(applies);
        m_objectButtons[i]->setToolTip(QString::fromStdString(tip));
    }
}

void c_WorkspacePalette::FollowSelection() {
    c_RuMnDesignObject* const object = m_tree->GetSelectedObject();
    // With a folder or project selected, the object set before stays the one for typed commands.
    if (object) SetCommandDesignObject(object);
    const bool hasConstants = object && RoadsAndRailways.Has(object->GetObjectKind());
    // Null is passed for anything but a road or railway, so the constants never belong to an
    // object that is no longer selected.
    ShowPrecniKonstantePalette(hasConstants ? object : nullptr, false, false);
    UpdateButtonStates();
}

void c_WorkspacePalette::ShowMenu(const QPoint& place) {
    // Lives until the method ends, and so covers the loading of the menu as well as the texts that
    // PrepareEntry adds.
    const c_Ruvi_ResourceOverride resources;
    std::unique_ptr<QMenu> menu = LoadMenuOfSelection(*m_tree);
    if (!menu) return;
    // Looks at the top level only. Actions without data stand for no entry and are left alone.
    for (QAction* const entry : menu->actions())
        if (entry->data().isValid()) PrepareEntry(*entry, *menu, *m_tree);
    PopUpMenu(std::move(menu), *this, place, [this](int entry) { Run(MenuEntry(entry)); });
}

void c_WorkspacePalette::Run(MenuEntry entry) {
    m_actions.Run([this, entry] { CarryOut(entry, *m_tree); });
}
