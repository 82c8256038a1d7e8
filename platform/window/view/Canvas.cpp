#include "platform/window/view/Canvas.h"

#include <QPainter>
#include <QPainterPath>

#include <algorithm>
#include <cmath>
#include <cstring>

namespace {

// Mixes `share` parts of 256 of the colour into a pixel.
inline void Blend(QRgb& pixel, QRgb colour, int share) {
    // Red and blue together, then green.
    const QRgb redBlue = (pixel & 0xff00ff) * (256 - share) + (colour & 0xff00ff) * share;
    const QRgb green = (pixel & 0x00ff00) * (256 - share) + (colour & 0x00ff00) * share;
    pixel = 0xff000000 | ((redBlue >> 8) & 0xff00ff) | ((green >> 8) & 0x00ff00);
}

// Cuts off the points that have a negative depth, which changes evenly between two of them.
template <typename Depth>
void KeepDeep(QPolygonF& ring, Depth depthOf) {
    QPolygonF kept;
    for (qsizetype i = 0; i < ring.size(); ++i) {
        const QPointF from = ring[i], to = ring[(i + 1) % ring.size()];
        const double depth = depthOf(from), next = depthOf(to);
        if (depth >= 0) kept.append(from);
        if ((depth < 0) != (next < 0)) kept.append(from + (to - from) * (depth / (depth - next)));
    }
    ring = std::move(kept);
}

QPolygonF CutOff(QPolygonF ring, const QRectF& box) {
    if (box.contains(ring.boundingRect())) return ring;
    KeepDeep(ring, [&](const QPointF& p) { return p.x() - box.left(); });
    KeepDeep(ring, [&](const QPointF& p) { return box.right() - p.x(); });
    KeepDeep(ring, [&](const QPointF& p) { return p.y() - box.top(); });
    KeepDeep(ring, [&](const QPointF& p) { return box.bottom() - p.y(); });
    return ring;
}

}  // namespace

QImage Canvas::image() const {
    return {reinterpret_cast<const uchar*>(m_pixels.data()), m_size.width(), m_size.height(),
            m_size.width() * qsizetype(sizeof(QRgb)), QImage::Format_RGB32};
}

void Canvas::scroll(int right, int down) {
    const int columns = m_size.width() - std::abs(right);
    const int rows = m_size.height() - std::abs(down);
    if (columns <= 0 || rows <= 0) return;
    const auto row = [&](int number) { return m_pixels.data() + std::size_t(number) * m_size.width(); };
    for (int i = 0; i < rows; ++i) {
        // From the side towards which the picture moves, so that no row is overwritten before it was taken.
        const int from = down > 0 ? rows - 1 - i : i - down;
        std::memmove(row(from + down) + std::max(right, 0), row(from) + std::max(-right, 0),
                     columns * sizeof(QRgb));
    }
}

void Brush::clear(QRgb background) {
    for (int i = m_part.top(); i <= m_part.bottom(); ++i)
        std::fill(row(i) + m_part.left(), row(i) + m_part.right() + 1, background);
}

bool Brush::clipLine(QPointF& from, QPointF& to, double width) const {
    const double left = m_part.left() - width;
    const double right = m_part.right() + 1 + width;
    const double top = m_part.top() - width;
    const double bottom = m_part.bottom() + 1 + width;
    const auto isSeen = [&](const QPointF& p) {
        return p.x() >= left && p.x() <= right && p.y() >= top && p.y() <= bottom;
    };
    if (isSeen(from) && isSeen(to)) return true;

    const QPointF way = to - from;
    const double ways[] = {way.x(), way.x(), way.y(), way.y()};
    const double borders[] = {left - from.x(), right - from.x(), top - from.y(), bottom - from.y()};
    double start = 0;  // as parts of the line
    double end = 1;
    for (int side = 0; side < 4; ++side) {
        const bool isLowSide = side % 2 == 0;
        if (ways[side] == 0) {
            if (isLowSide ? borders[side] > 0 : borders[side] < 0) return false;
        } else if (isLowSide == (ways[side] > 0)) {
            start = std::max(start, borders[side] / ways[side]);
        } else {
            end = std::min(end, borders[side] / ways[side]);
        }
    }
    if (start > end) return false;
    if (end < 1) to = from + way * end;
    if (start > 0) from += way * start;
    // Of ends that lie immensely far away, rounding leaves anything.
    const QRectF near = QRectF(QPointF(left, top), QPointF(right, bottom)).adjusted(-1, -1, 1, 1);
    return std::isfinite(from.x() + from.y() + to.x() + to.y()) && near.contains(from) && near.contains(to);
}

void Brush::line(const QPointF& from, const QPointF& to, const Pen& pen) {
    QPointF firstSeen = from;
    QPointF lastSeen = to;
    if (!clipLine(firstSeen, lastSeen, pen.width + 1)) return;
    constexpr double Immense = 1e12;  // pixels, beyond which an end can't tell where the line runs here
    if (from.manhattanLength() > Immense || to.manhattanLength() > Immense)
        return line(firstSeen, lastSeen, pen);
    if (isLostInCrowd(firstSeen, lastSeen)) return;
    if (std::abs(to.y() - from.y()) > std::abs(to.x() - from.x()))
        smoothLine<true>(from.transposed(), to.transposed(), firstSeen.y(), lastSeen.y(), pen);
    else
        smoothLine<false>(from, to, firstSeen.x(), lastSeen.x(), pen);
}

// No plan has such a crowd in one picture.
bool Brush::isLostInCrowd(const QPointF& from, const QPointF& to) {
    const double crowd = std::max(1e7, 20.0 * m_part.width() * m_part.height());
    m_lengthOfLines += (to - from).manhattanLength();
    return m_lengthOfLines > crowd && ++m_linesInCrowd % (1 + std::int64_t(m_lengthOfLines / crowd)) != 0;
}

// Goes along the longer side, column by column; for a steep line x and y are exchanged. Each pixel takes as
// much of the colour as the line covers of it, whatever the part: parts painted one by one fit
// together.
template <bool Steep>
void Brush::smoothLine(QPointF from, QPointF to, double firstSeen, double lastSeen, const Pen& pen) {
    if (from.x() > to.x()) {
        std::swap(from, to);
        std::swap(firstSeen, lastSeen);
    }
    const double length = to.x() - from.x();
    const double slope = length > 0 ? (to.y() - from.y()) / length : 0;
    const int begin = std::max(Steep ? m_part.top() : m_part.left(), int(std::floor(firstSeen)));
    const int end = std::min(Steep ? m_part.bottom() : m_part.right(), int(std::floor(lastSeen)));
    const int lowest = Steep ? m_part.left() : m_part.top();
    const int highest = Steep ? m_part.right() : m_part.bottom();
    const std::ptrdiff_t toColumn = Steep ? m_size.width() : 1;
    const std::ptrdiff_t toRow = Steep ? 1 : m_size.width();

    // Across the line, pixels are counted in 1/65536.
    constexpr int One = 1 << 16;
    const int opacity = qAlpha(pen.colour) + 1;
    const int thickness = int(pen.width * std::sqrt(1 + slope * slope) * One);
    // The line's ends cover a part of their columns, in 1/256.
    const int start = int(std::max(from.x(), begin - 1.0) * 256);
    const int stop = int(std::min(to.x(), end + 2.0) * 256);
    for (int column = begin; column <= end; ++column) {
        const int share = (std::min(stop, column * 256 + 256) - std::max(start, column * 256)) * opacity >> 8;
        const int top = int((from.y() + slope * (column + 0.5 - from.x())) * One) - thickness / 2;
        const int bottom = top + thickness;
        const int last = std::min((bottom - 1) >> 16, highest);
        for (int row = std::max(top >> 16, lowest); row <= last; ++row) {
            const int covered = std::min(bottom, (row + 1) * One) - std::max(top, row * One);
            Blend(m_pixels[column * toColumn + row * toRow], pen.colour, (covered >> 8) * share >> 8);
        }
    }
}

void Brush::dot(const QPointF& at, QRgb colour) {
    const QPoint pixel(int(std::floor(at.x())), int(std::floor(at.y())));
    if (m_part.contains(pixel)) Blend(row(pixel.y())[pixel.x()], colour, qAlpha(colour) + 1);
}

void Brush::fill(const std::vector<QPolygonF>& rings, QRgb colour) {
    std::size_t corners = 0;
    for (const QPolygonF& ring : rings) corners += ring.size();
    constexpr std::size_t Crowd = 2000;
    if (corners <= Crowd) {
        // The painter follows each edge pixel by pixel to its end, however far outside that is.
        constexpr double Outside = 4096;
        const QRectF near = QRectF(QPointF(), m_size).adjusted(-Outside, -Outside, Outside, Outside);
        return fill(rings, colour, m_part, near);
    }
    // At each of those pixels it goes through all others in the row that have an edge. In narrow columns
    // these are few.
    constexpr int Width = 16;
    for (int left = m_part.left(); left <= m_part.right(); left += Width) {
        const QRect column = m_part & QRect(left, m_part.top(), Width, m_part.height());
        fill(rings, colour, column, QRectF(column).adjusted(-1, -1, 1, 1));
    }
}

void Brush::fill(const std::vector<QPolygonF>& rings, QRgb colour, const QRect& part, const QRectF& near) {
    QPainterPath area;
    for (const QPolygonF& ring : rings) {
        area.addPolygon(CutOff(ring, near));
        area.closeSubpath();
    }
    // The painter works on all rows that it is given, even if it is told to leave them alone.
    QImage target(reinterpret_cast<uchar*>(row(part.top()) + part.left()), part.width(), part.height(),
                  m_size.width() * qsizetype(sizeof(QRgb)), QImage::Format_RGB32);
    QPainter painter(&target);
    painter.translate(-part.topLeft());
    painter.setRenderHint(QPainter::Antialiasing);
    painter.fillPath(area, QColor::fromRgba(colour));
}
