#include "terrain/model/XYIndex.h"

#include <gtest/gtest.h>

#include <map>
#include <random>

TEST(XYIndex, FindsWhatAPlainMapFindsWhilePointsComeAndGo) {
    std::mt19937 random(1);
    c_RuTrXYIndex index;
    std::map<std::pair<double, double>, c_RuTrTockaId> plain;
    for (int i = 1; i < 20000; ++i) {
        const double x = 500000.0 + random() % 30, y = (i % 2 ? 1.0 : -1.0) * (random() % 15);
        c_RuTrTockaId found;
        ASSERT_EQ(index.Find(x, y, found), plain.contains({x, y})) << i;
        ASSERT_TRUE(!found || found == plain.at({x, y})) << i;
        if (random() % 3 == 0)
            ASSERT_EQ(index.Remove(x, y), plain.erase({x, y}) > 0) << i;
        else
            ASSERT_EQ(index.Add(x, y, c_RuTrTockaId(i)), plain.try_emplace({x, y}, i).second) << i;
    }
}
