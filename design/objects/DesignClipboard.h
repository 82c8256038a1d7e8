#pragma once

#include "design/objects/DesignObjectMakers.h"

#include <string_view>

// Design objects on the clipboard, where their CopyToClipboard puts them: the object's record in the current
// version, under a format that tells its kind.

// Empty for a kind that can't be copied.
std::string_view GetClipboardFormatOf(DesignObjectKind kind);

bool ClipboardHoldsDesignObject();

// Adds the object on the clipboard to the folder, as "Copy of" its name and with ids of its own. Null, with
// the folder as it was, when there is none or it can't be read.
c_RuMnDesignObject* PasteDesignObject(c_RuMnFolderOfObjects& folder);
