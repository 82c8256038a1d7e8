#pragma once

#include "xsection/stations/WaterLevel.h"

class c_RuMnPrProfil;
class c_RuMnPrProfilDef;
class c_RuRgRegulacijaObject;

// The height of the water at a section comes from a hydraulic calculation. It is kept, and saved, as two
// lines of the section's own profile: a short one across the axis, and one from ground to ground.

// In place of the level that the section had; none takes that away. Draws nothing.
void SetWaterLevel(c_RuRgRegulacijaObject& river, c_RuMnPrProfilDef& section, std::optional<double> height);

// Both in a profile that has just been calculated.
void LeadWaterToShores(c_RuMnPrProfil& profile);
// An offset at which there is water: on the axis, unless the bed lies beside that, as in one arm of the
// river.
double FindWater(const c_RuMnPrProfil& profile);

inline constexpr int WaterColour = 140;
