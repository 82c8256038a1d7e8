#pragma once

#include "terrain/model/TerrainDatabase.h"

#include <functional>

// New points that stand among former ones of other heights: an embankment, say, was lowered and has been
// measured anew under other numbers. Its former crest then stands between the new points, as a saw.
struct AmongFormer {
    void Add(const AcGePoint2d& place);
    void Print() const;

    std::int64_t count = 0;
    AcGePoint2d first;
};

enum class PointOf { FormerSurvey, NewSurvey, Neither };

// None where the new points only go on with the survey, between its points or beside them: a river's bed lies
// lower than its banks, and contradicts none of them. Where both have measured, each must lie off the other's
// ground the other way round, and by more than two surveys of the same rough ground do.
AmongFormer FindAmongFormer(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                            const std::function<PointOf(const c_RuTrTocka&)>& ofWhich);
