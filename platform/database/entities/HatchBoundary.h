#pragma once

#include "platform/database/objects/Filer.h"
#include "platform/geometry/CurveOperations.h"

// The loops of a hatch, from the groups of its record that begin with their number. Loops of vertices come
// back as they are, others as near as arcs and short pieces get to ellipses and splines.
std::vector<BulgePath> ReadHatchBoundary(std::string_view groups);
// Moves all that has a place in such groups.
void MoveHatchBoundary(std::string& groups, const AcGeVector2d& by);
void WriteHatchBoundary(const std::vector<BulgePath>& loops, AcDbDxfFiler& filer);
