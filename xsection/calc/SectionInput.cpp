/*
 * Answers the builders' questions about a station from the values that the setters stored and from
 * the tree of parameters. Whether the road is a motorway decides most answers: it selects the
 * branch of the tree, the number of carriageways and the way widths add up. The folder getters
 * start from GetRootFolder, so without parameters they give defaults. The owner must therefore set
 * the kind of road and the parameters before anything is asked.
 */
#include "xsection/calc/SectionInput.h"

#include "model/settings/DesignSettings.h"
#include "xsection/route/SectionedRoute.h"
#include "xsection/stations/ProfileDefinition.h"

#include <cmath>

using enum ParameterFolder;

bool c_RuRdPrecniCalculation::SetOdvodnja(const c_RuRdPrecniOdvodnja& left,
                                          const c_RuRdPrecniOdvodnja& right) {
    m_Odvodnja = {left, right};
    return true;
}

bool c_RuRdPrecniCalculation::SetDefPolyline(const c_RuMnPrProfilDef* definition) {
    // A null definition empties the line, so nothing remains from an earlier one.
    m_DefPolyline = definition ? definition->GetGroundPolyline() : c_PolyLine2d();
    return true;
}

SuperelevationMode c_RuRdPrecniCalculation::GetPrecniMode() const {
    return static_cast<SuperelevationMode>(m_object.GetNastavitve().GetInt(Setting::SuperelevationMode));
}

const CarriagewayTypes& c_RuRdPrecniCalculation::GetCarriagewayTypes(Carriageway carriageway) const {
    if (carriageway == Carriageway::Single) return Type::SingleCarriageway;
    return carriageway == Carriageway::Left ? Type::LeftCarriageway : Type::RightCarriageway;
}

std::vector<Carriageway> c_RuRdPrecniCalculation::GetCarriageways() const {
    if (m_Avtocesta) return {Carriageway::Left, Carriageway::Right};
    return {Carriageway::Single};
}

Carriageway c_RuRdPrecniCalculation::GetOuterCarriageway(Side side) const {
    // Without a motorway both edges belong to the same carriageway.
    if (!m_Avtocesta) return Carriageway::Single;
    return side == Side::Left ? Carriageway::Left : Carriageway::Right;
}

const c_RuMnDataValFolder& c_RuRdPrecniCalculation::GetRootFolder() const {
    // Static because a reference to it is returned and must stay valid after the call.
    static const c_RuMnDataValFolder none;
    return m_pNastavitve ? *m_pNastavitve : none;
}

const c_RuMnDataValFolder& EdgeFolderIn(const c_RuMnDataValFolder& root, bool isMotorway, Side side) {
    const bool left = side == Side::Left;
    if (!isMotorway) return root[Road][left ? Left : Right];
    // The side counts twice: once for the carriageway, and once for its outer edge, as a
    // motorway's carriageway also has an inner one towards the median.
    return root[Motorway][left ? MotorwayLeft : MotorwayRight][left ? OuterEdgeLeft : OuterEdgeRight];
}

const c_RuMnDataValFolder& c_RuRdPrecniCalculation::GetSideFolder(Side side, ParameterFolder folder) const {
    return EdgeFolderIn(GetRootFolder(), m_Avtocesta, side)[folder];
}

const c_RuMnDataValFolder& c_RuRdPrecniCalculation::GetCarriagewayFolder(Side side,
                                                                         ParameterFolder folder) const {
    // An ordinary road has one carriageway, so the side makes no difference here.
    if (!m_Avtocesta) return GetRootFolder()[Road][General][folder];
    return GetRootFolder()[Motorway][side == Side::Left ? MotorwayLeft : MotorwayRight][General][folder];
}

const c_RuMnDataValFolder& c_RuRdPrecniCalculation::GetMedianFolder(Side side, ParameterFolder folder) const {
    // Looks in the motorway's branch whatever the kind of road is.
    return GetRootFolder()[Motorway][Median][side == Side::Left ? MedianLeft : MedianRight][folder];
}

double MedianWidthIn(const c_RuMnDataValFolder& median, Side side) {
    return side == Side::Left ? median[MedianLeft].GetDouble(Parameter::MedianWidthLeft)
                              : median[MedianRight].GetDouble(Parameter::MedianWidthRight);
}

double c_RuRdPrecniCalculation::GetMedianWidth(Side side) const {
    return MedianWidthIn(GetRootFolder()[Motorway][Median], side);
}

double c_RuRdPrecniCalculation::GetEdgeDistance(Side side) const {
    if (!m_Avtocesta) return GetPolSirinaVozisca(side) + m_DodatnaSirina[side];
    return GetMedianWidth(side) + m_DodatnaSirina.left + GetSirinaVozisca() + m_DodatnaSirina.right;
}

double c_RuRdPrecniCalculation::GetTopsoilThickness() const {
    // One thickness serves the whole section; on a motorway it is that of the left carriageway.
    return GetCarriagewayFolder(Side::Left, Topsoil).GetDouble(Parameter::TopsoilThickness);
}

double c_RuRdPrecniCalculation::GetSirinaKoridorja(Side side) const {
    // The sign is dropped, so a width entered as -15 for the left means the same as 15.
    return std::abs(GetSideFolder(side, Corridor).GetDouble(Parameter::CorridorWidth));
}
