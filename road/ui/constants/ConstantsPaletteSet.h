#pragma once

class c_RuMnDesignObject;

// The one palette set with the cross-section constants. It is made when it is first shown.

// Hands the object, or none, to the palette if there is one. Without `show` a hidden set stays so.
void ShowPrecniKonstantePalette(c_RuMnDesignObject* object, bool show, bool force);
void RefreshPrecniKonstantePalette();
// The set remembers its place.
void DestroyPrecniKonstantePalette();
