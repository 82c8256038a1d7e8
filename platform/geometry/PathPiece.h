#pragma once

#include "platform/geometry/CurveOperations.h"

// A straight or an arc as one who travels it sees it: where it starts, which way it leads and how it turns.
// Places on it are told by the length travelled from `start`. No centre is involved, so the flattest arc is
// as precise as a straight.
struct PathPiece {
    AcGePoint2d start;
    AcGePoint2d end;
    AcGeVector2d direction;  // of travel at the start, of length 1
    double curvature = 0;    // 1 / radius, positive for a turn to the left
    // Where the piece begins and ends: 0 and its length, more for one that was extended, infinite for one
    // without that end.
    AcGeInterval reach{0, 0};

    static PathPiece straight(const AcGePoint2d& start, const AcGePoint2d& end);
    static PathPiece arc(const AcGeCircArc2d& arc);
    // The piece that begins at a vertex with this bulge.
    static PathPiece between(const AcGePoint2d& start, const AcGePoint2d& end, double bulge);

    double length() const { return reach.upper - reach.lower; }
    double bulge() const { return std::tan(curvature * length() / 4); }
    // The length of the whole circle; infinite for a straight.
    double circumference() const;

    AcGePoint2d pointAt(double along) const;
    AcGeVector2d directionAt(double along) const { return direction.rotatedBy(curvature * along); }

    // The foot of the perpendicular from p, on this side of an arc's centre. Before the start it is less
    // than reach.lower, beyond the end more than reach.upper.
    double footOf(const AcGePoint2d& p) const;
    // The nearest place, ends included.
    double nearestTo(const AcGePoint2d& p) const;
    double distanceTo(const AcGePoint2d& p) const { return p.distanceTo(pointAt(nearestTo(p))); }

    // The same way without the given ends: an unbounded straight, a whole circle.
    PathPiece extended(bool before, bool beyond) const;
    PathPiece part(double from, double to) const;

    // Holds all that is no farther than the margin from the piece, and some room around an arc.
    AcGeBoundBlock2d box(double margin = 0) const;
};

// A piece of a curve, with the curve's parameter where the piece starts and for each unit travelled.
struct CurvePiece {
    PathPiece piece;
    double parameter = 0;
    double perLength = 0;

    double parameterAt(double along) const { return parameter + along * perLength; }
    double alongAt(double curveParameter) const { return (curveParameter - parameter) / perLength; }
};

// All pieces of a curve in order, but for those without length.
std::vector<CurvePiece> PiecesOf(const AcGeCurve2d& curve);
