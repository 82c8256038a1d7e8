#pragma once

class c_RuMnAlignment;
class c_RuRdRoadObject;

// What the plan editor asks for. Keywords lead from one to the other.
enum class PlanEditing {
    AddArcs = 0,
    EditCurves = 1,
    DeleteCurves = 2,
    AddApexes = 3,
};

// Lets the user lay and change the object's axis, or an additional one, until he cancels.
void EditOs(c_RuRdRoadObject& object, c_RuMnAlignment& axis, PlanEditing start);
// The same for a river: its new curves have neither radius nor transitions, and curves aren't joined.
void EditOsRegulacija(c_RuRdRoadObject& object, c_RuMnAlignment& axis, PlanEditing start);
