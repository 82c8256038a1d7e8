#pragma once

#include "platform/geometry/Points.h"

#include <memory>
#include <span>

class AcDbPolyline;

// Polylines count as their vertices, and two vertices as one within PointTolerance. Those that are given back
// stand outside any drawing.

// The element's line up to where it meets an end of the addition, then the addition, then the rest of the
// line from where the addition last touches it. One that only touches the line's first vertex is put before
// it. Null when the two share no vertex.
std::unique_ptr<AcDbPolyline> JoinPolylines(const AcDbPolyline& element, const AcDbPolyline& addition);
// Straight sides alone, as an element can have them.
std::unique_ptr<AcDbPolyline> MakePolylineFromVertices(const AcDbPolyline& polyline);
// The same of one that takes the element's place, from whichever end it was drawn: begun where the element
// is.
std::unique_ptr<AcDbPolyline> MakePolylineAlong(const AcDbPolyline& element, const AcDbPolyline& polyline);

bool HaveCommonVertex(std::span<const AcGePoint2d> a, std::span<const AcGePoint2d> b);
// The first one there.
bool FindVertex(std::span<const AcGePoint2d> vertices, const AcGePoint2d& point, int& index);
