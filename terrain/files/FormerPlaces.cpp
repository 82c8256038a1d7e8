/*
 * Counts new points that lie within a few centimetres of one former point but at another height.
 * FindPairs lists all pairs that are near in plan, FindSingle drops the ambiguous ones, and the
 * count follows only if enough remain. Heights play no part in the pairing.
 */
#include "terrain/files/FormerPlaces.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

namespace {

constexpr double Beside = 0.1;  // metres

double ColumnOf(double x) {
    return std::floor(x / Beside);
}

// Sorts by column, then by y, so the candidates of one column stand together and a binary search
// finds the first.
std::pair<double, double> OrderOf(const c_RuTrTocka* tocka) {
    return {ColumnOf(tocka->point.x), tocka->point.y};
}

struct Pair {
    const c_RuTrTocka* former;
    const c_RuTrTocka* now;
};

std::vector<Pair> FindPairs(const c_RuTrDatabase& database, const c_RuTrTockaIdArray& formers,
                            const c_RuTrTockaIdArray& added) {
    std::vector<const c_RuTrTocka*> inColumns;
    for (const c_RuTrTockaId& id : added) inColumns.push_back(database.FindTocka(id));
    std::ranges::sort(inColumns, {}, OrderOf);
    std::vector<Pair> pairs;
    for (const c_RuTrTockaId& id : formers) {
        const c_RuTrTocka* const former = database.FindTocka(id);
        const AcGePoint2d place = former->point.plan();
        // A column is as wide as the reach, so its two neighbours are enough: for x = 0.25 the
        // columns 1, 2 and 3 are searched.
        for (const int next : {-1, 0, 1}) {
            const double column = ColumnOf(place.x) + next;
            auto now = std::ranges::lower_bound(inColumns, std::pair(column, place.y - Beside), {}, OrderOf);
            for (; now != inColumns.end() && OrderOf(*now) <= std::pair(column, place.y + Beside); ++now)
                if ((*now)->point.plan().distanceTo(place) <= Beside) pairs.push_back({former, *now});
        }
    }
    return pairs;
}

// Those whose points have no other one beside them.
std::vector<Pair> FindSingle(const std::vector<Pair>& pairs) {
    std::unordered_map<const c_RuTrTocka*, int> counts;
    // A new point beside two former ones is counted twice, so both its pairs are dropped.
    for (const Pair& pair : pairs) ++counts[pair.former], ++counts[pair.now];
    std::vector<Pair> single;
    std::ranges::copy_if(pairs, std::back_inserter(single), [&](const Pair& pair) {
        return counts[pair.former] == 1 && counts[pair.now] == 1;
    });
    return single;
}

}  // namespace

std::int64_t CountPointsBeside(const c_RuTrDatabase& database, const c_RuTrTockaIdArray& formers,
                               const c_RuTrTockaIdArray& added) {
    constexpr std::size_t Fewest = 10;
    const std::vector<Pair> single = FindSingle(FindPairs(database, formers, added));
    // More than half of the added points must be paired: 10 pairs among 19 added go on, 10 among
    // 20 give 0.
    if (single.size() < Fewest || 2 * single.size() <= added.size()) return 0;
    return std::ranges::count_if(single, [](const Pair& pair) {
        return std::abs(pair.now->point.z - pair.former->point.z) > c_RuTrXYIndex::Rounding;
    });
}
