/*
 * Opens the dialog of characteristic profiles for a section, and saves picked elements as such a
 * profile. For saving, the copies are gathered in a temporary profile that lives only as long as
 * the command.
 */
#include "xsedit/library/CharacteristicCommands.h"

#include "xsection/elements/EditedElement.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/library/CharacteristicDialogs.h"
#include "xsedit/picking/ElementPicks.h"
#include "xsedit/sections/SectionChanges.h"

void EditCharacteristicsCommand() {
    const c_RuMnPrProfil* profile = nullptr;
    c_Transform2d view = IdentityView;
    if (!PickPrProfil(profile, view)) return;
    c_DlgMnPrKarakteristicni(*profile).run();
    ShowChangedSection(*profile);
}

void SaveElementsCommand() {
    const c_RuMnPrProfil* picked = nullptr;
    c_RuMnPrElemTipIdArray types, areaTypes;
    std::vector<c_RuMnBaseObjectId> oldDescriptions;
    if (!PickObjectsToCopy(picked, types, areaTypes, oldDescriptions) || !picked) return;

    c_RuMnPrProfil carrier(picked->GetDesignObject(), picked->GetProfilDef());
    types.insert(types.end(), areaTypes.begin(), areaTypes.end());
    // The choice is held as type ids and not as element pointers, so it can still be looked up
    // after this calculation.
    RecalculateSection(*picked);
    for (auto& element : CopyForOthers(*picked, types)) {
        const auto* const edited = dynamic_cast<const EditedElement*>(element.get());
        // An edited element goes in as it was given; the others are moved in as copied.
        carrier.AddElement(edited ? edited->CopyAsGiven() : std::move(element));
    }
    SaveAsCharacteristic(carrier);
}
