/*
 * Shows the terrain tree with a row of buttons and a context menu, and sends every click to Run.
 * What is enabled depends on the tree's selection: WhyNotAsButton and WhyNotInMenu give a reason
 * against a command, or nothing if it can run. Button states are worked out again when the
 * selection changes, after a rebuild and after each command. The palette is registered from the
 * end of its constructor until its destructor.
 */
#include "terrain/ui/TerrainPalette.h"

#include "host/ui/ButtonRow.h"
#include "platform/window/dialogs/Dialog.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/ui/Palettes.h"

#include <QMenu>
#include <QToolButton>

#include <utility>

struct c_trMainDlgPalette::Button {
    const char* bitmap;
    ZeminText tip;
    PaletteCommand command;
    bool endsGroup = false;
};

// The order is that of the buttons on screen, and UpdateButtonStates pairs rows with m_buttons by
// index. A final true closes a group, which gives groups of 3, 3, 2 and 2.
const c_trMainDlgPalette::Button c_trMainDlgPalette::Buttons[] = {
    {"BITMAP_IMPORT_3D_POINTS", ZeminText::ImportEntitiesTip, PaletteCommand::ImportEntities},
    {"BITMAP_IMPORT_BLOCKS", ZeminText::ImportBlocksTip, PaletteCommand::ImportBlocks},
    {"BITMAP_IMPORT_FILE", ZeminText::ImportFileTip, PaletteCommand::ImportFile, true},
    {"BITMAP_POINT_NEW", ZeminText::NewPointTip, PaletteCommand::NewPoint},
    {"BITMAP_POINT_UPDATE", ZeminText::ChangePointTip, PaletteCommand::ChangePoint},
    {"BITMAP_POINT_DELETE", ZeminText::DeletePointsTip, PaletteCommand::DeletePoints, true},
    {"BITMAP_DWG_DRAW_SURFACE", ZeminText::DrawSurfaceTip, PaletteCommand::DrawPoints},
    {"BITMAP_DWG_DRAW_TRIANGULATION", ZeminText::DrawTriangulationTip, PaletteCommand::DrawTriangles, true},
    {"BITMAP_DWG_DELETE_SURFACE", ZeminText::EraseSurfaceDrawingTip, PaletteCommand::EraseAll},
    {"BITMAP_INFO_POINT", ZeminText::HeightTip, PaletteCommand::ShowHeight, true}};

namespace {

// The menu's actions must carry PaletteCommand numbers as their data; an action without data reads
// as 0.
PaletteCommand CommandOf(const QAction& action) {
    return static_cast<PaletteCommand>(action.data().toInt());
}

// Which part of the menu belongs to the selected item; none for -1.
int SubMenuOf(const c_DlgTreeZemin& tree) {
    constexpr std::pair<ZeminItemKind, int> SubMenus[] = {{ZeminItemKind::Database, 0},
                                                          {ZeminItemKind::Povrsina, 1},
                                                          {ZeminItemKind::SkupTock, 2},
                                                          {ZeminItemKind::SkupNizov, 3},
                                                          {ZeminItemKind::TrPovrsina, 4}};
    constexpr int Civil = 6;
    for (const auto& [kind, subMenu] : SubMenus) {
        if (!tree.GetSelectedItemOfKind(kind)) continue;
        // The kind is tested too, because GetSelectedPovrsina also answers for a group inside a
        // surface. Without the test, a point group of a civil surface would get menu 6 instead of
        // 2.
        const bool isSurface = kind == ZeminItemKind::Povrsina && tree.GetSelectedPovrsina();
        return isSurface && tree.GetSelectedPovrsina()->IsCivil() ? Civil : subMenu;
    }
    return -1;
}

}  // namespace

c_trMainDlgPalette::c_trMainDlgPalette() : m_tree(new c_DlgTreeZemin), m_actions(ZeminResources()) {
    LayOutPalette(*this, CreateButtons(), m_tree);
    connect(m_tree, &QTreeWidget::currentItemChanged, this, &c_trMainDlgPalette::UpdateButtonStates);
    // Runs for whichever item is hit. The tree has its own opening on double click switched off,
    // so the two don't collide.
    connect(m_tree, &QTreeWidget::itemDoubleClicked, this, [this] { Run(PaletteCommand::EditPovrsina); });
    connect(m_tree, &c_DlgTreeZemin::menuWanted, this, &c_trMainDlgPalette::ShowMenu);
    // Needs the buttons to exist, as it also sets their states.
    RebuildTree();
    RegisterTrPalette(this);
}

c_trMainDlgPalette::~c_trMainDlgPalette() {
    UnregisterTrPalette(this);
}

ButtonRow* c_trMainDlgPalette::CreateButtons() {
    auto* const row = new ButtonRow;
    for (const Button& button : Buttons) {
        // The lambda keeps a reference to a row of the static table, which outlives the button.
        m_buttons.push_back(row->Add(button.bitmap, [this, &button] { Run(button.command); }));
        if (button.endsGroup) row->EndGroup();
    }
    return row;
}

void c_trMainDlgPalette::RebuildTree() {
    m_tree->Rebuild(GetZeminApp()->GetDatabase(), true);
    // Rebuild blocks the tree's signals, so the change of selection doesn't reach the buttons by
    // itself.
    UpdateButtonStates();
}

void c_trMainDlgPalette::UpdateButtonStates() {
    for (std::size_t i = 0; i < m_buttons.size(); ++i) {
        const std::optional<ZeminText> reason = WhyNotAsButton(Buttons[i].command, *m_tree);
        // Built from the table each time, so that an old reason doesn't linger in the tooltip.
        std::string tip = LoadZeminString(Buttons[i].tip);
        if (reason) tip += "\n" + LoadZeminString(*reason);
        m_buttons[i]->setEnabled(!reason);
        m_buttons[i]->setToolTip(QString::fromStdString(tip));
    }
}

void c_trMainDlgPalette::ShowMenu(const QPoint& place) {
    const c_Zemin_ResourceOverride resources;
    const int subMenu = SubMenuOf(*m_tree);
    // The menu is a member because popup() returns at once, while the menu is still open.
    // Assigning a new one destroys the previous one.
    m_menu = subMenu < 0 ? nullptr : LoadMenu(212, subMenu);
    if (!m_menu) return;
    // Menus hide tooltips by default, and the reason for a disabled entry would go unseen.
    m_menu->setToolTipsVisible(true);
    for (QAction* action : m_menu->actions()) {
        const std::optional<ZeminText> reason = WhyNotInMenu(CommandOf(*action), *m_tree);
        action->setEnabled(!reason);
        if (reason) action->setToolTip(QString::fromStdString(LoadZeminString(*reason)));
    }
    // The menu has closed by then: the next one takes its place, perhaps while the command still asks.
    const auto run = [this](const QAction* action) { Run(CommandOf(*action)); };
    connect(m_menu.get(), &QMenu::triggered, this, run, Qt::QueuedConnection);
    m_menu->popup(place);
}

void c_trMainDlgPalette::Run(PaletteCommand command) {
    m_actions.Run([this, command] {
        RunPaletteCommand(command, *m_tree);
        // A command can change the selected record without changing the selection, in which case
        // no signal would update the buttons.
        UpdateButtonStates();
    });
}
