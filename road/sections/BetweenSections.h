#pragma once

#include "road/sections/SectionProblems.h"

// What the user has made for a stretch of the road in which no cross section stands, as for the entry of a
// yard: constants and additional lanes. The sections are as if it weren't there.
std::vector<SectionProblemRange> FindUnseenStretches(const c_RuRdRoadObject& road);

// Tells him on the command line, when he has made or changed what lies between these stations.
void PrintIfUnseen(const c_RuRdRoadObject& road, double from, double to);
