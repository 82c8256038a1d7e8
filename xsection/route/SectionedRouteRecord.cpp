/*
 * Writes and reads the record of a route with its cross sections. Loading follows the order in
 * which saving writes, in steps that each ask the file's version whether their part was stored at
 * that time; if not, the members stay as the constructor made them. A part added to one side
 * therefore needs its place on the other, and a version of its own. What depends on the whole file
 * waits for FinishLoading.
 */
#include "alignment/Alignment.h"
#include "alignment/ground/TerrainLine.h"
#include "model/records/FileVersion.h"
#include "model/settings/ProfileTableRows.h"
#include "model/values/FlagList.h"
#include "xsection/body/BodyHatch.h"
#include "xsection/elements/AreaTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/TableRows.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/StationList.h"

namespace {

using enum MarkedPoints;

// Saving and loading both go by this order. It isn't that of the enumeration, where the river
// export comes before the stake-out, so a loop over the numbers would swap these two lists.
constexpr MarkedPoints StoredOrder[] = {InPlan, InProfile, ForStakeOut, ForRiverExport};

// Which list a record of an old block fills; none for those that nothing uses any more. Each version put its
// new list in front.
std::optional<MarkedPoints> ListOfOldRecord(std::uint32_t index, std::uint32_t count, bool secondForm) {
    constexpr std::optional<MarkedPoints> First[] = {ForStakeOut, std::nullopt, InProfile, InPlan};
    constexpr std::optional<MarkedPoints> Second[] = {std::nullopt, ForRiverExport, std::nullopt,
                                                      std::nullopt};
    constexpr std::uint32_t Most = std::size(First);
    // Shorter blocks lack the front places, so the index is counted from the back. With two
    // records in the first form, index 0 gets place 2, InProfile, and index 1 gets place 3,
    // InPlan. A count above four leads to the last place, which keeps the access within the
    // tables.
    const std::uint32_t place = count <= Most ? Most - count + index : Most - 1;
    return secondForm ? Second[place] : First[place];
}

}  // namespace

bool SectionedRoute::Save(RecordWriter& out) const {
    if (!Route::Save(out)) return false;
    const auto saveMarked = [&](MarkedPoints which) { return GetFlagList(which).Save(out); };
    // The first part that fails ends the chain. A writer that only compares doesn't get the own
    // profile, the element types, the characteristic profiles and the hatches, so what it receives
    // has gaps where Load expects them.
    const bool isWritten =
        m_prProfilDefs->Save(out) &&
        (out.IsComparing() || (m_prProfil->Save(out) && m_prElemTipi->Save(out) && m_prProfili->Save(out))) &&
        m_prTabela->Save(out) && GetVpTabela().Save(out) &&
        (out.IsComparing() || m_osTrupSrafure->Save(out)) && std::ranges::all_of(StoredOrder, saveMarked) &&
        m_elementPoints->Save(out);
    out.Bool(m_risiPovrsine);
    return isWritten;
}

bool SectionedRoute::Load(RecordReader& in) {
    if (!Route::Load(in)) return false;
    PassIdToMembers();
    // Nothing in the record marks where a part begins, so each step must read exactly what was
    // written, also what is no longer used.
    if (!LoadPrProfilDefs(in) || !LoadProfiles(in) || !LoadTables(in)) return false;
    if (LoadingHas(FileVersion::BodyHatches) && !m_osTrupSrafure->Load(in)) return false;
    if (!LoadFlagLists(in) || !LoadElementPoints(in)) return false;
    if (LoadingHas(FileVersion::AreaDrawingOption)) m_risiPovrsine = in.Bool();
    return in.Ok();
}

// An object that is read from a workspace file had no id yet when its members were made, and an old record
// leaves some of them as they are.
void SectionedRoute::PassIdToMembers() {
    m_prProfil->SetDesignObject(this);
    m_prElemTipi->SetOwner(this);
    for (c_RuMnPrTableVrstica& row : *m_prTabela)
        for (c_RuMnPrElemTipId& type : row.types) type.designObject.SetObject(this);
}

bool SectionedRoute::LoadPrProfilDefs(RecordReader& in) {
    if (!LoadingHas(FileVersion::StationListInDesignObject)) return true;
    // The sections come before the type map in the record, so types may be needed before
    // LoadProfiles has read the map. The last number is moved for just this time, and is set for
    // old maps afterwards even if reading has failed.
    m_prElemTipi->SetLastNumber(c_RuMnPrElemTipMap::FirstNumberWhileReading);
    const bool isRead = LoadingHas(FileVersion::OwnProfile)
                            ? m_prProfilDefs->Load(in)
                            : m_prProfilDefs->LoadRecord(in, static_cast<int>(GetLoadingFileVersion()));
    m_prElemTipi->SetLastNumber(c_RuMnPrElemTipMap::LastNumberOfOldMaps);
    return isRead;
}

bool SectionedRoute::LoadProfiles(RecordReader& in) {
    if (!LoadingHas(FileVersion::OwnProfile)) return true;
    if (!m_prProfil->Load(in) || !m_prElemTipi->Load(in)) return false;
    // Area types were stored only between these two versions. They are read into a temporary
    // object and dropped, to reach what lies behind them.
    const bool hasAreaTypes = LoadingHas(FileVersion::AreaTypes) && !LoadingHas(FileVersion::NoAreaTypes);
    if (hasAreaTypes && !c_RuMnPrPovrsinaTipMap_Obsolate().Load(in)) return false;
    return !LoadingHas(FileVersion::CharacteristicProfiles) || m_prProfili->Load(in);
}

bool SectionedRoute::LoadTables(RecordReader& in) {
    if (!LoadingHas(FileVersion::TableRows)) return true;
    const auto profileRows = ChangeVpTabela();
    // Rows that are there already go only if the file brings its own; with an older file they
    // stay.
    profileRows->clear();
    return m_prTabela->Load(in) && profileRows->Load(in);
}

bool SectionedRoute::LoadFlagLists(RecordReader& in) {
    // From the newest form to the oldest: four lists in StoredOrder, then two blocks of the second
    // old form, then one block of the first. Files older than that have none.
    if (LoadingHas(FileVersion::MarkedPoints))
        return std::ranges::all_of(
            StoredOrder, [&](MarkedPoints which) { return m_flagLists[std::size_t(which)]->Load(in); });
    if (LoadingHas(FileVersion::SecondOldMarkedPoints))
        return LoadOldFlagLists(in, true) && LoadOldFlagLists(in, true);
    return !LoadingHas(FileVersion::OldMarkedPoints) || LoadOldFlagLists(in, false);
}

bool SectionedRoute::LoadOldFlagLists(RecordReader& in, bool secondForm) {
    const std::uint32_t count = in.UInt32();
    for (std::uint32_t i = 0; i < count; ++i) {
        c_FlagList list;
        // Read even if nothing uses it any more, since the next record begins behind it.
        if (!list.Load(in)) return false;
        if (const auto which = ListOfOldRecord(i, count, secondForm))
            *m_flagLists[std::size_t(*which)] = std::move(list);
    }
    return in.Ok();
}

bool SectionedRoute::LoadElementPoints(RecordReader& in) {
    if (!LoadingHas(FileVersion::ElementPoints)) return true;
    std::vector<std::string> axisNames;
    // The oldest entries hold an index into these names, so the order must be that of the route's
    // axes, and the axes must have been read before.
    for (const auto& axis : GetDodatneOsi()) axisNames.push_back(axis->GetName());
    return m_elementPoints->Load(in, axisNames);
}

void SectionedRoute::FinishLoading() {
    // Old files have no record of these, and so no id for them.
    m_prProfil->RegisterInWorkspace();
    for (int i = 0; i < m_prProfil->GetTmplCount(); ++i) m_prProfil->GetTmpl(i)->RegisterInWorkspace();

    // The order counts. The ground takes its places from the list of sections, so the loaded
    // places can be noted only when that list is finished too. Areas are told apart last, when all
    // profiles are complete.
    GetVpZemin().FinishLoading();
    m_prProfilDefs->FinishLoading();
    GetVpZemin().NoteLoadedPlaces();
    TellAreasApart(*this);
}
