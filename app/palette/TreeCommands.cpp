/*
 * Carries out the commands of the tree on the workspace. A command that adds something finds its
 * target folder from the selection, lets the model take the new item, and only then gives the tree
 * an item for it and selects that. Deleting asks first, then takes away the tree item, the
 * drawings and last the model's part. Moving comes in two steps, a list of targets and an index
 * into it. The list is built again for the move, so selection and folders must not change in
 * between.
 */
#include "app/palette/TreeCommands.h"

#include "app/ShellTexts.h"
#include "design/objects/DesignClipboard.h"
#include "design/objects/DesignObjectMakers.h"
#include "design/objects/DrawingGroups.h"
#include "design/workspace/Workspace.h"
#include "host/prompts/Deletion.h"
#include "model/application/DesignResources.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"
#include "platform/window/dialogs/Dialog.h"
#include "road/RoadObject.h"
#include "road/sections/RelatedTracks.h"
#include "road/ui/workspace/WorkspaceTree.h"

#include <set>

namespace {

class c_DlgMnSelectObjectType : public Dialog {
public:
    explicit c_DlgMnSelectObjectType(QWidget* parent) : Dialog(2014, parent) {
        bindText("name", name).trimmed().notEmpty().refuseWith(LoadRuviString(ShellText::NameNeeded));
        bindRadios({{"road", DesignObjectKind::Road},
                    {"railway", DesignObjectKind::Railway},
                    {"regulation", DesignObjectKind::Regulation},
                    {"sewer", DesignObjectKind::Sewer}},
                   kind);
    }

    std::string name;
    DesignObjectKind kind = DesignObjectKind::Road;
};

// A project stands for its root folder. The result is null when neither a project nor a folder is
// selected, so each caller tests it before anything else.
c_RuMnFolderOfObjects* TargetFolder(const c_DlgMnTreeWorkspace& tree) {
    c_RuMnDesignProject* const project = tree.GetSelectedProject();
    return project ? &project->GetRootFolder() : tree.GetSelectedFolder();
}

void ShowError(ShellText text) {
    RuviMessageBox(text, MessageButtons::Ok, MessageIcon::Error);
}

// Goes depth first and puts each folder before those inside it, so the folder it starts with comes
// first in the list. The path grows on the way down: folder B in folder A of project P becomes "P
// / A / B".
void AddMoveTargets(const c_RuMnFolderOfObjects& folder, const std::string& path,
                    std::vector<MoveTarget>& targets) {
    targets.push_back({path, &folder});
    for (const c_RuMnFolderOfObjects& inner : folder.GetSubFolders().Items())
        AddMoveTargets(inner, path + " / " + ShownName(inner.GetName()), targets);
}

// With the tracks that stay and lose one of the objects as their neighbour: they may then get a ditch under
// the track that takes its place.
std::string NameWithNeighbours(const std::string& name, const std::vector<c_RuMnDesignObject*>& objects) {
    // Starts with the objects that are to go, so that a neighbour which goes as well isn't listed.
    // The same set keeps a track that is neighbour to two of them from being named twice, as its
    // second insertion fails.
    std::set<const c_RuMnDesignObject*> named(objects.begin(), objects.end());
    std::string tracks;
    for (c_RuMnDesignObject* const object : objects)
        if (const c_RuRdRoadObject* const track = ToRoadObject(object))
            for (const c_RuRdRoadObject* const neighbour : FindRelatedTracks(*track))
                if (named.insert(neighbour).second) AddToList(tracks, neighbour->GetName());
    return tracks.empty() ? name : FormatText(LoadRuviString(ShellText::NeighbourOf), name, tracks);
}

// What it draws with others, and what only it knows of.
void EraseEverythingOf(c_RuMnDesignObject& object) {
    object.EraseDrawing();
    EraseAllDrawingGroups(object);
}

}  // namespace

void OnNewProject(c_DlgMnTreeWorkspace& tree) {
    auto project = std::make_unique<c_RuMnDesignProject>(LoadRuviString(ShellText::NewProjectName));
    project->NewGuid();
    // The workspace takes the project over first. The tree's item is made from the reference it
    // hands back, since the local pointer is empty after the move.
    tree.Select(tree.AddProjectItem(*GetCurrentWorkspace()->AddProject(std::move(project))));
}

void OnNewFolder(c_DlgMnTreeWorkspace& tree) {
    c_RuMnFolderOfObjects* const target = TargetFolder(tree);
    if (!target) return;
    const c_RuMnFolderOfObjects* const folder =
        target->AddSubFolder(LoadRuviString(ShellText::NewFolderName));
    // The tree is touched only once the model has accepted the folder, so a refusal leaves the
    // tree as it was.
    if (!folder) return ShowError(ShellText::FoldersTooDeep);
    tree.Select(tree.AddFolderItem(*folder, tree.selectedItem()));
}

void OnNewObject(c_DlgMnTreeWorkspace& tree) {
    c_RuMnFolderOfObjects* const target = TargetFolder(tree);
    if (!target) return;
    c_DlgMnSelectObjectType dialog(&tree);
    if (dialog.run() != QDialog::Accepted) return;
    std::unique_ptr<c_RuMnDesignObject> object = MakeDesignObject(dialog.kind, target);
    if (!object) return ShowError(ShellText::NotForThisKind);
    // Named before the folder gets it and before the tree makes its item, so that both receive an
    // object that already has its name.
    object->SetName(dialog.name);
    tree.Select(tree.AddObjectItem(*target->AddObject(std::move(object)), tree.selectedItem()));
}

void OnPaste(c_DlgMnTreeWorkspace& tree) {
    c_RuMnFolderOfObjects* const target = TargetFolder(tree);
    // An empty clipboard ends this silently; the message below is for an object that is there but
    // can't be pasted.
    if (!target || !ClipboardHoldsDesignObject()) return;
    const c_RuMnDesignObject* const object = PasteDesignObject(*target);
    if (!object) return ShowError(ShellText::PasteFailed);
    tree.Select(tree.AddObjectItem(*object, tree.selectedItem()));
}

void OnRename(c_DlgMnTreeWorkspace& tree) {
    if (QTreeWidgetItem* const item = tree.selectedItem()) tree.editItem(item);
}

std::vector<MoveTarget> FindMoveTargets(const c_DlgMnTreeWorkspace& tree) {
    std::vector<MoveTarget> targets;
    const c_RuMnDesignObject* const object = tree.GetSelectedObject();
    if (!object) return targets;
    const c_RuMnFolderOfObjects* const own = object->GetParentFolder();
    const c_RuMnDesignProject& project = *own->GetProject();
    AddMoveTargets(project.GetRootFolder(), ShownName(project.GetName()), targets);
    // The object is already in this folder. With the folders P, P / A and P / B, an object in P /
    // A is left with P and P / B. In a project with a single folder the list ends up empty.
    std::erase_if(targets, [own](const MoveTarget& target) { return target.folder == own; });
    return targets;
}

void OnMove(c_DlgMnTreeWorkspace& tree, std::size_t target) {
    // Gives the same order as the list the menu was made from, so the index still fits. The test
    // of the index also covers a missing selection: the list is empty then, and the selected
    // object isn't dereferenced.
    const std::vector<MoveTarget> targets = FindMoveTargets(tree);
    if (target < targets.size())
        tree.MoveObject(tree.GetSelectedObject()->GetId(), targets[target].folder->GetId());
}

void OnDelete(c_DlgMnTreeWorkspace& tree) {
    // Must come first: with a category selected, the tree can still report the object it belongs
    // to, and the whole object would go.
    if (tree.GetSelectedCategory()) return;
    if (c_RuMnDesignObject* const object = tree.GetSelectedObject()) {
        if (!MayDelete(NameWithNeighbours(object->GetName(), {object}))) return;
        tree.RemoveSelectedItem();
        EraseEverythingOf(*object);
        object->GetParentFolder()->RemoveObject(object);
    }
    if (const c_RuMnFolderOfObjects* const folder = tree.GetSelectedFolder()) {
        const std::string name =
            FormatText(LoadRuviString(ShellText::WithContents), ShownName(folder->GetName()));
        if (!MayDelete(NameWithNeighbours(name, folder->GetAllObjects()))) return;
        // The model's folder goes last, because the loop still needs its objects to erase their
        // drawings.
        tree.RemoveSelectedItem();
        for (c_RuMnDesignObject* object : folder->GetAllObjects()) EraseEverythingOf(*object);
        folder->GetParentFolder()->RemoveSubFolder(folder);
    }
}
