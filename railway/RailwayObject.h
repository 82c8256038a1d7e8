#pragma once

#include "road/RoadObject.h"

#include <span>

class c_RuRlPrProfilDef;
class c_RuRlPrecniCalculation2;
class c_RuRlRailwayObject;
class TrackSurvey;
class ct_NadvisanjaMap;

// Where another track passes through a cross section.
struct NeighbouringTrack {
    int place = 0;  // in Setting::NeighbouringTracks, from 0
    c_RuRlRailwayObject* railway = nullptr;
    double stac = 0;    // on its own axis
    double offset = 0;  // from the section's axis, positive to the right
};

// How a section has its own track, in metres.
struct TrackInSection {
    double cant = 0;    // positive raises the right rail
    double offset = 0;  // from the axis, positive to the right
};

// One track of a railway: a road with a cant in each curve, whose sections carry rails, sleepers and ballast
// on a formation. Its grade line is the top of the lower rail. A double track is two of these, one of which
// lists the other in Setting::NeighbouringTracks.
class c_RuRlRailwayObject : public c_RuRdRoadObject {
public:
    explicit c_RuRlRailwayObject(c_RuMnFolderOfObjects* parent, std::string_view name = {});
    ~c_RuRlRailwayObject() override;

    DesignObjectKind GetObjectKind() const override { return DesignObjectKind::Railway; }
    TransitionType GetPrehodnicaTip() const override;
    void TurnRound() override;

    bool Save(RecordWriter& out) const override;
    bool Load(RecordReader& in) override;

    // --- Cant, in metres

    // By how much the outer rail is raised in the curve's arc; none before one was entered.
    std::optional<double> GetNadvisanje(const c_RuMnKrivina& curve) const;
    void SetNadvisanje(const c_RuMnKrivina& curve, double cant);
    // With what every road holds.
    std::any TakeCurveValues(const c_RuMnKrivina& curve) const override;
    void RestoreCurveValues(const c_RuMnKrivina& curve, const std::any& values) override;
    // Positive raises the right rail. It changes evenly along the transitions, and is 0 on the straights.
    // False when the last curve that begins before the station has none of its own.
    bool GetNadvisanjeAtStac(double stac, double& cant) const;

    // DataType::RailCant, and what the curve itself knows.
    bool GetPrecniSklonKrivine(const c_RuMnKrivina& curve, DataType type,
                               c_RuMnDataVal& value) const override;
    // "h=80 mm"
    std::string GetKrivinaNagibText(const c_RuMnKrivina& curve) const override;

    // --- Sections

    std::unique_ptr<c_RuMnPrProfilDef> CreatePrProfilDef(std::uint32_t flags, std::string_view name,
                                                         const c_RuMnAlgnPosDefinition* position) override;
    // False for a definition of another kind, and one outside the grade line.
    bool CalcPrecni(c_RuMnPrProfilDef& def, bool quantities, bool descriptions) override;
    // The quick way of a road would lay a carriageway. The body stays as RecalcPrecniAll has built it.
    void UpdateOsTrup(bool /*withXlines*/) override { EnsureRazsiritveOsi(); }
    // What the user has set in the section there, or in those around it, comes before the curve's cant.
    TrackInSection GetTrackInSection(double stac) const;
    // Hands over the parameters, selected at the station, and the drains, cant, height and offset there.
    // Outside the grade line it is false, and hands over the parameters alone.
    bool PrepareRlCalculation(c_RuRlPrecniCalculation2& calculation, double stac);
    // How the existing track lies to the one that the section will have, before there is a grade line: that
    // may have to follow it. The type is DataType::TrackShift or ExistingRailHeight.
    std::optional<double> MeasureExistingTrack(const c_RuRlPrProfilDef& section, DataType type);
    TrackSurvey& GetTrackSurvey() const { return *m_trackSurvey; }
    // The listed railways whose axes cross the section there within 100 m, in the order of the list. It
    // doesn't look at Setting::UseNeighbouringTracks.
    std::vector<NeighbouringTrack> FindNeighbouringTracks(double stac) const;
    // Those and the ones that list this railway, whose places say nothing. Known ones aren't searched for.
    std::vector<NeighbouringTrack> FindTracksBeside(double stac,
                                                    std::span<const NeighbouringTrack> known) const;
    // Offsets from the axis, positive to the right.
    BySide<double> GetFormationEdges(double stac) const;

    // Names the sections of an edited curve whose own cant stays another one.
    void OnAlignmentChanged(c_RuMnAlignment& alignment, AlignmentChange change, c_RuMnKrivina* curve,
                            const c_Extents2d& extents) override;

    // --- Drawing

    // The road's profile, and over its datum the band of apexes.
    void DrawVp() override;

protected:
    // A tree of its own, with ParameterFolder::Track. The road's is only carried along in files.
    c_RuMnDataValFolder& OwnParameters() const override { return *m_trackParameters; }
    // The edges of the formation.
    void DrawRobAsfalta() override;
    std::unique_ptr<c_RuMnKrivina> MakeVertLom(c_RuMnAlignment& gradeLine,
                                               const c_RuMnAlgnPosDefinition& position, double height,
                                               double radius) const override;

private:
    BySide<c_RuMnStacFlagPolyline> BuildFormationEdges();
    // Their places are those among the given ones, of which some may be null.
    std::vector<NeighbouringTrack> FindCrossing(const std::vector<c_RuRlRailwayObject*>& tracks,
                                                double stac) const;

    std::unique_ptr<c_RuMnDataValFolder> m_trackParameters;
    std::unique_ptr<ct_NadvisanjaMap> m_cants;
    std::unique_ptr<TrackSurvey> m_trackSurvey;
};

// Null when the object is null, or no railway.
inline c_RuRlRailwayObject* ToRailwayObject(c_RuMnBaseObject* object) {
    return dynamic_cast<c_RuRlRailwayObject*>(object);
}

// Lets workspace files and the clipboard make railways and their sections.
void RegisterRailwayKinds();
