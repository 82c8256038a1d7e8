#include "terrain/files/SurveyShift.h"

#include "platform/geometry/Median.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace {

struct CommonWay {
    AcGeVector2d way;
    std::int64_t count = 0;  // of the ways that lie in one square with it
};

CommonWay FindCommonWay(const std::vector<AcGeVector2d>& ways, double square) {
    std::map<std::pair<double, double>, CommonWay> sums;
    for (const AcGeVector2d& way : ways) {
        CommonWay& sum = sums[{std::floor(way.x / square), std::floor(way.y / square)}];
        sum.way = sum.way + way;
        ++sum.count;
    }
    if (sums.empty()) return {};
    const auto countOf = [](const auto& sum) { return sum.second.count; };
    const auto& [way, count] = std::ranges::max_element(sums, {}, countOf)->second;
    return {way * (1.0 / static_cast<double>(count)), count};
}

AcGePoint2d CentreOf(const std::vector<NamedAlike>& pairs, AcGePoint3d NamedAlike::*point) {
    const AcGePoint2d first = (pairs[0].*point).plan();
    AcGeVector2d sum;
    for (const NamedAlike& pair : pairs) sum = sum + ((pair.*point).plan() - first);
    return first + sum * (1.0 / static_cast<double>(pairs.size()));
}

// Stretches them by no more than two systems of coordinates differ.
SurveyShift FitShift(const std::vector<NamedAlike>& pairs) {
    constexpr double MostStretch = 1e-4;
    const AcGePoint2d before = CentreOf(pairs, &NamedAlike::before), now = CentreOf(pairs, &NamedAlike::now);
    double along = 0, across = 0, squares = 0;
    for (const NamedAlike& pair : pairs) {
        const AcGeVector2d a = pair.before.plan() - before, b = pair.now.plan() - now;
        along += a.dot(b), across += a.cross(b), squares += a.dot(a);
    }
    if (squares == 0) return {before, now};
    const double stretch = std::hypot(along, across) / squares;
    return {before, now, std::atan2(across, along), std::clamp(stretch, 1 - MostStretch, 1 + MostStretch)};
}

// How many lie where they did after the shift, and at their heights but for one difference.
std::int64_t CountInOneFigure(const std::vector<NamedAlike>& pairs, const SurveyShift& shift) {
    std::vector<double> raised;
    for (const NamedAlike& pair : pairs) raised.push_back(pair.now.z - pair.before.z);
    const double raisedAll = MedianOf(raised);
    return std::ranges::count_if(pairs, [&](const NamedAlike& pair) {
        return shift.PlaceNow(pair.before.plan()).distanceTo(pair.now.plan()) <= TwiceRounded &&
               std::abs(pair.now.z - pair.before.z - raisedAll) <= TwiceRounded;
    });
}

// The points of a grid, or of profiles at equal distances, keep their figure also when another place was
// surveyed alike. Then only a way that is short beside their distances means something.
bool IsLongInGrid(const AcGeVector2d& way, const std::vector<NamedAlike>& pairs) {
    constexpr double Same = TwiceRounded;
    std::vector<AcGeVector2d> steps;
    for (std::size_t i = 1; i < pairs.size(); ++i) {
        const AcGeVector2d step = pairs[i].before.plan() - pairs[i - 1].before.plan();
        steps.push_back(step.x < -Same || (step.x < Same && step.y < 0) ? -step : step);  // there and back
    }
    const CommonWay step = FindCommonWay(steps, 2 * Same);
    return 8 * step.count > std::ssize(steps) && 2 * way.length() > step.way.length();
}

// The narrower side of a rectangle over which as many points spread as far.
double WidthOf(const std::vector<NamedAlike>& pairs) {
    const AcGePoint2d centre = CentreOf(pairs, &NamedAlike::before);
    double xx = 0, xy = 0, yy = 0;
    for (const NamedAlike& pair : pairs) {
        const AcGeVector2d v = pair.before.plan() - centre;
        xx += v.x * v.x, xy += v.x * v.y, yy += v.y * v.y;
    }
    const double squaresAcross = (xx + yy) / 2 - std::hypot((xx - yy) / 2, xy);
    return std::sqrt(12 * std::max(squaresAcross, 0.0) / static_cast<double>(pairs.size()));
}

}  // namespace

std::optional<SurveyShift> FindSurveyShift(std::vector<NamedAlike> pairs, std::int64_t points) {
    constexpr double Near = 0.5;       // metres; a transformation also turns and stretches a little
    constexpr double AlwaysShort = 1;  // metres
    const auto wayOf = [](const NamedAlike& pair) { return pair.now.plan() - pair.before.plan(); };
    std::vector<AcGeVector2d> ways;
    std::ranges::transform(pairs, std::back_inserter(ways), wayOf);
    const AcGeVector2d way = FindCommonWay(ways, Near).way;
    std::erase_if(pairs, [&](const NamedAlike& pair) { return (wayOf(pair) - way).length() >= Near; });
    if (std::ssize(pairs) < FewestShifted) return {};
    const SurveyShift shift = FitShift(pairs);
    if (!AreNearlyAll(CountInOneFigure(pairs, shift), points)) return {};
    const bool isShort =
        way.length() <= AlwaysShort || (4 * way.length() <= WidthOf(pairs) && !IsLongInGrid(way, pairs));
    return isShort ? std::optional(shift) : std::nullopt;
}
