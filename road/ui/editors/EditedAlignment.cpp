#include "road/ui/editors/EditedAlignment.h"

#include "alignment/undo/UndoManager.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/shared/Questions.h"

void EditedAlignment::Undo() const {
    if (!c_RuUndoManager::GetInstance()->Undo()) return Tell(EditorText::NothingToUndo);
    TellProblems();
}

void EditedAlignment::TellProblems() const {
    if (IsThere()) TellCurveProblems(**this);
}
