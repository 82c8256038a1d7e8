#pragma once

#include "platform/database/objects/Filer.h"
#include "platform/geometry/CurveOperations.h"

// Reads the loops of a hatch: everything from the number of loops on that belongs to them. Loops of vertices
// come back as they are, others as near as arcs and short pieces get to ellipses and splines.
std::vector<BulgePath> ReadHatchBoundary(AcDbDxfFiler& filer);
void WriteHatchBoundary(const std::vector<BulgePath>& loops, AcDbDxfFiler& filer);
