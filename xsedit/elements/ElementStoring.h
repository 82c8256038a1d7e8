#pragma once

#include "xsection/profile/Profile.h"
#include "xsedit/points/HangingOrder.h"
#include "xsedit/sections/SectionPicks.h"

// Commands edit the evaluated element of a section. The change lasts once a copy is stored in a template.

// Whether the user can change the element. If not, he is told why.
bool CheckEditable(const c_RuMnPrElement& element);
// Whether it stays away once it is deleted. If not, the user is told why.
bool CheckDeletable(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);
// FindForEditing, and null too for an element that he can't change.
c_RuMnPrElement* FindEditable(const c_RuMnPrProfil& profile, c_RuMnPrElemTipId type);

// Asks whether the change holds for other sections too, and stores it. False, with nothing stored, for Esc
// and for an element without a template. An evaluated element may be gone afterwards. `begun` is what it was
// when the user began to edit it: what he has stored for this section alone since isn't carried, and he is
// told so. One with a new shape goes to the others whole.
bool StoreEditedElement(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                        const c_RuMnPrElement* begun = nullptr, bool isNewShape = false);
// Asks for sections, and changes the points that were edited in those of them that have an element of its
// type. One with other points is replaced, and the user is told where; so are all where nothing was edited.
// With all sections of an axis it also changes for those that are still to come.
void ApplyElementToProfiles(const c_RuMnPrElement& element, const c_RuMnPrElement* begun = nullptr,
                            bool isNewShape = false);

// Stores it and redraws the section, which also drops a change that wasn't stored.
bool StoreAndRedraw(const c_RuMnPrProfil& profile, const c_RuMnPrElement& element,
                    const c_RuMnPrElement* begun = nullptr, bool isNewShape = false);
// Redraws. An element that can't be calculated isn't drawn, so this names those of the user's.
void ShowChangedSection(const c_RuMnPrProfil& profile);

// One that the user has just drawn whole: it takes its lasting place beside a slope or in a median, and is
// shown.
void AddNewElement(const c_RuMnPrProfil& profile, HungElement hung);
// An area that he has just drawn. Where its like was deleted from all sections, it may go to each again.
void AddNewArea(const c_RuMnPrProfil& profile, std::unique_ptr<c_RuMnPrElement> area);

// Whether the user has drawn the element in this section, so that nothing brings it back once it is deleted.
bool IsDrawnInSection(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);
// The deleted types that the section has again once they are restored. An area of its own that was deleted
// where others have it only comes back with a copy.
c_RuMnPrElemTipIdArray FindRestorable(const c_RuMnPrProfil& profile);
// After a deletion, if something other than the section itself has made the element.
void TellHowToRestore(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);

// A copy of an evaluated element that outlives its section's calculation. One that was drawn whole keeps all
// its falls.
std::unique_ptr<c_RuMnPrElement> DetachedCopy(const c_RuMnPrElement& element, bool isNewShape = false);
// Copies of elements that a section has, for other sections and roads, with the areas that are built on them.
// Their free corners follow the grade line.
using Elements = std::vector<std::unique_ptr<c_RuMnPrElement>>;
Elements CopyForOthers(const c_RuMnPrProfil& section, const c_RuMnPrElemTipIdArray& types);
// Gives each section copies of the source's elements of these types, and the characteristic profiles as the
// source has them. The areas on a line of the user's go with it, and those along one of the calculation's as
// AreasAlong says; what was deleted in a section only comes back there if it's among the types. Tells which
// areas stay away, where something can't be calculated, and what of the user's the copies replace.
void CopyToSections(const c_RuMnPrProfil& source, const c_RuMnPrElemTipIdArray& types,
                    const SectionDefinitions& sections,
                    std::span<const c_RuMnPrProfil* const> characteristics);

// The section then has it whole, whatever of it had been deleted there, or came from another characteristic
// profile. Only its own elements stay. False when nothing changes.
bool AddCharacteristic(const c_RuMnPrProfil& section, const c_RuMnPrProfil& characteristic);
// Tells the user of those that stand in place of the characteristic profile's.
void NameWhatStays(const SectionDefinitions& sections, const c_RuMnPrProfil& characteristic);

// The areas that RemovePrElementOfType takes away with a line.
c_RuMnPrElemTipIdArray FindAreasGoingWith(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& line);
// These two store without a question, and leave calculating and drawing to the caller. With the flag they
// change the template that defines the element, and so all sections that share it; else this section alone.
// False when the element or its template is missing.
bool RemovePrElementOfType(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type, bool fromTemplate);
bool CopyPrElementToTmpl(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type, bool intoTemplate);
