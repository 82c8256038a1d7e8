#include "platform/database/entities/EllipsePath.h"

#include <algorithm>
#include <array>
#include <numbers>

namespace {

constexpr double Pi = std::numbers::pi;

struct Touch {
    AcGePoint2d point;
    AcGeVector2d direction;  // of length 1
};

// The bulge of an arc whose chord is turned by `turn` to the tangent at one of its ends.
double BulgeOfTurn(const AcGeVector2d& from, const AcGeVector2d& to) {
    return std::tan(std::atan2(from.cross(to), from.dot(to)) / 2);
}

// Two arcs that leave `start` and reach `end` in their directions, with a common tangent where they meet.
void AppendTwoArcs(const Touch& start, const Touch& end, BulgePath& path) {
    const AcGeVector2d chord = end.point - start.point;
    const AcGeVector2d sum = start.direction + end.direction;
    const double along = chord.dot(sum);
    const double turn = 2 * (1 - start.direction.dot(end.direction));
    const double reach = turn < 1e-12 ? chord.dot(chord) / (2 * along)
                                      : (std::sqrt(along * along + turn * chord.dot(chord)) - along) / turn;
    const AcGePoint2d first = start.point + start.direction * reach;
    const AcGePoint2d second = end.point - end.direction * reach;
    const AcGePoint2d meeting{(first.x + second.x) / 2, (first.y + second.y) / 2};
    path.push_back({start.point, BulgeOfTurn(start.direction, meeting - start.point)});
    path.push_back({meeting, BulgeOfTurn(end.point - meeting, end.direction)});
}

}  // namespace

void AppendEllipse(const AcGePoint2d& centre, const AcGeVector2d& major, const AcGeVector2d& minor,
                   double from, double to, BulgePath& path) {
    const double way = to < from ? -1 : 1;
    const double length = std::min(std::abs(to - from), 2 * Pi);
    from = std::remainder(from, 2 * Pi);
    to = from + way * length;
    const auto touchAt = [&](double t) {
        return Touch{centre + major * std::cos(t) + minor * std::sin(t),
                     (minor * std::cos(t) - major * std::sin(t)).normal() * way};
    };

    // The extreme places are among the ends of arcs, so that no arc bows out beyond them.
    const double low = std::min(from, to);
    const double high = std::max(from, to);
    constexpr int Steps = 16;  // to a half turn
    std::array<double, 2 * Steps + 8> ends;
    std::size_t count = 0;
    const auto addEvery = [&](double first, double step) {
        for (double t = first + std::ceil((low - first) / step) * step; t < high && count < ends.size();
             t += step)
            if (t > low) ends[count++] = t;
    };
    addEvery(std::atan2(minor.x, major.x), Pi);
    addEvery(std::atan2(minor.y, major.y), Pi);
    addEvery(0, Pi / Steps);
    std::sort(ends.begin(), ends.begin() + count);
    if (way < 0) std::reverse(ends.begin(), ends.begin() + count);

    Touch last = touchAt(from);
    const auto goTo = [&](double t) {
        const Touch next = touchAt(t);
        if (next.point.distanceTo(last.point) < 1e-9 * major.length()) return;
        AppendTwoArcs(last, next, path);
        last = next;
    };
    std::for_each(ends.begin(), ends.begin() + count, goTo);
    goTo(to);
    path.push_back({last.point, 0});
}
