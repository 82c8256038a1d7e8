// The module "loadzemin": four commands that load and unload the terrain application and its utilities, which
// lie in its own folder. It passes nothing to them, and they find the libraries that they need beside
// themselves.

#include "platform/editor/Application.h"
#include "platform/editor/commands/Commands.h"
#include "platform/editor/input/Prompts.h"

#include <utility>

namespace {

constexpr const char* Group = "LOADZEMIN";
constexpr const char* TerrainModule = "zeminxrx.dll";
constexpr const char* UtilitiesModule = "zeminxrx_ut.dll";

// The paths that "unloadzemin" will unload; empty for none.
std::string recordedTerrain;
std::string recordedUtilities;

AcRxDynamicLinker* Linker() {
    return FindHostService<AcRxDynamicLinker>("DynamicLinker");
}

AcEdCommandStack* CommandStack() {
    return FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS");
}

// With its ending slash; empty when unknown.
std::string GetModuleFolder() {
    // The function's own address lies in this module, so the folder found is the loader's and not
    // that of the host program.
    return ModuleFolderOf(reinterpret_cast<const void*>(&GetModuleFolder));
}

bool Load(const std::string& path) {
    std::string reason;
    // Without a linker this fails like a refused load. Both are reported here, so the commands
    // need no message of their own.
    if (Linker() && Linker()->loadModule(path, reason)) return true;
    ReportFailure(FormatText("Vexo.Zemin: Unable to load '%s'.", path));
    return false;
}

bool Unload(const std::string& path) {
    return Linker() && Linker()->unloadModule(path);
}

void LoadZeminCmd() {
    // Recorded only after a successful load, so a failed attempt leaves an earlier record as it
    // was.
    if (const std::string path = GetModuleFolder() + TerrainModule; Load(path)) recordedTerrain = path;
}

void LoadZeminUtCmd() {
    recordedUtilities = GetModuleFolder() + UtilitiesModule;
    Load(recordedUtilities);
}

void UnloadZeminCmd() {
    // The terrain goes first, then the utilities. std::exchange empties the record before the
    // unload is tried, so a second run skips that module even when the first was refused.
    for (std::string* recorded : {&recordedTerrain, &recordedUtilities})
        if (!recorded->empty()) Unload(std::exchange(*recorded, {}));
    acedPrompt("\nLoadVexo.Zemin: unloadzemin command executed.");
}

void UnloadZeminUtCmd() {
    // Built anew instead of taken from the record, so the command also works for utilities that
    // "loadzeminut" didn't load.
    const std::string path = GetModuleFolder() + UtilitiesModule;
    if (!Unload(path)) acutPrintf("\nVexo.Zemin: Unable to unload '%s'.", path);
    acedPrompt("\nVexo.Zemin: unloadzeminut command executed.");
}

void RegisterLoadZeminCommands() {
    constexpr std::pair<const char*, CommandFunction> Commands[] = {{"loadzemin", LoadZeminCmd},
                                                                    {"unloadzemin", UnloadZeminCmd},
                                                                    {"loadzeminut", LoadZeminUtCmd},
                                                                    {"unloadzeminut", UnloadZeminUtCmd}};
    // The same name serves as global and local command name. All four stand in one group, which
    // lets RemoveLoadZeminCommands() take them away with a single call.
    if (AcEdCommandStack* const stack = CommandStack())
        for (const auto& [name, body] : Commands) stack->addCommand(Group, name, name, CommandModal, body);
}

void RemoveLoadZeminCommands() {
    if (AcEdCommandStack* const stack = CommandStack()) stack->removeGroup(Group);
}

}  // namespace

// The host calls this with each message of the module's life. At the start the module is unlocked,
// without which the host would refuse to unload it, and declared fit for several open documents
// before its commands are added. At unloading the commands must go, since their bodies leave
// memory with the module. Other messages need no work.
extern "C" int acrxEntryPoint(int message, void* packet) {
    if (message == AcRx::kInitAppMsg) {
        if (AcRxDynamicLinker* const linker = Linker()) {
            linker->unlockApplication(packet);
            linker->registerAppMDIAware(packet);
        }
        RegisterLoadZeminCommands();
    }
    if (message == AcRx::kUnloadAppMsg) RemoveLoadZeminCommands();
    return AcRx::kRetOK;
}
