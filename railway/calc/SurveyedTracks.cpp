/*
 * Joins measured rails into tracks along an axis and tells which of them pass a station. The
 * constructor strings the paired places into tracks, leads their ends to turnouts, and only then
 * fits in the rails measured singly, since how well one fits depends on the points already there.
 * FindAt changes nothing: it picks the tracks that reach the station, keeps one of those that
 * coincide, and interpolates its rails.
 */
#include "railway/calc/SurveyedTracks.h"

#include <algorithm>
#include <cmath>

namespace {

// Where a track comes from whose survey begins beside another one, or goes to where it ends: the nearest
// place from which it goes on to the same side, and no less steeply. One that follows the axis runs straight
// from there, also where its survey begins so near the other one that both still are one track. Null when
// there is none.
const TrackPlace* FindTurnout(const TrackPlace& end, const TrackPlace& next,
                              const std::vector<TrackPlace>& places, bool isOnOther) {
    constexpr double Longest = 60, NoLess = 1.1, AlongAxis = 0.005, Inaccuracy = 0.03;
    // Metres aside for each metre travelled from the first place to the second. The distance is
    // taken without sign, so a track's begin and its end are handled alike.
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
        // A place at the end's own station, as the end itself, gives an infinite or undefined
        // slope, which passes neither test below.
        const double before = slope(place, end);
        // The product is how far the place lies from the line through both measured places, drawn
        // on to its station: slopes of 0.002 and 0.001 over 20 m give 0.02 m, which is within the
        // inaccuracy.
        const bool runsStraight =
            std::abs(behind) < AlongAxis && std::abs(before - behind) * along < Inaccuracy;
        const bool branches =
            !isOnOther && before * behind > 0 && std::abs(before) <= NoLess * std::abs(behind);
        if (!runsStraight && !branches) continue;
        nearest = along;
        turnout = &place;
    }
    return turnout;
}

}  // namespace

SurveyedTracks::SurveyedTracks(const std::vector<MeasuredRail>& rails, PlaceInPlan inPlan)
    : m_inPlan(std::move(inPlan)) {
    const TrackPoints points = FindTrackPoints(rails);
    const std::vector<std::vector<TrackPlace>> tracks = FindTracks(points.places);
    for (const std::vector<TrackPlace>& places : tracks) m_tracks.emplace_back(places);
    LeadToTurnouts(tracks, points.places);
    for (const MeasuredRail& single : points.singleRails) Add(single);
}

bool SurveyedTracks::IsOnOther(const Track& track, const TrackPlace& end, double farthest) const {
    return std::ranges::any_of(m_tracks, [&](const Track& other) {
        return &other != &track && !other.isPlace && other.Passes(end.stac, 0) &&
               std::abs(other.OffsetAt(end.stac) - end.centre.x) < farthest;
    });
}

void SurveyedTracks::LeadToTurnouts(const std::vector<std::vector<TrackPlace>>& tracks,
                                    const std::vector<TrackPlace>& places) {
    // The ends are changed in a copy, so that each is compared with the tracks as they were
    // measured, whatever the order in which they are led.
    std::vector<Track> led = m_tracks;
    for (std::size_t i = 0; i < led.size(); ++i) {
        const std::vector<TrackPlace>& measured = tracks[i];
        if (measured.size() < 2) continue;
        const auto lead = [&](const TrackPlace& end, const TrackPlace& next, bool& isOnOther) {
            isOnOther = IsOnOther(m_tracks[i], end, SameTrack);
            if (IsOnOther(m_tracks[i], end, SameRail)) return;
            const TrackPlace* const turnout = FindTurnout(end, next, places, isOnOther);
            if (!turnout) return;
            isOnOther = true;
            TrackPlace place = *turnout;
            // At takes a track's name from the point before the station, so the added place must
            // bear this track's name and not that of the track it was found on.
            for (const Side side : BothSides) place.rails[side].name = end.rails[side].name;
            led[i].Add(place);
        };
        lead(measured.front(), measured[1], led[i].beginsOnOther);
        lead(measured.back(), measured.end()[-2], led[i].endsOnOther);
    }
    m_tracks = std::move(led);
}

// To the rail on which it lies.
void SurveyedTracks::Add(const MeasuredRail& single) {
    SurveyedRail* nearest = nullptr;
    double least = INFINITY;
    // A misfit of infinity is never less than the start value, so a point that fits no rail is
    // dropped. Of equal ones the first rail gets it.
    for (Track& track : m_tracks)
        for (const Side side : BothSides)
            if (const double misfit = track.rails[side].MisfitOf(single); misfit < least) {
                least = misfit;
                nearest = &track.rails[side];
            }
    if (nearest) nearest->Add(single);
}

SurveyedTracks::Track::Track(const std::vector<TrackPlace>& places)
    : begin(places.front().stac), end(begin), isPlace(places.size() < 2) {
    for (const TrackPlace& place : places) {
        // Add moves the end on, so the gap has to be noted first: with places at 100, 120 and 160,
        // of which the last is doubtful, it is 120 to 160.
        if (place.mayFollowOther) doubtful.emplace_back(end, place.stac);
        Add(place);
    }
}

void SurveyedTracks::Track::Add(const TrackPlace& place) {
    for (const Side side : BothSides) rails[side].Add(place.rails[side]);
    begin = std::min(begin, place.stac);
    end = std::max(end, place.stac);
}

// An end on another track gets no extra length, as the other one goes on there. With 10 m beyond a
// begin at 100, station 95 passes, but not if the track begins on another.
bool SurveyedTracks::Track::Passes(double stac, double beyondEnds) const {
    return stac >= begin - (beginsOnOther ? 0 : beyondEnds) && stac <= end + (endsOnOther ? 0 : beyondEnds);
}

double SurveyedTracks::Track::OffsetAt(double stac) const {
    return (rails.left.At(stac).x + rails.right.At(stac).x) / 2;
}

PassingTrack SurveyedTracks::Track::At(double stac, const PlaceInPlan& inPlan) const {
    const auto topOf = [&](const SurveyedRail& rail) {
        // Only the place aside follows the curve; the height runs evenly between the points.
        return AcGePoint2d(rail.OffsetInCurve(stac, inPlan), rail.At(stac).y);
    };
    return {{rails.left.PointBefore(stac).name, {topOf(rails.left), topOf(rails.right)}},
            rails.left.IsMeasuredAt(stac) || rails.right.IsMeasuredAt(stac),
            std::ranges::any_of(doubtful,
                                [&](const auto& gap) { return stac > gap.first && stac < gap.second; })};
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
    // One measured at a single place gives way to one with a course.
    if (track.isPlace != other.isPlace) return other.isPlace;
    return track.rails.left.PointBefore(stac).number > other.rails.left.PointBefore(stac).number;
}

std::vector<PassingTrack> SurveyedTracks::FindAt(double stac, double beyondEnds) const {
    std::vector<const Track*> found;
    for (const Track& track : m_tracks) {
        if (!track.Passes(stac, beyondEnds)) continue;
        const auto same = std::ranges::find_if(found, [&](const Track* known) {
            return std::abs(known->OffsetAt(stac) - track.OffsetAt(stac)) < SameTrack;
        });
        // The better one takes the known one's place in the list, so that a rail bed shared by
        // several tracks yields one entry.
        if (same == found.end())
            found.push_back(&track);
        else if (CountsBefore(track, **same, stac))
            *same = &track;
    }
    std::vector<PassingTrack> passing;
    for (const Track* const track : found) passing.push_back(track->At(stac, m_inPlan));
    // Sorted only now, by the interpolated places, which may differ from the even offsets compared
    // above.
    std::ranges::sort(passing, {}, [](const ExistingTrack& track) { return track.Centre().x; });
    return passing;
}
