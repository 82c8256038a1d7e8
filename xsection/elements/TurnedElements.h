#pragma once

class c_RuMnPrElement;
class c_RuMnPrProfil;

// For an axis that is laid again in the other direction: what was defined on its left is on its right from
// now on, and so keeps its place in the plan. Types and points keep their numbers.

// The elements of the profile's own templates.
void TurnRound(c_RuMnPrProfil& profile);

// Lets the element run the other way, with its points where they are.
void ReversePoints(c_RuMnPrElement& element);
