#pragma once

#include "platform/geometry/Curves.h"
#include "railway/calc/MarkedPoints.h"
#include "railway/calc/TrackGeometry.h"
#include "xsection/calc/SectionCalculation.h"

class c_ObjectArxGraphInt;
class c_RuRlRailwayObject;
struct NeighbouringTrack;

// Builds the cross section of a railway at one station. It lays the track, and has the road's builders put
// the formation under it in place of a carriageway. The owner makes one for each section, fills in the
// parameters, grade height, cant and ground, and calls Generate, once. Lengths are metres.
class c_RuRlPrecniCalculation2 final : public c_RuRdPrecniCalculation2 {
public:
    // Track indices. The neighbours are counted on in the order of their list.
    static constexpr int SingleTrack = 0;
    static constexpr int MainTrack = 1;
    static constexpr int FirstNeighbour = 2;

    // Adds the element types that the railway lacks. The definition may be null.
    c_RuRlPrecniCalculation2(c_RuRlRailwayObject& railway, const c_RuMnPrProfilDef* definition,
                             int trackIndex = SingleTrack);
    ~c_RuRlPrecniCalculation2() override;

    // Of the top of the lower rail.
    void SetGradeHeight(double height) { m_gradeHeight = height; }
    // A positive one raises the right rail.
    void SetCant(double cant) { m_cant = cant; }
    // The track lies beside the section's axis by the sum of the two.
    void SetNeighbourOffset(double offset) { m_neighbourOffset = offset; }
    void SetDefinitionOffset(double offset) { m_definitionOffset = offset; }

    // False marks the measures of existing tracks as rough ones.
    void SetExistingTrackMeasured(bool isMeasured) { m_isExistingMeasured = isMeasured; }
    bool IsExistingTrackMeasured() const { return m_isExistingMeasured; }

    // Adds the ends of the sleepers of the existing tracks that the points mark, and sorts them. Always true.
    static bool PrepareTerrainPoints(ct_TerrainPointsArray& points);
    // Points that mark an existing rail or a pole are kept out of the ground.
    bool SetTerrainPoints(const ct_TerrainPointsArray& points) override;

    // The first two flags mean nothing to a railway.
    bool Generate(double stac, bool, bool, bool quantities, bool descriptions) override;

    c_RuRlRailwayObject& GetRailwayObject() const { return m_railway; }
    const c_RuMnDataValFolder& GetTrackSettings() const;
    int GetTrackIndex() const { return m_trackIndex; }
    bool ShowsNeighbours() const { return !m_neighbours.empty(); }
    double GetStation() const { return GetStac(); }
    double GetCant() const { return m_cant; }
    double GetNeighbourOffset() const { return m_neighbourOffset; }
    // From the track's axis; wider on the outside of a curve that is canted enough.
    double GetPlanumWidthLeft() const { return GetPolSirinaVozisca(Side::Left); }
    double GetPlanumWidthRight() const { return GetPolSirinaVozisca(Side::Right); }

    // These hold once the section is generated.
    const TrackGeometry& GetTrack() const { return m_track; }
    const AcGePoint2d& GetLeftRailTop() const { return m_track.railTop.left; }
    const AcGePoint2d& GetRightRailTop() const { return m_track.railTop.right; }
    // This one and its neighbours, from left to right.
    const std::vector<const c_RuRlPrecniCalculation2*>& GetTracksByOffset() const { return m_tracksByOffset; }
    // Also the station of the last neighbouring track, and the measures of the nearest existing track and
    // pole. The value is empty when the section has no such thing.
    bool GetQuantity(DataType type, c_RuMnDataVal& value) const override;
    bool HasRoomOnFormation() const override;
    AcGePoint2dArray GetRailTops() const override { return {m_track.railTop.left, m_track.railTop.right}; }
    // Where the formation of a track beside this one lies, there is none.
    bool HasRoomForDitch(double from, double to) const override;

    // A sketch of the generated section in its own coordinates, beside what its profile draws: the formation
    // with its fall, and from `y` downwards the name, station and cant. Always true.
    bool DrawCrossFallAndFormation(c_ObjectArxGraphInt& graphics);
    bool DrawHeading(c_ObjectArxGraphInt& graphics, double y) const;

    SuperelevationMode GetPrecniMode() const override { return SuperelevationMode::Centre; }
    double GetPolSirinaVozisca(Side side) const override;
    const CarriagewayTypes& GetCarriagewayTypes(Carriageway carriageway) const override;

private:
    void PlaceTrack();
    // False when the station is off the axis.
    bool AddNeighbouringTracks();
    // In offsets from this track's axis, as that runs.
    std::vector<AcGeInterval> FindFormationsBeside() const;
    void TurnRound();

    c_RuRlRailwayObject& m_railway;
    int m_trackIndex;
    double m_gradeHeight = 0;
    double m_cant = 0;
    double m_neighbourOffset = 0;
    double m_definitionOffset = 0;
    bool m_isExistingMeasured = true;
    MarkedObjects m_marked;
    TrackGeometry m_track;
    std::vector<std::unique_ptr<c_RuRlPrecniCalculation2>> m_neighbours;
    std::vector<const c_RuRlPrecniCalculation2*> m_tracksByOffset{this};
    // Of a neighbour: those of the section that shows it, so that each doesn't search for all others.
    std::vector<NeighbouringTrack> m_knownTracks;
    mutable std::optional<std::vector<AcGeInterval>> m_formationsBeside;  // once a ditch has asked
    // Of a neighbour whose stations run the other way: its parameters with left and right exchanged.
    std::unique_ptr<c_RuMnDataValFolder> m_turnedParameters;
    std::string m_sketchLayer;
};
