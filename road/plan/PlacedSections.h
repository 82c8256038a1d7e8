#pragma once

#include "host/geometry/Point2d.h"

class c_RuMnDesignObject;
class c_RuMnPrProfilDef;
class c_RuRdRoadObject;

// A cross section and where it crosses the axis.
struct PlacedSection {
    // One metre across the road, towards the right.
    AcGeVector2d Across() const { return RightOf(direction); }

    c_RuMnPrProfilDef& section;
    AcGePoint2d point;
    double direction;  // of the axis
};

// Those that drawings show: all on the axis that aren't automatic, in order.
std::vector<PlacedSection> GetPlacedSections(const c_RuMnDesignObject& object);

// Adds those tables to the road's that an earlier sitting has left in the drawing.
void FindStakeOutTables(c_RuRdRoadObject& road);

enum class StakeOutText { Title = 115, Number = 116 };
