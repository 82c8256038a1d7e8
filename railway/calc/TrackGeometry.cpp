/*
 * Works out where the parts of a track lie in its cross section, from the axis, the grade height,
 * the cant and the parameters. The constructor goes downwards from the middle of the rail tops to
 * the sleeper, the rail seats and ballast edges, and last the formation, so its steps can't change
 * places. The half widths of the formation are computed apart from that, without a TrackGeometry.
 */
#include "railway/calc/TrackGeometry.h"

#include "xsection/parameters/ParameterTree.h"

#include <cmath>

namespace {

Superstructure SuperstructureOf(RailAndSleeper kind) {
    switch (kind) {
        case RailAndSleeper::Uic60OnConcrete:
            return {0.172, 0.22, "RURL_BL_UIC60BET", "UIC60Bet.dwg"};
        case RailAndSleeper::Uic60OnWood:
            return {0.19, 0.16, "RURL_BL_UIC60LES", "UIC60Les.dwg"};
        case RailAndSleeper::S49OnConcrete:
            return {0.15, 0.22, "RURL_BL_S49BET", "S49Bet.dwg"};
        case RailAndSleeper::S49OnWood:
            return {0.17, 0.16, "RURL_BL_S49LES", "S49Les.dwg"};
    }
    return {0.17, 0.22};
}

// A fall without a run is level.
double FormationGradient(const c_RuMnDataValFolder& parameters, double cant) {
    const SlopeRatio fall = parameters.GetRatio(Parameter::TrackPlanumFall);
    const double gradient = fall.run == 0 ? 0 : fall.rise / fall.run;
    // Without cant the fall keeps the sign of its parameter, which copysign would drop. With a
    // fall of 1 : 20 and a cant of -0.1 the gradient is -0.05, down towards the lower right rail.
    const bool followsCant = cant != 0 && parameters.IsOn(Parameter::TrackPlanumFollowsCant);
    return followsCant ? std::copysign(gradient, cant) : gradient;
}

}  // namespace

double PlanumWidth(const c_RuMnDataValFolder& parameters, Side side, double cant) {
    using enum Parameter;
    const double raised = OutwardSign(side) * cant;
    // The first test keeps a limit of zero from widening both sides of a level track. A cant of
    // -0.1 raises the left side by 0.1, so only that one can be widened.
    const bool isWidened = raised > 0 && raised >= parameters.GetDouble(LimitCant);
    return parameters.GetDouble(side == Side::Left ? TrackPlanumWidthLeft : TrackPlanumWidthRight) +
           (isWidened ? parameters.GetDouble(TrackShoulderWidening) : 0);
}

TrackGeometry::TrackGeometry(double axis, double gradeHeight, double cant,
                             const c_RuMnDataValFolder& parameters)
    : superstructure(SuperstructureOf(parameters.GetChoice<RailAndSleeper>(Parameter::RailAndSleeperKind))),
      cantAngle(std::atan2(cant, RailSpacing)),
      centre(axis, gradeHeight + std::abs(cant) / 2),
      formationGradient(FormationGradient(parameters, cant)) {
    constexpr double ToRail = RailSpacing / 2;
    const AcGeVector2d across(std::cos(cantAngle), std::sin(cantAngle));
    const double trackGradient = cant / RailSpacing;
    const double halfWidth = parameters.GetDouble(Parameter::BallastWidth) / 2;

    sleeperTop = centre + across.right() * superstructure.railHeight;
    for (const Side side : BothSides) {
        const double sign = OutwardSign(side);
        railTop[side] = {axis + sign * ToRail * across.x,
                         side == LowerRail() ? gradeHeight : gradeHeight + std::abs(cant)};
        railSeat[side] = sleeperTop + across * (sign * ToRail);
        ballastEdge[side] = sleeperTop + AcGeVector2d(1, trackGradient) * (sign * halfWidth);
    }

    // The ballast is thinnest on the side towards which the formation rises more than the track.
    const bool thinnestOnRight =
        formationGradient == trackGradient ? cant < 0 : formationGradient > trackGradient;
    const Side thinnest = thinnestOnRight ? Side::Right : Side::Left;
    const double depth = superstructure.sleeperThickness + parameters.GetDouble(Parameter::BallastShoulder);
    // With level rails, a gradient of 0.05 and a depth of 0.5 the right seat decides: in the
    // middle the formation lies 0.5 + 0.05 * 0.75 = 0.5375 under the sleeper's top, and under the
    // left seat 0.575.
    formation = railSeat[thinnest] + AcGeVector2d(0, -depth) -
                AcGeVector2d(1, formationGradient) * (OutwardSign(thinnest) * ToRail);
}
