#pragma once

#include "host/geometry/Point2d.h"

#include <cstdint>

namespace cdt {

enum EdgeFlag : std::uint8_t {
    CDT_SECOND_HALF = 1,  // set on one of the two halves of every edge
    CDT_CONSTRAINED = 2,  // a break line runs along the edge; always on both halves
    CDT_HULL = 4,         // the data region lies on the right of this half and ends here
    CDT_INSIDE = 16,      // the face on the left belongs to the data region
};

// One direction of an edge of the triangulation, with the triangle on its left. The two halves of an edge
// lie side by side in memory, in one cache line.
//
// The steps below lead counter-clockwise around the left triangle or the origin, "previous" the other way.
// The outer halves of the frame have no triangle on their left and no `next`: a step through them isn't
// allowed.
struct c_cdtEdge {
    c_cdtEdge* next;  // around the left triangle
    c_cdtEdge* sym;   // the same edge in the other direction
    c_Point25d* org;  // null while the edge isn't in use
    std::uint8_t flags;
    std::uint16_t stamp;   // of the last traversal that came here
    std::uint32_t number;  // means nothing to the mesh: for those who copy it

    bool Has(EdgeFlag flag) const { return flags & flag; }
    c_Point25d* Dest() const { return sym->org; }

    c_cdtEdge* Lnext() const { return next; }
    c_cdtEdge* Lprev() const { return next->next; }
    c_cdtEdge* Onext() const { return next->next->sym; }
};

// The corner of the left triangle that isn't on the edge.
inline c_Point25d* Apex(const c_cdtEdge* e) {
    return e->next->next->org;
}

// The place at a share of the way along e, with its height.
inline c_Point25d PointOn(const c_cdtEdge* e, double share) {
    const c_Point25d &a = *e->org, &b = *e->Dest();
    return {a.x + share * (b.x - a.x), a.y + share * (b.y - a.y), a.z + share * (b.z - a.z)};
}

}  // namespace cdt
