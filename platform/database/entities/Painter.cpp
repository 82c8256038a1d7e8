/*
 * Measures entities by letting them draw themselves, and works out the look they have inside a
 * block. geometricExtents draws the entity into a MeasuringPainter, whose calls widen one box, and
 * takes the heights from the entity, as painters get flat shapes. startDrawing has lookIn find
 * layer, colour and dashes and passes them to a painter that wants them, so it has to come before
 * the shapes.
 */
#include "platform/database/entities/Painter.h"

#include "platform/database/Database.h"
#include "platform/os/Text.h"

void PlanPainter::unbounded(const AcGePoint2d& base, const AcGeVector2d& direction, bool bothWays) {
    const AcGeVector2d way = direction.normal() * 1e8;
    path({{bothWays ? base - way : base}, {base + way}}, false);
}

void MeasuringPainter::path(const BulgePath& vertices, bool closed) {
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        const BulgeVertex& vertex = vertices[i];
        m_box.extend(vertex.point);
        const bool isLast = i + 1 == vertices.size();
        // The bulge of the last vertex bends the closing piece, which an open path doesn't have.
        if (vertex.bulge == 0 || (isLast && !closed)) continue;
        const AcGePoint2d& next = vertices[isLast ? 0 : i + 1].point;
        // Vertices (0, 0) and (2, 0) with bulge 1 make half a circle of radius 1, which reaches
        // one unit beyond the box of its ends.
        if (const auto arc = AcGeCircArc2d::ofBulge(vertex.point, next, vertex.bulge))
            m_box.extend(arc->boundBlock());
    }
}

void MeasuringPainter::fill(const std::vector<BulgePath>& rings) {
    for (const BulgePath& ring : rings) path(ring, true);
}

// A text along one of the axes fills its corners, and needn't be written to be measured.
bool MeasuringPainter::beginText(const std::array<AcGePoint2d, 4>& corners) {
    AcGeBoundBlock2d box;
    for (const AcGePoint2d& corner : corners) box.extend(corner);
    const auto isAtEdge = [&](const AcGePoint2d& corner) {
        const auto isOneOf = [](double value, double low, double high) {
            return std::min(value - low, high - value) < 1e-9;
        };
        return isOneOf(corner.x, box.minPoint().x, box.maxPoint().x) &&
               isOneOf(corner.y, box.minPoint().y, box.maxPoint().y);
    };
    // Corners of a slanted text lie away from those of the box, which would be too large. Its
    // letters are asked for instead and measured as paths.
    if (!std::ranges::all_of(corners, isAtEdge)) return true;
    m_box.extend(box);
    return false;
}

std::optional<AcDbExtents> AcDbEntity::geometricExtents() const {
    MeasuringPainter painter;
    draw(painter);
    if (painter.box().isEmpty()) return {};
    const auto [low, high] = heights();
    const auto [minX, minY] = painter.box().minPoint();
    const auto [maxX, maxY] = painter.box().maxPoint();
    return AcDbExtents{{minX, minY, low}, {maxX, maxY, high}};
}

BlockLook AcDbEntity::lookIn(const BlockLook* block) const {
    static const std::vector<double> fullLine;
    BlockLook look{m_layer, m_colour, &fullLine};
    if (block) {
        const Opened<AcDbLayerTableRecord> layer(m_layer);
        if (layer && layer->name() == "0") look.layer = block->layer;
    }
    if (block && m_colour == ColourByBlock) look.colour = block->colour;

    const AcDbDatabase* const drawing = m_linetype.database();
    // The layer had to be settled first: a linetype by layer is that of look.layer, which may be
    // the block's by now.
    if (drawing && m_linetype == drawing->byLayerLinetype()) {
        const Opened<AcDbLayerTableRecord> layer(look.layer);
        const Opened<AcDbLinetypeTableRecord> linetype(layer ? layer->linetype() : AcDbObjectId());
        if (linetype) look.dashes = &linetype->dashes();
    } else if (const Opened<AcDbLinetypeTableRecord> linetype{m_linetype}) {
        const bool isOfBlock = block && EqualsNoCase(linetype->name(), "ByBlock");
        look.dashes = isOfBlock ? block->dashes : &linetype->dashes();
    }
    return look;
}

void AcDbEntity::startDrawing(PlanPainter& painter) const {
    if (!painter.seesLook()) return;
    const BlockLook look = lookIn(painter.block());
    painter.setLayer(look.layer);
    painter.setColour(look.colour);
    if (m_linetypeScale == 1 || look.dashes->empty()) return painter.setDashes(*look.dashes);

    // Holds the scaled dashes until the next call that scales overwrites them. With scale 2, 0.5
    // and -0.25 become 1 and -0.5, so a gap stays negative.
    static std::vector<double> scaled;
    scaled = *look.dashes;
    for (double& dash : scaled) dash *= m_linetypeScale;
    painter.setDashes(scaled);
}
