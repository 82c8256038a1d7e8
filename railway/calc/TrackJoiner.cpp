#include "railway/calc/TrackJoiner.h"

#include "platform/geometry/Median.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <optional>
#include <ranges>

namespace {

using Places = std::vector<TrackPlace>;

// How far the rails lie from where they were measured before.
using RailMoves = BySide<AcGeVector2d>;

// Unknown where the former survey doesn't pass, or only has places that lie farther from each other.
std::optional<RailMoves> FindMoves(const TrackPlace& place, const Places& former, double farthest) {
    const auto to = std::ranges::lower_bound(former, place.stac, {}, &TrackPlace::stac);
    if (to == former.begin() || to == former.end() || to->stac - (to - 1)->stac > farthest) return {};
    const auto moveOf = [&](Side side) {
        const MeasuredRail& rail = place.rails[side];
        return rail.place - PlaceBetween((to - 1)->rails[side], to->rails[side], rail.stac);
    };
    return RailMoves{moveOf(Side::Left), moveOf(Side::Right)};
}

double AsideOf(const RailMoves& moves) {
    return std::abs(moves.left.x + moves.right.x) / 2;
}

// By no more than what a survey is off by.
bool HaveStayed(const RailMoves& moves) {
    constexpr double Inaccuracy = 0.02;
    return AsideOf(moves) < Inaccuracy && std::abs(moves.left.y) < Inaccuracy &&
           std::abs(moves.right.y) < Inaccuracy;
}

bool Overlap(const Places& a, const Places& b) {
    return a.front().stac < b.back().stac && b.front().stac < a.back().stac;
}

// Whether they part from each other, as at a turnout, or lie beside each other.
bool HaveParted(const Places& a, const Places& b) {
    constexpr double Aside = 0.1;
    const auto leaves = [](const Places& track, const Places& other) {
        return std::ranges::any_of(track, [&](const TrackPlace& place) {
            const auto moves = FindMoves(place, other, INFINITY);
            return moves && AsideOf(*moves) > Aside;
        });
    };
    return leaves(a, b) || leaves(b, a);
}

// As if it had been measured again together with the later place.
TrackPlace Move(const TrackPlace& former, const RailMoves& moves, const TrackPlace& later) {
    BySide<MeasuredRail> rails = former.rails;
    for (const Side side : BothSides) {
        rails[side].place = rails[side].place + moves[side];
        rails[side].number = later.rails[side].number;
    }
    return {rails.left, rails.right};
}

// What the former survey tells between two places of the later one. Where the track has moved since, the
// later one counts, and the former one only tells how the track bends between places that lie far apart.
Places FindFormerBetween(const TrackPlace& from, const TrackPlace& to, const Places& former,
                         bool haveParted) {
    constexpr double MuchDenser = 1.5, FarApart = 25;
    const double along = to.stac - from.stac, farthest = along / MuchDenser;
    const auto before = FindMoves(from, former, farthest), behind = FindMoves(to, former, farthest);
    if (!before && !behind) return {};
    const RailMoves first = before ? *before : *behind, last = behind ? *behind : *before;
    const bool haveStayed = HaveStayed(first) && HaveStayed(last);
    if (!haveStayed && (haveParted || along <= FarApart)) return {};

    Places between(std::ranges::upper_bound(former, from.stac, {}, &TrackPlace::stac),
                   std::ranges::lower_bound(former, to.stac, {}, &TrackPlace::stac));
    if (haveStayed) return between;
    for (TrackPlace& place : between) {
        const double part = (place.stac - from.stac) / along;
        const auto moveOf = [&](Side side) { return first[side] * (1 - part) + last[side] * part; };
        place = Move(place, {moveOf(Side::Left), moveOf(Side::Right)}, from);
    }
    return between;
}

void TakePlacesBetween(Places& track, const Places& former, bool haveParted) {
    Places all = {track.front()};
    for (std::size_t i = 1; i < track.size(); ++i) {
        for (const TrackPlace& place : FindFormerBetween(track[i - 1], track[i], former, haveParted))
            if (IsWithinReach(all.back(), place) && IsWithinReach(place, track[i])) all.push_back(place);
        all.push_back(track[i]);
    }
    track = std::move(all);
}

// Before its begin and behind its end.
void TakePlacesBeyond(Places& track, const Places& former) {
    Places before(former.begin(),
                  std::ranges::lower_bound(former, track.front().stac, {}, &TrackPlace::stac));
    while (!before.empty() && !IsWithinReach(before.back(), track.front())) before.pop_back();
    for (const TrackPlace& place : former)
        if (IsWithinReach(track.back(), place)) track.push_back(place);
    track.insert(track.begin(), before.begin(), before.end());
}

double MedianNumber(const Places& track) {
    std::vector<double> numbers;
    for (const TrackPlace& place : track) numbers.push_back(place.rails.left.number);
    return MedianOf(numbers);
}

// What was measured later takes the former places of its track that still hold. Beside a turnout the former
// track stays one of its own.
void JoinSurveys(std::vector<Places>& tracks) {
    std::vector<double> numbers;
    for (const Places& track : tracks) numbers.push_back(MedianNumber(track));
    for (std::size_t i = 0; i < tracks.size(); ++i)
        for (std::size_t j = 0; j < tracks.size(); ++j) {
            Places &track = tracks[i], &former = tracks[j];
            if (numbers[j] >= numbers[i] || track.size() < 2 || former.size() < 2 || !Overlap(track, former))
                continue;
            const bool haveParted = HaveParted(track, former);
            TakePlacesBetween(track, former, haveParted);
            if (haveParted) continue;
            TakePlacesBeyond(track, former);
            former.clear();
        }
    std::erase_if(tracks, [](const Places& track) { return track.empty(); });
}

// Metres aside for each metre along the axis, from the first place to the last one that is near it.
double SlopeAtFirst(const std::ranges::random_access_range auto& places) {
    constexpr double Near = 50;
    const TrackPlace& first = *places.begin();
    const auto farther = std::find_if(places.begin() + 2, places.end(), [&](const TrackPlace& place) {
        return std::abs(place.stac - first.stac) > Near;
    });
    const TrackPlace& last = *std::prev(farther);
    return (last.centre.x - first.centre.x) / (last.stac - first.stac);
}

struct Gap {
    std::size_t before, behind;  // tracks
    double misfit;
};

// How far beside its place behind the gap a track would come out that runs on straight or in one curve. A
// single place tells no direction.
double MisfitOf(const Places& before, const Places& behind) {
    std::vector<double> slopes;
    if (before.size() > 1) slopes.push_back(SlopeAtFirst(before | std::views::reverse));
    if (behind.size() > 1) slopes.push_back(SlopeAtFirst(behind));
    const double slope =
        slopes.empty() ? 0 : std::accumulate(slopes.begin(), slopes.end(), 0.0) / double(slopes.size());
    const TrackPlace &from = before.back(), &to = behind.front();
    return std::abs(to.centre.x - from.centre.x - slope * (to.stac - from.stac));
}

// A track doesn't go on where it ends or begins at a turnout: the other one does, which was measured there.
bool IsAtTurnout(const TrackPlace& from, const TrackPlace& to, const std::vector<Places>& tracks) {
    constexpr double Farthest = 3;  // less than from a track to the one beside it
    return std::ranges::any_of(tracks, [&](const Places& other) {
        const auto before = FindMoves(from, other, INFINITY), behind = FindMoves(to, other, INFINITY);
        return before && behind && std::min(AsideOf(*before), AsideOf(*behind)) < Farthest;
    });
}

// Metres beside its place. A track that comes out farther aside is rather the one beside it.
constexpr double HalfwayToOther = 1.75;

// The surest first, up to those that only tell that another one isn't sure.
std::vector<Gap> FindGaps(const std::vector<Places>& tracks) {
    std::vector<Gap> gaps;
    for (std::size_t i = 0; i < tracks.size(); ++i)
        for (std::size_t j = 0; j < tracks.size(); ++j) {
            const TrackPlace &from = tracks[i].back(), &to = tracks[j].front();
            if (!IsWithinReach(from, to)) continue;
            const double misfit = MisfitOf(tracks[i], tracks[j]);
            if (misfit < 2 * HalfwayToOther && !IsAtTurnout(from, to, tracks)) gaps.push_back({i, j, misfit});
        }
    std::ranges::stable_sort(gaps, {}, &Gap::misfit);
    return gaps;
}

// Whether one of both tracks may as well go on over the other gap.
bool IsAsLikely(const Gap& other, const Gap& gap) {
    return (other.before == gap.before) != (other.behind == gap.behind) &&
           other.misfit < gap.misfit + HalfwayToOther;
}

void JoinOverGaps(std::vector<Places>& tracks) {
    std::vector<std::optional<std::size_t>> next(tracks.size());
    std::vector<bool> isContinuation(tracks.size());
    const std::vector<Gap> gaps = FindGaps(tracks);
    for (const Gap& gap : gaps) {
        if (gap.misfit > HalfwayToOther) break;
        if (next[gap.before] || isContinuation[gap.behind]) continue;
        tracks[gap.behind].front().mayFollowOther =
            std::ranges::any_of(gaps, [&](const Gap& other) { return IsAsLikely(other, gap); });
        next[gap.before] = gap.behind;
        isContinuation[gap.behind] = true;
    }
    std::vector<Places> joined;
    for (std::size_t i = 0; i < tracks.size(); ++i) {
        if (isContinuation[i]) continue;
        Places& track = joined.emplace_back(std::move(tracks[i]));
        for (auto part = next[i]; part; part = next[*part])
            track.insert(track.end(), tracks[*part].begin(), tracks[*part].end());
    }
    tracks = std::move(joined);
}

}  // namespace

std::vector<std::vector<TrackPlace>> JoinTracks(std::vector<std::vector<TrackPlace>> tracks) {
    JoinSurveys(tracks);
    JoinOverGaps(tracks);
    return tracks;
}
