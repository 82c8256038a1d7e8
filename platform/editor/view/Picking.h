#pragma once

#include "platform/database/Database.h"
#include "platform/editor/input/EntityPicking.h"

// Finds entities of the current drawing by where they are seen from above. Entities on layers that are off
// or frozen aren't seen.

// All of the drawing, seen or not.
AcDbObjectIdArray EntitiesInDrawingOrder();

// The entity nearest to a point, at most `reach` from it; null where there is none that `accepts` takes. A
// point or block that stands there comes before the lines that run through it, since those can be picked
// elsewhere too, and lines come before the fill in which they lie. Of equally near ones it is the last drawn.
AcDbObjectId FindEntityAt(const AcGePoint2d& point, double reach, const EntityFilter& accepts = {});
// The same among these, which are in drawing order.
AcDbObjectId FindEntityAt(const AcGePoint2d& point, double reach, const AcDbObjectIdArray& entities,
                          const EntityFilter& accepts = {});

// Those that lie wholly inside a rectangle, or that it also cuts, in the order in which they are drawn.
AcDbObjectIdArray FindEntitiesIn(const AcGeBoundBlock2d& area, bool crossing);

// How far from the last place that the user gave a line may lie at which he aimed, in drawing units: what a
// hand can hit with a click, and 0 for a typed place and where the cursor held on to a point.
void SetAim(double reach);
double GetAim();
