#include "platform/editor/input/UserDialogs.h"

#include "platform/database/dxf/DrawingFile.h"
#include "platform/editor/input/InputQueue.h"
#include "platform/editor/input/KeywordList.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Files.h"
#include "platform/os/Language.h"
#include "platform/os/Text.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <utility>

namespace {

// None when the user gave up or the input has ended.
std::optional<std::string> AskLine(std::string_view question) {
    InputRequest request;
    request.kind = InputRequest::Kind::Dialog;
    request.prompt = question;
    request.spacesAllowed = true;
    const InputAnswer answer = GetInputQueue().ask(request);
    if (answer.kind == InputAnswer::Kind::Typed) return answer.text;
    if (!answer.isEsc) GetInputSource().stop(FormatText("Nobody answers the question %s", Trim(question)));
    return std::nullopt;
}

// "*.txt", ".txt" and "txt" give ".txt", and "*.dwg" the ending of the host's own drawings.
std::string EndingOf(std::string_view extension) {
    const std::size_t start = extension.find_last_of("*.") + 1;
    return start < extension.size() ? DrawingPath(FormatText(".%s", extension.substr(start))) : std::string();
}

bool Offers(std::string_view filter, std::string_view ending) {
    std::string masks = LowerCase(filter) + ";";
    std::ranges::replace(masks, '|', ';');
    return masks.find(FormatText(";*%s;", LowerCase(ending))) != std::string::npos;
}

// Three letters or digits after the dot, as ".csv" or ".g01", are no part of a name like "Plan 1.2".
bool IsUsualEnding(std::string_view ending) {
    const auto isLetterOrDigit = [](unsigned char c) { return std::isalnum(c) != 0; };
    return ending.size() == 4 && std::isalpha(static_cast<unsigned char>(ending[1])) &&
           std::ranges::all_of(ending.substr(1), isLetterOrDigit);
}

class ScriptDialogs : public UserDialogs {
public:
    std::optional<std::string> chooseFile(const FileQuestion& question) override {
        const std::string title =
            question.title.empty() ? HostText(question.save ? "Save as" : "Open") : question.title;
        const auto typed = AskLine(FormatText("\n%s <%s>: ", title, question.fileName));
        const std::string name = typed.value_or("").empty() ? question.fileName : *typed;
        if (!typed || name.empty()) return std::nullopt;

        // A name with a folder counts from where the host was started, wherever the last file lay. Modules
        // remember what they are given, also for runs that start elsewhere.
        const bool isBare = name.find_first_of("/\\") == std::string::npos;
        std::error_code unknown;
        const std::string typedPath = JoinPath(std::filesystem::current_path(unknown).string(),
                                               isBare ? JoinPath(question.folder, name) : name);
        const std::string path = NativePath(WithExtension(question, typedPath));
        if (question.save || FileExists(path)) return path;
        if (FileExists(NativePath(typedPath))) return NativePath(typedPath);
        ReportFailure(FormatText("%s: no such file.", path));
        return std::nullopt;
    }

    MessageAnswer showMessage(std::string_view text, std::string_view, MessageButtons buttons,
                              MessageIcon icon) override {
        struct Choice {
            std::string_view words;
            MessageAnswer yes, no, cancel;
        };
        static const Choice choices[] = {
            {"Ok", MessageAnswer::Ok, MessageAnswer::Ok, MessageAnswer::Ok},
            {"Ok Cancel", MessageAnswer::Ok, MessageAnswer::Cancel, MessageAnswer::Cancel},
            {"Yes No", MessageAnswer::Yes, MessageAnswer::No, MessageAnswer::No},
            {"Yes No Cancel", MessageAnswer::Yes, MessageAnswer::No, MessageAnswer::Cancel}};
        const Choice& choice = choices[static_cast<int>(buttons)];
        acutPrintf("\n%s", text);
        if (icon == MessageIcon::Error) NoteFailure(text);
        if (buttons == MessageButtons::Ok) return MessageAnswer::Ok;

        while (const auto typed = AskLine(FormatText("\n[%s]: ", choice.words))) {
            if (typed->empty()) return choice.yes;
            // A script goes on when a question gets other buttons.
            const std::string word = KeywordList("Ok Yes No Cancel").match(*typed).value_or("");
            if (word == "Ok" || word == "Yes") return choice.yes;
            if (word == "No") return choice.no;
            if (word == "Cancel") return choice.cancel;
            ReportFailure(FormatText("\"%s\" doesn't answer the question \"%s\"", *typed, text));
        }
        return choice.cancel;
    }

    std::optional<int> chooseColour(const ColourQuestion& question) override {
        while (const auto typed = AskLine(FormatText("\nColour number <%d>: ", question.colour))) {
            if (typed->empty()) return question.colour;
            const auto colour = ParseInteger(*typed);
            const int first = question.allowByLayerAndBlock ? 0 : 1;
            if (colour && *colour >= first && *colour <= 256 - first) return static_cast<int>(*colour);
            ReportFailure(FormatText("\"%s\" is no colour that fits here.", *typed));
        }
        return std::nullopt;
    }
};

std::unique_ptr<UserDialogs>& Current() {
    static std::unique_ptr<UserDialogs> dialogs = std::make_unique<ScriptDialogs>();
    return dialogs;
}

}  // namespace

std::string WithExtension(const FileQuestion& question, const std::string& name) {
    const std::string ending = EndingOf(question.defaultExtension);
    const std::string present = std::filesystem::path(DrawingPath(name)).extension().string();
    const bool isTyped = EqualsNoCase(present, ending) || Offers(question.filter, present) ||
                         (question.isForOtherPrograms && IsUsualEnding(present));
    return isTyped ? name : name + ending;
}

UserDialogs& GetUserDialogs() {
    return *Current();
}

std::unique_ptr<UserDialogs> SetUserDialogs(std::unique_ptr<UserDialogs> dialogs) {
    return std::exchange(Current(), dialogs ? std::move(dialogs) : std::make_unique<ScriptDialogs>());
}
