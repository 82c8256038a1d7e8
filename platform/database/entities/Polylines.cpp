/*
 * Holds polylines and carries them between DXF groups, curves and painters. AcDbPolyline has its
 * vertices in its own record, where 10 begins one and later groups complete it; AcDb2dPolyline
 * gets them through readFollower from VERTEX records and writes them in writeFollowers.
 * AcDb3dPolyline shares the latter's code, which compares isA() where the two differ. m_widths
 * runs parallel to m_vertices but may be shorter or empty, and a vertex beyond its end has no
 * width, so changes to the vertices must keep the two in step.
 */
#include "platform/database/entities/Polylines.h"

#include <algorithm>

namespace {

int FlagsOfKind(VertexKind kind) {
    switch (kind) {
        case VertexKind::CurveFit:
            return 1;
        case VertexKind::SplineFit:
            return 8;
        case VertexKind::SplineControl:
            return 16;
        default:
            return 0;
    }
}

// Bits of other meaning are passed over: 48, a spline control point in space (16 + 32), gives
// SplineControl. If several kinds are set, the first in this order wins; Simple has no bit of its
// own and is what remains.
VertexKind KindOfFlags(int flags) {
    for (const VertexKind kind : {VertexKind::CurveFit, VertexKind::SplineFit, VertexKind::SplineControl})
        if (flags & FlagsOfKind(kind)) return kind;
    return VertexKind::Simple;
}

}  // namespace

const AcRxClass* AcDbPolyline::desc() {
    static const AcRxClass description =
        HostClass<AcDbPolyline>("AcDbPolyline", AcDbEntity::desc(), "LWPOLYLINE");
    return &description;
}

void AcDbPolyline::setVertices(BulgePath vertices) {
    assertWriteEnabled();
    m_vertices = std::move(vertices);
    // The widths belonged to the old vertices and would otherwise attach themselves to the new
    // ones by index.
    m_widths.clear();
}

// The index runs from 0 to the number of vertices, which appends. It isn't checked.
void AcDbPolyline::addVertexAt(int index, const AcGePoint2d& point, double bulge) {
    assertWriteEnabled();
    m_vertices.insert(m_vertices.begin() + index, {point, bulge});
    // With widths for the first 2 of 4 vertices, a vertex inserted at 1 gets an entry of zeros,
    // which moves the second one along. One inserted at 3 lies past the stored widths and needs no
    // entry.
    if (std::size_t(index) < m_widths.size()) m_widths.insert(m_widths.begin() + index, PieceWidths());
}

// Needs the index of an existing vertex, as do setPointAt and setBulgeAt.
void AcDbPolyline::removeVertexAt(int index) {
    assertWriteEnabled();
    m_vertices.erase(m_vertices.begin() + index);
    if (std::size_t(index) < m_widths.size()) m_widths.erase(m_widths.begin() + index);
}

void AcDbPolyline::setPointAt(int index, const AcGePoint2d& point) {
    assertWriteEnabled();
    m_vertices[index].point = point;
}

void AcDbPolyline::setBulgeAt(int index, double bulge) {
    assertWriteEnabled();
    m_vertices[index].bulge = bulge;
}

void AcDbPolyline::setClosed(bool closed) {
    assertWriteEnabled();
    m_closed = closed;
}

void AcDbPolyline::setElevation(double elevation) {
    assertWriteEnabled();
    m_elevation = elevation;
}

void AcDbPolyline::setThickness(double thickness) {
    assertWriteEnabled();
    m_thickness = thickness;
}

// Null for fewer than two vertices, which callers have to expect: closestPoint falls back on a
// single vertex, distAtPoint gives nothing and length 0.
std::unique_ptr<AcGeCurve2d> AcDbPolyline::planCurve() const {
    return numVerts() < 2 ? nullptr : CurveOfPath(m_vertices, m_closed);
}

std::optional<AcGePoint2d> AcDbPolyline::closestPoint(const AcGePoint2d& p) const {
    if (const auto curve = planCurve()) return curve->closestPoint(p).point;
    if (m_vertices.empty()) return {};
    return m_vertices.front().point;
}

std::optional<double> AcDbPolyline::distAtPoint(const AcGePoint2d& p, const AcGeTol& tol) const {
    const auto curve = planCurve();
    if (!curve) return {};
    const auto [point, parameter] = curve->closestPoint(p);
    // A curve has a closest point for places far away too, so the distance decides whether p lies
    // on it at all.
    if (!point.isEqualTo(p, tol)) return {};
    return curve->length(0, parameter);
}

double AcDbPolyline::length() const {
    const auto curve = planCurve();
    return curve ? curve->length() : 0;
}

double AcDbPolyline::area() const {
    // AreaOfPath counts the piece from the last vertex back to the first with the last bulge, but
    // an open polyline is to be closed by a straight one. Vertices (0, 0) and (2, 0), both with
    // bulge 1, enclose a full circle of about 3.14 when closed and half of that when open.
    if (m_closed || m_vertices.empty() || m_vertices.back().bulge == 0) return AreaOfPath(m_vertices);
    BulgePath closedByStraight = m_vertices;
    closedByStraight.back().bulge = 0;
    return AreaOfPath(closedByStraight);
}

AcGeInterval AcDbPolyline::heights() const {
    return {m_elevation, m_elevation};
}

void AcDbPolyline::drawVisible(PlanPainter& painter) const {
    startDrawing(painter);
    painter.path(m_vertices, m_closed);
}

void AcDbPolyline::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    for (BulgeVertex& vertex : m_vertices) vertex.point = vertex.point + AcGeVector2d{by.x, by.y};
    // The vertices are flat, so the height of the whole polyline takes up z.
    m_elevation += by.z;
}

bool AcDbPolyline::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 10:
            m_vertices.push_back({{item.real(), 0}, 0});
            return true;
        case 38:
            m_elevation = item.real();
            return true;
        case 39:
            m_thickness = item.real();
            return true;
        case 70:
            m_closed = item.integer() & 1;
            return true;
        case 90:
            // The number of vertices, as the file says.
            m_vertices.reserve(std::clamp(item.integer(), 0, 10000));
            return true;
    }
    // Before the first 10 there is no vertex that 20, 40, 41 or 42 could complete, and back() must
    // not be called.
    if (m_vertices.empty()) return takePlaneItem(item) || AcDbEntity::takeItem(item, filer);
    switch (item.code) {
        case 20:
            m_vertices.back().point.y = item.real();
            return true;
        case 42:
            m_vertices.back().bulge = item.real();
            return true;
        case 40:
        case 41:
            // Zeros don't start m_widths, so a polyline without widths stores none. If the third
            // vertex is the first to have one, the resize below gives the two before it zeros.
            if (item.real() == 0 && m_widths.empty()) return true;
            m_widths.resize(m_vertices.size());
            (item.code == 40 ? m_widths.back().start : m_widths.back().end) = item.real();
            return true;
    }
    return takePlaneItem(item) || AcDbEntity::takeItem(item, filer);
}

// A half turn about the y axis: x and height change sign. An arc that ran counter-clockwise runs
// clockwise when seen from the other side, hence the change of the bulge.
void AcDbPolyline::turnOver() {
    for (auto& [point, bulge] : m_vertices) {
        point.x = -point.x;
        bulge = -bulge;
    }
    m_elevation = -m_elevation;
}

ErrorStatus AcDbPolyline::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    filer.writeItem(100, "AcDbPolyline");
    filer.writeItem(90, numVerts());
    filer.writeItem(70, m_closed ? 1 : 0);
    if (m_elevation != 0) filer.writeItem(38, m_elevation);
    if (m_thickness != 0) filer.writeItem(39, m_thickness);
    for (std::size_t i = 0; i < m_vertices.size(); ++i) {
        // The point has to come first, since takeItem gives widths and bulge to the latest vertex.
        filer.writePoint(10, m_vertices[i].point);
        if (i < m_widths.size()) {
            filer.writeItem(40, m_widths[i].start);
            filer.writeItem(41, m_widths[i].end);
        }
        if (m_vertices[i].bulge != 0) filer.writeItem(42, m_vertices[i].bulge);
    }
    writePlane(filer);
    return filer.filerStatus();
}

const AcRxClass* AcDb2dPolyline::desc() {
    static const AcRxClass description =
        HostClass<AcDb2dPolyline>("AcDb2dPolyline", AcDbEntity::desc(), "POLYLINE");
    return &description;
}

void AcDb2dPolyline::setVertices(std::vector<PolylineVertex> vertices) {
    assertWriteEnabled();
    m_vertices = std::move(vertices);
    // Unlike in AcDbPolyline, widths stay with their index here. They are cut to the new number of
    // vertices but not extended.
    m_widths.resize(std::min(m_widths.size(), m_vertices.size()));
}

void AcDb2dPolyline::setElevation(double elevation) {
    assertWriteEnabled();
    m_elevation = elevation;
}

// Control points of a spline shape the curve without being part of it, so they are left out of
// what is drawn and measured. They stay in m_vertices and are written back.
void AcDb2dPolyline::drawnPath(BulgePath& path) const {
    path.clear();
    for (const PolylineVertex& vertex : m_vertices)
        if (vertex.kind != VertexKind::SplineControl) path.push_back({vertex.position.plan(), vertex.bulge});
}

std::unique_ptr<AcGeCurve2d> AcDb2dPolyline::planCurve() const {
    BulgePath path;
    drawnPath(path);
    return path.size() < 2 ? nullptr : CurveOfPath(path, m_closed);
}

AcGeInterval AcDb2dPolyline::heights() const {
    return {m_elevation, m_elevation};
}

void AcDb2dPolyline::drawVisible(PlanPainter& painter) const {
    startDrawing(painter);
    // Kept between calls so that its memory is used again; drawnPath empties it first.
    static BulgePath path;
    drawnPath(path);
    painter.path(path, m_closed);
}

void AcDb2dPolyline::move(const AcGeVector3d& by) {
    assertWriteEnabled();
    // Positions have a z of their own here, so both they and the elevation move.
    for (PolylineVertex& vertex : m_vertices) vertex.position = vertex.position + by;
    m_elevation += by.z;
}

bool AcDb2dPolyline::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    switch (item.code) {
        case 10:
        case 20:
            return true;  // always 0: only the height of this point counts
        case 30:
            m_elevation = item.real();
            return true;
        case 66:
            return true;  // vertices follow, as they always do
        case 70:
            m_closed = item.integer() & 1;
            return true;
    }
    return takePlaneItem(item) || AcDbEntity::takeItem(item, filer);
}

void AcDb2dPolyline::turnOver() {
    for (PolylineVertex& vertex : m_vertices) {
        vertex.position = TurnedOver(vertex.position);
        vertex.bulge = -vertex.bulge;
    }
    m_elevation = -m_elevation;
}

// Takes one VERTEX record up to its end. For a record of another name it answers false without
// reading from the filer, so that the caller can deal with it.
bool AcDb2dPolyline::readFollower(std::string_view dxfName, AcDbDxfFiler& filer) {
    if (dxfName != "VERTEX") return false;
    PolylineVertex vertex;
    PieceWidths widths;
    for (DxfItem item; filer.readItem(item);) {
        if (item.isOfPoint(10, vertex.position)) continue;
        if (item.code == 40) widths.start = item.real();
        if (item.code == 41) widths.end = item.real();
        if (item.code == 42) vertex.bulge = item.real();
        if (item.code == 70) vertex.kind = KindOfFlags(item.integer());
    }
    m_vertices.push_back(vertex);
    // A vertex without widths gets no entry of its own. When a later one has some, the resize
    // fills the gap with zeros, so the indexes still agree.
    if (widths.start == 0 && widths.end == 0) return true;
    m_widths.resize(m_vertices.size());
    m_widths.back() = widths;
    return true;
}

ErrorStatus AcDb2dPolyline::dxfOutFields(AcDbDxfFiler& filer) const {
    AcDbEntity::dxfOutFields(filer);
    const bool inSpace = isA() == AcDb3dPolyline::desc();
    const auto has = [&](VertexKind kind) {
        return std::any_of(m_vertices.begin(), m_vertices.end(),
                           [&](const PolylineVertex& vertex) { return vertex.kind == kind; });
    };
    filer.writeItem(100, isA()->name);
    if (!m_vertices.empty()) filer.writeItem(66, 1);  // without it some programs read none of them
    filer.writePoint(10, AcGePoint3d{0, 0, inSpace ? 0 : m_elevation});
    // A closed plane polyline with spline-fitted vertices gives 1 + 4 = 5, one in space 8 more.
    filer.writeItem(70, (m_closed ? 1 : 0) | (has(VertexKind::CurveFit) ? 2 : 0) |
                            (has(VertexKind::SplineFit) ? 4 : 0) | (inSpace ? 8 : 0));
    writePlane(filer);
    return filer.filerStatus();
}

void AcDb2dPolyline::writeFollowers(AcDbDxfFiler& filer) const {
    const bool inSpace = isA() == AcDb3dPolyline::desc();
    for (std::size_t i = 0; i < m_vertices.size(); ++i) {
        const PolylineVertex& vertex = m_vertices[i];
        const PieceWidths widths = i < m_widths.size() ? m_widths[i] : PieceWidths();
        filer.beginFollower("VERTEX");
        // Named by its class, this writes the groups common to entities for each vertex; the
        // override would write those of the polyline again.
        AcDbEntity::dxfOutFields(filer);
        filer.writeItem(100, "AcDbVertex");
        filer.writeItem(100, inSpace ? "AcDb3dPolylineVertex" : "AcDb2dVertex");
        filer.writePoint(10, vertex.position);
        if (widths.start != 0) filer.writeItem(40, widths.start);
        if (widths.end != 0) filer.writeItem(41, widths.end);
        if (vertex.bulge != 0) filer.writeItem(42, vertex.bulge);
        // KindOfFlags reads these bits back and passes over the 32 that marks a vertex in space.
        filer.writeItem(70, FlagsOfKind(vertex.kind) | (inSpace ? 32 : 0));
    }
}

AcDb3dPolyline::AcDb3dPolyline(const AcGePoint3dArray& points, bool closed) {
    m_vertices.reserve(points.size());
    for (const AcGePoint3d& point : points) m_vertices.push_back({point, 0, VertexKind::Simple});
    m_closed = closed;
}

const AcRxClass* AcDb3dPolyline::desc() {
    // Only the code is shared: whoever asks for a plane polyline doesn't mean one in space.
    static const AcRxClass description =
        HostClass<AcDb3dPolyline>("AcDb3dPolyline", AcDbEntity::desc(), "POLYLINE");
    return &description;
}

bool AcDb3dPolyline::takeItem(const DxfItem& item, AcDbDxfFiler& filer) {
    // Its vertices stand in the drawing's own coordinates, whatever plane the file names.
    const bool isOfPlane = item.code == 210 || item.code == 220 || item.code == 230;
    // The direction of the plane is taken but not used, so that takePlaneItem doesn't get to see
    // it.
    return isOfPlane || AcDb2dPolyline::takeItem(item, filer);
}

AcGeInterval AcDb3dPolyline::heights() const {
    // Here the vertices have heights of their own and the elevation doesn't count. Without
    // vertices minmax_element would give the end, which must not be dereferenced.
    if (m_vertices.empty()) return {0, 0};
    const auto byHeight = [](const PolylineVertex& a, const PolylineVertex& b) {
        return a.position.z < b.position.z;
    };
    const auto [low, high] = std::minmax_element(m_vertices.begin(), m_vertices.end(), byHeight);
    return {low->position.z, high->position.z};
}
