#pragma once

class c_RuMnPrElement;
class c_RuMnPrProfil;
struct c_RuMnPrElementCommand;

// Cuts an evaluated element of the profile back, or lengthens it, to the first of the command's boundaries
// that serves. Its new end is a point that is defined by that boundary. Only a calculated line through points
// of its own can be changed; any other element, and one that meets no boundary, stays as it is.
void CarryOut(const c_RuMnPrElementCommand& command, c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
