#pragma once

#include <string_view>

// Asks in a box before something is deleted that undo can't bring back. The name, or several, tell what it
// is.
bool MayDelete(std::string_view name);
