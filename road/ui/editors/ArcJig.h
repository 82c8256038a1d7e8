#pragma once

#include "host/geometry/Point2d.h"

// Asks for the end of an arc that begins at `first` and passes `second`, and shows the arc meanwhile. False,
// with `third` untouched, when the user gives none.
bool GetArcThirdPoint(const c_Point2d& first, const c_Point2d& second, c_Point2d& third);
