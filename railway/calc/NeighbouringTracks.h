#pragma once

#include <optional>
#include <vector>

class c_RuRlRailwayObject;

// Where another railway's axis crosses the line of a cross section, within 100 m of the section's axis.
struct TrackCrossing {
    int place = 0;  // in the list of neighbouring tracks, from 0
    c_RuRlRailwayObject* railway = nullptr;
    double stac = 0;    // on that railway's axis
    double offset = 0;  // in the section
    bool runsOtherWay = false;
};

// Of the railways that this one lists as its neighbours, in the order of the list, whether they are switched
// on or not. None when the station is off the axis.
std::optional<std::vector<TrackCrossing>> FindTrackCrossings(const c_RuRlRailwayObject& railway, double stac);
