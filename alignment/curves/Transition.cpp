/*
 * Computes the curve that leads from a straight, or from a larger circle, into an arc, and gives
 * its points, directions and outline. SetFromLok, SetDelna, SetGeometry and Load fill one state,
 * which runs towards the arc; for an exit transition, the methods that answer in the direction of
 * travel turn it round. LocalPoint works in local coordinates, which ToPlan and ToLocal carry to
 * the plan and back. The setters end with CalcPoints, because the stored end and the outline
 * follow from the other values.
 */
#include "alignment/curves/Transition.h"

#include "alignment/Alignment.h"
#include "alignment/curves/ClothoidMath.h"
#include "alignment/curves/Turns.h"
#include "alignment/polylines/CurvePieces.h"
#include "alignment/polylines/StationPolyline.h"
#include "host/geometry/CurveUtilities.h"
#include "model/records/FileVersion.h"
#include "platform/os/Record.h"

using std::numbers::pi;
using Math = c_RuMnKlotoidaMath;

namespace {

// Into how many straight pieces an outline cuts so much of a transition: at least 100, and as many as it
// takes to stay within 4 mm of the curve at its sharpest.
int PieceCount(double length, double radius) {
    constexpr double allowed = 0.004;
    constexpr double fewest = 100, most = 1000;
    // A chord c strays from a circle of radius r by about c * c / (8 * r), so the longest chord
    // allowed is 1.79 m at radius 100. A length of 200 m then takes 112 pieces; 100 m would need
    // only 56 and gets 100.
    const double needed = std::abs(length) / std::sqrt(8 * std::abs(radius) * allowed);
    return static_cast<int>(needed > fewest ? std::min(std::ceil(needed), most) : fewest);
}

}  // namespace

c_RuMnKrivPrehodnica::c_RuMnKrivPrehodnica(c_RuMnAlignment* alignment)
    : AnchoredCurve(ObjectType::Transition, alignment) {}

// Only the outline is dropped. The start and end stay as the former type left them until the
// geometry is set again.
bool c_RuMnKrivPrehodnica::SetTip(TransitionType type) {
    m_state.type = type;
    m_state.outline.clear();
    return true;
}

double c_RuMnKrivPrehodnica::GetPremik(double length, double radius) const {
    if (m_state.type == TransitionType::Clothoid) return Math::KlotoidaPremik(length, radius);
    return m_state.type == TransitionType::CubicParabola ? Math::ParabolaPremik(length, radius) : 0;
}

double c_RuMnKrivPrehodnica::GetTurnAngle(double length, double radius) const {
    // A clothoid turns by half of what an arc of its length would: 100 m onto radius 200 gives
    // 0.25.
    if (m_state.type == TransitionType::Clothoid) return radius == 0 ? 0 : length / (2 * radius);
    if (m_state.type != TransitionType::CubicParabola) return 0;
    // The parabola's formulas fold back on themselves beyond a turn of about 1.3; nothing that long fits.
    constexpr double longestPerRadius = 3;
    return length > longestPerRadius * radius ? 2 * pi : Math::ParabolaKot(length, radius);
}

double c_RuMnKrivPrehodnica::GetWayOnStraight(double length, double radius) const {
    if (m_state.type == TransitionType::Clothoid) return Math::KlotoidaXm(length, radius);
    return m_state.type == TransitionType::CubicParabola ? Math::ParabolaXm(length, radius) : 0;
}

bool c_RuMnKrivPrehodnica::SetFromLok(double toStraight, double length, const c_Arc2d& arc, bool entry) {
    const double radius = arc.radius;
    Clear();
    m_state.endRadius = radius;
    m_state.length = length;
    m_state.entry = entry;
    m_state.turn = entry ? arc.direction : OppositeTurn(arc.direction);
    // For a left-hand arc after a straight with direction 0, toStraight is -pi / 2 and this gives
    // 0. The exit transition of such an arc has the opposite turn, so it gives -pi, back along its
    // straight.
    m_state.direction = toStraight + SignOfTurn(m_state.turn) * pi / 2;

    // The foot lies on the straight, beyond the circle by the shift; the start is farther back by
    // the way on the straight.
    const c_Point2d foot = PolarPoint(arc.centre, toStraight, radius + GetPremik(length, radius));
    m_state.start = PolarPoint(foot, m_state.direction, -GetWayOnStraight(length, radius));
    CalcPoints();
    return true;
}

bool c_RuMnKrivPrehodnica::SetDelna(const c_Arc2d& own, const c_Arc2d& other, bool entry, double& length) {
    Clear();
    m_state.entry = entry;
    double before, behind;
    // Clear has already run, so a failure leaves the transition absent, and the caller's length is
    // made to agree.
    if (!Math::KlotoidaIteriraj_Delna(other, own, length, before, behind)) {
        length = 0;
        return false;
    }
    m_state.startRadius = other.radius;
    m_state.endRadius = own.radius;
    m_state.length = length;
    m_state.startCentre = other.centre;
    m_state.endCentre = own.centre;
    m_state.turn = entry ? own.direction : OppositeTurn(own.direction);

    const double sign = SignOfTurn(m_state.turn);
    // The start lies on the larger circle, short of the line through both centres by the angle
    // `before`, and the direction there is that circle's tangent.
    const double toStart = other.centre.GetAngleTo(own.centre) - sign * before;
    m_state.start = PolarPoint(other.centre, toStart, other.radius);
    m_state.direction = NormalAngle(toStart + sign * pi / 2);
    CalcPoints();
    return true;
}

bool c_RuMnKrivPrehodnica::SetGeometry(const c_Point2d& start, double direction, int turn, double startRadius,
                                       double endRadius, double length, bool entry) {
    // These are the radii held before the call, not the arguments. A transition that was cleared
    // has an end radius of 0, so it is refused and stays as it is.
    if (m_state.endRadius == 0 || m_state.endRadius == OnStraight || m_state.startRadius == 0) return false;
    if (m_state.startRadius != OnStraight && m_state.endRadius > m_state.startRadius) return false;
    m_state.start = start;
    m_state.direction = direction;
    m_state.turn = turn;
    m_state.startRadius = startRadius;
    m_state.endRadius = endRadius;
    m_state.length = length;
    m_state.entry = entry;
    CalcPoints();
    return true;
}

void c_RuMnKrivPrehodnica::Clear() {
    // The type must outlive the reset: SetFromLok clears first and then has GetPremik,
    // GetWayOnStraight and LocalPoint choose their formulas by it.
    const TransitionType type = m_state.type;
    m_state = {};
    m_state.type = type;
}

void c_RuMnKrivPrehodnica::CalcPoints() {
    m_state.outline.clear();
    m_state.end = ToPlan(LocalPoint(m_state.length));
}

AcGeVector2d c_RuMnKrivPrehodnica::LocalPoint(double way) const {
    // Along a clothoid that starts on a straight, radius times way is the same everywhere, so the
    // end gives it for all places. A partial one is curved from its start and needs both radii
    // instead.
    const double length = m_state.length, A2 = m_state.endRadius * length;
    AcGeVector2d local;
    if (IsDelna())
        Math::KlotoidaXY_Delna(way, length, 100 / m_state.startRadius, 100 / m_state.endRadius, local.x,
                               local.y);
    else if (GetTip() == TransitionType::Clothoid)
        local = Math::KlotoidaXY(way, A2);
    else if (GetTip() == TransitionType::CubicParabola)
        local = {Math::ParabolaXodL(way, length, A2), Math::ParabolaYodL(way, length, A2)};
    return local;
}

// By convention the cubic parabola turns as the clothoid does.
double c_RuMnKrivPrehodnica::TurnAt(double way) const {
    if (m_state.length * m_state.endRadius == 0) return 0;
    // The curvature changes evenly from first to last, and the angle is its sum along the way.
    // With 100 m onto radius 200, a full transition has turned by 0.0625 at 50 m and by 0.25 at
    // its end. The angle has no sign yet; callers that need a plan direction apply that of the
    // turn.
    const double first = IsDelna() ? 1 / m_state.startRadius : 0, last = 1 / m_state.endRadius;
    return (first + (last - first) * way / (2 * m_state.length)) * way;
}

// The way the curve really runs, of about unit length.
AcGeVector2d c_RuMnKrivPrehodnica::LocalTangent(double way) const {
    if (GetTip() != TransitionType::CubicParabola) return AcGeVector2d{1, 0}.rotatedBy(TurnAt(way));
    const AcGeVector2d point = LocalPoint(way);
    // A cubic parabola y = k * x * x * x has the slope 3 * y / x. At the start, where x is 0, it
    // runs along the straight.
    return {1, point.x == 0 ? 0 : 3 * point.y / point.x};
}

c_Point2d c_RuMnKrivPrehodnica::ToPlan(const AcGeVector2d& local) const {
    // The mirroring comes before the rotation, because local y points to the side of the turn.
    // ToLocal undoes both in the opposite order, so the two methods must change together.
    const AcGeVector2d toLeft{local.x, SignOfTurn(m_state.turn) * local.y};
    return AcGePoint2d(m_state.start) + toLeft.rotatedBy(m_state.direction);
}

AcGeVector2d c_RuMnKrivPrehodnica::ToLocal(const c_Point2d& p) const {
    const AcGeVector2d toLeft = (AcGePoint2d(p) - AcGePoint2d(m_state.start)).rotatedBy(-m_state.direction);
    return {toLeft.x, SignOfTurn(m_state.turn) * toLeft.y};
}

bool c_RuMnKrivPrehodnica::GetZacetnaTocka(c_Point2d& out) const {
    out = m_state.start;
    return true;
}

bool c_RuMnKrivPrehodnica::GetKoncnaTocka(c_Point2d& out) const {
    out = m_state.end;
    return true;
}

bool c_RuMnKrivPrehodnica::GetZacetek(c_Point2d& out) const {
    // An exit transition is travelled from the arc to the straight, so its stored end comes first.
    return m_state.entry ? GetZacetnaTocka(out) : GetKoncnaTocka(out);
}

bool c_RuMnKrivPrehodnica::GetKonec(c_Point2d& out) const {
    return m_state.entry ? GetKoncnaTocka(out) : GetZacetnaTocka(out);
}

int c_RuMnKrivPrehodnica::GetSmer() const {
    return m_state.entry ? m_state.turn : OppositeTurn(m_state.turn);
}

void c_RuMnKrivPrehodnica::GetExtents(c_Extents2d& out) const {
    if (!IsZeroLength()) AnchoredCurve::GetExtents(out);
}

bool c_RuMnKrivPrehodnica::GetTangentLine(c_Line2d& out) const {
    out = {m_state.start, ToPlan({LocalPoint(m_state.length).x, 0})};
    return true;
}

bool c_RuMnKrivPrehodnica::GetPointAtAbscisa(double x, c_Point2d& out) const {
    const double length = m_state.length, radius = m_state.endRadius;
    const double y = GetTip() == TransitionType::Clothoid        ? Math::KlotoidaYodX(x, length, radius)
                     : GetTip() == TransitionType::CubicParabola ? Math::ParabolaYodX(x, length, radius)
                                                                 : 0;
    out = ToPlan({x, y});
    return true;
}

bool c_RuMnKrivPrehodnica::GetPointAtLocalStac(double localStac, c_Point2d& out, double* angle) const {
    if (localStac - GetLength() > StationTolerance) return false;
    // 30 m into an exit transition of 100 m is 70 m from its own start.
    const double way = m_state.entry ? localStac : GetLength() - localStac;
    out = ToPlan(LocalPoint(way));
    if (angle) {
        // Facing about adds pi at every place, while the turn since the transition's own start
        // stays the same, so one sum serves both cases.
        const double ahead = m_state.entry ? m_state.direction : ReduceDirection(m_state.direction + pi);
        *angle = ahead + SignOfTurn(m_state.turn) * TurnAt(way);
    }
    return true;
}

// How far the curve's point lies ahead of another, along the curve's direction: 0 at a foot of the
// perpendicular, and rising through 0 where the curve comes nearest.
double c_RuMnKrivPrehodnica::DistanceAhead(double way, const AcGeVector2d& local) const {
    return (LocalPoint(way) - local).dot(LocalTangent(way));
}

// False position, where an end that stays counts half each time so that both ends close in.
double c_RuMnKrivPrehodnica::FootBetween(double from, double to, const AcGeVector2d& local) const {
    constexpr double nearEnough = 1e-10;
    constexpr int mostSteps = 60;
    // The value must be negative at `from` and not at `to`: then a zero lies between them and the
    // division below has a divisor other than 0.
    double atFrom = DistanceAhead(from, local), atTo = DistanceAhead(to, local);
    for (int step = 0; step < mostSteps && std::abs(atTo) > nearEnough; ++step) {
        // This is where the straight line through both values crosses 0: with -2 at 0 m and 8 at
        // 10 m, the next try is at 2 m.
        const double way = to - atTo * (to - from) / (atTo - atFrom);
        const double ahead = DistanceAhead(way, local);
        if ((ahead < 0) == (atTo < 0))
            atFrom /= 2;
        else
            from = to, atFrom = atTo;
        to = way, atTo = ahead;
    }
    return to;
}

c_Point2d c_RuMnKrivPrehodnica::GetNearestPoint(const c_Point2d& p, double& localStac) const {
    const AcGeVector2d local = ToLocal(p);
    double least = INFINITY;
    localStac = 0;
    const auto takeIfNearer = [&](double way) {
        const double distance = (LocalPoint(way) - local).length();
        if (distance < least) least = distance, localStac = way;
    };

    // A point far inside the bend can have several feet: each stretch is looked at on its own. An end counts
    // only when the curve moves away from there.
    constexpr int stretches = 8;
    double ahead = DistanceAhead(0, local);
    if (ahead >= 0) takeIfNearer(0);
    for (int i = 0; i < stretches; ++i) {
        const double from = GetLength() * i / stretches, to = GetLength() * (i + 1) / stretches;
        const double aheadBefore = std::exchange(ahead, DistanceAhead(to, local));
        // A change from negative to positive marks a nearest place, the opposite change a farthest
        // one. If the value is negative at the start, it either changes within a stretch or is
        // still negative at the end, so some place is taken in each case.
        if (aheadBefore < 0 && ahead >= 0) takeIfNearer(FootBetween(from, to, local));
    }
    if (ahead < 0) takeIfNearer(GetLength());
    return ToPlan(LocalPoint(localStac));
}

const AcGePoint2dArray& c_RuMnKrivPrehodnica::Outline() const {
    AcGePoint2dArray& outline = m_state.outline;
    // Whatever changes the shape must clear this cache, as CalcPoints and SetTip do, or the old
    // outline would be handed out again.
    if (!outline.empty()) return outline;
    const int pieces = IsZeroLength() ? 0 : PieceCount(GetLength(), m_state.endRadius);
    // An absent transition gives this point alone, so the outline is never empty and AddToPolyline
    // can read its front.
    outline.push_back(m_state.start);
    for (int i = 1; i <= pieces; ++i) {
        const AcGePoint2d point = ToPlan(LocalPoint(GetLength() * i / pieces));
        if (!point.isEqualTo(outline.back())) outline.push_back(point);
    }
    if (!m_state.entry) std::ranges::reverse(outline);
    return outline;
}

int c_RuMnKrivPrehodnica::GetTocke(AcGePoint2dArray& points) const {
    points.insert(points.end(), Outline().begin(), Outline().end());
    return static_cast<int>(points.size());
}

int c_RuMnKrivPrehodnica::AddToPolyline(AcDbPolyline& polyline) const {
    const AcGePoint2dArray& points = Outline();
    const int count = polyline.numVerts();
    // Where the polyline already ends at the first point, that point is left out so that no vertex
    // is doubled.
    const bool goesOn = count > 0 && c_Point2d(polyline.pointAt(count - 1)).IsEqual(points.front());
    for (std::size_t i = goesOn ? 1 : 0; i < points.size(); ++i) polyline.appendVertex(points[i]);
    return polyline.numVerts();
}

void c_RuMnKrivPrehodnica::AddVertex(c_RuMnAlgnPolyline& polyline, double localStac) const {
    c_Point2d point;
    double direction = 0;
    if (GetPointAtLocalStac(localStac, point, &direction))
        polyline.AddVertex(GetStac() + localStac, point.x, point.y, direction);
}

int c_RuMnKrivPrehodnica::AddToAlgnPolyline(c_RuMnAlgnPolyline& polyline) const {
    if (IsZeroLength()) return polyline.numVerts();
    const int pieces = PieceCount(GetLength(), m_state.endRadius);
    // These local stations count along the travel and GetPointAtLocalStac converts them, so
    // nothing is reversed here as it is in Outline.
    for (int i = 0; i < pieces; ++i) AddVertex(polyline, GetLength() * i / pieces);
    AddVertex(polyline, GetLength());
    return polyline.numVerts();
}

int c_RuMnKrivPrehodnica::AddToAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double fromStac,
                                                 double toStac) const {
    constexpr double shortestStep = 0.5;
    const double from = std::max(fromStac - GetStac(), 0.0), to = std::min(toStac - GetStac(), GetLength());
    // A range that misses the element ends here, and so does a transition without length.
    if (!(from < to)) return 0;
    const int pieces = PieceCount(to - from, m_state.endRadius);
    // Over 20 m at radius 300, the 100 pieces would be 0.2 m long and are widened to 0.5 m. The
    // loop stops short of the end, which gets its own vertex.
    const double step = std::max((to - from) / pieces, shortestStep);
    AddVertex(polyline, from);
    for (int i = 1; i < pieces && from + i * step < to - StationTolerance; ++i)
        AddVertex(polyline, from + i * step);
    AddVertex(polyline, to);
    return polyline.numVerts();
}

int c_RuMnKrivPrehodnica::AddAcGeCurves(c_RuMnAcGeCurveDataArray& pieces) const {
    AcGePoint2dArray points;
    if (GetTocke(points) < 2) return 0;
    // The length given is the curve's own and not the slightly shorter sum of the chords, so the
    // piece covers the same stations as the element.
    pieces.Add(NewAcGePolyline2d(points), GetStac(), GetLength());
    return 1;
}

bool c_RuMnKrivPrehodnica::Save(RecordWriter& out) const {
    if (!c_RuMnKrivina::Save(out)) return false;
    // This is the chosen type, even for a partial transition, for which GetTip answers clothoid.
    out.UInt32(static_cast<std::uint32_t>(m_state.type));
    out.Real(m_state.startRadius);
    out.Real(m_state.endRadius);
    out.Real(m_state.length);
    out.Int32(m_state.turn);
    out.Bool(m_state.entry);
    m_state.start.Write(out);
    out.Real(m_state.direction);
    m_state.start.Write(out);  // the record has it twice
    m_state.end.Write(out);
    m_state.startCentre.Write(out);
    return m_state.endCentre.Write(out);
}

bool c_RuMnKrivPrehodnica::Load(RecordReader& in) {
    if (!c_RuMnKrivina::Load(in)) return false;
    // The fresh state drops any outline and leaves the centres at their defaults for files that
    // lack them.
    m_state = {};
    m_state.type = static_cast<TransitionType>(in.UInt32());
    m_state.startRadius = in.Real();
    m_state.endRadius = in.Real();
    m_state.length = in.Real();
    m_state.turn = in.Int32();
    m_state.entry = in.Bool();
    m_state.start.Read(in);
    m_state.direction = in.Real();
    in.Bytes(c_Point2d::RecordSize);  // the start once more
    // The end is taken as stored, so CalcPoints isn't needed after loading.
    m_state.end.Read(in);
    if (LoadingHas(FileVersion::TransitionCentres)) {
        m_state.startCentre.Read(in);
        m_state.endCentre.Read(in);
    }
    return in.Ok();
}
