#pragma once

#include "platform/editor/input/UserDialogs.h"
#include "platform/os/ResourceModule.h"

// What a module of the plug-in has beside its code: its folder, and its texts, dialogs and pictures in one
// language.
class ModuleResources {
public:
    // The names of its language libraries begin with `libraryName`; `caption` stands over its messages.
    ModuleResources(std::string_view libraryName, std::string_view caption)
        : m_libraryName(libraryName), m_caption(caption) {}

    // Folders have their ending slash, and are empty while the module's own is unknown.
    void SetFolder(std::string_view folder);
    const std::string& Folder() const { return m_folder; }
    std::string FolderBeside(std::string_view name) const;
    std::string DrawingsFolder() const { return FolderBeside("Dwg"); }

    // The library whose name ends so ("Eng") in the module's folder; null when it isn't there.
    std::unique_ptr<ResourceModule> LoadLibrary(std::string_view suffix) const;
    // Whoever is using the old library at this moment goes on with the new one. Null leaves none.
    void SetLibrary(std::unique_ptr<ResourceModule> library);
    const ResourceModule* Library() const { return m_library.get(); }

    // Empty when the library lacks the text.
    std::string Text(unsigned number) const;
    MessageAnswer ShowMessage(std::string_view text, MessageButtons buttons,
                              MessageIcon icon = MessageIcon::None) const;

private:
    std::string m_libraryName;
    std::string m_caption;
    std::string m_folder;
    std::unique_ptr<ResourceModule> m_library;
};

// Makes a module's library the current one while it stands: for a command, a dialog or a menu. They nest.
// Without a library it changes nothing.
class ResourceScope {
public:
    explicit ResourceScope(const ModuleResources& module);
    ~ResourceScope();
    ResourceScope(const ResourceScope&) = delete;
    ResourceScope& operator=(const ResourceScope&) = delete;

private:
    const ResourceModule* m_before = GetCurrentResources();
    bool m_replaced;
};
