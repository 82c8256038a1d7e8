#pragma once

#include "road/reports/Report.h"

class c_RuMnPrProfilDef;
class c_RuRdRoadObject;

// What the earthworks and courses of a road come to. Each report calculates its sections anew. A quantity is
// an area of the section, which gives cubic metres along the road, or a length, which gives square metres.
//
// A section that has a problem (SectionProblems.h) or isn't on the axis has no quantities; the report's gaps
// name the stations.

// A row for each section, and a column for each quantity.
Report ListSectionAreas(c_RuRdRoadObject& road);
// The same, each times the distance to the next section.
Report ListSectionVolumes(c_RuRdRoadObject& road);

// A row for each quantity, summed by average end areas: over the whole road, or between two of its sections
// in either order.
Report ListTotalVolumes(c_RuRdRoadObject& road);
Report ListTotalVolumes(c_RuRdRoadObject& road, const c_RuMnPrProfilDef& from, const c_RuMnPrProfilDef& to);
