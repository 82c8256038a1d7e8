/*
 * Extends an element to others or trims it at them, and lists or deletes what was set that way.
 * The instructions are kept with the element and take effect when the section is calculated.
 * Adding and deleting both change a copy of the element's definition, put it into the section and
 * show the result. The numbers that ListCommands prints count from 1, and DeleteCommand goes by
 * them.
 */
#include "host/prompts/ResourceGuard.h"
#include "platform/os/ShownNames.h"
#include "xsection/points/SectionPaths.h"
#include "xsedit/elements/ElementCommands.h"
#include "xsedit/elements/ElementStoring.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/picking/ElementPicks.h"
#include "xsedit/points/TiedPoints.h"
#include "xsedit/sections/SectionChanges.h"

#include <algorithm>

namespace {

using Command = c_RuMnPrElementCommand;

// The element as its template has it. The evaluated one is trimmed and extended already, and would stay so
// when its command is deleted.
std::unique_ptr<c_RuMnPrElement> CopyOfDefinition(const c_RuMnPrElement& element) {
    // One without a definition is copied as it is.
    const c_RuMnPrElement* const definition = DefinitionOf(element);
    return (definition ? *definition : element).Clone();
}

Command::End EndNear(const c_RuMnPrElement& element, const c_Point2d& place) {
    const int index = element.FindPointIndex(element.FindNearestPoint(place));
    // Of 5 points, 5 / 2 = 2 makes the indices 0 and 1 the first end and 2 to 4 the last. So the
    // middle one counts as the last end, as does a point that isn't found.
    return index >= 0 && index < element.GetPointCount() / 2 ? Command::End::First : Command::End::Last;
}

void AddCommand(Command::Kind kind, TrimText whichBoundaries, TrimText whichElement) {
    const c_RuMnPrProfil* profile = nullptr;
    c_Transform2d view = IdentityView;
    if (!PickPrProfil(profile, view)) return;
    Tell(whichBoundaries);
    c_RuMnPrElemTipIdArray boundaries;
    if (!PickPrElemTipIds(profile, boundaries) || boundaries.empty()) return;

    Tell(whichElement);
    c_RuMnPrElement* element = nullptr;
    AcGePoint2d at;
    PickPrElementAt(profile, element, view, at);
    if (element) element = FindEditable(*profile, element->GetElemTipId());
    if (!element) return;
    const c_RuMnPrElemTipId type = element->GetElemTipId();
    const auto tellOfNothing = [&] {
        acutPrintf(LoadRuviString(TrimText::MeetsNothing), ElementName(*profile, type));
    };
    // The element may have been picked among its own boundaries. It is taken out, and if no other
    // is left, nothing is stored.
    std::erase(boundaries, type);
    if (boundaries.empty()) return tellOfNothing();

    // Taken before the change, to tell afterwards whether it had any effect.
    const AcGePoint2dArray before = PlacesOf(*element);
    auto changed = CopyOfDefinition(*element);
    // The end is told by the evaluated element, as that is the one the user has picked on, while
    // the command goes into the copy of the definition.
    changed->AddCommand({boundaries, kind, EndNear(*element, PlaceInSection(view, at))});
    AddToSection(*profile, std::move(changed));
    ShowChangedSection(*profile);
    // It holds all the same, since the element may meet them once the road has changed.
    const c_RuMnPrElement* const now = profile->FindElement(type);
    const auto isSame = [](const AcGePoint2d& a, const AcGePoint2d& b) {
        return AreWithin(a, b, PointTolerance);
    };
    // Points are compared in order, and another count of them is a change too.
    if (now && std::ranges::equal(PlacesOf(*now), before, isSame)) tellOfNothing();
}

// Of an element that the user picks. Gives that element, or null when it has none.
c_RuMnPrElement* ListCommands(TrimText row) {
    Tell(TrimText::PickElement);
    const c_RuMnPrProfil* profile = nullptr;
    c_RuMnPrElement* element = nullptr;
    c_Transform2d view = IdentityView;
    PickPrElement(profile, element, view);
    if (!element) return nullptr;

    int number = 0;
    for (const Command& command : element->GetCommands()) {
        std::string boundaries;
        for (const c_RuMnPrElemTipId& type : command.boundaryTypes)
            AddToList(boundaries, ElementName(*profile, type));
        acutPrintf(
            LoadRuviString(row), ++number,
            LoadRuviString(command.kind == Command::Kind::Extend ? TrimText::Extended : TrimText::Trimmed),
            boundaries);
    }
    if (number == 0) Tell(TrimText::NoCommands);
    return number > 0 ? element : nullptr;
}

void DeleteCommand() {
    const c_RuMnPrElement* element = ListCommands(TrimText::RowToDelete);
    int number = -1;
    if (!element || ResGuardGetInt(LoadRuviString(TrimText::NumberToDelete), number) != RTNORM || number <= 0)
        return;
    const c_RuMnPrProfil& profile = *element->GetOwnerProfile();
    // Commands can be listed for an element that can't be edited; deleting ends here for such a
    // one.
    element = FindEditable(profile, element->GetElemTipId());
    if (!element) return;
    auto changed = CopyOfDefinition(*element);
    // The user's 1 is index 0. When RemoveCommand returns false, the copy is dropped and the
    // section stays as it is.
    if (!changed->RemoveCommand(number - 1)) return;
    AddToSection(profile, std::move(changed));
    ShowChangedSection(profile);
}

}  // namespace

void TrimExtendCommand() {
    const auto choice = AskKeyword({TrimText::Menu, TrimText::MenuKeywords, 0});
    if (choice.Is("Extend")) AddCommand(Command::Kind::Extend, TrimText::ExtendTo, TrimText::WhatToExtend);
    if (choice.Is("Trim")) AddCommand(Command::Kind::Trim, TrimText::TrimAt, TrimText::WhatToTrim);
    if (choice.Is("Brisi")) DeleteCommand();
    if (choice.Is("Seznam")) ListCommands(TrimText::Row);
}
