#pragma once

#include "platform/geometry/Points.h"

#include <span>

class c_RuMnPrElement;
class c_RuMnPrProfil;
struct c_RuMnPrElemTipId;

// A gabion's basket measures 1 x 1 m in every section, though one of its corners may touch a slope of 1:1.

// Whether a corner of a box in the outline touches the section's line by chance: one at a right angle, whole
// decimetres from its neighbours. Steps up a slope touch it with several, which isn't chance; a mere box may
// do so with two that are opposite. An open outline counts as closed, and the ground as no such line.
bool TouchesWithBox(std::span<const AcGePoint2d> outline, const c_RuMnPrProfil& profile,
                    const c_RuMnPrElemTipId& line);

// Once a new element is whole: where it touches a line so, the corners that were put on that line keep their
// place in the element, but for the one with which it begins there. One that hangs on nothing else, as a
// foundation drawn from its top, stands on the line with the corner that touches it. So does any body with a
// side that runs nearly along the line, as a trough's level top does.
void LetBoxesKeepTheirShape(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);

// The same for a body that was put on several points of the section, as a lining is on the foot and the top
// of its slope, and a deck on both edges of the road. Each free corner goes with the nearest, heights first:
// what lies under a slope's foot goes with that. Between points at one level the body keeps its shape.
void HangOnOppositeCorners(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);

// Once it's whole: what has a side of some width along the ground stays on that with both of its ends, from
// whichever corner it was drawn. So does a blanket with its other corners, and an exchange of soft ground
// also up to the back of gabions. Along the stripped ground, which nobody sees but where he draws, what lies
// in it or on it goes with that as a whole, and the sides of a fill lead down to it. Less than that lies on
// that line by chance, as a duct does, or the foot of a wall.
void LieOnGround(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);

// What the user may not expect of a body in the ground, in sections where that falls otherwise.
enum class LayerNote { None, GoesWithGround, ShapeStays };

// What was begun on the ground, or has a side along it, and has a bottom that runs along with that, with
// steps or without, as where soft ground is exchanged, is as deep in each section. A level bottom stays so,
// as that of a trench or a footing has to, unless the ground itself is level there and the layer wide and
// flat, also between its steps. So is a thin layer on the ground, as a drainage blanket, whose top runs along
// with that. Once it's whole.
LayerNote LetLayerKeepItsDepth(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// Then its new corners do as the others. What was no such layer doesn't become one, wherever it's edited.
void LetEditedLayerKeepItsDepth(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);

// An exchange, a blanket or a geotextile along the stripped ground that ends right under the foot of an
// embankment then goes aside with that, and so is wider under a higher one.
void GoAsideWithToes(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
