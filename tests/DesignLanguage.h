#pragma once

#include "model/application/DesignResources.h"
#include "platform/os/System.h"
#include "platform/window/LanguageLibrary.h"

// While it stands, the design module has the texts, dialogs and block drawings that were built with the test.
class DesignLanguage {
public:
    explicit DesignLanguage(Language language = English) {
        UseLanguageLibraries();
        RuviResources().SetFolder(ModuleFolderOf(reinterpret_cast<const void*>(&SetResourceLanguage)));
        SetResourceLanguage(language);
    }
    ~DesignLanguage() {
        SetResourceLanguage(NoLanguage);
        RuviResources().SetFolder("");
    }
    DesignLanguage(const DesignLanguage&) = delete;
    DesignLanguage& operator=(const DesignLanguage&) = delete;
};
