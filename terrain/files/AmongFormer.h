#pragma once

#include "terrain/model/TerrainDatabase.h"

#include <functional>
#include <map>
#include <unordered_map>

// New points that lie over or under the former ground, whose points stay. Only the user knows whether the
// ground has changed there, or whether nobody had measured it so closely.
//
// Nothing is told of a place where no former ground is left between the new points, and these join the ground
// around it: that is right either way, as after the former points there were deleted.
class AmongFormer {
public:
    static constexpr double Least = 0.1;  // metres that count as another height

    // `above` is in metres, and negative under the former ground. `isWithin` tells that only new points are
    // around this one.
    void Add(const AcGePoint2d& place, double above, bool isWithin = false);
    // Beside the new point at that place, former ground lies so far over or under the new one.
    void AddFormerBeside(const AcGePoint2d& place, double over);
    // There it sticks out between new points.
    void AddLeft(const AcGePoint2d& place, double over);
    void SetLeft(std::int64_t points, std::int64_t lines);
    // But not what is left of the former ground.
    void ForgetNewPoints() { m_squares.clear(); }

    std::int64_t GetCount() const;
    // Names each place where there are such points next to each other, by the one that lies farthest off, and
    // what is left of the former ground where that is only little, and easily missed.
    void Print() const;

private:
    struct Place {
        std::int64_t count = 0;
        double off = -1;  // metres over or under, of the farthest; none yet
        AcGePoint2d farthest;
        double offFormer = 0;  // metres between new and former ground where these meet

        void Add(const Place& other);
        bool IsReplaced() const;
    };
    Place& SquareAt(const AcGePoint2d& place);
    std::vector<Place> FindPlaces() const;
    static std::int64_t CountIn(const std::vector<Place>& places);

    std::map<std::pair<std::int64_t, std::int64_t>, Place> m_squares;  // by column and row
    std::int64_t m_pointsLeft = 0, m_linesLeft = 0;
    Place m_left;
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
