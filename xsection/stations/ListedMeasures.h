#pragma once

#include "platform/os/Text.h"
#include "xsection/stations/OwnMeasures.h"

#include <set>
#include <string>
#include <unordered_set>

// The sections for which a list has measures.
using ListedSections = std::unordered_set<const c_RuMnPrProfilDef*>;

// A list that comes again has some names farther on, as the ends of a ramp that has got longer. Where a
// section stands under such a name, on the stretch that the list covers, its former measures go, and so does
// the section if it held nothing else. `names` are those of the list; one that it has twice says nothing.
void ForgetFormerMeasures(c_RuMnPrProfilDefSeznam& sections, const ListedSections& listed,
                          const std::multiset<std::string, LessNoCase>& names);

// Lets the measures of a list run on through the sections that it passes over, as they do through one that is
// added there. What such a section has of its own stays: gives those that therefore differ from what runs on.
// So does the cant of a curve that lies between two listed ones.
std::vector<const c_RuMnPrProfilDef*> RunListedMeasuresThrough(const c_RuMnPrProfilDefSeznam& sections,
                                                               const ListedSections& listed);
