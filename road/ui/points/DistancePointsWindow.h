#pragma once

class c_RuRdRoadObject;

// The one modeless window that lists the distance points of a road. It is emptied when that road goes.

void ShowDistancePointsDialog(c_RuRdRoadObject& road);
// If it shows that road's points, it shows them as they are now.
void UpdateDistancePointsDialog(const c_RuRdRoadObject& road);
// Before the module is unloaded.
void DestroyDistancePointsDialog();
