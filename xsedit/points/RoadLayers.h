#pragma once

class c_RuMnPrElement;
class c_RuMnPrProfil;

// A frost layer, or a geotextile, lies under the base course in a bend too, where the road falls to the other
// side, and is as thick there as on the straight where it was drawn.

// Once a new element is whole: one that is equally thick, and lies right under the base course from one edge
// of the carriageway to the other or farther, goes up and down with that corner by corner, and aside with the
// edges. What was put on the base course's own corners follows those anyway.
// So does a slab in the asphalt or on it, as that of a lane or a patch, from whichever corner it was drawn.
// It goes aside with the edge at which it ends, or else with the axis or its carriageway.
void LetLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// After an edit of such a layer its new corners do as the others. What was no such layer doesn't become one.
void LetEditedLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
