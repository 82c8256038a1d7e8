/*
 * Decides at a module's start whether it may run: a loaded rival stops it before anything is set
 * with the host, and without a host's module list it may go on.
 */
#include "host/modules/ModuleStart.h"

#include "platform/editor/Application.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Text.h"

#include <algorithm>

bool PrepareModule(void* packet, std::initializer_list<std::string_view> rivals) {
    auto* const modules = FindHostService<AcRxDynamicLinker>("DynamicLinker");
    if (!modules) return true;
    for (const std::string& file : modules->loadedApplications()) {
        // Only the last ending goes, and a name without a dot stays whole. The comparison then
        // ignores case.
        const std::string name = file.substr(0, file.rfind('.'));
        if (std::ranges::none_of(rivals, [&](std::string_view rival) { return EqualsNoCase(name, rival); }))
            continue;
        acutPrintf("\nVexo: this module can't run beside %s, which has the same commands.\n", name);
        return false;
    }
    modules->unlockApplication(packet);
    modules->registerAppMDIAware(packet);
    return true;
}
