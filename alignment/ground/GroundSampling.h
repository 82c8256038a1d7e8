#pragma once

#include "alignment/Overlong.h"
#include "platform/geometry/Points.h"
#include "terrain/model/TerrainIds.h"

#include <cmath>
#include <optional>

class c_RuTrTockeOnCurve;
class ct_TerrainPointsArray;

// What the terrain line and the cross sections have in common when they deal with the terrain.

// Whether a length can be walked in such steps: they go forwards, there are no more than `most`, and it
// isn't overlong. A step can come from a damaged file.
inline bool IsUsableStep(double step, double length, int most) {
    return step > 0 && std::isfinite(step) && length <= LongestAlignment && length / step <= most;
}

// Straight from point to point; none before the first, after the last, and beside a point that is gone.
std::optional<double> GetHeightAt(const c_RuTrTockeOnCurve& ground, double param);

// The last profile of a survey is measured some centimetres before or behind the section at which it ends. So
// far along the axis, in metres, the survey's edge counts as the section's ground.
constexpr double MostAlongAxis = 0.05;

// The surface's height at a place on a section or, where that lies just outside the survey, on the nearest
// part of its edge along the axis, whose direction is a unit vector.
std::optional<double> GetHeightInSection(const c_RuTrPovrsinaId& surface, const AcGePoint2d& place,
                                         const AcGeVector2d& alongAxis);

// A list of points with their coordinates, as the workspace file that is being read has it.
ct_TerrainPointsArray ReadOldGround(RecordReader& in);

// Makes imported terrain points of them, in the first surface, which is made when there is none. Gives the
// ids of those that it took.
c_RuTrTockaIdArray ImportOldGround(const ct_TerrainPointsArray& planPoints);
