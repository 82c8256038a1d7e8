#pragma once

#include "xsection/calc/building/SectionSide.h"

// The strip between the carriageways of a motorway, with its drain: two shoulders with grass between them, or
// paving between two kerbs. Needs both surfaces.
void BuildLocilniPasDetails(const SectionSide& section);
