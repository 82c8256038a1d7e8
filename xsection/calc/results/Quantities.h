#pragma once

class c_RuRdPrecniCalculation2;

// Adds to a section that is built and calculated the areas and lengths by which its earthworks are measured.
// A section with a side that is neither fill nor cut gets none.
void CreateAutoKolicine(c_RuRdPrecniCalculation2& calculation);
