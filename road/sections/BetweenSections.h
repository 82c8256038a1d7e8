#pragma once

#include "road/sections/SectionProblems.h"

#include <optional>

// What the user has made for a stretch of the road in which no cross section stands, as for the entry of a
// yard: constants, additional lanes, and lines to which an edge is bound. The sections are as if it weren't
// there.
std::vector<SectionProblemRange> FindUnseenStretches(const c_RuRdRoadObject& road);

// The sills of a river without a section close below and close above them, from the section before the first
// to the one behind the last. To quantities and the flood calculation they are slopes. None when there is
// none.
std::optional<SectionProblemRange> FindSillsAsSlopes(const c_RuRdRoadObject& road);

// Tells him on the command line, when he has made or changed what lies between these stations.
void PrintIfUnseen(const c_RuRdRoadObject& road, double from, double to);
