#pragma once

class c_RuRdPrecniCalculation2;

// Adds to a section that is built and calculated the areas and lengths by which its earthworks are measured.
// They have their values once the profile is calculated again, and follow its lines from then on; an area of
// which the section has nothing has no value. A section with a side that is neither fill nor cut gets none.
void CreateAutoKolicine(c_RuRdPrecniCalculation2& calculation);
