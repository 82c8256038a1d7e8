#include "alignment/StationHistory.h"

#include "alignment/Alignment.h"
#include "alignment/StoredCourse.h"
#include "platform/geometry/Curves.h"

#include <functional>

namespace {

bool IsLaidAnew(const AxisCourse& before, const AxisCourse& now) {
    if (before.elements.empty() || now.elements.empty()) return false;
    const auto isAnother = [](const CourseElement& a, const CourseElement& b) {
        return !a.start.IsEqual(b.start) || !a.end.IsEqual(b.end);
    };
    return isAnother(before.elements.front(), now.elements.front()) &&
           isAnother(before.elements.back(), now.elements.back());
}

bool IsWhatIsLeft(const AxisCourse& now, const AxisCourse& road) {
    const auto isOfRoad = [&](const CourseElement& one) {
        return std::ranges::any_of(road.elements,
                                   [&](const CourseElement& old) { return old.apex.IsEqual(one.apex); });
    };
    return now.elements.size() < std::max<std::size_t>(road.elements.size(), 2) &&
           std::ranges::all_of(now.elements, isOfRoad);
}

// Of a straight that runs beside the road. Less than 0 when it runs back.
double LengthAlong(const AxisCourse& road, const AcGePoint2d& from, const AcGePoint2d& to) {
    const AcGePoint2d middle = from + (to - from) * 0.5;
    double nearest = BesideRoad, length = 0;
    for (std::size_t i = 1; i < road.elements.size(); ++i) {
        const AcGeLineSeg2d straight(road.elements[i - 1].apex, road.elements[i].apex);
        const double distance = straight.closestPoint(middle).point.distanceTo(middle);
        const double along = straight.direction().normal().dot((to - from).normal());
        const bool isCrossed = std::abs(along) < 0.7;  // by another leg of a road that leads over itself
        if (distance >= nearest || isCrossed) continue;
        nearest = distance;
        length = std::copysign(from.distanceTo(to), along);
    }
    return length;
}

// Of those that nobody holds. What was given then is looked for in the plan alone. The state that was read
// stays, since what had been cut off then has no place there.
void ForgetOldest(auto& states) {
    constexpr std::size_t MostElements = 200'000;
    std::size_t known = 0;
    for (const auto& state : states) known += state.course->elements.size();
    if (known <= MostElements || states.size() <= 3) return;
    const auto half = states.begin() + states.size() / 2;
    const auto isForgotten = [](const auto& state) { return state.course.use_count() == 1; };
    states.erase(std::remove_if(states.begin() + 1, half, isForgotten), half);
}

bool IsAhead(const AxisCourse& road, double stac) {
    return road.elements.size() > 1 && !road.Reaches(stac);
}

// What was typed ahead of the road has its distance along that, and no place in the plan until the road has
// been led there and given its curves. Where that still ends before it, it goes along with the road as if it
// had been typed only then: so the grades stay as they are up to the end.
KnownPlace PlaceOnceLedThere(const auto& steps, const KnownPlace& typed, const auto& locate) {
    KnownPlace known = typed, place = typed;
    bool isReached = false, isLedOn = false;
    for (std::size_t i = 1; i < steps.size(); ++i) {
        const AxisCourse &before = *steps[i - 1]->course, &road = *steps[i]->course;
        if (!road.HasApexesOf(before)) {
            if (isReached) break;
            if (std::exchange(isLedOn, false)) known = place;
        }
        const double stac = road.elements.size() < 2 ? NAN : locate(known, *steps[i]);
        isReached = road.Reaches(stac);
        isLedOn = !std::isnan(stac) && (isLedOn || road.elements.size() > before.elements.size());
        if (isReached || isLedOn) place = {road.GetPointAt(stac).point, stac, steps[i]->revision};
    }
    return isReached || isLedOn ? place : known;
}

const CourseElement& EndOf(const AxisCourse& road, bool isLast) {
    return isLast ? road.elements.back() : road.elements.front();
}

// The road has got an apex beyond that end, and nothing else.
bool IsLedOn(const AxisCourse& before, const AxisCourse& now, bool isLast) {
    return now.elements.size() == before.elements.size() + 1 && now.HasApexesOf(before) &&
           !EndOf(now, isLast).apex.IsEqual(EndOf(before, isLast).apex);
}

// Whether the road comes nearer to its former length when it is led on from an end that was laid anew: that
// was only on the way to the end, then.
bool IsStillBeingLaid(const AxisCourse& former, const AxisCourse& before, const AxisCourse& now) {
    const auto missing = [&](const AxisCourse& road) {
        return std::abs(road.GetLength() - former.GetLength());
    };
    return missing(now) < missing(before);
}

// What was typed for an end goes along with that. Once the road is led on from there, it is a place like all
// others, where the end then was.
KnownPlace PlaceOnceLedOn(const auto& steps, const KnownPlace& typed, const auto& locate) {
    KnownPlace place = typed;
    const auto* on = steps.front();
    for (std::size_t i = 1; i < steps.size() && steps[i]->isTurned == on->isTurned; ++i) {
        const AxisCourse &before = *steps[i - 1]->course, &road = *steps[i]->course;
        if (before.elements.empty()) continue;
        const bool isLast = place.stac > on->course->GetLength() / 2;
        const CourseElement &end = EndOf(*on->course, isLast), &moved = EndOf(before, isLast);
        if (end.apex.IsEqual(moved.apex) || !IsLedOn(before, road, isLast)) continue;
        if (end.id != moved.id && IsStillBeingLaid(*on->course, before, road)) continue;
        const double stac = locate(place, *steps[i - 1]);
        if (!before.GetDirectionOfEnd(stac)) continue;
        on = steps[i - 1];
        place = {moved.apex, stac, on->revision};
    }
    return place;
}

}  // namespace

StationHistory::StationHistory() : m_road(std::make_shared<const AxisCourse>()) {}

StationHistory::~StationHistory() = default;

void StationHistory::Begin(const c_RuMnAlignment& axis, std::uint64_t revision) {
    m_read = revision;
    m_road = std::make_shared<const AxisCourse>(AxisCourse::Of(axis));
    m_wholeRevision = revision;
    m_states = {{revision, m_road}};
    m_changes.clear();
    m_beforeReading.clear();
    m_isBeingLaid = m_road->elements.size() < 2;
}

// Only a road that is laid anew can. Most of it counts: one of its straights may well lead back.
bool StationHistory::RunsBack(const AxisCourse& now) const {
    if (!m_isBeingLaid && (m_states.empty() || !IsLaidAnew(*m_states.back().course, now))) return false;
    double along = 0;
    for (std::size_t i = 1; i < now.elements.size(); ++i)
        along += LengthAlong(*m_road, now.elements[i - 1].apex, now.elements[i].apex);
    return along < 0;
}

bool StationHistory::Add(const c_RuMnAlignment& axis, std::uint64_t revision) {
    m_changes.clear();
    // Read without a road, it takes the place of the one that the places know.
    if (m_isBeingLaid && m_road->elements.size() < 2)
        for (const auto& [road, state] : m_beforeReading)
            if (state->course->GetLength() > m_road->GetLength()) m_road = state->course;
    auto now = std::make_shared<const AxisCourse>(AxisCourse::Of(axis));
    const State before = m_states.empty() ? State{0, m_road} : m_states.back();
    if (now->elements.empty()) now = before.course;
    const bool isTurned = RunsBack(*now);
    if (isTurned) m_road = std::make_shared<const AxisCourse>(m_road->GetReversed());

    // Which way a road ran is known by all of it, until another one has taken its place.
    const std::size_t count = now->elements.size(), countBefore = before.course->elements.size();
    const bool wasLaid = m_isBeingLaid && count <= countBefore && countBefore > 1;
    if (wasLaid) {
        m_road = isTurned ? now : before.course;
        m_wholeRevision = isTurned ? revision : before.revision;
    }
    if ((!m_isBeingLaid || wasLaid) && !IsWhatIsLeft(*now, *m_road)) {
        m_road = now;
        m_wholeRevision = revision;
    }
    m_isBeingLaid = count > countBefore ? m_isBeingLaid || countBefore < 2 : count < 2;
    auto replacement = before.replacement;
    if (m_isBeingLaid && m_wholeRevision != revision) replacement = {m_wholeRevision, revision};
    const auto same = std::ranges::find_if(m_states | std::views::reverse,
                                           [&](const State& one) { return one.course->RunsAs(*now); });
    const auto takenBackTo = same != m_states.rend() ? std::optional(same->revision) : std::nullopt;
    m_states.push_back({revision, std::move(now), before.isTurned != isTurned, replacement, takenBackTo});
    ForgetOldest(m_states);
    return isTurned;
}

auto StationHistory::FindState(std::uint64_t revision) const -> const State* {
    if (revision == RevisionOfFile) revision = m_read;
    const auto found = std::ranges::lower_bound(m_states, revision, {}, &State::revision);
    return found != m_states.end() && found->revision == revision ? &*found : nullptr;
}

std::shared_ptr<const AxisCourse> StationHistory::HoldRoad(std::uint64_t revision) const {
    const State* const state = FindState(revision);
    return state ? state->course : nullptr;
}

auto StationHistory::FindState(const KnownPlace& place) const -> const State* {
    const State* const found = FindState(place.revision);
    if (!place.road || !found) return found;
    std::shared_ptr<const State>& state = m_beforeReading[place.road];
    if (state) return state.get();
    const auto same = std::ranges::find_if(
        m_beforeReading, [&](const auto& known) { return known.second && *known.first == *place.road; });
    if (same != m_beforeReading.end()) return (state = same->second).get();
    state = std::make_shared<const State>(
        RevisionOfFile, std::make_shared<const AxisCourse>(place.road->Restore(*found->course)),
        found->isTurned);
    return state.get();
}

KnownPlace StationHistory::GetPlaceToStore(const KnownPlace& given, const c_RuMnAlignment& axis) const {
    const KnownPlace place = GetPlaceOnRoad(given);
    const State* const then = FindState(place);
    if (!then) return place;
    const State& now = m_states.back();
    const AxisCourse present = axis.IsEmpty() ? AxisCourse() : *now.course;
    const StoredCourse road(then->isTurned != now.isTurned ? then->course->GetReversed() : *then->course,
                            present);
    KnownPlace stored = SeenFrom(now, place, *then);
    stored.road = road.IsThatOf(present) ? nullptr : std::make_shared<const StoredCourse>(road);
    return stored;
}

auto StationHistory::Follow(const KnownPlace& place) const -> std::optional<Trace> {
    const State* const then = FindState(place);
    if (!then) return {};
    return ChangeBetween(*then, m_states.back()).Follow(SeenFrom(m_states.back(), place, *then));
}

std::optional<double> StationHistory::GetWayBesideRoad(const KnownPlace& given) const {
    const KnownPlace place = GetPlaceOnRoad(given);
    const State* const then = FindState(place);
    if (!then) return {};
    const State& now = m_states.back();
    return ChangeBetween(*then, now).GetWayBesideRoad(SeenFrom(now, place, *then));
}

const AxisCourse& StationHistory::GetRoadOf(const KnownPlace& place) const {
    return *FindState(place)->course;
}

double StationHistory::GetStacOnSameRoad(const KnownPlace& place, const State& state) const {
    return ChangeBetween(*FindState(place), state).IsAnotherRoad() ? NAN : Locate(place, state).stac;
}

auto StationHistory::FindSteps(const State& then, const State& now) const -> std::vector<const State*> {
    std::vector<const State*> steps;
    std::uint64_t upTo = now.revision;
    for (const State& state : m_states | std::views::reverse) {
        if (state.revision > upTo) continue;
        if (state.revision <= then.revision) break;
        if (state.takenBackTo && *state.takenBackTo >= then.revision)
            upTo = *state.takenBackTo;
        else
            steps.push_back(&state);
    }
    steps.push_back(&then);
    std::ranges::reverse(steps);
    return steps;
}

KnownPlace StationHistory::GetPlaceOnceLedOn(const KnownPlace& given, const State& now) const {
    const State* const noted = FindState(given);
    const auto locate = std::bind_front(&StationHistory::GetStacOnSameRoad, this);
    const bool isOnEnd = noted && noted->course->GetDirectionOfEnd(given.stac);
    return isOnEnd ? PlaceOnceLedOn(FindSteps(*noted, now), given, locate) : given;
}

KnownPlace StationHistory::GetPlaceOnceLedOn(const KnownPlace& place) const {
    return m_states.empty() ? place : GetPlaceOnceLedOn(place, m_states.back());
}

KnownPlace StationHistory::GetPlaceOnRoad(const KnownPlace& place) const {
    return m_states.empty() ? place : GetPlaceOnRoad(place, m_states.back());
}

// All that stood on the former road is looked for from there, also if only a part of that was left when a
// place was noted: counted from different ends, they would change their order.
KnownPlace StationHistory::GetPlaceOnRoad(const KnownPlace& given, const State& now) const {
    const State* const noted = FindState(given);
    const auto locate = std::bind_front(&StationHistory::GetStacOnSameRoad, this);
    const KnownPlace place = noted && IsAhead(*noted->course, given.stac)
                                 ? PlaceOnceLedThere(FindSteps(*noted, now), given, locate)
                                 : GetPlaceOnceLedOn(given, now);
    const State* const then = FindState(place);
    const State* const former = then ? FindFormerRoad(*then, now) : nullptr;
    if (!former) return place;
    const KnownPlace onFormer = Locate(GetPlaceOnRoad(place, *former), *former);
    const State* const laid = FindState(now.replacement->laid);
    const bool isLaid = laid && laid->course->elements.size() > 1;  // a single apex leads nowhere
    if (!isLaid || !ChangeBetween(*former, now).IsElsewhere()) return onFormer;
    const double stac = Locate(onFormer, *laid).stac;
    return {laid->course->GetPointAt(stac).point, stac, laid->revision};
}

KnownPlace StationHistory::Locate(KnownPlace place, const State& now) const {
    const State* const then = FindState(place);
    if (!then || then == &now) return place;
    const double stac = ChangeBetween(*then, now).Locate(SeenFrom(now, place, *then));
    return {place.point, stac, now.revision};
}

KnownPlace StationHistory::SeenFrom(const State& now, KnownPlace place, const State& then) {
    if (then.isTurned != now.isTurned) place.stac = then.course->GetLength() - place.stac;
    return place;
}

// None for what stood on the new road, or where the old one is there again. When the axis was read without a
// road, it is the one that the place knows. Of a road that had been shortened, the new one may take the place
// of what was left alone.
auto StationHistory::FindFormerRoad(const State& then, const State& now) const -> const State* {
    const State* const former = now.replacement ? FindState(now.replacement->former) : nullptr;
    if (!former) return nullptr;
    if (former->course->elements.empty()) return then.revision == RevisionOfFile ? &then : nullptr;
    const auto isNew = [&](const State& one) {
        return one.replacement && one.replacement->former == now.replacement->former;
    };
    const bool isOlder = then.revision < former->revision;
    // What was tied to the last apex that was deleted stood on the old road.
    const bool isLastApex = then.course->elements.size() == 1 && IsWhatIsLeft(*then.course, *former->course);
    if ((isNew(then) && !isLastApex) || (isOlder && !ChangeBetween(then, now).IsAnotherRoad()))
        return nullptr;
    if (!ChangeBetween(*former, now).IsAnotherRoad()) return former;
    for (const State* left = former + 1; !isNew(*left); ++left)
        if (left->course->elements.size() == now.course->elements.size() &&
            !ChangeBetween(*left, now).IsAnotherRoad())
            return left;
    return former;
}

const CourseChange& StationHistory::ChangeBetween(const State& then, const State& now) const {
    auto& change = m_changes[{&then, &now}];
    if (!change)
        change = std::make_unique<const CourseChange>(
            then.isTurned != now.isTurned ? std::make_shared<const AxisCourse>(then.course->GetReversed())
                                          : then.course,
            now.course);
    return *change;
}
