/*
 * Keeps the terrain module's one language library and takes texts and message boxes from it.
 * SetZeminLanguage swaps the library, after the listener has run; the text functions look it up at
 * each call, so they follow a change at once.
 */
#include "terrain/application/TerrainResources.h"

#include "platform/os/Format.h"

#include <array>
#include <utility>

namespace {

std::function<void()> beforeLanguageChange;

std::unique_ptr<ResourceModule> LoadLibrary(int language) {
    constexpr std::array Suffixes = {"", "Slo", "Eng", "Deu", "Cz", "Hr", "BiH", "Srb"};
    // Numbers count from 1, the array from 0: 3 gives "Eng", while 0 and 9 give null.
    if (language < 1 || language > static_cast<int>(Suffixes.size())) return nullptr;
    return ZeminResources().LoadLibrary(Suffixes[language - 1]);
}

}  // namespace

ModuleResources& ZeminResources() {
    static ModuleResources resources("TrRes", "Vexo.Terrain");
    return resources;
}

const ResourceModule* SetZeminLanguage(int language) {
    // Runs even when the new language then proves missing and the former library stays.
    if (beforeLanguageChange) beforeLanguageChange();
    if (language == 0) {
        ZeminResources().SetLibrary(nullptr);
        return nullptr;
    }
    if (auto library = LoadLibrary(language)) ZeminResources().SetLibrary(std::move(library));
    // Tries the others only while no library is in use, and stops at the first that loads. A
    // missing German leaves a loaded English in place.
    for (const int other : {1, 2, 3, 4, 5, 7, 6, 8}) {
        if (GetZeminResourceHandle()) break;
        if (other != language) ZeminResources().SetLibrary(LoadLibrary(other));
    }
    return GetZeminResourceHandle();
}

const ResourceModule* GetZeminResourceHandle() {
    return ZeminResources().Library();
}

void SetZeminLanguageListener(std::function<void()> beforeChange) {
    beforeLanguageChange = std::move(beforeChange);
}

std::string LoadZeminString(ZeminText text) {
    return ZeminResources().Text(static_cast<unsigned>(text));
}

MessageAnswer ZeminMessageBox(ZeminText text, MessageButtons buttons) {
    return ZeminMessageBoxText(LoadZeminString(text), buttons);
}

MessageAnswer ZeminMessageBoxText(std::string_view text, MessageButtons buttons) {
    return ZeminResources().ShowMessage(text, buttons);
}

void ZeminErrorBox(std::string_view text) {
    ZeminResources().ShowMessage(text, MessageButtons::Ok, MessageIcon::Error);
}
