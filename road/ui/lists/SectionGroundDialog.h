#pragma once

class c_RuMnPrProfilDef;

// Lets the user correct, add and remove the ground points of a section that is in a list. They are points of
// the terrain, which changes with them. False when the dialog is cancelled.
bool EditSectionGround(c_RuMnPrProfilDef& section);
