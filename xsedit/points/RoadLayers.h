#pragma once

#include "platform/geometry/Points.h"

class c_RuMnPrElemPoint;
class c_RuMnPrElement;
class c_RuMnPrElemPointIntersect;
class c_RuMnPrProfil;

// A frost layer, a binder course or a geotextile lies in or under the road in a bend too, where that falls to
// the other side, and is as thick there as on the straight where it was drawn.

// The places of a new element's corners. A layer that was drawn where the road is straight from edge to edge,
// as in a bend, has one at the axis too, in its top and its bottom, if the road has a crown elsewhere.
AcGePoint2dArray WithHiddenCrown(c_RuMnPrElement& element, const AcGePoint2dArray& drawn,
                                 const c_RuMnPrProfil& profile);
// Once a new element is whole: one that runs along the surface of a carriageway, or along the underside of
// its base course, goes up and down with that corner by corner, at any depth and from whichever corner it was
// drawn. What reaches from edge to edge gets wider with the road. A lane or a patch keeps its width, and goes
// aside with the edge at which it ends, or else with the axis or its carriageway. With a corner at the axis
// it goes on to that.
void LetLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// After an edit of such a layer its new corners do as the others. What was no such layer doesn't become one.
void LetEditedLayerFollowRoad(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);

// For a corner that keeps its depth under a line: the layer's thickness there or, for one of its upper
// corners and in any other element, the depth itself.
double DepthToEdit(const c_RuMnPrElement& element, const c_RuMnPrElemPointIntersect& corner,
                   const c_RuMnPrProfil& profile);
// Lays it deeper by so many metres. The layer gets as much thicker wherever it was as thick, and goes down as
// a whole with its top.
void LayDeeper(c_RuMnPrElement& element, const c_RuMnPrElemPointIntersect& corner, double by,
               const c_RuMnPrProfil& profile);
// Before an upper corner at an end of such a layer goes aside by so many metres: the lower one there does so
// too, and the layer gets wider or narrower.
void MoveEndAside(c_RuMnPrElement& element, const c_RuMnPrElemPoint& corner, double by,
                  const c_RuMnPrProfil& profile);
