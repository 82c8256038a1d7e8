/*
 * Splits the text at its first colon and parses both halves as numbers: "1:1.5" gives rise 1 and
 * run 1.5.
 */
#include "road/ui/constants/SlopeText.h"

#include "platform/os/Format.h"

std::optional<SlopeRatio> ParseSlopeRatio(std::string_view text) {
    const std::size_t colon = text.find(':');
    if (colon == std::string_view::npos) return std::nullopt;
    const std::optional<double> rise = ParseReal(text.substr(0, colon)),
                                run = ParseReal(text.substr(colon + 1));
    return rise && run ? std::optional(SlopeRatio{*rise, *run}) : std::nullopt;
}
