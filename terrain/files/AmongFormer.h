#pragma once

#include "terrain/model/TerrainDatabase.h"

#include <functional>
#include <unordered_map>

// New points that lie over or under the former ground, whose points stay. Only the user knows whether the
// ground has changed there, or whether nobody had measured it so closely.
struct AmongFormer {
    // `above` is in metres, and negative under the former ground.
    void Add(const AcGePoint2d& place, double above);
    void Print() const;

    std::int64_t count = 0;
    double farthest = 0;  // metres over or under
    AcGePoint2d place;    // of that point
};

enum class PointOf {
    FormerGround,
    BothSurveys,  // former ground that the new survey confirms
    NewSurvey,
    Neither
};

// None where the new points fit the former ground, or lie outside it. A former point that the survey has
// moved counts where that took it away from the ground of others that aren't in the survey; `heightsBefore`
// has those.
AmongFormer FindAmongFormer(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                            const std::function<PointOf(const c_RuTrTocka&)>& ofWhich,
                            const std::unordered_map<c_RuTrTockaId, double>& heightsBefore = {});
