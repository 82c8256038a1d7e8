#pragma once

#include "platform/database/objects/RxClass.h"
#include "platform/os/System.h"

#include <string>
#include <string_view>
#include <vector>

// What the host tells a module through its exported "acrxEntryPoint".
namespace AcRx {
enum AppMsgCode { kInitAppMsg = 1, kUnloadAppMsg = 2, kLoadDwgMsg = 3 };
enum AppRetCode { kRetOK = 0, kRetError = 3 };
}  // namespace AcRx
using ModuleEntryPoint = int(int message, void* packet);

// Loads and unloads modules. Found as "DynamicLinker" in the system registry.
class AcRxDynamicLinker : public AcRxObject {
public:
    ~AcRxDynamicLinker() override;

    // Loads the module and starts it. False, with the reason in `error`, when it is missing, has no entry
    // point or answers its start with an error; a module that is loaded already stays so and gives true.
    bool loadModule(std::string_view path, std::string& error);
    // False when it isn't loaded or was never unlocked.
    bool unloadModule(std::string_view path);
    // In reverse order of loading; for the end of the host.
    void unloadAll();
    // To every loaded module, in order of loading.
    void sendMessage(int message);

    // A module that doesn't call this stays loaded until the host ends. The packet is the one that came with
    // the message.
    bool unlockApplication(void* packet);
    bool registerAppMDIAware(void* packet);

    // File names without folder, as the modules were asked for.
    std::vector<std::string> loadedApplications() const;

private:
    struct Loaded {
        std::string name;
        std::unique_ptr<LoadedModule> module;
        ModuleEntryPoint* entry = nullptr;
        bool unlocked = false;
    };
    using Modules = std::vector<std::unique_ptr<Loaded>>;
    Modules::iterator find(std::string_view name);

    Modules m_modules;
};

// The host's release, by which modules choose what fits it.
struct HostRelease {
    int major = 22;
    int minor = 0;
};
HostRelease GetHostRelease();

// Puts the host's services into the system registry and registers its own commands (new, open, save,
// saveas, zoom, erase, undo, redo, quit). Called once, before any module is loaded. The setting
// "SystemCodePage" under the key "CADHOST" ("CP1252") names the code page of older files, when it isn't
// Windows-1250.
void StartHost();
// Closes the drawing, without a question, and unloads the modules.
void StopHost();
