#pragma once

class c_RuMnPrProfilDef;
class c_RuRdRoadObject;

// Single cross sections, drawn where the user wants them. They follow every edit until he erases them.

// Asks for a point and draws the section there. False when he gives none, or it can't be drawn.
bool PlacePrecniAtPoint(c_RuRdRoadObject& road, c_RuMnPrProfilDef& section);
// The same for the section's own object. False where that has no cross sections.
bool DrawPrecniForObject(c_RuMnPrProfilDef& section);
// All of them, and all sheets.
void EraseDrawnSections(c_RuRdRoadObject& road);

// The keyword "pRofil" of the editors: draws the section at, or else after, each station that the user picks
// in the plan or in the profile, until he cancels.
void SelectPrecniOs(c_RuRdRoadObject& road);
void SelectPrecniVp(c_RuRdRoadObject& road);
