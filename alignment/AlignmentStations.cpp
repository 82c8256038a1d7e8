// From stations to points and back.

#include "alignment/Alignment.h"
#include "alignment/AxisCourse.h"
#include "alignment/CurveLookup.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/curves/HeldArc.h"
#include "alignment/curves/Turns.h"
#include "alignment/positions/PositionDefinition.h"
#include "host/geometry/Line2d.h"

namespace {

bool PlaceOnCurve(c_RuMnAlgnStacPoint& out, c_RuMnKrivina& krivina, double stac) {
    c_Point2d point;
    double angle = 0;
    if (!krivina.GetPointAtLocalStac(stac - krivina.GetStac(), point, &angle)) return false;
    out.Set(stac, &krivina, point, angle);
    return true;
}

// Where curves overlap, the direction is still that of the road: the way back from the end of one to the
// start of the next would swap left and right.
double DirectionOfStraight(const c_RuMnKrivina& before, const c_Line2d& straight) {
    double angle = straight.GetAngle();
    if (straight.p1.GetDistanceTo(straight.p2) >= ShortestStraight)
        return RunsBackTo(*before.GetNext()) ? NormalAngle(angle + std::numbers::pi) : angle;
    c_Point2d point;
    if (before.GetLength() > 0)
        before.GetPointAtLocalStac(before.GetLength(), point, &angle);
    else if (before.GetNext()->GetLength() > 0)
        before.GetNext()->GetPointAtLocalStac(0, point, &angle);
    return angle;
}

void PlaceOnStraight(c_RuMnAlgnStacPoint& out, c_RuMnKrivina& before, const c_Line2d& straight, double stac) {
    c_Point2d point = straight.p1;
    point.MoveTowards(stac - before.GetEndStac(), straight.p2);
    out.Set(stac, &before, point, DirectionOfStraight(before, straight));
}

// An element itself answers only from its very start to its very end.
bool HeightOnCurve(const c_RuMnKrivina& krivina, double x, c_Point2d& out) {
    if (krivina.GetPointAtX(x, out)) return true;
    const auto isAt = [&](const c_Point2d& end) { return std::abs(x - end.x) < StationTolerance; };
    c_Point2d end;
    if (!(krivina.GetKonec(end) && isAt(end)) && !(krivina.GetZacetek(end) && isAt(end))) return false;
    out = {x, end.y};
    return true;
}

// How a place lies to the nearest point of an alignment. Beyond an end it counts as beside the straight that
// would lead on from there.
struct Bearing {
    double stac = 0;
    double beyond = 0;  // the end; less than 0 before the start
    double aside = 0;
    double direction = 0;  // of the alignment there
};

Bearing BearingOf(const c_RuMnAlignment& alignment, const c_Point2d& p, double stac) {
    constexpr double Tolerance = 0.001;
    c_Point2d foot;
    double angle = 0;
    if (!alignment.GetPointAtStac(stac, foot, &angle)) return {stac};
    const AcGeVector2d way(p.x - foot.x, p.y - foot.y);
    const double ahead = way.x * std::cos(angle) + way.y * std::sin(angle);
    const bool isBeyond = (alignment.GetEndStac() - stac < StationTolerance && ahead > Tolerance) ||
                          (stac < StationTolerance && ahead < -Tolerance);
    if (!isBeyond) return {stac, 0, way.length(), angle};
    return {stac, ahead, std::abs(way.y * std::cos(angle) - way.x * std::sin(angle)), angle};
}

// A place on a former road that has one on this road too.
struct PlaceOnBoth {
    double then = 0, now = 0;
    double along = 0;  // as in its trace
};

// The nearest on that side, 1 or -1, to the centimetre. It calls `find` with stations of the former road,
// which is so long.
template <typename Find>
std::optional<PlaceOnBoth> FindNeighbour(double stac, int side, double length, Find find) {
    constexpr double SamePlace = 0.01;
    std::optional<PlaceOnBoth> found;
    double without = stac;
    const double most = side > 0 ? length - stac : stac;
    // A mistyped coordinate makes a very long way.
    for (double way = 1; way <= most && !found; way += std::max(1.0, way / 20)) {
        found = find(stac + side * way);
        if (!found) without = stac + side * way;
    }
    while (found && std::abs(found->then - without) > SamePlace) {
        const double middle = (found->then + without) / 2;
        if (const auto nearer = find(middle))
            found = nearer;
        else
            without = middle;
    }
    return found;
}

}  // namespace

bool c_RuMnAlignment::GetPositionAtStac(c_RuMnAlgnStacPoint& out, double stac) const {
    out.Reset();
    if (IsEmpty() || !(stac >= 0) || stac - GetEndStac() > StationTolerance) return false;

    c_RuMnKrivina* krivina = Lookup().AtStac(stac);
    for (; krivina->GetNext(); krivina = krivina->GetNext()) {
        if (krivina->GetLength() != 0 && stac < krivina->GetEndStac() + StationTolerance) break;
        const std::optional<c_Line2d> straight = krivina->GetNext()->GetStraightBefore();
        if (!straight) return false;
        // A corner at the very start of the next element has no direction of its own.
        if (straight->p1.IsEqual(straight->p2)) continue;
        PlaceOnStraight(out, *krivina, *straight, stac);
        return true;
    }
    return PlaceOnCurve(out, *krivina, stac);
}

bool c_RuMnAlignment::GetPositionAtStacOffset(c_RuMnAlgnStacPoint& position, double offset) const {
    return position.valid && GetPositionAtStac(position, position.stac + offset);
}

bool c_RuMnAlignment::GetPointAtStac(double stac, c_Point2d& point, double* angle) const {
    c_RuMnAlgnStacPoint found;
    if (!GetPositionAtStac(found, stac)) return false;
    point = found.point;
    if (angle) *angle = found.angle;
    return true;
}

bool c_RuMnAlignment::GetVisinaAtStac(double x, c_Point2d& out) const {
    if (IsEmpty()) return false;
    const c_RuMnKrivina& krivina = *Lookup().AtX(x);
    c_Point2d a, b;
    if (!krivina.GetKonec(a)) return false;
    // The first and the last element have no curve. Of a step there, the height towards the line counts. It
    // holds a little beyond: an end of the axis that was touched up by some millimetres has its height still.
    constexpr double Beyond = 0.01;
    if (!krivina.GetPrev() && x < a.x + StationTolerance) {
        out = {x, a.y};
        return a.x - x < Beyond;
    }
    if (x < a.x + StationTolerance) return HeightOnCurve(krivina, x, out);
    if (!krivina.GetNext()) {
        if (krivina.GetZacetek(b)) out = {x, b.y};
        return x - a.x < Beyond;
    }
    if (!krivina.GetNext()->GetZacetek(b)) return false;
    out = {x, b.x == a.x ? a.y : a.y + (b.y - a.y) * (x - a.x) / (b.x - a.x)};
    return true;
}

bool c_RuMnAlignment::GetStacAtPoint(const c_Point2d& p, c_Point2d& foot, double& stac) const {
    const auto nearest = IsEmpty() ? std::nullopt : Lookup().Nearest(p, true);
    if (!nearest) return false;
    foot = nearest->point;
    stac = nearest->stac;
    return true;
}

std::optional<double> c_RuMnAlignment::GetStacBeside(const c_Point2d& p) const {
    c_Point2d foot;
    double stac = 0;
    if (!GetStacAtPoint(p, foot, stac) || BearingOf(*this, p, stac).beyond != 0) return std::nullopt;
    return stac;
}

double c_RuMnAlignment::GetStacOfPlace(const KnownPlace& given) const {
    const KnownPlace place = IsAxis() ? m_history.GetPlaceOnRoad(given) : given;
    if (const auto trace = IsAxis() ? m_history.Follow(place) : std::nullopt) {
        const std::optional<double> stac = FindStacOfPlace(place, *trace);
        return stac ? *stac : GetStacBetweenOthers(place, trace->along);
    }
    const auto nearest = IsEmpty() ? std::nullopt : Lookup().Nearest(place.point, true);
    const Bearing bearing = BearingOf(*this, place.point, nearest ? nearest->stac : 0);
    return bearing.stac + bearing.beyond;
}

// An end that swings aside takes along what it passed: its foot would come to lie far back.
std::optional<double> c_RuMnAlignment::FindStacOfPlace(const KnownPlace& place,
                                                       const StationHistory::Trace& trace) const {
    if (trace.isExact || GetEndStac() == 0) return trace.kept;  // a single apex leads nowhere
    const auto foot = Lookup().WalkTowards(place.point, trace.along);
    if (!foot) return trace.kept;
    const double hasTurned = std::cos(std::numbers::pi / 3);
    const double hardlyTurned = std::tan(std::numbers::pi / 18);  // half of the angle counts
    const Bearing bearing = BearingOf(*this, place.point, foot->stac);
    const double stac = bearing.stac + bearing.beyond;
    const bool isBeside = !trace.direction || std::cos(bearing.direction - *trace.direction) > hasTurned;
    const bool hasSwung =
        bearing.aside > BesideRoad && std::abs(stac - trace.kept) > hardlyTurned * bearing.aside;
    if (trace.canSwing && (hasSwung || !isBeside)) return trace.kept;
    return isBeside ? std::optional(stac) : std::nullopt;
}

// For one with no part of the road beside it. So that all along the road stays in its order: where there is
// room, the place goes along with its straight or curve, and else it keeps its share of the way.
double c_RuMnAlignment::GetStacBetweenOthers(const KnownPlace& place, double along) const {
    const AxisCourse& road = m_history.GetRoadOf(place);
    const auto find = [&](double stac) -> std::optional<PlaceOnBoth> {
        const KnownPlace other{road.GetPointAt(stac).point, stac, place.revision, place.road};
        const auto trace = m_history.Follow(other);
        const auto now = FindStacOfPlace(other, *trace);
        return now ? std::optional(PlaceOnBoth{stac, *now, trace->along}) : std::nullopt;
    };
    const auto before = FindNeighbour(place.stac, -1, road.GetLength(), find),
               behind = FindNeighbour(place.stac, 1, road.GetLength(), find);
    if (!before && !behind) return along;
    if (!before || !behind) {
        const PlaceOnBoth& other = before ? *before : *behind;
        return other.now + along - other.along;
    }
    const bool hasRoom =
        before->now <= before->along && before->along < behind->along && behind->along <= behind->now;
    if (hasRoom) return along;
    return std::lerp(before->now, behind->now, (place.stac - before->then) / (behind->then - before->then));
}

void c_RuMnAlignment::GetRelativePosAtStac(c_RuMnKrivRelativePos& out, double stac) const {
    if (IsEmpty() || !(stac >= 0)) {
        out = {nullptr, RelativeKind::Station, stac};
        return;
    }
    const auto isOn = [&](const c_RuMnKrivina& one) {
        return one.GetStac() <= stac && stac <= one.GetEndStac();
    };
    const c_RuMnKrivina* krivina = Lookup().AtStac(stac);
    while (!isOn(*krivina) && krivina->GetNext() && krivina->GetNext()->GetStac() <= stac)
        krivina = krivina->GetNext();

    const double length = krivina->GetLength(), beyond = stac - krivina->GetEndStac();
    if (isOn(*krivina))
        out = {krivina, RelativeKind::OnElement, length == 0 ? 0 : (stac - krivina->GetStac()) / length};
    else if (const c_RuMnKrivina* next = krivina->GetNext())
        out = {krivina, RelativeKind::StraightAfter, beyond / (next->GetStac() - krivina->GetEndStac())};
    else
        out = {krivina, RelativeKind::StraightAfter, beyond};
}

bool c_RuMnAlignment::GetRelativePosAtPoint(const c_Point2d& p, c_RuMnKrivRelativePos& out) const {
    c_Point2d foot;
    double stac = 0;
    if (!GetStacAtPoint(p, foot, stac)) return false;
    GetRelativePosAtStac(out, stac);
    return true;
}

bool c_RuMnAlignment::CalcPosition(const c_RuMnAlgnPosDefinition& definition) const {
    return definition.EvaluateOn(*this);
}

c_RuMnKrivina* c_RuMnAlignment::FindKrivinaNearPoint(const c_Point2d& p) const {
    const auto nearest = IsEmpty() ? std::nullopt : Lookup().Nearest(p, false);
    return nearest ? nearest->krivina : nullptr;
}

c_RuMnKrivina* c_RuMnAlignment::FindKrivinaByTeme(const c_Point2d& p) const {
    c_RuMnKrivina* nearest = nullptr;
    double least = INFINITY;
    for (c_RuMnKrivina& krivina : Items()) {
        c_Point2d apex;
        if (!krivina.GetTeme(apex) || !(apex.GetDistanceTo(p) < least)) continue;
        nearest = &krivina;
        least = apex.GetDistanceTo(p);
    }
    return nearest;
}

c_RuMnKrivina* c_RuMnAlignment::FindKrivinaBeforeStac(double stac) const {
    c_RuMnKrivina* krivina = GetLastKrivina();
    while (krivina && krivina->GetStac() > stac) krivina = krivina->GetPrev();
    return krivina;
}

c_RuMnKrivina* c_RuMnAlignment::FindKrivinaBeforeX(double x) const {
    c_RuMnKrivina* krivina = GetLastKrivina();
    for (c_Point2d start; krivina && !(krivina->GetZacetek(start) && start.x <= x);)
        krivina = krivina->GetPrev();
    return krivina;
}

bool c_RuMnAlignment::FindTangentNearPoint(const c_Point2d& p, c_Point2d& foot, c_RuMnKrivina*& before,
                                           c_RuMnKrivina*& after) const {
    double least = INFINITY;
    for (c_RuMnKrivina& krivina : Items()) {
        c_Line2d tangent;
        c_Point2d onTangent;
        c_RuMnKrivina* const next = krivina.GetNext();
        if (!next || !krivina.GetTangentaPotem(next, tangent)) continue;
        // No straight leads from an arc to a corner that only holds it.
        if (&CurveAt(krivina) == &CurveAt(*next)) continue;
        if (!tangent.GetPerpendicularFoot(p, onTangent, false) || !(onTangent.GetDistanceTo(p) < least))
            continue;
        least = onTangent.GetDistanceTo(p);
        foot = onTangent;
        before = &krivina;
        after = next;
    }
    return std::isfinite(least);
}

bool c_RuMnAlignment::GetPremaMedKrivinami(const c_RuMnKrivina* a, const c_RuMnKrivina* b,
                                           double& length) const {
    c_Point2d end, start;
    c_Line2d tangent;
    if (!a || !b || !a->GetKonec(end) || !b->GetZacetek(start) || !a->GetTangentaPotem(b, tangent))
        return false;
    const AcGeVector2d road = AcGePoint2d(tangent.p2) - AcGePoint2d(tangent.p1);
    length = (AcGePoint2d(start) - AcGePoint2d(end)).dot(road.normal());
    return true;
}
