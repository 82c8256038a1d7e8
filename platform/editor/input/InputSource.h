#pragma once

#include "platform/database/objects/ObjectId.h"
#include "platform/geometry/Points.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

class AcDbEntity;

// What is shown while the cursor stands at a point; null for nothing.
using PointPreview = std::function<const AcDbEntity*(const AcGePoint3d&)>;

// What a prompt wants to know. The window shows it with a fitting cursor and rubber band. While no command
// runs the question is Command: entities and windows that answer it are selected, and Esc selects nothing.
// Dialog is what a script is asked in place of a dialog.
struct InputRequest {
    enum class Kind {
        Command,
        Point,
        Corner,
        Distance,
        Angle,
        Number,
        Text,
        Keyword,
        Entity,
        Selection,
        Dialog
    };

    Kind kind = Kind::Command;
    std::string prompt;
    std::optional<AcGePoint3d> base = {};  // a line (Corner: a rectangle) runs from here to the cursor
    bool spacesAllowed = false;            // a blank is part of the answer and doesn't end it
    AcDbObjectIdArray selected = {};       // Selection: what was chosen so far, to be marked
    PointPreview preview = {};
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
    bool isEsc = false;  // Cancelled by a script's line, not by its end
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

    // Whether it is a script, whose lines also work dialogs and palettes.
    virtual bool isScript() const { return false; }
    // The line that was read last can't be carried out. A script ends there: what follows would answer the
    // wrong questions.
    virtual void stop(std::string_view /*reason*/) {}
    // What the line asked for has failed, and the user has been told. That ends a script too.
    virtual void noteFailure(std::string_view reason) { stop(reason); }
    // Where and why a script has stopped, "line 7: ..."; empty while all is well.
    virtual std::string failure() const { return {}; }
};

// Reads a script: each line is what a user would type at the next prompt, an empty one is Enter. When the
// lines end, every prompt is cancelled. Esc is a line of its own with the character of code 3. Prompts and
// answers go to standard output.
std::unique_ptr<InputSource> NewScriptSource(std::string script);

InputSource& GetInputSource();
// See InputSource::noteFailure. A message with the icon of an error does this by itself.
void NoteFailure(std::string_view reason);
// The source before is given back, so that it can be put back.
std::unique_ptr<InputSource> SetInputSource(std::unique_ptr<InputSource> source);
