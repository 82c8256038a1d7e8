#pragma once

#include <QImage>
#include <QPolygonF>

#include <vector>

struct Pen {
    QRgb colour;
    double width = 1;
};

// Paints thin smooth lines into a part of a canvas, far faster than a general painter does. Coordinates are
// pixels, from the canvas's upper left corner down; what lies outside of the part stays as it was. A colour's
// alpha counts.
class Brush {
public:
    Brush(QRgb* pixels, const QSize& size, const QRect& part)
        : m_pixels(pixels), m_size(size), m_part(part) {}

    const QRect& part() const { return m_part; }

    void clear(QRgb background);
    // After so many that they cover one another many times over, only some are painted.
    void line(const QPointF& from, const QPointF& to, const Pen& pen);
    // Shortens a line to what can be seen of it; false when that is nothing.
    bool clipLine(QPointF& from, QPointF& to, double width) const;
    void dot(const QPointF& at, QRgb colour);
    // Where rings lie in one another, every second is a hole.
    void fill(const std::vector<QPolygonF>& rings, QRgb colour);

private:
    // Fills a part with what lies near it.
    void fill(const std::vector<QPolygonF>& rings, QRgb colour, const QRect& part, const QRectF& near);
    template <bool Steep>
    void smoothLine(QPointF from, QPointF to, double firstSeen, double lastSeen, const Pen& pen);

    bool isLostInCrowd(const QPointF& from, const QPointF& to);

    QRgb* row(int number) const { return m_pixels + std::ptrdiff_t(number) * m_size.width(); }

    QRgb* m_pixels;
    QSize m_size;
    QRect m_part;
    double m_lengthOfLines = 0;  // of all that could be seen so far, in pixels
    std::int64_t m_linesInCrowd = 0;
};

// The pixels of a picture. Several brushes can work at the same time in parts that don't overlap.
class Canvas {
public:
    explicit Canvas(const QSize& size) : m_size(size), m_pixels(std::size_t(size.width()) * size.height()) {}
    Canvas(Canvas&&) = default;
    Canvas& operator=(Canvas&&) = default;

    const QSize& size() const { return m_size; }
    // Shares the canvas's pixels: good as long as the canvas lives.
    QImage image() const;
    Brush brush(const QRect& part) { return {m_pixels.data(), m_size, part & QRect(QPoint(), m_size)}; }
    // Moves the whole picture; what comes in at the sides is left to be painted.
    void scroll(int right, int down);

private:
    QSize m_size;
    std::vector<QRgb> m_pixels;
};
