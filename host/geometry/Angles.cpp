/*
 * Converts and combines directions and grades with plain trigonometry, without any state.
 */
#include "host/geometry/Angles.h"

#include "platform/geometry/Points.h"

#include <cmath>
#include <numbers>

using std::numbers::pi;

double GetVectorAngle(double dy, double dx) {
    return AcGeVector2d{dx, dy}.angle();
}

double GetMeanAngle(double a1, double a2) {
    // Averages the unit vectors, not the numbers, so 350 and 10 degrees give 0 and not 180.
    const double x = (std::cos(a1) + std::cos(a2)) / 2;
    const double y = (std::sin(a1) + std::sin(a2)) / 2;
    if (x == 0) return y > 0 ? pi / 2 : -pi / 2;
    return std::atan2(y, x);
}

double GetAngleDifference(double from, double to) {
    const double rest = std::fmod(to - from, 2 * pi);
    // Equal angles give 0, but 0 to 2 pi gives 2 pi.
    return rest < 0 || (rest == 0 && to > from) ? rest + 2 * pi : rest;
}

double PercentToAngle(double grade) {
    return std::atan(grade / 100);
}

double PerMilleToAngle(double grade) {
    return std::atan(grade / 1000);
}

double GetReadableTextAngle(double angle) {
    if (angle <= pi / 2) return angle;
    // For example, 3 pi / 4 is turned round to -pi / 4.
    return angle > 3 * pi / 2 ? angle - 2 * pi : angle - pi;
}
