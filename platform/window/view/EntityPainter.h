#pragma once

#include "platform/window/view/Canvas.h"
#include "platform/window/view/DisplayList.h"

#include <optional>

// How a drawing lies on a picture.
struct Placement {
    double scale = 0;  // pixels to a drawing unit
    double left = 0;   // where the drawing's origin lies, in pixels
    double top = 0;

    QPointF toPixel(const AcGePoint2d& p) const { return {left + p.x * scale, top - p.y * scale}; }
    // What can show in a part of the picture, and where something can show: marks and wide lines reach beyond
    // their place in the drawing.
    AcGeBoundBlock2d toDrawing(const QRect& part) const;
    QRect toPixels(const AcGeBoundBlock2d& box) const;
};

// Paints entities into one part of a picture. Several can work at the same time, each with its own brush.
class EntityPainter {
public:
    // Texts that are lower are shown as bars. Others need their letters, see DisplayList::addLetters.
    static constexpr double ReadableText = 4.5;  // pixels

    EntityPainter(const DisplayList& drawing, const Placement& placement, const Brush& brush)
        : m_drawing(drawing), m_placement(placement), m_brush(brush) {}

    // Items by their numbers.
    void paint(std::span<const std::uint32_t> items);

private:
    using Shape = DisplayList::Shape;

    // One that was left a chord, so that none is endless work. Dashes behind it begin as if it had been
    // traced.
    struct UnseenArc {
        std::size_t end;  // the point that it leads to
        double chord;     // in pixels
        double bulge;
    };

    // The last of the shapes that hides whatever the part showed before.
    std::optional<std::size_t> hidingShape(std::span<const Shape> shapes) const;
    void paintItem(const DisplayList::Item& item, bool hidesPart);
    void paintOutline(const Shape& shape, const Pen& pen);
    // An area and the rings that follow it.
    void paintArea(std::span<const Shape> shapes);
    void paintDashes(QPointF from, QPointF to, double travelled, const std::vector<double>& dashes,
                     const Pen& pen);
    void paintUnbounded(const Shape& shape, const Pen& pen);
    void paintMark(const QPointF& position, const Pen& pen);
    void paintUnreadable(std::span<const BulgeVertex> corners, const Pen& pen);
    // Puts the shape's corners into m_points, in pixels. Arcs are chords that can't be told from them in the
    // part.
    void trace(const Shape& shape);
    // Adds the points between both ends of an arc. Pixels count downwards, so that a positive bulge turns the
    // other way than in the drawing.
    void traceArc(const QPointF& from, const QPointF& to, double bulge);

    const DisplayList& m_drawing;
    const Placement& m_placement;
    Brush m_brush;
    std::vector<QPointF> m_points;
    std::vector<UnseenArc> m_unseenArcs;  // of the shape in m_points
};
