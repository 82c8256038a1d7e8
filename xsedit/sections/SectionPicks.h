#pragma once

#include <string>
#include <vector>

class AcDbObjectId;
class c_RuMnPrProfil;
class c_RuMnPrProfilDef;
class c_RuMnPrProfilDefSeznam;
struct c_Transform2d;

// The user says which cross sections he means. A section is picked by its marker in the plan or by one of its
// drawn elements.

using SectionDefinitions = std::vector<c_RuMnPrProfilDef*>;

// Of a section's marker; null for any other entity. Where variants share a stretch, the marker that was
// picked covers those of the others: meant is the section of `list`, or without one of the design object that
// commands work on.
c_RuMnPrProfilDef* SectionMeantBy(const AcDbObjectId& marker, const c_RuMnPrProfilDefSeznam* list = nullptr);

// One section, picked, named, or told by its station as 600. A name is looked for in the list of `beside`,
// or without that in the design object that commands work on. Where several have it, as in two surveys that
// are both numbered from 1, meant is the one that belongs to `beside`; where that isn't clear, the user is
// asked again. After true the definition is never null, and `name` is its name.
bool PickPrProfilDef(c_RuMnPrProfilDef*& definition, std::string& name,
                     const c_RuMnPrProfilDef* beside = nullptr);

// These two append what the definitions lack. A selection, which is false when it added none.
bool SelectPrProfilDefs(SectionDefinitions& definitions, const c_RuMnPrProfilDefSeznam* list = nullptr);
// All along the profile's axis; for null the user picks a section of the axis.
bool CollectPrProfilDefsOfOs(const c_RuMnPrProfil* profile, SectionDefinitions& definitions);

// From one to the other, whichever comes first along the axis. None, after a message, when they lie on two
// axes.
SectionDefinitions SectionsBetween(const c_RuMnPrProfilDef& one, const c_RuMnPrProfilDef& other);

// One section (`first`), a range (`first` and `second`), or several (`definitions`). `profile`, which may be
// null, is the one whose axis "Vse" means. Names are looked for as PickPrProfilDef does.
bool PickTargetProfiles(const c_RuMnPrProfil* profile, const c_RuMnPrProfil*& first,
                        const c_RuMnPrProfil*& second, SectionDefinitions& definitions, c_Transform2d& view,
                        const c_RuMnPrProfilDef* beside = nullptr);

// The same as one list, for what is taken from `source`. None when the user gives up, and after a message
// when one lies on another axis, whose design object has element types of its own. With `askForAxis`, "Vse"
// asks.
SectionDefinitions PickTargetSections(const c_RuMnPrProfil& source, bool askForAxis);
