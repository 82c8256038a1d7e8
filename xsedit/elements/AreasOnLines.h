#pragma once

#include "xsection/profile/Profile.h"

// The areas that the user has drawn are built on the points of lines, and go with them.

// As they are defined in the section, or in a characteristic profile that it has taken over.
using Areas = std::vector<const c_RuMnPrElement*>;
Areas FindAreasOn(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line);

// For a new one of that name. The section may have an area of the type already only if that has the same
// points: all others add up.
c_RuMnPrElemTipId FindTypeForArea(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& named,
                                  const c_RuMnPrPointReferenceArray& points);
// How many the section has of the name.
int CountAreasOfName(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);

// Gives the areas along a line the corners that it gets, and takes from them those that it loses.
void LetAreasFollow(const c_RuMnPrProfil& profile, const c_RuMnPrElement& before, const c_RuMnPrElement& now);
