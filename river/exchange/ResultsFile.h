#pragma once

#include "platform/geometry/Points.h"

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

class c_RuMnPrProfilDef;
class c_RuRgRegulacijaObject;

// What is used of a cross section in a HEC-RAS GIS export file (".sdf"); metres. Of the levels of several
// discharges it has the first.
struct c_RuRgHecRasCrossSect {
    std::string stream;  // the name of its river; often empty
    double stac = 0;
    double waterElevation = 0;
    int levelCount = 0;             // one for each discharge
    AcGePoint2dArray cutLine = {};  // in the plan; often none
};

struct HecRasResults {
    std::vector<c_RuRgHecRasCrossSect> sections;  // that have a level; none when the file is damaged
    std::optional<int> damagedLine;               // from 1
    std::string firstFlood{};                     // the name of the first discharge, if the file has it
};

// A file is damaged where a section lacks its station or its end, or a number can't be read.
HecRasResults ReadHecRasCrossSections(std::string_view content);

// The names of their rivers, each once.
std::vector<std::string> GetStreams(std::span<const c_RuRgHecRasCrossSect> results);

struct AppliedLevels {
    std::vector<const c_RuMnPrProfilDef*> without;  // a level
    // Whose level was calculated at another place: the axis has changed since, or the file is of another
    // river.
    std::vector<const c_RuMnPrProfilDef*> elsewhere;
    std::string alike;  // another river of the workspace that the file names in the same way
};

// Gives each section of the river the level that was calculated at its station, and takes away that of the
// others. Results that name the river count alone. Under another name they count where the workspace has no
// river of that name, and the file no second one but such as lie elsewhere. None, with all levels as they
// were, when no result fits.
std::optional<AppliedLevels> ApplyHecRasWaterElevations(c_RuRgRegulacijaObject& river,
                                                        std::span<const c_RuRgHecRasCrossSect> results);
