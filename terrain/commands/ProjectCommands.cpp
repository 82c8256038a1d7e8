/*
 * Makes, opens, saves and swaps the open terrain project. A new project goes through
 * ReplaceUnderDesign, which carries the points listed in TockaReferences into it, and then through
 * Replace, which moves it into place and calls the project listener. Opening asks whether the old
 * project may go, notes its pictures, reads the file as a job and then erases what the old one
 * left in the drawing. Both ways of saving end in SaveProjectTo, where path and modified flag
 * change on success alone.
 */
#include "host/prompts/Deletion.h"
#include "platform/database/Database.h"
#include "platform/editor/Jobs.h"
#include "platform/editor/input/KnownFiles.h"
#include "platform/os/Files.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainPrompts.h"
#include "terrain/commands/PointCommands.h"
#include "terrain/commands/ProjectPictures.h"
#include "terrain/model/CarriedPoints.h"

namespace {

std::function<void()> projectListener;
std::function<void()> paletteListener;

c_RuTrPovrsinaId AddSurface(c_RuTrDatabase& database, ZeminText name) {
    // The id is empty when the database doesn't take the surface; the settings are then left
    // alone, as there is no record to look up.
    const c_RuTrPovrsinaId id = database.AddPovrsina(std::make_unique<c_RuTrPovrsina>(LoadZeminString(name)));
    if (id) database.FindPovrsina(id)->InitNewSurfaceSettings();
    return id;
}

}  // namespace

void SetProjectListener(std::function<void()> replaced) {
    projectListener = std::move(replaced);
}

void SetPaletteListener(std::function<void()> done) {
    paletteListener = std::move(done);
}

void TellPaletteListener() {
    if (paletteListener) paletteListener();
}

void c_ZeminApp::ReplaceUnderDesign(Project project) {
    // The order matters: the listed points are taken from the old database while it is still
    // there, put into the new one, and the references get the new ids. Replace comes last, so its
    // listener already finds references that fit the new project.
    TockaReferences& references = TockaReferences::Get();
    const CarriedTocke carried(*m_project.database, references.GetListed());
    references.Renumber(carried.PutInto(*project.database));
    Replace(std::move(project));
}

void c_ZeminApp::Replace(Project project) {
    m_project = std::move(project);
    NoteGroundChanged();
    ++m_changeCount;
    NoteModuleDataChanged();
    // Called last, so that the listener sees the new project and the raised change count.
    if (projectListener) projectListener();
}

void c_ZeminApp::NewProject(bool withFirstSurface, bool withSecondSurface) {
    Project project;
    if (withFirstSurface) AddSurface(*project.database, ZeminText::FirstSurfaceName);
    if (withSecondSurface) AddSurface(*project.database, ZeminText::SecondSurfaceName);
    // Path and flag are reset before the swap: the project listener then meets a project without a
    // file and without changes. Nothing is asked here, so a caller that must not lose changes asks
    // MayDropProject first.
    m_path.clear();
    m_modified = false;
    ReplaceUnderDesign(std::move(project));
}

c_RuTrPovrsinaId c_ZeminApp::EnsureFirstPovrsina() {
    const auto& surfaces = GetDatabase().GetPovrsine();
    return surfaces.empty() ? AddSurface(GetDatabase(), ZeminText::FirstSurfaceName)
                            : surfaces.front()->GetId();
}

bool c_ZeminApp::OpenProject(std::string_view path) {
    const c_Zemin_ResourceOverride resources;
    if (!MayDropProject()) return false;
    std::optional<std::string> file(path);
    if (path.empty()) {
        FileQuestion question;
        question.filter = "Terrain projects (*.ter)|*.terrain|All files (*.*)|*.*||";
        question.defaultExtension = "terrain";
        // Keeps the path up to its last slash: "a/b/c.terrain" gives "a/b/". Without a slash, npos
        // + 1 wraps to 0 and the folder is empty.
        question.folder = m_lastPath.substr(0, m_lastPath.rfind('/') + 1);
        file = GetUserDialogs().chooseFile(question);
    }
    if (!file) return false;
    // Pictures and ground are noted before the reading, which puts the new project in the place of
    // the old. After a failed reading the function returns early, and no picture is erased.
    const ProjectPictures pictures;
    const AfterGroundChange tellAfterwards = TellGroundWillChange();
    bool isRead = false;
    RunJob([&] { isRead = ReadProjectFile(*file); });
    if (!isRead) return false;
    pictures.EraseIfReplaced();
    m_path = *file;
    m_modified = false;
    // It may be the rock, if that was made before the land.
    const auto& surfaces = m_project.database->GetPovrsine();
    if (surfaces.size() > 1) PrintZeminText(ZeminText::DesignsStandOn, surfaces.front()->GetDisplayName());
    tellAfterwards();
    return true;
}

bool c_ZeminApp::SaveProject() {
    if (m_path.empty()) return SaveProjectAs();
    return MayReplaceKnownFile(m_path) && SaveProjectTo(m_path);
}

bool c_ZeminApp::SaveProjectAs() {
    FileQuestion question;
    question.save = true;
    question.filter = "Terrain projects (*.terrain)|*.terrain|All files (*.*)|*.*||";
    question.defaultExtension = "terrain";
    question.fileName = m_path;
    const std::optional<std::string> file = GetUserDialogs().chooseFile(question);
    return file && MayReplaceChosenFile(*file) && SaveProjectTo(*file);
}

bool c_ZeminApp::SaveProjectTo(const std::string& path) {
    bool isWritten = false;
    // Two ways to fail: a job that doesn't run to its end returns quietly, while a finished job
    // that couldn't write the file shows the error box. Both keep the old path and the modified
    // flag.
    if (!RunJob([&] { isWritten = WriteProjectFile(path); })) return false;
    if (!isWritten) {
        ZeminErrorBox(LoadZeminString(ZeminText::SavingFailed));
        return false;
    }
    // From SaveProject, path is m_path itself; the assignment then changes nothing in it.
    m_path = m_lastPath = path;
    m_modified = false;
    PrintZeminText(ZeminText::ProjectSaved, path);
    return true;
}

bool c_ZeminApp::MayDropProject() {
    const auto hasPoints = [](const auto& surface) { return !surface->IsEmpty(); };
    const bool isInWorkspace = m_path.empty() && std::ranges::any_of(GetDatabase().GetPovrsine(), hasPoints);
    // An unchanged project with a file goes without a question; one without a file, but with
    // points, needs the user's consent to delete. For a changed one, Yes counts only if the saving
    // succeeds, No lets it go, and any other answer keeps it.
    if (!m_modified) return !isInWorkspace || MayDelete(LoadZeminString(ZeminText::TreeRoot));
    const MessageAnswer answer = ZeminMessageBox(ZeminText::SaveChangesQuestion, MessageButtons::YesNoCancel);
    return answer == MessageAnswer::Yes ? SaveProject() : answer == MessageAnswer::No;
}

const std::string& GetZeminDatabaseName() {
    return GetZeminApp()->GetDatabase().GetName();
}

std::string GetZeminPaletteSetXmlPath() {
    return JoinPath(UserFolder(), "trPaletteSets.xml");
}
