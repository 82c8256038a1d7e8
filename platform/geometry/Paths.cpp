/*
 * Works on paths of vertices, each with the bulge of the segment that follows it: makes a curve of
 * them, cuts them at given points and measures the area they enclose. Cutting first turns the
 * points that lie on the path into vertices, then deals the vertices out to the pieces.
 */
#include "platform/geometry/PathPiece.h"

#include <algorithm>

std::unique_ptr<AcGeCompositeCurve2d> CurveOfPath(const BulgePath& path, bool closed) {
    AcGeCompositeCurve2d::Pieces pieces;
    // Adds to i rather than subtracting from size(), which would wrap for an empty path. A closed
    // path gets one more segment, from the last vertex to the first, with the last one's bulge.
    for (std::size_t i = 0; i + (closed ? 0 : 1) < path.size(); ++i) {
        const AcGePoint2d& start = path[i].point;
        const AcGePoint2d& end = path[(i + 1) % path.size()].point;
        if (const auto arc = AcGeCircArc2d::ofBulge(start, end, path[i].bulge))
            pieces.push_back(arc->copy());
        else
            pieces.push_back(std::make_unique<AcGeLineSeg2d>(start, end));
    }
    return std::make_unique<AcGeCompositeCurve2d>(std::move(pieces));
}

namespace {

// Makes p, which lies on the path, a vertex of it and gives its index; none for a point off the path.
std::optional<std::size_t> MakeVertex(BulgePath& path, const AcGePoint2d& p, const AcGeTol& tol) {
    double least = INFINITY;
    std::size_t index = 0;
    for (std::size_t i = 0; i + 1 < path.size(); ++i) {
        const double distance =
            PathPiece::between(path[i].point, path[i + 1].point, path[i].bulge).distanceTo(p);
        if (distance >= least) continue;
        least = distance;
        index = i;
    }
    if (least > tol.equalPoint) return {};
    // A vertex within the tolerance is used again, so that no tiny segment arises beside it.
    if (p.isEqualTo(path[index].point, tol)) return index;
    if (p.isEqualTo(path[index + 1].point, tol)) return index + 1;

    const PathPiece piece = PathPiece::between(path[index].point, path[index + 1].point, path[index].bulge);
    const double along = piece.nearestTo(p);
    // A half circle, bulge 1, cut in the middle becomes two segments of bulge tan(pi / 8) = 0.414.
    // `piece` is a copy and still holds the whole segment when the second bulge is computed.
    path[index].bulge = piece.part(0, along).bulge();
    path.insert(path.begin() + index + 1, {p, piece.part(along, piece.length()).bulge()});
    return index + 1;
}

// The area between a chord of length 1 and its bow, by the bulge.
double AreaOfBow(double bulge) {
    const double square = bulge * bulge;
    // The exact formula loses a flat bow in rounding.
    if (std::abs(bulge) < 1e-2) return bulge / 3 + bulge * square / 15;
    // For a half circle, bulge 1, this is pi / 8. The sign follows the bulge.
    return ((1 + square) * (1 + square) * std::atan(bulge) - bulge * (1 - square)) / (8 * square);
}

}  // namespace

std::vector<BulgePath> SplitPath(const BulgePath& path, const AcGePoint2dArray& points, const AcGeTol& tol) {
    if (path.empty()) return {};
    BulgePath rest = path;
    AcGePoint2dArray cuts;
    // Keeps points, not indices, since a later insertion would shift those. They are copied from
    // the path itself, so the exact comparison below finds them.
    for (const AcGePoint2d& p : points)
        if (const auto vertex = MakeVertex(rest, p, tol)) cuts.push_back(rest[*vertex].point);

    std::vector<BulgePath> pieces(1);
    for (std::size_t i = 0; i < rest.size(); ++i) {
        pieces.back().push_back(rest[i]);
        const bool isInside = i > 0 && i + 1 < rest.size();
        if (!isInside || std::find(cuts.begin(), cuts.end(), rest[i].point) == cuts.end()) continue;
        // The vertex belongs to both pieces: as an end it has no segment behind it, as a start it
        // keeps its bulge.
        pieces.back().back().bulge = 0;
        pieces.push_back({rest[i]});
    }
    return pieces;
}

double AreaOfPath(const BulgePath& path) {
    double area = 0;
    for (std::size_t i = 0; i < path.size(); ++i) {
        // Seen from the first vertex: national coordinates would drown the area in their square.
        const AcGeVector2d from = path[i].point - path.front().point;
        const AcGeVector2d to = path[(i + 1) % path.size()].point - path.front().point;
        const AcGeVector2d chord = to - from;
        // Adds signed triangles from the first vertex and the bows. Two vertices 2 apart, each
        // with bulge 1, have no triangle but two bows of 4 * pi / 8, together pi, the unit circle.
        area += from.cross(to) / 2 + chord.dot(chord) * AreaOfBow(path[i].bulge);
    }
    // A clockwise path sums up to a negative area.
    return std::abs(area);
}
