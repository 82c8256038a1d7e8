#pragma once

class c_RuMnPrElement;
class c_RuMnPrProfil;

// A frost layer, a binder course or a geotextile lies in or under the road in a bend too, where that falls to
// the other side, and is as thick there as on the straight where it was drawn.

// Once a new element is whole: one that runs along the surface of a carriageway, or along the underside of
// its base course, goes up and down with that corner by corner, at any depth and from whichever corner it was
// drawn. What reaches from edge to edge gets wider with the road. A lane or a patch keeps its width, and goes
// aside with the edge at which it ends, or else with the axis or its carriageway.
void LetLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// After an edit of such a layer its new corners do as the others. What was no such layer doesn't become one.
void LetEditedLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
