#include "host/text/NumberText.h"

#include <charconv>
#include <cmath>

namespace {

// The standard library rounds a value that lies exactly halfway between two texts to the even digit, so such
// a value is moved a hair away from zero. It is an odd multiple of 1 / (2 * 10^decimals), which binary digits
// hold only as an odd multiple of 1 / 2^(decimals + 1).
double AwayFromHalf(double value, int decimals) {
    const double halves = std::ldexp(value, decimals + 1);
    return std::abs(std::fmod(halves, 2)) == 1 ? std::nextafter(value, std::copysign(INFINITY, value))
                                               : value;
}

}  // namespace

std::string& FormatDouble(double value, int decimals, bool trimZeros, bool trimPoint, std::string& out) {
    char digits[400];
    const auto end = std::to_chars(digits, digits + sizeof digits, AwayFromHalf(value, decimals),
                                   std::chars_format::fixed, decimals);
    out.assign(digits, end.ptr);
    const bool isZero = out.find_first_not_of("-0.") == std::string::npos;
    if (isZero && out.front() == '-') out.erase(0, 1);

    const std::size_t point = out.find('.');
    if (!trimZeros || point == std::string::npos) return out;
    if (trimPoint && out.find_first_not_of('0', point + 1) == std::string::npos) return out.erase(point);
    return TrimTrailingZeros(out);
}

std::string& TrimTrailingZeros(std::string& text) {
    const std::size_t point = text.find('.');
    if (point == std::string::npos || text.size() < point + 3) return text;
    const std::size_t firstToGo = point + 2;
    std::size_t end = text.find_first_not_of("0123456789", firstToGo);
    if (end == std::string::npos) end = text.size();
    std::size_t cut = end;
    while (cut > firstToGo && text[cut - 1] == '0') --cut;
    return cut < end ? text.erase(cut) : text;
}

double RoundToFactor(double value, double factor) {
    return std::round(value * factor) / factor;
}
