#pragma once

#include <optional>
#include <span>
#include <string_view>
#include <vector>

class c_RuRgRegulacijaObject;

// What is used of a cross section in a HEC-RAS GIS export file (".sdf"); metres. Of the levels of several
// discharges it has the first.
struct c_RuRgHecRasCrossSect {
    double stac = 0;
    double waterElevation = 0;
};

struct HecRasResults {
    std::vector<c_RuRgHecRasCrossSect> sections;  // none when the file is damaged
    std::optional<int> damagedLine;               // from 1
};

// A file is damaged where a section lacks its station, its level or its end, or a number can't be read.
HecRasResults ReadHecRasCrossSections(std::string_view content);

// Gives each section of the river the level that was calculated at its station, and counts them. The other
// sections keep what they have.
int ApplyHecRasWaterElevations(c_RuRgRegulacijaObject& river, std::span<const c_RuRgHecRasCrossSect> results);
