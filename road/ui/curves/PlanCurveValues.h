#pragma once

#include "alignment/curves/Transition.h"
#include "host/geometry/Point2d.h"
#include "road/crossfall/CurveCrossFall.h"
#include "road/widening/Widening.h"

#include <optional>

class c_RuRdRoadObject;

// All that the sheet of a curve edits. Its pages work on this copy, so the road is untouched until OK.
struct PlanCurveValues {
    PlanCurveValues(const c_RuRdRoadObject& road, const c_RuMnKrivina& curve);

    // Changes what differs, as one undo step, and has the road follow.
    void Store(c_RuRdRoadObject& road, c_RuMnKrivina& curve) const;
    // Apex, radius and transitions alone. False when none of them differs; the road then hears nothing.
    bool StoreGeometry(const c_RuRdRoadObject& road, c_RuMnKrivina& curve) const;

    bool isApexGiven = false;  // else it follows from the arc
    std::optional<c_Point2d> apex;
    bool isBareEnd = false;  // of the axis: without a second straight, radius and transitions have no effect
    double radius = 0;
    // As they were entered, even if the curve had to shorten them. A partial one has its own length, which
    // follows from the two arcs.
    double entryLength = 0;
    double exitLength = 0;
    bool isEntryPartial = false;
    bool isExitPartial = false;
    TransitionType entryType = TransitionType::Clothoid;
    TransitionType exitType = TransitionType::Clothoid;
    WideningValues widening;
    c_RuRdPrecniSklonKrivina crossFall;
};
