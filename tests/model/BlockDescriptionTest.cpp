#include "model/records/FileVersion.h"
#include "model/records/RecordText.h"
#include "model/settings/DesignSettings.h"
#include "platform/database/entities/Blocks.h"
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
    const auto source = [](DataType kind) { return kind == DataType::Station ? "0+020" : "other"; };
    const AcDbObjectId id = block.InsertForObject(source, {10, 20, 0}, "OS_", 500, 0.5, {});

    const auto& reference = host.Only<AcDbBlockReference>();
    EXPECT_EQ(reference.objectId(), id);
    EXPECT_EQ(reference.layer(), "OS_Profili");
    EXPECT_DOUBLE_EQ(reference.rotation(), std::numbers::pi / 2 + 0.5);
    EXPECT_EQ(reference.scaleX(), 0.25);
    ASSERT_EQ(reference.attributes().size(), 1u);
    EXPECT_EQ(reference.attributes()[0]->textString(), "0+020");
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
    out.UInt32(1), out.UInt32(5005), out.UInt32(77);
    for (const char* text : {"R", "Radij", "0"}) WriteRecordText(out, text);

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
