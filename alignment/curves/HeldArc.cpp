/*
 * Finds arcs that are held by corners or by further parts of the same circle, and turns each into
 * one curve that can be edited. FindHeldArc walks outwards from an arc on both sides and describes
 * the result without changing anything; Free then carries it out on the axis. The questions, such
 * as CurveAt and MovableApex, use just the search, while the freeing functions and RemoveCurve
 * alter the axis. Freeing takes elements out, so neighbours must be asked for again afterwards.
 */
#include "alignment/curves/HeldArc.h"

#include "alignment/Alignment.h"
#include "alignment/curves/Apex.h"
#include "alignment/curves/CurveProblems.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/curves/Turns.h"

using std::numbers::pi;

namespace {

// Metres. The rounding of a polyline's coordinates leaves slight kinks.
constexpr double HardlyBeside = 0.01;
// An apex would lie too far away beyond this. Such a curve stays given by its arc.
constexpr double LargestTurn = 0.95 * pi;

// Seen from an end of the curve.
c_RuMnKrivina* Beyond(const c_RuMnKrivina& element, bool atStart) {
    return atStart ? element.GetPrev() : element.GetNext();
}

c_Point2d EndOf(const c_Arc2d& arc, bool atStart) {
    return PointAlong(arc, atStart ? 0 : arc.GetLength());
}

// Transitions would make the curve longer than its arc, so equal lengths tell that it has none.
bool IsArcAlone(const c_RuMnKrivLokPreh& curve) {
    return !curve.IsDefinedByApex() && curve.GetDolzinaLoka() != 0 &&
           curve.GetLength() == curve.GetDolzinaLoka();
}

// None when the neighbour doesn't go on round the same circle.
std::optional<c_Arc2d> WithPart(const c_Arc2d& arc, const c_RuMnKrivina& neighbour, bool atStart) {
    const auto* curve = dynamic_cast<const c_RuMnKrivLokPreh*>(&neighbour);
    if (!curve || !IsArcAlone(*curve)) return {};
    // The arcs are joined in the direction of the axis, so at the start the neighbour comes first.
    return atStart ? JoinedArc(curve->GetLok(), arc) : JoinedArc(arc, curve->GetLok());
}

bool IsCornerAt(const c_RuMnKrivina& element, const c_Point2d& point) {
    c_Point2d apex;
    return element.GetType() == CurveKind::HorizontalCurve && element.GetLength() == 0 &&
           element.GetRadij() == 0 && element.GetTeme(apex) && apex.GetDistanceTo(point) < ShortestStraight;
}

// Whether the way goes on from the arc over the corner without a kink, or ends there.
bool RunsOn(const c_Arc2d& arc, const c_RuMnKrivina& corner, bool atStart) {
    // An element knows just the straight before it. The one after the corner is therefore asked of
    // the element beyond.
    const c_RuMnKrivina* beyond = Beyond(corner, atStart);
    const auto straight = atStart  ? corner.GetStraightBefore()
                          : beyond ? beyond->GetStraightBefore()
                                   : std::nullopt;
    if (!beyond || !straight || straight->p1.GetDistanceTo(straight->p2) < ShortestStraight) return true;
    // The remainder brings the difference between -pi and pi, so directions of 359 and 1 degrees
    // are 2 apart.
    const double kink = std::abs(
        std::remainder(straight->GetAngle() - DirectionAlong(arc, atStart ? 0 : arc.GetLength()), 2 * pi));
    // Radius times kink² / 2 is about how far the circle departs from its tangent over that angle.
    // At radius 500, a kink of 0.005 gives 0.00625 m and passes, and 0.01 gives 0.025 m and
    // doesn't. The limit of pi / 4 keeps a tiny radius from hiding a real corner.
    return kink < pi / 4 && arc.radius * kink * kink / 2 < HardlyBeside;
}

bool IsArcAt(const c_RuMnKrivina& element, const c_Point2d& point, bool atStart) {
    c_Point2d end;
    return element.GetLength() > 0 && (atStart ? element.GetZacetek(end) : element.GetKonec(end)) &&
           end.GetDistanceTo(point) < ShortestStraight;
}

// What becomes of a held arc.
struct FreedArc {
    c_Arc2d arc;
    // Parts that are already joined into the arc, and corners without a kink. Free removes them;
    // the curve itself isn't among them.
    std::vector<c_RuMnKrivina*> needless;
    // Empty when the curve has to stay given by its arc: at an end of the axis, or from a turn of
    // 171 degrees.
    std::optional<c_Point2d> apex;
    bool runsIntoArc = false;  // without a straight between them
    bool isAtEnd = false;      // of the axis
};

std::optional<FreedArc> FindHeldArc(const c_RuMnKrivLokPreh& curve) {
    if (!curve.GetAlignment() || !IsArcAlone(curve)) return {};
    FreedArc freed{curve.GetLok(), {}, {}};
    bool isHeld = false;
    for (const bool atStart : {true, false}) {
        c_RuMnKrivina* next = Beyond(curve, atStart);
        // Each joined part moves the end of the arc, so the next element is compared with the new
        // end. A corner without a kink is passed over, as another part may follow it.
        for (; next; next = Beyond(*next, atStart)) {
            if (const auto whole = WithPart(freed.arc, *next, atStart)) {
                freed.arc = *whole;
            } else {
                if (!IsCornerAt(*next, EndOf(freed.arc, atStart))) break;
                // Set before the kink is looked at: a corner with a kink stays in the axis, but it
                // still holds the arc, which can then get an apex though nothing is removed.
                isHeld = true;
                if (!RunsOn(freed.arc, *next, atStart)) break;
            }
            freed.needless.push_back(next);
        }
        // Null means that the walk went past the last element. A corner that ends the axis counts
        // as running on, so an arc that stops there is at the end too.
        freed.isAtEnd |= !next;
        // A neighbour before the arc touches it with its own end, and one after it with its start,
        // hence the negation.
        freed.runsIntoArc |= next && IsArcAt(*next, EndOf(freed.arc, atStart), !atStart);
    }
    c_Point2d apex;
    const bool isBend = !freed.isAtEnd && std::abs(freed.arc.GetSweep()) < LargestTurn;
    if (isBend && freed.arc.GetTangentVertex(apex)) freed.apex = apex;
    // With nothing to remove, a held arc changes only if it gets an apex. Otherwise the answer is
    // none, which callers read as nothing to free.
    const bool changes = !freed.needless.empty() || (isHeld && freed.apex);
    return changes ? std::optional(std::move(freed)) : std::nullopt;
}

// The joined arc was copied into freed beforehand, so its parts can go before the curve takes over
// their length.
void Free(c_RuMnKrivLokPreh& curve, const FreedArc& freed) {
    c_RuMnAlignment& axis = *curve.GetAlignment();
    axis.BeginUpdate();
    for (c_RuMnKrivina* one : freed.needless) axis.RemoveKrivina(one, true);
    curve.BeginEdit();
    if (freed.apex) {
        curve.SetTeme(*freed.apex, true);
        curve.SetRadij(freed.arc.radius, true);
    } else {
        curve.SetLok(freed.arc, true);
    }
    curve.EndEdit();
    axis.EndUpdate();
}

// Frees the arc at the far end of a straight, which turns. One that runs into another arc keeps its circle:
// fitted to the straight, it would leave the other one.
void FreeFarEnd(const c_RuMnKrivina& element, bool before) {
    c_RuMnKrivina* const end = Beyond(element, before);
    auto* const curve = end ? dynamic_cast<c_RuMnKrivLokPreh*>(&CurveAt(*end)) : nullptr;
    // CurveAt gives another element only after FindHeldArc has found an arc there, so the result
    // below is present. If it gives the neighbour itself, no corner without a kink stands at that
    // end, and there is nothing to free.
    if (!curve || curve == end) return;
    std::optional<FreedArc> freed = FindHeldArc(*curve);
    if (freed->runsIntoArc) freed->apex.reset();
    Free(*curve, *freed);
}

// Whether the axis ends with this arc, at a corner of its own.
bool EndsAxis(const c_RuMnKrivina* element) {
    const auto* const curve = dynamic_cast<const c_RuMnKrivLokPreh*>(element);
    return curve && IsArcAlone(*curve) && curve->GetNext() && !curve->GetNext()->GetNext() &&
           IsCornerAt(*curve->GetNext(), EndOf(curve->GetLok(), false));
}

void FreeIfArc(c_RuMnKrivina* element) {
    if (auto* const curve = dynamic_cast<c_RuMnKrivLokPreh*>(element)) FreeArc(*curve);
}

// Whether a neighbour that is given by its arc would reach that straight only after nearly a whole circle.
bool LeadsRound(const c_RuMnKrivina& neighbour, const c_Line2d& straight, bool isBefore) {
    // Measures the turn from the neighbour's far end, which keeps its direction, to the new
    // straight. For an arc that turns 30 degrees now, 355 exceeds 30 + 180 and counts as leading
    // round; 60 doesn't.
    const auto* const curve = dynamic_cast<const c_RuMnKrivLokPreh*>(&neighbour);
    c_Point2d point;
    double direction = 0;
    if (!curve || curve->IsDefinedByApex() ||
        !curve->GetPointAtLocalStac(isBefore ? 0 : curve->GetLength(), point, &direction))
        return false;
    const double turn = isBefore ? curve->GetTurnBetween(direction, straight.GetAngle())
                                 : curve->GetTurnBetween(straight.GetAngle(), direction);
    return turn > curve->GetTurn() + pi;
}

}  // namespace

c_RuMnKrivina& CurveAt(c_RuMnKrivina& element) {
    // Elements with a length and the two ends of the axis stand for themselves. So does a corner
    // with a kink, as it isn't among the needless ones below.
    if (!element.GetPrev() || !element.GetNext() || element.GetLength() != 0) return element;
    for (c_RuMnKrivina* const neighbour : {element.GetPrev(), element.GetNext()}) {
        const auto* const curve = dynamic_cast<c_RuMnKrivLokPreh*>(neighbour);
        const auto freed = curve ? FindHeldArc(*curve) : std::nullopt;
        if (freed && std::ranges::find(freed->needless, &element) != freed->needless.end()) return *neighbour;
    }
    return element;
}

std::optional<c_Point2d> MovableApex(const c_RuMnKrivLokPreh& curve) {
    if (curve.IsDefinedByApex()) return ApexOf(&curve);
    const auto freed = FindHeldArc(curve);
    return freed ? freed->apex : std::nullopt;
}

// The second test finds an arc that still has neighbours, when these are just parts of it or
// corners up to the end of the axis.
bool IsArcAtEnd(const c_RuMnKrivLokPreh& curve) {
    if (curve.GetDolzinaLoka() == 0) return false;
    const auto freed = FindHeldArc(curve);
    return !curve.GetPrev() || !curve.GetNext() || (freed && freed->isAtEnd);
}

bool CanTurnAtApex(const c_RuMnKrivLokPreh& curve, const c_Point2d& apex) {
    c_Line2d in, out;
    // Turns below half a circle need no test, and without both tangents there is nothing to
    // compare.
    if (curve.GetTurn() < pi || !curve.GetPrev() || !curve.GetNext() ||
        !curve.GetPrev()->GetTangentaToTocka(apex, in) || !curve.GetNext()->GetTangentaFromTocka(apex, out))
        return true;
    const auto leadsOn = [&](const c_Line2d& straight, double localStac) {
        c_Point2d point;
        double direction = 0;
        return curve.GetPointAtLocalStac(localStac, point, &direction) &&
               std::cos(straight.GetAngle() - direction) > 0;
    };
    // The tangents of an arc that turns 200 degrees meet behind it, and their directions still
    // differ by 200, so that apex is refused. Both new straights must also point within 90 degrees
    // of the curve's present direction at their end.
    return curve.GetTurnBetween(in.GetAngle(), out.GetAngle()) < pi && leadsOn(in, 0) &&
           leadsOn(out, curve.GetLength()) && !LeadsRound(*curve.GetPrev(), in, true) &&
           !LeadsRound(*curve.GetNext(), out, false);
}

bool FreeArc(c_RuMnKrivLokPreh& curve) {
    const auto freed = FindHeldArc(curve);
    if (freed) Free(curve, *freed);
    return freed.has_value();
}

void FreeStraightsBeside(c_RuMnKrivina& element) {
    // The element's own arc comes first: its needless corners are then gone, and FreeFarEnd meets
    // the real neighbours.
    FreeIfArc(&element);
    for (const bool before : {true, false}) FreeFarEnd(element, before);
}

void FreeStraightBefore(const c_RuMnAlignment& axis, c_RuMnKrivina* element) {
    // When the axis is prolonged, its last element may be the corner that holds the final arc, so
    // the one before it is freed.
    FreeIfArc(element ? element : axis.GetPrevKrivina(axis.GetLastKrivina()));
    if (element) FreeFarEnd(*element, true);
}

void RemoveCurve(c_RuMnKrivina& element) {
    c_RuMnAlignment& axis = *element.GetAlignment();
    // A corner that only ends the final arc stands for that arc. The corner is removed first,
    // after which the arc has no next element and the freeing below is skipped.
    c_RuMnKrivina* const curve = EndsAxis(element.GetPrev()) ? element.GetPrev() : &element;
    if (EndsAxis(curve)) axis.RemoveKrivina(curve->GetNext(), true);
    if (curve->GetPrev() && curve->GetNext()) {
        FreeStraightsBeside(*curve);
        // FreeStraightsBeside reaches arcs behind a corner; these calls free neighbours that are
        // arcs themselves. They are asked for anew, since freeing may have removed the former
        // ones.
        FreeIfArc(curve->GetPrev());
        FreeIfArc(curve->GetNext());
    }
    axis.RemoveKrivina(curve, true);
}
