#include "terrain/cdt/Profile.h"

#include "host/geometry/Arc2d.h"
#include "host/geometry/PolyArc2d.h"
#include "terrain/cdt/Heights.h"
#include "terrain/cdt/Insertion.h"
#include "terrain/cdt/Traversal.h"

#include <algorithm>
#include <functional>

namespace cdt {
namespace {

// Where a piece of the path meets an edge.
struct Meeting {
    double length;  // from the start of the piece
    c_Point25d point;
    c_cdtEdge* edge;
    bool isGround;  // the surface has a height there
};

// The pieces answer two questions: whether a point lies on them within the tolerance, and at which shares of
// the way from a to b they cross it.

class StraightPiece {
public:
    StraightPiece(const c_Point2d& from, const c_Point2d& to)
        : m_from(from), m_to(to), m_length(from.GetDistanceTo(to)) {}

    double GetLength() const { return m_length; }
    double GetLengthAt(const c_Point2d& p) const {
        return ((p.x - m_from.x) * (m_to.x - m_from.x) + (p.y - m_from.y) * (m_to.y - m_from.y)) / m_length;
    }
    bool Passes(const c_Point2d& p) const {
        return std::abs(GetDistanceBeside(p)) < PointTolerance && IsWithin(GetLengthAt(p));
    }
    template <typename Take>
    void Cross(const c_Point2d& a, const c_Point2d& b, Take take) const {
        const double besideA = GetDistanceBeside(a), besideB = GetDistanceBeside(b);
        // An edge that the path runs along is met at its ends alone.
        if (std::max(std::abs(besideA), std::abs(besideB)) < PointTolerance) return;
        if ((besideA < 0) != (besideB < 0)) take(besideA / (besideA - besideB));
    }
    bool IsWithin(double length) const {
        return length > -PointTolerance && length < m_length + PointTolerance;
    }

private:
    double GetDistanceBeside(const c_Point2d& p) const { return SideValue(m_from, m_to, p) / m_length; }

    c_Point2d m_from;
    c_Point2d m_to;
    double m_length;
};

class ArcPiece {
public:
    explicit ArcPiece(const c_Arc2d& arc) : m_arc(arc), m_length(arc.GetLength()) {}

    double GetLength() const { return m_length; }
    double GetLengthAt(const c_Point2d& p) const { return m_arc.GetLengthAtPoint(p); }
    bool Passes(const c_Point2d& p) const {
        return std::abs(m_arc.centre.GetDistanceTo(p) - m_arc.radius) < PointTolerance &&
               IsWithin(GetLengthAt(p));
    }
    template <typename Take>
    void Cross(const c_Point2d& a, const c_Point2d& b, Take take) const {
        const double dx = b.x - a.x, dy = b.y - a.y, length = a.GetDistanceTo(b);
        const double toCentreX = m_arc.centre.x - a.x, toCentreY = m_arc.centre.y - a.y;
        const double foot = (toCentreX * dx + toCentreY * dy) / length;
        const double beside = (toCentreX * dy - toCentreY * dx) / length;
        if (std::abs(beside) > m_arc.radius) return;
        const double half = std::sqrt((m_arc.radius - beside) * (m_arc.radius + beside));
        for (const double along : {foot - half, foot + half}) {
            if (along > 0 && along < length) take(along / length);
        }
    }
    bool IsWithin(double length) const { return length < m_length + PointTolerance; }

private:
    c_Arc2d m_arc;
    double m_length;
};

// Follows one path through the mesh.
class Profiler {
public:
    Profiler(c_cdtMesh& mesh, ct_trStacPoints& points, c_cdtEdgeStack& crossed, double stac)
        : m_mesh(mesh), m_points(points), m_crossed(crossed), m_stac(stac) {}

    void AddVertex(const c_Point2d& p) {
        double z;
        if (GetHeight(m_mesh, p, m_hint, z)) m_points.AddPoint(m_stac, z, p);
    }

    void Follow(const c_Point2d& from, const c_Point2d& to, double bulge) {
        c_Arc2d arc;
        if (bulge != 0 && arc.SetByBulge(from, to, bulge)) {
            Follow(ArcPiece(arc), from, to);
        } else {
            Follow(StraightPiece(from, to), from, to);
        }
    }

private:
    template <typename Piece>
    void Follow(const Piece& piece, const c_Point2d& from, const c_Point2d& to) {
        const double length = piece.GetLength();
        bool isEndReported = true;  // a piece without length ends where the one before did
        if (length >= PointTolerance) {
            FindMeetings(piece, from);
            isEndReported = AddMeetings(length);
        }
        m_stac += length;
        if (!isEndReported) AddVertex(to);
    }

    // Spreads from the triangles in which the piece starts or enters the frame over all that it touches. The
    // order doesn't matter, so neither a vertex on the way nor rounding can lead astray.
    template <typename Piece>
    void FindMeetings(const Piece& piece, const c_Point2d& from) {
        m_meetings.clear();
        const c_cdtTraversal traversal(m_mesh);
        c_cdtEdgeStack entered;
        const auto enter = [&](c_cdtEdge* e) {
            if (traversal.Enter(e)) entered.push_back(e);
        };
        int kind;
        if (c_cdtEdge* start = Locate(m_mesh, from, m_hint, kind)) enter(start);
        for (c_cdtEdge* side : m_mesh.frame) {
            if (Meet(piece, side->sym)) enter(side->sym);
        }
        while (!entered.empty()) {
            c_cdtEdge* e = entered.back();
            entered.pop_back();
            for (c_cdtEdge* x : {e, e->Lnext(), e->Lprev()}) {
                if (Meet(piece, x)) enter(x->sym);
            }
        }
    }

    template <typename Piece>
    bool Meet(const Piece& piece, c_cdtEdge* e) {
        const std::size_t before = m_meetings.size();
        const c_Point25d &a = *e->org, &b = *e->Dest();
        for (const c_Point25d* end : {&a, &b}) {
            if (piece.Passes(*end)) {
                m_meetings.push_back({piece.GetLengthAt(*end), *end, e, !m_mesh.IsCorner(end)});
            }
        }
        piece.Cross(a, b, [&](double share) {
            const c_Point25d p = PointOn(e, share);
            const double length = piece.GetLengthAt(p);
            if (!piece.IsWithin(length) || p.IsEqual(a) || p.IsEqual(b)) return;
            m_meetings.push_back({length, p, e, IsDataEdge(m_mesh, e)});
        });
        return m_meetings.size() > before;
    }

    // Reports each place once. True when the end of the piece was among them.
    bool AddMeetings(double pieceLength) {
        // Every edge was met from both sides, and those that meet in one place differ by rounding.
        std::sort(m_meetings.begin(), m_meetings.end(),
                  [](const Meeting& a, const Meeting& b) { return a.length < b.length; });
        if (!m_meetings.empty()) m_hint = m_meetings.back().edge;
        const auto end = m_meetings.end();
        for (auto first = m_meetings.begin(); first != end;) {
            const auto next = std::find_if(
                first, end, [&](const Meeting& one) { return one.length - first->length >= PointTolerance; });
            const auto ground = std::find_if(first, next, std::mem_fn(&Meeting::isGround));
            const Meeting& meeting = ground == next ? *first : *ground;
            first = next;
            // The start was reported as the end of what came before.
            if (meeting.length < PointTolerance) continue;
            m_crossed.push_back(meeting.edge);
            if (!meeting.isGround) continue;
            m_points.AddPoint(m_stac + meeting.length, meeting.point);
            if (meeting.length > pieceLength - PointTolerance) return true;
        }
        return false;
    }

    c_cdtMesh& m_mesh;
    ct_trStacPoints& m_points;
    c_cdtEdgeStack& m_crossed;
    double m_stac;
    c_cdtEdge* m_hint = nullptr;
    std::vector<Meeting> m_meetings;
};

}  // namespace

void ProfileAlongPolyArc(c_cdtMesh& mesh, const c_PolyArc2d& path, ct_trStacPoints& points,
                         c_cdtEdgeStack& crossed, double startStac) {
    const auto isUsable = [](const c_PolyArcPoint2d& p) {
        return IsUsablePoint({p.x, p.y, 0}) && std::isfinite(p.bulge);
    };
    if (path.empty() || !std::all_of(path.begin(), path.end(), isUsable)) return;

    Profiler profiler(mesh, points, crossed, startStac);
    profiler.AddVertex(path.front().GetPoint());
    for (std::size_t i = 0; i + 1 < path.size(); ++i) {
        profiler.Follow(path[i].GetPoint(), path[i + 1].GetPoint(), path[i].bulge);
    }
}

}  // namespace cdt
