/*
 * Pairs a function that writes a number with one that reads it, both going through the same
 * c_RuMnUnits, so that a field accepts what it shows. Both hold the units by reference.
 */
#include "model/values/FieldFormats.h"

#include "model/values/Units.h"

namespace {

template <typename Read>
NumberFormat FormatOf(const c_RuMnUnits& units, UnitFor use, Read read) {
    const auto parse = [read](std::string_view text) -> std::optional<double> {
        std::size_t end = 0;
        const double value = read(text, end);
        // An empty text would pass the test of `end` alone, since 0 bytes of 0 are used and the
        // value is 0. Hence a digit is required as well.
        const bool hasNumber = text.find_first_of("0123456789") != std::string_view::npos;
        return hasNumber && end == text.size() ? std::optional(value) : std::nullopt;
    };
    return {[&units, use](double value) { return units.Format(value, use); }, parse};
}

}  // namespace

NumberFormat GradeFormat(const c_RuMnUnits& units) {
    return FormatOf(units, UnitFor::Slopes, [&units](std::string_view text, std::size_t& end) {
        return units.ParseNaklon(text, end);
    });
}

NumberFormat HeightFormat(const c_RuMnUnits& units) {
    return FormatOf(units, UnitFor::Elevations,
                    [&units](std::string_view text, std::size_t& end) { return units.ParseKota(text, end); });
}
