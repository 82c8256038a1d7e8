// How a railway calculates one cross section.

#include "railway/RailwayDefinition.h"
#include "railway/RailwayObject.h"
#include "railway/TrackSurvey.h"
#include "railway/calc/ExistingObjects.h"
#include "railway/calc/RailwayCalculation.h"
#include "railway/calc/RailwayTypes.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LaidAnew.h"
#include "xsection/stations/StationList.h"

namespace {

// Metres to each side of the axis, within which additional axes count.
constexpr double CorridorWidth = 50;

// Whether the ground between and beside the points that the user has added comes from the terrain. Between
// those of a profile it doesn't.
bool IsSampled(const c_RuMnPrProfilDef& section) {
    using Flag = PrProfilDefFlag;
    // A section with a profile of its own counts as sampled only when it also takes its terrain
    // from points and passes the test below.
    if (!section.HasFlags(Flag::TerrainFromPoints) && section.HasProfile()) return false;
    // The surface must have given points beyond those the user added. Twelve points of which two
    // were added are sampled ground; two of which both were added are not.
    return section.HasFlags(Flag::TerrainFromSurface) &&
           section.GetTerrainPoints().GetCount() > std::ssize(section.GetAddedPoints());
}

void PutTrackPoint(c_RuRlRailwayObject& railway, const AcGePoint2d& place) {
    // The type is looked up by name and used without a test, so the railway's element types must
    // be registered. The constructor and Load both see to that.
    auto point = std::make_unique<LaidAnew<c_RuMnPrElement>>(
        railway.GetPrElemTipMap().FindByName(Type::TrackPoint.left)->id);
    point->AddPoint(std::make_unique<c_RuMnPrElemPointFix>(place.x, place.y));
    railway.GetPrProfil().AddElement(std::move(point));
}

}  // namespace

TrackInSection c_RuRlRailwayObject::GetTrackInSection(double stac) const {
    double cant = 0;
    // The result isn't needed: the cant is set even when the curve has no entry, and is then used
    // as it is.
    GetNadvisanjeAtStac(stac, cant);
    OwnMeasures own = MeasuresAt(GetPrProfilDefSeznam(), stac);
    // The list may come back shorter than the measures read below. Lengthening it adds empty ones,
    // which fall back to the curve's cant and to an offset of 0.
    own.resize(c_RuRlPrProfilDef::MeasureCount);
    // A cant of 0.05 from the sections wins over 0.08 from the curve.
    return {own[c_RuRlPrProfilDef::Cant].value_or(cant), own[c_RuRlPrProfilDef::Offset].value_or(0)};
}

bool c_RuRlRailwayObject::PrepareRlCalculation(c_RuRlPrecniCalculation2& calculation, double stac) {
    // Done before the grade line is looked at, because the caller gets the selected parameters
    // even where there is none.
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

std::optional<double> c_RuRlRailwayObject::MeasureExistingTrack(const c_RuRlPrProfilDef& section,
                                                                DataType type) {
    double stac = 0;
    // Only a station is required. The height of the grade line isn't asked for, as this must work
    // before there is one.
    if (!section.GetStac(stac)) return std::nullopt;
    m_trackParameters->SelectAtStac(stac);
    const TrackGeometry track(section.GetOffsetFromAxis(), 0, section.GetCantInForce(),
                              (*m_trackParameters)[ParameterFolder::Track]);
    return MeasureExisting(type, MarkedObjects(m_trackSurvey->GetPointsOf(section)), track);
}

bool c_RuRlRailwayObject::CalcPrecni(c_RuMnPrProfilDef& def, bool quantities, bool descriptions) {
    // Both calls come before the checks, so they also take effect on a section that can't be
    // calculated.
    def.GetProfil().RemoveAllDodatnaOsRedefinicije();
    def.GetProfil().InvalidateElements();
    auto* const section = dynamic_cast<c_RuRlPrProfilDef*>(&def);
    if (!section) return false;
    // Stays at None if a check below fails, and is raised only by TakeResult at the end.
    section->SetDetail(SectionDetail::None);
    double stac = 0, height = 0;
    if (!section->GetStac(stac) || !GetVisinaNivelete(stac, height)) return false;

    // The section takes over the calculation, and the reference stays good because moving the
    // pointer doesn't move the object it points to.
    auto owned = std::make_unique<c_RuRlPrecniCalculation2>(*this, section);
    c_RuRlPrecniCalculation2& calculation = *owned;
    section->SetOwnedObject(std::move(owned));
    // The result can be ignored, since the height of the grade line was already found at this
    // station.
    PrepareRlCalculation(calculation, stac);
    BuildPrecniXlines(def, CorridorWidth, CorridorWidth);
    PutTrackPoint(*this, {section->GetOffsetFromAxis(), height});
    // This and the cant replace what PrepareRlCalculation has set from the sections around, so
    // they must come after it. Here the section's own values count.
    calculation.SetDefinitionOffset(section->GetOffsetFromAxis());
    calculation.SetCant(section->GetCantInForce());
    ct_TerrainPointsArray points = m_trackSurvey->GetPointsOf(*section);
    // In sampled ground the sleepers of an existing track would be spikes.
    if (IsSampled(*section))
        points.Sort();
    else
        c_RuRlPrecniCalculation2::PrepareTerrainPoints(points);
    calculation.SetTerrainPoints(points);
    // Unless the section reports no problem with the existing track, the calculation is told that
    // its position isn't measured.
    calculation.SetExistingTrackMeasured(section->FindExistingTrackProblem() == SectionProblem::None);
    calculation.SetDefPolyline(section);
    // Everything set above is input to this call, and TakeResult may only follow it.
    calculation.Generate(stac, false, true, quantities, descriptions);
    section->TakeResult(quantities ? SectionDetail::Quantities : SectionDetail::Whole);
    return true;
}
