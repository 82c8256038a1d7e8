#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

// Questions that need a screen. The window answers them with dialogs, a script with its next line, and a
// test with whatever it likes: nothing here ever waits for a screen that isn't there.
struct FileQuestion {
    bool save = false;             // asks before an existing file is replaced, and refuses read-only ones
    std::string title;             // empty for the usual one
    std::string filter;            // "Text Files (*.txt)|*.txt|All Files (*.*)|*.*||"
    std::string defaultExtension;  // see WithExtension; "*.txt", ".txt" and "txt" are the same
    std::string fileName;          // proposed name, with or without a folder
    std::string folder;            // where to begin
    bool isForOtherPrograms = false;  // a file that is saved for these keeps an ending like ".csv"
};

// The name with the default extension, unless it ends with one that the filter offers or a usual one for
// other programs: in "Plan 1.2" what follows the dot belongs to the name.
std::string WithExtension(const FileQuestion& question, const std::string& name);

enum class MessageButtons { Ok, OkCancel, YesNo, YesNoCancel };
enum class MessageIcon { None, Information, Question, Warning, Error };
// With the numbers that modules compare.
enum class MessageAnswer { Ok = 1, Cancel = 2, Yes = 6, No = 7 };

struct ColourQuestion {
    int colour = 256;
    int layerColour = 7;  // what "by layer" looks like at the moment
    bool allowByLayerAndBlock = true;
};

class UserDialogs {
public:
    virtual ~UserDialogs() = default;
    // None when the user gave up.
    virtual std::optional<std::string> chooseFile(const FileQuestion& question) = 0;
    virtual MessageAnswer showMessage(std::string_view text, std::string_view caption, MessageButtons buttons,
                                      MessageIcon icon) = 0;
    virtual std::optional<int> chooseColour(const ColourQuestion& question) = 0;
};

// At start the script's way: the question is printed, and the next line of the input answers it ("yes", "no",
// "ok", "cancel" or their first letters; a file name; a colour number; Enter for the default). A message with
// "Ok" alone takes no line, and a file that the script names is replaced without a further question, so that
// a script runs twice as it ran once. A question without an answer that fits stops the script, as does a
// message with the icon of an error; the answer is then Cancel, or No or Ok where there is no Cancel.
UserDialogs& GetUserDialogs();
// Null puts the script's way back. The object before is given back.
std::unique_ptr<UserDialogs> SetUserDialogs(std::unique_ptr<UserDialogs> dialogs);
