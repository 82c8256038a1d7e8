/*
 * Loads and saves drawings on disk and turns each failure into a sentence for the user. Reading
 * takes the whole file into memory, refuses what isn't text and hands the rest to DrawingReader,
 * whose error and line are then wrapped with the file's name. Writing goes through a FileSaver:
 * DrawingWriter fills it, Finish tells whether that worked, and only then is the old file backed
 * up and the new one committed. Both map the path first, so that messages name the file really
 * used.
 */
#include "platform/database/dxf/DrawingFile.h"

#include "platform/database/dxf/DrawingReader.h"
#include "platform/database/dxf/DrawingWriter.h"
#include "platform/os/Backups.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "platform/os/Language.h"

#include <filesystem>

namespace {

constexpr std::string_view Ending = ".dxf";
constexpr std::string_view EndingOfModules = ".dwg";

std::string TextOf(FileCause cause) {
    switch (cause) {
        case FileCause::NotFound:
            return HostText("there is no such file");
        case FileCause::BadPath:
            return HostText("its folder is missing, or it is a folder itself");
        case FileCause::AccessDenied:
            return HostText("access is denied");
        case FileCause::DiskFull:
            return HostText("the disk is full");
        default:
            return HostText("the disk or the network failed");
    }
}

// A file that can't be read counts as different, which sends NameForOriginal on to its next
// number.
bool HaveSameContent(const std::string& file, const std::string& other) {
    std::error_code error;
    if (std::filesystem::file_size(file, error) != std::filesystem::file_size(other, error)) return false;
    std::string content, otherContent;
    return ReadFile(file, content) == FileCause::None && ReadFile(other, otherContent) == FileCause::None &&
           content == otherContent;
}

// Where the drawing of another program is kept: "plan.original.dxf", or "plan.original-2.dxf" when that name
// holds another one.
std::string NameForOriginal(const std::string& file) {
    for (int i = 1;; ++i) {
        const std::string number = i == 1 ? "" : "-" + std::to_string(i);
        const std::string name =
            std::filesystem::path(file).replace_extension(".original" + number + ".dxf").string();
        // A name that already holds these very bytes is taken again, so keeping the same original
        // twice leaves one copy.
        if (!FileExists(name) || HaveSameContent(name, file)) return name;
    }
}

// Keeps the file that is about to be replaced. As another program left it, it stays for good under a name of
// its own, since it may hold more than the host can write. The host leaves its view in every drawing that it
// writes.
void KeepDrawing(const std::string& file) {
    if (FileExists(file) && !FileHolds(file, ViewApplication))
        KeepBackupAs(file, NameForOriginal(file));
    else
        KeepBackup(file);
}

}  // namespace

std::string DrawingPath(std::string_view path) {
    // The min keeps the subtraction from wrapping for a path shorter than the ending. "plan.dwg"
    // gives 8 - 4 = 4 and becomes "plan.dxf".
    const std::size_t stem = path.size() - std::min(path.size(), EndingOfModules.size());
    if (!EqualsNoCase(path.substr(stem), EndingOfModules)) return std::string(path);
    return std::string(path.substr(0, stem)) + std::string(Ending);
}

std::unique_ptr<AcDbDatabase> ReadDrawing(std::string_view path, std::string& error,
                                          std::optional<SavedView>* view) {
    const std::string file = DrawingPath(path);
    std::string text;
    if (const FileCause cause = ReadFile(file, text); cause != FileCause::None) {
        error = FormatText(HostText("The drawing \"%s\" can't be read: %s."), file, TextOf(cause));
        return nullptr;
    }
    constexpr std::size_t LengthOfMark = 32;
    // substr stops at the end of the text, so a shorter or empty file passes here and is left for
    // the reader to judge.
    if (std::string_view(text).substr(0, LengthOfMark).find('\0') != std::string_view::npos) {
        error =
            FormatText(HostText("The drawing \"%s\" can't be read: it isn't a DXF file in text form."), file);
        return nullptr;
    }
    DrawingReader reader(text);
    std::unique_ptr<AcDbDatabase> drawing = reader.read();
    // An error doesn't rule out a drawing: the reader can return one and still report damaged
    // data, so both go to the caller.
    error = reader.error().empty() ? std::string()
                                   : FormatText(HostText("The drawing \"%s\" is damaged in line %d: %s"),
                                                file, reader.errorLine(), reader.error());
    if (view) *view = reader.view();
    return drawing;
}

bool WriteDrawing(AcDbDatabase& database, std::string_view path, std::string& error,
                  const std::optional<SavedView>& view) {
    const std::string file = DrawingPath(path);
    FileSaver saver(file);
    DrawingWriter(database, saver, view).write();
    FileCause cause = saver.Finish();
    if (cause == FileCause::None) {
        // Must stand between Finish and Commit: before, the new text might be incomplete, and
        // afterwards the old content would be gone from this name.
        KeepDrawing(file);
        cause = saver.Commit();
    }
    if (cause != FileCause::None) {
        error = FormatText(HostText("The drawing \"%s\" can't be saved: %s."), file, TextOf(cause));
        return false;
    }
    database.setModified(false);
    error.clear();
    return true;
}
