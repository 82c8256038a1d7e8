/*
 * Closes the straight between two neighbouring curves, either by turning their common tangent
 * about a pivot or by changing the lengths of the transitions that face each other. The user's
 * choices lead to Join, which wraps the search in one update and one undo group and reports the
 * outcome. Both methods hand StraightSearch a function that applies a total amount of change and
 * measures the straight, and the search varies that amount until the straight is closed.
 */
#include "road/ui/editors/JoiningCurves.h"

#include "alignment/Alignment.h"
#include "alignment/curves/HorizontalCurve.h"
#include "alignment/curves/Turns.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/editors/TangentEditor.h"
#include "road/ui/shared/Questions.h"

namespace {

using Text = EditorText;

constexpr double LongestRest = 0.0005;  // metres of the straight
constexpr double TurnStep = 0.004;      // radians
constexpr double LengthStep = 2;        // metres
// At 0.004 radians a step, a whole turn of 6.283 takes about 1571 steps.
constexpr int MostAttempts = 2000;      // more than a whole turn of the tangent takes

// Looks for the amount of a change at which the straight between two curves vanishes. It walks on while the
// straight gets nearer to 0, and halves its step whenever it has passed it.
struct StraightSearch {
    const c_RuMnAlignment& axis;
    const c_RuMnKrivina& first;
    const c_RuMnKrivina& second;

    // None when the axis gives no straight or one that isn't finite. A search can't go on from
    // that.
    std::optional<double> Straight() const {
        double length = 0;
        if (axis.GetPremaMedKrivinami(&first, &second, length) && std::isfinite(length)) return length;
        return {};
    }

    // `change` makes the axis what it was at first, changed by the amount, which is never below the least,
    // and gives the straight. None when it can't be made.
    using Change = std::function<std::optional<double>(double amount)>;
    // False means that the straight couldn't be measured or a change couldn't be made. A search
    // that merely finds no solution returns true and leaves `solved` false.
    bool Run(double step, double least, const Change& change, bool& solved) const {
        std::optional<double> straight = Straight();
        if (!straight) return false;
        // An overlap, which is below 0, doesn't count as closed, however small it is.
        const auto isClosed = [&] { return 0 <= *straight && *straight <= LongestRest; };
        acedPrompt("\n");
        double amount = 0;
        for (int attempt = 1; !isClosed() && attempt <= MostAttempts; ++attempt) {
            // Cuts a downward step so that the amount stops exactly at the least: with a least of
            // -20 and an amount of -19, a step of -2 becomes -1. At the least itself the step is
            // 0, and the search ends.
            step = std::max(step, least - amount);
            if (step == 0) break;
            acutPrintf("\r" + LoadRuviString(Text::Attempt), attempt);
            const std::optional<double> now = change(amount + step);
            if (!now) return false;

            const bool hasPassed = (*now < 0) != (*straight < 0);
            // A step from a gap into an overlap is dropped and tried again at half its size, from
            // the same amount. If a straight of 5 shrinks by 1 per unit, steps of 2 give 3, 1 and
            // -1; the last is dropped, and a step of 1 then gives 0 at the amount 5.
            if (hasPassed && *now < 0) {
                step /= 2;
                continue;
            }
            // On the same side of 0, a step that brings the straight no nearer means that this
            // direction leads nowhere.
            if (!hasPassed && std::abs(*now) >= std::abs(*straight)) break;
            amount += step;
            straight = now;
            // Coming out of an overlap, the step is kept and the search turns back at half its
            // size. From -3, steps of -2 give -1 and then 1; the step becomes 1, and the amount -3
            // gives 0.
            if (hasPassed) step /= -2;
        }
        solved = isClosed();
        return true;
    }
};

// The search is for the straight before the second curve.
void Join(c_RuMnAlignment& axis, c_RuMnKrivina& second, const std::function<void(bool& solved)>& search) {
    bool solved = false;
    axis.BeginUpdate();
    {
        // Freeing the straight and all the trials of the search belong to one undo group, which
        // closes at the end of this block, before EndUpdate.
        const UndoGroup step(UndoKind::Slok);
        FreeStraightBefore(axis, &second);
        search(solved);
    }
    axis.EndUpdate();
    Tell(solved ? Text::Joined : Text::NotJoined);
    TellCurveProblems(axis);
}

void JoinByTurning(c_RuMnAlignment& axis, c_RuMnKrivina& first, c_RuMnKrivina& second) {
    c_Point2d end, start;
    first.GetKonec(end);
    second.GetZacetek(start);
    const c_Point2d middle((end.x + start.x) / 2, (end.y + start.y) / 2);
    const auto picked = AskPoint({Text::JoinPivot, Text::JoinPivotKeywords, 0}, middle);
    if (picked.IsCancelled()) return;
    // An answer without a point, other than cancelling, takes the middle of the present straight.
    const c_Point2d pivot = picked ? picked.value : middle;
    Join(axis, second, [&](bool& solved) {
        SlokRotacija(axis, first, second, pivot, TurnStep, solved);
        // The other direction is tried only if the first fails. SlokRotacija reads the tangent
        // anew, so this search starts from where the first one left it.
        if (!solved) SlokRotacija(axis, first, second, pivot, -TurnStep, solved);
    });
}

void JoinByLengthening(c_RuMnAlignment& axis, const PickedTangent& tangent) {
    auto* first = dynamic_cast<c_RuMnKrivLokPreh*>(tangent.first);
    auto* second = dynamic_cast<c_RuMnKrivLokPreh*>(tangent.second);
    if (!first || !second) return;
    const auto answer = AskKeyword({Text::Lengthening, Text::LengtheningKeywords, 0});
    if (answer.IsCancelled()) return;
    // Any answer besides the three keywords, a plain Enter included, means in proportion.
    const Lengthening method = answer.Is("Prejsnja")     ? Lengthening::Previous
                               : answer.Is("Naslednja")  ? Lengthening::Next
                               : answer.Is("Enakomerno") ? Lengthening::Evenly
                                                         : Lengthening::InProportion;
    Join(axis, *second, [&](bool& solved) { SlokPodaljsevanje(axis, *first, *second, method, solved); });
}

}  // namespace

// Opens no undo group or update of its own; here Join supplies both.
bool SlokRotacija(c_RuMnAlignment& axis, c_RuMnKrivina& first, c_RuMnKrivina& second, const c_Point2d& pivot,
                  double step, bool& solved) {
    constexpr double LineLength = 10;
    solved = false;
    c_Line2d tangent;
    first.GetTangentaPotem(&second, tangent);
    const StraightSearch search{axis, first, second};
    const auto turn = [&](double angle) {
        // Each trial turns the tangent as it was at the start, so the angle is a total and trials
        // don't add up.
        const c_Line2d line{pivot, PolarPoint(pivot, tangent.GetAngle() - angle, LineLength)};
        return axis.SetTangenta(&first, &second, line) ? search.Straight() : std::nullopt;
    };
    return search.Run(step, -INFINITY, turn, solved);
}

bool SlokPodaljsevanje(c_RuMnAlignment& axis, c_RuMnKrivLokPreh& first, c_RuMnKrivLokPreh& second,
                       Lengthening method, bool& solved) {
    using enum Lengthening;
    solved = false;
    const double exit = first.GetDolzinaPrehodnice2(), entry = second.GetDolzinaPrehodnice1();
    const double firstRadius = first.GetRadij(), secondRadius = second.GetRadij();
    const StraightSearch search{axis, first, second};
    // A hairpin refuses transitions for which the straight is too short.
    const auto lengthen = [&](double by) -> std::optional<double> {
        // Lengths are counted from those at the start and stop at 0. In proportion, the entry
        // follows from radius times length being equal on both sides: an exit of 50 at radius 100
        // gives an entry of 25 at radius 200, both 5000.
        const double newExit = std::max(exit + by, 0.0);
        const double newEntry =
            method == InProportion ? newExit * firstRadius / secondRadius : std::max(entry + by, 0.0);
        bool hasRoom = true;
        if (method != Next)
            ChangeCurve(first, [&] { hasRoom &= first.SetDolzinaPrehodnice2(newExit, true); });
        if (method != Previous)
            ChangeCurve(second, [&] { hasRoom &= second.SetDolzinaPrehodnice1(newEntry, true); });
        axis.Recalc();
        // A refused length counts as an endless overlap rather than as none, which would end the
        // search. Coming from a gap, Run then halves its step and tries a smaller change.
        return hasRoom ? search.Straight() : -INFINITY;
    };
    if (method == InProportion) {
        constexpr double SameParameter = 1e-5;  // of its square
        if (firstRadius == 0 || secondRadius == 0) {
            Tell(Text::NoRadius);
            return false;
        }
        // Unequal transitions are first brought into proportion with the exit unchanged, so that
        // the straight measured below already belongs to the amount 0.
        if (std::abs(firstRadius * exit - secondRadius * entry) >= SameParameter) lengthen(0);
    }

    const std::optional<double> straight = search.Straight();
    // The most that can be taken off before a changed transition reaches 0. Evenly, an exit of 30
    // and an entry of 20 allow 20, which leaves 10 and 0.
    const double shortest = method == Next ? entry : method == Evenly ? std::min(exit, entry) : exit;
    if (!straight) return false;
    // An overlap needs shorter transitions, a gap longer ones first. If growing fails, lengthen(0)
    // restores the starting lengths before shrinking is tried, because Run counts its amount from
    // 0 and measures the axis as it finds it.
    if (*straight < 0) return search.Run(-LengthStep, -shortest, lengthen, solved);
    // A hairpin that leads round more than half a circle moves out of its straights as its transitions grow,
    // and comes nearer to the next one as they shrink.
    return search.Run(LengthStep, -shortest, lengthen, solved) &&
           (solved || (lengthen(0) && search.Run(-LengthStep, -shortest, lengthen, solved)));
}

void EditOsSlok(c_RuMnAlignment& axis) {
    if (axis.GetCount() < 2) return Tell(Text::TooFewCurves);
    const auto picked = AskPoint({Text::JoinedTangent});
    const auto tangent = picked ? FindTangent(axis, picked.value) : std::nullopt;
    if (!tangent) return;
    // Cancelling here changes nothing, since the axis is first touched within Join.
    const auto method = AskKeyword({Text::JoinMethod, Text::JoinMethodKeywords});
    if (method.Is("Rotacija")) JoinByTurning(axis, *tangent->first, *tangent->second);
    if (method.Is("Podaljsevanje")) JoinByLengthening(axis, *tangent);
}
