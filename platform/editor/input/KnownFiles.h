#pragma once

#include <string_view>

// The files that the user works on here. Another program may save the same one meanwhile.

// Remembers the file as it is now. To be called before it is read, and after it was written.
void NoteFileAsKnown(std::string_view path);

// Asks before a file is replaced that has changed since it was noted. False when it must stay.
bool MayReplaceKnownFile(std::string_view path);
