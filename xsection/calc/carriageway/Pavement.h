#pragma once

#include "xsection/calc/building/SectionSide.h"

// The point from which each carriageway hangs, and its surface: seven points from left to right, with the ids
// of PointId.
void CalcPlanumAtStac(const SectionSide& section);

// The same, and under each surface the undersides of the three asphalt layers and the base course.
bool BuildVozisce(const SectionSide& section);
