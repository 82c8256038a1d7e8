#pragma once

class c_RuRdPrecniCalculation2;

// Add widths to a section that is built and calculated: that of the whole body, and those of its parts.
void AddDimenzijaZunanjiTrup(c_RuRdPrecniCalculation2& calculation);
void AddDimenzije(c_RuRdPrecniCalculation2& calculation);
