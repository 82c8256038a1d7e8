#pragma once

#include <cstdint>

// How often a module has called NoteModuleDataChanged. Who keeps a picture of such data can tell by it whether
// the picture is out of date.
std::uint64_t GetModuleDataRevision();
