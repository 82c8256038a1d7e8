#pragma once

#include "host/geometry/Point2d.h"

#include <cmath>

// The two questions on which a triangulation stands or falls. Both are answered exactly for the coordinates
// as they are stored: plain arithmetic first, and exact arithmetic where its rounding could decide. Points
// on a perfect grid, on one line or on one circle are ordinary input here.
namespace cdt {

// Beyond this, coordinates are so coarse that neither the tolerance nor the margin of the frame means
// anything; surfaces refuse such points.
inline constexpr double MaxCoordinate = 1e12;
// Metres. Two heights nearer to each other are one.
inline constexpr double SameHeight = 1e-5;

namespace detail {
double ExactSideValue(const c_Point2d& a, const c_Point2d& b, const c_Point2d& p);
bool ExactInCircle(const c_Point2d& a, const c_Point2d& b, const c_Point2d& c, const c_Point2d& d);

// What rounding took from the difference a - b: 0 when it is exact, as that of near numbers.
inline double LostInDifference(double a, double b, double difference) {
    const double back = a - difference;
    return (a - (difference + back)) + (back - b);
}

// Largest share of the summed magnitudes that rounding can have made up.
inline constexpr double SideRounding = 3.3306690738754716e-16;
inline constexpr double CircleRounding = 1.1102230246251577e-15;
}  // namespace detail

// Where p lies seen along the way from a to b: above 0 to the right, below 0 to the left, 0 on the line. The
// amount is twice the area of the triangle; only its sign is exact.
inline double SideValue(const c_Point2d& a, const c_Point2d& b, const c_Point2d& p) {
    const double first = (a.y - p.y) * (b.x - p.x);
    const double second = (b.y - p.y) * (a.x - p.x);
    const double side = first - second;
    if (std::abs(side) >= detail::SideRounding * (std::abs(first) + std::abs(second))) return side;
    return detail::ExactSideValue(a, b, p);
}

// Whether d lies inside the circle through the counter-clockwise triangle a, b, c. On the circle it is inside
// or outside by a rule that looks at the four points alone.
inline bool InCircle(const c_Point2d& a, const c_Point2d& b, const c_Point2d& c, const c_Point2d& d) {
    const double ax = a.x - d.x, ay = a.y - d.y;
    const double bx = b.x - d.x, by = b.y - d.y;
    const double cx = c.x - d.x, cy = c.y - d.y;
    const double aa = ax * ax + ay * ay, bb = bx * bx + by * by, cc = cx * cx + cy * cy;
    const double bc = bx * cy, cb = cx * by, ca = cx * ay, ac = ax * cy, ab = ax * by, ba = bx * ay;

    const double inside = aa * (bc - cb) + bb * (ca - ac) + cc * (ab - ba);
    const double rounding =
        detail::CircleRounding * (aa * (std::abs(bc) + std::abs(cb)) + bb * (std::abs(ca) + std::abs(ac)) +
                                  cc * (std::abs(ab) + std::abs(ba)));
    if (std::abs(inside) > rounding) return inside > 0;
    return detail::ExactInCircle(a, b, c, d);
}

}  // namespace cdt
