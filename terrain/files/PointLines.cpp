/*
 * Loads a whole text file, splits it into lines and hands those that aren't blank to the caller's
 * function. Refused lines are gathered by reason and told after the last line, with the first of
 * them quoted. QuotePointLine reads the file anew and counts its lines in the same way, so a
 * number from one fits the other.
 */
#include "terrain/files/PointLines.h"

#include "host/text/LeftOut.h"
#include "host/text/Words.h"
#include "platform/os/Files.h"
#include "platform/os/JobMeter.h"
#include "platform/os/Text.h"
#include "terrain/application/TerrainPrompts.h"

#include <ranges>

namespace {

constexpr std::size_t LongestQuotedLine = 80;  // bytes; enough to know it by
constexpr std::size_t MostWords = 5;           // name, x, y, z and description

struct FileLine {
    long number;
    std::string text;
};

// Some old instruments end their lines with a carriage return alone.
char LineEndOf(std::string_view content) {
    // Lines that end with both characters are split at the line feed; ReadPointLines then takes
    // off the carriage return.
    return content.find('\n') == std::string_view::npos ? '\r' : '\n';
}

std::string Quote(std::string_view line) {
    return std::string(CutText(Trim(line), LongestQuotedLine));
}

}  // namespace

std::int64_t ReadPointLines(std::string_view path, const TakePointLine& take) {
    std::string content;
    if (ReadFile(path, content) != FileCause::None) {
        PrintZeminText(ZeminText::CannotOpenOrCreate);
        return 0;
    }
    content = TextOfFile(content);

    const char lineEnd = LineEndOf(content);
    JobMeter progress = MeterOfFile(path, content.size());
    std::int64_t count = 0;
    LeftOut<ZeminText, FileLine> leftOut;
    std::optional<FullLine> fullest;
    // Searches the whole content, so it is put off until a line needs it and then kept for the
    // others.
    const auto fullLine = [&] {
        if (!fullest) fullest = FindFullLine(content, lineEnd, MostWords);
        return *fullest;
    };
    long number = 0;
    for (const auto range : std::views::split(content, lineEnd)) {
        // Counted before blank lines are skipped, so that the number is the line's place in the
        // file.
        ++number;
        progress.reach(range.begin() - content.begin());
        std::string_view line{range.begin(), range.end()};
        if (line.ends_with('\r')) line.remove_suffix(1);
        if (Trim(line).empty()) continue;
        const std::string_view cells = WithoutIndent(line, fullLine);
        // Holds the text that `take` may be given a view of. The view ends with this round, so
        // `take` has to copy what it keeps.
        const std::optional<std::string> filled = FillEmptyCells(cells, fullLine);
        if (const std::optional<ZeminText> reason = take(filled ? *filled : cells, number))
            leftOut.Add(*reason, {number, Quote(line)});
        else
            ++count;
    }
    for (const auto& [reason, lines, first] : leftOut)
        PrintZeminText(reason, lines, first.number, first.text);
    return count;
}

std::string QuotePointLine(std::string_view path, long number) {
    std::string content;
    ReadFile(path, content);
    content = TextOfFile(content);
    // A number below 1 or behind the last line gives an empty text.
    for (const auto range : std::views::split(content, LineEndOf(content)))
        if (--number == 0) return Quote({range.begin(), range.end()});
    return {};
}
