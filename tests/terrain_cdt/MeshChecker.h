/*
 * Checks a finished mesh from outside, without the predicates it was built with. The constructor
 * collects the edges, vertices and constraints; FindFault then walks both halves of the edges,
 * testing links, orientation, flags and circles, and ends with counts and areas for the mesh as a
 * whole. HasConstraint and CountConstraints work on the collected constraints alone. The checker
 * keeps pointers into the surface's mesh, so the surface must outlive it, and after a change to
 * the mesh a new checker is needed.
 */
#pragma once

#include "terrain/cdt/Surface.h"

#include <cmath>
#include <map>
#include <set>
#include <sstream>
#include <string>
#include <vector>

// Finds out whether a triangulation is one, with arithmetic of its own: numbers of 113 bits, in which the
// questions asked here have no rounding worth speaking of.
class MeshChecker {
public:
    explicit MeshChecker(const cdt::c_cdtSurface& surface) : m_mesh(*surface.GetMesh()) {
        m_mesh.pools->ForEachEdge([&](cdt::c_cdtEdge* e) {
            m_edges.push_back(e);
            if (!e->Has(cdt::CDT_CONSTRAINED)) return;
            // Entered from both ends, so that HasConstraint can walk an edge either way and finds
            // an entry for whatever vertex it reaches.
            m_constraints[e->org].push_back(e->Dest());
            m_constraints[e->Dest()].push_back(e->org);
        });
        m_mesh.pools->ForEachVertexRun([&](c_Point25d* first, std::size_t count) {
            for (std::size_t i = 0; i < count; ++i) m_vertices.insert(first + i);
        });
    }

    // What is wrong first; empty when all is well.
    std::string FindFault() const {
        std::set<const c_Point25d*> used;
        std::size_t faces = 0;
        Number area = 0;
        for (const cdt::c_cdtEdge* first : m_edges) {
            for (const cdt::c_cdtEdge* e : {first, static_cast<const cdt::c_cdtEdge*>(first->sym)}) {
                if (e->sym->sym != e) return Fault("halves aren't linked", e);
                if (!m_mesh.IsCorner(e->org) && !m_vertices.contains(e->org)) return Fault("dead vertex", e);
                used.insert(e->org);
                if (e->Has(cdt::CDT_CONSTRAINED) != e->sym->Has(cdt::CDT_CONSTRAINED)) {
                    return Fault("half a constraint", e);
                }
                // A half without a next edge has no triangle on its side. That is allowed on the
                // outside of the frame alone, and there is nothing more to test on such a half.
                if (!e->next) {
                    if (!IsFrame(e)) return Fault("no triangle", e);
                    if (e->flags & (cdt::CDT_INSIDE | cdt::CDT_HULL)) return Fault("marked outside", e);
                    continue;
                }
                const cdt::c_cdtEdge *n = e->next, *p = n->next;
                // Coming back to e after three steps proves that the face has three sides.
                if (!p || p->next != e) return Fault("open triangle", e);
                if (n->org != e->Dest() || p->org != n->Dest()) return Fault("torn triangle", e);
                const Number twiceArea = Turn(*e->org, *n->org, *p->org);
                if (twiceArea <= 0) return Fault("triangle turned over", e);
                // A triangle is met three times, once from each side, so a sixth of the doubled
                // area is added each time. An area of 6 gives 12 / 6 = 2, three times over. The
                // faces are counted threefold as well.
                area += twiceArea / 6;
                ++faces;
                if (e->Has(cdt::CDT_INSIDE) != IsGround(e)) return Fault("wrong region", e);
                // The hull mark belongs on the outer half: its own triangle touches a corner of
                // the frame, the one across doesn't. The test of sym->next must come before
                // IsGround(e->sym), which needs a triangle there.
                if (e->Has(cdt::CDT_HULL) != (!IsGround(e) && e->sym->next && IsGround(e->sym))) {
                    return Fault("wrong hull", e);
                }
                // Constrained edges are exempt, since they have to stay even where the other
                // diagonal would suit the circles better.
                if (!e->Has(cdt::CDT_CONSTRAINED) && e->sym->next && IsInCircle(e)) {
                    return Fault("edge should be turned", e);
                }
            }
        }
        const std::size_t points = m_vertices.size();
        if (static_cast<std::size_t>(m_mesh.vertexCount) != points) return "vertices miscounted";
        if (used.size() != points + 4) return "vertices outside the mesh";
        // Follows from Euler's formula for n points inside a frame of four corners: 3n + 5 edges
        // and 2n + 2 triangles. Without points that is four sides and a diagonal, 5 edges and 2
        // triangles; one point makes it 8 and 4.
        if (m_edges.size() != 3 * points + 5 || faces != 3 * (2 * points + 2)) return "triangles missing";
        const c_Point25d &low = m_mesh.corners[cdt::c_cdtMesh::LL],
                         &high = m_mesh.corners[cdt::c_cdtMesh::UR];
        const Number frame = (Number(high.x) - low.x) * (Number(high.y) - low.y);
        // All counter-clockwise and together as large as the frame: none lies over another.
        if (std::abs(static_cast<double>(area / frame - 1)) > 1e-12) return "triangles don't fill the frame";
        if (!m_mesh.last->org) return "last edge is gone";
        return "";
    }

    // Whether constrained edges lead from p1 to p2 and stay within the distance from the straight line.
    bool HasConstraint(const c_Point2d& p1, const c_Point2d& p2, double distance = 1e-4) const {
        // A search from all vertices near p1, as several may lie within the distance. A line from
        // (0, 0) to (10, 0) may be split at (4, 0), but a detour over (4, 1) is not followed.
        // Testing the vertices is enough: a straight edge between two points near the segment
        // stays near it.
        std::vector<const c_Point25d*> reached;
        std::set<const c_Point25d*> seen;
        for (const auto& [vertex, ends] : m_constraints) {
            if (vertex->GetDistanceTo(p1) < distance) reached.push_back(vertex);
        }
        while (!reached.empty()) {
            const c_Point25d* vertex = reached.back();
            reached.pop_back();
            if (vertex->GetDistanceTo(p2) < distance) return true;
            // Constraints can form loops; without this the walk might never end.
            if (!seen.insert(vertex).second) continue;
            for (const c_Point25d* end : m_constraints.at(vertex)) {
                if (GetDistanceToSegment(*end, p1, p2) < distance) reached.push_back(end);
            }
        }
        return false;
    }

    std::size_t CountConstraints() const {
        std::size_t ends = 0;
        for (const auto& [vertex, others] : m_constraints) ends += others.size();
        // An edge was entered at both its ends. Pieces are counted, not inserted lines: one line
        // split by a vertex counts as two.
        return ends / 2;
    }

private:
    using Number = __float128;

    bool IsFrame(const cdt::c_cdtEdge* e) const {
        return std::find(m_mesh.frame.begin(), m_mesh.frame.end(), e) != m_mesh.frame.end();
    }
    bool IsGround(const cdt::c_cdtEdge* e) const {
        return !m_mesh.IsCorner(e->org) && !m_mesh.IsCorner(e->Dest()) && !m_mesh.IsCorner(cdt::Apex(e));
    }

    static Number Turn(const c_Point2d& a, const c_Point2d& b, const c_Point2d& c) {
        // Twice the signed area, positive when c lies to the left of the way from a to b: (0, 0),
        // (1, 0), (0, 1) gives 1. The coordinates are widened before subtracting, so that the
        // differences don't round as doubles.
        return (Number(b.x) - a.x) * (Number(c.y) - a.y) - (Number(b.y) - a.y) * (Number(c.x) - a.x);
    }

    // Whether the corner beyond e lies in the circle of e's triangle, by more than rounding.
    static bool IsInCircle(const cdt::c_cdtEdge* e) {
        const c_Point2d& d = *cdt::Apex(e->sym);
        Number x[3], y[3], square[3], sum = 0, size = 0;
        int i = 0;
        for (const c_Point2d* p : {e->org, e->Dest(), cdt::Apex(e)}) {
            x[i] = Number(p->x) - d.x;
            y[i] = Number(p->y) - d.y;
            square[i] = x[i] * x[i] + y[i] * y[i];
            ++i;
        }
        // The in-circle determinant with d as origin, positive inside for a counter-clockwise
        // triangle. For (1, 0), (0, 1), (-1, 0) and d = (0, 0) the terms are 1, 0 and 1; for d =
        // (0, -1) they are 4, -8 and 4, which makes 0, on the circle. The limit grows with the
        // terms, so either diagonal passes for four points on a circle.
        for (i = 0; i < 3; ++i) {
            const int j = (i + 1) % 3, k = (i + 2) % 3;
            const Number term = square[i] * (x[j] * y[k] - x[k] * y[j]);
            sum += term;
            size += term < 0 ? -term : term;
        }
        return sum > size * 1e-28;
    }

    static double GetDistanceToSegment(const c_Point2d& p, const c_Point2d& a, const c_Point2d& b) {
        const double dx = b.x - a.x, dy = b.y - a.y;
        // Needs a and b to differ. HasConstraint sees to that: with p1 equal to p2 it returns
        // before it measures.
        const double share = ((p.x - a.x) * dx + (p.y - a.y) * dy) / (dx * dx + dy * dy);
        const double nearest = std::clamp(share, 0.0, 1.0);
        return p.GetDistanceTo({a.x + nearest * dx, a.y + nearest * dy});
    }

    static std::string Fault(const char* what, const cdt::c_cdtEdge* e) {
        std::ostringstream text;
        // Enough digits to give back exactly the same doubles when a failure is replayed.
        text.precision(17);
        text << what << " at (" << e->org->x << ", " << e->org->y << ") - (" << e->Dest()->x << ", "
             << e->Dest()->y << ")";
        return text.str();
    }

    const cdt::c_cdtMesh& m_mesh;
    std::vector<cdt::c_cdtEdge*> m_edges;
    std::set<const c_Point25d*> m_vertices;
    std::map<const c_Point25d*, std::vector<const c_Point25d*>> m_constraints;
};
