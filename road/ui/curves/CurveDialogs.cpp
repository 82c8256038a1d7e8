/*
 * Chooses the dialog for a curve of an axis or an element of a grade line by the kind of object it
 * belongs to. Axis curves go through a table that other modules can change, grade line elements
 * through a fixed choice; both end in Open, which answers false for a null dialog.
 */
#include "road/ui/curves/CurveDialogs.h"

#include "alignment/curves/GradeBreak.h"
#include "alignment/curves/HeldArc.h"
#include "model/application/DesignResources.h"
#include "road/RoadObject.h"
#include "road/ui/drainage/CascadeDialog.h"

#include <map>

namespace {

using DialogsByKind = std::map<DesignObjectKind, CurveDialog>;

bool OpenCurveSheet(c_RuMnDesignObject& object, c_RuMnKrivina& curve) {
    c_RuRdRoadObject* road = ToRoadObject(&object);
    return road && EditOsKrivinaTeme(*road, curve);
}

// An element that isn't a c_RuMnKrivVertLom, or an object that isn't a road object, gives false
// before any dialog is shown.
bool OpenBreakDialog(c_RuMnDesignObject& object, c_RuMnKrivina& element) {
    c_RuRdRoadObject* road = ToRoadObject(&object);
    auto* gradeBreak = dynamic_cast<c_RuMnKrivVertLom*>(&element);
    return road && gradeBreak && OpenDlgRdVpKrivinaTeme(*road, gradeBreak);
}

DialogsByKind& PlanCurveDialogs() {
    static DialogsByKind dialogs{{DesignObjectKind::Road, OpenCurveSheet},
                                 {DesignObjectKind::Regulation, OpenCurveSheet}};
    return dialogs;
}

CurveDialog GradePointDialogOf(DesignObjectKind kind) {
    using enum DesignObjectKind;
    if (kind == Road || kind == Railway) return OpenBreakDialog;
    if (kind == Drainage || kind == Regulation) return OpenDlgRdOdvTeme;
    return nullptr;
}

bool Open(CurveDialog dialog, c_RuMnDesignObject& object, c_RuMnKrivina& element) {
    // Stands until the dialog has returned.
    const c_Ruvi_ResourceOverride resources;
    return dialog && dialog(object, element);
}

}  // namespace

void RegisterPlanCurveDialog(DesignObjectKind kind, CurveDialog open) {
    PlanCurveDialogs()[kind] = open;
}

bool EditOsKrivina(c_RuMnDesignObject& object, c_RuMnKrivina& curve) {
    // A kind that isn't in the table gets a null entry here, which Open turns into false.
    return Open(PlanCurveDialogs()[object.GetObjectKind()], object, CurveAt(curve));
}

bool EditVpKrivina(c_RuMnDesignObject& object, c_RuMnKrivina& element) {
    return Open(GradePointDialogOf(object.GetObjectKind()), object, element);
}

bool NewVpKrivina(c_RuRdRoadObject& road) {
    // The dialog chosen for the kind also tells whether its grade line is made of cascades or
    // breaks.
    const bool hasCascades = GradePointDialogOf(road.GetObjectKind()) == OpenDlgRdOdvTeme;
    return hasCascades ? OpenDlgNewCascade(road) : OpenDlgRdVpKrivinaTeme(road, nullptr);
}
