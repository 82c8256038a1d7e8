/*
 * Moves the straights of an axis as the user picks them. One question chooses the operation, then
 * tangents are picked one after another; an asking function turns each into a new line, and
 * MoveTangent writes that line into the axis as one undo step. Entering a deflection starts from a
 * curve, takes a tangent that begins or ends there, and finishes in the same MoveTangent. The
 * asking functions return an empty optional when the user breaks off, and the axis then stays as
 * it is.
 */
#include "road/ui/editors/TangentEditor.h"

#include "alignment/curves/HeldArc.h"
#include "alignment/curves/Turns.h"
#include "host/geometry/Arc2d.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/ui/editors/EditedAlignment.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/shared/Questions.h"

namespace {

using Text = EditorText;
// Asks where a tangent is to lie; none when it is to stay.
using AskLine = std::optional<c_Line2d> (*)(const PickedTangent&);

// A direction alone doesn't make a line, so the second point is set 100 units off. MoveTangent
// refuses a line whose points coincide.
c_Line2d LineInDirection(const c_Point2d& from, double direction) {
    constexpr double Length = 100;
    return {from, PolarPoint(from, direction, Length)};
}

// Through two picked points, and in the direction of the road.
c_Line2d LineThrough(const c_Point2d& first, const c_Point2d& second, const PickedTangent& tangent) {
    // The cosine is negative once the two directions differ by more than a right angle, however
    // the angles wrap. With a tangent at 10 degrees and picks that run at 200, cos 190 is about
    // -0.98, so the points change places and the line runs at 20.
    const bool runsBack = std::cos(first.GetAngleTo(second) - tangent.line.GetAngle()) < 0;
    return runsBack ? c_Line2d{second, first} : c_Line2d{first, second};
}

void MoveTangent(const EditedAlignment& axis, const PickedTangent& tangent, const c_Line2d& line) {
    // Equal points have no direction. This comes before the undo group, so a refusal here opens no
    // step.
    if (line.p1.IsEqual(line.p2)) return Tell(Text::TangentStays);
    const UndoGroup step(UndoKind::ChangeTangent);
    FreeStraightBefore(*axis, tangent.second);
    if (!axis->SetTangenta(tangent.first, tangent.second, line)) return Tell(Text::TangentStays);
    axis.TellProblems();
}

std::optional<c_Line2d> AskParallel(const PickedTangent& tangent) {
    const auto distance = AskDistance({Text::OffsetDistance});
    if (!distance) return {};
    const auto side = AskPoint({Text::OffsetSide}, tangent.foot);
    if (!side) return {};
    c_Line2d line = tangent.line;
    // The distance doesn't say to which side it goes. The turn from the line to the picked point
    // does, and Offset takes it along with the distance.
    const int turn = line.p1.GetTurnDirection(line.p2, side.value);
    if (turn == 0) return {};  // on the tangent, so on neither side
    line.Offset(distance.value, turn);
    return line;
}

// A picked point gives the new line directly, made to run with the road. The keyword "Kot" asks
// for an angle instead, which is added to the tangent's present direction: 0 keeps that direction
// and only leads the line through the pivot.
std::optional<c_Line2d> AskDirection(const PickedTangent& tangent, const c_Point2d& pivot) {
    const auto towards = AskPoint({Text::Direction, Text::DirectionKeywords}, pivot);
    if (towards) return LineThrough(pivot, towards.value, tangent);
    if (!towards.Is("Kot")) return {};
    const auto turn = AskAngle({Text::TurnAngle});
    if (!turn) return {};
    return LineInDirection(pivot, tangent.line.GetAngle() + turn.value);
}

std::optional<c_Line2d> AskRotation(const PickedTangent& tangent) {
    const auto picked = AskPoint({Text::Pivot});
    if (!picked) return {};
    c_Point2d pivot;
    // The line turns about the foot of the picked point, not about the point itself, so the new
    // line crosses the old one there. Without a foot on the tangent nothing is turned.
    if (tangent.line.GetPerpendicularFoot(picked.value, pivot, false)) return AskDirection(tangent, pivot);
    Tell(Text::PivotOffTangent);
    return {};
}

// Here the pivot stays where it was picked, unlike in AskRotation. The new line can therefore
// shift and turn at once.
std::optional<c_Line2d> AskPolar(const PickedTangent& tangent) {
    const auto pivot = AskPoint({Text::Pivot});
    return pivot ? AskDirection(tangent, pivot.value) : std::nullopt;
}

void MoveTangents(const EditedAlignment& axis, Text title, AskLine askLine) {
    while (axis.IsThere()) {
        Tell(title);
        const auto picked = AskPoint({Text::PickTangent, Text::PickTangentKeywords});
        if (picked.IsCancelled()) return;
        // After a keyword `picked` holds no point, so this round finds no tangent and moves
        // nothing, and the loop asks again.
        if (picked.Is("Undo")) axis.Undo();
        const auto tangent = picked ? FindTangent(*axis, picked.value) : std::nullopt;
        if (const auto line = tangent ? askLine(*tangent) : std::nullopt) MoveTangent(axis, *tangent, *line);
    }
}

// The direction of one of a curve's tangents at which it has that deflection from the other. The curve keeps
// turning to its side. None at an end of the axis.
std::optional<double> DirectionForDeflection(const c_RuMnKrivina& curve, bool ofExit, double deflection) {
    c_Line2d entry, exit;
    if (!curve.GetTangentaPrej(curve.GetPrev(), entry) || !curve.GetTangentaPotem(curve.GetNext(), exit))
        return {};
    // The sign of the curve's turn makes the deflection a signed angle. With a sign of +1, an
    // entry at 30 degrees and a deflection of 20, the exit gets 50; if the entry is to change
    // instead, an exit at 50 gives it 30.
    const double turn = SignOfTurn(curve.GetSmer()) * deflection;
    return ofExit ? entry.GetAngle() + turn : exit.GetAngle() - turn;
}

void SetDeflection(const EditedAlignment& axis, const c_RuMnKrivina* curve) {
    const std::optional<c_Point2d> shownApex = ApexOf(curve);
    if (!shownApex) return Tell(Text::NoCurve);
    const auto picked = AskPoint({Text::DeflectedTangent}, shownApex);
    const auto tangent = picked ? FindTangent(*axis, picked.value) : std::nullopt;
    if (!tangent) return;
    // FindTangent searches the whole axis, so it can return a straight that doesn't touch the
    // chosen curve.
    if (tangent->first != curve && tangent->second != curve) return Tell(Text::ForeignTangent);

    // A point gives the new direction on screen. Since any text is let through as a keyword, an
    // angle can be typed at the same question, and acdbAngToF reads it below.
    const auto answer = AskPoint({Text::Deflection, "", InitGetNoEmpty | InitGetAnyText}, shownApex);
    double deflection = 0;
    if (!answer && !answer.IsKeyword()) return;
    if (!answer && !acdbAngToF(answer.keyword, deflection)) return Tell(Text::NoAngle);

    const UndoGroup step(UndoKind::ChangeTangent);
    FreeStraightBefore(*axis, tangent->second);
    // Read again after FreeStraightBefore, because shownApex dates from before that change.
    const c_Point2d apex = *ApexOf(curve);
    if (answer) return MoveTangent(axis, *tangent, LineThrough(apex, answer.value, *tangent));
    // A tangent whose first curve is this one leaves it, so it is the exit.
    const auto direction = DirectionForDeflection(*curve, tangent->first == curve, deflection);
    if (!direction) return Tell(Text::TangentStays);
    MoveTangent(axis, *tangent, LineInDirection(apex, *direction));
}

void SetDeflections(const EditedAlignment& axis) {
    while (axis.IsThere()) {
        Tell(Text::DeflectionTitle);
        const auto picked = AskPoint({Text::DeflectedCurve, Text::DeflectedCurveKeywords});
        if (picked.IsCancelled()) return;
        if (picked.Is("Undo")) axis.Undo();
        if (picked) SetDeflection(axis, axis.FindPicked(picked.value));
    }
}

}  // namespace

std::optional<PickedTangent> FindTangent(const c_RuMnAlignment& axis, const c_Point2d& picked) {
    PickedTangent tangent;
    // The second call needs the curves that the first one fills in, so their order matters.
    if (!axis.FindTangentNearPoint(picked, tangent.foot, tangent.first, tangent.second) ||
        !tangent.first->GetTangentaPotem(tangent.second, tangent.line)) {
        Tell(Text::NoTangent);
        return {};
    }
    tangent.line.kind = c_Line2d::Segment;
    tangent.first = &CurveAt(*tangent.first);
    tangent.second = &CurveAt(*tangent.second);
    return tangent;
}

void EditTangents(const EditedAlignment& axis) {
    while (axis.IsThere()) {
        const auto operation = AskKeyword({Text::TangentOperation, Text::TangentKeywords});
        if (!operation.IsKeyword()) return;
        if (operation.Is("Paralelno")) MoveTangents(axis, Text::ParallelTitle, AskParallel);
        if (operation.Is("Rotacija")) MoveTangents(axis, Text::RotationTitle, AskRotation);
        if (operation.Is("poLarno")) MoveTangents(axis, Text::PolarTitle, AskPolar);
        // This one returns, so cancelling it ends the command. The other operations come back to
        // the question above.
        if (operation.Is("Alfa")) return SetDeflections(axis);
    }
}
