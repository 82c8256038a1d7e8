#pragma once

#include "railway/calc/MarkedPoints.h"

// A rail top where it was measured.
struct MeasuredRail {
    std::string name;
    std::int32_t number = 0;  // higher than those of earlier measurements
    double stac = 0;
    AcGePoint2d place;  // offset from the axis, and height
};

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
    // metres more.
    std::vector<PassingTrack> FindAt(double stac, double beyondEnds) const;

private:
    struct Place {
        BySide<MeasuredRail> rails;
        double stac = 0;
        double offset = 0;
        // Of the same track; -1 where it ends.
        int previous = -1;
        int next = -1;
        // Near a turnout, on nearly the same rails as another track that counts there.
        bool isOnOther = false;

        Place(const MeasuredRail& a, const MeasuredRail& b);
        double WayTo(const Place& later) const;
        bool IsMeasuredAgainBy(const Place& other) const;
        // The next place along the axis for 1, the previous one for -1.
        int& Neighbour(int step) { return step < 0 ? previous : next; }
        int Neighbour(int step) const { return step < 0 ? previous : next; }
    };

    static bool IsMeasuredAgain(const Place& place, const std::vector<Place>& measured);
    static int FindNamesake(const std::vector<Place>& places, int from, int step);
    static void LinkMeasured(std::vector<Place>& places);
    static double DistanceAside(const std::vector<Place>& places, const Place& place, int track);
    static void FindTurnouts(std::vector<Place>& places);
    static void PartAtTurnout(std::vector<Place>& places, int end, int other);
    int FindNearest(int from, int step) const;
    void Link();
    void LinkAtTurnouts(const std::vector<Place>& measured);
    int FindParting(const Place& branch, int step) const;
    void LinkBranches();
    void BeginBranch(Place turnout, int branch, int step);
    bool IsAtTurnout(const Place& place) const;
    bool IsGap(const Place& from) const;
    PassingTrack TrackAt(double stac, const Place& place) const;

    std::vector<Place> m_places;  // by station, then the branches of turnouts
};
