/*
 * Answers questions of direction, turn and grade between plan points, and reads and writes points
 * as plain coordinates. Directions come from GetAngleTo, on which the enclosed angle and
 * MoveTowards rest, while the turn is found without angles. A point with height stores its plan
 * part first and then z.
 */
#include "host/geometry/Point2d.h"

#include "host/geometry/Angles.h"
#include "platform/os/Record.h"

#include <numbers>

using std::numbers::pi;

double c_Point2d::GetAngleTo(const c_Point2d& p) const {
    return GetVectorAngle(p.y - y, p.x - x);
}

double c_Point2d::GetAngleBetween(const c_Point2d& a, const c_Point2d& b) const {
    const double difference = std::abs(GetAngleTo(a) - GetAngleTo(b));
    // Directions 0.1 and 6.2 differ by 6.1, but the angle between them goes across the x axis and
    // is about 0.18.
    return difference > pi ? 2 * pi - difference : difference;
}

int c_Point2d::GetTurnDirection(const c_Point2d& b, const c_Point2d& c) const {
    if (IsEqual(b) || IsEqual(c) || b.IsEqual(c)) return 0;
    // The side on which c lies. Unlike the difference of two angles it is exactly 0 for points on a slanted
    // line.
    const double side = (b.x - x) * (c.y - y) - (b.y - y) * (c.x - x);
    if (side == 0) return 0;
    // From (0, 0) over (1, 0) to (1, 1) the side is 1, a turn to the left, which gives 2.
    return side < 0 ? 1 : 2;
}

double c_Point2d::GetGradePercentTo(const c_Point2d& p) const {
    const double length = p.x - x;
    return std::abs(length) < PointTolerance ? 0 : (p.y - y) / length * 100;
}

void c_Point2d::MoveTowards(double distance, const c_Point2d& target) {
    *this = PolarPoint(*this, GetAngleTo(target), distance);
}

bool c_Point2d::Read(RecordReader& in) {
    x = in.Real();
    y = in.Real();
    return in.Ok();
}

bool c_Point2d::Write(RecordWriter& out) const {
    out.Real(x);
    out.Real(y);
    return true;
}

bool c_Point25d::Read(RecordReader& in) {
    // The result can be ignored here because Ok is asked again after z.
    c_Point2d::Read(in);
    z = in.Real();
    return in.Ok();
}

bool c_Point25d::Write(RecordWriter& out) const {
    c_Point2d::Write(out);
    out.Real(z);
    return true;
}

double InterpolateHeight(const c_Point25d& a, const c_Point25d& b, const c_Point2d& p) {
    const double length = a.GetDistanceTo(b);
    // Heights 10 and 20 at 100 apart give 13 for a p that is 30 from a. Distance has no sign, so a
    // p behind a counts as if it lay ahead.
    return length == 0 ? a.z : a.z + a.GetDistanceTo(p) * (b.z - a.z) / length;
}
