/*
 * Adds entities to the model space of one drawing and keeps its record open for writing between
 * calls. Open has to succeed first, or the drawing methods give a null id. They build an entity
 * and hand it to Append, which sets layer and colour, adds it and records it in the tag group if
 * there is one. Places are used as given, without the drawing interface's origin.
 */
#include "host/drawing/ModelSpaceWriter.h"

#include "host/drawing/DrawingUtilities.h"
#include "host/stored/TagGroup.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"

c_ModelSpaceWriter::c_ModelSpaceWriter(AcDbDatabase* database) {
    // A null drawing leaves the writer closed here, while Open takes it for the current one.
    if (database) Open(database);
}

bool c_ModelSpaceWriter::Open(AcDbDatabase* database) {
    m_database = database ? database : GetCurrentDatabase();
    // Lets go of the old record first: opening the same one for writing while it is still held
    // would fail.
    m_modelSpace = {};
    if (m_database) m_modelSpace = Opened<AcDbBlockTableRecord>(m_database->modelSpace(), OpenMode::Write);
    return bool(m_modelSpace);
}

// Owns the entity, so one that isn't added is deleted. A null layer or a negative colour leaves
// what the entity has; colour 0 is set.
AcDbObjectId c_ModelSpaceWriter::Append(std::unique_ptr<AcDbEntity> entity, const AcDbObjectId& layer,
                                        int colour) {
    if (!m_modelSpace) return {};
    if (layer) entity->setLayer(layer);
    if (colour >= 0) entity->setColour(colour);
    AcDbEntity* const added = entity.get();
    const AcDbObjectId id = m_modelSpace->appendEntity(entity);
    if (id && m_tagGroup) m_tagGroup->RecordEntity(id, tagValue);
    if (id) acdbCloseObject(added);
    return id;
}

AcDbObjectId c_ModelSpaceWriter::AddCircle(const c_Point2d& centre, double radius, const AcDbObjectId& layer,
                                           int colour) {
    return Append(std::make_unique<AcDbCircle>(AcGePoint3d{centre.x, centre.y, 0}, radius), layer, colour);
}

AcDbObjectId c_ModelSpaceWriter::AddLine(const AcGePoint3d& p1, const AcGePoint3d& p2,
                                         const AcDbObjectId& layer, int colour, const AcDbObjectId& linetype,
                                         double linetypeScale) {
    auto line = std::make_unique<AcDbLine>(p1, p2);
    // The scale counts only together with a linetype.
    if (linetype) {
        line->setLinetype(linetype);
        line->setLinetypeScale(linetypeScale);
    }
    return Append(std::move(line), layer, colour);
}

AcDbObjectId c_ModelSpaceWriter::AddPoint(const c_Point25d& p, const AcDbObjectId& layer, int colour) {
    return Append(std::make_unique<AcDbPoint>(p), layer, colour);
}

AcDbObjectId c_ModelSpaceWriter::Add3dPolyline(const c_PolyLine25d& points, const AcDbObjectId& layer,
                                               int colour) {
    if (points.empty()) return {};
    return Append(std::make_unique<AcDb3dPolyline>(AcGePoint3dArray(points.begin(), points.end())), layer,
                  colour);
}

AcDbObjectId c_ModelSpaceWriter::AddPolyArc(const c_PolyArc2d& points, bool closed, const AcDbObjectId& layer,
                                            int colour) {
    if (points.empty()) return {};
    BulgePath vertices;
    // A bulge shapes the segment that starts at its point: 1 at (0, 0), with (10, 0) next, gives a
    // half circle of radius 5.
    for (const c_PolyArcPoint2d& point : points) vertices.push_back({point.GetPoint(), point.bulge});
    return Append(std::make_unique<AcDbPolyline>(std::move(vertices), closed), layer, colour);
}

AcDbObjectId c_ModelSpaceWriter::AddPolyline(const c_PolyLine2d& points, bool closed,
                                             const AcDbObjectId& layer, int colour) {
    if (points.empty()) return {};
    auto polyline = std::make_unique<AcDbPolyline>(BulgePath(), closed);
    points.ToAcDbPolyline(*polyline);
    return Append(std::move(polyline), layer, colour);
}

AcDbObjectId c_ModelSpaceWriter::EnsureLayer(std::string_view name, int colour) {
    AcDbObjectId id;
    // CreateLayerIfMissing takes null for the current drawing, so without this check a writer that
    // has none would make the layer there.
    if (m_database) CreateLayerIfMissing(m_database, id, name, colour);
    return id;
}
