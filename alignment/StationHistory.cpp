#include "alignment/StationHistory.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Apex.h"
#include "alignment/curves/CurveProblems.h"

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

void StationHistory::Begin(const c_RuMnAlignment& axis, std::uint64_t revision) {
    m_read = revision;
    m_edits.clear();
    m_course = CourseOf(axis);
}

void StationHistory::Add(const c_RuMnAlignment& axis, std::uint64_t revision) {
    Course now = CourseOf(axis);
    // An axis that is laid anew is compared with the one that was there.
    Edit edit =
        now.empty() || m_course.empty() ? Edit{.from = Infinity, .to = Infinity} : EditBetween(m_course, now);
    edit.revision = revision;
    m_edits.push_back(edit);
    if (!now.empty()) m_course = std::move(now);
}

// --- Following

double StationHistory::Edit::Follow(double stac, double between) const {
    if (stac < from) return stac + shiftBelow;
    return stac > to ? stac + shiftAbove : between;
}

StationHistory::Range StationHistory::Edit::Follow(const Range& range) const {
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
