#pragma once

// The one palette set with the workspace palette.

// It is made when it is first shown. Nothing while the host has no window.
void ShowWorkspacePalette();
// After the workspace was replaced.
void RefreshWorkspacePalette();
// The set remembers its place.
void DestroyWorkspacePalette();
