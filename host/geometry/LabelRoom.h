#pragma once

#include <span>

// What a label takes up along a line.
struct LabelRoom {
    double middle = 0;
    double width = 0;
};

// Moves labels, which are in order along their line, as little as will keep them clear of each other. A crowd
// that would have to spread further than `farthest` stays as it is: the scale is too small for it.
void SpreadApart(std::span<LabelRoom> labels, double farthest);
