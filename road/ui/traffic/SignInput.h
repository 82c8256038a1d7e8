#pragma once

class c_RuRdRoadObject;

// Each of these asks the user, changes the road's signs or painted marks, and draws the change. False when
// the user gives up or there is nothing to work on. A picked point means the nearest item, however far that
// is.

// A new post with its first sign.
bool AddSteber(c_RuRdRoadObject& road);
bool AddOznakaNaSteber(c_RuRdRoadObject& road);
// A post goes with its last sign.
bool DeleteOznakaSteber(c_RuRdRoadObject& road);
bool DeleteSteber(c_RuRdRoadObject& road);

bool AddTalnaObelezba(c_RuRdRoadObject& road);
bool DeleteTalnaObelezba(c_RuRdRoadObject& road);
