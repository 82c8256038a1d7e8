#pragma once

#include "railway/calc/MarkedPoints.h"
#include "railway/calc/TrackFinder.h"

// An existing track at a station.
struct PassingTrack : ExistingTrack {
    // Not in a gap of the survey, over a bridge as an example: how it curves there can't be known.
    bool isMeasured = true;
};

// Existing tracks along an axis. Each runs straight from one place where both its rails were measured to the
// next. Several may have one name, and the places of one may have several.
class SurveyedTracks {
public:
    SurveyedTracks() = default;
    explicit SurveyedTracks(const std::vector<MeasuredRail>& rails);

    // Those that pass the station, from left to right. Where a track begins and ends it counts for that many
    // metres more. Of two that still lie on the same rails at a turnout, the one counts that the axis
    // follows.
    std::vector<PassingTrack> FindAt(double stac, double beyondEnds) const;

private:
    struct Track {
        std::vector<TrackPlace> places;  // by station
        // At a turnout it begins or ends on another track's rails.
        bool beginsOnOther = false;
        bool endsOnOther = false;

        bool Passes(double stac, double beyondEnds) const;
        PassingTrack At(double stac) const;
        double OffsetAt(double stac) const;
        BySide<AcGePoint2d> RailTopsAt(double stac) const;
        int FindPlaceBefore(double stac) const;
        bool IsGap(int from) const;
    };

    bool IsOnOther(const Track& track, const TrackPlace& end) const;
    void LeadToTurnouts(const std::vector<TrackPlace>& places);
    static bool CountsBefore(const Track& track, const Track& other, double stac);

    std::vector<Track> m_tracks;
};
