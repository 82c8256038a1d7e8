/*
 * Settles what the body's lines are built from: which points are chosen, and which sections can
 * carry them. The choice starts from the owner's marks and can only grow from there; a section
 * counts when its station, direction and grade height are all known.
 */
#include "xsection/body/BodyPoints.h"

#include "model/settings/DesignSettings.h"
#include "xsection/body/BodyHatch.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/stations/ProfileDefinition.h"

namespace {

constexpr std::string_view HatchedTypes[] = {"JAREK_LEVO",
                                             "JAREK_DESNO",
                                             "BREZINA_NASIP_POSTELJICA_LEVO",
                                             "BREZINA_NASIP_POSTELJICA_DESNO",
                                             "BREZINA_VKOP_LEVO",
                                             "BREZINA_VKOP_DESNO",
                                             "BREZINA_NASIP_LEVO",
                                             "BREZINA_NASIP_DESNO"};

}  // namespace

c_FlagList ChooseBodyPoints(const SectionedRoute& owner, MarkedPoints marked) {
    c_FlagList points = owner.GetFlagList(marked);
    if (!owner.GetNastavitve().IsOn(Setting::DrawSlopeHatching)) return points;
    // A name that the map lacks adds no flags.
    for (const std::string_view name : HatchedTypes)
        if (const c_RuMnPrElemTip* type = owner.GetPrElemTipMap().FindByName(name))
            for (const int pointId : {1, 2}) points.SetFlag(type->id.number, pointId, true);
    // The ends count separately: a hatch with one empty end still adds the other.
    for (const auto& hatch : owner.GetOsTrupSrafure())
        for (const c_RuMnPrPointReference& end : {hatch->first, hatch->second})
            if (!end.IsEmpty()) points.SetFlag(end.elementType.number, end.pointId, true);
    return points;
}

std::optional<BodySection> BodySection::Of(const c_RuMnPrProfilDef& definition) {
    // Keeps the address of the definition's profile, so the section must not outlive the
    // definition.
    BodySection section{&definition.GetProfil()};
    // The getters fill the section in turn and stop at the first that fails; what was filled by
    // then is dropped.
    const bool isPlaced = definition.GetStac(section.stac) &&
                          definition.GetPositionValue(section.direction) &&
                          definition.GetNiveletaHeight(section.height);
    return isPlaced ? std::optional(section) : std::nullopt;
}
