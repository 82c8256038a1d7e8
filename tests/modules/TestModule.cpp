// A module that prints each message it gets after its own file name, and registers itself in each drawing.
// One named "Refuses" doesn't start, and one named "Unlocked" can be unloaded while the host runs.
#include "platform/database/Database.h"
#include "platform/editor/Application.h"
#include "platform/editor/input/Prompts.h"

#include <filesystem>

extern "C" int acrxEntryPoint(int message, void* packet) {
    const std::string file = ModuleFileOf(reinterpret_cast<const void*>(&acrxEntryPoint));
    const std::string name = std::filesystem::path(file).stem().string();
    acutPrintf("%s %d, ", name, message);
    if (message == AcRx::kLoadDwgMsg) GetCurrentDatabase()->registerApplication(name);
    if (name == "Unlocked" && message == AcRx::kInitAppMsg)
        FindHostService<AcRxDynamicLinker>("DynamicLinker")->unlockApplication(packet);
    return name == "Refuses" ? AcRx::kRetError : AcRx::kRetOK;
}
