/*
 * Holds the checks and steps shared by the editors of curves and grade lines. Before an element is
 * moved or inserted, StaysInOrder and IsStationFree compare stations with StationTolerance;
 * InsertCascade makes the second check itself.
 */
#include "road/ui/curves/CurveEdits.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Cascade.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/route/Route.h"
#include "platform/editor/input/Prompts.h"

namespace {

// An element without an apex stands at no station.
bool StandsAt(const c_RuMnKrivina& element, double stac) {
    const auto apex = ApexOf(&element);
    return apex && std::abs(apex->x - stac) < StationTolerance;
}

}  // namespace

void FreeForChange(c_RuMnKrivina& curve) {
    if (auto* horizontal = dynamic_cast<c_RuMnKrivLokPreh*>(&curve)) FreeArc(*horizontal);
}

void TellCurveProblems(const c_RuMnAlignment& alignment) {
    for (const CurveProblem& problem : FindCurveProblems(alignment)) acedPrompt("\n" + problem.Message());
}

bool StaysInOrder(const c_RuMnKrivina& element, double newStac) {
    // The element's present station is accepted first, even if a neighbour is already nearer than
    // the tolerance.
    if (StandsAt(element, newStac)) return true;
    const auto before = ApexOf(element.GetPrev()), after = ApexOf(element.GetNext());
    // With neighbours at 100 and 200, newStac may run from 100 to 200, less the tolerance at each
    // end. A missing neighbour sets no limit.
    return (!before || before->x + StationTolerance <= newStac) &&
           (!after || newStac <= after->x - StationTolerance);
}

bool IsStationFree(const c_RuMnAlignment& gradeLine, double stac) {
    for (const c_RuMnKrivina& element : gradeLine.Items())
        if (StandsAt(element, stac)) return false;
    return true;
}

bool InsertCascade(c_RuMnAlignment& gradeLine, double stac, double firstHeight, double secondHeight) {
    const c_RuMnAlignment& axis = gradeLine.GetOwner()->GetOs();
    if (axis.IsEmpty() || !IsStationFree(gradeLine, stac)) return false;
    // With nothing before the station, the cascade goes in front of the first element.
    const c_RuMnKrivina* const before = gradeLine.FindKrivinaBeforeX(stac);
    const c_RuMnAlgnPosDefinition position(&axis, stac, true);
    return gradeLine.InsertKrivina(
        before ? before->GetNext() : gradeLine.GetFirstKrivina(),
        std::make_unique<c_RuMnKrivVertKaskada>(&gradeLine, position, firstHeight, secondHeight), true, true);
}
