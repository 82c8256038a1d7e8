#include "alignment/AxisCourse.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Apex.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/positions/AxisEnd.h"
#include "platform/geometry/Curves.h"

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

// Whether the curve is long enough to lead round more than half a circle, and have its apex behind it: seen
// from the straights, before its end and behind its start. A sharp hairpin with long transitions is, too.
bool MayLeadRound(const CourseElement& curve) {
    const double halfChord = curve.start.GetDistanceTo(curve.end) / 2;
    const double tangent = (curve.start.GetDistanceTo(curve.apex) + curve.apex.GetDistanceTo(curve.end)) / 2;
    if (tangent <= halfChord) return false;
    const double radius = halfChord / std::sqrt(1 - std::pow(halfChord / tangent, 2));
    return curve.length > std::numbers::pi * radius;
}

// Where a curve reaches over the next one, or beyond an end, the way from one to the next leads back: the
// direction in which the road runs there.
std::optional<AcGeVector2d> WayOfOverlap(const CourseElement& curve, const CourseElement& next) {
    const AcGeVector2d way = Way(curve.end, next.start);
    if (way.length() <= ShortestStraight) return {};
    for (const auto& [one, tangent] :
         {std::pair(&curve, Way(curve.apex, curve.end)), std::pair(&next, Way(next.start, next.apex))})
        if (one->length > 0 && !MayLeadRound(*one) && way.dot(tangent) < 0) return tangent;
    return {};
}

// From the element of that index to the next. Where their curves meet, it is the tangent.
Straight StraightBehind(const AxisCourse& course, int index) {
    const CourseElement &element = course.elements[index], &next = course.elements[index + 1];
    const double length = element.end.GetDistanceTo(next.start);
    const AcGeVector2d way = Way(element.end, length > ShortestStraight ? next.start : next.apex);
    return {element.end, WayOfOverlap(element, next).value_or(way).normal(), element.EndStac(), length};
}

bool HasHardlyTurned(const AcGeVector2d& then, const AcGeVector2d& now) {
    return std::abs(then.cross(now)) < 0.1 * then.dot(now);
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

// Of a station counted along the straight behind the element of that index, and its tangents: what the curves
// there take of these is theirs, up to the middle of each.
double OnCurveBeside(const AxisCourse& course, int index, double stac) {
    const CourseElement &before = course.elements[index], &behind = course.elements[index + 1];
    const auto share = [](double way, const c_Point2d& apex, const c_Point2d& tangentPoint, double length) {
        return length / 2 * std::min(way / apex.GetDistanceTo(tangentPoint), 1.0);
    };
    if (before.length > 0 && stac < before.EndStac())
        return before.EndStac() - share(before.EndStac() - stac, before.apex, before.end, before.length);
    if (behind.length > 0 && stac > behind.stac)
        return behind.stac + share(stac - behind.stac, behind.apex, behind.start, behind.length);
    return stac;
}

// The straights of a road, and its curves as two chords each.
std::vector<Straight> ChordsOf(const AxisCourse& course) {
    std::vector<Straight> chords;
    const auto add = [&](const AcGePoint2d& from, const AcGePoint2d& to, double stac) {
        if (from.distanceTo(to) > ShortestStraight)
            chords.push_back({from, (to - from).normal(), stac, from.distanceTo(to)});
    };
    const CourseElement* before = nullptr;
    for (const CourseElement& one : course.elements) {
        if (before) add(before->end, one.start, before->EndStac());
        before = &one;
        const AcGePoint2d start = one.start, end = one.end, apex = one.apex,
                          half = start + (end - start) * 0.5;
        const double chord = start.distanceTo(end), tangents = start.distanceTo(apex) + apex.distanceTo(end);
        if (one.length == 0) continue;
        const AcGePoint2d middle = half + (apex - half) * (chord / (chord + tangents));
        add(start, middle, one.stac);
        add(middle, end, one.stac + one.length / 2);
    }
    return chords;
}

// Where the road runs beside the point, and doesn't only cross the other one there.
std::optional<double> StationBeside(const std::vector<Straight>& chords, const AcGePoint2d& point,
                                    const AcGeVector2d& direction) {
    std::optional<double> stac;
    double nearest = BesideRoad;
    for (const Straight& chord : chords) {
        const AcGeVector2d way = point - chord.start;
        const double ahead = chord.direction.dot(way), aside = std::abs(chord.direction.cross(way));
        const bool isBeside = ahead >= 0 && ahead <= chord.length && chord.direction.dot(direction) > 0.7;
        if (!isBeside || aside >= nearest) continue;
        nearest = aside;
        stac = chord.stac + ahead;
    }
    return stac;
}

// Two roads of as many apexes, each of them nearer to its own than to the next one.
bool LieSideBySide(const AxisCourse& a, const AxisCourse& b) {
    for (std::size_t i = 1; i < a.elements.size(); ++i) {
        const double half = a.elements[i - 1].apex.GetDistanceTo(a.elements[i].apex) / 2;
        for (const std::size_t end : {i - 1, i})
            if (a.elements[end].apex.GetDistanceTo(b.elements[end].apex) >= half) return false;
    }
    return true;
}

StationHistory::Trace Exactly(double stac) {
    return {stac};
}

// The straights beside it tell. Where it meets another curve, there is none.
bool HasApexBehind(const AxisCourse& course, int index) {
    const auto& elements = course.elements;
    const CourseElement& curve = elements[index];
    if (!MayLeadRound(curve)) return false;
    const auto leadsBack = [](const AcGeVector2d& straight, const AcGeVector2d& tangent) {
        return straight.length() > ShortestStraight && straight.dot(tangent) < 0;
    };
    return (index > 0 &&
            leadsBack(Way(elements[index - 1].end, curve.start), Way(curve.start, curve.apex))) ||
           (index + 1 < std::ssize(elements) &&
            leadsBack(Way(curve.end, elements[index + 1].start), Way(curve.apex, curve.end)));
}

// As on an arc between the same straights.
CoursePoint PointOnCurve(const AxisCourse& course, int index, double share) {
    const CourseElement& curve = course.elements[index];
    const double sign = HasApexBehind(course, index) ? -1 : 1;
    const AcGeVector2d in = Way(curve.start, curve.apex) * sign, out = Way(curve.apex, curve.end) * sign;
    double turn = std::atan2(in.cross(out), in.dot(out));
    if (sign < 0) turn -= std::copysign(2 * std::numbers::pi, turn);
    const double whole = std::sin(turn / 2);
    if (std::abs(whole) < PointTolerance)
        return {AcGePoint2d(curve.start) + Way(curve.start, curve.end) * share};
    const double ofStart = std::pow(std::sin(turn / 2 * (1 - share)) / whole, 2),
                 ofEnd = std::pow(std::sin(turn / 2 * share) / whole, 2);
    const AcGePoint2d point =
        AcGePoint2d(curve.apex) + Way(curve.apex, curve.start) * ofStart + Way(curve.apex, curve.end) * ofEnd;
    return {point, in.angle() + turn * share};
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

bool AxisCourse::Reaches(double stac) const {
    return stac >= -LostInShowing && stac <= GetLength() + LostInShowing;
}

bool AxisCourse::RunsAs(const AxisCourse& other) const {
    return std::ranges::equal(elements, other.elements, IsSame);
}

bool AxisCourse::HasApexesOf(const AxisCourse& other) const {
    const auto haveSameApex = [](const CourseElement& a, const CourseElement& b) {
        return a.apex.IsEqual(b.apex);
    };
    return !std::ranges::search(elements, other.elements, haveSameApex).empty();
}

std::optional<double> AxisCourse::GetDirectionOfEnd(double stac) const {
    if (elements.size() < 2) return {};
    const auto direction = [](const CourseElement& from, const CourseElement& to) {
        return Way(from.apex, to.apex).angle();
    };
    if (std::abs(stac) < LostInShowing) return direction(elements[0], elements[1]);
    if (std::abs(stac - GetLength()) < LostInShowing)
        return direction(elements[elements.size() - 2], elements.back());
    return {};
}

AxisCourse AxisCourse::GetReversed() const {
    AxisCourse reversed;
    for (const CourseElement& one : elements | std::views::reverse)
        reversed.elements.push_back(
            {one.id, one.end, one.start, one.apex, GetLength() - one.EndStac(), one.length});
    return reversed;
}

CoursePoint AxisCourse::GetPointAt(double stac) const {
    if (elements.size() < 2) return {elements.empty() ? c_Point2d() : elements.front().apex};
    const auto next = std::ranges::upper_bound(elements, stac, {}, &CourseElement::stac);
    const int index = std::max(0, static_cast<int>(next - elements.begin()) - 1);
    const CourseElement& element = elements[index];
    if (stac >= element.stac && stac < element.EndStac())
        return PointOnCurve(*this, index, (stac - element.stac) / element.length);
    const Straight straight = StraightBehind(*this, std::min(index, static_cast<int>(elements.size()) - 2));
    return {straight.start + straight.direction * (stac - straight.stac), straight.direction.angle()};
}

CourseChange::CourseChange(std::shared_ptr<const AxisCourse> then, std::shared_ptr<const AxisCourse> now)
    : m_then(std::move(then)), m_now(std::move(now)) {
    FindPartners();
    IsAnotherRoad() ? FindPlacesBeside() : FindPlacesOnBoth();
}

// An apex that was moved is still the same. One that was deleted and laid again is where it was. Of those
// that are left between two such, as many as there were are the same, too. So are all of them on a road that
// was laid anew a little beside.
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
    if (IsAnotherRoad() && !LieSideBySide(*m_then, *m_now)) return;
    while (from < to) m_partners[from++] = fromNow++;
}

void CourseChange::FindPlacesOnBoth() {
    for (std::size_t i = 0; i < m_partners.size(); ++i) {
        if (m_partners[i] == None) continue;
        const CourseElement &then = m_then->elements[i], &now = m_now->elements[m_partners[i]];
        m_onBoth.push_back({then.stac, now.stac});
        if (then.length > 0) m_onBoth.push_back({then.EndStac(), now.EndStac()});
    }
}

void CourseChange::FindPlacesBeside() {
    const std::vector<Straight> chordsNow = ChordsOf(*m_now);
    for (const Straight& then : ChordsOf(*m_then)) {
        // A mistyped coordinate makes a very long one.
        const int count = static_cast<int>(std::min(std::ceil(then.length / BesideRoad), 100.0));
        for (int i = 0; i < count; ++i) {
            const double along = then.length * (i + 0.5) / count;
            const auto now = StationBeside(chordsNow, then.start + then.direction * along, then.direction);
            if (now && (m_onBoth.empty() || *now > m_onBoth.back().now))
                m_onBoth.push_back({then.stac + along, *now});
        }
    }
}

StationHistory::Trace CourseChange::Follow(const KnownPlace& place) const {
    Trace trace = FollowChange(place);
    trace.along = GoAlong(place.stac);
    trace.direction = m_then->GetPointAt(place.stac).direction;
    return trace;
}

StationHistory::Trace CourseChange::FollowChange(const KnownPlace& place) const {
    const double stac = place.stac;
    if (const auto there = FollowEnd(place)) return Exactly(*there);
    if (const auto waiting = FollowBeyondEnd(stac)) return *waiting;

    const auto& then = m_then->elements;
    const int count = static_cast<int>(then.size());
    if (count == 0) return {.kept = stac, .isExact = false};
    if (count == 1)
        return {
            .kept = m_partners[0] == None ? stac : KeepBehind(0, stac), .isExact = false, .canSwing = true};
    if (IsAnotherRoad()) {
        if (m_onBoth.empty()) return Exactly(stac);
        const bool isBeside = stac > m_onBoth.front().then && stac < m_onBoth.back().then;
        return {.kept = GoAlong(stac), .isExact = false, .canSwing = !isBeside};
    }
    const auto next = std::ranges::upper_bound(then, stac, {}, &CourseElement::stac);
    const int index = static_cast<int>(next - then.begin()) - 1;
    const CourseElement& curve = then[index];
    const bool isEnd = curve.length == 0 && (index == 0 || index == count - 1);
    if (isEnd || stac > curve.EndStac()) return FollowStraight(std::min(index, count - 2), stac);

    const int partner = m_partners[index];
    if (partner != None && IsSame(curve, m_now->elements[partner]))
        return Exactly(Moved(stac, curve.stac, m_now->elements[partner].stac));
    return FollowBetween(index - 1, index + 1, stac);
}

double CourseChange::Locate(const KnownPlace& place) const {
    const Trace trace = Follow(place);
    if (trace.isExact || !trace.direction) return trace.kept;
    const AcGeVector2d road(std::cos(*trace.direction), std::sin(*trace.direction));
    const auto stac = StationBeside(ChordsOf(*m_now), place.point, road);
    const bool isOnItsLeg = stac && std::abs(*stac - trace.along) < 2 * BesideRoad;
    return isOnItsLeg ? *stac : trace.kept;
}

// Seen from a road of which nothing was left, the nearer one.
bool CourseChange::IsAtLastEnd(const KnownPlace& place) const {
    const auto& now = m_now->elements;
    return m_then->elements.empty()
               ? place.point.GetDistanceTo(now.back().apex) < place.point.GetDistanceTo(now.front().apex)
               : place.stac > m_then->GetLength() / 2;
}

// What stands right on an end stays there when that is moved to the side, goes along with the road, or is
// laid anew there.
std::optional<double> CourseChange::FollowEnd(const KnownPlace& place) const {
    const auto &then = m_then->elements, &now = m_now->elements;
    const auto direction =
        place.directionOfEnd ? place.directionOfEnd : m_then->GetDirectionOfEnd(place.stac);
    if (!direction || now.size() < 2) return {};
    const bool isLast = IsAtLastEnd(place);
    const c_Point2d& end = place.directionOfEnd ? place.point : isLast ? then.back().apex : then.front().apex;
    const AcGeVector2d road(std::cos(*direction), std::sin(*direction));
    const AcGeVector2d way = Way(end, isLast ? now.back().apex : now.front().apex);
    const bool isAside = std::abs(road.cross(way)) >= std::abs(road.dot(way)) - StationTolerance;
    const bool wasCutOff = place.directionOfEnd.has_value();
    if (!(isAside || GoesAlong(way, isLast)) || !IsEndReplaced(end, isLast, wasCutOff)) return {};
    if ((wasCutOff || m_partners[isLast ? then.size() - 1 : 0] == None) && !ReachesAsFar(place.stac, isLast))
        return {};
    return isLast ? m_now->GetLength() : 0;
}

// An end that has moved much as the apex before it: the road has become neither longer nor shorter there. It
// has where both have moved along the last straight, unless more of the road has gone that way. The first of
// its straights that lies across that tells, whatever became of the road behind.
bool CourseChange::GoesAlong(const AcGeVector2d& way, bool isLast) const {
    const auto& then = m_then->elements;
    const int count = static_cast<int>(then.size()), end = isLast ? count - 1 : 0, onwards = isLast ? -1 : 1;
    const double some = way.length() / 4, much = way.length() / 3;
    if (count < 2 || m_partners[end + onwards] == None) return false;
    if ((WayOf(end + onwards) - way).length() >= much) return false;
    int before = end;
    for (int i = end + onwards; i >= 0 && i < count; i += onwards) {
        if (m_partners[i] == None) continue;
        const AcGeVector2d straight = Way(then[before].apex, then[i].apex).normal(), off = WayOf(i) - way;
        if (std::abs(straight.cross(way)) > some) return std::abs(straight.cross(off)) < much;
        if (off.length() >= much) return false;
        before = i;
    }
    return count > 2;
}

std::optional<double> CourseChange::GetWayBesideRoad(const KnownPlace& place) const {
    const auto& now = m_now->elements;
    if (now.empty()) return {};
    const bool isLast = IsAtLastEnd(place);
    const AcGeVector2d way = Way(place.point, isLast ? now.back().apex : now.front().apex);
    if (!GoesAlong(way, isLast)) return {};
    return (way - WayOf(isLast ? static_cast<int>(m_partners.size()) - 2 : 1)).length();
}

// What had been cut off when the old course was read led on from the end that this has.
bool CourseChange::IsEndReplaced(const c_Point2d& end, bool isLast, bool wasCutOff) const {
    const int endNow = isLast ? static_cast<int>(m_now->elements.size()) - 1 : 0;
    const int partner = m_partners.empty() ? None : isLast ? m_partners.back() : m_partners.front();
    if (partner == endNow) return !wasCutOff || LedStraightTo(end, isLast);
    const bool isNew = std::ranges::find(m_partners, endNow) == m_partners.end();
    return isNew && (wasCutOff || partner == None) && !LeadsPast(end, isLast);
}

// A road that is laid anew comes to its end in several steps. What counts is its length from the apex at
// which it leaves the old one: where that is the end of what was left, it has no curve yet.
bool CourseChange::ReachesAsFar(double stac, bool isLast) const {
    const auto &then = m_then->elements, &now = m_now->elements;
    if (then.empty()) return true;
    const double length = m_now->GetLength();
    double leftThen = isLast ? stac : m_then->GetLength() - stac, leftNow = length;
    for (std::size_t i = 0; i < then.size(); ++i) {
        if (m_partners[i] == None) continue;
        const CourseElement &former = then[i], &partner = now[m_partners[i]];
        const double left = isLast ? length - partner.EndStac() + partner.apex.GetDistanceTo(partner.end)
                                   : partner.stac + partner.apex.GetDistanceTo(partner.start);
        if (left <= 0 || left >= leftNow) continue;
        leftNow = left;
        leftThen = isLast ? stac - former.EndStac() + former.apex.GetDistanceTo(former.end)
                          : former.stac + former.apex.GetDistanceTo(former.start) - stac;
    }
    return leftNow > leftThen * 2 / 3;
}

bool CourseChange::LedStraightTo(const c_Point2d& point, bool isLast) const {
    const auto& then = m_then->elements;
    if (then.size() < 2) return false;
    const c_Point2d& end = isLast ? then.back().apex : then.front().apex;
    return HasHardlyTurned(Way(isLast ? then[then.size() - 2].apex : then[1].apex, end), Way(end, point));
}

// Runs beside the point, and on from there.
bool CourseChange::LeadsPast(const c_Point2d& point, bool isLast) const {
    const auto& now = m_now->elements;
    const double toEnd = point.GetDistanceTo(isLast ? now.back().apex : now.front().apex);
    for (std::size_t i = 1; i < now.size(); ++i) {
        const AcGeLineSeg2d straight(now[i - 1].apex, now[i].apex);
        const double distance = straight.closestPoint(point).point.distanceTo(point);
        if (distance < BesideRoad && distance < toEnd / 2) return true;
    }
    return false;
}

// Where the road now ends with an apex behind which it led on, or begins with one, the rest is cut off.
std::optional<StationHistory::Trace> CourseChange::FollowBeyondEnd(double stac) const {
    const auto& then = m_then->elements;
    const int last = static_cast<int>(then.size()) - 1,
              lastNow = static_cast<int>(m_now->elements.size()) - 1;
    for (int i = 0; i <= last; ++i) {
        if (m_partners[i] == None) continue;
        if (m_partners[i] == lastNow && i < last && stac >= then[i].stac) return FollowWaiting(i, true, stac);
        if (m_partners[i] == 0 && i > 0 && stac <= then[i].EndStac()) return FollowWaiting(i, false, stac);
    }
    if (last < 1 || IsAnotherRoad()) return {};
    if (stac < 0) return FollowWaiting(0, false, stac);
    if (stac > m_then->GetLength()) return FollowWaiting(last, true, stac);
    return {};
}

// Where an end of the road has swung aside, what stands on the straight up to there can swing along.
StationHistory::Trace CourseChange::FollowStraight(int index, double stac) const {
    Trace trace = FollowBetween(index, index + 1, stac);
    if (!IsStillStraight(index)) return trace;
    const int partner = m_partners[index];
    const Straight then = StraightBehind(*m_then, index), now = StraightBehind(*m_now, partner);
    const bool isFirst = partner == 0, isLast = partner + 2 == static_cast<int>(m_now->elements.size());
    trace.kept = Swing(then, now, stac);
    const bool isCutOff = (isFirst && trace.kept < 0) || (isLast && trace.kept > m_now->GetLength());
    if (LieOnOneLine(then, now) && (isCutOff || now.Contains(trace.kept))) return Exactly(trace.kept);
    const double start = WayOf(index).length(), end = WayOf(index + 1).length();
    const bool hasTurned = then.direction.dot(now.direction) < std::cos(std::numbers::pi / 9);
    trace.canSwing = hasTurned && ((isFirst && start > end) || (isLast && end > start));
    if (trace.canSwing) trace.kept = OnCurveBeside(*m_now, partner, trace.kept);
    return trace;
}

// What stood beyond that element waits, until the road leads past its place again.
StationHistory::Trace CourseChange::FollowWaiting(int end, bool isLast, double stac) const {
    const double length = m_now->GetLength();
    Trace trace = isLast ? FollowBetween(end, end + 1, stac) : FollowBetween(end - 1, end, stac);
    const double ledOn = m_partners[end] == None ? 0 : GetWayLedOn(end, isLast);
    trace.kept = isLast ? Moved(trace.kept, ledOn, 0) : Moved(trace.kept, 0, ledOn);
    const bool isWaiting = isLast ? trace.kept > length : trace.kept < 0;
    // No road has led there yet: it has its distance along the road, and no place in the plan.
    if (isWaiting || !m_then->Reaches(stac) || ledOn < StationTolerance) return Exactly(trace.kept);
    trace.canSwing = false;  // the end that has swung never held it
    return trace;
}

// How much farther the road reaches with that apex as its end, seen from the last one before that both have.
double CourseChange::GetWayLedOn(int end, bool isLast) const {
    const int count = static_cast<int>(m_partners.size()), back = isLast ? -1 : 1;
    int fixed = end + back;
    while (fixed >= 0 && fixed < count && m_partners[fixed] == None) fixed += back;
    if (fixed < 0 || fixed >= count) return 0;
    const auto straightToEnd = [](const CourseElement& from, const CourseElement& to) {
        const AcGeVector2d way = Way(from.apex, to.apex);
        return Straight{from.apex, way.normal(), 0, way.length()};
    };
    const Straight then = straightToEnd(m_then->elements[fixed], m_then->elements[end]),
                   now = straightToEnd(m_now->elements[m_partners[fixed]], m_now->elements[m_partners[end]]);
    const bool runsBack = then.direction.dot(now.direction) <= 0;
    return runsBack ? 0 : now.length - Swing(then, now, then.length);
}

// Before and behind what both roads have, a place keeps its distance from there. Without any it keeps its
// station.
double CourseChange::GoAlong(double stac) const {
    if (m_onBoth.empty()) return stac;
    const auto next = std::ranges::upper_bound(m_onBoth, stac, {}, &PlaceOnBoth::then);
    if (next == m_onBoth.begin()) return Moved(stac, next->then, next->now);
    const auto before = std::prev(next);
    if (next == m_onBoth.end()) return Moved(stac, before->then, before->now);
    return std::lerp(before->now, next->now, (stac - before->then) / (next->then - before->then));
}

// Between two elements of the old road, or beyond an end of it.
StationHistory::Trace CourseChange::FollowBetween(int before, int behind, double stac) const {
    const int count = static_cast<int>(m_partners.size());
    while (before >= 0 && m_partners[before] == None) --before;
    while (behind < count && m_partners[behind] == None) ++behind;
    return {.kept = before >= 0 ? KeepBehind(before, stac) : KeepBefore(behind, stac),
            .isExact = false,
            .canSwing = before < 0 || behind == count};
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

bool CourseChange::IsAnotherRoad() const {
    return std::ranges::all_of(m_partners, [](int partner) { return partner == None; });
}

bool CourseChange::IsStillStraight(int index) const {
    return m_partners[index] != None && m_partners[index + 1] == m_partners[index] + 1;
}

AcGeVector2d CourseChange::WayOf(int index) const {
    return Way(m_then->elements[index].apex, m_now->elements[m_partners[index]].apex);
}
