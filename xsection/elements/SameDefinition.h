#pragma once

#include <memory>

class c_RuMnPrElement;
class c_RuMnPrElemPoint;

// Whether both are of one type and defined in the same way, but for rounding. They may lie in two sections,
// and so in other places.
bool HaveSameDefinition(const c_RuMnPrElement& a, const c_RuMnPrElement& b);
bool HaveSameDefinition(const c_RuMnPrElemPoint& a, const c_RuMnPrElemPoint& b);

// A new one between two of one type: where their corners lie apart, its own lie on the way, at that share of
// it from the first. Null where the two differ in more than measures, or lie on different sides of the road,
// and for single points.
std::unique_ptr<c_RuMnPrElement> MakeBetween(const c_RuMnPrElement& a, const c_RuMnPrElement& b,
                                             double share);
// Whether one of them can go over into the other at a step, as a wall of two rows into one of three. Not from
// one side of the road to the other, nor can single points.
bool CanStepTo(const c_RuMnPrElement& a, const c_RuMnPrElement& b);
