#include "alignment/curves/HeldArc.h"

#include "alignment/Alignment.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/curves/Turns.h"

using std::numbers::pi;

namespace {

// Metres. The rounding of a polyline's coordinates leaves slight kinks, and parts of an arc that don't quite
// lie on one circle.
constexpr double HardlyBeside = 0.01;
// An apex would lie too far away beyond this.
constexpr double LargestTurn = 0.95 * pi;

// Seen from an end of the curve.
c_RuMnKrivina* Beyond(const c_RuMnKrivina& element, bool atStart) {
    return atStart ? element.GetPrev() : element.GetNext();
}

c_Point2d EndOf(const c_Arc2d& arc, bool atStart) {
    return PointAlong(arc, atStart ? 0 : arc.GetLength());
}

// None when the neighbour doesn't go on round the same circle.
std::optional<c_Arc2d> WithPart(const c_Arc2d& arc, const c_RuMnKrivina& neighbour, bool atStart) {
    constexpr double SameRadius = 0.001;
    const auto* curve = dynamic_cast<const c_RuMnKrivLokPreh*>(&neighbour);
    if (!curve || curve->IsDefinedByApex() || curve->GetDolzinaLoka() == 0 ||
        curve->GetLength() != curve->GetDolzinaLoka())
        return {};
    const c_Arc2d& part = curve->GetLok();
    const c_Point2d joint = EndOf(arc, atStart);
    const double turn = arc.GetSweep() + part.GetSweep();
    if (part.direction != arc.direction || std::abs(turn) >= LargestTurn ||
        std::abs(part.radius - arc.radius) > SameRadius * arc.radius ||
        joint.GetDistanceTo(EndOf(part, !atStart)) > ShortestStraight)
        return {};
    c_Arc2d whole;
    const bool isArc = whole.SetByBulge(EndOf(atStart ? part : arc, true), EndOf(atStart ? arc : part, false),
                                        std::tan(turn / 4));
    const double beside = std::abs(whole.centre.GetDistanceTo(joint) - whole.radius);
    return isArc && beside < HardlyBeside ? std::optional(whole) : std::nullopt;
}

bool IsCornerAt(const c_RuMnKrivina& element, const c_Point2d& point) {
    c_Point2d apex;
    return element.GetType() == CurveKind::HorizontalCurve && element.GetLength() == 0 &&
           element.GetRadij() == 0 && element.GetTeme(apex) && apex.GetDistanceTo(point) < ShortestStraight;
}

// Whether the way goes on from the arc over the corner without a kink, or ends there.
bool RunsOn(const c_Arc2d& arc, const c_RuMnKrivina& corner, bool atStart) {
    const c_RuMnKrivina* beyond = Beyond(corner, atStart);
    const auto straight = atStart  ? corner.GetStraightBefore()
                          : beyond ? beyond->GetStraightBefore()
                                   : std::nullopt;
    if (!beyond || !straight || straight->p1.GetDistanceTo(straight->p2) < ShortestStraight) return true;
    const double kink = std::abs(
        std::remainder(straight->GetAngle() - DirectionAlong(arc, atStart ? 0 : arc.GetLength()), 2 * pi));
    return kink < pi / 4 && arc.radius * kink * kink / 2 < HardlyBeside;
}

}  // namespace

bool FreeArc(c_RuMnKrivLokPreh& curve) {
    c_RuMnAlignment* const axis = curve.GetAlignment();
    if (!axis || curve.IsDefinedByApex() || curve.GetDolzinaLoka() == 0 ||
        curve.GetLength() != curve.GetDolzinaLoka())
        return false;

    c_Arc2d arc = curve.GetLok();
    std::vector<c_RuMnKrivina*> needless;
    bool isHeld = false;
    for (const bool atStart : {true, false}) {
        for (c_RuMnKrivina* next = Beyond(curve, atStart); next; next = Beyond(*next, atStart)) {
            if (const auto whole = WithPart(arc, *next, atStart)) {
                arc = *whole;
            } else {
                if (!IsCornerAt(*next, EndOf(arc, atStart))) break;
                isHeld = true;
                if (!RunsOn(arc, *next, atStart)) break;
            }
            needless.push_back(next);
        }
    }
    if (!isHeld && needless.empty()) return false;

    axis->BeginUpdate();
    for (c_RuMnKrivina* one : needless) axis->RemoveKrivina(one, true);
    c_Point2d apex;
    const bool hasStraights = curve.GetPrev() && curve.GetNext();
    if (hasStraights && std::abs(arc.GetSweep()) < LargestTurn && arc.GetTangentVertex(apex)) {
        curve.SetTeme(apex, true);
        curve.SetRadij(arc.radius, true);
    } else {
        curve.SetLok(arc, true);
    }
    axis->EndUpdate();
    return true;
}

c_RuMnKrivina& FreeArcAt(c_RuMnKrivina& element, bool isArcBefore) {
    auto* const arc = dynamic_cast<c_RuMnKrivLokPreh*>(Beyond(element, isArcBefore));
    if (!arc || element.GetLength() != 0) return element;
    arc->BeginEdit();
    const bool isFree = FreeArc(*arc);
    arc->EndEdit();
    return isFree && element.IsErased() ? *arc : element;
}
