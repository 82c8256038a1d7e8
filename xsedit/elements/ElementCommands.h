#pragma once

#include "xsection/elements/ElementTypeId.h"

class c_RuMnPrElemTipMap;
class c_RuMnPrProfil;

// The commands for the elements of a drawn cross section.

// "RuViPrPrAddElem": asks whether to make, edit, delete, bring back or list.
void ElementMenuCommand();
// "RuViPrPrDeleteElem": deletes picked elements of the section's own. True when some were picked.
bool DeleteElementsCommand();
// "RuViPpEditElemPoint": changes, deletes, inserts and appends points.
void EditElementPointsCommand();
// "RuViPpTrimExtendElem": lets an element end at others wherever they lie, lists that, or takes it back.
void TrimExtendCommand();
// "RuViPpObjectCopy": copies elements and areas to other sections.
void CopyElementsCommand();

// For null the user picks a section.
void CreatePrElement(const c_RuMnPrProfil* profile = nullptr);
bool DeletePickedPrElement();
// One that the user has drawn, from those sections that he chooses, as it was copied to them.
void DeleteFromSections();
// Those of the calculation or of a characteristic profile.
void RestoreDeletedElements();
void ShowPrElementList();

// Ask for a type's name and, for a new one, its layer and colour. Number 0 when the user gives up.
c_RuMnPrElemTipId AskPrElemTip(c_RuMnPrElemTipMap& types);
c_RuMnPrElemTipId AskPrAreaTip(c_RuMnPrElemTipMap& types);
// False, after a message, when the section has an element of that type among its own, or it's the name of an
// additional axis or grade line. One of the user's that isn't drawn, as when what it was built on is gone,
// may be drawn anew.
bool CheckTypeIsFree(const c_RuMnPrProfil& profile, const c_RuMnPrElemTipId& type);
