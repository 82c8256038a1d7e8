/*
 * Pairs a function that shows a number with one that reads it; a format made without a reader gets
 * ParseReal.
 */
#include "platform/os/NumberFormat.h"

#include "platform/os/Format.h"

#include <utility>

// The function holds its own copy of the pattern, so the caller's text may go.
NumberFormat::NumberFormat(const char* pattern)
    : NumberFormat(
          Format([pattern = std::string(pattern)](double value) { return FormatText(pattern, value); })) {}

NumberFormat::NumberFormat(Format show) : NumberFormat(std::move(show), ParseReal) {}

NumberFormat::NumberFormat(Format show, Parse read) : format(std::move(show)), parse(std::move(read)) {}

NumberFormat NumberFormat::Whole() {
    const auto read = [](std::string_view text) -> std::optional<double> {
        const std::optional<std::int64_t> number = ParseInteger(text);
        // 2147483647 is still read, 2147483648 gives none.
        if (!number || !std::in_range<std::int32_t>(*number)) return std::nullopt;
        return static_cast<double>(*number);
    };
    return {[](double value) { return FormatText("%.0lf", value); }, read};
}
