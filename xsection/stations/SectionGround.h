#pragma once

#include "terrain/model/PointsOnCurve.h"

class c_RuMnPrProfilDef;

// One more of the PrProfilDefFlag. A profile that was surveyed for itself may have rails and poles among its
// terrain points. They are no ground, but for sections of former files, which keep what they were built on.
inline constexpr std::uint32_t LeavesMarksOut = 4096;

// The points that shape a section's ground, by offset. Only a railway's calculation needs the rails and
// poles, and takes them out itself.
c_RuTrTockeOnCurve GetGroundOf(const c_RuMnPrProfilDef& section);
