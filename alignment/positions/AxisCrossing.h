#pragma once

#include "host/geometry/Point2d.h"
#include "platform/geometry/Points.h"

#include <optional>

class c_RuMnAlignment;

// Where the axis passes between the two of the points that are nearest to each other, of those between which
// it passes at all.
std::optional<c_Point2d> FindCrossingWithAxis(const c_RuMnAlignment& axis, const AcGePoint2dArray& points);
