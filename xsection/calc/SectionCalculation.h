#pragma once

#include "terrain/model/SectionPoints.h"
#include "xsection/calc/SectionInput.h"
#include "xsection/profile/Profile.h"

// Where the lines of the road's body pass a section, from left to right; none where it has no such part.
// 0 is the section's left end; 1 and 2 are the ditch's bottom, 3 and 4 the berm, 5 the start of the slope, 6
// the sidewalk, 7 the gutter or swale, 8 the asphalt's edge; 9 to 17 are the same on the right, from the
// asphalt outwards.
using c_RuRdTrupPoints = std::array<std::optional<AcGePoint2d>, 18>;

// Builds the cross section of a road at one station, as a profile of parametric elements. The owner makes one
// for each section, fills in what c_RuRdPrecniCalculation has setters for and the terrain points, and calls
// Generate or SetStac, once. The definition then keeps it, and its own profile refers to GetProfil.
class c_RuRdPrecniCalculation2 : public c_RuRdPrecniCalculation {
public:
    // Adds the element types that the owner lacks. The definition may be null.
    c_RuRdPrecniCalculation2(SectionedRoute& owner, const c_RuMnPrProfilDef* definition);

    c_RuMnPrProfil& GetProfil() { return m_Profil; }
    const c_RuMnPrProfil& GetProfil() const { return m_Profil; }

    // Offsets and heights, by rising offset.
    virtual bool SetTerrainPoints(const ct_TerrainPointsArray& points);
    const ct_TerrainPointsArray& GetTerrainPoints() const { return m_TerrainPoints; }
    // Of the ground without its topsoil. Beyond its ends it is level; 0 without ground.
    double GetStrippedGroundHeight(double offset) const;

    // The whole section, and in the owner the hatches of its slopes in the plan. Always true: what can't be
    // built shows in the elements. The first two flags concern the label with the section's name.
    virtual bool Generate(double stac, bool descIdsPlus10000, bool nameBlock, bool quantities,
                          bool descriptions);
    // The carriageway's surface alone.
    bool SetStac(double stac);
    // Where the user has made something in that profile, the layers of asphalt follow its surface as it is
    // there, and the base course is built once more under them.
    bool BuildTamponInProfil(c_RuMnPrProfil& target);

    // A slope is built with all its breaks, as the user may have changed them, and then loses those beyond
    // the ground. Null for one without any.
    void KeepWholeSlope(const c_RuMnPrElement& slope) const { m_wholeSlopes.AddElement(slope.Clone()); }
    const c_RuMnPrElement* FindWholeSlope(const c_RuMnPrElemTipId& type) const {
        return m_wholeSlopes.FindElement(type);
    }
    // Only who edits the section needs what it was built from.
    void ForgetDefinitions() {
        m_Profil.RemoveTemplates();
        m_wholeSlopes.DeleteAll();
    }

    // The rest asks about the section as it is drawn: the definition's profile, which must have been
    // calculated since. Only without a definition it is GetProfil.

    // False when a side has no slope that reaches the ground.
    bool DoSlopesMeetGround() const;
    // Whether what is laid on the formation has room there, as a road's pavement always has.
    virtual bool HasRoomOnFormation() const { return true; }
    // From left to right. A road has none.
    virtual AcGePoint2dArray GetRailTops() const { return {}; }
    // The outermost point but for the ground's.
    bool GetSectionEdgePoint(Side side, AcGePoint2d& point) const;
    bool CollectTrupPoints(c_RuRdTrupPoints& points) const;
    // The outer edges. One that isn't there stays as it is.
    bool GetAsfaltEndPoints(AcGePoint2d& first, AcGePoint2d& last) const;
    // A railway's point of reference; a road has none, and gives (0, 0).
    bool GetRefTocka(AcGePoint2d& point) const;
    // False for a type that is no quantity. The value is empty when the section has no such area.
    virtual bool GetQuantity(DataType type, c_RuMnDataVal& value) const;

protected:
    // The definition's profile has the section as it is drawn, with its additional axes and the user's
    // changes. Calculating it leaves the profile that it refers to half calculated.
    const c_RuMnPrProfil& AsDrawn() const;
    virtual void AddNaklonTamponOpis();

    AcGePoint2d m_RefTocka;

private:
    bool BuildZeminHumus();
    void BuildSide(Side side);

    c_RuMnPrProfil m_Profil;
    mutable c_RuMnPrElementArray m_wholeSlopes;
    ct_TerrainPointsArray m_TerrainPoints;
    c_PolyLine2d m_HumusLine;
};
