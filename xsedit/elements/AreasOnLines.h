#pragma once

#include "xsection/profile/Profile.h"

class c_RuMnPrPovrsina;

// The areas that the user has drawn are built on the points of lines, and go with them.

// As they are defined in the section, or in a characteristic profile that it has taken over.
using Areas = std::vector<const c_RuMnPrElement*>;
Areas FindAreasOn(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line);

// Gives a new area corners also where a carriageway or a layer of it may bend between two that it has. Drawn
// where that is straight, as in a bend of the road, it so follows the line also where that has a crown.
void AddHiddenBends(const c_RuMnPrProfil& profile, c_RuMnPrPovrsina& area);

// For a new one of that name: that of the area with the same points, if the section has one. All others
// add up.
c_RuMnPrElemTipId FindTypeForArea(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& named,
                                  const c_RuMnPrPointReferenceArray& points);
// Whether the section has an area of the copy's type in quite another place, which it then loses.
bool ReplacesAreaBeside(const c_RuMnPrProfil& profile, const c_RuMnPrElement& copy);
// How many the section has of the name.
int CountAreasOfName(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);

// Before copies come into the section: takes away the areas in whose place they come. A line that is copied
// with its areas brings all that are on it, but one of the calculation's only those of their names. Where no
// area comes with it, those that are there follow it, unless it was drawn anew with new corners only.
// Gives the types of those that don't come back.
c_RuMnPrElemTipIdArray RemoveReplacedAreas(const c_RuMnPrProfil& profile,
                                           std::span<const std::unique_ptr<c_RuMnPrElement>> copies);

// After copies have come into the section, which is calculated: takes away the areas in whose place one of
// the same name has come. That is of another type when it was drawn on other lines, or begun at another one.
// What the source has itself adds up here too. Gives the types of those that had other corners.
c_RuMnPrElemTipIdArray RemoveFormerAreas(const c_RuMnPrProfil& profile, const c_RuMnPrProfil& source,
                                         std::span<const std::unique_ptr<c_RuMnPrElement>> copied);

// Gives the areas along a line the corners that it gets, and takes from them those that it loses.
void LetAreasFollow(const c_RuMnPrProfil& profile, const c_RuMnPrElement& before, const c_RuMnPrElement& now);
