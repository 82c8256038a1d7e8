#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// What the system names by itself (a quantity, a kind of line, the title of a table's row) it stores in one
// language, and the user reads it in that of the run: "Vkop" is "Cut" in English. The language libraries hold
// these names, in names.*.ts. A name that a user has given stays as it is.
std::string ShownName(std::string_view stored);

// Lists several names as the user reads them: "a, b, c".
void AddToList(std::string& list, std::string_view name);

// For a field that shows such a name: `stored` stays as it is until the user types another one. That is shown
// as it was typed, also where the system has such a name itself.
void StoreTypedName(std::string& stored, std::string_view typed);

// The way back, for scripts: the stored names of what was shown so in another language.
std::vector<std::string> StoredNamesOf(std::string_view shown);

// Who can read language libraries registers here. It gives an empty text for a name that has no other.
void SetNameTranslator(std::function<std::string(std::string_view stored)> translate);
