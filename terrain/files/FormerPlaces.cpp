#include "terrain/files/FormerPlaces.h"

#include <algorithm>
#include <cmath>
#include <unordered_set>

namespace {

constexpr double Beside = 0.1;  // metres

double ColumnOf(double x) {
    return std::floor(x / Beside);
}

std::pair<double, double> OrderOf(const c_RuTrTocka* tocka) {
    return {ColumnOf(tocka->point.x), tocka->point.y};
}

struct Pair {
    const c_RuTrTocka* former;
    const c_RuTrTocka* now;
    double apart = 0;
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
    for (const Pair& pair : pairs) ++counts[pair.former], ++counts[pair.now];
    std::vector<Pair> single;
    std::ranges::copy_if(pairs, std::back_inserter(single), [&](const Pair& pair) {
        return counts[pair.former] == 1 && counts[pair.now] == 1;
    });
    return single;
}

double MiddleOf(std::vector<double> values) {
    const auto middle = values.begin() + std::ssize(values) / 2;
    std::ranges::nth_element(values, middle);
    return *middle;
}

// By which most have moved; a point so that a height goes with it.
AcGePoint3d FindWay(const std::vector<Pair>& pairs) {
    std::vector<double> x, y, z;
    for (const auto& [former, now, apart] : pairs) {
        x.push_back(now->point.x - former->point.x);
        y.push_back(now->point.y - former->point.y);
        z.push_back(now->point.z - former->point.z);
    }
    return {MiddleOf(x), MiddleOf(y), MiddleOf(z)};
}

// To less than a metre, as the points of one straight kerb do.
bool LieOnALine(const std::vector<Pair>& pairs) {
    AcGeVector2d sum;
    double xx = 0, xy = 0, yy = 0;
    const AcGePoint2d origin = pairs.front().now->point.plan();
    for (const Pair& pair : pairs) {
        const AcGeVector2d v = pair.now->point.plan() - origin;
        sum = sum + v;
        xx += v.x * v.x, xy += v.x * v.y, yy += v.y * v.y;
    }
    const double count = static_cast<double>(pairs.size());
    const AcGeVector2d mean = sum * (1 / count);
    xx = xx / count - mean.x * mean.x, xy = xy / count - mean.x * mean.y, yy = yy / count - mean.y * mean.y;
    const double aside = (xx + yy) / 2 - std::hypot((xx - yy) / 2, xy);  // mean square, across the line
    return aside < 1;
}

bool HaveMovedAlike(const std::vector<Pair>& single, const AcGePoint3d& way) {
    constexpr double Alike = 0.02;
    const auto alike = std::ranges::count_if(single, [&](const Pair& pair) {
        const AcGeVector2d own = pair.now->point.plan() - pair.former->point.plan();
        return std::hypot(own.x - way.x, own.y - way.y) <= Alike;
    });
    return 4 * alike > 3 * std::ssize(single) && !LieOnALine(single);
}

}  // namespace

PointsAgain FindByPlace(const c_RuTrDatabase& database, const c_RuTrTockaIdArray& formers,
                        const c_RuTrTockaIdArray& added) {
    constexpr std::size_t Fewest = 10;
    std::vector<Pair> pairs = FindPairs(database, formers, added);
    const std::vector<Pair> single = FindSingle(pairs);
    if (single.size() < Fewest || 2 * single.size() <= added.size()) return {};

    // Those that have several beside them are told apart by the way that the others have moved.
    const AcGePoint3d way = FindWay(single);
    for (auto& [former, now, apart] : pairs)
        apart = std::hypot(now->point.x - former->point.x - way.x, now->point.y - former->point.y - way.y,
                           now->point.z - former->point.z - way.z);
    std::ranges::stable_sort(pairs, {}, &Pair::apart);
    std::unordered_set<const c_RuTrTocka*> taken;
    PointsAgain again{{}, HaveMovedAlike(single, way)};
    for (const auto& [former, now, apart] : pairs) {
        if (taken.contains(former) || taken.contains(now)) continue;
        taken.insert({former, now});
        again.points.push_back({former->id, now->id});
    }
    return again;
}
