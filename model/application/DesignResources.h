#pragma once

#include "host/modules/ModuleResources.h"

#include <type_traits>

// The folder and the language library "RuviRes" of the design module.
ModuleResources& RuviResources();

// Languages by the numbers that settings store.
enum Language { NoLanguage, AnyLanguage, Slovenian, English, German, Czech, Croatian, Bosnian, Serbian };

// Loads the library of a language, or else the first one of another language that there is. False when there
// is none, and the one in use stays. NoLanguage lets go of it.
bool SetResourceLanguage(int language);
// The same, and the terrain application follows.
bool SetLanguage(int language);

// Stands in every command, dialog and palette action of the design module.
class c_Ruvi_ResourceOverride : ResourceScope {
public:
    c_Ruvi_ResourceOverride() : ResourceScope(RuviResources()) {}
};

// Each area of the code names the numbers of its texts in an enum of its own, whose name ends in "Text". The
// texts lie in resources/design/texts.
template <typename T>
concept TextNumber = std::is_enum_v<T> || std::is_integral_v<T>;

// Empty when the library lacks the text.
std::string LoadRuviString(TextNumber auto number) {
    return RuviResources().Text(static_cast<unsigned>(number));
}

// Messages with the caption "Vexo IXO". They give the button that was pressed.
MessageAnswer RuviMessageBoxText(std::string_view text, MessageButtons buttons = MessageButtons::Ok,
                                 MessageIcon icon = MessageIcon::None);
MessageAnswer RuviMessageBox(TextNumber auto number, MessageButtons buttons = MessageButtons::Ok,
                             MessageIcon icon = MessageIcon::None) {
    return RuviMessageBoxText(LoadRuviString(number), buttons, icon);
}

// A relative path is looked for in the folder of the module, then in that of the block drawings. Where it is
// in neither, a bare file name is one among the block drawings, and any other path stays as it is.
std::string MakePathInModuleDir(std::string_view path);
