#pragma once

#include "xsection/stations/OwnMeasures.h"

#include <string>
#include <unordered_map>

// The sections for which a list has measures, with their names there: one of another name may stand at the
// station.
using ListedSections = std::unordered_map<const c_RuMnPrProfilDef*, std::string>;

// Whether a list has given the section measures. Those that run on through it are none of its own.
bool HasListedMeasures(const c_RuMnPrProfilDef& section);

// Where a list has given a section measures. Without a name when the list had another one for it.
struct ListedPlace {
    c_RuMnPrProfilDef* section = nullptr;
    std::string name;
    double stac = 0;
    OwnMeasures measures;
    bool needsCurve = false;  // for one of them
};

// In order of station. To be called before a list is read that may give them anew.
std::vector<ListedPlace> FindListedPlaces(const c_RuMnPrProfilDefSeznam& sections);

// Sections lose the measures that a list gave them, and its name, when it comes again and has that name
// elsewhere; they go if they held nothing else. Those that it has under another name take that. A list comes
// again where it has the names of a former one on the same stretch of the axis: those of another curve lie
// elsewhere. One that was made from a wrong starting station, and so lies in a straight, comes again in its
// curve.
//
// Gives former lists that stay though this one may take their place: they have its names, and a cant in a
// straight, or just its offsets.
std::vector<std::vector<ListedPlace>> ForgetFormerMeasures(c_RuMnPrProfilDefSeznam& sections,
                                                           const std::vector<ListedPlace>& places,
                                                           const ListedSections& listed);

// Removes a section. What ran on from its measures follows those that are left around it, or goes too.
void RemoveMeasured(c_RuMnPrProfilDefSeznam& sections, const c_RuMnPrProfilDef& section);

// Lets the measures of a list run on through the sections that it passes over, as they do through one that is
// added there. What such a section has of its own stays: gives those that therefore differ from what runs on.
// So does the cant of a curve that lies between two listed ones.
std::vector<const c_RuMnPrProfilDef*> RunListedMeasuresThrough(const c_RuMnPrProfilDefSeznam& sections,
                                                               const ListedSections& listed);
