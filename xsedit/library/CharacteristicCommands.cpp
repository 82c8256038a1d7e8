#include "xsedit/library/CharacteristicCommands.h"

#include "xsedit/elements/ElementStoring.h"
#include "xsedit/library/CharacteristicDialogs.h"
#include "xsedit/picking/ElementPicks.h"

void EditCharacteristicsCommand() {
    c_RuMnPrProfil* profile = nullptr;
    c_Transform2d view = IdentityView;
    if (!PickPrProfil(profile, view)) return;
    c_DlgMnPrKarakteristicni(*profile).run();
    ShowChangedSection(*profile);
}

void SaveElementsCommand() {
    c_RuMnPrProfil* picked = nullptr;
    c_RuMnPrElemTipIdArray types, areaTypes;
    std::vector<c_RuMnBaseObjectId> oldDescriptions;
    if (!PickObjectsToCopy(picked, types, areaTypes, oldDescriptions) || !picked) return;

    c_RuMnPrProfil carrier(picked->GetDesignObject(), picked->GetProfilDef());
    types.insert(types.end(), areaTypes.begin(), areaTypes.end());
    for (const c_RuMnPrElemTipId& type : types)
        if (const c_RuMnPrElement* element = picked->FindElement(type))
            carrier.AddElement(c_RuMnPrElement::CreateCopy(*element, &carrier));
    SaveAsCharacteristic(carrier);
}
