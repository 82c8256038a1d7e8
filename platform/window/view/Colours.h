#pragma once

#include <QColor>

// The drawing area. Colour 7, the pen's, is white on it.
inline constexpr QRgb BackgroundColour = qRgb(30, 35, 42);

// What a colour index from 1 to 255, or 257 for the background, looks like; every other number is that of 7.
QRgb ColourOfIndex(int index);
// The same for lines and letters. A blue that could hardly be seen on the background is made lighter; who
// chooses a dark grey wants it dark.
QRgb LineColourOfIndex(int index);
