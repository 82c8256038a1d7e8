#include "road/ui/editors/PartialTransition.h"

#include "alignment/curves/ClothoidMath.h"
#include "alignment/curves/HorizontalCurve.h"
#include "road/ui/curves/CurveEdits.h"
#include "road/ui/editors/Questions.h"

namespace {

constexpr const char* WhichArc = "Manjsi Vecji _ Manjsi Vecji";

// True for the entry transition; none when there is no partial one, or the user cancels.
std::optional<bool> ChooseTransition(const c_RuMnKrivLokPreh& curve) {
    const bool entry = curve.GetPrehodnica1().IsDelna(), exit = curve.GetPrehodnica2().IsDelna();
    if (entry != exit) return entry;
    if (!entry) {
        acedPrompt("\nV krivini ni delnih prehodnic!");
        return {};
    }
    const auto which = AskKeyword({"\nKatero prehodnico zelis spremeniti [1/2]:", "1 2 _ 1 2"});
    return which.IsKeyword() ? std::optional(which.Is("1")) : std::nullopt;
}

void SetLength(c_RuMnKrivLokPreh& smaller, c_RuMnKrivLokPreh& larger, double length, bool moveLarger) {
    const double shift =
        c_RuMnKlotoidaMath::KlotoidaPremik_Delna(length, larger.GetRadij(), smaller.GetRadij());
    const double betweenCentres = larger.GetRadij() - smaller.GetRadij() - shift;
    c_RuMnKrivLokPreh& moved = moveLarger ? larger : smaller;
    c_Point2d centre = (moveLarger ? smaller : larger).GetLok().centre;
    c_Arc2d arc = moved.GetLok();
    if (!(betweenCentres > 0) || centre.IsEqual(arc.centre))
        return acedPrompt("\nNapaka ni mozna delna prehodnica! Odaljenost med centroma lokov manjsa od 0.0");

    centre.MoveTowards(betweenCentres, arc.centre);
    arc.centre = centre;
    ChangeCurve(moved, [&] { moved.SetLok(arc, true); });
    TellCurveProblems(*moved.GetAlignment());
}

}  // namespace

void EditPartialTransition(c_RuMnKrivLokPreh& curve) {
    const std::optional<bool> entry = ChooseTransition(curve);
    if (!entry) return;
    auto* neighbour = dynamic_cast<c_RuMnKrivLokPreh*>(*entry ? curve.GetPrev() : curve.GetNext());
    if (!neighbour) return acedPrompt("\nNi predhodne krivine oziroma ni krivina z lokom!");

    acutPrintf("\nDolzina prehodnice %.4lf!",
               *entry ? curve.GetDolzinaPrehodnice1() : curve.GetDolzinaPrehodnice2());
    const auto length =
        AskNumber({"\nVnesi novo dolzino delne prehodnice:", WhichArc, InitGetNoEmpty | InitGetNoNegative});
    if (!length) return;
    const auto arc =
        AskKeyword({"\nKateri lok zelis premaknit z manjsim ali vecjim radijem [Manjsi/Vecji]:", WhichArc});
    if (arc.IsKeyword()) SetLength(curve, *neighbour, length.value, arc.Is("Vecji"));
}
