#include "terrain/files/PointLines.h"

#include "host/text/LeftOut.h"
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
    long number = 0;
    for (const auto line : std::views::split(content, lineEnd)) {
        ++number;
        progress.reach(line.begin() - content.begin());
        const std::string_view text = Trim({line.begin(), line.end()});
        if (text.empty()) continue;
        if (const std::optional<ZeminText> reason = take(text))
            leftOut.Add(*reason, {number, std::string(CutText(text, LongestQuotedLine))});
        else
            ++count;
    }
    for (const auto& [reason, lines, first] : leftOut)
        PrintZeminText(reason, lines, first.number, first.text);
    return count;
}
