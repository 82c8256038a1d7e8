#pragma once

#include "terrain/cdt/Mesh.h"

namespace cdt {

// Makes the way from p1 to p2 a chain of constrained edges, whatever lies between them: vertices within the
// tolerance become part of it, and where it crosses an older constraint both get a vertex, at the height of
// the older one. An end at which there is no vertex yet becomes one.
//
// The result leaves the vertex at p1. Null when the ends are equal or an end lies outside the frame.
c_cdtEdge* InsertSegment(c_cdtMesh& mesh, const c_Point25d& p1, const c_Point25d& p2, c_cdtEdge* hint);

// Sets the height of a vertex on e from those of the two ends.
void InterpolateOnEdge(const c_cdtEdge* e, c_Point25d* vertex);

}  // namespace cdt
