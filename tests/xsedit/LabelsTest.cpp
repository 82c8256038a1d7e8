/*
 * Runs the commands that add labels to a section: dimensions, height marks, slopes, blocks and the
 * area list. The answers to the prompts are given as a script, and the result is read from two
 * sides: the entities in the drawing and the description elements in the model of section 40. The
 * expected values follow from the wall ZID, whose points are 1 at 14, 99, 2 at 14, 103 and 3 at
 * 16, 102.5. A label has to agree on both sides, also after the section changes or the label is
 * deleted.
 */
#include "platform/database/entities/Annotations.h"
#include "tests/xsedit/WalledSection.h"
#include "xsection/elements/LabelElements.h"
#include "xsedit/labels/BlockLabels.h"
#include "xsedit/labels/Dimensions.h"

namespace {

class Labels : public testing::Test, protected WalledSection {
protected:
    std::vector<const AcDbDimension*> Dimensions() const { return OnLayer<AcDbDimension>("PR__USER_OPIS"); }

    // Numbers come in the order of the elements in the first template of section 40; elements that
    // aren't descriptions fail the cast and are passed over.
    std::vector<int> DescriptionNumbers() const {
        std::vector<int> numbers;
        for (const c_RuMnPrElement& element : Profile(40).GetFirstTmpl().GetElements().Items())
            if (const auto* label = dynamic_cast<const c_RuMnPrElementOpis*>(&element))
                numbers.push_back(label->GetDescription()->GetNumber());
        return numbers;
    }
};

TEST_F(Labels, DimensionAndHeightMarkFollowTheWall) {
    Ask(AddDimensionsCommand, Wall(), "Add", Wall(), Wall(1), Wall(), Wall(2), At(40, 13, 101), "Vertical",
        "eXit");
    Ask(AddHeightMarksCommand, Wall(), "Add", Wall(), Wall(2), "", "Rightabove", "", "eXit");
    ASSERT_EQ(Dimensions().size(), 1u);
    EXPECT_NEAR(Dimensions()[0]->measurement(), 4, 1e-9);
    EXPECT_NEAR(Dimensions()[0]->dimLinePoint().x, At(40, 13, 0).x, 1e-9);
    EXPECT_EQ(Dimensions()[0]->dimensionStyle(), Database().dimStyles().find("IXO_DIM_STYLE"));
    EXPECT_EQ(BlocksAt(14, 103), "RUVI_KotaDZ 103.0");
    // The mark goes on from the number of the dimension, so both commands draw on one run of
    // numbers.
    EXPECT_EQ(DescriptionNumbers(), (std::vector{20000, 20001}));
    EXPECT_TRUE(Markers().empty());

    // The foot of the wall stays at 99 while its top rises from 103 to 104.25, so the dimension
    // grows from 4 to 104.25 - 99 = 5.25 and the mark moves and changes its text.
    RaiseGradeLine(103.25);
    ASSERT_EQ(Dimensions().size(), 1u);
    EXPECT_NEAR(Dimensions()[0]->measurement(), 5.25, 1e-9);
    EXPECT_EQ(BlocksAt(14, 104.25), "RUVI_KotaDZ 104.25");
}

// The empty answer in place of the first point puts that end on the axis at offset 0. Point 3 lies
// at 16, hence a horizontal length of 16.
TEST_F(Labels, DimensionWithoutAFirstPointRunsFromTheAxis) {
    Ask(AddDimensionsCommand, Wall(), "Add", Wall(), "", Wall(), Wall(3), At(40, 8, 105), "Horizontal",
        "eXit");
    ASSERT_EQ(Dimensions().size(), 1u);
    EXPECT_NEAR(Dimensions()[0]->measurement(), 16, 1e-9);
}

TEST_F(Labels, DimensionDoesNotJoinTwoSections) {
    // Section 60 gets a wall too, so the second end is a real point and is turned down for its
    // section, not for want of a point.
    AddWall(60);
    Ask(AddDimensionsCommand, Wall(), "Add", Wall(), Wall(1), At(60, 14, 101), Marker(60, "ZID", 2), "eXit");
    EXPECT_TRUE(Dimensions().empty());
}

TEST_F(Labels, HeightMarkStandsWhereTwoElementsMeetAndKeepsItsSide) {
    // The first mark has no wall point: it stands at 14, 100, where the upright of the wall
    // crosses ZEMIN. The second takes empty answers for side and size, and keeps the side but not
    // the size 2, which the ratio 2 / 0.5 below shows.
    Ask(AddHeightMarksCommand, Wall(), "Add", Wall(), "", Pick(40, "ZEMIN"), "lEftbelow", "2",  //
        "Add", Wall(), Wall(3), "", "", "", "eXit");
    EXPECT_EQ(BlocksAt(14, 100), "RUVI_KotaLS 100.0");
    EXPECT_EQ(BlocksAt(16, 102.5), "RUVI_KotaLS 102.5");
    const auto marks = OnLayer<AcDbBlockReference>("RUVI_KOTA_VISINSKA");
    ASSERT_EQ(marks.size(), 2u);
    EXPECT_NEAR(marks[0]->scaleX() / marks[1]->scaleX(), 2 / 0.5, 1e-9);
}

TEST_F(Labels, SlopeIsWrittenInPercentOrAsARatioWhicheverEndComesFirst) {
    AddLine(40, "RAMPA", {{20, 103}, {24, 104}});
    // From 16, 102.5 to 14, 103 is 0.5 over 2, so 25%, though the right end is picked first. The
    // ramp climbs 1 over 4, so 1:4. Both labels stand halfway between their points.
    Ask(AddSlopeLabelsCommand, "Add", Wall(), Wall(3), Wall(2), "Percent",  //
        "Add", Click(40, "RAMPA"), At(40, 20, 103), At(40, 24, 104), "Ratio", "eXit");
    EXPECT_EQ(BlocksAt(15, 102.75), "NaklonP_LR 25.0%");
    EXPECT_EQ(BlocksAt(22, 103.5), "NaklonR 1:4.00");
}

TEST_F(Labels, AnyBlockStandsOnAPoint) {
    // Cancelling the dialog drops that one block and the command goes on to the next "Add". The
    // cancelled block uses up no number, as the single 10000 shows.
    Ask(AddBlocksCommand, Wall(), "Add", Wall(), Wall(2), "@cancel",  //
        "Add", Wall(), Wall(3), "@set name Tir", "@set file GR.dwg", "@ok", "");
    EXPECT_EQ(BlocksAt(14, 103), "");
    EXPECT_EQ(BlocksAt(16, 102.5), "Tir");
    EXPECT_EQ(DescriptionNumbers(), std::vector{10000});
}

TEST_F(Labels, AreaListStandsOverTheAxisOrElseOverTheRightEnd) {
    Ask(AddAreaListCommand, "Add", Wall());
    EXPECT_TRUE(BlocksAt(6, 108).starts_with("RuviPpPovrsine "));
    EXPECT_EQ(DescriptionNumbers(), std::vector{50000});

    AddLine(40, "STEBER", {{40, 90}, {40, 120}});
    // Without the axis element OS1 the list has nothing to stand over there, so it goes to offset
    // 40, where the line added above is the right end of the section.
    Profile(40).RemoveElement(TypeId("OS1"));
    Redraw();
    Ask(AddAreaListCommand, "Add", At(40, 40, 110));
    EXPECT_TRUE(BlocksAt(40, 113).starts_with("RuviPpPovrsine"));
}

TEST_F(Labels, AreDeletedFromTheMenuThatAddsThem) {
    Ask(AddHeightMarksCommand, Wall(), "Add", Wall(), Wall(2), "", "Rightabove", "", "");
    // The id is needed as the pick for "Delete", so it's read while the mark exists; at() makes
    // the test fail with an exception if no mark was drawn.
    const AcDbObjectId mark = OnLayer<AcDbBlockReference>("RUVI_KOTA_VISINSKA").at(0)->objectId();
    Answer(MessageAnswer::Ok);
    Ask(AddHeightMarksCommand, Wall(), "Delete", mark, "", "");
    EXPECT_EQ(BlocksAt(14, 103), "");
    EXPECT_TRUE(DescriptionNumbers().empty());
}

// The scripts break off before the answer that would end the command, at a stage where the label
// is already partly or wholly described.
TEST_F(Labels, GivingUpLeavesNoTrace) {
    ExpectNoTraceOfGivingUp(AddDimensionsCommand,
                            {Wall(), "Add", Wall(), Wall(1), Wall(), Wall(2), At(40, 13, 101), "Vertical"});
    ExpectNoTraceOfGivingUp(AddHeightMarksCommand,
                            {Wall(), "Add", Wall(), Wall(2), Wall(), "Rightabove", "1"});
    ExpectNoTraceOfGivingUp(AddSlopeLabelsCommand, {"Add", Wall(), Wall(3), Wall(2), "Percent"});
    ExpectNoTraceOfGivingUp(AddBlocksCommand, {Wall(), "Add", Wall(), Wall(2)});
    ExpectNoTraceOfGivingUp(AddAreaListCommand, {"Add", Wall()});
}

}  // namespace
