/*
 * Describes straights, arcs and whole curves as pieces with a start, a direction and a curvature,
 * and finds places on them by the length travelled. One calculation leads from a length to a
 * point, another from a point back to a length, and the nearest place, parts and boxes build on
 * them. Curves are taken apart recursively, and each piece keeps the parameter at which it begins
 * in the whole curve.
 */
#include "platform/geometry/PathPiece.h"

#include <algorithm>
#include <numbers>

PathPiece PathPiece::straight(const AcGePoint2d& start, const AcGePoint2d& end) {
    const AcGeVector2d way = end - start;
    return {start, end, way.normal(), 0, {0, way.length()}};
}

PathPiece PathPiece::arc(const AcGeCircArc2d& arc) {
    // At start angle 0 the radius points along x; counter-clockwise travel then leads up,
    // clockwise travel down. A radius of 5 gives curvature 0.2 or -0.2.
    const double side = arc.isClockWise() ? -1 : 1;
    const AcGeVector2d fromCentre = AcGeVector2d{1, 0}.rotatedBy(arc.startAngle());
    return {arc.start(),
            arc.end(),
            fromCentre.right() * -side,
            arc.radius() > 0 ? side / arc.radius() : 0,
            {0, arc.length()}};
}

PathPiece PathPiece::between(const AcGePoint2d& start, const AcGePoint2d& end, double bulge) {
    const auto bow = AcGeCircArc2d::ofBulge(start, end, bulge);
    return bow ? arc(*bow) : straight(start, end);
}

double PathPiece::circumference() const {
    return curvature == 0 ? INFINITY : 2 * std::numbers::pi / std::abs(curvature);
}

AcGePoint2d PathPiece::pointAt(double along) const {
    // Gives the stored end itself, free of rounding. An unbounded straight still stores the end it
    // had before, so an infinite length must not lead there.
    if (along == reach.upper && std::isfinite(along)) return end;
    // The chord to the point leads half as far round as the arc does.
    const double half = curvature * along / 2;
    // Also avoids 0 / 0 below. For a quarter circle of radius 1, half is pi / 4 and the chord pi /
    // 2 * 0.707 / 0.785 = 1.414, the diagonal of the unit square.
    if (half == 0) return start + direction * along;
    return start + direction.rotatedBy(half) * (along * std::sin(half) / half);
}

double PathPiece::footOf(const AcGePoint2d& p) const {
    const AcGeVector2d way = p - start;
    const double ahead = direction.dot(way);
    // Has to come before the division by the curvature, and before the middle, which an unbounded
    // straight doesn't have.
    if (curvature == 0) return ahead;
    const double left = direction.cross(way);
    const double along = std::atan2(curvature * ahead, 1 - curvature * left) / curvature;
    // The foot lies there after every turn; the one nearest to the middle of the piece counts.
    const double middle = (reach.lower + reach.upper) / 2;
    // With radius 10 and reach 0 to 50, a point three quarters of the way round first gives -15.7.
    // That is 40.7 from the middle at 25, more than half the circumference of 62.8, so one turn is
    // added: 47.1.
    return along - circumference() * std::round((along - middle) / circumference());
}

double PathPiece::nearestTo(const AcGePoint2d& p) const {
    // As the foot is counted from the middle, a point off the arc is clamped to the end that is
    // nearer round the circle.
    return std::clamp(footOf(p), reach.lower, reach.upper);
}

PathPiece PathPiece::extended(bool before, bool beyond) const {
    PathPiece piece = *this;
    if (curvature == 0) {
        if (before) piece.reach.lower = -INFINITY;
        if (beyond) piece.reach.upper = INFINITY;
    } else if (beyond) {
        // One open end is enough to make an arc the whole circle. Lengths still count from
        // `start`, so those measured on the original piece stay valid.
        piece.reach.upper = reach.lower + circumference();
        piece.end = pointAt(reach.lower);
    } else if (before) {
        piece.reach.lower = reach.upper - circumference();
    }
    return piece;
}

PathPiece PathPiece::part(double from, double to) const {
    // A `to` below `from` gives a negative length, by which StrandsOf knows a swallowed side.
    return {pointAt(from), pointAt(to), directionAt(from), curvature, {0, to - from}};
}

AcGeBoundBlock2d PathPiece::box(double margin) const {
    if (!std::isfinite(length())) return {{-INFINITY, -INFINITY}, {INFINITY, INFINITY}};
    // An extended piece may begin before `start`, hence the point at the lower reach.
    AcGeBoundBlock2d block(pointAt(reach.lower), end);
    // No bow stands out farther than this, nor than half its length.
    const double bow = length() * length() * std::abs(curvature) / 8;
    block.grow(margin + std::min(length() / 2, bow));
    return block;
}

namespace {

void AddStraight(std::vector<CurvePiece>& pieces, const AcGeStraight2d& straight, double parameter) {
    PathPiece piece = PathPiece::straight(straight.p1(), straight.p2());
    if (!(piece.length() > 0)) return;
    // Taken before the extension, which makes the length infinite.
    const double perLength = 1 / piece.length();
    if (straight.kind() != AcGeCurve2d::Kind::Segment)
        piece = piece.extended(straight.kind() == AcGeCurve2d::Kind::Line, true);
    pieces.push_back({piece, parameter, perLength});
}

// `shift` is what the parameters of this curve lack to those of the whole.
void AddPieces(std::vector<CurvePiece>& pieces, const AcGeCurve2d& curve, double shift) {
    switch (curve.kind()) {
        case AcGeCurve2d::Kind::Line:
        case AcGeCurve2d::Kind::Ray:
        case AcGeCurve2d::Kind::Segment:
            return AddStraight(pieces, static_cast<const AcGeStraight2d&>(curve), shift);
        case AcGeCurve2d::Kind::Arc: {
            const auto& arc = static_cast<const AcGeCircArc2d&>(curve);
            // The parameter of an arc grows by 1 for each radian: a length of 10 at radius 5
            // covers 2.
            if (arc.length() > 0) pieces.push_back({PathPiece::arc(arc), shift, 1 / arc.radius()});
            return;
        }
        case AcGeCurve2d::Kind::Polyline: {
            const auto& points = static_cast<const AcGePolyline2d&>(curve).points();
            if (pieces.empty()) pieces.reserve(points.size());
            // A segment without length adds no piece but still uses up its unit of the parameter.
            for (std::size_t i = 1; i < points.size(); ++i)
                AddStraight(pieces, AcGeLineSeg2d(points[i - 1], points[i]), shift + (i - 1));
            return;
        }
        case AcGeCurve2d::Kind::Composite: {
            const auto& composite = static_cast<const AcGeCompositeCurve2d&>(curve);
            if (pieces.empty()) pieces.reserve(composite.pieces().size());
            // Nested composites add up their shifts, so that each piece knows its parameter in the
            // outermost curve.
            for (std::size_t i = 0; i < composite.pieces().size(); ++i)
                AddPieces(pieces, *composite.pieces()[i], shift + composite.fromPiece(i, 0));
            return;
        }
    }
}

}  // namespace

std::vector<CurvePiece> PiecesOf(const AcGeCurve2d& curve) {
    std::vector<CurvePiece> pieces;
    AddPieces(pieces, curve, 0);
    return pieces;
}
