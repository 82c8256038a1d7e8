/*
 * Spoils bytes or text at random places and returns a description of the changes, so that a
 * failing case can be told from its trace. Records get bytes, counts or reals replaced, and texts
 * get characters, lines or numbers replaced; both may instead be cut short. All chance comes from
 * the Dice passed in, and the order of its calls decides the outcome: an added or moved call
 * changes what a seed produces.
 */
#include "tests/walk/Damage.h"

#include "platform/os/Format.h"

#include <cmath>
#include <cstring>
#include <limits>

namespace {

template <typename Value>
Value ValueAt(const std::string& record, std::size_t at) {
    // Stays zero where the value would reach past the end. A field may start at any byte, hence
    // memcpy.
    Value value{};
    if (at + sizeof value <= record.size()) std::memcpy(&value, &record[at], sizeof value);
    return value;
}

// Records don't say where their fields are, so this looks for bytes that read like one.
template <typename Value>
std::size_t AnyField(const std::string& record, std::size_t start, std::size_t size, Dice& dice, double least,
                     double most) {
    std::size_t at = start;
    // After 200 misses the last place tried is used, fitting or not. A NaN fails both comparisons
    // and is passed over.
    for (int tries = 0; tries < 200; ++tries) {
        at = start + dice.Below(size);
        const double magnitude = std::abs(double(ValueAt<Value>(record, at)));
        if (magnitude >= least && magnitude <= most) break;
    }
    return at;
}

template <typename Value>
std::string Replace(std::string& record, std::size_t at, Value value) {
    // A value that would hang over the end is left out, so the record keeps its length and the
    // description stays empty.
    if (at + sizeof value > record.size()) return {};
    const Value before = ValueAt<Value>(record, at);
    std::memcpy(&record[at], &value, sizeof value);
    return FormatText(" %zu: %.10g to %.10g;", at, double(before), double(value));
}

double AnyReal(double before, Dice& dice) {
    using Limits = std::numeric_limits<double>;
    const double size = dice.Any({0.0, 1e-300, 1e-9, 1e7, 3e9, 1e17, 1e300, Limits::max(), Limits::infinity(),
                                  Limits::quiet_NaN(), before, before * 3, before + 1});
    return dice.OneIn(3) ? -size : size;
}

std::int32_t AnyCount(std::int32_t before, Dice& dice) {
    using Limits = std::numeric_limits<std::int32_t>;
    // A count of 5 can become 4 or 7 by one flipped bit, or 2 by halving.
    return dice.Any(
        {0, -1, 1, 2, before ^ 1, before ^ 2, before / 2, 255, 1 << 20, Limits::max(), Limits::min()});
}

std::string Cut(std::string& bytes, std::size_t size) {
    bytes.resize(size);
    return FormatText(" cut at %zu;", size);
}

std::string DamageLine(std::string& text, Dice& dice) {
    const std::size_t at = dice.Below(text.size());
    if (dice.OneIn(5)) return Replace(text, at, static_cast<unsigned char>(dice.Below(256)));
    if (dice.OneIn(5)) {
        // On the first line rfind gives npos, and adding 1 wraps it to 0. For a last line that
        // follows others but has no newline, the length wraps to a huge value, which substr cuts
        // to the rest.
        const std::size_t start = text.rfind('\n', at) + 1;
        const std::string line = text.substr(start, text.find('\n', start) + 1 - start);
        text.replace(start, line.size(), dice.OneIn(2) ? "" : line + line);
        return FormatText(" line at %zu;", start);
    }
    constexpr const char* OfNumbers = "0123456789.-";
    const std::size_t digit = text.find_first_of(OfNumbers, at);
    if (digit == std::string::npos) return {};
    // Goes back to the start of the number that `at` fell into: in "x=12.5 y" a hit on the decimal
    // point gives start 2, and all of 12.5 is replaced.
    const std::size_t start = text.find_last_not_of(OfNumbers, digit) + 1;
    const std::string number =
        dice.Any<std::string>({"0", "-1", "2", "0.000000001", "10000000", "-4294967297", "1e300", "1e999",
                               "nan", "", std::string(300, '9')});
    text.replace(start, text.find_first_not_of(OfNumbers, start) - start, number);
    return FormatText(" %zu: %.12s;", start, number);
}

}  // namespace

std::string DamageRecord(std::string& record, std::size_t start, std::size_t size, Dice& dice) {
    // The cut drops everything behind it, also what follows the range.
    if (dice.OneIn(15)) return Cut(record, start + dice.Below(size));
    std::string done;
    for (int places = 1 + dice.Below(3); places > 0; --places) {
        // Of 18 places about 3 become random bytes, 5 counts and 10 reals, since the second roll
        // is made only when the first fails.
        if (dice.OneIn(6)) {
            const std::size_t at = start + dice.Below(size);
            done += Replace(record, at, static_cast<unsigned char>(dice.Below(256)));
        } else if (dice.OneIn(3)) {
            const std::size_t at = AnyField<std::int32_t>(record, start, size, dice, 1, 200);
            done += Replace(record, at, AnyCount(ValueAt<std::int32_t>(record, at), dice));
        } else {
            const std::size_t at = AnyField<double>(record, start, size, dice, 1e-3, 1e6);
            done += Replace(record, at, AnyReal(ValueAt<double>(record, at), dice));
        }
    }
    return done;
}

std::string DamageText(std::string& text, Dice& dice) {
    if (dice.OneIn(8)) return Cut(text, dice.Below(text.size()));
    std::string done;
    for (int places = 1 + dice.Below(3); places > 0 && !text.empty(); --places)
        done += DamageLine(text, dice);
    return done;
}
