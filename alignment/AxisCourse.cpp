#include "alignment/AxisCourse.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Apex.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/positions/AxisEnd.h"

#include <limits>

namespace {

constexpr double Infinity = std::numeric_limits<double>::infinity();

AcGeVector2d Way(const c_Point2d& from, const c_Point2d& to) {
    return AcGePoint2d(to) - AcGePoint2d(from);
}

bool IsSame(const CourseElement& a, const CourseElement& b) {
    return a.start.IsEqual(b.start) && a.end.IsEqual(b.end) &&
           std::abs(a.length - b.length) < StationTolerance;
}

// By as much as a point nearby has moved along the road; a rounding error is no move.
double Moved(double stac, double from, double to) {
    return std::abs(to - from) < StationTolerance ? stac : stac + to - from;
}

struct Straight {
    AcGePoint2d start;
    AcGeVector2d direction;
    double stac = 0;
    double length = 0;

    bool Contains(double there) const { return there >= stac && there <= stac + length; }
};

// From the element of that index to the next. Where their curves meet, it is the tangent.
Straight StraightBehind(const AxisCourse& course, int index) {
    const CourseElement &element = course.elements[index], &next = course.elements[index + 1];
    const double length = element.end.GetDistanceTo(next.start);
    const AcGeVector2d way = Way(element.end, length > ShortestStraight ? next.start : next.apex);
    return {element.end, way.normal(), element.EndStac(), length};
}

// To a tenth of a millimetre in a kilometre.
bool LieOnOneLine(const Straight& a, const Straight& b) {
    constexpr double SameDirection = 1e-7;
    return std::min(a.length, b.length) > ShortestStraight && a.direction.dot(b.direction) > 0 &&
           std::abs(a.direction.cross(b.direction)) < SameDirection &&
           std::abs(a.direction.cross(b.start - a.start)) < StationTolerance;
}

// The new station of a place that goes along when one straight swings onto the other, about the point where
// they cross. That lies far off when they have hardly turned, and isn't needed.
double Swing(const Straight& then, const Straight& now, double stac) {
    const double along = stac - then.stac;
    const AcGeVector2d way = then.start + then.direction * along - now.start;
    const double turn = std::atan2(now.direction.cross(then.direction), now.direction.dot(then.direction));
    const double there = way.dot(now.direction) + now.direction.cross(way) * std::tan(turn / 2);
    return Moved(stac, then.stac, now.stac + there - along);
}

StationHistory::Range Exactly(double stac) {
    return {stac, stac, stac};
}

}  // namespace

AxisCourse AxisCourse::Of(const c_RuMnAlignment& axis) {
    AxisCourse course;
    for (const c_RuMnKrivina& curve : axis.Items()) {
        if (curve.GetType() != CurveKind::HorizontalCurve) return {};
        CourseElement element{
            .id = curve.GetId().GetId(), .stac = curve.GetStac(), .length = curve.GetLength()};
        if (!curve.GetZacetek(element.start) || !curve.GetKonec(element.end)) return {};
        element.apex = ApexOf(&curve).value_or(element.start);
        course.elements.push_back(element);
    }
    return course;
}

AxisCourse AxisCourse::GetReversed() const {
    AxisCourse reversed;
    for (const CourseElement& one : elements | std::views::reverse)
        reversed.elements.push_back(
            {one.id, one.end, one.start, one.apex, GetLength() - one.EndStac(), one.length});
    return reversed;
}

CourseChange::CourseChange(std::shared_ptr<const AxisCourse> then, std::shared_ptr<const AxisCourse> now)
    : m_then(std::move(then)), m_now(std::move(now)) {
    FindPartners();
    FindLimits();
}

// An apex that was moved is still the same. One that was deleted and laid again is where it was. Of those
// that are left between two such, as many as there were are the same, too, laid a little beside.
void CourseChange::FindPartners() {
    const auto &then = m_then->elements, &now = m_now->elements;
    const int count = static_cast<int>(then.size());
    m_partners.assign(count, None);
    for (int i = 0, next = 0; i < count; ++i) {
        if (then[i].id == 0) continue;
        const auto found = std::ranges::find(now.begin() + next, now.end(), then[i].id, &CourseElement::id);
        if (found == now.end()) continue;
        m_partners[i] = static_cast<int>(found - now.begin());
        next = m_partners[i] + 1;
    }
    for (int from = 0, fromNow = 0; from <= count; ++from) {
        const auto known = std::ranges::find_if(m_partners.begin() + from, m_partners.end(),
                                                [](int partner) { return partner != None; });
        const int to = static_cast<int>(known - m_partners.begin());
        const int toNow = known == m_partners.end() ? static_cast<int>(now.size()) : *known;
        FindPartnersBetween(from, to, fromNow, toNow);
        from = to;
        fromNow = toNow + 1;
    }
}

void CourseChange::FindPartnersBetween(int from, int to, int fromNow, int toNow) {
    const auto isSameApex = [&](int then, int now) {
        return m_then->elements[then].apex.IsEqual(m_now->elements[now].apex);
    };
    while (from < to && fromNow < toNow && isSameApex(from, fromNow)) m_partners[from++] = fromNow++;
    while (from < to && fromNow < toNow && isSameApex(to - 1, toNow - 1)) m_partners[--to] = --toNow;
    if (to - from != toNow - fromNow) return;
    while (from < to) m_partners[from++] = fromNow++;
}

void CourseChange::FindLimits() {
    const auto &then = m_then->elements, &now = m_now->elements;
    m_from.assign(then.size(), -Infinity);
    m_to.assign(then.size(), Infinity);
    for (std::size_t i = 0; i < then.size(); ++i) {
        if (m_partners[i] == None) continue;
        const CourseElement& partner = now[m_partners[i]];
        m_from[i] = partner.stac - GetWayOf(i);
        m_to[i] = partner.EndStac() + GetWayOf(i);
    }
    for (std::size_t i = 1; i < then.size(); ++i) m_from[i] = std::max(m_from[i], m_from[i - 1]);
    for (std::size_t i = then.size(); i-- > 1;) m_to[i - 1] = std::min(m_to[i - 1], m_to[i]);
}

StationHistory::Range CourseChange::Follow(double stac) const {
    if (const auto there = FollowEnd(stac)) return Exactly(*there);
    if (const auto there = FollowCutOff(stac)) return Exactly(*there);

    const auto& then = m_then->elements;
    const int count = static_cast<int>(then.size());
    if (count < 2) return FindRange(None, count, stac);
    if (stac < 0 || stac > m_then->GetLength()) return FollowWaiting(stac);
    const auto next = std::ranges::upper_bound(then, stac, {}, &CourseElement::stac);
    const int index = static_cast<int>(next - then.begin()) - 1;
    const CourseElement& curve = then[index];
    const bool isEnd = curve.length == 0 && (index == 0 || index == count - 1);
    if (isEnd || stac > curve.EndStac()) return FollowStraight(std::min(index, count - 2), stac);

    const int partner = m_partners[index];
    if (partner != None && IsSame(curve, m_now->elements[partner]))
        return Exactly(Moved(stac, curve.stac, m_now->elements[partner].stac));
    return FindRange(index - 1, index + 1, stac);
}

// What stands right on an end stays there when that is moved to the side.
std::optional<double> CourseChange::FollowEnd(double stac) const {
    const auto &then = m_then->elements, &now = m_now->elements;
    if (then.size() < 2 || now.size() < 2) return {};
    const auto isMovedAside = [](const CourseElement& end, const CourseElement& next,
                                 const CourseElement& to) {
        const AcGeVector2d road = Way(end.apex, next.apex), way = Way(end.apex, to.apex);
        return std::abs(road.cross(way)) >= std::abs(road.dot(way));
    };
    if (std::abs(stac) < LostInShowing && m_partners.front() == 0 &&
        isMovedAside(then.front(), then[1], now.front()))
        return 0;
    if (std::abs(stac - m_then->GetLength()) < LostInShowing &&
        m_partners.back() == static_cast<int>(now.size()) - 1 &&
        isMovedAside(then.back(), then[then.size() - 2], now.back()))
        return m_now->GetLength();
    return {};
}

// Where the road now ends with an apex behind which it led on, or begins with one, the rest waits.
std::optional<double> CourseChange::FollowCutOff(double stac) const {
    const auto& then = m_then->elements;
    const int count = static_cast<int>(then.size()), lastNow = static_cast<int>(m_now->elements.size()) - 1;
    for (int i = 0; i < count; ++i) {
        if (m_partners[i] == None) continue;
        if (m_partners[i] == lastNow && i + 1 < count && stac >= then[i].stac) return KeepBehind(i, stac);
        if (m_partners[i] == 0 && i > 0 && stac <= then[i].EndStac()) return KeepBefore(i, stac);
    }
    return {};
}

// Where an end of the road has swung aside, what stands on the straight up to there can swing along.
StationHistory::Range CourseChange::FollowStraight(int index, double stac) const {
    Range range = FindRange(index, index + 1, stac);
    if (!IsStillStraight(index)) return range;
    const int partner = m_partners[index];
    const Straight then = StraightBehind(*m_then, index), now = StraightBehind(*m_now, partner);
    const bool isFirst = partner == 0, isLast = partner + 2 == static_cast<int>(m_now->elements.size());
    range.kept = Swing(then, now, stac);
    const bool isCutOff = (isFirst && range.kept < 0) || (isLast && range.kept > m_now->GetLength());
    if (LieOnOneLine(then, now) && (isCutOff || now.Contains(range.kept))) return Exactly(range.kept);
    const double start = GetWayOf(index), end = GetWayOf(index + 1);
    range.canSwing = (isFirst && start > end) || (isLast && end > start);
    return range;
}

// What was cut off before goes on waiting until the road reaches so far again.
StationHistory::Range CourseChange::FollowWaiting(double stac) const {
    const int count = static_cast<int>(m_then->elements.size()), index = stac < 0 ? 0 : count - 2;
    const int partner = m_partners[index], countNow = static_cast<int>(m_now->elements.size());
    const CourseElement& end = stac < 0 ? m_then->elements.front() : m_then->elements.back();
    Range range = stac < 0 ? FindRange(None, 0, stac) : FindRange(count - 1, count, stac);
    if (end.length == 0 && IsStillStraight(index) && partner == (stac < 0 ? 0 : countNow - 2))
        range.kept = Swing(StraightBehind(*m_then, index), StraightBehind(*m_now, partner), stac);
    const bool waits = stac < 0 ? range.kept < 0 : range.kept > m_now->GetLength();
    return waits ? Exactly(range.kept) : range;
}

// Between two elements of the old road, or beyond an end of it.
StationHistory::Range CourseChange::FindRange(int before, int behind, double stac) const {
    const int count = static_cast<int>(m_partners.size());
    Range range{.from = before == None ? -Infinity : m_from[before],
                .to = behind == count ? Infinity : m_to[behind],
                .kept = stac};
    range.canSwing = range.from == -Infinity || range.to == Infinity;
    if (range.from > -Infinity) {
        while (m_partners[before] == None) --before;
        range.kept = KeepBehind(before, stac);
    } else if (range.to < Infinity) {
        while (m_partners[behind] == None) ++behind;
        range.kept = KeepBefore(behind, stac);
    }
    return range;
}

double CourseChange::KeepBehind(int index, double stac) const {
    const CourseElement &then = m_then->elements[index], &now = m_now->elements[m_partners[index]];
    return Moved(stac, then.stac + then.apex.GetDistanceTo(then.start),
                 now.stac + now.apex.GetDistanceTo(now.start));
}

double CourseChange::KeepBefore(int index, double stac) const {
    const CourseElement &then = m_then->elements[index], &now = m_now->elements[m_partners[index]];
    return Moved(stac, then.EndStac() - then.apex.GetDistanceTo(then.end),
                 now.EndStac() - now.apex.GetDistanceTo(now.end));
}

bool CourseChange::IsStillStraight(int index) const {
    return m_partners[index] != None && m_partners[index + 1] == m_partners[index] + 1;
}

double CourseChange::GetWayOf(int index) const {
    return m_then->elements[index].apex.GetDistanceTo(m_now->elements[m_partners[index]].apex);
}
