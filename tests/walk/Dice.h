#pragma once

#include <initializer_list>
#include <iterator>
#include <random>

// Chance that is the same with every compiler's library.
class Dice {
public:
    explicit Dice(unsigned seed) : m_random(seed) {}

    // From 0 to count - 1.
    int Below(std::size_t count) { return static_cast<int>(m_random() % count); }
    bool OneIn(int count) { return Below(count) == 0; }
    double Between(double low, double high) { return low + (high - low) * Below(1'000'000) / 1e6; }

    // There must be one.
    template <typename Values>
    auto Any(const Values& values) {
        return *std::next(std::begin(values), Below(std::size(values)));
    }
    template <typename Value>
    Value Any(std::initializer_list<Value> values) {
        return values.begin()[Below(values.size())];
    }

private:
    std::mt19937 m_random;
};
