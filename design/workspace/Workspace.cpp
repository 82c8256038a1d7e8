/*
 * Keeps the one current workspace and carries out the commands that create, open and save it.
 * MakeCurrent exchanges the workspace together with its object map and gives back the former one,
 * so that a failed opening can restore it. Unsaved changes are found by flags and the terrain's
 * change count, which are quick to ask, and by a fingerprint of the projects' record, which also
 * finds changes that set no flag. MarkSaved resets all of these, so creating and opening call it
 * last.
 */
#include "design/workspace/Workspace.h"

#include "alignment/undo/UndoManager.h"
#include "design/objects/DrawingGroups.h"
#include "host/drawing/PictureData.h"
#include "host/text/PathParts.h"
#include "model/application/DesignApplication.h"
#include "model/application/WorkspaceTexts.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/Database.h"
#include "platform/editor/Jobs.h"
#include "platform/editor/input/KnownFiles.h"
#include "platform/editor/input/Prompts.h"
#include "terrain/surfaces/SurfaceList.h"
#include "xsection/links/EntityLinks.h"

#include <set>
#include <utility>

namespace {

std::unique_ptr<c_RuMnDesignWorkspace> currentWorkspace;

FileQuestion WorkspaceFileQuestion() {
    FileQuestion question;
    question.filter = "Workspaces (*.ruw)|*.ruw|All files (*.*)|*.*||";
    question.defaultExtension = "ruw";
    return question;
}

// MakeCurrent hands this out as the project query, so it may be asked when there is no workspace;
// then no project is known.
bool HasProject(std::string_view guid) {
    return currentWorkspace &&
           std::ranges::any_of(currentWorkspace->GetProjects().Items(),
                               [&](const c_RuMnDesignProject& project) { return project.GetGuid() == guid; });
}

// Takes the largest number in the entities' extended data, whatever it means there. Too high a
// result only leaves some ids unused, while too low a one could let a new object take an id that
// is linked already. Starting from 0 keeps the result from being negative, so the caller can make
// it unsigned.
std::int32_t GreatestNumberIn(const AcDbObjectIdArray& entities) {
    std::int32_t greatest = 0;
    for (const AcDbObjectId& id : entities)
        if (const Opened<AcDbEntity> entity{id})
            for (const ResultItem& item : entity->xData()) greatest = std::max(greatest, item.integer());
    return greatest;
}

// Either may have been saved without the other, or the drawing shows what was drawn from another workspace.
// That stays there, and new objects take none of the ids to which it is linked.
void NameUnknownPictures(const c_RuMnDesignWorkspace& workspace) {
    auto unknown = std::ssize(GetPictureData(int(DrawingGroup::Plan), {}, HasProject));
    for (const c_RuMnDesignProject& project : workspace.GetProjects().Items()) {
        for (const auto& [owner, entities] : GetPicturesByOwner(project.GetGuid())) {
            const c_RuMnBaseObjectId id(static_cast<std::uint32_t>(owner));
            if (FindObject<c_RuMnDesignObject>(id)) continue;
            ++unknown;
            const c_RuMnBaseObjectId last(static_cast<std::uint32_t>(GreatestNumberIn(entities)));
            // With an owner 12 and 40 as the greatest number in its entities, the last id is
            // raised to 40, so new objects get neither.
            CurrentObjectMap()->RaiseLastId(std::max(id, last));
        }
    }
    if (unknown > 0) acutPrintf(LoadRuviString(WorkspaceText::UnknownPictures), unknown);
}

std::optional<std::string> ChooseFileToOpen() {
    FileQuestion question = WorkspaceFileQuestion();
    ReplacePathParts(GetRuviApp()->GetLastWorkspace(), question.folder, nullptr, nullptr, "", "");
    return GetUserDialogs().chooseFile(question);
}

}  // namespace

// --- The current workspace

c_RuMnDesignWorkspace* GetCurrentWorkspace() {
    return currentWorkspace.get();
}

// Gives back the one that was current.
std::unique_ptr<c_RuMnDesignWorkspace> c_RuMnDesignWorkspace::MakeCurrent(
    std::unique_ptr<c_RuMnDesignWorkspace> workspace) {
    // Read before `workspace` is moved from below.
    SetCurrentObjectMap(workspace ? workspace->m_ids : nullptr);
    SetProjectQuery(HasProject);
    // A caller that drops the result destroys the former workspace only after the new one has
    // become current. The destructor brings back the old object map for that time.
    return std::exchange(currentWorkspace, std::move(workspace));
}

void DeleteCurrentWorkspace() {
    // Cleared while the objects of the workspace still exist, as OpenWorkspace does too.
    c_RuUndoManager::GetInstance()->Clear();
    c_RuMnDesignWorkspace::MakeCurrent(nullptr);
}

bool CreateNewWorkspace() {
    if (currentWorkspace && !currentWorkspace->MayDrop()) return false;
    DeleteCurrentWorkspace();
    c_RuMnDesignWorkspace::MakeCurrent(std::make_unique<c_RuMnDesignWorkspace>());
    GetZeminApp()->NewProject(true, false);
    if (c_trPovrsinaList* const tins = c_trPovrsinaList::Get()) tins->RemoveAll();
    // Comes after the terrain has been emptied, so that this doesn't count as a change the user
    // would be asked to save.
    currentWorkspace->MarkSaved();
    return true;
}

bool OpenWorkspace(std::string_view path) {
    const c_Ruvi_ResourceOverride resources;
    // A copy, because the path may be the one that saving is about to change.
    std::optional<std::string> file(path);
    if (currentWorkspace && !currentWorkspace->MayDrop(LoadRuviString(WorkspaceText::SaveBeforeOpening)))
        return false;
    // Cancelling the choice leaves everything as it was, since no workspace has been exchanged
    // yet.
    if (file->empty()) file = ChooseFileToOpen();
    if (!file) return false;
    GetRuviApp()->SetLastWorkspace(*file);

    // In two steps, so that the new workspace takes no id from the old one.
    std::unique_ptr<c_RuMnDesignWorkspace> before = c_RuMnDesignWorkspace::MakeCurrent(nullptr);
    c_RuMnDesignWorkspace::MakeCurrent(std::make_unique<c_RuMnDesignWorkspace>());
    bool isLoaded = false;
    RunJob([&] { isLoaded = currentWorkspace->LoadFromFile(*file); });
    // The flag also stays false when the job ends before the loading returns. Putting the former
    // workspace back destroys the half-read one, and its undo steps are still there because they
    // are cleared only after a success.
    if (!isLoaded) {
        c_RuMnDesignWorkspace::MakeCurrent(std::move(before));
        return false;
    }
    c_RuUndoManager::GetInstance()->Clear();
    before.reset();
    // Waits until the whole file is read, as an owner that loads later would seem to be missing.
    NameUnknownPictures(*currentWorkspace);
    currentWorkspace->MarkSaved();
    return true;
}

// --- What it holds

c_RuMnDesignWorkspace::c_RuMnDesignWorkspace() : c_RuMnBaseObject(ObjectType::Workspace) {}

// What is being destroyed looks for others among the objects of its own workspace, whichever is current.
c_RuMnDesignWorkspace::~c_RuMnDesignWorkspace() {
    std::shared_ptr<ObjectMap> current = SetCurrentObjectMap(m_ids);
    // Done here and not left to the members' own destruction, which comes after this body, when
    // the other object map is current again.
    m_projects.DeleteAll();
    SetCurrentObjectMap(std::move(current));
}

c_RuMnDesignProject* c_RuMnDesignWorkspace::AddProject(std::unique_ptr<c_RuMnDesignProject> project) {
    SetModified(true);
    return m_projects.AddTail(std::move(project));
}

std::vector<c_RuMnDesignObject*> c_RuMnDesignWorkspace::GetAllObjects() const {
    std::vector<c_RuMnDesignObject*> all;
    for (const c_RuMnDesignProject& project : m_projects.Items())
        std::ranges::copy(project.GetRootFolder().GetAllObjects(), std::back_inserter(all));
    return all;
}

int c_RuMnDesignWorkspace::GetObjectOrdinal(const c_RuMnDesignObject* object) const {
    const std::vector<c_RuMnDesignObject*> all = GetAllObjects();
    const auto found = std::ranges::find(all, object);
    // Counts from 1. An object that GetAllObjects doesn't reach, such as a drain in a road's own
    // folder, gets 0.
    return found == all.end() ? 0 : static_cast<int>(found - all.begin()) + 1;
}

// Gives each object a profile place of its own. The first in the order of the tree keeps its
// place; one with a place out of range or already taken gets its ordinal, or if that is taken, one
// more than the greatest. Places 1, 3, 1 become 1, 3, 4: the third object's ordinal, 3, is taken.
// Places 1, 1, 3 become 1, 2, 3.
void c_RuMnDesignWorkspace::PlaceProfiles() {
    constexpr int Highest = 1'000'000;  // a damaged file may have any
    std::set<int> taken;
    std::vector<c_RuMnDesignObject*> newcomers;
    for (c_RuMnDesignObject* object : GetAllObjects()) {
        const int place = object->GetNastavitve().GetInt(Setting::ProfilePlace);
        if (place < 1 || place > Highest || !taken.insert(place).second) newcomers.push_back(object);
    }
    // A second pass, so that all valid places are known before one is given out. Otherwise a
    // newcomer could take the place of an object that comes later.
    for (c_RuMnDesignObject* object : newcomers) {
        int place = GetObjectOrdinal(object);
        // The set can't be empty here, as it holds `place`. The limit on places that are read
        // keeps the sum from overflowing.
        if (taken.contains(place)) place = *taken.rbegin() + 1;
        taken.insert(place);
        const Route::Following theOthers(*object);
        object->ChangeNastavitve()->SetInt(Setting::ProfilePlace, place);
    }
}

// --- Unsaved changes

bool c_RuMnDesignWorkspace::IsMarkedChanged() const {
    // Before the first project there is only the terrain, which may have a file of its own.
    const bool isUnused = m_path.empty() && m_projects.IsEmpty();
    const bool hasNewTerrain = GetZeminApp()->GetChangeCount() != m_savedTerrain;
    // A changed count matters, except in a workspace with neither path nor projects whose terrain
    // reports nothing unsaved, for instance because it was saved to its own file.
    return IsModified() || (hasNewTerrain && !(isUnused && !GetZeminApp()->IsModified()));
}

bool c_RuMnDesignWorkspace::HasUnsavedChanges() const {
    // The flags are asked first, because the fingerprint writes out all projects. GetTitle does
    // without it, so the star can be absent although closing will ask about changes.
    return IsMarkedChanged() || Fingerprint() != m_savedFingerprint;
}

std::string c_RuMnDesignWorkspace::GetTitle() const {
    // "jobs/north.ruw" has its last separator at 4, so the name starts at 5. Without a separator
    // the search gives npos, and npos + 1 wraps to 0, which takes the whole path.
    const std::string name = m_path.empty() ? LoadRuviString(WorkspaceText::NameOfNewWorkspace)
                                            : m_path.substr(m_path.find_last_of("/\\") + 1);
    return name + (IsMarkedChanged() ? "*" : "");
}

// Without the id counter, which every passing copy of an object raises, and the terrain, which counts its
// changes.
std::size_t c_RuMnDesignWorkspace::Fingerprint() const {
    RecordWriter out(RecordWriter::Use::Compared);
    SaveProjects(out);
    // The standard promises equal hashes for equal text only within one run of the program, so
    // this value is for comparing in memory and not for a file.
    return std::hash<std::string>()(out.Data());
}

// Gives the objects that had the flag.
std::vector<c_RuMnBaseObject*> c_RuMnDesignWorkspace::ClearModifiedFlags() {
    std::vector<c_RuMnBaseObject*> objects{this};
    for (c_RuMnDesignProject& project : m_projects.Items()) objects.push_back(&project);
    std::ranges::copy(GetAllObjects(), std::back_inserter(objects));
    std::erase_if(objects, [](const c_RuMnBaseObject* object) { return !object->IsModified(); });
    // Clearing isn't passed on to the parents, so the order of the list doesn't matter and each
    // flag has to be cleared by itself.
    for (c_RuMnBaseObject* object : objects) object->SetModified(false);
    return objects;
}

void c_RuMnDesignWorkspace::MarkSaved() {
    ClearModifiedFlags();
    m_savedFingerprint = Fingerprint();
    GetZeminApp()->SetModified(false);
    // Read last, so that it is the count as it stands after the flag has been cleared.
    m_savedTerrain = GetZeminApp()->GetChangeCount();
}

bool c_RuMnDesignWorkspace::MayDrop() {
    return MayDrop(LoadRuviString(WorkspaceText::SaveChangesQuestion));
}

bool c_RuMnDesignWorkspace::MayDrop(std::string_view question) {
    if (!HasUnsavedChanges()) return true;
    const MessageAnswer answer = RuviMessageBoxText(question, MessageButtons::YesNoCancel);
    // Yes lets the workspace go only if the saving succeeds: a cancelled file choice or a failed
    // write keeps it, as Cancel does.
    return answer == MessageAnswer::Yes ? Save() : answer == MessageAnswer::No;
}

// --- The save commands

bool c_RuMnDesignWorkspace::Save() {
    if (m_path.empty()) return SaveAs();
    // A refusal to replace the file stops here, before anything is written.
    return MayReplaceKnownFile(m_path) && SaveAndRemember(m_path);
}

bool c_RuMnDesignWorkspace::SaveAs() {
    FileQuestion question = WorkspaceFileQuestion();
    question.save = true;
    question.fileName = m_path;
    const std::optional<std::string> file = GetUserDialogs().chooseFile(question);
    // The first step that fails ends the command with false, and m_path still names the former
    // file.
    return file && MayReplaceChosenFile(*file) && SaveAndRemember(*file);
}

bool c_RuMnDesignWorkspace::SaveAndRemember(const std::string& path) {
    bool isSaved = false;
    // A job that doesn't complete ends without a message here; one that completes but couldn't
    // write the file is reported below.
    if (!RunJob([&] { isSaved = SaveToFile(path); })) return false;
    if (!isSaved) {
        RuviMessageBox(WorkspaceText::SavingFailed, MessageButtons::Ok, MessageIcon::Error);
        return false;
    }
    // Set only after a success, so that a failed Save As leaves the workspace with its former
    // file. When Save calls this, `path` is m_path itself, and assigning a string to itself leaves
    // it unchanged.
    m_path = path;
    GetRuviApp()->SetLastWorkspace(path);
    acutPrintf("\n" + LoadRuviString(WorkspaceText::Saved), path);
    return true;
}

void c_RuMnDesignWorkspace::SetModified(bool modified) {
    c_RuMnBaseObject::SetModified(modified);
    // Only for a set flag, so that clearing the flags in MarkSaved doesn't count as a change of
    // the data.
    if (modified) NoteModuleDataChanged();
}
