#pragma once

#include "xsection/calc/building/SectionSide.h"

// At the edge of the road on that side, or at the median's half of that side.
enum class KerbPlace { Edge, Median };

// The concrete gutter from the carriageway's edge. Gives its outer top corner, where the kerb stands.
PointRef BuildKoritnica(const SectionSide& side, KerbPlace place, const PointRef& start);

// The kerb and its concrete bed. Gives the kerb's top corner away from the carriageway.
PointRef BuildRobnik(const SectionSide& side, KerbPlace place, const PointRef& start);
