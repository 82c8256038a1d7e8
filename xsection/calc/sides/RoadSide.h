#pragma once

#include "xsection/calc/building/SectionSide.h"

// Near the ground neither fill nor cut may fit, since their slopes start at different places. The last
// attempt then ends in the other one's slope.
enum class Attempt { First, Last };

// All that lies outside the carriageway's edge on one side, for a road in fill and for one in cut: sidewalk,
// swale or shoulder, the slope, and the ditch or drain that the base course needs. False when it doesn't fit
// the ground; what was built is there all the same.
bool BuildSideFill(const SectionSide& side, const PointRef& edge, Attempt attempt);
bool BuildSideCut(const SectionSide& side, const PointRef& edge, Attempt attempt);
