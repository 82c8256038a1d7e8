/*
 * Turns the widths and runs stored for a curve into widths by side and stations along the axis,
 * and keeps a road's widenings in a list that is searched by the curve's id. The list has two
 * layouts in files: the present one holds whole widenings with their ids and runs, the older one
 * just a curve and two widths.
 */
#include "road/widening/Widening.h"

#include "alignment/curves/Curve.h"
#include "host/geometry/Arc2d.h"
#include "model/records/RecordList.h"

namespace {

constexpr std::int32_t RecordVersion = 1;

}  // namespace

BySide<double> c_RuRdRazsiritev::GetSides(const c_RuMnKrivina& curve) const {
    if (curve.GetType() != CurveKind::HorizontalCurve) return {};
    // A clockwise curve turns right, so its inside is on the right: inner 0.6 and outer 0.2 give
    // left 0.2, right 0.6.
    if (curve.GetSmer() == c_Arc2d::Clockwise) return {m_values.outer, m_values.inner};
    if (curve.GetSmer() == c_Arc2d::CounterClockwise) return {m_values.inner, m_values.outer};
    return {};
}

StationRun c_RuRdRazsiritev::GetRun(const c_RuMnKrivina& curve, bool entry) const {
    const WideningRun& run = entry ? m_values.entry : m_values.exit;
    const double stac = entry ? curve.GetStac() : curve.GetEndStac();
    if (run.a + run.b == 0 || !(run.length > 0)) return {stac, stac};
    // A length of 30 at 1 : 2 puts 10 inside the curve and 20 outside. An entry at station 100
    // then runs from 80 to 110, an exit at 200 from 190 to 220.
    const double inside = run.length * run.a / (run.a + run.b);
    const double outside = run.length * run.b / (run.a + run.b);
    return entry ? StationRun{stac - outside, stac + inside} : StationRun{stac - inside, stac + outside};
}

bool c_RuRdRazsiritev::Save(RecordWriter& out) const {
    out.Int32(RecordVersion);
    if (!c_RuMnBaseObject::Save(out)) return false;
    out.Real(m_values.inner);
    out.Real(m_values.outer);
    for (const WideningRun& run : {m_values.entry, m_values.exit})
        for (const double value : {run.length, run.a, run.b}) out.Real(value);
    return true;
}

bool c_RuRdRazsiritev::Load(RecordReader& in) {
    in.Int32();
    // A copy reads ahead, because the base class has yet to read the type code and id from `in`.
    // FinishLoadingWidenings needs the stored id to find axes named for it.
    RecordReader ahead = in;
    ahead.UInt32();  // the type code
    m_storedId = c_RuMnBaseObjectId(ahead.UInt32());
    if (!c_RuMnBaseObject::Load(in)) return false;
    // Braces evaluate from left to right, which keeps the reads in the order that Save wrote.
    m_values = {in.Real(), in.Real(), {in.Real(), in.Real(), in.Real()}, {in.Real(), in.Real(), in.Real()}};
    return in.Ok();
}

auto c_RuRdRazsiritveList::Find(const c_RuMnKrivina* curve) const -> std::vector<Entry>::const_iterator {
    return std::ranges::find_if(
        m_entries, [&](const Entry& entry) { return curve && entry.curve.GetId() == curve->GetId(); });
}

// The pointer outlasts growth of the list, as each widening has its own allocation, but not the
// removal of its entry.
c_RuRdRazsiritev* c_RuRdRazsiritveList::FindRazsiritev(const c_RuMnKrivina* curve) const {
    const auto found = Find(curve);
    return found == m_entries.end() ? nullptr : found->widening.get();
}

c_RuRdRazsiritev& c_RuRdRazsiritveList::SetRazsiritev(const c_RuMnKrivina* curve,
                                                      const WideningValues& values) {
    c_RuRdRazsiritev* widening = FindRazsiritev(curve);
    if (!widening) widening = m_entries.emplace_back(Entry{c_RuMnObjectRef(curve)}).widening.get();
    widening->Set(values);
    return *widening;
}

bool c_RuRdRazsiritveList::RemoveRazsiritev(const c_RuMnKrivina* curve, c_RuMnBaseObjectId& id) {
    const auto found = Find(curve);
    if (found == m_entries.end()) return false;
    // Taken before the erase, which destroys the widening. Without an entry `id` stays untouched.
    id = found->widening->GetId();
    m_entries.erase(found);
    return true;
}

bool c_RuRdRazsiritveList::Save(RecordWriter& out) const {
    out.Int32(RecordVersion);
    return SaveRecords(out, m_entries);
}

bool c_RuRdRazsiritveList::Load(RecordReader& in) {
    in.Int32();
    if (!LoadRecords(in, m_entries)) return false;
    std::erase_if(m_entries, [](const Entry& entry) { return !entry.widening->IsSet(); });
    return true;
}

// The runs are lost here: read back by LoadOld, they have length 0, which GetRun treats as a step.
bool c_RuRdRazsiritveList::SaveOld(RecordWriter& out) const {
    out.List(m_entries, [&](const Entry& entry) {
        entry.curve.Save(out);
        out.Real(entry.widening->GetRazsiritev());
        out.Real(entry.widening->GetValue2());
    });
    return true;
}

bool c_RuRdRazsiritveList::LoadOld(RecordReader& in) {
    return in.List(m_entries, sizeof(std::uint32_t) + 2 * sizeof(double), [&] {
        Entry entry;
        entry.curve.Load(in);
        entry.widening->Set({in.Real(), in.Real()});
        return entry;
    });
}
