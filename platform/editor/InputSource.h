#pragma once

#include "platform/database/objects/ObjectId.h"
#include "platform/geometry/Points.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

// What a prompt wants to know. The window shows it with a fitting cursor and rubber band. While no command
// runs the question is Command: entities and windows that answer it are selected, and Esc selects nothing.
struct InputRequest {
    enum class Kind { Command, Point, Corner, Distance, Angle, Number, Text, Keyword, Entity, Selection };

    Kind kind = Kind::Command;
    std::string prompt;
    std::optional<AcGePoint3d> base = {};  // a line (Corner: a rectangle) runs from here to the cursor
    bool spacesAllowed = false;            // a blank is part of the answer and doesn't end it
    AcDbObjectIdArray selected = {};       // Selection: what was chosen so far, to be marked
};

// What came back. A window answers with what was picked, where a typed answer would name it.
struct InputAnswer {
    enum class Kind {
        Typed,        // text, possibly empty
        Point,        // a point picked in the drawing
        Entity,       // an entity and the point at which it was picked; a null id for a miss
        Window,       // two corners: what lies inside, or also what they cross
        Cancelled,    // Esc, or the end of the input
        Interrupted,  // see InputSource::interrupt
    };

    Kind kind = Kind::Cancelled;
    std::string text;
    AcGePoint3d point;
    AcGePoint3d corner;
    AcDbObjectId entity;
    bool crossing = false;
};

// Where answers come from: the window or a script. Prompts check and understand them in one place, so a
// source only hands over what the user did.
class InputSource {
public:
    virtual ~InputSource() = default;

    // Waits for the answer.
    virtual InputAnswer ask(const InputRequest& request) = 0;
    // Text was queued while `ask` waits, as by a button of a palette: `ask` returns Interrupted at once.
    virtual void interrupt() {}
    // True when nothing will ever come again.
    virtual bool hasEnded() const = 0;
    // True once after the user pressed Esc while a command was busy. Also the moment to repaint.
    virtual bool breakPressed() { return false; }
    // Shows a text of the dialogue as it is, line feeds included; "\r" goes back to the start of the line.
    virtual void print(std::string_view text) = 0;
};

// Reads a script: each line is what a user would type at the next prompt, an empty one is Enter. When the
// lines end, every prompt is cancelled. Esc is a line of its own with the character of code 3. Prompts and
// answers go to standard output.
std::unique_ptr<InputSource> NewScriptSource(std::string script);

InputSource& GetInputSource();
// The source before is given back, so that it can be put back.
std::unique_ptr<InputSource> SetInputSource(std::unique_ptr<InputSource> source);
