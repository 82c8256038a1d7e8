#pragma once

#include <string>
#include <string_view>

// Builds a path in which every part that is given takes the place of the path's own; an empty part removes
// it, null keeps it. The same file with another extension:
//
//     ReplacePathParts(path, backup, nullptr, nullptr, nullptr, ".bak");
//
// Either slash parts folders; a missing one after the folder and a missing point before the extension are
// added. False, with an empty `out`, for an empty path.
bool ReplacePathParts(std::string_view path, std::string& out, const char* drive, const char* folder,
                      const char* name, const char* extension);
