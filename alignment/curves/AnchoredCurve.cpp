/*
 * Finds the straights beside an element by asking its neighbour: this one supplies its own anchor
 * point, and the neighbour answers with the line between that and its own shape. The functions for
 * a circle or a point are the answering side. Each fails when the anchor point it needs is
 * missing.
 */
#include "alignment/curves/AnchoredCurve.h"

#include "alignment/curves/Turns.h"
#include "host/geometry/Extents2d.h"

bool AnchoredCurve::GetTangentaPrej(const c_RuMnKrivina* prev, c_Line2d& out) const {
    c_Point2d arrival;
    return prev && GetArrivalPoint(arrival) && prev->GetTangentaToTocka(arrival, out);
}

bool AnchoredCurve::GetTangentaPotem(const c_RuMnKrivina* next, c_Line2d& out) const {
    c_Point2d departure;
    return next && GetDeparturePoint(departure) && next->GetTangentaFromTocka(departure, out);
}

bool AnchoredCurve::GetTangentaToKrog(const c_Arc2d& circle, c_Line2d& out) const {
    c_Point2d departure;
    return GetDeparturePoint(departure) && TangentOnto(departure, circle, out);
}

bool AnchoredCurve::GetTangentaToTocka(const c_Point2d& p, c_Line2d& out) const {
    c_Point2d departure;
    if (!GetDeparturePoint(departure)) return false;
    out = {departure, p};
    return true;
}

bool AnchoredCurve::GetTangentaFromKrog(const c_Arc2d& circle, c_Line2d& out) const {
    c_Point2d arrival;
    return GetArrivalPoint(arrival) && TangentOff(circle, arrival, out);
}

bool AnchoredCurve::GetTangentaFromTocka(const c_Point2d& p, c_Line2d& out) const {
    c_Point2d arrival;
    if (!GetArrivalPoint(arrival)) return false;
    out = {p, arrival};
    return true;
}

void AnchoredCurve::GetExtents(c_Extents2d& out) const {
    c_Point2d start, end;
    if (!GetZacetek(start) || !GetKonec(end)) return;
    // Begins as a rectangle without size at the start, so that the end may lie on either side of
    // it. When either point is missing, `out` stays as it was.
    out = {start.x, start.y, start.x, start.y};
    out.Include(end);
}
