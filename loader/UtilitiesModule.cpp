// The module "zeminxrx_ut": the commands that exchange coordinates through the clipboard. It works with the
// terrain application and without it.

#include "host/commands/CoordinateClipboard.h"
#include "host/modules/ModuleStart.h"
#include "platform/editor/Application.h"

extern "C" int acrxEntryPoint(int message, void* packet) {
    if (message == AcRx::kInitAppMsg) {
        if (!PrepareModule(packet, {MainModuleName})) return AcRx::kRetError;
        RegisterClipboardCommands();
    }
    if (message == AcRx::kUnloadAppMsg) RemoveClipboardCommands();
    return AcRx::kRetOK;
}
