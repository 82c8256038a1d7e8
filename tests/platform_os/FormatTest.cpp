/*
 * Checks FormatText, a printf-like formatter that goes by the types of its values, and the readers
 * ScanReal, ParseReal and ParseInteger. Formats may come from outside the program, so a mismatch
 * with the values must still give bounded, readable text. ScanReal reads a number at the start of
 * a text, while the Parse functions accept nothing but blanks around it.
 */
#include "platform/os/Format.h"

#include <gtest/gtest.h>

#include <cstdint>
#include <limits>

TEST(Format, FillsPlaceholders) {
    EXPECT_EQ(FormatText("\nObrisano %d tock.", 5), "\nObrisano 5 tock.");
    EXPECT_EQ(FormatText("%s <%.3lf>:", "Kota", 12.34567), "Kota <12.346>:");
    EXPECT_EQ(FormatText("%d_%ld_%I64d", 1, 2L, std::int64_t{1} << 40), "1_2_1099511627776");
    EXPECT_EQ(FormatText("%05d|%-5d|%+.1f|%5.2f", 42, 42, 1.0, 3.14159), "00042|42   |+1.0| 3.14");
    EXPECT_EQ(FormatText("%u %x", -1, -1), "4294967295 ffffffff");
    // A value that rounds to zero loses its minus sign: -0.0004 becomes 0.000, while -0.0006 still
    // rounds to -0.001.
    EXPECT_EQ(FormatText("%.3lf %.3lf %.0lf %lf", -0.0004, -0.0006, -0.4, -0.0), "0.000 -0.001 0 0.000000");
    // 301 digits, the point and six decimals.
    EXPECT_EQ(FormatText("%lf", 1e300).size(), 308u);
    EXPECT_EQ(FormatText("100%% in 5%", 1), "100% in 5%");
}

// Formats of a language library may not fit the values that the program has for them.
TEST(Format, SurvivesFormatsThatDoNotFitTheirValues) {
    EXPECT_EQ(FormatText("%s", 5), "5");
    EXPECT_EQ(FormatText("%s %s", 2.5, "a"), "2.5 a");
    EXPECT_EQ(FormatText("%d", 2.9999999), "3");
    EXPECT_EQ(FormatText("%.2f", 3), "3.00");
    EXPECT_EQ(FormatText("%d", "ime"), "ime");
    // Placeholders without a value become empty, and surplus values are ignored.
    EXPECT_EQ(FormatText("[%s][%d][%f]", "a"), "[a][][]");
    EXPECT_EQ(FormatText("a", 1, 2), "a");
    EXPECT_EQ(FormatText("%n%*d%", 1, 2), "%n%*d%");
    // Infinity has no integer form, so it is held at a limit just below the largest 64-bit
    // integer.
    EXPECT_EQ(FormatText("%d", std::numeric_limits<double>::infinity()), "9200000000000000000");
    EXPECT_LE(FormatText("%999999999d", 1).size(), 1000u);
    EXPECT_LE(FormatText("%.999999999f", 1e308).size(), 1100u);
    EXPECT_LE(FormatText("%999999999s", "a").size(), 1000u);
}

TEST(Format, MeasuresTextsInCharacters) {
    // In UTF-8 these letters take two bytes each. Counted in bytes, the padding would be too short
    // and the precision could cut a letter in half.
    EXPECT_EQ(FormatText("%5s|%-5s|%.3s", "čš", "čš", "čšžđ"), "   čš|čš   |čšž");
}

TEST(Format, ReadsNumbers) {
    struct Case {
        const char* text;
        std::size_t taken;
        double value;
    };
    // The count includes leading blanks, as in the 6 for "  -3e2". Reading stops where the number
    // ends, so 0x10 gives just its 0, and an exponent without digits isn't taken.
    for (const auto& [text, taken, expected] :
         {Case{"12.5 m", 4, 12.5}, Case{"  -3e2,4", 6, -300}, Case{"+7", 2, 7}, Case{".5", 2, 0.5},
          Case{"5.", 2, 5}, Case{"1e-400", 6, 0}, Case{"0x10", 1, 0}, Case{"5e", 1, 5}}) {
        double value = -1;
        EXPECT_EQ(ScanReal(text, value), taken) << text;
        EXPECT_EQ(value, expected) << text;
    }
    // On failure nothing is taken and the value keeps what it held. Overflow counts as failure,
    // whereas 1e-400 above is read as 0.
    for (const char* text : {"", " ", "-", "+-5", "--5", "nan", "inf", "-inf", "m", ".", "-.", "1e999"}) {
        double value = 42;
        EXPECT_EQ(ScanReal(text, value), 0u) << text;
        EXPECT_EQ(value, 42) << text;
    }
}

TEST(Format, ReadsWholeTextsOnly) {
    EXPECT_EQ(ParseReal(" 5.25\r"), 5.25);
    EXPECT_FALSE(ParseReal("5,25"));
    EXPECT_FALSE(ParseReal(""));
    EXPECT_EQ(ParseInteger(" +17 "), 17);
    EXPECT_EQ(ParseInteger("-17"), -17);
    // A number too large for the integer type is refused, not clamped.
    for (const char* text : {"", "+", "-", "+-1", "1.5", "1a", "9999999999999999999"})
        EXPECT_FALSE(ParseInteger(text)) << text;
}
