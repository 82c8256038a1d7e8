#pragma once

#include <array>

// The sides of a road, seen in the direction of its stations. Offsets in a section are negative on the left.
enum class Side { Left = 0, Right = 1 };

inline constexpr std::array BothSides = {Side::Left, Side::Right};

constexpr Side Opposite(Side side) {
    return side == Side::Left ? Side::Right : Side::Left;
}

// The sign of an offset that leads away from the axis.
constexpr double OutwardSign(Side side) {
    return side == Side::Left ? -1 : 1;
}

template <typename T>
struct BySide {
    T left{};
    T right{};

    constexpr T& operator[](Side side) { return side == Side::Left ? left : right; }
    constexpr const T& operator[](Side side) const { return side == Side::Left ? left : right; }
};

// A road has a single carriageway, a motorway a left and a right one.
enum class Carriageway { Single = 0, Left = 1, Right = 2 };

// What a single one has lies among the things of the left side.
constexpr Side SideOf(Carriageway carriageway) {
    return carriageway == Carriageway::Right ? Side::Right : Side::Left;
}

// Whether that edge of a carriageway borders the median.
constexpr bool IsMedianEdge(Carriageway carriageway, Side edge) {
    return carriageway == (edge == Side::Left ? Carriageway::Right : Carriageway::Left);
}
