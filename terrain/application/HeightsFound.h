#pragma once

#include "terrain/application/TerrainPrompts.h"

#include <algorithm>
#include <limits>

// The lowest and the highest point that an import added. They show heights that no ground has.
struct HeightsFound {
    void Add(double z) {
        lowest = std::min(lowest, z);
        highest = std::max(highest, z);
    }
    // Instruments write 0 where they measured no height. Where all others lie so high, no shore leads down to
    // the sea, and a 0 is that.
    bool IsNoGroundAtZero() const {
        constexpr double High = 20;  // metres
        return lowest <= highest && lowest > High;
    }
    void Print() const {
        if (lowest <= highest) PrintZeminText(ZeminText::HeightsFound, lowest, highest);
    }

    double lowest = std::numeric_limits<double>::max();
    double highest = std::numeric_limits<double>::lowest();
};
