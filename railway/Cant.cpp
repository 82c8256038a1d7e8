/*
 * Stores the cant of a curve, refusing numbers that aren't finite, and works out the cant at a
 * station.
 */
#include "railway/Cant.h"

#include <cmath>

bool c_RuRlNadvisanje::Save(RecordWriter& out) const {
    out.Real(cant);
    return true;
}

bool c_RuRlNadvisanje::Load(RecordReader& in) {
    cant = in.Real();
    if (!std::isfinite(cant)) in.Fail();
    return in.Ok();
}

double RampCant(const c_RuMnKrivina& curve, const CantsOfCurve& cants, double stac) {
    const double fromStart = stac - curve.GetStac(), toEnd = curve.GetEndStac() - stac;
    if (fromStart <= 0) return cants.atStart;
    if (toEnd <= 0) return cants.atEnd;
    // With 0 at the start, 0.1 in the arc and a transition of 50, station 20 gives 0.04. A
    // transition without length is passed over, so nothing is divided by zero.
    if (const double entry = curve.GetDolzinaPrehodnice1(); fromStart < entry)
        return std::lerp(cants.atStart, cants.inArc, fromStart / entry);
    if (const double exit = curve.GetDolzinaPrehodnice2(); toEnd < exit)
        return std::lerp(cants.atEnd, cants.inArc, toEnd / exit);
    return cants.inArc;
}
