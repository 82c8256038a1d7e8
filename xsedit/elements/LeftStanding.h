#pragma once

#include "xsection/profile/Profile.h"

#include <span>

// What the user has drawn in a section on the corners of another line of his, or up to it, as a higher wall
// over the former one: once that line is deleted, it stays in its place.

// Before the line is deleted from these sections. A corner that was fixed to it goes from then on with what
// the line's own corner went with, or with the other corners of its element. What has no place in one of the
// sections, as a wall that rises over the line, is there as in the nearest where it was drawn alike. The
// sections are calculated afterwards if there is anything in them that stays so.
void LetStandWithout(const c_RuMnPrElemTipId& line, std::span<const c_RuMnPrProfil* const> sections);
// The same before a copy of the line comes into a section that is built on something which hangs on the line
// there: both would wait for each other.
void LetStandUnder(const c_RuMnPrElement& copy, const c_RuMnPrProfil& profile);
// The areas of the section that stay too: they lie mostly on other lines, and these have a corner wherever
// the area has one on the line, as backfill between a wall and its pit has behind a new wall.
c_RuMnPrElemTipIdArray FindAreasStayingWithout(const c_RuMnPrElemTipId& line, const c_RuMnPrProfil& profile);

// What was only a part of the line, as a drain at a wall's foot, goes with one that is drawn in its place, if
// it still stands there, and the section wasn't read from its file again. Gives the types of such parts.
c_RuMnPrElemTipIdArray FindFormerParts(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line);
// Before such a line comes into the section. What the line itself is built on stays as it is.
void HangFormerPartsOn(const c_RuMnPrElement& line, const c_RuMnPrProfil& profile);
