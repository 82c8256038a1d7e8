#pragma once

#include "terrain/ui/PaletteCommands.h"
#include "terrain/ui/TerrainTree.h"

#include <QTimer>

#include <memory>
#include <vector>

class c_vCAdUiBitmapButton;
class QMenu;

// The terrain palette: buttons above the tree of the open project, and a menu for every item. What they do is
// done to the selected item.
class c_trMainDlgPalette : public QWidget {
    Q_OBJECT

public:
    c_trMainDlgPalette();
    ~c_trMainDlgPalette() override;

    // Shows the project as it is now.
    void RebuildTree();
    // A button that can't do anything with the selection is disabled, and its tooltip says why.
    void UpdateButtonStates();

    // A command of the host that runs is ended first, as is an earlier action that still asks: either may
    // hold what this one deletes.
    void Run(PaletteCommand command);

private:
    void CreateButtons();
    void ShowMenu(const QPoint& place);
    void Execute(PaletteCommand command);

    struct Button;
    static const Button Buttons[];

    c_DlgTreeZemin* m_tree;
    std::vector<c_vCAdUiBitmapButton*> m_buttons;  // in the order of Buttons
    std::unique_ptr<QMenu> m_menu;
    QTimer m_whenFree;
    PaletteCommand m_next = PaletteCommand::None;  // waits for another one to end
};
