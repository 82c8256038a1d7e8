#include "terrain/cdt/Removal.h"

#include "terrain/cdt/Insertion.h"

#include <queue>

namespace cdt {
namespace {

// The hole that a removed vertex leaves, as the ring of the edges around it. It is filled ear by ear: an ear
// is the triangle between an edge and the next one.
class c_cdtEarRing {
public:
    c_cdtEarRing(c_cdtMesh& mesh, const c_Point2d& gone, const c_cdtEdgeStack& border)
        : m_mesh(mesh), m_gone(gone), m_count(border.size()) {
        for (std::size_t i = 0; i < m_count; ++i) {
            m_nodes.push_back({border[i], (i + 1) % m_count, (i + m_count - 1) % m_count, 0});
        }
        for (std::size_t i = 0; i < m_count; ++i) SetEarKey(i);
    }

    // Appends the new edges to `made`.
    void Fill(c_cdtEdgeStack& made) {
        std::size_t left = 0;
        for (; m_count > 3; --m_count) {
            Node& node = m_nodes[FindMinEar()];
            Node& next = m_nodes[node.next];
            c_cdtEdge* across = NewEdge(m_mesh, next.edge->Dest(), node.edge->org);
            MakeFace(m_mesh, next.edge, across, node.edge);
            made.push_back(across);

            left = node.next;
            next.edge = across->sym;
            next.previous = node.previous;
            m_nodes[node.previous].next = node.next;
            node.edge = nullptr;
            SetEarKey(node.previous);
            SetEarKey(node.next);
        }
        const Node& node = m_nodes[left];
        MakeFace(m_mesh, node.edge, m_nodes[node.next].edge, m_nodes[node.previous].edge);
    }

private:
    struct Node {
        c_cdtEdge* edge;
        std::size_t next;
        std::size_t previous;
        double key;
    };
    using Candidate = std::pair<double, std::size_t>;

    // The ear whose circle reaches least towards the removed vertex is a triangle of the surface without it.
    // One that would cut the vertex's place off from the rest of the hole is no candidate: the rest must stay
    // in sight from there. There is always another one.
    void SetEarKey(std::size_t i) {
        Node& node = m_nodes[i];
        const c_Point2d &a = *node.edge->org, &b = *node.edge->Dest(), &c = *m_nodes[node.next].edge->Dest();
        const double side = SideValue(a, b, c);
        if (side >= 0 || SideValue(a, c, m_gone) > 0) {
            node.key = NAN;
            return;
        }
        node.key = InCircleDet(a, b, c) / -side;
        m_candidates.push({node.key, i});
    }

    // Positive when the removed vertex lies in the circle through the three.
    double InCircleDet(const c_Point2d& a, const c_Point2d& b, const c_Point2d& c) const {
        const double ax = a.x - m_gone.x, ay = a.y - m_gone.y;
        const double bx = b.x - m_gone.x, by = b.y - m_gone.y;
        const double cx = c.x - m_gone.x, cy = c.y - m_gone.y;
        return (ax * ax + ay * ay) * (bx * cy - cx * by) + (bx * bx + by * by) * (cx * ay - ax * cy) +
               (cx * cx + cy * cy) * (ax * by - bx * ay);
    }

    // Of equal ears the first of the ring.
    std::size_t FindMinEar() {
        while (true) {
            const auto [key, i] = m_candidates.top();
            if (m_nodes[i].edge && m_nodes[i].key == key) return i;
            m_candidates.pop();
        }
    }

    c_cdtMesh& m_mesh;
    c_Point2d m_gone;
    std::size_t m_count;
    std::vector<Node> m_nodes;
    std::priority_queue<Candidate, std::vector<Candidate>, std::greater<>> m_candidates;
};

// Removes all edges that end at the origin of `spoke` and fills the hole.
c_cdtEdge* RemoveSpokes(c_cdtMesh& mesh, c_cdtEdge* spoke) {
    c_cdtEdgeStack spokes, border;
    c_cdtEdge* x = spoke;
    do {
        spokes.push_back(x);
        border.push_back(x->next);
        x = x->Onext();
    } while (x != spoke);

    const c_Point2d gone = *spoke->org;
    for (c_cdtEdge* e : border) e->next = nullptr;
    for (c_cdtEdge* e : spokes) mesh.pools->FreeEdgePair(e);
    c_cdtEarRing(mesh, gone, border).Fill(border);
    mesh.last = border.back();
    // The order of the ears is only as good as rounding lets it be; and a break line that ended here kept
    // edges of the border as they were.
    Legalise(mesh, border);
    return mesh.last;
}

}  // namespace

c_cdtEdge* RemoveVertex(c_cdtMesh& mesh, const c_Point2d& p, c_cdtEdge* hint) {
    int kind;
    c_cdtEdge* e = Locate(mesh, p, hint, kind);
    if (!e || kind != CDT_AT_ORG || mesh.IsCorner(e->org)) return nullptr;
    c_Point25d* vertex = e->org;
    RemoveSpokes(mesh, e);
    mesh.pools->FreeVertex(vertex);
    --mesh.vertexCount;
    return mesh.last;
}

void MoveCorner(c_cdtMesh& mesh, int corner, double x, double y) {
    c_Point25d& moved = mesh.corners[corner];
    c_cdtEdge *&before = mesh.frame[(corner + 3) % 4], *&after = mesh.frame[corner];

    // A vertex at the old place takes over all edges of the corner...
    c_Point25d old = moved;
    for (c_cdtEdge* e = before->sym; e; e = e->next ? e->Onext() : nullptr) e->org = &old;
    moved.x = x;
    moved.y = y;
    c_cdtEdge* newBefore = NewEdge(mesh, before->org, &moved);
    c_cdtEdge* newAfter = NewEdge(mesh, &moved, after->Dest());
    c_cdtEdge* spoke = NewEdge(mesh, &old, &moved);
    MakeFace(mesh, before, spoke, newBefore->sym);
    MakeFace(mesh, after, newAfter->sym, spoke->sym);
    before = newBefore;
    after = newAfter;

    // ... and is then removed like any other. No triangle can turn over that way.
    RemoveSpokes(mesh, spoke);
}

}  // namespace cdt
