#include "platform/database/dxf/DxfText.h"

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

// Takes one such character off the text; false when it begins with none.
bool TakeEscapedCharacter(std::string_view& text, std::string& result) {
    const int first = EscapedUnit(text);
    if (first < 0) return false;
    if (first < 0xD800 || first > 0xDFFF) {
        text.remove_prefix(7);
        AppendCharacter(result, first);
        return true;
    }
    // Characters beyond the first 65536 come as two halves.
    const int second = EscapedUnit(text.substr(7));
    if (first > 0xDBFF || second < 0xDC00 || second > 0xDFFF) return false;
    text.remove_prefix(14);
    AppendCharacter(result, 0x10000 + ((first - 0xD800) << 10) + (second - 0xDC00));
    return true;
}

}  // namespace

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
    GroupBuffer group(code);
    char* const first = group.end;
    group.end = std::to_chars(first, std::end(group.text), handle, 16).ptr;
    for (char* c = first; c < group.end; ++c)
        if (*c >= 'a') *c -= 'a' - 'A';
    group.appendTo(out);
}

std::string LettersToUtf8(std::string_view text, CodePage codePage) {
    std::string utf8 = ToUtf8(text, CodePage::Utf8);
    return codePage == CodePage::Utf8 || utf8 == text ? utf8 : ToUtf8(text, codePage);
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
        if (text[0] == '\\' && TakeEscapedCharacter(text, result)) continue;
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
