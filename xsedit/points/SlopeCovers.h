#pragma once

#include "xsection/profile/Profile.h"

#include <span>

// What covers a slope from its end on the ground to a place amid it: riprap, or a berm at an embankment's
// foot. It follows that slope where this has another inclination, and isn't there where the slope is too
// short for it: it would stand over the road.

// The slope or bank on which a side lies. Null for none.
const c_RuMnPrElement* FindLinedSlope(const c_RuMnPrProfil& profile, const AcGePoint2d& from,
                                      const AcGePoint2d& to);

// That from whose end on the ground a side leads to a place amid it. Null for none.
const c_RuMnPrElement* FindCoveredSlope(const c_RuMnPrProfil& profile, const AcGePoint2d& from,
                                        const AcGePoint2d& to);

// For a body that was hung on the slope's end with its first corner, and whose second one may lie amid the
// slope. Riprap keeps its thickness. A berm keeps its height and its outer slope, and its top reaches up to
// the slope.
void HoldOnSlope(c_RuMnPrElement& element, std::span<const AcGePoint2d> places,
                 const c_RuMnPrProfil& profile);

// Whether it's the corner of riprap that is held amid the slope.
bool IsHeldAmidSlope(const c_RuMnPrProfil& profile, const c_RuMnPrElemPoint& corner);
// The free corner with which the given one goes along the slope: at a berm's top, and where riprap ends
// beside the slope's end. When the user gives the side to that another length, this one moves. -1 for any
// other corner.
int FindLeadingCorner(const c_RuMnPrElement& element, const c_RuMnPrElemPoint& corner);
