#pragma once

#include "model/values/Parameter.h"
#include "platform/geometry/Points.h"

#include <array>

// The shape of a line of the base course, in plain numbers.

// A carriageway's seven points from left to right, or what lies under them; the crown is the middle one.
using CarriagewayOutline = std::array<AcGePoint2d, 7>;
// Rise over run from left to right, of the six pieces between them: second and first widening, the two halves
// of the lanes, first and second widening.
using Gradients = std::array<double, 6>;

// The least gradients turned the way the surface falls; where the surface is steeper, its own. A widening
// without width takes that of the piece inside it.
Gradients FollowSurface(const CarriagewayOutline& surface, Gradients least);

// The line with its crown at height 0. A crown that is placed by its distance makes the lanes' gradients a
// roof.
CarriagewayOutline BuildTamponShape(BaseCourseBreak crownPlace, double crownDistance,
                                    const CarriagewayOutline& surface, Gradients& gradients);

// Moves the line in height until it lies `thickness` under the asphalt's underside where the two are nearest.
void FitTamponShape(const AcGePoint2dArray& underside, CarriagewayOutline& outline, double thickness);
