#pragma once

#include "terrain/model/TerrainDatabase.h"

#include <unordered_map>

// Lines that were drawn after a survey, whose points are now corrected. A vertex that is such a point goes
// with it by itself. Others lie a little beside one, or between two of them, as in lines of a map.
struct LinesOfSurvey {
    void Print() const;

    // Vertices that nobody has measured, and that stay although the point is gone by which their line ran, or
    // the whole survey around them has changed by one height.
    std::int64_t left = 0;
    AcGePoint2d first;
};

using NewPlaces = std::unordered_map<c_RuTrTockaId, AcGePoint3d>;

// For points that are about to move: takes the vertices along that lie within some centimetres of one, at its
// height. What becomes of the others, the survey doesn't tell.
LinesOfSurvey LeadLinesAlong(c_RuTrDatabase& database, const c_RuTrPovrsina& surface, const NewPlaces& moves);
