#pragma once

#include "xsection/profile/Profile.h"

#include <span>

// Riprap on a slope, from that's end on the ground to a place amid it. It is as thick where the slope has
// another inclination, and isn't there where the slope is too short for it: it would stand over the road.

// The slope or bank on which a side lies. Null for none.
const c_RuMnPrElement* FindLinedSlope(const c_RuMnPrProfil& profile, const AcGePoint2d& from,
                                      const AcGePoint2d& to);

// That on which a side leads up from the slope's end on the ground to a place amid it. Null for none.
const c_RuMnPrElement* FindSlopeUpTo(const c_RuMnPrProfil& profile, const AcGePoint2d& end,
                                     const AcGePoint2d& amid);

// That on which a body lies as riprap does. Its corners follow each other from the slope's end up the slope.
// Null for any other body, and in any other order.
const c_RuMnPrElement* FindSlopeUnderRiprap(const c_RuMnPrProfil& profile,
                                            std::span<const AcGePoint2d> corners);

// Lets riprap, whose corners were hung in that order, follow its slope.
void HoldRiprap(const c_RuMnPrElement& slope, c_RuMnPrElement& element, std::span<const AcGePoint2d> corners);

// Whether it's the corner of riprap that is held amid the slope.
bool IsHeldAmidSlope(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& corner);
