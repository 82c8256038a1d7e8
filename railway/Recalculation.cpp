// How a railway calculates one cross section.

#include "railway/RailwayDefinition.h"
#include "railway/RailwayObject.h"
#include "railway/calc/RailwayCalculation.h"
#include "xsection/stations/StationList.h"

namespace {

// Metres to each side of the axis, within which additional axes count.
constexpr double CorridorWidth = 50;

ct_TerrainPointsArray PointsOf(const c_RuMnPrProfilDef& section) {
    ct_TerrainPointsArray points;
    section.GetTerrainPoints().GetTerrainPoints(points);
    return points;
}

struct SurveyedTracks {
    MarkedObjects marked;
    double distance = 0;
};

// Those of the nearest section on that side that knows of any, or was surveyed without one.
std::optional<SurveyedTracks> FindTracks(const c_RuMnPrProfilDefSeznam& sections, int from, int step,
                                         double stac) {
    // Farther from a survey nobody knows where a track runs.
    constexpr double Farthest = 100;
    for (int i = from; const c_RuMnPrProfilDef* const section = sections.GetAt(i); i += step) {
        double there = 0;
        if (!section->GetStac(there) || std::abs(there - stac) > Farthest) return std::nullopt;
        const bool isSurveyed = section->HasFlags(PrProfilDefFlag::TerrainFromPoints);
        if (!isSurveyed && !section->HasFlags(PrProfilDefFlag::TerrainFromNearPoints) &&
            section->GetAddedPoints().empty())
            continue;
        SurveyedTracks found{MarkedObjects(PointsOf(*section)), std::abs(there - stac)};
        if (isSurveyed || !found.marked.tracks.empty()) return found;
    }
    return std::nullopt;
}

// A section between two surveyed ones has the existing tracks that both of them have. Poles stand alone.
void AddTracksThatRunThrough(const c_RuMnPrProfilDef& section, ct_TerrainPointsArray& points) {
    double stac = 0;
    if (section.HasFlags(PrProfilDefFlag::TerrainFromPoints) || !section.GetStac(stac) ||
        !MarkedObjects(points).tracks.empty())
        return;
    const c_RuMnPrProfilDefSeznam& sections = *section.GetSeznam();
    constexpr double Here = 0.001;
    int next = -1;
    const int index = sections.FindByStac(stac, next, Here);
    const int after = next < 0 ? sections.GetCount() : next;
    const auto before = FindTracks(sections, (index < 0 ? after : index) - 1, -1, stac);
    const auto behind = before ? FindTracks(sections, after, 1, stac) : std::nullopt;
    if (!behind) return;
    const double length = std::max(before->distance + behind->distance, Here);
    AddTracksBetween(before->marked, behind->marked, before->distance / length, points);
}

void PassGround(const c_RuRlPrProfilDef& section, c_RuRlPrecniCalculation2& calculation) {
    ct_TerrainPointsArray points = PointsOf(section);
    AddTracksThatRunThrough(section, points);
    c_RuRlPrecniCalculation2::PrepareTerrainPoints(points);
    calculation.SetTerrainPoints(points);
    calculation.SetDefPolyline(&section);
}

}  // namespace

TrackInSection c_RuRlRailwayObject::GetTrackInSection(double stac) const {
    double cant = 0;
    GetNadvisanjeAtStac(stac, cant);
    OwnMeasures own = MeasuresAt(GetPrProfilDefSeznam(), stac);
    own.resize(c_RuRlPrProfilDef::MeasureCount);
    return {own[c_RuRlPrProfilDef::Cant].value_or(cant), own[c_RuRlPrProfilDef::Offset].value_or(0)};
}

bool c_RuRlRailwayObject::PrepareRlCalculation(c_RuRlPrecniCalculation2& calculation, double stac) {
    m_trackParameters->SelectAtStac(stac);
    calculation.SetNastavitve(m_trackParameters.get());
    double height = 0;
    if (!GetVisinaNivelete(stac, height)) return false;

    BySide<c_RuRdPrecniOdvodnja> drain;
    FindFolder1ObjectAtStac(stac, drain.left);
    FindFolder2ObjectAtStac(stac, drain.right);
    calculation.SetOdvodnja(drain.left, drain.right);
    const TrackInSection track = GetTrackInSection(stac);
    calculation.SetCant(track.cant);
    calculation.SetDefinitionOffset(track.offset);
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
