// What a horizontal curve answers from the geometry of its last calculation.

#include "alignment/Alignment.h"
#include "alignment/curves/Apex.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/curves/Turns.h"
#include "alignment/polylines/CurvePieces.h"
#include "alignment/polylines/StationPolyline.h"
#include "host/geometry/Angles.h"
#include "model/values/DataType.h"
#include "model/values/DataValue.h"
#include "platform/database/entities/Curves.h"
#include "platform/os/Format.h"
#include "platform/os/ShownNames.h"

using std::numbers::pi;

namespace {

// Calculated from stations, that of an end may lie beyond it by a rounding error.
double Fraction(double value) {
    // Rounding sets how far outside 0 to 1 a value may stray and still count as the nearer end:
    // 1.0000004 becomes 1. Anything farther out is not clamped but sent to the middle, so 1.2
    // gives 0.5.
    constexpr double Rounding = 1e-6;
    const double fraction = std::clamp(value, 0.0, 1.0);
    return std::abs(value - fraction) < Rounding ? fraction : 0.5;
}

// Measures from p1 towards p2: on a straight of 40, a fraction of 0.25 gives the point 10 from p1.
// Without a straight, out keeps its old value.
bool GetPointOn(const std::optional<c_Line2d>& straight, double fraction, c_Point2d& out) {
    if (!straight) return false;
    out = straight->p1;
    out.MoveTowards(straight->p1.GetDistanceTo(straight->p2) * fraction, straight->p2);
    return true;
}

// Of the directions at two stations.
double MeanDirection(const c_RuMnAlignment* alignment, double stac1, double stac2) {
    c_Point2d point;
    // Zero stands for a direction that the alignment doesn't fill in, since the results of the two
    // lookups below are not tested.
    double first = 0, second = 0;
    if (!alignment) return 0;
    alignment->GetPointAtStac(stac1, point, &first);
    alignment->GetPointAtStac(stac2, point, &second);
    return NormalAngle(GetMeanAngle(first, second));
}

}  // namespace

// Takes the outermost piece there is: the entry transition, else the arc, else the apex if the
// curve is placed by it. GetTeme writes to out before byApex is tested, so out may hold the apex
// even when the result is false.
bool c_RuMnKrivLokPreh::GetZacetek(c_Point2d& out) const {
    if (HasPrehodnica1()) return m_entry.GetZacetek(out);
    return m_state.arc.GetStartPoint(out) || (GetTeme(out) && m_state.byApex);
}

// Mirrors GetZacetek at the far end, with the same order of fallbacks and the same need to test
// the result before using out.
bool c_RuMnKrivLokPreh::GetKonec(c_Point2d& out) const {
    if (HasPrehodnica2()) return m_exit.GetKonec(out);
    return m_state.arc.GetEndPoint(out) || (GetTeme(out) && m_state.byApex);
}

// Succeeds even without an arc, which lets the end getters use it as a last resort in their
// conditions.
bool c_RuMnKrivLokPreh::GetTeme(c_Point2d& out) const {
    out = m_state.apex;
    return true;
}

double c_RuMnKrivLokPreh::GetZunanjiOdmik() const {
    // The gap between apex and arc, along the line to the centre. With a radius of 100 and a
    // right-angled turn, the apex is 141.42 from the centre, so the result is 41.42.
    return HasLok() ? m_state.apex.GetDistanceTo(m_state.arc.centre) - GetRadij() : 0;
}

bool c_RuMnKrivLokPreh::GetZacetekPrehodnice1(c_Point2d& point, double& direction) const {
    if (!HasPrehodnica1()) return false;
    direction = m_entry.GetStartDirection();
    return m_entry.GetZacetek(point);
}

bool c_RuMnKrivLokPreh::GetZacetekLoka(c_Point2d& point, double& direction) const {
    // The direction is written only when there is an arc; a caller that passes an uninitialised
    // one must look at the result first.
    if (HasLok()) direction = DirectionAlong(m_state.arc, 0);
    return m_state.arc.GetStartPoint(point);
}

bool c_RuMnKrivLokPreh::GetKonecLoka(c_Point2d& point, double& direction) const {
    if (HasLok()) direction = DirectionAlong(m_state.arc, GetDolzinaLoka());
    return m_state.arc.GetEndPoint(point);
}

bool c_RuMnKrivLokPreh::GetKonecPrehodnice2(c_Point2d& point, double& direction) const {
    if (!HasPrehodnica2()) return false;
    // The exit transition is described from its far end back towards the arc, so its start
    // direction points against the stations. Half a turn makes it point along the axis; the result
    // is not normalised.
    direction = m_exit.GetStartDirection() - pi;
    return m_exit.GetKonec(point);
}

void c_RuMnKrivLokPreh::GetExtents(c_Extents2d& out) const {
    // A box of no size at the apex, which is the whole answer for a curve without an arc.
    out = {m_state.apex.x, m_state.apex.y, m_state.apex.x, m_state.apex.y};
    if (!HasLok()) return;
    m_state.arc.GetExtents(out);
    c_Point2d end;
    // With transitions the curve begins and ends outside the arc, so both outer ends are included
    // too.
    if (GetZacetek(end)) out.Include(end);
    if (GetKonec(end)) out.Include(end);
}

bool c_RuMnKrivLokPreh::GetPointAtLocalStac(double localStac, c_Point2d& out, double* angle) const {
    // Local stations count from the start of the curve, where its entry transition begins if it
    // has one. Only an overshoot larger than the tolerance is refused, so a station computed for
    // the very end still finds its point.
    if (localStac - GetLength() > StationTolerance) return false;
    // The station is rebased piece by piece. With an entry of 40, an arc of 100 and an exit of 30,
    // station 150 is 110 on the arc and then 10 on the exit, while station 20 is -20 on the arc
    // and so belongs to the entry.
    const double onArc = localStac - m_entry.GetLength();
    if (HasPrehodnica1() && onArc < -StationTolerance)
        return m_entry.GetPointAtLocalStac(localStac, out, angle);

    const double onExit = onArc - GetDolzinaLoka();
    // The tolerance gives the joint between arc and exit to the arc, so rounding there doesn't
    // push the station into the next piece.
    if (HasLok() && onExit < StationTolerance) {
        out = PointAlong(m_state.arc, onArc);
        if (angle) *angle = DirectionAlong(m_state.arc, onArc);
        return true;
    }
    // If the exit gives no point, the end of the curve is the answer, and angle stays as the
    // caller set it.
    return (HasPrehodnica2() && m_exit.GetPointAtLocalStac(onExit, out, angle)) || GetKonec(out);
}

// Starts with the nearest point on the arc and lets each transition replace it if it comes closer.
// Without an arc the apex is the only candidate, at local station 0.
c_Point2d c_RuMnKrivLokPreh::GetNearestPoint(const c_Point2d& p, double& localStac) const {
    localStac = 0;
    if (!HasLok()) return m_state.apex;
    c_Point2d nearest;
    m_state.arc.GetClosestPoint(p, nearest, localStac);
    // The arc counts from its own start, so the entry length is added to get a station of the
    // whole curve.
    localStac += m_entry.GetLength();

    for (const Side side : {Side::Entry, Side::Exit}) {
        if (TransitionAt(side).IsZeroLength()) continue;
        double fromFarEnd;
        const c_Point2d candidate = TransitionAt(side).GetNearestPoint(p, fromFarEnd);
        // On a tie the point found earlier stays, so at a joint the arc wins over its transition.
        if (candidate.GetDistanceTo(p) >= nearest.GetDistanceTo(p)) continue;
        nearest = candidate;
        // Both transitions measure from their end away from the arc. For the entry that is the
        // start of the curve, so the distance is already the station; for the exit it counts
        // backwards: on a curve of 170, a distance of 12 gives 158.
        localStac = side == Side::Entry ? fromFarEnd : GetLength() - fromFarEnd;
    }
    return nearest;
}

bool c_RuMnKrivLokPreh::GetRelativeLocalStac(RelativeKind kind, double value, double& out) const {
    switch (kind) {
        case RelativeKind::Start:
            out = 0;
            return true;
        case RelativeKind::End:
            out = GetLength();
            return true;
        case RelativeKind::ArcStart:
            out = m_entry.GetLength();
            return true;
        case RelativeKind::ArcEnd:
            out = m_entry.GetLength() + GetDolzinaLoka();
            return true;
        case RelativeKind::OnElement:
            out = GetLength() * Fraction(value);
            return true;
        case RelativeKind::StraightBefore:
            // The first element has no straight before it, so the fraction itself serves as the
            // distance: 0.25 gives station -0.25.
            if (!GetPrev())
                out = -Fraction(value);
            else if (const auto straight = GetStraightBefore())
                out = -straight->p1.GetDistanceTo(straight->p2) * Fraction(value);
            return true;
        case RelativeKind::StraightAfter:
            if (!GetNext())
                out = GetLength() + value;
            else if (const auto straight = GetNext()->GetStraightBefore())
                out = GetLength() + straight->p1.GetDistanceTo(straight->p2) * Fraction(value);
            return true;
        default:
            return false;
    }
}

bool c_RuMnKrivLokPreh::GetRelativePoint(RelativeKind kind, double value, c_Point2d& out) const {
    switch (kind) {
        case RelativeKind::Start:
            return GetZacetek(out);
        case RelativeKind::End:
            return GetKonec(out);
        case RelativeKind::ArcStart:
            // Without an arc, its ends coincide with those of the curve, so these answer instead.
            return m_state.arc.GetStartPoint(out) || GetZacetek(out);
        case RelativeKind::ArcEnd:
            return m_state.arc.GetEndPoint(out) || GetKonec(out);
        case RelativeKind::OnElement:
            return GetPointAtLocalStac(GetLength() * Fraction(value), out, nullptr);
        case RelativeKind::StraightBefore:
            if (GetPrev()) return GetPointOn(GetStraightBefore(), Fraction(value), out);
            if (!GetZacetek(out)) return false;
            // There is no straight to follow before the first element, so the point moves off
            // along the x axis, by 1 at most.
            out.x -= Fraction(value);
            return true;
        case RelativeKind::StraightAfter:
            if (GetNext()) return GetPointOn(GetNext()->GetStraightBefore(), Fraction(value), out);
            if (!GetKonec(out)) return false;
            out.x += value;
            return true;
        default:
            return false;
    }
}

double c_RuMnKrivLokPreh::GetTurn() const {
    c_Point2d point;
    double in = 0, out = 0;
    // Both directions come from the same lookup as any other station. A curve without length has a
    // single point and no turn, hence 0.
    const bool hasDirections = GetLength() > 0 && GetPointAtLocalStac(0, point, &in) &&
                               GetPointAtLocalStac(GetLength(), point, &out);
    return hasDirections ? GetTurnBetween(in, out) : 0;
}

double c_RuMnKrivLokPreh::GetTurnBetween(double in, double out) const {
    // The sign makes a turn towards the curve's own side positive, and normalising removes the
    // jump where directions wrap: from 6.0 to 0.5 radians the difference is -5.5, which is a turn
    // of 0.78.
    return NormalAngle(SignOfTurn(GetSmer()) * (out - in));
}

bool c_RuMnKrivLokPreh::GetAcDbArc(AcDbArc& out) const {
    if (GetDolzinaLoka() == 0) return false;
    // The host's arcs always run counter-clockwise.
    const c_Arc2d& arc = m_state.arc;
    // A clockwise arc gets its angles swapped: one running from 90 down to 0 degrees is set as 0
    // to 90, the same shape with its ends exchanged.
    const bool isReversed = arc.direction != c_Arc2d::CounterClockwise;
    out.set({arc.centre.x, arc.centre.y, 0}, arc.radius, isReversed ? arc.endAngle : arc.startAngle,
            isReversed ? arc.startAngle : arc.endAngle);
    return true;
}

// Returns the number of vertices the polyline has afterwards, not how many were added, also when
// there is no transition.
int c_RuMnKrivLokPreh::AddPrehodnica1ToPolyline(AcDbPolyline& polyline) const {
    return HasPrehodnica1() ? m_entry.AddToPolyline(polyline) : polyline.numVerts();
}

int c_RuMnKrivLokPreh::AddPrehodnica2ToPolyline(AcDbPolyline& polyline) const {
    return HasPrehodnica2() ? m_exit.AddToPolyline(polyline) : polyline.numVerts();
}

int c_RuMnKrivLokPreh::AddToPolyline(AcDbPolyline& polyline) const {
    const int before = polyline.numVerts();
    AddPrehodnica1ToPolyline(polyline);
    c_Point2d point;
    // A bulge belongs to the segment that leaves its vertex, so the arc's start carries it and the
    // arc's end gets none.
    if (m_state.arc.GetStartPoint(point)) polyline.appendVertex(point, m_state.arc.GetBulge());
    if (m_state.arc.GetEndPoint(point)) polyline.appendVertex(point);
    AddPrehodnica2ToPolyline(polyline);
    // When neither arc nor transitions gave a vertex, a curve placed by its apex still leaves one,
    // so the corner isn't lost from the polyline.
    if (polyline.numVerts() == before && GetZacetek(point)) polyline.appendVertex(point);
    return polyline.numVerts();
}

// A plain corner has no direction.
double c_RuMnKrivLokPreh::ArcDirectionAt(double length) const {
    // This also keeps the length from being divided by a zero radius. Otherwise the angle runs on
    // unwrapped: starting at 3.0 with a positive turn, 50 along a radius of 100 gives 3.5.
    if (GetRadij() == 0) return 0;
    // The ends of an arc differ by its sweep, also where it passes the x axis.
    return DirectionAlong(m_state.arc, 0) + SignOfTurn(GetSmer()) * length / GetRadij();
}

int c_RuMnKrivLokPreh::AddToAlgnPolyline(c_RuMnAlgnPolyline& polyline) const {
    const int before = polyline.numVerts();
    m_entry.AddToAlgnPolyline(polyline);
    c_Point2d point;
    if (m_state.arc.GetStartPoint(point))
        polyline.AddVertexBulge(GetStacZacetkaLoka(), point.x, point.y, m_state.arc.GetBulge(),
                                ArcDirectionAt(0));
    if (m_state.arc.GetEndPoint(point))
        polyline.AddVertex(GetStacKoncaLoka(), point.x, point.y, ArcDirectionAt(GetDolzinaLoka()));
    m_exit.AddToAlgnPolyline(polyline);
    // Nothing was added, so the curve is a bare apex: a single vertex at its station, with 0 for
    // the direction it lacks.
    if (polyline.numVerts() == before && GetZacetek(point))
        polyline.AddVertex(GetStac(), point.x, point.y, 0);
    return polyline.numVerts();
}

// An apex without an arc adds nothing: it lies on a straight or ends the axis, and the alignment adds the
// ends of the range itself. But one that is there twice, as vertices of polylines often are, may be a corner.
int c_RuMnKrivLokPreh::AddToAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double fromStac,
                                              double toStac) const {
    // A curve that only touches the range still takes part, as both comparisons are strict.
    // Outside it the result is 0, whereas otherwise it is the polyline's whole vertex count.
    if (GetEndStac() < fromStac || toStac < GetStac()) return 0;
    m_entry.AddToAlgnPolylineRange(polyline, fromStac, toStac);
    if (HasLok())
        AddArcRange(polyline, fromStac, toStac);
    else if (const auto next = ApexOf(GetNext()); next && next->IsEqual(m_state.apex))
        polyline.AddVertex(GetStac(), next->x, next->y, MeanDirection(GetAlignment(), fromStac, toStac));
    m_exit.AddToAlgnPolylineRange(polyline, fromStac, toStac);
    return polyline.numVerts();
}

void c_RuMnKrivLokPreh::AddArcRange(c_RuMnAlgnPolyline& polyline, double fromStac, double toStac) const {
    // Clips the range to the arc, in lengths from the arc's start. For an arc of 100 starting at
    // station 1040 and a range of 1000 to 1100, from is 0 and to is 60.
    const double from = std::max(fromStac - GetStacZacetkaLoka(), 0.0);
    const double to = std::min(toStac - GetStacZacetkaLoka(), GetDolzinaLoka());
    // The range may overlap the curve but miss its arc, lying wholly in a transition; then from
    // exceeds to. Written as a negation, the test also stops on values that are not numbers.
    if (!(from <= to)) return;

    const bool isCorner = GetRadij() == 0;
    const double cornerDirection = isCorner ? MeanDirection(GetAlignment(), fromStac, toStac) : 0;
    // A bulge is the tangent of a quarter of the sweep: 1 for a half circle and without limit
    // towards a full one. Halving an arc that sweeps pi or more keeps each piece at a half circle
    // or less. The whole arc decides, even if the range takes only part of it.
    const int segments = std::abs(m_state.arc.GetSweep()) < pi ? 1 : 2;
    const double step = (to - from) / segments;
    // For 60 along a radius of 100 in one segment this is the tangent of 0.15, about 0.151,
    // negative for a turn the other way. A corner must skip it, having no radius to divide by.
    const double bulge = isCorner ? 0 : SignOfTurn(GetSmer()) * std::tan(step / GetRadij() / 4);
    for (int i = 0; i <= segments; ++i) {
        // The last vertex takes the end itself and not a sum of steps, so rounding can't move it
        // off the range.
        const double length = i == segments ? to : from + i * step;
        const c_Point2d point = PointAlong(m_state.arc, length);
        polyline.AddVertexBulge(GetStacZacetkaLoka() + length, point.x, point.y, i == segments ? 0 : bulge,
                                isCorner ? cornerDirection : ArcDirectionAt(length));
    }
}

// Returns the number of pieces added here, unlike the polyline methods, which return the total.
// Pieces go in by rising station, and the array takes ownership of the arc created for it.
int c_RuMnKrivLokPreh::AddAcGeCurves(c_RuMnAcGeCurveDataArray& pieces) const {
    const std::size_t before = pieces.size();
    m_entry.AddAcGeCurves(pieces);
    if (GetDolzinaLoka() > 0)
        pieces.Add(std::make_unique<AcGeCircArc2d>(m_state.arc.ToAcGeCircArc2d()), GetStacZacetkaLoka(),
                   GetDolzinaLoka());
    m_exit.AddAcGeCurves(pieces);
    return static_cast<int>(pieces.size() - before);
}

bool c_RuMnKrivLokPreh::GetDataVal(DataType id, c_RuMnDataVal& out) const {
    switch (id) {
        case DataType::ArcLength:
            // Without an arc the value is left empty, which is not the same as a length of zero.
            HasLok() ? out.SetDouble(GetDolzinaLoka()) : out.Clear();
            return true;
        case DataType::Radius:
            out.SetDouble(GetRadij());
            return true;
        case DataType::EntryTransitionLength:
            out.SetDouble(GetDolzinaPrehodnice1());
            return true;
        case DataType::ExitTransitionLength:
            out.SetDouble(GetDolzinaPrehodnice2());
            return true;
        case DataType::EntryClothoidParameter:
            out.SetDouble(GetKlotoidaA1());
            return true;
        case DataType::ExitClothoidParameter:
            out.SetDouble(GetKlotoidaA2());
            return true;
        default:
            // The base class is asked first; the main points answer only the ids it turns down.
            return c_RuMnKrivina::GetDataVal(id, out) || GetMainPointValue(id, out);
    }
}

// Each main point owns four consecutive ids, from its label on: label, station, x and y. The table
// says which points this curve has, and the loop finds the one whose block holds the id.
bool c_RuMnKrivLokPreh::GetMainPointValue(DataType id, c_RuMnDataVal& out) const {
    using enum DataType;
    using Curve = c_RuMnKrivLokPreh;
    // These decide between rows that exclude each other: without an entry transition the curve
    // begins with KP-ZL, and ids of KP-ZPL and KPL-ZL are refused.
    const bool entry = HasPrehodnica1(), exit = HasPrehodnica2();
    // Each name pairs what ends (K) and what begins (Z) there: straight (P), transition (PL), arc (L).
    const struct {
        DataType label;  // the station, x and y follow it
        bool isThere;
        const char* name;
        double stac;
        // All the getters in the table share this signature, so a new row needs one that returns
        // both point and direction, though the direction is not used here.
        bool (Curve::*getPoint)(c_Point2d&, double&) const;
    } mainPoints[] = {
        {StraightToTransitionLabel, entry, "KP-ZPL", GetStac(), &Curve::GetZacetekPrehodnice1},
        {TransitionToArcLabel, entry, "KPL-ZL", GetStacZacetkaLoka(), &Curve::GetZacetekLoka},
        {ArcToTransitionLabel, exit, "KL-KPL", GetStacKoncaLoka(), &Curve::GetKonecLoka},
        {TransitionToStraightLabel, exit, "ZPL-ZP", GetEndStac(), &Curve::GetKonecPrehodnice2},
        {StraightToArcLabel, !entry && HasLok(), "KP-ZL", GetStac(), &Curve::GetZacetekLoka},
        {ArcToStraightLabel, !exit && HasLok(), "KL-ZP", GetEndStac(), &Curve::GetKonecLoka},
    };
    for (const auto& [label, isThere, name, stac, getPoint] : mainPoints) {
        if (!isThere || !IsBetween(id, label, label + 3)) continue;
        c_Point2d point;
        double direction;
        // Cleared first, so a curve without a number, or a point that can't be had, yields an
        // empty value while the id still counts as answered.
        out.Clear();
        if (id == label) {
            if (const auto number = GetNumber())
                out.SetString(FormatText("%s (T%d)", ShownName(name), *number));
        } else if (id == label + 1) {
            out.SetDouble(stac);
        } else if ((this->*getPoint)(point, direction)) {
            out.SetDouble(id == label + 2 ? point.x : point.y);
        }
        return true;
    }
    return false;
}

void c_RuMnKrivLokPreh::GetDataValIds(c_DataDescArray& ids) const {
    using enum DataType;
    c_RuMnKrivina::GetDataValIds(ids);
    // Added after the base class's ids, these are the ones that the switch in GetDataVal answers
    // itself; a new case there belongs here too.
    ids.insert(ids.end(), {Radius, EntryTransitionLength, ExitTransitionLength, ArcLength,
                           EntryClothoidParameter, ExitClothoidParameter});
}
