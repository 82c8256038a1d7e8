/*
 * Measures, bounds and cuts a polyline of straights and arcs whose vertices have heights. The
 * bulge that decides between straight and arc is that of a segment's first vertex, so the last
 * vertex's bulge is not used. GetLineIntersections gets its plan crossings from CrossingsOf and
 * turns the length travelled to each into a height. The records go through ReadPoints and
 * WritePoints.
 */
#include "host/geometry/PolyArc3d.h"

#include "host/geometry/Arc2d.h"
#include "host/geometry/Extents2d.h"
#include "host/geometry/Line2d.h"
#include "host/geometry/PointRecords.h"
#include "host/geometry/PolyLine25d.h"
#include "platform/geometry/Curves.h"

double c_PolyArcPoint3d::GetSegmentLength(const c_PolyArcPoint3d& next) const {
    const double chord = GetDistanceTo(next);
    // A straight has to leave here because the formula divides by the bulge. For a half circle
    // with chord 2 and bulge 1 it gives atan(1) * 2 * 2 = 3.14; a negative bulge makes two factors
    // negative, so the length stays positive.
    if (bulge == 0) return chord;
    // The sweep is 4 atan(bulge), the radius chord (1 / bulge + bulge) / 4.
    return std::atan(bulge) * chord * (1 / bulge + bulge);
}

bool c_PolyArcPoint3d::Read(RecordReader& in) {
    c_Point25d::Read(in);
    bulge = in.Real();
    return in.Ok();
}

bool c_PolyArcPoint3d::Write(RecordWriter& out) const {
    c_Point25d::Write(out);
    out.Real(bulge);
    return true;
}

bool c_PolyArc3d::AddVertex(double x, double y, double z, double bulge) {
    emplace_back(x, y, z, bulge);
    return true;
}

void c_PolyArc3d::GetExtents(c_Extents2d& extents) const {
    if (empty()) return;
    // Starts from the last vertex, which the loop never includes as a `from`. This also gives a
    // lone vertex its rectangle.
    extents = {back().x, back().y, back().x, back().y};
    for (std::size_t i = 0; i + 1 < size(); ++i) {
        const c_PolyArcPoint3d &from = (*this)[i], &to = (*this)[i + 1];
        extents.Include(from);
        const auto arc = AcGeCircArc2d::ofBulge(from, to, from.bulge);
        if (!arc) continue;
        const AcGeBoundBlock2d bow = arc->boundBlock();
        extents.Include(bow.minPoint());
        extents.Include(bow.maxPoint());
    }
}

namespace {

// Where a line crosses the segment from one vertex to the next: the points and their lengths from the vertex.
struct SegmentCrossings {
    int count = 0;
    c_Point2d points[2];
    double lengths[2] = {};
};

SegmentCrossings CrossingsOf(const c_Line2d& line, const c_PolyArcPoint3d& from, const c_PolyArcPoint3d& to) {
    SegmentCrossings found;
    c_Arc2d arc;
    // So flat an arc that it can't be had is crossed as the straight that it looks like.
    if (from.bulge == 0 || !arc.SetByBulge(from, to, from.bulge)) {
        // The comparison makes the count 0 or 1. The length is worked out in both cases, but
        // callers read only the first `count` entries.
        found.count = line.Intersect({from, to, c_Line2d::Segment}, found.points[0]) == 1;
        found.lengths[0] = from.GetDistanceTo(found.points[0]);
        return found;
    }
    found.count = arc.IntersectLine(line, found.points[0], found.points[1]);
    for (int i = 0; i < found.count; ++i) found.lengths[i] = arc.GetLengthAtPoint(found.points[i]);
    return found;
}

}  // namespace

int c_PolyArc3d::GetLineIntersections(const c_Line2d& line, c_PolyLine25d& out) const {
    // A lone vertex has no segment, so the loop below would miss it.
    if (size() == 1 && line.IsPointOn(front())) {
        out.AddPoint(front());
        return 1;
    }
    const std::size_t before = out.size();
    for (std::size_t i = 0; i + 1 < size(); ++i) {
        const c_PolyArcPoint3d &from = (*this)[i], &to = (*this)[i + 1];
        const double length = from.GetSegmentLength(to);
        const SegmentCrossings crossings = CrossingsOf(line, from, to);
        for (int k = 0; k < crossings.count; ++k) {
            // Two vertices at one place have no length to share out, and the crossing takes the
            // first one's height. Otherwise a crossing a quarter of the way from height 10 to
            // height 14 gets 11.
            const double share = length == 0 ? 0 : crossings.lengths[k] / length;
            out.AddPoint(c_Point25d(crossings.points[k], from.z + (to.z - from.z) * share));
        }
    }
    return static_cast<int>(out.size() - before);
}

bool c_PolyArc3d::Read(RecordReader& in) {
    return ReadPoints(in, *this);
}

bool c_PolyArc3d::Write(RecordWriter& out) const {
    return WritePoints(out, *this);
}
