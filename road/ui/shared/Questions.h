#pragma once

#include "host/geometry/Point2d.h"
#include "host/geometry/PolyArc3d.h"
#include "model/application/DesignResources.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Text.h"

#include <optional>

class Route;

// How the editors ask at the command line:
//
//     const auto apex = AskPoint({EditorText::NewApex, EditorText::ApexKeywords});
//     if (apex) Insert(apex.value);
//     else if (apex.Is("Undo")) ...

// A text as it stands, or one of the language library by its number.
struct Wording : std::string {
    Wording(const char* literal = "") : std::string(literal) {}
    Wording(TextNumber auto number) : std::string(LoadRuviString(number)) {}
};

struct Question {
    Wording prompt;
    Wording keywords{};
    int rules = InitGetNoEmpty;
};

template <typename Value>
struct Answer {
    int status = RTCAN;
    Value value{};
    std::string keyword;  // as the program knows it, or any text where that is allowed

    // Whether the value was given.
    explicit operator bool() const { return status == RTNORM; }
    bool IsKeyword() const { return status == RTKWORD; }
    bool Is(std::string_view word) const { return IsKeyword() && EqualsNoCase(keyword, word); }
    bool IsEmpty() const { return status == RTNONE; }
    bool IsCancelled() const { return status != RTNORM && !IsKeyword() && !IsEmpty(); }
};

// With a base, a line runs from it to the cursor.
Answer<c_Point2d> AskPoint(const Question& question, const std::optional<c_Point2d>& base = {});
Answer<double> AskNumber(const Question& question);
// Typed as 550 or 0+550, as the user sees the stations; the answer is as the axis counts them.
Answer<double> AskStation(const Question& question, const Route& route);
Answer<double> AskDistance(const Question& question);
Answer<double> AskAngle(const Question& question);
// With blanks in it.
Answer<std::string> AskText(const Question& question);
// It has no value: ask the answer which keyword it is.
Answer<std::string> AskKeyword(const Question& question);

// The first entity of a selection in that mode; null when nothing is selected. What is wanted is picked also
// where another entity covers it.
AcDbObjectId AskEntity(std::string_view mode, const std::string& prompt, const EntityFilter& wanted);
// Empty for what is no polyline.
c_PolyArc3d CourseOf(const AcDbObjectId& entity);
bool IsLine(const AcDbObjectId& entity);

// Prints a text of the language library on a line of its own.
void Tell(TextNumber auto number) {
    acedPrompt("\n" + LoadRuviString(number));
}
