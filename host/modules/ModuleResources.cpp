/*
 * Finds a module's folders and language library and makes that library current for as long as a
 * scope stands. SetFolder has to come first, since LoadLibrary and FolderBeside give nothing while
 * the folder is empty. A loaded library takes effect only once it is passed to SetLibrary.
 */
#include "host/modules/ModuleResources.h"

#include "platform/os/Files.h"

void ModuleResources::SetFolder(std::string_view folder) {
    m_folder = folder.empty() ? "" : JoinPath(folder, "");
}

std::string ModuleResources::FolderBeside(std::string_view name) const {
    return m_folder.empty() ? "" : m_folder + "../" + std::string(name) + (name.empty() ? "" : "/");
}

std::unique_ptr<ResourceModule> ModuleResources::LoadLibrary(std::string_view suffix) const {
    if (m_folder.empty()) return nullptr;
    return LoadResourceModule(m_folder + m_libraryName + std::string(suffix) + ".dll");
}

void ModuleResources::SetLibrary(std::unique_ptr<ResourceModule> library) {
    // The switch comes before the move below, which destroys the old library; otherwise the
    // current resources would point to a deleted object.
    if (m_library && GetCurrentResources() == Library()) SetCurrentResources(library.get());
    m_library = std::move(library);
}

std::string ModuleResources::Text(unsigned number) const {
    std::string text;
    if (m_library) m_library->LoadText(number, text);
    return text;
}

MessageAnswer ModuleResources::ShowMessage(std::string_view text, MessageButtons buttons,
                                           MessageIcon icon) const {
    return GetUserDialogs().showMessage(text, m_caption, buttons, icon);
}

// Whether a switch took place is kept, so the destructor puts back only what was changed here.
ResourceScope::ResourceScope(const ModuleResources& module) : m_replaced(module.Library() != nullptr) {
    if (m_replaced) SetCurrentResources(module.Library());
}

ResourceScope::~ResourceScope() {
    if (m_replaced) SetCurrentResources(m_before);
}
