/*
 * Recalculates, changes and redraws single cross sections, and answers where an element of a
 * section is defined. Changes to the definition go through ChangeSection, while recalculation
 * works on the profile directly. Lookups of a definition go from the section's own template to
 * that of the shown element and then to the referenced profiles.
 */
#include "xsedit/sections/SectionChanges.h"

#include "design/objects/DrawingGroups.h"
#include "platform/editor/view/View.h"
#include "platform/os/ShownNames.h"
#include "road/RoadObject.h"
#include "road/plan/BodyInPlan.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"
#include "xsedit/elements/AreasOnLines.h"

namespace {

// Takes const away for calculating, so the profile behind the reference must not be a const object
// itself. Changes to the definition belong in ChangeSection, which also marks the section.
c_RuMnPrProfil& ToCalculate(const c_RuMnPrProfil& profile) {
    return const_cast<c_RuMnPrProfil&>(profile);
}

// Of what stands in the section, or would if it weren't deleted there.
const c_RuMnPrElement* FindDefinition(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    // The order matters: the section's own definition goes before that of the element shown. The
    // referenced profiles are asked last, when the type isn't shown at all, as after a deletion.
    if (const c_RuMnPrElement* const own = profile.FindTmplElement(type)) return own;
    if (const c_RuMnPrElement* const shown = profile.FindElement(type)) return DefinitionOf(*shown);
    const c_RuMnPrProfil* const giver = FindGiverOf(profile, type);
    return giver ? giver->FindTmplElement(type) : nullptr;
}

}  // namespace

Changing<c_RuMnPrProfil> ChangeSection(const c_RuMnPrProfil& profile) {
    // Axis edits are ended and the section is marked as the user's before the caller gets access
    // for changing. The profile must have a design object, as it isn't checked here.
    profile.GetDesignObject()->GetPrProfilDefSeznam().EndAxisEdits();
    if (c_RuMnPrProfilDef* const section = profile.GetProfilDef()) section->TakeAsOfUser();
    return {const_cast<c_RuMnPrProfil&>(profile), *profile.GetDesignObject(), &Route::MarkChanged};
}

bool IsDrawnMirrored(const c_RuMnPrProfil& profile) {
    const c_RuRdRoadObject* const river = ToRoadObject(profile.GetDesignObject());
    return river && river->GetObjectKind() == DesignObjectKind::Regulation && river->GetRegulacijaOption();
}

void RecalculateSection(const c_RuMnPrProfil& profile) {
    c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    c_RuMnDesignObject* const object = section ? ToDesignObject(section->GetDesignObject()) : nullptr;
    const bool asDrawn = !IsDrawnMirrored(profile);
    // The profile calculates itself when it has no section definition or design object, or when
    // CalcPrecni reports failure.
    if (!object || !object->CalcPrecni(*section, true, asDrawn)) ToCalculate(profile).Calculate(true);
}

void RecalculateWithout(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipIdArray& types) {
    RecalculateSection(profile);
    c_RuMnPrElementArray& elements = ToCalculate(profile).GetElements();
    // count_if visits the whole list, so each type is removed; any_of would stop after the first
    // one found. If none was there, the calculation just made still holds.
    if (std::ranges::count_if(types, [&](const auto& type) { return elements.RemoveElement(type); }) == 0)
        return;
    elements.ResetAll();
    elements.Calculate(nullptr, true);
}

c_RuMnPrElement* FindForEditing(const c_RuMnPrProfil& profile, c_RuMnPrElemTipId type) {
    // Comes before the search, so the pointer given back is to the element as just calculated.
    RecalculateSection(profile);
    return profile.FindElement(type);
}

void AddToSection(const c_RuMnPrProfil& profile, std::unique_ptr<c_RuMnPrElement> element) {
    const c_RuMnPrElemTipId type = element->GetElemTipId();
    // Must happen while the former definition is still there to compare with, and before `element`
    // is moved away.
    if (const c_RuMnPrElement* const before = FindDefinition(profile, type))
        LetAreasFollow(profile, *before, *element);
    const auto changed = ChangeSection(profile);
    changed->RestoreDeletedType(changed->AddElement(std::move(element)));
}

void RedrawSection(const c_RuMnPrProfil& profile) {
    const c_RuMnPrProfilDef* const section = profile.GetProfilDef();
    if (c_RuRdRoadObject* road = ToRoadObject(section ? section->GetDesignObject() : nullptr))
        road->RedrawQueuedPrecni();
    // Last, since the sections of a river are all calculated in one template.
    RecalculateSection(profile);
}

void RedrawBodyInPlan(SectionedRoute& object) {
    c_RuRdRoadObject* const road = ToRoadObject(&object);
    if (!road || !ShowsBody(*road, DrawingGroup::Plan)) return;
    const WaitCursor wait;
    // The drawing depends on EnsureBody having provided a body.
    if (road->EnsureBody()) road->DrawOs(true);
}

const c_RuMnPrProfilTmpl* TemplateOf(const c_RuMnPrElement& element) {
    return element.GetTemplate().GetObjectPtr<c_RuMnPrProfilTmpl>();
}

const c_RuMnPrElement* DefinitionOf(const c_RuMnPrElement& element) {
    const c_RuMnPrProfilTmpl* const tmpl = TemplateOf(element);
    return tmpl ? tmpl->FindElement(element.GetElemTipId()) : nullptr;
}

const c_RuMnPrProfil* FindGiverOf(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    // Goes from the last reference to the first, so with several givers of a type the last one
    // counts.
    for (int i = profile.GetReferencedProfilCount() - 1; i >= 0; --i) {
        c_RuMnPrElemTipIdArray types;
        const c_RuMnPrProfil* const giver = profile.GetReferencedProfil(i);
        if (giver && giver->CollectElemTipIds(types) > 0 && types.Contains(type)) return giver;
    }
    return nullptr;
}

bool IsCharacteristic(const c_RuMnPrProfil& profile) {
    // A profile without a section definition that also isn't the design object's own one.
    return !profile.GetProfilDef() && &profile != &profile.GetDesignObject()->GetPrProfil();
}

bool IsOfUser(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrProfil* const giver = FindGiverOf(profile, type);
    // A type without a giver counts as the user's, and so does one that comes from a
    // characteristic profile.
    return !giver || IsCharacteristic(*giver);
}

std::string ElementName(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type) {
    std::string name;
    // A type without a name appears as "?", so ElementNames still lists it.
    return profile.GetElemTipName(type, name) ? name : "?";
}

std::string ElementNames(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipIdArray& types) {
    std::string names;
    for (const c_RuMnPrElemTipId& type : types) AddToList(names, ElementName(profile, type));
    return names;
}
