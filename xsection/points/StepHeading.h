#pragma once

#include "xsection/points/DirectedPoints.h"

#include <optional>

// A step with a negative length goes the other way, but turns round only the coordinate that its length
// settles. This turns a direction into the way that the step then goes, and such a way into its direction.
AcGeVector2d TurnedByLength(const c_RuMnPrElemPointVector& step, AcGeVector2d way);

// How far the step goes to the right. None where that follows from another point.
std::optional<double> RunOf(const c_RuMnPrElemPointVector& step);
// Lets the step end where it did when its base moves that far to the right.
void EndWhereItDid(c_RuMnPrElemPointVector& step, double baseMoved);
