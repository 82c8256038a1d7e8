#pragma once

#include "platform/database/objects/Filer.h"

#include <charconv>
#include <cstring>

// A drawing file is a list of groups of two lines each: the code, which says what kind of value follows, and
// the value.

// The application group in which an object's binary record stands, in lines of hexadecimal digits (code 310).
// Programs that don't know it carry it along.
inline constexpr std::string_view BinaryRecordMark = "{CADHOST_RECORD";

enum class GroupKind { Text, Real, Integer, Handle };
// What kind of value stands in groups with that code.
GroupKind KindOfGroup(int code);

// Says only where the record stands: on a sheet, or before others that belong to it.
constexpr bool IsOfPlace(int code) {
    return code == 66 || code == 67;
}

// Layer, linetype, colour and the like. Some programs write them behind the marker of the entity's kind, and
// they mean the same there.
constexpr bool IsOfEveryEntity(int code) {
    return code == 6 || code == 8 || code == 48 || code == 60 || code == 62;
}

// Goes through the groups of a text.
class DxfScanner {
public:
    DxfScanner() = default;
    explicit DxfScanner(std::string_view text) : m_next(text.data()), m_end(text.data() + text.size()) {}

    // The value as it stands in the text. False at the end of the text, and for good at lines that are no
    // group. Comments are left out.
    bool next(DxfItem& item) {
        do {
            if (!readGroup(item)) return false;
        } while (item.code == Comment);
        return true;
    }

    // Ends the text here, as a line does that is no group.
    bool fail() {
        m_isDamaged = true;
        m_end = m_next;
        return false;
    }

    // True once a line was read that is no group.
    bool isDamaged() const { return m_isDamaged; }
    // Lines read so far.
    std::size_t line() const { return m_line; }
    // Bytes still to be read.
    std::size_t left() const { return m_end - m_next; }

private:
    static constexpr int Comment = 999;

    bool readGroup(DxfItem& item) {
        std::string_view code;
        if (!readLine(code)) return false;
        while (!code.empty() && code.front() == ' ') code.remove_prefix(1);
        const auto [end, error] = std::from_chars(code.data(), code.data() + code.size(), item.code);
        for (const char* c = end; c < code.data() + code.size(); ++c)
            if (*c != ' ') return fail();
        if (error != std::errc() || item.code < 0 || item.code > 1071) return fail();
        return readLine(item.text) || fail();
    }

    bool readLine(std::string_view& line) {
        if (m_next == m_end) return false;
        const char* const end = static_cast<const char*>(std::memchr(m_next, '\n', m_end - m_next));
        line = std::string_view(m_next, (end ? end : m_end) - m_next);
        if (line.ends_with('\r')) line.remove_suffix(1);
        m_next = end ? end + 1 : m_end;
        ++m_line;
        return true;
    }

    const char* m_next = nullptr;
    const char* m_end = nullptr;
    std::size_t m_line = 0;
    bool m_isDamaged = false;
};

// Adds a group whose value needs no change.
void AppendGroup(std::string& out, int code, std::string_view value);
void AppendGroup(std::string& out, int code, std::int64_t value);
// The shortest form that gives the same number when read.
void AppendGroup(std::string& out, int code, double value);
void AppendHandle(std::string& out, int code, AcDbHandle handle);
// In capitals: other programs compare handles as texts.
std::string HandleText(AcDbHandle handle);

// Whether a text, or a whole file, that should be in a code page is in UTF-8 all the same: many programs
// write that whatever page the file names. A few bytes of a page can look like UTF-8 by chance, and stay what
// they are in the page.
bool IsInUtf8(std::string_view text, CodePage named);

// Letters outside ASCII as a file holds them, or by their number where its code page lacks them: "\U+010D".
// What a later program has added in UTF-8, or to a file in UTF-8 in the page of its machine, is read as such.
std::string LettersToUtf8(std::string_view text, CodePage codePage);

// Texts with line ends, tabs and carets: "^J" stands for a line feed, "^ " for the caret itself.
std::string EscapeText(std::string_view text);
std::string UnescapeText(std::string_view text);
