#pragma once

#include "terrain/model/TerrainDatabase.h"

// Points that lie many kilometres from all others of their surface: their file has north before east, or one
// coordinate is mistyped. Triangles reach out to them, and give a ground that nobody has measured.
struct FarPoints {
    std::int64_t count = 0;
    AcGePoint2d first;
    double distance = 0;  // metres

    void Print() const;
};

// Of those that were added behind the given one.
FarPoints FindFarPoints(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                        const c_RuTrTockaId& lastBefore);
