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

struct FileLine {
    long number;
    std::string text;
};

std::string_view WithoutIndent(std::string_view line) {
    const std::size_t begin = std::min(line.find_first_not_of(" \t"), line.size());
    const std::size_t end = line.ends_with('\r') ? line.size() - 1 : line.size();
    return begin < end ? line.substr(begin, end - begin) : std::string_view();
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
    std::optional<std::size_t> fullest;
    const auto wordsOfFullest = [&] {
        if (!fullest) fullest = WordsOfFullest(content, lineEnd);
        return *fullest;
    };
    long number = 0;
    for (const auto line : std::views::split(content, lineEnd)) {
        ++number;
        progress.reach(line.begin() - content.begin());
        const std::string_view text = Trim({line.begin(), line.end()});
        if (text.empty()) continue;
        const std::string_view cells = WithoutIndent({line.begin(), line.end()});
        const std::optional<std::string> filled = FillEmptyCells(cells, wordsOfFullest);
        if (const std::optional<ZeminText> reason = take(filled ? *filled : cells))
            leftOut.Add(*reason, {number, std::string(CutText(text, LongestQuotedLine))});
        else
            ++count;
    }
    for (const auto& [reason, lines, first] : leftOut)
        PrintZeminText(reason, lines, first.number, first.text);
    return count;
}
