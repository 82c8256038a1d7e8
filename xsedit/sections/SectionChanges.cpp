#include "xsedit/sections/SectionChanges.h"

#include "model/design/DesignObject.h"
#include "xsection/stations/ProfileDefinition.h"

void RecalculateSection(c_RuMnPrProfil& profile) {
    c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    c_RuMnDesignObject* const object = section ? section->GetDesignObject() : nullptr;
    if (!object || !object->CalcPrecni(*section, true, true)) profile.Calculate(true);
}

void AddToSection(c_RuMnPrProfil& profile, std::unique_ptr<c_RuMnPrElement> element) {
    profile.RestoreDeletedType(profile.AddElement(std::move(element)));
    MarkSectionModified(profile);
}

void MarkSectionModified(const c_RuMnPrProfil& profile) {
    if (c_RuMnDesignObject* object = profile.GetDesignObject()) object->SetModified(true);
}

void RedrawSection(c_RuMnPrProfil& profile) {
    const c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    if (c_RuMnDesignObject* object = section ? section->GetDesignObject() : nullptr)
        object->RedrawQueuedPrecni();
    // Last, since the sections of a river are all calculated in one template.
    RecalculateSection(profile);
}

c_RuMnPrProfilTmpl* TemplateOf(const c_RuMnPrElement& element) {
    return element.GetTemplate().GetObjectPtr<c_RuMnPrProfilTmpl>();
}

std::string ElementName(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    std::string name;
    return profile.GetElemTipName(type, name) ? name : "unknown!";
}
