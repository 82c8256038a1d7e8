/*
 * Recognises a script's control lines and hands them to the one registered driver. A line that
 * can't be carried out, for want of a driver too, stops the input source with the reason. For a
 * dialog, the windows settle first; then one line is read past the input queue, and it has to be a
 * control line.
 */
#include "platform/editor/input/ControlLines.h"

#include "platform/editor/input/InputSource.h"
#include "platform/os/Format.h"

#include <cctype>

namespace {
ControlLineDriver* currentDriver = nullptr;
}  // namespace

void SetControlLineDriver(ControlLineDriver* driver) {
    currentDriver = driver;
}

bool IsControlLine(std::string_view line) {
    // "@10,5" is a point.
    return line.size() > 1 && line[0] == '@' && std::isalpha(static_cast<unsigned char>(line[1]));
}

void CarryOutControlLine(std::string_view line) {
    const std::optional<std::string> obstacle =
        currentDriver ? currentDriver->carryOut(line) : "There are no windows.";
    if (obstacle) GetInputSource().stop(FormatText("%s: %s", line, *obstacle));
}

void SettleWindows() {
    if (currentDriver && GetInputSource().isScript()) currentDriver->settle();
}

bool AnswerDialogByScript(std::string_view title) {
    SettleWindows();
    const InputAnswer answer =
        GetInputSource().ask({InputRequest::Kind::Dialog, FormatText("\n[%s] ", title)});
    // No line was read, so there is nothing to carry out and no reason to stop the script.
    if (answer.kind == InputAnswer::Kind::Interrupted) return true;
    if (answer.kind != InputAnswer::Kind::Typed || !IsControlLine(answer.text)) {
        GetInputSource().stop(FormatText("The dialog \"%s\" is open, and nobody answers it.", title));
        return false;
    }
    CarryOutControlLine(answer.text);
    return true;
}
