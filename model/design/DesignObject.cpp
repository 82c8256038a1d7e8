/*
 * Builds a design object with all its parts and holds its plain setters. A setter changes its
 * member and then calls SetModified(true), which marks the object and passes the mark on to its
 * project, except while a workspace file is being loaded. Parts that depend on the axis or on the
 * object itself are given them at construction, so the order in which they are made matters.
 */
#include "model/design/DesignObject.h"

#include "alignment/Alignment.h"
#include "alignment/body/BodyHatch.h"
#include "alignment/body/BodyLines.h"
#include "alignment/ground/TerrainLine.h"
#include "model/design/BlockObject.h"
#include "model/design/DesignObjectPointer.h"
#include "model/design/ElementPoints.h"
#include "model/settings/DesignSettings.h"
#include "model/settings/ProfileTableRows.h"
#include "model/values/Units.h"
#include "model/workspace/Project.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/TableRows.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

// Members are made in the order of their declaration: m_vpZemin and m_prProfilDefs take the
// address of the axis, so m_os must exist before them. Several parts receive `this` while the
// object is still being built; a virtual call on it from their constructors wouldn't reach the
// derived class.
c_RuMnDesignObject::c_RuMnDesignObject(c_RuMnFolderOfObjects* parent, std::string_view name)
    : c_RuMnBaseObject(ObjectType::DesignObject),
      m_parent(parent),
      m_name(name),
      m_os(MakeAlignment(OsName)),
      m_niveleta(MakeAlignment(NiveletaName)),
      m_nastavitve(std::make_unique<c_RuMnDesignNastavitve>()),
      m_units(std::make_unique<c_RuMnUnits>()),
      m_vpZemin(std::make_unique<c_RuMnVpZemin>(m_os.get())),
      m_vpTabela(std::make_unique<c_RuMnVpTableVrsticaList>()),
      m_prTabela(std::make_unique<c_RuMnPrTableVrsticaList>()),
      m_blockObjects(std::make_unique<c_RuMnBlockObjectsList>()),
      m_prElemTipi(std::make_unique<c_RuMnPrElemTipMap>()),
      m_prProfil(std::make_unique<c_RuMnPrProfil>(this)),
      m_prProfili(std::make_unique<c_RuMnPrProfilArray>()),
      m_prProfilDefs(std::make_unique<c_RuMnPrProfilDefSeznam>(this, m_os.get())),
      m_osTrup(std::make_unique<c_RuMnOsTrupElements>(this)),
      m_osTrupSrafure(std::make_unique<c_RuMnOsTrupSrafuraArray>()),
      m_elementPoints(std::make_unique<c_RuMnDodatnaOsElementPointList>()) {
    // The array starts with null pointers, and GetFlagList() dereferences its entry without a
    // test, so each one must be filled here.
    for (auto& list : m_flagLists) list = std::make_unique<c_FlagList>();
    m_prElemTipi->InstallDefaultTypes(this);
}

c_RuMnDesignObject::~c_RuMnDesignObject() {
    // The derived part is already gone here, but the members still stand, as they are destroyed
    // only after this body.
    DesignObjectPointer::Release(*this);
}

void c_RuMnDesignObject::SetName(std::string_view name) {
    m_name = name;
    SetModified(true);
}

c_RuMnDesignProject* c_RuMnDesignObject::GetProject() const {
    // An object without a folder has no project, and SetModified() then marks the object alone.
    return m_parent ? m_parent->GetProject() : nullptr;
}

void c_RuMnDesignObject::SetModified(bool modified) {
    // Filling an object from a workspace file changes nothing that the user would have to save.
    if (CurrentObjectMap() && CurrentObjectMap()->IsLoading()) return;
    c_RuMnBaseObject::SetModified(modified);
    // Only a set mark passes upwards. Clearing it here mustn't clear the project's, which may hold
    // other unsaved changes.
    if (c_RuMnDesignProject* project = GetProject(); project && modified) project->SetModified(true);
}

void c_RuMnDesignObject::CopyNastavitve(const c_RuMnDesignObject& other) {
    m_nastavitve->CopyFrom(*other.m_nastavitve);
    SetModified(true);
}

// Copies the values into the existing units, so references that GetUnits() gave out earlier stay
// valid and see the new ones.
void c_RuMnDesignObject::SetUnits(const c_RuMnUnits& units) {
    *m_units = units;
    SetModified(true);
}

void c_RuMnDesignObject::SetStacOffset(double offset) {
    m_units->stationOffset = offset;
    SetModified(true);
}

double c_RuMnDesignObject::AddStacOffset(double stac) const {
    // With an offset of 1000, station 250 of the axis is shown as 1250, and
    // SubtractStacOffset(1250) gives 250 again. Both go through the virtual GetUnits() and not
    // m_units, so a kind that answers with another object's units uses that offset.
    return stac + GetUnits().stationOffset;
}

double c_RuMnDesignObject::SubtractStacOffset(double shownStac) const {
    return shownStac - GetUnits().stationOffset;
}

void c_RuMnDesignObject::SetBlockObjects(const c_RuMnBlockObjectsList& blocks) {
    *m_blockObjects = blocks;
    SetModified(true);
}

c_RuTrPovrsinaId c_RuMnDesignObject::GetDefaultPovrsinaId() const {
    // Asked of the terrain database at each call and not stored, so the answer follows when
    // another surface becomes the first.
    const auto& surfaces = GetZeminApp()->GetDatabase().GetPovrsine();
    return surfaces.empty() ? c_RuTrPovrsinaId() : surfaces.front()->GetId();
}

const c_RuTrPovrsina* c_RuMnDesignObject::FindDefaultPovrsina() const {
    return GetZeminApp()->GetDatabase().FindPovrsina(GetDefaultPovrsinaId());
}

void c_RuMnDesignObject::SetVpTabela(const c_RuMnVpTableVrsticaList& rows) {
    *m_vpTabela = rows;
    SetModified(true);
}

void c_RuMnDesignObject::SetPrTabela(const c_RuMnPrTableVrsticaList& rows) {
    *m_prTabela = rows;
    SetModified(true);
}

void c_RuMnDesignObject::SetRisiPovrsine(bool draw) {
    m_risiPovrsine = draw;
    SetModified(true);
}

std::unique_ptr<c_RuMnPrProfilDef> c_RuMnDesignObject::CreatePrProfilDef(
    std::uint32_t flags, std::string_view name, const c_RuMnAlgnPosDefinition* position) {
    return std::make_unique<c_RuMnPrProfilDef>(m_prProfilDefs.get(), flags, name, position);
}

c_RuMnPrProfil* c_RuMnDesignObject::AddPrProfil(std::unique_ptr<c_RuMnPrProfil> profil) {
    SetModified(true);
    // The array takes the profile over; the pointer returned is good only as long as the profile
    // stays in it.
    return m_prProfili->emplace_back(std::move(profil)).get();
}
