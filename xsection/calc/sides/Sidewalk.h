#pragma once

#include "xsection/calc/building/SectionSide.h"

// Gutter, kerb, the sidewalk with its slabs and base course, and the edging stone in its bed. In cut it rises
// outwards, whatever the sign of its fall. Gives the edging's outer top corner, or the kerb's when the
// sidewalk has no width.
PointRef BuildPlocnik(const SectionSide& side, bool inCut, const PointRef& start);
