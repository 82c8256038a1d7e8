/*
 * Checks the conversion between UTF-8 and other encodings, and the text functions built on it:
 * cutting, comparing, trimming and the decimal separator of spreadsheets. The system code page is
 * shared by the whole process, and the expected bytes are those of CP1250, so a test that changes
 * it has to set it back.
 */
#include "platform/os/Text.h"

#include "platform/os/DecimalComma.h"

#include <gtest/gtest.h>

#include <map>

TEST(Text, ConvertsCodePagesBothWays) {
    struct Case {
        const char* utf8;
        const char* bytes;
    };
    // The second literal is split after F0, because the "e" that follows is a hexadecimal digit
    // and would become part of the escape.
    for (const auto& [utf8, bytes] : {Case{"Črta šivanja", "\xC8rta \x9Aivanja"}, Case{"Đurđevac €",
                                                                                       "\xD0ur\xF0"
                                                                                       "evac \x80"}}) {
        EXPECT_EQ(FromUtf8(utf8, CodePage::System), bytes);
        EXPECT_EQ(ToUtf8(bytes, CodePage::System), utf8);
    }
    // Longer than the converter's buffer, with characters across its end.
    std::string longText, longBytes;
    // Gives 15,000 bytes of UTF-8 and 10,000 bytes in the code page.
    for (int i = 0; i < 5000; ++i) longText += "ač", longBytes += "a\xE8";
    EXPECT_EQ(ToUtf8(longBytes, CodePage::System), longText);
    EXPECT_EQ(FromUtf8(longText, CodePage::System), longBytes);
}

TEST(Text, TellsTheCodePageOfATextFile) {
    // C8 followed by "r" isn't valid UTF-8, so the first content is read in the system code page.
    // The mark at the start of the third is dropped.
    for (const char* content : {"\xC8rta", "Črta", "\uFEFFČrta"}) EXPECT_EQ(TextOfFile(content), "Črta");
}

TEST(Text, ReadsUtf16WithAndWithoutItsMark) {
    const std::u16string text = u"\uFEFF1\tč\r\n";
    std::string little, big;
    for (const char16_t unit : text) {
        // "č" is U+010D, the one letter here whose high byte isn't zero, so swapped bytes would
        // show.
        little += {static_cast<char>(unit & 0xFF), static_cast<char>(unit >> 8)};
        big += {static_cast<char>(unit >> 8), static_cast<char>(unit & 0xFF)};
    }
    // Without the first two bytes, the mark, the byte order has to be told from the content.
    for (const std::string& content : {little, big, little.substr(2), big.substr(2)})
        EXPECT_EQ(TextOfFile(content), "1\tč\r\n");
    // The odd byte at the end is half a unit and gives one replacement character.
    EXPECT_EQ(TextOfFile(little + "x"), "1\tč\r\n\uFFFD") << "cut short";
}

TEST(Text, MarksWhatCannotBeConverted) {
    EXPECT_EQ(ToUtf8("a\x81z", CodePage::System), "a\uFFFDz");
    EXPECT_EQ(ToUtf8("a\xFFz", CodePage::Utf8), "a\uFFFDz");
    EXPECT_EQ(ToUtf8("cut \xC4", CodePage::Utf8), "cut \uFFFD");
    // Each character that the code page lacks gives one question mark, however many bytes it had.
    EXPECT_EQ(FromUtf8("ž中😀z", CodePage::System), "\x9E??z");
}

TEST(Text, ChangesTheSystemCodePageOnlyToAKnownOne) {
    // A refused name must leave the former page in use.
    EXPECT_FALSE(SetSystemCodePage("no such page"));
    EXPECT_EQ(ToUtf8("\xE8", CodePage::System), "č");
    EXPECT_TRUE(SetSystemCodePage("CP1252"));
    EXPECT_EQ(ToUtf8("\xE8", CodePage::System), "è");
    EXPECT_TRUE(SetSystemCodePage("CP1250"));
    EXPECT_EQ(FromUtf8("č", CodePage::System), "\xE8");
}

TEST(Text, CutsBetweenCharacters) {
    // The word has 6 bytes with "č" in the third and fourth: 5 bytes end after "k", while 3 would
    // end inside "č".
    EXPECT_EQ(CutText("točka", 5), "točk");
    EXPECT_EQ(CutText("točka", 3), "to");
    EXPECT_EQ(CutText("točka", 99), "točka");
    EXPECT_EQ(CutText("😀", 3), "");
    // A character has at most three continuation bytes, so the cut goes back no further than from
    // 5 to 2.
    EXPECT_EQ(CutText("\x80\x80\x80\x80\x80\x80", 5).size(), 2u);  // no text at all: not cut to nothing
}

TEST(Text, ComparesNamesWithoutCase) {
    EXPECT_EQ(UpperCase("Os ceste š-1"), "OS CESTE Š-1");
    EXPECT_EQ(LowerCase("ČRTA"), "črta");
    EXPECT_TRUE(EqualsNoCase("Žabnica", "žABNICA"));
    EXPECT_FALSE(EqualsNoCase("Žabnica", "Žabnic"));
    // Invalid bytes must still differ, though a conversion would turn both into the same mark.
    EXPECT_FALSE(EqualsNoCase("\xFF", "\xFE"));

    std::map<std::string, int, LessNoCase> names{{"Zemin", 1}, {"Črta", 2}};
    // The lookup takes a string_view directly, so the comparison has to accept mixed types.
    EXPECT_EQ(names.count(std::string_view("ZEMIN")), 1u);
    EXPECT_FALSE(names.emplace("čRTA", 3).second);
}

TEST(Text, TrimsBlanksAndControls) {
    EXPECT_EQ(Trim(" \t a b\r\n"), "a b");
    EXPECT_EQ(Trim(" \n "), "");
    EXPECT_EQ(Trim("č"), "č");
}

TEST(Text, GivesASpreadsheetItsDecimalSeparatorInNumbersOnly) {
    // Stations, dates and names contain points too, but aren't numbers as a whole and stay as they
    // are.
    const std::pair<const char*, const char*> cases[] = {
        {"7693.560", "7693,560"}, {"-0.5", "-0,5"},
        {"2.50%", "2,50%"},       {"12", "12"},
        {"0+120.50", "0+120.50"}, {"27.12.2026", "27.12.2026"},
        {"P1.5", "P1.5"},         {"", ""}};
    for (const auto& [cell, wanted] : cases) EXPECT_EQ(WithDecimalSeparator(cell, ","), wanted);
}
