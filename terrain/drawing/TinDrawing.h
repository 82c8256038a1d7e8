#pragma once

#include <cstdint>
#include <vector>

class c_ModelSpaceWriter;
class c_PolyArc2d;
class c_PolyLine2d;
struct c_BoundBox3d;

// Pictures of a triangulation. Without a frame it has none: nothing is drawn then, and the result is false
// or 0. A window or a list of polygons may be null.
namespace cdt {

class c_cdtSurface;

// The triangles with a part in the window, or all: those at the frame, where there is no ground, are grey.
// With insideOnly they stay away. Gives their number.
std::int64_t DrawTriangles(c_cdtSurface& surface, c_ModelSpaceWriter& writer, const c_BoundBox3d* window,
                           bool insideOnly);
// The break lines that have an end in the window, or all.
bool DrawConstraints(const c_cdtSurface& surface, c_ModelSpaceWriter& writer, const c_BoundBox3d* window);

// Both draw the line around the ground, each on its own layer. False when there is no ground.
bool DrawBoundary(c_cdtSurface& surface, c_ModelSpaceWriter& writer);
bool DrawHullOutline(c_cdtSurface& surface, c_ModelSpaceWriter& writer);

// The points that lie in the window or in one of the polygons; with neither there are none. Gives their
// number, which is smaller when the user broke it off.
std::int64_t DrawPoints(const c_cdtSurface& surface, c_ModelSpaceWriter& writer, const c_BoundBox3d* window,
                        const std::vector<c_PolyLine2d*>* polygons);

// The path, the points of its ground line and the edges that it crosses. Gives the number of these.
int DrawIntersections(c_cdtSurface& surface, c_ModelSpaceWriter& writer, const c_PolyArc2d& path);

// For testing: all triangles, break lines and the boundary, in place of those that it drew before.
bool DrawTest(c_cdtSurface& surface);

// For testing: prints an edge and its neighbours. Edges have numbers from 1 on; rotation 2 is the other half.
bool ShowEdge(const c_cdtSurface& surface, std::uint32_t number, std::int32_t rotation);
// The same for the edge between two places in the plan.
bool ShowEdgesOnSegment(const c_cdtSurface& surface, double x1, double y1, double x2, double y2);

}  // namespace cdt
