#include "alignment/StationHistory.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Apex.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/positions/AxisEnd.h"
#include "platform/geometry/Curves.h"

#include <limits>

namespace {

constexpr double Infinity = std::numeric_limits<double>::infinity();

// Within these metres a road still runs beside the one that was there.
constexpr double Beside = 20;

// Whether two straights from one point run the same way, to a tenth of a millimetre in a kilometre.
bool RunTogether(const AcGeVector2d& a, const AcGeVector2d& b) {
    constexpr double SameDirection = 1e-7;
    return a.dot(b) > 0 && std::abs(a.cross(b)) < SameDirection * a.length() * b.length();
}

// Of an end of a road, which leads on to the next apex.
bool MovesAside(const c_Point2d& end, const c_Point2d& to, const c_Point2d& next) {
    const AcGeVector2d road = AcGePoint2d(next) - AcGePoint2d(end), way = AcGePoint2d(to) - AcGePoint2d(end);
    return std::abs(road.cross(way)) > std::abs(road.dot(way));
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
    if (head.isWhole)
        return {.from = lengthBefore,
                .to = lengthBefore,
                .rangeFrom = lengthBefore,
                .rangeTo = lengthBefore,
                .goesOnTo = shift > 0 ? lengthNow : 0};
    const Course beforeBack = Reversed(before), nowBack = Reversed(now);
    const Common tail = Compare(beforeBack, nowBack);
    if (tail.isWhole)
        return {.shiftBelow = shift,
                .shiftAbove = shift,
                .rangeFrom = shift,
                .rangeTo = shift,
                .goesOnBefore = shift > 0};

    const double headEnd = head.length, tailStart = std::max(lengthBefore - tail.length, headEnd);
    Edit edit{.from = headEnd + StationTolerance,
              .to = tailStart - StationTolerance,
              .shiftAbove = shift,
              .rangeFrom = headEnd,
              .rangeTo = std::max(lengthNow - tail.length, headEnd)};
    const auto goesOn = [](const Course& then, const Course& next, std::size_t same) {
        return then.size() == same + 1 && next.size() > same + 1 && then[same].apex.IsEqual(next[same].apex);
    };
    // How far what stood before the old end may have come: on the curve that its apex has become, if the road
    // goes on from there. An end that was only tied in leaves it about where it was.
    const auto reachOf = [&](const Course& then, const Course& next, std::size_t same) {
        if (goesOn(then, next, same)) return next[same].stac + next[same].length;
        const double moved = then.back().apex.GetDistanceTo(next.back().apex);
        return moved < Beside ? LengthOf(next) + moved : Infinity;
    };
    // What stands right on an end stays there when that is moved to the side.
    const auto takesAlong = [](const Course& then, const Course& next) {
        return then.size() == next.size() && then.size() > 1 &&
               MovesAside(then[0].apex, next[0].apex, then[1].apex);
    };
    const auto apexOnStraight = [](const Element& curve) {
        return curve.stac + curve.length - curve.apex.GetDistanceTo(curve.end);
    };
    if (before.size() == now.size())
        for (std::size_t i = head.elements; i + std::max<std::size_t>(tail.elements, 1) < now.size(); ++i)
            edit.straights.emplace_back(before[i].stac + before[i].length,
                                        apexOnStraight(now[i]) - apexOnStraight(before[i]));
    // The first straight swings about its other apex.
    const auto apexInFront = [](const Element& curve) {
        return curve.stac + curve.apex.GetDistanceTo(curve.start);
    };
    if (head.elements == 0 && !edit.straights.empty() && now.size() > 1 &&
        now[1].apex.IsEqual(before[1].apex))
        edit.straights.front().second = apexInFront(now[1]) - apexInFront(before[1]);
    // What had waited beyond an end goes on waiting when that is moved.
    if (head.elements == 0) {
        edit.from = -StationTolerance;
        edit.rangeFrom = lengthNow - reachOf(beforeBack, nowBack, tail.elements);
        edit.shiftBelow = tail.elements == 0 ? 0 : shift;
        edit.goesOnBefore = goesOn(beforeBack, nowBack, tail.elements);
        if (takesAlong(before, now)) edit.from = LostInShowing, edit.shiftBelow = 0;
    }
    if (tail.elements == 0) {
        edit.to = lengthBefore + StationTolerance;
        edit.rangeTo = reachOf(before, now, head.elements);
        edit.shiftAbove = 0;
        if (goesOn(before, now, head.elements)) edit.goesOnTo = lengthNow;
        if (takesAlong(beforeBack, nowBack)) edit.to = lengthBefore - LostInShowing, edit.shiftAbove = shift;
    }
    return edit;
}

bool StationHistory::IsLaidAnew(const Course& before, const Course& now) {
    return Compare(before, now).elements == 0 && Compare(Reversed(before), Reversed(now)).elements == 0;
}

// Only a road that is laid anew can: from its first straight on, or all at once.
bool StationHistory::RunsBack(const Course& now) const {
    if (now.size() < 2 || !(m_course.size() == 1 || IsLaidAnew(m_course, now))) return false;
    const AcGePoint2d first = now[0].apex, second = now[1].apex;
    const AcGePoint2d middle = first + (second - first) * 0.5;
    double nearest = Beside;
    bool isBack = false;
    for (std::size_t i = 0; i + 1 < m_road.size(); ++i) {
        const AcGeLineSeg2d straight(m_road[i].apex, m_road[i + 1].apex);
        const double distance = straight.closestPoint(middle).point.distanceTo(middle);
        const double along = straight.direction().normal().dot((second - first).normal());
        const bool isCrossed = std::abs(along) < 0.7;  // by another leg of a road that leads over itself
        if (distance >= nearest || isCrossed) continue;
        nearest = distance;
        isBack = along < 0;
    }
    return isBack;
}

void StationHistory::Begin(const c_RuMnAlignment& axis, std::uint64_t revision) {
    m_read = revision;
    m_edits.clear();
    m_course = m_road = CourseOf(axis);
    m_startOfRoad = 0;
    m_isBeingLaid = false;
}

bool StationHistory::Add(const c_RuMnAlignment& axis, std::uint64_t revision) {
    Course now = CourseOf(axis);
    const bool isTurned = RunsBack(now);
    const auto isOfRoad = [&](const Element& one) {
        return std::ranges::any_of(m_road, [&](const Element& old) { return old.apex.IsEqual(one.apex); });
    };
    const bool isPartOfRoad = std::ranges::all_of(now, isOfRoad);
    // Where a file has no more of the road than an apex, all that waits for it is looked for in the plan.
    const bool isRoadUnknown = m_road.size() < 2 && now.size() > 1;
    Edit edit{.from = Infinity, .to = Infinity};
    if (isRoadUnknown) {
        edit.laidAnewFrom = 0;
    } else if (!now.empty() && !m_course.empty()) {
        if (isTurned || IsLaidAnew(m_course, now))
            edit.laidAnewFrom = m_startOfRoad + (isTurned ? LengthOf(m_road) : 0);
        else
            edit = EditBetween(m_course, now);
    }
    m_isBeingLaid = edit.laidAnewFrom || (m_isBeingLaid && (edit.goesOnBefore || edit.goesOnTo > 0));
    if (isPartOfRoad) edit.goesOnBefore = false, edit.goesOnTo = 0;
    edit.isTurned = isTurned;
    edit.revision = revision;
    m_edits.push_back(edit);
    m_startOfRoad = edit.laidAnewFrom ? 0 : edit.Follow(m_startOfRoad, m_startOfRoad + edit.shiftBelow);

    if (isTurned) m_road = Reversed(m_road);
    if (now.size() > 1 && (now.size() >= m_road.size() || !isPartOfRoad)) {
        m_road = now;
        m_startOfRoad = 0;
    }
    if (!now.empty()) m_course = std::move(now);
    return isTurned;
}

// --- Following

double StationHistory::Edit::Follow(double stac, double between) const {
    if (stac < from) return stac + shiftBelow;
    return stac > to ? stac + shiftAbove : between;
}

double StationHistory::Edit::ShiftBetween(double stac) const {
    double shift = shiftBelow;
    for (const auto& [end, moved] : straights)
        if (end <= stac) shift = moved;
    return shift;
}

StationHistory::Range StationHistory::Edit::Follow(const Range& range) const {
    // Laid by hand, it may well run a little beside what was there.
    if (laidAnewFrom)
        return {-Infinity, Infinity, isTurned ? *laidAnewFrom - range.kept : range.kept - *laidAnewFrom};
    Range now{Follow(range.from, rangeFrom), Follow(range.to, rangeTo),
              Follow(range.kept, range.kept + ShiftBetween(range.kept))};
    // An end that has moved leaves what stands in front of the last curve, or behind the first, where it was.
    if (range.kept < from && range.to < Infinity) now.to = std::min(now.to, range.to + shiftBelow);
    if (range.kept > to && range.from > -Infinity) now.from = std::max(now.from, range.from + shiftAbove);
    if (goesOnBefore && range.kept < from && now.kept >= 0)
        now = {-Infinity, std::max(now.to, rangeTo), now.kept};
    if (goesOnTo > 0 && range.kept > to && now.kept <= goesOnTo)
        now = {std::min(now.from, rangeFrom), Infinity, now.kept};
    return now;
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
