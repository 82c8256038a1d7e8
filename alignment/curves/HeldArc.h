#pragma once

class c_RuMnKrivLokPreh;
class c_RuMnKrivina;

// A polyline holds its arcs where they end: by a corner where a straight meets them, and by the next part of
// an arc that was drawn in several. Gives such a curve the whole arc and, where straights lead on from both
// ends, an apex, so that it can be changed like one that was laid by its apex. Corners without a kink go,
// with undo. The curve must be in an edit. False, with nothing changed, when no corner and no part holds it.
bool FreeArc(c_RuMnKrivLokPreh& curve);

// For the element at one end of a straight: when it is a corner that only holds the arc before it, or after
// it, frees that arc and gives it. Else the element itself.
c_RuMnKrivina& FreeArcAt(c_RuMnKrivina& element, bool isArcBefore);
