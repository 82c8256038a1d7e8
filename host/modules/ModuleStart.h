#pragma once

#include <initializer_list>
#include <string_view>

// The files of the modules that are made of these libraries, without their endings. The main one holds all
// that the other two do.
inline constexpr std::string_view MainModuleName = "RuviXrx";
inline constexpr std::string_view TerrainModuleName = "zeminxrx";
inline constexpr std::string_view UtilitiesModuleName = "zeminxrx_ut";

// For a module's start, with the packet of that message: lets the host unload it, and keep several drawings
// open with it. False, with a message to the user, while one of the modules is loaded that have the same
// commands.
bool PrepareModule(void* packet, std::initializer_list<std::string_view> rivals);
