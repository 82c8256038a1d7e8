#include "xsection/profile/FreeCorners.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsedit/elements/AreasOnLines.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/picking/ElementPicks.h"
#include "xsedit/sections/SectionChanges.h"

namespace {

// What the user picks in one section for others.
struct PickedParts {
    const c_RuMnPrProfil* source = nullptr;
    Elements copies;
    std::vector<const c_RuMnPrProfil*> characteristics;
};

// The user is told what can't be copied.
PickedParts PickParts() {
    PickedParts picked;
    c_RuMnPrElemTipIdArray lines, areas;
    std::vector<c_RuMnBaseObjectId> descriptions;
    if (!PickObjectsToCopy(picked.source, lines, areas, descriptions) || !picked.source) return {};

    const c_RuMnPrProfil& source = *picked.source;
    RecalculateSection(source);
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

    c_RuMnPrElemTipIdArray types;
    for (const c_RuMnPrElemTipId& type : lines) {
        if (const c_RuMnPrElement* own = source.FindTmplElement(type); !own)
            acutPrintf(LoadRuviString(ElementCopyText::IsOfCalculation), ElementName(source, type));
        else if (CheckEditable(*own))
            types.push_back(type);
    }
    for (const c_RuMnPrElemTipId& type : areas)
        if (const c_RuMnPrElement* area = source.FindElement(type); area && CheckEditable(*area))
            types.push_back(type);
    picked.copies = CopyForOthers(source, types);
    return picked;
}

// An area along a copied line that is built on others goes to the sections that have none along these lines,
// and from which it wasn't deleted. Where there is one, of whatever name, that follows the lines as they are.
void CopyAreasAlong(const c_RuMnPrProfil& source, const Elements& lines, SectionDefinitions targets) {
    c_RuMnPrElemTipIdArray types;
    for (const auto& line : lines)
        for (const c_RuMnPrElement* const area : FindAreasAlong(source, line->GetElemTipId()))
            if (std::ranges::count(lines, area->GetElemTipId(), &c_RuMnPrElement::GetElemTipId) == 0 &&
                !types.Contains(area->GetElemTipId()))
                types.push_back(area->GetElemTipId());
    std::erase_if(targets, [&](const c_RuMnPrProfilDef* section) {
        const c_RuMnPrProfil& profile = section->GetProfil();
        const auto isDeleted = [&](const auto& type) { return profile.GetDeletedTypes().Contains(type); };
        return std::ranges::any_of(types, isDeleted) || std::ranges::any_of(lines, [&](const auto& line) {
                   return !FindAreasAlong(profile, line->GetElemTipId()).empty();
               });
    });
    if (targets.empty()) return;
    for (const c_RuMnPrElemTipId& type : types)
        CopyToSections(source, CopyForOthers(source, {type}), targets, {});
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
        const auto [source, elements, characteristics] = PickParts();
        if (elements.empty() && characteristics.empty()) return;
        SectionDefinitions targets = PickTargetSections(*source, false);
        if (targets.empty()) return Tell(ElementCopyText::NoTarget);

        std::erase(targets, source->GetProfilDef());
        if (!targets.empty()) {
            CopyToSections(*source, elements, targets, characteristics);
            CopyAreasAlong(*source, elements, targets);
            TieAsCopies(*source, elements);
            RedrawSection(*source);
            return Tell(ElementCopyText::Copied);
        }
        acedPrompt(LoadRuviString(ElementCopyText::TargetIsSource) + "\n");
    }
}
