#pragma once

#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

// One value for a placeholder of FormatText.
class FormatValue {
public:
    template <std::integral T>
    FormatValue(T value) : m_value(static_cast<std::int64_t>(value)) {}
    template <std::floating_point T>
    FormatValue(T value) : m_value(static_cast<double>(value)) {}
    FormatValue(const char* text) : m_value(std::string(text ? text : "")) {}
    FormatValue(std::string_view text) : m_value(std::string(text)) {}
    FormatValue(const std::string& text) : m_value(text) {}

    const std::variant<std::int64_t, double, std::string>& Get() const { return m_value; }

private:
    std::variant<std::int64_t, double, std::string> m_value;
};

// Fills the placeholders of a format ("%d", "%ld", "%s", "%.3lf", "%%" and the like) with the values in
// order. Formats also come from language libraries, so each placeholder is checked against its value: a
// number of the other kind is converted, a text stands as it is, a missing value leaves nothing. The
// decimal separator is always a point.
std::string FormatValues(std::string_view format, std::initializer_list<FormatValue> values);

template <typename... Values>
std::string FormatText(std::string_view format, const Values&... values) {
    return FormatValues(format, {FormatValue(values)...});
}

// Reads the number at the beginning of a text, after blanks, with a decimal point whatever the locale.
// Gives the number of characters taken, 0 when there is no number (value is then left alone).
std::size_t ScanReal(std::string_view text, double& value);

// The number when the whole text, blanks at its ends aside, is one.
std::optional<double> ParseReal(std::string_view text);
std::optional<std::int64_t> ParseInteger(std::string_view text);
