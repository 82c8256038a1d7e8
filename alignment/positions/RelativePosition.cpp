/*
 * Answers where a place tied to an alignment element lies, and holds on to that place while the
 * element can't give it. KeepPlace has to run while the element still stands in its alignment,
 * TieAgain once the elements are calculated. In between, m_kept takes precedence over the element.
 * Both change mutable state, so const positions change too.
 */
#include "alignment/positions/RelativePosition.h"

#include "alignment/Alignment.h"

c_RuMnKrivRelativePos::c_RuMnKrivRelativePos(const c_RuMnKrivina* krivina, RelativeKind kind, double value)
    : m_krivina(krivina), m_kind(kind), m_value(value) {}

c_RuMnKrivina* c_RuMnKrivRelativePos::GetKrivina() const {
    return m_krivina.GetObjectPtr<c_RuMnKrivina>();
}

bool c_RuMnKrivRelativePos::GetStac(double& stac) const {
    const c_RuMnKrivina* krivina = GetKrivina();
    if (m_kept || !krivina || krivina->IsErased()) {
        stac = m_kept ? StacOfKeptPlace() : m_value;
        return true;
    }
    double localStac = 0;
    if (!krivina->GetRelativeLocalStac(m_kind, m_value, localStac)) return false;
    stac = krivina->GetStac() + localStac;
    return true;
}

bool c_RuMnKrivRelativePos::GetPoint(c_Point2d& out) const {
    if (const auto* alignment = m_kept ? m_kept->alignment.GetObjectPtr<c_RuMnAlignment>() : nullptr) {
        // Where the road no longer reaches it, the place stays where it was.
        if (!alignment->GetPointAtStac(StacOfKeptPlace(), out)) out = m_kept->point;
        return true;
    }
    if (const c_RuMnKrivina* krivina = GetKrivina()) return krivina->GetRelativePoint(m_kind, m_value, out);
    out = {m_value, 0};
    return false;
}

// Beyond the last element it is so many metres straight on.
std::optional<c_Point2d> c_RuMnKrivRelativePos::FindOwnPlace() const {
    const c_RuMnKrivina* krivina = GetKrivina();
    const c_RuMnAlignment* alignment = krivina ? krivina->GetAlignment() : nullptr;
    if (!alignment || krivina->IsErased()) return {};
    c_Point2d point;
    if (m_kind != RelativeKind::StraightAfter || krivina->GetNext())
        return krivina->GetRelativePoint(m_kind, m_value, point) ? std::optional(point) : std::nullopt;
    // With the end at (100, 50), direction 0 and the value 25 the place is (125, 50).
    double direction = 0;
    if (!alignment->GetPointAtStac(krivina->GetEndStac(), point, &direction)) return {};
    return c_Point2d(point.x + m_value * std::cos(direction), point.y + m_value * std::sin(direction));
}

void c_RuMnKrivRelativePos::KeepPlace() const {
    // A place already kept is left alone: a second call must not replace it with wherever the
    // element is by then. With m_kept empty, GetStac below still answers by the element.
    const std::optional<c_Point2d> place = m_kept || WaitsForCurve() ? std::nullopt : FindOwnPlace();
    double stac = 0;
    if (!place || !GetStac(stac)) return;
    const c_RuMnAlignment* alignment = GetKrivina()->GetAlignment();
    m_kept = {{*place, stac, alignment->GetRevision()}, c_RuMnObjectRef(alignment)};
}

void c_RuMnKrivRelativePos::TieAgain() const {
    if (!m_kept) return;
    const std::optional<c_Point2d> place = FindOwnPlace();
    // An element that has come back elsewhere gives another point, and the place stays kept.
    if (place && place->IsEqual(m_kept->point)) m_kept.reset();
}

// Needs m_kept. With the alignment gone or empty, the station is the one noted when the place was
// kept.
double c_RuMnKrivRelativePos::StacOfKeptPlace() const {
    const auto* alignment = m_kept->alignment.GetObjectPtr<c_RuMnAlignment>();
    return alignment && !alignment->IsEmpty() ? alignment->GetStacOfPlace(*m_kept) : m_kept->stac;
}

// One on a curve that has shrunk to its apex, at an end of the axis, is back with the curve, also after
// reading. At 0 it may have been put at the bare apex.
bool c_RuMnKrivRelativePos::WaitsForCurve() const {
    using enum RelativeKind;
    const c_RuMnKrivina* krivina = GetKrivina();
    if (!krivina || krivina->IsErased() || krivina->GetLength() > 0) return false;
    if (krivina->GetPrev() && krivina->GetNext()) return false;
    // On a first element of length 0, OnElement with 0.5 waits for the curve, while with 0 it
    // doesn't and can be kept.
    return m_kind != StraightBefore && m_kind != StraightAfter && !(m_kind == OnElement && m_value == 0);
}

bool c_RuMnKrivRelativePos::Save(RecordWriter& out) const {
    if (m_kept && !WaitsForCurve()) {
        const double stac = StacOfKeptPlace();
        // If the alignment is gone, this plain station is what gets written. The new position has
        // nothing kept, so its Save goes on to the fields below and doesn't come back here.
        c_RuMnKrivRelativePos now(nullptr, RelativeKind::Station, stac);
        if (const auto* alignment = m_kept->alignment.GetObjectPtr<c_RuMnAlignment>())
            alignment->GetRelativePosAtStac(now, stac);
        return now.Save(out);
    }
    m_krivina.Save(out);
    out.UInt32(static_cast<std::uint32_t>(m_kind));
    out.Real(m_value);
    return true;
}

bool c_RuMnKrivRelativePos::Load(RecordReader& in) {
    // A place kept for the former element would otherwise outrank the one read.
    m_kept.reset();
    m_krivina.Load(in);
    m_kind = RelativeKind(in.UInt32());
    m_value = in.Real();
    return in.Ok();
}
