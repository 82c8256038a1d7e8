#pragma once

#include "model/objects/ObjectId.h"
#include "road/sections/SectionProblems.h"

#include <functional>
#include <optional>
#include <set>

// A profile that was measured for its own section, as over a half-built embankment, may lie off the terrain.
// The sections between it and the next profile stand on the terrain all the same.

// Of these, and of those right beside such a profile, all in order. `isOff` is asked of sections that have
// one.
std::vector<const c_RuMnPrProfilDef*> FindBesideProfiles(
    const c_RuMnDesignObject& object, const std::function<bool(const c_RuMnPrProfilDef&)>& isOff);

// By name and station: once the user has deleted one, the others may have other names.
void AddToList(std::string& list, const c_RuMnPrProfilDef& section);

// From the first of them to the last, in a list; none when there is none. Those of `known` don't
// count.
std::optional<SectionProblemRange> FindSectionsOffProfiles(const c_RuRdRoadObject& road,
                                                           const std::set<c_RuMnBaseObjectId>& known = {});
// To be asked before an edit: the edit then tells of the others.
std::set<c_RuMnBaseObjectId> ListSectionsOffProfiles(const c_RuRdRoadObject& road);
