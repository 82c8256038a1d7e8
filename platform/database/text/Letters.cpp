/*
 * Turns a line of text into pen strokes of one face, and tells beforehand how much room they take.
 * MeasureLine and DrawLetters go through the text alike: TextCharacters resolves the codes,
 * LetterOf finds the shape, and x moves on by its advance. Both must keep the same start and
 * steps, or the box no longer fits the strokes. BeginLetters offers that box to the painter, and
 * must give true before DrawLetters is called.
 */
#include "platform/database/text/Letters.h"

#include <algorithm>
#include <charconv>
#include <optional>

namespace {

// The letter table must hold this character, since SearchLetter falls back on it by calling itself
// and would never end otherwise.
constexpr char32_t Unknown = 0xFFFD;

// The blank beside letters, which doesn't belong to a text at its ends.
constexpr double Margin = 3 * LetterUnit;

const Letter& SearchLetter(char32_t character) {
    const auto end = Letters + LetterCount;
    const auto letter = std::lower_bound(
        Letters, end, character, [](const Letter& a, char32_t character) { return a.character < character; });
    return letter != end && letter->character == character ? *letter : SearchLetter(Unknown);
}

const Letter& LetterOf(char32_t character) {
    // Below 127 the index comes straight from the character, so the table must begin with the
    // blank and go on without a gap: 'A' is at 65 - 32 = 33. Control characters count as a blank.
    return character < 127 ? Letters[std::max(character, U' ') - ' '] : SearchLetter(character);
}

// Gives a text's characters one after the other.
class TextCharacters {
public:
    explicit TextCharacters(std::string_view text) : m_rest(text) {}

    // False at the end.
    bool next(char32_t& character) {
        if (m_rest.empty()) return false;
        const char first = m_rest.front();
        if (first < 0 || first == '%' || first == '\\') {
            const std::optional<char32_t> coded = takeCoded();
            character = coded.value_or(0);
            return coded.has_value();
        }
        m_rest.remove_prefix(1);
        character = first;
        return true;
    }

private:
    // Of its own, so that the plain characters of nearly all texts pass quickly.
    std::optional<char32_t> takeCoded() {
        // A third character must be there, as takeCode reads it. Codes for the look give 0 and are
        // passed over, so "%%u%%d" gives the degree sign at once.
        while (m_rest.starts_with("%%") && m_rest.size() > 2)
            if (const char32_t character = takeCode()) return character;
        if (m_rest.empty()) return {};
        if (m_rest.starts_with("\\U+"))
            if (const auto character = takeNumber(3, 4, 16)) return character;
        return takeUtf8();
    }

    // 0 for a code that only changes the look.
    char32_t takeCode() {
        if (const auto character = takeNumber(2, 3, 10)) return *character;
        const char code = m_rest[2] | 0x20;  // in small letters
        if (std::string_view("dcpuok").find(code) == std::string_view::npos) {
            // Three signs stand for one. Before an unknown letter just the first sign is taken, so
            // "%%x" comes out as it is.
            m_rest.remove_prefix(m_rest[2] == '%' ? 3 : 1);
            return '%';
        }
        m_rest.remove_prefix(3);
        return code == 'd' ? U'°' : code == 'c' ? U'⌀' : code == 'p' ? U'±' : 0;
    }

    // A character's number of so many digits after the beginning of its code.
    std::optional<char32_t> takeNumber(std::size_t start, std::size_t digits, int base) {
        if (m_rest.size() < start + digits) return {};
        unsigned number = 0;
        const char* const end = m_rest.data() + start + digits;
        // With a digit missing nothing is taken, and the caller can read the same place in another
        // way.
        if (std::from_chars(m_rest.data() + start, end, number, base).ptr != end) return {};
        m_rest.remove_prefix(start + digits);
        return number;
    }

    char32_t takeUtf8() {
        const auto byteAt = [&](std::size_t i) { return static_cast<unsigned char>(m_rest[i]); };
        const unsigned char lead = byteAt(0);
        const std::size_t length = lead < 0x80 ? 1 : lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : 2;
        if (length == 1 || length > m_rest.size()) {
            m_rest.remove_prefix(1);
            return length == 1 ? lead : Unknown;
        }
        // The lead byte keeps its low 5, 4 or 3 bits for a length of 2, 3 or 4. The degree sign is
        // C2 B0: 0xC2 & 0x1F is 2, and 2 << 6 | 0x30 gives 0xB0.
        char32_t character = lead & (0x7F >> length);
        for (std::size_t i = 1; i < length; ++i) character = character << 6 | (byteAt(i) & 0x3F);
        m_rest.remove_prefix(length);
        return character;
    }

    std::string_view m_rest;
};

}  // namespace

TextSize MeasureLine(std::string_view text) {
    TextSize size;
    double x = -Margin;
    TextCharacters characters(text);
    for (char32_t character; characters.next(character);) {
        const Letter& letter = LetterOf(character);
        if (letter.begin != letter.end) {
            const double bottom = letter.minY * LetterUnit;
            const double top = letter.maxY * LetterUnit;
            // Letters follow to the right, so the first one with strokes settles the left edge.
            if (size.isBlank) size = {0, x + letter.minX * LetterUnit, bottom, 0, top, false};
            size.maxX = std::max(size.maxX, x + letter.maxX * LetterUnit);
            size.minY = std::min(size.minY, bottom);
            size.maxY = std::max(size.maxY, top);
        }
        x += letter.advance * LetterUnit;
    }
    // The margin comes off at both ends: one letter with an advance of 21 has the length 15/21. An
    // empty text would come out negative, hence the 0.
    size.length = std::max(0.0, x - Margin);
    if (size.isBlank) size.maxX = size.length;
    return size;
}

bool BeginLetters(const TextSize& size, const TextLine& line, PlanPainter& painter) {
    static const std::vector<double> fullLine;
    if (size.isBlank || !painter.beginText({line.at(size.minX, size.minY), line.at(size.maxX, size.minY),
                                            line.at(size.maxX, size.maxY), line.at(size.minX, size.maxY)}))
        return false;
    painter.setDashes(fullLine);
    return true;
}

void DrawLetters(std::string_view text, const TextLine& line, PlanPainter& painter) {
    // Kept from call to call, so two threads must not draw letters at once.
    static BulgePath stroke;
    double x = -Margin;
    TextCharacters characters(text);
    for (char32_t character; characters.next(character);) {
        const Letter& letter = LetterOf(character);
        stroke.clear();
        for (int i = letter.begin; i < letter.end; ++i) {
            const LetterPoint& point = LetterPoints[i];
            // A stroke reaches the painter only at its PenUp; points after a letter's last one
            // would be lost.
            if (point.x != PenUp.x) {
                stroke.push_back({line.at(x + point.x * LetterUnit, point.y * LetterUnit), 0});
                continue;
            }
            painter.path(stroke, false);
            stroke.clear();
        }
        x += letter.advance * LetterUnit;
    }
}
