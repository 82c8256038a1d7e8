#pragma once

#include "host/geometry/Arc2d.h"
#include "host/geometry/Line2d.h"

#include <optional>

// Plane geometry that all kinds of curve share. A turn is a direction of c_Arc2d.

// By which angles grow along the way: -1 clockwise, 1 counter-clockwise.
inline double SignOfTurn(int turn) {
    return turn == c_Arc2d::Clockwise ? -1 : 1;
}

inline int OppositeTurn(int turn) {
    return turn == c_Arc2d::Clockwise ? c_Arc2d::CounterClockwise : c_Arc2d::Clockwise;
}

// The same direction in [0, 2 pi).
double NormalAngle(double angle);

// What stands for the arc of a curve that has none: invalid, but it keeps the radius.
c_Arc2d ArcNotThere(const c_Point2d& apex, double radius);

// The point of an arc's circle so far behind its start, and the direction of travel there. An arc without
// length has both too.
c_Point2d PointAlong(const c_Arc2d& arc, double length);
double DirectionAlong(const c_Arc2d& arc, double length);

// One arc in place of two, when the second goes on round the circle of the first. The rounding of a drawing's
// coordinates doesn't count.
std::optional<c_Arc2d> JoinedArc(const c_Arc2d& first, const c_Arc2d& second);

// The unbounded tangent on which one travels from a point onto a circle, or off a circle to a point. False
// for a point inside.
bool TangentOnto(const c_Point2d& from, const c_Arc2d& circle, c_Line2d& out);
bool TangentOff(const c_Arc2d& circle, const c_Point2d& to, c_Line2d& out);

// Where two straights meet at an angle. With a deflection of more than half a circle, the arc that rounds
// them begins behind the apex and ends before it.
struct Corner {
    c_Point2d apex;
    double direction;   // of the straight that arrives
    double deflection;  // in (0, 2 pi)
    int turn;

    // Of the way from one point over the apex to another, of less than half a circle. None when it goes
    // straight on or folds back, and when one of them is the apex.
    static std::optional<Corner> Between(const c_Point2d& from, const c_Point2d& apex, const c_Point2d& to);

    // The arc that rounds it, with its circle standing off the two straights by the shifts. Its ends are
    // where it runs parallel to them. Radius 0 gives the apex.
    c_Arc2d Round(double radius, double entryShift = 0, double exitShift = 0) const;
};
