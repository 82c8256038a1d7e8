#pragma once

#include "tests/TestRoad.h"

// Two arcs of one sense between which no straight lies, in an axis that comes eastwards through `start` and
// ends at (378.277, 372.616) from there, or for turn -1 at the mirror image: one of radius 400, and one of
// 250 to which 40 m of partial transition lead. They are the axis's curves 1 and 2.
inline void InsertCompoundBend(const TestRoad& site, const c_Point2d& start, double turn = 1) {
    using std::numbers::pi;
    const int direction = turn > 0 ? c_Arc2d::CounterClockwise : c_Arc2d::Clockwise;
    c_Arc2d first, second;
    first.Set({start.x, start.y + 400 * turn}, 400, -turn * pi / 2, -turn * pi / 3, direction);
    second.Set({start.x + 74.95, start.y + 270.182792 * turn}, 250, -turn * pi / 3, -turn * pi / 9,
               direction);
    c_RuMnAlignment& axis = site.Road().GetOs();
    for (const c_Arc2d& arc : {first, second})
        axis.InsertKrivinaLokPreh(axis.GetLastKrivina(), arc, TransitionType::Clothoid, 0, 0);
}
