#include "alignment/curves/OrderOfBreaks.h"

#include "alignment/Alignment.h"
#include "alignment/curves/GradePoint.h"

#include <functional>
#include <numeric>
#include <span>

namespace {

struct Standing {
    const c_RuMnAlgnPosDefinition* position;
    double stac;
    double strayed;
    bool holdsOthers;  // on an end that has gone along with the road
};

Standing StandingOf(const c_RuMnAlgnPosDefinition& position) {
    Standing standing{&position, position.GetStac(), 0, false};
    if (position.IsStanding()) return standing;
    standing.strayed = position.GetWayFromGiven();
    standing.holdsOthers =
        position.HasPoint() && position.GetGiven() &&
        position.GetPoint().GetDistanceTo(position.GetGiven()->point) > standing.strayed + StationTolerance;
    return standing;
}

// In old files, points may stand on the grade line itself.
std::vector<Standing> StandingOnAxis(const c_RuMnAlignment& gradeLine) {
    std::vector<Standing> breaks;
    for (const c_RuMnKrivina& element : gradeLine.Items()) {
        const auto* const point = dynamic_cast<const GradePoint*>(&element);
        const c_RuMnAlgnPosDefinition* const position = point ? &point->GetPosDefinition() : nullptr;
        const c_RuMnAlignment* const axis = position ? position->GetAlignment() : nullptr;
        if (axis && axis != &gradeLine && position->HasStac()) breaks.push_back(StandingOf(*position));
    }
    return breaks;
}

// That which the user has given them; 0 for those of a step.
double GivenDistance(const Standing& before, const Standing& after) {
    const auto &from = before.position->GetNoted(), &to = after.position->GetNoted();
    return from && to ? std::abs(to->stac - from->stac) : 0;
}

// When they have changed their order, or come so close that any difference in height would be a cliff. An end
// that has gone along with the road takes the next one along sooner.
bool HaveNoRoom(const Standing& before, const Standing& after) {
    constexpr double Closest = 2;  // metres
    const double half = GivenDistance(before, after) / 2, distance = after.stac - before.stac;
    if (before.holdsOthers || after.holdsOthers) return distance < half;
    return (before.strayed > 0 || after.strayed > 0) && distance < std::min(half, Closest);
}

bool GivesWay(const Standing& one, const Standing& other) {
    return one.strayed == other.strayed ? other.holdsOthers : one.strayed > other.strayed;
}

// At their distances from each other, which shrink where they come to stand between two that stay.
void PlaceBetween(std::span<const Standing> breaks, bool hasBefore, bool hasAfter) {
    std::vector<double> along{0};
    for (std::size_t i = 1; i < breaks.size(); ++i)
        along.push_back(along.back() + GivenDistance(breaks[i - 1], breaks[i]));
    const double from = hasBefore ? breaks.front().stac : breaks.back().stac - along.back();
    const double scale =
        hasBefore && hasAfter ? (breaks.back().stac - from) / std::max(along.back(), StationTolerance) : 1;
    for (std::size_t i = hasBefore; i + hasAfter < breaks.size(); ++i)
        breaks[i].position->StandAt(from + along[i] * scale);
}

void MakeRoom(std::span<const Standing> breaks) {
    std::vector<std::size_t> staying(breaks.size());
    std::iota(staying.begin(), staying.end(), std::size_t(0));
    const auto haveNoRoom = [&](std::size_t a, std::size_t b) { return HaveNoRoom(breaks[a], breaks[b]); };
    for (auto next = staying.begin();
         (next = std::ranges::adjacent_find(staying, haveNoRoom)) != staying.end();)
        staying.erase(GivesWay(breaks[next[0]], breaks[next[1]]) ? next : next + 1);

    PlaceBetween(breaks.first(staying.front() + 1), false, true);
    for (std::size_t i = 1; i < staying.size(); ++i)
        PlaceBetween(breaks.subspan(staying[i - 1], staying[i] - staying[i - 1] + 1), true, true);
    PlaceBetween(breaks.subspan(staying.back()), true, false);
}

bool AreNotedTogether(const Standing& a, const Standing& b) {
    const auto &one = a.position->GetNoted(), &other = b.position->GetNoted();
    return one && other && one->revision == other->revision;
}

}  // namespace

// Their distances are noted when one is new or gets another place, and not when the axis changes: undone,
// that must lead back to the same stations.
void KeepBreaksInOrder(const c_RuMnAlignment& gradeLine) {
    const std::vector<Standing> breaks = StandingOnAxis(gradeLine);
    if (std::ranges::adjacent_find(breaks, HaveNoRoom) != breaks.end()) MakeRoom(breaks);
    for (const Standing& one : breaks) one.position->StandAt(one.position->GetStac());
    if (std::ranges::adjacent_find(breaks, std::not_fn(AreNotedTogether)) != breaks.end())
        for (const Standing& one : breaks) one.position->Note();
}
