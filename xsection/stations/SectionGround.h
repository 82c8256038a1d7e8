#pragma once

#include "terrain/model/PointsOnCurve.h"

class c_RuMnPrProfilDef;

// The points that shape a section's ground, by offset. A profile that was surveyed for itself may have rails
// and poles among its terrain points: only a railway's calculation needs them, and takes them out itself.
c_RuTrTockeOnCurve GetGroundOf(const c_RuMnPrProfilDef& section);
