/*
 * Runs the traffic-equipment commands of a road with scripted answers and checks what they leave
 * in the road's model, in the drawing and on the clipboard. The fixture lays a straight axis under
 * a heading that the test parameter gives, and places are told relative to that axis, so the same
 * figures hold for each heading. A test first queues the answers for file and message boxes and
 * then runs a command with its typed and picked input. Where the drawing has to follow the model,
 * the test draws the equipment again.
 */
#include "road/ui/traffic/TrafficCommands.h"

#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/Clipboard.h"
#include "road/traffic/TrafficEquipment.h"
#include "tests/road_ui/TestEditing.h"

#include <algorithm>

using std::numbers::pi;

namespace {

using enum TrafficStep;
using enum TrafficMode;
using Numbers = std::vector<double>;

// A straight road of 200 m, far out in a national grid. Places are told along it and to its left.
class TrafficCommands : public Editing, public testing::WithParamInterface<int> {
protected:
    TrafficCommands() {
        site.Axis({At(0, 0).plan(), At(200, 0).plan()});
        // The road's own lines go away again, because the tests count what is in the drawing
        // through site.All() and site.Only().
        Road().EraseDrawing();
    }

    // The vector is turned by the heading and then added to the origin. At 90 degrees At(20, -4)
    // is the origin plus (4, 20).
    AcGePoint3d At(double along, double left) const {
        const AcGePoint2d p = origin + AcGeVector2d{along, left}.rotatedBy(heading);
        return {p.x, p.y, 0};
    }
    c_RuRdPrometneOznake& Traffic() const { return *Road().ChangePrometneOznake(); }
    void Do(TrafficMode mode, TrafficStep step, std::deque<UserInput> inputs) {
        Run([&](c_RuRdRoadObject& road) { RunPrometneOznake(road, mode, step); }, std::move(inputs));
    }
    void Choose(const std::string& name) {
        site.AnswerFile(Traffic().GetNastavitve().blockFolder + name + ".dwg");
    }

    void PutUpPost(double along) {
        Choose("Znaki/Stop");
        Do(Signs, Add, {"Post", At(along, -4), At(along, -8), At(along + 5, -20), "No"});
    }

    testing::AssertionResult Stands(const AcDbBlockReference& block, AcGePoint3d at, double upwards) const {
        // A block's upward direction is its rotation plus a quarter turn. Through the cosine whole
        // turns count for nothing, and 1 - 1e-9 lets about 4.5e-5 radians pass.
        if (std::cos(block.rotation() + pi / 2 - heading - upwards) < 1 - 1e-9)
            return testing::AssertionFailure() << "turned by " << block.rotation();
        return IsAt(block.position().plan(), at.plan(), 1e-6);
    }

    // Edges 3.5 m from the axis and a reference line at station 50, and then these answers.
    void LayCrossing(std::deque<UserInput> answers) {
        const auto edge = [&](double left) {
            return site.Add(AcDbPolyline(BulgePath{{At(0, left).plan()}, {At(200, left).plan()}}));
        };
        const AcDbObjectId left = edge(3.5), right = edge(-3.5),
                           across = site.Add(AcDbLine(At(50, -1), At(50, 1)));
        // The left edge is offered a second time where the reference line is wanted. It is a
        // polyline, so it must be refused before the line after it is taken.
        answers.insert(answers.begin(), {left, right, left, across});
        Do(Crossings, Add, std::move(answers));
        EXPECT_TRUE(Printed("That is not a line."));
    }

    // The stripes that are drawn: each has that area, and their middles lie so.
    void ExpectStripes(double area, double along, const Numbers& lefts) const {
        const Opened<AcDbBlockTableRecord> block(site.Only<AcDbBlockReference>().blockTableRecord());
        ASSERT_EQ(block->entities().size(), lefts.size());
        for (std::size_t i = 0; i < lefts.size(); ++i) {
            const auto box = Opened<AcDbHatch>(block->entities()[i])->geometricExtents();
            const c_Point2d middle((box->min.x + box->max.x) / 2, (box->min.y + box->max.y) / 2);
            EXPECT_TRUE(IsAt(middle, At(along, lefts[i]).plan(), 1e-6)) << i;
        }
        for (const auto& stripe : Traffic().GetPrehodi().back()->CalcStripes())
            EXPECT_NEAR(GetPolygonArea(stripe), area, 1e-3);
    }

    const AcGePoint2d origin{462310, 5101548};
    const double heading = GetParam() * pi / 180;
};

INSTANTIATE_TEST_SUITE_P(Headings, TrafficCommands, testing::Values(0, 37, 90, 180, 251));

}  // namespace

TEST_P(TrafficCommands, PutUpAPostWithTwoSignsAndTakeThemDown) {
    Road().SetModified(false);
    PutUpPost(20);
    EXPECT_TRUE(Road().IsModified());
    EXPECT_TRUE(Stands(site.Only<AcDbBlockReference>(), At(20 + 5 * 2.25, -8), 0)) << "five times as large";
    const double turn = site.Only<AcDbBlockReference>().attributes().at(0)->rotation();
    // The shift of 1e-6 tells the two upright directions apart: text at +90 degrees passes with a
    // tiny positive cosine, and text at -90 degrees fails with a tiny negative one.
    EXPECT_GT(std::cos(turn - 1e-6), 0) << "the station is read from below or from the right";
    Road().ChangeNastavitve()->SetDouble(Setting::PlanScale, 200);
    Road().DrawPrometnaOprema();
    EXPECT_TRUE(Stands(site.Only<AcDbBlockReference>(), At(22.25, -8), 0)) << "as large on paper";
    EXPECT_EQ(Traffic().GetStebri().at(0)->GetOznake().at(0)->GetPath(), "Prometna/Znaki/Stop.dwg");

    Choose("Znaki/Omejitev_50");
    // The post is found from a point 130 m away, as it is the only one. Neither -1 nor 1e30 may
    // show in the height below, which is 4.85.
    Do(Signs, Add, {"Sign", At(150, 0), "-1", "2", "1e30", "1.7"});
    const c_RuRdPrometnaOznakaSteber& post = *Traffic().GetStebri().at(0);
    EXPECT_EQ(GetOznakaBlockName(*post.GetOznake().at(1)), "Omejitev_50");
    EXPECT_NEAR(post.GetTotalHeight(), 3.05 + 0.9 + 0.9, 1e-3);

    // With the message cancelled both signs stay. At the end of the test the same answer 0 with Ok
    // takes the last sign and its post away.
    site.Answer(MessageAnswer::Cancel);
    Do(Any, Delete, {"Sign", At(20, 0), "0"});
    EXPECT_EQ(post.GetOznake().size(), 2u);
    site.Answer(MessageAnswer::Ok);
    Do(Any, Delete, {"Sign", At(20, 0), "2", ""});
    EXPECT_EQ(GetOznakaBlockName(*post.GetOznake().at(0)), "Omejitev_50");
    Road().DrawPrometnaOprema();
    EXPECT_EQ(site.All().size(), 3u);  // dot, leader and post
    const Opened<AcDbBlockTableRecord> block(site.Only<AcDbBlockReference>().blockTableRecord());
    EXPECT_EQ(block->entities().size(), 3u);  // base, post and sign

    site.Answer(MessageAnswer::Ok);
    Do(Signs, Delete, {"Sign", At(20, 0), "0"});
    EXPECT_TRUE(Traffic().GetStebri().empty());
    EXPECT_TRUE(site.All().empty());
}

TEST_P(TrafficCommands, NameADamagedFileAndPlaceNoSign) {
    const TemporaryFolder folder;
    SaveFile(folder / "Warning.dxf", "no drawing");
    site.AnswerFile(folder / "Warning.dxf");
    Do(Signs, Add, {"Post", At(20, -4), At(20, -8), At(25, -20), "No"});
    EXPECT_TRUE(Printed("Warning.dxf"));
    EXPECT_TRUE(Traffic().GetStebri().empty());
}

// A drawing has one block of a name, so one of them would look like the other.
TEST_P(TrafficCommands, PlaceNoSignThatHasTheNameOfAnother) {
    PutUpPost(20);
    const TemporaryFolder folder;
    // No such file is written, so the clash has to be found without reading it. Folder and
    // extension do not count: Stop.dxf clashes with Stop.dwg.
    site.AnswerFile(folder / "Stop.dxf");
    Do(Signs, Add, {"Post", At(60, -4), At(60, -8), At(65, -20), "No"});
    EXPECT_TRUE(Printed("Stop is also the name"));
    EXPECT_EQ(Traffic().GetStebri().size(), 1u);
}

TEST_P(TrafficCommands, MarksPointWithTheTrafficAndAreDrawnOnceAfterReading) {
    for (int i = 0; i < 3; ++i) Choose("Talne/Puscica_levo");
    // The second point only tells whether a mark goes with the road or against it. (31, 9) is 1 m
    // ahead of (30, -2) and 11 m aside, and still the mark stands exactly along the road; (59, 9)
    // is 1 m behind (60, 2) and turns the mark round.
    Do(Marks, Add, {At(30, -2), At(31, 9), "Yes", At(60, 2), At(59, 9), "Yes", At(90, 0), Esc});
    ASSERT_EQ(site.All().size(), 2u);

    RecordWriter out;
    ASSERT_TRUE(Traffic().Save(out));
    RecordReader in(out.Data());
    // The blocks are still in the drawing while the same object is read again, so drawing must
    // replace the two marks and not add two more.
    ASSERT_TRUE(Traffic().Load(in));
    Traffic().FinishLoading();
    Road().DrawPrometnaOprema();
    const auto marks = site.All<AcDbBlockReference>();
    ASSERT_EQ(marks.size(), 2u);
    EXPECT_TRUE(Stands(*marks[0], At(30, -2), 0));
    EXPECT_TRUE(Stands(*marks[1], At(60, 2), pi));
    EXPECT_EQ(marks[0]->scaleX(), 1);

    site.Answer(MessageAnswer::Ok);
    Do(Any, Delete, {"Mark", At(0, 0)});
    EXPECT_TRUE(Stands(site.Only<AcDbBlockReference>(), At(60, 2), pi));
    Road().EraseDrawing();
    EXPECT_TRUE(site.All().empty());
}

TEST_P(TrafficCommands, CentreACrossingBetweenTheEdges) {
    // 6.7 m are left between the edges' margins: seven stripes. Sizes of 0 and a point on the line are
    // refused.
    LayCrossing({"0", "2", "", At(50, 5), At(40, 0), "0", "4", "", "-1", ""});
    Road().DrawPrometnaOprema();
    // The crossing begins 2 m from the line and is 4 m wide: 50 - 2 - 4 / 2 = 46. Seven stripes of
    // 0.5 with gaps of 0.5 take 6.5 of the 6.7 m, and eight would need 7.5.
    ExpectStripes(4 * 0.5, 46, {-3, -2, -1, 0, 1, 2, 3});
    EXPECT_EQ(Traffic().GetNastavitve().crossingWidth, 4);

    site.Answer(MessageAnswer::Ok);
    Do(Any, Delete, {"Crossing", At(0, 0)});
    EXPECT_TRUE(Traffic().GetPrehodi().empty());
    EXPECT_EQ(site.All().size(), 3u);
}

TEST_P(TrafficCommands, BeginACrossingAtAPoint) {
    LayCrossing({"2", "Point", At(51.5, 1), At(58, 1), At(55, -1), "", "0.4", "0.8"});
    // The middle is 50 + 2 + 3 / 2 = 53.5. The first stripe begins at 1 left, so its middle is at
    // 0.8, and the others follow every 0.4 + 0.8 = 1.2 m until a fifth would lie beyond the right
    // edge.
    ExpectStripes(3 * 0.4, 53.5, {0.8, -0.4, -1.6, -2.8});
}

TEST_P(TrafficCommands, KeepNoCrossingThatBeginsOutsideTheEdgesOrIsGivenUp) {
    LayCrossing({"2", "Point", At(52, 5), At(52, 0), "", "", ""});
    EXPECT_TRUE(Printed("No crossing can be laid here."));
    LayCrossing({"2", "Point", Esc});
    EXPECT_TRUE(Traffic().GetPrehodi().empty());
    EXPECT_EQ(site.All().size(), 6u);
}

TEST_P(TrafficCommands, LeaveTheCrossingsOfAnEarlierSittingInTheDrawing) {
    const TemporaryFolder folder;
    site.AnswerFile(folder / "road.ruw");
    site.Ask([&] { site.Workspace().SaveAs(); });
    // The workspace was saved without a crossing and is opened again in both rounds, while the
    // drawing stays. In the end the road knows only the crossing towards 60, so erasing leaves the
    // first one, with its middle at 50 - 2 - 3 / 2 = 46.5.
    for (const double side : {40, 60}) {
        site.AnswerFile(folder / "road.ruw");
        site.Ask([&] {
            DeleteCurrentWorkspace();
            CreateNewWorkspace();
            OpenWorkspace();
        });
        LayCrossing({"2", At(side, 0), "", "", ""});
        Road().DrawPrometnaOprema();
    }
    Road().EraseDrawing();
    const auto box = site.Only<AcDbBlockReference>().geometricExtents();
    EXPECT_TRUE(
        IsAt({(box->min.x + box->max.x) / 2, (box->min.y + box->max.y) / 2}, At(46.5, 0).plan(), 1e-6));
}

TEST_P(TrafficCommands, LayACrossingBetweenTheDrawnEdgesOfABend) {
    site.ReplaceRoad<c_RuRdRoadObject>("Ovinek");
    site.Axis({At(0, 0).plan(), At(200, 0).plan(), At(200, 200).plan()}, 50, 20);
    Road().DrawOs(false);
    std::deque<UserInput> answers;
    // The layers are the outer loop so that the left edge is answered before the right one,
    // whatever their order in the drawing.
    for (const char* layer : {"ASFALTROB_LEVO", "ASFALTROB_DESNO"})
        for (const AcDbPolyline* edge : site.All<AcDbPolyline>())
            if (edge->layer() == layer) answers.push_back(edge->objectId());
    // On the bisector, which meets the edges at right angles.
    const AcDbObjectId across = site.Add(AcDbLine(At(200, 0), At(190, 10)));
    answers.insert(answers.end(), {across, "0.01", At(0, 0), "", "", ""});
    Do(Crossings, Add, answers);
    ASSERT_EQ(Traffic().GetPrehodi().size(), 1u) << site.Output();
    EXPECT_EQ(Traffic().GetPrehodi()[0]->CalcStripes().size(), 7u);
}

using TrafficDialogs = TrafficCommands;
// The alias gives the same fixture a second suite name, so the dialog tests run at one heading and
// not at the five above.
INSTANTIATE_TEST_SUITE_P(East, TrafficDialogs, testing::Values(0));

TEST_P(TrafficDialogs, OverviewCopiesBothLists) {
    Road().SetStacOffset(1000);
    PutUpPost(10);
    PutUpPost(123.4567);
    site.Answer(MessageAnswer::Ok);
    // The post at station 10 is the nearer one and goes, and the other is then listed as Post 1.
    Do(Any, Delete, {"Post", At(0, 0)});
    Choose("Talne/Trikotnik");
    Do(Marks, Add, {At(30, -2), At(35, -2), "No"});
    Do(Any, Overview, {"@press copy", "@cancel"});
    EXPECT_EQ(GetClipboard().Text(),
              "Name\tPost [height]\tStation\t\r\nStop\tPost 1[3.95]\t1123.457\t\r\n"
              "\n\rRoad marks\n\rName\tStation\t\r\nGive-way triangle\t1030.000\t\r\n");
}

TEST_P(TrafficDialogs, SettingsTakeMillimetresAndOnlyANameThatALayerCanHave) {
    Road().SetModified(false);
    // The slash makes Ok fail and moves the focus to the layer's field, and the dialog stays open
    // for another try. The 250 mm are kept as 0.25.
    Do(Any, Settings,
       {"@set layer a/b", "@refused ok", HasFocus("layer"), "@set layer Signs", "@set nameHeight 250",
        "@ok"});
    EXPECT_EQ(Traffic().GetNastavitve().layer, "Signs");
    EXPECT_EQ(Traffic().GetNastavitve().nameTextHeight, 0.25);
    EXPECT_TRUE(Road().IsModified());
}
