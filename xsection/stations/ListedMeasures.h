#pragma once

#include "platform/os/Text.h"
#include "xsection/stations/OwnMeasures.h"

#include <set>
#include <string>
#include <unordered_set>

// The sections for which a list has measures.
using ListedSections = std::unordered_set<const c_RuMnPrProfilDef*>;

struct MeasureList {
    ListedSections sections;
    std::multiset<std::string, LessNoCase> names;
    std::set<std::string, LessNoCase> namesAgain;  // of sections that had measures from a list already
};

// Whether a list has given the section measures. Those that run on through it are none of its own.
bool HasListedMeasures(const c_RuMnPrProfilDef& section);

// A list that comes again has some names elsewhere, as the ends of a ramp that has got longer. If it names
// once each section that has measures of its own on the stretch that it covers, those that stand elsewhere
// lose name and measures, and go if they held nothing else; so do its former ends beyond that stretch. One of
// another name that has a line's measures loses those alone. Otherwise it's another list, and all stay.
void ForgetFormerMeasures(c_RuMnPrProfilDefSeznam& sections, const MeasureList& list);

// Removes a section. What ran on from its measures follows those that are left around it, or goes too.
void RemoveMeasured(c_RuMnPrProfilDefSeznam& sections, const c_RuMnPrProfilDef& section);

// Lets the measures of a list run on through the sections that it passes over, as they do through one that is
// added there. What such a section has of its own stays: gives those that therefore differ from what runs on.
// So does the cant of a curve that lies between two listed ones.
std::vector<const c_RuMnPrProfilDef*> RunListedMeasuresThrough(const c_RuMnPrProfilDefSeznam& sections,
                                                               const ListedSections& listed);
