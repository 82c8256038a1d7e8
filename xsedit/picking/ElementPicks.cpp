/*
 * Turns clicks in the drawing into sections, elements and old labels. A Pickable pairs a test for
 * entities with the message for a miss. PickEntity asks with it, has the section behind the click
 * calculated where that is needed, and marks the entity. PickShownElement then looks the element
 * up anew, since that calculation may have replaced it. The pick functions for sections and
 * elements build on this, some with the keyword Seznam that opens a list instead; picking for a
 * copy uses PickEntity directly, because old labels are no elements.
 */
#include "xsedit/picking/ElementPicks.h"

#include "host/prompts/ResourceGuard.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/commands/Commands.h"
#include "road/RoadObject.h"
#include "road/sections/BodiesInTime.h"
#include "road/sections/RoadDefinition.h"
#include "xsection/calc/SectionTypes.h"
#include "xsection/descriptions/Description.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineKinds.h"
#include "xsection/links/EntityLinks.h"
#include "xsedit/sections/SectionChanges.h"
#include "xsedit/trees/ElementDialogs.h"

#include <algorithm>

namespace {

using Text = PickText;

// For questions where an empty answer is a proper end: the collecting loops return true on it.
constexpr int AllowEnter = 0;

// True only the first time that the running command asks about this profile.
bool NoteFirstPick(const c_RuMnPrProfil& profile) {
    static std::uint64_t run = 0;
    static std::vector<c_RuMnBaseObjectId> picked;
    // The exchange stores the present run and gives back the former one, so the list is emptied
    // once when a new command asks. Picks of A, A and B in one run give true, false, true; in the
    // next run A gives true again.
    if (std::exchange(run, GetCommandRun()) != GetCommandRun()) picked.clear();
    if (std::ranges::count(picked, profile.GetId()) > 0) return false;
    picked.push_back(profile.GetId());
    return true;
}

// Since a section was drawn it may have been calculated in less detail, for the plan, or not at all, in a
// workspace that was just opened. Only a command's first pick of it makes up for that: after this one the
// command may hold its elements. It holds none of a section that was calculated with others since, and so
// lacks its definitions.
void CompleteSectionOf(const AcDbObjectId& entity) {
    ShownElement shown;
    GetXDataPrElementLink(entity, shown.profile, shown.element, shown.view);
    if (!shown.profile) return;
    // Noted before the checks below, so the section counts as picked even when it needs no
    // calculation now. A calculation for detail on a later pick could take away elements that the
    // command already holds.
    const bool isFirst = NoteFirstPick(*shown.profile);
    const c_RuRdPrProfilDef* const section = c_RuRdPrProfilDef::FromObject(shown.profile->GetProfilDef());
    if (!section) return;
    const bool lacksDetail = !shown.element || section->GetDetail() < SectionDetail::Quantities;
    // Missing detail counts on the first pick only, missing definitions on a later one too.
    if ((isFirst && lacksDetail) || section->LacksDefinitions()) RecalculateSection(*shown.profile);
    if (c_RuRdRoadObject* const road = ToRoadObject(section->GetDesignObject()))
        road->GetBodiesInTime().NoteBefore(*section);
}

// Where there is no topsoil, its underside lies right on the surface. Then a click means that.
bool IsCoverOfNoThickness(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element) {
    constexpr std::pair<TypeName, TypeName> Covers[] = {{Type::ShoulderCover, Type::Shoulder},
                                                        {Type::BermCover, Type::Berm},
                                                        {Type::CutSlopeCover, Type::CutSlope},
                                                        {Type::FillSlopeCover, Type::FillSlope}};
    const c_RuMnPrElemTip* const type = element.GetElemTip();
    for (const auto& [cover, surface] : Covers) {
        for (const Side side : BothSides) {
            if (!type || type->name != cover[side]) continue;
            const c_RuMnPrElement* const line = profile.FindElementByName(surface[side]);
            // Each active point must lie on the surface line. An element without active points
            // passes as well, while a missing surface line makes the answer false, so that the
            // cover can still be picked.
            return line && std::ranges::all_of(element.GetActivePointArray(), [&](const auto& point) {
                       return line->IsPointOn(point->GetPositionRef());
                   });
        }
    }
    return false;
}

// A section that must be calculated first lacks the element until then.
bool ShowsElement(const AcDbObjectId& entity, bool (*takes)(ElementKind)) {
    ShownElement shown;
    // Fills shown as it looks, so a second call after the calculation replaces what the first one
    // found.
    const auto find = [&] { return GetXDataPrElementLink(entity, shown.profile, shown.element, shown.view); };
    // This test runs while the user is picking, so pointing at an entity can by itself cause a
    // calculation. It does so only when the first lookup fails.
    if (!find()) CompleteSectionOf(entity);
    return (shown.element || find()) && takes(shown.element->GetKind()) &&
           !IsCoverOfNoThickness(*shown.profile, *shown.element);
}

template <typename T>
bool IsOpened(const AcDbObjectId& entity) {
    return bool(Opened<T>(entity));
}

bool IsSectionOnAxis(const AcDbObjectId& entity) {
    c_RuMnPrProfilDef* section = nullptr;
    return GetXDataPrProfilDefLink(entity, section);
}

void TellAdded(Text message, const std::string& name) {
    acedPrompt("\n" + FormatText(LoadRuviString(message), name));
}

void Collect(const ShownElement& shown, c_RuMnPrElemTipIdArray& types, Text message) {
    const c_RuMnPrElemTipId& type = shown.element->GetElemTipId();
    // A type picked twice is passed over silently, so the list holds it once and the user reads
    // its name once.
    if (types.Contains(type)) return;
    types.push_back(type);
    // Shown when the lookup of the name leaves it unset.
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

bool IsOldLabel(const AcDbObjectId& entity) {
    c_RuMnPrProfil* profile = nullptr;
    c_RuMnBaseObject* object = nullptr;
    c_Transform2d view = IdentityView;
    return GetXDataLink10(entity, profile, object, view) || GetXDataLink11(entity, profile, object, view);
}

void CollectOldLabel(const AcDbObjectId& entity, const c_RuMnPrProfil*& profile,
                     std::vector<c_RuMnBaseObjectId>& objects) {
    c_RuMnPrProfil* picked = nullptr;
    c_RuMnBaseObject* object = nullptr;
    c_Transform2d view = IdentityView;
    // The second kind of link is tried only when the first fails, and the result also decides the
    // message below: the name of a description, or the general word for dimensions.
    const bool isDescription = GetXDataLink10(entity, picked, object, view);
    if (!isDescription && !GetXDataLink11(entity, picked, object, view)) return;
    if (!profile) profile = picked;
    // The first label settles the profile when none is known yet. Labels of another profile, and
    // those already in the list, are dropped without a message.
    if (profile != picked || std::ranges::count(objects, object->GetId()) > 0) return;
    objects.push_back(object->GetId());
    TellAdded(Text::DescriptionAdded,
              isDescription ? NameOfDescription(*picked, *object) : LoadRuviString(Text::Dimensions));
}

}  // namespace

Pickable AnyElement() {
    return {[](const AcDbObjectId& entity) { return ShowsElement(entity, [](ElementKind) { return true; }); },
            Text::NoSectionElement};
}

Pickable AnyLine() {
    return {[](const AcDbObjectId& entity) { return ShowsElement(entity, IsLine); }, Text::NoLine};
}

Pickable AnyArea() {
    return {[](const AcDbObjectId& entity) {
                return ShowsElement(entity, [](ElementKind kind) { return kind == ElementKind::Area; });
            },
            Text::NoArea};
}

// Without a profile the pickable stays as it is, so the first pick of a loop may fall in any
// section and the later ones are held to it.
Pickable In(const c_RuMnPrProfil* profile, Pickable pickable) {
    if (!profile) return pickable;
    return {[profile, accepts = std::move(pickable.accepts)](const AcDbObjectId& entity) {
                // The profile is compared first, so entities of other sections never reach the
                // inner test, which might calculate their section.
                return FindLinkedProfil(entity) == profile && accepts(entity);
            },
            Text::NotOfThisSection};
}

Pickable AnyPolyline() {
    return {IsOpened<AcDbPolyline>, Text::NoPolyline};
}

Pickable LineOrPolyline() {
    return {[](const AcDbObjectId& entity) {
                return IsOpened<AcDbPolyline>(entity) || IsOpened<AcDbLine>(entity);
            },
            Text::NoPolyline};
}

Pickable SectionOnAxis() {
    return {IsSectionOnAxis, Text::NoSection};
}

Pickable AnySection() {
    return {[](const AcDbObjectId& entity) {
                const c_RuMnPrProfil* const profile = FindLinkedProfil(entity);
                // Takes either the sign of a section on the axis or something drawn in a section
                // whose profile has a definition.
                return IsSectionOnAxis(entity) || (profile && profile->GetProfilDef());
            },
            Text::NoSection};
}

Answer<EntityPick> PickEntity(const Question& question, const Pickable& pickable) {
    // Adds the line break only where it is lacking, so that a prompt with its own does not get an
    // empty line before it.
    const std::string prompt = (question.prompt.starts_with('\n') ? "" : "\n") + question.prompt;
    // Must come before the pick, for which it sets the allowed keywords and the rules for empty
    // input.
    ResGuardInitGet(question.rules, question.keywords);
    Answer<EntityPick> answer;
    AcGePoint3d at;
    {
        // Lives for the pick alone, and is gone before the section is calculated.
        const c_ResourceHandleGuard guard;
        answer.status = acedPickAmong(pickable.accepts, pickable.miss, prompt, answer.value.id, at);
    }
    answer.value.at = at.plan();
    // Done before the return, so callers look up elements in the completed section. A keyword or
    // an empty answer calculates and marks nothing.
    if (answer) CompleteSectionOf(answer.value.id);
    if (answer) MarkEntity(answer.value.id);
    if (answer.IsKeyword()) ResGuardGetInput(answer.keyword);
    return answer;
}

Answer<ShownElement> PickShownElement(const Question& question, const Pickable& pickable) {
    for (;;) {
        const auto picked = PickEntity(question, pickable);
        // For a keyword or an end, status and keyword are passed on with an empty value, so
        // callers can tell the two apart.
        Answer<ShownElement> answer{picked.status, {}, picked.keyword};
        if (!picked) return answer;
        // Only now is it sure which element that is.
        if (const auto shown = FindShownElement(picked.value.id);
            shown && pickable.accepts(picked.value.id)) {
            answer.value = *shown;
            answer.value.at = picked.value.at;
            return answer;
        }
        // The entity passed the test during the pick, but after the calculation it shows no
        // element or one that is not wanted. The user hears the same message as for a miss and is
        // asked again.
        ReportFailure(pickable.miss);
    }
}

bool LastKeywordIs(std::string_view word) {
    std::string keyword;
    ResGuardGetInput(keyword);
    return EqualsNoCase(keyword, word);
}

std::optional<c_RuMnPrPointReference> ChooseFromElementList(const c_RuMnPrProfil*& profile,
                                                            c_Transform2d& view) {
    // Asks for a section only when the caller has none, so a loop that already has one opens the
    // list for it at once.
    if (!profile && !PickPrProfil(profile, view)) return std::nullopt;
    const c_Ruvi_ResourceOverride resources;
    c_DlgPpSelectElement dialog(*profile);
    if (dialog.run() != QDialog::Accepted) return std::nullopt;
    return dialog.GetChoice();
}

bool IsSameSection(const c_RuMnPrProfil& a, const c_RuMnPrProfil& b) {
    // Compares the definitions and not the profiles, so two profiles of one section count as the
    // same. Two profiles without a definition also compare equal.
    return a.GetProfilDef() == b.GetProfilDef();
}

bool PickPrProfil(const c_RuMnPrProfil*& profile, c_Transform2d& view, c_RuMnPrElement** element) {
    const auto picked = PickShownElement({Text::PickSection});
    // On failure profile, view and element keep their former values, so callers must go by the
    // result.
    if (!picked) return false;
    profile = picked.value.profile;
    view = picked.value.view;
    if (element) *element = picked.value.element;
    return true;
}

void PickPrElement(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element, c_Transform2d& view) {
    AcGePoint2d at;
    PickPrElementAt(profile, element, view, at);
}

void PickPrElementAt(const c_RuMnPrProfil*& profile, c_RuMnPrElement*& element, c_Transform2d& view,
                     AcGePoint2d& at) {
    // Cleared first, since the function returns nothing and a null element is how the caller
    // learns that none was chosen.
    element = nullptr;
    const auto picked = PickShownElement({Text::PickElement, Text::PickElementKeywords});
    if (picked) {
        picked.value.CopyTo(profile, element, view);
        // Set by a click only; a choice from the list leaves the caller's value.
        at = picked.value.at;
    } else if (picked.Is("Seznam") && PickPrProfil(profile, view)) {
        if (const auto choice = ChooseFromElementList(profile, view))
            element = profile->FindElement(choice->elementType);
    }
}

bool PickPrElemTipIds(const c_RuMnPrProfil*& profile, c_RuMnPrElemTipIdArray& types) {
    for (;;) {
        // Built anew in each round: the first pick sets profile, and from then on only that
        // section is accepted.
        const auto picked = PickShownElement({Text::PickElements, Text::PickElementKeywords, AllowEnter},
                                             In(profile, AnyElement()));
        if (picked.Is("Seznam")) {
            c_Transform2d view = IdentityView;
            const auto choice = ChooseFromElementList(profile, view);
            // Type number 0 is taken as no choice, and ends the picking like a cancelled dialog.
            if (!choice || choice->elementType.number == 0) return false;
            // A choice from the list replaces what was clicked before and ends the loop. After
            // clicks on types 5 and 8, choosing 12 gives 12 alone.
            types = {choice->elementType};
            return true;
        }
        // An empty answer succeeds even when nothing was collected; giving up returns false,
        // though types may already hold some.
        if (!picked) return picked.IsEmpty();
        profile = picked.value.profile;
        Collect(picked.value, types, Text::ElementAdded);
    }
}

bool PickObjectsToCopy(const c_RuMnPrProfil*& profile, c_RuMnPrElemTipIdArray& elementTypes,
                       c_RuMnPrElemTipIdArray& areaTypes, std::vector<c_RuMnBaseObjectId>& objects) {
    for (;;) {
        Pickable pickable = In(profile, AnyElement());
        // Old labels are let in outside the limit to one section, so one of another section passes
        // here and is dropped by CollectOldLabel.
        pickable.accepts = [accepts = std::move(pickable.accepts)](const AcDbObjectId& entity) {
            return accepts(entity) || IsOldLabel(entity);
        };
        const auto picked = PickEntity({Text::PickObjects, Text::PickElementKeywords, AllowEnter}, pickable);
        // A keyword has no effect here, and the question comes again.
        if (picked.IsKeyword()) continue;
        // An empty answer at the first prompt gives true with profile still as it came, perhaps
        // null, so callers must check it too.
        if (!picked) return picked.IsEmpty();
        const auto shown = FindShownElement(picked.value.id);
        if (!shown) {
            CollectOldLabel(picked.value.id, profile, objects);
            continue;
        }
        profile = shown->profile;
        // Areas go to a list of their own, so the caller can treat them apart or, like
        // SaveElementsCommand, join both.
        const bool isArea = shown->element->GetKind() == ElementKind::Area;
        Collect(*shown, isArea ? areaTypes : elementTypes, isArea ? Text::AreaAdded : Text::ElementAdded);
    }
}
