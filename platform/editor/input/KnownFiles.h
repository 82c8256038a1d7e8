#pragma once

#include <functional>
#include <string_view>

// The files that the user works on here. Another program may save the same one meanwhile.

// Looks at a file that is about to be read. To be called when that has succeeded, what it gives remembers the
// file as it was then.
std::function<void()> LookAtFile(std::string_view path);
// Remembers the file as it is now, when it was written.
void NoteFileAsKnown(std::string_view path);

// Asks before a file is replaced that has changed since it was noted. False when it must stay.
bool MayReplaceKnownFile(std::string_view path);
