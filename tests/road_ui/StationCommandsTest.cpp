/*
 * Tests the commands that report levels at a station, tie body lines to drawn polylines, and edit
 * terrain points and distance points. The fixture lays a straight road, and scripted picks and
 * typed words are fed to the commands through Ask. Body line tests add drawing entities, attach
 * link data that names a road and an element, make the road current with SetCommandDesignObject,
 * and then check the recomputed section points. The distance points window stays open between
 * calls, so its tests go on talking to it with Type.
 */
#include "road/ui/commands/StationCommands.h"

#include "alignment/ground/TerrainLine.h"
#include "alignment/route/DistancePoints.h"
#include "host/stored/DrawingProjects.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "road/ui/commands/BodyLineCommands.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/commands/Launchers.h"
#include "road/ui/points/DistancePointsWindow.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/commands/GroundInDrawing.h"
#include "terrain/drawing/EntityLinks.h"
#include "tests/SameLine.h"
#include "tests/road_ui/TestEditing.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/links/EntityLinks.h"
#include "xsection/route/ElementPoints.h"

namespace {

class StationCommands : public Editing {
protected:
    StationCommands() { site.LayStraightRoad(); }
    // Runs before the base class destroys the road, so the window doesn't outlive the road it
    // shows, even when a test stops early.
    ~StationCommands() override { DestroyDistancePointsDialog(); }

    // Looks for each text anywhere in the output, regardless of order, and shows the whole output
    // when one is absent.
    void ExpectPrinted(std::initializer_list<const char*> texts) {
        for (const char* text : texts)
            EXPECT_NE(site.Output().find(text), std::string::npos) << text << site.Output();
    }

    c_RuRdRoadObject& road = site.Road();
};

}  // namespace

TEST_F(StationCommands, TellWhatThereIsAtAPickedOrTypedStation) {
    road.SetStacOffset(1000);
    road.ChangeNastavitve()->SetDouble(Setting::LaneWidth, 4);
    // The axis runs along x, so the pick at (50, 7) is station 50, printed as 1050 with the
    // offset, at distance 7. The edges lie 0.1 below and above 102, which over a lane width of 4
    // is a cross fall of 2.5 per cent. The typed 1250 is 250 along the axis, beyond its end, so
    // the levels are question marks.
    site.Ask([&] { PlanInfoCommand(road); }, "50,7", "Station", "1250");
    ExpectPrinted({"Distance from the axis = 7.000", "Station = 1050.000", "Difference = 2.000",
                   "edges = 101.900 , 102.100", "Station = 1250.000 \nDesign level =? ", "edges =? "});

    // The unreadable station brings a hint with examples and a new question instead of ending the
    // command.
    site.Ask([&] { PlanInfoCommand(road); }, "Station", "1+25x", "1+050");
    ExpectPrinted({"such as 550 or 0+550", "Station = 1050.000"});

    c_Transform2d profile{};
    road.GetVpTransform(profile);
    // Converts a station without the offset into a place in the drawn profile; the printed station
    // adds the offset again, 70 + 1000 = 1070.
    const auto drawnAt = [&](double stac) {
        return AcGePoint3d(profile.originX + stac * profile.scaleX, 0, 0);
    };
    site.Ask([&] { ProfileInfoCommand(road); }, drawnAt(250), drawnAt(70));
    ExpectPrinted({"outside the axis", "Station = 1070.000"});
}

TEST_F(StationCommands, BodyLineFollowsAPolyline) {
    const c_RuMnPrElemTipId asphalt = road.GetAsfaltTypes().front();
    // Takes the name Extra_1 with a grade line, so the new axis has to become Extra_2: names are
    // compared across both kinds of line.
    road.AddDodatnaNiveleta("Extra_1");
    AcDbPolyline edge;
    edge.appendVertex({0, 6});
    edge.appendVertex({200, 6});
    // The same polyline is added twice: first plain, as the course to follow, then with a link, as
    // the drawn edge of the asphalt.
    const AcDbObjectId course = site.Add(edge);
    const UserInput other{site.Add(AcDbPoint({900, 900, 0})), {900, 900, 0}};
    edge.setXData(BuildXDataTrupLineLink(road, asphalt, 2, false));
    site.Add(edge);
    const UserInput markOfSection{site.Add(AcDbPolyline(BulgePath{{{100, -10}}, {{100, 10}}})), {100, 6, 0}};
    SetCommandDesignObject(&road);

    // The first "other" answers the question for a body line and the second the one for a course;
    // each brings its own message and another try. The section mark has no link itself, but it is
    // picked where the linked edge lies beneath it, and that edge is taken.
    site.Ask([] { AddAlignmentToTrupLine(true); }, other, markOfSection, other, course);
    ExpectPrinted({"no line of the road's body", "gives no line to follow", "Stored: Asphalt"});
    ASSERT_EQ(road.GetDodatnaOsElementPoints().size(), 1u);
    EXPECT_EQ(road.GetDodatnaOsElementPoints()[0].name, "Extra_2");
    // Left of the axis is positive y in the plan but negative x in a section, so a course at y = 6
    // gives -6.
    EXPECT_NEAR(site.Points(100, road.GetPrElemTipMap().FindById(asphalt)->name).front().x, -6, 1e-6);
}

TEST_F(StationCommands, BodyLineOfTheChosenRoadIsMeantWhereAVariantCoversIt) {
    // Both roads have an edge drawn at the same place, and the variant's, added last, is the one
    // picked. The current road decides, so the point must be stored there and not in the variant.
    auto& variant =
        *site.RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&site.RootFolder(), "Varianta"));
    AcDbPolyline edge(BulgePath{{{0, 3.5}}, {{200, 3.5}}});
    edge.setXData(BuildXDataTrupLineLink(road, road.GetAsfaltTypes().front(), 2, false));
    site.Add(edge);
    edge.setXData(BuildXDataTrupLineLink(variant, road.GetAsfaltTypes().front(), 2, false));
    const UserInput topmost{site.Add(edge), {100, 3.5, 0}};
    SetCommandDesignObject(&road);

    site.Ask([] { AddAlignmentToTrupLine(true); }, topmost,
             site.Add(AcDbPolyline(BulgePath{{{0, 6}}, {{200, 6}}})));
    EXPECT_EQ(road.GetDodatnaOsElementPoints().size(), 1u);
    EXPECT_TRUE(variant.GetDodatnaOsElementPoints().empty());
}

// The berm's line in the plan ends at 100.
TEST_F(StationCommands, APropertyLineCountsBeforeTheRoadsOwnLineThatCoversIt) {
    AcDbPolyline edge(BulgePath{{{0, 3.5}}, {{200, 3.5}}});
    edge.setXData(BuildXDataTrupLineLink(road, road.GetAsfaltTypes().front(), 2, false));
    const AcDbObjectId asphalt = site.Add(edge);
    site.Add(AcDbPolyline(BulgePath{{{0, 6}}, {{200, 6}}}));
    AcDbPolyline berm(BulgePath{{{0, 6}}, {{100, 6}}});
    berm.setXData(
        BuildXDataTrupLineLink(road, road.GetPrElemTipMap().FindByName("BERMA_LEVO")->id, 2, false));
    const UserInput covering{site.Add(berm), {50, 6, 0}};
    // Declares both linked edges to be the road's own drawing, which leaves the plain polyline
    // along y = 6 as the other candidate under the second pick.
    SetDesignPictures([&] { return AcDbObjectIdArray{asphalt, covering.entity}; });
    SetCommandDesignObject(&road);

    site.Ask([] { AddAlignmentToTrupLine(true); }, asphalt, covering);
    // The callback refers to local variables, so it is removed before they go out of scope.
    SetDesignPictures({});
    // Measured at 160, beyond the end of the berm's line, where just the plain polyline can still
    // give -6.
    EXPECT_NEAR(site.Points(160, "ASFALT").front().x, -6, 1e-6);
}

TEST_F(StationCommands, AShoulderWithoutWidthIsPassedOverForTheEdgeOnWhichItLies) {
    using enum ParameterFolder;
    site.SetConstant({ParameterFolder::Road, Left, Shoulder}, Parameter::ShoulderWidth, 0.0);
    // The sections have to be recomputed with the zero width before the shoulder's position is
    // read from them.
    road.RecalcPrecniAll();
    // The value is negative, being on the left; the plan needs its opposite.
    const double edge = site.Points(100, "BANKINA_LEVO").front().x;
    AcDbPolyline line(BulgePath{{{0, -edge}}, {{200, -edge}}});
    line.setXData(
        BuildXDataTrupLineLink(road, road.GetPrElemTipMap().FindByName("BANKINA_LEVO")->id, 2, false));
    const UserInput shoulder{site.Add(line), {100, -edge, 0}};
    SetCommandDesignObject(&road);

    site.Ask([] { AddAlignmentToTrupLine(true); }, shoulder,
             site.Add(AcDbPolyline(BulgePath{{{0, 8}}, {{200, 8}}})));
    // The shoulder was picked, but its width of 0 leaves nothing to move there, so the second
    // point of the neighbouring element goes to the course instead.
    EXPECT_NEAR(site.Points(100, "PLOCNIK_KOCKA_LEVO")[1].x, -8, 1e-6);
}

TEST_F(StationCommands, BodyLineFollowsAPolylineOfTheProfile) {
    const c_RuMnPrElemTipId asphalt = road.GetAsfaltTypes().front();
    // The course rises from 101.9 to 102.3 over 200 m, so at 100 it stands at 102.1. Only the
    // height is bound; the point keeps its distance of 3.5.
    AcDbPolyline edge(BulgePath{{InProfile(0, 101.9).plan()}, {InProfile(200, 102.3).plan()}});
    const AcDbObjectId course = site.Add(edge);
    edge.setXData(BuildXDataTrupLineLink(road, asphalt, 2, true));
    SetCommandDesignObject(&road);

    site.Ask([] { AddAlignmentToTrupLine(false); }, site.Add(edge), course);
    EXPECT_TRUE(road.FindDodatnaNiveleta("Extra_1"));
    const AcGePoint2d place = site.Points(100, road.GetPrElemTipMap().FindById(asphalt)->name).front();
    EXPECT_TRUE(SameLine({place}, {{-3.5, 102.1}}, 1e-6));
}

// The left edge, whose course goes over to the right of the axis at 100.
TEST_F(StationCommands, AnEdgeThatMissesItsCourseIsNamedAndHasNoHeight) {
    // The course is at y = 6 - 0.06 times the station, so it reaches the axis at 100 and is on the
    // wrong side from there on.
    AcDbPolyline edge(BulgePath{{{0, 6}}, {{200, -6}}});
    const AcDbObjectId course = site.Add(edge);
    edge.setXData(BuildXDataTrupLineLink(road, road.GetAsfaltTypes().front(), 2, false));
    SetCommandDesignObject(&road);

    site.Ask([] { AddAlignmentToTrupLine(true); }, site.Add(edge), course);
    ExpectPrinted({"bound to between stations 0+120.000 and 0+200.000."});
    site.Ask([&] { PlanInfoCommand(road); }, "20,7", "150,7");
    // At 20 the course is 4.8 from the axis, and 2.5 per cent of that is 0.12, hence 101.880. At
    // 150 the edge misses its course and has no level.
    ExpectPrinted({"edges = 101.880 , ", "edges =? "});
}

TEST_F(StationCommands, TerrainPointsJoinAndLeaveTheProfile) {
    const c_RuTrPovrsinaId surface = road.GetDefaultPovrsinaId();
    // The knoll lies 20 m beside the axis and counts in the profile at station 73.
    const c_RuTrTockaId knoll = GetZeminApp()->AddManualTocka(surface, {73, 20, 104}, "Knoll", "");
    AcDbPoint mark({73, 20, 104});
    const AcDbObjectId unlinked = site.Add(mark);
    mark.setXData(
        BuildTockaXData(GetProjectIndexOrAdd(GetZeminApp()->GetDatabase().GetName()), knoll, surface));
    const AcDbObjectId point = site.Add(mark);
    mark.setXData(BuildXDataDesignObjectLink(road));
    const AcDbObjectId profile = site.Add(mark);

    // The empty line ends the selection of points. The last pick must identify the road's profile;
    // a mark without a link does not, so nothing is included.
    site.Ask(AddProfileTerrainPointsCommand, point, "", unlinked);
    EXPECT_TRUE(road.GetVpZemin().GetIncludedIds().empty());

    site.Ask(AddProfileTerrainPointsCommand, point, "", profile);
    EXPECT_EQ(road.GetVpZemin().GetIncludedIds(), c_RuTrTockaIdArray{knoll});
    double height = 0;
    ASSERT_TRUE(road.GetVisinaZemina(73, height));
    EXPECT_NEAR(height, 104, 1e-9);

    site.Ask(RemoveProfileTerrainPointsCommand, point, "", profile);
    ASSERT_TRUE(road.GetVisinaZemina(73, height));
    // Without the point the profile falls back to the ground height of 100.
    EXPECT_NEAR(height, 100, 1e-9);
}

TEST_F(StationCommands, DistancePointsAreSortedInEachWayAndDeletedByTheMenu) {
    c_RuMnDistancePointsSeznam& points = *road.ChangeDistancePointsSeznam();
    points.AddPoint({10, 6}, "C");
    points.AddPoint({20, 9}, "A");
    points.AddPoint({30, 3}, "B");
    site.Ask([&] { ShowDistancePointsDialog(road); });
    const auto namesInOrder = [] {
        std::string names = ShownBy("points");
        // The column headings contain no capital A, B or C, so what remains is the point names in
        // the order shown.
        std::erase_if(names, [](char letter) { return letter < 'A' || letter > 'C'; });
        return names;
    };
    int entry = 32820;  // by station, distance and name; each up and down
    for (const char* order : {"CAB", "BAC", "BCA", "ACB", "ABC", "CBA"}) {
        site.Type("@menu " + std::to_string(entry++));
        EXPECT_EQ(namesInOrder(), order);
    }
    // Queued for the question that the deletion by the menu asks.
    site.Answer(MessageAnswer::Ok);
    site.Type("@select points B", "@menu 32816");
    EXPECT_EQ(namesInOrder(), "CA");
}

TEST_F(StationCommands, DistancePointsAreListedSortedAndGoWithTheirRoad) {
    c_RuMnDistancePointsSeznam& points = *road.ChangeDistancePointsSeznam();
    points.AddPoint({20, 8.25}, "House");
    points.AddPoint({10, 9}, "Well");
    site.Ask([&] { ShowDistancePointsDialog(road); });
    site.Ask(
        [&] {
            // The launcher hands the road to the command that follows it, which itself takes no
            // argument.
            LaunchNewDistPoint(road);
            NewDistancePointCommand();
        },
        "90,-3", "Pole");

    site.Answer(MessageAnswer::Ok);
    // Sorted by distance the rows are Pole, House, Well, so #2 is House. The numbers in the first
    // column are not closed up after the deletion, which leaves 0 and 2. A distance limit of 0 is
    // refused.
    site.Type(
        "@menu 32822", "@select points #2", "@key points Delete",
        Shows("points", "No.\tStation\tDistance\tName\n0\t0+090.000\t3.0\tPole\n2\t0+010.000\t9.0\tWell"),
        "@menu 32790", "@set limit 0", "@refused ok", "@set limit 4", "@ok");
    EXPECT_EQ(points.GetPoints().size(), 2u);
    EXPECT_EQ(points.distanceLimit, 4);

    road.SetStacOffset(1000);
    site.Ask([&] { ShowDistancePointsDialog(road); });
    EXPECT_NE(ShownBy("points").find("1+090.000"), std::string::npos);

    // The window is still open here and must let go of the removed road, leaving just the
    // headings.
    site.RootFolder().RemoveObject(&road);
    site.Type(Shows("points", "No.\tStation\tDistance\tName"));
}
