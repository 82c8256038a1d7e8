/*
 * Keeps stations and directions in two lists parallel to the host polyline's vertices, and answers
 * questions by station. Additions end in InsertVertexAt, which keeps the lists in step. A lookup
 * by station first finds a segment and the share of it that is travelled, then turns that share
 * into a point or a direction on the straight or arc.
 */
#include "alignment/polylines/StationPolyline.h"

#include "alignment/Alignment.h"
#include "host/geometry/Arc2d.h"

namespace {

// The point and the way of travel after a share of the segment that follows a vertex.
std::pair<AcGePoint2d, AcGeVector2d> AlongSegment(const AcDbPolyline& polyline, int segment, double share) {
    const AcGePoint2d start = polyline.pointAt(segment), end = polyline.pointAt(segment + 1);
    const auto arc = AcGeCircArc2d::ofBulge(start, end, polyline.bulgeAt(segment));
    // The vector is as long as the chord, so it serves as a direction and not as a unit vector.
    if (!arc) return {start + (end - start) * share, end - start};
    const double parameter = share * arc->interval().upper;
    return {arc->pointAt(parameter), arc->derivativeAt(parameter)};
}

struct SegmentShare {
    int segment;
    double share;
};

// The first segment that reaches the station.
std::optional<SegmentShare> FindSegment(const c_RuMnAlgnPolyline& polyline, double stac) {
    const int count = polyline.numVerts();
    // Negated so that a NaN station is refused as well.
    if (count < 2 || !(stac >= polyline.GetStacAt(0))) return {};
    const auto vertices = std::views::iota(1, count);
    // The binary search relies on rising stations. With 0, 10, 10, 25, station 10 gives segment 0
    // with share 1, and station 16 gives segment 2 with share 6/15 = 0.4.
    const auto end =
        std::ranges::partition_point(vertices, [&](int i) { return polyline.GetStacAt(i) < stac; });
    if (end == vertices.end()) return {};
    const double from = polyline.GetStacAt(*end - 1), to = polyline.GetStacAt(*end);
    // Where both ends have the same station, the first comparison holds and 0/0 is never computed.
    return SegmentShare{*end - 1, stac == to ? 1 : (stac - from) / (to - from)};
}

}  // namespace

c_RuMnAlgnPolyline& c_RuMnAlgnPolyline::operator=(const c_RuMnAlgnPolyline& other) {
    Assign(other);
    return *this;
}

void c_RuMnAlgnPolyline::Assign(const c_RuMnAlgnPolyline& other) {
    setVertices(other.vertices());
    m_stacs = other.m_stacs;
    m_directions = other.m_directions;
}

int c_RuMnAlgnPolyline::AddVertex(double stac, double x, double y, double direction) {
    return AddVertexBulge(stac, x, y, 0, direction);
}

int c_RuMnAlgnPolyline::AddVertexBulge(double stac, double x, double y, double bulge, double direction) {
    const int index = numVerts();
    InsertVertexAt(index, stac, x, y, direction);
    setBulgeAt(index, bulge);
    return index;
}

bool c_RuMnAlgnPolyline::InsertVertexAt(int index, double stac, double x, double y, double direction) {
    if (index < 0 || index > numVerts()) return false;
    // Vertices added through the host have no entries here. They get the placeholders first, while
    // numVerts() still gives the old count; else the insertion below could lie beyond the end of
    // the lists.
    m_stacs.resize(numVerts(), NoStac);
    m_directions.resize(numVerts(), NoDirection);
    addVertexAt(index, {x, y});
    m_stacs.insert(m_stacs.begin() + index, stac);
    m_directions.insert(m_directions.begin() + index, ReduceDirection(direction));
    return true;
}

void c_RuMnAlgnPolyline::AssignFromPolyline(const c_RuMnAlgnPolyline& other) {
    // The count is taken beforehand and each vertex is copied, so a line that is appended to
    // itself ends after one round.
    for (int i = 0, count = other.numVerts(); i < count; ++i) {
        const auto [point, bulge] = other.vertices()[i];
        AddVertexBulge(other.GetStacAt(i), point.x, point.y, bulge, other.GetDirectionAt(i));
    }
}

bool c_RuMnAlgnPolyline::GetPoint(int index, c_Point2d& out) const {
    if (index < 0 || index >= numVerts()) return false;
    out = pointAt(index);
    return true;
}

double c_RuMnAlgnPolyline::GetStacAt(int index) const {
    return index >= 0 && index < std::ssize(m_stacs) ? m_stacs[index] : NoStac;
}

double c_RuMnAlgnPolyline::GetDirectionAt(int index) const {
    return index >= 0 && index < std::ssize(m_directions) ? ReduceDirection(m_directions[index])
                                                          : NoDirection;
}

bool c_RuMnAlgnPolyline::GetPointAtStac(double stac, c_Point2d& out) const {
    // A single vertex has no segment, so just its own exact station is answered.
    if (numVerts() == 1) return stac == GetStacAt(0) && GetPoint(0, out);
    const auto place = FindSegment(*this, stac);
    if (!place) return false;
    // At the end of a segment the stored vertex is given, free of rounding from the arc.
    out = place->share == 1 ? pointAt(place->segment + 1)
                            : AlongSegment(*this, place->segment, place->share).first;
    return true;
}

bool c_RuMnAlgnPolyline::GetDirectionAtStac(double stac, double& dx, double& dy) const {
    const auto place = FindSegment(*this, stac);
    if (!place) return false;
    const auto take = [&](int segment, double share) {
        if (c_Point2d(pointAt(segment)).IsEqual(pointAt(segment + 1))) return false;
        const AcGeVector2d way = AlongSegment(*this, segment, share).second;
        dx = way.x;
        dy = way.y;
        return true;
    };
    // Vertices come twice where elements meet. Such a segment runs as the nearest one with a length does.
    if (take(place->segment, place->share)) return true;
    // Backwards first, taking the end of each earlier segment; only when none has a length do the
    // later ones count, with their start.
    for (int before = place->segment - 1; before >= 0; --before)
        if (take(before, 1)) return true;
    for (int after = place->segment + 1; after + 1 < numVerts(); ++after)
        if (take(after, 0)) return true;
    return false;
}

void c_RuMnAlgnPolyline::Reverse() {
    // Built apart, as the old vertices are read until the end. A bulge belongs to the segment
    // after its vertex, so going backwards vertex i takes the one of i - 1, with the sign turned
    // because the arc is now run the other way. Stations 100, 110, 130 become 0, 20, 30.
    c_RuMnAlgnPolyline reversed;
    const double lastStac = GetStacAt(numVerts() - 1);
    for (int i = numVerts() - 1; i >= 0; --i)
        reversed.AddVertexBulge(lastStac - GetStacAt(i), pointAt(i).x, pointAt(i).y,
                                i > 0 ? -bulgeAt(i - 1) : 0, GetDirectionAt(i));
    Assign(reversed);
}

bool c_RuMnAlgnPolyline::ReStation(const c_RuMnAlignment& alignment, double fromStac, double toStac) {
    c_RuMnAlgnPolyline range;
    alignment.BuildAlgnPolylineRange(range, fromStac, toStac);
    if (range.numVerts() == 0) return false;
    // Each station is fromStac plus the length along the range up to the nearest point: from 200,
    // a vertex beside the point 35 m along gets 235. Without a curve all vertices keep fromStac.
    // The directions aren't touched.
    m_stacs.assign(numVerts(), fromStac);
    if (const auto curve = range.planCurve())
        for (int i = 0; i < numVerts(); ++i)
            m_stacs[i] += curve->length(0, curve->closestPoint(pointAt(i)).parameter);
    return true;
}

bool GetPolylineSegmentArc(const AcDbPolyline& polyline, int index, c_Arc2d& arc) {
    // The index is checked first, since the last vertex has no segment after it.
    return index >= 0 && index + 1 < polyline.numVerts() && polyline.bulgeAt(index) != 0 &&
           arc.SetByBulge(polyline.pointAt(index), polyline.pointAt(index + 1), polyline.bulgeAt(index));
}

bool GetPolylineSegmentRadius(const AcDbPolyline& polyline, int index, double& radius) {
    c_Arc2d arc;
    const bool isArc = GetPolylineSegmentArc(polyline, index, arc);
    radius = isArc ? arc.radius : 0;
    return isArc;
}
