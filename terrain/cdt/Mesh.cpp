/*
 * Keeps triangles as rings of three half-edges; a half without `next` has no triangle on its side.
 * MakeFace closes a ring and updates the marks of its sides, also for InitFrame's first two
 * triangles. Legalise pops edges from a stack and lets Flip turn those that ShouldFlip picks.
 */
#include "terrain/cdt/Mesh.h"

namespace cdt {
namespace {

// The hull runs where a triangle of the region meets one outside it.
void MarkSide(c_cdtEdge* e, bool inside) {
    constexpr int RegionFlags = CDT_INSIDE | CDT_HULL;
    c_cdtEdge* beyond = e->sym;
    e->flags = static_cast<std::uint8_t>((e->flags & ~RegionFlags) | (inside ? CDT_INSIDE : 0));
    // The triangle beyond comes later, or there is none.
    if (!beyond->next) return;

    beyond->flags = static_cast<std::uint8_t>(beyond->flags & ~CDT_HULL);
    // The hull mark sits on the half whose triangle lies outside.
    if (inside == beyond->Has(CDT_INSIDE)) return;
    (inside ? beyond : e)->flags |= CDT_HULL;
}

void Link(c_cdtEdge* a, c_cdtEdge* b, c_cdtEdge* c) {
    a->next = b;
    b->next = c;
    c->next = a;
}

}  // namespace

void InitFrame(c_cdtMesh& mesh) {
    auto& [ll, ul, ur, lr] = mesh.corners;
    mesh.frame = {NewEdge(mesh, &ll, &ul), NewEdge(mesh, &ul, &ur), NewEdge(mesh, &ur, &lr),
                  NewEdge(mesh, &lr, &ll)};
    c_cdtEdge* diagonal = NewEdge(mesh, &ll, &ur);
    MakeFace(mesh, diagonal, mesh.frame[1]->sym, mesh.frame[0]->sym);
    MakeFace(mesh, diagonal->sym, mesh.frame[3]->sym, mesh.frame[2]->sym);
    mesh.last = diagonal;
}

c_cdtEdge* NewEdge(c_cdtMesh& mesh, c_Point25d* from, c_Point25d* to) {
    c_cdtEdge* e = mesh.pools->AllocEdgePair();
    e->org = from;
    e->sym->org = to;
    return e;
}

void MakeFace(c_cdtMesh& mesh, c_cdtEdge* a, c_cdtEdge* b, c_cdtEdge* c) {
    Link(a, b, c);
    const bool inside = !mesh.IsCorner(a->org) && !mesh.IsCorner(b->org) && !mesh.IsCorner(c->org);
    MarkSide(a, inside);
    MarkSide(b, inside);
    MarkSide(c, inside);
}

void Flip(c_cdtMesh& mesh, c_cdtEdge* e) {
    c_cdtEdge* t = e->sym;
    c_cdtEdge *n = e->next, *p = n->next;
    c_cdtEdge *u = t->next, *w = u->next;
    // With e from A to B, C the apex of e and D that of t, e will run from C to D, between the
    // triangles BCD and CAD.
    e->org = p->org;
    t->org = w->org;
    if (e->Has(CDT_INSIDE) && t->Has(CDT_INSIDE)) {
        // Most edges are turned in the middle of the region, where no mark changes.
        Link(n, e, w);
        Link(p, u, t);
        return;
    }
    // t still has the marks of its old triangle. Without `next` the first MakeFace passes over it,
    // and the second settles the mark between both.
    t->next = nullptr;
    MakeFace(mesh, n, e, w);
    MakeFace(mesh, p, u, t);
}

void Legalise(c_cdtMesh& mesh, c_cdtEdgeStack& edges) {
    while (!edges.empty()) {
        c_cdtEdge* e = edges.back();
        edges.pop_back();
        if (!ShouldFlip(e)) continue;
        // The turn gives these four sides a new opposite vertex, so their test may now end
        // differently.
        edges.insert(edges.end(), {e->Lnext(), e->Lprev(), e->sym->Lnext(), e->sym->Lprev()});
        Flip(mesh, e);
    }
}

}  // namespace cdt
