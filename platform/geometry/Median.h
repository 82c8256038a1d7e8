#pragma once

#include <algorithm>
#include <vector>

// The middle one by size, which no blunder moves far. There must be one.
inline double MedianOf(std::vector<double> values) {
    const auto middle = values.begin() + static_cast<std::ptrdiff_t>(values.size() / 2);
    std::ranges::nth_element(values, middle);
    return *middle;
}
