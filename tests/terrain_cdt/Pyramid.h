#pragma once

#include "terrain/cdt/Surface.h"

// A square from 0 to 10 at height 0 whose middle is 10 high: four triangles.
inline std::unique_ptr<cdt::c_cdtSurface> MakePyramid() {
    auto surface = cdt::CreateSampleSurface(-100, 100, -100, 100);
    for (const c_Point2d& p : {c_Point2d(0, 0), {10, 0}, {10, 10}, {0, 10}})
        surface->InsertPoint(p.x, p.y, 0);
    surface->InsertPoint(5, 5, 10);
    return surface;
}
