#pragma once

// From here on LoadResourceModule reads the language libraries that cmake/LanguageLibrary.cmake makes. Any
// number of them can be open: each answers in its own language, from its own files.
void UseLanguageLibraries();
