/*
 * Chooses the library from which the design module takes its texts and messages, and keeps it in
 * one ModuleResources object made at first use. SetLanguage() switches this library first, and the
 * terrain application only when that has succeeded.
 */
#include "model/application/DesignResources.h"

#include "host/modules/ProgramDrawings.h"
#include "terrain/application/TerrainResources.h"

namespace {

const char* GetLanguageSuffix(int language) {
    switch (language) {
        case Slovenian:
            return "Slo";
        case English:
            return "Eng";
        case Czech:
            return "Cz";
        case Croatian:
            return "Hr";
        case Bosnian:
            return "BiH";
        case Serbian:
            return "Srb";
        default:
            return "";
    }
}

std::unique_ptr<ResourceModule> LoadResourceLibraryWithFallback(int wanted) {
    // The first library that loads wins. German has no case of its own in GetLanguageSuffix(), so
    // it begins with the same library as AnyLanguage, then goes on to English and the rest.
    for (const int language : std::initializer_list<int>{wanted, AnyLanguage, English, Slovenian, Czech,
                                                         Bosnian, Croatian, Serbian})
        if (auto library = RuviResources().LoadLibrary(GetLanguageSuffix(language))) return library;
    return nullptr;
}

}  // namespace

ModuleResources& RuviResources() {
    static ModuleResources resources("RuviRes", "Vexo IXO");
    return resources;
}

bool SetResourceLanguage(int language) {
    if (language == NoLanguage) {
        RuviResources().SetLibrary(nullptr);
        // False although the request was met: no library is in use now, so SetLanguage() stops and
        // the terrain application keeps its language.
        return false;
    }
    auto library = LoadResourceLibraryWithFallback(language);
    if (!library) return false;
    RuviResources().SetLibrary(std::move(library));
    return true;
}

bool SetLanguage(int language) {
    if (!SetResourceLanguage(language)) return false;
    // A number outside the enum, such as 12, becomes AnyLanguage for the terrain. NoLanguage has
    // already returned above.
    SetZeminLanguage(language >= NoLanguage && language <= Serbian ? language : AnyLanguage);
    return true;
}

MessageAnswer RuviMessageBoxText(std::string_view text, MessageButtons buttons, MessageIcon icon) {
    return RuviResources().ShowMessage(text, buttons, icon);
}

std::string MakePathInModuleDir(std::string_view path) {
    return FindProgramDrawing(RuviResources(), path);
}
