#include "xsection/stations/ProfileDefinition.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/picking/ElementPicks.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

using Elements = std::vector<std::unique_ptr<c_RuMnPrElement>>;

// Copies of what the user picks in one section, which becomes `source`. He is told what can't be copied.
Elements PickSourceElements(c_RuMnPrProfil*& source) {
    c_RuMnPrElemTipIdArray lines, areas;
    std::vector<c_RuMnBaseObjectId> descriptions;
    if (!PickObjectsToCopy(source, lines, areas, descriptions) || !source) return {};

    RecalculateSection(*source);
    Elements elements;
    for (const c_RuMnPrElemTipId& type : lines) {
        if (const c_RuMnPrElement* own = source->GetFirstTmpl().FindElement(type); !own)
            acutPrintf(LoadRuviString(ElementCopyText::IsInherited), ElementName(*source, type));
        else if (CheckEditable(*own))
            elements.push_back(own->Clone());
    }
    for (const c_RuMnPrElemTipId& type : areas)
        if (const c_RuMnPrElement* area = source->FindElement(type); area && CheckEditable(*area))
            elements.push_back(DetachedCopy(*area));
    return elements;
}

}  // namespace

void CopyElementsCommand() {
    for (;;) {
        c_RuMnPrProfil* source = nullptr;
        const Elements elements = PickSourceElements(source);
        if (elements.empty()) return;
        SectionDefinitions targets = PickTargetSections(*source, false);
        if (targets.empty()) return Tell(ElementCopyText::NoTarget);

        std::erase(targets, source->GetProfilDef());
        if (!targets.empty()) {
            CopyToSections(elements, targets);
            RedrawSection(*source);
            return Tell(ElementCopyText::Copied);
        }
        acedPrompt(LoadRuviString(ElementCopyText::TargetIsSource) + "\n");
    }
}
