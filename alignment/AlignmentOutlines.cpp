// The alignment as polylines and curves of the host.

#include "alignment/Alignment.h"
#include "alignment/CurveLookup.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/polylines/CurvePieces.h"
#include "alignment/polylines/StationPolyline.h"
#include "host/geometry/Line2d.h"

namespace {

// An element without length has the direction of the straight after it, the last one of that before it.
// Where it stands on its neighbour's end there is no such straight, and beside a curve that reaches over it
// that runs back. It then has the alignment's.
void AddCorner(const c_RuMnKrivina& corner, c_RuMnAlgnPolyline& polyline) {
    c_Point2d start, end;
    if (!corner.GetZacetek(start) || !corner.GetKonec(end)) return;
    const c_RuMnKrivina& after = corner.GetNext() ? *corner.GetNext() : corner;
    const std::optional<c_Line2d> straight = after.GetStraightBefore();
    double direction = straight ? straight->GetAngle() : 0;
    if (c_Point2d point;
        straight && (straight->p1.GetDistanceTo(straight->p2) < ShortestStraight || RunsBackTo(after)))
        corner.GetAlignment()->GetPointAtStac(corner.GetStac(), point, &direction);
    // An element without length whose start and end still differ, as at a cascade, gets two
    // vertices at one station.
    const bool isStep = start.IsNotEqual(end);
    if (isStep) polyline.AddVertex(corner.GetStac(), start.x, start.y, direction);
    polyline.AddVertex(corner.GetStac(), end.x, end.y, direction);
}

// A range that begins or ends on a straight has no vertex there from any element.
void AddMissingEnds(c_RuMnAlgnPolyline& polyline, const c_RuMnAlgnStacPoint& from,
                    const c_RuMnAlgnStacPoint& to, double tolerance) {
    // After this there is at least one vertex, which the test for the far end relies on. For a
    // range from 10 to 50 with vertices from 20 to 40, both 10 and 50 are added. When the range
    // lies within one straight, these two are the whole outline.
    if (polyline.numVerts() == 0 || polyline.GetStacAt(0) - from.stac > tolerance)
        polyline.InsertVertexAt(0, from.stac, from.point.x, from.point.y, from.angle);
    if (to.stac - polyline.GetStacAt(polyline.numVerts() - 1) > tolerance)
        polyline.AddVertex(to.stac, to.point.x, to.point.y, to.angle);
}

}  // namespace

void c_RuMnAlignment::AddToPolyline(AcDbPolyline& polyline) const {
    for (const c_RuMnKrivina& krivina : Items()) krivina.AddToPolyline(polyline);
}

void c_RuMnAlignment::BuildAlgnPolyline(c_RuMnAlgnPolyline& polyline) const {
    for (const c_RuMnKrivina& krivina : Items()) {
        if (krivina.GetLength() > 0)
            krivina.AddToAlgnPolyline(polyline);
        else
            AddCorner(krivina, polyline);
    }
}

bool c_RuMnAlignment::BuildAlgnPolylineRange(c_RuMnAlgnPolyline& polyline, double fromStac,
                                             double toStac) const {
    c_RuMnAlgnStacPoint from, to;
    // Both ends are evaluated before anything is added, so an end off the alignment leaves the
    // polyline untouched.
    if (!GetPositionAtStac(from, fromStac) || !GetPositionAtStac(to, toStac)) return false;
    if (fromStac == toStac) {
        polyline.AddVertex(fromStac, from.point.x, from.point.y, from.angle);
        return false;
    }
    // The first element may have ended before the range, which then begins on the straight after
    // it. With elements from 100 to 150 and 300 to 350 and a range from 200 to 320, the first is
    // passed over because it ends at 150, and the second gives its part.
    for (const c_RuMnKrivina* krivina = Lookup().AtStac(fromStac); krivina && krivina->GetStac() <= toStac;
         krivina = krivina->GetNext())
        if (krivina->GetEndStac() >= fromStac) krivina->AddToAlgnPolylineRange(polyline, fromStac, toStac);
    AddMissingEnds(polyline, from, to, 0);
    return true;
}

void c_RuMnAlignment::BuildAlgnPolylineRangeX(c_RuMnAlgnPolyline& polyline, double fromX, double toX) const {
    c_RuMnAlgnStacPoint from, to;
    from.stac = fromX;
    to.stac = toX;
    if (!GetVisinaAtStac(fromX, from.point) || !GetVisinaAtStac(toX, to.point)) return;
    if (fromX == toX) {
        polyline.AddVertex(fromX, from.point.x, from.point.y, 0);
        return;
    }
    for (const c_RuMnKrivina* krivina = Lookup().AtX(fromX); krivina; krivina = krivina->GetNext()) {
        c_Point2d start, end;
        if (!krivina->GetZacetek(start) || !krivina->GetKonec(end)) continue;
        // The rest are taken to lie beyond as well, so the elements have to be in order of x. The
        // tolerance keeps in a break that misses the end of the range by rounding alone.
        if (start.x - toX > StationTolerance) break;
        if (end.x > fromX - StationTolerance) krivina->AddToAlgnPolylineX(polyline, fromX, toX);
    }
    AddMissingEnds(polyline, from, to, StationTolerance);
}

void c_RuMnAlignment::GetAcGeCurves(c_RuMnAcGeCurveDataArray& pieces) const {
    for (const c_RuMnKrivina& krivina : Items()) {
        c_Point2d start, end;
        if (!krivina.GetZacetek(start) || !krivina.GetKonec(end)) return;
        const std::optional<c_Line2d> straight = krivina.GetStraightBefore();
        // A straight without length would be an empty piece and is left out.
        if (straight && !AcGePoint2d(straight->p1).isEqualTo(start)) {
            const double stac = krivina.GetPrev()->GetEndStac();
            // Goes after the pieces of the same station, so that it follows the element it starts
            // from. The search needs the array to be in order of station already. With pieces at 0
            // and 100, a straight from 100 becomes the third.
            pieces.insert(std::ranges::upper_bound(pieces, stac, {}, &c_RuMnAcGeCurveData::stac),
                          {std::make_unique<AcGeLineSeg2d>(straight->p1, start), stac,
                           straight->p1.GetDistanceTo(start)});
        }
        krivina.AddAcGeCurves(pieces);
    }
}
