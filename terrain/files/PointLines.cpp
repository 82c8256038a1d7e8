#include "terrain/files/PointLines.h"

#include "host/text/Characters.h"
#include "host/text/LeftOut.h"
#include "host/text/Words.h"
#include "platform/os/Files.h"
#include "platform/os/JobMeter.h"
#include "platform/os/Text.h"
#include "terrain/application/TerrainPrompts.h"

#include <ranges>

namespace {

constexpr std::size_t LongestQuotedLine = 80;  // bytes; enough to know it by

struct FileLine {
    long number;
    std::string text;
};

std::string_view WithoutIndent(std::string_view line) {
    const std::size_t begin = std::min(line.find_first_not_of(" \t"), line.size());
    const std::size_t end = line.ends_with('\r') ? line.size() - 1 : line.size();
    return begin < end ? line.substr(begin, end - begin) : std::string_view();
}

// The ends of the cells between ";" and tabs that hold nothing. The last one ends with the line.
std::vector<std::size_t> EmptyCells(std::string_view line) {
    std::vector<std::size_t> ends;
    bool isEmpty = true, isQuoted = false;
    for (std::size_t i = 0; i < line.size(); ++i) {
        const bool endsCell = !isQuoted && (line[i] == ';' || line[i] == '\t');
        if (endsCell && isEmpty) ends.push_back(i);
        isEmpty = endsCell || (isEmpty && line[i] == ' ');
        isQuoted ^= IsQuote(line[i]);
    }
    if (isEmpty) ends.push_back(line.size());
    return ends;
}

// How many words the fullest of a file's points has: at most name, x, y, z and description.
std::size_t WordsOfFullest(std::string_view content, char lineEnd) {
    constexpr std::size_t Most = 5;
    std::size_t fullest = 0;
    for (const auto line : std::views::split(content, lineEnd)) {
        const std::vector<std::string_view> words = GetWords({line.begin(), line.end()});
        if (words.size() <= fullest) continue;
        const auto isNumber = [](std::string_view word) { return ParseReal(word).has_value(); };
        if (std::ranges::count_if(words, isNumber) >= 3) fullest = std::min(words.size(), Most);
        if (fullest == Most) break;
    }
    return fullest;
}

// Lets what stands behind an empty cell not take its place. Several tabs may only line up columns, and a ";"
// may end each line: then the line has as many words as the others.
class CellKeeper {
public:
    CellKeeper(std::string_view content, char lineEnd) : m_content(content), m_lineEnd(lineEnd) {}

    // With "" in the empty cells of a line that lacks something.
    std::string_view fill(std::string_view line) {
        const std::vector<std::size_t> cells = EmptyCells(line);
        const auto lacksNumber = [&](std::size_t end) {
            return end < line.size() && line[end] == ';' && CountWords(line.substr(0, end)) >= 2;
        };
        if (cells.empty() || (std::ranges::none_of(cells, lacksNumber) && GetWords(line).size() >= fullest()))
            return line;
        m_filled = line;
        for (const std::size_t end : cells | std::views::reverse) m_filled.insert(end, "\"\"");
        return m_filled;
    }

private:
    std::size_t fullest() {
        if (!m_fullest) m_fullest = WordsOfFullest(m_content, m_lineEnd);
        return *m_fullest;
    }

    std::string_view m_content;
    char m_lineEnd;
    std::optional<std::size_t> m_fullest;
    std::string m_filled;
};

}  // namespace

std::int64_t ReadPointLines(std::string_view path,
                            const std::function<std::optional<ZeminText>(std::string_view line)>& take) {
    std::string content;
    if (ReadFile(path, content) != FileCause::None) {
        PrintZeminText(ZeminText::CannotOpenOrCreate);
        return 0;
    }
    content = TextOfFile(content);

    // Some old instruments end their lines with a carriage return alone.
    const char lineEnd = content.find('\n') == std::string::npos ? '\r' : '\n';
    JobMeter progress = MeterOfFile(path, content.size());
    std::int64_t count = 0;
    LeftOut<ZeminText, FileLine> leftOut;
    CellKeeper cells(content, lineEnd);
    long number = 0;
    for (const auto line : std::views::split(content, lineEnd)) {
        ++number;
        progress.reach(line.begin() - content.begin());
        const std::string_view text = Trim({line.begin(), line.end()});
        if (text.empty()) continue;
        if (const std::optional<ZeminText> reason =
                take(cells.fill(WithoutIndent({line.begin(), line.end()}))))
            leftOut.Add(*reason, {number, std::string(CutText(text, LongestQuotedLine))});
        else
            ++count;
    }
    for (const auto& [reason, lines, first] : leftOut)
        PrintZeminText(reason, lines, first.number, first.text);
    return count;
}
