#pragma once

#include <string>
#include <vector>

class c_DlgMnTreeWorkspace;
class c_RuMnFolderOfObjects;

// What changes the workspace's tree. Each of them changes model and tree together, and selects what it has
// added.

void OnNewProject(c_DlgMnTreeWorkspace& tree);

// In the selected folder or project; nothing when something else is selected.
void OnNewFolder(c_DlgMnTreeWorkspace& tree);
void OnNewObject(c_DlgMnTreeWorkspace& tree);
void OnPaste(c_DlgMnTreeWorkspace& tree);

// Opens the selected item's name for typing.
void OnRename(c_DlgMnTreeWorkspace& tree);

// Where the selected design object can be moved: the other folders of its project, the project's own first.
struct MoveTarget {
    std::string path;
    const c_RuMnFolderOfObjects* folder;
};
std::vector<MoveTarget> FindMoveTargets(const c_DlgMnTreeWorkspace& tree);
void OnMove(c_DlgMnTreeWorkspace& tree, std::size_t target);

// The selected design object or folder with its drawings, after a question. Nothing for an object's
// categories.
void OnDelete(c_DlgMnTreeWorkspace& tree);
