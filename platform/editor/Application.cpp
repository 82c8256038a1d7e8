/*
 * Starts and stops the host and keeps the modules that extend it. StartHost makes the services and
 * puts their addresses into the system registry, to be found by name; StopHost takes them out
 * again. AcRxDynamicLinker talks to a module through its one entry point. The packet that goes
 * with a message is the address of the module's Loaded record, and the module hands it back to be
 * unlocked.
 */
#include "platform/editor/Application.h"

#include "platform/editor/Documents.h"
#include "platform/editor/Jobs.h"
#include "platform/editor/commands/CommandContext.h"
#include "platform/editor/commands/Commands.h"
#include "platform/editor/commands/HostCommands.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/View.h"
#include "platform/os/Backups.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "platform/os/Language.h"
#include "platform/os/Text.h"

#include <algorithm>

namespace {

struct HostServices {
    AcEdCommandStack commands;
    AcEditor editor;
    AcRxDynamicLinker modules;
};
std::unique_ptr<HostServices> services;

// Sends a module a message. What it prepares in a drawing that was opened is no change of the user's.
int Tell(ModuleEntryPoint* entry, int message, void* packet) {
    AcDbDatabase* drawing = message == AcRx::kLoadDwgMsg ? GetCurrentDatabase() : nullptr;
    const bool wasModified = drawing && drawing->isModified();
    const int answer = entry(message, packet);
    // The module may have closed or replaced the drawing, and then the old pointer must not be
    // used.
    if (drawing && drawing == GetCurrentDatabase()) drawing->setModified(wasModified);
    return answer;
}

std::string_view NameOf(std::string_view path) {
    // Without a folder find_last_of gives npos, and npos + 1 is 0: the whole path.
    return path.substr(path.find_last_of("/\\") + 1);
}

}  // namespace

// Sends no kUnloadAppMsg, so unloadAll must have run before.
AcRxDynamicLinker::~AcRxDynamicLinker() = default;

bool AcRxDynamicLinker::loadModule(std::string_view path, std::string& error) {
    error.clear();
    const std::string name(NameOf(path));
    // The folder and the case of letters don't count: after "a/Tools" a call for "b/tools" loads
    // nothing and gives true.
    if (find(name) != m_modules.end()) return true;

    auto loaded = std::make_unique<Loaded>();
    loaded->name = name;
    loaded->module = LoadedModule::Load(path, error);
    if (!loaded->module) return false;
    loaded->entry = loaded->module->Entry<ModuleEntryPoint>("acrxEntryPoint");
    if (!loaded->entry) {
        error = FormatText("%s is no module of this host: it lacks the entry point.", path);
        return false;
    }
    // The record is in the list before the module starts, so that the module can unlock itself
    // from within its start. Its address is the packet and stays the same when the list grows.
    Loaded* const packet = m_modules.emplace_back(std::move(loaded)).get();
    if (packet->entry(AcRx::kInitAppMsg, packet) == AcRx::kRetError) {
        // Looked up anew, since the module may have loaded others while it started.
        m_modules.erase(find(name));
        error = FormatText("%s could not start.", path);
        return false;
    }
    // The message for the open drawing went out before this module was there to hear it.
    if (GetDocumentManager().curDocument()) Tell(packet->entry, AcRx::kLoadDwgMsg, packet);
    return true;
}

bool AcRxDynamicLinker::unloadModule(std::string_view path) {
    const auto found = find(NameOf(path));
    if (found == m_modules.end() || !(*found)->unlocked) return false;
    // Out of the list first, but alive until its entry point has returned.
    const std::unique_ptr<Loaded> module = std::move(*found);
    m_modules.erase(found);
    module->entry(AcRx::kUnloadAppMsg, module.get());
    return true;
}

void AcRxDynamicLinker::unloadAll() {
    // The mark `unlocked` isn't asked here. The list may change while a module is told, so its end
    // is read anew each time.
    while (!m_modules.empty()) {
        const std::unique_ptr<Loaded> module = std::move(m_modules.back());
        m_modules.pop_back();
        module->entry(AcRx::kUnloadAppMsg, module.get());
    }
}

void AcRxDynamicLinker::sendMessage(int message) {
    // By number, since a module may load or unload another one meanwhile.
    for (std::size_t i = 0; i < m_modules.size(); ++i) Tell(m_modules[i]->entry, message, m_modules[i].get());
}

// The packet is only compared with the records' addresses; an unknown one gives false.
bool AcRxDynamicLinker::unlockApplication(void* packet) {
    for (const auto& module : m_modules)
        if (module.get() == packet) return module->unlocked = true;
    return false;
}

bool AcRxDynamicLinker::registerAppMDIAware(void* packet) {
    // With one drawing at a time there is nothing to remember.
    return std::any_of(m_modules.begin(), m_modules.end(),
                       [&](const auto& module) { return module.get() == packet; });
}

std::vector<std::string> AcRxDynamicLinker::loadedApplications() const {
    std::vector<std::string> names;
    for (const auto& module : m_modules) names.push_back(module->name);
    return names;
}

AcRxDynamicLinker::Modules::iterator AcRxDynamicLinker::find(std::string_view name) {
    return std::find_if(m_modules.begin(), m_modules.end(),
                        [&](const auto& module) { return EqualsNoCase(module->name, name); });
}

HostRelease GetHostRelease() {
    return {};
}

void StartHost() {
    ForgetCommands();
    if (const auto codePage = ReadSetting("CADHOST", "SystemCodePage")) SetSystemCodePage(*codePage);
    services = std::make_unique<HostServices>();
    AcRxRegistry& registry = acrxSysRegistry();
    registry.put("ClassDictionary", &GetClassDictionary());
    registry.put("ACAD_REGISTERED_COMMANDS", &services->commands);
    registry.put("AcEditor", &services->editor);
    registry.put("DynamicLinker", &services->modules);
    RegisterHostCommands(services->commands);
    SetProgressHost({[](const std::string& label, int percent) { GetDisplay().showProgress(label, percent); },
                     [] { GetDisplay().hideProgress(); }, IsJobStopped});
    SetMissingBackupHandler([](const std::string& backup) {
        acutPrintf(HostText("\nThe backup \"%s\" can't be written; saving goes on without it."), backup);
    });
}

void StopHost() {
    if (!services) return;
    // The reactors are told of this through AcEditor, so it comes while the modules and services
    // still stand.
    GetDocumentManager().closeDrawing();
    services->modules.unloadAll();
    // The registry was given bare addresses, so they go before the services do. The class
    // dictionary isn't one of the services and stays.
    for (const char* name : {"ACAD_REGISTERED_COMMANDS", "AcEditor", "DynamicLinker"})
        acrxSysRegistry().put(name, nullptr);
    services.reset();
    SetMissingBackupHandler(nullptr);
    SetProgressHost({});
}
