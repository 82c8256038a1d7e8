#include "host/commands/LibraryEntry.h"
#include "platform/editor/Application.h"
#include "platform/editor/Prompts.h"
#include "terrain/ui/TerrainEntry.h"

namespace {

// Lets the host unload the plug-in, and keep several drawings open with it.
void PrepareHost(void* packet) {
    auto* const modules = FindHostService<AcRxDynamicLinker>("DynamicLinker");
    if (!modules) return;
    modules->unlockApplication(packet);
    modules->registerAppMDIAware(packet);
}

void TellTerrain(int message, void* packet) {
    ZeminAppEntryPoint(reinterpret_cast<const void*>(&PrepareHost), message, packet, true);
}

int Start(void* packet) {
    PrepareHost(packet);
    if (PylonEntryPoint(AcRx::kInitAppMsg, packet) != AcRx::kRetOK) return AcRx::kRetError;
    TellTerrain(AcRx::kInitAppMsg, packet);
    acutPrintf("\nVexo.IXO: loaded OK. Version: %s ", RUVI_VERSION);
    return AcRx::kRetOK;
}

int Stop(void* packet) {
    acedPrompt("\nVexo.IXO: unloaded ");
    TellTerrain(AcRx::kUnloadAppMsg, packet);
    return PylonEntryPoint(AcRx::kUnloadAppMsg, packet);
}

}  // namespace

// The host's way into the plug-in. Its modules start in the order in which they build on each other, hear
// other messages in the same order, and stop in reverse.
extern "C" int acrxEntryPoint(int message, void* packet) {
    switch (message) {
        case AcRx::kInitAppMsg:
            return Start(packet);
        case AcRx::kUnloadAppMsg:
            return Stop(packet);
        default:
            PylonEntryPoint(message, packet);
            TellTerrain(message, packet);
            return AcRx::kRetOK;
    }
}
