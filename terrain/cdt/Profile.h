#pragma once

#include "terrain/cdt/Mesh.h"
#include "terrain/cdt/StacPoints.h"

class c_PolyArc2d;

namespace cdt {

// The ground line under a path: appends a point wherever the path crosses an edge of the surface, and at the
// path's vertices, each place once and in the order of travel. A vertex of the surface on the way gives its
// own height. Where the path leaves the data region, or the frame, there are no points.
//
// Stations are lengths along the path counted from startStac. `crossed` receives every edge that was crossed,
// those at the frame included.
void ProfileAlongPolyArc(c_cdtMesh& mesh, const c_PolyArc2d& path, ct_trStacPoints& points,
                         c_cdtEdgeStack& crossed, double startStac);

}  // namespace cdt
