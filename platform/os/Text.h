#pragma once

#include <compare>
#include <cstddef>
#include <string>
#include <string_view>

// Text is UTF-8 everywhere inside the system. Older records and some text files hold 8-bit text of a
// code page instead; it is converted here, where it comes in or goes out, and nowhere else. Any other
// number names the code page that has it: CodePage(1252).
enum class CodePage {
    System = 0,  // the code page of the machine that older files were written on, see SetSystemCodePage
    Utf8 = 65001,
};

// The name ("CP1250" at start) under which CodePage::System is known to iconv. False, with nothing
// changed, for a name that the converter lacks.
bool SetSystemCodePage(const std::string& name);

// Bytes that are no text of the code page become U+FFFD.
std::string ToUtf8(std::string_view bytes, CodePage from);
// Characters that the code page lacks become '?'.
std::string FromUtf8(std::string_view text, CodePage to);

// The content of a text file of unknown encoding: UTF-16, UTF-8 when all of it is, else the system's.
std::string TextOfFile(std::string_view content);

// Adds the character of that number.
void AppendCharacter(std::string& text, char32_t character);

// The longest beginning of a text that fits into so many bytes and ends between two characters.
std::string_view CutText(std::string_view text, std::size_t maxBytes);

// Characters, of which one may take several bytes.
std::size_t CountCharacters(std::string_view text);
std::string FirstCharacters(std::string_view text, std::size_t count);

// Letters of all languages, as names need; words of the program's own are compared with the same rule.
std::string UpperCase(std::string_view text);
std::string LowerCase(std::string_view text);
bool EqualsNoCase(std::string_view a, std::string_view b);

// Orders names without regard to case, for maps of names.
struct LessNoCase {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const;
};

// The same rule for hashed maps, which find names faster and keep them in no order.
struct HashNoCase {
    using is_transparent = void;
    std::size_t operator()(std::string_view text) const;
};
struct EqualNoCase {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const { return EqualsNoCase(a, b); }
};

// The text without blanks and control characters at both ends.
std::string_view Trim(std::string_view text);
