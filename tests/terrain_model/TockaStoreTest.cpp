/*
 * Plays random puts and removals on a TockaStore and on a std::map side by side and compares the
 * two after each step. At the end it also compares order, contents and bulk removal.
 */
#include "terrain/model/TockaStore.h"

#include <gtest/gtest.h>

#include <map>
#include <random>

// Files of others can have any numbers.
TEST(TockaStore, HoldsWhatAPlainMapHoldsWhereverIdsLie) {
    std::mt19937 random(1);
    TockaStore store;
    std::map<std::int32_t, double> plain;
    for (int i = 0; i < 20000; ++i) {
        const std::int32_t near = 1 + random() % 200;
        // Half of the ids lie in 1 to 200, the others 100'000 apart just below INT32_MAX. With 400
        // possible ids in 20000 rounds, ids are replaced, removed and put again many times.
        const c_RuTrTockaId id(random() % 2 ? near : INT32_MAX - near * 100'000);
        if (random() % 2 == 0) {
            store.Remove(id);
            plain.erase(id.value);
        } else {
            c_RuTrTocka tocka({0, 0, double(i)}, true);
            tocka.id = id;
            store.Put(tocka);
            plain[id.value] = i;
        }
        ASSERT_EQ(store.Size(), plain.size());
        ASSERT_EQ(store.Find(id) != nullptr, plain.contains(id.value)) << i;
    }
    EXPECT_EQ(store.Find({}), nullptr);

    std::map<std::int32_t, double> held;
    store.ForEach([&](const c_RuTrTocka& tocka) {
        EXPECT_TRUE(held.empty() || held.rbegin()->first < tocka.id.value) << "in order";
        held[tocka.id.value] = tocka.point.z;
        EXPECT_EQ(store.Find(tocka.id), &tocka);
    });
    EXPECT_EQ(held, plain);

    // Ids above 200 are the far ones. The map isn't changed, so it still tells how many go and how
    // many stay.
    EXPECT_EQ(store.RemoveIf([](const c_RuTrTocka& tocka) { return tocka.id.value > 200; }),
              std::ranges::count_if(plain, [](const auto& one) { return one.first > 200; }));
    EXPECT_EQ(store.Size(), std::ranges::count_if(plain, [](const auto& one) { return one.first <= 200; }));
}
