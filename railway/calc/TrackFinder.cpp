#include "railway/calc/TrackFinder.h"

#include "platform/geometry/Median.h"
#include "railway/calc/TrackJoiner.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <set>

namespace {

// Nobody knows how a track runs that wasn't measured for so long.
constexpr double FarthestPlace = 200;
// A gap of the survey, as in a tunnel, is longer than this, and so many times longer than the usual step.
// Over it tracks are joined once all of them are known.
constexpr double ShortestGap = 60, TimesUsualStep = 2.5;

using RailsByStation = std::multimap<double, const MeasuredRail*>;

// How far apart the rails of a track lie.
struct RailWidth {
    double usual, deviation;
};

struct RailPair {
    const MeasuredRail *a, *b;
    double distance;
};

// Of rails that have one name, those are one track's that lie as far apart as usual, or else most nearly so,
// and were measured near each other and one after the other. Beside another track or at a turnout, the
// nearest rail is often that one's. Infinite for those that can't be.
double DistanceOf(const MeasuredRail& a, const MeasuredRail& b, const RailWidth& width) {
    constexpr double WidestTrack = 1.8, Turn = 0.05, Aside = 10, NotInTurn = 0.5;
    const double apart = std::abs(a.place.x - b.place.x), along = std::abs(b.stac - a.stac);
    if (a.name != b.name || apart < SameTrack || apart > WidestTrack ||
        std::abs(apart - width.usual) > width.deviation + Turn * along)
        return INFINITY;
    return std::hypot(along, Aside * (apart - width.usual)) +
           (std::abs(a.number - b.number) == 1 ? 0 : NotInTurn);
}

// By station. A rail that was measured again is where it was found last.
RailsByStation TakeLatest(const std::vector<MeasuredRail>& rails) {
    std::vector<const MeasuredRail*> latestFirst;
    for (const MeasuredRail& rail : rails) latestFirst.push_back(&rail);
    std::ranges::stable_sort(latestFirst, std::greater(), &MeasuredRail::number);

    RailsByStation taken;
    for (const MeasuredRail* const rail : latestFirst) {
        const bool isKnown =
            std::any_of(taken.lower_bound(rail->stac - NearestPlace),
                        taken.upper_bound(rail->stac + NearestPlace), [&](const auto& known) {
                            return known.second->name == rail->name &&
                                   std::abs(known.second->place.x - rail->place.x) < SameRail;
                        });
        if (!isKnown) taken.emplace(rail->stac, rail);
    }
    return taken;
}

// Whether their track was measured between them: then they aren't one place, but two at each of which the
// other rail was missed.
bool LieAround(const RailPair& pair, const std::vector<TrackPlace>& places) {
    constexpr double Between = 3;  // metres from both
    const TrackPlace together(*pair.a, *pair.b);
    return std::ranges::any_of(places, [&](const TrackPlace& place) {
        return place.stac > pair.a->stac + Between && place.stac < pair.b->stac - Between &&
               std::abs(place.centre.x - together.centre.x) < SameRail;
    });
}

TrackPoints PairUp(const RailsByStation& rails, const RailWidth& width) {
    constexpr double Farthest = 15;
    std::vector<RailPair> pairs;
    for (auto a = rails.begin(); a != rails.end(); ++a)
        for (auto b = std::next(a); b != rails.end() && b->first - a->first < Farthest; ++b)
            if (const double distance = DistanceOf(*a->second, *b->second, width); distance < INFINITY)
                pairs.push_back({a->second, b->second, distance});
    std::ranges::stable_sort(pairs, {}, &RailPair::distance);

    std::set<const MeasuredRail*> taken;
    TrackPoints points;
    for (const RailPair& pair : pairs) {
        const auto& [a, b, distance] = pair;
        if (taken.contains(a) || taken.contains(b) || LieAround(pair, points.places)) continue;
        taken.insert({a, b});
        points.places.emplace_back(*a, *b);
    }
    std::ranges::stable_sort(points.places, {}, &TrackPlace::stac);
    for (const auto& [stac, rail] : rails)
        if (!taken.contains(rail)) points.singleRails.push_back(*rail);
    return points;
}

double MedianWidth(const std::vector<TrackPlace>& places) {
    std::vector<double> widths;
    for (const TrackPlace& place : places)
        widths.push_back(place.rails.right.place.x - place.rails.left.place.x);
    return widths.empty() ? 0 : MedianOf(widths);
}

// Of each place, how many rails of others were measured before it.
std::vector<int> FindTurns(const std::vector<TrackPlace>& places) {
    std::vector<std::int32_t> numbers;
    for (const TrackPlace& place : places)
        for (const Side side : BothSides) numbers.push_back(place.rails[side].number);
    std::ranges::sort(numbers);
    std::vector<int> turns;
    for (const TrackPlace& place : places)
        turns.push_back(std::ranges::lower_bound(numbers, place.rails.left.number) - numbers.begin());
    return turns;
}

// Of each place, how many stretches lie before it on which no track was measured at all, as in a tunnel.
std::vector<int> CountGaps(const std::vector<TrackPlace>& places) {
    std::vector<double> steps;
    for (std::size_t i = 1; i < places.size(); ++i) steps.push_back(places[i].stac - places[i - 1].stac);
    const double shortest = steps.empty() ? 0 : std::max(ShortestGap, TimesUsualStep * MedianOf(steps));
    std::vector<int> gaps(places.size());
    for (std::size_t i = 1; i < places.size(); ++i) gaps[i] = gaps[i - 1] + (steps[i - 1] > shortest);
    return gaps;
}

bool HaveOneName(const TrackPlace& a, const TrackPlace& b) {
    return a.rails.left.name == b.rails.left.name;
}

// Takes the places by station, and keeps several ways to deal them out until later places have decided. What
// a way costs is the logarithm of how unlikely it is.
class TrackFinder {
public:
    explicit TrackFinder(const std::vector<TrackPlace>& places)
        : m_places(places), m_turns(FindTurns(places)), m_gapsBefore(CountGaps(places)) {
        for (int i = 0; i < std::ssize(places); ++i) Take(i);
    }

    // For each place the one before it on its track; -1 where that begins.
    std::vector<int> GetPrevious() const {
        std::vector<int> previous(m_places.size());
        int choice = m_ways.front().lastChoice;
        for (auto place = previous.rbegin(); place != previous.rend(); ++place) {
            *place = m_choices[choice].previous;
            choice = m_choices[choice].before;
        }
        return previous;
    }

private:
    // The last places of a track so far; -1 where it has only one.
    struct End {
        int last, former;
        auto operator<=>(const End&) const = default;
    };
    struct Way {
        double cost = 0;
        int lastChoice = -1;
        std::vector<End> ends;
    };
    struct Choice {
        int previous;  // place on the track
        int before;    // choice, for the place taken before
    };
    struct Option {
        double cost;
        const Way* way;
        int end;  // that the place continues; -1 where it begins a track
    };

    double CostOf(const End& end, int next) const;
    int TurnsBetween(int a, int b) const { return std::max(std::abs(m_turns[b] - m_turns[a]), 1); }
    std::vector<Option> FindOptions(int next) const;
    void Take(int place);

    const std::vector<TrackPlace>& m_places;
    const std::vector<int> m_turns;
    const std::vector<int> m_gapsBefore;
    std::vector<Way> m_ways{Way()};  // the likeliest first
    std::vector<Choice> m_choices;
};

// A track runs smoothly, on to where its last places point. And it was measured regularly: after as many
// metres and other points as before, and under the same name again or, where each pair has a number, another
// one.
double TrackFinder::CostOf(const End& end, int next) const {
    // How far aside a place usually lies: by inaccuracy, in a bend, and where no direction is known yet.
    constexpr double Inaccuracy = 0.01, Bend = 0.0002, Slope = 0.02;
    const auto costOf = [](const AcGeVector2d& aside, double usual) {
        return std::log((usual + aside.dot(aside) / usual) / Inaccuracy);
    };
    const TrackPlace &last = m_places[end.last], &place = m_places[next];
    const double along = place.stac - last.stac;
    if (m_gapsBefore[end.last] != m_gapsBefore[next]) return INFINITY;
    const AcGeVector2d step = place.centre - last.centre;
    if (end.former < 0) return costOf(step, Inaccuracy + Slope * along);

    const TrackPlace& former = m_places[end.former];
    const double ratio = along / (last.stac - former.stac);
    if (along > ShortestGap && ratio > TimesUsualStep) return INFINITY;
    const double usual = Inaccuracy * (1 + ratio) + Bend * along * (place.stac - former.stac) / 2;
    return costOf(step - (last.centre - former.centre) * ratio, usual) + std::abs(std::log(ratio)) +
           std::abs(std::log(double(TurnsBetween(end.last, next)) / TurnsBetween(end.former, end.last))) +
           (HaveOneName(last, place) == HaveOneName(former, last) ? 0 : 1);
}

std::vector<TrackFinder::Option> TrackFinder::FindOptions(int next) const {
    constexpr double NewTrack = 12;
    std::vector<Option> options;
    for (const Way& way : m_ways) {
        options.push_back({way.cost + NewTrack, &way, -1});
        for (int i = 0; i < std::ssize(way.ends); ++i)
            if (IsWithinReach(m_places[way.ends[i].last], m_places[next]))
                options.push_back({way.cost + CostOf(way.ends[i], next), &way, i});
    }
    std::ranges::stable_sort(options, {}, &Option::cost);
    return options;
}

// Ways that leave all tracks with the same ends go on alike: only the likeliest of them is kept.
void TrackFinder::Take(int place) {
    constexpr int MostWays = 20;
    std::vector<Way> ways;
    std::set<std::vector<End>> known;
    for (const auto& [cost, way, continued] : FindOptions(place)) {
        if (std::ssize(ways) == MostWays) break;
        const int previous = continued < 0 ? -1 : way->ends[continued].last;
        std::vector<End> ends = way->ends;
        std::erase_if(ends, [&](const End& end) {
            return end.last == previous || m_places[place].stac - m_places[end.last].stac > FarthestPlace;
        });
        ends.push_back({place, previous});
        if (!known.insert(ends).second) continue;
        ways.push_back({cost, int(m_choices.size()), std::move(ends)});
        m_choices.push_back({previous, way->lastChoice});
    }
    m_ways = std::move(ways);
}

}  // namespace

AcGePoint2d PlaceBetween(const MeasuredRail& from, const MeasuredRail& to, double stac) {
    return from.place + (to.place - from.place) * ((stac - from.stac) / (to.stac - from.stac));
}

TrackPlace::TrackPlace(const MeasuredRail& a, const MeasuredRail& b)
    : rails(a.place.x < b.place.x ? BySide<MeasuredRail>{a, b} : BySide<MeasuredRail>{b, a}),
      stac((a.stac + b.stac) / 2),
      centre(a.place + (b.place - a.place) * 0.5) {}

bool IsWithinReach(const TrackPlace& from, const TrackPlace& to) {
    constexpr double SteepestTurn = 0.139;  // a turnout of 1:7.5, and what was measured of it
    const double along = to.stac - from.stac;
    return along <= FarthestPlace && std::abs(to.centre.x - from.centre.x) <= along * SteepestTurn &&
           std::ranges::all_of(BothSides, [&](Side side) {
               return to.rails[side].stac - from.rails[side].stac >= std::max(NearestPlace, along / 2);
           });
}

TrackPoints FindTrackPoints(const std::vector<MeasuredRail>& rails) {
    constexpr RailWidth AnyGauge = {1.5, 1};
    constexpr double Deviation = 0.2;
    const RailsByStation latest = TakeLatest(rails);
    return PairUp(latest, {MedianWidth(PairUp(latest, AnyGauge).places), Deviation});
}

std::vector<std::vector<TrackPlace>> FindTracks(const std::vector<TrackPlace>& places) {
    const std::vector<int> previous = TrackFinder(places).GetPrevious();
    std::vector<std::vector<TrackPlace>> tracks;
    std::vector<std::size_t> trackOf(places.size());
    for (std::size_t i = 0; i < places.size(); ++i) {
        trackOf[i] = previous[i] < 0 ? tracks.size() : trackOf[previous[i]];
        if (previous[i] < 0) tracks.emplace_back();
        tracks[trackOf[i]].push_back(places[i]);
    }
    return JoinTracks(std::move(tracks));
}
