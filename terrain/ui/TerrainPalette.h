#pragma once

#include "host/ui/PaletteActions.h"
#include "terrain/ui/PaletteCommands.h"
#include "terrain/ui/TerrainTree.h"

#include <memory>
#include <vector>

class ButtonRow;
class QMenu;
class QToolButton;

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

    void Run(PaletteCommand command);

private:
    ButtonRow* CreateButtons();
    void ShowMenu(const QPoint& place);

    struct Button;
    static const Button Buttons[];

    c_DlgTreeZemin* m_tree;
    std::vector<QToolButton*> m_buttons;  // in the order of Buttons
    std::unique_ptr<QMenu> m_menu;
    PaletteActions m_actions;
};
