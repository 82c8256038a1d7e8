/*
 * Cuts a polygon down to a convex boundary by walking round the boundary's edges and keeping, at
 * each one, only the part of the remainder on its inner side. The sign of the boundary's area
 * tells which side is inner, so either orientation works. A repeated closing corner is taken off
 * before the cutting and put back at the end.
 */
#include "platform/geometry/CurveOperations.h"
#include "platform/geometry/PieceContacts.h"

namespace {

bool IsRepeated(const AcGePoint2dArray& polygon) {
    return polygon.size() > 1 && polygon.front() == polygon.back();
}

// Positive when the corners run counter-clockwise.
double SignedArea(const AcGePoint2dArray& polygon) {
    double area = 0;
    for (std::size_t i = 1; i + 1 < polygon.size(); ++i)
        area += (polygon[i] - polygon[0]).cross(polygon[i + 1] - polygon[0]) / 2;
    return area;
}

// What lies to the left of the way from one point to another.
AcGePoint2dArray LeftPart(const AcGePoint2dArray& polygon, const AcGePoint2d& from, const AcGePoint2d& to) {
    const AcGeVector2d direction = (to - from).normal();
    AcGePoint2dArray part;
    for (std::size_t i = 0; i < polygon.size(); ++i) {
        const AcGePoint2d& point = polygon[i];
        const AcGePoint2d& next = polygon[(i + 1) % polygon.size()];
        const double height = direction.cross(point - from);
        const double nextHeight = direction.cross(next - from);
        // A point on the border stays, whatever rounding makes of it.
        const bool isInside = height >= -CoordinateNoise;
        const bool isNextInside = nextHeight >= -CoordinateNoise;
        if (isInside) part.push_back(point);
        // A point within the noise band counts as inside and is kept, so it stands for the
        // crossing itself. Otherwise heights 3 and -1 put the new corner at 3 / 4 of the way.
        if (isInside != isNextInside && std::min(std::abs(height), std::abs(nextHeight)) > CoordinateNoise)
            part.push_back(point + (next - point) * (height / (height - nextHeight)));
    }
    return part;
}

}  // namespace

AcGePoint2dArray ClipPolygon(const AcGePoint2dArray& polygon, const AcGePoint2dArray& convexBoundary) {
    const double inside = SignedArea(convexBoundary);
    if (inside == 0) return {};
    AcGePoint2dArray rest = polygon;
    if (IsRepeated(polygon)) rest.pop_back();
    for (std::size_t i = 0; i < convexBoundary.size(); ++i) {
        const AcGePoint2d& from = convexBoundary[i];
        const AcGePoint2d& to = convexBoundary[(i + 1) % convexBoundary.size()];
        // Swapping the ends puts the inside of a clockwise boundary on the left. A repeated
        // closing corner gives an edge without direction, which is passed over.
        if (from != to) rest = inside < 0 ? LeftPart(rest, to, from) : LeftPart(rest, from, to);
    }
    // What merely touches the boundary has no area inside.
    if (std::abs(SignedArea(rest)) <= CoordinateNoise) return {};
    if (IsRepeated(polygon)) rest.push_back(rest.front());
    return rest;
}
