/*
 * Remembers the write time and size of files and compares them with the disk before a save, asking
 * the user where they differ. The states are kept under one resolved name, so each path is turned
 * into that name before it is looked up.
 */
#include "platform/editor/input/KnownFiles.h"

#include "platform/editor/input/UserDialogs.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "platform/os/Language.h"

#include <filesystem>
#include <map>

namespace fs = std::filesystem;

namespace {

struct FileState {
    fs::file_time_type written;
    std::uintmax_t size = 0;

    bool operator==(const FileState&) const = default;
};

std::map<std::string, FileState> knownFiles;

// None while there is no such file.
std::optional<FileState> StateOf(const std::string& path) {
    std::error_code noTime, noSize;
    const FileState state{fs::last_write_time(path, noTime), fs::file_size(path, noSize)};
    return noTime || noSize ? std::nullopt : std::optional(state);
}

// The one name that all the ways to a file have in common.
std::string NameOf(std::string_view path) {
    std::error_code error;
    const std::string file = NativePath(path);
    const fs::path name = fs::weakly_canonical(fs::absolute(file, error), error);
    // Where the name can't be resolved, the native path serves as the key.
    return error ? file : name.string();
}

bool MayReplaceChanged(std::string_view path) {
    const std::string question = FormatText(
        HostText("The file has changed since you opened it:\n%s\nSave over it?"), NativePath(path));
    return GetUserDialogs().showMessage(question, HostText("Save"), MessageButtons::YesNo,
                                        MessageIcon::Warning) == MessageAnswer::Yes;
}

}  // namespace

std::function<void()> LookAtFile(std::string_view path) {
    const std::string file = NameOf(path);
    // The state is taken now, before the reading, and only stored by the later call. What another
    // program writes in between therefore still counts as a change.
    return [file, state = StateOf(file)] {
        if (state)
            knownFiles[file] = *state;
        else
            knownFiles.erase(file);
    };
}

void NoteFileAsKnown(std::string_view path) {
    LookAtFile(path)();
}

bool HasKnownFileChanged(std::string_view path) {
    const auto known = knownFiles.find(NameOf(path));
    if (known == knownFiles.end()) return false;
    const std::optional<FileState> state = StateOf(known->first);
    // A file that has vanished isn't a changed one: nothing would be overwritten.
    return state && *state != known->second;
}

bool MayReplaceKnownFile(std::string_view path) {
    // A file that exists but was never noted here is asked about as well, since its content is
    // unknown to the user's session.
    const bool isStrange = !knownFiles.contains(NameOf(path)) && FileExists(path);
    return !(isStrange || HasKnownFileChanged(path)) || MayReplaceChanged(path);
}

bool MayReplaceChosenFile(std::string_view path) {
    return !HasKnownFileChanged(path) || MayReplaceChanged(path);
}
