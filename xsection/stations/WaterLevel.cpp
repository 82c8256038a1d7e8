/*
 * Reads the height of the water in a section through a chain of lookups, from the type's name by
 * way of the map of types to the line's first point, where a missing link gives an empty result.
 */
#include "xsection/stations/WaterLevel.h"

#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"

std::optional<double> GetWaterLevel(const c_RuMnPrProfilDef& section) {
    // As it was set, for the section may not have been calculated since.
    const c_RuMnPrProfil& profile = section.GetProfil();
    const c_RuMnPrElemTipMap* const types = profile.GetElemTipMap();
    const c_RuMnPrElemTip* const type = types ? types->FindByName(WaterLevelType) : nullptr;
    const c_RuMnPrElement* const level = type ? profile.FindTmplElement(type->id) : nullptr;
    const c_RuMnPrElemPoint* const point = level ? level->GetFirstPoint() : nullptr;
    return point ? std::optional(point->GetPositionRef().y) : std::nullopt;
}
