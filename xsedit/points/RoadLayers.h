#pragma once

class c_RuMnPrElement;
class c_RuMnPrProfil;

// A frost layer under the base course, or a patch in the asphalt, is as thick in a bend, where the road falls
// to the other side, as on the straight where it was drawn.

// Once a new element is whole: a thin one that lies along the carriageway, or along the underside of one of
// its layers, goes up and down with that line, corner by corner. An end at the carriageway's edge or farther
// out goes aside with that edge. What was put on the line's own corners follows those anyway.
void LetLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// Then its new corners do as the others. What was no such layer doesn't become one.
void LetEditedLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
