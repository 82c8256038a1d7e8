#include "railway/calc/SurveyedTracks.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <set>

namespace {

// Metres within which one rail was measured twice, or one track found twice: less than any gauge.
constexpr double SamePlace = 0.5;
// Nobody knows how a track runs that wasn't measured for so long.
constexpr double FarthestPlace = 200;

using RailsByStation = std::multimap<double, const MeasuredRail*>;

double Distance(const MeasuredRail& a, const MeasuredRail& b) {
    return std::hypot(a.stac - b.stac, a.place.x - b.place.x);
}

// A rail that was measured again is where it was found last.
RailsByStation TakeLatest(const std::vector<MeasuredRail>& rails) {
    std::vector<const MeasuredRail*> latestFirst;
    for (const MeasuredRail& rail : rails) latestFirst.push_back(&rail);
    std::ranges::sort(latestFirst, std::greater(), &MeasuredRail::number);

    RailsByStation taken;
    for (const MeasuredRail* const rail : latestFirst) {
        const bool isKnown = std::any_of(taken.lower_bound(rail->stac - SamePlace),
                                         taken.upper_bound(rail->stac + SamePlace), [&](const auto& known) {
                                             return known.second->name == rail->name &&
                                                    Distance(*known.second, *rail) < SamePlace;
                                         });
        if (!isKnown) taken.emplace(rail->stac, rail);
    }
    return taken;
}

struct RailPair {
    const MeasuredRail *a, *b;
    double distance;
};

// Of rails that have one name, those are one track's that lie as far apart as the normal gauge has them, or
// else most nearly so, and were measured near each other. Beside another track or at a turnout, the nearest
// rail is often that one's.
std::vector<RailPair> PairUp(const RailsByStation& rails) {
    constexpr double NormalWidth = 1.5, WidestTrack = 1.8, Farthest = 15, Aside = 10;
    std::vector<RailPair> pairs;
    for (auto a = rails.begin(); a != rails.end(); ++a)
        for (auto b = std::next(a); b != rails.end() && b->first - a->first < Farthest; ++b) {
            const double width = std::abs(a->second->place.x - b->second->place.x);
            if (a->second->name == b->second->name && width >= SamePlace && width <= WidestTrack)
                pairs.push_back({a->second, b->second,
                                 std::hypot(b->first - a->first, Aside * (width - NormalWidth))});
        }
    std::ranges::stable_sort(pairs, {}, &RailPair::distance);
    std::set<const MeasuredRail*> taken;
    std::erase_if(pairs, [&](const RailPair& pair) {
        if (taken.contains(pair.a) || taken.contains(pair.b)) return true;
        taken.insert({pair.a, pair.b});
        return false;
    });
    return pairs;
}

}  // namespace

SurveyedTracks::Place::Place(const MeasuredRail& a, const MeasuredRail& b)
    : rails(a.place.x < b.place.x ? BySide<MeasuredRail>{a, b} : BySide<MeasuredRail>{b, a}),
      stac((a.stac + b.stac) / 2),
      offset((a.place.x + b.place.x) / 2) {}

// The way aside counts more, so that a track isn't led over to the one beside it, and it is infinitely far to
// where no track could turn. Some surveyors number the pairs of rails, others the tracks: under another name
// even the nearest track is too far aside.
double SurveyedTracks::Place::WayTo(const Place& later) const {
    constexpr double SteepestTurn = 0.139;  // a turnout of 1:7.5, and what was measured of it
    const double aside = later.rails.left.name == rails.left.name ? 20 : 60;
    const double along = later.stac - stac, across = std::abs(later.offset - offset);
    const bool mayTurn =
        along > 0 && across <= along * SteepestTurn && std::ranges::all_of(BothSides, [&](Side side) {
            return later.rails[side].stac - rails[side].stac >= along / 2;
        });
    return mayTurn ? std::hypot(along, aside * across) : INFINITY;
}

bool SurveyedTracks::Place::IsMeasuredAgainBy(const Place& other) const {
    return other.rails.left.number > rails.left.number && std::ranges::all_of(BothSides, [&](Side side) {
               return Distance(rails[side], other.rails[side]) < SamePlace;
           });
}

SurveyedTracks::SurveyedTracks(const std::vector<MeasuredRail>& rails) {
    for (const RailPair& pair : PairUp(TakeLatest(rails))) m_places.emplace_back(*pair.a, *pair.b);
    std::ranges::sort(m_places, {}, &Place::stac);
    std::vector<Place> measured = m_places;
    LinkMeasured(measured);
    FindTurnouts(measured);
    m_places.clear();
    for (const Place& place : measured)
        if (!place.isOnOther && !IsMeasuredAgain(place, measured))
            m_places.emplace_back(place.rails.left, place.rails.right);
    Link();
    LinkAtTurnouts(measured);
    LinkBranches();
}

bool SurveyedTracks::IsMeasuredAgain(const Place& place, const std::vector<Place>& measured) {
    const auto from = std::ranges::lower_bound(measured, place.stac - SamePlace, {}, &Place::stac),
               to = std::ranges::upper_bound(measured, place.stac + SamePlace, {}, &Place::stac);
    return std::any_of(
        from, to, [&](const Place& other) { return !other.isOnOther && place.IsMeasuredAgainBy(other); });
}

// Of those that no other place leads to yet.
int SurveyedTracks::FindNearest(int from, int step) const {
    double farthest = FarthestPlace;
    int nearest = -1;
    for (int i = from + step; i >= 0 && i < std::ssize(m_places); i += step) {
        if (std::abs(m_places[i].stac - m_places[from].stac) > farthest) break;
        const double way = m_places[std::min(from, i)].WayTo(m_places[std::max(from, i)]);
        if (way > farthest || m_places[i].Neighbour(-step) >= 0) continue;
        farthest = way;
        nearest = i;
    }
    return nearest;
}

// Those that are the nearest to each other. Behind a turnout the branch's place is nearest to that of the
// track beside it, and finds its own next one when that is taken.
void SurveyedTracks::Link() {
    for (bool hasLinked = true; hasLinked;) {
        hasLinked = false;
        for (int i = 0; i < std::ssize(m_places); ++i) {
            const int next = m_places[i].next < 0 ? FindNearest(i, 1) : -1;
            if (next < 0 || FindNearest(next, -1) != i) continue;
            m_places[i].next = next;
            m_places[next].previous = i;
            hasLinked = true;
        }
    }
}

// The next one under the same name; -1 for none.
int SurveyedTracks::FindNamesake(const std::vector<Place>& places, int from, int step) {
    double farthest = FarthestPlace;
    int nearest = -1;
    for (int i = from + step; i >= 0 && i < std::ssize(places); i += step) {
        if (std::abs(places[i].stac - places[from].stac) > farthest) break;
        if (places[i].rails.left.name != places[from].rails.left.name) continue;
        const double way = places[std::min(from, i)].WayTo(places[std::max(from, i)]);
        if (way > farthest) continue;
        farthest = way;
        nearest = i;
    }
    return nearest;
}

// Runs each track through all its places, whatever lies beside it. These have one name or, where each has a
// number of its own, were measured one after the other.
void SurveyedTracks::LinkMeasured(std::vector<Place>& places) {
    constexpr double Farthest = 50;
    const auto link = [&](int from, int to) {
        if (places[from].next >= 0 || places[to].previous >= 0) return;
        places[from].next = to;
        places[to].previous = from;
    };
    for (int i = 0; i < std::ssize(places); ++i)
        if (const int next = FindNamesake(places, i, 1); next >= 0 && FindNamesake(places, next, -1) == i)
            link(i, next);

    std::vector<int> inTurn(places.size());
    std::iota(inTurn.begin(), inTurn.end(), 0);
    std::ranges::sort(inTurn, {}, [&](int i) { return places[i].rails.left.number; });
    for (std::size_t i = 1; i < inTurn.size(); ++i) {
        const auto [from, to] = std::minmax(inTurn[i - 1], inTurn[i]);
        if (places[from].WayTo(places[to]) <= FarthestPlace &&
            places[to].stac - places[from].stac <= Farthest)
            link(from, to);
    }
}

// How far the place lies from the track that has another place near there; infinitely far beyond its ends.
double SurveyedTracks::DistanceAside(const std::vector<Place>& places, const Place& place, int track) {
    while (places[track].stac > place.stac && places[track].previous >= 0) track = places[track].previous;
    while (places[track].next >= 0 && places[places[track].next].stac < place.stac)
        track = places[track].next;
    const Place& from = places[track];
    if (std::abs(from.stac - place.stac) < SamePlace) return std::abs(from.offset - place.offset);
    if (from.stac > place.stac || from.next < 0) return INFINITY;
    const Place& to = places[from.next];
    const double share = (place.stac - from.stac) / (to.stac - from.stac);
    return std::abs(std::lerp(from.offset, to.offset, share) - place.offset);
}

// Looks for tracks that begin or end on the rails of another one.
void SurveyedTracks::FindTurnouts(std::vector<Place>& places) {
    for (int end = 0; end < std::ssize(places); ++end) {
        if ((places[end].previous < 0) == (places[end].next < 0)) continue;
        const double stac = places[end].stac;
        for (int i = 0; i < std::ssize(places) && places[i].stac <= stac + SamePlace; ++i)
            if (i != end && places[i].next >= 0 && places[places[i].next].stac >= stac - SamePlace)
                PartAtTurnout(places, end, i);
    }
}

// Up to where they have parted, one of them counts: the branch only where the axis follows it. A track that
// doesn't part from the other one is the same, measured again.
void SurveyedTracks::PartAtTurnout(std::vector<Place>& places, int end, int other) {
    constexpr double Longest = 60;
    constexpr double Farthest = 3;  // less than from a track to the one beside it
    const int step = places[end].next < 0 ? -1 : 1;
    int parted = end;
    while (parted >= 0 && DistanceAside(places, places[parted], other) < SamePlace)
        parted = places[parted].Neighbour(step);
    const double apart = parted < 0 ? INFINITY : DistanceAside(places, places[parted], other);
    if (parted == end || apart > Farthest) return;

    const bool isOnAxis = 2 * std::abs(places[parted].offset) < apart;
    const int counting = isOnAxis ? end : other;
    for (int i = isOnAxis ? other : end; i >= 0; i = places[i].Neighbour(step)) {
        const double left = (places[parted].stac - places[i].stac) * step;
        if (left <= 0) break;
        if (left <= Longest && DistanceAside(places, places[i], counting) < SamePlace)
            places[i].isOnOther = true;
    }
}

// Where a branch whose pairs of rails have other names has left a track: it goes on to the same side, and no
// less steeply. -1 for a track that begins beside it.
int SurveyedTracks::FindParting(const Place& branch, int step) const {
    const int on = branch.Neighbour(-step);
    if (on < 0) return -1;
    const auto wayTo = [&](const Place& place) {
        return step > 0 ? branch.WayTo(place) : place.WayTo(branch);
    };
    const auto nearest = std::ranges::min_element(m_places, {}, wayTo);
    const auto turn = [](const Place& from, const Place& to) {
        return (to.offset - from.offset) / std::abs(to.stac - from.stac);
    };
    const double before = turn(*nearest, branch), behind = turn(branch, m_places[on]);
    const bool hasParted = before * behind > 0 && std::abs(before) <= std::abs(behind);
    return hasParted && wayTo(*nearest) <= FarthestPlace ? int(nearest - m_places.begin()) : -1;
}

void SurveyedTracks::LinkBranches() {
    for (int i = 0, count = int(m_places.size()); i < count; ++i)
        for (const int step : {-1, 1}) {
            const int parting = m_places[i].Neighbour(step) < 0 ? FindParting(m_places[i], step) : -1;
            if (parting >= 0) BeginBranch(m_places[parting], i, step);
        }
}

// At a place that leads on to another track.
void SurveyedTracks::BeginBranch(Place turnout, int branch, int step) {
    const int here = int(m_places.size());
    turnout.Neighbour(step) = here;  // so that it isn't led on beyond
    turnout.Neighbour(-step) = branch;
    m_places.push_back(std::move(turnout));
    m_places[branch].Neighbour(step) = here;
}

// From its last place on the rails of the other track.
void SurveyedTracks::LinkAtTurnouts(const std::vector<Place>& measured) {
    for (int i = 0, count = int(m_places.size()); i < count; ++i)
        for (const int step : {-1, 1}) {
            if (m_places[i].Neighbour(step) >= 0) continue;
            const auto here = std::ranges::find(measured, m_places[i].rails.left.number,
                                                [](const Place& place) { return place.rails.left.number; });
            const int last = here->Neighbour(step);
            if (last >= 0 && measured[last].isOnOther) BeginBranch(measured[last], i, step);
        }
}

// Whether the next place is much farther than they lie from each other around there.
bool SurveyedTracks::IsGap(const Place& from) const {
    constexpr double Usual = 25, MuchFarther = 1.5;
    constexpr int Around = 5;  // places to either side
    const double length = m_places[from.next].stac - from.stac;
    if (length <= Usual) return false;
    std::vector<double> lengths{length};
    for (const int step : {-1, 1}) {
        const Place* place = step < 0 ? &from : &m_places[from.next];
        for (int i = 0; i < Around && place->Neighbour(step) >= 0; ++i) {
            const Place* const next = &m_places[place->Neighbour(step)];
            if (next == place) break;  // where a turnout begins
            lengths.push_back(std::abs(next->stac - place->stac));
            place = next;
        }
    }
    const auto median = lengths.begin() + std::ssize(lengths) / 2;
    std::ranges::nth_element(lengths, median);
    return length > MuchFarther * *median;
}

// Each rail by its own stations: they needn't have been measured right opposite each other.
PassingTrack SurveyedTracks::TrackAt(double stac, const Place& place) const {
    const Place& before = place.next < 0 && place.previous >= 0 ? m_places[place.previous] : place;
    PassingTrack track{{place.rails.left.name, {place.rails.left.place, place.rails.right.place}}};
    if (before.next < 0) return track;
    const bool isAtPlace = stac < before.stac + SamePlace || stac > m_places[before.next].stac - SamePlace;
    track.isMeasured = isAtPlace || !IsGap(before);
    for (const Side side : BothSides) {
        const MeasuredRail &from = before.rails[side], &to = m_places[before.next].rails[side];
        track.railTop[side] =
            from.place + (to.place - from.place) * ((stac - from.stac) / (to.stac - from.stac));
    }
    return track;
}

// Whether a branch runs there to or from its turnout.
bool SurveyedTracks::IsAtTurnout(const Place& place) const {
    return (place.previous >= 0 && &m_places[place.previous] == &place) ||
           (place.next >= 0 && m_places[place.next].next == place.next);
}

std::vector<PassingTrack> SurveyedTracks::FindAt(double stac, double beyondEnds) const {
    std::vector<const Place*> passed;
    for (const Place& place : m_places) {
        const double from = place.stac - (place.previous < 0 ? beyondEnds : 0);
        const bool passes =
            place.next < 0 ? stac <= place.stac + beyondEnds : stac < m_places[place.next].stac;
        if (stac >= from && passes) passed.push_back(&place);
    }
    // While the branch still lies on the other track's rails, that one counts.
    std::ranges::stable_partition(passed, [&](const Place* place) { return !IsAtTurnout(*place); });
    std::vector<PassingTrack> found;
    for (const Place* const place : passed) {
        const PassingTrack track = TrackAt(stac, *place);
        const bool isKnown = std::ranges::any_of(found, [&](const ExistingTrack& known) {
            return std::abs(known.Centre().x - track.Centre().x) < SamePlace;
        });
        if (!isKnown) found.push_back(track);
    }
    std::ranges::sort(found, {}, [](const ExistingTrack& track) { return track.Centre().x; });
    return found;
}
