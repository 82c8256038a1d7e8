/*
 * Cuts a path by position into drive, folder with its last slash, name, and extension with its
 * point, then joins the given or kept parts.
 */
#include "host/text/PathParts.h"

bool ReplacePathParts(std::string_view path, std::string& out, const char* drive, const char* folder,
                      const char* name, const char* extension) {
    const std::size_t driveEnd = path.size() > 1 && path[1] == ':' ? 2 : 0;
    const std::size_t lastSlash = path.find_last_of("/\\");
    // Without a slash the folder is empty and the name begins after the drive, as in "C:plan.dwg".
    const std::size_t folderEnd = lastSlash == std::string_view::npos ? driveEnd : lastSlash + 1;
    const std::size_t lastPoint = path.rfind('.');
    // A point before the name belongs to a folder: "v1.2/plan" has no extension.
    const bool hasExtension = lastPoint != std::string_view::npos && lastPoint >= folderEnd;
    const std::size_t nameEnd = hasExtension ? lastPoint : path.size();

    const auto choose = [&](const char* given, std::size_t from, std::size_t to) {
        return given ? std::string(given) : std::string(path.substr(from, to - from));
    };
    const std::string newFolder = choose(folder, driveEnd, folderEnd);
    const std::string newExtension = choose(extension, nameEnd, path.size());

    std::string result = choose(drive, 0, driveEnd) + newFolder;
    // A backslash is added only when neither the path nor the new folder has a "/": "a/p.dwg" with
    // folder "b" gives "b/p.dwg".
    if (!newFolder.empty() && newFolder.find_last_of("/\\") != newFolder.size() - 1)
        result += (std::string(path) + newFolder).find('/') == std::string::npos ? '\\' : '/';
    result += choose(name, folderEnd, nameEnd);
    if (!newExtension.empty() && newExtension.front() != '.') result += '.';
    result += newExtension;
    out = path.empty() ? "" : result;
    return !path.empty();
}
