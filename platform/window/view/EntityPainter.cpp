#include "platform/window/view/EntityPainter.h"

#include <algorithm>
#include <cmath>

namespace {

using Shape = DisplayList::Shape;
using Item = DisplayList::Item;

constexpr double LineWidth = 1.0;
constexpr double DotSize = 2;     // entities that would be smaller are dots
constexpr double DashesSize = 4;  // dashes that would repeat within less are a full line
constexpr double Reach = 5;       // how far marks and halos go beyond an entity's box
constexpr Pen Halo{qRgba(70, 150, 255, 130), 4.5};

// Adds the points between both ends of an arc. Pixels count downwards, so that a positive bulge turns the
// other way than in the drawing.
void TraceArc(const QPointF& from, const QPointF& to, double bulge, std::vector<QPointF>& points) {
    const QPointF chord = to - from;
    // Most arcs of a large plan are so small that their bow can't be seen.
    constexpr double Deviation = 0.25;
    const double bow = std::abs(bulge) * std::sqrt(QPointF::dotProduct(chord, chord)) / 2;
    if (bow < Deviation || !std::isfinite(bow)) return;
    const QPointF middle = (from + to) / 2 - QPointF(chord.y(), -chord.x()) * (bulge / 2);
    // What lies far outside of any picture stays a chord, so that no arc is endless work.
    constexpr double Far = 1e5;
    const double reach = Far + chord.manhattanLength();
    if (std::abs(bulge) <= 1 && !(std::abs(middle.x()) < reach && std::abs(middle.y()) < reach)) return;

    const double half = bulge / (1 + std::hypot(1.0, bulge));
    TraceArc(from, middle, half, points);
    points.push_back(middle);
    TraceArc(middle, to, half, points);
}

double Distance(const QPointF& a, const QPointF& b) {
    const QPointF way = b - a;
    return std::sqrt(QPointF::dotProduct(way, way));
}

// Nothing of a path within its own width would be seen, such as a decimal point.
bool IsDot(const std::vector<QPointF>& points, double width) {
    return std::ranges::all_of(points, [&](const QPointF& p) { return Distance(points[0], p) < width; });
}

// Of a pattern of dashes and gaps, once through.
double LengthOf(const std::vector<double>& dashes) {
    double length = 0;
    for (const double dash : dashes) length += std::abs(dash);
    return length;
}

}  // namespace

AcGeBoundBlock2d Placement::toDrawing(const QRect& part) const {
    const AcGePoint2d upperLeft{(part.left() - Reach - left) / scale, (top - part.top() + Reach) / scale};
    const AcGePoint2d size{(part.width() + 2 * Reach) / scale, (part.height() + 2 * Reach) / scale};
    return {upperLeft, {upperLeft.x + size.x, upperLeft.y - size.y}};
}

QRect Placement::toPixels(const AcGeBoundBlock2d& box) const {
    if (box.isEmpty()) return {};
    const QPointF low = toPixel(box.minPoint());
    const QPointF high = toPixel(box.maxPoint());
    const QRectF pixels(QPointF(low.x(), high.y()), QPointF(high.x(), low.y()));
    const QRectF countable(-1e6, -1e6, 2e6, 2e6);
    return (pixels.adjusted(-Reach, -Reach, Reach, Reach) & countable).toAlignedRect();
}

void EntityPainter::paint(std::span<const std::uint32_t> items) {
    const AcGeBoundBlock2d seen = m_placement.toDrawing(m_brush.part());
    for (const std::uint32_t number : items) {
        const Item& item = m_drawing.items()[number];
        if (!item.box.isDisjoint(seen)) paintItem(item);
    }
}

void EntityPainter::paintItem(const Item& item) {
    std::span<const Shape> shapes = m_drawing.shapes(item);
    if (shapes.empty()) return;
    const AcGeVector2d size = item.box.maxPoint() - item.box.minPoint();
    if (std::max(size.x, size.y) * m_placement.scale < DotSize && shapes.front().kind != Shape::Mark)
        return m_brush.dot(m_placement.toPixel(item.box.minPoint()),
                           item.isSelected ? Halo.colour : shapes.front().colour);

    if (item.textHeight * m_placement.scale >= ReadableText) shapes = m_drawing.shapesWithLetters(item);
    for (std::size_t i = 0; i < shapes.size(); ++i) {
        if (item.isSelected) paintOutline(shapes[i], Halo);
        if (shapes[i].kind == Shape::Area)
            paintArea(shapes.subspan(i));
        else if (shapes[i].kind != Shape::AreaRing)
            paintOutline(shapes[i], {shapes[i].colour, LineWidth});
    }
}

void EntityPainter::paintOutline(const Shape& shape, const Pen& pen) {
    const std::span<const BulgeVertex> vertices = m_drawing.vertices(shape);
    switch (shape.kind) {
        case Shape::Mark:
            return paintMark(m_placement.toPixel(vertices[0].point), pen);
        case Shape::Text:
            return paintUnreadable(vertices, pen);
        case Shape::Ray:
        case Shape::Line:
            return paintUnbounded(shape, pen);
        default:
            break;
    }

    trace(shape);
    if (IsDot(m_points, pen.width)) {
        const QPointF half(pen.width / 2, 0);
        return m_brush.line(m_points[0] - half, m_points[0] + half, pen);
    }
    const std::vector<double>& dashes = m_drawing.dashes(shape);
    if (LengthOf(dashes) * m_placement.scale < DashesSize) {
        for (std::size_t i = 1; i < m_points.size(); ++i) m_brush.line(m_points[i - 1], m_points[i], pen);
        return;
    }
    double travelled = 0;
    for (std::size_t i = 1; i < m_points.size(); ++i) {
        paintDashes(m_points[i - 1], m_points[i], travelled, dashes, pen);
        travelled += Distance(m_points[i - 1], m_points[i]);
    }
}

void EntityPainter::trace(const Shape& shape) {
    const std::span<const BulgeVertex> vertices = m_drawing.vertices(shape);
    const bool isClosed = shape.kind != Shape::Path;
    m_points.clear();
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        const bool isLast = i + 1 == vertices.size();
        const QPointF at = m_placement.toPixel(vertices[i].point);
        // Corners within one pixel are one.
        if (i == 0 || isLast || (at - m_points.back()).manhattanLength() > 1) m_points.push_back(at);
        if (vertices[i].bulge != 0 && (isClosed || !isLast))
            TraceArc(at, m_placement.toPixel(vertices[isLast ? 0 : i + 1].point), vertices[i].bulge,
                     m_points);
    }
    if (isClosed) m_points.push_back(m_points.front());
}

void EntityPainter::paintArea(std::span<const Shape> shapes) {
    std::vector<QPolygonF> rings;
    for (const Shape& shape : shapes) {
        if (!rings.empty() && shape.kind != Shape::AreaRing) break;
        trace(shape);
        rings.emplace_back(m_points.begin(), m_points.end());
    }
    m_brush.fill(rings, shapes.front().colour);
}

// One straight piece of a dashed line that was travelled so many pixels before it.
void EntityPainter::paintDashes(QPointF from, QPointF to, double travelled, const std::vector<double>& dashes,
                                const Pen& pen) {
    const QPointF start = from;
    if (!m_brush.clipLine(from, to, pen.width)) return;
    const double length = Distance(from, to);
    if (length == 0) return;
    const QPointF step = (to - from) / length;
    double at = -std::fmod(travelled + Distance(start, from), LengthOf(dashes) * m_placement.scale);
    for (std::size_t i = 0; at < length; i = (i + 1) % dashes.size()) {
        const double end = at + std::abs(dashes[i]) * m_placement.scale;
        // A dot is a dash of one pixel.
        const double stop = std::min(std::max(end, at + 1), length);
        if (dashes[i] >= 0 && stop > 0)
            m_brush.line(from + step * std::max(at, 0.0), from + step * stop, pen);
        at = end;
    }
}

void EntityPainter::paintUnbounded(const Shape& shape, const Pen& pen) {
    const std::span<const BulgeVertex> vertices = m_drawing.vertices(shape);
    const QPointF base = m_placement.toPixel(vertices[0].point);
    const AcGeVector2d way = (vertices[1].point - vertices[0].point).normal();
    // Farther than the farthest corner of the part.
    const QRect& part = m_brush.part();
    const double beyond = Distance(base, part.topLeft()) + part.width() + part.height();
    const QPointF reach = QPointF(way.x, -way.y) * beyond;
    m_brush.line(shape.kind == Shape::Line ? base - reach : base, base + reach, pen);
}

// A small cross, sharp on the pixels.
void EntityPainter::paintMark(const QPointF& position, const Pen& pen) {
    const QPointF middle(std::floor(position.x()) + 0.5, std::floor(position.y()) + 0.5);
    m_brush.line(middle - QPointF(2.5, 0), middle + QPointF(2.5, 0), pen);
    m_brush.line(middle - QPointF(0, 2.5), middle + QPointF(0, 2.5), pen);
}

// A grey bar where the text runs.
void EntityPainter::paintUnreadable(std::span<const BulgeVertex> corners, const Pen& pen) {
    const QPointF low = m_placement.toPixel(corners[0].point);
    const QPointF high = m_placement.toPixel(corners[3].point);
    const QPointF end = m_placement.toPixel(corners[1].point) + m_placement.toPixel(corners[2].point);
    const QRgb pale = qRgba(qRed(pen.colour), qGreen(pen.colour), qBlue(pen.colour), qAlpha(pen.colour) / 2);
    m_brush.line((low + high) / 2, end / 2, {pale, std::max(0.5 * Distance(low, high), 1.0)});
}
