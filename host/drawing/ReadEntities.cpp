/*
 * Turns the drawing's lines, arcs and polylines into the point and arc lists of the geometry
 * classes, and also sets extended data and erases. The polyline readers first collect an Outline,
 * which hides the differences between the kinds of polyline, and then copy from it what their own
 * list can hold. They return the number of vertices without the repeated first one, or -1 for an
 * entity that they can't read, in which case the caller's list and flag stay as they were.
 */
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Arc2d.h"
#include "host/geometry/PolyArc2d.h"
#include "host/geometry/PolyArc3d.h"
#include "host/geometry/PolyLine25d.h"
#include "host/geometry/PolyLine2d.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"

namespace {

// What an entity is made of.
struct Outline {
    c_PolyArc3d vertices;
    int count = -1;  // without the first vertex that a closed one repeats; -1 for no outline
    // Set for 3d polylines and for lines, whose vertices each have a height of their own.
    bool fromThreeD = false;

    // Call it once, after the last vertex: the count is taken before the first vertex is repeated.
    // A closed square ends with count 4 and 5 vertices. Fewer than two vertices are never closed.
    void Finish(bool isClosed) {
        count = static_cast<int>(vertices.size());
        if (!isClosed || count < 2) return;
        vertices.push_back(vertices.front());
        // The repeated vertex begins no segment. The closing segment takes its bulge from the
        // vertex before it.
        vertices.back().bulge = 0;
    }
};

// With `asCurve` a polyline that was bent to a curve gives the pieces of the curve.
Outline ReadPolyline(const AcDbObjectId& id, bool asCurve = false) {
    // Each kind of polyline is a class of its own, so at most one of the three can be opened. When
    // none can, the count stays -1, which tells it from a polyline without vertices, whose count
    // is 0.
    Outline outline;
    if (const Opened<AcDbPolyline> polyline{id}) {
        for (const auto& [point, bulge] : polyline->vertices())
            outline.vertices.AddVertex(point.x, point.y, polyline->elevation(), bulge);
        outline.Finish(polyline->isClosed());
    } else if (const Opened<AcDb3dPolyline> spatial{id}) {
        outline.fromThreeD = true;
        // Vertices of the fitted curve count only with asCurve. The segments are straight, hence
        // bulge 0.
        for (const PolylineVertex& vertex : spatial->vertices())
            if (vertex.kind == VertexKind::Simple || (asCurve && vertex.kind == VertexKind::SplineFit))
                outline.vertices.AddVertex(vertex.position.x, vertex.position.y, vertex.position.z, 0);
        outline.Finish(spatial->isClosed());
    } else if (const Opened<AcDb2dPolyline> old{id}) {
        // A splined polyline holds both its control frame and its curve. Only one of them may be
        // taken, or the outline would run through both.
        const auto isPart = [&](VertexKind kind) {
            return asCurve ? kind != VertexKind::SplineControl
                           : kind == VertexKind::Simple || kind == VertexKind::SplineControl;
        };
        for (const PolylineVertex& vertex : old->vertices())
            if (isPart(vertex.kind))
                outline.vertices.AddVertex(vertex.position.x, vertex.position.y, old->elevation(),
                                           vertex.bulge);
        outline.Finish(old->isClosed());
    }
    return outline;
}

Outline ReadPolylineOrLine(const AcDbObjectId& id) {
    const Opened<AcDbLine> line(id);
    if (!line) return ReadPolyline(id);
    Outline outline;
    outline.fromThreeD = true;
    for (const AcGePoint3d& point : {line->startPoint(), line->endPoint()})
        outline.vertices.AddVertex(point.x, point.y, point.z, 0);
    outline.Finish(false);
    return outline;
}

}  // namespace

// For a closed square, 5 points are added but 4 is returned; a caller that needs the closing point
// must not stop at the returned count.
int c_ObjectArxGraphInt::GetEntityPoints2d(const AcDbObjectId& id, c_PolyLine2d& out, bool& fromThreeD) {
    const Outline outline = ReadPolylineOrLine(id);
    if (outline.count < 0) return -1;
    for (const c_PolyArcPoint3d& vertex : outline.vertices) out.AddXY(vertex.x, vertex.y);
    fromThreeD = outline.fromThreeD;
    return outline.count;
}

// An arc becomes two vertices joined by its bulge: a quarter circle gives tan(pi / 8), about
// 0.414.
int c_ObjectArxGraphInt::GetEntityPolyArc2d(const AcDbObjectId& id, c_PolyArc2d& out, bool& fromThreeD) {
    if (const Opened<AcDbArc> entity{id}) {
        c_Arc2d arc;
        const c_Point2d centre = entity->center().plan();
        c_Point2d start, end;
        if (!arc.Set(centre, entity->radius(), entity->startAngle(), entity->endAngle(),
                     c_Arc2d::CounterClockwise) ||
            !arc.GetStartPoint(start) || !arc.GetEndPoint(end))
            return -1;
        out.AddVertex(start.x, start.y, arc.GetBulge());
        out.AddVertex(end.x, end.y, arc.GetBulge());
        fromThreeD = false;
        return 2;
    }
    Outline outline = ReadPolylineOrLine(id);
    if (outline.count < 0) return -1;
    // A closed outline from 3d loses its repeated vertex here, so a square gives 4 vertices, while
    // a flat one keeps all 5.
    if (outline.fromThreeD) outline.vertices.resize(outline.count);
    for (const c_PolyArcPoint3d& vertex : outline.vertices) out.AddVertex(vertex.x, vertex.y, vertex.bulge);
    fromThreeD = outline.fromThreeD;
    return outline.count;
}

int c_ObjectArxGraphInt::GetEntityPoints25d(const AcDbObjectId& id, c_PolyLine25d& out, bool& fromThreeD) {
    const Outline outline = ReadPolylineOrLine(id);
    if (outline.count < 0) return -1;
    for (const c_PolyArcPoint3d& vertex : outline.vertices) out.AddXYZ(vertex.x, vertex.y, vertex.z);
    fromThreeD = outline.fromThreeD;
    return outline.count;
}

// Reads curves in their fitted form and takes polylines only: a line gives -1 here, unlike in the
// other readers. New vertices go behind those already in the list.
int c_ObjectArxGraphInt::GetEntityPolyArc3d(const AcDbObjectId& id, c_PolyArc3d& out, bool& fromThreeD) {
    const Outline outline = ReadPolyline(id, true);
    if (outline.count < 0) return -1;
    out.insert(out.end(), outline.vertices.begin(), outline.vertices.end());
    fromThreeD = outline.fromThreeD;
    return outline.count;
}

bool c_ObjectArxGraphInt::GetLinePoints(const AcDbObjectId& id, double& startX, double& startY, double& endX,
                                        double& endY) {
    const Opened<AcDbLine> line(id);
    if (!line) return false;
    startX = line->startPoint().x;
    startY = line->startPoint().y;
    endX = line->endPoint().x;
    endY = line->endPoint().y;
    return true;
}

// The result tells only whether the entity could be opened for writing.
bool c_ObjectArxGraphInt::SetEntityXData(const AcDbObjectId& id, const ResultBuffer& xdata) {
    const Opened<AcDbEntity> entity(id, OpenMode::Write);
    if (entity) entity->setXData(xdata);
    return bool(entity);
}

// Opens the id as a plain object, so it isn't limited to entities.
bool c_ObjectArxGraphInt::EraseEntity(const AcDbObjectId& id) {
    const Opened<AcDbObject> object(id, OpenMode::Write);
    return object && object->erase() == ErrorStatus::eOk;
}
