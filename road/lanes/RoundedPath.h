#pragma once

#include "platform/geometry/CurveOperations.h"

#include <optional>

class AcDbPolyline;
struct LaneFillet;

// The stretch of a path between two lengths from its start, without pieces that are too short to have a
// direction.
BulgePath PartOfPath(const BulgePath& path, double from = 0, double to = INFINITY);

// The distance from a to where the line's normals at a and b meet: on an arc, its radius. False for points
// off the line, and where the normals are parallel.
bool GetNormalsMeetDistance(const AcDbPolyline& line, const AcGePoint2d& a, const AcGePoint2d& b,
                            double* distance);

// Rounds the corner at which one leg ends and the next begins, and gives the arc. The legs are cut back to
// it, and the fillet gets the measure that wasn't given: its tangent length is that on the taper, which is
// the leg after the corner or the one before. None, with nothing changed, when the legs have no room for it.
std::optional<BulgePath> RoundCorner(BulgePath& before, BulgePath& after, bool taperFollows,
                                     LaneFillet& fillet);
