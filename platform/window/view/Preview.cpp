/*
 * Lets an entity draw itself into a painter that turns each shape into outlines at once. Paths
 * become curves, curves become sample points, and `toPixel` places these on the picture.
 */
#include "platform/window/view/Preview.h"

#include "platform/database/entities/Entity.h"
#include "platform/database/entities/Painter.h"

namespace {

class OutlinePainter final : public ShapePainter {
public:
    OutlinePainter(QPainter& painter, double deviation,
                   const std::function<QPointF(const AcGePoint2d&)>& toPixel)
        : m_painter(painter), m_deviation(deviation), m_toPixel(toPixel) {}

    void path(const BulgePath& vertices, bool closed) override {
        // One vertex makes no curve, and a path without a curve is left out.
        const auto curve = vertices.size() > 1 ? CurveOfPath(vertices, closed) : nullptr;
        if (!curve) return;
        QPolygonF line;
        for (const auto& sample :
             SamplePoints(*curve, curve->interval().lower, curve->interval().upper, m_deviation))
            line.append(m_toPixel(sample.point));
        m_painter.drawPolyline(line);
    }
    void fill(const std::vector<BulgePath>& rings) override {
        // Areas aren't filled; each ring is drawn as a closed path.
        for (const BulgePath& ring : rings) path(ring, true);
    }
    void point(const AcGePoint2d& position) override { m_painter.drawPoint(m_toPixel(position)); }

private:
    QPainter& m_painter;
    double m_deviation;
    // Only a reference, so the function must outlive this painter.
    const std::function<QPointF(const AcGePoint2d&)>& m_toPixel;
};

}  // namespace

void PaintPreview(QPainter& painter, const AcDbEntity& entity, double unitsPerPixel,
                  const std::function<QPointF(const AcGePoint2d&)>& toPixel) {
    // Samples may stray a quarter of a pixel from the curve, given here in drawing units.
    OutlinePainter outline(painter, unitsPerPixel / 4, toPixel);
    entity.draw(outline);
}
