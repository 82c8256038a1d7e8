/*
 * Marks points of section elements for different uses, such as the plan or the stake-out, and adds
 * hatches between two points, then checks what the road keeps and what the plan and the 3D lines
 * show. A pick in a section changes a flag list of the road, keyed by element type and point
 * number and not by section, so one mark serves the wall in the sections at 20, 40 and 60. Some
 * checks need the plan drawn beforehand, because a command brings it up to date by itself where it
 * shows the body.
 */
#include "design/objects/DrawingGroups.h"
#include "model/values/FlagList.h"
#include "platform/database/entities/Polylines.h"
#include "road/plan/BodyInPlan.h"
#include "tests/xsedit/DrawnRiver.h"
#include "tests/xsedit/WalledSection.h"
#include "xsection/body/BodyHatch.h"
#include "xsection/body/BodyLines.h"
#include "xsedit/masks/BodyHatches.h"
#include "xsedit/masks/PointMasks.h"
#include "xsedit/polylines/PolylineCommands.h"

namespace {

// The wall runs from 20 to 60.
class Masks : public testing::Test, protected WalledSection {
protected:
    // The wall at 40 comes from WalledSection; with one on either side of it a marked point has
    // neighbours to be joined to.
    Masks() {
        AddWall(20);
        AddWall(60);
    }

    bool IsMarked(MarkedPoints list, int point) const {
        return Road().GetFlagList(list).HasFlag(TypeId("ZID").number, point);
    }
    // Sections are recalculated first so that the plan is drawn from their present state. The
    // argument decides whether the body is shown: after DrawOs(false) ShowsBody gives false.
    void DrawPlan() {
        Road().RecalcPrecniAll();
        Road().DrawOs(true);
    }
    // The entities of the plan that belong to a hatch on the wall.
    AcDbObjectIdArray WallHatch() const {
        AcDbObjectIdArray found;
        for (const AcDbEntity* entity : All()) {
            SectionedRoute* object = nullptr;
            c_RuMnBaseObject* hatch = nullptr;
            // The link must be read before the hatch is looked at, since hatch is null until then.
            // A hatch counts as the wall's when its first point lies on ZID.
            if (GetXDataSrafuraLink(entity->objectId(), object, hatch) &&
                static_cast<c_RuMnOsTrupSrafura*>(hatch)->first.elementType == TypeId("ZID"))
                found.push_back(entity->objectId());
        }
        return found;
    }
};

TEST_F(Masks, MarkedPointMakesALineInThePlanAndInSpace) {
    // Cleared first, so that the check after the command sees the change made by the marking and
    // not by the fixture.
    Workspace().SetModified(false);
    Ask(MaskCommand<MarkedPoints::InPlan>, Wall(), Wall(2), Esc);
    EXPECT_TRUE(Workspace().IsModified());
    EXPECT_TRUE(Markers().empty());
    EXPECT_FALSE(IsMarked(MarkedPoints::InProfile, 2));

    DrawPlan();
    std::vector<const AcDbPolyline*> lines = All<AcDbPolyline>();
    // In the plan x is the station and y the offset with its sign turned, so the line through
    // point 2 at offset 14 runs along y = -14. Lines that begin elsewhere are dropped.
    std::erase_if(lines,
                  [](const AcDbPolyline* line) { return std::abs(line->vertices()[0].point.y + 14) > 1e-6; });
    ASSERT_EQ(lines.size(), 1u);
    EXPECT_NEAR(lines[0]->vertices().front().point.x, 20, 1e-6);
    EXPECT_NEAR(lines[0]->vertices().back().point.x, 60, 1e-6);

    const OsTrup3DLines& body = Road().GetOsTrupElements().Get3DLines();
    const auto crown = std::ranges::find(body, PointRef(TypeId("ZID"), 2), &c_RuMnOsTrupLinePoint::point);
    ASSERT_NE(crown, body.end());
    // The wall stands in all three sections, so its crown is one unbroken piece.
    ASSERT_EQ(crown->pieces.size(), 1u);
    EXPECT_NEAR(crown->pieces[0].points.back().z, 103, 1e-6);
}

TEST_F(Masks, AClosedLineIsMarkedWhereItBegins) {
    // The new point 4 falls on point 1 at 14, 99, so the pick there meets two points.
    Profile(40).GetFirstTmpl().GetElements().FindElement(TypeId("ZID"))->AddPoint(Fixed(14, 99));
    Redraw();
    Ask(MaskCommand<MarkedPoints::InPlan>, Wall(), Wall(1), Esc);
    EXPECT_TRUE(IsMarked(MarkedPoints::InPlan, 1));
    EXPECT_FALSE(IsMarked(MarkedPoints::InPlan, 4)) << "what else hangs on the first point would stay";
}

// The riprap begins and ends at the bed, but isn't in all sections.
TEST(MaskCommand, MarksTheBedAndNotTheLiningThatBeginsThere) {
    DrawnRiver site;
    site.AnswerColour(1);
    // The riprap line is closed at 1, 98. The first click goes there, where bed and riprap meet,
    // and the second to the riprap's corner at 2.5, 99.17.
    site.Ask(NewElementFromPolylineCommand, site.Pick(40, ChannelType::Bed),
             site.DrawPolyline({{1, 98}, {2, 99.5}, {2.5, 99.17}, {1.5, 97.67}, {1, 98}}), "RIPRAP", "");
    site.Ask(MaskCommand<MarkedPoints::ForRiverExport>, site.Pick(40, ChannelType::Bed), site.At(40, 1, 98),
             site.At(40, 2.5, 99.17), DrawnRiver::Esc);
    std::set<std::string> marked;
    // The list holds type numbers, which are turned into ids of this road to find the names. The
    // set keeps a name once, however many of its points are marked.
    for (const auto& [type, point] : site.Road().GetFlagList(MarkedPoints::ForRiverExport))
        marked.insert(site.Road().GetPrElemTipMap().FindById({&site.Road(), std::int32_t(type)})->name);
    EXPECT_EQ(marked, (std::set<std::string>{std::string(ChannelType::Bed), "RIPRAP"}));
}

TEST_F(Masks, PlanThatShowsTheBodyFollowsAtOnce) {
    DrawPlan();
    const std::size_t count = All<AcDbPolyline>().size();
    // There's no DrawPlan after the command, so the extra line must come from the command itself.
    Ask(MaskCommand<MarkedPoints::InPlan>, Wall(), Wall(2), Esc);
    EXPECT_EQ(All<AcDbPolyline>().size(), count + 1);
    Road().DrawOs(false);
    EXPECT_FALSE(ShowsBody(Road(), DrawingGroup::Plan));
}

TEST_F(Masks, SecondPickTakesAPointOutAndALineSwitchesNothing) {
    const c_FlagList before = Road().GetFlagList(MarkedPoints::ForStakeOut);
    // Points 1 and 3 are switched on, the click on the line itself changes nothing, and the second
    // pick of point 1 switches it off again. What remains is point 3, one flag more than before.
    // "Element" shows the three points of the wall, "Section" those of the whole section.
    Ask(MaskCommand<MarkedPoints::ForStakeOut>, "Element", Wall(),
        Look([&] { EXPECT_EQ(Markers().size(), 3u); }, {}), Wall(1), Wall(3), Wall(), "Section",
        Look([&] { EXPECT_GT(Markers().size(), 20u); }, {}), Wall(1), "Finish");
    EXPECT_TRUE(IsMarked(MarkedPoints::ForStakeOut, 3));
    EXPECT_EQ(Road().GetFlagList(MarkedPoints::ForStakeOut).size(), before.size() + 1);
}

TEST_F(Masks, ListOfOneRoadTakesNoPointsOfAnother) {
    // The list is edited for this second road, while the click lands on a wall of the first; the
    // edit is refused and returns false.
    const auto& other = *RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&RootFolder(), "Druga"));
    c_FlagList flags;
    Ask([&] { EXPECT_FALSE(EditPointFlags(flags, other)); }, Wall());
    EXPECT_TRUE(HasPrinted("another design object"));
}

TEST_F(Masks, HatchLiesBetweenTwoPointsUntilItIsDeleted) {
    Road().ChangeNastavitve()->SetInt(Setting::DrawSlopeHatching, 1);
    Ask(EditHatchesCommand, "New", Wall(), Wall(), Wall(2), Wall(), Wall(3));
    EXPECT_TRUE(HasPrinted("The hatch is added."));
    DrawPlan();
    ASSERT_GT(WallHatch().size(), 10u);

    // The road may have other hatches, so the count is compared with what it was. The click on the
    // wall, which is no hatch, must delete nothing, or the difference would be more than one.
    const std::size_t count = Road().GetOsTrupSrafure().size();
    Ask([] { EXPECT_FALSE(DeleteSrafura()); }, Wall());
    // One entity is enough to name the whole hatch: the plan drawn afterwards has none of its
    // entities left.
    Ask(EditHatchesCommand, "Delete", WallHatch().front());
    EXPECT_EQ(Road().GetOsTrupSrafure().size(), count - 1);
    DrawPlan();
    EXPECT_TRUE(WallHatch().empty());
}

TEST_F(Masks, GivingUpLeavesNoTrace) {
    ExpectNoTraceOfGivingUp(EditHatchesCommand, {"New", Wall(), Wall(), Wall(2), Wall(), Wall(3)});
    ExpectNoTraceOfGivingUp([] { EditMarkedPoints(MarkedPoints::InPlan); }, {"Element", Wall(), Wall(2)});
}

}  // namespace
