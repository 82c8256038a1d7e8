#pragma once

#include "platform/editor/UserDialogs.h"
#include "platform/os/ResourceModule.h"
#include "terrain/application/TextNumbers.h"

#include <functional>

// The folders of the terrain module, with their ending slash; empty while they are unknown.
void SetZeminModuleFolder(std::string_view folder);
const std::string& ZeminModuleFolder();
std::string ZeminParentFolder();
std::string ZeminDwgFolder();  // of drawings and blocks

// Loads the texts and dialogs of a language from the module's folder: 1 none in particular, 2 Slovenian,
// 3 English, 4 German, 5 Czech, 6 Croatian, 7 Bosnian, 8 Serbian; 0 unloads. A language that is missing
// leaves the former one, or takes any that there is. Gives the library in use, null when there is none: texts
// are then empty.
const ResourceModule* SetZeminLanguage(int language);
const ResourceModule* GetZeminResourceHandle();

// What shows texts of the library closes itself here, before the library goes.
void SetZeminLanguageListener(std::function<void()> beforeChange);

// Makes the terrain's library the current one while it stands: for a command, a dialog or a message. They
// nest.
class c_Zemin_ResourceOverride {
public:
    c_Zemin_ResourceOverride();
    ~c_Zemin_ResourceOverride();
    c_Zemin_ResourceOverride(const c_Zemin_ResourceOverride&) = delete;
    c_Zemin_ResourceOverride& operator=(const c_Zemin_ResourceOverride&) = delete;

private:
    const ResourceModule* m_before = nullptr;
    bool m_replaced = false;
};

// Empty when the library lacks the text.
std::string LoadZeminString(ZeminText text);

// Messages with the caption "Vexo.Terrain". They give the button that was pressed.
MessageAnswer ZeminMessageBox(ZeminText text, MessageButtons buttons);
MessageAnswer ZeminMessageBoxText(std::string_view text, MessageButtons buttons);
