#pragma once

class c_RuRdRoadObject;

// Lets the user add stretches with a cross-fall of his own, by typed stations, and remove those that he picks
// in the profile, until he cancels. It has no undo.
void EditPrecniSklon(c_RuRdRoadObject& road);
