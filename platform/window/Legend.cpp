/*
 * Paints the X and Y axes and a scale bar in the lower left corner over the drawing, the bar with
 * a round length from which its width in pixels follows.
 */
#include "platform/window/Legend.h"

#include "platform/window/Colours.h"

#include <QPainter>

#include <algorithm>
#include <cmath>

namespace {

constexpr QColor LegendColour(165, 173, 184);
constexpr double Arm = 32;  // of an axis, pixels
constexpr double Tip = 4;
constexpr double LongestBar = 120;

// The longest of 1, 2, 5, 10, 20, 50 and so on that isn't longer than this.
double RoundLength(double longest) {
    // For 37 the power is 10 and the result 20; for 60 it is 50. The logarithm needs a length
    // above zero.
    const double power = std::pow(10, std::floor(std::log10(longest)));
    return power * (longest >= 5 * power ? 5 : longest >= 2 * power ? 2 : 1);
}

QString TextOf(double length) {
    // 0.05 gets two decimals and 20 none. The 0.01 makes up for a logarithm that comes out just
    // below a whole number, which would add a decimal.
    const int decimals = std::max(0, -int(std::floor(std::log10(length) + 0.01)));
    return QString::number(length, 'f', decimals);
}

}  // namespace

void PaintLegend(QPainter& painter, int height, double unit) {
    const double length = RoundLength(LongestBar * unit);
    // `unit` is the drawing's length per pixel. At 0.5 the limit is 60, so the bar stands for 50
    // and is 100 pixels wide.
    const double width = std::round(length / unit);
    const QPointF origin(16.5, height - 16.5);
    const QPointF bar = origin + QPointF(Arm + 34, 0);

    // Whatever the drawing shows there, this can be read.
    QColor ground(BackgroundColour);
    ground.setAlpha(190);
    painter.setPen(Qt::NoPen);
    painter.setBrush(ground);
    painter.drawRoundedRect(QRectF(6, height - 66, bar.x() + width + 4, 60), 4, 4);

    painter.setPen(LegendColour);
    painter.setBrush(Qt::NoBrush);
    QFont font = painter.font();
    font.setPointSizeF(8);
    painter.setFont(font);

    const QPointF right = origin + QPointF(Arm, 0);
    const QPointF top = origin - QPointF(0, Arm);
    painter.drawPolyline(QPolygonF{top, origin, right});
    painter.drawPolyline(QPolygonF{right + QPointF(-Tip, -Tip), right, right + QPointF(-Tip, Tip)});
    painter.drawPolyline(QPolygonF{top + QPointF(-Tip, Tip), top, top + QPointF(Tip, Tip)});
    painter.drawText(right + QPointF(5, 4), "X");
    painter.drawText(top + QPointF(-3, -5), "Y");

    const QPointF end = bar + QPointF(width, 0);
    painter.drawPolyline(QPolygonF{bar - QPointF(0, 5), bar, end, end - QPointF(0, 5)});
    painter.drawText(QRectF(bar.x(), bar.y() - 20, width, 16), Qt::AlignCenter, TextOf(length));
}
