/*
 * Keeps an apex of a grade line together with the arc that rounds it, where x is the station on
 * the axis and y the height. The setters change just the entered position, height and radius;
 * Calculate then derives the arc from the neighbours' tangents, so the arc matches the entries
 * again only after it has run. Queries and polyline output work from the arc while it is valid,
 * and otherwise fall back to GradePoint, which treats the break as a single point. Local stations
 * run along the arc from its start, and GetStac() is added where the grade line's own stations are
 * needed.
 */
#include "alignment/curves/GradeBreak.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Turns.h"
#include "alignment/polylines/CurvePieces.h"
#include "alignment/polylines/StationPolyline.h"
#include "alignment/route/Route.h"
#include "host/geometry/Angles.h"
#include "model/settings/DesignSettings.h"
#include "model/values/DataType.h"
#include "model/values/DataValue.h"
#include "platform/os/Record.h"

namespace {

// Not available unless both are there and have an apex.
void SetDistanceOfApexes(const c_RuMnKrivina* first, const c_RuMnKrivina* second, c_RuMnDataVal& out) {
    // The distance is the difference of x, so it is measured along the axis and not along the
    // slope: apexes at 120 and 200 give 80, whatever their heights.
    c_Point2d from, to;
    if (first && second && first->GetTeme(from) && second->GetTeme(to))
        out.SetDouble(to.x - from.x);
    else
        out.Clear();
}

}  // namespace

c_RuMnKrivVertLom::c_RuMnKrivVertLom(c_RuMnAlignment* alignment)
    : c_RuMnKrivVertLom(alignment, c_RuMnAlgnPosDefinition(), 0, 0) {}

c_RuMnKrivVertLom::c_RuMnKrivVertLom(c_RuMnAlignment* alignment, const c_RuMnAlgnPosDefinition& position,
                                     double height, double radius)
    : GradePoint(ObjectType::GradeBreak, alignment),
      m_state{position, height, radius, ArcNotThere({}, radius)} {}

// The order in the && matters: the position isn't touched unless BeginChange has agreed.
bool c_RuMnKrivVertLom::SetStac(double stac, bool undo) {
    return BeginChange(undo) && m_state.position.SetDefStac(stac, true);
}

bool c_RuMnKrivVertLom::SetVisina(double height, bool undo) {
    if (!BeginChange(undo)) return false;
    m_state.height = height;
    return true;
}

// The radius is checked first, so a refused one doesn't reach BeginChange. The test for a finite
// number also stops NaN, which passes the comparison with 0. Zero is accepted.
bool c_RuMnKrivVertLom::SetRadij(double radius, bool undo) {
    if (radius < 0 || !std::isfinite(radius) || !BeginChange(undo)) return false;
    m_state.radius = radius;
    return true;
}

// Gives true even when no arc results, since a break without one is a valid point of length 0.
bool c_RuMnKrivVertLom::Calculate(c_RuMnKrivina* prev, c_RuMnKrivina* next) {
    CalcCurve(prev, next);
    SetStacAfter(prev);
    return true;
}

// Clears only the valid flag before the early returns, so that a missing tangent leaves a sharp
// corner instead of the old arc. The other fields of the arc survive, and GetSmer still reads the
// direction from them.
void c_RuMnKrivVertLom::CalcCurve(const c_RuMnKrivina* prev, const c_RuMnKrivina* next) {
    m_state.curve.valid = false;
    c_Line2d in, out;
    if (!GetTangentaPrej(prev, in) || !GetTangentaPotem(next, out) || m_state.radius < 0) return;
    const auto corner = Corner::Between(in.p1, in.p2, out.p2);
    // The comparison is strict: with the limit of 0 from the base class, equal grades get no arc,
    // and a deflection exactly at a larger limit stays sharp too.
    if (corner && corner->deflection > GetLargestSharpDeflection())
        m_state.curve = corner->Round(m_state.radius);
}

// The setting is a slope while the deflection is an angle, hence the conversion. With the usual 2
// per mille, a change from 5 to 6.5 per mille stays sharp and one from 5 to 8 is rounded. The
// usual value also serves when there is no design object.
double c_RuMnKrivRailVertLom::GetLargestSharpDeflection() const {
    constexpr double usualPerMille = 2;
    const Route* owner = GetDesignObject();
    const bool isSet = owner && owner->GetNastavitve().HasKey(Setting::VerticalCurveThreshold);
    return PerMilleToAngle(isSet ? owner->GetNastavitve().GetDouble(Setting::VerticalCurveThreshold)
                                 : usualPerMille);
}

void c_RuMnKrivVertLom::GetExtents(c_Extents2d& out) const {
    HasLok() ? m_state.curve.GetExtents(out) : GradePoint::GetExtents(out);
}

// The gap between the apex and the arc, measured on the line to the centre. With radius 5000 and
// 50 from the apex to each end of the arc, the centre is about 5000.25 away, which gives 0.25.
double c_RuMnKrivVertLom::GetZunanjiOdmik() const {
    c_Point2d apex;
    return HasLok() && GetTeme(apex) ? apex.GetDistanceTo(m_state.curve.centre) - m_state.radius : 0;
}

c_Point2d c_RuMnKrivVertLom::GetNearestPoint(const c_Point2d& p, double& localStac) const {
    if (!HasLok()) return GradePoint::GetNearestPoint(p, localStac);
    c_Point2d nearest;
    return m_state.curve.GetClosestPoint(p, nearest, localStac);
}

// Without length, the base class takes over and accepts exactly 0. With an arc, a station may
// exceed the end by StationTolerance, so that rounding in a computed end station doesn't lose the
// last point.
bool c_RuMnKrivVertLom::GetPointAtLocalStac(double localStac, c_Point2d& out, double* angle) const {
    if (GetLength() == 0) return GradePoint::GetPointAtLocalStac(localStac, out, angle);
    if (localStac - GetLength() > StationTolerance) return false;
    out = PointAlong(m_state.curve, localStac);
    if (angle) *angle = DirectionAlong(m_state.curve, localStac);
    return true;
}

bool c_RuMnKrivVertLom::GetPointAtX(double x, c_Point2d& out) const {
    if (!HasLok()) return GradePoint::GetPointAtX(x, out);
    c_Point2d start, end;
    GetZacetek(start);
    GetKonec(end);
    // Written as a negation so that NaN is refused as well.
    if (!(start.x <= x && x <= end.x)) return false;
    // A crest lies above its centre, a sag below.
    const c_Arc2d& curve = m_state.curve;
    // Solves the circle for y. The product equals radius² - dx² but loses less precision when dx
    // comes close to the radius, and the maximum with 0 keeps rounding from giving a negative
    // root. Radius 5000 and dx 50 give dy of about 4999.75, so a crest is 0.25 below its top
    // there.
    const double dx = x - curve.centre.x;
    const double dy = std::sqrt(std::max((curve.radius - dx) * (curve.radius + dx), 0.0));
    out = {x, curve.centre.y - SignOfTurn(curve.direction) * dy};
    return true;
}

int c_RuMnKrivVertLom::AddToPolyline(AcDbPolyline& polyline) const {
    if (!HasLok()) return GradePoint::AddToPolyline(polyline);
    // A bulge belongs to the vertex where its segment starts, so the second vertex gets none, and
    // what follows the arc is straight.
    polyline.appendVertex(PointAlong(m_state.curve, 0), m_state.curve.GetBulge());
    polyline.appendVertex(PointAlong(m_state.curve, GetLength()));
    return polyline.numVerts();
}

// Between two local stations.
int c_RuMnKrivVertLom::AddCurveBetween(c_RuMnAlgnPolyline& polyline, double from, double to) const {
    // The bulge must be that of the part, not of the whole arc, as it is the tangent of a quarter
    // of the swept angle. Half of an arc of 0.04 radians needs about 0.005, where the whole has
    // 0.01.
    const c_Arc2d& curve = m_state.curve;
    const c_Point2d start = PointAlong(curve, from), end = PointAlong(curve, to);
    double startDirection = 0, endDirection = 0;
    curve.GetTangentAngleAtLength(from, startDirection);
    curve.GetTangentAngleAtLength(to, endDirection);
    polyline.AddVertexBulge(GetStac() + from, start.x, start.y, curve.GetBulgeForChord(start, end),
                            startDirection);
    polyline.AddVertex(GetStac() + to, end.x, end.y, endDirection);
    return polyline.numVerts();
}

int c_RuMnKrivVertLom::AddToAlgnPolyline(c_RuMnAlgnPolyline& polyline) const {
    return HasLok() ? AddCurveBetween(polyline, 0, GetLength()) : GradePoint::AddToAlgnPolyline(polyline);
}

int c_RuMnKrivVertLom::AddToAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double fromStac,
                                              double toStac) const {
    if (IsOutsideStations(fromStac, toStac) || toStac < fromStac) return 0;
    if (!HasLok()) return AddToAlgnPolyline(polyline);
    // Clips the range to the arc in local stations: for a break at 100 with length 40, the range
    // 110 to 200 becomes 10 to 40.
    return AddCurveBetween(polyline, std::max(fromStac - GetStac(), 0.0),
                           std::min(toStac - GetStac(), GetLength()));
}

int c_RuMnKrivVertLom::AddToAlgnPolylineX(c_RuMnAlgnPolyline& polyline, double fromX, double toX) const {
    if (IsOutsideX(fromX, toX)) return 0;
    if (!HasLok()) return GradePoint::AddToAlgnPolylineX(polyline, fromX, toX);
    c_Point2d start, end;
    GetZacetek(start);
    GetKonec(end);
    // An end is replaced only where the range cuts into the arc. The vertices then take x as their
    // station, unlike those of AddCurveBetween, and direction 0.
    if (start.x < fromX) GetPointAtX(fromX, start);
    if (toX < end.x) GetPointAtX(toX, end);
    polyline.AddVertexBulge(start.x, start.x, start.y, m_state.curve.GetBulgeForChord(start, end), 0);
    polyline.AddVertex(end.x, end.x, end.y, 0);
    return polyline.numVerts();
}

int c_RuMnKrivVertLom::AddAcGeCurves(c_RuMnAcGeCurveDataArray& pieces) const {
    if (GetLength() > 0)
        pieces.Add(std::make_unique<AcGeCircArc2d>(m_state.curve.ToAcGeCircArc2d()), GetStac(), GetLength());
    return 0;
}

// True means that the id is known, not that there is a value: at the first or last break a
// distance is cleared, yet the answer is true.
bool c_RuMnKrivVertLom::GetDataVal(DataType id, c_RuMnDataVal& out) const {
    switch (id) {
        case DataType::DistanceToNextApex:
            SetDistanceOfApexes(this, GetNext(), out);
            return true;
        case DataType::DistanceFromPreviousApex:
            SetDistanceOfApexes(GetPrev(), this, out);
            return true;
        default:
            return GetApexValue(id, out) || c_RuMnKrivina::GetDataVal(id, out);
    }
}

// Load must read in this same order. The arc is stored along with the entries, so a loaded break
// has its geometry before any Calculate.
bool c_RuMnKrivVertLom::Save(RecordWriter& out) const {
    if (!c_RuMnKrivina::Save(out) || !m_state.position.Save(out)) return false;
    m_state.curve.Write(out);
    out.Real(m_state.radius);
    out.Real(m_state.height);
    return true;
}

bool c_RuMnKrivVertLom::Load(RecordReader& in) {
    if (!c_RuMnKrivina::Load(in) || !LoadPosition(in, m_state.position)) return false;
    m_state.curve.Read(in);
    m_state.radius = in.Real();
    m_state.height = in.Real();
    return in.Ok();
}
