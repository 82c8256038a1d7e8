#pragma once

#include "platform/geometry/Curves.h"

// A vertex of a polyline that may have arcs: the bulge, tan(sweep / 4), positive counter-clockwise,
// belongs to the piece that begins here.
struct BulgeVertex {
    AcGePoint2d point;
    double bulge = 0;

    bool operator==(const BulgeVertex&) const = default;
};
using BulgePath = std::vector<BulgeVertex>;

// The path's pieces, segments and arcs, as one curve. Pieces without length stay, so that piece i begins
// at vertex i.
std::unique_ptr<AcGeCompositeCurve2d> CurveOfPath(const BulgePath& path, bool closed);

struct CurveCrossing2d {
    AcGePoint2d point;
    double first = 0;   // parameter on the first curve
    double second = 0;  // parameter on the second curve
};

// Where two curves meet, in order along the first one, each place once. Stretches on which they lie on one
// another count with their two ends.
std::vector<CurveCrossing2d> Intersect(const AcGeCurve2d& first, const AcGeCurve2d& second,
                                       const AcGeTol& tol = {1e-6, 1e-6});
// The same for curves that may go on beyond their ends as their first and last pieces do: straights without
// end, arcs as whole circles. A closed curve has no ends to go on from.
std::vector<CurveCrossing2d> IntersectExtended(const AcGeCurve2d& first, bool extendFirst,
                                               const AcGeCurve2d& second, bool extendSecond,
                                               const AcGeTol& tol = {1e-6, 1e-6});

// The parallels of a path. A positive distance lies to the right of the direction of travel. Pieces that
// the distance swallows are left out and what crosses itself is cut away, so there may be none or several.
std::vector<BulgePath> OffsetPath(const BulgePath& path, bool closed, double distance);
std::vector<std::unique_ptr<AcGeCurve2d>> OffsetCurve(const AcGeCurve2d& curve, double distance);

// The pieces between the given points of the path, in order along it. Points off the path and points at
// its ends cut nothing.
std::vector<BulgePath> SplitPath(const BulgePath& path, const AcGePoint2dArray& points,
                                 const AcGeTol& tol = {1e-6, 1e-6});

// The area inside a path that returns to its start as the last vertex's bulge says: with 0 by a straight.
// Never negative.
double AreaOfPath(const BulgePath& path);

// The segment that touches two circles and joins their arcs in the directions of travel: it leaves the
// first as the first turns and reaches the second as the second turns. None when one circle lies inside
// the other.
std::optional<AcGeLineSeg2d> CommonTangent(const AcGeCircArc2d& first, const AcGeCircArc2d& second);

// Points of the curve between two parameters, both included, so near to each other that no chord is
// farther from the curve than `deviation`. Every corner between is among them.
std::vector<AcGePointOnCurve2d> SamplePoints(const AcGeCurve2d& curve, double from, double to,
                                             double deviation);

// The part of a polygon that lies inside another, convex one. Vertices inside keep their coordinates to
// the last bit.
AcGePoint2dArray ClipPolygon(const AcGePoint2dArray& polygon, const AcGePoint2dArray& convexBoundary);
