/*
 * Turns the shapes of a display list into lines, dots and fills on one part of a picture. `paint`
 * first looks for the topmost item that covers the whole part, then paints from there upwards, and
 * `paintItem` sends each shape on by its kind. Outlines and areas both go through `trace`, which
 * leaves pixel points in `m_points` and skipped arcs in `m_unseenArcs`. Both are overwritten by
 * the next call of `trace`, so they must be used or copied before it.
 */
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

double Distance(const QPointF& a, const QPointF& b) {
    const QPointF way = b - a;
    return std::sqrt(QPointF::dotProduct(way, way));
}

// Most arcs of a large plan are so small that their bow can't be seen.
bool HasBow(double chord, double bulge) {
    constexpr double Deviation = 0.25;
    // The bulge is the tangent of a quarter of the arc's angle, so this is the height of the arc
    // over its chord. A half circle has bulge 1 and a bow of half its chord; a chord of 10 pixels
    // with bulge 0.05 just reaches 0.25.
    const double bow = std::abs(bulge) * chord / 2;
    // An infinite bow counts as none, and comparing with NaN is false, so that halving such an arc
    // can't go on without end.
    return bow >= Deviation && std::isfinite(bow);
}

// Of the arc with that chord and bulge on each half of an arc.
double HalfBulge(double bulge) {
    // The tangent of half the angle, without calling trigonometric functions. Bulge 1 becomes 1 /
    // (1 + 1.414) = 0.414. The result is below 1 in size for any finite bulge.
    return bulge / (1 + std::hypot(1.0, bulge));
}

// By how much an arc is longer than its chord, in pixels, when all its points are there.
double DetourOf(double chord, double bulge) {
    double piece = chord;
    double pieces = 1;
    // Halves the arc as `traceArc` does, but follows one piece only, since all pieces of a step
    // are equal. Chord 2 with bulge 1 gives pieces of 1.414, then 0.765, where the bow is too
    // small: 4 * 0.765 - 2 = 1.06. The piece must be shortened with the bulge it still has, before
    // that is halved.
    for (; HasBow(piece, bulge); bulge = HalfBulge(bulge), pieces *= 2) piece *= std::hypot(1.0, bulge) / 2;
    return piece * pieces - chord;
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
    // Pixels count downwards and the drawing upwards, so the upper edge of the part has the
    // greater y and `Reach` is added to it.
    const AcGePoint2d upperLeft{(part.left() - Reach - left) / scale, (top - part.top() + Reach) / scale};
    const AcGePoint2d size{(part.width() + 2 * Reach) / scale, (part.height() + 2 * Reach) / scale};
    return {upperLeft, {upperLeft.x + size.x, upperLeft.y - size.y}};
}

QRect Placement::toPixels(const AcGeBoundBlock2d& box) const {
    if (box.isEmpty()) return {};
    const QPointF low = toPixel(box.minPoint());
    const QPointF high = toPixel(box.maxPoint());
    // The highest y of the box is the lowest in pixels, hence the corners are mixed.
    const QRectF pixels(QPointF(low.x(), high.y()), QPointF(high.x(), low.y()));
    // Close up, a box can be wider in pixels than an int can hold. It is cut while it is still in
    // doubles.
    const QRectF countable(-1e6, -1e6, 2e6, 2e6);
    return (pixels.adjusted(-Reach, -Reach, Reach, Reach) & countable).toAlignedRect();
}

void EntityPainter::paint(std::span<const std::uint32_t> items) {
    const AcGeBoundBlock2d seen = m_placement.toDrawing(m_brush.part());
    const auto itemOf = [&](std::uint32_t number) -> const Item& { return m_drawing.items()[number]; };
    const auto hidesPart = [&](std::uint32_t number) {
        const AcGeBoundBlock2d& box = itemOf(number).box;
        // The box is compared first because it is cheap; the shapes are looked at only when it
        // covers the part.
        return box.contains(seen.minPoint()) && box.contains(seen.maxPoint()) &&
               hidingShape(m_drawing.shapes(itemOf(number)));
    };
    // Close to areas that lie over one another, one fills the part and those below needn't be painted.
    const auto hiding = std::find_if(items.rbegin(), items.rend(), hidesPart);
    if (hiding != items.rend()) {
        paintItem(itemOf(*hiding), true);
        // Keeps the items behind the hiding one in the list. If number 6 of ten items, counted
        // from 0, hides the part, the distance from the end is 3 and the last three remain.
        items = items.last(hiding - items.rbegin());
    }
    for (const std::uint32_t number : items)
        if (!itemOf(number).box.isDisjoint(seen)) paintItem(itemOf(number), false);
}

std::optional<std::size_t> EntityPainter::hidingShape(std::span<const Shape> shapes) const {
    // One pixel more on each side, so that the edge of an area isn't taken for its inside.
    const QRectF part = QRectF(m_brush.part()).adjusted(-1, -1, 1, 1);
    const QPointF corners[] = {part.topLeft(), part.topRight(), part.bottomRight(), part.bottomLeft()};
    // All of the part lies on one side of each edge. More than four edges could go around it twice.
    const auto isAround = [&](std::span<const BulgeVertex> ring) {
        if (ring.size() < 3 || ring.size() > 4) return false;
        bool isLeft = true, isRight = true;
        for (std::size_t i = 0; i < ring.size(); ++i) {
            if (ring[i].bulge != 0) return false;
            const QPointF from = m_placement.toPixel(ring[i].point);
            const QPointF way = m_placement.toPixel(ring[(i + 1) % ring.size()].point) - from;
            for (const QPointF& corner : corners) {
                // The cross product of the edge and the way to the corner; its sign tells the
                // side. A corner on the edge gives 0 and so does an edge without length, and
                // either rules the ring out.
                const double side = way.x() * (corner.y() - from.y()) - way.y() * (corner.x() - from.x());
                isLeft = isLeft && side > 0;
                isRight = isRight && side < 0;
            }
        }
        return isLeft || isRight;
    };
    // From the last shape backwards, as later ones lie on top. Rings that follow an area may be
    // holes, and a colour that isn't opaque lets the ground show through, so neither kind hides
    // the part.
    for (std::size_t i = shapes.size(); i-- > 0;) {
        const bool hasHoles = i + 1 < shapes.size() && shapes[i + 1].kind == Shape::AreaRing;
        if (shapes[i].kind == Shape::Area && !hasHoles && qAlpha(shapes[i].colour) == 255 &&
            isAround(m_drawing.vertices(shapes[i])))
            return i;
    }
    return std::nullopt;
}

void EntityPainter::paintItem(const Item& item, bool hidesPart) {
    std::span<const Shape> shapes = m_drawing.shapes(item);
    if (shapes.empty()) return;
    const AcGeVector2d size = item.box.maxPoint() - item.box.minPoint();
    // At a scale of 0.01 an entity 150 units wide has 1.5 pixels and becomes a dot. Marks are left
    // out since their size on the picture doesn't depend on the scale.
    if (std::max(size.x, size.y) * m_placement.scale < DotSize && shapes.front().kind != Shape::Mark)
        return m_brush.dot(m_placement.toPixel(item.box.minPoint()),
                           item.isSelected ? Halo.colour : shapes.front().colour);

    // The letters must have been added to the drawing before, with the same limit of height. They
    // replace the whole list of shapes, which is why the hiding shape is looked for again in the
    // next line.
    if (item.textHeight * m_placement.scale >= ReadableText) shapes = m_drawing.shapesWithLetters(item);
    for (std::size_t i = hidesPart ? hidingShape(shapes).value_or(0) : 0; i < shapes.size(); ++i) {
        // The halo goes first so that the shape lies on it. Rings of an area get one too, though
        // they are filled together with their area and not painted in their own turn.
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
    // A shape without dashes has length 0 and ends here as well. That keeps `paintDashes` from
    // dividing by an empty pattern.
    if (LengthOf(dashes) * m_placement.scale < DashesSize) {
        for (std::size_t i = 1; i < m_points.size(); ++i) m_brush.line(m_points[i - 1], m_points[i], pen);
        return;
    }
    double travelled = 0;
    auto arc = m_unseenArcs.begin();
    for (std::size_t i = 1; i < m_points.size(); ++i) {
        paintDashes(m_points[i - 1], m_points[i], travelled, dashes, pen);
        travelled += Distance(m_points[i - 1], m_points[i]);
        // The pattern goes on after an arc that was left a chord as if its full length had been
        // travelled. Otherwise parts of the picture that trace the same arc differently would show
        // dashes that don't meet. Several such arcs can lead to one point when the corners between
        // them were merged.
        for (; arc != m_unseenArcs.end() && arc->end == i; ++arc)
            travelled += DetourOf(arc->chord, arc->bulge);
    }
}

void EntityPainter::trace(const Shape& shape) {
    const std::span<const BulgeVertex> vertices = m_drawing.vertices(shape);
    const bool isClosed = shape.kind != Shape::Path;
    m_points.clear();
    m_unseenArcs.clear();
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        const bool isLast = i + 1 == vertices.size();
        const QPointF at = m_placement.toPixel(vertices[i].point);
        // Corners within one pixel are one.
        if (i == 0 || isLast || (at - m_points.back()).manhattanLength() > 1) m_points.push_back(at);
        // A bulge belongs to the piece that starts at its corner. In a closed shape the last one
        // leads back to the first corner; in an open path it has no piece and is ignored.
        if (vertices[i].bulge != 0 && (isClosed || !isLast))
            traceArc(at, m_placement.toPixel(vertices[isLast ? 0 : i + 1].point), vertices[i].bulge);
    }
    if (isClosed) m_points.push_back(m_points.front());
}

void EntityPainter::traceArc(const QPointF& from, const QPointF& to, double bulge) {
    const double length = Distance(from, to);
    if (!HasBow(length, bulge)) return;
    const QPointF chord = to - from;
    // From (0, 0) to (10, 0) with bulge 1 the middle is (5, 5), below the chord on the picture, as
    // a counterclockwise arc runs in the drawing.
    const QPointF middle = (from + to) / 2 - QPointF(chord.y(), -chord.x()) * (bulge / 2);
    if (std::abs(bulge) <= 1) {
        // Up to half a circle strays no farther from its chord than in its middle.
        const double reach = (middle - (from + to) / 2).manhattanLength() + Reach;
        const QRectF box = QRectF(from, to).normalized().adjusted(-reach, -reach, reach, reach);
        // The next point to be added is the end of this arc, so the present size is its index. A
        // larger arc than half a circle is halved first, and its halves come through this test.
        if (!box.intersects(m_brush.part())) return m_unseenArcs.push_back({m_points.size(), length, bulge});
    }

    // First half, middle, second half: the points must come in the order of travel. Both ends are
    // left to the caller.
    traceArc(from, middle, HalfBulge(bulge));
    m_points.push_back(middle);
    traceArc(middle, to, HalfBulge(bulge));
}

void EntityPainter::paintArea(std::span<const Shape> shapes) {
    std::vector<QPolygonF> rings;
    for (const Shape& shape : shapes) {
        if (!rings.empty() && shape.kind != Shape::AreaRing) break;
        trace(shape);
        // Copied, because the next ring is traced into the same `m_points`.
        rings.emplace_back(m_points.begin(), m_points.end());
    }
    const QRectF part = m_brush.part();
    if (std::ranges::none_of(rings,
                             [&](const QPolygonF& ring) { return ring.boundingRect().intersects(part); }))
        return;
    m_brush.fill(rings, shapes.front().colour);
}

// One straight piece of a dashed line that was travelled so many pixels before it.
void EntityPainter::paintDashes(QPointF from, QPointF to, double travelled, const std::vector<double>& dashes,
                                const Pen& pen) {
    // `clipLine` moves both ends. The pattern needs the distance from the true start, while the
    // loop below runs over the visible piece alone.
    const QPointF start = from;
    if (!m_brush.clipLine(from, to, pen.width)) return;
    const double length = Distance(from, to);
    if (length == 0) return;
    const QPointF step = (to - from) / length;
    // Where the running pattern began, at or before the visible start. With dashes of 3 and gaps
    // of 2 pixels and 7 travelled, this is -2: the dash shows from 0 to 1, the gap lasts to 3, and
    // the next dash begins there.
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
    // The way to one corner plus width and height is at least the way to any other corner.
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
    // Half as wide as the text is high, so 4 pixels of text give a bar of 2, but at least one
    // pixel. `end` is the sum of two corners and is halved only here.
    m_brush.line((low + high) / 2, end / 2, {pale, std::max(0.5 * Distance(low, high), 1.0)});
}
