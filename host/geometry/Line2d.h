#pragma once

#include "host/geometry/Point2d.h"

struct c_Arc2d;

// A straight in the plan through two points.
struct c_Line2d {
    enum Kind {
        Segment = 0,    // from p1 to p2
        Ray = 1,        // from p1 through p2 and on
        Unbounded = 2,  // without ends
    };

    c_Point2d p1;
    c_Point2d p2;
    int kind = Segment;

    // Direction from p1 to p2, in [0, 2 pi).
    double GetAngle() const { return p1.GetAngleTo(p2); }
    // Sets p1 (1) or p2 (2); other values change nothing.
    bool SetPoint(const c_Point2d& point, int which);

    // Where two lines cross: 1 with the crossing in `out`; -1 when it lies beyond an end of either, with the
    // crossing in `out` all the same; 0 for parallels, with `out` untouched. Lines that share an end cross
    // there, parallel ones too. A negative tolerance stands for PointTolerance.
    int Intersect(const c_Line2d& other, c_Point2d& out, double tolerance = -1) const;
    // The same with the ray that leaves `origin` in the given direction.
    int IntersectRay(const c_Point2d& origin, double angle, c_Point2d& out) const;

    // Whether p lies on the line, within 0.001 to its sides. On a ray, p must also lie from p1 where p2 does,
    // by the exact signs in x and y: a ray along an axis takes only points exactly on that axis.
    bool IsPointOn(const c_Point2d& p) const;

    // Moves the line sideways: side 1 to the right of its direction, 2 to the left. Gives 1.
    int Offset(double distance, int side);

    // 1 with the foot of the perpendicular from p, or p itself when it is an end; 0 when the foot misses the
    // line. `out` then holds the nearer end if clampToEnds asks for it, else the foot on the line's
    // continuation.
    int GetPerpendicularFoot(const c_Point2d& p, c_Point2d& out, bool clampToEnds,
                             double tolerance = -1) const;

    // Makes the points those where the common tangent leaves the circle of a and reaches the circle of b, so
    // that it joins both arcs in their directions of travel. False, with the two centres as points, when
    // there is no such tangent. The kind stays.
    bool SetCommonTangent(const c_Arc2d& a, const c_Arc2d& b);
    // The unbounded tangent from p to the circle, which lies to the right of it for side 1 and to the left
    // for side 2. False, with nothing changed, for a p inside.
    bool SetTangentFromPoint(const c_Point2d& p, const c_Arc2d& circle, int side);
};
