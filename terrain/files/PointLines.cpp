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

}  // namespace

std::int64_t ReadPointLines(std::string_view path, const TakePointLine& take) {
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
    std::optional<FullLine> fullest;
    const auto fullLine = [&] {
        if (!fullest) fullest = FindFullLine(content, lineEnd, MostWords);
        return *fullest;
    };
    long number = 0;
    for (const auto range : std::views::split(content, lineEnd)) {
        ++number;
        progress.reach(range.begin() - content.begin());
        std::string_view line{range.begin(), range.end()};
        if (line.ends_with('\r')) line.remove_suffix(1);
        const std::string_view text = Trim(line);
        if (text.empty()) continue;
        const std::string_view cells = WithoutIndent(line, fullLine);
        const std::optional<std::string> filled = FillEmptyCells(cells, fullLine);
        if (const std::optional<ZeminText> reason = take(filled ? *filled : cells, number))
            leftOut.Add(*reason, {number, std::string(CutText(text, LongestQuotedLine))});
        else
            ++count;
    }
    for (const auto& [reason, lines, first] : leftOut)
        PrintZeminText(reason, lines, first.number, first.text);
    return count;
}
