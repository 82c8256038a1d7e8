/*
 * Turns drawing paths into a short form for storing and finds the file again, even if the program
 * has moved. StoredDrawingPath cuts off the module's own folders; FindProgramDrawing tries them
 * again in the order set by FindInFolders. When nothing is found it still returns a path, so a
 * result doesn't prove that the file exists.
 */
#include "host/modules/ProgramDrawings.h"

#include "host/modules/ModuleResources.h"
#include "platform/database/dxf/DrawingFile.h"
#include "platform/os/Files.h"
#include "platform/os/Text.h"

namespace {

bool IsThere(const std::string& path) {
    return FileExists(path) || FileExists(DrawingPath(path));
}

bool IsFull(std::string_view path) {
    // A colon in second place means a drive letter, as in "C:".
    return path.starts_with("/") || path.starts_with("\\") || path.find(":") == 1;
}

// What stands behind the last folder of drawings in a full path, wherever that lies; empty when there is
// none.
std::string_view BehindDrawingsFolder(std::string_view path) {
    constexpr std::string_view Slashes = "/\\";
    constexpr std::string_view Folder = "Dwg";
    std::size_t end = path.size();
    // Goes back from slash to slash and compares the folder name before each. For
    // "C:/old/Dwg/signs/a.dwg" it tries "signs", then "Dwg", and gives "signs/a.dwg". Without an
    // earlier slash, npos + 1 wraps to 0 and the name starts at the beginning.
    while (end > 0 && (end = path.find_last_of(Slashes, end - 1)) != std::string_view::npos) {
        const std::size_t start = path.substr(0, end).find_last_of(Slashes) + 1;
        if (EqualsNoCase(path.substr(start, end - start), Folder)) return path.substr(end + 1);
    }
    return {};
}

std::string FindInFolders(const ModuleResources& module, std::string_view path) {
    // An empty path would otherwise name the folders themselves.
    if (path.empty()) return {};
    for (const std::string& folder :
         {module.Folder(), module.DrawingsFolder(), module.FolderBeside("Dwgs")})  // the last is an older one
        if (std::string file = folder + std::string(path); IsThere(file)) return file;
    return {};
}

}  // namespace

std::string StoredDrawingPath(const ModuleResources& module, std::string_view path) {
    const std::string full = NativePath(path);
    // An unknown folder is empty, and every path starts with an empty text, so it must be ruled
    // out.
    for (const std::string& folder : {module.Folder(), module.DrawingsFolder()})
        if (const std::string own = NativePath(folder); !own.empty() && full.starts_with(own))
            return full.substr(own.size());
    return std::string(path);
}

std::string FindProgramDrawing(const ModuleResources& module, std::string_view stored) {
    const std::string path(stored);
    if (IsFull(path)) {
        // A full path that exists is kept; otherwise the part behind its drawings folder is looked
        // for in this module's folders.
        const std::string own = IsThere(path) ? "" : FindInFolders(module, BehindDrawingsFolder(path));
        return own.empty() ? path : own;
    }
    if (const std::string found = FindInFolders(module, path); !found.empty()) return found;
    const bool isBareName = path.find_first_of("/\\:") == std::string::npos;
    // A bare name that wasn't found is placed in the drawings folder, while a relative path with
    // folders goes back as it came.
    return (isBareName ? module.DrawingsFolder() : "") + path;
}
