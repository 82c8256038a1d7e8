#pragma once

#include "alignment/ground/PointsOnAlignment.h"
#include "road/RoadObject.h"

// A regulated river channel. Its grade line is the bed's, and made of cascades; its banks are lines of
// terrain points. Left and right are seen towards rising stations.
//
// Its sections aren't built from the parameters. They all show the bed and the slopes of the object's own
// profile, which the user may edit, each over its own ground and with its own water level (WaterLevels.h).
class c_RuRgRegulacijaObject : public c_RuRdRoadObject {
public:
    explicit c_RuRgRegulacijaObject(c_RuMnFolderOfObjects* parent, std::string_view name = {});

    DesignObjectKind GetObjectKind() const override { return DesignObjectKind::Regulation; }

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

    void OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change, c_RuMnKrivina* curve,
                            const c_Extents2d& extents) override;

    // --- The banks

    const c_RuMnTrTockeOnAlgn& GetBreg(Side side) const { return m_banks[side]; }
    // Both give the number of points for which it succeeded, and draw nothing. A point is listed once, at the
    // station of its foot on the axis, or at 0 while there is no axis.
    int AddBregTocke(Side side, const c_RuTrTockaIdArray& ids);
    int RemoveBregTocke(Side side, const c_RuTrTockaIdArray& ids);
    // Before points leave the terrain: the banks go on without them until they are measured again, under the
    // same names or at the same places. Gives the number of those that a bank loses.
    int SetBregTockeAside(const c_RuTrTockaIdArray& ids);
    // Puts those back that were measured again since.
    void TakeBackBregTocke();

    // --- The sections

    // False outside the axis or the grade line. The object's own profile holds the ground and the heights of
    // the section that was calculated last, so a section's profile is never evaluated but through this.
    //
    // With descriptions the section is meant for its picture, which the regulation option mirrors. Such a
    // section counts as not calculated: what is measured or set out lies on its true side.
    bool CalcPrecni(c_RuMnPrProfilDef& def, bool quantities, bool descriptions) override;
    // There is no carriageway to follow.
    void UpdateOsTrup(bool /*withXlines*/) override {}

    // --- Drawing

    // The axes, the sections' marks, the body as it was last built, and the banks.
    void DrawOs(bool withTrup) override;
    // One bank, in place of its last picture.
    void DrawOsBreg(Side side) const;
    // The road's profile, with the banks and the water.
    void DrawVp() override;
    bool DrawPrecniAt(c_RuMnPrProfilDef& def, const c_Transform2d& placement, bool zoom) override;

protected:
    void DrawOs2D(const c_RuMnAlignment& axis) override;

private:
    void TurnRound() override;

    BySide<c_RuMnTrTockeOnAlgn> m_banks;
    BySide<c_RuTrRefListaTock> m_missing;  // own copies of the points that were set aside
};

// Null when the object is null or of another kind.
inline c_RuRgRegulacijaObject* ToRegulacijaObject(c_RuMnBaseObject* object) {
    return dynamic_cast<c_RuRgRegulacijaObject*>(object);
}

// Lets workspace files and the clipboard make regulations.
void RegisterRiverKinds();
