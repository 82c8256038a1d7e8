/*
 * Copies picked elements from one section to others. The pick is split in two: types that are
 * copied one by one, and characteristic profiles that are handed over whole because they gave the
 * source some of the picked elements. Both go to CopyToSections, after which the source's own
 * elements are tied to the grade line and the source is redrawn. If the user chooses only the
 * source itself as target, the whole pick starts again.
 */
#include "xsection/profile/FreeCorners.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/picking/ElementPicks.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

// What the user picks in one section for others.
struct PickedParts {
    const c_RuMnPrProfil* source = nullptr;
    c_RuMnPrElemTipIdArray types;
    std::vector<const c_RuMnPrProfil*> characteristics;
};

// The user is told what can't be copied.
PickedParts PickParts() {
    PickedParts picked;
    c_RuMnPrElemTipIdArray lines, areas;
    std::vector<c_RuMnBaseObjectId> descriptions;
    // A pick without result gives a null source along with empty lists, so the caller must look at
    // the lists before it uses the source.
    if (!PickObjectsToCopy(picked.source, lines, areas, descriptions) || !picked.source) return {};

    const c_RuMnPrProfil& source = *picked.source;
    RecalculateSection(source);
    // Returns true for a type that leaves the lists. With three types picked from one
    // characteristic profile, all three leave, but the profile is entered once and told once, with
    // the first of them.
    const auto takeCharacteristic = [&](const c_RuMnPrElemTipId& type) {
        const c_RuMnPrProfil* const giver = FindGiverOf(source, type);
        if (source.FindTmplElement(type) || !giver || !IsCharacteristic(*giver)) return false;
        if (std::ranges::count(picked.characteristics, giver) == 0) {
            picked.characteristics.push_back(giver);
            acutPrintf(LoadRuviString(ElementCopyText::IsOfCharacteristic), ElementName(source, type),
                       giver->GetName());
        }
        return true;
    };
    std::erase_if(lines, takeCharacteristic);
    std::erase_if(areas, takeCharacteristic);

    for (const c_RuMnPrElemTipId& type : lines) {
        if (const c_RuMnPrElement* own = source.FindTmplElement(type); !own)
            acutPrintf(LoadRuviString(ElementCopyText::IsOfCalculation), ElementName(source, type));
        else if (CheckEditable(*own))
            picked.types.push_back(type);
    }
    // Areas are looked up among all elements of the section, not only in its template as the lines
    // are, so one that is only calculated can be copied too.
    for (const c_RuMnPrElemTipId& type : areas)
        if (const c_RuMnPrElement* area = source.FindElement(type); area && CheckEditable(*area))
            picked.types.push_back(type);
    return picked;
}

// The section's own elements go with the grade line, as their copies do.
void TieAsCopies(const c_RuMnPrProfil& section, const c_RuMnPrElemTipIdArray& types) {
    const auto changed = ChangeSection(section);
    for (const c_RuMnPrElemTipId& type : types)
        if (c_RuMnPrElement* const own = changed->FindTmplElement(type)) TieToGradeLine(*own, section);
}

}  // namespace

void CopyElementsCommand() {
    for (;;) {
        const auto [source, types, characteristics] = PickParts();
        // The way out of the loop when nothing was picked. It must stay ahead of
        // PickTargetSections, since the source is null then.
        if (types.empty() && characteristics.empty()) return;
        SectionDefinitions targets = PickTargetSections(*source, false);
        if (targets.empty()) return Tell(ElementCopyText::NoTarget);

        // The source may be among several targets and is then left out silently; the prompt below
        // comes only when no other target remains.
        std::erase(targets, source->GetProfilDef());
        if (!targets.empty()) {
            CopyToSections(*source, types, targets, characteristics);
            TieAsCopies(*source, types);
            RedrawSection(*source);
            return Tell(ElementCopyText::Copied);
        }
        acedPrompt(LoadRuviString(ElementCopyText::TargetIsSource) + "\n");
    }
}
