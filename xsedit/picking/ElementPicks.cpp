#include "xsedit/picking/ElementPicks.h"

#include "host/prompts/ResourceGuard.h"
#include "platform/editor/commands/Commands.h"
#include "road/sections/RoadDefinition.h"
#include "xsection/descriptions/Description.h"
#include "xsection/links/EntityLinks.h"
#include "xsedit/picking/ShownElement.h"
#include "xsedit/sections/SectionChanges.h"
#include "xsedit/trees/ElementDialogs.h"

#include <algorithm>

namespace {

using Text = PickText;

constexpr int AllowEnter = 0;

// True only the first time that the running command asks about this profile.
bool NoteFirstPick(const c_RuMnPrProfil& profile) {
    static std::uint64_t run = 0;
    static std::vector<c_RuMnBaseObjectId> picked;
    if (std::exchange(run, GetCommandRun()) != GetCommandRun()) picked.clear();
    if (std::ranges::count(picked, profile.GetId()) > 0) return false;
    picked.push_back(profile.GetId());
    return true;
}

// Since a section was drawn it may have been calculated in less detail, for the plan, or not at all, in a
// workspace that was just opened. Only a command's first pick of it makes up for that: after this one the
// command may hold its elements.
void CompleteSectionOf(const AcDbObjectId& entity) {
    ShownElement shown;
    GetXDataPrElementLink(entity, shown.profile, shown.element, shown.view);
    if (!shown.profile || !NoteFirstPick(*shown.profile)) return;
    const c_RuRdPrProfilDef* const section = c_RuRdPrProfilDef::FromObject(shown.profile->GetProfilDef());
    if (section && (!shown.element || section->GetDetail() < SectionDetail::Quantities))
        RecalculateSection(*shown.profile);
}

void TellAdded(Text message, const std::string& name) {
    acedPrompt("\n" + FormatText(LoadRuviString(message), name));
}

// The first profile that is picked is the only one.
bool IsCollectedFrom(c_RuMnPrProfil*& profile, c_RuMnPrProfil* picked) {
    if (!profile) profile = picked;
    return profile == picked;
}

void Collect(const ShownElement& shown, c_RuMnPrElemTipIdArray& types, Text message) {
    const c_RuMnPrElemTipId& type = shown.element->GetElemTipId();
    if (types.Contains(type)) return;
    types.push_back(type);
    std::string name = "???";
    shown.profile->GetElemTipName(type, name);
    TellAdded(message, name);
}

// A description goes by the name of the element that holds it.
std::string NameOfDescription(const c_RuMnPrProfil& profile, const c_RuMnBaseObject& object) {
    std::string name = "???";
    if (const auto* description = dynamic_cast<const c_RuMnPrOpis*>(&object))
        profile.GetElemTipName(description->GetElemTipId(), name);
    return name;
}

void CollectOldLabel(const AcDbObjectId& entity, c_RuMnPrProfil*& profile,
                     std::vector<c_RuMnBaseObjectId>& objects) {
    c_RuMnPrProfil* picked = nullptr;
    c_RuMnBaseObject* object = nullptr;
    c_Transform2d view = IdentityView;
    const bool isDescription = GetXDataLink10(entity, picked, object, view);
    if (!isDescription && !GetXDataLink11(entity, picked, object, view)) return;
    if (!IsCollectedFrom(profile, picked) || std::ranges::count(objects, object->GetId()) > 0) return;
    objects.push_back(object->GetId());
    TellAdded(Text::DescriptionAdded,
              isDescription ? NameOfDescription(*picked, *object) : LoadRuviString(Text::Dimensions));
}

}  // namespace

Answer<EntityPick> PickEntity(const Question& question) {
    if (!question.prompt.starts_with('\n')) acedPrompt("\n");
    ResGuardInitGet(question.rules, question.keywords);
    Answer<EntityPick> answer;
    AcGePoint3d at;
    answer.status = ResGuardEntSel(question.prompt, answer.value.id, at);
    answer.value.at = at.plan();
    if (answer) CompleteSectionOf(answer.value.id);
    if (answer.IsKeyword()) ResGuardGetInput(answer.keyword);
    return answer;
}

bool LastKeywordIs(std::string_view word) {
    std::string keyword;
    ResGuardGetInput(keyword);
    return EqualsNoCase(keyword, word);
}

std::optional<c_RuMnPrPointReference> ChooseFromElementList(c_RuMnPrProfil*& profile, c_Transform2d& view) {
    if (!profile && !PickPrProfil(profile, view)) return std::nullopt;
    const c_Ruvi_ResourceOverride resources;
    c_DlgPpSelectElement dialog(*profile);
    if (dialog.run() != QDialog::Accepted) return std::nullopt;
    return dialog.GetChoice();
}

bool IsSameSection(const c_RuMnPrProfil& a, const c_RuMnPrProfil& b) {
    return a.GetProfilDef() == b.GetProfilDef();
}

bool PickPrProfil(c_RuMnPrProfil*& profile, c_Transform2d& view, c_RuMnPrElement** element) {
    while (const auto picked = PickEntity({Text::PickSection})) {
        if (const auto shown = FindShownElement(picked.value.id)) {
            profile = shown->profile;
            view = shown->view;
            if (element) *element = shown->element;
            return true;
        }
        Tell(Text::NoSectionElement);
    }
    return false;
}

void PickPrElement(c_RuMnPrProfil*& profile, c_RuMnPrElement*& element, c_Transform2d& view) {
    AcGePoint2d at;
    PickPrElementAt(profile, element, view, at);
}

void PickPrElementAt(c_RuMnPrProfil*& profile, c_RuMnPrElement*& element, c_Transform2d& view,
                     AcGePoint2d& at) {
    element = nullptr;
    const auto picked = PickEntity({Text::PickElement, Text::PickElementKeywords});
    at = picked.value.at;
    if (const auto shown = FindShownElement(picked.value.id)) {
        shown->CopyTo(profile, element, view);
    } else if (picked.Is("Seznam") && PickPrProfil(profile, view)) {
        if (const auto choice = ChooseFromElementList(profile, view))
            element = profile->FindElement(choice->elementType);
    }
}

bool PickPrElemTipIds(c_RuMnPrProfil*& profile, c_RuMnPrElemTipIdArray& types) {
    for (;;) {
        const auto picked = PickEntity({Text::PickElement, Text::PickElementKeywords, AllowEnter});
        if (picked.Is("Seznam")) {
            c_Transform2d view = IdentityView;
            const auto choice = ChooseFromElementList(profile, view);
            if (!choice || choice->elementType.number == 0) return false;
            types = {choice->elementType};
            return true;
        }
        if (!picked) return picked.status == RTERROR;
        const auto shown = FindShownElement(picked.value.id);
        if (shown && IsCollectedFrom(profile, shown->profile)) Collect(*shown, types, Text::ElementAdded);
    }
}

bool PickObjectsToCopy(c_RuMnPrProfil*& profile, c_RuMnPrElemTipIdArray& elementTypes,
                       c_RuMnPrElemTipIdArray& areaTypes, std::vector<c_RuMnBaseObjectId>& objects) {
    for (;;) {
        const auto picked = PickEntity({Text::PickObject, Text::PickElementKeywords, AllowEnter});
        if (picked.IsKeyword()) continue;
        if (!picked) return picked.status == RTERROR;
        const auto shown = FindShownElement(picked.value.id);
        if (!shown) {
            CollectOldLabel(picked.value.id, profile, objects);
        } else if (IsCollectedFrom(profile, shown->profile)) {
            const bool isArea = shown->element->GetKind() == ElementKind::Area;
            Collect(*shown, isArea ? areaTypes : elementTypes, isArea ? Text::AreaAdded : Text::ElementAdded);
        }
    }
}
