#pragma once

#include "xsection/calc/building/SectionSide.h"

// The point from which each carriageway hangs, and its surface: seven points from left to right, with the ids
// of PointId.
void CalcPlanumAtStac(const SectionSide& section);

// The same, and under each surface the undersides of the three asphalt layers and the base course.
bool BuildVozisce(const SectionSide& section);

// Once both are built, lets the asphalt's layers also go along with corners that the user has inserted into
// the surface in the section as it is drawn. Where one of those stands on a layer, all layers stay as built.
void LayAsphaltUnderInsertedCorners(const SectionSide& built, const c_RuMnPrProfil& drawn);
