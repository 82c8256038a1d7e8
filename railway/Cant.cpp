#include "railway/Cant.h"

#include "host/geometry/Arc2d.h"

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

double RampCant(const c_RuMnKrivina& curve, double cant, double stac) {
    const double fromStart = stac - curve.GetStac(), toEnd = curve.GetEndStac() - stac;
    if (fromStart <= 0 || toEnd <= 0) return 0;
    if (curve.GetSmer() == c_Arc2d::Clockwise) cant = -cant;
    if (const double entry = curve.GetDolzinaPrehodnice1(); fromStart < entry)
        return cant * fromStart / entry;
    if (const double exit = curve.GetDolzinaPrehodnice2(); toEnd < exit) return cant * toEnd / exit;
    return cant;
}
