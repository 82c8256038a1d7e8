/*
 * Checks the text helpers: numbers as text, stations split into kilometres and hectometres, path
 * parts, words of a line and the tokens of a text file. The file reader works in steps: Open, then
 * ReadLine for each line, then GetNextToken until the line ends, with the token's text and sign
 * left in public fields. The other helpers are plain calls whose output string is overwritten, so
 * the tests reuse one variable.
 */
#include "host/text/NumberText.h"
#include "host/text/ParseTextFile.h"
#include "host/text/PathParts.h"
#include "host/text/Stations.h"
#include "host/text/Words.h"
#include "platform/os/Files.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

TEST(NumberText, ShowsDecimals) {
    struct Case {
        double value;
        int decimals;
        bool trimZeros, trimPoint;
        const char* text;
    };
    // Halves round away from zero, so 0.125 gives 0.13, but 2.675 is stored slightly below the
    // half and gives 2.67. A value that rounds to zero loses its minus. trimZeros leaves one digit
    // after the point, and trimPoint then removes a remaining ".0" too.
    const Case cases[] = {
        {1234.5678, 2, false, false, "1234.57"},
        {-0.05, 2, false, false, "-0.05"},
        {0, 3, false, false, "0.000"},
        {0, 3, true, false, "0.0"},
        {0, 3, true, true, "0"},
        {12, 0, false, false, "12"},
        {2.675, 2, false, false, "2.67"},
        {0.125, 2, false, false, "0.13"},
        {-2.5, 0, false, false, "-3"},
        {0.5, 0, false, false, "1"},
        {-0.001, 2, false, false, "0.00"},
        {2.5, 2, true, false, "2.5"},
        {2.5, 2, true, true, "2.5"},
        {1e17, 0, false, false, "100000000000000000"},
        {100, 2, true, true, "100"},
        {100.1, 1, false, true, "100.1"},
    };
    std::string text;
    for (const Case& one : cases)
        EXPECT_EQ(FormatDouble(one.value, one.decimals, one.trimZeros, one.trimPoint, text), one.text);
}

TEST(NumberText, DropsZerosAtTheEnd) {
    // Without a point nothing is cut, so 1200 stays. Where a zero is cut, the unit behind it goes
    // as well; "12.35 m" has none to cut and keeps its unit.
    for (std::pair<std::string, const char*> one : {std::pair{"7.", "7."},
                                                    {"7.5", "7.5"},
                                                    {"7.10", "7.1"},
                                                    {"12.000", "12.0"},
                                                    {"1200", "1200"},
                                                    {"12.30 m", "12.3"},
                                                    {"12.35 m", "12.35 m"},
                                                    {"1.0501", "1.0501"}})
        EXPECT_EQ(TrimTrailingZeros(one.first), one.second);
    EXPECT_EQ(RoundToFactor(-2.5, 1), -3);
    // The factor is the number of steps per unit: 1.234 * 100 rounds to 123, which gives 1.23.
    EXPECT_EQ(RoundToFactor(1.234, 100), 1.23);
}

TEST(Stations, AreTakenApart) {
    EXPECT_EQ(GetKilometre(1999.9), 1);
    // Cut towards zero, not rounded down to -2.
    EXPECT_EQ(GetKilometre(-1500), -1);
    EXPECT_DOUBLE_EQ(GetMetresInKilometre(1999.9), 999.9);
    EXPECT_EQ(GetHectometre(1999.9), 9);
    EXPECT_NEAR(GetMetresInHectometre(1999.9), 99.9, 1e-12);
}

TEST(PathParts, AreReplaced) {
    struct Case {
        const char *path, *drive, *folder, *name, *extension, *result;
    };
    // A null part keeps what the path has and an empty one removes it. A folder gains its missing
    // last separator and an extension its missing dot. The dot inside a folder name does not start
    // an extension.
    const Case cases[] = {
        {"C:\\a\\b.txt", nullptr, nullptr, nullptr, ".bak", "C:\\a\\b.bak"},
        {"C:\\a\\b.txt", nullptr, "\\c\\", nullptr, nullptr, "C:\\c\\b.txt"},
        {"C:\\a\\b.txt", nullptr, "\\c", nullptr, "bak", "C:\\c\\b.bak"},
        {"C:\\a\\b.txt", nullptr, nullptr, "", "", "C:\\a\\"},
        {"C:\\a\\b.txt", "", "", "", nullptr, ".txt"},
        {"/home/j.novak/cesta", nullptr, nullptr, nullptr, ".ruw", "/home/j.novak/cesta.ruw"},
        {"cesta.ruw", nullptr, "/tmp", nullptr, nullptr, "/tmp/cesta.ruw"},
    };
    std::string result;
    for (const Case& one : cases) {
        EXPECT_TRUE(ReplacePathParts(one.path, result, one.drive, one.folder, one.name, one.extension));
        EXPECT_EQ(result, one.result);
    }
    // An empty path is refused, and the earlier result is cleared.
    EXPECT_FALSE(ReplacePathParts("", result, nullptr, "a", nullptr, nullptr));
    EXPECT_EQ(result, "");
}

TEST(Words, MayBeQuoted) {
    const std::string line = "  a;b  'c d' e";
    EXPECT_EQ(CountWords(line), 4);
    std::string word;
    EXPECT_TRUE(GetNthWord(line, 3, word));
    // Words are counted from 1. Blanks and semicolons separate them, except between quotes, where
    // the blank does not split the word but is left out of it.
    EXPECT_EQ(word, "'cd'");
    EXPECT_TRUE(GetNthWord(line, 4, word));
    EXPECT_EQ(word, "e");
    // Both numbers are out of range, and a failed call empties word.
    EXPECT_FALSE(GetNthWord(line, 5, word) || GetNthWord(line, 0, word));
    EXPECT_EQ(word, "");

    EXPECT_EQ(CountWords("ab\"c d\"e \"f"), 4);
    EXPECT_TRUE(GetNthWord("ab\"c d\"e \"f", 1, word));
    // The closing quote ends the word even though e follows without a separator.
    EXPECT_EQ(word, "ab\"cd\"");
    EXPECT_EQ(CountWords(" ;; "), 0);
}

TEST(ParseTextFile, CutsLinesIntoTokens) {
    struct Token {
        int kind;
        std::string text;
        bool hasSign;
    };
    // The numbers are token kinds. A number stops where letters begin, so "12abc_1" gives two
    // tokens, and an unclosed quote runs to the end of the line. A token holds at most 512
    // characters here: of 514 sevens, the last two form a token of their own.
    const std::vector<Token> lines[] = {
        {{3, "12.5", false},
         {5, ";", false},
         {4, "abc", false},
         {7, "x y", false},
         {3, "-3", true},
         {6, "+", true},
         {6, "Č", false},
         {1, "", false}},
        {{3, "12.", false}, {1, "", false}},
        {},
        {{3, "12", false}, {4, "abc_1", false}, {9, "do konca", false}, {1, "", false}},
        {{3, std::string(512, '7'), false}, {3, "77", false}, {1, "", false}},
    };
    const TemporaryFolder folder;
    const std::string path = folder / "tocke.txt";
    // The last line has no line break and must still be read.
    SaveFile(path, " 12.5;abc \"x y\" -3 + Č\r\n12. \r\n\r\n12abc_1 'do konca\r\n" + std::string(514, '7'));

    c_ParseTextFile file(path);
    ASSERT_TRUE(file.Open());
    // Until the first ReadLine there is no line to take tokens from.
    EXPECT_EQ(file.GetNextToken(), c_ParseString::NoLine);
    for (const auto& line : lines) {
        ASSERT_TRUE(file.ReadLine());
        for (const Token& token : line) {
            EXPECT_EQ(file.GetNextToken(), token.kind);
            EXPECT_EQ(file.tokenText, token.text);
            EXPECT_EQ(file.hasSign, token.hasSign);
            // The flag makes the next call return the same token again. It has to be spent by that
            // call, or the loop would never get past the first token.
            file.isPushedBack = true;
            EXPECT_EQ(file.GetNextToken(), token.kind);
            EXPECT_EQ(file.tokenText, token.text);
        }
        EXPECT_EQ(file.GetNextToken(), c_ParseString::LineEnd);
    }
    EXPECT_FALSE(file.ReadLine());
    EXPECT_TRUE(file.IsNoLine());
    EXPECT_EQ(file.GetNextToken(), c_ParseString::NoLine);
    EXPECT_FALSE(c_ParseTextFile(folder / "missing").Open());
}

TEST(ParseTextFile, ReadsOlderTextsInTheSystemsCodePage) {
    const TemporaryFolder folder;
    // Byte C8 followed by "r" is not valid UTF-8, so the text is read in the system's code page,
    // where this byte must stand for "Č" for the test to pass.
    SaveFile(folder / "old.txt", "'\xC8rta'");
    // The byte order mark must not become part of the first token.
    SaveFile(folder / "new.txt", "\uFEFF'Črta'");
    for (const char* name : {"old.txt", "new.txt"}) {
        c_ParseTextFile file(folder / name);
        ASSERT_TRUE(file.Open() && file.ReadLine());
        EXPECT_EQ(file.GetNextToken(), c_ParseString::Quoted);
        EXPECT_EQ(file.tokenText, "Črta");
    }
}
