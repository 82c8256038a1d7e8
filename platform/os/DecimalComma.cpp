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

std::string WithDecimalSeparator(std::string_view cell, std::string_view separator) {
    constexpr std::string_view Digits = "0123456789";
    const std::size_t first = cell.find_first_of(Digits), point = cell.find_first_not_of(Digits, first);
    if (first == std::string_view::npos || point == std::string_view::npos || cell[point] != '.')
        return std::string(cell);
    const std::string_view sign = cell.substr(0, first);
    const std::size_t end = std::min(cell.find_first_not_of(Digits, point + 1), cell.size());
    const std::string_view unit = cell.substr(end);
    const bool isNumber = (sign.empty() || sign == "-" || sign == "+") && end > point + 1 &&
                          (unit.empty() || unit == "%" || unit == " %");
    std::string text(cell);
    return isNumber ? text.replace(point, 1, separator) : text;
}
