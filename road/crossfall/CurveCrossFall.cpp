/*
 * Tells a curve's cross-fall record from an untouched one, carries the cross-fall of a straight on
 * from the curve before, and writes and reads the record. The fields are stored in bare sequence,
 * so Save and Load must go through them in the same order.
 */
#include "road/crossfall/CurveCrossFall.h"

#include "model/records/FileVersion.h"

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

// The slope is copied before comparing, so another slope alone does not count; computed switched
// off does.
bool c_RuRdPrecniSklonKrivina::IsTyped(double usualFall) const {
    c_RuRdPrecniSklonKrivina untouched;
    untouched.slope = slope;  // that of the radius, unless another was typed
    untouched.slopeAfter = usualFall;
    return *this != untouched;
}

bool c_RuRdPrecniSklonKrivina::IsStraightTyped(double usualFall) const {
    return roofAfter || slopeAfter != usualFall || breakStraight.on;
}

void c_RuRdPrecniSklonKrivina::GoOnAfter(const c_RuRdPrecniSklonKrivina& before) {
    const c_RuRdVjcLomPrema& change = before.breakStraight;
    // A change on that straight decides how it ends: with slopeAfter 2.5 and a change to 4, the
    // new curve gets 4 and no roof.
    slopeAfter = change.on ? change.slope : before.slopeAfter;
    roofAfter = !change.on && before.roofAfter;
}

bool c_RuRdPrecniSklonKrivina::GoesOnAfter(const c_RuRdPrecniSklonKrivina& before) const {
    c_RuRdPrecniSklonKrivina inStraight = *this;
    inStraight.GoOnAfter(before);
    return inStraight == *this;
}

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
    // Records of former versions end here; the runs and breaks then keep the defaults set above.
    if (!LoadingHas(FileVersion::CrossFallRuns)) return in.Ok();
    // Braces evaluate their items from left to right, which keeps the reads in stored order; a
    // call's parentheses would not.
    runEntry = {in.Bool(), in.Real(), RunPlacement(in.Int32())};
    runExit = {in.Bool(), in.Real(), RunPlacement(in.Int32())};
    breakEntry = {in.Bool(), in.Real(), in.Real()};
    breakExit = {in.Bool(), in.Real(), in.Real()};
    breakStraight = {in.Bool(), in.Real(), in.Real(), in.Real()};
    return in.Ok();
}
