#pragma once

#include <string>
#include <string_view>

class ModuleResources;

// Blocks, signs and marks are drawings in the program's own folder, or anywhere else.

// How such a path is stored: one of the program's own without the folder, so that it is found wherever the
// program is.
std::string StoredDrawingPath(const ModuleResources& module, std::string_view path);

// The file of a stored path. A relative one is looked for in the module's folder, then in that of its
// drawings; so is a full one from a program that was installed elsewhere. Where it is in neither, a bare file
// name is one among the drawings, and any other path stays as it is.
std::string FindProgramDrawing(const ModuleResources& module, std::string_view stored);
