/*
 * Follows groups of drawn entities from one run to the next: a group records entity ids with a
 * tag, is written to bytes, read back against the same drawing and told to erase what it drew.
 * Groups nest, each child found by its kind and number, and erasing reaches the children. Other
 * tests fix the byte layout, make sure that a failed read changes nothing, and look at how the
 * byte buffer divides its content into chunks.
 */
#include "host/stored/TagGroup.h"

#include "platform/database/Database.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/os/Record.h"

#include <gtest/gtest.h>

namespace {

AcDbObjectId AddLine(AcDbDatabase& drawing) {
    return drawing.addObject(std::make_unique<AcDbLine>(AcGePoint3d{0, 0, 0}, AcGePoint3d{1, 1, 0}),
                             drawing.modelSpace());
}

// Takes all the unread bytes at once, so the result is the group's whole record.
std::string BytesOf(const c_TagGroup& group) {
    c_TagByteBuffer buffer;
    group.Write(buffer);
    std::string bytes;
    buffer.Read(buffer.GetUnread(), bytes);
    return bytes;
}

bool ReadBytes(c_TagGroup& group, std::string_view bytes, const AcDbDatabase& drawing) {
    c_TagByteBuffer buffer;
    buffer.Write(bytes);
    return group.Read(buffer, drawing);
}

}  // namespace

// The triangles of a surface are drawn, the drawing is kept, and the next run erases exactly them.
TEST(TagGroup, FindsWhatItDrewInAnEarlierRun) {
    AcDbDatabase drawing;
    const AcDbObjectId lines[] = {AddLine(drawing), AddLine(drawing), AddLine(drawing), AddLine(drawing)};
    c_TagGroup drawn;
    c_TagGroup& triangles = drawn.FindOrCreateChild(1, 0);
    EXPECT_EQ(&drawn.FindOrCreateChild(1, 0), &triangles);
    // Adding a second child must not move the first, since the reference to it is used again
    // below.
    EXPECT_NE(&drawn.FindOrCreateChild(2, 0), &triangles);
    for (int i = 0; i < 3; ++i) triangles.RecordEntity(lines[i], i);
    // The length is given because the data holds a zero byte, at which a plain literal would end.
    triangles.data = std::string("any\0bytes", 9);
    Opened<AcDbLine>(lines[1], OpenMode::Write)->erase();

    c_TagGroup found;
    ASSERT_TRUE(ReadBytes(found, BytesOf(drawn), drawing));
    ASSERT_EQ(found.GetChildren().size(), 2u);
    EXPECT_EQ(found.GetChildren()[1]->GetKind(), 2);
    const c_TagGroup& again = found.FindOrCreateChild(1, 0);
    EXPECT_EQ(again.data, triangles.data);
    ASSERT_EQ(again.GetEntities().size(), 2u) << "the one that the user erased is forgotten";
    EXPECT_EQ(again.GetEntities()[1].id, lines[2]);
    // The tag belongs to the entity, not to its place in the list: the third line has moved to
    // index 1 and still has 2.
    EXPECT_EQ(again.GetEntities()[1].tagValue, 2u);

    found.EraseAll();
    EXPECT_TRUE(again.GetEntities().empty());
    EXPECT_FALSE(Opened<AcDbLine>(lines[0]));
    EXPECT_TRUE(Opened<AcDbLine>(lines[3]));
    // Counts what is really erased now. This group still knows the lines, but they went with the
    // copy that was read.
    EXPECT_EQ(drawn.EraseAll(), 0);
}

TEST(TagGroup, ErasesWhatUndoBroughtBack) {
    AcDbDatabase drawing;
    const AcDbObjectId line = AddLine(drawing);
    c_TagGroup drawn;
    drawn.RecordEntity(line, 0);
    // The first line is drawn before the step begins, so undo brings it back and takes away only
    // the second.
    drawing.undoJournal().beginStep("draw again");
    drawn.EraseAll();
    drawn.RecordEntity(AddLine(drawing), 0);
    drawing.undoJournal().undo();

    c_TagGroup found;
    // The group has to remember the line even after EraseAll, or nobody would own it once undo
    // restores it. The second line no longer exists and is dropped.
    ASSERT_TRUE(ReadBytes(found, BytesOf(drawn), drawing));
    ASSERT_EQ(found.GetEntities().size(), 1u);
    EXPECT_EQ(found.GetEntities()[0].id, line);
    drawn.EraseAll();
    EXPECT_FALSE(Opened<AcDbLine>(line));
}

TEST(TagGroup, IsStoredAsOtherReleasesReadIt) {
    AcDbDatabase drawing;
    const AcDbObjectId line = AddLine(drawing);
    c_TagGroup group(3, 0x1122334455667788);
    group.data = "ab";
    group.RecordEntity(line, 7);
    RecordWriter expected;
    // Low bytes first: a 2, the kind in two bytes, the number in eight, the length of the data in
    // four, the data and the count of entities, 22 bytes in all. Each entity then takes eight
    // bytes for its handle and eight for its tag, and the count of children ends the record.
    expected.Bytes(std::string_view("\2\0\3\0\x88\x77\x66\x55\x44\x33\x22\x11\2\0\0\0ab\1\0\0\0", 22));
    expected.UInt64(line.handle());
    expected.Bytes(std::string_view("\7\0\0\0\0\0\0\0\0\0\0\0", 12));
    EXPECT_EQ(BytesOf(group), expected.Data());
}

TEST(TagGroup, KeepsWhatItHasWhenARecordIsDamaged) {
    AcDbDatabase drawing;
    c_TagGroup whole;
    whole.FindOrCreateChild(1, 5).RecordEntity(AddLine(drawing), 0);
    const std::string bytes = BytesOf(whole);

    std::string nested;  // groups in groups, each with one child
    // Far deeper than a reader that calls itself for each level could follow, and the innermost
    // group lacks the child it announces.
    for (int i = 0; i < 100000; ++i)
        nested += std::string("\2\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\0\1\0\0\0", 24);
    std::vector<std::string> damaged = {nested, "\3" + bytes.substr(1)};
    for (std::size_t size = 0; size < bytes.size(); ++size) damaged.push_back(bytes.substr(0, size));
    // The outer group has no data and no entities, so its three counts stand directly after the
    // first 12 bytes.
    for (const std::size_t count : {12, 16, 20})  // of data, entities and children
        for (const char* value : {"\xFF\xFF\xFF\x7F", "\xFF\xFF\xFF\xFF"})
            damaged.push_back(std::string(bytes).replace(count, 4, value));

    c_TagGroup group;
    group.FindOrCreateChild(9, 9);
    for (const std::string& record : damaged) {
        EXPECT_FALSE(ReadBytes(group, record, drawing));
        ASSERT_EQ(group.GetChildren().size(), 1u);
        EXPECT_EQ(group.GetChildren()[0]->GetKind(), 9);
    }
}

TEST(TagByteBuffer, SharesChunksAndMakesLargeOnesForLargePieces) {
    c_TagByteBuffer buffer;
    buffer.Write(std::string(3996, 'a'));
    // The first chunk of 4096 has room for 100 more bytes. The other 9900 go into one chunk of
    // 12288, three times 4096.
    buffer.Write(std::string(10000, 'b'));
    RecordWriter out;
    buffer.Save(out);
    RecordReader in(out.Data());
    EXPECT_EQ(in.UInt32(), 1u);
    EXPECT_EQ(in.UInt32(), 13996u);
    EXPECT_EQ(in.UInt32(), 2u);
    EXPECT_EQ(in.UInt32(), 4096u);
    EXPECT_EQ(in.UInt32(), 4096u);
    EXPECT_EQ(in.Bytes(4096).substr(3990), "aaaaaa" + std::string(100, 'b'));
    EXPECT_EQ(in.UInt32(), 12288u);
    EXPECT_EQ(in.UInt32(), 9900u);

    c_TagByteBuffer loaded;
    RecordReader again(out.Data());
    ASSERT_TRUE(loaded.Load(again));
    std::string bytes;
    // The second read crosses from one chunk into the next and replaces what the first put into
    // bytes. After 3995 + 200 there are 9801 left; asking for one more fails and takes nothing.
    EXPECT_TRUE(loaded.Read(3995, bytes) && loaded.Read(200, bytes));
    EXPECT_EQ(bytes, "a" + std::string(199, 'b'));
    EXPECT_FALSE(loaded.Read(9802, bytes));
    EXPECT_TRUE(loaded.Read(9801, bytes));

    // More bytes in a chunk than it can hold, more chunks than the record can, a wrong sum.
    for (const auto& [place, value] : {std::pair{12, "\0\0\0\0"}, {8, "\xFF\xFF\xFF\xFF"}, {4, "\1\0\0\0"}}) {
        // The length of 4 is passed along because the values contain zero bytes.
        const std::string damaged = std::string(out.Data()).replace(place, 4, value, 4);
        RecordReader reader(damaged);
        EXPECT_FALSE(loaded.Load(reader));
        // The reads above used up the buffer, so it is rewound to show that the old content
        // outlived the failed load.
        loaded.Rewind();
        EXPECT_EQ(loaded.GetUnread(), 13996u);
    }
}
