#pragma once

#include "platform/database/entities/Polylines.h"

// Hands the host's own curves and polylines over to the modules and back. What is made here belongs to no
// drawing.

std::unique_ptr<AcGePolyline2d> NewAcGePolyline2d(const AcGePoint2dArray& points);

// Without their bulges. Those of a closed polyline end where they begin.
AcGePoint2dArray VerticesOf(const AcDbPolyline& polyline);

// The same, with points along each arc so near to each other that no chord is farther from it than that. Once
// there are `most` of them, which takes a damaged drawing, further arcs become their chords.
AcGePoint2dArray ShapeOf(const AcDbPolyline& polyline, double deviation, std::size_t most = SIZE_MAX);

// A polyline along the curve. Of a composite curve's pieces it takes arcs and segments, and the end of the
// last piece whatever its kind.
std::unique_ptr<AcDbPolyline> NewAcDbPolylineFromCurve2d(const AcGeCurve2d& curve);

// Gives in `out` the curve made longer at its start and its end, or shorter for negative lengths. Only
// segments, and composite curves that begin and end with one, can be extended; for others it is false.
bool ExtendCurve2d(const AcGeCurve2d& curve, double extendStart, double extendEnd,
                   std::unique_ptr<AcGeCurve2d>& out);

// The nearest foot of a perpendicular from p; false when there is none on the curve.
bool GetNormalPoint(const AcGeCurve2d& curve, const AcGePoint2d& p, AcGePointOnCurve2d& pointOnCurve);

// The foot, or else the nearest point, which is given in any case; false when that is an end of the curve.
bool IsClosestPointInside(const AcGeCurve2d& curve, const AcGePoint2d& p, AcGePointOnCurve2d& pointOnCurve);

// Appends the parallels of one polyline to another, one after the other. A positive distance lies to the
// right of the direction of travel.
void AppendOffsetPolyline(const AcDbPolyline& source, double distance, AcDbPolyline& target);

// The height y at x of a line through points ordered by x: 0 when found, -1 for an x before the line and 1
// for one behind it, which leave y alone.
int GetYAtXInPointArray(const AcGePoint2dArray& points, double x, double& y);
