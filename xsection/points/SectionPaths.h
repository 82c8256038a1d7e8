#pragma once

#include "host/geometry/Line2d.h"
#include "host/geometry/Point2d.h"

#include <optional>
#include <span>

// The questions that evaluating a section asks of its lines, thousands of times. They work on the points as
// they lie, and build no curve.

using SectionPath = std::span<const AcGePoint2d>;

// One buffer for all who look at an element's path for a moment: the path is good until the next one does.
AcGePoint2dArray& PathBuffer();

// With the tolerances of c_Line2d, as is the next.
bool IsOnPath(SectionPath path, const AcGePoint2d& point);
// The crossing that is nearest to the line's first point, or to another.
std::optional<AcGePoint2d> NearestCrossing(SectionPath path, const c_Line2d& line);
std::optional<AcGePoint2d> NearestCrossing(SectionPath path, const c_Line2d& line, const c_Point2d& sought);

// The first place along `path` where it meets the other one, as the host finds it for two polylines.
std::optional<AcGePoint2d> FirstCrossing(SectionPath path, SectionPath other);

// The vertices that lie between two points of the path, in the order from `from` to `to`. None when one of
// the two is farther from the path than the tolerance.
std::optional<AcGePoint2dArray> VerticesBetween(SectionPath path, const AcGePoint2d& from,
                                                const AcGePoint2d& to, double tolerance);

// How high the point is over the nearest piece that runs from left to right across its x. None when there is
// no such piece, when there is one above and one below, or when the point lies within an upright one.
std::optional<double> HeightOverPath(SectionPath path, const AcGePoint2d& point);
// The height of the path's highest place at x or, where it doesn't reach that far, at the end that is nearer.
// None for fewer than two points.
std::optional<double> TopOfPath(SectionPath path, double x);
// The height at x of a layer's line, which runs from left to right between the faces at its ends. Beyond
// those it goes on as it falls. None for one that is nothing but faces.
std::optional<double> HeightOfLayer(SectionPath path, double x);
// How high the point is over that place, whichever way the path runs. None beyond the path's ends.
std::optional<double> HeightOverTop(SectionPath path, const AcGePoint2d& point);
