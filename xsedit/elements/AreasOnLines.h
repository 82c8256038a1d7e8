#pragma once

#include "xsection/profile/Profile.h"

// The areas that the user has drawn are built on the points of lines, and go with them. Those of one name add
// up in a section, each with a type of its own.

// As they are defined in the section, or in a characteristic profile that it has taken over.
using Areas = std::vector<const c_RuMnPrElement*>;
Areas FindAreasOn(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line);

// The one that an area from elsewhere stands for: it has the same points or, with its type, some of them.
// Null when there is none.
const c_RuMnPrElement* FindSameArea(const c_RuMnPrProfil& profile, const c_RuMnPrElement& area);
// Adds an area to those of its name, in place of one with the same points. Gives its type.
c_RuMnPrElemTipId AddDrawnArea(const c_RuMnPrProfil& profile, const c_RuMnPrElement& area);
// The same for a copy, which takes the place of what FindSameArea finds.
c_RuMnPrElemTipId AddCopiedArea(const c_RuMnPrProfil& profile, const c_RuMnPrElement& area);

// With the given one.
int CountAreasOfName(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);
// Before the section takes over a characteristic profile: its areas on other lines, whose type one of that
// profile's has too, get another.
void MakeRoomForAreasOf(const c_RuMnPrProfil& added, const c_RuMnPrProfil& profile);

// Gives the areas along a line the corners that it gets, and takes from them those that it loses.
void LetAreasFollow(const c_RuMnPrProfil& profile, const c_RuMnPrElement& before, const c_RuMnPrElement& now);
