/*
 * Checks how texts become strokes: where they stand, which letters they have, how codes are read
 * and where lines break. LettersOf reduces a text to its paths, so two spellings count as equal
 * when they draw the same. Expected widths come from MeasureText, so they follow the font.
 */
#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Texts.h"
#include "platform/os/Files.h"
#include "tests/TemporaryFolder.h"
#include "tests/platform_database/Picture.h"

#include <numbers>

namespace {

// Everything that a text's letters are made of.
std::vector<BulgePath> LettersOf(const AcDbEntity& text) {
    const Picture picture(text);
    std::vector<BulgePath> letters;
    for (const auto& stroke : picture.strokes()) letters.push_back(stroke.path);
    return letters;
}

std::vector<BulgePath> LettersOf(std::string_view contents) {
    AcDbText text;
    text.setTextString(contents);
    return LettersOf(text);
}

TEST(Texts, StandAtTheirAlignmentPoint) {
    // Eights fill their place from side to side, and a capital's height.
    const TextBox box = MeasureText("88", 2);
    const double width = box.max.x;
    EXPECT_NEAR(box.max.y, 2, 1e-9);
    const struct {
        TextHorizontal horizontal;
        TextVertical vertical;
        AcGePoint2d min;
    } cases[] = {
        {TextHorizontal::Left, TextVertical::Baseline, {0, 0}},
        {TextHorizontal::Centre, TextVertical::Baseline, {-width / 2, 0}},
        {TextHorizontal::Right, TextVertical::Top, {-width, -2}},
        {TextHorizontal::Left, TextVertical::Middle, {0, -1}},
        {TextHorizontal::Middle, TextVertical::Baseline, {-width / 2, -1}},
    };
    for (const auto& [horizontal, vertical, min] : cases) {
        SCOPED_TRACE(static_cast<int>(horizontal) * 10 + static_cast<int>(vertical));
        AcDbText text;
        text.setAlignmentPoint({100, 50, 0});
        text.setAlignment(horizontal, vertical);
        text.setHeight(2);
        text.setTextString("88");
        // A text that is left on the baseline stands at its position; the alignment point counts
        // for the other cases, which get their position from it.
        if (horizontal == TextHorizontal::Left && vertical == TextVertical::Baseline)
            text.setPosition({100, 50, 0});
        ExpectBox(text, {100 + min.x, 50 + min.y}, {100 + min.x + width, 52 + min.y});
        EXPECT_NEAR(text.position().x, 100 + min.x, 1e-9);
        // Moving the left end takes the text along.
        text.setPosition({0, 0, 0});
        ExpectBox(text, {0, 0}, {width, 2});
    }
}

TEST(Texts, FitBetweenTwoPoints) {
    AcDbText text;
    text.setTextString("88");
    text.setHeight(2);
    text.setAlignment(TextHorizontal::Fit, TextVertical::Baseline);
    text.setPosition({0, 0, 0});
    text.setAlignmentPoint({0, 10, 0});
    // The baseline runs from 0,0 up to 0,10, so the text is stretched to a length of 10 and turned
    // by 90 degrees; its height of 2 then points to -x.
    ExpectBox(text, {-2, 0}, {0, 10});
}

TEST(Texts, HaveTheLettersOfAllLanguages) {
    // A letter that the font lacks is drawn as a box of a single stroke. The letters below must
    // differ from it.
    const std::vector<BulgePath> box = LettersOf("\u4e2d");
    EXPECT_EQ(box.size(), 1u);
    for (const char* letter :
         {"č", "š", "ž", "ć", "đ", "Č", "Š", "Ž", "Ć", "Đ", "á", "ď", "é", "ě", "í", "ň", "ó",
          "ř", "ť", "ú", "ů", "ý", "Á", "Ď", "É", "Ě", "Í", "Ň", "Ó", "Ř", "Ť", "Ú", "Ů", "Ý",
          "ä", "ö", "ü", "ß", "Ä", "Ö", "Ü", "°", "±", "‰", "·", "€", "²", "³", "Ø"}) {
        EXPECT_NE(LettersOf(letter), box) << letter;
        EXPECT_FALSE(LettersOf(letter).empty()) << letter;
    }
    EXPECT_EQ(LettersOf("%%d%%C%%p%%%").size(), LettersOf("°Ø±%").size());
    // %%u leaves no stroke of its own, \U+010D is the letter's hexadecimal code and %%065 the
    // decimal code of A.
    EXPECT_EQ(LettersOf("%%u\\U+010D%%u %%065"), LettersOf("č A"));
}

TEST(Texts, CodesOfSeveralLinesAreNotShown) {
    const auto lettersOf = [](std::string_view contents) {
        AcDbMText text;
        text.setContents(contents);
        return LettersOf(text);
    };
    // Font, colour, height and underline leave no trace in the paths; \~ becomes a space, \P a new
    // line, \S1/2; plain 1/2, and escaped braces stay letters.
    EXPECT_EQ(lettersOf(R"({\fArial|b1|i0;\C1;\H2.5x;\LPut\l\~do} \{1\}\P\A1;\S1/2;)"),
              lettersOf("Put do \\{1\\}\n1/2"));
    EXPECT_EQ(lettersOf("A^IB^M^Jm^ 2"), lettersOf("A B\nm^2"));
    EXPECT_EQ(lettersOf("A\\"), lettersOf("A\\\\"));
    EXPECT_TRUE(lettersOf(R"({\f;)").empty());
}

TEST(Texts, LinesHangFromTheAttachment) {
    const double width = MeasureText("88", 3).max.x;
    const double height = 3 + 3 * 5.0 / 3;  // of two lines
    for (int attachment = 1; attachment <= 9; ++attachment) {
        SCOPED_TRACE(attachment);
        AcDbMText text;
        text.setContents("8\\P88");
        text.setTextHeight(3);
        text.setAttachment(attachment);
        // Attachments count row by row from the top left, three to a row. For 6 the column is 2
        // and the row 1: left is -width and top is 8 / 2 = 4.
        const double left = -width * ((attachment - 1) % 3) / 2;
        const double top = height * ((attachment - 1) / 3) / 2;
        ExpectBox(text, {left, top - height}, {left + width, top});
    }
}

TEST(Texts, LinesBreakBetweenWordsAtTheWidthThatAFileGives) {
    const TemporaryFolder folder;
    // Group 41 gives a width of 5. The word of ten eights is wider, stays whole and sets the width
    // of the box; four lines reach down to -1 - 3 * 5 / 3 = -6.
    SaveFile(folder / "text.dxf",
             "0\nSECTION\n2\nENTITIES\n0\nMTEXT\n8\n0\n10\n0\n20\n0\n40\n1\n41\n5\n71\n1\n"
             "1\n88 88 88 8888888888 8\n0\nENDSEC\n0\nEOF\n");
    std::string error;
    const auto drawing = ReadDrawing(folder / "text.dxf", error);
    ASSERT_TRUE(drawing) << error;
    const Opened<AcDbEntity> text(Opened<AcDbBlockTableRecord>(drawing->modelSpace())->entities().at(0));
    // "88 88", "88", the word that is longer than a line, and the last one.
    ExpectBox(*text, {0, -1 - 3 * 5.0 / 3}, {MeasureText("8888888888", 1).max.x, 0});
}

TEST(Texts, ABackgroundHidesWhatLiesBehind) {
    AcDbMText text;
    text.setContents("8");
    text.setColour(3);
    text.setBackgroundFill(true);
    const Picture picture(text);
    // The background has to be drawn first, or it would cover the letters.
    EXPECT_TRUE(picture.strokes().front().isFilled);
    EXPECT_EQ(picture.strokes().front().colour, ColourOfBackground);
    EXPECT_EQ(picture.strokes().back().colour, 3);
}

}  // namespace
