#include "platform/editor/input/TypedValues.h"

#include "platform/os/Format.h"
#include "platform/os/Text.h"

#include <cmath>
#include <numbers>

namespace {

// Takes a number and the character after it from the beginning of the text; false, with nothing changed, when
// they aren't there.
bool TakeNumber(std::string_view& text, double& number, char after) {
    double read = 0;
    const std::size_t length = ScanReal(text, read);
    if (length == 0 || length >= text.size() || text[length] != after) return false;
    number = read;
    text.remove_prefix(length + 1);
    return true;
}

}  // namespace

std::optional<AcGePoint3d> ReadPoint(std::string_view text, const AcGePoint3d& base) {
    text = Trim(text);
    const bool fromBase = text.starts_with('@');
    if (fromBase) text.remove_prefix(1);

    std::string_view rest = text;
    double length = 0;
    if (fromBase && TakeNumber(rest, length, '<')) {
        const std::optional<double> angle = ReadAngle(rest);
        if (!angle) return std::nullopt;
        return base + AcGeVector3d{length * std::cos(*angle), length * std::sin(*angle), 0};
    }

    AcGeVector3d typed;
    if (!TakeNumber(text, typed.x, ',')) return std::nullopt;
    if (TakeNumber(text, typed.y, ',')) {
        const std::optional<double> z = ParseReal(text);
        if (!z) return std::nullopt;
        typed.z = *z;
    } else {
        const std::optional<double> y = ParseReal(text);
        if (!y) return std::nullopt;
        typed.y = *y;
    }
    return (fromBase ? base : AcGePoint3d()) + typed;
}

std::optional<double> ReadAngle(std::string_view text) {
    text = Trim(text);
    const bool negative = text.starts_with('-');
    if (negative) text.remove_prefix(1);
    if (text.empty() || text[0] == '-' || text[0] == '+') return std::nullopt;

    double degrees = 0;
    if (const std::optional<double> plain = ParseReal(text)) {
        degrees = *plain;
    } else {
        double minutes = 0, seconds = 0;
        if (!TakeNumber(text, degrees, 'd')) return std::nullopt;
        TakeNumber(text, minutes, '\'');
        TakeNumber(text, seconds, '"');
        if (!text.empty()) return std::nullopt;
        degrees += minutes / 60 + seconds / 3600;
    }
    return (negative ? -degrees : degrees) * (std::numbers::pi / 180);
}
