/*
 * Edits, measures, cuts and offsets an open polyline of straight segments. Simple questions are
 * answered by walking the points; crossings with another polyline, areas and parallels are handed
 * to the platform's curve and path functions by way of CurveOf and PathOf. The trimming methods
 * first find a crossing and then leave the cut to TrimAt. GetYAtX and MergeByX need points ordered
 * by x and don't check this.
 */
#include "host/geometry/PolyLine2d.h"

#include "host/geometry/Extents2d.h"
#include "host/geometry/Line2d.h"
#include "host/geometry/PointRecords.h"
#include "platform/database/entities/Polylines.h"

#include <algorithm>

namespace {

AcGePolyline2d CurveOf(const c_PolyLine2d& line) {
    return AcGePolyline2d({line.begin(), line.end()});
}

BulgePath PathOf(const c_PolyLine2d& line) {
    BulgePath path;
    for (const c_Point2d& p : line) path.push_back({p});
    return path;
}

}  // namespace

bool c_PolyLine2d::AddPoint(const c_Point2d& p) {
    push_back(p);
    return true;
}

bool c_PolyLine2d::AddXY(double x, double y) {
    return AddPoint({x, y});
}

bool c_PolyLine2d::Append(const c_PolyLine2d& other) {
    // Goes through InsertPolyLineAt for its copy of the points, so that a line can be appended to
    // itself.
    return InsertPolyLineAt(static_cast<unsigned>(size()), other);
}

bool c_PolyLine2d::InsertPointAt(unsigned index, const c_Point2d& p) {
    insert(begin() + std::min<std::size_t>(index, size()), p);
    return true;
}

bool c_PolyLine2d::InsertXYAt(unsigned index, double x, double y) {
    return InsertPointAt(index, {x, y});
}

bool c_PolyLine2d::InsertPolyLineAt(unsigned index, const c_PolyLine2d& other) {
    const std::vector<c_Point2d> points = other;  // `other` may be this line
    insert(begin() + std::min<std::size_t>(index, size()), points.begin(), points.end());
    return true;
}

bool c_PolyLine2d::RemoveAt(unsigned index) {
    if (index >= size()) return false;
    erase(begin() + index);
    return true;
}

bool c_PolyLine2d::Reverse() {
    std::reverse(begin(), end());
    return true;
}

double c_PolyLine2d::GetLength() const {
    double length = 0;
    for (std::size_t i = 1; i < size(); ++i) length += (*this)[i - 1].GetDistanceTo((*this)[i]);
    return length;
}

double c_PolyLine2d::GetArea() const {
    return AreaOfPath(PathOf(*this));
}

void c_PolyLine2d::GetExtents(c_Extents2d& extents) const {
    if (empty()) return;
    // Whatever the rectangle held before is replaced, not widened.
    extents = {front().x, front().y, front().x, front().y};
    for (const c_Point2d& p : *this) extents.Include(p);
}

double c_PolyLine2d::GetNearestVertex(const c_Point2d& p, c_Point2d& out) const {
    // Of several vertices equally near, the first one wins.
    const auto nearest = std::min_element(begin(), end(), [&](const c_Point2d& a, const c_Point2d& b) {
        return a.GetDistanceTo(p) < b.GetDistanceTo(p);
    });
    if (nearest == end()) return -1;
    out = *nearest;
    return out.GetDistanceTo(p);
}

int c_PolyLine2d::GetYAtX(double x, double& y) const {
    y = 0;
    if (empty()) return -1;
    // Finds the first point that isn't clearly left of x. The tolerance lets a point a hair before
    // x still count as being at x, and where several points share that x, the first gives the
    // height.
    const auto next =
        std::find_if(begin(), end(), [&](const c_Point2d& p) { return p.x > x - PointTolerance; });
    if (next == end()) {
        y = back().y;
        return 1;
    }
    y = next->y;
    if (std::abs(x - next->x) < PointTolerance) return 0;
    // The height of the first point is already in y.
    if (next == begin()) return -1;
    const c_Point2d& previous = *(next - 1);
    // Here `previous` lies at least the tolerance left of x and `next` at least as far right, so
    // the divisor can't be 0. Between (0, 10) and (10, 20), x = 4 gives 10 + 10 * 4 / 10 = 14.
    y = previous.y + (next->y - previous.y) * (x - previous.x) / (next->x - previous.x);
    return 0;
}

bool c_PolyLine2d::IsPointInside(const c_Point2d& p) const {
    // Fewer than three points enclose nothing, so only the points themselves count as inside.
    if (size() < 3)
        return std::any_of(begin(), end(), [&](const c_Point2d& point) { return point.IsEqual(p); });
    // A ray from p to the right leaves the ring as often as it enters it, but once when p is inside.
    bool isInside = false;
    for (std::size_t i = 1; i < size(); ++i) {
        const c_Point2d &a = (*this)[i - 1], &b = (*this)[i];
        // An end at the very height of p counts as below, so a ray through a vertex isn't counted
        // twice where the ring passes on upwards. Level segments drop out here too, which keeps
        // the division below from dividing by 0.
        if ((a.y > p.y) == (b.y > p.y)) continue;
        // In the square from (0, 0) to (4, 4), the ray from (1, 1) meets the side at x = 4 but not
        // the one at x = 0: one change, so inside.
        if (b.x + (a.x - b.x) * (p.y - b.y) / (a.y - b.y) > p.x) isInside = !isInside;
    }
    return isInside;
}

bool c_PolyLine2d::GetLengthToPoint(const c_Point2d& p, double& length, const c_Point2d** prev,
                                    const c_Point2d** next) const {
    std::size_t segment = 0;
    double before = 0;
    // Stops at the first segment that holds p and sums the lengths of those before it. On (0, 0),
    // (10, 0), (10, 5) the point (10, 2) is found on the second segment with `before` = 10, which
    // gives the length 12.
    for (; segment + 1 < size(); ++segment) {
        const c_Line2d line{(*this)[segment], (*this)[segment + 1]};
        if (line.IsPointOn(p)) break;
        before += line.p1.GetDistanceTo(line.p2);
    }
    const bool isOnOnlyPoint = size() == 1 && front().IsEqual(p);
    // The loop has run out without a hit. A line of one point has no segments and gets here too,
    // so it is tested by itself.
    if (segment + 1 >= size() && !isOnOnlyPoint) return false;

    length = before + (*this)[segment].GetDistanceTo(p);
    const auto isOther = [&](const c_Point2d& vertex) { return vertex.IsNotEqual(p); };
    if (prev) {
        // The reverse iterator starts at the segment's first vertex and goes back to the start.
        // Vertices equal to p are passed over, so for p at an inner vertex `prev` and `next` are
        // its neighbours.
        const auto found = std::find_if(rend() - (segment + 1), rend(), isOther);
        *prev = found == rend() ? nullptr : &*found;
    }
    if (next) {
        const auto found = std::find_if(begin() + (segment + 1), end(), isOther);
        *next = found == end() ? nullptr : &*found;
    }
    return true;
}

int c_PolyLine2d::GetLineIntersections(const c_Line2d& line, c_PolyLine2d& points) const {
    // A lone point has no segment for the loop below, so it is tested by itself.
    if (size() == 1 && line.IsPointOn(front())) {
        points.AddPoint(front());
        return 1;
    }
    int count = 0;
    c_Point2d crossing;
    for (std::size_t i = 1; i < size(); ++i) {
        if (line.Intersect({(*this)[i - 1], (*this)[i]}, crossing) != 1) continue;
        points.AddPoint(crossing);
        ++count;
    }
    return count;
}

int c_PolyLine2d::GetIntersections(const c_PolyLine2d& other, c_PolyLine2d& points) const {
    if (size() < 2 || other.size() < 2) return 0;
    const auto crossings = Intersect(CurveOf(*this), CurveOf(other));
    for (const CurveCrossing2d& crossing : crossings) points.AddPoint(crossing.point);
    return static_cast<int>(crossings.size());
}

bool c_PolyLine2d::TrimAt(const c_Point2d& point, int whichEnd) {
    if (empty() || (whichEnd != 1 && whichEnd != 2)) return false;
    const AcGeTol tolerance{PointTolerance, PointTolerance};
    const auto parameter = CurveOf(*this).parameterOf(point, tolerance);
    if (!parameter) return false;

    // The parameter counts segments. A cut at a vertex keeps that vertex as it is; one between two vertices
    // puts the point in the place of the last one that goes.
    std::size_t cut = std::lround(*parameter);
    // A parameter of 1.3 lies between vertices 1 and 2. To remove the start, the point replaces
    // vertex 1 and becomes the first; to remove the end, it replaces vertex 2 and becomes the
    // last. Either way no vertex that should stay is overwritten.
    if (!AcGePoint2d(point).isEqualTo((*this)[cut], tolerance)) {
        cut = static_cast<std::size_t>(*parameter) + (whichEnd == 1 ? 0 : 1);
        (*this)[cut] = point;
    }
    // The point at `cut` stays both ways. With cut = 2 in five points, end 1 leaves points 2 to 4
    // and end 2 leaves points 0 to 2.
    if (whichEnd == 1)
        erase(begin(), begin() + cut);
    else
        resize(cut + 1);
    return true;
}

bool c_PolyLine2d::TrimWith(c_PolyLine2d& other, int whichEndThis, int whichEndOther) {
    c_PolyLine2d crossings;
    // The crossing is found before either line changes, so both are cut at the same point.
    if (GetIntersections(other, crossings) == 0) return false;
    TrimAt(crossings.front(), whichEndThis);
    other.TrimAt(crossings.front(), whichEndOther);
    return true;
}

bool c_PolyLine2d::TrimWithLine(int whichEndThis, c_Line2d& line, int whichEndLine) {
    c_PolyLine2d crossings;
    // The first crossing is the first along this polyline, since its segments are tried in order.
    if (GetLineIntersections(line, crossings) == 0) return false;
    TrimAt(crossings.front(), whichEndThis);
    line.SetPoint(crossings.front(), whichEndLine);
    return true;
}

bool c_PolyLine2d::GetOffset(double distance, c_PolyLine2d& out) const {
    if (empty()) return false;
    if (distance == 0) {
        out = *this;
        return true;
    }
    // Points that all lie at one place give no direction to be parallel to.
    if (GetLength() == 0) return false;
    const std::vector<BulgePath> parallels = OffsetPath(PathOf(*this), false, distance);
    // No parallel, or one in several pieces, is refused before `out` is touched.
    if (parallels.size() != 1) return false;
    for (const BulgeVertex& vertex : parallels.front()) out.AddPoint(vertex.point);
    return true;
}

void c_PolyLine2d::MergeByX(const c_PolyLine2d& part) {
    if (part.empty()) return;
    // The tolerance is added at both ends, so a point where `part` begins stays and one where it
    // ends goes. With points at x = 0, 5, 10, 15 and a part from 5 to 10, only the point at 10 is
    // removed, and the part goes in between 5 and 15.
    const double from = part.front().x + PointTolerance, to = part.back().x + PointTolerance;
    const auto first = std::find_if(begin(), end(), [&](const c_Point2d& p) { return p.x >= from; });
    const auto last = std::find_if(first, end(), [&](const c_Point2d& p) { return p.x >= to; });
    // The points of `part` are read after this erase, so `part` must be another object than this
    // line.
    const auto gap = erase(first, last);
    insert(gap, part.begin(), part.end());
}

void c_PolyLine2d::ToAcDbPolyline(AcDbPolyline& polyline) const {
    for (const c_Point2d& p : *this) polyline.appendVertex(p);
}

bool c_PolyLine2d::Read(RecordReader& in) {
    return ReadPoints(in, *this);
}

bool c_PolyLine2d::Write(RecordWriter& out) const {
    return WritePoints(out, *this);
}

void AppendAcDbPolylineVertices(const AcDbPolyline& polyline, c_PolyLine2d& out) {
    for (const BulgeVertex& vertex : polyline.vertices()) out.AddPoint(vertex.point);
}
