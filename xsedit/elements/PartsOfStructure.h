#pragma once

#include "xsection/profile/Profile.h"

// A barrier may consist of several elements, each drawn by itself: panels, posts, their foundation. What
// begins on the shoulder's line goes outwards and down with that; a founded part alone would stay at the
// axis.

// Once the new element is whole, before it comes into the section. Where all that touches it goes with one
// shoulder, or with one foot on a track's formation, its free corners do so too, but not those of long rock
// that a post reaches. What isn't a part of a wall that ends with its slope, as a sewer beside that, keeps
// its distance from the carriageway in cuts.
void StandWithOtherParts(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);

// Its footing, a drain behind it and a parapet on it are drawn only where the wall is that they touch, and
// that ends with its slope. So are those that are there before the new wall.
void EndWithOtherParts(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);

// The parts that end with one of these walls of the section, as they are defined there.
std::vector<const c_RuMnPrElement*> FindPartsEndingWith(const c_RuMnPrElemTipIdArray& walls,
                                                        const c_RuMnPrProfil& profile);
// Where such a part was copied to another section before its wall was drawn, it ends there too.
void EndAlike(const c_RuMnPrElement& part, const c_RuMnPrProfil& section);
