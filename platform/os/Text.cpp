/*
 * Converts text between UTF-8 and code pages or UTF-16 by iconv, and takes UTF-8 text apart by
 * characters to cut, count, compare and hash it. Converter does the conversions and leaves it to
 * its caller's function what replaces a part that can't be converted. Work on letters goes through
 * FirstCharacter, which takes a malformed byte alone, so that broken text gets through too.
 * Comparison and hash both rest on Upper and have to stay in step.
 */
#include "platform/os/Text.h"

#include <iconv.h>
#include <algorithm>
#include <cerrno>
#include <clocale>
#include <cstdint>
#include <cwctype>
#include <map>

namespace {

constexpr std::string_view UnknownCharacter = "\uFFFD";

// Looked up at each conversion: after a change, Open sees a new name and opens again, so
// converters kept from before need no clearing.
std::string systemCodePage = "CP1250";

bool IsContinuation(char byte) {
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

bool IsAscii(std::string_view text) {
    return std::none_of(text.begin(), text.end(), [](char c) { return static_cast<signed char>(c) < 0; });
}

std::string NameOf(CodePage codePage) {
    switch (codePage) {
        case CodePage::System:
            return systemCodePage;
        case CodePage::Utf8:
            return "UTF-8";
    }
    return "CP" + std::to_string(static_cast<int>(codePage));
}

// One way of converting, kept open: names are converted one by one, and opening costs more than they do.
class Converter {
public:
    ~Converter() { Close(); }

    bool Open(const std::string& to, const std::string& from) {
        // After a failure the handle stays closed, so the same names are tried again instead of
        // passing for open.
        if (m_handle != kClosed && to == m_to && from == m_from) return true;
        Close();
        m_handle = iconv_open(to.c_str(), from.c_str());
        m_to = to;
        m_from = from;
        return m_handle != kClosed;
    }

    // `skip` writes what stands for the beginning of the rest, which can't be converted, and says how many
    // bytes of it that was.
    template <typename Skip>
    std::string Convert(std::string_view text, Skip skip) {
        std::string result;
        char* in = const_cast<char*>(text.data());
        std::size_t inLeft = text.size();
        // Back to the first state, so that nothing left from the text before, such as a byte
        // order, reaches this one.
        iconv(m_handle, nullptr, nullptr, nullptr, nullptr);
        while (inLeft > 0) {
            char buffer[1024];
            char* out = buffer;
            std::size_t outLeft = sizeof buffer;
            const bool failed = iconv(m_handle, &in, &inLeft, &out, &outLeft) == static_cast<std::size_t>(-1);
            // Read at once, since append may allocate and change errno.
            const int error = errno;
            result.append(buffer, out);
            // A full buffer is no failure: the next turn goes on from where iconv stopped, with an
            // empty one. Otherwise the rest begins with a wrong or cut-off sequence, and skip must
            // take at least one byte of it, or the loop wouldn't end.
            if (!failed || error == E2BIG) continue;
            const std::size_t skipped = skip(std::string_view(in, inLeft), result);
            in += skipped;
            inLeft -= skipped;
        }
        return result;
    }

private:
    void Close() {
        if (m_handle != kClosed) iconv_close(m_handle);
        m_handle = kClosed;
    }

    inline static const iconv_t kClosed = reinterpret_cast<iconv_t>(-1);
    iconv_t m_handle = kClosed;
    std::string m_to;
    std::string m_from;
};

// The encoding of a text that begins with a mark of UTF-16 or, without one, with an ASCII character; null for
// any other.
const char* Utf16Of(std::string_view content) {
    if (content.size() < 2) return nullptr;
    if (content.starts_with("\xFF\xFE") || content.starts_with("\xFE\xFF")) return "UTF-16";
    // ASCII in UTF-16 has a zero byte at its side: 41 00 is "A" with the low byte first, 00 41
    // with the high one first.
    if (content[0] && !content[1]) return "UTF-16LE";
    return !content[0] && content[1] ? "UTF-16BE" : nullptr;
}

std::string FromUtf16(std::string_view content, const char* encoding) {
    Converter converter;
    if (!converter.Open("UTF-8", encoding)) return {};
    return converter.Convert(content, [](std::string_view rest, std::string& result) {
        result += UnknownCharacter;
        // Two bytes keep the step with the units that follow; the minimum is for an odd byte at
        // the end.
        return std::min<std::size_t>(rest.size(), 2);
    });
}

// The character at the beginning of a text that isn't empty, and its length. A byte that begins none is taken
// alone, as a number that no character has.
struct Character {
    char32_t code;
    std::size_t length;
};

// The lead byte gives the length and the first bits, each further byte six more. E2 82 AC: length
// 3, 0xE2 & 0x0F is 2, then 0x82, then 0x20AC, the euro sign.
Character FirstCharacter(std::string_view text) {
    const auto lead = static_cast<unsigned char>(text[0]);
    if (lead < 0x80) return {lead, 1};
    const std::size_t length = lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : 2;
    // The byte is part of the number, so that two different malformed bytes don't compare as
    // equal.
    const Character none{0x110000u + lead, 1};
    // 0x80 to 0xBF only continue a character, 0xC0 and 0xC1 could only spell ASCII in two bytes,
    // and above 0xF4 the number gets too large.
    if (lead < 0xC2 || lead > 0xF4 || text.size() < length) return none;
    char32_t code = lead & (0x7F >> length);
    for (std::size_t i = 1; i < length; ++i) {
        if (!IsContinuation(text[i])) return none;
        code = code << 6 | (static_cast<unsigned char>(text[i]) & 0x3F);
    }
    return code < 0x110000 ? Character{code, length} : none;
}

// Letters are known whatever locale the program runs in.
locale_t LetterLocale() {
    static const locale_t locale = [] {
        const locale_t utf8 = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
        return utf8 ? utf8 : newlocale(LC_CTYPE_MASK, "C", nullptr);
    }();
    return locale;
}

char32_t Upper(char32_t code) {
    if (code < 0x80) return code >= 'a' && code <= 'z' ? code - 32 : code;
    return code < 0x110000 ? towupper_l(static_cast<wint_t>(code), LetterLocale()) : code;
}

char32_t Lower(char32_t code) {
    if (code < 0x80) return code >= 'A' && code <= 'Z' ? code + 32 : code;
    return code < 0x110000 ? towlower_l(static_cast<wint_t>(code), LetterLocale()) : code;
}

// The result can differ in length from the text, as the other case of a letter may take more or
// fewer bytes. Malformed bytes are copied as they are.
template <typename Change>
std::string ChangeLetters(std::string_view text, Change change) {
    std::string result;
    result.reserve(text.size());
    while (!text.empty()) {
        const Character character = FirstCharacter(text);
        if (character.code < 0x110000)
            AppendCharacter(result, change(character.code));
        else
            result += text[0];
        text.remove_prefix(character.length);
    }
    return result;
}

// Below, at or above zero as `a` comes before, with or after `b`.
int CompareNoCase(std::string_view a, std::string_view b) {
    while (!a.empty() && !b.empty()) {
        // A short cut for equal ASCII bytes. Others need whole characters, since different letters
        // may share a first byte.
        if (a.front() == b.front() && static_cast<signed char>(a.front()) >= 0) {
            a.remove_prefix(1);
            b.remove_prefix(1);
            continue;
        }
        const Character inA = FirstCharacter(a), inB = FirstCharacter(b);
        const char32_t upperA = Upper(inA.code), upperB = Upper(inB.code);
        if (upperA != upperB) return upperA < upperB ? -1 : 1;
        a.remove_prefix(inA.length);
        b.remove_prefix(inB.length);
    }
    // "AB" against "ABC" gives 0 - 1: the one that ends first comes first.
    return static_cast<int>(!a.empty()) - static_cast<int>(!b.empty());
}

}  // namespace

bool SetSystemCodePage(const std::string& name) {
    if (!Converter().Open("UTF-8", name) || !Converter().Open(name, "UTF-8")) return false;
    systemCodePage = name;
    return true;
}

// U+00E9 takes two bytes: 0xC0 | 3 is C3, 0x80 | 0x29 is A9.
void AppendCharacter(std::string& text, char32_t code) {
    if (code < 0x80) {
        text += static_cast<char>(code);
    } else if (code < 0x800) {
        text += static_cast<char>(0xC0 | code >> 6);
        text += static_cast<char>(0x80 | (code & 0x3F));
    } else if (code < 0x10000) {
        text += static_cast<char>(0xE0 | code >> 12);
        text += static_cast<char>(0x80 | (code >> 6 & 0x3F));
        text += static_cast<char>(0x80 | (code & 0x3F));
    } else {
        text += static_cast<char>(0xF0 | code >> 18);
        text += static_cast<char>(0x80 | (code >> 12 & 0x3F));
        text += static_cast<char>(0x80 | (code >> 6 & 0x3F));
        text += static_cast<char>(0x80 | (code & 0x3F));
    }
}

std::string ToUtf8(std::string_view bytes, CodePage from) {
    if (IsAscii(bytes)) return std::string(bytes);
    // One for each page: a drawing's texts are asked for in two by turns.
    static thread_local std::map<CodePage, Converter> converters;
    Converter& converter = converters[from];
    if (!converter.Open("UTF-8", NameOf(from))) return std::string(bytes.size(), '?');
    return converter.Convert(bytes, [](std::string_view, std::string& result) {
        result += UnknownCharacter;
        return std::size_t{1};
    });
}

std::string FromUtf8(std::string_view text, CodePage to) {
    if (to == CodePage::Utf8 || IsAscii(text)) return std::string(text);
    static thread_local Converter converter;
    if (!converter.Open(NameOf(to), "UTF-8")) return std::string(text.size(), '?');
    return converter.Convert(text, [](std::string_view rest, std::string& result) {
        result += '?';
        // A whole character, so that it leaves one question mark and not one for each byte.
        return FirstCharacter(rest).length;
    });
}

std::string TextOfFile(std::string_view content) {
    if (const char* const encoding = Utf16Of(content)) return FromUtf16(content, encoding);
    constexpr std::string_view ByteOrderMark = "\uFEFF";
    if (content.starts_with(ByteOrderMark)) content.remove_prefix(ByteOrderMark.size());
    std::string text = ToUtf8(content, CodePage::Utf8);
    // Valid UTF-8 comes through unchanged. A malformed byte has become U+FFFD, so the two differ,
    // and all of the content is read again in the system's code page.
    return text == content ? text : ToUtf8(content, CodePage::System);
}

std::string_view CutText(std::string_view text, std::size_t maxBytes) {
    if (text.size() <= maxBytes) return text;
    // text[end] is the first byte left out; while it continues a character, the cut goes back. "a"
    // and C3 A9 cut to 2 bytes: end goes from 2 to 1, and "a" is left. Three steps are enough, as
    // no character is longer than four bytes.
    std::size_t end = maxBytes;
    while (end > 0 && maxBytes - end < 3 && IsContinuation(text[end])) --end;
    return text.substr(0, end);
}

std::size_t CountCharacters(std::string_view text) {
    return text.size() - std::ranges::count_if(text, IsContinuation);
}

std::string FirstCharacters(std::string_view text, std::size_t count) {
    // Counts down at first bytes and stops at the one after the last wanted. A text with fewer
    // characters is taken whole.
    const auto beginsOneTooMany = [&](char byte) { return !IsContinuation(byte) && count-- == 0; };
    return {text.begin(), std::ranges::find_if(text, beginsOneTooMany)};
}

std::string UpperCase(std::string_view text) {
    return ChangeLetters(text, Upper);
}
std::string LowerCase(std::string_view text) {
    return ChangeLetters(text, Lower);
}

bool EqualsNoCase(std::string_view a, std::string_view b) {
    return a == b || CompareNoCase(a, b) == 0;
}
bool LessNoCase::operator()(std::string_view a, std::string_view b) const {
    return CompareNoCase(a, b) < 0;
}

// Takes the same capitals as CompareNoCase, so that names equal there have equal hashes, as a
// hashed map needs.
std::size_t HashNoCase::operator()(std::string_view text) const {
    constexpr std::uint64_t Prime = 0x100000001B3;  // as in FNV-1a, with a character for a byte
    std::uint64_t hash = 0xCBF29CE484222325;
    while (!text.empty()) {
        const Character character = FirstCharacter(text);
        hash = (hash ^ Upper(character.code)) * Prime;
        text.remove_prefix(character.length);
    }
    return hash;
}

std::string_view Trim(std::string_view text) {
    // Bytes of longer characters are negative where char is signed, and without the first test
    // they would pass for blanks.
    const auto isBlank = [](char c) { return (c >= 0 && c <= ' ') || c == 0x7F; };
    while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
    while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
    return text;
}
