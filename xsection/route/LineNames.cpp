/*
 * Tells whether a name is already taken among a route's additional lines or among the elements of
 * its sections and characteristic profiles.
 */
#include "xsection/route/LineNames.h"

#include "alignment/Alignment.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

bool HasAdditionalLine(const SectionedRoute& route, std::string_view name) {
    // A line that was found counts only if its name is equal letter by letter.
    const auto isCalled = [&](const c_RuMnAlignment* line) { return line && line->GetName() == name; };
    return isCalled(route.FindDodatnaOs(name)) || isCalled(route.FindDodatnaNiveleta(name));
}

bool HasElement(const SectionedRoute& route, std::string_view name) {
    const c_RuMnPrElemTip* const type = route.GetPrElemTipMap().FindByName(name);
    // Elements refer to their type by id, so without a type of that name there can't be one.
    if (!type) return false;
    const auto isIn = [&](const c_RuMnPrProfil& profile) {
        const c_RuMnPrElement* const element = profile.FindElement(type->id);
        // A drawn element counts whatever its kind; a calculated one doesn't if it is a
        // construction line.
        return profile.FindTmplElement(type->id) ||
               (element && element->GetKind() != ElementKind::ConstructionLine);
    };
    return std::ranges::any_of(route.GetPrProfilDefSeznam().Items(),
                               [&](const auto& section) { return isIn(section.GetProfil()); }) ||
           std::ranges::any_of(route.GetPrProfilArray(), [&](const auto& profile) { return isIn(*profile); });
}
