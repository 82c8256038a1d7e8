/*
 * Describes an arc by centre, radius, two angles and a direction of travel, builds it from points,
 * radius or bulge, and answers questions about points and lengths along it. The successful setters
 * all end in Set. Most measurements rest on the signed sweep, positive counter-clockwise, and
 * lengths count from the start in the direction of travel. Angles are compared as they are, so
 * they should lie within one turn, from 0 to 2 pi.
 */
#include "host/geometry/Arc2d.h"

#include "host/geometry/Angles.h"
#include "host/geometry/Extents2d.h"
#include "host/geometry/Line2d.h"
#include "platform/geometry/CurveOperations.h"
#include "platform/os/Record.h"

#include <algorithm>
#include <optional>

using std::numbers::pi;

namespace {

// Arcs that leave their chord by less than this angle count as straight.
constexpr double LeastBend = 0.0001;

c_Point2d PointAtAngle(const c_Arc2d& arc, double angle) {
    return PolarPoint(arc.centre, angle, arc.radius);
}

// Gives false so that a setter can clear the arc and report failure in one step.
bool MakeInvalid(c_Arc2d& arc) {
    arc = {};
    arc.valid = false;
    return false;
}

// Takes over an arc of the host's geometry, if there is one, between its two ends.
bool SetFromHost(c_Arc2d& arc, const std::optional<AcGeCircArc2d>& host, const c_Point2d& start,
                 const c_Point2d& end, int direction) {
    // Only centre and radius come from the host. The angles are measured again from the given
    // ends, so that they fit the direction passed in.
    if (!host) return MakeInvalid(arc);
    const c_Point2d centre = host->centre();
    return arc.Set(centre, host->radius(), centre.GetAngleTo(start), centre.GetAngleTo(end), direction);
}

// How far a chord lies from the centre; none when it is longer than the diameter. The chord of half a circle
// may come out too long by a rounding.
std::optional<double> DistanceOfChord(double radius, double halfChord) {
    // Pythagoras, with the difference of squares as a product: radius 5 and half chord 3 give the
    // root of 2 * 8, which is 4. An excess of up to 1e-9 counts as a diameter, with distance 0.
    const double beyond = halfChord - radius;
    if (beyond > 1e-9) return std::nullopt;
    return beyond >= 0 ? 0 : std::sqrt(-beyond * (radius + halfChord));
}

}  // namespace

bool c_Arc2d::Set(const c_Point2d& newCentre, double newRadius, double start, double end, int newDirection) {
    centre = newCentre;
    radius = newRadius;
    startAngle = start;
    endAngle = end;
    direction = newDirection;
    valid = true;
    return true;
}

bool c_Arc2d::SetBy3Points(const c_Point2d& p1, const c_Point2d& p2, const c_Point2d& p3) {
    // Seen from p1, the other two points lie in the same direction: no circle can be laid through
    // them.
    if (std::abs(p1.GetAngleTo(p2) - p1.GetAngleTo(p3)) < LeastBend) return MakeInvalid(*this);
    return SetFromHost(*this, AcGeCircArc2d::through(p1, p2, p3), p1, p3, p1.GetTurnDirection(p2, p3));
}

bool c_Arc2d::SetBy2PointsRadius(const c_Point2d& start, const c_Point2d& end, double newRadius,
                                 int newDirection) {
    const auto distance = DistanceOfChord(newRadius, start.GetDistanceTo(end) / 2);
    // Unlike the setters that use the host's geometry, this one leaves the arc as it was when it
    // fails.
    if (!distance) return false;
    // The centre lies left of the chord for a counter-clockwise arc and right of it for a
    // clockwise one, which always gives the shorter of the two arcs. From (0, 0) to (6, 0) with
    // radius 5, counter-clockwise, it is (3, 4).
    const double toCentre = start.GetAngleTo(end) + (newDirection == Clockwise ? -pi / 2 : pi / 2);
    const c_Point2d newCentre =
        PolarPoint({(start.x + end.x) / 2, (start.y + end.y) / 2}, toCentre, *distance);
    return Set(newCentre, newRadius, newCentre.GetAngleTo(start), newCentre.GetAngleTo(end), newDirection);
}

bool c_Arc2d::SetByBulge(const c_Point2d& start, const c_Point2d& end, double bulge) {
    // A bulge is the tangent of a quarter of the sweep, so sweeps below four times LeastBend count
    // as straight.
    if (std::abs(std::atan(bulge)) < LeastBend) return MakeInvalid(*this);
    return SetFromHost(*this, AcGeCircArc2d::ofBulge(start, end, bulge), start, end,
                       bulge < 0 ? Clockwise : CounterClockwise);
}

bool c_Arc2d::SetFillet(const c_Point2d& vertex, const c_Point2d& a, const c_Point2d& b, double newRadius) {
    const int turn = a.GetTurnDirection(vertex, b);
    const double angle = vertex.GetAngleBetween(a, b);
    // Legs in one line have no corner to round, and an angle of 0 would make the division below
    // fail.
    if (turn == 0 || angle == 0 || angle == pi) return false;
    // Distance from the vertex to where the arc touches each leg: 2 for a right angle and radius
    // 2. The arc sweeps pi less the corner's angle, under half a circle, so the shorter arc that
    // SetBy2PointsRadius gives is the right one.
    const double tangentLength = newRadius / std::tan(angle / 2);
    c_Point2d start = vertex, end = vertex;
    start.MoveTowards(tangentLength, a);
    end.MoveTowards(tangentLength, b);
    return SetBy2PointsRadius(start, end, newRadius, turn);
}

void c_Arc2d::SetEndAngle(double angle, int newDirection) {
    endAngle = angle;
    direction = newDirection;
}

// Adds or takes off one turn when the plain difference runs against the direction. From 3 pi / 2
// to pi / 2 is pi counter-clockwise and -pi clockwise. Equal angles give 0, not a full circle.
double c_Arc2d::GetSweepTo(double angle) const {
    const double sweep = angle - startAngle;
    if (direction == CounterClockwise) return sweep < 0 ? sweep + 2 * pi : sweep;
    return sweep > 0 ? sweep - 2 * pi : sweep;
}

double c_Arc2d::GetLength() const {
    return std::abs(GetSweep()) * radius;
}

bool c_Arc2d::GetStartPoint(c_Point2d& out) const {
    if (valid) out = PointAtAngle(*this, startAngle);
    return valid;
}

bool c_Arc2d::GetEndPoint(c_Point2d& out) const {
    if (valid) out = PointAtAngle(*this, endAngle);
    return valid;
}

bool c_Arc2d::GetMidPoint(c_Point2d& out) const {
    return GetPointAtLength(GetLength() / 2, out);
}

bool c_Arc2d::GetPointAtLength(double length, c_Point2d& out) const {
    const double whole = GetLength();
    if (!valid) return false;
    // Tested before the range, so that a length that rounding has made slightly too long still
    // gives the end.
    if (std::abs(length - whole) < PointTolerance) return GetEndPoint(out);
    if (whole == 0 || length > whole) return false;
    out = PointAtAngle(*this, startAngle + GetSweep() * length / whole);
    return true;
}

bool c_Arc2d::GetTangentAngleAtLength(double length, double& angle) const {
    const double whole = GetLength();
    if (!valid || whole == 0 || length - whole > PointTolerance) return false;
    // The tangent is the radius turned by a quarter in the direction of travel: an arc that starts
    // at angle 0 leaves at pi / 2 counter-clockwise, at -pi / 2 clockwise. The result isn't
    // brought back into one turn.
    const double quarter = direction == CounterClockwise ? pi / 2 : -pi / 2;
    angle = startAngle + GetSweep() * length / whole + quarter;
    return true;
}

bool c_Arc2d::GetPointAtX(double x, c_Point2d& out) const {
    c_Point2d start, end;
    if (!GetStartPoint(start) || !GetEndPoint(end)) return false;
    if (x == start.x || x == end.x) {
        out = x == start.x ? start : end;
        return true;
    }
    if (x < start.x || x > end.x) return false;

    const double dx = x - centre.x;
    const auto height = DistanceOfChord(radius, std::abs(dx));
    if (!height) return false;
    // The circle has this x twice, above and below the centre: with centre (0, 0), radius 5 and x
    // 3, at y 4 and -4. The upper point is taken if both are on the arc.
    for (const double dy : {*height, -*height}) {
        if (!IsAngleOnArc(GetVectorAngle(dy, dx))) continue;
        out = {x, centre.y + dy};
        return true;
    }
    return false;
}

// The ends are compared as points first: a start whose angle came out a rounding too small would
// otherwise measure almost a whole turn. For a point beside the arc, its direction from the centre
// counts.
double c_Arc2d::GetLengthAtPoint(const c_Point2d& p) const {
    c_Point2d end;
    if (GetStartPoint(end) && p.IsEqual(end)) return 0;
    if (GetEndPoint(end) && p.IsEqual(end)) return GetLength();
    return std::abs(GetSweepTo(centre.GetAngleTo(p))) * radius;
}

// The nearest point is an end or the one where the ray from the centre to p meets the arc, so
// three candidates are enough. The start is taken first, and another replaces it only when
// strictly nearer. An invalid arc gives a default point and length 0.
c_Point2d& c_Arc2d::GetClosestPoint(const c_Point2d& p, c_Point2d& out, double& lengthFromStart) const {
    out = {};
    lengthFromStart = 0;
    if (!GetStartPoint(out)) return out;

    const auto takeIfNearer = [&](double angle, double length) {
        const c_Point2d candidate = PointAtAngle(*this, angle);
        if (candidate.GetDistanceTo(p) >= out.GetDistanceTo(p)) return;
        out = candidate;
        lengthFromStart = length;
    };
    takeIfNearer(endAngle, GetLength());
    const double towards = centre.GetAngleTo(p);
    if (IsAngleOnArc(towards)) takeIfNearer(towards, std::abs(GetSweepTo(towards)) * radius);
    return out;
}

bool c_Arc2d::IsAngleOnArc(double angle) const {
    if (!valid) return false;
    if (angle == startAngle || angle == endAngle) return true;
    // Travelled counter-clockwise; an arc that ends below its start passes through angle 0.
    const double from = direction == Clockwise ? endAngle : startAngle;
    const double to = direction == Clockwise ? startAngle : endAngle;
    // From 3 pi / 2 to pi / 2 the arc passes 0: an angle of 0 is on it, being below pi / 2, but pi
    // is not.
    return to >= from ? from <= angle && angle <= to : angle > from || angle < to;
}

double c_Arc2d::GetBulge() const {
    c_Point2d start, end;
    if (!GetStartPoint(start) || !GetEndPoint(end) || start.IsEqual(end)) return 0;
    // Half a circle gives tan(pi / 4), which is 1.
    const double bulge = std::tan(std::abs(GetSweep()) / 4);
    return direction == Clockwise ? -bulge : bulge;
}

double c_Arc2d::GetBulgeForChord(const c_Point2d& a, const c_Point2d& b) const {
    const double halfChord = a.GetDistanceTo(b) / 2;
    const auto distance = DistanceOfChord(radius, halfChord);
    if (!valid || halfChord == 0 || !distance) return 0;
    // The rise of the arc over the chord, per half chord.
    const bool isMajor = std::abs(GetSweep()) > pi;
    // With radius 5 and a chord of 6 the distance is 4: the shorter arc has bulge 3 / 9, the
    // longer one 9 / 3. The first form equals (radius - distance) / halfChord, but doesn't
    // subtract two nearly equal numbers when the arc is flat. Which one applies follows from this
    // arc's own sweep, not from the chord.
    const double bulge = isMajor ? (radius + *distance) / halfChord : halfChord / (radius + *distance);
    return direction == Clockwise ? -bulge : bulge;
}

bool c_Arc2d::GetTangentVertex(c_Point2d& out) const {
    const double half = GetSweep() / 2;
    // The tangents of half a circle are parallel: the start stands for their vertex.
    const bool isHalfCircle = std::abs(std::cos(half)) < 1e-12;
    // The vertex lies on the bisector of the sweep: for a quarter circle at 1 / cos(pi / 4), about
    // 1.414 radii from the centre.
    const double share = isHalfCircle ? 1 : 1 / std::cos(half);
    const double angle = isHalfCircle ? startAngle : startAngle + half;
    out = PolarPoint(centre, angle, radius * share);
    return true;
}

void c_Arc2d::GetExtents(c_Extents2d& extents) const {
    c_Point2d start, end, middle;
    if (!GetStartPoint(start) || !GetEndPoint(end) || !GetMidPoint(middle)) return;
    // Starts a new box; what the caller had in it is lost.
    extents = {start.x, start.y, start.x, start.y};
    extents.Include(end);
    if (std::abs(GetSweep()) <= pi) return extents.Include(middle);
    // A long arc reaches farthest where it crosses the axis directions. From 0 to 3 pi / 2
    // counter-clockwise these are all four, two of them its ends.
    if (IsAngleOnArc(0)) extents.Include({centre.x + radius, centre.y});
    if (IsAngleOnArc(pi / 2)) extents.Include({centre.x, centre.y + radius});
    if (IsAngleOnArc(pi)) extents.Include({centre.x - radius, centre.y});
    if (IsAngleOnArc(3 * pi / 2)) extents.Include({centre.x, centre.y - radius});
}

// The kind decides whether the line ends at both points, at one or at none. Only as many points
// are set as the result counts, so pt2 keeps its value after a single crossing.
int c_Arc2d::IntersectLine(const c_Line2d& line, c_Point2d& pt1, c_Point2d& pt2) const {
    if (!valid) return 0;
    const auto crossingsWith = [&](const AcGeStraight2d& straight) {
        return Intersect(ToAcGeCircArc2d(), straight, {PointTolerance, PointTolerance});
    };
    const auto crossings = line.kind == c_Line2d::Segment ? crossingsWith(AcGeLineSeg2d(line.p1, line.p2))
                           : line.kind == c_Line2d::Ray   ? crossingsWith(AcGeRay2d(line.p1, line.p2))
                                                          : crossingsWith(AcGeLine2d(line.p1, line.p2));
    if (crossings.size() > 0) pt1 = crossings[0].point;
    if (crossings.size() > 1) pt2 = crossings[1].point;
    return std::min(static_cast<int>(crossings.size()), 2);
}

AcGeCircArc2d c_Arc2d::ToAcGeCircArc2d() const {
    // Equal angles mean a full circle to the host, though GetSweepTo measures 0 for them.
    const double fullCircle = direction == CounterClockwise ? 2 * pi : -2 * pi;
    return {centre, radius, startAngle, startAngle == endAngle ? fullCircle : GetSweep()};
}

bool c_Arc2d::Read(RecordReader& in) {
    centre.Read(in);
    radius = in.Real();
    startAngle = in.Real();
    endAngle = in.Real();
    direction = in.Int32();
    valid = in.Bool();
    return in.Ok();
}

// Read takes the fields in this same order; change both together, or stored arcs can't be read.
bool c_Arc2d::Write(RecordWriter& out) const {
    centre.Write(out);
    out.Real(radius);
    out.Real(startAngle);
    out.Real(endAngle);
    out.Int32(direction);
    out.Bool(valid);
    return true;
}
