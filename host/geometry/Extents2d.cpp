/*
 * Widens a rectangle to take in points and moves its four sides to and from a record.
 */
#include "host/geometry/Extents2d.h"

#include "platform/os/Record.h"

#include <algorithm>

// A new rectangle is all zero, so it keeps the origin inside unless its sides are set first.
void c_Extents2d::Include(const c_Point2d& p) {
    xmin = std::min(xmin, p.x);
    ymin = std::min(ymin, p.y);
    xmax = std::max(xmax, p.x);
    ymax = std::max(ymax, p.y);
}

bool c_Extents2d::Read(RecordReader& in) {
    xmin = in.Real();
    ymin = in.Real();
    xmax = in.Real();
    ymax = in.Real();
    return in.Ok();
}

bool c_Extents2d::Write(RecordWriter& out) const {
    for (const double side : {xmin, ymin, xmax, ymax}) out.Real(side);
    return true;
}
