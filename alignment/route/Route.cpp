/*
 * Builds a route from its parts and takes the edits to its name, settings, units, labels and
 * profile table. Each setter ends in MarkChanged, most of them only if the new value differs, and
 * that calls both MarkOutOfDate, which derived classes override, and MarkToSave. Stations typed by
 * the user are turned back into those of the axis here too.
 */
#include "alignment/route/Route.h"

#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "alignment/route/BlockObject.h"
#include "alignment/route/StationFormat.h"
#include "model/records/ReplaceByOther.h"
#include "model/settings/DesignSettings.h"
#include "model/settings/ProfileTableRows.h"
#include "model/values/Units.h"
#include "terrain/application/TerrainApplication.h"

// The terrain line gets a bare pointer to the axis, so m_os must be made before m_vpZemin and
// outlive it. The order of the members in the class sees to both.
Route::Route(std::string_view name)
    : c_RuMnBaseObject(ObjectType::DesignObject),
      m_name(name),
      m_os(MakeAlignment(OsName)),
      m_niveleta(MakeAlignment(NiveletaName)),
      m_nastavitve(std::make_unique<c_RuMnDesignNastavitve>()),
      m_units(std::make_unique<c_RuMnUnits>()),
      m_vpZemin(std::make_unique<c_RuMnVpZemin>(m_os.get())),
      m_vpTabela(std::make_unique<c_RuMnVpTableVrsticaList>()),
      m_blockObjects(std::make_unique<c_RuMnBlockObjectsList>()) {}

Route::~Route() = default;

void Route::MarkChanged() {
    m_vpZemin->LetPlacesChange();
    MarkOutOfDate();
    MarkToSave();
}

void Route::MarkToSave() {
    // Reading a record or a standing Following leaves the route unmodified, though MarkChanged
    // still puts calculated results out of date. The count lets several Following objects overlap.
    const bool isRead = RouteBeingLoaded::Get() == this;
    if (m_following == 0 && !isRead) SetModified(true);
}

void Route::SetName(std::string_view name) {
    m_name = name;
    MarkChanged();
}

void Route::SetNastavitve(const c_RuMnDesignNastavitve& settings) {
    if (settings == *m_nastavitve) return;
    *m_nastavitve = settings;
    MarkChanged();
}

void Route::SetUnits(const c_RuMnUnits& units) {
    if (ReplaceByOther(*m_units, units)) MarkChanged();
}

void Route::SetStacOffset(double offset) {
    m_units->stationOffset = offset;
    MarkChanged();
}

double Route::AddStacOffset(double stac) const {
    return stac + GetUnits().stationOffset;
}

double Route::SubtractStacOffset(double shownStac) const {
    const double stac = shownStac - GetUnits().stationOffset;
    // Rounding can push a typed end off the axis. With offset 1000, an end at 123.456 shown with
    // two decimals reads 1123.46, which gives 123.46; since the end is shown the same way, 123.456
    // is returned. Other stations pass unchanged, even those beyond the axis.
    for (const double end : {0.0, GetOsEndStac()})
        if (IsShownAs(GetUnits(), end, stac)) return end;
    return stac;
}

std::optional<double> Route::ReadStac(std::string_view typed) const {
    const std::optional<double> shownStac = ReadShownStation(GetUnits(), typed);
    return shownStac ? std::optional(SubtractStacOffset(*shownStac)) : std::nullopt;
}

void Route::SetBlockObjects(const c_RuMnBlockObjectsList& blocks) {
    if (ReplaceByOther(*m_blockObjects, blocks)) MarkChanged();
}

c_RuTrPovrsinaId Route::GetDefaultPovrsinaId() const {
    const auto& surfaces = GetZeminApp()->GetDatabase().GetPovrsine();
    return surfaces.empty() ? c_RuTrPovrsinaId() : surfaces.front()->GetId();
}

const c_RuTrPovrsina* Route::FindDefaultPovrsina() const {
    return GetZeminApp()->GetDatabase().FindPovrsina(GetDefaultPovrsinaId());
}

void Route::SetVpTabela(const c_RuMnVpTableVrsticaList& rows) {
    if (ReplaceByOther(*m_vpTabela, rows)) MarkChanged();
}
