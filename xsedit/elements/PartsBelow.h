#pragma once

#include "xsedit/points/HangingOrder.h"

// What the user has drawn in a section before that which rests on it: a footing before its wall, and the
// layers under the base course from the bottom up. It was hung on nothing but the axis then, and would stay
// behind where the wall goes aside.

struct DrawnPart {
    std::unique_ptr<c_RuMnPrElement> element;
    AcGePoint2dArray places;  // of its corners
    AcGePoint2dArray free{};  // those of them that are tied to nothing

    // Whether the same element has its corners in these places, once it hangs otherwise.
    bool IsInPlace(const c_RuMnPrElement& hung, const c_RuMnPrProfil& profile) const;
};

// The new element, then the parts on which it rests, and those under these, from the top down. The parts are
// drawn in this section alone: what others have too stays as it is there.
std::vector<DrawnPart> FindPartsBelow(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element);

// The same element with its corners tied anew to what the section has at their places, under the numbers that
// they have.
HungElement HungAnew(const c_RuMnPrProfil& profile, const DrawnPart& part);

// Whether what lies under the element goes with it, once it hangs as if that weren't there: it hangs on the
// road or the river itself, and not from the upper end of a slope. That follows the ground, but the footing
// at the slope's foot keeps its height.
bool MayCarryParts(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// Hangs what was hung on other elements of the user's on that in the road on which these hang. So the part
// goes where they go, but is there without them too. False where it can't, or still hangs on nothing.
bool HangOnRoad(c_RuMnPrElement& part, const c_RuMnPrProfil& profile);
