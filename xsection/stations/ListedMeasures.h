#pragma once

#include "xsection/stations/OwnMeasures.h"

#include <unordered_set>

// Lets the measures of a list run on through the sections that it passes over, as they do through one that is
// added there. What such a section has of its own stays: gives those that therefore differ from what runs on.
// Two listed ones between which a whole curve lies are the end of one stretch and the beginning of another:
// the list says nothing about what lies between.
std::vector<const c_RuMnPrProfilDef*> RunListedMeasuresThrough(
    const c_RuMnPrProfilDefSeznam& sections, const std::unordered_set<const c_RuMnPrProfilDef*>& listed);
