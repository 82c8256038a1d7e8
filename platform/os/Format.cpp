#include "platform/os/Format.h"

#include "platform/os/Text.h"

#include <algorithm>
#include <charconv>
#include <clocale>
#include <cmath>
#include <cstdio>
#include <cstdlib>

namespace {

// Numbers look the same whatever locale the program runs in.
class PointLocale {
public:
    PointLocale() : m_before(uselocale(Get())) {}
    ~PointLocale() { uselocale(m_before); }
    PointLocale(const PointLocale&) = delete;
    PointLocale& operator=(const PointLocale&) = delete;

    static locale_t Get() {
        static const locale_t locale = newlocale(LC_ALL_MASK, "C", nullptr);
        return locale;
    }

private:
    locale_t m_before;
};

// "%-08.3lf" taken apart.
struct Placeholder {
    std::string flags;
    int width = 0;
    int precision = -1;
    int longs = 0;  // how many "l" stand before the letter; sizes matter for negative numbers without sign
    char letter = 0;
};

bool IsOneOf(std::string_view letters, char c) {
    return letters.find(c) != std::string_view::npos;
}

// A library's fault must not print a million blanks.
int TakeNumber(std::string_view& rest) {
    int number = 0;
    for (; !rest.empty() && rest[0] >= '0' && rest[0] <= '9'; rest.remove_prefix(1))
        number = std::min(number * 10 + (rest[0] - '0'), 400);
    return number;
}

// Reads what follows a "%"; the letter stays 0 where that is no placeholder.
Placeholder TakePlaceholder(std::string_view& rest) {
    Placeholder result;
    std::string_view after = rest;
    for (; !after.empty() && IsOneOf("-+ #0", after[0]); after.remove_prefix(1))
        if (!IsOneOf(result.flags, after[0])) result.flags += after[0];
    result.width = TakeNumber(after);
    if (!after.empty() && after[0] == '.') {
        after.remove_prefix(1);
        result.precision = TakeNumber(after);
    }
    if (after.starts_with("I64")) {
        result.longs = 2;
        after.remove_prefix(3);
    }
    for (; !after.empty() && IsOneOf("lhLzjtq", after[0]); after.remove_prefix(1))
        result.longs += after[0] == 'l' ? 1 : after[0] == 'h' ? 0 : 2;
    if (after.empty() || !IsOneOf("diuxXocsSfFeEgGaA", after[0])) return result;
    result.letter = after[0];
    rest = after.substr(1);
    return result;
}

template <typename Value>
std::string Print(const Placeholder& place, const char* size, Value value) {
    const std::string precision = place.precision < 0 ? "" : "." + std::to_string(place.precision);
    const std::string width = place.width > 0 ? std::to_string(place.width) : "";
    const std::string format = "%" + place.flags + width + precision + size + place.letter;
    const PointLocale locale;
    char buffer[1024];  // the longest number has 309 digits and 400 decimals
    const int length = std::snprintf(buffer, sizeof buffer, format.c_str(), value);
    return {buffer, static_cast<std::size_t>(std::clamp(length, 0, static_cast<int>(sizeof buffer) - 1))};
}

std::string PrintText(const Placeholder& place, std::string_view text) {
    if (place.precision >= 0 && IsOneOf("sS", place.letter))
        text = text.substr(0, FirstCharacters(text, place.precision).size());
    const std::size_t length = CountCharacters(text);
    const std::string blanks(std::max<std::size_t>(place.width, length) - length, ' ');
    return IsOneOf(place.flags, '-') ? std::string(text) + blanks : blanks + std::string(text);
}

std::int64_t ToInteger(double value) {
    constexpr double Limit = 9.2e18;
    return std::isnan(value) ? 0 : std::llround(std::clamp(value, -Limit, Limit));
}

std::string PrintInteger(const Placeholder& place, std::int64_t value) {
    if (IsOneOf("di", place.letter)) return Print(place, "ll", static_cast<long long>(value));
    // A negative number without its sign has the 32 bits of its type unless the format asks for more.
    if (value < 0 && value >= INT32_MIN && place.longs < 2) value = static_cast<std::uint32_t>(value);
    return Print(place, "ll", static_cast<unsigned long long>(value));
}

// What is rounded to zero has no sign: nobody is to read an offset of "-0.000".
std::string PrintDecimals(const Placeholder& place, double value) {
    constexpr int UsualDecimals = 6;
    const double smallest = std::pow(10.0, place.precision < 0 ? -UsualDecimals : -place.precision) / 2;
    return Print(place, "", std::abs(value) < smallest ? 0.0 : value);
}

std::string PrintValue(Placeholder place, const FormatValue& value) {
    if (const auto* text = std::get_if<std::string>(&value.Get())) return PrintText(place, *text);

    const auto* integer = std::get_if<std::int64_t>(&value.Get());
    const double real = integer ? static_cast<double>(*integer) : std::get<double>(value.Get());
    if (IsOneOf("fF", place.letter)) return PrintDecimals(place, real);
    if (IsOneOf("eEgGaA", place.letter)) return Print(place, "", real);
    if (place.letter == 'c') return PrintText(place, std::string(1, static_cast<char>(ToInteger(real))));
    if (IsOneOf("sS", place.letter)) {
        place.precision = -1;
        place.letter = integer ? 'd' : 'g';
        return integer ? PrintInteger(place, *integer) : Print(place, "", real);
    }
    return PrintInteger(place, integer ? *integer : ToInteger(real));
}

bool IsBlank(char c) {
    return c == ' ' || (c >= '\t' && c <= '\r');
}

}  // namespace

std::string FormatValues(std::string_view format, std::initializer_list<FormatValue> values) {
    std::string result;
    auto next = values.begin();
    while (!format.empty()) {
        const std::size_t percent = std::min(format.find('%'), format.size());
        result += format.substr(0, percent);
        format.remove_prefix(percent);
        if (format.empty()) break;

        format.remove_prefix(1);
        if (!format.empty() && format[0] == '%') {
            result += '%';
            format.remove_prefix(1);
            continue;
        }
        const Placeholder place = TakePlaceholder(format);
        if (place.letter == 0)
            result += '%';
        else if (next != values.end())
            result += PrintValue(place, *next++);
    }
    return result;
}

std::size_t ScanReal(std::string_view text, double& value) {
    std::size_t start = 0;
    while (start < text.size() && IsBlank(text[start])) ++start;

    // The library also reads "inf" and "nan", which are words here, and knows no "+".
    const bool hasSign = start < text.size() && IsOneOf("+-", text[start]);
    const std::size_t first = start + hasSign;
    if (first >= text.size() || !IsOneOf("0123456789.", text[first])) return 0;
    if (text[start] == '+') ++start;

    const char* begin = text.data() + start;
    double read = 0;
    const auto [end, error] = std::from_chars(begin, text.data() + text.size(), read);
    if (error == std::errc::invalid_argument) return 0;
    if (error == std::errc::result_out_of_range) {
        // Either too small, which is zero, or too large, which is no number that anyone measured.
        read = strtod_l(std::string(begin, end).c_str(), nullptr, PointLocale::Get());
        if (std::isinf(read)) return 0;
    }
    value = read;
    return static_cast<std::size_t>(end - text.data());
}

std::optional<double> ParseReal(std::string_view text) {
    text = Trim(text);
    double value = 0;
    if (text.empty() || ScanReal(text, value) != text.size()) return std::nullopt;
    return value;
}

std::optional<std::int64_t> ParseInteger(std::string_view text) {
    text = Trim(text);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    std::int64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}
