#pragma once

#include "terrain/cdt/Mesh.h"

namespace cdt {

// The height of the ground at a place; false where there is none. The search starts at `hint`, or at the
// latest one's end when it is null; then hint is where the next one nearby should start.
bool GetHeight(c_cdtMesh& mesh, const c_Point2d& p, c_cdtEdge*& hint, double& z);

// The height at a place inside a triangle, exact at its corners.
double InterpolateInTriangle(const c_Point25d& a, const c_Point25d& b, const c_Point25d& c,
                             const c_Point2d& p);

}  // namespace cdt
