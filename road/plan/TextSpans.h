/*
 * Measures a label's texts along the reading direction of the first one and square to it, relative
 * to the label's point. The corners widen two spans, which Frame turns back into a rectangle in
 * the drawing, so turned texts get a turned frame. There must be at least one text, as the first
 * gives the directions.
 */
#pragma once

#include "road/plan/RoomForTexts.h"

#include <algorithm>
#include <cmath>

struct Span {
    // Reversed infinities mark an empty span, so the first value extended becomes both ends.
    double low = INFINITY;
    double high = -INFINITY;

    void Extend(double value) { low = std::min(low, value), high = std::max(high, value); }
    double Length() const { return high - low; }
    double Middle() const { return (low + high) / 2; }
};

// What texts take up, as seen from their label's point.
struct TextSpans {
    TextSpans(const AcGePoint2d& labelPoint, const std::vector<TextCorners>& texts)
        : point(labelPoint), right((texts[0][1] - texts[0][0]).normal()), up(-right.right()) {
        double height = 0;
        for (const TextCorners& text : texts) {
            height = std::max(height, text[0].distanceTo(text[3]));
            for (const AcGePoint2d& corner : text) Extend(corner);
        }
        gap = 0.4 * height;
    }

    void Extend(const AcGePoint2d& place) {
        across.Extend((place - point).dot(right));
        upwards.Extend((place - point).dot(up));
    }

    // A rectangle around the texts of a label at that point.
    TextCorners Frame(double margin) const {
        const auto corner = [&](double x, double y) { return point + right * x + up * y; };
        const double left = across.low - margin, low = upwards.low - margin;
        const double end = across.high + margin, high = upwards.high + margin;
        return {corner(left, low), corner(end, low), corner(end, high), corner(left, high)};
    }

    AcGePoint2d point;
    // For a reader.
    AcGeVector2d right;
    // Worked out from right, so it must stay declared after it.
    AcGeVector2d up;
    Span across;
    Span upwards;
    double gap = 0;
};
