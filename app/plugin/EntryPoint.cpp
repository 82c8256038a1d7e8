#include "app/DesignEntry.h"
#include "host/commands/LibraryEntry.h"
#include "host/modules/ModuleStart.h"
#include "platform/editor/Application.h"
#include "terrain/ui/TerrainEntry.h"

namespace {

// Something in the plug-in's file, by which the modules find their folder.
const void* Module() {
    return reinterpret_cast<const void*>(&Module);
}

int TellModules(int message, void* packet) {
    ZeminAppEntryPoint(Module(), message, packet, true);
    return RuviEntryPoint(Module(), message, packet);
}

int Start(void* packet) {
    if (!PrepareModule(packet, {TerrainModuleName, UtilitiesModuleName})) return AcRx::kRetError;
    if (PylonEntryPoint(AcRx::kInitAppMsg, packet) != AcRx::kRetOK) return AcRx::kRetError;
    return TellModules(AcRx::kInitAppMsg, packet);
}

int Stop(void* packet) {
    RuviEntryPoint(Module(), AcRx::kUnloadAppMsg, packet);
    ZeminAppEntryPoint(Module(), AcRx::kUnloadAppMsg, packet, true);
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
            return TellModules(message, packet);
    }
}
