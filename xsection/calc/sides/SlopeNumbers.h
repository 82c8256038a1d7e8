#pragma once

class c_RuMnPrProfil;

// The end of a slope has number 2 in each section, and its breaks those after it. In older files the points
// have the numbers of their order, and the end of a slope with two breaks is number 4. What the user has
// built on a slope in a section of such a file keeps its place: it gets the new numbers here.

// Of the slopes that the user has changed. Before the section is calculated.
void RenumberChangedSlopes(c_RuMnPrProfil& section);
// Of those that the calculation has built.
void RenumberBuiltSlopes(c_RuMnPrProfil& section, const c_RuMnPrProfil& calculated);
