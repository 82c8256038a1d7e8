#pragma once

class c_RuMnPrElement;
class c_RuMnPrElemPoint;

// A slab or a layer that hangs on several places of the section, and was as deep under all, stays so where
// the user types another depth under one. But what lies on a single slope, as rockfill, has its own at each
// end, and beside a step the part that gets as deep as the next one. `former` is the edited corner as it was;
// the others are still where they were. In another section than that of the edit, `typed` is the element as
// it was in that one: a layer from slope to slope isn't as thick everywhere where the ground falls otherwise.
void StayAsDeepUnderAll(c_RuMnPrElement& element, int edited, const c_RuMnPrElemPoint& former,
                        const c_RuMnPrElement* typed = nullptr);

// Whether the corner keeps its height over the ground, as the ridge of a blanket does.
bool IsOverGround(const c_RuMnPrElemPoint& corner);
