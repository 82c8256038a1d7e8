#include "terrain/cdt/Constraints.h"

#include "terrain/cdt/Insertion.h"

#include <algorithm>

namespace cdt {
namespace {

void SetConstrained(c_cdtEdge* e) {
    e->flags |= CDT_CONSTRAINED;
    e->sym->flags |= CDT_CONSTRAINED;
}

// Triangulates the polygon on the left of `base`. Its other sides are the edges lo to hi + 1 of the chain,
// the first of which ends where the base starts. All of them see the base.
void TriangulatePolygon(c_cdtMesh& mesh, const c_cdtEdgeStack& chain, std::size_t lo, std::size_t hi,
                        c_cdtEdge* base) {
    while (lo < hi) {
        std::size_t apex = lo;
        for (std::size_t i = lo + 1; i <= hi; ++i) {
            if (InCircle(*base->org, *base->Dest(), *chain[apex]->org, *chain[i]->org)) apex = i;
        }
        c_cdtEdge* left = apex == lo ? chain[lo] : NewEdge(mesh, chain[apex]->org, base->org);
        c_cdtEdge* right = apex == hi ? chain[hi + 1] : NewEdge(mesh, base->Dest(), chain[apex]->org);
        MakeFace(mesh, base, right, left);

        // The longer part goes on here, so that the calls don't nest deeply.
        if (apex - lo > hi - apex) {
            if (apex < hi) TriangulatePolygon(mesh, chain, apex + 1, hi, right->sym);
            hi = apex - 1;
            base = left->sym;
        } else {
            if (apex > lo) TriangulatePolygon(mesh, chain, lo, apex - 1, left->sym);
            lo = apex + 1;
            base = right->sym;
        }
    }
    MakeFace(mesh, base, chain[lo + 1], chain[lo]);
}

void TriangulatePolygon(c_cdtMesh& mesh, const c_cdtEdgeStack& chain, c_cdtEdge* base) {
    for (c_cdtEdge* e : chain) e->next = nullptr;
    TriangulatePolygon(mesh, chain, 0, chain.size() - 2, base);
}

// Makes way for a new edge: the triangles that it crosses give way to new ones on both of its sides.
void RetriangulateCavity(c_cdtMesh& mesh, c_cdtEdge* newEdge, const c_cdtEdgeStack& crossed) {
    c_cdtEdgeStack left{crossed.front()->Lnext()}, right{crossed.front()->Lprev()};
    for (std::size_t i = 1; i < crossed.size(); ++i) {
        const c_cdtEdge* entered = crossed[i - 1]->sym;
        if (crossed[i] == entered->Lnext()) {
            left.push_back(entered->Lprev());
        } else {
            right.push_back(entered->Lnext());
        }
    }
    left.push_back(crossed.back()->sym->Lprev());
    right.push_back(crossed.back()->sym->Lnext());
    std::reverse(right.begin(), right.end());

    for (c_cdtEdge* e : crossed) mesh.pools->FreeEdgePair(e);
    TriangulatePolygon(mesh, left, newEdge);
    TriangulatePolygon(mesh, right, newEdge->sym);
    mesh.last = newEdge;
}

// A straight way between two vertices that is to become one constrained edge or several.
struct Way {
    c_Point25d* from;
    c_Point25d* to;

    double SideOf(const c_Point2d& p) const { return SideValue(*from, *to, p); }
    bool LeadsTowards(const c_Point2d& p) const {
        return (p.x - from->x) * (to->x - from->x) + (p.y - from->y) * (to->y - from->y) > 0;
    }
    bool IsShorterOver(const c_Point2d& p) const {
        const double length = from->GetDistanceTo(*to);
        return from->GetDistanceTo(p) < length && to->GetDistanceTo(p) < length;
    }
    // Whether p, on that side, belongs to the way within the tolerance.
    bool Passes(const c_Point2d& p, double side, double tolerance) const {
        return side == 0 || (std::abs(side) < tolerance * from->GetDistanceTo(*to) && IsShorterOver(p));
    }
    // Whether the way can lead over a vertex, and is shorter for it unless it ends there anyway.
    bool CanMeet(const c_Point25d* vertex) const {
        return vertex == from || vertex == to || IsShorterOver(*vertex);
    }
};

// Makes ways between vertices constrained edges. What is met on a way splits it into shorter ones, which are
// then made one after the other: a chain over near vertices may leave the straight line by the tolerance,
// but each of its edges is laid exactly.
class WayMaker {
public:
    WayMaker(c_cdtMesh& mesh, double tolerance) : m_mesh(mesh), m_tolerance(tolerance) {}

    // The result leaves `from`.
    c_cdtEdge* Make(c_Point25d* from, c_Point25d* to, std::int64_t& mostPieces) {
        c_cdtEdge* start = nullptr;
        for (Add({from, to}); !m_ways.empty() && mostPieces > 0; --mostPieces) {
            const Way way = m_ways.back();
            m_ways.pop_back();
            Make(way);
            if (way.from == from) start = m_mesh.last;
        }
        return FindEdgeFrom(m_mesh, from, start);
    }

private:
    void Add(const Way& way) {
        if (way.from != way.to) m_ways.push_back(way);
    }
    void Split(const Way& way, c_Point25d* vertex) {
        Add({vertex, way.to});
        Add({way.from, vertex});
    }

    void Make(const Way& way) {
        c_cdtEdge* const first = FindEdgeFrom(m_mesh, way.from, m_mesh.last);
        c_cdtEdge* e = first;
        do {
            const double side = way.SideOf(*e->Dest());
            if (side == 0 && way.LeadsTowards(*e->Dest())) {
                SetConstrained(e);
                m_mesh.last = e;
                Add({e->Dest(), way.to});
                return;
            }
            if (side > 0 && way.SideOf(*Apex(e)) < 0) return MakeThrough(way, e);
            e = e->Onext();
        } while (e != first);
    }

    // The way leaves its start through the left triangle of e.
    void MakeThrough(const Way& way, c_cdtEdge* e) {
        for (c_Point25d* vertex : {e->Dest(), Apex(e)}) {
            if (way.Passes(*vertex, way.SideOf(*vertex), m_tolerance)) return Split(way, vertex);
        }
        m_crossed.clear();
        c_cdtEdge* x = e->next;
        while (!x->Has(CDT_CONSTRAINED)) {
            m_crossed.push_back(x);
            const c_cdtEdge* entered = x->sym;
            c_Point25d* vertex = Apex(entered);
            if (vertex == way.to) return Close(way);
            const double side = way.SideOf(*vertex);
            if (way.Passes(*vertex, side, m_tolerance)) return Split(way, vertex);
            x = side > 0 ? entered->Lprev() : entered->Lnext();
        }
        Cross(way, x);
    }

    void Close(const Way& way) {
        c_cdtEdge* newEdge = NewEdge(m_mesh, way.from, way.to);
        SetConstrained(newEdge);
        RetriangulateCavity(m_mesh, newEdge, m_crossed);
    }

    // Lets the way and the older constraint that it crosses meet in a vertex.
    void Cross(const Way& way, c_cdtEdge* constraint) {
        const Way older{constraint->org, constraint->Dest()};
        const double right = way.SideOf(*older.from), left = way.SideOf(*older.to);
        const c_Point25d crossing = PointOn(constraint, right / (right - left));

        int kind;
        const c_cdtEdge* there = Locate(m_mesh, crossing, constraint, kind);
        c_Point25d* vertex = there && kind == CDT_AT_ORG ? there->org : nullptr;
        if (vertex && way.CanMeet(vertex) && older.CanMeet(vertex)) {
            Release(constraint);
        } else {
            vertex = NewVertex(m_mesh, crossing);
            if (CanSplit(constraint, *vertex)) {
                SplitEdge(m_mesh, constraint, vertex);
                return Split(way, vertex);
            }
            // A triangle beside the constraint is flatter than rounding allows to tell the two apart.
            Release(constraint);
            if (!InsertVertexDelaunay(m_mesh, vertex, m_mesh.last)) {
                m_mesh.pools->FreeVertex(vertex);
                return Add(older);
            }
        }
        Split(way, vertex);
        Split(older, vertex);
    }

    void Release(c_cdtEdge* constraint) {
        for (c_cdtEdge* e : {constraint, constraint->sym}) {
            e->flags = static_cast<std::uint8_t>(e->flags & ~CDT_CONSTRAINED);
        }
        c_cdtEdgeStack released{constraint};
        Legalise(m_mesh, released);
    }

    c_cdtMesh& m_mesh;
    double m_tolerance;
    std::vector<Way> m_ways;
    c_cdtEdgeStack m_crossed;
};

// The vertex at p, which is made when there is none yet. Null outside the frame.
c_Point25d* VertexAt(c_cdtMesh& mesh, const c_Point25d& p, c_cdtEdge* hint) {
    int kind;
    c_cdtEdge* e = Locate(mesh, p, hint, kind);
    if (!e) return nullptr;
    if (kind == CDT_AT_ORG) return e->org;
    c_Point25d* vertex = NewVertex(mesh, p);
    if (InsertVertexDelaunay(mesh, vertex, e)) return vertex;
    mesh.pools->FreeVertex(vertex);
    return nullptr;
}

c_cdtEdge* Insert(c_cdtMesh& mesh, const c_Point25d& p1, const c_Point25d& p2, c_cdtEdge* hint,
                  double tolerance, std::int64_t& mostPieces) {
    if (p1.IsEqual(p2)) return nullptr;
    c_Point25d* from = VertexAt(mesh, p1, hint);
    c_Point25d* to = from ? VertexAt(mesh, p2, nullptr) : nullptr;
    if (!to || to == from) return nullptr;
    return WayMaker(mesh, tolerance).Make(from, to, mostPieces);
}

}  // namespace

c_cdtEdge* InsertSegment(c_cdtMesh& mesh, const c_Point25d& p1, const c_Point25d& p2, c_cdtEdge* hint) {
    // Ever shorter ways come to an end, but rounding must not be trusted with that.
    std::int64_t mostPieces = 320000 + 4 * mesh.vertexCount;
    return Insert(mesh, p1, p2, hint, PointTolerance, mostPieces);
}

c_cdtEdge* RestoreEdge(c_cdtMesh& mesh, const c_Point25d& p1, const c_Point25d& p2, c_cdtEdge* hint,
                       std::int64_t& mostPieces) {
    return Insert(mesh, p1, p2, hint, 0, mostPieces);
}

}  // namespace cdt
