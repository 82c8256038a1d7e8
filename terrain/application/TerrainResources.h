#pragma once

#include "host/modules/ModuleResources.h"
#include "terrain/application/TextNumbers.h"

#include <functional>

// The folder and the language library "TrRes" of the terrain module.
ModuleResources& ZeminResources();

// Loads the texts and dialogs of a language from the module's folder: 1 none in particular, 2 Slovenian,
// 3 English, 4 German, 5 Czech, 6 Croatian, 7 Bosnian, 8 Serbian; 0 unloads. A language that is missing
// leaves the former one, or takes any that there is. Gives the library in use, null when there is none: texts
// are then empty.
const ResourceModule* SetZeminLanguage(int language);
const ResourceModule* GetZeminResourceHandle();

// What shows texts of the library closes itself here, before the library goes.
void SetZeminLanguageListener(std::function<void()> beforeChange);

// Stands in every command, dialog and palette action of the terrain.
class c_Zemin_ResourceOverride : ResourceScope {
public:
    c_Zemin_ResourceOverride() : ResourceScope(ZeminResources()) {}
};

// Empty when the library lacks the text.
std::string LoadZeminString(ZeminText text);

// Messages with the caption "Vexo.Terrain". They give the button that was pressed.
MessageAnswer ZeminMessageBox(ZeminText text, MessageButtons buttons);
MessageAnswer ZeminMessageBoxText(std::string_view text, MessageButtons buttons);
// A file couldn't be read or written. A script ends there.
void ZeminErrorBox(std::string_view text);
