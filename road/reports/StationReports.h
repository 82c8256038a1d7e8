#pragma once

#include "road/reports/Report.h"

class c_DataDescArray;
class c_RuRdRoadObject;

// Values along the axis, in the road's units. A cell is empty where there is no such value.

// A row for each section, which is calculated anew, and a column for each type.
Report ListSectionValues(c_RuRdRoadObject& road, const c_DataDescArray& types);
// The heights of ground, grade line, asphalt edges and base course at each section.
Report ListWrittenProfile(c_RuRdRoadObject& road);
// Where the sections lie in the plan, then the apexes, then the main points of the curves.
Report ListStakeOut(const c_RuRdRoadObject& road);
