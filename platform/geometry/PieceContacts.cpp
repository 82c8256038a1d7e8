#include "platform/geometry/PieceContacts.h"

#include <algorithm>

namespace {

Crossings CrossingsOfStraights(const PathPiece& first, const PathPiece& second) {
    const double slant = first.direction.cross(second.direction);
    if (slant == 0) return {};
    const double along = (second.start - first.start).cross(second.direction) / slant;
    return {1, {first.start + first.direction * along}};
}

// How far the whole line or circle of a piece passes p.
double DistanceToLine(const PathPiece& piece, const AcGePoint2d& p) {
    const AcGeVector2d way = p - piece.start;
    const double left = piece.direction.cross(way);
    if (piece.curvature == 0) return std::abs(left);
    const double lift = left - piece.curvature * way.dot(way) / 2;
    return std::abs(2 * lift / (1 + std::sqrt(std::max(0.0, 1 - 2 * piece.curvature * lift))));
}

bool IsOn(const PathPiece& piece, double along) {
    return along >= piece.reach.lower && along <= piece.reach.upper;
}

// Adds the contacts at the ends of a piece that lie near the other.
template <class Add>
void AddEnds(const PathPiece& piece, const PathPiece& other, double tolerance, Add add) {
    for (const double along : {piece.reach.lower, piece.reach.upper}) {
        if (!std::isfinite(along)) continue;
        const AcGePoint2d end = piece.pointAt(along);
        const double place = other.nearestTo(end);
        if (other.pointAt(place).distanceTo(end) <= tolerance) add(end, along, place);
    }
}

}  // namespace

// With x the way from the second piece's start and n the normal to its left, a line or circle of curvature k
// holds the points with k/2 x.x - n.x = 0. This needs no centre, so that an almost straight arc, whose centre
// is almost infinitely far away, costs no precision.
Crossings CrossingsOf(const PathPiece& first, const PathPiece& second, double noise) {
    if (first.curvature == 0 && second.curvature == 0) return CrossingsOfStraights(first, second);
    const bool isFirstFlatter = std::abs(first.curvature) < std::abs(second.curvature);
    const PathPiece& flat = isFirstFlatter ? first : second;
    const PathPiece& round = isFirstFlatter ? second : first;

    // All common points lie on one straight across = height: the difference of the two equations.
    const AcGeVector2d way = flat.start - round.start;
    const AcGeVector2d normal = -round.direction.right();
    const AcGeVector2d flatNormal = -flat.direction.right();
    const AcGeVector2d difference =
        flatNormal + way * flat.curvature - normal * (flat.curvature / round.curvature);
    if (difference.length() < 1e-14) return {};  // circles around one centre
    const AcGeVector2d across = difference.normal();
    const double height = (flatNormal.dot(way) + flat.curvature * way.dot(way) / 2) / difference.length();

    // Along that straight the round piece's equation is a quadratic one; `excess` is the centre's distance
    // from the straight in radii.
    const AcGeVector2d along = across.right();
    const double slope = normal.dot(along);
    const double excess = normal.dot(across) - round.curvature * height;
    const double discriminant = (1 - excess) * (1 + excess);
    const auto pointAt = [&](double t) { return round.start + across * height + along * t; };

    // Curves that meet in two points so near to each other that rounding decides about them touch.
    if (std::abs(excess) > 0.5) {
        const PathPiece circle = round.extended(true, true);
        const AcGePoint2d nearest = circle.pointAt(circle.footOf(pointAt(slope / round.curvature)));
        const double gap = DistanceToLine(flat, nearest);
        if (gap <= noise || discriminant <= 0) return {1, {nearest}, gap > noise};
    }

    const double sum = slope + std::copysign(std::sqrt(discriminant), slope);
    const double constant = round.curvature * height * height - 2 * normal.dot(across) * height;
    return {2, {pointAt(constant / sum), pointAt(sum / round.curvature)}};
}

std::vector<PieceContact> ContactsOf(const PathPiece& first, const PathPiece& second, double tolerance) {
    std::vector<PieceContact> contacts;
    AddEnds(first, second, tolerance, [&](const AcGePoint2d& point, double onFirst, double onSecond) {
        contacts.push_back({point, onFirst, onSecond});
    });
    AddEnds(second, first, tolerance, [&](const AcGePoint2d& point, double onSecond, double onFirst) {
        contacts.push_back({point, onFirst, onSecond});
    });
    const auto byOrder = [](const PieceContact& a, const PieceContact& b) { return a.first < b.first; };
    const auto areNear = [&](double alongFirst, double distance) {
        return second.distanceTo(first.pointAt(alongFirst)) <= distance;
    };

    // Ends between which the pieces can't be told apart limit a stretch on which they lie on one another.
    std::sort(contacts.begin(), contacts.end(), byOrder);
    for (std::size_t i = 1; i < contacts.size(); ++i) {
        PieceContact& a = contacts[i - 1];
        PieceContact& b = contacts[i];
        if (b.first - a.first > tolerance && areNear(a.first, CoordinateNoise) &&
            areNear(b.first, CoordinateNoise) && areNear((a.first + b.first) / 2, CoordinateNoise))
            a.isSharp = b.isSharp = true;
    }

    const Crossings crossings = CrossingsOf(first, second);
    for (int i = 0; i < crossings.count; ++i) {
        const AcGePoint2d& point = crossings.points[i];
        const double onFirst = first.footOf(point);
        const double onSecond = second.footOf(point);
        if (!IsOn(first, onFirst) || !IsOn(second, onSecond)) continue;
        if (crossings.touches && !areNear(onFirst, tolerance)) continue;
        contacts.push_back({point, onFirst, onSecond, !crossings.touches});
    }
    std::sort(contacts.begin(), contacts.end(), byOrder);
    for (std::size_t i = 1; i < contacts.size(); ++i)
        contacts[i - 1].goesOn = areNear((contacts[i - 1].first + contacts[i].first) / 2, tolerance);
    return contacts;
}
