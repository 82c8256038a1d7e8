#pragma once

class c_RuRdRoadObject;

// The one modeless window that lists the distance points of a road. It is emptied when that road goes.

void ShowDistancePointsDialog(c_RuRdRoadObject& road);
// Fills it anew if it shows that road's points.
void UpdateDistancePointsDialog(const c_RuRdRoadObject& road);
// Before the module is unloaded.
void DestroyDistancePointsDialog();
