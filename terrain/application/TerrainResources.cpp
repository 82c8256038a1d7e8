#include "terrain/application/TerrainResources.h"

#include "platform/os/Files.h"

#include <array>
#include <utility>

namespace {

struct Resources {
    std::string moduleFolder;
    std::unique_ptr<ResourceModule> library;
    std::function<void()> beforeChange;
};

Resources& State() {
    static Resources state;
    return state;
}

std::unique_ptr<ResourceModule> LoadLibrary(int language) {
    constexpr std::array kSuffixes = {"", "Slo", "Eng", "Deu", "Cz", "Hr", "BiH", "Srb"};
    if (language < 1 || language > static_cast<int>(kSuffixes.size()) || ZeminModuleFolder().empty())
        return nullptr;
    return LoadResourceModule(ZeminModuleFolder() + "TrRes" + kSuffixes[language - 1] + ".dll");
}

// Whoever is using the old library at this moment goes on with the new one.
void ReplaceLibrary(std::unique_ptr<ResourceModule> library) {
    const ResourceModule* old = GetZeminResourceHandle();
    if (old && GetCurrentResources() == old) SetCurrentResources(library.get());
    State().library = std::move(library);
}

}  // namespace

void SetZeminModuleFolder(std::string_view folder) {
    State().moduleFolder = folder.empty() ? "" : JoinPath(folder, "");
}

const std::string& ZeminModuleFolder() {
    return State().moduleFolder;
}

std::string ZeminParentFolder() {
    return ZeminModuleFolder().empty() ? "" : ZeminModuleFolder() + "../";
}

std::string ZeminDwgFolder() {
    return ZeminModuleFolder().empty() ? "" : ZeminParentFolder() + "Dwg/";
}

const ResourceModule* SetZeminLanguage(int language) {
    if (State().beforeChange) State().beforeChange();
    if (language == 0) {
        ReplaceLibrary(nullptr);
        return nullptr;
    }
    if (auto library = LoadLibrary(language)) ReplaceLibrary(std::move(library));
    for (const int other : {1, 2, 3, 4, 5, 7, 6, 8}) {
        if (GetZeminResourceHandle()) break;
        if (other != language) ReplaceLibrary(LoadLibrary(other));
    }
    return GetZeminResourceHandle();
}

const ResourceModule* GetZeminResourceHandle() {
    return State().library.get();
}

void SetZeminLanguageListener(std::function<void()> beforeChange) {
    State().beforeChange = std::move(beforeChange);
}

c_Zemin_ResourceOverride::c_Zemin_ResourceOverride() : m_replaced(GetZeminResourceHandle() != nullptr) {
    if (!m_replaced) return;
    m_before = GetCurrentResources();
    SetCurrentResources(GetZeminResourceHandle());
}

c_Zemin_ResourceOverride::~c_Zemin_ResourceOverride() {
    if (m_replaced) SetCurrentResources(m_before);
}

std::string LoadZeminString(ZeminText text) {
    std::string loaded;
    if (const ResourceModule* library = GetZeminResourceHandle())
        library->LoadText(static_cast<unsigned>(text), loaded);
    return loaded;
}

MessageAnswer ZeminMessageBox(ZeminText text, MessageButtons buttons) {
    return ZeminMessageBoxText(LoadZeminString(text), buttons);
}

MessageAnswer ZeminMessageBoxText(std::string_view text, MessageButtons buttons) {
    return GetUserDialogs().showMessage(text, "Vexo.Terrain", buttons, MessageIcon::None);
}
