#pragma once

#include <optional>
#include <string>
#include <string_view>

// A script's line that begins with "@" and a letter works dialogs and palettes, as a hand does: "@press add".
// docs/scripts.md lists them. The window layer registers here who carries them out.
class ControlLineDriver {
public:
    virtual ~ControlLineDriver() = default;
    // Why it can't be done; none when it was.
    virtual std::optional<std::string> carryOut(std::string_view line) = 0;
    // Lets windows do what they have put off.
    virtual void settle() = 0;
};
// The driver stays its owner's.
void SetControlLineDriver(ControlLineDriver* driver);

bool IsControlLine(std::string_view line);
// A line that can't be carried out stops the script.
void CarryOutControlLine(std::string_view line);
// Under a script, which has no pauses in which windows would do so by themselves.
void SettleWindows();

// Carries out the script's next line on a dialog that waits. False, with the script stopped, when there is
// none or it isn't meant for the dialog.
bool AnswerDialogByScript(std::string_view title);
