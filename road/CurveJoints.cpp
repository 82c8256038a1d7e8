/*
 * Works out how the values of one curve pass into the straight or the curve beside it. EndOf takes
 * the runs of the curve and of its nearest neighbour with a length, lets PassageBetween judge the
 * room between them, and builds the end either beside a straight or beside a curve. The runs come
 * from the caller's finder, so each kind of value can bring its own.
 */
#include "road/CurveJoints.h"

#include "alignment/Alignment.h"
#include "alignment/positions/AxisEnd.h"

namespace {

// How much of the arc's value there is at a station of the run; `atStep` when that has no length.
double ShareOfArc(const StationRun& run, double stac, bool entry, double atStep) {
    // Too short a run would mean dividing by nearly zero.
    if (run.to - run.from < StationTolerance) return atStep;
    const double travelled = std::clamp((stac - run.from) / (run.to - run.from), 0.0, 1.0);
    // On a run from 100 to 140, station 110 has 0.25 of the value at an entry and 0.75 at an exit.
    return entry ? travelled : 1 - travelled;
}

CurveEnd EndBesideStraight(const c_RuMnKrivina& curve, const StationRun& run, bool entry) {
    const double axisEnd = curve.GetAlignment()->GetEndStac();
    const double border = std::clamp(entry ? run.from : run.to, 0.0, axisEnd);
    // An axis may begin or end within an arc.
    const double end = entry ? 0 : axisEnd;
    // Where the axis stops at the border, an arc without a run keeps its full value to the end;
    // elsewhere it drops to 0 there.
    const bool isCutOff = std::abs(border - end) < LeftBesideEnd;
    return {.run = run,
            .border = isCutOff ? end : border,
            .ownShare = ShareOfArc(run, border, entry, isCutOff ? 1 : 0)};
}

CurveEnd EndBesideCurve(const c_RuMnKrivina& curve, const c_RuMnKrivina& neighbour, const StationRun& run,
                        bool entry) {
    // Seen from either curve this is the same station, midway between the end of one and the start
    // of the other.
    const double border = entry ? (neighbour.GetEndStac() + curve.GetStac()) / 2
                                : (curve.GetEndStac() + neighbour.GetStac()) / 2;
    // If the joined run goes from 180 to 240 with the border at 200, the second curve has 1/3 of
    // its value there and the first 2/3. Without length each curve keeps its own value up to the
    // border.
    const double ownShare = ShareOfArc(run, border, entry, 1);
    return {run, border, ownShare, 1 - ownShare, &neighbour};
}

}  // namespace

StationRun RunAt(const c_RuMnKrivina& curve, bool entry, const c_RuRdRazsiritev* widening) {
    const bool hasTransition = entry ? curve.HasPrehodnica1() : curve.HasPrehodnica2();
    // A transition takes precedence over the run of the widening.
    if (widening && !hasTransition) return widening->GetRun(curve, entry);
    return entry ? StationRun{curve.GetStac(), curve.GetStacZacetkaLoka()}
                 : StationRun{curve.GetStacKoncaLoka(), curve.GetEndStac()};
}

StationRun Joined(const StationRun& a, const StationRun& b) {
    return {std::min(a.from, b.from), std::max(a.to, b.to)};
}

const c_RuMnKrivina* FindNeighbour(const c_RuMnKrivina& curve, bool before) {
    const auto next = [&](const c_RuMnKrivina& one) { return before ? one.GetPrev() : one.GetNext(); };
    const c_RuMnKrivina* neighbour = next(curve);
    while (neighbour && neighbour->GetLength() == 0) neighbour = next(*neighbour);
    return neighbour;
}

Passage PassageBetween(const c_RuMnKrivina& first, const StationRun& exit, const c_RuMnKrivina& second,
                       const StationRun& entry) {
    // Runs without transitions may reach beyond their curves, and so overlap although there is a
    // straight between these.
    const bool passEachOther = exit.to - entry.from > StationTolerance;
    const bool isStraight = second.GetStac() - first.GetEndStac() >= LeastStraight;
    if (isStraight && !passEachOther) return Passage::Straight;
    const bool meet = !passEachOther && entry.from - exit.to < LeastStraight;
    const bool haveTransitions = first.HasPrehodnica2() && second.HasPrehodnica1();
    return meet && haveTransitions && first.GetSmer() != second.GetSmer() ? Passage::Inflection
                                                                          : Passage::Direct;
}

CurveEnd EndOf(const c_RuMnKrivina& curve, bool entry, const RunFinder& runAt) {
    const StationRun run = runAt(curve, entry);
    const c_RuMnKrivina* neighbour = FindNeighbour(curve, entry);
    if (neighbour && curve.GetLength() > 0) {
        const StationRun others = runAt(*neighbour, !entry);
        const Passage passage = entry ? PassageBetween(*neighbour, others, curve, run)
                                      : PassageBetween(curve, run, *neighbour, others);
        // An inflection is treated like a straight, as both values are 0 there.
        if (passage == Passage::Direct) return EndBesideCurve(curve, *neighbour, Joined(run, others), entry);
    }
    return EndBesideStraight(curve, run, entry);
}
