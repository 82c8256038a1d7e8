/*
 * Keeps a regulation's data: the two banks, the points set aside from them, and the element types
 * and table rows it starts with. Points wait in m_missing as copies owned by the terrain database,
 * and move back to m_banks once the database no longer counts them as its own. Stations of bank
 * points depend on the axis, so they are recalculated when points are added or the axis changes.
 * Turning the axis round exchanges everything that has a side: banks, waiting points, sections and
 * slope types. Saving and loading must keep the same order, right before left.
 */
#include "river/RegulationObject.h"

#include "alignment/Alignment.h"
#include "design/objects/DesignObjectMakers.h"
#include "model/records/FileVersion.h"
#include "model/settings/DesignSettings.h"
#include "model/settings/ProfileTableRows.h"
#include "platform/os/System.h"
#include "river/ChannelTypes.h"
#include "road/RoadDefaults.h"
#include "terrain/application/TerrainApplication.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/TurnedElements.h"
#include "xsection/profile/Profile.h"
#include "xsection/profile/TableRows.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

// Of the banks. Earlier programs read the first one.
enum class BanksVersion : std::uint32_t { Plain = 1, WithMissing = 2 };

enum class RiverRowText { Bed = 12, WaterLevel = 24 };

// Expects an empty table. The heights of the grade line stand under a caption for the bed, and a
// band for the water level is added at the end.
void InitRgVpTabelaKljuci(c_RuMnVpTableVrsticaList& rows) {
    AddProfileBand(rows, ProfileBand::SectionName, ProfileRowText::SectionName, "VpvImeProfila", 2);
    AddProfileBand(rows, ProfileBand::SectionStation, ProfileRowText::Station, "VpvStacProfila", 2);
    AddProfileBand(rows, ProfileBand::SectionTerrainHeight, ProfileRowText::Terrain, "VpvZemin", 2);
    AddProfileBand(rows, ProfileBand::SectionGradeLineHeight, RiverRowText::Bed, "VpvNiveleta", 2);
    AddProfileBand(rows, ProfileBand::Grades, ProfileRowText::Grades, "VpvSkloni", 4);
    AddProfileBand(rows, ProfileBand::WaterLevel, RiverRowText::WaterLevel, "VpvGladina", 2);
}

// Makes the types of bed and slopes right away, since the rows refer to them by id and no section
// has been calculated yet that would have made them.
void InitRgPrecniSloji(c_RuMnDesignObject& river) {
    c_RuMnPrElemTipIdArray types;
    for (const std::string_view name : {ChannelType::Bed, ChannelType::Slope.left, ChannelType::Slope.right})
        types.push_back(GetOrAddChannelType(river, name));
    AddSectionTableRows(river, types, ChannelType::Ground);
}

// The bed runs from left to right.
void TurnSectionRound(c_RuMnPrProfil& profile, const c_RuMnPrElemTipMap& types) {
    // Turning leaves the bed's points running from right to left. They are reversed to restore the
    // order by which the first end is the left one, as the slopes expect.
    TurnRound(profile);
    const c_RuMnPrElemTip* const type = types.FindByName(ChannelType::Bed);
    if (c_RuMnPrElement* const bed = type ? profile.FindTmplElement(type->id) : nullptr) ReversePoints(*bed);
}

// All that names a slope, such as a mark for export, names it by its number, and so goes along.
void ExchangeSlopeTypes(c_RuMnPrElemTipMap& types) {
    c_RuMnPrElemTip* const left = types.FindByName(ChannelType::Slope.left);
    c_RuMnPrElemTip* const right = types.FindByName(ChannelType::Slope.right);
    if (!left || !right) return;
    // The left type gives up its name first, so that two types never bear the same one. In the end
    // the type that was left is called BREZINA_DESNO and the other BREZINA_LEVO, each with its old
    // id.
    types.Rename(*left, {});
    types.Rename(*right, ChannelType::Slope.left);
    types.Rename(*left, ChannelType::Slope.right);
    // Layer and colour are exchanged as well, so they stay with the name and each side looks as
    // before.
    std::swap(left->layer, right->layer);
    std::swap(left->colour, right->colour);
}

}  // namespace

c_RuRgRegulacijaObject::c_RuRgRegulacijaObject(c_RuMnFolderOfObjects* parent, std::string_view name)
    : c_RuRdRoadObject(parent, name), m_banks{c_RuMnTrTockeOnAlgn(&GetOs()), c_RuMnTrTockeOnAlgn(&GetOs())} {
    const Following theDefaults(*this);
    ChangeNastavitve()->AddRegulacijaDefaults();
    // The road's constructor has run by now, so both tables are emptied before the regulation's
    // own rows go in.
    ChangeVpTabela()->clear();
    InitRgVpTabelaKljuci(*ChangeVpTabela());
    ChangePrTabela()->clear();
    InitRgPrecniSloji(*this);
}

bool c_RuRgRegulacijaObject::Save(RecordWriter& out) const {
    if (!c_RuRdRoadObject::Save(out)) return false;
    // The higher version is written only when points are waiting, so that otherwise the earlier
    // programs can still read the banks.
    const bool lacksAny = !m_missing.left.GetIdArray().empty() || !m_missing.right.GetIdArray().empty();
    out.UInt32(static_cast<std::uint32_t>(lacksAny ? BanksVersion::WithMissing : BanksVersion::Plain));
    return m_banks.right.Save(out) && m_banks.left.Save(out) &&
           (!lacksAny || (m_missing.right.Write(out) && m_missing.left.Write(out)));
}

bool c_RuRgRegulacijaObject::Load(RecordReader& in) {
    if (!c_RuRdRoadObject::Load(in)) return false;
    // Files from before the banks hold nothing to read here, so the lists are only made anew for
    // the axis.
    if (!LoadingHas(FileVersion::RiverBanks)) {
        // The axis has taken the id that it has in the file.
        for (const Side side : BothSides) m_banks[side] = c_RuMnTrTockeOnAlgn(&GetOs());
        return true;
    }
    const auto version = BanksVersion(in.UInt32());
    // Marking the reader as failed is enough: the return below stops at its first check, before
    // any bank is read.
    if (version > BanksVersion::WithMissing) {
        WriteDebugText("c_RuRgRegulacijaObject: unknown version or kind\n");
        in.Fail();
    }
    return in.Ok() && m_banks.right.Load(in) && m_banks.left.Load(in) &&
           (version < BanksVersion::WithMissing || (m_missing.right.Read(in) && m_missing.left.Read(in)));
}

void c_RuRgRegulacijaObject::TurnRound() {
    // Both lists of a pair belong to the same axis, so exchanging them leaves neither tied to a
    // wrong one.
    std::swap(m_banks.left, m_banks.right);
    std::swap(m_missing.left, m_missing.right);
    // The qualifier is needed, as without it the name would mean this method and not the free
    // function.
    for (const auto& characteristic : GetPrProfilArray()) ::TurnRound(*characteristic);
    for (c_RuMnPrProfilDef& section : GetPrProfilDefSeznam().Items())
        TurnSectionRound(section.GetProfil(), GetPrElemTipMap());
    TurnSectionRound(GetPrProfil(), GetPrElemTipMap());
    ExchangeSlopeTypes(GetPrElemTipMap());
    c_RuRdRoadObject::TurnRound();
}

// Only the main axis matters to the banks. While its updates are suspended their stations stay as
// they were.
void c_RuRgRegulacijaObject::OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change,
                                                c_RuMnKrivina* curve, const c_Extents2d& extents) {
    // First, since the road ends by drawing them.
    if (&alignment == &GetOs() && !alignment.IsUpdateSuspended())
        for (const Side side : BothSides) m_banks[side].CalcStacs();
    c_RuRdRoadObject::OnAlignmentChanged(alignment, change, curve, extents);
}

int c_RuRgRegulacijaObject::AddBregTocke(Side side, const c_RuTrTockaIdArray& ids) {
    int added = 0;
    // Ids that the terrain doesn't know are passed over, and a negative result from the list means
    // that nothing was added. Of five ids, two of them unknown, at most 3 are counted.
    for (const c_RuTrTockaId& id : ids)
        if (AcGePoint3d point; GetZeminApp()->GetTockaPoint(id, point))
            added += m_banks[side].AddTocka(id, 0, true) >= 0;
    if (added == 0) return 0;
    // The points went in at station 0, so their real places along the axis are worked out here,
    // once for all of them.
    m_banks[side].CalcStacs();
    MarkChanged();
    return added;
}

int c_RuRgRegulacijaObject::RemoveBregTocke(Side side, const c_RuTrTockaIdArray& ids) {
    int removed = 0;
    for (const c_RuTrTockaId& id : ids) removed += m_banks[side].Remove(id);
    if (removed > 0) MarkChanged();
    return removed;
}

// Only records the points as missing; their ids aren't taken out of m_banks here. A point on both
// banks is counted once but noted for each side.
int c_RuRgRegulacijaObject::SetBregTockeAside(const c_RuTrTockaIdArray& ids) {
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    int lost = 0;
    for (const c_RuTrTockaId& id : ids) {
        const c_RuTrTocka* const tocka = terrain.FindTocka(id);
        if (!tocka || !(m_banks.left.Contains(id) || m_banks.right.Contains(id))) continue;
        ++lost;
        // The copy has to be made while the point is still in the terrain. Points that aren't the
        // user's are counted as lost too, but no copy of them is kept.
        const c_RuTrTockaId copy = tocka->IsUserPoint() ? terrain.AddOwnTocka(*tocka) : c_RuTrTockaId();
        for (const Side side : BothSides)
            if (m_banks[side].Contains(id)) m_missing[side].Insert(copy, -1, true);
    }
    if (lost > 0) MarkChanged();
    return lost;
}

void c_RuRgRegulacijaObject::TakeBackBregTocke() {
    for (const Side side : BothSides) {
        // A copy of the list, since the loop below removes from the list itself. Ids that the
        // database still owns are struck from the copy and so go on waiting; the others leave
        // m_missing and join the bank.
        c_RuTrTockaIdArray again = m_missing[side].GetIdArray();
        std::erase_if(again, [](const c_RuTrTockaId& id) { return GetZeminApp()->GetDatabase().IsOwn(id); });
        for (const c_RuTrTockaId& id : again) m_missing[side].Remove(id);
        AddBregTocke(side, again);
    }
}

void RegisterRiverKinds() {
    RegisterDesignObjectKind(DesignObjectKind::Regulation,
                             [](c_RuMnFolderOfObjects* parent) -> std::unique_ptr<c_RuMnDesignObject> {
                                 return std::make_unique<c_RuRgRegulacijaObject>(parent);
                             });
}
