#pragma once

#include "xsection/profile/Profile.h"
#include "xsection/route/SectionedRoute.h"

// What all commands do that change a cross section. They hold it as `const`, and may change its evaluated
// elements, which the next calculation makes anew. What lasts is changed in what ChangeSection gives.

// Marks the section's design object as changed when it is done.
Changing<c_RuMnPrProfil> ChangeSection(const c_RuMnPrProfil& profile);

// A river may have its sections drawn with left and right exchanged.
bool IsDrawnMirrored(const c_RuMnPrProfil& profile);

// Builds the section anew with all that is drawn, but never mirrored; of a profile that stands alone, only
// calculates it. Pointers to its evaluated elements are stale afterwards, and changes to those that weren't
// stored are gone.
void RecalculateSection(const c_RuMnPrProfil& profile);

// The same, but without the elements of these types and what is built on them: a new element that takes their
// place can be tied to all that is left.
void RecalculateWithout(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipIdArray& types);
// The evaluated element of a section that is recalculated first: what was calculated last may be less than is
// drawn, or older. Null when there is none.
c_RuMnPrElement* FindForEditing(const c_RuMnPrProfil& profile, c_RuMnPrElemTipId type);

// Into the first template, also when the user has deleted that type from the section before. The areas on the
// element that it replaces follow it.
void AddToSection(const c_RuMnPrProfil& profile, std::unique_ptr<c_RuMnPrElement> element);

// Recalculates the section, and draws the drawn sections of its design object again.
void RedrawSection(const c_RuMnPrProfil& profile);

// After a change to what the plan shows of the sections' points: draws it again if it shows the body.
void RedrawBodyInPlan(SectionedRoute& object);

// The template that defines an evaluated element; null when it is gone.
const c_RuMnPrProfilTmpl* TemplateOf(const c_RuMnPrElement& element);
// The evaluated element as that template has it, or null.
const c_RuMnPrElement* DefinitionOf(const c_RuMnPrElement& element);
// The profile from which the section has the type when it has no element of its own: that of its calculation,
// or a characteristic one. Null when there is none.
const c_RuMnPrProfil* FindGiverOf(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);
bool IsCharacteristic(const c_RuMnPrProfil& profile);
// Whether the section has the type from the user alone, be it through a characteristic profile. A line of the
// calculation that he has edited isn't his.
bool IsOfUser(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);
// "unknown!" for a type that the design object lacks.
std::string ElementName(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);
// A list for the user.
std::string ElementNames(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipIdArray& types);
