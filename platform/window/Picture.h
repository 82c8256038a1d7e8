#pragma once

#include "platform/editor/View.h"
#include "platform/window/Canvas.h"
#include "platform/window/Colours.h"
#include "platform/window/DisplayList.h"

// The drawing as it is seen in a view. Between two calls it paints only what is new: the strip that came in
// when the view was moved, the places where entities changed, entities that were added.
class Picture {
public:
    explicit Picture(DisplayList& drawing) : m_drawing(drawing) {}

    // Good until the next call.
    QImage show(const ViewState& view);

private:
    using Shape = DisplayList::Shape;

    QRect pixelsOf(const AcGeBoundBlock2d& box) const;
    void paint(const QRect& area, std::size_t from, std::size_t to);
    void paintItem(const DisplayList::Item& item);
    void paintOutline(const Shape& shape, const Pen& pen);
    // An area and the rings that follow it.
    void paintArea(std::span<const Shape> shapes);
    void paintDashes(QPointF from, QPointF to, double travelled, const std::vector<double>& dashes,
                     const Pen& pen);
    void paintUnbounded(const Shape& shape, const Pen& pen);
    void paintMark(const QPointF& position, const Pen& pen);
    void paintUnreadable(std::span<const BulgeVertex> corners, const Pen& pen);
    // The shape's corners in pixels. Arcs are chords that can't be told from them.
    void trace(const Shape& shape, std::vector<QPointF>& points) const;

    QPointF toPixel(const AcGePoint2d& p) const { return {m_left + p.x * m_scale, m_top - p.y * m_scale}; }

    DisplayList& m_drawing;
    Canvas m_canvas{QSize(0, 0), BackgroundColour};
    double m_scale = 0;  // pixels to a drawing unit
    double m_left = 0;   // where the drawing's origin lies, in pixels
    double m_top = 0;
    std::vector<QPointF> m_points;
};
