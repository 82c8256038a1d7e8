/*
 * Tests two dialogs that are called directly with the data they edit: one describes a block and
 * its attributes, the other lists a road's additional lines and the points that follow them.
 * Answers and input lines are scripted through TestRoad, and the object passed in is compared
 * after the dialog has closed. The tests concentrate on what survives a cancel and on which data
 * is deleted together with an entry.
 */
#include "model/values/BlockDescription.h"
#include "platform/os/Files.h"
#include "road/lanes/AdditionalLane.h"
#include "road/ui/shared/AdditionalCourseDialog.h"
#include "road/ui/shared/BlockDialog.h"
#include "tests/TestDialogs.h"
#include "tests/TestRoad.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/route/ElementPoints.h"
#include "xsection/stations/StationList.h"

namespace {

// The order matters, since scripts choose by position: kind #1 is Name and kind #2 is Station.
const c_DataDescArray Kinds{DataType::Name, DataType::Station};

TEST(BlockDialog, StoresAFileOfTheProgramByItsRelativePath) {
    TestRoad site;
    c_BlockDesc block;
    // The file answer is queued before the dialog opens, because "@press browse" asks for it in
    // the middle of the script.
    site.AnswerFile(RuviResources().Folder() + "Signs/Stop.dwg");
    // Without a block the second page can't be entered. Browsing fills in both the block name,
    // taken from the file name, and the path relative to the resource folder. A scale of 0 is
    // refused, but an emptied reference scale is stored as 0.
    site.Ask([&] { ShowDlgBlockDef(block, Kinds); }, "@refused page #2", "@press browse", "@set scale 0",
             "@refused ok", HasFocus("scale"), "@set scale 2", "@set referenceScale", "@set fromDirection on",
             "@ok");
    // Fields that are not named here take their defaults, so the comparison also catches a dialog
    // that changes something it was not asked to.
    EXPECT_TRUE(block == (c_BlockDesc{.blockName = "Stop",
                                      .fileName = "Signs/Stop.dwg",
                                      .angleMode = BlockAngleMode::FromDirection,
                                      .scale = 2,
                                      .referenceScale = 0}));
}

TEST(BlockDialog, ARelativePathIsFoundFromTheFolderOfTheProgram) {
    const DesignLanguage language;
    const std::string folder = RuviResources().Folder();
    // The path climbs out of the program's folder and comes back in through BIN, with backslashes;
    // it has to end up as a file directly in that folder.
    EXPECT_EQ(NativePath(MakePathInModuleDir("..\\BIN\\road_ui_tests")), folder + "road_ui_tests");
}

TEST(BlockDialog, CancelKeepsChangesToAttributesOnly) {
    TestRoad site;
    c_BlockDesc block{.blockName = "Label", .attributes = {c_BlockAttributeDesc(DataType::Radius, "R")}};
    // The attribute editor refuses OK while the kind is still Radius, which Kinds does not
    // contain, and again once the tag is empty; cancelling it keeps the old attribute. The added
    // one is stored by its own OK, so the outer cancel loses nothing but the layer.
    site.Ask([&] { ShowDlgBlockDef(block, Kinds); }, "@set layer other", "@page #2", "@select attributes #1",
             "@press edit", "@refused ok", "@set kind #1", "@set tag", "@refused ok", "@cancel", "@press add",
             "@set kind #2", "@set tag KM", "@ok", "@cancel");
    EXPECT_EQ(block.layer, "0");
    EXPECT_TRUE(block.attributes ==
                c_BlockAttributeDescList({c_BlockAttributeDesc(DataType::Radius, "R"),
                                          c_BlockAttributeDesc(DataType::Station, "KM")}));

    // A deletion takes effect at once as well, so R stays gone after the cancel.
    site.Ask([&] { ShowDlgBlockDef(block, Kinds); }, "@page #2", "@select attributes R", "@press delete",
             "@select attributes KM", "@cancel");
    EXPECT_TRUE(block.attributes ==
                c_BlockAttributeDescList({c_BlockAttributeDesc(DataType::Station, "KM")}));
}

TEST(AdditionalCourseDialog, DeletesLinesWithTheEntriesThatOwnThem) {
    TestRoad site;
    c_RuRdRoadObject& road = site.Road();
    const c_RuMnPrPointReference point(road.GetPrElemTipMap().GetOrAddType("WALL", "0", 1), 2);
    for (const char* name : {"A", "B", "C"}) road.AddDodatnaOs(name);
    road.AddDodatnaNiveleta("A");
    // B's point is stored with 5 and C's with 0. That value decides below whether the line goes
    // with its entry.
    AddDodatnaOsElementPoint(*road.ChangeDodatnaOsElementPoints(), "B", AdditionalLine::Axis, point, 5);
    AddDodatnaOsElementPoint(*road.ChangeDodatnaOsElementPoints(), "C", AdditionalLine::Axis, point, 0);

    // Starts as true so that the false expected after the cancel must come from the dialog.
    bool changed = true;
    const auto show = [&] { changed = ShowDlgDodatniPotek(road); };
    site.Ask(show, "@select entries C", "@press delete", "@cancel");
    EXPECT_FALSE(changed);
    // Entry #4 is grade line A, which is deleted itself. Deleting B's entry removes the point but
    // leaves axis B, so there are still three axes.
    site.Ask(show, "@select entries #4", "@press delete", "@select entries B", "@press delete", "@ok");
    EXPECT_TRUE(changed);
    EXPECT_EQ(road.GetDodatnaOsCount(), 3);
    EXPECT_EQ(road.GetDodatnaNiveletaCount(), 0);
    ASSERT_EQ(road.GetDodatnaOsElementPoints().size(), 1u);
    EXPECT_EQ(road.GetDodatnaOsElementPoints()[0].name, "C");

    // With a second point on C, the first deletion may remove just one of the points; the axis
    // goes with the last of them.
    AddDodatnaOsElementPoint(*road.ChangeDodatnaOsElementPoints(), "C", AdditionalLine::Axis,
                             {point.elementType, 3}, 0);
    site.Ask(show, "@select entries C", "@press delete", "@ok");
    EXPECT_TRUE(road.FindDodatnaOs("C")) << "another point follows it";
    site.Ask(show, "@select entries C", "@press delete", "@ok");
    EXPECT_FALSE(road.FindDodatnaOs("C"));
}

TEST(AdditionalCourseDialog, LeavesALaneItsLine) {
    TestRoad site;
    c_RuRdRoadObject& road = site.Road();
    LayAxis(road.GetOs(), {{0, 0}, {200, 0}});
    LayGradeLine(road.GetNiveleta(), {{0, 100}, {200, 100}});
    road.GetPrProfilDefSeznam().SetInterval(20);
    road.AddDodatniPas(Side::Left).SetParameters({&road.GetOs(), 65.0, true}, {3, 20, 30, 20});
    // Creates the axis and the element point for the lane's edge, which the dialog then lists as
    // an entry.
    road.UpdateDodatniPasOsi();
    ASSERT_EQ(road.GetDodatnaOsCount(), 1);

    // The lane still needs its line, so pressing delete and OK must leave both the axis and its
    // point in place.
    site.Ask([&] { ShowDlgDodatniPotek(road); }, "@select entries #1", "@press delete", "@ok");
    EXPECT_EQ(road.GetDodatnaOsCount(), 1);
    EXPECT_EQ(road.GetDodatnaOsElementPoints().size(), 1u);
}

}  // namespace
