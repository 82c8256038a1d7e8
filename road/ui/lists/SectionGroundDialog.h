#pragma once

class c_RuMnPrProfilDef;
class c_RuTrTockaIdArray;
class Form;

// Lets the user correct, add and remove the ground points of a section that is in a list. They are points of
// the terrain, which changes with them. False when the dialog is cancelled.
bool EditSectionGround(c_RuMnPrProfilDef& section);

// Leaves points out of a section's ground. In place of one that the user has changed comes the terrain's own
// again, and he is told so.
void RemoveGroundPoints(c_RuMnPrProfilDef& section, c_RuTrTockaIdArray points);

// For a form with the boxes `model`, `surface` and `points`. The last two count while the first is on; when
// the user switches one of them off, the other comes on, since a section with neither would have no ground.
void BindGroundSources(Form& form);
