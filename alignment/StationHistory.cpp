#include "alignment/StationHistory.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Apex.h"
#include "alignment/curves/CurveProblems.h"
#include "platform/geometry/Curves.h"

#include <limits>

namespace {

constexpr double Infinity = std::numeric_limits<double>::infinity();

// Whether two straights from one point run the same way, to a tenth of a millimetre in a kilometre.
bool RunTogether(const AcGeVector2d& a, const AcGeVector2d& b) {
    constexpr double SameDirection = 1e-7;
    return a.dot(b) > 0 && std::abs(a.cross(b)) < SameDirection * a.length() * b.length();
}

}  // namespace

bool StationHistory::Range::IsOpen() const {
    return from == -Infinity || to == Infinity;
}

// --- What an edit was

StationHistory::Course StationHistory::CourseOf(const c_RuMnAlignment& axis) {
    Course course;
    for (const c_RuMnKrivina& curve : axis.Items()) {
        if (curve.GetType() != CurveKind::HorizontalCurve) return {};
        Element element{.stac = curve.GetStac(), .length = curve.GetLength()};
        if (!curve.GetZacetek(element.start) || !curve.GetKonec(element.end)) return {};
        element.apex = ApexOf(&curve).value_or(element.start);
        course.push_back(element);
    }
    return course;
}

double StationHistory::LengthOf(const Course& course) {
    return course.empty() ? 0 : course.back().stac + course.back().length;
}

StationHistory::Course StationHistory::Reversed(const Course& course) {
    const double length = LengthOf(course);
    Course reversed;
    for (const Element& one : course | std::views::reverse)
        reversed.push_back({one.end, one.start, one.apex, length - one.stac - one.length, one.length});
    return reversed;
}

StationHistory::Common StationHistory::Compare(const Course& before, const Course& now) {
    const auto isSame = [](const Element& a, const Element& b) {
        return a.start.IsEqual(b.start) && a.end.IsEqual(b.end) &&
               std::abs(a.length - b.length) < StationTolerance;
    };
    const std::size_t same = std::ranges::mismatch(before, now, isSame).in1 - before.begin();
    if (same == 0) return {};
    const double length = now[same - 1].stac + now[same - 1].length;
    if (same == before.size() || same == now.size()) return {same, length, true};

    // The straight up to the first element that differs may be common too. It aims at that one's apex.
    const c_Point2d& from = now[same - 1].end;
    const auto wayTo = [&](const Element& next) {
        const bool hasStraight = from.GetDistanceTo(next.start) > ShortestStraight;
        return AcGePoint2d(hasStraight ? next.start : next.apex) - AcGePoint2d(from);
    };
    const Element &then = before[same], &next = now[same];
    if (!RunTogether(wayTo(then), wayTo(next))) return {same, length, false};
    const bool isLast = now.size() == same + 1 && (next.length == 0 || before.size() > now.size());
    return {same, length + std::min(from.GetDistanceTo(then.start), from.GetDistanceTo(next.start)), isLast};
}

StationHistory::Edit StationHistory::EditBetween(const Course& before, const Course& now) {
    const double lengthBefore = LengthOf(before), lengthNow = LengthOf(now), shift = lengthNow - lengthBefore;
    const Common head = Compare(before, now);
    if (head.isWhole) return {.from = Infinity, .to = Infinity};
    const Course beforeBack = Reversed(before), nowBack = Reversed(now);
    const Common tail = Compare(beforeBack, nowBack);
    if (tail.isWhole) return {.from = -Infinity, .to = -Infinity, .shiftBelow = shift, .shiftAbove = shift};

    const double headEnd = head.length, tailStart = std::max(lengthBefore - tail.length, headEnd);
    Edit edit{.from = headEnd + StationTolerance,
              .to = tailStart - StationTolerance,
              .shiftAbove = shift,
              .rangeFrom = headEnd,
              .rangeTo = std::max(lengthNow - tail.length, headEnd)};
    // How far what stood before the old end may have come: on the curve that its apex has become, if the road
    // goes on from there.
    const auto reachOf = [](const Course& then, const Course& next, std::size_t same) {
        const bool goesOn = then.size() == same + 1 && next.size() > same + 1;
        if (!goesOn || !then[same].apex.IsEqual(next[same].apex)) return Infinity;
        return next[same].stac + next[same].length;
    };
    // What had waited beyond an end goes on waiting when that is moved.
    if (head.elements == 0) {
        edit.from = -StationTolerance;
        edit.rangeFrom = lengthNow - reachOf(beforeBack, nowBack, tail.elements);
        edit.shiftBelow = tail.elements == 0 ? 0 : shift;
    }
    if (tail.elements == 0) {
        edit.to = lengthBefore + StationTolerance;
        edit.rangeTo = reachOf(before, now, head.elements);
        edit.shiftAbove = 0;
    }
    return edit;
}

// Only a road that is laid anew can: from its first straight on, or all at once.
bool StationHistory::RunsBack(const Course& now) const {
    constexpr double Beside = 20;
    const bool isLaidAnew =
        m_course.size() == 1 ||
        (Compare(m_course, now).elements == 0 && Compare(Reversed(m_course), Reversed(now)).elements == 0);
    if (now.size() < 2 || !isLaidAnew) return false;
    const AcGePoint2d first = now[0].apex, second = now[1].apex;
    const AcGePoint2d middle = first + (second - first) * 0.5;
    double nearest = Beside;
    bool isBack = false;
    for (std::size_t i = 0; i + 1 < m_road.size(); ++i) {
        const AcGeLineSeg2d straight(m_road[i].apex, m_road[i + 1].apex);
        const double distance = straight.closestPoint(middle).point.distanceTo(middle);
        if (distance >= nearest) continue;
        nearest = distance;
        isBack = straight.direction().dot(second - first) < 0;
    }
    return isBack;
}

void StationHistory::Begin(const c_RuMnAlignment& axis, std::uint64_t revision) {
    m_read = revision;
    m_edits.clear();
    m_course = m_road = CourseOf(axis);
}

bool StationHistory::Add(const c_RuMnAlignment& axis, std::uint64_t revision) {
    Course now = CourseOf(axis);
    const bool isTurned = RunsBack(now);
    // An axis that is laid anew is compared with the one that was there.
    Edit edit{.from = Infinity, .to = Infinity};
    if (!now.empty() && !m_course.empty()) edit = EditBetween(isTurned ? Reversed(m_course) : m_course, now);
    if (isTurned) edit.turnedAbout = LengthOf(m_course);
    edit.revision = revision;
    m_edits.push_back(edit);

    if (isTurned) m_road = Reversed(m_road);
    const auto isOfRoad = [&](const Element& one) {
        return std::ranges::any_of(m_road, [&](const Element& old) { return old.apex.IsEqual(one.apex); });
    };
    if (now.size() > 1 && (now.size() >= m_road.size() || !std::ranges::all_of(now, isOfRoad))) m_road = now;
    if (!now.empty()) m_course = std::move(now);
    return isTurned;
}

// --- Following

double StationHistory::Edit::Follow(double stac, double between) const {
    if (stac < from) return stac + shiftBelow;
    return stac > to ? stac + shiftAbove : between;
}

StationHistory::Range StationHistory::Edit::Follow(const Range& range) const {
    // Laid by hand, it may well run a little beside what was there.
    if (turnedAbout) {
        const double back = *turnedAbout - range.kept;
        return {-Infinity, Infinity, Follow(back, back + shiftBelow)};
    }
    return {Follow(range.from, rangeFrom), Follow(range.to, rangeTo),
            Follow(range.kept, range.kept + shiftBelow)};
}

std::optional<StationHistory::Range> StationHistory::Follow(double stac, std::uint64_t since) const {
    auto next = m_edits.begin();
    const bool isAsRead = m_read != RevisionOfFile && (since == RevisionOfFile || since == m_read);
    if (!isAsRead) {
        next = std::ranges::lower_bound(m_edits, since, {}, &Edit::revision);
        if (next == m_edits.end() || next->revision != since) return {};
        ++next;
    }
    Range range{stac, stac, stac};
    for (; next != m_edits.end(); ++next) range = next->Follow(range);
    return range;
}
