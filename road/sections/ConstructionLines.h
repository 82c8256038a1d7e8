#pragma once

class c_RuMnPrProfilDef;
class c_RuRdRoadObject;

// Puts the lines that stand for the axes and grade lines at a section, and the point where the main ones
// meet, into the road's own profile, and lets the section's points follow them. Additional axes count within
// the widths. The section must lie within the grade line.
void PutConstructionLines(c_RuRdRoadObject& road, c_RuMnPrProfilDef& def, double leftWidth,
                          double rightWidth);
