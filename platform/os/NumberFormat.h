#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

// How a number is shown to the user and read back from what he types. A unit is such a pair.
struct NumberFormat {
    using Format = std::function<std::string(double)>;
    // Gets a text without blanks at its ends. None unless all of it is a number.
    using Parse = std::function<std::optional<double>(std::string_view)>;

    // A plain number, shown by a format of FormatText: "%.2lf".
    NumberFormat(const char* pattern);
    // A plain number, shown by the function.
    explicit NumberFormat(Format show);
    NumberFormat(Format show, Parse read);

    // A whole number of 32 bits.
    static NumberFormat Whole();

    Format format;
    Parse parse;
};
