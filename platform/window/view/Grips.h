#pragma once

#include "platform/database/entities/Entity.h"

// The points that hold an entity: ends, corners, centres and insertion points, with their heights. A selected
// entity shows them, and the cursor snaps to them.
AcGePoint3dArray GripPoints(const AcDbEntity& entity);
