#pragma once

#include <QMenu>

#include <memory>
#include <span>

struct MenuBarEntry {
    int number;  // of the entry in the menu's layout
    const char* command;
};

// Puts a menu of the current language library into the host's menu bar, where it stays until it is destroyed.
// Its entries end the command that runs and send their own. Null when the host has no window, or the library
// lacks the menu.
std::unique_ptr<QMenu> AddModuleMenu(int number, std::span<const MenuBarEntry> entries);

// What the entries of the menu bar do.
void SendMenuCommand(const char* command);
