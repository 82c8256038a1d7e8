/*
 * Answers where polylines cross, which vertices lie between two points and how high a point is
 * over a line, by walking the pieces between neighbouring points. Cheap tests first skip pieces
 * that are off by more than ClearlyOff, and only the others get the exact geometry. A path of
 * fewer than two points has no pieces, so it mostly yields false or nothing; IsOnPath and
 * NearestCrossing treat a single point by itself.
 */
#include "xsection/points/SectionPaths.h"

#include "platform/geometry/CurveOperations.h"

#include <algorithm>

namespace {

// More than any tolerance in here: what is this far off needn't be looked at closely.
constexpr double ClearlyOff = 0.01;

// Looks at x alone. A piece from x = 2 to 5 is skipped for points left of 1.99 or right of 5.01.
bool IsClearlyBeside(const AcGePoint2d& a, const AcGePoint2d& b, const AcGePoint2d& point) {
    return point.x < std::min(a.x, b.x) - ClearlyOff || point.x > std::max(a.x, b.x) + ClearlyOff;
}

// Both ends of the piece from a to b lie on one side of the straight from `start`.
bool ClearlyMisses(const AcGePoint2d& start, const AcGeVector2d& along, const AcGePoint2d& a,
                   const AcGePoint2d& b) {
    // The cross products are distances times the length of `along`, so the margin must grow with
    // it. The sum of both coordinates is never less than that length and needs no root: for (3, 4)
    // the margin is 0.07, a distance of 0.014.
    const double margin = ClearlyOff * (std::abs(along.x) + std::abs(along.y));
    const double sideOfA = along.cross(a - start), sideOfB = along.cross(b - start);
    return std::min(sideOfA, sideOfB) > margin || std::max(sideOfA, sideOfB) < -margin;
}

// Counts pieces, as the parameter of a polyline does.
std::optional<double> ParameterOnPath(SectionPath path, const AcGePoint2d& point, double tolerance) {
    std::optional<double> parameter;
    double nearest = tolerance;
    for (std::size_t i = 0; i + 1 < path.size(); ++i) {
        if (IsClearlyBeside(path[i], path[i + 1], point)) continue;
        const AcGePointOnCurve2d foot = AcGeLineSeg2d(path[i], path[i + 1]).closestPoint(point);
        const double distance = foot.point.distanceTo(point);
        // The first hit may lie exactly at the tolerance; later ones must be nearer, so the
        // earliest of equally near pieces wins. Halfway along the third piece gives 2.5.
        if (parameter ? distance < nearest : distance <= nearest) {
            nearest = distance;
            parameter = i + foot.parameter;
        }
    }
    return parameter;
}

std::optional<double> HeightOverPiece(const AcGePoint2d& a, const AcGePoint2d& b, const AcGePoint2d& point) {
    // Over a piece from (0,1) to (4,3), the point (1,2) is 2 - 1.5 = 0.5 high. Upright pieces go
    // on below, as they would divide by zero.
    if (a.x != b.x) return point.y - (a.y + (b.y - a.y) * (point.x - a.x) / (b.x - a.x));
    if (a.y < point.y && point.y < b.y) return std::nullopt;
    return point.y - (a.y > point.y ? std::min(a.y, b.y) : std::max(a.y, b.y));
}

// None where the path doesn't reach that far.
std::optional<double> TopAt(SectionPath path, double x) {
    std::optional<double> top;
    for (std::size_t i = 1; i < path.size(); ++i) {
        // Sorted by x, so that the direction of the piece doesn't matter.
        const auto [from, to] = std::minmax(path[i - 1], path[i], [](auto& a, auto& b) { return a.x < b.x; });
        if (x < from.x || to.x < x) continue;
        const bool isUpright = to.x == from.x;
        const double share = isUpright ? 0 : (x - from.x) / (to.x - from.x);
        // An upright piece counts with its upper end.
        const double height = isUpright ? std::max(from.y, to.y) : std::lerp(from.y, to.y, share);
        top = std::max(top.value_or(height), height);
    }
    return top;
}

}  // namespace

// There is one buffer for all threads, so its users must share a single one.
AcGePoint2dArray& PathBuffer() {
    static AcGePoint2dArray buffer;
    return buffer;
}

bool IsOnPath(SectionPath path, const AcGePoint2d& point) {
    if (path.size() == 1) return c_Point2d(path.front()).IsEqual(point);
    for (std::size_t i = 1; i < path.size(); ++i)
        if (!IsClearlyBeside(path[i - 1], path[i], point) && c_Line2d{path[i - 1], path[i]}.IsPointOn(point))
            return true;
    return false;
}

std::optional<AcGePoint2d> NearestCrossing(SectionPath path, const c_Line2d& line) {
    return NearestCrossing(path, line, line.p1);
}

std::optional<AcGePoint2d> NearestCrossing(SectionPath path, const c_Line2d& line, const c_Point2d& sought) {
    if (path.size() == 1 && line.IsPointOn(path.front())) return path.front();

    const AcGePoint2d start = line.p1;
    const AcGeVector2d along = AcGePoint2d(line.p2) - start;
    std::optional<AcGePoint2d> nearest;
    for (std::size_t i = 1; i < path.size(); ++i) {
        // Only the endless straight is tested here; Intersect decides about the rest.
        if (ClearlyMisses(start, along, path[i - 1], path[i])) continue;
        c_Point2d crossing;
        // With any result but 1, `crossing` isn't used.
        if (line.Intersect({path[i - 1], path[i]}, crossing) != 1) continue;
        if (!nearest || sought.GetDistanceTo(crossing) < sought.GetDistanceTo(*nearest)) nearest = crossing;
    }
    return nearest;
}

std::optional<AcGePoint2d> FirstCrossing(SectionPath path, SectionPath other) {
    for (std::size_t i = 1; i < path.size(); ++i) {
        const AcGePoint2d &from = path[i - 1], &to = path[i];
        std::optional<CurveCrossing2d> first;
        // All pieces of the other path are tried, since their order says nothing about the order
        // along this one: of crossings at 0.7 and 0.2 of the piece, the later found 0.2 wins.
        for (std::size_t k = 1; k < other.size(); ++k) {
            const AcGePoint2d &a = other[k - 1], &b = other[k];
            // Both ways are tested, as a piece may cross the other's straight far beyond its end.
            if (ClearlyMisses(from, to - from, a, b) || ClearlyMisses(a, b - a, from, to)) continue;
            for (const CurveCrossing2d& crossing : Intersect(AcGeLineSeg2d(from, to), AcGeLineSeg2d(a, b)))
                if (!first || crossing.first < first->first) first = crossing;
        }
        if (first) return first->point;
    }
    return std::nullopt;
}

// The tolerance must not exceed ClearlyOff, or points beside the path are skipped though they are
// within it.
std::optional<AcGePoint2dArray> VerticesBetween(SectionPath path, const AcGePoint2d& from,
                                                const AcGePoint2d& to, double tolerance) {
    const auto start = ParameterOnPath(path, from, tolerance);
    const auto end = ParameterOnPath(path, to, tolerance);
    if (!start || !end) return std::nullopt;

    // Vertices at the two points themselves are left out: 0.5 and 2.5 give vertices 1 and 2, while
    // 1 and 3 give only 2.
    const auto first = static_cast<std::size_t>(std::min(*start, *end)) + 1;
    const auto last = static_cast<std::size_t>(std::ceil(std::max(*start, *end)));
    // When both points are at vertex 2, `first` is 3 and `last` is 2; the minimum makes that an
    // empty range.
    AcGePoint2dArray vertices(path.begin() + std::min(first, last), path.begin() + last);
    if (*start > *end) std::ranges::reverse(vertices);
    return vertices;
}

std::optional<double> HeightOverPath(SectionPath path, const AcGePoint2d& point) {
    std::optional<double> least;
    for (std::size_t i = 1; i < path.size(); ++i) {
        if (!(path[i - 1].x <= point.x && point.x <= path[i].x)) continue;
        const auto height = HeightOverPiece(path[i - 1], path[i], point);
        // Heights of 0.5 and 2 give 0.5, but 0.5 and -1 give none. A height of zero conflicts with
        // neither sign.
        if (!height || (least && *least * *height < 0)) return std::nullopt;
        if (!least || std::abs(*height) < std::abs(*least)) least = height;
    }
    return least;
}

std::optional<double> TopOfPath(SectionPath path, double x) {
    if (path.size() < 2) return std::nullopt;
    // Takes the range of all vertices, as the ends of the path needn't be its outermost places.
    // After clamping, some piece always covers x.
    const auto [left, right] = std::ranges::minmax(path, {}, &AcGePoint2d::x);
    return TopAt(path, std::clamp(x, left.x, right.x));
}

std::optional<double> HeightOfLayer(SectionPath path, double x) {
    constexpr double Shortest = 0.001;  // metres, whose fall is known
    std::optional<double> height;
    for (std::size_t i = 1; i < path.size(); ++i) {
        const AcGePoint2d from = path[i - 1], to = path[i];
        const double along = to.x - from.x;
        // Skips faces: pieces that run leftwards, hardly run along x, or are steeper than one to
        // one.
        if (along < Shortest || std::abs(to.y - from.y) > along) continue;
        // The share may be below 0 or above 1, which extends the piece. From (0,0) to (10,-0.2), x
        // = 15 gives -0.3. Beyond the last piece, its value stays.
        height = std::lerp(from.y, to.y, (x - from.x) / along);
        if (x <= to.x) break;
    }
    return height;
}

// Where the path folds over itself, the upper part counts: between heights of 1 and 5, a point at
// 3 gets -2.
std::optional<double> HeightOverTop(SectionPath path, const AcGePoint2d& point) {
    const std::optional<double> top = TopAt(path, point.x);
    return top ? std::optional(point.y - *top) : std::nullopt;
}
