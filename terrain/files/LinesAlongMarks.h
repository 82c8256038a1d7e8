#pragma once

#include "terrain/model/TerrainDatabase.h"

#include <set>

// The drawing of a survey also has a line for each rail, through the points that are no ground. As a break
// line it would lift the ground to the rails. So it is none, whether it was read after these points or before
// them. Only what a reading has brought is judged: the user may have made the others break lines himself.
class LinesAlongMarks {
public:
    // Made before points or lines are read into the surface.
    LinesAlongMarks(c_RuTrDatabase& database, const c_RuTrPovrsina& surface);

    struct LeftOut {
        std::int64_t count = 0;
        AcGePoint2d first;

        void Print() const;
    };
    // After that: those that have come since then are no break lines any more.
    LeftOut TakeOutOfGround();

private:
    std::vector<c_RuTrNizId> Find() const;

    c_RuTrDatabase& m_database;
    const c_RuTrPovrsina& m_surface;
    std::set<c_RuTrNizId> m_before;
};
