#pragma once

#include <algorithm>
#include <cmath>
#include <vector>

// How near two points or directions are to count as equal.
struct AcGeTol {
    double equalPoint = 1e-10;
    double equalVector = 1e-10;
};

struct AcGeVector2d {
    double x = 0;
    double y = 0;

    double length() const { return std::hypot(x, y); }
    // Radians counter-clockwise from the x axis, in [0, 2 pi); 0 for no length.
    double angle() const;
    // No length stays no length.
    AcGeVector2d normal() const;
    AcGeVector2d rotatedBy(double angle) const;
    // Turned to the right by a right angle.
    AcGeVector2d right() const { return {y, -x}; }
    double dot(const AcGeVector2d& v) const { return x * v.x + y * v.y; }
    // Positive when v lies to the left.
    double cross(const AcGeVector2d& v) const { return x * v.y - y * v.x; }

    AcGeVector2d operator+(const AcGeVector2d& v) const { return {x + v.x, y + v.y}; }
    AcGeVector2d operator-(const AcGeVector2d& v) const { return {x - v.x, y - v.y}; }
    AcGeVector2d operator-() const { return {-x, -y}; }
    AcGeVector2d operator*(double f) const { return {x * f, y * f}; }
    bool operator==(const AcGeVector2d&) const = default;
};

struct AcGePoint2d {
    double x = 0;
    double y = 0;

    double distanceTo(const AcGePoint2d& p) const { return std::hypot(p.x - x, p.y - y); }
    bool isEqualTo(const AcGePoint2d& p, const AcGeTol& tol = {}) const {
        return distanceTo(p) <= tol.equalPoint;
    }

    AcGeVector2d operator-(const AcGePoint2d& p) const { return {x - p.x, y - p.y}; }
    AcGePoint2d operator+(const AcGeVector2d& v) const { return {x + v.x, y + v.y}; }
    AcGePoint2d operator-(const AcGeVector2d& v) const { return {x - v.x, y - v.y}; }
    bool operator==(const AcGePoint2d&) const = default;
};

struct AcGeVector3d {
    double x = 0;
    double y = 0;
    double z = 0;

    bool operator==(const AcGeVector3d&) const = default;
};

struct AcGePoint3d {
    double x = 0;
    double y = 0;
    double z = 0;

    AcGePoint2d plan() const { return {x, y}; }
    AcGePoint3d operator+(const AcGeVector3d& v) const { return {x + v.x, y + v.y, z + v.z}; }
    AcGeVector3d operator-(const AcGePoint3d& p) const { return {x - p.x, y - p.y, z - p.z}; }
    bool operator==(const AcGePoint3d&) const = default;
};

using AcGePoint2dArray = std::vector<AcGePoint2d>;
using AcGePoint3dArray = std::vector<AcGePoint3d>;

// A rectangle in the plan with sides along the axes. A new one is empty and holds no point.
class AcGeBoundBlock2d {
public:
    AcGeBoundBlock2d() = default;
    AcGeBoundBlock2d(const AcGePoint2d& a, const AcGePoint2d& b) { extend(a), extend(b); }

    bool isEmpty() const { return m_min.x > m_max.x; }
    // Meaningful only when not empty.
    const AcGePoint2d& minPoint() const { return m_min; }
    const AcGePoint2d& maxPoint() const { return m_max; }

    void extend(const AcGePoint2d& p) {
        m_min = {std::min(m_min.x, p.x), std::min(m_min.y, p.y)};
        m_max = {std::max(m_max.x, p.x), std::max(m_max.y, p.y)};
    }
    void extend(const AcGeBoundBlock2d& block);
    // Moves every side outwards; an empty block stays empty.
    void grow(double distance);
    // Points and blocks on the border count.
    bool contains(const AcGePoint2d& p) const;
    bool isDisjoint(const AcGeBoundBlock2d& block) const {
        // An unbounded block reaches as far as the sides of an empty one lie.
        return m_min.x > block.m_max.x || block.m_min.x > m_max.x || m_min.y > block.m_max.y ||
               block.m_min.y > m_max.y || isEmpty() || block.isEmpty();
    }
    // 0 for a point inside, infinite for an empty block.
    double distanceTo(const AcGePoint2d& p) const;

private:
    AcGePoint2d m_min{INFINITY, INFINITY};
    AcGePoint2d m_max{-INFINITY, -INFINITY};
};

// Where something lies in space: the box around it.
struct AcDbExtents {
    AcGePoint3d min{INFINITY, INFINITY, INFINITY};
    AcGePoint3d max{-INFINITY, -INFINITY, -INFINITY};

    bool isEmpty() const { return min.x > max.x; }
    void add(const AcGePoint3d& p);
    void add(const AcDbExtents& extents);
    AcGeBoundBlock2d plan() const;
};

// Moves the plan: first stretches along the axes, then turns, then shifts. Heights keep their value but
// for a shift of their own.
class AcGeMatrix2d {
public:
    AcGeMatrix2d() = default;
    static AcGeMatrix2d placement(const AcGePoint2d& origin, double rotation, double scaleX, double scaleY);

    AcGePoint2d operator*(const AcGePoint2d& p) const {
        return {m_xx * p.x + m_xy * p.y + m_x, m_yx * p.x + m_yy * p.y + m_y};
    }
    AcGeVector2d operator*(const AcGeVector2d& v) const {
        return {m_xx * v.x + m_xy * v.y, m_yx * v.x + m_yy * v.y};
    }
    // The movement that does `inner` first.
    AcGeMatrix2d operator*(const AcGeMatrix2d& inner) const;

    // Circles stay circles, grown by uniformScale.
    bool keepsShapes() const;
    double uniformScale() const;
    bool mirrors() const { return m_xx * m_yy - m_xy * m_yx < 0; }

private:
    double m_xx = 1, m_xy = 0, m_yx = 0, m_yy = 1, m_x = 0, m_y = 0;
};
