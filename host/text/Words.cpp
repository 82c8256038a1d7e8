/*
 * Cuts lines of text into words and, apart from that, into cells, and mends lines whose cells are
 * partly empty. WordStarts alone decides where words begin, and counting, fetching and listing
 * them build on it, so they agree. The cell functions measure a line against the fullest one of
 * its file, which they ask for through a callback and only where the line alone doesn't settle the
 * matter.
 */
#include "host/text/Words.h"

#include "host/text/Characters.h"
#include "platform/os/Format.h"
#include "platform/os/Text.h"

#include <algorithm>
#include <ranges>

namespace {

// The cast keeps bytes from 128 up, as in UTF-8 letters, out of the separators: in a signed char
// they would be negative.
bool IsSeparator(char c) {
    return static_cast<unsigned char>(c) <= ' ' || c == ';';
}

std::vector<std::size_t> WordStarts(std::string_view text) {
    std::vector<std::size_t> starts;
    bool isInWord = false, isQuoted = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (isQuoted) {
            isQuoted = !IsQuote(c);
            // A closing quote ends the word at once, so a letter right behind it starts another:
            // "a"b has the starts 0 and 3. A quote inside a word starts one too: ab"c d" has 0 and
            // 2.
            isInWord = isQuoted;
        } else if (IsSeparator(c)) {
            isInWord = false;
        } else {
            isQuoted = IsQuote(c);
            if (isQuoted || !isInWord) starts.push_back(i);
            isInWord = true;
        }
    }
    return starts;
}

// Between ";" and tabs. The last one ends with the line.
struct Cell {
    std::size_t end;
    bool isEmpty;
};

std::vector<Cell> CellsOf(std::string_view line) {
    std::vector<Cell> cells;
    bool isEmpty = true, isQuoted = false;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const bool endsCell = !isQuoted && (line[i] == ';' || line[i] == '\t');
        if (endsCell) cells.push_back({i, isEmpty});
        // Only spaces leave a cell empty; quotes fill it, even with nothing between them. a;;b has
        // the ends 1, 2 and 4, the second cell empty.
        isEmpty = endsCell || (isEmpty && line[i] == ' ');
        isQuoted ^= IsQuote(line[i]);
    }
    cells.push_back({line.size(), isEmpty});
    return cells;
}

bool IsIndented(std::string_view line) {
    return line.starts_with(' ') || line.starts_with('\t');
}

std::size_t CountFilledCells(std::string_view line) {
    return std::ranges::count(CellsOf(line), false, &Cell::isEmpty);
}

}  // namespace

int CountWords(std::string_view text) {
    return static_cast<int>(WordStarts(text).size());
}

bool GetNthWord(std::string_view text, int n, std::string& word) {
    std::string found;
    const std::vector<std::size_t> starts = WordStarts(text);
    const bool exists = n >= 1 && static_cast<std::size_t>(n) <= starts.size();
    bool isQuoted = false;
    for (std::size_t i = exists ? starts[n - 1] : text.size(); i < text.size(); ++i) {
        const char c = text[i];
        if (IsSeparator(c) && isQuoted) continue;
        if (IsSeparator(c)) break;
        found += c;
        if (IsQuote(c) && isQuoted) break;
        isQuoted = isQuoted || IsQuote(c);
    }
    word = found;
    return exists;
}

std::vector<std::string_view> GetWords(std::string_view text) {
    const auto endsWord = [](char c) { return IsSeparator(c) || IsQuote(c); };
    std::vector<std::string_view> words;
    for (const std::size_t start : WordStarts(text)) {
        const bool isQuoted = IsQuote(text[start]);
        const std::string_view rest = text.substr(start + isQuoted);
        // Without a closing quote the word runs to the end of the text. An empty pair of quotes
        // gives a word of length 0, which keeps its place.
        const auto end =
            isQuoted ? std::ranges::find_if(rest, IsQuote) : std::ranges::find_if(rest, endsWord);
        words.push_back(rest.substr(0, end - rest.begin()));
    }
    return words;
}

FullLine FindFullLine(std::string_view content, char lineEnd, std::size_t mostWords) {
    const auto isNumber = [](std::string_view word) { return ParseReal(word).has_value(); };
    FullLine full;
    for (const auto range : std::views::split(content, lineEnd)) {
        const std::string_view line{range.begin(), range.end()};
        const std::size_t cells = CountFilledCells(Trim(line));
        // Such a line can raise neither number, so its words needn't be parsed.
        if (full.words == mostWords && cells <= full.cells) continue;
        const std::vector<std::string_view> words = GetWords(line);
        if (std::ranges::count_if(words, isNumber) < 3) continue;
        // Compared before full.cells is raised, so the indent is that of the first line with the
        // most cells.
        if (cells > full.cells) full.isIndented = IsIndented(line);
        full.words = std::max(full.words, std::min(words.size(), mostWords));
        full.cells = std::max(full.cells, cells);
    }
    return full;
}

std::string_view WithoutIndent(std::string_view line, const std::function<FullLine()>& fullLine) {
    if (!IsIndented(line)) return line;
    const std::string_view rest = line.substr(std::min(line.find_first_not_of(" \t"), line.size()));
    if (!line.starts_with('\t') || rest.empty()) return rest;
    const FullLine full = fullLine();
    // When full lines have 3 cells and no indent, a tab before two filled cells stays; before
    // three it was only an indent.
    return full.isIndented || CountFilledCells(rest) >= full.cells ? rest : line;
}

std::optional<std::string> FillEmptyCells(std::string_view line, const std::function<FullLine()>& fullLine) {
    std::vector<Cell> cells = CellsOf(line);
    const std::size_t filledCells = std::erase_if(cells, [](const Cell& cell) { return !cell.isEmpty; });
    if (cells.empty()) return std::nullopt;
    // Behind a name and a number, nobody leaves a column between ";" out for good.
    const auto lacksNumberBefore = [&](char separator) {
        return std::ranges::any_of(cells, [&](const Cell& cell) {
            return cell.end < line.size() && line[cell.end] == separator &&
                   CountWords(line.substr(0, cell.end)) >= 2;
        });
    };
    // P1;10;;30 is settled here without the full line: its empty cell ends at 6, behind two words,
    // and the result is P1;10;"";30.
    if (!lacksNumberBefore(';')) {
        const FullLine full = fullLine();
        const bool mayLackCell = line.starts_with('\t') || lacksNumberBefore('\t');
        if (GetWords(line).size() >= full.words && !(mayLackCell && filledCells < full.cells))
            return std::nullopt;
    }
    std::string filled(line);
    // From the back, since each insertion shifts what follows it and would make the later ends
    // wrong.
    for (const Cell& cell : cells | std::views::reverse) filled.insert(cell.end, "\"\"");
    return filled;
}
