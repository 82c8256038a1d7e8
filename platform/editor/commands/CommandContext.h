#pragma once

#include "platform/database/objects/ObjectId.h"
#include "platform/editor/input/EntityPicking.h"
#include "platform/editor/input/KeywordList.h"
#include "platform/geometry/Points.h"

#include <string>
#include <utility>

// What the questions of one command share. Only the editor itself uses it.
struct CommandContext {
    // What acedInitGet set for the next question, which takes it.
    struct Rules {
        int flags = 0;
        KeywordList keywords;
    };
    Rules takeRules() { return std::exchange(rules, {}); }

    std::string name;
    std::uint64_t run = 0;
    Rules rules;
    std::string input;                 // what acedGetInput gives
    AcDbObjectIdArray selectedBefore;  // the answer to the first selection, when the command takes it
    AcDbObjectIdArray marked;          // what it has picked, shown as such while it asks on
    EntityFilter accepts;              // what the question that waits lets the user pick
    bool cancelled = false;            // the last question got no answer
};

CommandContext& GetCommandContext();

// Runs the transparent command that a typed answer names ("'zoom"). False when it names none.
bool RunTransparentCommand(std::string_view typed);

// The point that "@" refers to in the next question without a base.
void SetLastPoint(const AcGePoint3d& point);

// Ends the loop of commands.
void LeaveHost();
void ForgetCommands();
