#pragma once

#include "platform/editor/commands/Commands.h"

#include <span>

// A module lists its commands in a table:
//
//     constexpr CommandEntry Commands[] = {{"show", "show", Within<c_Zemin_ResourceOverride, Show>}};
//     AddCommands("RUVI_ZEMIN", Commands);
struct CommandEntry {
    const char* globalName;
    const char* localName;
    CommandFunction function;
    int flags = CommandModal;
};

// One whose two names are the same.
constexpr CommandEntry Named(const char* name, CommandFunction body, int flags = CommandModal) {
    return {name, name, body, flags};
}

// The body of a command that is kept only for the menus and scripts that name it.
inline void NoEffect() {}

// Runs a command's body while a scope object stands: the one that makes its module's language library
// current.
template <typename Scope, CommandFunction Body>
void Within() {
    const Scope scope;
    Body();
}

// Several tables may make up one group. Without a host nothing happens.
void AddCommands(std::string_view group, std::span<const CommandEntry> commands);
void RemoveCommandGroup(std::string_view group);
