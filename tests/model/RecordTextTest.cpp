/*
 * Checks how texts are stored in records: a length of four bytes, lowest first, and then the
 * letters in code page 1250 where that is enough. The two helpers write a text to bytes and read
 * bytes back, and the tests compare both directions.
 */
#include "model/records/RecordText.h"

#include <gtest/gtest.h>

namespace {

std::string Stored(std::string_view text) {
    RecordWriter out;
    WriteRecordText(out, text);
    return out.Take();
}

std::string Read(std::string_view record) {
    RecordReader in(record);
    const std::string text = ReadRecordText(in);
    // Bytes left over count as a failure too, so a wrong length can't pass unnoticed.
    return in.Ok() && in.Remaining() == 0 ? text : "(failed)";
}

TEST(RecordText, KeepsEveryTextAndWritesAnOrdinaryOneAsBefore) {
    using namespace std::string_literals;
    EXPECT_EQ(Stored("Čez jarek"), "\x09\0\0\0\xC8"s + "ez jarek");
    EXPECT_EQ(Read("\x09\0\0\0\xC8"s + "ez jarek"), "Čez jarek");
    // These are 501 characters, a length at which a plain record is refused (see the last test),
    // so the text must be stored in another way.
    const std::string longNote = std::string(499, 'x') + "žž";
    for (const std::string& text : std::vector<std::string>{"Ø100, 5 m², à", "Мост 中 😀", "\uFEFF", "\uFEFFx",
                                                            "ď»ż", "ď»żŠ", longNote}) {
        EXPECT_EQ(Read(Stored(text)), text);
        RecordWriter out;
        WriteRecordUtf8(out, text);
        RecordReader in(out.Data());
        EXPECT_EQ(ReadRecordUtf8(in), text);
    }
}

TEST(RecordText, ReadsTheMarkInAnOlderFileAsItsLetters) {
    using namespace std::string_literals;
    // 0x8A alone is not valid UTF-8, so the three bytes before it must not be taken for a mark.
    EXPECT_EQ(Read("\x04\0\0\0\xEF\xBB\xBF\x8A"s), "ď»żŠ");
}

TEST(RecordText, RefusesWhatNoWriterLeaves) {
    using namespace std::string_literals;
    EXPECT_EQ(Read("\xF5\1\0\0"s + std::string(501, 'x')), "(failed)");
    EXPECT_EQ(Read("\xFF\xFF\xFF\xFF\xEF\xBB\xBF"), "(failed)");
}

}  // namespace
