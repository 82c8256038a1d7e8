/*
 * Adds, finds and removes points in an XYIndex at random and holds each answer against a std::map
 * keyed by place.
 */
#include "terrain/model/XYIndex.h"

#include <gtest/gtest.h>

#include <map>
#include <random>

TEST(XYIndex, FindsWhatAPlainMapFindsWhilePointsComeAndGo) {
    std::mt19937 random(1);
    c_RuTrXYIndex index;
    std::map<std::pair<double, double>, c_RuTrTockaId> plain;
    std::map<c_RuTrTockaId, std::pair<double, double>> places;
    for (int i = 1; i < 20000; ++i) {
        // Just 870 places, so that many rounds meet an occupied one. In even rounds a zero y is
        // -0.0, which the map takes for 0.0, and the index has to agree.
        const std::pair place(500000.0 + random() % 30, (i % 2 ? 1.0 : -1.0) * (random() % 15));
        const auto [x, y] = place;
        // The index is given this check to confirm a candidate by its true place. Ids aren't used
        // twice, so places may keep those of removed points.
        const auto stands = [&](const c_RuTrTockaId& id) { return places.at(id) == place; };
        const c_RuTrTockaId there = plain.contains(place) ? plain.at(place) : c_RuTrTockaId();
        ASSERT_EQ(index.Find(x, y, stands), there) << i;
        if (random() % 3 == 0) {
            ASSERT_EQ(index.Remove(x, y, stands), plain.erase(place) > 0) << i;
        } else if (!there) {
            const c_RuTrTockaId id(i);
            places[id] = place;
            plain[place] = id;
            index.Add(x, y, id);
        }
    }
}
