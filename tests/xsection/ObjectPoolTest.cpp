#include "xsection/points/ObjectPool.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <span>
#include <vector>

namespace {

struct Object {
    std::span<std::uint8_t> bytes;
    std::uint8_t mark;

    bool IsWhole() const {
        return std::ranges::all_of(bytes, [this](std::uint8_t byte) { return byte == mark; });
    }
};

}  // namespace

TEST(ObjectPool, KeepsObjectsApartWhileOthersComeAndGo) {
    for (const std::size_t size : {std::size_t{8}, std::size_t{40}, ObjectPool::LargestSize}) {
        ObjectPool pool;
        std::mt19937 random(1);
        std::vector<Object> objects;
        // Many blocks fill and empty.
        for (const std::size_t wanted : {3000, 10, 2000, 0}) {
            while (objects.size() < wanted) {
                const auto mark = static_cast<std::uint8_t>(random());
                objects.push_back({{static_cast<std::uint8_t*>(pool.Take(size)), size}, mark});
                std::ranges::fill(objects.back().bytes, mark);
            }
            while (objects.size() > wanted) {
                std::swap(objects[random() % objects.size()], objects.back());
                ASSERT_TRUE(objects.back().IsWhole());
                pool.GiveBack(objects.back().bytes.data(), size);
                objects.pop_back();
            }
        }
    }
}
