#pragma once

#include "host/geometry/Point2d.h"

#include <span>
#include <string_view>
#include <vector>

// A surface through points and break lines, triangulated over GTS. Coordinates are metres.
//
// When GTS fails, only the operation does. The triangulation is lost with it: every later operation gives
// false or does nothing, as for one that couldn't be made.
struct DmrHandle;

// Where a break line crosses an older one, whose height the ground has there, at another height.
struct BreakLineCrossing {
    c_Point25d place;
    double otherHeight;
};

// For points in the given rectangle, and somewhat beyond it. Never null; the caller destroys it.
DmrHandle* DmrCreate(double xMin, double yMin, double xMax, double yMax);
void DmrDestroy(DmrHandle* dmr);
bool DmrIsBuilt(const DmrHandle* dmr);

// False where a point stands already, which keeps its height.
bool DmrAddPoint(DmrHandle* dmr, double x, double y, double z);
// The same for many, one after the other; several times faster while the surface has no point yet.
void DmrAddPoints(DmrHandle* dmr, std::span<const c_Point25d> points);
// False where no point stands.
bool DmrSetZ(DmrHandle* dmr, double x, double y, double z);
// A break line between two points, which are added where none stands, and through those a hair beside the way
// (PointTolerance). It shares a point with older ones on its way, at their height; the places where its own
// differs are appended. False, with nothing added, when an end lies too far out.
bool DmrAddConstraint(DmrHandle* dmr, double x1, double y1, double z1, double x2, double y2, double z2,
                      std::vector<BreakLineCrossing>& crossings);

// False, with z untouched, outside the points.
bool DmrGetZ(DmrHandle* dmr, double x, double y, double& z);
// Appends where a straight way crosses edges between points: the length from its start, and the height there.
bool DmrCrossEdges(DmrHandle* dmr, const c_Point2d& from, const c_Point2d& to, std::vector<c_Point2d>& out);
// Each triangle as a closed 3D polyline, coloured as the layer.
void DmrDrawTriangles(DmrHandle* dmr, std::string_view layer);
