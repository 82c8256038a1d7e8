#include "xsection/profile/FreeCorners.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/picking/ElementPicks.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

// Copies of what the user picks in one section, which becomes `source`. He is told what can't be copied.
Elements PickSourceElements(const c_RuMnPrProfil*& source) {
    c_RuMnPrElemTipIdArray lines, areas;
    std::vector<c_RuMnBaseObjectId> descriptions;
    if (!PickObjectsToCopy(source, lines, areas, descriptions) || !source) return {};

    RecalculateSection(*source);
    c_RuMnPrElemTipIdArray types;
    for (const c_RuMnPrElemTipId& type : lines) {
        if (const c_RuMnPrElement* own = source->FindTmplElement(type); !own)
            acutPrintf(LoadRuviString(ElementCopyText::IsInherited), ElementName(*source, type));
        else if (CheckEditable(*own))
            types.push_back(type);
    }
    for (const c_RuMnPrElemTipId& type : areas)
        if (const c_RuMnPrElement* area = source->FindElement(type); area && CheckEditable(*area))
            types.push_back(type);
    return CopyForOthers(*source, types);
}

// The section's own elements go with the grade line, as their copies do.
void TieAsCopies(const c_RuMnPrProfil& section, const Elements& copies) {
    const auto changed = ChangeSection(section);
    for (const auto& copy : copies)
        if (c_RuMnPrElement* const own = changed->FindTmplElement(copy->GetElemTipId()))
            TieToGradeLine(*own, section);
}

}  // namespace

void CopyElementsCommand() {
    for (;;) {
        const c_RuMnPrProfil* source = nullptr;
        const Elements elements = PickSourceElements(source);
        if (elements.empty()) return;
        SectionDefinitions targets = PickTargetSections(*source, false);
        if (targets.empty()) return Tell(ElementCopyText::NoTarget);

        std::erase(targets, source->GetProfilDef());
        if (!targets.empty()) {
            CopyToSections(elements, targets);
            TieAsCopies(*source, elements);
            RedrawSection(*source);
            return Tell(ElementCopyText::Copied);
        }
        acedPrompt(LoadRuviString(ElementCopyText::TargetIsSource) + "\n");
    }
}
