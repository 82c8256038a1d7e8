#include "platform/window/view/Colours.h"

#include "platform/database/entities/Painter.h"

#include <algorithm>
#include <cmath>

namespace {

// How light a colour is to the eye, from 0 to 1.
double LightOf(const QColor& colour) {
    const auto light = [](double part) { return part * part; };
    return 0.21 * light(colour.redF()) + 0.72 * light(colour.greenF()) + 0.07 * light(colour.blueF());
}

}  // namespace

// 1 to 6 are the pure colours, 7 the pen, 8 and 9 greys. From 10 on each ten is a hue, 15 degrees after the
// one before, in five shades down to nearly black, each followed by its pale version. The last six are greys.
QRgb ColourOfIndex(int index) {
    static constexpr QRgb First[] = {qRgb(255, 255, 255), qRgb(255, 0, 0),     qRgb(255, 255, 0),
                                     qRgb(0, 255, 0),     qRgb(0, 255, 255),   qRgb(0, 0, 255),
                                     qRgb(255, 0, 255),   qRgb(255, 255, 255), qRgb(128, 128, 128),
                                     qRgb(192, 192, 192)};
    static constexpr int Greys[] = {51, 80, 105, 130, 190, 255};
    static constexpr int Shades[] = {255, 165, 127, 76, 38};

    if (index == ColourOfBackground) return BackgroundColour;
    if (index < 1 || index > 255) return First[7];
    if (index < 10) return First[index];
    if (index >= 250) return qRgb(Greys[index - 250], Greys[index - 250], Greys[index - 250]);

    const int hue = (index / 10 - 1) * 15;
    const int shade = Shades[index % 10 / 2];
    const auto part = [&](double peak) {
        const double away = std::abs(std::remainder(hue - peak, 360.0));
        const double strength = std::clamp(2 - away / 60, 0.0, 1.0);
        return int(shade * (index % 2 ? (1 + strength) / 2 : strength));
    };
    return qRgb(part(0), part(120), part(240));
}

QRgb LineColourOfIndex(int index) {
    constexpr double Readable = 0.14;
    constexpr int Step = 16;
    QColor colour(ColourOfIndex(index));
    if (colour.saturation() == 0 || index == ColourOfBackground) return colour.rgb();
    while (LightOf(colour) < Readable)
        colour.setRgb(std::min(255, colour.red() + Step), std::min(255, colour.green() + Step),
                      std::min(255, colour.blue() + Step));
    return colour.rgb();
}
