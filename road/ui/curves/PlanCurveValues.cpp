#include "road/ui/curves/PlanCurveValues.h"

#include "alignment/Alignment.h"
#include "alignment/curves/HorizontalCurve.h"
#include "road/RoadObject.h"
#include "road/ui/curves/CurveEdits.h"

namespace {

void StoreWidening(c_RuRdRoadObject& road, const c_RuMnKrivina& curve, const WideningValues& values) {
    c_RuMnBaseObjectId removed;
    if (values.IsSet())
        road.GetRazsiritve().SetRazsiritev(&curve, values);
    else if (road.GetRazsiritve().RemoveRazsiritev(&curve, removed))
        road.RemoveRazsiritevOsi(removed);
}

// False when nothing differs.
bool StoreGeometry(c_RuMnKrivLokPreh& curve, const PlanCurveValues& now, const PlanCurveValues& before) {
    bool changed = false;
    ChangeCurve(curve, [&] {
        if (now.isApexGiven && now.apex && (now.apex->x != before.apex->x || now.apex->y != before.apex->y))
            curve.SetTeme(*now.apex, true);
        if (now.radius != before.radius) curve.SetRadij(now.radius, true);
        if (now.entryLength != before.entryLength) curve.SetDolzinaPrehodnice1(now.entryLength, true);
        if (now.exitLength != before.exitLength) curve.SetDolzinaPrehodnice2(now.exitLength, true);
        changed = curve.IsModified();
    });
    return changed;
}

}  // namespace

PlanCurveValues::PlanCurveValues(const c_RuRdRoadObject& road, const c_RuMnKrivina& curve)
    : apex(ApexOf(&curve)), radius(curve.GetRadij()) {
    if (const auto* horizontal = dynamic_cast<const c_RuMnKrivLokPreh*>(&curve)) {
        isApexGiven = horizontal->IsDefinedByApex() && apex;
        entryLength = horizontal->GetEnteredEntryLength();
        exitLength = horizontal->GetEnteredExitLength();
    }
    if (const c_RuRdRazsiritev* own = road.GetRazsiritve().FindRazsiritev(&curve))
        widening = own->GetValues();
    road.GetPrecniSklonKrivineRecord(&curve, crossFall);
}

void PlanCurveValues::Store(c_RuRdRoadObject& road, c_RuMnKrivina& curve) const {
    const PlanCurveValues before(road, curve);
    c_RuRdPrecniSklonKrivina stored;
    const bool hadCrossFall = road.GetPrecniSklonKrivineRecord(&curve, stored);
    StoreWidening(road, curve, widening);
    road.SetPrecniSklonKrivine(&curve, crossFall);

    auto* horizontal = dynamic_cast<c_RuMnKrivLokPreh*>(&curve);
    if (horizontal && StoreGeometry(*horizontal, *this, before)) return;
    if (widening != before.widening || !hadCrossFall || crossFall != stored)
        curve.GetAlignment()->UpdateExtents(&curve);
}
