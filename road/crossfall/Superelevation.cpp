/*
 * Gives the cross-fall for a speed and radius, and the curve by which a run leads up to a value or
 * down from it.
 */
#include "road/crossfall/Superelevation.h"

#include "host/geometry/PolyLine2d.h"

#include <algorithm>

double CalcFaktorHitrosti(double speed) {
    static const c_PolyLine2d factors{{30, 0.222}, {40, 0.243}, {50, 0.266},  {60, 0.290},  {70, 0.317},
                                      {80, 0.345}, {90, 0.372}, {100, 0.400}, {110, 0.427}, {120, 0.449}};
    constexpr double AboveTable = 7;
    double factor = 0;
    // A positive result is taken as a speed beyond the table.
    return factors.GetYAtX(speed, factor) > 0 ? AboveTable : factor;
}

double CalcPrecniSklon(double speed, double radius) {
    if (!(radius > 0)) return LeastCrossFall;
    constexpr double Gravity = 127;  // (km/h)^2 for each metre
    // At 100 km/h and radius 500 this is 100 * 0.4 * 10000 / 63500, about 6.3.
    const double percent = 100 * CalcFaktorHitrosti(speed) * speed * speed / (Gravity * radius);
    return std::clamp(percent, LeastCrossFall, GreatestCrossFall);
}

int CalcPrehodPolyline(double value, double length, bool rising, c_PolyLine2d& points) {
    if (!(length > 0)) return 0;
    constexpr int Steps = 30;
    for (int step = 0; step <= Steps; ++step) {
        const double share = double(step) / Steps;
        const double u = rising ? share : 1 - share;
        // The slope of u^3 (4 - 3u) is zero at 0 and 1; halfway it reaches 0.3125 of the value.
        points.AddXY(share * length, value * u * u * u * (4 - 3 * u));
    }
    return Steps + 1;
}
