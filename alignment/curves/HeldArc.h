#pragma once

#include "host/geometry/Point2d.h"

#include <optional>

class c_RuMnAlignment;
class c_RuMnKrivLokPreh;
class c_RuMnKrivina;

// A polyline holds its arcs where they end: by a corner where a straight meets them, and by the next part of
// an arc that was drawn in several. So that the axis changes like one that was laid by its apexes, an edit
// frees the arcs that it touches: such an arc is then whole, and has an apex where straights lead on from
// both ends. Corners without a kink go, with undo, and the axis stays where it is.

// What the user means by an element: for a corner inside the axis that only holds an arc, that arc.
c_RuMnKrivina& CurveAt(c_RuMnKrivina& element);

// The apex by which the curve can be moved, which a held arc has as soon as it is free. None for a curve that
// is given by its arc alone.
std::optional<c_Point2d> MovableApex(const c_RuMnKrivLokPreh& curve);

// Whether the axis begins or ends with this arc. With an apex in place of the arc, it would lose the curve.
bool IsArcAtEnd(const c_RuMnKrivLokPreh& curve);

// Whether the curve can go on turning to its side with an apex there in place of its arc. One of more than
// half a circle has its own behind it, and can only where the new one lies ahead.
bool CanTurnAtApex(const c_RuMnKrivLokPreh& curve, const c_Point2d& apex);

// Before a change of the curve itself. False, with nothing changed, when nothing holds it.
bool FreeArc(c_RuMnKrivLokPreh& curve);

// Before the straights on either side of an element turn, since it moves or goes: frees the arcs at their far
// ends, and its own.
void FreeStraightsBeside(c_RuMnKrivina& element);
// Before the straight that leads to an element is moved or divided: frees the arcs at both of its ends. For
// null, before the axis is prolonged.
void FreeStraightBefore(const c_RuMnAlignment& axis, c_RuMnKrivina* element);

// Takes out a curve, and lets the straights on either side of it lead on. An arc with which the axis ends
// goes together with the point where it does.
void RemoveCurve(c_RuMnKrivina& element);
