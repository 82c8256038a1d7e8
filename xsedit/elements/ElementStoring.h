#pragma once

#include "xsection/profile/Profile.h"

// Commands edit the evaluated element of a section. The change lasts once a copy is stored in a template.

// Whether the user can change the element. If not, he is told why.
bool CheckEditable(const c_RuMnPrElement& element);

// Asks whether the change holds for other sections too, and stores it. False, with nothing stored, for Esc
// and for an element without a template. An evaluated element may be gone afterwards.
bool StoreEditedElement(c_RuMnPrProfil& profile, const c_RuMnPrElement& element);
// Asks for sections, and replaces the element in those of them that have one of its type.
void ApplyElementToProfiles(const c_RuMnPrElement& element);

// Stores it and redraws the section, which also drops a change that wasn't stored.
bool StoreAndRedraw(c_RuMnPrProfil& profile, const c_RuMnPrElement& element);
// An element that can't be calculated isn't drawn. This names those that the user has put into the section,
// as it was last calculated.
void TellUncalculatedElements(const c_RuMnPrProfil& profile);

// These two store without a question, and leave calculating and drawing to the caller. With the flag they
// change the template that defines the element, and so all sections that share it; else this section alone.
// False when the element or its template is missing.
bool RemovePrElementOfType(c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type, bool fromTemplate);
bool CopyPrElementToTmpl(c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type, bool intoTemplate);
