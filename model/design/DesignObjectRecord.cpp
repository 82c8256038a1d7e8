/*
 * Writes a design object as one record and reads it back, also from files of older versions. Save
 * puts out the parts in a fixed order, and Load takes them in the same order, while its helpers
 * skip or convert what an older file holds differently. ReadDesignObject makes the object, loads
 * it and gives null when a part fails. FinishLoading is a separate step for after the reading,
 * when ids can be issued again.
 */
#include "alignment/Alignment.h"
#include "alignment/body/BodyHatch.h"
#include "alignment/ground/TerrainLine.h"
#include "model/design/BlockObject.h"
#include "model/design/DesignObject.h"
#include "model/design/ElementPoints.h"
#include "model/records/RecordText.h"
#include "model/settings/DesignSettings.h"
#include "model/settings/ProfileTableRows.h"
#include "model/values/Units.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/TableRows.h"
#include "xsection/stations/StationList.h"

#include <utility>

namespace {

using enum MarkedPoints;

// Save and LoadFlagLists both walk this order, so another order here would put the lists of
// existing files in the wrong places.
constexpr MarkedPoints StoredOrder[] = {InPlan, InProfile, ForStakeOut, ForRiverExport};

c_RuMnDesignObject* beingLoaded = nullptr;

// Sets beingLoaded for one scope and then puts back the earlier value, so that loads can nest:
// Load within ReadDesignObject sets the same object again and leaves it set on return.
class BeingLoaded {
public:
    explicit BeingLoaded(c_RuMnDesignObject* object) : m_before(std::exchange(beingLoaded, object)) {}
    ~BeingLoaded() { beingLoaded = m_before; }
    BeingLoaded(const BeingLoaded&) = delete;
    BeingLoaded& operator=(const BeingLoaded&) = delete;

private:
    c_RuMnDesignObject* m_before;
};

int LoadingVersion() {
    return static_cast<int>(GetLoadingFileVersion());
}

bool SaveAll(RecordWriter& out, const c_RuMnDesignObject::Alignments& alignments) {
    out.UInt32(alignments.size());
    return std::ranges::all_of(alignments, [&](const auto& alignment) { return alignment->Save(out); });
}

// Which list a record of an old block fills; none for those that nothing uses any more. Each version put its
// new list in front.
std::optional<MarkedPoints> ListOfOldRecord(std::uint32_t index, std::uint32_t count, bool secondForm) {
    // Places count from the end of the table. With two records, index 0 gives 4 - 2 + 0 = 2,
    // InProfile, and index 1 gives 3, InPlan; with four, index 0 is ForStakeOut.
    constexpr std::optional<MarkedPoints> First[] = {ForStakeOut, std::nullopt, InProfile, InPlan};
    constexpr std::optional<MarkedPoints> Second[] = {std::nullopt, ForRiverExport, std::nullopt,
                                                      std::nullopt};
    constexpr std::uint32_t Most = std::size(First);
    // With more than four records the subtraction would wrap around, so each of them takes place 3
    // and the index stays within the tables.
    const std::uint32_t place = count <= Most ? Most - count + index : Most - 1;
    return secondForm ? Second[place] : First[place];
}

}  // namespace

c_RuMnDesignObject* GetDesignObjectBeingLoaded() {
    return beingLoaded;
}

std::unique_ptr<c_RuMnDesignObject> ReadDesignObject(DesignObjectKind kind, c_RuMnFolderOfObjects* parent,
                                                     RecordReader& in) {
    std::unique_ptr<c_RuMnDesignObject> object = in.Ok() ? MakeDesignObject(kind, parent) : nullptr;
    // An override of Load can read more after the base part has returned and ended its own guard;
    // this one still stands then. Declared after object, it also ends first, so beingLoaded is put
    // back before a failed object is destroyed.
    const BeingLoaded alsoForTheKindsOwnPart(object.get());
    if (object && object->Load(in) && in.Ok()) return object;
    in.Fail();
    return nullptr;
}

bool c_RuMnDesignObject::Save(RecordWriter& out) const {
    if (!c_RuMnBaseObject::Save(out)) return false;
    WriteRecordText(out, m_name);
    const auto saveMarked = [&](MarkedPoints which) { return GetFlagList(which).Save(out); };
    // The chain stops at the first part that fails. Its order is the file format: a part that
    // moves here must move in Load too.
    const bool isWritten = m_os->Save(out) && m_niveleta->Save(out) && SaveAll(out, m_dodatneOsi) &&
                           SaveAll(out, m_dodatneNivelete) && m_nastavitve->Save(out) &&
                           m_vpZemin->Save(out) && m_blockObjects->Save(out) && m_units->Save(out) &&
                           m_prProfilDefs->Save(out) && m_prProfil->Save(out) && m_prElemTipi->Save(out) &&
                           m_prProfili->Save(out) && m_prTabela->Save(out) && m_vpTabela->Save(out) &&
                           m_osTrupSrafure->Save(out) && std::ranges::all_of(StoredOrder, saveMarked) &&
                           m_elementPoints->Save(out);
    out.Bool(m_risiPovrsine);
    return isWritten;
}

bool c_RuMnDesignObject::Load(RecordReader& in) {
    const BeingLoaded loading(this);
    if (!c_RuMnBaseObject::Load(in)) return false;
    // Must follow the base Load, which can replace the id by the stored one: references keep an
    // id, not a pointer, and would otherwise hold the earlier one.
    PassIdToMembers();
    m_name = ReadRecordText(in);
    if (!LoadAlignments(in) || !m_nastavitve->Load(in) || !LoadVpZemin(in) || !m_blockObjects->Load(in) ||
        !m_units->Load(in) || !LoadPrProfilDefs(in) || !LoadProfiles(in) || !LoadTables(in))
        return false;
    if (LoadingHas(FileVersion::BodyHatches) && !m_osTrupSrafure->Load(in)) return false;
    if (!LoadFlagLists(in) || !LoadElementPoints(in)) return false;
    if (LoadingHas(FileVersion::AreaDrawingOption)) m_risiPovrsine = in.Bool();
    return in.Ok();
}

// An object that is read from a workspace file had no id yet when its members were made, and an old record
// leaves some of them as they are.
void c_RuMnDesignObject::PassIdToMembers() {
    m_prProfil->SetDesignObject(this);
    m_prElemTipi->SetOwner(this);
    for (c_RuMnPrTableVrstica& row : *m_prTabela)
        for (c_RuMnPrElemTipId& type : row.types) type.designObject.SetObject(this);
}

bool c_RuMnDesignObject::LoadAlignments(RecordReader& in) {
    if (!m_os->Load(in) || !m_niveleta->Load(in)) return false;
    m_os->SetName(std::string(OsName));
    m_niveleta->SetName(std::string(NiveletaName));
    if (!LoadingHas(FileVersion::AdditionalAlignments)) return true;
    return LoadAdditional(in, m_dodatneOsi) && LoadAdditional(in, m_dodatneNivelete);
}

bool c_RuMnDesignObject::LoadAdditional(RecordReader& in, Alignments& alignments) {
    for (std::uint32_t count = in.UInt32(); count > 0; --count)
        if (!alignments.emplace_back(MakeAlignment({}))->Load(in)) return false;
    return in.Ok();
}

bool c_RuMnDesignObject::LoadVpZemin(RecordReader& in) {
    return LoadingHas(FileVersion::TerrainLineOnSurface) ? m_vpZemin->Load(in)
                                                         : m_vpZemin->LoadOld(in, LoadingVersion());
}

bool c_RuMnDesignObject::LoadPrProfilDefs(RecordReader& in) {
    if (!LoadingHas(FileVersion::StationListInDesignObject)) return true;
    m_prElemTipi->SetLastNumber(c_RuMnPrElemTipMap::FirstNumberWhileReading);
    const bool isRead = LoadingHas(FileVersion::OwnProfile)
                            ? m_prProfilDefs->Load(in)
                            : m_prProfilDefs->LoadRecord(in, LoadingVersion());
    // Set also when the reading failed, which is why the result waits in isRead. The map's own
    // record comes later, in LoadProfiles.
    m_prElemTipi->SetLastNumber(c_RuMnPrElemTipMap::LastNumberOfOldMaps);
    return isRead;
}

bool c_RuMnDesignObject::LoadProfiles(RecordReader& in) {
    if (!LoadingHas(FileVersion::OwnProfile)) return true;
    if (!m_prProfil->Load(in) || !m_prElemTipi->Load(in)) return false;
    const bool hasAreaTypes = LoadingHas(FileVersion::AreaTypes) && !LoadingHas(FileVersion::NoAreaTypes);
    // Only versions from AreaTypes up to NoAreaTypes have this record. A temporary reads it and is
    // dropped, just to bring the reader to what follows.
    if (hasAreaTypes && !c_RuMnPrPovrsinaTipMap_Obsolate().Load(in)) return false;
    return !LoadingHas(FileVersion::CharacteristicProfiles) || m_prProfili->Load(in);
}

bool c_RuMnDesignObject::LoadTables(RecordReader& in) {
    if (!LoadingHas(FileVersion::TableRows)) return true;
    m_vpTabela->clear();
    return m_prTabela->Load(in) && m_vpTabela->Load(in);
}

bool c_RuMnDesignObject::LoadFlagLists(RecordReader& in) {
    // Forms are tested from the newest down. A file older than all of them has nothing to read
    // here and succeeds.
    if (LoadingHas(FileVersion::MarkedPoints))
        return std::ranges::all_of(StoredOrder,
                                   [&](MarkedPoints which) { return GetFlagList(which).Load(in); });
    if (LoadingHas(FileVersion::SecondOldMarkedPoints))
        return LoadOldFlagLists(in, true) && LoadOldFlagLists(in, true);
    return !LoadingHas(FileVersion::OldMarkedPoints) || LoadOldFlagLists(in, false);
}

bool c_RuMnDesignObject::LoadOldFlagLists(RecordReader& in, bool secondForm) {
    const std::uint32_t count = in.UInt32();
    for (std::uint32_t i = 0; i < count; ++i) {
        c_FlagList list;
        if (!list.Load(in)) return false;
        // The record was read even when no list wants it, so that the reader stands at the next
        // one.
        if (const auto which = ListOfOldRecord(i, count, secondForm)) GetFlagList(*which) = std::move(list);
    }
    return in.Ok();
}

bool c_RuMnDesignObject::LoadElementPoints(RecordReader& in) {
    if (!LoadingHas(FileVersion::ElementPoints)) return true;
    std::vector<std::string> axisNames;
    // Needs the additional axes, so LoadAlignments must have run; the names stand in the order of
    // m_dodatneOsi.
    for (const auto& axis : m_dodatneOsi) axisNames.push_back(axis->GetName());
    return m_elementPoints->Load(in, axisNames);
}

void c_RuMnDesignObject::FinishLoading() {
    // Old files have no record of these, and so no id for them.
    m_prProfil->RegisterInWorkspace();
    // RegisterInWorkspace gives no new id while the map is loading, so this must run after that
    // has ended. Templates that are entered already stay as they are.
    for (int i = 0; i < m_prProfil->GetTmplCount(); ++i) m_prProfil->GetTmpl(i)->RegisterInWorkspace();

    m_vpZemin->FinishLoading();
    m_prProfilDefs->FinishLoading();
}
