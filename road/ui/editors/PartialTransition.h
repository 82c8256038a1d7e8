#pragma once

class c_RuMnKrivLokPreh;

// Asks for a new length of the curve's transition into a neighbour's larger arc, and moves one of the two
// arcs along the line between their centres until the transition has that length.
void EditPartialTransition(c_RuMnKrivLokPreh& curve);
