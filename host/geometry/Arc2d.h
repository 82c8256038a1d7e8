#pragma once

#include "host/geometry/Point2d.h"
#include "platform/geometry/Curves.h"

#include <numbers>

struct c_Extents2d;
struct c_Line2d;

// A circular arc in the plan. Angles are directions from the centre in radians, counter-clockwise from the
// x axis. A clockwise arc keeps the start and end it was given, so that walking along it follows the road.
// A full circle runs counter-clockwise from 0 to 2 pi; equal angles are an arc without length. A new arc is
// the counter-clockwise unit circle. Lengths are measured along the arc from its start.
//
// A construction that can't be had gives false and leaves the arc alone, but for three points on one line:
// they leave it invalid. Questions to an invalid arc are answered with false or 0 and leave the output
// untouched, unless said otherwise. Only its sweeps, lengths and tangent vertex are computed all the same.
struct c_Arc2d {
    enum Direction { Clockwise = 1, CounterClockwise = 2 };

    c_Point2d centre;
    double radius = 1;
    double startAngle = 0;
    double endAngle = 2 * std::numbers::pi;
    int direction = CounterClockwise;
    bool valid = true;

    c_Arc2d() = default;
    c_Arc2d(const c_Point2d& p1, const c_Point2d& p2, const c_Point2d& p3) { SetBy3Points(p1, p2, p3); }

    bool Set(const c_Point2d& centre, double radius, double startAngle, double endAngle, int direction);
    // From p1 through p2 to p3.
    bool SetBy3Points(const c_Point2d& p1, const c_Point2d& p2, const c_Point2d& p3);
    // The arc of at most half a circle; false when the radius is too short for it.
    bool SetBy2PointsRadius(const c_Point2d& start, const c_Point2d& end, double radius, int direction);
    // The arc between two vertices of a polyline. The bulge is tan(sweep / 4), positive counter-clockwise.
    // False, and the arc invalid, below 0.0001: take the segment as a straight then.
    bool SetByBulge(const c_Point2d& start, const c_Point2d& end, double bulge);
    // Rounds the corner that the legs from `vertex` to a and to b form, from the first leg to the second.
    bool SetFillet(const c_Point2d& vertex, const c_Point2d& a, const c_Point2d& b, double radius);
    void SetStartAngle(double angle) { startAngle = angle; }
    void SetEndAngle(double angle, int newDirection);

    // The angle travelled from start to end: [0, 2 pi) counter-clockwise, (-2 pi, 0] clockwise, but 2 pi for
    // the full circle.
    double GetSweep() const { return GetSweepTo(endAngle); }
    // The same to the point in another direction from the centre.
    double GetSweepTo(double angle) const;
    double GetLength() const;

    bool GetStartPoint(c_Point2d& out) const;
    bool GetEndPoint(c_Point2d& out) const;
    bool GetMidPoint(c_Point2d& out) const;
    // False beyond the end. A negative length gives a point of the circle before the start.
    bool GetPointAtLength(double length, c_Point2d& out) const;
    // Direction of travel, not brought into [0, 2 pi).
    bool GetTangentAngleAtLength(double length, double& angle) const;
    // The point of an arc that runs from left to right; of others only the ends are found.
    bool GetPointAtX(double x, c_Point2d& out) const;

    // Length to the point of the circle nearest to p, which may lie beyond the end.
    double GetLengthAtPoint(const c_Point2d& p) const;
    // The nearest point of the arc, ends included, which is also returned. An invalid arc gives (0, 0).
    c_Point2d& GetClosestPoint(const c_Point2d& p, c_Point2d& out, double& lengthFromStart) const;
    // Compares the angle as it is: give it in the range in which the arc has its own.
    bool IsAngleOnArc(double angle) const;

    double GetBulge() const;
    // The bulge of an arc of this radius and turn between two other points.
    double GetBulgeForChord(const c_Point2d& a, const c_Point2d& b) const;

    // Where the tangents at start and end meet; the centre for radius 0, the start for half a circle.
    bool GetTangentVertex(c_Point2d& out) const;
    // The rectangle around both ends and, up to half a circle, the middle: such an arc may bow out of it a
    // little. Beyond half a circle it is exact.
    void GetExtents(c_Extents2d& extents) const;

    // Points that the line and the arc share: their number, 0 to 2, and the points in pt1 and pt2.
    int IntersectLine(const c_Line2d& line, c_Point2d& pt1, c_Point2d& pt2) const;

    // The arc for the host's geometry; an arc without length becomes its full circle.
    AcGeCircArc2d ToAcGeCircArc2d() const;

    // Centre, radius, both angles, direction (int32), valid (1 byte): 45 bytes.
    static constexpr std::size_t RecordSize = 45;
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;
};
