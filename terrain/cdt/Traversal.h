#pragma once

#include "host/geometry/BoundBox3d.h"
#include "terrain/cdt/Mesh.h"

#include <functional>

namespace cdt {

// Whether the edge ends at real points only. It may still lie outside the data region, where the triangles on
// both of its sides reach to the frame.
inline bool IsDataEdge(const c_cdtMesh& mesh, const c_cdtEdge* e) {
    return !mesh.IsCorner(e->org) && !mesh.IsCorner(e->Dest());
}

// A pass over triangles that comes to none twice. Only one is under way in a mesh at any time.
class c_cdtTraversal {
public:
    explicit c_cdtTraversal(c_cdtMesh& mesh);

    // True the first time for the left triangle of e; false later, and when there is none.
    bool Enter(c_cdtEdge* e) const;

private:
    std::uint16_t m_stamp;
};

bool FaceOverlapsArea(const c_cdtEdge* e, const c_BoundBox3d& area);

// Calls visit(e) with one half-edge of every triangle that has a part in the area, or of all when the area is
// null or not valid. With insideOnly it stays in the data region, in the piece of it that it comes upon
// first: triangles at the frame can part the region.
void VisitTriangles(c_cdtMesh& mesh, const c_BoundBox3d* area, const std::function<void(c_cdtEdge*)>& visit,
                    bool insideOnly);

// The line around the data region runs clockwise, with the region on its right. Triangles at the frame can
// part the region: the result has one half-edge of the line around each piece.
std::vector<c_cdtEdge*> FindHullChains(c_cdtMesh& mesh);
// The half-edge that follows; each line closes.
c_cdtEdge* NextHullEdge(c_cdtEdge* e);

}  // namespace cdt
