/*
 * Does the arithmetic of the plane on which pieces and paths are built: vectors, boxes and
 * movements. An empty box has its lower corner at plus infinity and its upper one at minus
 * infinity, so the first point added sets both. Operations that take over the corners of a box as
 * points have to treat an empty one apart.
 */
#include "platform/geometry/Points.h"

#include <algorithm>
#include <numbers>

double AcGeVector2d::angle() const {
    if (x == 0 && y == 0) return 0;  // whatever the signs of the zeros
    const double angle = std::atan2(y, x);
    if (angle >= 0) return angle;
    // A direction a hair below the x axis would round up to the whole circle.
    const double positive = angle + 2 * std::numbers::pi;
    return positive < 2 * std::numbers::pi ? positive : 0;
}

AcGeVector2d AcGeVector2d::normal() const {
    const double size = length();
    return size > 0 ? AcGeVector2d{x / size, y / size} : *this;
}

AcGeVector2d AcGeVector2d::rotatedBy(double angle) const {
    const double c = std::cos(angle);
    const double s = std::sin(angle);
    return {x * c - y * s, x * s + y * c};
}

void AcGeBoundBlock2d::extend(const AcGeBoundBlock2d& block) {
    // The corners of an empty block are infinite; added as points they would stretch this one over
    // the whole plane.
    if (block.isEmpty()) return;
    extend(block.m_min);
    extend(block.m_max);
}

void AcGeBoundBlock2d::grow(double distance) {
    if (isEmpty()) return;
    m_min = {m_min.x - distance, m_min.y - distance};
    m_max = {m_max.x + distance, m_max.y + distance};
    // A negative distance can push the sides past each other: a block from 0 to 4, grown by -3,
    // would run from 3 to 1. The reset brings back the infinite corners on which later extensions
    // rely.
    if (m_min.x > m_max.x || m_min.y > m_max.y) *this = {};
}

bool AcGeBoundBlock2d::contains(const AcGePoint2d& p) const {
    return p.x >= m_min.x && p.x <= m_max.x && p.y >= m_min.y && p.y <= m_max.y;
}

double AcGeBoundBlock2d::distanceTo(const AcGePoint2d& p) const {
    // On each axis this is the gap to the nearer side, or 0 between the two.
    const AcGeVector2d way{std::max({m_min.x - p.x, 0.0, p.x - m_max.x}),
                           std::max({m_min.y - p.y, 0.0, p.y - m_max.y})};
    // Searches ask this all the time, and the root is several times faster than a length that can't overflow.
    const double square = way.dot(way);
    // A square that overflows takes the slow way; a truly infinite gap, as to an empty block,
    // stays infinite.
    return std::isinf(square) ? way.length() : std::sqrt(square);
}

void AcDbExtents::add(const AcGePoint3d& p) {
    min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
    max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
}

void AcDbExtents::add(const AcDbExtents& extents) {
    if (extents.isEmpty()) return;
    add(extents.min);
    add(extents.max);
}

AcGeBoundBlock2d AcDbExtents::plan() const {
    // The block's constructor extends by both corners, so an empty box has to be caught here.
    return isEmpty() ? AcGeBoundBlock2d() : AcGeBoundBlock2d(min.plan(), max.plan());
}

AcGeMatrix2d AcGeMatrix2d::placement(const AcGePoint2d& origin, double rotation, double scaleX,
                                     double scaleY) {
    // The columns are the images of the axes: with a quarter turn and scales 2 and 3, (1, 0) goes
    // to (0, 2) and (0, 1) to (-3, 0), before the origin is added.
    const AcGeVector2d x = AcGeVector2d{1, 0}.rotatedBy(rotation);
    AcGeMatrix2d matrix;
    matrix.m_xx = x.x * scaleX;
    matrix.m_yx = x.y * scaleX;
    matrix.m_xy = -x.y * scaleY;
    matrix.m_yy = x.x * scaleY;
    matrix.m_x = origin.x;
    matrix.m_y = origin.y;
    return matrix;
}

AcGeMatrix2d AcGeMatrix2d::operator*(const AcGeMatrix2d& inner) const {
    // The inner axes pass through as vectors, which ignore the shift, the inner origin as a point,
    // which takes it.
    const AcGeVector2d x = *this * AcGeVector2d{inner.m_xx, inner.m_yx};
    const AcGeVector2d y = *this * AcGeVector2d{inner.m_xy, inner.m_yy};
    const AcGePoint2d origin = *this * AcGePoint2d{inner.m_x, inner.m_y};
    AcGeMatrix2d matrix;
    matrix.m_xx = x.x;
    matrix.m_yx = x.y;
    matrix.m_xy = y.x;
    matrix.m_yy = y.y;
    matrix.m_x = origin.x;
    matrix.m_y = origin.y;
    return matrix;
}

bool AcGeMatrix2d::keepsShapes() const {
    // Shapes are kept when the images of the axes are equally long and at right angles; a
    // mirroring passes too.
    const AcGeVector2d x{m_xx, m_yx};
    const AcGeVector2d y{m_xy, m_yy};
    // Relative to the scale, so that drawings in millimetres and in kilometres are judged alike.
    const double size = std::max(x.dot(x), y.dot(y));
    return std::abs(x.dot(x) - y.dot(y)) <= 1e-12 * size && std::abs(x.dot(y)) <= 1e-12 * size;
}

double AcGeMatrix2d::uniformScale() const {
    // The root of the factor by which areas grow. Scales of 2 and 8 give 4, which is the scale of
    // lengths only when keepsShapes holds.
    return std::sqrt(std::abs(m_xx * m_yy - m_xy * m_yx));
}
