/*
 * Computes crossings, perpendicular feet, parallels and tangents of lines given by two points.
 * Crossings and feet are first found on the endless line, as a share of the way from p1 to p2, and
 * IsBeyondEnds then checks them against the line's kind. Tangents to circles rewrite the line's
 * own points, one by way of the platform's curve operations and one by trigonometry.
 */
#include "host/geometry/Line2d.h"

#include "host/geometry/Arc2d.h"
#include "platform/geometry/CurveOperations.h"

#include <algorithm>
#include <numbers>

using std::numbers::pi;

namespace {

AcGeVector2d Way(const c_Point2d& from, const c_Point2d& to) {
    return {to.x - from.x, to.y - from.y};
}

int SignOf(double value) {
    return (value > 0) - (value < 0);
}

// Looks at one coordinate of a point that lies on the line's continuation, the one in which the line is
// longer: in the other a steep line would pass its end by far within the tolerance.
bool IsBeyondEnds(const c_Line2d& line, const c_Point2d& p, double tolerance) {
    if (line.kind == c_Line2d::Unbounded) return false;
    const AcGeVector2d along = Way(line.p1, line.p2);
    const bool isSteep = std::abs(along.x) < std::abs(along.y);
    const double from = isSteep ? line.p1.y : line.p1.x;
    const double to = isSteep ? line.p2.y : line.p2.x;
    const double at = isSteep ? p.y : p.x;
    // A ray ends only at p1, so just that side is tested, and which side it is depends on the way
    // the ray runs.
    if (line.kind == c_Line2d::Ray) return to >= from ? at < from - tolerance : at > from + tolerance;
    return at < std::min(from, to) - tolerance || at > std::max(from, to) + tolerance;
}

}  // namespace

bool c_Line2d::SetPoint(const c_Point2d& point, int which) {
    if (which == 1) p1 = point;
    if (which == 2) p2 = point;
    return true;
}

int c_Line2d::Intersect(const c_Line2d& other, c_Point2d& out, double tolerance) const {
    if (tolerance < 0) tolerance = PointTolerance;
    for (const c_Point2d& end : {p1, p2}) {
        if (AreWithin(end, other.p1, tolerance) || AreWithin(end, other.p2, tolerance)) {
            out = end;
            return 1;
        }
    }

    // Everything is taken relative to p1, since coordinates of a country's grid would eat up the digits.
    const AcGeVector2d along = Way(p1, p2);
    const AcGeVector2d otherAlong = Way(other.p1, other.p2);
    const double determinant = along.cross(otherAlong);
    // Only an exact 0 counts as parallel; nearly parallel lines get a crossing, which may be far
    // away. A line without length also ends here, unless it shares an end with the other.
    if (determinant == 0) return 0;
    // For (0, 0) to (10, 0) and (4, -1) to (4, 1) the determinant is 20 and the numerator 8, so
    // the share is 0.4 and the crossing (4, 0).
    const double share = Way(p1, other.p1).cross(otherAlong) / determinant;
    out = {p1.x + along.x * share, p1.y + along.y * share};
    return IsBeyondEnds(*this, out, tolerance) || IsBeyondEnds(other, out, tolerance) ? -1 : 1;
}

int c_Line2d::IntersectRay(const c_Point2d& origin, double angle, c_Point2d& out) const {
    // The ray goes on past its second point, so the 100 doesn't limit how far it reaches.
    return Intersect({origin, PolarPoint(origin, angle, 100), Ray}, out);
}

bool c_Line2d::IsPointOn(const c_Point2d& p) const {
    constexpr double Sideways = 0.001, Lengthwise = 0.000001;
    const AcGeVector2d along = Way(p1, p2);
    const AcGeVector2d toPoint = Way(p1, p);
    const double length = p1.GetDistanceTo(p2);
    // The cross product is the length times the distance from the endless line. A line without
    // length would divide by 0, so there the distance to its point is used.
    const double distance = length == 0 ? p1.GetDistanceTo(p) : std::abs(along.cross(toPoint)) / length;
    if (distance > Sideways) return false;

    if (kind == Unbounded) return true;
    if (kind == Ray) return SignOf(along.x) == SignOf(toPoint.x) && SignOf(along.y) == SignOf(toPoint.y);
    const auto isBetween = [](double value, double end1, double end2) {
        return value >= std::min(end1, end2) - Lengthwise && value <= std::max(end1, end2) + Lengthwise;
    };
    return isBetween(p.x, p1.x, p2.x) && isBetween(p.y, p1.y, p2.y);
}

int c_Line2d::Offset(double distance, int side) {
    const double turn = side == 1 ? -pi / 2 : side == 2 ? pi / 2 : 0;
    // Taken before p1 moves, since the angle depends on both points. A side other than 1 or 2
    // gives no turn, and the line slides along itself.
    const double angle = GetAngle() + turn;
    p1 = PolarPoint(p1, angle, distance);
    p2 = PolarPoint(p2, angle, distance);
    return 1;
}

int c_Line2d::GetPerpendicularFoot(const c_Point2d& p, c_Point2d& out, bool clampToEnds,
                                   double tolerance) const {
    if (p.IsEqual(p1) || p.IsEqual(p2)) {
        out = p;
        return 1;
    }
    const AcGeVector2d along = Way(p1, p2);
    const AcGeVector2d toPoint = Way(p1, p);
    const double square = along.dot(along);
    // A line without length has no direction to drop a perpendicular on. `out` then stays as it
    // was unless clampToEnds is set.
    if (square > 0) {
        // On (0, 0) to (10, 0), the point (4, 3) has share 0.4 and foot (4, 0). For (12, 3) the
        // share is 1.2: the result is 0 with (12, 0), or with (10, 0) when clamped.
        const double share = along.dot(toPoint) / square;
        out = {p1.x + along.x * share, p1.y + along.y * share};
        if (!IsBeyondEnds(*this, out, tolerance < 0 ? PointTolerance : tolerance)) return 1;
    }
    if (clampToEnds) out = p2.GetDistanceTo(p) < p1.GetDistanceTo(p) ? p2 : p1;
    return 0;
}

bool c_Line2d::SetCommonTangent(const c_Arc2d& a, const c_Arc2d& b) {
    p1 = a.centre;
    p2 = b.centre;
    const auto tangent = CommonTangent(a.ToAcGeCircArc2d(), b.ToAcGeCircArc2d());
    if (!tangent) return false;
    p1 = tangent->p1();
    p2 = tangent->p2();
    // Circles that touch share one point; the direction of travel there is the tangent's.
    if (p1.IsEqual(p2)) {
        const double turn = a.direction == c_Arc2d::Clockwise ? -pi / 2 : pi / 2;
        // Travel is square to the radius: at the top of a clockwise circle the radius points to pi
        // / 2 and the tangent along the x axis. The radius serves merely as a length that sets the
        // two points apart.
        p2 = PolarPoint(p1, a.centre.GetAngleTo(p1) + turn, a.radius);
    }
    return true;
}

bool c_Line2d::SetTangentFromPoint(const c_Point2d& p, const c_Arc2d& circle, int side) {
    const double distance = p.GetDistanceTo(circle.centre);
    // Rounding may put a point of the circle itself inside.
    if (circle.radius - distance >= PointTolerance) return false;
    // Half the angle under which the circle is seen from p. With the centre 5 away and radius 3 it
    // is asin(0.6), about 0.64. The limit of 1 keeps asin defined for a point that rounding puts
    // just inside.
    const double turn = distance == 0 ? 0 : std::asin(std::min(circle.radius / distance, 1.0));
    const double angle = p.GetAngleTo(circle.centre) + (side == 1 ? turn : -turn);
    p1 = p;
    // This point only gives the direction and isn't where the tangent touches: in that example it
    // lies about 5.83 from p, while the circle is touched at 4.
    p2 = PolarPoint(p, angle, std::hypot(circle.radius, distance));
    kind = Unbounded;
    return true;
}
