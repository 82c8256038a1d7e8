/*
 * Checks the byte layout of records and how a reader behaves on short or damaged input. A writer
 * fills memory or passes its bytes on to a file, and a reader takes the fields back in the same
 * order. The first failure stays with the reader, so the tests look at its cause after the reads
 * and not after single fields.
 */
#include "platform/os/Record.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <functional>
#include <numeric>

namespace {

TEST(Record, StoresLittleEndianFieldsWithoutPadding) {
    RecordWriter out;
    out.Bool(true);
    out.Int16(-2);
    out.Int32(0x01020304);
    out.Text("č", CodePage::System, 10);
    out.Real(1.0);
    // By field: 1 byte, 2 bytes for -2, 4 bytes with the lowest first, then the text as a 4-byte
    // length of 1 and the byte E8, and 8 bytes for 1.0. The length of 20 is given because the
    // literal contains zeros.
    EXPECT_EQ(out.Data(), std::string("\1\xFE\xFF\4\3\2\1\1\0\0\0\xE8\0\0\0\0\0\0\xF0\x3F", 20));

    RecordReader in(out.Data());
    EXPECT_TRUE(in.Bool());
    EXPECT_EQ(in.Int16(), -2);
    EXPECT_EQ(in.Int32(), 0x01020304);
    EXPECT_EQ(in.Text(CodePage::System, 10), "č");
    EXPECT_EQ(in.Real(), 1.0);
    EXPECT_TRUE(in.Ok());
    EXPECT_EQ(in.Remaining(), 0u);
}

TEST(Record, GoesIntoAFilePieceByPiece) {
    const TemporaryFolder folder;
    const std::string path = folder / "a";
    std::vector<std::int32_t> numbers(1'000'000), read;
    std::iota(numbers.begin(), numbers.end(), 1);
    FileSaver file(path);
    RecordWriter out(file);
    out.List(numbers, [&](std::int32_t number) { out.Int32(number); });
    // The numbers take 4,000,000 bytes, so a capacity below 3,000,000 shows that parts have left
    // the buffer before the end.
    EXPECT_LT(out.Data().capacity(), 3'000'000u);
    // The size also counts what has gone to the file: 4 bytes for the count and 1,000,000 times 4.
    EXPECT_EQ(out.Size(), 4'000'004u);
    // What is still in the buffer must reach the file before the commit.
    out.Flush();
    ASSERT_EQ(file.Commit(), FileCause::None);

    std::string content;
    ASSERT_EQ(ReadFile(path, content), FileCause::None);
    RecordReader in(content);
    EXPECT_TRUE(in.List(read, 4, [&] { return in.Int32(); }));
    EXPECT_TRUE(read == numbers && in.Remaining() == 0);
}

TEST(Record, CutsLongTextsBetweenCharacters) {
    const auto stored = [](CodePage codePage, std::size_t maxBytes) {
        RecordWriter out;
        out.Text("točka š", codePage, maxBytes);
        RecordReader in(out.Data());
        return in.Text(codePage, maxBytes);
    };
    // In UTF-8 the "č" takes bytes 3 and 4, so a limit of 3 would split it; in the system code
    // page it is one byte and fits.
    EXPECT_EQ(stored(CodePage::Utf8, 3), "to");
    EXPECT_EQ(stored(CodePage::System, 3), "toč");
    EXPECT_EQ(stored(CodePage::System, 0), "");
    EXPECT_EQ(stored(CodePage::System, 7), "točka š");
}

TEST(Record, GivesZerosAfterTheFirstFailure) {
    // After the first number two bytes are left, too few for another Int32.
    RecordReader in(std::string_view("\1\0\0\0\2\0", 6));
    EXPECT_EQ(in.Int32(), 1);
    EXPECT_EQ(in.Int32(), 0);
    EXPECT_EQ(in.Int16(), 0);  // would fit, but the record has failed
    EXPECT_EQ(in.Text(CodePage::Utf8, 100), "");
    EXPECT_FALSE(in.Ok());
    EXPECT_EQ(in.Cause(), FileCause::EndOfFile);
}

// Every count is one that a damaged or made-up file can hold.
TEST(Record, RefusesCountsThatTheFileCannotHold) {
    const auto causeOf = [](std::int32_t count, const std::function<void(RecordReader&)>& read) {
        RecordWriter out;
        out.Int32(count);
        out.Bytes("12345678");
        RecordReader in(out.Data());
        read(in);
        return in.Cause();
    };
    // The list starts with an element, so that a refused count must also empty it.
    std::vector<int> list{9};
    const auto readList = [&](RecordReader& in) { in.List(list, 4, [&] { return in.Int32(); }); };
    // A count of 3 needs 12 bytes where 8 follow, and 0x7FFFFFFF times 4 doesn't fit into 32 bits.
    for (const std::int32_t count : {-1, 3, 0x7FFFFFFF, static_cast<std::int32_t>(0x80000000)}) {
        EXPECT_EQ(causeOf(count, readList), FileCause::Damaged) << count;
        EXPECT_TRUE(list.empty());
        // No memory may be reserved for a count before it is checked.
        EXPECT_LT(list.capacity(), 100u);
    }
    EXPECT_EQ(causeOf(2, readList), FileCause::None);
    EXPECT_EQ(list.size(), 2u);

    const auto readText = [](RecordReader& in) { EXPECT_LE(in.Text(CodePage::Utf8, 100).size(), 8u); };
    EXPECT_EQ(causeOf(8, readText), FileCause::None);
    // 9 is within the limit of 100 but more than the 8 bytes there; 101 breaks the limit itself,
    // which is a different cause.
    EXPECT_EQ(causeOf(9, readText), FileCause::EndOfFile);
    EXPECT_EQ(causeOf(101, readText), FileCause::Damaged);
    EXPECT_EQ(causeOf(-1, readText), FileCause::Damaged);
}

// Goes one level deeper for each byte 1. The nesting object lives as long as its call, so levels
// are given back on return.
void ReadNested(RecordReader& in) {
    const RecordNesting nesting(in);
    if (in.UInt8() == 1) ReadNested(in);
}

TEST(Record, StopsNestingBeforeTheStackDoes) {
    const std::string bomb(10'000'000, '\1');
    RecordReader in(bomb);
    ReadNested(in);
    EXPECT_EQ(in.Cause(), FileCause::Damaged);

    const std::string siblings = std::string(1000, '\0');
    RecordReader flat(siblings);
    // A thousand records side by side are each one level deep, so they must not add up to a
    // refusal.
    for (int i = 0; i < 1000; ++i) ReadNested(flat);
    EXPECT_TRUE(flat.Ok());
}

}  // namespace
