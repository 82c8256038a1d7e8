/*
 * Cuts the space between a line and the ground into closed outlines, from one crossing to the
 * next, and tells on which side of the ground each lies. A crossing has a parameter on both
 * polylines, whose whole part is the index of a point, and these choose the stretches that make an
 * outline. The line needs at least one point.
 */
#include "xsection/points/GroundParts.h"

#include "platform/geometry/CurveOperations.h"

#include <algorithm>

namespace {

// Less than the roundings of the lines make; m2.
constexpr double NoArea = 1e-4;

// With the places themselves, which are parameters of the polyline.
AcGePoint2dArray Between(const AcGePolyline2d& path, double from, double to) {
    AcGePoint2dArray points{path.pointAt(from)};
    // From 1.5 to 3 this adds point 2 only; point 3 comes from the last pointAt, so it isn't there
    // twice.
    for (auto i = static_cast<std::size_t>(from) + 1; i < to; ++i) points.push_back(path.points()[i]);
    points.push_back(path.pointAt(to));
    return points;
}

// Positive when it runs counter-clockwise.
double SignedArea(const AcGePoint2dArray& outline) {
    double twice = 0;
    for (std::size_t i = 2; i < outline.size(); ++i)
        twice += (outline[i - 1] - outline[0]).cross(outline[i] - outline[0]);
    return twice / 2;
}

}  // namespace

std::vector<GroundPart> PartsBetween(const AcGePoint2dArray& line, const AcGePoint2dArray& ground,
                                     bool runsRightwards) {
    const AcGePolyline2d own(line), other(ground);
    std::vector<CurveCrossing2d> places = Intersect(own, other);
    // The ends of both lines close the last part.
    places.push_back({line.back(), own.interval().upper, other.interval().upper});

    std::vector<GroundPart> parts;
    CurveCrossing2d from{line.front(), 0, 0};
    for (const CurveCrossing2d& to : places) {
        // A place that doesn't go forward on the line, or goes back on the ground, is skipped, and
        // the part runs on to the next.
        if (to.first <= from.first || to.second < from.second) continue;
        GroundPart part{Between(own, from.first, to.first)};
        const AcGePoint2dArray back = Between(other, from.second, to.second);
        part.outline.insert(part.outline.end(), back.rbegin(), back.rend());
        const double area = SignedArea(part.outline);
        // The outline (0, 0), (2, 0), (2, 1), (0, 1) has area +2, so a line running right is under
        // the ground. Running left turns the sign.
        part.side = (area > 0) == runsRightwards ? GroundSide::Under : GroundSide::Over;
        if (std::abs(area) > NoArea) parts.push_back(std::move(part));
        // Also after a part too small to keep, so that it doesn't join the next.
        from = to;
    }
    return parts;
}

GroundSide SideAtEnds(const std::vector<GroundPart>& parts) {
    // Parts in between don't count: Under, Over, Under gives Under.
    return !parts.empty() && parts.front().side == parts.back().side ? parts.front().side
                                                                     : GroundSide::Unknown;
}
