#pragma once

#include "xsection/points/DirectedPoints.h"

// A step with a negative length goes the other way, but turns round only the coordinate that its length
// settles. This turns a direction into the way that the step then goes, and such a way into its direction.
AcGeVector2d TurnedByLength(const c_RuMnPrElemPointVector& step, AcGeVector2d way);
