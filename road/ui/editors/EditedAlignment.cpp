/*
 * Finds the curve meant by a click, undoes steps and reports curve problems, for an alignment that
 * is looked up by its id at each use.
 */
#include "road/ui/editors/EditedAlignment.h"

#include "alignment/curves/Apex.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/curves/HeldArc.h"
#include "alignment/undo/UndoManager.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/shared/Questions.h"

c_RuMnKrivina* EditedAlignment::FindPicked(const c_Point2d& point) const {
    c_RuMnKrivina* const nearest = Find()->FindKrivinaNearPoint(point);
    c_RuMnKrivina* const byApex = Find()->FindKrivinaByTeme(point);
    if (!nearest || !byApex) return nearest;
    double localStac = 0;
    const double distance = nearest->GetNearestPoint(point, localStac).GetDistanceTo(point);
    // With the nearest element 3 away, an apex 2 away decides for its own curve. The added
    // ShortestStraight lets the apex win a near tie too.
    const bool isOnApex = ApexOf(byApex)->GetDistanceTo(point) < distance + ShortestStraight;
    return &CurveAt(isOnApex ? *byApex : *nearest);
}

void EditedAlignment::Undo() const {
    if (!c_RuUndoManager::GetInstance()->Undo()) return Tell(EditorText::NothingToUndo);
    TellProblems();
}

void EditedAlignment::TellProblems() const {
    // The step just undone may have taken this alignment away, and then there is nothing to
    // dereference.
    if (IsThere()) TellCurveProblems(**this);
}
