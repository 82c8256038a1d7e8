#include "alignment/StationHistory.h"

#include "alignment/Alignment.h"
#include "alignment/AxisCourse.h"
#include "platform/geometry/Curves.h"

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

// What was given that long ago is looked for in the plan alone. The state that was read stays, since what had
// been cut off then has no place there.
void ForgetOldest(auto& states) {
    constexpr std::size_t MostElements = 200'000;
    std::size_t known = 0;
    for (const auto& state : states) known += state.course->elements.size();
    if (known > MostElements && states.size() > 3)
        states.erase(states.begin() + 1, states.begin() + states.size() / 2);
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
    m_isBeingLaid = false;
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
    m_states.push_back({revision, std::move(now), before.isTurned != isTurned, replacement});
    ForgetOldest(m_states);
    return isTurned;
}

auto StationHistory::FindState(std::uint64_t revision) const -> const State* {
    if (revision == RevisionOfFile) revision = m_read;
    const auto found = std::ranges::lower_bound(m_states, revision, {}, &State::revision);
    return found != m_states.end() && found->revision == revision ? &*found : nullptr;
}

std::optional<double> StationHistory::GetDirectionOfEnd(const KnownPlace& place) const {
    if (place.directionOfEnd) return place.directionOfEnd;
    const State* const then = FindState(place.revision);
    return then ? then->course->GetDirectionOfEnd(place.stac) : std::nullopt;
}

auto StationHistory::Follow(const KnownPlace& place) const -> std::optional<Range> {
    const State* const then = FindState(place.revision);
    if (!then) return {};
    return ChangeBetween(*then, m_states.back()).Follow(SeenFrom(m_states.back(), place, *then));
}

KnownPlace StationHistory::GetPlaceOnRoad(const KnownPlace& place) const {
    return m_states.empty() ? place : GetPlaceOnRoad(place, m_states.back());
}

// All that stood on the former road is looked for from there, also if only a part of that was left when a
// place was noted: counted from different ends, they would change their order.
KnownPlace StationHistory::GetPlaceOnRoad(const KnownPlace& place, const State& now) const {
    const State* const then = FindState(place.revision);
    const State* const former = then ? FindFormerRoad(*then, now) : nullptr;
    if (!former) return place;
    const KnownPlace onFormer = Locate(GetPlaceOnRoad(place, *former), *former);
    const State* const laid = FindState(now.replacement->laid);
    const bool isLaid = laid && laid->course->elements.size() > 1;  // a single apex leads nowhere
    if (!isLaid || !ChangeBetween(*former, now).IsElsewhere()) return onFormer;
    const double stac = Locate(onFormer, *laid).stac;
    return {laid->course->GetPointAt(stac), stac, laid->revision};
}

KnownPlace StationHistory::Locate(KnownPlace place, const State& now) const {
    const State* const then = FindState(place.revision);
    if (!then || then == &now) return place;
    place.stac = ChangeBetween(*then, now).Locate(SeenFrom(now, place, *then));
    place.revision = now.revision;
    return place;
}

KnownPlace StationHistory::SeenFrom(const State& now, KnownPlace place, const State& then) {
    if (then.isTurned != now.isTurned) place.stac = then.course->GetLength() - place.stac;
    return place;
}

// None for what stood on the new road, or where the old one is there again, or was gone when the axis was
// read. Of a road that had been shortened, the new one may take the place of what was left alone.
auto StationHistory::FindFormerRoad(const State& then, const State& now) const -> const State* {
    const State* const former = now.replacement ? FindState(now.replacement->former) : nullptr;
    if (!former || former->course->elements.empty()) return nullptr;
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
    auto& change = m_changes[{then.revision, now.revision}];
    if (!change)
        change = std::make_unique<const CourseChange>(
            then.isTurned != now.isTurned ? std::make_shared<const AxisCourse>(then.course->GetReversed())
                                          : then.course,
            now.course);
    return *change;
}
