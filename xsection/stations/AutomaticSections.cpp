#include "xsection/stations/AutomaticSections.h"

#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <algorithm>

namespace {

void TakeWhatBothHave(c_RuMnPrProfil& target, c_RuMnPrProfil& nearer, const c_RuMnPrProfil& farther) {
    for (int i = 0; i < nearer.GetReferencedProfilCount(); ++i)
        if (const c_RuMnPrProfil* shared = nearer.GetReferencedProfil(i); shared && farther.RefersTo(*shared))
            target.AddReferencedProfil(*shared);
    for (const c_RuMnPrElemTipId& type : nearer.GetDeletedTypes())
        if (farther.GetDeletedTypes().Contains(type)) target.RemoveElement(type);
    for (const c_RuMnPrElement& element : nearer.GetFirstTmpl().GetElements().Items())
        if (farther.FindTmplElement(element.GetElemTipId())) target.AddElement(element.Clone());
}

double Distance(const c_RuMnPrProfilDef& a, const c_RuMnPrProfilDef& b) {
    double one = 0, other = 0;
    a.GetStac(one);
    b.GetStac(other);
    return std::abs(one - other);
}

}  // namespace

void PassEditsToAutomaticSections(const c_RuMnPrProfilDefSeznam& sections) {
    const c_RuMnPrProfilDef* before = nullptr;
    std::vector<const c_RuMnPrProfilDef*> between;
    for (const c_RuMnPrProfilDef& section : sections.Items()) {
        if (section.IsAutomatic()) {
            if (before) between.push_back(&section);
            continue;
        }
        for (const c_RuMnPrProfilDef* automatic : between) {
            const c_RuMnPrProfilDef *nearer = before, *farther = &section;
            if (Distance(*automatic, *nearer) > Distance(*automatic, *farther)) std::swap(nearer, farther);
            TakeWhatBothHave(automatic->GetProfil(), nearer->GetProfil(), farther->GetProfil());
        }
        between.clear();
        before = &section;
    }
}
