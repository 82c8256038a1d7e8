/*
 * Runs the host program from its command line, either with a window for the user or with a script
 * and no window. main reads the options, the language and the script file before it starts
 * anything, so a wrong call can simply return. RunHost then loads plugins, opens the drawing and
 * does the work between StartHost and StopHost, and its result becomes the exit status once both
 * layers are stopped. RunScript serves both ways, as the whole run or as a lead-in before the user
 * gets the window.
 */
#include "platform/database/dxf/DrawingFile.h"
#include "platform/editor/Application.h"
#include "platform/editor/Documents.h"
#include "platform/editor/commands/Commands.h"
#include "platform/editor/input/InputQueue.h"
#include "platform/editor/input/KnownFiles.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/input/UserDialogs.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "platform/os/Language.h"
#include "platform/window/HostWindow.h"

#include <cstdio>
#include <optional>
#include <vector>

namespace {

// Exit statuses. Failed means that the script, the saving or the picture went wrong in a run
// without a window; WrongCall that the arguments, a plugin, the drawing, the script file or the
// screen could not be used.
constexpr int Failed = 1;
constexpr int WrongCall = 2;

// An empty optional is an option that was not given. Plugins add up in the order of the call; of
// the other options, a later one replaces an earlier one of the same name.
struct Options {
    std::vector<std::string> plugins;
    std::optional<std::string> script;
    std::optional<std::string> start;  // a script to run before the window is the user's
    std::optional<std::string> save;
    std::optional<std::string> picture;
    std::optional<std::string> language;
    std::optional<std::string> drawing;
};

// Hands the status back so that callers can report and return in one statement. The length is
// passed along because a string_view need not end in a zero.
int Report(int status, std::string_view reason) {
    std::fprintf(stderr, "cadhost: %.*s\n", static_cast<int>(reason.size()), reason.data());
    return status;
}

// What is wrong with the arguments; empty when they are read.
std::string ReadOptions(int argc, char** argv, Options& options) {
    for (int i = 1; i < argc; ++i) {
        const std::string argument = argv[i];
        if (!argument.starts_with('-')) {
            if (options.drawing) return argument + ": only one drawing can be opened";
            options.drawing = argument;
            continue;
        }
        // Null for --plugin as well as for unknown options, since plugins go to a list and not to
        // a single place. The next line tells the two apart.
        std::optional<std::string>* const value = argument == "--script"     ? &options.script
                                                  : argument == "--start"    ? &options.start
                                                  : argument == "--save"     ? &options.save
                                                  : argument == "--picture"  ? &options.picture
                                                  : argument == "--language" ? &options.language
                                                                             : nullptr;
        if (!value && argument != "--plugin")
            return "unknown option " + argument +
                   "; use: cadhost [--language sl|en] [--plugin FILE]... [--start FILE | --script FILE "
                   "[--save FILE] [--picture FILE.png]] [DRAWING]";
        // Steps on to the value, which is then taken as it stands, even when it begins with a
        // dash.
        if (++i == argc) return argument + (value == &options.language ? " needs sl or en" : " needs a file");
        if (value)
            *value = argv[i];
        else
            options.plugins.emplace_back(argv[i]);
    }
    // These rules can only be checked after the loop, as the options may come in any order.
    if ((options.save || options.picture) && !options.script) return "--save and --picture need a --script";
    if (options.start && options.script) return "--start is for the window, --script for a run without one";
    return {};
}

// That of the call, of the user's setting, or of his system. False when the call names an unknown one.
bool ChooseLanguage(const Options& options) {
    // A language given in the call decides alone: a wrong one is reported, not replaced by the
    // setting.
    if (options.language) return SetHostLanguage(*options.language);
    return SetHostLanguage(ReadSetting("CADHOST", "Language").value_or("")) ||
           SetHostLanguage(SystemLanguage());
}

// Runs a script's commands, with the script answering all questions and dialogs. Gives where and why it has
// stopped; nothing when it has come to its end.
std::string RunScript(std::string script) {
    // The user's dialogs and input are kept aside here and put back below, so that a window run
    // can go on with them after the script.
    std::unique_ptr<UserDialogs> dialogs = SetUserDialogs(nullptr);
    std::unique_ptr<InputSource> input = SetInputSource(NewScriptSource(std::move(script)));
    // The failure is looked at before each command, so nothing more is started once the script
    // could not give an answer.
    while (GetInputSource().failure().empty() && RunNextCommand()) {
    }
    // Must be read while the script is still the input source, because the source put back below
    // has a failure text of its own.
    const std::string failure = GetInputSource().failure();
    // Drops what the script left in the queue, which would otherwise run on under the user's
    // input.
    GetInputQueue().clear();
    SetInputSource(std::move(input));
    SetUserDialogs(std::move(dialogs));
    return failure;
}

int RunHost(const Options& options, std::string script) {
    AcApDocumentManager& documents = GetDocumentManager();
    auto* modules = FindHostService<AcRxDynamicLinker>("DynamicLinker");
    std::string error;
    // A bare file name gets "./" in front and so means the working directory: "a.so" becomes
    // "./a.so". The first plugin that fails ends the run, before any drawing is made or opened.
    for (const std::string& plugin : options.plugins)
        if (!modules->loadModule(plugin.find('/') == std::string::npos ? "./" + plugin : plugin, error))
            return Report(WrongCall, error);

    if (!options.drawing)
        documents.newDrawing();
    else if (!documents.openDrawing(*options.drawing, error))
        return Report(WrongCall, error);

    if (!options.script) {
        ShowWindow();
        const std::string failure = options.start ? RunScript(std::move(script)) : std::string();
        // A start script that stops is only a message here; the user still gets the window with
        // what was done so far.
        if (!failure.empty()) acutPrintf("\n%s stopped at %s", *options.start, failure);
        return RunWindow();
    }
    if (const std::string failure = RunScript(std::move(script)); !failure.empty())
        return Report(Failed, FormatText("%s stopped at %s", *options.script, failure));
    // Asked after the script and right before saving, so that a file which something else has
    // changed in the meantime is not overwritten.
    if (options.save && HasKnownFileChanged(DrawingPath(*options.save)))
        return Report(Failed, *options.save + " has changed since it was opened, and stays as it is");
    if (options.save && !documents.saveDrawing(*options.save, error)) return Report(Failed, error);
    if (options.picture && !SavePicture(*options.picture, error)) return Report(Failed, error);
    return 0;
}

}  // namespace

int main(int argc, char** argv) {
    Options options;
    const std::string wrong = ReadOptions(argc, argv, options);
    if (!wrong.empty()) return Report(WrongCall, wrong);
    if (!ChooseLanguage(options)) return Report(WrongCall, "--language needs sl or en");

    std::string script;
    // ReadOptions has refused a call with both, so at most one of them is set.
    const std::optional<std::string>& scriptFile = options.start ? options.start : options.script;
    if (scriptFile && ReadFile(*scriptFile, script) != FileCause::None)
        return Report(WrongCall, *scriptFile + ": the script can't be read");

    int ownArguments = 1;  // the options are this program's, not the toolkit's
    if (!StartWindowLayer(ownArguments, argv, !options.script))
        return Report(WrongCall, "there is no screen to show a window on; use --script");

    StartHost();
    // RunHost returns its errors instead of leaving the program, so the two stops below are
    // reached in each case, in the reverse order of the starts.
    const int status = RunHost(options, std::move(script));
    StopHost();
    StopWindowLayer();
    return status;
}
