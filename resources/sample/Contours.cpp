/*
 * Finds the contours of a height function by sampling it on a grid, marking where the sides of
 * cells cross the level, and joining those crossings into lines. ContoursOf links each crossing to
 * its partners in the cells beside it. Follow then walks the links and removes what it passes, so
 * that no crossing ends up in two lines.
 */
#include "resources/sample/Contours.h"

#include <map>
#include <utility>

namespace {

// A side of a cell, by its lower left node and its direction.
using Side = std::pair<std::pair<int, int>, bool>;

struct Crossing {
    AcGePoint2d point;
    std::vector<Side> next;  // at most two: the line goes on through the cells at both hands of the side
};

BulgePath Follow(std::map<Side, Crossing>& crossings, Side side) {
    BulgePath line;
    while (true) {
        const auto found = crossings.find(side);
        if (found == crossings.end()) return line;
        // Moved out before the erasure, because its point and links are still needed.
        const Crossing crossing = std::move(found->second);
        crossings.erase(found);
        line.push_back({crossing.point});
        // When no neighbour is left, side remains the one just erased, and the next search ends
        // the line. When both are left, the later one is taken.
        for (const Side& next : crossing.next)
            if (crossings.contains(next)) side = next;
    }
}

}  // namespace

std::vector<BulgePath> ContoursOf(const std::function<double(double, double)>& height, double level,
                                  double length, double width, double cell) {
    // Rounds down: a length of 12 with cells of 5 gives two columns, and the last 2 stay
    // uncovered.
    const int columns = static_cast<int>(length / cell);
    const int rows = static_cast<int>(width / cell);
    std::vector<double> nodes;
    for (int row = 0; row <= rows; ++row)
        for (int column = 0; column <= columns; ++column)
            nodes.push_back(height(column * cell, row * cell) - level);
    const auto node = [&](int column, int row) { return nodes[row * (columns + 1) + column]; };

    std::map<Side, Crossing> crossings;
    const auto cross = [&](int column, int row, bool upwards, std::vector<Side>& crossed) {
        const double from = node(column, row);
        const double to = upwards ? node(column, row + 1) : node(column + 1, row);
        // A node exactly at the level counts as above it. Past this test the signs differ, so the
        // division below never meets a zero.
        if ((from < 0) == (to < 0)) return;
        const Side side{{column, row}, upwards};
        // Heights of -1 and 3 over a cell of 5 cross at -1 / -4 * 5 = 1.25.
        const double along = from / (from - to) * cell;
        crossings[side].point = {column * cell + (upwards ? 0 : along), row * cell + (upwards ? along : 0)};
        crossed.push_back(side);
    };
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            std::vector<Side> crossed;  // two by two
            // The sides are taken in order round the cell: bottom, right, top, left. If all four
            // are crossed, bottom joins right and top joins left.
            cross(column, row, false, crossed);
            cross(column + 1, row, true, crossed);
            cross(column, row + 1, false, crossed);
            cross(column, row, true, crossed);
            for (std::size_t i = 0; i + 1 < crossed.size(); i += 2) {
                crossings[crossed[i]].next.push_back(crossed[i + 1]);
                crossings[crossed[i + 1]].next.push_back(crossed[i]);
            }
        }

    std::vector<BulgePath> lines;
    const auto followAll = [&](std::size_t neighbours) {
        // Collected beforehand, since Follow erases from the map that is being read here.
        std::vector<Side> starts;
        for (const auto& [side, crossing] : crossings)
            if (crossing.next.size() <= neighbours) starts.push_back(side);
        // A start that an earlier line has used up yields an empty line, which is dropped.
        for (const Side& start : starts)
            if (BulgePath line = Follow(crossings, start); line.size() > 1) lines.push_back(std::move(line));
    };
    // Begun in its middle, an open line would come out in two pieces.
    followAll(1);  // lines that end at the border first, then rings
    followAll(2);
    return lines;
}
