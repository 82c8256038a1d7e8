#pragma once

#include "platform/os/Text.h"
#include "xsection/stations/OwnMeasures.h"

#include <set>
#include <string>
#include <unordered_set>

// The sections for which a list has measures.
using ListedSections = std::unordered_set<const c_RuMnPrProfilDef*>;

// A list that comes again has some names farther on, as the ends of a ramp that has got longer. If it names
// once each section that has measures of its own on the stretch that it covers, those that stand elsewhere
// lose name and measures, and go if they held nothing else. Otherwise it's another list, and all stay.
void ForgetFormerMeasures(c_RuMnPrProfilDefSeznam& sections, const ListedSections& listed,
                          const std::multiset<std::string, LessNoCase>& names);

// Lets the measures of a list run on through the sections that it passes over, as they do through one that is
// added there. What such a section has of its own stays: gives those that therefore differ from what runs on.
// So does the cant of a curve that lies between two listed ones.
std::vector<const c_RuMnPrProfilDef*> RunListedMeasuresThrough(const c_RuMnPrProfilDefSeznam& sections,
                                                               const ListedSections& listed);
