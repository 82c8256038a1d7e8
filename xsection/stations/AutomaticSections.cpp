#include "xsection/stations/AutomaticSections.h"

#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <algorithm>

namespace {

using Section = const c_RuMnPrProfilDef&;

// Calls visit(before, automatic, after) for each automatic section between two of the user's.
void ForEachBetweenFixed(const c_RuMnPrProfilDefSeznam& sections, const auto& visit) {
    int before = -1;
    for (int after = 0; after < sections.GetCount(); ++after) {
        if (sections.GetAt(after)->IsAutomatic()) continue;
        for (int between = before + 1; before >= 0 && between < after; ++between)
            visit(*sections.GetAt(before), *sections.GetAt(between), *sections.GetAt(after));
        before = after;
    }
}

void TakeLackingElements(c_RuMnPrProfil& target, c_RuMnPrProfil& before, c_RuMnPrProfil& after,
                         const c_RuMnPrElemTipIdArray* types) {
    for (const c_RuMnPrElement& element : before.GetFirstTmpl().GetElements().Items()) {
        const c_RuMnPrElemTipId& type = element.GetElemTipId();
        if (types && !types->Contains(type)) continue;
        if (after.GetFirstTmpl().FindElement(type) && !target.GetFirstTmpl().FindElement(type))
            target.AddElement(element.Clone());
    }
}

void TakeWhatBothHave(c_RuMnPrProfil& target, c_RuMnPrProfil& nearer, const c_RuMnPrProfil& farther) {
    for (int i = 0; i < nearer.GetReferencedProfilCount(); ++i)
        if (const c_RuMnPrProfil* shared = nearer.GetReferencedProfil(i); shared && farther.RefersTo(*shared))
            target.AddReferencedProfil(*shared);
    for (const c_RuMnPrElemTipId& type : nearer.GetDeletedTypes())
        if (farther.GetDeletedTypes().Contains(type)) target.RemoveElement(type);
    for (const c_RuMnPrElement& element : nearer.GetFirstTmpl().GetElements().Items())
        if (farther.FindTmplElement(element.GetElemTipId())) target.AddElement(element.Clone());
}

double Distance(Section a, Section b) {
    double one = 0, other = 0;
    a.GetStac(one);
    b.GetStac(other);
    return std::abs(one - other);
}

}  // namespace

void FillAutomaticSections(const c_RuMnPrProfilDefSeznam& sections, const c_RuMnPrElemTipIdArray* types) {
    ForEachBetweenFixed(sections, [&](Section before, Section automatic, Section after) {
        TakeLackingElements(automatic.GetProfil(), before.GetProfil(), after.GetProfil(), types);
    });
}

void PassEditsToAutomaticSections(const c_RuMnPrProfilDefSeznam& sections) {
    ForEachBetweenFixed(sections, [](Section before, Section automatic, Section after) {
        c_RuMnPrProfil *nearer = &before.GetProfil(), *farther = &after.GetProfil();
        if (Distance(automatic, before) > Distance(automatic, after)) std::swap(nearer, farther);
        TakeWhatBothHave(automatic.GetProfil(), *nearer, *farther);
    });
}
