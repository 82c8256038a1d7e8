/*
 * Brings the design module up on the host's init message and takes it down on its unload message.
 * Start reads the settings and sets the language, registers the kinds of objects, then makes a
 * workspace, the commands and two objects that listen to the host. Stop drops those listeners
 * first, then the windows, the commands and the workspace, and writes the settings near the end.
 */
#include "app/DesignEntry.h"

#include "alignment/undo/UndoManager.h"
#include "app/GroundFollower.h"
#include "app/commands/AboutBox.h"
#include "app/commands/HostMenu.h"
#include "app/commands/MainCommands.h"
#include "app/palette/ProjectPaletteSet.h"
#include "design/workspace/Workspace.h"
#include "model/application/DesignApplication.h"
#include "platform/editor/Application.h"
#include "platform/editor/commands/Commands.h"
#include "platform/editor/commands/HostCommands.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Language.h"
#include "railway/RailwayObject.h"
#include "railway/ui/RailwayDialogs.h"
#include "river/RegulationObject.h"
#include "river/ui/RiverCommands.h"
#include "road/RoadObject.h"
#include "road/ui/constants/ConstantsPaletteSet.h"
#include "road/ui/drainage/DrainageCommands.h"
#include "road/ui/drainage/DrainageWindow.h"
#include "road/ui/points/DistancePointsWindow.h"
#include "road/ui/traffic/TrafficCommands.h"
#include "terrain/application/TerrainApplication.h"
#include "xsedit/SectionCommands.h"

namespace {

enum class EntryText { CurveUndo = 50578 };

// While it stands, the host's title names the workspace, and who leaves the host is asked about unsaved
// changes: once, for workspace and terrain.
class WorkspaceInHost : public AcEditorReactor {
public:
    WorkspaceInHost() {
        if (m_editor) m_editor->addReactor(this);
    }
    ~WorkspaceInHost() override {
        // Without this the host would go on calling an object that no longer exists.
        if (m_editor) m_editor->removeReactor(this);
    }

    // The workspace is used without a check for null, so one must exist for as long as the host
    // can ask.
    bool mayQuit() override {
        const c_Ruvi_ResourceOverride resources;
        return GetCurrentWorkspace()->MayDrop();
    }
    std::string titlePart() override {
        return GetCurrentWorkspace() ? GetCurrentWorkspace()->GetTitle() : std::string();
    }

private:
    AcEditor* m_editor = FindHostService<AcEditor>("AcEditor");
};

// Both live from Start to Stop, which resets them itself; left to the end of the program, they
// would outlast the workspace.
std::unique_ptr<WorkspaceInHost> workspaceInHost;
std::unique_ptr<GroundFollower> groundFollower;

// Curve edits have an undo of their own, so the user is told of it when a closed group is waiting.
void AdviseOnUndo() {
    const c_Ruvi_ResourceOverride resources;
    if (c_RuUndoManager::GetInstance()->CanUndo()) acutPrintf("\n%s", LoadRuviString(EntryText::CurveUndo));
}

void InitModuleFolders(const void* module) {
    RuviResources().SetFolder(ModuleFolderOf(module));
}

void RegisterRuviCommandGroups() {
    RegisterRuviCommands();
    RegisterPpCommands();
    RegisterRgCommands();
    RegisterPrometneCommands();
    RegisterRdCommands();
}

void RemoveRuviCommandGroups() {
    RemoveRuviCommandGroup();
    RemoveRgCommands();
    RemoveRdCommands();
}

// All that stays open between commands. It goes before the workspace that it shows, and the language library.
void DestroyWindows() {
    RemoveHostMenu();
    DestroyAboutBox();
    DestroyDistancePointsDialog();
    DestroyDlgRdOdvodnja();
    DestroyWorkspacePalette();
    DestroyPrecniKonstantePalette();
}

void Start(const void* module) {
    InitModuleFolders(module);
    GetRuviApp()->ReadSettings();
    // Any host language but "en" gives Slovenian, so a German host gets it too.
    SetLanguage(GetHostLanguage() == "en" ? English : Slovenian);
    RegisterRoadKinds();
    RegisterRailwayKinds();
    RegisterRailwayDialogs();
    RegisterRiverKinds();
    // The kinds are registered by now, and the workspace is there before WorkspaceInHost can be
    // asked about it.
    CreateNewWorkspace();
    RegisterRuviCommandGroups();
    AddHostMenu();
    SetUndoAdvice(AdviseOnUndo);
    workspaceInHost = std::make_unique<WorkspaceInHost>();
    groundFollower = std::make_unique<GroundFollower>();
    acutPrintf("\nVexo.IXO: loaded OK. Version: %s ", GetRuviApp()->GetVersion());
}

void Stop() {
    // Its destructor also clears the palette and ground listeners, so none of them runs while the
    // rest is taken down.
    groundFollower.reset();
    workspaceInHost.reset();
    SetUndoAdvice(nullptr);
    DestroyWindows();
    RemoveRuviCommandGroups();
    DeleteCurrentWorkspace();
    // The terrain is a part of the workspace, and mustn't ask a second time.
    GetZeminApp()->SetModified(false);
    GetRuviApp()->WriteSettings();
    // The language goes after the windows, commands and workspace, and the closing message is a
    // literal that needs no resources.
    SetResourceLanguage(NoLanguage);
    acedPrompt("\nVexo.IXO: unloaded ");
}

}  // namespace

// Messages other than these two are accepted without doing anything.
int RuviEntryPoint(const void* module, int message, void* /*packet*/) {
    if (message == AcRx::kInitAppMsg) Start(module);
    if (message == AcRx::kUnloadAppMsg) Stop();
    return AcRx::kRetOK;
}
