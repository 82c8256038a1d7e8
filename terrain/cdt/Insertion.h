#pragma once

#include "terrain/cdt/Mesh.h"

namespace cdt {

// How a place lies on the half-edge found for it.
enum LocationKind {
    CDT_IN_FACE = 0,  // in the left triangle or on its border, and at none of its corners
    CDT_AT_ORG = 1,   // at the origin
};

// Finds the place p. The search walks from `hint`, or from where the last one ended when it is null or gone:
// the nearer, the faster. Null outside the frame. A vertex that equals p in the plan is always found, and the
// half-edge then leaves it.
c_cdtEdge* Locate(c_cdtMesh& mesh, const c_Point2d& p, c_cdtEdge* hint, int& kind);

// A half-edge that leaves a vertex of the mesh.
c_cdtEdge* FindEdgeFrom(c_cdtMesh& mesh, const c_Point25d* vertex, c_cdtEdge* hint);

// Whether a surface can hold the point: numbers within all measure, and no height that means "not in use".
bool IsUsablePoint(const c_Point25d& p);

// Takes a vertex from the pools. It counts once it is in the mesh.
c_Point25d* NewVertex(c_cdtMesh& mesh, const c_Point25d& p);

// Puts a vertex from the pools into the mesh. Null, with nothing changed, outside the frame or when another
// vertex is there already; else a half-edge that leaves the new vertex. A break line that passes within the
// tolerance bends through the vertex, which keeps its height.
c_cdtEdge* InsertVertexDelaunay(c_cdtMesh& mesh, c_Point25d* vertex, c_cdtEdge* hint);

// Whether p lies on e or within the tolerance beside it.
bool IsOnEdge(const c_Point2d& p, const c_cdtEdge* e);

// Whether e can bend through p without turning a triangle beside it over.
bool CanSplit(const c_cdtEdge* e, const c_Point2d& p);

// Puts a vertex on e, both pieces of which keep its constraint, and turns the edges around. The result
// leaves the vertex.
c_cdtEdge* SplitEdge(c_cdtMesh& mesh, c_cdtEdge* e, c_Point25d* vertex);

}  // namespace cdt
