#pragma once

#include "platform/geometry/CurveOperations.h"

// Adds a stretch of the ellipse centre + major * cos(t) + minor * sin(t), from one t to the other (either
// way), as arcs that pass into each other without a corner. They are so near that no scale shows a
// difference, and the box around them is that of the ellipse. The last vertex ends the stretch.
void AppendEllipse(const AcGePoint2d& centre, const AcGeVector2d& major, const AcGeVector2d& minor,
                   double from, double to, BulgePath& path);
