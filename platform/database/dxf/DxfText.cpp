#include "platform/database/dxf/DxfText.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace {

// Room for a code, a number and two line ends.
struct GroupBuffer {
    char text[64];
    char* end;

    explicit GroupBuffer(int code) : end(std::to_chars(text, std::end(text), code).ptr) { *end++ = '\n'; }

    void appendTo(std::string& out) {
        *end++ = '\n';
        out.append(text, end);
    }
};

// The four hexadecimal digits of "\U+010D" at the beginning of a text; -1 when there are none.
int EscapedUnit(std::string_view text) {
    if (text.size() < 7 || (!text.starts_with("\\U+") && !text.starts_with("\\u+"))) return -1;
    int unit = 0;
    const auto [end, error] = std::from_chars(text.data() + 3, text.data() + 7, unit, 16);
    return error == std::errc() && end == text.data() + 7 ? unit : -1;
}

// Takes one such character off the text; false when it begins with none. Controls stay escaped.
bool TakeNumberedCharacter(std::string_view& text, std::string& result) {
    const int first = EscapedUnit(text);
    if (first < 0) return false;
    char32_t character = first;
    std::size_t length = 7;
    if (first >= 0xD800 && first <= 0xDFFF) {
        // Characters beyond the first 65536 come as two halves.
        const int second = EscapedUnit(text.substr(length));
        if (first > 0xDBFF || second < 0xDC00 || second > 0xDFFF) return false;
        character = 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00);
        length *= 2;
    }
    text.remove_prefix(length);
    std::string letter;
    AppendCharacter(letter, character);
    result += EscapeText(letter);
    return true;
}

std::string WithoutNumberedCharacters(std::string_view text) {
    std::string result;
    while (!text.empty()) {
        if (TakeNumberedCharacter(text, result)) continue;
        const std::size_t next = text.find('\\', 1);
        result += text.substr(0, next);
        text.remove_prefix(std::min(next, text.size()));
    }
    return result;
}

// Takes the next letters outside ASCII that stand side by side off the text; none at its end.
std::string_view TakeLetters(std::string_view& text) {
    const auto isLetter = [](char c) { return static_cast<signed char>(c) < 0; };
    const auto begin = std::find_if(text.begin(), text.end(), isLetter);
    const auto end = std::find_if_not(begin, text.end(), isLetter);
    const std::string_view letters(begin, end);
    text = std::string_view(end, text.end());
    return letters;
}

bool IsUtf8(std::string_view letters) {
    return ToUtf8(letters, CodePage::Utf8) == letters;
}

// In these pages of the Far East two bytes are mostly one letter.
bool HasPairs(CodePage page) {
    const int number = static_cast<int>(page);
    return number == 932 || number == 936 || number == 949 || number == 950;
}

// Whether letters that can be read as UTF-8 don't only look so by chance, as "ČŽ" does in its page: it would
// be one letter of a far country. Three such pairs hardly ever stand side by side.
bool AreSurelyUtf8(std::string_view letters, CodePage named) {
    const auto has = [&](CodePage page) { return ToUtf8(FromUtf8(letters, page), page) == letters; };
    if (ToUtf8(letters, named).find("\uFFFD") != std::string::npos) return true;
    const std::size_t count = CountCharacters(letters);
    // Where nearly all pairs are letters, only those of three bytes tell.
    if (HasPairs(named)) return letters.size() == 3 * count && has(named);
    return count >= 3 || has(named) || has(CodePage::System);
}

}  // namespace

GroupKind KindOfGroup(int code) {
    static constexpr auto Kinds = [] {
        struct {
            int first, last;
            GroupKind kind;
        } ranges[] = {{10, 59, GroupKind::Real},      {60, 99, GroupKind::Integer},
                      {105, 105, GroupKind::Handle},  {110, 149, GroupKind::Real},
                      {160, 179, GroupKind::Integer}, {210, 239, GroupKind::Real},
                      {270, 299, GroupKind::Integer}, {320, 369, GroupKind::Handle},
                      {370, 389, GroupKind::Integer}, {390, 399, GroupKind::Handle},
                      {400, 409, GroupKind::Integer}, {420, 429, GroupKind::Integer},
                      {440, 459, GroupKind::Integer}, {460, 469, GroupKind::Real},
                      {480, 481, GroupKind::Handle},  {1005, 1005, GroupKind::Handle},
                      {1010, 1059, GroupKind::Real},  {1060, 1071, GroupKind::Integer}};
        std::array<GroupKind, 1072> kinds{};  // texts, for a beginning
        for (const auto& [first, last, kind] : ranges)
            for (int i = first; i <= last; ++i) kinds[i] = kind;
        return kinds;
    }();
    return Kinds[code];
}

void AppendGroup(std::string& out, int code, std::string_view value) {
    char buffer[16];
    char* const end = std::to_chars(buffer, std::end(buffer), code).ptr;
    *end = '\n';
    out.append(buffer, end + 1).append(value) += '\n';
}

void AppendGroup(std::string& out, int code, std::int64_t value) {
    GroupBuffer group(code);
    group.end = std::to_chars(group.end, std::end(group.text), value).ptr;
    group.appendTo(out);
}

void AppendGroup(std::string& out, int code, double value) {
    GroupBuffer group(code);
    char* const first = group.end;
    group.end = std::to_chars(first, std::end(group.text), std::isfinite(value) ? value : 0).ptr;
    // Some programs tell reals by their point.
    if (std::string_view(first, group.end).find_first_of(".e") == std::string_view::npos) {
        *group.end++ = '.';
        *group.end++ = '0';
    }
    group.appendTo(out);
}

void AppendHandle(std::string& out, int code, AcDbHandle handle) {
    AppendGroup(out, code, HandleText(handle));
}

std::string HandleText(AcDbHandle handle) {
    char digits[16];
    char* const end = std::to_chars(digits, std::end(digits), handle, 16).ptr;
    for (char* c = digits; c < end; ++c)
        if (*c >= 'a') *c -= 'a' - 'A';
    return {digits, end};
}

bool IsInUtf8(std::string_view text, CodePage named) {
    bool isSure = false;
    for (auto letters = TakeLetters(text); !letters.empty(); letters = TakeLetters(text)) {
        if (!IsUtf8(letters)) return false;
        isSure = isSure || AreSurelyUtf8(letters, named);
    }
    return isSure;
}

std::string LettersToUtf8(std::string_view text, CodePage codePage) {
    const bool isUtf8 = codePage == CodePage::Utf8 || IsInUtf8(text, codePage);
    std::string utf8 = ToUtf8(text, isUtf8 ? CodePage::Utf8 : codePage);
    if (codePage == CodePage::Utf8 && utf8 != text) utf8 = ToUtf8(text, CodePage::System);
    return utf8.find('\\') == std::string::npos ? utf8 : WithoutNumberedCharacters(utf8);
}

std::string EscapeText(std::string_view text) {
    std::string result;
    for (const char c : text) {
        if (c == '^')
            result += "^ ";
        else if (c == '\n' || c == '\r' || c == '\t')
            result.append({'^', static_cast<char>(c + '@')});
        else if (c < 0 || c >= ' ')
            result += c;
    }
    return result;
}

std::string UnescapeText(std::string_view text) {
    std::string result;
    while (!text.empty()) {
        const char next = text.size() > 1 ? text[1] : '\0';
        if (text[0] == '^' && (next == ' ' || next == 'J' || next == 'M' || next == 'I')) {
            result += next == ' ' ? '^' : static_cast<char>(next - '@');
            text.remove_prefix(2);
        } else {
            result += text[0];
            text.remove_prefix(1);
        }
    }
    return result;
}
