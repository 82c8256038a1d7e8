// The module "zeminxrx": the terrain application alone, without the design of roads.

#include "host/commands/LibraryEntry.h"
#include "host/modules/ModuleStart.h"
#include "platform/editor/Application.h"
#include "platform/os/Language.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/ui/TerrainEntry.h"

namespace {

// As SetZeminLanguage counts them.
constexpr int Slovenian = 2, English = 3;

// Any address in this file tells the terrain its folder.
int TellTerrain(int message, void* packet) {
    return ZeminAppEntryPoint(reinterpret_cast<const void*>(&TellTerrain), message, packet, true);
}

// The library's own commands are those of the module "zeminxrx_ut".
int TellLibrary(int message, void* packet) {
    return PylonEntryPoint(message, packet, false);
}

}  // namespace

extern "C" int acrxEntryPoint(int message, void* packet) {
    if (message == AcRx::kInitAppMsg &&
        (!PrepareModule(packet, {MainModuleName}) || TellLibrary(message, packet) != AcRx::kRetOK))
        return AcRx::kRetError;
    TellTerrain(message, packet);
    if (message == AcRx::kInitAppMsg) SetZeminLanguage(GetHostLanguage() == "en" ? English : Slovenian);
    return message == AcRx::kUnloadAppMsg ? TellLibrary(message, packet) : AcRx::kRetOK;
}
