/*
 * Draws the two axes and a scale bar as paths, sized in pixels from the lower left corner. The
 * length of the bar is a round number of drawing units, found from `unit`, which must be greater
 * than zero because its logarithm is taken.
 */
#include "platform/window/view/Legend.h"

#include "platform/window/view/Colours.h"

#include <QFontMetricsF>
#include <QPainter>
#include <QPainterPath>

#include <algorithm>
#include <cmath>

namespace {

constexpr QColor LegendColour(165, 173, 184);
constexpr double Arm = 32;  // of an axis, pixels
constexpr double Tip = 4;
constexpr double LongestBar = 120;

// The longest of 1, 2, 5, 10, 20, 50 and so on that isn't longer than this.
double RoundLength(double longest) {
    const double power = std::pow(10, std::floor(std::log10(longest)));
    // For 3.6 the power is 1 and the result 2; for 12 the power is 10 and the result 10.
    return power * (longest >= 5 * power ? 5 : longest >= 2 * power ? 2 : 1);
}

QString TextOf(double length) {
    // The small addition keeps a logarithm just under a whole number from giving one decimal too
    // many: 0.001 must be shown with three, and 0.05 with two.
    const int decimals = std::max(0, -int(std::floor(std::log10(length) + 0.01)));
    return QString::number(length, 'f', decimals);
}

}  // namespace

void PaintLegend(QPainter& painter, int height, double unit) {
    const double length = RoundLength(LongestBar * unit);
    // At 0.1 units to a pixel the bar may have 12 units, gets 10 and is 100 pixels wide. Rounding
    // puts its end on the middle of a pixel like its start.
    const double width = std::round(length / unit);
    const QPointF origin(16.5, height - 16.5);
    const QPointF right = origin + QPointF(Arm, 0);
    const QPointF top = origin - QPointF(0, Arm);
    const QPointF bar = right + QPointF(34, 0);
    const QPointF barEnd = bar + QPointF(width, 0);

    QPainterPath lines;
    lines.addPolygon(QPolygonF{top, origin, right});
    lines.addPolygon(QPolygonF{right + QPointF(-Tip, -Tip), right, right + QPointF(-Tip, Tip)});
    lines.addPolygon(QPolygonF{top + QPointF(-Tip, Tip), top, top + QPointF(Tip, Tip)});
    lines.addPolygon(QPolygonF{bar - QPointF(0, 5), bar, barEnd, barEnd - QPointF(0, 5)});

    QFont font = painter.font();
    font.setPointSizeF(8);
    const QString text = TextOf(length);
    const double textWidth = QFontMetricsF(font).horizontalAdvance(text);
    QPainterPath letters;
    letters.addText(right + QPointF(5, 4), font, "X");
    letters.addText(top + QPointF(-3, -5), font, "Y");
    letters.addText(bar + QPointF((width - textWidth) / 2, -6), font, text);

    // A dark rim, so that it can be read whatever the drawing shows there.
    painter.save();
    painter.setRenderHint(QPainter::Antialiasing);
    const QPen rim(QColor(BackgroundColour), 5, Qt::SolidLine, Qt::RoundCap, Qt::RoundJoin);
    // Both rims come before both fillings, so that the rim of a letter can't cover a line.
    painter.strokePath(lines, rim);
    painter.strokePath(letters, rim);
    painter.strokePath(lines, QPen(LegendColour));
    painter.fillPath(letters, LegendColour);
    painter.restore();
}
