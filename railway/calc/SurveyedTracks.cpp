#include "railway/calc/SurveyedTracks.h"

#include <algorithm>
#include <cmath>
#include <map>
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
    constexpr double SteepestTurn = 0.125;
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
    const std::vector<Place> all = m_places;
    std::erase_if(m_places, [&](const Place& place) {
        const auto from = std::ranges::lower_bound(all, place.stac - SamePlace, {}, &Place::stac),
                   to = std::ranges::upper_bound(all, place.stac + SamePlace, {}, &Place::stac);
        return std::any_of(from, to, [&](const Place& other) { return place.IsMeasuredAgainBy(other); });
    });
    Link();
    LinkAtTurnouts(all);
    LinkBranches(all);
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

// The next one under the same name.
const SurveyedTracks::Place* SurveyedTracks::FindNamesake(const std::vector<Place>& places, const Place& from,
                                                          int step) {
    const auto wayTo = [&](const Place& place) {
        if (place.rails.left.name != from.rails.left.name) return double(INFINITY);
        return step > 0 ? from.WayTo(place) : place.WayTo(from);
    };
    const auto nearest = std::ranges::min_element(places, {}, wayTo);
    return wayTo(*nearest) <= FarthestPlace ? &*nearest : nullptr;
}

// The rails as they were measured for the track that goes on from there.
void SurveyedTracks::LeaveToPassingTrack(Place& turnout, const std::vector<Place>& measured) const {
    if (turnout.next < 0) return;
    const std::string& name = m_places[turnout.next].rails.left.name;
    const auto passing = std::ranges::find_if(measured, [&](const Place& place) {
        return place.rails.left.name == name && place.IsMeasuredAgainBy(turnout);
    });
    if (passing != measured.end())
        turnout.rails = passing->rails;
    else
        turnout.rails.left.name = name;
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

// Where the branch was measured last the track beside it seems to turn aside. Its own rails lie in line.
void SurveyedTracks::LeaveToTrackInLine(Place& turnout, const std::vector<Place>& measured) const {
    constexpr double Unnoticed = 0.1;
    if (turnout.previous < 0 || turnout.next < 0) return;
    const Place &before = m_places[turnout.previous], &after = m_places[turnout.next];
    const auto aside = [&](const Place& place) {
        const double share = (place.stac - before.stac) / (after.stac - before.stac);
        return std::abs(place.offset - std::lerp(before.offset, after.offset, share));
    };
    for (const Place& place : measured) {
        if (!place.IsMeasuredAgainBy(turnout) || aside(place) > aside(turnout) - Unnoticed) continue;
        turnout.rails = place.rails;
        turnout.stac = place.stac;
        turnout.offset = place.offset;
        return;
    }
}

void SurveyedTracks::LinkBranches(const std::vector<Place>& measured) {
    for (int i = 0, count = int(m_places.size()); i < count; ++i)
        for (const int step : {-1, 1}) {
            const int parting = m_places[i].Neighbour(step) < 0 ? FindParting(m_places[i], step) : -1;
            if (parting < 0) continue;
            BeginBranch(m_places[parting], i, step);
            LeaveToTrackInLine(m_places[parting], measured);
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

// Where a turnout begins, both its tracks lie on the same rails. A place that was measured there leads on to
// one of them: the other one, which goes on under its own name, begins or ends there too.
void SurveyedTracks::LinkAtTurnouts(const std::vector<Place>& measured) {
    const auto isSame = [](const Place& a, const Place& b) {
        return a.rails.left.number == b.rails.left.number;
    };
    for (int i = 0, count = int(m_places.size()); i < count; ++i)
        for (const int step : {-1, 1}) {
            if (m_places[i].Neighbour(step) >= 0) continue;
            const Place* const own = FindNamesake(measured, m_places[i], step);
            const Place* const back = own ? FindNamesake(measured, *own, -step) : nullptr;
            if (!back || !isSame(*back, m_places[i])) continue;
            const auto there = std::ranges::find_if(m_places, [&](const Place& place) {
                return isSame(place, *own) || own->IsMeasuredAgainBy(place);
            });
            if (there == m_places.end()) continue;
            if (there->Neighbour(-step) >= 0) {
                LeaveToPassingTrack(*there, measured);
                BeginBranch(*own, i, step);
            } else {
                there->Neighbour(-step) = i;
                m_places[i].Neighbour(step) = int(there - m_places.begin());
            }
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
