#pragma once

class c_DlgMnTreeWorkspace;

// What changes the workspace's tree. Each of them changes model and tree together, and selects what it has
// added.

void OnNewProject(c_DlgMnTreeWorkspace& tree);

// In the selected folder or project; nothing when something else is selected.
void OnNewFolder(c_DlgMnTreeWorkspace& tree);
void OnNewObject(c_DlgMnTreeWorkspace& tree);
void OnPaste(c_DlgMnTreeWorkspace& tree);

// The selected design object or folder with its drawings, after a question. Nothing for an object's
// categories.
void OnDelete(c_DlgMnTreeWorkspace& tree);
