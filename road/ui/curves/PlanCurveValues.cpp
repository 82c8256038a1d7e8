/*
 * Copies a curve's shape, widening and cross-fall into plain values, and later writes back those
 * that differ. Nothing is marked as edited: Store and StoreGeometry each read the curve again
 * through the constructor and compare that fresh copy with the edited one. Store writes widening
 * and cross-fall itself and leaves the shape to StoreGeometry, which can also be called alone.
 * Messages about the effects go to the command prompt.
 */
#include "road/ui/curves/PlanCurveValues.h"

#include "alignment/Alignment.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/curves/HorizontalCurve.h"
#include "model/application/DesignResources.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Format.h"
#include "road/RoadObject.h"
#include "road/sections/LinesLeftBehind.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/widening/EdgeAxes.h"

namespace {

enum class AxisEndText { BeginsTurned = 51232, EndsTurned = 51233 };

// In which the axis leads on there.
struct EndDirections {
    explicit EndDirections(const c_RuMnAlignment& axis) {
        c_Point2d point;
        axis.GetPointAtStac(0, point, &start);
        axis.GetPointAtStac(axis.GetEndStac(), point, &end);
    }
    // In radians; TellOfTurnedEnds converts the difference to degrees.
    double start = 0, end = 0;
};

// An axis that begins or ends within an arc turns there with another radius, though it still leads to the
// same point.
void TellOfTurnedEnds(const EndDirections& before, const EndDirections& now) {
    constexpr double Least = 0.1;  // degrees
    const auto tell = [](AxisEndText text, double then, double there) {
        // The remainder brings the difference into -pi to pi, so directions of 0.01 and 2 pi -
        // 0.01 are 0.02 apart, which is about 1.15 degrees and not 358.85.
        const double turn =
            std::abs(std::remainder(there - then, 2 * std::numbers::pi)) * 180 / std::numbers::pi;
        if (turn >= Least) acedPrompt("\n" + FormatText(LoadRuviString(text), turn));
    };
    tell(AxisEndText::BeginsTurned, before.start, now.start);
    tell(AxisEndText::EndsTurned, before.end, now.end);
}

}  // namespace

PlanCurveValues::PlanCurveValues(const c_RuRdRoadObject& road, const c_RuMnKrivina& curve)
    : apex(ApexOf(&curve)),
      isBareEnd(!curve.HasLok() && (!curve.GetPrev() || !curve.GetNext())),
      radius(curve.GetRadij()) {
    if (const auto* horizontal = dynamic_cast<const c_RuMnKrivLokPreh*>(&curve)) {
        // Replaces the apex from ApexOf where the curve has one that can be moved. Without it
        // isApexGiven stays false, and StoreGeometry then never writes the apex.
        const std::optional<c_Point2d> movable = MovableApex(*horizontal);
        if (movable) apex = movable;
        isApexGiven = movable.has_value();
        isEntryPartial = horizontal->GetPrehodnica1().IsDelna();
        isExitPartial = horizontal->GetPrehodnica2().IsDelna();
        entryLength = isEntryPartial ? curve.GetDolzinaPrehodnice1() : horizontal->GetEnteredEntryLength();
        exitLength = isExitPartial ? curve.GetDolzinaPrehodnice2() : horizontal->GetEnteredExitLength();
        horizontal->GetTipPrehodnic(entryType, exitType);
    }
    if (const c_RuRdRazsiritev* own = road.GetRazsiritve().FindRazsiritev(&curve))
        widening = own->GetValues();
    road.GetPrecniSklonKrivineRecord(&curve, crossFall);
}

void PlanCurveValues::Store(c_RuRdRoadObject& road, c_RuMnKrivina& curve) const {
    // Has to be read before the first write, or there would be nothing left to compare with.
    const PlanCurveValues before(road, curve);
    c_RuRdPrecniSklonKrivina stored;
    const bool hadCrossFall = road.GetPrecniSklonKrivineRecord(&curve, stored);
    // A curve without a cross-fall record counts as different, so it gets one even if the user
    // left the values alone.
    const bool hasOtherValues = widening != before.widening || !hadCrossFall || crossFall != stored;

    // Built ahead of every change, because TellOfMoved is called on it after the last one.
    const PlacesOfEdges edges(road);
    const UndoGroup step(UndoKind::ChangeCurve);
    if (hasOtherValues) {
        c_RuUndoManager::GetInstance()->AddSnapshot(&curve);
        road.SetRazsiritev(curve, widening);
        if (widening.IsSet() && widening != before.widening) TellOfUnusedWidths(road);
        road.SetPrecniSklonKrivine(&curve, crossFall);
    }
    const bool hasOtherShape = StoreGeometry(road, curve);
    if (!hasOtherValues) return;
    if (!hasOtherShape) curve.GetAlignment()->UpdateExtents(&curve);
    edges.TellOfMoved();
}

bool PlanCurveValues::StoreGeometry(const c_RuRdRoadObject& road, c_RuMnKrivina& element) const {
    auto* const curve = dynamic_cast<c_RuMnKrivLokPreh*>(&element);
    if (!curve) return false;
    const PlanCurveValues before(road, element);
    const bool hasOtherApex = isApexGiven && apex && (apex->x != before.apex->x || apex->y != before.apex->y);
    if (!hasOtherApex && entryType == before.entryType && exitType == before.exitType &&
        radius == before.radius && entryLength == before.entryLength && exitLength == before.exitLength)
        return false;
    // This and endsBefore read the axis as it still is, so both must come before ChangeCurve.
    const bool mayTurnEnd = !hasOtherApex && IsArcAtEnd(*curve);
    const EndDirections endsBefore(*curve->GetAlignment());
    ChangeCurve(*curve, [&] {
        if (hasOtherApex) {
            FreeStraightsBeside(*curve);
            curve->SetTeme(*apex, true);
        }
        CurveShape shape{radius, entryLength, exitLength, entryType, exitType};
        // The length of a partial transition is none that was entered.
        if (isEntryPartial) shape.entryLength = curve->GetEnteredEntryLength();
        // The same for the exit: with an own length of 30 and an entered one of 50, the shape gets
        // 50, so the entered length isn't lost.
        if (isExitPartial) shape.exitLength = curve->GetEnteredExitLength();
        // A refused shape is only reported; the result is still true, as something did differ.
        if (!curve->SetShape(shape, true))
            acedPrompt("\n" + CurveProblem{CurveProblem::Kind::HasNoRoomForChange, curve}.Message());
    });
    if (mayTurnEnd) TellOfTurnedEnds(endsBefore, EndDirections(*curve->GetAlignment()));
    return true;
}
