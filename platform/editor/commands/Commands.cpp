/*
 * Keeps the registered commands and runs what the input queue answers. RunNextCommand sends typed
 * text through FindCommand to Run, and adds picked entities to the selection. Run swaps in a fresh
 * context, calls the command under a document lock and puts the outer context back, so a
 * transparent command can run in the middle of another. How the last command ended and whether the
 * host is to be left are kept beside the context.
 */
#include "platform/editor/commands/Commands.h"

#include "platform/editor/Documents.h"
#include "platform/editor/EditorEvents.h"
#include "platform/editor/commands/CommandContext.h"
#include "platform/editor/input/ControlLines.h"
#include "platform/editor/input/InputQueue.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/Picking.h"
#include "platform/editor/view/View.h"
#include "platform/os/Language.h"
#include "platform/os/Text.h"

#include <exception>
#include <unordered_set>

namespace {

CommandContext context;
CommandEnd lastEnd = CommandEnd::Done;
bool leaving = false;
std::uint64_t runs = 0;

bool HasName(const Command& command, std::string_view name) {
    return EqualsNoCase(command.globalName, name) || EqualsNoCase(command.localName, name);
}

// Null for an unknown name, and also while no command stack is registered.
const Command* FindCommand(std::string_view name) {
    const auto* stack = FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS");
    return stack ? stack->find(name) : nullptr;
}

void Run(const Command& registered) {
    const Command command = registered;  // its group may be removed while it runs
    // The outer command's rules, input and marks wait here, out of reach of the inner command.
    CommandContext outer = std::exchange(context, {});
    context.name = command.globalName;
    // ForgetCommands doesn't reset the counter, so a later run can't be taken for an earlier one.
    context.run = ++runs;
    // A transparent command skips this, so the selection isn't taken from under the command around
    // it.
    if (!(command.flags & CommandTransparent)) {
        // What is selected is the command's answer or of no use to it.
        AcDbObjectIdArray selected = GetPickFirst();
        std::erase_if(selected, [](const AcDbObjectId& id) { return !Opened<AcDbEntity>(id); });
        SetPickFirst({});
        if (command.flags & CommandUsePickSet) context.selectedBefore = std::move(selected);
    }
    TellReactors(&AcEditorReactor::commandWillStart, command.globalName);

    CommandEnd end = CommandEnd::Done;
    {
        const DocumentLock lock(command.globalName);
        try {
            command.function();
            // A command returns nothing, so a question without an answer shows only in this flag.
            if (context.cancelled) end = CommandEnd::Cancelled;
        } catch (const std::exception& fault) {
            // The drawing and everything else that isn't saved yet must outlive a fault in one command.
            ReportFailure(FormatText(HostText("%s failed: %s\n"), command.globalName, fault.what()));
            end = CommandEnd::Failed;
        }
    }
    // The result is stored and the outer context is back before the reactors hear of the end, so
    // what they ask about the last command and the current run already holds for the time after
    // it.
    lastEnd = end;
    context = std::move(outer);
    // A failed command is told as cancelled too.
    TellReactors(
        end == CommandEnd::Done ? &AcEditorReactor::commandEnded : &AcEditorReactor::commandCancelled,
        command.globalName);
    GetDisplay().update();
}

// An empty answer leaves lastEnd as it was. The apostrophe is dropped, so "'zoom" works at the
// command prompt as well.
void RunTyped(const std::string& name) {
    if (name.empty()) return;
    const Command* command = FindCommand(name.starts_with('\'') ? std::string_view(name).substr(1) : name);
    if (command) return Run(*command);
    ReportFailure(FormatText(HostText("Unknown command \"%s\"."), name));
    lastEnd = CommandEnd::Unknown;
}

// Keeps the order of selection and leaves out null ids and those already in it: A, B with B, C
// added gives A, B, C.
void AddToPickFirst(const AcDbObjectIdArray& entities) {
    AcDbObjectIdArray selected = GetPickFirst();
    std::unordered_set<AcDbObjectId> known(selected.begin(), selected.end());
    for (const AcDbObjectId& entity : entities)
        if (entity && known.insert(entity).second) selected.push_back(entity);
    SetPickFirst(std::move(selected));
}

}  // namespace

bool AcEdCommandStack::addCommand(std::string_view group, std::string_view globalName,
                                  std::string_view localName, int flags, CommandFunction function) {
    // Either name starts a command, so both new names are compared with both names of those
    // already there.
    if (globalName.empty() || localName.empty() || !function) return false;
    for (const auto& command : m_commands)
        if (HasName(*command, globalName) || HasName(*command, localName)) return false;
    m_commands.push_back(std::make_unique<Command>(
        Command{std::string(group), std::string(globalName), std::string(localName), flags, function}));
    return true;
}

bool AcEdCommandStack::removeGroup(std::string_view group) {
    return std::erase_if(m_commands,
                         [&](const auto& command) { return EqualsNoCase(command->group, group); }) > 0;
}

// The name is tried as typed first, so a command whose own name begins with an underscore comes
// before the global name behind it.
const Command* AcEdCommandStack::find(std::string_view name) const {
    for (const auto& command : m_commands)
        if (HasName(*command, name)) return command.get();
    // "_name" is the global name whatever the language of the local ones.
    if (name.size() < 2 || name[0] != '_') return nullptr;
    for (const auto& command : m_commands)
        if (EqualsNoCase(command->globalName, name.substr(1))) return command.get();
    return nullptr;
}

void AcEditor::addReactor(AcEditorReactor* reactor) {
    m_reactors.push_back(reactor);
}
void AcEditor::removeReactor(AcEditorReactor* reactor) {
    std::erase(m_reactors, reactor);
}

std::uint64_t GetCommandRun() {
    return context.run;
}

CommandContext& GetCommandContext() {
    return context;
}

// True means that the command was run, not that it succeeded: Run catches its exceptions and notes
// the end in lastEnd.
bool RunTransparentCommand(std::string_view typed) {
    if (!typed.starts_with('\'')) return false;
    const Command* command = FindCommand(typed.substr(1));
    if (!command || !(command->flags & CommandTransparent)) return false;
    Run(*command);
    return true;
}

bool RunNextCommand() {
    if (leaving || GetInputQueue().hasEnded()) return false;
    const InputAnswer answer = GetInputQueue().ask({InputRequest::Kind::Command, HostText("\nCommand: ")});
    switch (answer.kind) {
        case InputAnswer::Kind::Typed:
            RunTyped(answer.text);
            SettleWindows();
            break;
        case InputAnswer::Kind::Entity:
            AddToPickFirst({answer.entity});
            break;
        case InputAnswer::Kind::Window:
            AddToPickFirst(FindEntitiesIn({answer.point.plan(), answer.corner.plan()}, answer.crossing));
            break;
        case InputAnswer::Kind::Cancelled:
            // An answer that is cancelled because the input has ended leaves the selection alone.
            if (!GetInputQueue().hasEnded()) SetPickFirst({});
            break;
        case InputAnswer::Kind::Point:
        case InputAnswer::Kind::Interrupted:
            break;
    }
    return !leaving;
}

CommandEnd GetLastCommandEnd() {
    return lastEnd;
}

// Just raises a flag: the running command still finishes, and then RunNextCommand returns false.
void LeaveHost() {
    leaving = true;
}

// Lowers `leaving` as well, without which RunNextCommand would refuse to go on after a quit.
void ForgetCommands() {
    GetInputQueue().clear();
    context = {};
    lastEnd = CommandEnd::Done;
    leaving = false;
}
