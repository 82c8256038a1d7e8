#pragma once

#include "terrain/model/GroundMarks.h"
#include "terrain/model/SectionPoints.h"
#include "xsection/calc/Side.h"

// The surveyor marks what stands beside the line by the names of its points: the two rail tops of a track
// have one name that begins with "GRT", and the hook on a pole is "D".

bool IsRailTop(std::string_view name);
bool IsMark(std::string_view name);
// On the terrain also the description may say so.
GroundMark GroundMarkIn(std::string_view text);

// Adds two points without a name for each track.
void AddSleeperEnds(ct_TerrainPointsArray& points);

struct ExistingTrack {
    std::string name;
    BySide<AcGePoint2d> railTop;

    AcGePoint2d Centre() const { return railTop.left + (railTop.right - railTop.left) * 0.5; }
};

// Of an existing track, the rail that a new one in its place is compared with: the lower one of the new
// track, or of the old one where the new one has no cant.
Side RailToCompare(const BySide<AcGePoint2d>& designed, const ExistingTrack& existing);

// What the points of a section mark, from left to right.
struct MarkedObjects {
    MarkedObjects() = default;
    // A rail top belongs to the next one of its name, and without that to no track.
    explicit MarkedObjects(const ct_TerrainPointsArray& points);

    // Of two that are as near, the left one. Null when there is none.
    const ExistingTrack* NearestTrack(double offset) const;
    const AcGePoint2d* NearestHook(double offset) const;

    std::vector<ExistingTrack> tracks;
    std::vector<AcGePoint2d> hooks;
};
