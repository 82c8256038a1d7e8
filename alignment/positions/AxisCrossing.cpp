/*
 * Tries each pair of points as a straight segment against the axis and keeps the crossing from the
 * shortest pair that has one. With fewer than two points, or no crossing, the result is empty.
 */
#include "alignment/positions/AxisCrossing.h"

#include "alignment/Alignment.h"
#include "platform/database/entities/Polylines.h"

#include <limits>

std::optional<c_Point2d> FindCrossingWithAxis(const c_RuMnAlignment& axis, const AcGePoint2dArray& points) {
    std::optional<c_Point2d> crossing;
    double shortest = std::numeric_limits<double>::infinity();
    for (std::size_t i = 0; i < points.size(); ++i) {
        for (std::size_t j = i + 1; j < points.size(); ++j) {
            const double length = points[i].distanceTo(points[j]);
            // Skips the costlier intersection for pairs that can't win; of equally short ones the
            // first stays.
            if (length >= shortest) continue;
            AcDbPolyline segment;
            segment.appendVertex(points[i]);
            segment.appendVertex(points[j]);
            c_RuMnAlgnStacPoint found[1];
            if (axis.IntersectWithPolyline(segment, found, Extend::None) == 0 || !found[0].valid) continue;
            crossing = found[0].point;
            shortest = length;
        }
    }
    return crossing;
}
