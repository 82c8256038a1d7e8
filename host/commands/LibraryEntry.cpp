/*
 * Registers the library's stored classes and its commands when the host sends the start message,
 * and withdraws them at the unload message. PylonEntryPoint hands each message to PylonInitModule
 * or PylonUnloadModule, which share isInitialised, so that a repeated start or stop does nothing.
 * Commands are added after the classes and removed before them.
 */
#include "host/commands/LibraryEntry.h"

#include "host/commands/CoordinateClipboard.h"
#include "host/stored/DrawingProjects.h"
#include "host/stored/GroupEntities.h"
#include "host/stored/OldTagProjects.h"
#include "host/stored/TagProject.h"
#include "platform/editor/Application.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/System.h"

namespace {

struct StoredClass {
    const char* name;
    bool (*add)();
    void (*remove)();
};

template <typename T>
constexpr StoredClass Stored() {
    return {T::ClassName, T::rxInit, T::rxExit};
}

constexpr StoredClass StoredClasses[] = {
    Stored<Ruvi_AcListObjects>(), Stored<Ruvi_AcListProjects>(), Stored<VexoTag::c_TagProjectAcDbObject>(),
    Stored<VexoTag2::c_TagProjectAcDbObject2>(), Stored<cc::c_DgroupProjectAcDbObject>()};

// Set only when every class has been added, so an unload after a failed start removes nothing a
// second time.
bool isInitialised = false;

void RemoveStoredClasses() {
    for (const StoredClass& stored : StoredClasses) stored.remove();
    // The host needs its class tree rebuilt after classes are added or removed.
    GetClassDictionary().rebuildHierarchy();
}

int PylonInitModule(bool withCommands) {
    if (isInitialised) return AcRx::kRetOK;
    for (const StoredClass& stored : StoredClasses) {
        // The add function gives false when the class can't be registered; the start then ends
        // before any command exists.
        if (stored.add()) continue;
        acutPrintf("\nVexo.Pylon: another module already stores objects of the class %s.\n", stored.name);
        RemoveStoredClasses();
        return AcRx::kRetError;
    }
    GetClassDictionary().rebuildHierarchy();
    isInitialised = true;
    WriteDebugText("Vexo.Pylon: loaded\n");
    if (withCommands) RegisterClipboardCommands();
    return AcRx::kRetOK;
}

int PylonUnloadModule(bool withCommands) {
    if (!isInitialised) return AcRx::kRetOK;
    isInitialised = false;
    if (withCommands) RemoveClipboardCommands();
    RemoveStoredClasses();
    WriteDebugText("Vexo.Pylon: unloaded\n");
    return AcRx::kRetOK;
}

}  // namespace

int PylonEntryPoint(int message, void*, bool withCommands) {
    switch (message) {
        case AcRx::kInitAppMsg:
            return PylonInitModule(withCommands);
        case AcRx::kUnloadAppMsg:
            return PylonUnloadModule(withCommands);
        // Other messages need no work but still get a good answer.
        default:
            return AcRx::kRetOK;
    }
}
