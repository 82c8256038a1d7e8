#pragma once

#include "xsection/calc/building/SectionSide.h"

// All that lies outside the carriageway's edge on one side, for a road in fill and for one in cut: sidewalk,
// swale or shoulder, the slope, and the ditch or drain that the base course needs. False when it doesn't fit
// the ground; what was built is there all the same.
bool BuildSideFill(const SectionSide& side, const PointRef& edge);
bool BuildSideCut(const SectionSide& side, const PointRef& edge);
