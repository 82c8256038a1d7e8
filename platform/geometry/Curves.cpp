/*
 * Evaluates, measures and searches straights, arcs, polylines and composite curves by their
 * parameter. Polylines and composites keep running sums at their joints: a parameter or a
 * travelled length picks the piece, the piece answers on its own scale, and the answer is shifted
 * back to that of the whole. Their nearest-point searches ask the pieces through a box tree built
 * in the constructor. Arcs hand most point questions to PathPiece, which counts in length where
 * the curve counts in angle, so the radius converts both ways.
 */
#include "platform/geometry/Curves.h"

#include "platform/geometry/PathPiece.h"

#include <algorithm>
#include <numbers>

namespace {

// The part of a chain of pieces in which a value lies, given the ascending values at its joints. Values
// beyond the ends belong to the first and last part.
std::size_t PartOf(const std::vector<double>& joints, double value) {
    // With fewer than three joints there is at most one part, and the inner range below would not
    // be valid.
    if (joints.size() < 3) return 0;
    // Only the inner joints are searched, which keeps the result between the first and last part.
    // A value on a joint belongs to the part that begins there: for joints 0, 2, 5 the value 2
    // gives part 1, as does 7, while -1 gives part 0. Where joints coincide, the last of them
    // counts, so a part without length is skipped.
    const auto inner = std::upper_bound(joints.begin() + 1, joints.end() - 1, value);
    return inner - joints.begin() - 1;
}

// What `ask(i)` answers for the pieces of a chain: of all answers the one nearest to p, the first on a tie.
template <class Ask>
std::optional<AcGePointOnCurve2d> NearestOf(const BoxTree& pieces, const AcGePoint2d& p, Ask ask) {
    // A piece without an answer counts as infinitely far, so that it loses to one that has an
    // answer.
    const auto nearest = pieces.nearest(p, [&](std::size_t i) {
        const std::optional<AcGePointOnCurve2d> answer = ask(i);
        return answer ? answer->point.distanceTo(p) : INFINITY;
    });
    // The search yields only an index, so the winner is asked again for its point and parameter.
    // `ask` must therefore give the same answer both times.
    return nearest ? ask(*nearest) : std::nullopt;
}

// What a curve without any piece gives in place of a point.
constexpr AcGePoint2d Nowhere{NAN, NAN};

bool IsPlace(const AcGePoint2d& p) {
    return std::isfinite(p.x) && std::isfinite(p.y);
}

}  // namespace

double AcGeCurve2d::length() const {
    const AcGeInterval all = interval();
    return length(all.lower, all.upper);
}

std::optional<AcGePoint2d> AcGeCurve2d::startPoint() const {
    // An infinite bound makes the coordinates infinite, or NaN where the direction has a 0, and
    // IsPlace turns both into none. The same test catches a curve without pieces.
    const AcGePoint2d point = pointAt(interval().lower);
    return IsPlace(point) ? std::optional(point) : std::nullopt;
}

std::optional<AcGePoint2d> AcGeCurve2d::endPoint() const {
    const AcGePoint2d point = pointAt(interval().upper);
    return IsPlace(point) ? std::optional(point) : std::nullopt;
}

// Only the one nearest point is tested, so a curve that passes through p more than once yields
// just one of its parameters.
std::optional<double> AcGeCurve2d::parameterOf(const AcGePoint2d& p, const AcGeTol& tol) const {
    const AcGePointOnCurve2d nearest = closestPoint(p);
    return nearest.point.isEqualTo(p, tol) ? std::optional(nearest.parameter) : std::nullopt;
}

// --- Straights

AcGePoint2d AcGeStraight2d::pointAt(double parameter) const {
    // From the nearer end, so that both ends are met exactly.
    return parameter <= 0.5 ? m_p1 + direction() * parameter : m_p2 - direction() * (1 - parameter);
}

AcGeVector2d AcGeStraight2d::derivativeAt(double) const {
    return direction();
}

double AcGeStraight2d::length(double from, double to) const {
    const double unit = direction().length();
    // Without the test, a line through two equal points would multiply 0 by infinity and give NaN.
    return unit > 0 ? unit * (to - from) : 0;
}

double AcGeStraight2d::parameterAtLength(double from, double length) const {
    const double unit = direction().length();
    return unit > 0 ? from + length / unit : from;
}

AcGePointOnCurve2d AcGeStraight2d::closestPoint(const AcGePoint2d& p) const {
    const AcGeVector2d way = direction();
    const double size = way.dot(way);
    const AcGeInterval all = interval();
    // The projection on the direction is held to the interval, which for a line has no effect. On
    // a segment from (0, 0) to (4, 0) the point (6, 3) gives 24 / 16 = 1.5, held to 1. Equal
    // points have no direction and answer with parameter 0.
    const double parameter = size > 0 ? std::clamp((p - m_p1).dot(way) / size, all.lower, all.upper) : 0;
    return {pointAt(parameter), parameter};
}

std::optional<AcGePointOnCurve2d> AcGeStraight2d::normalPoint(const AcGePoint2d& p,
                                                              const AcGeTol& tol) const {
    const AcGeVector2d way = direction();
    if (way.length() == 0) return {};
    const double foot = (p - m_p1).dot(way) / way.dot(way);
    const AcGeInterval all = interval();
    const double parameter = std::clamp(foot, all.lower, all.upper);
    // The overshoot is a parameter, and the length of the direction turns it into a distance: on a
    // segment 4 long, a foot at 1.25 misses the end by 1. A miss within the tolerance is answered
    // with the end itself.
    if (std::abs(foot - parameter) * way.length() > tol.equalPoint) return {};
    return AcGePointOnCurve2d{pointAt(parameter), parameter};
}

// --- Arcs

AcGeCircArc2d::AcGeCircArc2d(const AcGePoint2d& centre, double radius, double startAngle, double sweep)
    : m_centre(centre),
      m_radius(radius),
      m_startAngle(startAngle),
      m_sweep(sweep),
      m_start(centre + AcGeVector2d{radius, 0}.rotatedBy(startAngle)),
      m_end(centre + AcGeVector2d{radius, 0}.rotatedBy(startAngle + sweep)) {}

std::optional<AcGeCircArc2d> AcGeCircArc2d::through(const AcGePoint2d& start, const AcGePoint2d& middle,
                                                    const AcGePoint2d& end) {
    const AcGeVector2d first = middle - start;
    const AcGeVector2d second = end - middle;
    const double longest = std::max({first.length(), second.length(), start.distanceTo(end)});
    // Twice the area over the longest side is how far the points are from lying on one line.
    if (std::abs(first.cross(second)) <= AcGeTol().equalPoint * longest) return {};
    // The chords turn half as far as the arc.
    const double turn = std::atan2(first.cross(second), first.dot(second));
    // The sweep is twice the turn, so tan(sweep / 4) is tan(turn / 2). From (1, 0) through (0, 1)
    // to (-1, 0) the chords turn by pi / 2, which gives bulge 1, a counter-clockwise half circle.
    return ofBulge(start, end, std::tan(turn / 2));
}

std::optional<AcGeCircArc2d> AcGeCircArc2d::ofBulge(const AcGePoint2d& start, const AcGePoint2d& end,
                                                    double bulge) {
    const AcGeVector2d chord = end - start;
    // A bulge of 0, or one so small that its inverse overflows, makes this infinite, or NaN when
    // the chord has no length too. The test below then answers none.
    const double radius = chord.length() / 4 * std::abs(1 / bulge + bulge);
    if (bulge == 0 || chord.length() == 0 || !std::isfinite(radius)) return {};

    const double sweep = 4 * std::atan(bulge);
    const AcGeVector2d toLeft = -chord.right().normal();
    // How far left of the chord's middle the centre lies.
    const double height = chord.length() / 4 * (1 / bulge - bulge);
    const AcGePoint2d centre = start + chord * 0.5 + toLeft * height;
    // The arc sets out half the sweep to one side of the chord, and the radius to the start stands
    // square to that. For a chord from (0, 0) to (2, 0) with bulge 1 this is -pi, left of the
    // centre (1, 0).
    const double startAngle = chord.angle() - sweep / 2 - std::copysign(std::numbers::pi / 2, bulge);
    AcGeCircArc2d arc(centre, radius, AcGeVector2d{1, 0}.rotatedBy(startAngle).angle(), sweep);
    arc.m_start = start;
    arc.m_end = end;
    return arc;
}

AcGePoint2d AcGeCircArc2d::pointAt(double parameter) const {
    // The exact comparisons let the stored ends come back unchanged instead of being worked out
    // from the centre and radius.
    if (parameter == 0) return m_start;
    if (parameter == interval().upper) return m_end;
    return PathPiece::arc(*this).pointAt(parameter * m_radius);
}

AcGeVector2d AcGeCircArc2d::derivativeAt(double parameter) const {
    const double side = isClockWise() ? -1 : 1;
    // The radius turned a quarter in the sense of travel. Its length is the radius because the
    // parameter is an angle: each radian travels that far.
    return AcGeVector2d{0, side * m_radius}.rotatedBy(m_startAngle + side * parameter);
}

double AcGeCircArc2d::length(double from, double to) const {
    return m_radius * (to - from);
}

double AcGeCircArc2d::parameterAtLength(double from, double length) const {
    return m_radius > 0 ? from + length / m_radius : from;
}

AcGePointOnCurve2d AcGeCircArc2d::closestPoint(const AcGePoint2d& p) const {
    const double parameter = m_radius > 0 ? PathPiece::arc(*this).nearestTo(p) / m_radius : 0;
    return {pointAt(parameter), parameter};
}

std::optional<AcGePointOnCurve2d> AcGeCircArc2d::normalPoint(const AcGePoint2d& p, const AcGeTol& tol) const {
    // Also keeps the divisions by the radius below from meeting 0.
    if (length() == 0) return {};
    const PathPiece piece = PathPiece::arc(*this);
    const double foot = piece.footOf(p);
    // The perpendicular goes on through the centre and meets the circle once more.
    const double across = piece.circumference() / 2;
    // Both feet are lengths along the arc, half a circumference apart, and the first that lies on
    // it is taken. With a circumference of 8 and an arc 6 long, a foot at 7 misses by 1, so the
    // one at 3 is tried.
    for (const double along : {foot, foot < length() / 2 ? foot + across : foot - across}) {
        const double onArc = std::clamp(along, 0.0, length());
        if (std::abs(along - onArc) > tol.equalPoint) continue;
        return AcGePointOnCurve2d{pointAt(onArc / m_radius), onArc / m_radius};
    }
    return {};
}

AcGeBoundBlock2d AcGeCircArc2d::boundBlock() const {
    const AcGeVector2d corner{m_radius, m_radius};
    if (std::abs(m_sweep) >= 2 * std::numbers::pi) return {m_centre - corner, m_centre + corner};

    AcGeBoundBlock2d block(m_start, m_end);
    const double quarter = std::numbers::pi / 2;
    const double from = std::min(m_startAngle, endAngle());
    const double to = std::max(m_startAngle, endAngle());
    const double first = std::ceil(from / quarter);
    // Besides the ends, only points straight right, up, left or down of the centre can reach
    // farthest, and less than a full turn meets at most four. From pi / 4 to 3 pi / 4 the only one
    // is pi / 2. The absolute difference is the angle travelled, whichever way the arc runs.
    for (int i = 0; i < 4 && (first + i) * quarter < to; ++i)
        block.extend(pointAt(std::abs((first + i) * quarter - m_startAngle)));
    return block;
}

// --- Polyline

AcGePolyline2d::AcGePolyline2d(AcGePoint2dArray points)
    : m_points(std::move(points)),
      // At the last point a segment without length, so that a lone point is a curve too.
      m_tree(m_points.size(), [this](std::size_t i) { return segment(i).boundBlock(); }) {
    // One entry for each point, the first staying 0, so that m_lengths[i] belongs to m_points[i].
    m_lengths.assign(m_points.size(), 0);
    for (std::size_t i = 1; i < m_points.size(); ++i)
        m_lengths[i] = m_lengths[i - 1] + m_points[i - 1].distanceTo(m_points[i]);
}

AcGeInterval AcGePolyline2d::interval() const {
    return {0, m_points.empty() ? 0 : static_cast<double>(m_points.size() - 1)};
}

std::size_t AcGePolyline2d::segmentAt(double parameter) const {
    const double last = interval().upper - 1;
    // With four points the parameter 3 falls to segment 2, whose own parameter is then 1. Values
    // outside the interval stay with the first or last segment, which goes on straight.
    return static_cast<std::size_t>(std::clamp(std::floor(parameter), 0.0, std::max(last, 0.0)));
}

AcGeLineSeg2d AcGePolyline2d::segment(std::size_t index) const {
    if (m_points.empty()) return {Nowhere, Nowhere};
    // The last point is paired with itself, in agreement with the tree, which has one entry for
    // each point.
    return {m_points[index], m_points[std::min(index + 1, m_points.size() - 1)]};
}

AcGePoint2d AcGePolyline2d::pointAt(double parameter) const {
    const std::size_t index = segmentAt(parameter);
    return segment(index).pointAt(parameter - index);
}

AcGeVector2d AcGePolyline2d::derivativeAt(double parameter) const {
    return segment(segmentAt(parameter)).direction();
}

double AcGePolyline2d::lengthTo(double parameter) const {
    // The sum below reads the entry after the segment's start, which a lone point does not have.
    if (m_points.size() < 2) return 0;
    const std::size_t index = segmentAt(parameter);
    return m_lengths[index] + (parameter - index) * (m_lengths[index + 1] - m_lengths[index]);
}

double AcGePolyline2d::length(double from, double to) const {
    return lengthTo(to) - lengthTo(from);
}

double AcGePolyline2d::parameterAtLength(double from, double length) const {
    const double travelled = lengthTo(from) + length;
    const std::size_t index = PartOf(m_lengths, travelled);
    // With lengths 0, 3, 7, travelling 5 from the start falls in segment 1, 2 of its 4 along, and
    // gives 1.5.
    return index +
           segment(index).parameterAtLength(0, travelled - (m_lengths.empty() ? 0 : m_lengths[index]));
}

AcGePointOnCurve2d AcGePolyline2d::closestPoint(const AcGePoint2d& p) const {
    const auto nearest = NearestOf(m_tree, p, [&](std::size_t i) -> std::optional<AcGePointOnCurve2d> {
        const AcGePointOnCurve2d onSegment = segment(i).closestPoint(p);
        return AcGePointOnCurve2d{onSegment.point, i + onSegment.parameter};
    });
    return nearest.value_or(AcGePointOnCurve2d{Nowhere});
}

std::optional<AcGePointOnCurve2d> AcGePolyline2d::normalPoint(const AcGePoint2d& p,
                                                              const AcGeTol& tol) const {
    // Near an outer corner every foot may miss its segment. The answer is then none, or a foot
    // farther off, even though closestPoint would give the corner.
    return NearestOf(m_tree, p, [&](std::size_t i) {
        auto onSegment = segment(i).normalPoint(p, tol);
        if (onSegment) onSegment->parameter += i;
        return onSegment;
    });
}

AcGeBoundBlock2d AcGePolyline2d::boundBlock() const {
    AcGeBoundBlock2d block;
    for (const AcGePoint2d& point : m_points) block.extend(point);
    return block;
}

// --- Composite curve

AcGeCompositeCurve2d::AcGeCompositeCurve2d(Pieces pieces)
    : m_pieces(std::move(pieces)), m_starts{0}, m_lengths{0}, m_tree(m_pieces.size(), [this](std::size_t i) {
          // The block of an unbounded piece is empty and tells nothing of where it lies, so the
          // tree gets the whole plane for it.
          const bool isUnbounded = std::isinf(m_pieces[i]->length());
          return isUnbounded ? AcGeBoundBlock2d({-INFINITY, -INFINITY}, {INFINITY, INFINITY})
                             : m_pieces[i]->boundBlock();
      }) {
    // Both tables begin with 0 and end up one entry longer than the pieces, so back() is valid
    // even when there are none. A segment adds 1 to the parameter, a half circle pi.
    for (const auto& piece : m_pieces) {
        const AcGeInterval all = piece->interval();
        m_starts.push_back(m_starts.back() + (all.upper - all.lower));
        m_lengths.push_back(m_lengths.back() + piece->length());
    }
}

AcGeCompositeCurve2d::AcGeCompositeCurve2d(const AcGeCompositeCurve2d& other)
    : m_starts(other.m_starts), m_lengths(other.m_lengths), m_tree(other.m_tree) {
    // Pieces have a single owner, so each is copied and the two composites share none.
    for (const auto& piece : other.m_pieces) m_pieces.push_back(piece->copy());
}

double AcGeCompositeCurve2d::fromPiece(std::size_t piece, double parameter) const {
    // After a segment, an arc starts at 1, so its own 0.5 is 1.5 here. toPiece is the inverse, and
    // the two must change together.
    return m_starts[piece] + (parameter - m_pieces[piece]->interval().lower);
}

double AcGeCompositeCurve2d::toPiece(std::size_t piece, double parameter) const {
    return m_pieces[piece]->interval().lower + (parameter - m_starts[piece]);
}

AcGeInterval AcGeCompositeCurve2d::interval() const {
    return {0, m_starts.back()};
}

std::size_t AcGeCompositeCurve2d::pieceAt(double parameter) const {
    // At a joint this is the piece that begins there, which gives derivativeAt the direction after
    // the corner.
    return PartOf(m_starts, parameter);
}

AcGePoint2d AcGeCompositeCurve2d::pointAt(double parameter) const {
    if (m_pieces.empty()) return Nowhere;
    const std::size_t piece = pieceAt(parameter);
    // The sum of the pieces' stretches is rounded, but the end is met exactly.
    if (parameter == m_starts.back()) return m_pieces.back()->pointAt(m_pieces.back()->interval().upper);
    return m_pieces[piece]->pointAt(toPiece(piece, parameter));
}

AcGeVector2d AcGeCompositeCurve2d::derivativeAt(double parameter) const {
    if (m_pieces.empty()) return {};
    const std::size_t piece = pieceAt(parameter);
    return m_pieces[piece]->derivativeAt(toPiece(piece, parameter));
}

double AcGeCompositeCurve2d::lengthTo(double parameter) const {
    if (m_pieces.empty()) return 0;
    const std::size_t piece = pieceAt(parameter);
    const double start = m_pieces[piece]->interval().lower;
    // The whole pieces before come from the table, and only the piece reached is measured, from
    // its own lower bound.
    return m_lengths[piece] + m_pieces[piece]->length(start, toPiece(piece, parameter));
}

double AcGeCompositeCurve2d::length(double from, double to) const {
    return lengthTo(to) - lengthTo(from);
}

double AcGeCompositeCurve2d::parameterAtLength(double from, double length) const {
    if (m_pieces.empty()) return from;
    const double travelled = lengthTo(from) + length;
    const std::size_t piece = PartOf(m_lengths, travelled);
    const double start = m_pieces[piece]->interval().lower;
    // Lengths choose the piece and parameters place the result, since the two tables grow at
    // different rates: a half circle of radius 10 adds about 31.4 to one and 3.14 to the other.
    return fromPiece(piece, m_pieces[piece]->parameterAtLength(start, travelled - m_lengths[piece]));
}

AcGePointOnCurve2d AcGeCompositeCurve2d::closestPoint(const AcGePoint2d& p) const {
    const auto nearest = NearestOf(m_tree, p, [&](std::size_t i) -> std::optional<AcGePointOnCurve2d> {
        const AcGePointOnCurve2d onPiece = m_pieces[i]->closestPoint(p);
        return AcGePointOnCurve2d{onPiece.point, fromPiece(i, onPiece.parameter)};
    });
    return nearest.value_or(AcGePointOnCurve2d{Nowhere});
}

std::optional<AcGePointOnCurve2d> AcGeCompositeCurve2d::normalPoint(const AcGePoint2d& p,
                                                                    const AcGeTol& tol) const {
    return NearestOf(m_tree, p, [&](std::size_t i) {
        auto onPiece = m_pieces[i]->normalPoint(p, tol);
        if (onPiece) onPiece->parameter = fromPiece(i, onPiece->parameter);
        return onPiece;
    });
}

AcGeBoundBlock2d AcGeCompositeCurve2d::boundBlock() const {
    AcGeBoundBlock2d block;
    for (const auto& piece : m_pieces) block.extend(piece->boundBlock());
    return block;
}

// --- Polyline in space

AcGePoint3d AcGePolyline3d::closestPointInPlan(const AcGePoint3d& p) const {
    // The first point is the candidate to beat, which also answers for a lone point.
    AcGePoint3d nearest = m_points.empty() ? AcGePoint3d{NAN, NAN, NAN} : m_points.front();
    for (std::size_t i = 1; i < m_points.size(); ++i) {
        const AcGePoint3d& from = m_points[i - 1];
        const AcGePoint3d& to = m_points[i];
        const auto [point, parameter] = AcGeLineSeg2d(from.plan(), to.plan()).closestPoint(p.plan());
        // The height is taken at the parameter found in the plan: a quarter of the way from 10 to
        // 20 it is 12.5. On a tie the earlier find stays, so a vertical piece, a single point in
        // the plan, does not replace the height already found at its foot.
        if (point.distanceTo(p.plan()) < nearest.plan().distanceTo(p.plan()))
            nearest = {point.x, point.y, std::lerp(from.z, to.z, parameter)};
    }
    return nearest;
}
