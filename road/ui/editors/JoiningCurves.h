#pragma once

#include "host/geometry/Point2d.h"

class c_RuMnAlignment;
class c_RuMnKrivLokPreh;
class c_RuMnKrivina;

// The keyword "Slok" of the plan editor: makes the straight between two curves vanish, as one undo step.
void EditOsSlok(c_RuMnAlignment& axis);

// Which of the two transitions at the straight grow or shrink.
enum class Lengthening {
    InProportion,  // both, with one clothoid parameter
    Previous,
    Next,
    Evenly,  // both, by the same length
};

// The searches. They are solved when at most half a millimetre of the straight is left, and leave the axis as
// their last attempt had it. False, with a message, when an attempt can't be made.

// Turns the tangent about the pivot, at first by `step` radians clockwise.
bool SlokRotacija(c_RuMnAlignment& axis, c_RuMnKrivina& first, c_RuMnKrivina& second, const c_Point2d& pivot,
                  double step, bool& solved);
bool SlokPodaljsevanje(c_RuMnAlignment& axis, c_RuMnKrivLokPreh& first, c_RuMnKrivLokPreh& second,
                       Lengthening method, bool& solved);
