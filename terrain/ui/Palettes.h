#pragma once

class c_trMainDlgPalette;

// The terrain palettes, as commands and the start and end of the terrain application know them.

// Shows the palette set, which is made when there is none yet. Nothing while the host has no window.
void ShowTrPalette();
// Shows the terrain anew in every palette, after something was added, removed or renamed.
void RefreshTrPalettes();
// Before the language library goes, and at the end. The set remembers its place.
void DestroyTrPaletteSet();

// Palettes do this themselves, from their first moment to their last.
void RegisterTrPalette(c_trMainDlgPalette* palette);
void UnregisterTrPalette(c_trMainDlgPalette* palette);
