/*
 * Turns the boundary groups of a hatch into loops of vertices with bulges, writes such loops back,
 * and shifts the raw groups without decoding them into loops. ReadHatchBoundary hands the text to
 * a BoundaryReader, which works through it in its constructor: group 92 begins a loop, whose
 * groups are then read either as vertices or as edges. The groups of an edge gather in one Edge,
 * which becomes vertices when the next edge, the next loop or the end comes. Lines, arcs, ellipses
 * and whole splines leave out their end point, since the following edge starts there.
 */
#include "platform/database/entities/HatchBoundary.h"

#include "platform/database/dxf/DxfText.h"
#include "platform/database/entities/EllipsePath.h"

#include <algorithm>
#include <string_view>

namespace {

constexpr int LoopOfVertices = 2;
constexpr int Ellipse = 3;  // as a kind of edge

// Splits the arc into halves, as one bulge can't express a full circle. A bulge is the tangent of
// a quarter of the angle it spans, so for half the sweep that is sweep / 8: a full circle becomes
// two vertices with tan(45 degrees) = 1 each, a clockwise one two with -1.
void AppendArc(const AcGeCircArc2d& arc, BulgePath& path) {
    const double half = std::abs(arc.sweep()) / 2;
    const double bulge = std::tan(arc.sweep() / 8);
    path.push_back({arc.pointAt(0), bulge});
    path.push_back({arc.pointAt(half), bulge});
}

// A point of a B-spline, by corner cutting between the control points that reach it.
AcGePoint2d PointOfSpline(int degree, const std::vector<double>& knots, const AcGePoint2dArray& controls,
                          std::size_t span, double t) {
    AcGePoint2dArray points(controls.begin() + span - degree, controls.begin() + span + 1);
    // Each round goes from the back, so that points[i - 1] still holds the value of the round
    // before.
    for (int round = 1; round <= degree; ++round)
        for (int i = degree; i >= round; --i) {
            // With degree 1, knots 0 0 1 1 and span 1, t = 0.25 lies between the knots 0 and 1, so
            // the point is a quarter of the way from the first control point to the second.
            const double from = knots[span - degree + i];
            const double to = knots[span + 1 + i - round];
            // Repeated knots leave no distance to divide by.
            const double share = to > from ? (t - from) / (to - from) : 0;
            points[i] = points[i - 1] + (points[i] - points[i - 1]) * share;
        }
    return points[degree];
}

void AppendSpline(int degree, const std::vector<double>& knots, const AcGePoint2dArray& controls,
                  BulgePath& path) {
    // PointOfSpline takes knots and control points by index without checking, so degree and counts
    // must agree first: 4 control points of degree 3 need 8 knots. Otherwise the control points
    // themselves serve as a rough outline.
    const bool isWhole = degree >= 1 && degree < 10 && controls.size() > std::size_t(degree) &&
                         knots.size() == controls.size() + degree + 1;
    if (!isWhole) {
        for (const AcGePoint2d& point : controls) path.push_back({point, 0});
        return;
    }
    constexpr int PiecesToASpan = 12;
    // A span between repeated knots has no length and adds nothing. Any other gives 12 points,
    // from its start to 11/12 of its length; what follows supplies its end.
    for (std::size_t span = degree; span < controls.size(); ++span) {
        const double length = knots[span + 1] - knots[span];
        for (int i = 0; i < PiecesToASpan && length > 0; ++i)
            path.push_back(
                {PointOfSpline(degree, knots, controls, span, knots[span] + length * i / PiecesToASpan), 0});
    }
}

// What one edge of a loop consists of; which of it counts depends on its kind.
struct Edge {
    int kind = 0;
    AcGePoint2d first;
    AcGePoint2d second;
    double size = 0;  // the radius, or the ratio of an ellipse
    double start = 0;
    double end = 0;
    bool isClockwise = false;
    int degree = 0;
    std::vector<double> knots;
    AcGePoint2dArray controls;

    void appendTo(BulgePath& path) const {
        // The angles of clockwise edges are measured clockwise.
        const double way = isClockwise ? -1 : 1;
        // Clockwise from 30 to 90 degrees gives from = -30 and a signed sweep of -60, which ends
        // at -90.
        const double from = way * start;
        const double sweep = end - start;
        switch (kind) {
            case 1:
                path.push_back({first, 0});
                return;
            case 2:
                return AppendArc({first, size, from, way * sweep}, path);
            case Ellipse: {
                const AcGeVector2d major{second.x, second.y};
                AppendEllipse(first, major, -major.right() * size, from, from + way * sweep, path);
                // The end is left to the next edge here too.
                path.pop_back();
                return;
            }
            case 4:
                return AppendSpline(degree, knots, controls, path);
        }
    }
};

class BoundaryReader {
public:
    // Stops at the first group that take refuses, so other groups may follow the boundary. The
    // last edge has no successor to end it, hence the call after the loop.
    explicit BoundaryReader(DxfScanner groups) {
        DxfItem item;
        groups.next(item);  // the number of loops
        while (groups.next(item) && take(item)) {
        }
        endEdge();
    }

    std::vector<BulgePath> takeLoops() {
        std::erase_if(m_loops, [](const BulgePath& loop) { return loop.empty(); });
        return std::move(m_loops);
    }

private:
    bool take(const DxfItem& item) {
        if (item.code == 92) {
            // The pending edge belongs to the loop before, so it has to be added there before a
            // new loop becomes the last.
            endEdge();
            m_loops.emplace_back();
            m_hasVertices = item.integer() & LoopOfVertices;
            return true;
        }
        if (m_loops.empty()) return false;
        return m_hasVertices ? takeOfVertices(item) : takeOfEdge(item);
    }

    bool takeOfVertices(const DxfItem& item) {
        BulgePath& loop = m_loops.back();
        switch (item.code) {
            case 10:
                // The vertex has y 0 and no bulge until 20 and 42 bring them.
                loop.push_back({{item.real(), 0}, 0});
                return true;
            case 20:
                if (!loop.empty()) loop.back().point.y = item.real();
                return true;
            case 42:
                if (!loop.empty()) loop.back().bulge = item.real();
                return true;
            case 72:  // whether there are bulges
            case 73:  // whether it is closed
            case 93:  // how many vertices
            case 97:  // the entities from which the loop was made: it stands on its own here
            case 330:
                return true;
        }
        return false;
    }

    bool takeOfEdge(const DxfItem& item) {
        switch (item.code) {
            case 72:
                // In a loop of edges 72 names the kind of the edge that begins, so the one
                // gathered so far is complete.
                endEdge();
                m_edge.kind = item.integer();
                return true;
            case 10:
                m_edge.first.x = item.real();
                // The kind must be known by now: for a spline each 10 adds a control point, which
                // the next 20 completes, and each 40 adds a knot.
                if (m_edge.kind == 4) m_edge.controls.push_back({item.real(), 0});
                return true;
            case 20:
                m_edge.first.y = item.real();
                if (!m_edge.controls.empty()) m_edge.controls.back().y = item.real();
                return true;
            case 11:
                m_edge.second.x = item.real();
                return true;
            case 21:
                m_edge.second.y = item.real();
                return true;
            case 40:
                m_edge.size = item.real();
                if (m_edge.kind == 4) m_edge.knots.push_back(item.real());
                return true;
            case 50:
                m_edge.start = item.angle();
                return true;
            case 51:
                m_edge.end = item.angle();
                return true;
            case 73:
                m_edge.isClockwise = item.integer() == 0;
                return true;
            case 94:
                m_edge.degree = item.integer();
                return true;
        }
        // Groups that may stand in a loop of edges but aren't used. A code neither here nor among
        // the cases above ends the reading.
        constexpr int ThatFollow[] = {12, 13, 22, 23, 42, 74, 93, 95, 96, 97, 330};
        return std::find(std::begin(ThatFollow), std::end(ThatFollow), item.code) != std::end(ThatFollow);
    }

    // An edge without a kind adds no vertices, so this does no harm before the first edge or after
    // a loop of vertices.
    void endEdge() {
        if (!m_loops.empty()) m_edge.appendTo(m_loops.back());
        m_edge = {};
    }

    std::vector<BulgePath> m_loops;
    Edge m_edge;
    bool m_hasVertices = false;
};

}  // namespace

std::vector<BulgePath> ReadHatchBoundary(std::string_view groups) {
    return BoundaryReader(DxfScanner(groups)).takeLoops();
}

void MoveHatchBoundary(std::string& groups, const AcGeVector2d& by) {
    std::string moved;
    int edge = 0;
    DxfScanner scanner(groups);
    for (DxfItem item; scanner.next(item);) {
        // In a loop of vertices 72 is 0 or 1, so it also clears an ellipse remembered from an
        // earlier loop.
        if (item.code == 72) edge = item.integer();
        // The axis of an ellipse counts from its centre.
        const bool isPlace = item.code % 10 == 0 || (item.code % 10 == 1 && edge != Ellipse);
        // This leaves 10 and 11 for x, 20 and 21 for y; other groups keep their text as it is.
        if (isPlace && item.code / 10 == 1)
            AppendGroup(moved, item.code, item.real() + by.x);
        else if (isPlace && item.code / 10 == 2)
            AppendGroup(moved, item.code, item.real() + by.y);
        else
            AppendGroup(moved, item.code, item.text);
    }
    groups = std::move(moved);
}

void WriteHatchBoundary(const std::vector<BulgePath>& loops, AcDbDxfFiler& filer) {
    constexpr int External = 1;
    filer.writeItem(91, static_cast<int>(loops.size()));
    for (const BulgePath& loop : loops) {
        const bool hasArcs = std::any_of(loop.begin(), loop.end(),
                                         [](const BulgeVertex& vertex) { return vertex.bulge != 0; });
        filer.writeItem(92, LoopOfVertices | External);
        filer.writeItem(72, hasArcs ? 1 : 0);
        filer.writeItem(73, 1);
        filer.writeItem(93, static_cast<int>(loop.size()));
        for (const BulgeVertex& vertex : loop) {
            filer.writePoint(10, vertex.point);
            // The bulge follows its point, because takeOfVertices gives it to the latest vertex.
            // Once one piece is an arc, straight ones get their 0 too, as 72 has announced bulges
            // for the whole loop.
            if (hasArcs) filer.writeItem(42, vertex.bulge);
        }
        filer.writeItem(97, 0);
    }
}
