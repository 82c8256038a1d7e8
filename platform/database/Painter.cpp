/*
 * Measures entities by letting them draw into a painter that merely widens a box, and hands a
 * painter the layer, colour and dashes of an entity. Lines without end are cut to a great length
 * so that a painter needs to know only paths.
 */
#include "platform/database/Painter.h"

#include "platform/database/SymbolTables.h"

void PlanPainter::unbounded(const AcGePoint2d& base, const AcGeVector2d& direction, bool bothWays) {
    const AcGeVector2d way = direction.normal() * 1e8;
    path({{bothWays ? base - way : base}, {base + way}}, false);
}

void MeasuringPainter::path(const BulgePath& vertices, bool closed) {
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        const BulgeVertex& vertex = vertices[i];
        m_box.extend(vertex.point);
        const bool isLast = i + 1 == vertices.size();
        // A bulge belongs to the piece after its vertex, so that of the last one counts only in a
        // closed path.
        if (vertex.bulge == 0 || (isLast && !closed)) continue;
        const AcGePoint2d& next = vertices[isLast ? 0 : i + 1].point;
        // An arc may reach beyond its ends: from (0, 0) to (2, 0) a bulge of 1 is a half circle
        // that goes 1 unit off the chord.
        if (const auto arc = AcGeCircArc2d::ofBulge(vertex.point, next, vertex.bulge))
            m_box.extend(arc->boundBlock());
    }
}

void MeasuringPainter::fill(const std::vector<BulgePath>& rings) {
    for (const BulgePath& ring : rings) path(ring, true);
}

// The box gives the plan and heights() the rest. An entity that draws nothing has no extents.
std::optional<AcDbExtents> AcDbEntity::geometricExtents() const {
    MeasuringPainter painter;
    draw(painter);
    if (painter.box().isEmpty()) return {};
    const auto [low, high] = heights();
    const auto [minX, minY] = painter.box().minPoint();
    const auto [maxX, maxY] = painter.box().maxPoint();
    return AcDbExtents{{minX, minY, low}, {maxX, maxY, high}};
}

void AcDbEntity::startDrawing(PlanPainter& painter) const {
    painter.setLayer(m_layer);
    painter.setColour(m_colour);

    // Most entities take the linetype of their layer.
    static const std::vector<double> fullLine;
    const std::vector<double>* dashes = &fullLine;
    Opened<AcDbLinetypeTableRecord> linetype(m_linetype);
    if (linetype && EqualsNoCase(linetype->name(), "ByLayer")) {
        const Opened<AcDbLayerTableRecord> layer(m_layer);
        // Without a layer or its linetype, the full line remains.
        linetype = Opened<AcDbLinetypeTableRecord>(layer ? layer->linetype() : AcDbObjectId());
    }
    if (linetype) dashes = &linetype->dashes();
    if (m_linetypeScale == 1 || dashes->empty()) return painter.setDashes(*dashes);

    static std::vector<double> scaled;
    // Scales a copy, as the dashes belong to the linetype: 0.5, -0.25 at scale 2 become 1, -0.5.
    scaled = *dashes;
    for (double& dash : scaled) dash *= m_linetypeScale;
    painter.setDashes(scaled);
}
