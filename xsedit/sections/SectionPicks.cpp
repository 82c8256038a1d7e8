/*
 * Turns what the user picks, types or selects into sections. An entity goes through `ProfileOf`,
 * which tries it as a marker before it tries it as a drawn element. Typed text goes through
 * `FindSection`, by name, then by station, and among several of one name by `beside`.
 * `PickPrProfilDef` repeats its question until one section is clear or the user gives up.
 * `PickTargetProfiles` answers either in its two profiles or in the list of definitions;
 * `PickTargetSections` makes one list of both and holds it against the axis of the source.
 */
#include "xsedit/sections/SectionPicks.h"

#include "alignment/positions/AxisEnd.h"
#include "design/objects/DesignObject.h"
#include "host/prompts/ResourceGuard.h"
#include "model/values/Units.h"
#include "road/ui/commands/CommandObject.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"
#include "xsedit/elements/ElementTexts.h"
#include "xsedit/picking/ElementPicks.h"

#include <algorithm>

namespace {

using Text = SectionChoiceText;

// Of a marker in the plan or a drawn element; null for any other entity.
const c_RuMnPrProfil* ProfileOf(const AcDbObjectId& entity, c_Transform2d& view,
                                const c_RuMnPrProfilDefSeznam* list) {
    // A marker leaves `view` as it was, so the caller has to set it before the call, as those
    // below do with `IdentityView`.
    if (c_RuMnPrProfilDef* const section = SectionMeantBy(entity, list)) return &section->GetProfil();
    return FindLinkedProfil(entity, &view);
}

// For callers that don't need the view. Null also for a drawn element whose profile has no
// definition.
c_RuMnPrProfilDef* SectionOf(const AcDbObjectId& entity, const c_RuMnPrProfilDefSeznam* list = nullptr) {
    c_Transform2d view = IdentityView;
    const c_RuMnPrProfil* profile = ProfileOf(entity, view, list);
    return profile ? profile->GetProfilDef() : nullptr;
}

// A list that is given wins. Without one and without a design object the result stays null, which
// `FindSections` answers with nothing found and `SectionMeantBy` with the section that was picked.
const c_RuMnPrProfilDefSeznam* ListFor(const c_RuMnPrProfilDefSeznam* list) {
    c_RuMnDesignObject* const object = GetCommandDesignObject();
    return list || !object ? list : &object->GetPrProfilDefSeznam();
}

// Keeps the order of the list, on which the pairs of `FindOfSameSurvey` rest. The pointers lead
// into the list itself, so they hold only as long as its sections do.
SectionDefinitions FindSections(const c_RuMnPrProfilDefSeznam* list, auto isMeant) {
    SectionDefinitions found;
    if (!list) return found;
    for (c_RuMnPrProfilDef& section : list->Items())
        if (isMeant(section)) found.push_back(&section);
    return found;
}

// Two surveys may have numbered their sections alike. Then the names take turns along the axis, in pairs that
// belong together. Null where they don't.
c_RuMnPrProfilDef* FindOfSameSurvey(std::string_view name, const c_RuMnPrProfilDef& beside) {
    const auto hasOneOfTheNames = [&](const c_RuMnPrProfilDef& section) {
        return EqualsNoCase(section.GetName(), name) || EqualsNoCase(section.GetName(), beside.GetName());
    };
    // With the names 1 and 2, a list that runs 1, 2, 1, 2 gives two pairs; if `beside` is the
    // third section, the fourth is found. A list that runs 1, 1, 2, 2 fails at its first pair, and
    // 1, 2, 1 at the one left over.
    const SectionDefinitions both = FindSections(beside.GetSeznam(), hasOneOfTheNames);
    c_RuMnPrProfilDef* found = nullptr;
    for (std::size_t i = 0; i < both.size(); i += 2) {
        // The size is compared first, since the last section may have no partner to read. The loop
        // goes on after a find, because a later pair that doesn't fit makes the earlier one
        // doubtful too.
        if (i + 1 == both.size() || EqualsNoCase(both[i]->GetName(), both[i + 1]->GetName())) return nullptr;
        if (both[i] == &beside) found = both[i + 1];
        if (both[i + 1] == &beside) found = both[i];
    }
    return found;
}

// The nearest one within half a metre of a station that was typed, as 600 or 0+600. Null for none, and for
// other texts.
c_RuMnPrProfilDef* FindAtStation(std::string_view typed, const c_RuMnPrProfilDefSeznam* list) {
    const auto stac = list ? list->GetDesignObject()->ReadStac(typed) : std::nullopt;
    const auto offset = [&](const c_RuMnPrProfilDef* section) {
        return std::abs(section->GetPosition().GetStac() - *stac);
    };
    // For a text that is no station the list handed on is null. Then nothing is tested, and
    // `offset` never reads the empty `stac`.
    const SectionDefinitions near =
        FindSections(stac ? list : nullptr, [&](const c_RuMnPrProfilDef& section) {
            // For 600 typed and sections at 599.7 and 600.2 both are near, and the second wins
            // with 0.2 against 0.3. One at exactly 599.5 isn't near. Of two that are equally far,
            // the earlier in the list is taken.
            return section.GetPosition().IsValid() && offset(&section) < 0.5;
        });
    return near.empty() ? nullptr : *std::ranges::min_element(near, {}, offset);
}

// None when no section has the name; null, with a word to the user, when it isn't clear which one he means.
std::optional<c_RuMnPrProfilDef*> FindSection(std::string_view name, const c_RuMnPrProfilDefSeznam* list,
                                              const c_RuMnPrProfilDef* beside) {
    const SectionDefinitions found = FindSections(
        list, [&](const c_RuMnPrProfilDef& section) { return EqualsNoCase(section.GetName(), name); });
    // A name goes before a station: a section called 600 is found here even if another one lies at
    // that station.
    if (found.empty()) {
        // Null has to become none here, since the callers take a null inside the optional for an
        // unclear name and stop searching.
        c_RuMnPrProfilDef* const there = FindAtStation(name, list);
        return there ? std::optional(there) : std::nullopt;
    }
    if (found.size() == 1) return found[0];
    // When `beside` has the name itself, it is the one meant, so both ends of a range can be the
    // same section.
    if (const auto same = std::ranges::find(found, beside); same != found.end()) return *same;
    if (c_RuMnPrProfilDef* const section = beside ? FindOfSameSurvey(name, *beside) : nullptr) return section;
    const c_RuMnUnits& units = found[0]->GetDesignObject()->GetUnits();
    // At least two were found when this is reached, so the indices 0 and 1 exist. The message
    // gives the number of all, but the stations of these two only.
    const auto shown = [&](int i) { return units.FormatStacValue(found[i]->GetPosition().GetStac()); };
    acutPrintf(LoadRuviString(Text::SeveralOfName), name, std::ssize(found), shown(0), shown(1));
    return nullptr;
}

// A name shorter than `start` yields a shorter piece and so doesn't match.
bool HasNameThatBegins(std::string_view start, const c_RuMnPrProfilDefSeznam* list) {
    return list && std::ranges::any_of(list->Items(), [&](const c_RuMnPrProfilDef& section) {
               return EqualsNoCase(section.GetName().substr(0, start.size()), start);
           });
}

// What the user has typed may be the name already, or as much of it as stands before a blank, which ends such
// an answer. Null, with a word to him, when there is none.
c_RuMnPrProfilDef* AskForName(const c_RuMnPrProfilDefSeznam* list, const c_RuMnPrProfilDef* beside) {
    std::string typed, rest;
    ResGuardGetInput(typed);
    // Returns for an unclear name too, with null: the user has had his message, and a second one
    // about an unknown name would be wrong.
    if (const auto section = FindSection(typed, list, beside)) return *section;
    // If "km" was typed and a section is called "km 12", the start is "km " and the prompt shows
    // it, so that the user only has to add the 12.
    const std::string start = HasNameThatBegins(typed + ' ', list) ? typed + ' ' : "";
    if (start.empty()) acutPrintf(LoadRuviString(Text::UnknownName), typed);

    // Giving up here, or an empty answer, doesn't end the command: `PickPrProfilDef` takes the
    // null as a reason to ask again.
    if (ResGuardGetString(true, LoadRuviString(Text::Name) + start, rest) != RTNORM || rest.empty())
        return nullptr;
    // The answer is tried alone first, for a user who types the whole name again, and then behind
    // the start: "12", then "km 12".
    for (const std::string& name : {rest, start + rest})
        if (const auto section = FindSection(name, list, beside)) return *section;
    acutPrintf(LoadRuviString(Text::UnknownName), start + rest);
    return nullptr;
}

// At a junction two markers have one place, but not one direction.
bool LieOverEachOther(const c_RuMnAlgnPosDefinition& a, const c_RuMnAlgnPosDefinition& b) {
    constexpr double SameDirection = 0.01;  // radians
    // The sine is near 0 for opposite directions as well, so an axis that runs the other way still
    // counts as lying over this one. Axes that cross at a right angle give 1 and don't.
    return a.IsValid() && b.IsValid() && a.GetPoint().GetDistanceTo(b.GetPoint()) < LostInShowing &&
           std::abs(std::sin(a.GetAngle() - b.GetAngle())) < SameDirection;
}

// Ignores null and what is there already; the result says whether the list has grown.
bool Append(SectionDefinitions& definitions, c_RuMnPrProfilDef* section) {
    if (!section || std::ranges::find(definitions, section) != definitions.end()) return false;
    definitions.push_back(section);
    return true;
}

// `PickPrProfilDef` has one prompt for all uses, so which end is wanted is said before it.
// `profile` is set only on success.
bool PickRangeEnd(Text which, const c_RuMnPrProfil*& profile, const c_RuMnPrProfilDef* beside) {
    acedPrompt(LoadRuviString(which));
    c_RuMnPrProfilDef* section = nullptr;
    if (std::string name; !PickPrProfilDef(section, name, beside)) return false;
    profile = &section->GetProfil();
    return true;
}

}  // namespace

// The first section of the list that lies over the picked one wins; automatic ones are passed
// over. Where none fits, the picked one is returned though it may belong to another list, so a
// caller that needs one axis must check that.
c_RuMnPrProfilDef* SectionMeantBy(const AcDbObjectId& marker, const c_RuMnPrProfilDefSeznam* list) {
    c_RuMnPrProfilDef* picked = nullptr;
    if (!GetXDataPrProfilDefLink(marker, picked)) return nullptr;
    const c_RuMnPrProfilDefSeznam* const chosen = ListFor(list);
    if (!chosen) return picked;
    for (c_RuMnPrProfilDef& section : chosen->Items())
        if (!section.IsAutomatic() && LieOverEachOther(section.GetPosition(), picked->GetPosition()))
            return &section;
    return picked;
}

bool PickPrProfilDef(c_RuMnPrProfilDef*& definition, std::string& name, const c_RuMnPrProfilDef* beside) {
    const c_RuMnPrProfilDefSeznam* const list = beside ? beside->GetSeznam() : nullptr;
    c_RuMnPrProfilDef* section = nullptr;
    while (!section) {
        const auto picked = PickEntity({Text::PickOrName, "", InitGetAnyText}, AnySection());
        // An answer that is neither an entity nor a text means that the user gives up.
        if (!picked && !picked.IsKeyword()) return false;
        // `SectionOf` gets the bare list because `SectionMeantBy` falls back to the design
        // object's by itself; `AskForName` doesn't, so it needs `ListFor`.
        section = picked ? SectionOf(picked.value.id, list) : AskForName(ListFor(list), beside);
    }
    definition = section;
    name = section->GetName();
    return true;
}

bool SelectPrProfilDefs(SectionDefinitions& definitions, const c_RuMnPrProfilDefSeznam* list) {
    const std::string prompt = "\n" + LoadRuviString(Text::Select) + ": ";
    const SelectionPrompts prompts{prompt, prompt};
    AcDbObjectIdArray selection;
    if (ResGuardSSGet(":$", &prompts, selection) != RTNORM) return false;
    bool added = false;
    // `|=` runs `Append` for each entity, where `||` would stop at the first success. Three
    // elements of one section add it once.
    for (const AcDbObjectId& entity : selection) added |= Append(definitions, SectionOf(entity, list));
    return added;
}

bool CollectPrProfilDefsOfOs(const c_RuMnPrProfil* profile, SectionDefinitions& definitions) {
    // A profile without a definition fails without a question; only null leads to a pick.
    const c_RuMnPrProfilDef* const one =
        profile ? profile->GetProfilDef()
                : SectionOf(PickEntity({Text::PickAxis, "", 0}, AnySection()).value.id);
    if (!one || !one->GetSeznam()) return false;
    for (c_RuMnPrProfilDef& section : one->GetSeznam()->Items()) Append(definitions, &section);
    return true;
}

SectionDefinitions SectionsBetween(const c_RuMnPrProfilDef& one, const c_RuMnPrProfilDef& other) {
    const c_RuMnPrProfilDefSeznam* const list = one.GetSeznam();
    // `other` is looked up in the list of `one`, so a section of another axis has no index there.
    // Indices 5 and 2 give the sections 2, 3, 4 and 5, in the order of the list and with both
    // ends.
    const int a = list ? list->IndexOf(&one) : -1, b = list ? list->IndexOf(&other) : -1;
    SectionDefinitions sections;
    if (a < 0 || b < 0)
        Tell(Text::OtherAxis);
    else
        for (int i = std::min(a, b); i <= std::max(a, b); ++i) sections.push_back(list->GetAt(i));
    return sections;
}

bool PickTargetProfiles(const c_RuMnPrProfil* profile, const c_RuMnPrProfil*& first,
                        const c_RuMnPrProfil*& second, SectionDefinitions& definitions, c_Transform2d& view,
                        const c_RuMnPrProfilDef* beside) {
    const c_RuMnPrProfilDefSeznam* const list = beside ? beside->GetSeznam() : nullptr;
    first = second = nullptr;
    const auto pick = PickEntity({Text::Targets, Text::TargetKeywords, 0}, AnySection());
    // If the user gives up at the second end, `first` is set already, so the outputs count only
    // after true.
    if (pick.Is("Oddo"))
        return PickRangeEnd(Text::From, first, beside) && PickRangeEnd(Text::To, second, beside);
    if (pick.Is("Razlicne")) return SelectPrProfilDefs(definitions, list);
    if (pick.Is("Vse")) return CollectPrProfilDefsOfOs(profile, definitions);
    // Only a direct pick can set `view`.
    first = ProfileOf(pick.value.id, view, list);
    return first;
}

SectionDefinitions PickTargetSections(const c_RuMnPrProfil& source, bool askForAxis) {
    const c_RuMnPrProfilDef* const own = source.GetProfilDef();
    const c_RuMnPrProfilDefSeznam* const list = own ? own->GetSeznam() : nullptr;
    const c_RuMnPrProfil *first = nullptr, *second = nullptr;
    SectionDefinitions sections;
    c_Transform2d view = IdentityView;
    if (!PickTargetProfiles(askForAxis ? nullptr : &source, first, second, sections, view, own)) return {};

    // `second` is set for a range only. When both are null, the list was filled by the selection
    // or by the whole axis.
    if (second)
        sections = SectionsBetween(*first->GetProfilDef(), *second->GetProfilDef());
    else if (first)
        Append(sections, first->GetProfilDef());
    // An empty list passes too, so after `SectionsBetween` has reported two axes the message
    // doesn't come twice.
    if (std::ranges::all_of(sections, [&](const auto* section) { return section->GetSeznam() == list; }))
        return sections;
    Tell(Text::OtherAxis);
    return {};
}
