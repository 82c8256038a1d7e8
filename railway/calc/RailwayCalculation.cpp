/*
 * Makes a railway's cross section out of the road's: the track is laid first, the road's builders
 * put the formation beneath it, and ballast slopes, neighbouring tracks, marked objects, labels
 * and quantities follow. Cant, grade height, offsets and ground have to be set before Generate,
 * which turns them into m_track. GetQuantity measures existing objects from m_track and m_marked,
 * so it has to come after both are filled.
 */
#include "railway/calc/RailwayCalculation.h"

#include "model/settings/DesignSettings.h"
#include "railway/RailwayObject.h"
#include "railway/calc/Ballast.h"
#include "railway/calc/ExistingObjects.h"
#include "railway/calc/TrackLabels.h"
#include "railway/calc/TrackSide.h"
#include "xsection/calc/results/PlanHatches.h"
#include "xsection/calc/results/Quantities.h"

#include <cmath>

namespace {

void AddLabels(const TrackSide& section) {
    AddTamponSlopeLabel(section);
    AddPlanumSlopeLabel(section);
    AddPlanumAxisElevation(section);
    AddTamponAxisElevation(section);
    AddSlopeLabels(section);
    AddDitchBottomElevations(section);
    AddDimensions(section);
}

}  // namespace

c_RuRlPrecniCalculation2::c_RuRlPrecniCalculation2(c_RuRlRailwayObject& railway,
                                                   const c_RuMnPrProfilDef* definition, int trackIndex)
    : c_RuRdPrecniCalculation2(railway, definition), m_railway(railway), m_trackIndex(trackIndex) {
    RegisterRailwayTypes(railway.GetPrElemTipMap());
}

// Defined here since the header only declares NeighbouringTrack, and a vector of them can't be
// destroyed without the complete type.
c_RuRlPrecniCalculation2::~c_RuRlPrecniCalculation2() = default;

const c_RuMnDataValFolder& c_RuRlPrecniCalculation2::GetTrackSettings() const {
    return GetRootFolder()[ParameterFolder::Track];
}

double c_RuRlPrecniCalculation2::GetPolSirinaVozisca(Side side) const {
    return PlanumWidth(GetTrackSettings(), side, m_cant);
}

const CarriagewayTypes& c_RuRlPrecniCalculation2::GetCarriagewayTypes(Carriageway) const {
    return Type::Formation;
}

bool c_RuRlPrecniCalculation2::PrepareTerrainPoints(ct_TerrainPointsArray& points) {
    points.Sort();
    AddSleeperEnds(points);
    points.Sort();
    return true;
}

bool c_RuRlPrecniCalculation2::SetTerrainPoints(const ct_TerrainPointsArray& points) {
    m_marked = MarkedObjects(points);
    ct_TerrainPointsArray ground;
    for (const c_RuTrTerrainPoint& point : points)
        if (!IsMark(point.name)) ground.AddPoint(point.x, point.y, point.z, point.name, point.description);
    return c_RuRdPrecniCalculation2::SetTerrainPoints(ground);
}

bool c_RuRlPrecniCalculation2::Generate(double stac, bool, bool, bool quantities, bool descriptions) {
    const TrackSide section(*this);
    PlaceTrack();
    BuildTrack(section);
    // The road's own quantities and descriptions stay off, as the railway adds its own below.
    c_RuRdPrecniCalculation2::Generate(stac, false, false, false, false);
    BuildBallastSlopes(section);

    // A neighbour, whose index is 2 or more, adds no neighbours in turn; two railways that list
    // each other would otherwise go on without end.
    if (m_trackIndex < FirstNeighbour &&
        m_railway.GetNastavitve().GetInt(Setting::UseNeighbouringTracks) != 0) {
        m_trackIndex = MainTrack;
        // Off the axis the section ends here, without marks, labels or quantities, and the result
        // is still true.
        if (!AddNeighbouringTracks()) return true;
    }
    BuildMarkedPointObjects(section, m_marked);

    GetProfil().Calculate(true);
    if (descriptions) AddLabels(section);
    CreateOsTrupSrafure(section);
    if (quantities) CreateAutoKolicine(*this);
    AddTrackNameBlock(section);
    // A label whose type the railway lacks.
    GetProfil().RemoveFirstTmplElement({});
    return true;
}

// The formation is a roof that breaks beside the track, on the side towards which it rises.
void c_RuRlPrecniCalculation2::PlaceTrack() {
    const c_RuMnDataValFolder& values = GetTrackSettings();
    m_track = TrackGeometry(m_definitionOffset + m_neighbourOffset, m_gradeHeight, m_cant, values);
    m_RefTocka = m_track.formation;

    const double percent = 100 * std::abs(m_track.formationGradient);
    const double toBreak = values.GetDouble(Parameter::TrackPlanumBreak);
    SetOsX(m_track.centre.x);
    SetVisinaNivelete(m_track.formation.y);
    SetPrecniSklon(percent, -percent);
    // With a gradient of -0.05 and a break at 2 m the slopes are 5 and -5 percent, and the break
    // lies at -2. A level formation has it at +2.
    SetLomPlanuma(m_track.formationGradient < 0 ? -toBreak : toBreak);
}

bool c_RuRlPrecniCalculation2::GetQuantity(DataType type, c_RuMnDataVal& value) const {
    value.Clear();
    if (type == DataType::Track1Station) {
        const std::vector<NeighbouringTrack> tracks = m_railway.FindNeighbouringTracks(m_Stac);
        if (!tracks.empty()) value.SetDouble(tracks.back().stac);
        return true;
    }
    // Measures of existing objects are told by their place in the enumeration, so a new one has to
    // stand between these two to be answered here. One that can't be taken leaves the value empty.
    if (!IsBetween(type, DataType::TrackShift, DataType::PoleDistance))
        return c_RuRdPrecniCalculation2::GetQuantity(type, value);
    if (const auto measure = MeasureExisting(type, m_marked, m_track)) value.SetDouble(*measure);
    return true;
}

bool c_RuRlPrecniCalculation2::HasRoomOnFormation() const {
    return std::ranges::all_of(BothSides, [&](Side side) {
        // A side without a slope counts as having room; a slope that was built but isn't
        // calculated means there is none.
        const c_RuMnPrElement* const slope = AsDrawn().FindElementByName(Type::BallastSlope[side]);
        return !slope || slope->IsCalculated();
    });
}
