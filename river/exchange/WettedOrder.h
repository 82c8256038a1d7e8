#pragma once

#include "platform/geometry/Points.h"

// Lines of a cross section, by offset and height. Those of a later group count only where the former ones
// have none, but for walls and all else beside the water that is drawn as an outline.
using RankedLines = std::vector<std::vector<AcGePoint2dArray>>;

// Puts points of these lines in the order in which a hydraulic calculation needs them, from left to right: up
// the face of a wall and down its back, wherever its outline begins and ends. Offsets never go back, so what
// juts out over the face, as a coping does, gets the face's offset. `water` is an offset between the banks.
void PutInWettedOrder(AcGePoint2dArray& points, RankedLines lines, double water);
