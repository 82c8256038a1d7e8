#pragma once

#include "road/sections/SectionProblems.h"

class c_RuMnPrElement;
class c_RuMnPrProfil;

// What has a foundation keeps its distance from the axis, and its height over the grade line. A noise barrier
// that was drawn beside the carriageway so comes to stand in it where that gets wider, and over the shoulder
// where that lies lower, as in a curve. The lining of a river's bank keeps its length and its inclination,
// and leaves a lower or flatter slope. A path on top of the bank goes down with that. What the user himself
// has put there is as he wants it.

struct MisplacedElement {
    SectionProblem problem;
    std::string name;
};
std::vector<MisplacedElement> FindMisplacedElements(const c_RuMnPrProfilDef& section);

// Once the user has put an element into the calculated section. `before` is how it was there when he began to
// change it; null for a new one, or a new shape. Merely higher, it stands no better than it did.
void RememberWherePut(c_RuMnPrElement& element, const c_RuMnPrProfil& section, const c_RuMnPrElement* before);
