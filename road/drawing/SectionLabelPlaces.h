#pragma once

#include "platform/database/objects/Object.h"

// Lets the labels of a section that has just been drawn make room for each other and for its other texts:
// dimensions first, then heights, then slopes. The number of a dimension goes along its line or under it, a
// height to another side of its point, a slope along the line that it labels. Heights and slopes that find no
// room are left out.
void MakeRoomInSection(const AcDbObjectIdArray& entities);
