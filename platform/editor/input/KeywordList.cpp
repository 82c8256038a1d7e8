/*
 * Splits a prompt's words into two lists paired by place, looks up what was typed in one of them
 * and gives back the program's word. Carons are removed from the stored typed words and from the
 * input alike, so that either spelling matches.
 */
#include "platform/editor/input/KeywordList.h"

#include "platform/os/Text.h"

#include <algorithm>
#include <utility>

namespace {

std::vector<std::string_view> WordsOf(std::string_view text) {
    std::vector<std::string_view> words;
    while (!(text = Trim(text)).empty()) {
        const std::size_t end = std::min(text.find(' '), text.size());
        words.push_back(text.substr(0, end));
        text.remove_prefix(end);
    }
    return words;
}

// "Briši" can be typed as "Brisi".
std::string WithoutCarons(std::string_view word) {
    static const std::pair<std::string_view, char> letters[] = {{"č", 'c'}, {"š", 's'}, {"ž", 'z'},
                                                                {"Č", 'C'}, {"Š", 'S'}, {"Ž", 'Z'}};
    std::string plain(word);
    for (const auto& [letter, base] : letters)
        for (std::size_t at; (at = plain.find(letter)) != std::string::npos;)
            plain.replace(at, letter.size(), 1, base);
    return plain;
}

bool IsCapital(char c) {
    return c >= 'A' && c <= 'Z';
}

std::string CapitalsOf(std::string_view word) {
    std::string capitals;
    std::copy_if(word.begin(), word.end(), std::back_inserter(capitals), IsCapital);
    return capitals;
}

// For "pRofil" the capitals are "R" and end after two characters: "r", "pr" and "prof" fit, "p"
// doesn't. A word without capitals has no short form and must be typed in full.
bool IsShortFor(std::string_view typed, std::string_view word) {
    const std::string capitals = CapitalsOf(word);
    if (capitals.empty()) return false;
    const auto afterCapitals = std::find_if(word.rbegin(), word.rend(), IsCapital).base() - word.begin();
    return EqualsNoCase(typed, capitals) || (typed.size() >= static_cast<std::size_t>(afterCapitals) &&
                                             EqualsNoCase(typed, word.substr(0, typed.size())));
}

}  // namespace

KeywordList::KeywordList(std::string_view words) {
    bool known = false;
    for (std::string_view word : WordsOf(words)) {
        // Only the first "_" switches lists: "Da Ne _Yes No" pairs Da with Yes and Ne with No.
        if (!known && word.starts_with('_')) {
            known = true;
            word.remove_prefix(1);
            if (word.empty()) continue;
        }
        (known ? m_known : m_typed).emplace_back(word);
    }
    // Words without a partner are known as they are typed.
    for (std::size_t i = m_known.size(); i < m_typed.size(); ++i) m_known.push_back(m_typed[i]);
    // Comes after the filling above, so that words without a partner are given back with their
    // carons.
    for (std::string& word : m_typed) word = WithoutCarons(word);
}

std::optional<std::string> KeywordList::match(std::string_view typed) const {
    const bool asKnown = typed.size() > 1 && typed.starts_with('_');
    if (asKnown) typed.remove_prefix(1);
    const std::vector<std::string>& words = asKnown ? m_known : m_typed;
    const std::string plain = asKnown ? std::string(typed) : WithoutCarons(typed);
    // Whole words are tried on the entire list before short forms, so with "LAyer LA" typing "la"
    // gives the second. Within one pass the earlier word wins.
    for (const auto fits : {&EqualsNoCase, &IsShortFor})
        for (std::size_t i = 0; i < words.size(); ++i)
            if (fits(plain, words[i])) return m_known[i];
    return std::nullopt;
}
