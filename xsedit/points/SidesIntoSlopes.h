#pragma once

#include "platform/geometry/Points.h"

class c_RuMnPrElement;
class c_RuMnPrProfil;

// What leads nearly level from a slope or a river's bank into the ground, as a drain's outlet, keeps its
// levels and ends at the slope, whatever inclination that has. What stands on the slope goes up and down with
// it.

// Once a new element is whole: if it's such, it hangs with a corner in the ground on what its end on the
// slope kept its distance from. That corner carries all others, and from there its ends meet the slope.
void LetLevelSidesEndAtSlope(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);

// The corner that carries what ends so at a slope with the given one. -1 for any other corner.
int FindCarrierOfEnd(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile, int end);
// Once that corner is about to move: its ends still meet the slope where they do now. False for a corner that
// carries none.
bool LetEndsStay(c_RuMnPrElement& element, const c_RuMnPrProfil& profile, int carrier,
                 const AcGeVector2d& moved);
