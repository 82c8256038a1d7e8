/*
 * Checks a block label on an alignment: the texts of its attributes, and what its file keeps. The
 * fixture lays a straight axis from x 0 to 200, so that a station equals an x. The later tests
 * write files of old versions or with damage, load them into a label that already holds other
 * values, and look at what was replaced.
 */
#include "alignment/route/BlockObject.h"

#include "alignment/Alignment.h"
#include "model/records/RecordText.h"
#include "model/values/Units.h"
#include "tests/alignment/TestAlignments.h"

#include <gtest/gtest.h>

namespace {

// The heading text takes 21 bytes and two 32-bit numbers follow it, so the file's version starts
// at byte 29.
constexpr std::size_t VersionOffset = 21 + 8;

class BlockObject : public testing::Test {
protected:
    BlockObject() { LayAxis(axis, {{0, 0}, {200, 0}}); }

    RouteSite design;
    c_RuMnAlignment& axis = design.Object().GetOs();
    TemporaryFolder folder;
    const std::string path = folder / "prepust.blk";
};

TEST_F(BlockObject, GivesItsAttributesTheirTexts) {
    c_RuMnBlockObject label(&axis, 120, "Prepust", "fi 80");
    const c_RuMnUnits units;
    const auto textOf = [&](DataType type) {
        // The starting text tells a type that empties its text, as TerrainHeight does, from one
        // that leaves it alone, as type 200 does.
        std::string text = "as it was";
        label.GetValueText(type, text, units);
        return text;
    };
    EXPECT_EQ(textOf(DataType::Name), "Prepust");
    EXPECT_EQ(textOf(DataType::Description), "fi 80");
    EXPECT_EQ(textOf(DataType::Station), units.FormatStac(120));
    EXPECT_EQ(textOf(DataType::TerrainHeight), "");
    EXPECT_EQ(textOf(DataType(200)), "as it was");
    EXPECT_FALSE(label.IsDefinedByStac());

    // 250 lies past the end of the axis at 200, so there is no station to show.
    label.SetDefStac(250);
    EXPECT_TRUE(label.IsDefinedByStac());
    EXPECT_EQ(textOf(DataType::Station), "");
}

TEST_F(BlockObject, ComesBackFromItsFileByteForByte) {
    c_RuMnBlockObject label(&axis, 120, "Prepust", "Čez potok");
    label.drawnInPlan = false;
    label.GetBlockVp().attributes.emplace_back(DataType::Description, "OPOMBA");
    ASSERT_TRUE(label.SaveToFile(path));
    const std::string first = ContentOf(path);

    c_RuMnBlockObject read;
    ASSERT_TRUE(read.LoadFromFile(path));
    EXPECT_EQ(read.GetBlockVp(), label.GetBlockVp());
    ASSERT_TRUE(read.SaveToFile(path));
    EXPECT_EQ(ContentOf(path), first);
    // The second save went to the same path, and the backup holds what stood there before it.
    EXPECT_EQ(ContentOf(folder / "prepust.blk.bak"), first);
    EXPECT_FALSE(read.SaveToFile(folder / "no such folder/prepust.blk"));
}

TEST_F(BlockObject, FromTheFileOfAnotherRoadStaysOnItsOwn) {
    c_RuMnAlignment& other = design.AddObject("Druga").GetOs();
    LayAxis(other, {{0, 50}, {200, 50}});
    c_RuMnBlockObject saved(&other, 0, "Prepust", "");
    saved.SetDefStac(70);
    ASSERT_TRUE(saved.GetPosition().IsValid());
    ASSERT_TRUE(saved.SaveToFile(path));

    // Loading takes over the name and station 70, keeps "lesen" because the file's description is
    // empty, and places the label at (70, 0), not at (70, 50) on the other road.
    c_RuMnBlockObject label(&axis, 10, "Most", "lesen");
    ASSERT_TRUE(label.LoadFromFile(path));
    EXPECT_EQ(label.GetName(), "Prepust");
    EXPECT_EQ(label.GetOpis(), "lesen");
    EXPECT_EQ(label.GetBlockOs().attributes.size(), 2u);
    EXPECT_NEAR(label.GetPosition().GetPoint().GetDistanceTo({70, 0}), 0, 1e-9);
}

// Field by field: a label at station 70 whose profile block is off, where the version can say so.
std::string OldFile(std::uint32_t version) {
    RecordWriter out;
    out.Bytes("RUVI BlockObject File");
    for (const std::uint32_t number : {1u, 0u, version}) out.UInt32(number);
    if (version >= 52) WriteRecordText(out, "Prepust"), WriteRecordText(out, "");
    if (version >= 14)
        for (const double real : {70, 70, 0, 0}) out.Real(real);
    if (version >= 42) out.UInt16(7), out.UInt32(999), out.Int32(0);
    out.UInt32(1), out.Real(70);
    // The plan block comes first, then the profile block. Before version 6 there is no flag to
    // write, so the false of the profile block is lost and the reader is expected to draw it.
    for (const bool isDrawn : {true, false}) {
        if (version >= 6) out.Bool(isDrawn);
        WriteRecordText(out, "Blok");
        if (version >= 20) WriteRecordText(out, "Blok.dwg");
        out.Real(90), out.UInt32(0);
        if (version >= 6) out.Real(1), out.Real(1000);
        WriteRecordText(out, "Sloj");
        out.UInt32(0);
    }
    return out.Take();
}

TEST_F(BlockObject, ReadsOlderFilesAndRefusesNewerOnes) {
    for (std::uint32_t version = 1; version <= 97; ++version) {
        SCOPED_TRACE(version);
        WriteContent(path, OldFile(version));
        c_RuMnBlockObject label(&axis, 10, "Most", "");
        ASSERT_EQ(label.LoadFromFile(path), version <= 96);
        // The version in force is 96 again after each load, be it of an older file or a refused
        // one.
        EXPECT_EQ(GetLoadingFileVersion(), 96u);
        if (version > 96) continue;
        double stac = 0;
        EXPECT_TRUE(label.GetStac(stac));
        EXPECT_EQ(stac, 70);
        EXPECT_EQ(label.GetName(), version >= 52 ? "Prepust" : "Most");
        EXPECT_EQ(label.drawnInProfile, version < 6);
        EXPECT_EQ(label.GetBlockVp().layer, "Sloj");
    }
}

TEST_F(BlockObject, ADamagedFileGivesALabelOrLeavesTheOneThereWas) {
    ASSERT_TRUE(c_RuMnBlockObject(&axis, 120, "Prepust", "fi 80").SaveToFile(path));
    const std::string whole = ContentOf(path);
    const c_RuMnBlockObject before(&axis, 10, "Most", "");
    const auto reads = [&](const std::string& content) {
        WriteContent(path, content);
        c_RuMnBlockObject label = before;
        const bool isRead = label.LoadFromFile(path);
        // A failed load must not leave a half-read label, so the whole record is compared.
        EXPECT_TRUE(isRead || RecordOf(label) == RecordOf(before));
        std::string text;
        label.GetValueText(DataType::Station, text, c_RuMnUnits());
        return isRead;
    };
    for (std::size_t at = 0; at < whole.size(); ++at) {
        SCOPED_TRACE(at);
        EXPECT_FALSE(reads(whole.substr(0, at)));
        for (const char change : {'\xff', '\x01', '\x40'}) {
            std::string damaged = whole;
            damaged[at] ^= change;
            // Damage to the heading's 21 bytes has to be refused. Further on, a changed byte may
            // still give a readable label, and the checks inside the lambda decide.
            EXPECT_FALSE(reads(damaged) && at < VersionOffset - 8);
        }
    }
}

}  // namespace
