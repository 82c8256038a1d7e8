#pragma once

#include "host/geometry/PolyLine2d.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/parameters/ParameterTree.h"

class SectionedRoute;
class c_RuMnPrProfilDef;

// What a drainage object along the road is. Files store these numbers.
enum class DrainageKind : std::int32_t { None = 0, Drain = 1, Ditch = 2, Channel = 3, Sewer = 4 };

// The drainage object that passes a section on one side.
struct c_RuRdPrecniOdvodnja {
    bool found = false;
    double height = 0;  // of its grade line
    DrainageKind kind = DrainageKind::None;
    std::optional<double> width;
};

// What a carriageway turns about when its cross-fall changes: the values of Setting::SuperelevationMode.
enum class SuperelevationMode { Centre = 0, InnerEdge = 1, Axis = 3, InnerEdgeFallingOutwards = 4 };

// From a motorway's axis to the inner edge of the carriageway there, by the folder of its median.
double MedianWidthIn(const c_RuMnDataValFolder& median, Side side);
// The folder of what borders the carriageway at that edge of the road.
const c_RuMnDataValFolder& EdgeFolderIn(const c_RuMnDataValFolder& root, bool isMotorway, Side side);

// All that is known at a station before its section is built. The owner fills it through the setters; the
// builders read it. Lengths are metres.
class c_RuRdPrecniCalculation {
public:
    virtual ~c_RuRdPrecniCalculation() = default;

    void SetName(std::string_view name) { m_Name = name; }
    void SetVisinaNivelete(double height) { m_VisinaNivelete = height; }
    // Percent. Both count from left to right: positive ones lower the left edge and raise the right one.
    void SetPrecniSklon(double left, double right) { m_PrecniSklon = {left / 100, right / 100}; }
    // As a fraction that counts likewise. Of the carriageway alone, where the user has given its edge a
    // height.
    void SetFallOfLanes(Side side, double fall) { m_fallOfLanes[side] = fall; }
    void SetAvtocesta(bool motorway) { m_Avtocesta = motorway; }
    // The lanes of one carriageway.
    void SetStPasov(double count) { m_StPasov = count; }
    void SetSirinaPasu(double width) { m_SirinaPasu = width; }
    // The first and the second widening beside the lanes.
    void SetDodatek(double left, double right) { m_Dodatek = {left, right}; }
    void SetDodatnaSirina(double left, double right) { m_DodatnaSirina = {left, right}; }
    // The root of the owner's parameters, selected at the station. They are read until the section is built.
    void SetNastavitve(const c_RuMnDataValFolder* parameters) { m_pNastavitve = parameters; }
    bool SetOdvodnja(const c_RuRdPrecniOdvodnja& left, const c_RuRdPrecniOdvodnja& right);
    bool SetDefPolyline(const c_RuMnPrProfilDef* definition);
    // A railway's track needn't lie on the axis, and its formation breaks beside the track.
    void SetOsX(double offset) { m_OsX = offset; }
    void SetLomPlanuma(double offset) { m_LomPlanuma = offset; }

    SectionedRoute& GetDesignObject() const { return m_object; }
    const std::string& GetName() const { return m_Name; }
    double GetStac() const { return m_Stac; }
    double GetVisinaNivelete() const { return m_VisinaNivelete; }
    // As a fraction.
    double GetPrecniSklon(Side side) const { return m_PrecniSklon[side]; }
    double GetFallOfLanes(Side side) const { return m_fallOfLanes[side].value_or(m_PrecniSklon[side]); }
    bool IsAvtocesta() const { return m_Avtocesta; }
    double GetOsX() const { return m_OsX; }
    double GetLomPlanuma() const { return m_LomPlanuma; }
    double GetDodatek(Side side) const { return m_Dodatek[side]; }
    double GetDodatnaSirina(Side side) const { return m_DodatnaSirina[side]; }
    const c_RuRdPrecniOdvodnja& GetOdvodnja(Side side) const { return m_Odvodnja[side]; }
    const c_PolyLine2d& GetDefPolyline() const { return m_DefPolyline; }
    double GetSirinaVozisca() const { return m_StPasov * m_SirinaPasu; }

    virtual SuperelevationMode GetPrecniMode() const;
    // From the crown of a carriageway to the edge of its lanes.
    virtual double GetPolSirinaVozisca(Side /*side*/) const { return GetSirinaVozisca() / 2; }
    virtual const CarriagewayTypes& GetCarriagewayTypes(Carriageway carriageway) const;
    // Whether the constants' ditch may be dug between the two offsets.
    virtual bool HasRoomForDitch(double /*from*/, double /*to*/) const { return true; }

    // From left to right.
    std::vector<Carriageway> GetCarriageways() const;
    // The one at that edge of the road.
    Carriageway GetOuterCarriageway(Side side) const;

    // How far from the axis additional axes are looked for.
    double GetSirinaKoridorjaLevo() const { return GetSirinaKoridorja(Side::Left); }
    double GetSirinaKoridorjaDesno() const { return GetSirinaKoridorja(Side::Right); }

    // Folders of the parameters. One that the tree lacks is empty, and answers with the defaults.
    const c_RuMnDataValFolder& GetRootFolder() const;
    // Of an edge of the road, of the carriageway there, and of the median's half there.
    const c_RuMnDataValFolder& GetSideFolder(Side side, ParameterFolder folder) const;
    const c_RuMnDataValFolder& GetCarriagewayFolder(Side side, ParameterFolder folder) const;
    const c_RuMnDataValFolder& GetMedianFolder(Side side, ParameterFolder folder) const;
    // From the axis to the inner edge of that carriageway of a motorway.
    double GetMedianWidth(Side side) const;
    // From the axis to the road's edge, where the carriageway is neither widened nor has an additional lane.
    double GetEdgeDistance(Side side) const;
    // Of what is stripped from the ground.
    double GetTopsoilThickness() const;

protected:
    explicit c_RuRdPrecniCalculation(SectionedRoute& object) : m_object(object) {}

    double m_Stac = 0;

private:
    double GetSirinaKoridorja(Side side) const;

    SectionedRoute& m_object;
    std::string m_Name;
    double m_VisinaNivelete = 0;
    bool m_Avtocesta = false;
    double m_SirinaPasu = 0;
    double m_StPasov = 0;
    double m_OsX = 0;
    double m_LomPlanuma = 0;
    BySide<double> m_Dodatek;
    BySide<double> m_DodatnaSirina;
    BySide<double> m_PrecniSklon;
    BySide<std::optional<double>> m_fallOfLanes;
    BySide<c_RuRdPrecniOdvodnja> m_Odvodnja;
    c_PolyLine2d m_DefPolyline;
    const c_RuMnDataValFolder* m_pNastavitve = nullptr;
};
