#pragma once

#include "app/palette/MenuEntry.h"
#include "host/ui/PaletteActions.h"

#include <QWidget>

#include <vector>

class ButtonRow;
class c_DlgMnTreeWorkspace;
class QToolButton;

// The workspace palette: buttons above the tree of the workspace, and a menu for every item. What they do is
// done to the selected item, and the selected design object is the one that typed commands work on.
class c_WorkspacePalette : public QWidget {
public:
    c_WorkspacePalette();

    // Shows the current workspace anew.
    void Refresh();

private:
    ButtonRow* CreateButtons();
    // A button that can't do anything with the selection is disabled, and its tooltip says why.
    void UpdateButtonStates();
    void FollowSelection();
    void ShowMenu(const QPoint& place);
    void Run(MenuEntry entry);

    c_DlgMnTreeWorkspace* m_tree;
    std::vector<QToolButton*> m_objectButtons;
    PaletteActions m_actions;
};
