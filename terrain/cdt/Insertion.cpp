#include "terrain/cdt/Insertion.h"

#include "terrain/cdt/Predicates.h"

#include <algorithm>
#include <initializer_list>

namespace cdt {
namespace {

bool IsInFace(const c_cdtEdge* e, const c_Point2d& p) {
    return e->next && SideValue(*e->org, *e->Dest(), p) <= 0 && SideValue(*e->Dest(), *Apex(e), p) <= 0 &&
           SideValue(*Apex(e), *e->org, p) <= 0;
}

// Looks at every triangle.
c_cdtEdge* SearchEverywhere(const c_cdtMesh& mesh, const c_Point2d& p) {
    c_cdtEdge* found = nullptr;
    mesh.pools->ForEachEdge([&](c_cdtEdge* e) {
        if (!found && IsInFace(e, p)) found = e;
        if (!found && IsInFace(e->sym, p)) found = e->sym;
    });
    return found;
}

// Whether an edge is to be left on the right when two ways are open. Chance keeps a walk from going around in
// circles, which triangles between break lines make possible. The choices are the same in every run.
bool Toss(c_cdtMesh& mesh) {
    mesh.random = mesh.random * 1103515245 + 12345;
    return mesh.random & 0x10000;
}

// Moves e towards p until p lies in its left triangle or on the border of it. True when it got there, or to
// the end of the frame, where e becomes null. Every step crosses an edge that has p strictly on its other
// side.
bool Walk(c_cdtMesh& mesh, const c_Point2d& p, c_cdtEdge*& e, int mostSteps) {
    if (SideValue(*e->org, *e->Dest(), p) > 0) e = e->sym;
    for (int steps = 0; steps < mostSteps; ++steps) {
        if (!e->next) {
            e = nullptr;
            return true;
        }
        const c_Point25d &a = *e->org, &b = *e->Dest(), &c = *Apex(e);
        const bool beyondNext = SideValue(b, c, p) > 0;
        const bool beyondPrevious = SideValue(c, a, p) > 0;
        if (!beyondNext && !beyondPrevious) return true;
        if (beyondNext && (!beyondPrevious || Toss(mesh))) {
            e = e->Lnext()->sym;
        } else {
            e = e->Lprev()->sym;
        }
    }
    return false;
}

// The edge that starts nearest to p, of e and a sample. With so many in it, looking through the sample takes
// about as long as the walk that is then left.
c_cdtEdge* FindNearer(const c_cdtMesh& mesh, const c_Point2d& p, c_cdtEdge* e) {
    const double samples = std::cbrt(static_cast<double>(mesh.vertexCount));
    const auto step = static_cast<std::size_t>(1 + 3 * samples * samples);
    double nearest = e->org->GetDistanceTo(p);
    const auto compare = [&](c_cdtEdge* other) {
        const double distance = other->org->GetDistanceTo(p);
        if (distance >= nearest) return;
        nearest = distance;
        e = other;
    };
    mesh.pools->ForEachEdge(compare, step);
    return e;
}

// The triangle with p in it or on its border, or null outside the frame.
c_cdtEdge* WalkTo(c_cdtMesh& mesh, const c_Point2d& p, c_cdtEdge* e) {
    constexpr int FarAway = 50;
    // Only a mesh like a comb makes a walk as long as this; looking everywhere then costs about the same.
    constexpr int LongestWalk = 100000;

    if (Walk(mesh, p, e, FarAway)) return e;
    e = FindNearer(mesh, p, e);
    return Walk(mesh, p, e, LongestWalk) ? e : SearchEverywhere(mesh, p);
}

// Whether the line of e passes p within the tolerance. Cheaper than IsOnEdge, and true whenever that is.
bool PassesNear(const c_cdtEdge* e, const c_Point2d& p) {
    const c_Point2d &a = *e->org, &b = *e->Dest();
    const double dx = b.x - a.x, dy = b.y - a.y;
    const double side = (a.y - p.y) * dx - (a.x - p.x) * dy;
    return side * side < PointTolerance * PointTolerance * (dx * dx + dy * dy);
}

// The half-edge that leaves a vertex equal to p, looked for behind e as far as edges come near p.
c_cdtEdge* FindVertexBehind(const c_cdtEdge* e, const c_Point2d& p) {
    if (!PassesNear(e, p) || !IsOnEdge(p, e) || !e->sym->next) return nullptr;
    c_cdtEdge *left = e->sym->next, *right = left->next;
    if (right->org->IsEqual(p)) return right;
    c_cdtEdge* found = FindVertexBehind(left, p);
    return found ? found : FindVertexBehind(right, p);
}

// The half-edge that leaves a vertex equal to p, which lies in the triangle of e. The vertex may be behind an
// edge that runs between the two.
c_cdtEdge* FindVertexAt(c_cdtEdge* e, const c_Point2d& p) {
    c_cdtEdge *n = e->next, *q = n->next;
    for (c_cdtEdge* x : {e, n, q}) {
        if (x->org->IsEqual(p)) return x;
    }
    for (c_cdtEdge* x : {e, n, q}) {
        if (c_cdtEdge* found = FindVertexBehind(x, p)) return found;
    }
    return nullptr;
}

c_cdtEdge* SplitFace(c_cdtMesh& mesh, c_cdtEdge* e, c_Point25d* vertex) {
    c_cdtEdge *n = e->next, *p = n->next;
    c_cdtEdge* a = NewEdge(mesh, vertex, e->org);
    c_cdtEdge* b = NewEdge(mesh, vertex, n->org);
    c_cdtEdge* c = NewEdge(mesh, vertex, p->org);
    MakeFace(mesh, a, e, b->sym);
    MakeFace(mesh, b, n, c->sym);
    MakeFace(mesh, c, p, a->sym);
    return a;
}

// Turns the edges around a new vertex until the triangles are right again, and returns the half-edge given.
c_cdtEdge* LegaliseAround(c_cdtMesh& mesh, c_cdtEdge* spoke) {
    c_cdtEdge* e = spoke;
    do {
        while (ShouldFlip(e->next)) Flip(mesh, e->next);
        e = e->Onext();
    } while (e != spoke);
    return spoke;
}

}  // namespace

c_cdtEdge* Locate(c_cdtMesh& mesh, const c_Point2d& p, c_cdtEdge* hint, int& kind) {
    c_cdtEdge* e = WalkTo(mesh, p, hint && hint->org ? hint : mesh.last);
    if (!e) return nullptr;
    c_cdtEdge* atVertex = FindVertexAt(e, p);
    kind = atVertex ? CDT_AT_ORG : CDT_IN_FACE;
    mesh.last = atVertex ? atVertex : e;
    return mesh.last;
}

c_cdtEdge* FindEdgeFrom(c_cdtMesh& mesh, const c_Point25d* vertex, c_cdtEdge* hint) {
    if (!hint || !hint->org) hint = mesh.last;
    if (hint->org == vertex) return hint;
    if (hint->Dest() == vertex && hint->sym->next) return hint->sym;
    // The vertex is a corner of every triangle in which it lies.
    c_cdtEdge* e = WalkTo(mesh, *vertex, hint);
    while (e->org != vertex) e = e->next;
    return e;
}

bool IsUsablePoint(const c_Point25d& p) {
    static_assert(-CDT_DELETED_Z > MaxCoordinate);
    return std::abs(p.x) <= MaxCoordinate && std::abs(p.y) <= MaxCoordinate && std::abs(p.z) <= MaxCoordinate;
}

c_Point25d* NewVertex(c_cdtMesh& mesh, const c_Point25d& p) {
    c_Point25d* vertex = mesh.pools->AllocVertex();
    *vertex = p;
    return vertex;
}

c_cdtEdge* InsertVertexDelaunay(c_cdtMesh& mesh, c_Point25d* vertex, c_cdtEdge* hint) {
    int kind;
    c_cdtEdge* e = Locate(mesh, *vertex, hint, kind);
    if (!e || kind != CDT_IN_FACE) return nullptr;

    const auto sides = {e, e->Lprev(), e->Lnext()};
    for (c_cdtEdge* x : sides) {
        const bool isOn = SideValue(*x->org, *x->Dest(), *vertex) == 0;
        if (isOn && !x->sym->next) return nullptr;
        if (isOn || (x->Has(CDT_CONSTRAINED) && IsOnEdge(*vertex, x) && CanSplit(x, *vertex))) {
            return SplitEdge(mesh, x, vertex);
        }
    }
    ++mesh.vertexCount;
    return mesh.last = LegaliseAround(mesh, SplitFace(mesh, e, vertex));
}

bool IsOnEdge(const c_Point2d& p, const c_cdtEdge* e) {
    const double toOrg = p.GetDistanceTo(*e->org), toDest = p.GetDistanceTo(*e->Dest());
    if (toOrg < PointTolerance || toDest < PointTolerance) return true;
    const double length = e->org->GetDistanceTo(*e->Dest());
    return toOrg <= length && toDest <= length &&
           std::abs(SideValue(*e->org, *e->Dest(), p)) < PointTolerance * length;
}

bool CanSplit(const c_cdtEdge* e, const c_Point2d& p) {
    for (const c_cdtEdge* x : {e, static_cast<const c_cdtEdge*>(e->sym)}) {
        if (!x->next) return false;
        const c_Point2d &a = *x->org, &b = *x->Dest(), &c = *Apex(x);
        if (SideValue(b, c, p) >= 0 || SideValue(c, a, p) >= 0) return false;
    }
    return true;
}

c_cdtEdge* SplitEdge(c_cdtMesh& mesh, c_cdtEdge* e, c_Point25d* vertex) {
    c_cdtEdge *n = e->next, *p = n->next;
    c_cdtEdge* t = e->sym;
    c_cdtEdge *u = t->next, *w = u->next;
    c_cdtEdge* toOrg = NewEdge(mesh, vertex, e->org);
    c_cdtEdge* toLeft = NewEdge(mesh, vertex, p->org);
    c_cdtEdge* toRight = NewEdge(mesh, vertex, w->org);
    const auto constraint = static_cast<std::uint8_t>(e->flags & CDT_CONSTRAINED);
    toOrg->flags |= constraint;
    toOrg->sym->flags |= constraint;

    e->org = vertex;
    t->next = nullptr;
    MakeFace(mesh, e, n, toLeft->sym);
    MakeFace(mesh, toLeft, p, toOrg->sym);
    MakeFace(mesh, toOrg, u, toRight->sym);
    MakeFace(mesh, toRight, w, t);
    ++mesh.vertexCount;
    // A bent constraint can make even the new edges wrong.
    c_cdtEdgeStack changed{n, p, u, w, toLeft, toRight};
    Legalise(mesh, changed);
    return mesh.last = e;
}

}  // namespace cdt
