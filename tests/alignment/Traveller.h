#pragma once

#include "host/geometry/Point2d.h"

// What the tests compare curves with: a place and a direction that are carried along any given curvature by
// numerical integration.
struct Traveller {
    c_Point2d point;
    double direction = 0;

    // Goes on by `length`, while the curvature (positive to the left) changes evenly.
    Traveller& Go(double length, double fromCurvature = 0, double toCurvature = 0) {
        if (length == 0) return *this;
        const auto directionAt = [&](double s) {
            return direction + fromCurvature * s + (toCurvature - fromCurvature) * s * s / (2 * length);
        };
        constexpr int steps = 400;  // of Simpson's rule
        double x = 0, y = 0;
        for (int i = 0; i <= steps; ++i) {
            const double weight = i == 0 || i == steps ? 1 : i % 2 ? 4 : 2;
            x += weight * std::cos(directionAt(length * i / steps));
            y += weight * std::sin(directionAt(length * i / steps));
        }
        point = {point.x + x * length / steps / 3, point.y + y * length / steps / 3};
        direction = directionAt(length);
        return *this;
    }

    // Positive to the left.
    c_Point2d Beside(double distance) const {
        return {point.x - distance * std::sin(direction), point.y + distance * std::cos(direction)};
    }
};
