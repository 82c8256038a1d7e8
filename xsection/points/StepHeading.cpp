/*
 * Relates the sign of a step's length to the way it goes, and fits the length when the base moves.
 */
#include "xsection/points/StepHeading.h"

#include <cmath>

AcGeVector2d TurnedByLength(const c_RuMnPrElemPointVector& step, AcGeVector2d way) {
    using enum c_RuMnPrElemPointVector::DistanceMode;
    // Tests the sign bit, so a length of -0.0 also turns the way.
    if (!std::signbit(step.value)) return way;
    if (step.distanceMode == Length || step.distanceMode == DeltaX) way.x = -way.x;
    if (step.distanceMode == Length || step.distanceMode == DeltaY) way.y = -way.y;
    return way;
}

std::optional<double> RunOf(const c_RuMnPrElemPointVector& step) {
    using enum c_RuMnPrElemPointVector::DistanceMode;
    if (step.distanceMode == DeltaX) return step.direction.vector.x < 0 ? -step.value : step.value;
    if (step.distanceMode == Length) return step.direction.vector.normal().x * step.value;
    return std::nullopt;
}

void EndWhereItDid(c_RuMnPrElemPointVector& step, double baseMoved) {
    // With a run of 4 and a base moved by 1, the length shrinks to 3/4. A run of zero can't be
    // scaled and stays.
    if (const auto run = RunOf(step); run && *run != 0)
        step.value *= (*run - baseMoved) / *run;
}
