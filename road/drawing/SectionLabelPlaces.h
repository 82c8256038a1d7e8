#pragma once

#include "platform/database/objects/Object.h"

// Lets the labels of a section that has just been drawn make room for each other and for its other texts:
// dimensions first, then heights, then slopes. The number of a dimension goes along its line or under it, a
// height to another side of its point, a slope along the line that it labels. Heights and slopes that find no
// room are left out. The list of areas leaves its place only where something runs through it, and goes to the
// nearest one that is free. Labels that a user has added stay where he put them.
//
// Under `tableTop`, a height in the drawing, the texts have rows of their own and don't count. `paperFactor`
// is the scale against 1 : 100.
void MakeRoomInSection(AcDbObjectIdArray entities, double tableTop, double paperFactor);
