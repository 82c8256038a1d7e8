#pragma once

class c_RuMnPrElement;
class c_RuMnPrElemPoint;

// A slab or a layer that hangs on several places of the section, and was as deep under all, stays so where
// the user types another depth under one. But what lies on a single slope, as rockfill, has its own at each
// end, and beside a step the part that gets as deep as the next one. `former` is the edited corner as it was;
// the others are still where they were.
void StayAsDeepUnderAll(c_RuMnPrElement& element, int edited, const c_RuMnPrElemPoint& former);
