#pragma once

#include "road/widening/Widening.h"

#include <functional>

// Cant, cross-fall and widening have one value along an arc, and change on the way to the next arc or to the
// straight. These tell between which stations they do, and what lies there. An element without length, such
// as the bare end of an axis, is no curve.

// Metres. Curves that were made to meet may leave less than this between them, which is no place for values
// of its own.
inline constexpr double LeastStraight = 1;

// Where the curve's values grow at its start (`entry`), or end behind it: along its transition, or without
// one as the run of its widening is given. Null is no widening.
StationRun RunAt(const c_RuMnKrivina& curve, bool entry, const c_RuRdRazsiritev* widening);

StationRun Joined(const StationRun& a, const StationRun& b);

// Null when there is none on that side.
const c_RuMnKrivina* FindNeighbour(const c_RuMnKrivina& curve, bool before);

enum class Passage {
    Straight,    // which has values of its own
    Inflection,  // of an S: both transitions lead to nothing there
    Direct,      // there is no room for a straight, and the values of the one arc lead to those of the other
};
// Between a curve and the next one, by the runs with which the first ends and the second begins.
Passage PassageBetween(const c_RuMnKrivina& first, const StationRun& exit, const c_RuMnKrivina& second,
                       const StationRun& entry);

// How a value that is 0 on straights changes at one end of a curve.
struct CurveEnd {
    StationRun run;
    double border = 0;  // the station up to which the curve answers for it
    // What is left at the border of the arc's value, and has come there of the neighbour's.
    double ownShare = 0;
    double neighboursShare = 0;
    const c_RuMnKrivina* neighbour = nullptr;  // to whose value it leads

    double AtBorder(double own, double neighbours) const {
        return ownShare * own + neighboursShare * neighbours;
    }
};
using RunFinder = std::function<StationRun(const c_RuMnKrivina& curve, bool entry)>;
CurveEnd EndOf(const c_RuMnKrivina& curve, bool entry, const RunFinder& runAt);
