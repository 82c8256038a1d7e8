#pragma once

#include "terrain/cdt/Edge.h"
#include "terrain/cdt/Pools.h"
#include "terrain/cdt/Predicates.h"

#include <array>
#include <cstdint>
#include <vector>

namespace cdt {

using c_cdtEdgeStack = std::vector<c_cdtEdge*>;

// A constrained Delaunay triangulation inside a rectangular frame. Its four corners are vertices like others,
// only that they stand for no ground: the triangles without a corner are the data region, the only place
// where the surface has heights.
//
// Whatever is done to a mesh, every triangle stays strictly counter-clockwise, and no edge but the
// constrained ones can be turned to bring the triangles nearer to equilateral.
struct c_cdtMesh {
    enum { LL, UL, UR, LR };

    // Edges refer to the corners of their own mesh: a copy is only good for being given back to it.
    explicit c_cdtMesh(c_cdtPools& pools) : pools(&pools) {}

    bool IsCorner(const c_Point25d* vertex) const {
        return reinterpret_cast<std::uintptr_t>(vertex) - reinterpret_cast<std::uintptr_t>(corners.data()) <
               sizeof corners;
    }

    // The edge where the last search for a place ended and the next one starts; always in use.
    c_cdtEdge* last = nullptr;
    // The outer halves of the frame: LL to UL, UL to UR, UR to LR, LR to LL.
    std::array<c_cdtEdge*, 4> frame{};
    c_cdtPools* pools;
    // Lower left, upper left, upper right, lower right.
    std::array<c_Point25d, 4> corners;

    std::int64_t vertexCount = 0;      // without the corners
    std::uint32_t random = 1;          // state of the walks' choices
    std::uint16_t traversalStamp = 0;  // of the latest traversal
};

// Makes the empty frame of two triangles between the corners, which the caller has set.
void InitFrame(c_cdtMesh& mesh);

c_cdtEdge* NewEdge(c_cdtMesh& mesh, c_Point25d* from, c_Point25d* to);

// Links three halves that close a counter-clockwise triangle, and keeps the marks of the data region and of
// its hull. A half whose old triangle is gone must have no `next` by then.
void MakeFace(c_cdtMesh& mesh, c_cdtEdge* a, c_cdtEdge* b, c_cdtEdge* c);

// Turns e into the other diagonal of the quadrilateral that its two triangles form.
void Flip(c_cdtMesh& mesh, c_cdtEdge* e);

// Whether e is no constraint, and the triangles on both sides would be better with the other diagonal.
inline bool ShouldFlip(const c_cdtEdge* e) {
    const c_cdtEdge* t = e->sym;
    return !e->Has(CDT_CONSTRAINED) && e->next && t->next && InCircle(*t->org, *e->org, *Apex(t), *Apex(e));
}

// Turns the given edges, and those around every edge turned, until none should be turned. Empties the stack.
void Legalise(c_cdtMesh& mesh, c_cdtEdgeStack& edges);

}  // namespace cdt
