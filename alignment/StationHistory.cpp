#include "alignment/StationHistory.h"

#include "alignment/Alignment.h"
#include "alignment/AxisCourse.h"
#include "platform/geometry/Curves.h"

namespace {

bool IsLaidAnew(const AxisCourse& before, const AxisCourse& now) {
    const auto isAnother = [](const CourseElement& a, const CourseElement& b) {
        return !a.start.IsEqual(b.start) || !a.end.IsEqual(b.end);
    };
    return isAnother(before.elements.front(), now.elements.front()) &&
           isAnother(before.elements.back(), now.elements.back());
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

StationHistory::StationHistory() = default;

StationHistory::~StationHistory() = default;

void StationHistory::Begin(const c_RuMnAlignment& axis, std::uint64_t revision) {
    m_read = revision;
    m_road = std::make_shared<const AxisCourse>(AxisCourse::Of(axis));
    m_states = {{revision, m_road}};
    m_changes.clear();
    m_isBeingLaid = false;
}

// Only a road that is laid anew can: from its first straight on, or all at once.
bool StationHistory::RunsBack(const AxisCourse& now) const {
    if (now.elements.size() < 2 || !m_road || m_road->elements.size() < 2) return false;
    const AxisCourse& before = *m_states.back().course;
    if (before.elements.size() > 1 && !IsLaidAnew(before, now)) return false;
    const AcGePoint2d first = now.elements[0].apex, second = now.elements[1].apex;
    const AcGePoint2d middle = first + (second - first) * 0.5;
    double nearest = BesideRoad;
    bool isBack = false;
    for (std::size_t i = 0; i + 1 < m_road->elements.size(); ++i) {
        const AcGeLineSeg2d straight(m_road->elements[i].apex, m_road->elements[i + 1].apex);
        const double distance = straight.closestPoint(middle).point.distanceTo(middle);
        const double along = straight.direction().normal().dot((second - first).normal());
        const bool isCrossed = std::abs(along) < 0.7;  // by another leg of a road that leads over itself
        if (distance >= nearest || isCrossed) continue;
        nearest = distance;
        isBack = along < 0;
    }
    return isBack;
}

bool StationHistory::Add(const c_RuMnAlignment& axis, std::uint64_t revision) {
    auto now = std::make_shared<const AxisCourse>(AxisCourse::Of(axis));
    m_changes.clear();
    if (now->elements.empty() && !m_states.empty()) now = m_states.back().course;
    const bool isTurned = RunsBack(*now);
    if (isTurned) m_road = std::make_shared<const AxisCourse>(m_road->GetReversed());
    const auto isOfRoad = [&](const CourseElement& one) {
        return std::ranges::any_of(m_road->elements,
                                   [&](const CourseElement& old) { return old.apex.IsEqual(one.apex); });
    };
    const std::size_t count = now->elements.size();
    if (!m_road ||
        (count > 1 && (count >= m_road->elements.size() || !std::ranges::all_of(now->elements, isOfRoad))))
        m_road = now;
    const std::size_t countBefore = m_states.empty() ? 0 : m_states.back().course->elements.size();
    m_isBeingLaid = count > countBefore ? m_isBeingLaid || countBefore < 2 : count < 2;
    const bool wasTurned = !m_states.empty() && m_states.back().isTurned;
    m_states.push_back({revision, std::move(now), wasTurned != isTurned});
    ForgetOldest(m_states);
    return isTurned;
}

auto StationHistory::Follow(double stac, std::uint64_t since) const -> std::optional<Range> {
    const bool isAsRead = m_read != RevisionOfFile && since == RevisionOfFile;
    const auto then = std::ranges::lower_bound(m_states, isAsRead ? m_read : since, {}, &State::revision);
    if (then == m_states.end() || then->revision != (isAsRead ? m_read : since)) return {};
    const State& now = m_states.back();
    const bool isTurned = then->isTurned != now.isTurned;
    auto& change = m_changes[then - m_states.begin()];
    if (!change)
        change = std::make_unique<const CourseChange>(
            isTurned ? std::make_shared<const AxisCourse>(then->course->GetReversed()) : then->course,
            now.course);
    return change->Follow(isTurned ? then->course->GetLength() - stac : stac);
}
