#pragma once

#include "terrain/model/TerrainDatabase.h"

#include <functional>
#include <map>
#include <unordered_map>

// New points that lie over or under the former ground, whose points stay. Only the user knows whether the
// ground has changed there, or whether nobody had measured it so closely.
class AmongFormer {
public:
    // `above` is in metres, and negative under the former ground.
    void Add(const AcGePoint2d& place, double above);
    std::int64_t GetCount() const { return m_count; }
    // Names each place where there are such points next to each other, by the one that lies farthest off.
    void Print() const;

private:
    struct Farthest {
        double off = -1;  // metres over or under; none yet
        AcGePoint2d place;
    };
    std::vector<Farthest> FindPlaces() const;

    std::int64_t m_count = 0;
    std::map<std::pair<std::int64_t, std::int64_t>, Farthest> m_squares;  // by column and row
};

enum class PointOf {
    FormerGround,
    BothSurveys,  // former ground that the new survey confirms or corrects
    NewSurvey,
    Neither
};

// None where the new points fit the former ground, or lie outside it. A corrected point counts only where it
// and former points that stay take turns, as those of two surveys of which one was too high, and not at the
// border of a stretch that was corrected as a whole. `heightsBefore` has all corrected points.
AmongFormer FindAmongFormer(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                            const std::function<PointOf(const c_RuTrTocka&)>& ofWhich,
                            const std::unordered_map<c_RuTrTockaId, double>& heightsBefore = {});
