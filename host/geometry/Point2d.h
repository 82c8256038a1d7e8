#pragma once

#include "platform/geometry/Points.h"

#include <cmath>
#include <cstddef>

class RecordReader;
class RecordWriter;

// Plan points nearer to each other than this, in drawing units, are one point.
inline constexpr double PointTolerance = 0.00001;

namespace geom2d {
// Common root of all plan points.
struct Point2d {};
}  // namespace geom2d

// A point in the plan, in drawing units. Directions are radians counter-clockwise from the x axis, in
// [0, 2 pi).
struct c_Point2d : geom2d::Point2d {
    double x = 0;
    double y = 0;

    c_Point2d() = default;
    c_Point2d(double x, double y) : x(x), y(y) {}
    c_Point2d(const AcGePoint2d& p) : x(p.x), y(p.y) {}
    operator AcGePoint2d() const { return {x, y}; }

    double GetDistanceTo(const c_Point2d& p) const {
        const double dx = p.x - x, dy = p.y - y;
        return std::sqrt(dx * dx + dy * dy);
    }
    // Nearer than PointTolerance; a height doesn't count.
    bool IsEqual(const c_Point2d& p) const { return GetDistanceTo(p) < PointTolerance; }
    bool IsNotEqual(const c_Point2d& p) const { return !IsEqual(p); }

    // Direction towards p; 0 for the same place.
    double GetAngleTo(const c_Point2d& p) const;
    // The angle that a and b enclose seen from here, in [0, pi].
    double GetAngleBetween(const c_Point2d& a, const c_Point2d& b) const;
    // How the path from here over b to c turns: 1 clockwise, 2 counter-clockwise, 0 when the three lie on
    // one line or two of them are equal. Arcs use the same codes.
    int GetTurnDirection(const c_Point2d& b, const c_Point2d& c) const;
    // Rise towards p in per cent, when x is a length and y a height; 0 for a vertical.
    double GetGradePercentTo(const c_Point2d& p) const;
    // A negative distance moves away. At the target itself the way is along the x axis.
    void MoveTowards(double distance, const c_Point2d& target);

    // x and y: 16 bytes.
    static constexpr std::size_t RecordSize = 16;
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;
};

inline c_Point2d PolarPoint(const c_Point2d& from, double angle, double distance) {
    return {from.x + distance * std::cos(angle), from.y + distance * std::sin(angle)};
}

// One unit to the right of somebody who looks in that direction: the way in which offsets grow.
inline AcGeVector2d RightOf(double direction) {
    return {std::sin(direction), -std::cos(direction)};
}

// The point so far to his right; a negative offset lies to the left.
inline c_Point2d PointBeside(const AcGePoint2d& from, double direction, double offset) {
    return from + RightOf(direction) * offset;
}

// Nearer than the tolerance both in x and in y.
inline bool AreWithin(const AcGePoint2d& a, const AcGePoint2d& b, double tolerance) {
    return std::abs(a.x - b.x) < tolerance && std::abs(a.y - b.y) < tolerance;
}

// A plan point with a height. What it has from c_Point2d looks at the plan alone.
struct c_Point25d : c_Point2d {
    double z = 0;

    c_Point25d() = default;
    c_Point25d(double x, double y, double z) : c_Point2d(x, y), z(z) {}
    explicit c_Point25d(const c_Point2d& p, double z = 0) : c_Point2d(p), z(z) {}
    c_Point25d(const AcGePoint3d& p) : c_Point2d(p.x, p.y), z(p.z) {}
    operator AcGePoint3d() const { return {x, y, z}; }

    void Set(const c_Point25d& p) { *this = p; }
    bool IsEqualXY(const c_Point2d& p) const { return IsEqual(p); }
    // This minus p, heights too.
    c_Point25d GetDifference(const c_Point25d& p) const { return {x - p.x, y - p.y, z - p.z}; }

    // x, y and z: 24 bytes.
    static constexpr std::size_t RecordSize = 24;
    bool Read(RecordReader& in);
    bool Write(RecordWriter& out) const;
};

// Height at p on the way from a to b, by its plan distance from a: p is expected between them and isn't
// brought onto the line. a's height when a and b lie over each other.
double InterpolateHeight(const c_Point25d& a, const c_Point25d& b, const c_Point2d& p);
