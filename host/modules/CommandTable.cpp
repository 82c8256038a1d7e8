/*
 * Enters a module's command table in the host's command stack under a group name and takes the
 * whole group out again; the stack is looked up on each call, and without one nothing happens.
 */
#include "host/modules/CommandTable.h"

namespace {

AcEdCommandStack* CommandStack() {
    return FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS");
}

}  // namespace

void AddCommands(std::string_view group, std::span<const CommandEntry> commands) {
    AcEdCommandStack* const stack = CommandStack();
    if (!stack) return;
    for (const CommandEntry& command : commands)
        stack->addCommand(group, command.globalName, command.localName, command.flags, command.function);
}

void RemoveCommandGroup(std::string_view group) {
    if (AcEdCommandStack* const stack = CommandStack()) stack->removeGroup(group);
}
