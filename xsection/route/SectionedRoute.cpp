/*
 * Builds the members that a route has for its cross sections, and holds those changes to them that
 * take more than plain access. The constructor makes every member at once, so the getters can
 * return references without a check. Changes made by the user's side mark the route as changed;
 * adding a hatch during a calculation doesn't.
 */
#include "xsection/route/SectionedRoute.h"

#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "model/records/ReplaceByOther.h"
#include "model/values/FlagList.h"
#include "xsection/body/BodyHatch.h"
#include "xsection/body/BodyLines.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/TableRows.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

SectionedRoute::SectionedRoute(std::string_view name)
    : Route(name),
      m_prTabela(std::make_unique<c_RuMnPrTableVrsticaList>()),
      m_prElemTipi(std::make_unique<c_RuMnPrElemTipMap>()),
      m_prProfil(std::make_unique<c_RuMnPrProfil>(this)),
      m_prProfili(std::make_unique<c_RuMnPrProfilArray>()),
      m_prProfilDefs(std::make_unique<c_RuMnPrProfilDefSeznam>(this, &Route::GetOs())),
      m_osTrup(std::make_unique<c_RuMnOsTrupElements>(this)),
      m_osTrupSrafure(std::make_unique<c_RuMnOsTrupSrafuraArray>()),
      m_elementPoints(std::make_unique<c_RuMnDodatnaOsElementPointList>()) {
    // The array starts with null pointers, and the getters for these lists don't check them.
    for (auto& list : m_flagLists) list = std::make_unique<c_FlagList>();
    m_prElemTipi->InstallDefaultTypes(this);
    // The ground line keeps this function, which reads the list of sections when it is called and
    // not now. It holds the address of the route.
    GetVpZemin().SetPlaces([this] { return m_prProfilDefs->ListGroundOnAxis(); });
}

// Stands here because the header only declares the members' types, and a unique_ptr needs the
// whole type to delete it.
SectionedRoute::~SectionedRoute() = default;

void SectionedRoute::SetPrTabela(const c_RuMnPrTableVrsticaList& rows) {
    if (ReplaceByOther(*m_prTabela, rows)) MarkChanged();
}

void SectionedRoute::SetRisiPovrsine(bool draw) {
    m_risiPovrsine = draw;
    MarkChanged();
}

std::unique_ptr<c_RuMnPrProfilDef> SectionedRoute::CreatePrProfilDef(
    std::uint32_t flags, std::string_view name, const c_RuMnAlgnPosDefinition* position) {
    return std::make_unique<c_RuMnPrProfilDef>(m_prProfilDefs.get(), flags, name, position);
}

void SectionedRoute::AddOsTrupSrafura(const c_RuMnPrPointReference& first,
                                      const c_RuMnPrPointReference& second) {
    if (!m_osTrupSrafure->FindSrafura(first.elementType, first.pointId, second.elementType, second.pointId))
        m_osTrupSrafure->push_back(std::make_unique<c_RuMnOsTrupSrafura>(first, second));
}

// One whose name another has already gets a number behind it.
c_RuMnPrProfil* SectionedRoute::AddPrProfil(std::unique_ptr<c_RuMnPrProfil> profil) {
    MarkChanged();
    const std::string name = profil->GetName();
    const auto hasItsName = [&](const auto& other) { return other->GetName() == profil->GetName(); };
    // The number goes behind the original name: if "A" and "A (2)" exist, a further "A" tries "A
    // (2)" and becomes "A (3)". The profile isn't in the list yet, so it can't meet itself. Empty
    // names may repeat.
    for (int number = 2; !name.empty() && std::ranges::any_of(*m_prProfili, hasItsName); ++number)
        profil->SetName(name + " (" + std::to_string(number) + ')');
    c_RuMnPrProfil* const added = m_prProfili->emplace_back(std::move(profil)).get();
    // Comes after the insertion, so that the new profile's areas are included.
    TellAreasApart(*this);
    return added;
}
