#pragma once

#include "terrain/cdt/Mesh.h"

namespace cdt {

// Makes the way from p1 to p2 a chain of constrained edges, whatever lies between them: vertices within the
// tolerance become part of it, and where it crosses an older constraint both get a vertex, at the height of
// the older one. An end at which there is no vertex yet becomes one.
//
// The result leaves the vertex at p1. Null when the ends are equal or an end lies outside the frame.
c_cdtEdge* InsertSegment(c_cdtMesh& mesh, const c_Point25d& p1, const c_Point25d& p2, c_cdtEdge* hint);

// The same for one edge of a chain that a triangulation had before. It runs straight between its ends,
// however near to it other vertices lie, so that the ground comes back as it was. Edges of one triangulation
// meet nothing on their way; what others may meet is limited: `mostPieces` goes down by each piece that an
// edge is made of, and at 0 the rest isn't laid.
c_cdtEdge* RestoreEdge(c_cdtMesh& mesh, const c_Point25d& p1, const c_Point25d& p2, c_cdtEdge* hint,
                       std::int64_t& mostPieces);

}  // namespace cdt
