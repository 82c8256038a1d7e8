/*
 * Turns the host's messages into the start and stop of the terrain application. Start sets the
 * folder, listeners and language, loads the bridge if one fits, then creates the surface list, the
 * reactor and, if wanted, the commands. Stop offers to save first, while everything still stands,
 * and then takes these parts down.
 */
#include "terrain/ui/TerrainEntry.h"

#include "platform/editor/Application.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Files.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/drawing/EntityLinks.h"
#include "terrain/surfaces/CivilSurfaceBridge.h"
#include "terrain/surfaces/SurfaceList.h"
#include "terrain/ui/Palettes.h"
#include "terrain/ui/TerrainCommands.h"

#include <algorithm>

namespace {

// Lives from Start to Stop, where it is reset explicitly so that it detaches at a known moment and
// not when statics are destroyed.
std::unique_ptr<c_trEditorReactor> editorReactor;

// The bridge to the civil-engineering edition that fits the host's release; empty when there is none.
std::string BridgeOfRelease(const HostRelease& release) {
    struct Bridge {
        int major, minor, year;
    };
    constexpr Bridge Bridges[] = {{18, 0, 2010}, {18, 1, 2011}, {18, 2, 2012}, {19, 0, 2013}, {19, 1, 2014},
                                  {20, 0, 2015}, {20, 1, 2016}, {21, 0, 2017}, {22, 0, 2018}, {23, 0, 2019},
                                  {23, 1, 2020}, {24, 0, 2021}, {24, 1, 2022}, {24, 2, 2023}, {24, 3, 2024}};
    // Both numbers must match exactly: 24.1 gives "CivBridge_2022.arx", while 24.4 gives an empty
    // name.
    for (const Bridge& bridge : Bridges)
        if (bridge.major == release.major && bridge.minor == release.minor)
            return FormatText("CivBridge_%d.arx", bridge.year);
    return {};
}

void LoadCivBridge() {
    const auto* const modules = FindHostService<AcRxDynamicLinker>("DynamicLinker");
    if (!modules || !std::ranges::count(modules->loadedApplications(), "aeccuiland.arx")) return;
    const HostRelease release = GetHostRelease();
    const std::string bridge = BridgeOfRelease(release);
    // An unlisted release only prints a message; Start carries on without the bridge.
    if (bridge.empty())
        return acutPrintf("Vexo.ZeminApp: Unsupported AutoCAD version: %d.%d", release.major, release.minor);
    const std::string path = ZeminResources().Folder() + bridge;
    acutPrintf("Vexo.ZeminApp: loading extension for Civil 3D: '%s'", path);
    GetCivSurfaceInterface().Load(path);
}

void Start(const void* module, bool withCommands) {
    // Must come first, since LoadCivBridge builds its path from this folder.
    ZeminResources().SetFolder(ModuleFolderOf(module));
    SetZeminLanguageListener(DestroyTrPaletteSet);
    SetProjectListener(RefreshTrPalettes);
    SetZeminLanguage(1);
    LoadCivBridge();
    c_trPovrsinaList::Create();
    editorReactor = std::make_unique<c_trEditorReactor>();
    if (withCommands) RegisterZeminCommands();
    acedPrompt("\nVexo.Zemin...loaded.");
}

// The project goes with the application: this is the last moment to save it. Who gives up choosing a file, or
// whose disk is full, is asked again.
void SaveChanges() {
    c_ZeminApp& app = *GetZeminApp();
    const auto wantsSaving = [&] {
        return app.IsModified() &&
               ZeminMessageBox(ZeminText::SaveChangesQuestion, MessageButtons::YesNo) == MessageAnswer::Yes;
    };
    // The plain save is tried once. If it fails, the question comes again before each
    // SaveProjectAs, so answering No always ends the loop, as does a project no longer marked as
    // modified.
    if (!wantsSaving() || app.SaveProject()) return;
    while (wantsSaving()) app.SaveProjectAs();
}

void Stop(bool withCommands) {
    SaveChanges();
    editorReactor.reset();
    // Commands and palettes go before the surface list, because both reach into it.
    if (withCommands) UnregisterZeminCommands();
    DestroyTrPaletteSet();
    c_trPovrsinaList::Destroy();
    GetCivSurfaceInterface().Unload();
    SetZeminLanguage(0);
    SetZeminLanguageListener({});
    SetProjectListener({});
    acedPrompt("\nVexo.Zemin... unloaded.\n");
}

}  // namespace

int ZeminAppEntryPoint(const void* module, int message, void* /*packet*/, bool withCommands) {
    switch (message) {
        case AcRx::kInitAppMsg:
            Start(module, withCommands);
            break;
        case AcRx::kUnloadAppMsg:
            Stop(withCommands);
            break;
        case AcRx::kLoadDwgMsg:
            // Registered application names belong to a single drawing, so this is done as drawings
            // load and not once in Start.
            RegisterZeminRegApp();
            break;
    }
    return AcRx::kRetOK;
}
