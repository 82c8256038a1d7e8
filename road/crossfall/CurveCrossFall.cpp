#include "road/crossfall/CurveCrossFall.h"

#include "alignment/curves/Curve.h"
#include "model/objects/IdRemap.h"
#include "model/records/RecordList.h"

namespace {

void SaveRun(RecordWriter& out, const c_RuRdVjcPodaljsaj& run) {
    out.Bool(run.on);
    out.Real(run.length);
    out.Int32(static_cast<std::int32_t>(run.placement));
}

void SaveBreak(RecordWriter& out, const c_RuRdVjcLomPreh& lom) {
    out.Bool(lom.on);
    out.Real(lom.first);
    out.Real(lom.second);
}

}  // namespace

bool c_RuRdPrecniSklonKrivina::Save(RecordWriter& out) const {
    out.Bool(computed);
    out.Real(slope);
    out.Bool(roof);
    out.Real(slopeAfter);
    out.Bool(roofAfter);
    SaveRun(out, runEntry);
    SaveRun(out, runExit);
    SaveBreak(out, breakEntry);
    SaveBreak(out, breakExit);
    out.Bool(breakStraight.on);
    out.Real(breakStraight.distance);
    out.Real(breakStraight.length);
    out.Real(breakStraight.slope);
    return true;
}

bool c_RuRdPrecniSklonKrivina::Load(RecordReader& in) {
    *this = {};
    computed = in.Bool();
    slope = in.Real();
    roof = in.Bool();
    slopeAfter = in.Real();
    roofAfter = in.Bool();
    if (!LoadingHas(FileVersion::CrossFallRuns)) return in.Ok();
    runEntry = {in.Bool(), in.Real(), RunPlacement(in.Int32())};
    runExit = {in.Bool(), in.Real(), RunPlacement(in.Int32())};
    breakEntry = {in.Bool(), in.Real(), in.Real()};
    breakExit = {in.Bool(), in.Real(), in.Real()};
    breakStraight = {in.Bool(), in.Real(), in.Real(), in.Real()};
    return in.Ok();
}

bool ct_PrSkloniMap::Entry::HasCurve() const {
    const c_RuMnKrivina* found = curve.GetObjectPtr<c_RuMnKrivina>();
    return found && !found->IsErased();
}

bool ct_PrSkloniMap::Lookup(const c_RuMnKrivina* curve, c_RuRdPrecniSklonKrivina& record) const {
    if (!curve) return false;
    const auto found = std::ranges::find(m_entries, curve->GetId(), &Entry::CurveId);
    if (found == m_entries.end()) return false;
    record = found->record;
    return true;
}

void ct_PrSkloniMap::SetAt(const c_RuMnKrivina* curve, const c_RuRdPrecniSklonKrivina& record) {
    const c_RuMnObjectRef key(curve);
    if (const auto found = std::ranges::find(m_entries, key, &Entry::curve); found != m_entries.end())
        found->record = record;
    else
        m_entries.push_back({key, record});
}

bool ct_PrSkloniMap::Save(RecordWriter& out) const {
    std::vector<Entry> saved = m_entries;
    std::erase_if(saved, std::not_fn(&Entry::HasCurve));
    return SaveRecords(out, saved);
}

bool ct_PrSkloniMap::Load(RecordReader& in) {
    if (!LoadRecords(in, m_entries)) return false;
    // Under a remap the references find their curves only when all has been read.
    if (!IsObjectIdRemapActive()) std::erase_if(m_entries, std::not_fn(&Entry::HasCurve));
    return true;
}
