/*
 * Places blocks in a test drawing from their descriptions and checks the references that come out:
 * layer, rotation, scale and attribute texts. A description names a block and the file it can be
 * imported from; FindOrImportBlock yields the definition, and Insert and InsertForObject put a
 * reference to it into the current drawing of the test host. The default descriptions and the
 * drawings whose attributes are filled by name are inserted one by one, so a missing drawing or
 * tag shows here.
 */
#include "model/records/FileVersion.h"
#include "model/records/RecordText.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "tests/DesignLanguage.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

#include <numbers>

namespace {

struct BlockDescription : testing::Test {
    // How many of the tags the block of that file has.
    std::size_t CountAttributes(const c_BlockDesc& block, const std::vector<std::string>& tags) {
        const Opened<AcDbBlockReference> reference(block.Insert({}, 1000, 0, "", tags, tags, {}));
        EXPECT_TRUE(reference) << block.fileName;
        // Nothing inserted counts as 0, just what a drawing without tags such as RUVI_Povrsine
        // expects, so there only the check above catches a failure.
        return reference ? reference->attributes().size() : 0;
    }

    TestHost host;
    DesignLanguage language;
};

TEST_F(BlockDescription, IsImportedTurnedScaledAndFilled) {
    const c_BlockDesc block{.blockName = "Oznaka",
                            .fileName = "OPISOS.dwg",
                            .angle = 90,
                            .angleMode = BlockAngleMode::FromDirection,
                            .layer = "Profili",
                            .attributes = {c_BlockAttributeDesc(DataType::Station, "STAC")}};
    // Answering Station alone with 0+020 shows that the attribute asks for its own kind.
    const auto source = [](DataType kind) { return kind == DataType::Station ? "0+020" : "other"; };
    const AcDbObjectId id = block.InsertForObject(source, {10, 20, 0}, "OS_", 500, 0.5, {});

    const auto& reference = host.Only<AcDbBlockReference>();
    EXPECT_EQ(reference.objectId(), id);
    EXPECT_EQ(reference.layer(), "OS_Profili");
    // The 90 degrees of the description become pi / 2, and FromDirection adds the 0.5 radians
    // passed in.
    EXPECT_DOUBLE_EQ(reference.rotation(), std::numbers::pi / 2 + 0.5);
    // The description sets no scale, so 0.25 comes from its default and the 500 passed in.
    EXPECT_EQ(reference.scaleX(), 0.25);
    ASSERT_EQ(reference.attributes().size(), 1u);
    EXPECT_EQ(reference.attributes()[0]->textString(), "0+020");
}

// The files differ in the radius of a circle.
TEST_F(BlockDescription, AnOwnFileThatWasCorrectedIsReadAgainAndEachOfOneNameHasItsBlock) {
    TemporaryFolder folder;
    const auto drawn = [&](double radius) { return folder / (std::to_string(radius) + ".dxf"); };
    for (const double radius : {1, 2, 3}) {
        host.OpenNewDrawing();
        host.Add(AcDbCircle({0, 0, 0}, radius));
        std::string error;
        ASSERT_TRUE(GetDocumentManager().saveDrawing(drawn(radius), error)) << error;
    }
    // A drawing without a Krivina block, so that the first radiusIn has to import it.
    host.OpenNewDrawing();
    const std::string own = folder / "own", other = folder / "other";
    const auto put = [&](double radius, const std::string& place) {
        std::filesystem::create_directories(place);
        // put(3, own) replaces the file of put(1, own), where copy_file would throw without this
        // option.
        std::filesystem::copy_file(drawn(radius), place + "/Krivina.dxf",
                                   std::filesystem::copy_options::overwrite_existing);
    };
    const auto radiusIn = [&](const std::string& place) {
        const c_BlockDesc label{.blockName = "Krivina", .fileName = place + "/Krivina.dxf"};
        const Opened<AcDbBlockTableRecord> block(label.FindOrImportBlock());
        return Opened<AcDbCircle>(block->entities().at(0))->radius();
    };
    put(1, own);
    put(2, other);
    // `own` is read again after `other` has brought a second block of the same name, and must
    // still give 1.
    for (const auto& [place, radius] : {std::pair(own, 1), {other, 2}, {own, 1}})
        EXPECT_EQ(radiusIn(place), radius);
    put(3, own);
    EXPECT_EQ(radiusIn(own), 3);
    std::filesystem::remove_all(own);
    // The result is 1, not the 3 read last: without a file the block is found by its name, which
    // the first import holds.
    EXPECT_EQ(radiusIn(own), 1) << "the block of that name is all that is left";
}

TEST_F(BlockDescription, ABlockThatCannotBeHadInsertsNothing) {
    const c_BlockDesc block{.blockName = "Ni", .fileName = "ni.dwg"};
    EXPECT_TRUE(block.Insert({}, 1000, 0, "", {}, {}, {}).isNull());
    EXPECT_TRUE(host.All().empty());
}

TEST_F(BlockDescription, EveryDefaultHasItsDrawingWithAllItsAttributes) {
    c_RuMnDesignNastavitve road, railway;
    road.AddRoadDefaults();
    railway.AddRailwayDefaults();
    int blocks = 0;
    for (const c_RuMnDesignNastavitve& settings : {road, railway})
        for (Setting key = Setting::PlanLayerPrefix; key <= Setting::DrawSlopeHatching; key = key + 1) {
            // Keys that hold no block give null and are passed over; the count after the loops
            // keeps that from hiding a lost default.
            const c_BlockDesc* block = settings.GetBlockDesc(key);
            if (!block) continue;
            std::vector<std::string> tags;
            block->GetAttributeTags(tags);
            EXPECT_EQ(CountAttributes(*block, tags), tags.size()) << block->fileName;
            ++blocks;
        }
    EXPECT_EQ(blocks, 2 * 28);
}

TEST_F(BlockDescription, TheDrawingsHaveTheAttributesThatTheCodeFillsByName) {
    const std::pair<const char*, std::vector<std::string>> drawings[] = {
        {"ACAD-VIS_TRUP_VIS", {"VISINA"}},
        {"ACAD-VIS_TRUP_OZN", {"OZNAKA"}},
        {"ACAD-VIS_TRUP_OBOJE", {"VISINA", "OZNAKA"}},
        {"rez_center_levo", {"NAKLON"}},
        {"rez_center_desno", {"NAKLON"}},
        {"OpisVp", {"STAC", "OPIS"}},
        {"SklonUp", {"DOLZINA", "PADEC"}},
        {"SklonDown", {"DOLZINA", "PADEC"}},
        {"RUVI_kotaLZ", {"KOTA"}},
        {"RUVI_kotaLS", {"KOTA"}},
        {"RUVI_kotaDZ", {"KOTA"}},
        {"RUVI_kotaDS", {"KOTA"}},
        {"RUVI_PVP", {"KOTA"}},
        {"NaklonP_LR", {"NAKLON"}},
        {"NaklonP_RL", {"NAKLON"}},
        {"NaklonR", {"NAKLON"}},
        {"RUVI_Povrsine", {}},
    };
    for (const auto& [name, tags] : drawings)
        EXPECT_EQ(CountAttributes({.blockName = name, .fileName = std::string(name) + ".dwg"}, tags),
                  tags.size())
            << name;
}

TEST_F(BlockDescription, ARecordOfVersion5HasNoFileAndNoScales) {
    RecordWriter out;
    WriteRecordText(out, "Teme");
    out.Real(45), out.UInt32(1);
    WriteRecordText(out, "Plast");
    // The first 1 is the number of attributes and 5005 comes back as Radius; 77 leaves no trace in
    // the block expected below.
    out.UInt32(1), out.UInt32(5005), out.UInt32(77);
    for (const char* text : {"R", "Radij", "0"}) WriteRecordText(out, text);

    // The version holds for what is read while this scope lives, so it must stand before Load.
    const LoadingScope old(5);
    RecordReader in(out.Data());
    c_BlockDesc block;
    ASSERT_TRUE(block.Load(in));
    EXPECT_EQ(block,
              (c_BlockDesc{.blockName = "Teme",
                           .angle = 45,
                           .angleMode = BlockAngleMode::FromDirection,
                           .layer = "Plast",
                           .attributes = {c_BlockAttributeDesc(DataType::Radius, "R", "Radij", "0")}}));
    EXPECT_EQ(block.GetScale(0), 0.5);
}

}  // namespace
