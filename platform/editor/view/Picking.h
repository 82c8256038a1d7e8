#pragma once

#include "platform/database/Database.h"

// Finds entities of the current drawing by where they are seen from above. Entities on layers that are off
// or frozen aren't seen.

// All of the drawing, seen or not.
AcDbObjectIdArray EntitiesInDrawingOrder();

// The entity at a point, or at most `reach` from it; null where there is none. Of several it is a point or
// block that stands there, since the lines that run through it can be picked elsewhere too, and else the one
// drawn last.
AcDbObjectId FindEntityAt(const AcGePoint2d& point, double reach);
// The same among these, which are in drawing order.
AcDbObjectId FindEntityAt(const AcGePoint2d& point, double reach, const AcDbObjectIdArray& entities);

// Those that lie wholly inside a rectangle, or that it also cuts, in the order in which they are drawn.
AcDbObjectIdArray FindEntitiesIn(const AcGeBoundBlock2d& area, bool crossing);
