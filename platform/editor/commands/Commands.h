#pragma once

#include "platform/database/objects/RxClass.h"

#include <string>
#include <string_view>
#include <vector>

// How a command runs. A modal one waits for the command before it to end, a transparent one runs within it;
// one with UsePickSet takes what is selected already as the answer to its first selection.
enum CommandFlags { CommandModal = 0, CommandTransparent = 1, CommandUsePickSet = 2 };

using CommandFunction = void (*)();

struct Command {
    std::string group;
    std::string globalName;
    std::string localName;
    int flags = CommandModal;
    CommandFunction function = nullptr;
};

// The commands that can be typed, the host's own and those of modules. Found as
// "ACAD_REGISTERED_COMMANDS" in the system registry.
class AcEdCommandStack : public AcRxObject {
public:
    // Both names start the command, in any letter case. False, and nothing added, when a name is taken.
    bool addCommand(std::string_view group, std::string_view globalName, std::string_view localName,
                    int flags, CommandFunction function);
    // False when there is no such group.
    bool removeGroup(std::string_view group);
    // Null for a name that nobody registered. The pointer is good until a group is removed.
    const Command* find(std::string_view name) const;
    // In the order in which they were added.
    const std::vector<std::unique_ptr<Command>>& commands() const { return m_commands; }

private:
    std::vector<std::unique_ptr<Command>> m_commands;
};

// Hears of what the user does. Attached to the object "AcEditor" of the system registry.
class AcEditorReactor {
public:
    virtual ~AcEditorReactor() = default;
    virtual void commandWillStart(const std::string& /*name*/) {}
    virtual void commandEnded(const std::string& /*name*/) {}
    virtual void commandCancelled(const std::string& /*name*/) {}
    virtual void drawingOpened() {}
    // The moment to note in the drawing what shall be saved with it.
    virtual void drawingWillBeSaved() {}
    virtual void drawingSaved() {}
    virtual void drawingClosing() {}
    virtual void pickFirstModified() {}
    // The user is about to leave the host: the moment to offer saving. False keeps the host open.
    virtual bool mayQuit() { return true; }
    // What the window's title shows beside the drawing: a file's name, with a star while it has unsaved
    // changes. It is asked often.
    virtual std::string titlePart() { return {}; }
};

class AcEditor : public AcRxObject {
public:
    void addReactor(AcEditorReactor* reactor);
    void removeReactor(AcEditorReactor* reactor);
    // In the order in which they were added; a copy, since a reactor may leave while it is told.
    std::vector<AcEditorReactor*> reactors() const { return m_reactors; }

private:
    std::vector<AcEditorReactor*> m_reactors;
};

// Runs the next command that is queued or typed, and all it brings with it. This is the one loop in which
// commands run, for the window and for a script. False when the input has ended or the user has left with
// "quit".
bool RunNextCommand();

// How the last command ended. One that was cancelled ended at a question that got no answer.
enum class CommandEnd { Done, Cancelled, Unknown, Failed };
CommandEnd GetLastCommandEnd();

// A number of its own for each run of a command; 0 while none runs.
std::uint64_t GetCommandRun();
