/*
 * Stores and loads a grade line point: its position definition, then its height. A position in the
 * older form is converted while loading, so Save writes the newer form alone.
 */
#include "alignment/curves/RelativePoint.h"

#include "alignment/Alignment.h"
#include "alignment/route/Route.h"
#include "model/records/FileVersion.h"
#include "platform/os/Record.h"

c_RuMnKrivRelativePoint::c_RuMnKrivRelativePoint(c_RuMnAlignment* alignment)
    : GradePoint(ObjectType::RelativePoint, alignment), m_position(alignment) {}

bool c_RuMnKrivRelativePoint::Save(RecordWriter& out) const {
    if (!c_RuMnKrivina::Save(out) || !m_position.Save(out)) return false;
    out.Real(m_height);
    return true;
}

bool c_RuMnKrivRelativePoint::Load(RecordReader& in) {
    if (!c_RuMnKrivina::Load(in)) return false;
    if (!(LoadingHas(FileVersion::BoundPositions) ? m_position.Load(in) : LoadOldPosition(in))) return false;
    m_height = in.Real();
    return in.Ok();
}

// A position relative to a curve is kept as such and worked out at once if the curve has an
// alignment. Without a curve, the value read is taken as a station, on the route's axis when there
// is a route.
bool c_RuMnKrivRelativePoint::LoadOldPosition(RecordReader& in) {
    c_RuMnKrivRelativePos relative;
    if (!relative.Load(in)) return false;
    const c_RuMnKrivina* curve = relative.GetKrivina();
    if (!curve) {
        // Following a place on its own grade line, it would move whenever a neighbour does.
        if (const Route* owner = GetDesignObject()) m_position.SetAlignment(&owner->GetOs());
        return m_position.SetDefStac(relative.GetValue(), true);
    }
    m_position.SetRelativePos(relative);
    if (curve->GetAlignment()) curve->GetAlignment()->CalcPosition(m_position);
    return true;
}
