#pragma once

#include "alignment/curves/Apex.h"
#include "alignment/curves/Curve.h"
#include "alignment/curves/HeldArc.h"
#include "alignment/undo/UndoManager.h"

// What the editors and the dialogs of curves share.

enum class GradeLineText {
    BreakRefused = 3991,
    PastNeighbour = 51220,
    BeginsAtSecondHeight = 51230,
    EndsAtFirstHeight = 51231,
};

// What a polyline has left around its arc goes first: see HeldArc.h.
void FreeForChange(c_RuMnKrivina& curve);

// Whatever setters `change` calls with undo are one step, and the alignment is computed once.
template <typename Change>
void ChangeCurve(c_RuMnKrivina& curve, Change change) {
    {
        const UndoGroup step(UndoKind::ChangeCurve);
        FreeForChange(curve);
        curve.BeginEdit();
        change();
    }
    curve.EndEdit();
}

// For a change that turns the straights on either side of the curve.
template <typename Change>
void MoveCurve(c_RuMnKrivina& curve, Change change) {
    ChangeCurve(curve, [&] {
        FreeStraightsBeside(curve);
        change();
    });
}

// Prints where the alignment couldn't be built as it was entered.
void TellCurveProblems(const c_RuMnAlignment& alignment);

// A grade line has one height at each station, so its elements keep their order and no two breaks share one.
bool StaysInOrder(const c_RuMnKrivina& element, double newStac);
bool IsStationFree(const c_RuMnAlignment& gradeLine, double stac);
// A new step where its station belongs. False where that isn't free, and without an axis.
bool InsertCascade(c_RuMnAlignment& gradeLine, double stac, double firstHeight, double secondHeight);
