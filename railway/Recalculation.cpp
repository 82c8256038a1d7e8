// How a railway calculates one cross section.

#include "railway/RailwayDefinition.h"
#include "railway/RailwayObject.h"
#include "railway/calc/RailwayCalculation.h"

namespace {

// Metres to each side of the axis, within which additional axes count.
constexpr double CorridorWidth = 50;

void PassGround(const c_RuRlPrProfilDef& section, c_RuRlPrecniCalculation2& calculation) {
    ct_TerrainPointsArray points;
    section.GetTerrainPoints().GetTerrainPoints(points);
    c_RuRlPrecniCalculation2::PrepareTerrainPoints(points);
    calculation.SetTerrainPoints(points);
    calculation.SetDefPolyline(&section);
}

}  // namespace

bool c_RuRlRailwayObject::PrepareRlCalculation(c_RuRlPrecniCalculation2& calculation, double stac) {
    m_trackParameters->SelectAtStac(stac);
    calculation.SetNastavitve(m_trackParameters.get());
    double height = 0, cant = 0;
    if (!GetVisinaNivelete(stac, height)) return false;

    BySide<c_RuRdPrecniOdvodnja> drain;
    FindFolder1ObjectAtStac(stac, drain.left);
    FindFolder2ObjectAtStac(stac, drain.right);
    calculation.SetOdvodnja(drain.left, drain.right);
    GetNadvisanjeAtStac(stac, cant);
    calculation.SetCant(cant);
    calculation.SetGradeHeight(height);
    return true;
}

bool c_RuRlRailwayObject::CalcPrecni(c_RuMnPrProfilDef& def, bool quantities, bool descriptions) {
    def.GetProfil().RemoveAllDodatnaOsRedefinicije();
    def.GetProfil().InvalidateElements();
    auto* const section = dynamic_cast<c_RuRlPrProfilDef*>(&def);
    if (!section) return false;
    section->SetDetail(SectionDetail::None);
    double stac = 0, height = 0;
    if (!section->GetStac(stac) || !GetVisinaNivelete(stac, height)) return false;

    auto owned = std::make_unique<c_RuRlPrecniCalculation2>(*this, section);
    c_RuRlPrecniCalculation2& calculation = *owned;
    section->SetOwnedObject(std::move(owned));
    PrepareRlCalculation(calculation, stac);
    BuildPrecniXlines(def, CorridorWidth, CorridorWidth);
    calculation.SetDefinitionOffset(section->HasOdmik() ? section->GetOdmik() : 0);
    calculation.SetCant(section->GetCantInForce());
    PassGround(*section, calculation);
    calculation.Generate(stac, false, true, quantities, descriptions);
    section->TakeResult(quantities ? SectionDetail::Quantities : SectionDetail::Whole);
    return true;
}
