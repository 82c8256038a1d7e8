/*
 * Finds test libraries beside the running program and keeps one loaded and current for the tests.
 */
#pragma once

#include "platform/os/ResourceModule.h"

#include <QCoreApplication>

inline std::string LibraryPath(const std::string& name) {
    return QCoreApplication::applicationDirPath().toStdString() + "/" + name;
}

// Takes texts and dialogs from a library while it stands.
class Speaking {
public:
    explicit Speaking(const std::string& library = "TestResEng.dll")
        : m_library(LoadResourceModule(LibraryPath(library))) {
        SetCurrentResources(m_library.get());
    }
    // This leaves no library current, not the one before, even if an earlier object still stands.
    // The library itself is freed only after this.
    ~Speaking() { SetCurrentResources(nullptr); }

    std::string text(unsigned number) const {
        std::string text = "old";
        m_library->LoadText(number, text);
        return text;
    }

private:
    std::unique_ptr<ResourceModule> m_library;
};
