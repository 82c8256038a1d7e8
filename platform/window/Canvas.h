#pragma once

#include <QImage>
#include <QPolygonF>

#include <vector>

struct Pen {
    QRgb colour;
    double width = 1;
};

// A picture made of thin smooth lines, far faster than a general painter makes them. Coordinates are pixels,
// from the upper left corner down; what lies outside of the clip rectangle stays as it was. A colour's alpha
// counts.
class Canvas {
public:
    Canvas(const QSize& size, QRgb background);
    Canvas(Canvas&&) = default;
    Canvas& operator=(Canvas&&) = default;

    QSize size() const { return m_size; }
    // Shares the canvas's pixels: good as long as the canvas lives.
    QImage image() const;

    void setClip(const QRect& clip);
    // Fills the clip rectangle with the background.
    void clear();
    // Moves the whole picture; what comes in at the sides is left to be painted.
    void scroll(int right, int down);

    void line(const QPointF& from, const QPointF& to, const Pen& pen);
    // Shortens a line to what can be seen of it; false when that is nothing.
    bool clipLine(QPointF& from, QPointF& to, double width) const;
    void dot(const QPointF& at, QRgb colour);
    // Where rings lie in one another, every second is a hole.
    void fill(const std::vector<QPolygonF>& rings, QRgb colour);

private:
    template <bool Steep>
    void smoothLine(QPointF from, QPointF to, double firstSeen, double lastSeen, const Pen& pen);

    QRgb* row(int number) { return m_pixels.data() + std::size_t(number) * m_size.width(); }

    QSize m_size;
    std::vector<QRgb> m_pixels;
    QRect m_clip;
    QRgb m_background;
};
