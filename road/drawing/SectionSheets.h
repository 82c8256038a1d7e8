#pragma once

#include "platform/geometry/Points.h"

class c_RuRdRoadObject;

// The box around the road's sheets in the drawing; empty when it has none.
AcGeBoundBlock2d FindSheets(const c_RuRdRoadObject& road);

// Lets the sections of the road's list that stand on a sheet change places where an edit of the axis has
// changed their order, as a section at a curve's start moves past a regular one.
void KeepSheetsInOrder(c_RuRdRoadObject& road);
