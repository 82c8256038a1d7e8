/*
 * Pushes overlapping labels apart in one pass from left to right. SpreadApart merges each label
 * with the crowd before it while the two overlap, and LineUp then places every crowd of two or
 * more edge to edge.
 */
#include "host/geometry/LabelRoom.h"

#include <cmath>
#include <vector>

namespace {

// Labels that stand side by side without a gap.
struct Crowd {
    std::size_t first = 0;
    std::size_t count = 0;
    double width = 0;
    double wishedLeft = 0;  // the mean of where each label would have the crowd begin

    void Join(const Crowd& next) {
        // Uses the old count and width, so it must come before they grow. Two labels of width 10
        // at 0 and 4 wish for -5 and -1 - 10 = -11; the mean -8 puts them at -3 and 7, each moved
        // by 3.
        wishedLeft =
            std::lerp(wishedLeft, next.wishedLeft - width, double(next.count) / double(count + next.count));
        count += next.count;
        width += next.width;
    }
};

void LineUp(std::span<LabelRoom> labels, double left, double farthest) {
    std::vector<double> middles;
    // Middles are collected first, so one label that would move too far leaves its whole crowd
    // untouched.
    for (const LabelRoom& label : labels) {
        middles.push_back(left + label.width / 2);
        if (std::abs(middles.back() - label.middle) > farthest) return;
        left += label.width;
    }
    for (std::size_t i = 0; i < labels.size(); ++i) labels[i].middle = middles[i];
}

}  // namespace

void SpreadApart(std::span<LabelRoom> labels, double farthest) {
    std::vector<Crowd> crowds;
    for (std::size_t i = 0; i < labels.size(); ++i) {
        Crowd crowd{i, 1, labels[i].width, labels[i].middle - labels[i].width / 2};
        for (; !crowds.empty() && crowds.back().wishedLeft + crowds.back().width > crowd.wishedLeft;
             crowds.pop_back()) {
            crowds.back().Join(crowd);
            crowd = crowds.back();
        }
        crowds.push_back(crowd);
    }
    for (const Crowd& crowd : crowds)
        if (crowd.count > 1) LineUp(labels.subspan(crowd.first, crowd.count), crowd.wishedLeft, farthest);
}
