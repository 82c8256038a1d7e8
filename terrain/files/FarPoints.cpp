/*
 * Finds added points that lie in another region than the main body of a surface. The points are
 * counted in squares of a coarse grid, and Spread joins squares that touch, also at their corners,
 * into numbered regions. The region with most former points is the main one, and added points in
 * the others are counted as far away. Print only speaks when there are some.
 */
#include "terrain/files/FarPoints.h"

#include "terrain/application/TerrainPrompts.h"

#include <cmath>
#include <map>

namespace {

// A square whose points have others in the squares around it, or lie at least as far from them as it is wide.
struct Square {
    std::int64_t before = 0;  // points
    std::int64_t added = 0;
    AcGePoint2d first;  // of the added ones, if there are any
    int region = -1;
};

constexpr double Width = 10'000;  // metres

using Squares = std::map<std::pair<double, double>, Square>;

// Fills outward with a stack of its own, so a large region needs no deep recursion. Squares that
// have a region are skipped, which ends the loop. The keys are whole numbers held as doubles, so
// the steps of one meet them exactly.
void Spread(Squares& squares, const std::pair<double, double>& place, int region) {
    std::vector<std::pair<double, double>> open{place};
    while (!open.empty()) {
        const auto [column, row] = open.back();
        open.pop_back();
        const auto square = squares.find({column, row});
        if (square == squares.end() || square->second.region >= 0) continue;
        square->second.region = region;
        for (const int i : {-1, 0, 1})
            for (const int j : {-1, 0, 1}) open.emplace_back(column + i, row + j);
    }
}

}  // namespace

FarPoints FindFarPoints(const c_RuTrDatabase& database, const c_RuTrPovrsina& surface,
                        const c_RuTrTockaId& lastBefore) {
    Squares squares;
    c_RuTrTockaIdArray ids;
    surface.GetTockaIdsOfIncludedGroups(ids);
    for (const c_RuTrTockaId& id : ids) {
        const AcGePoint2d place = database.FindTocka(id)->point.plan();
        // Rounds down also below zero: a point at (25000, -3000) belongs to the square (2, -1).
        Square& square = squares[{std::floor(place.x / Width), std::floor(place.y / Width)}];
        if (id <= lastBefore)
            ++square.before;
        else if (square.added++ == 0)
            square.first = place;
    }
    std::vector<Square> regions;
    for (auto& [place, square] : squares) {
        if (square.region < 0) {
            Spread(squares, place, static_cast<int>(regions.size()));
            regions.emplace_back();
        }
        Square& region = regions[static_cast<std::size_t>(square.region)];
        // Has to come before the sum below: the place is taken anew until a square with added
        // points has joined.
        if (region.added == 0) region.first = square.first;
        region.before += square.before;
        region.added += square.added;
    }
    if (regions.size() < 2) return {};

    // The others lie where most were before, or else where most are.
    const auto isFewer = [](const Square& a, const Square& b) {
        // Former points decide first: 5 former and none added outweigh none former and 1000 added.
        return std::pair(a.before, a.added) < std::pair(b.before, b.added);
    };
    const auto main = std::ranges::max_element(regions, isFewer);
    FarPoints far;
    for (auto region = regions.begin(); region != regions.end(); ++region) {
        if (region == main || region->added == 0) continue;
        if (far.count == 0) far.first = region->first;
        far.count += region->added;
    }
    far.distance = INFINITY;
    // Measured from the first far point to the nearest square centre of the main region, not to a
    // point, so it is only rough.
    for (const auto& [place, square] : squares)
        if (square.region == main - regions.begin())
            far.distance = std::min(far.distance, far.first.distanceTo({(place.first + 0.5) * Width,
                                                                        (place.second + 0.5) * Width}));
    return far;
}

void FarPoints::Print() const {
    if (count > 0) PrintZeminText(ZeminText::PointsFarAway, distance / 1000, count, first.x, first.y);
}
