#include "alignment/positions/RelativePosition.h"

#include "alignment/curves/Curve.h"

c_RuMnKrivRelativePos::c_RuMnKrivRelativePos(const c_RuMnKrivina* krivina, RelativeKind kind, double value)
    : m_krivina(krivina), m_kind(kind), m_value(value) {}

c_RuMnKrivina* c_RuMnKrivRelativePos::GetKrivina() const {
    return m_krivina.GetObjectPtr<c_RuMnKrivina>();
}

bool c_RuMnKrivRelativePos::GetStac(double& stac) const {
    const c_RuMnKrivina* krivina = GetKrivina();
    if (!krivina || krivina->IsErased()) {
        stac = m_value;
        return true;
    }
    double localStac = 0;
    if (!krivina->GetRelativeLocalStac(m_kind, m_value, localStac)) return false;
    stac = krivina->GetStac() + localStac;
    return true;
}

bool c_RuMnKrivRelativePos::GetPoint(c_Point2d& out) const {
    if (const c_RuMnKrivina* krivina = GetKrivina()) return krivina->GetRelativePoint(m_kind, m_value, out);
    out = {m_value, 0};
    return false;
}

bool c_RuMnKrivRelativePos::Save(RecordWriter& out) const {
    m_krivina.Save(out);
    out.UInt32(static_cast<std::uint32_t>(m_kind));
    out.Real(m_value);
    return true;
}

bool c_RuMnKrivRelativePos::Load(RecordReader& in) {
    m_krivina.Load(in);
    m_kind = RelativeKind(in.UInt32());
    m_value = in.Real();
    return in.Ok();
}
