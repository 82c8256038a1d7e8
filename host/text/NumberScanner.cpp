/*
 * Gathers digits, a point and a leading minus in m_number until another character ends the number,
 * then parses it into the list. A letter starts a word, which swallows digits and points until
 * some other character comes.
 */
#include "host/text/NumberScanner.h"

#include "host/text/Characters.h"
#include "platform/os/Format.h"

namespace {

// Those of other languages count by their first byte in UTF-8.
bool IsLetter(char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '\xC3' && c < '\xE0');
}

bool IsRestOfCharacter(char c) {
    return (c & 0xC0) == 0x80;
}

}  // namespace

void c_NumberScanner::Feed(char c) {
    if (IsRestOfCharacter(c)) return;
    if (m_inWord && (IsDigit(c) || c == '.')) return;
    // A second point ends the number and is dropped itself: "1.2.3" gives 1.2 and 3.
    if (IsDigit(c) || (c == '.' && m_number.find('.') == std::string::npos)) {
        m_number += c;
        return;
    }
    // In "100-200" it parts two numbers.
    const bool isSign = c == '-' && !m_inWord && (m_number.empty() || !IsDigit(m_number.back()));
    EndNumber();
    if (isSign) m_number = c;
    m_inWord = IsLetter(c);
}

void c_NumberScanner::EndNumber() {
    if (const auto number = ParseReal(m_number)) numbers.push_back(*number);
    m_number.clear();
}
