#pragma once

#include "terrain/cdt/Mesh.h"

namespace cdt {

// Takes out the vertex at p, which goes back to the pools, with all edges that end there. The hole is filled
// as if the vertex had never been. The result is a half-edge of the new triangles; null, with nothing
// changed, when there is no vertex.
c_cdtEdge* RemoveVertex(c_cdtMesh& mesh, const c_Point2d& p, c_cdtEdge* hint);

// Moves one side of the frame or two outwards: the corner (c_cdtMesh::LL ...) gets a new place. The frame
// must stay convex and hold all it held before.
void MoveCorner(c_cdtMesh& mesh, int corner, double x, double y);

}  // namespace cdt
