#pragma once

class c_RuMnDesignObject;
class c_RuRdRoadObject;

// The bodies of the commands that lead into the editors.

// "ruviedplan" and "ruviedprofile": bring the axis or the profile into sight, and edit it.
void EditPlanCommand(c_RuRdRoadObject& object);
void EditProfileCommand(c_RuRdRoadObject& object);
// "ruos2" and "ruvp2": make or choose an additional axis or grade line, and edit it.
void EditAdditionalAxisCommand(c_RuRdRoadObject& object);
void EditAdditionalGradeLineCommand(c_RuRdRoadObject& object);
// "RuViAlgnFromPoly": appends a picked polyline to the axis.
void AxisFromPolylineCommand(c_RuMnDesignObject& object);
// "RuViTraktrise": rounds the corner of two lines by arcs of the radii 2R, R and 3R, as for a kerb that long
// vehicles follow.
void ThreeCentredCurveCommand();
