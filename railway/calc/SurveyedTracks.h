#pragma once

#include "railway/calc/MarkedPoints.h"
#include "railway/calc/SurveyedRail.h"

// An existing track at a station.
struct PassingTrack : ExistingTrack {
    // Not in a gap of the survey, over a bridge as an example: how it curves there can't be known.
    bool isMeasured = true;
    // In such a gap, from which it may also go on as the track beside it.
    bool mayBeOther = false;
};

// Existing tracks along an axis. Each rail runs from one place where it was measured to the next, also where
// the other one wasn't. Several tracks may have one name, and the places of one may have several.
class SurveyedTracks {
public:
    SurveyedTracks() = default;
    // Without its place in the plan the axis is straight.
    explicit SurveyedTracks(const std::vector<MeasuredRail>& rails, PlaceInPlan inPlan = BesideStraightAxis);

    // Those that pass the station, from left to right. Where a track begins and ends it counts for that many
    // metres more. Of two that still lie on the same rails at a turnout, the one counts that the axis
    // follows.
    std::vector<PassingTrack> FindAt(double stac, double beyondEnds) const;

private:
    struct Track {
        explicit Track(const std::vector<TrackPlace>& places);

        BySide<SurveyedRail> rails;
        double begin, end;     // stations
        // Gaps behind which another track may go on, by the stations of their ends.
        std::vector<std::pair<double, double>> doubtful;
        bool isPlace = false;  // measured only once
        // At a turnout it begins or ends on another track's rails.
        bool beginsOnOther = false;
        bool endsOnOther = false;

        void Add(const TrackPlace& place);
        bool Passes(double stac, double beyondEnds) const;
        PassingTrack At(double stac, const PlaceInPlan& inPlan) const;
        double OffsetAt(double stac) const;
    };

    static AcGePoint2d BesideStraightAxis(double stac, double offset) { return {stac, -offset}; }
    bool IsOnOther(const Track& track, const TrackPlace& end, double farthest) const;
    void LeadToTurnouts(const std::vector<std::vector<TrackPlace>>& tracks,
                        const std::vector<TrackPlace>& places);
    void Add(const MeasuredRail& single);
    static bool CountsBefore(const Track& track, const Track& other, double stac);

    std::vector<Track> m_tracks;
    PlaceInPlan m_inPlan;
};
