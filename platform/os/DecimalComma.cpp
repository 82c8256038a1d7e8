#include "platform/os/DecimalComma.h"

#include "platform/os/Language.h"

std::string DecimalCommaAdvice(std::string_view typed) {
    const auto isDigit = [&](std::size_t at) {
        return at < typed.size() && typed[at] >= '0' && typed[at] <= '9';
    };
    const std::size_t mark = typed.find_first_of(",.");
    const bool isDecimalComma = mark != std::string_view::npos && typed[mark] == ',' && isDigit(mark - 1) &&
                                isDigit(mark + 1) &&
                                typed.find_first_of(",.", mark + 1) == std::string_view::npos;
    return isDecimalComma ? HostText("Decimals follow a point: 250.6, not 250,6.") : std::string();
}
