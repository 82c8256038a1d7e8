#pragma once

#include "terrain/model/TerrainDatabase.h"

// How new points lie to the ground that was there before them. Where nearly all are higher than that, or lower,
// they may correct it under other names; or they are the top of a wall whose foot was measured before.
struct AboveGround {
    double least = 0, most = 0;  // metres, of nearly all; 0 where they lie on both sides

    void Print() const;
};

// Before they are added. Those at whose place a point stands already don't count.
AboveGround CompareWithGround(c_RuTrPovrsina& surface, const AcGePoint3dArray& places);
