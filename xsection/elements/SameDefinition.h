#pragma once

class c_RuMnPrElement;

// Whether both are of one type and defined in the same way, but for rounding. They may lie in two sections,
// and so in other places.
bool HaveSameDefinition(const c_RuMnPrElement& a, const c_RuMnPrElement& b);
