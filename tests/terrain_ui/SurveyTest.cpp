/*
 * Takes a drawing written by a separate program through the whole work on a terrain: blocks and
 * entities become points, and a height is read, corrected, saved and read again. Each step needs
 * the result of the one before, so a failure to make or open the drawing stops the test at once.
 */
#include "platform/database/entities/Blocks.h"
#include "terrain/commands/DrawingImport.h"
#include "terrain/ui/TerrainCommands.h"
#include "tests/terrain_model/TerrainHost.h"

#include <gtest/gtest.h>

namespace {

// An engineer gets a surveyor's drawing, makes a terrain of it and corrects a point.
TEST(Survey, ADrawingOfAnotherProgramBecomesATerrain) {
    TerrainHost host;
    RegisterZeminCommands();
    const TemporaryFolder folder;
    std::string error;
    ASSERT_EQ(std::system((OTHER_PROGRAM " survey " + (folder / "survey.dxf")).c_str()), 0);
    ASSERT_TRUE(GetDocumentManager().openDrawing(folder / "survey.dxf", error)) << error;
    RegisterZeminRegApp();

    const auto importBlocks = [&] {
        const c_RuTrSkupTock& group = *host.Surface().EnsureSkupTock(SkupTockType::FromBlocks);
        ImportTockeFromDwgBlocks(host.Surface().GetSettings(), group);
    };
    host.Ask(importBlocks, "all", "", "geo_točka", "KOTA", "ŠT", "", "0", "");
    EXPECT_EQ(host.Surface().GetTockaCount(), 100);
    // The lowest height leaves out the frame of the drawing, which lies at 0.
    host.Ask([&] { ImportTockeFromDwgEntities(host.Surface()); }, "all", "", "1", "");
    EXPECT_TRUE(host.HasPrinted("TrRes 308: 0 2")) << host.Output();

    // The space after the number belongs to the check: "305 " doesn't match a printed 305.2.
    const auto expectHeight = [&](const char* height) {
        host.Type("RuViTrInfoHeight", "500050,100050");
        EXPECT_TRUE(host.HasPrinted("TrRes 136: " + std::string(height))) << host.Output();
    };
    expectHeight("305 ");
    host.Surface().DrawGroups();
    AcDbObjectId picture;
    // The point is picked by the block drawn for it, which is found by an exact match of its
    // position.
    for (const auto* block : host.All<AcDbBlockReference>())
        if (block->position() == AcGePoint3d(500050, 100050, 0)) picture = block->objectId();
    host.Type("RuViTrUpdateTerrainPoint", picture, "310.5", "D55a", "popravljena");
    expectHeight("310.5 ");

    host.AnswerFile(folder / "survey.terrain");
    host.Type("ruvitrsaveas");
    // An empty project in between makes sure that the corrected height comes from the file and not
    // from memory.
    GetZeminApp()->NewProject(false, false);
    host.AnswerFile(folder / "survey.terrain");
    host.Type("ruvitropen");
    expectHeight("310.5 ");
    host.Type("RuViTrTrikotniki");
    EXPECT_GT(host.All().size(), 300u);
}

}  // namespace
