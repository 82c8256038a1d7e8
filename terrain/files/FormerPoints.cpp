/*
 * Finds former points by place, in columns sorted by y. Sort has to run after the last Add, since
 * FindNearest searches by that order and GetReach depends on it.
 */
#include "terrain/files/FormerPoints.h"

#include <algorithm>
#include <cmath>

namespace {

double ColumnOf(double x) {
    return std::floor(x / FormerPoints::Farthest);
}

std::pair<double, double> OrderOf(const FormerPoints::Former& former) {
    return {ColumnOf(former.place.x), former.place.y};
}

}  // namespace

void FormerPoints::Sort() {
    std::ranges::sort(m_formers, {}, OrderOf);
    if (AreFew()) return;
    AcGeBoundBlock2d box;
    for (const Former& former : m_formers) box.extend(former.place.plan());
    const AcGeVector2d size = box.maxPoint() - box.minPoint();
    const double count = static_cast<double>(m_formers.size());
    // The second term serves points along a line, whose box has almost no area: 100 points on 50 m
    // along x give 0.5 m apart, and a reach of about 0.17.
    const double apart = std::max(std::sqrt(size.x * size.y / count), std::max(size.x, size.y) / count);
    m_reach = std::min(Farthest, apart / 3);
}

auto FormerPoints::FindNearest(const AcGePoint2d& place, double reach) -> Former* {
    Former* nearest = nullptr;
    for (const int next : {-1, 0, 1}) {
        const double column = ColumnOf(place.x) + next;
        auto former = std::ranges::lower_bound(m_formers, std::pair(column, place.y - reach), {}, OrderOf);
        for (; former != m_formers.end() && OrderOf(*former) <= std::pair(column, place.y + reach);
             ++former) {
            const double distance = former->place.plan().distanceTo(place);
            if (former->isTaken || distance > reach) continue;
            // Each hit narrows the search, also for the columns that follow. A reach above
            // Farthest would need more columns than these three.
            reach = distance;
            nearest = &*former;
        }
    }
    return nearest;
}
