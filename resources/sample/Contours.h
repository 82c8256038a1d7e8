#pragma once

#include "platform/geometry/CurveOperations.h"

#include <functional>
#include <vector>

// The lines on which a ground has one height, through the cells of a grid that begins at (0, 0).
std::vector<BulgePath> ContoursOf(const std::function<double(double, double)>& height, double level,
                                  double length, double width, double cell);
