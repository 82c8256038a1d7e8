#pragma once

#include "road/sections/SectionProblems.h"
#include "xsection/calc/Side.h"

// An old ditch or a hollow in the ground may lie just where the new ditch or its cut slope comes out: in one
// section that ends there, and in the next it runs up the hillside behind, though the ground is the same but
// for centimetres. Each is right by itself. Gives the stretches where they differ so, in order of station.
std::vector<SectionProblemRange> FindSlopesThatComeAndGo(const c_RuRdRoadObject& road, Side side);
