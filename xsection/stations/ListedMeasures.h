#pragma once

#include "xsection/stations/OwnMeasures.h"

#include <unordered_map>
#include <unordered_set>

// Lets the measures of a list run on through the sections that it passes over, as they do through one that is
// added there. What such a section has of its own stays, unless it ran on from the former values of
// the same two.
class ListedMeasures {
public:
    // To be made before the listed sections get theirs.
    explicit ListedMeasures(const c_RuMnPrProfilDefSeznam& sections);

    // To be called when they have them. Two between which a whole curve lies are the end of one stretch and
    // the beginning of another: the list says nothing about what lies between.
    void RunThrough(const std::unordered_set<const c_RuMnPrProfilDef*>& listed) const;

private:
    void PassOn(c_RuMnPrProfilDef& section, const c_RuMnPrProfilDef& before,
                const c_RuMnPrProfilDef& after) const;

    const c_RuMnPrProfilDefSeznam& m_sections;
    std::unordered_map<const c_RuMnPrProfilDef*, OwnMeasures> m_former;
};
