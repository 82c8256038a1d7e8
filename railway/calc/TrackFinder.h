#pragma once

#include "host/geometry/Point2d.h"
#include "xsection/calc/Side.h"

#include <string>
#include <vector>

// A rail top where it was measured.
struct MeasuredRail {
    std::string name;
    std::int32_t number = 0;  // higher than those of earlier measurements
    double stac = 0;
    AcGePoint2d place;  // offset from the axis, and height
};

// On the straight way from one point of a rail to another, or beyond them.
AcGePoint2d PlaceBetween(const MeasuredRail& from, const MeasuredRail& to, double stac);

// Where both rails of a track were measured.
struct TrackPlace {
    TrackPlace(const MeasuredRail& a, const MeasuredRail& b);

    BySide<MeasuredRail> rails;
    double stac;
    AcGePoint2d centre;
    // Over the gap before it another track may lead here.
    bool mayFollowOther = false;
};

struct TrackPoints {
    std::vector<TrackPlace> places;
    std::vector<MeasuredRail> singleRails;  // those that have no partner across
};

// Metres within which one track was found twice: less than any gauge.
constexpr double SameTrack = 0.5;
// Only what lies nearer aside than another track's rail at a turnout is surely the same one.
constexpr double SameRail = 0.03;
// What was measured nearer along a rail is the same place.
constexpr double NearestPlace = 0.5;

// Whether a track can run from one place to the other, which has a higher station.
bool IsWithinReach(const TrackPlace& from, const TrackPlace& to);

// By station. Rails that were measured again in the same place count as they were measured last.
TrackPoints FindTrackPoints(const std::vector<MeasuredRail>& rails);

// Deals the places out to tracks, each by station. A surveyor names all rails alike, or numbers the tracks or
// each pair, and measures one track after the other or several at once. So what tells a track is that it runs
// smoothly and was measured regularly. At a turnout that way to deal out the places is taken which fits all
// tracks best, and the one that runs on along the axis keeps its own.
std::vector<std::vector<TrackPlace>> FindTracks(const std::vector<TrackPlace>& places);
