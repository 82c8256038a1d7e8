#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

// The words that a prompt accepts, as acedInitGet is given them: what the user types, then after a lone or
// leading "_" the same words as the program knows them, paired by their place.
class KeywordList {
public:
    KeywordList() = default;
    explicit KeywordList(std::string_view words);

    // The program's word for a typed one. Enough is the word itself, its capitals ("R" for "pRofil") or a
    // beginning that holds all its capitals, in any letter case; after "_" the program's own words count.
    std::optional<std::string> match(std::string_view typed) const;

private:
    std::vector<std::string> m_typed;
    std::vector<std::string> m_known;
};
