#include "road/ui/editors/PartialTransition.h"

#include "alignment/curves/ClothoidMath.h"
#include "alignment/curves/HorizontalCurve.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/ui/editors/EditorTexts.h"
#include "road/ui/shared/Questions.h"

namespace {

using Text = EditorText;

// True for the entry transition; none when there is no partial one, or the user cancels.
std::optional<bool> ChooseTransition(const c_RuMnKrivLokPreh& curve) {
    const bool entry = curve.GetPrehodnica1().IsDelna(), exit = curve.GetPrehodnica2().IsDelna();
    if (entry != exit) return entry;
    if (!entry) {
        Tell(Text::NoPartialTransition);
        return {};
    }
    const auto which = AskKeyword({Text::WhichTransition, "1 2 _ 1 2"});
    return which.IsKeyword() ? std::optional(which.Is("1")) : std::nullopt;
}

// The arc that is moved, at the place where the transition between the two has that length. None when there
// is no such place.
std::optional<c_Arc2d> PlaceArc(c_Arc2d smaller, c_Arc2d larger, double length, bool moveLarger) {
    const double shift = c_RuMnKlotoidaMath::KlotoidaPremik_Delna(length, larger.radius, smaller.radius);
    const double betweenCentres = larger.radius - smaller.radius - shift;
    if (!(betweenCentres > 0) || smaller.centre.IsEqual(larger.centre)) return {};

    c_Arc2d& moved = moveLarger ? larger : smaller;
    c_Point2d centre = (moveLarger ? smaller : larger).centre;
    centre.MoveTowards(betweenCentres, moved.centre);
    moved.centre = centre;

    // One that would wind round and round has the shift of a much shorter one, which would be built instead.
    constexpr double SameLength = 0.01;
    const std::optional<double> built = c_RuMnKlotoidaMath::KlotoidaDolzina_Delna(larger, smaller);
    return built && *built > length - SameLength ? std::optional(moved) : std::nullopt;
}

void SetLength(c_RuMnKrivLokPreh& smaller, c_RuMnKrivLokPreh& larger, double length, bool moveLarger) {
    const std::optional<c_Arc2d> arc = PlaceArc(smaller.GetLok(), larger.GetLok(), length, moveLarger);
    if (!arc) return Tell(Text::TransitionImpossible);
    c_RuMnKrivLokPreh& moved = moveLarger ? larger : smaller;
    MoveCurve(moved, [&] { moved.SetLok(*arc, true); });
    TellCurveProblems(*moved.GetAlignment());
}

}  // namespace

void EditPartialTransition(c_RuMnKrivLokPreh& curve) {
    const std::optional<bool> entry = ChooseTransition(curve);
    if (!entry) return;
    auto* neighbour = dynamic_cast<c_RuMnKrivLokPreh*>(*entry ? curve.GetPrev() : curve.GetNext());
    if (!neighbour) return Tell(Text::NoNeighbouringArc);

    acutPrintf(LoadRuviString(Text::TransitionLength),
               *entry ? curve.GetDolzinaPrehodnice1() : curve.GetDolzinaPrehodnice2());
    const auto length =
        AskNumber({Text::NewTransitionLength, Text::WhichArcKeywords, InitGetNoEmpty | InitGetNoNegative});
    if (!length) return;
    const auto arc = AskKeyword({Text::WhichArc, Text::WhichArcKeywords});
    if (arc.IsKeyword()) SetLength(curve, *neighbour, length.value, arc.Is("Vecji"));
}
