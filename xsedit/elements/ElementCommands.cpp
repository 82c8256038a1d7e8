/*
 * Carries out the commands on a section's elements: making, deleting in one or several sections,
 * restoring and listing. A new element is built apart from the section and handed over only when
 * its input is complete. The deleting commands first settle which types go, then ask the user,
 * then remove them and show the changed section. Removing an element can bring up one that is
 * given from elsewhere, so several commands look at the section again afterwards.
 */
#include "xsedit/elements/ElementCommands.h"

#include "host/prompts/Deletion.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/elements/GoingElements.h"
#include "xsedit/picking/PointPicks.h"
#include "xsedit/picking/TemporaryDrawing.h"
#include "xsedit/points/PointInput.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/sections/SectionChanges.h"
#include "xsedit/trees/ElementDialogs.h"

namespace {

// On a point of the section, or at a new one. The view becomes that of a picked point.
bool InputFirstPoint(const c_RuMnPrProfil& profile, c_RuMnPrElement& element, c_Transform2d& view) {
    Tell(ElementText::ChooseStart);
    c_RuMnPrPointReference start;
    OwnStart own;
    const c_RuMnPrProfil* picked = &profile;
    c_RuMnPrElement* holder = nullptr;
    c_RuMnPrElemPoint* point = nullptr;
    PickPrElemPoint(start, picked, holder, point, view, PointPurpose::StartOfElement, &own);
    if (own.isWanted) {
        // Whether to go on is not passed to the caller; it sees only whether a point was made, and
        // InputFurtherPoints begins its own loop.
        bool goOn = true;
        return InputPrElementPoint(profile, start, element, goOn, view, true) && element.GetPointCount() > 0;
    }
    // Neither a point nor a place of the user's own means that nothing was picked.
    if (start.IsEmpty() && !own.place) return false;
    // The pick may change `picked` to another section. A reference to a point there would be taken
    // for one in this section, so it is refused.
    if (!IsSameSection(*picked, profile)) {
        Tell(PickText::OtherSection);
        return false;
    }
    // A place of the user's own goes before a picked point. On a picked point the first corner is
    // a step without direction or length.
    element.AddPoint(own.place ? MakeTiedPoint(profile, *own.place, std::nullopt, &element)
                               : std::make_unique<c_RuMnPrElemPointVector>(start));
    return true;
}

// False for Esc.
bool InputFurtherPoints(const c_RuMnPrProfil& profile, c_RuMnPrElement& element, const c_Transform2d& view) {
    const TemporaryDrawingScope shape;
    c_RuMnPrPointReference current = element.GetLastPointReference();
    for (bool goOn = true; goOn;) {
        // The unfinished element is calculated with the section's elements before each drawing, so
        // that the corner just entered has its position.
        element.Calculate(&profile.GetElements(), true);
        DrawTemporarily(element, view);
        if (!InputPrElementPoint(profile, current, element, goOn, view, true)) return false;
    }
    return true;
}

// With the areas on it.
bool DeleteAndTell(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type, bool fromTemplate) {
    // Must come before the removal: once the line is gone, the areas that go with it could no
    // longer be found by it.
    const c_RuMnPrElemTipIdArray areas = FindAreasGoingWith(profile, type);
    const bool deleted = RemovePrElementOfType(profile, type, fromTemplate);
    acutPrintf(LoadRuviString(deleted ? ElementText::Deleted : ElementText::NotDeleted),
               ElementName(profile, type));
    for (const c_RuMnPrElemTipId& area : areas)
        acutPrintf(LoadRuviString(ElementText::Deleted), ElementName(profile, area));
    TellHowToRestore(profile, type);
    return deleted;
}

bool MayDeleteAll(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipIdArray& types) {
    // Collects everything that would go first, so that the user answers one question for all the
    // types.
    GoingElements going(profile);
    going.Add(profile, types);
    return MayDelete(going.NameAll());
}

// Drawn there, or from a characteristic profile.
bool HasOfUser(const c_RuMnPrProfil& section, const c_RuMnPrElemTipId& type) {
    const c_RuMnPrProfil* const giver = FindGiverOf(section, type);
    // A given element no longer counts once its type is among the section's deleted ones, while
    // one in the section's own template counts in either case.
    const bool isGiven = giver && IsCharacteristic(*giver) && !section.GetDeletedTypes().Contains(type);
    return isGiven || section.FindTmplElement(type);
}

// One, or all when the user names none.
c_RuMnPrElemTipIdArray ChooseDeleted(const c_RuMnPrProfil& profile) {
    c_RuMnPrElemTipIdArray types = FindRestorable(profile);
    // With none or a single one there is nothing to choose, so no question is asked.
    if (types.size() < 2) return types;
    const std::string question =
        FormatText(LoadRuviString(ElementText::WhichToRestore), ElementNames(profile, types));
    const auto name = AskText({question.c_str(), {}, 0});
    if (name.IsEmpty()) return types;
    // A broken-off question empties the list, as does a name that isn't in it; the caller then
    // restores nothing. Upper and lower case are not told apart.
    std::erase_if(types, [&](const c_RuMnPrElemTipId& type) {
        return !name || !EqualsNoCase(ElementName(profile, type), name.value);
    });
    return types;
}

}  // namespace

void ElementMenuCommand() {
    const auto choice = AskKeyword({ElementText::Menu, ElementText::MenuKeywords, 0});
    if (choice.Is("Novi")) CreatePrElement();
    if (choice.Is("Popravi")) EditElementPointsCommand();
    if (choice.Is("Brisi")) DeletePickedPrElement();
    if (choice.Is("Razlicne")) DeleteFromSections();
    if (choice.Is("Vrni")) RestoreDeletedElements();
    if (choice.Is("Seznam")) ShowPrElementList();
}

void CreatePrElement(const c_RuMnPrProfil* profile) {
    // A caller that gives the profile isn't asked for one, and the view then stays the identity
    // until a point is picked.
    c_Transform2d view = IdentityView;
    if (!profile && !PickPrProfil(profile, view)) return;
    if (!profile->GetElemTipMap()) return;
    const c_RuMnPrElemTipId type = AskPrElemTip(*profile->GetElemTipMap());
    if (type.number == 0 || !CheckTypeIsFree(*profile, type)) return;

    // While the user draws, the section stands calculated without this type, so that the new
    // element can't be built on an old one of its own type. Each way out from here has to bring
    // the section up to date again, also when the input is broken off.
    RecalculateWithout(*profile, {type});
    auto element = std::make_unique<c_RuMnPrElement>(type);
    const bool isComplete = InputFirstPoint(*profile, *element, view) &&
                            InputFurtherPoints(*profile, *element, view) && element->GetPointCount() > 0;
    if (!isComplete) return RecalculateSection(*profile);

    // Tied while the element is still held here, since the next call gives its ownership away.
    TieToGradeLine(*element, *profile);
    AddNewElement(*profile, HangClicked(*profile, std::move(element)));
    Tell(ElementText::Made);
}

bool DeletePickedPrElement() {
    const c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_Transform2d view = IdentityView;
    PickPrElement(profile, element, view);
    if (!element) return false;

    // Kept by value, because the element itself may be gone after the recalculation or the
    // removal, and the type is still needed for the messages.
    const c_RuMnPrElemTipId type = element->GetElemTipId();
    if (!CheckDeletable(*profile, type)) return false;
    // The question is put only for an element drawn in this section; one that it merely inherits
    // goes without asking.
    if (IsDrawnInSection(*profile, type) && !MayDeleteAll(*profile, {type})) return false;
    RecalculateSection(*profile);
    const bool deleted = DeleteAndTell(*profile, type, false);
    ShowChangedSection(*profile);
    // The section is asked again after the removal: if the type is still found, an inherited
    // element has taken the place of the deleted one.
    if (deleted && profile->FindElement(type)) Tell(ElementText::InheritedAgain);
    return deleted;
}

bool DeleteElementsCommand() {
    const c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElemTipIdArray types;
    if (!PickPrElemTipIds(profile, types) || !profile || types.empty()) return false;

    // True takes a type out of the selection. Inherited ones are dropped here with a message,
    // whereas DeletePickedPrElement lets them be deleted.
    std::erase_if(types, [&](const c_RuMnPrElemTipId& type) {
        if (!CheckDeletable(*profile, type)) return true;
        if (IsDrawnInSection(*profile, type)) return false;
        acutPrintf(LoadRuviString(ElementText::NotOfSection), ElementName(*profile, type));
        return true;
    });
    // Asked once for all that remain, before the first is removed, so a refusal leaves the section
    // as it was.
    if (types.empty() || !MayDeleteAll(*profile, types)) return false;
    for (const c_RuMnPrElemTipId& type : types)
        if (profile->FindTmplElement(type)) DeleteAndTell(*profile, type, true);  // not gone with its line
    ShowChangedSection(*profile);
    return true;
}

void DeleteFromSections() {
    const c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_Transform2d view = IdentityView;
    PickPrElement(profile, element, view);
    if (!element) return;

    const c_RuMnPrElemTipId type = element->GetElemTipId();
    if (!HasOfUser(*profile, type)) {
        acutPrintf(LoadRuviString(ElementText::NotOfSection), ElementName(*profile, type));
        return;
    }
    // Where the user has drawn his own in place of a given one, only such go, and the given ones stay.
    const bool isOwn = profile->FindTmplElement(type);
    // Serves twice: to choose the sections, and after a removal to see whether a given element has
    // come up in place of the one removed.
    const auto hasIt = [&](const c_RuMnPrProfilDef* section) {
        const c_RuMnPrProfil& there = section->GetProfil();
        return isOwn ? there.FindTmplElement(type) != nullptr : HasOfUser(there, type);
    };
    SectionDefinitions sections = PickTargetSections(*profile, false);
    std::erase_if(sections, [&](const auto* section) { return !hasIt(section); });
    if (sections.empty()) return Tell(ElementCopyText::NoTarget);
    GoingElements going(*profile);
    for (const c_RuMnPrProfilDef* const section : sections) {
        // Each section is brought up to date before its elements are collected, since the areas
        // that go along are found in it. The names of all sections then stand in one question.
        RecalculateSection(section->GetProfil());
        going.Add(section->GetProfil(), {type});
    }
    if (!MayDelete(
            FormatText(LoadRuviString(ElementText::FromSections), going.NameAll(), std::ssize(sections))))
        return;
    for (const c_RuMnPrProfilDef* const section : sections) {
        // When the picked element is a given one, a section may have its own drawn over such a
        // one. The first removal then takes only the own one, hasIt still holds, and after
        // recalculating the second removal takes the given one. When the picked element was the
        // section's own, the given one is meant to stay and the loop goes on.
        RemovePrElementOfType(section->GetProfil(), type, false);
        if (isOwn || !hasIt(section)) continue;
        RecalculateSection(section->GetProfil());  // the given one stands there again
        RemovePrElementOfType(section->GetProfil(), type, false);
    }
    acutPrintf(LoadRuviString(ElementText::Deleted), going.NameDeleted());
    // Looks through all the chosen sections, so the message comes once even if the element has
    // come up again in several.
    if (std::ranges::any_of(sections, [&](auto* section) { return HasOfUser(section->GetProfil(), type); }))
        Tell(ElementText::InheritedAgain);
    ShowChangedSection(*profile);
}

void RestoreDeletedElements() {
    const c_RuMnPrProfil* profile = nullptr;
    if (c_Transform2d view = IdentityView; !PickPrProfil(profile, view)) return;
    if (FindRestorable(*profile).empty()) return Tell(ElementText::NoneDeleted);
    // The chosen types are a list of their own, so restoring one doesn't disturb the loop. Each is
    // restored by a separate change of the section, and the section is shown once at the end.
    for (const c_RuMnPrElemTipId& type : ChooseDeleted(*profile)) {
        ChangeSection(*profile)->RestoreDeletedType(type);
        acutPrintf(LoadRuviString(ElementText::Restored), ElementName(*profile, type));
    }
    ShowChangedSection(*profile);
}

// The dialog exists only for the call of run(), and isn't opened when no section is picked.
void ShowPrElementList() {
    const c_RuMnPrProfil* profile = nullptr;
    if (c_Transform2d view = IdentityView; PickPrProfil(profile, view)) c_DlgPpEditPe(*profile).run();
}
