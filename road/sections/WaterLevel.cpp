/*
 * Takes the height of the first point of the water line, or nothing if the section lacks the line
 * or its point.
 */
#include "road/sections/WaterLevel.h"

#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"

std::optional<double> GetWaterLevel(const c_RuMnPrProfilDef& section) {
    const c_RuMnPrElement* const level = section.GetProfil().FindElementByName(WaterLevelType);
    const c_RuMnPrElemPoint* const point = level ? level->GetFirstPoint() : nullptr;
    return point ? std::optional(point->GetPositionRef().y) : std::nullopt;
}
