/*
 * Builds the raw parallel of a path made of straights and arcs. Each piece is first moved sideways
 * by itself, then the corner between two neighbours is judged: their sides are cut where they
 * meet, a gap gets an arc, or both are left alone. Cuts that would use up a whole side are taken
 * back before the strands are put out in path order. A positive distance lies to the right of
 * travel.
 */
#include "platform/geometry/ParallelStrands.h"

#include <numbers>

namespace {

// The parallel of one piece; none when an arc is turned so tightly that nothing is left of it.
std::optional<PathPiece> SideOf(const PathPiece& piece, double distance) {
    // A left turn grows on its right: with radius 10 (curvature 0.1) and distance 2 the scale is
    // 1.2, so the side has radius 12 and is 1.2 times as long. At distance -10 the scale is 0 and
    // no side is left.
    const double scale = 1 + piece.curvature * distance;
    if (scale * piece.length() <= CoordinateNoise) return {};
    return PathPiece{piece.start + piece.direction.right() * distance,
                     piece.end + piece.directionAt(piece.length()).right() * distance,
                     piece.direction,
                     piece.curvature / scale,
                     {0, scale * piece.length()}};
}

// How the side of a piece and that of the next are connected.
struct Corner {
    enum Kind { Apart, Trimmed, Round } kind = Apart;
    AcGePoint2d meeting = {};
    double turn = 0;  // of the path, positive to the left
};

Corner CornerBetween(const PathPiece& first, const std::optional<PathPiece>& firstSide,
                     const PathPiece& second, const std::optional<PathPiece>& secondSide, double distance) {
    const AcGeVector2d before = first.directionAt(first.length());
    const AcGePoint2d end = first.end + before.right() * distance;
    const AcGePoint2d start = second.start + second.direction.right() * distance;
    // A smooth join: both sides end at nearly one place, and the middle becomes their common end.
    // This comes before the turn is measured, since rounding alone would decide the sign of a turn
    // near 0.
    if (end.isEqualTo(start, {SamePlace})) return {Corner::Trimmed, end + (start - end) * 0.5};

    const double turn = std::atan2(before.cross(second.direction), before.dot(second.direction));
    // A path that turns back has the whole way round its tip on either side.
    const bool turnsBack = std::abs(turn) > std::numbers::pi - 1e-9;
    // The sides gape where turn and distance have the same sign. For a path that turns back, atan2
    // may give either sign, so the turn takes that of the distance, and the arc's length, turn *
    // distance, comes out positive.
    if (turn * distance > 0 || turnsBack) return {Corner::Round, {}, std::copysign(turn, distance)};

    if (!firstSide || !secondSide) return {};
    Corner corner;
    double least = INFINITY;
    // Takes the meeting that costs the two sides least. Straights of length 10 with a right-angled
    // turn to the right and distance 2 lose 2 each. A meeting that would lengthen a side is passed
    // over; one beyond a side's far end is kept and shows up later as a swallowed side.
    for (const AcGePoint2d& meeting : MeetingsOf(first, second, distance)) {
        const double trimmed = firstSide->length() - firstSide->footOf(meeting);
        const double trimmedNext = secondSide->footOf(meeting);
        if (trimmed < 0 || trimmedNext < 0 || trimmed + trimmedNext > least) continue;
        least = trimmed + trimmedNext;
        corner = {Corner::Trimmed, meeting};
    }
    return corner;
}

PathPiece ArcAround(const PathPiece& first, const PathPiece& second, double turn, double distance) {
    const AcGeVector2d direction = first.directionAt(first.length());
    return {first.end + direction.right() * distance,
            second.start + second.direction.right() * distance,
            direction,
            1 / distance,
            {0, turn * distance}};
}

}  // namespace

std::vector<AcGePoint2d> MeetingsOf(const PathPiece& first, const PathPiece& second, double distance) {
    // Seen from the corner there is no noise, and a slight bend is as precise as a sharp one.
    const AcGePoint2d corner = first.end;
    const auto lineAt = [&](const PathPiece& piece, double along) {
        PathPiece line;
        line.direction = piece.directionAt(along);
        line.start = AcGePoint2d{} + (piece.pointAt(along) - corner) + line.direction.right() * distance;
        line.curvature = piece.curvature / (1 + piece.curvature * distance);
        return line;
    };
    // With a noise of 0, curves that cut each other by a hair can still give both points, while
    // those that merely come near give none.
    const Crossings crossings = CrossingsOf(lineAt(first, first.length()), lineAt(second, 0), 0);
    std::vector<AcGePoint2d> meetings;
    for (int i = 0; i < crossings.count && !crossings.touches; ++i)
        meetings.push_back(corner + (crossings.points[i] - AcGePoint2d{}));
    return meetings;
}

std::vector<Strand> StrandsOf(const std::vector<PathPiece>& source, bool closed, double distance) {
    const std::size_t count = source.size();
    const auto after = [&](std::size_t i) { return (i + 1) % count; };
    std::vector<std::optional<PathPiece>> sides;
    sides.reserve(count);
    for (const PathPiece& piece : source) sides.push_back(SideOf(piece, distance));
    std::vector<Corner> corners(count);  // behind each piece
    for (std::size_t i = 0; i < (closed ? count : count - 1); ++i)
        corners[i] = CornerBetween(source[i], sides[i], source[after(i)], sides[after(i)], distance);

    // Trims a side to the corners before and behind it; of one that they swallow the end comes first.
    const auto trimmedSide = [&](std::size_t i) {
        // Adding count keeps the unsigned index from wrapping below 0. The first piece of an open
        // path looks at the last corner, which stays Apart.
        const Corner& before = corners[(i + count - 1) % count];
        const Corner& behind = corners[i];
        const PathPiece& side = *sides[i];
        const double from = before.kind == Corner::Trimmed ? side.footOf(before.meeting) : 0;
        const double to = behind.kind == Corner::Trimmed ? side.footOf(behind.meeting) : side.length();
        PathPiece trimmed = side.part(from, to);
        // Both neighbours take the very same point, so no rounding gap opens between their
        // strands.
        if (before.kind == Corner::Trimmed) trimmed.start = before.meeting;
        if (behind.kind == Corner::Trimmed) trimmed.end = behind.meeting;
        return trimmed;
    };
    std::vector<bool> isSwallowed(count);
    // All sides are judged by the corners as first found, before one is reset; otherwise the order
    // would matter. A side of length 10 that loses 6 at either end runs from 6 to 4, so its length
    // is -2 and it is swallowed.
    for (std::size_t i = 0; i < count; ++i)
        isSwallowed[i] = !sides[i] || trimmedSide(i).length() < -CoordinateNoise;
    // The cut is dropped for both partners, so a swallowed side that exists goes out uncut.
    for (std::size_t i = 0; i < count; ++i)
        if (corners[i].kind == Corner::Trimmed && (isSwallowed[i] || isSwallowed[after(i)])) corners[i] = {};

    std::vector<Strand> strands;
    for (std::size_t i = 0; i < count; ++i) {
        if (sides[i]) {
            const PathPiece side = trimmedSide(i);
            if (side.length() > CoordinateNoise) strands.push_back({side, i, false});
        }
        if (corners[i].kind == Corner::Round)
            strands.push_back({ArcAround(source[i], source[after(i)], corners[i].turn, distance), i, true});
    }
    return strands;
}
