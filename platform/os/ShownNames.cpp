/*
 * Translates stored names for display and remembers each translation, so that the way back can be
 * looked up. A mark at the end of a stored name keeps it from being translated.
 */
#include "platform/os/ShownNames.h"

#include <map>
#include <set>

namespace {

// A no-break space behind a name that the user has typed, where it would be shown in another language.
constexpr std::string_view AsTyped = "\u00a0";

std::function<std::string(std::string_view)> translator;

// One shown name may stand for several stored ones, hence a set for each.
std::map<std::string, std::set<std::string>, std::less<>>& StoredByShown() {
    static std::map<std::string, std::set<std::string>, std::less<>> names;
    return names;
}

}  // namespace

std::string ShownName(std::string_view stored) {
    if (stored.ends_with(AsTyped)) return std::string(stored.substr(0, stored.size() - AsTyped.size()));
    std::string name = translator ? translator(stored) : "";
    if (name.empty()) return std::string(stored);
    StoredByShown()[name].emplace(stored);
    return name;
}

// The mark is added only where the typed text would itself be translated; other names are stored
// plainly.
void StoreTypedName(std::string& stored, std::string_view typed) {
    if (typed == ShownName(stored)) return;
    stored = typed;
    if (ShownName(typed) != typed) stored += AsTyped;
}

// Knows only what ShownName has translated so far in this run; for other names the list is empty.
std::vector<std::string> StoredNamesOf(std::string_view shown) {
    const auto found = StoredByShown().find(shown);
    return found == StoredByShown().end() ? std::vector<std::string>()
                                          : std::vector(found->second.begin(), found->second.end());
}

void SetNameTranslator(std::function<std::string(std::string_view)> translate) {
    translator = std::move(translate);
}

void AddToList(std::string& list, std::string_view name) {
    if (!list.empty()) list += ", ";
    list += name;
}
