#pragma once

// The terrain palettes, as commands and the start and end of the terrain application know them.

// Shows the palette set, which is made when there is none yet.
void ShowTrPalette();
// Shows the terrain anew in every palette, after something was added, removed or renamed.
void RefreshTrPalettes();
// Before the language library goes, and at the end. The set remembers its place.
void DestroyTrPaletteSet();
