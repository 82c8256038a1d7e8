#pragma once

#include "xsection/calc/building/SectionSide.h"

// Has the design object hatch, in the plan, the first piece of each slope and ditch of this section. It keeps
// each hatch once.
void CreateOsTrupSrafure(const SectionSide& section);
