/*
 * Cuts lines into tokens by their first character after the blanks, and feeds those lines from a
 * file held whole in memory. ReadLine hands each line to the base class through SetLine, which
 * puts the cursor at its start. GetNextToken then moves the cursor on, and each Take method leaves
 * it just behind what it took. Before the first line and after the last one, the file class
 * answers NoLine without asking the base.
 */
#include "host/text/ParseTextFile.h"

#include "host/text/Characters.h"
#include "platform/os/Files.h"
#include "platform/os/Text.h"

#include <algorithm>

namespace {

// A longer token goes on as the next one.
constexpr std::size_t MostCharacters = 512;

bool IsBlank(char c) {
    return static_cast<unsigned char>(c) <= ' ';
}
bool IsWordCharacter(char c) {
    return IsDigit(c) || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || c == '_';
}

// A character beyond ASCII is one byte that begins it and others that go on.
bool BeginsCharacter(char c) {
    return (static_cast<unsigned char>(c) & 0xC0) != 0x80;
}

}  // namespace

void c_ParseString::SetLine(std::string line) {
    m_line = std::move(line);
    m_cursor = 0;
}

int c_ParseString::GetNextToken() {
    // Text, kind and sign are still those of the last token, so nothing is read and the cursor
    // stays.
    if (isPushedBack) {
        isPushedBack = false;
        return tokenKind;
    }
    hasSign = false;
    tokenText.clear();
    while (!IsAtEnd() && IsBlank(m_line[m_cursor])) ++m_cursor;
    if (IsAtEnd()) return tokenKind = LineEnd;

    const char c = m_line[m_cursor];
    hasSign = c == '+' || c == '-';
    // For a sign at the end of the line the index is the line's size, where a std::string gives a
    // null character. Such a sign becomes a Character token.
    if (IsDigit(c) || (hasSign && IsDigit(m_line[m_cursor + 1]))) return tokenKind = TakeNumber();
    if (IsQuote(c)) return tokenKind = TakeQuoted();
    if (!IsWordCharacter(c)) return tokenKind = TakeCharacter();
    Take(IsWordCharacter);
    return tokenKind = Word;
}

std::string c_ParseString::TakeRestOfColumn(bool hasWords) {
    // The blank, tab or ";" that ends the column is left for the next token. With "P1-a b;c" after
    // the word "P1" this gives "-a", or "-a b" with words.
    const auto goesOn = [&](char c) { return hasWords ? c != '\t' : !IsBlank(c); };
    const std::size_t start = m_cursor;
    while (!IsAtEnd() && goesOn(m_line[m_cursor]) && m_line[m_cursor] != ';') ++m_cursor;
    return m_line.substr(start, m_cursor - start);
}

void c_ParseString::SkipCharacter() {
    // The first step is taken without a check, so the cursor must not be at the end.
    do ++m_cursor;
    while (!IsAtEnd() && !BeginsCharacter(m_line[m_cursor]));
}

template <typename Accepts>
void c_ParseString::Take(Accepts accepts) {
    // Room is counted in characters, not bytes, and what the token already holds, such as a sign
    // and whole digits, counts too.
    auto room = MostCharacters - std::count_if(tokenText.begin(), tokenText.end(), BeginsCharacter);
    const std::size_t start = m_cursor;
    for (; room > 0 && !IsAtEnd() && accepts(m_line[m_cursor]); --room) SkipCharacter();
    tokenText.append(m_line, start, m_cursor - start);
}

int c_ParseString::TakeNumber() {
    if (hasSign) tokenText += m_line[m_cursor++];
    Take(IsDigit);
    // Only one point belongs to a number: "1.2.3" gives the number "1.2", the character "." and
    // the number "3".
    if (m_line[m_cursor] == '.' && tokenText.size() < MostCharacters) {
        tokenText += m_line[m_cursor++];
        Take(IsDigit);
    }
    return Number;
}

int c_ParseString::TakeQuoted() {
    ++m_cursor;
    Take([](char c) { return !IsQuote(c); });
    // Two quotes in a row don't end here: the cursor is on the second one, and the token is Quoted
    // with an empty text.
    if (IsAtEnd()) return OpenQuote;
    SkipCharacter();
    return Quoted;
}

int c_ParseString::TakeCharacter() {
    const std::size_t start = m_cursor;
    SkipCharacter();
    tokenText = m_line.substr(start, m_cursor - start);
    return tokenText == ";" ? Separator : Character;
}

bool c_ParseTextFile::Open() {
    std::string content;
    const bool isRead = ReadFile(m_path, content) == FileCause::None;
    m_content = TextOfFile(content);
    m_nextLine = 0;
    m_hasLine = false;
    return isRead;
}

bool c_ParseTextFile::ReadLine() {
    m_hasLine = m_nextLine < m_content.size();
    if (!m_hasLine) return false;
    // A last line without a line feed ends with the content. The next start then lies beyond the
    // end, and a line feed at the very end adds no empty line.
    const std::size_t end = std::min(m_content.find('\n', m_nextLine), m_content.size());
    // The first test keeps an empty line from looking at the character before its start.
    const bool hasReturn = end > m_nextLine && m_content[end - 1] == '\r';
    SetLine(m_content.substr(m_nextLine, end - m_nextLine - hasReturn));
    m_nextLine = end + 1;
    return true;
}

int c_ParseTextFile::GetNextToken() {
    return m_hasLine ? c_ParseString::GetNextToken() : NoLine;
}
