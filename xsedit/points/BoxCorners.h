#pragma once

#include "platform/geometry/Points.h"

#include <span>

class c_RuMnPrElement;
class c_RuMnPrProfil;
struct c_RuMnPrElemTipId;

// A gabion's basket measures 1 x 1 m in every section, though one of its corners may touch a slope of 1:1.

// Whether a corner of a box in the outline touches the section's line: one at a right angle, whole decimetres
// from its neighbours, of which none is on the line too. An open outline counts as closed, and the ground as
// no such line.
bool TouchesWithBox(std::span<const AcGePoint2d> outline, const c_RuMnPrProfil& profile,
                    const c_RuMnPrElemTipId& line);

// Once the element has got new corners: where it touches a line so, all corners that were put on that line
// keep their place in the element, but for the one with which it begins there.
void LetBoxesKeepTheirShape(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
