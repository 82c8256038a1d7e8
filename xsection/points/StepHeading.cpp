#include "xsection/points/StepHeading.h"

#include <cmath>

AcGeVector2d TurnedByLength(const c_RuMnPrElemPointVector& step, AcGeVector2d way) {
    using enum c_RuMnPrElemPointVector::DistanceMode;
    if (!std::signbit(step.value)) return way;
    if (step.distanceMode == Length || step.distanceMode == DeltaX) way.x = -way.x;
    if (step.distanceMode == Length || step.distanceMode == DeltaY) way.y = -way.y;
    return way;
}
