/*
 * Types the point commands into a test host and checks the terrain model, the pictures in the
 * drawing and the printed texts together. Surface and drawing are set up directly, then
 * host.Type() gives the command and its answers in the order in which it asks. Expected texts such
 * as "TrRes 135: 3" are a text's number with the values put into it. Since a picture is not the
 * point itself, most tests check both sides after a change.
 */
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "terrain/model/PointReferences.h"
#include "terrain/ui/TerrainCommands.h"
#include "tests/terrain_model/TerrainHost.h"

#include <gtest/gtest.h>

namespace {

class PointCommands : public testing::Test {
protected:
    // The host is a member and so already stands when the commands are registered.
    PointCommands() { RegisterZeminCommands(); }

    // The point at a place; the test fails without one.
    const c_RuTrTocka& TockaAt(double x, double y) {
        c_RuTrTockaId id;
        // Throws because an ASSERT can't be used in a function that returns a value, and there is
        // no point to refer to.
        if (!host.Surface().FindTockaAtXY(x, y, id)) throw std::runtime_error("no point there");
        return *host.Terrain().FindTocka(id);
    }
    // Compares x alone and exactly, and takes the first match, so points whose pictures a test
    // picks need different x. Without a match the id is null.
    AcDbObjectId Picture(double x) {
        for (const auto* block : host.All<AcDbBlockReference>())
            if (block->position().x == x) return block->objectId();
        return {};
    }

    TerrainHost host;
};

TEST_F(PointCommands, ANewPointKeepsThePickedHeightUnlessItIsZero) {
    // The blank accepts the picked 12.5 that is offered as <12.500>. At 30,40 there is no height
    // to offer, so the blank doesn't do and 7.25 is the answer that counts.
    host.Type("RuViNewTerrainPoint", AcGePoint3d(10, 20, 12.5), "", "30,40", "", "7.25", TestHost::Esc);
    EXPECT_TRUE(host.HasPrinted("TrRes 110 <12.500>:"));
    EXPECT_EQ(TockaAt(10, 20).point.z, 12.5);
    EXPECT_EQ(TockaAt(30, 40).point.z, 7.25);
    EXPECT_EQ(host.All<AcDbBlockReference>().size(), 2u);
    EXPECT_TRUE(GetZeminApp()->IsModified());

    // A second point at the same place changes the first, and its picture.
    const c_RuTrTockaId first = TockaAt(10, 20).id;
    host.Type("RuViZeminNovaTocka", "10,20", "15", "");
    EXPECT_EQ(TockaAt(10, 20).id, first);
    ASSERT_EQ(host.All<AcDbBlockReference>().size(), 2u);
    // The changed picture now comes behind that of the point at 30,40, so it is the second one.
    EXPECT_EQ(host.All<AcDbBlockReference>()[1]->attributes()[0]->textString(), "15.00");
}

TEST_F(PointCommands, PlacesAPointOnTheLineBetweenTwoOthers) {
    // The first foot lies beyond the end of the line and is asked for again.
    host.Type("RuViNewTerrainPoint", "nove", "0,0", "100", "40,0", "110", "50,5", "10,5", TestHost::Esc);
    EXPECT_TRUE(host.HasPrinted("TrRes 111"));
    // The foot of 10,5 lies a quarter of the way from 0 to 40, so the height is 100 + 10 * 10 / 40
    // = 102.5.
    EXPECT_EQ(TockaAt(10, 0).point.z, 102.5);
    EXPECT_TRUE(host.All<AcDbLine>().empty()) << "the guide line stays";

    host.Surface().DrawTocka(host.Surface().AddManualTocka({30, 0, 122.5}, {}, {}));
    // Halfway between 102.5 and 122.5 the height is 112.5. The second start is given up after its
    // first point, which must leave nothing behind.
    host.Type("RuViNewTerrainPoint", "Obstojece", Picture(10), Picture(30), "20,-3", "nove", "1,1", "1",
              TestHost::Esc, TestHost::Esc);
    EXPECT_EQ(TockaAt(20, 0).point.z, 112.5);
    // The points at 10, 30 and 20. The ends typed for a line only serve the calculation and aren't
    // kept.
    EXPECT_EQ(host.Surface().GetTockaCount(), 3);
}

TEST_F(PointCommands, ChangesAPointAndItsPicture) {
    const c_RuTrTockaId id = host.Surface().AddManualTocka({1, 2, 100}, "A1", "jasek");
    host.Surface().DrawTocka(id);
    // Gives the surface a valid triangulation, so that the check below shows that the change has
    // ended it.
    host.Surface().BuildTriangulation();
    const AcDbObjectId other = host.Add(AcDbPoint({5, 5, 5}));
    // The foreign entity comes first and is asked for again. The blank keeps the name A1, while
    // the last text replaces the description.
    host.Type("RuViTrUpdateTerrainPoint", other, Picture(1), "101.5", "", "rob ceste");
    EXPECT_TRUE(host.HasPrinted("TrRes 134")) << "what isn't a terrain point is refused";
    const c_RuTrTocka& changed = TockaAt(1, 2);
    EXPECT_EQ(changed.point.z, 101.5);
    EXPECT_EQ(changed.name, "A1");
    EXPECT_EQ(changed.opis, "rob ceste");
    EXPECT_FALSE(host.Surface().IsValid()) << "heights would be those of the old point";
    EXPECT_TRUE(GetZeminApp()->IsModified());
    EXPECT_EQ(host.Only<AcDbBlockReference>().attributes()[0]->textString(), "101.50");

    // Undo would bring back the label 100.00 while the model keeps 101.5, so it has to stop before
    // this command.
    host.Type("undo");
    EXPECT_TRUE(host.HasPrinted("Undo stops at RuViTrUpdateTerrainPoint")) << "the old label would lie";
    EXPECT_EQ(host.Only<AcDbBlockReference>().attributes()[0]->textString(), "101.50");
}

TEST_F(PointCommands, DeletesWhatSelectedPicturesShow) {
    for (const double x : {1.0, 2.0, 3.0}) host.Surface().AddManualTocka({x, 0, 100}, {}, {});
    const c_RuTrSkupNizovId strings = host.Surface().EnsureSkupNizov(SkupNizovType::Constraints)->id;
    const c_RuTrNizId line = host.Terrain().AddNiz(strings, c_RuTrNiz());
    for (const double x : {3.0, 4.0}) host.Terrain().AddTockaToNiz(line, c_RuTrTocka({x, 0, 100}, true));
    host.Surface().DrawGroups();
    const AcDbObjectId stranger = host.Add(AcDbPoint({5, 5, 5}));
    const AcDbObjectId kept = Picture(2);

    host.Answer(MessageAnswer::Cancel);
    // "all" selects everything, and "r" then takes the kept picture out again.
    host.Type("RuViDeleteTerrainPoint", "all", "r", kept, "");
    EXPECT_EQ(host.Surface().GetTockaCount(), 3);

    host.Answer(MessageAnswer::Ok);
    host.Type("RuViDeleteTerrainPoint", "all", "r", kept, "");
    EXPECT_TRUE(host.HasPrinted("TrRes 135: 3")) << host.Output();
    EXPECT_EQ(host.Surface().GetTockaCount(), 1);
    // Both of the string's places, 3 and 4, are among those deleted, so the string goes as well.
    EXPECT_FALSE(host.Terrain().FindNiz(line));
    // What remains is the kept picture and the entity that isn't a terrain point.
    ASSERT_EQ(host.All().size(), 2u);
    EXPECT_TRUE(Opened<AcDbPoint>(stranger));
}

// A river's bank was chosen from the ground of its sections, and follows that also after a new survey.
TEST_F(PointCommands, DeletingASurveyLeavesWhatRunsThroughHeightsThatWereReadOffIt) {
    const c_RuTrTockaId measured = host.Surface().AddManualTocka({1, 0, 100}, {}, {}),
                        readOff = host.Surface().AddTriangulationTocka({2, 0, 100});
    c_RuTrRefListaTock bank;
    for (const c_RuTrTockaId& id : {measured, readOff}) bank.Insert(id, -1, true);
    host.Surface().DrawTocke(bank.GetIdArray());
    host.Answer(MessageAnswer::Ok);
    host.Type("RuViDeleteTerrainPoint", "all", "");
    EXPECT_TRUE(host.HasPrinted("TrRes 135: 2")) << host.Output();
    EXPECT_TRUE(host.All().empty());
    // Both points were selected and counted, but the bank loses only the measured one. The height
    // that was read off stays in it, though its picture is gone.
    EXPECT_EQ(bank.GetIdArray(), c_RuTrTockaIdArray{readOff});
}

TEST_F(PointCommands, ALineEndsWhereSeveralOfItsPointsAreDeletedAndRunsOnOverOne) {
    const c_RuTrSkupNizovId strings = host.Surface().EnsureSkupNizov(SkupNizovType::Constraints)->id;
    c_RuTrNiz kerb("kerb");
    kerb.constraint = true;
    const c_RuTrNizId line = host.Terrain().AddNiz(strings, kerb);
    for (int x = 0; x < 10; ++x) {
        // Puts a point of its own at each place of the line, so that there is a picture to pick
        // there.
        host.Surface().AddManualTocka({double(x), 0, 100}, {}, {});
        host.Terrain().AddTockaToNiz(line, c_RuTrTocka({double(x), 0, 100}, true));
    }
    const c_RuTrNizId later = host.Terrain().AddNiz(strings, kerb);
    for (const double x : {20, 21}) host.Terrain().AddTockaToNiz(later, c_RuTrTocka({x, 0, 100}, true));
    host.Surface().DrawGroups();
    host.Answer(MessageAnswer::Ok);
    // Point 2 goes alone, so the line runs on from 1 to 3. Points 4, 5 and 6 go side by side, so
    // it ends at 3 and a new line starts at 7.
    host.Type("RuViDeleteTerrainPoint", Picture(2), Picture(4), Picture(5), Picture(6), "");
    EXPECT_TRUE(host.HasPrinted("TrRes 135: 4")) << host.Output();
    EXPECT_TRUE(host.HasPrinted("several points have left: 1")) << host.Output();

    std::vector<std::vector<double>> parts;
    for (const c_RuTrNizId& id : host.Terrain().FindSkupNizov(strings)->GetNizIds()) {
        AcGePoint2dArray points;
        host.Terrain().FindNiz(id)->GetPoints2d(points);
        // The loop's first part opens an empty list for this line, and its points then fill it.
        for (parts.emplace_back(); const AcGePoint2d& point : points) parts.back().push_back(point.x);
        EXPECT_TRUE(host.Terrain().FindNiz(id)->constraint);
    }
    // The split-off part comes right behind the line it was cut from and before the later one, and
    // it stays a break line.
    EXPECT_EQ(parts, (std::vector<std::vector<double>>{{0, 1, 3}, {7, 8, 9}, {20, 21}}));
    EXPECT_EQ(host.All<AcDb3dPolyline>().size(), 3u) << "the drawn line would still run over the gap";
}

TEST_F(PointCommands, MakesStringsBreakLinesAndBack) {
    const c_RuTrSkupNizovId ordinary = host.Surface().EnsureSkupNizov(SkupNizovType::NoConstraints)->id;
    const c_RuTrNizId line = host.Terrain().AddNiz(ordinary, c_RuTrNiz());
    for (const double x : {3.0, 4.0}) host.Terrain().AddTockaToNiz(line, c_RuTrTocka({x, 0, 100}, true));
    host.Surface().DrawGroups();
    // Looks the group up through the line each time, because the command can move the line to
    // another group.
    const auto groupOfLine = [&] {
        return host.Terrain().FindSkupNizov(host.Terrain().FindNiz(line)->skupNizov);
    };

    host.Surface().BuildTriangulation();
    host.Type("RuViTrNizIsConstraint", "all", "", "da");
    EXPECT_TRUE(host.HasPrinted("TrRes 129: 1"));
    EXPECT_TRUE(host.Terrain().FindNiz(line)->constraint);
    EXPECT_FALSE(host.Surface().IsValid());
    // Becoming a break line also moves the string out of the ordinary group.
    EXPECT_EQ(groupOfLine()->type, SkupNizovType::Constraints);

    // The way back clears the mark only; the string stays in the group that it was moved to.
    host.Type("RuViTrNizIsConstraint", "all", "", "ne");
    EXPECT_FALSE(host.Terrain().FindNiz(line)->constraint);
    EXPECT_EQ(groupOfLine()->type, SkupNizovType::Constraints);
}

}  // namespace
