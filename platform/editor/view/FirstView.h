#pragma once

#include "platform/database/dxf/SavedView.h"

// A drawing comes back with the view that it was saved with.

// For the drawing that has just become the current one: the view of its file, if that has one.
void SetFirstView(const std::optional<SavedView>& saved);
// That view; all of the drawing where there is none, or where it would show nothing of it.
void ShowFirstView();
// The present view of the plan. While nobody has moved it, that of the file, or none: what a script has drawn
// without looking then opens whole.
std::optional<SavedView> GetViewToSave();
