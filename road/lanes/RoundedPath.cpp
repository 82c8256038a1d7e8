/*
 * Replaces the corner between two legs by an arc and cuts the legs back to it. RoundCorner takes
 * the side of the turn from TurnAt and the tangent points from AtRadius or AtTangentLength,
 * according to which measure the fillet gives. It then locates those points on the legs and sets
 * up the arc, and changes the legs and the fillet only when all of that has succeeded. PartOfPath
 * does the cutting, and it also tidies joined paths for callers.
 */
#include "road/lanes/RoundedPath.h"

#include "host/geometry/Arc2d.h"
#include "platform/database/entities/Polylines.h"
#include "platform/geometry/PathPiece.h"
#include "road/lanes/AdditionalLane.h"

namespace {

// Metres. Where the pieces of a line meet, their ends may differ by less than this.
constexpr double ShortestPiece = 0.0001;
constexpr AcGeTol OnLine{ShortestPiece, ShortestPiece};

// Where a fillet leaves the leg before its corner, and where it reaches the leg after.
struct TangentPoints {
    AcGePoint2d first;
    AcGePoint2d second;
};

// The unit tangent there, or nothing when the point is farther from the line than the tolerance.
std::optional<AcGeVector2d> DirectionAt(const AcDbPolyline& line, const AcGePoint2d& point) {
    const auto curve = line.planCurve();
    const auto parameter = curve ? curve->parameterOf(point, OnLine) : std::nullopt;
    return parameter ? std::optional(curve->derivativeAt(*parameter).normal()) : std::nullopt;
}

// 1 where the path turns to the right at the corner, -1 to the left.
double TurnAt(const BulgePath& before, const BulgePath& after) {
    const BulgeVertex& last = before[before.size() - 2];
    const PathPiece arriving = PathPiece::between(last.point, before.back().point, last.bulge);
    const PathPiece leaving = PathPiece::between(after[0].point, after[1].point, after[0].bulge);
    return arriving.directionAt(arriving.length()).cross(leaving.direction) < 0 ? 1 : -1;
}

std::optional<TangentPoints> AtTangentLength(const BulgePath& before, const BulgePath& after, double length) {
    c_Arc2d around;
    around.centre = after.front().point;
    around.radius = length;
    // Both tangent points of an arc are equally far from the corner, so one circle around the
    // corner finds them. The last crossing listed is taken on the leg before and the first on the
    // leg after.
    const AcGeCircArc2d circle = around.ToAcGeCircArc2d();
    const auto first = Intersect(*CurveOfPath(before, false), circle);
    const auto second = Intersect(*CurveOfPath(after, false), circle);
    if (first.empty() || second.empty()) return std::nullopt;
    return TangentPoints{first.back().point, second.front().point};
}

// The centre lies where the parallels of the legs cross, so far to their right.
std::optional<TangentPoints> AtRadius(const BulgePath& before, const BulgePath& after, double toRight) {
    // An offset can yield no parallel or several, so each pair is tried. Of several crossings, the
    // one nearest the corner counts.
    AcGePoint2dArray centres;
    for (const BulgePath& first : OffsetPath(before, false, toRight))
        for (const BulgePath& second : OffsetPath(after, false, toRight))
            for (const CurveCrossing2d& crossing :
                 Intersect(*CurveOfPath(first, false), *CurveOfPath(second, false)))
                centres.push_back(crossing.point);
    if (centres.empty()) return std::nullopt;
    const AcGePoint2d centre = std::ranges::min(
        centres, {}, [&](const AcGePoint2d& one) { return one.distanceTo(after.front().point); });
    return TangentPoints{*AcDbPolyline(before).closestPoint(centre),
                         *AcDbPolyline(after).closestPoint(centre)};
}

BulgePath Joined(BulgePath before, const BulgePath& after) {
    // The corner is the last vertex of one leg and the first of the other, and is kept once, with
    // the bulge of the leg after.
    before.pop_back();
    before.insert(before.end(), after.begin(), after.end());
    return before;
}

}  // namespace

BulgePath PartOfPath(const BulgePath& path, double from, double to) {
    BulgePath part;
    double start = 0;
    for (std::size_t i = 0; i + 1 < path.size(); ++i) {
        if (path[i].point == path[i + 1].point) continue;
        const PathPiece piece = PathPiece::between(path[i].point, path[i + 1].point, path[i].bulge);
        // Both are measured from the start of this piece. A piece wholly outside the stretch gives
        // a last below first and is dropped below, though its length still counts in start.
        const double first = std::max(from - start, 0.0), last = std::min(to - start, piece.length());
        start += piece.length();
        if (!(last - first >= ShortestPiece)) continue;
        if (part.empty()) part.push_back({piece.pointAt(first)});
        // A bulge is the tangent of a quarter of the arc's angle: curvature 0.02 over 50 m turns
        // by 1 radian, which gives tan(0.25), about 0.255.
        part.back().bulge = std::tan(piece.curvature * (last - first) / 4);
        part.push_back({piece.pointAt(last)});
    }
    return part;
}

bool GetNormalsMeetDistance(const AcDbPolyline& line, const AcGePoint2d& a, const AcGePoint2d& b,
                            double* distance) {
    *distance = 0;
    // For a at (10, 0) and b at (0, 10) on a circle about the origin, the dot product is 10 and
    // the cross product 1, which gives the radius 10.
    const auto atA = DirectionAt(line, a), atB = DirectionAt(line, b);
    constexpr double Parallel = 1e-9;
    if (!atA || !atB || std::abs(atA->cross(*atB)) < Parallel) return false;
    *distance = std::abs((b - a).dot(*atB) / atA->cross(*atB));
    return true;
}

std::optional<BulgePath> RoundCorner(BulgePath& before, BulgePath& after, bool taperFollows,
                                     LaneFillet& fillet) {
    const double given = fillet.byRadius ? fillet.radius : fillet.tangent;
    // TurnAt reads two vertices of each leg. Written as a negation, the comparison also turns away
    // NaN.
    if (before.size() < 2 || after.size() < 2 || !(given > 0) || !std::isfinite(given)) return std::nullopt;
    const double turn = TurnAt(before, after);
    const auto points =
        fillet.byRadius ? AtRadius(before, after, turn * given) : AtTangentLength(before, after, given);
    if (!points) return std::nullopt;

    const auto keptBefore = AcDbPolyline(before).distAtPoint(points->first, OnLine);
    const auto cutAfter = AcDbPolyline(after).distAtPoint(points->second, OnLine);
    double radius = given;
    // Only the tangent length is known here, so the radius comes from the normals at the two
    // points. Straight legs at a right angle with a tangent length of 5 give a radius of 5.
    if (!fillet.byRadius &&
        !GetNormalsMeetDistance(AcDbPolyline(Joined(before, after)), points->first, points->second, &radius))
        return std::nullopt;
    c_Arc2d arc;
    if (!keptBefore || !cutAfter ||
        !arc.SetBy2PointsRadius(points->first, points->second, radius,
                                turn > 0 ? c_Arc2d::Clockwise : c_Arc2d::CounterClockwise))
        return std::nullopt;

    // The legs are still uncut here, so the front of the leg after is still the corner from which
    // the tangent length is measured.
    fillet.radius = radius;
    if (fillet.byRadius)
        fillet.tangent = after.front().point.distanceTo(taperFollows ? points->second : points->first);
    before = PartOfPath(before, 0, *keptBefore);
    after = PartOfPath(after, *cutAfter);
    return BulgePath{{points->first, arc.GetBulge()}, {points->second}};
}
