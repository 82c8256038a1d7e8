#pragma once

#include "xsedit/points/HangingOrder.h"

// What the user has drawn in a section before that which rests on it: a footing before its wall, and the
// layers under the base course from the bottom up.

struct PartBelow {
    c_RuMnPrElemTipId type;
    AcGePoint2dArray corners;
    std::vector<std::int32_t> ids;  // of these
};

// Hangs the new element as if the parts under it weren't there yet, and gives these, from the top down: they
// are to be hung on it after that. It does so where the new one hangs on a line of the road or the river, and
// they on nothing but the axis. What other sections have too stays as it is there.
std::vector<PartBelow> HangWithoutPartsBelow(const c_RuMnPrProfil& profile, HungElement& hung);
