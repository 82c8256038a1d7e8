/*
 * Declares the UserDialogs implementation that puts each question to the user in a dialog and
 * gives the answer back as the return value.
 */
#pragma once

#include "platform/editor/input/UserDialogs.h"

// Asks with dialogs over the host's window.
class WindowDialogs : public UserDialogs {
public:
    std::optional<std::string> chooseFile(const FileQuestion& question) override;
    MessageAnswer showMessage(std::string_view text, std::string_view caption, MessageButtons buttons,
                              MessageIcon icon) override;
    std::optional<int> chooseColour(const ColourQuestion& question) override;
};
