#pragma once

#include "xsection/points/PointConditions.h"

class c_RuMnPrElement;
class c_RuMnPrProfil;

// Once the element is whole: a fence, a post or a low wall that was begun where a cut slope does goes with
// that, also behind a ditch, and elsewhere stands at the edge of the shoulder. So does one begun where a fill
// slope does. A lining, also of a river's bank, and a wall that holds the cut or the fill are only where
// their slope is. What may be such a wall or a barrier, by its shape, goes on.
void GoWithSlope(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// The same for a founded wall that holds the fill from out of the shoulder, and hangs on that or on the axis:
// in cuts it would be buried. What stands in a cut, but wasn't begun at its foot, goes on. Once its corners
// are as they stay.
void EndWithSlope(c_RuMnPrElement& element, const c_RuMnPrProfil& profile);

// On which conditions alone an element is drawn, as a wall that ends with its slope. Empty for all others.
c_RuMnPrElemPointIf_ConditionArray FindConditions(const c_RuMnPrElement& element);
// Only on these conditions, unless the corner on which it hangs has several places already.
void DrawOnlyWhere(const c_RuMnPrElemPointIf_ConditionArray& conditions, c_RuMnPrElement& element);

// The slope at which the element was drawn and which it may hold, where it goes on in a section without that.
enum class MissedSlope { None, Cut, Fill };
MissedSlope FindMissedSlope(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile);

// Whether it's drawn only at its fill, out of which it rises no more than a wall with a parapet.
bool HoldsFill(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
// Whether it stands in the fill, reaches out of the shoulder, and is as high as only a wall is.
bool IsWallInFill(const c_RuMnPrElement& element, const c_RuMnPrProfil& profile);
