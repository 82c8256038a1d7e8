#include "railway/calc/SurveyedTracks.h"

#include <algorithm>
#include <cmath>

namespace {

// Where a track comes from whose survey begins beside another one, or goes to where it ends: the nearest
// place from which it goes on to the same side, and no less steeply. Null when there is none.
const TrackPlace* FindTurnout(const TrackPlace& end, const TrackPlace& next,
                              const std::vector<TrackPlace>& places) {
    constexpr double Longest = 60, NoLess = 1.1;
    const auto slope = [](const TrackPlace& from, const TrackPlace& to) {
        return (to.centre.x - from.centre.x) / std::abs(to.stac - from.stac);
    };
    const bool isBegin = end.stac < next.stac;
    const double behind = slope(end, next);
    const TrackPlace* turnout = nullptr;
    double nearest = Longest;
    for (const TrackPlace& place : places) {
        const double along = std::abs(place.stac - end.stac);
        if (along > nearest || !(isBegin ? IsWithinReach(place, end) : IsWithinReach(end, place))) continue;
        const double before = slope(place, end);
        if (before * behind <= 0 || std::abs(before) > NoLess * std::abs(behind)) continue;
        nearest = along;
        turnout = &place;
    }
    return turnout;
}

}  // namespace

SurveyedTracks::SurveyedTracks(const std::vector<MeasuredRail>& rails) {
    const std::vector<TrackPlace> places = FindTrackPlaces(rails);
    for (std::vector<TrackPlace>& track : FindTracks(places)) m_tracks.push_back({std::move(track)});
    LeadToTurnouts(places);
}

bool SurveyedTracks::IsOnOther(const Track& track, const TrackPlace& end) const {
    return std::ranges::any_of(m_tracks, [&](const Track& other) {
        return &other != &track && other.places.size() > 1 && other.Passes(end.stac, 0) &&
               std::abs(other.OffsetAt(end.stac) - end.centre.x) < SameTrack;
    });
}

void SurveyedTracks::LeadToTurnouts(const std::vector<TrackPlace>& places) {
    std::vector<Track> led = m_tracks;
    for (std::size_t i = 0; i < led.size(); ++i) {
        const std::vector<TrackPlace>& measured = m_tracks[i].places;
        if (measured.size() < 2) continue;
        const auto lead = [&](const TrackPlace& end, const TrackPlace& next, bool& isOnOther, auto where) {
            isOnOther = IsOnOther(m_tracks[i], end);
            const TrackPlace* const turnout = isOnOther ? nullptr : FindTurnout(end, next, places);
            if (!turnout) return;
            isOnOther = true;
            led[i].places.insert(where(led[i].places), *turnout)->rails.left.name = end.rails.left.name;
        };
        lead(measured.front(), measured[1], led[i].beginsOnOther, [](auto& all) { return all.begin(); });
        lead(measured.back(), measured.end()[-2], led[i].endsOnOther, [](auto& all) { return all.end(); });
    }
    m_tracks = std::move(led);
}

bool SurveyedTracks::Track::Passes(double stac, double beyondEnds) const {
    return stac >= places.front().stac - (beginsOnOther ? 0 : beyondEnds) &&
           stac <= places.back().stac + (endsOnOther ? 0 : beyondEnds);
}

// Beyond the ends the first one, or the last but one.
int SurveyedTracks::Track::FindPlaceBefore(double stac) const {
    const auto behind = std::ranges::upper_bound(places, stac, {}, &TrackPlace::stac);
    return std::max(std::min(int(behind - places.begin()), int(places.size()) - 1) - 1, 0);
}

// Whether the next place is much farther than they lie from each other around there.
bool SurveyedTracks::Track::IsGap(int from) const {
    constexpr double Usual = 25, MuchFarther = 1.5;
    constexpr int Around = 5;  // places to either side
    const auto lengthFrom = [&](int place) { return places[place + 1].stac - places[place].stac; };
    if (lengthFrom(from) <= Usual) return false;
    std::vector<double> lengths;
    for (int i = std::max(from - Around, 0); i <= from + Around && i + 1 < std::ssize(places); ++i)
        lengths.push_back(lengthFrom(i));
    const auto median = lengths.begin() + std::ssize(lengths) / 2;
    std::ranges::nth_element(lengths, median);
    return lengthFrom(from) > MuchFarther * *median;
}

// Each rail by its own stations: they needn't have been measured right opposite each other.
BySide<AcGePoint2d> SurveyedTracks::Track::RailTopsAt(double stac) const {
    const TrackPlace& from = places[FindPlaceBefore(stac)];
    if (places.size() < 2) return {from.rails.left.place, from.rails.right.place};
    const TrackPlace& to = *(&from + 1);
    const auto railTop = [&](const MeasuredRail& a, const MeasuredRail& b) {
        return a.place + (b.place - a.place) * ((stac - a.stac) / (b.stac - a.stac));
    };
    return {railTop(from.rails.left, to.rails.left), railTop(from.rails.right, to.rails.right)};
}

double SurveyedTracks::Track::OffsetAt(double stac) const {
    const BySide<AcGePoint2d> railTops = RailTopsAt(stac);
    return (railTops.left.x + railTops.right.x) / 2;
}

PassingTrack SurveyedTracks::Track::At(double stac) const {
    constexpr double AtPlace = 0.5;
    const int before = FindPlaceBefore(stac);
    const bool isAtPlace = std::ranges::any_of(
        places, [&](const TrackPlace& place) { return std::abs(place.stac - stac) < AtPlace; });
    return {{places[before].rails.left.name, RailTopsAt(stac)},
            isAtPlace || places.size() < 2 || !IsGap(before)};
}

// Of two tracks in one place. The axis follows the one that has moved less aside where they have parted. One
// that doesn't part from the other is the same, and counts as it was measured last.
bool SurveyedTracks::CountsBefore(const Track& track, const Track& other, double stac) {
    constexpr double Step = 5, Farthest = 60;
    for (double along = Step; along <= Farthest; along += Step)
        for (const double there : {stac - along, stac + along}) {
            if (!track.Passes(there, 0) || !other.Passes(there, 0)) continue;
            const double offset = track.OffsetAt(there), otherOffset = other.OffsetAt(there);
            if (std::abs(offset - otherOffset) >= SameTrack)
                return std::abs(offset - track.OffsetAt(stac)) < std::abs(otherOffset - other.OffsetAt(stac));
        }
    const bool isTrack = track.places.size() > 1, isOtherTrack = other.places.size() > 1;
    if (isTrack != isOtherTrack) return isTrack;
    const auto numberOf = [&](const Track& one) {
        return one.places[one.FindPlaceBefore(stac)].rails.left.number;
    };
    return numberOf(track) > numberOf(other);
}

std::vector<PassingTrack> SurveyedTracks::FindAt(double stac, double beyondEnds) const {
    std::vector<const Track*> found;
    for (const Track& track : m_tracks) {
        if (!track.Passes(stac, beyondEnds)) continue;
        const auto same = std::ranges::find_if(found, [&](const Track* known) {
            return std::abs(known->OffsetAt(stac) - track.OffsetAt(stac)) < SameTrack;
        });
        if (same == found.end())
            found.push_back(&track);
        else if (CountsBefore(track, **same, stac))
            *same = &track;
    }
    std::vector<PassingTrack> passing;
    for (const Track* const track : found) passing.push_back(track->At(stac));
    std::ranges::sort(passing, {}, [](const ExistingTrack& track) { return track.Centre().x; });
    return passing;
}
