#pragma once

#include <functional>
#include <string_view>

// The files that the user works on here. Another program may save the same one meanwhile.

// Looks at a file that is about to be read. To be called when that has succeeded, what it gives remembers the
// file as it was then.
std::function<void()> LookAtFile(std::string_view path);
// Remembers the file as it is now, when it was written.
void NoteFileAsKnown(std::string_view path);

// Whether somebody else has changed a file since it was noted here, by whatever name or link.
bool HasKnownFileChanged(std::string_view path);

// Asks before the open file is saved over one that has changed since it was noted. False when that must stay.
bool MayReplaceKnownFile(std::string_view path);
// The same for a file whose name the user has just chosen: one that was never noted isn't asked about again.
bool MayReplaceChosenFile(std::string_view path);
