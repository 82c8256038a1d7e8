/*
 * Works out points and directions along arcs, joins two arcs into one, lays tangents to circles
 * and rounds corners. PointAlong and DirectionAlong both rest on AngleAlong, which counts from an
 * arc's start and never reads its end. Corner::Between reduces three points to a direction, a
 * deflection and a turn, from which Round builds the arc.
 */
#include "alignment/curves/Turns.h"

#include "alignment/curves/CurveProblems.h"

using std::numbers::pi;

namespace {

// Points that were put on one line miss it by their rounding, but by less than this angle.
constexpr double LeastDeflection = 1e-9;

double AngleAlong(const c_Arc2d& arc, double length) {
    return arc.startAngle + (arc.radius == 0 ? 0 : SignOfTurn(arc.direction) * length / arc.radius);
}

}  // namespace

double NormalAngle(double angle) {
    const double reduced = angle - 2 * pi * std::floor(angle / (2 * pi));
    // Rounding can yield 2 pi itself: for -1e-20 the floor is -1, and adding 2 pi gives just 2 pi.
    // That becomes 0, so the range stays half open.
    return reduced < 0 || reduced >= 2 * pi ? 0 : reduced;
}

c_Arc2d ArcNotThere(const c_Point2d& apex, double radius) {
    c_Arc2d arc;
    arc.Set(apex, radius, 0, 0, c_Arc2d::CounterClockwise);
    arc.valid = false;
    return arc;
}

c_Point2d PointAlong(const c_Arc2d& arc, double length) {
    return PolarPoint(arc.centre, AngleAlong(arc, length), arc.radius);
}

// The quarter turn is added after the reduction, so the result can lie below 0 or above 2 pi.
double DirectionAlong(const c_Arc2d& arc, double length) {
    return NormalAngle(AngleAlong(arc, length)) + SignOfTurn(arc.direction) * pi / 2;
}

std::optional<c_Arc2d> JoinedArc(const c_Arc2d& first, const c_Arc2d& second) {
    constexpr double SameRadius = 0.001, HardlyBeside = 0.01, LargestTurn = 1.9 * pi;
    const c_Point2d joint = PointAlong(second, 0);
    const double turn = first.GetSweep() + second.GetSweep();
    if (first.direction != second.direction || std::abs(turn) > LargestTurn ||
        std::abs(first.radius - second.radius) > SameRadius * first.radius ||
        joint.GetDistanceTo(PointAlong(first, first.GetLength())) > ShortestStraight)
        return {};
    c_Arc2d whole;
    // A bulge is the tangent of a quarter of the sweep: sweeps of 0.4 and 0.6 give tan(0.25). The
    // new arc has the right ends by construction, so the joint is what shows whether it follows
    // the old ones.
    const bool isArc =
        whole.SetByBulge(PointAlong(first, 0), PointAlong(second, second.GetLength()), std::tan(turn / 4));
    const double beside = std::abs(whole.centre.GetDistanceTo(joint) - whole.radius);
    return isArc && beside < HardlyBeside ? std::optional(whole) : std::nullopt;
}

bool TangentOnto(const c_Point2d& from, const c_Arc2d& circle, c_Line2d& out) {
    return out.SetTangentFromPoint(from, circle, circle.direction);
}

bool TangentOff(const c_Arc2d& circle, const c_Point2d& to, c_Line2d& out) {
    // The tangent is sought backwards, from the point onto the circle with its turn reversed;
    // swapping the ends then makes it lead off the circle.
    if (!out.SetTangentFromPoint(to, circle, OppositeTurn(circle.direction))) return false;
    std::swap(out.p1, out.p2);
    return true;
}

std::optional<Corner> Corner::Between(const c_Point2d& from, const c_Point2d& apex, const c_Point2d& to) {
    if (from.IsEqual(apex) || to.IsEqual(apex)) return std::nullopt;
    const AcGeVector2d in{apex.x - from.x, apex.y - from.y}, out{to.x - apex.x, to.y - apex.y};
    const double left = std::atan2(in.cross(out), in.dot(out));
    // The test is negated so that an angle that isn't a number gives no corner either.
    if (!(std::abs(left) > LeastDeflection && std::abs(left) < pi - LeastDeflection)) return std::nullopt;
    return Corner{apex, in.angle(), std::abs(left),
                  left < 0 ? c_Arc2d::Clockwise : c_Arc2d::CounterClockwise};
}

// Built from the directions and not from the two tangent points, which a slight bend brings so close together
// that their rounding would decide where the centre lies.
c_Arc2d Corner::Round(double radius, double entryShift, double exitShift) const {
    c_Arc2d arc;
    arc.Set(apex, 0, 0, 0, turn);
    if (radius == 0) return arc;

    const double sign = SignOfTurn(turn);
    const double offStraight = radius + entryShift;
    // With radius 100, no shifts and a right angle, the centre lies 100 before the apex and 100 to
    // the side. Unequal shifts move it along the arriving straight, so that it also stands off the
    // other straight by radius plus exitShift.
    const double tangent =
        offStraight * std::tan(deflection / 2) + (exitShift - entryShift) / std::sin(deflection);
    const c_Point2d centre =
        PolarPoint(PolarPoint(apex, direction, -tangent), direction + sign * pi / 2, offStraight);
    const double start = direction - sign * pi / 2;
    arc.Set(centre, radius, NormalAngle(start), NormalAngle(start + sign * deflection), turn);
    return arc;
}
