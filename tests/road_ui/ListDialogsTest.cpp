/*
 * Drives the road's list dialogs by scripted input and checks what they leave in the road, the
 * terrain and the drawing. The fixture lays a straight road along the x axis, 200 m long with a
 * section every 20 m, so that row 4 of the section list stands at station 60 until a test changes
 * that. A test gives a launcher to the test site together with the lines of a user, which are
 * played in their order. Results are then read mainly from the road itself, so that a value which
 * is shown but not stored is noticed.
 */
#include "alignment/ground/TerrainLine.h"
#include "alignment/route/BlockObject.h"
#include "design/objects/DrawingGroups.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Curves.h"
#include "platform/os/Clipboard.h"
#include "road/drawing/SectionSheets.h"
#include "road/sections/SheetLayout.h"
#include "road/ui/commands/Launchers.h"
#include "road/ui/lists/ListDialogs.h"
#include "tests/TestDialogs.h"
#include "tests/TestRoad.h"
#include "xsection/stations/SectionsToRedraw.h"

#include <QAbstractItemView>
#include <QApplication>

#include <fstream>

namespace {

class ListDialogs : public testing::Test {
protected:
    ListDialogs() { site.LayStraightRoad(); }

    // Takes the launcher as a plain function of the road, so a dialog that needs another argument
    // is opened through site.Ask with a lambda. A line with @refused expects the entry to be
    // turned down while the dialog stays open for the lines after it.
    template <typename... Inputs>
    void Open(void (*launcher)(c_RuRdRoadObject&), const Inputs&... inputs) {
        site.Ask([&] { launcher(road); }, inputs...);
    }

    // The stream is a temporary, so it is closed at the end of its statement and the text is
    // written before a dialog reads the file.
    std::string File(const std::string& name, const std::string& text) {
        const std::string path = folder / name;
        std::ofstream(path) << text;
        return path;
    }

    // Gives the ground of a section from left to right: x is the offset from the axis, negative on
    // the left, and y is the height.
    AcGePoint2dArray GroundAt(double stac) {
        AcGePoint2dArray points;
        site.SectionAt(stac).GetTerrainPoints().GetPoints2d(points);
        return points;
    }

    TestRoad site;
    TemporaryFolder folder;
    c_RuRdRoadObject& road = site.Road();
    c_RuMnPrProfilDefSeznam& sections = road.GetPrProfilDefSeznam();
};

}  // namespace

TEST_F(ListDialogs, TotalsAreCopiedWithTheirTitlesAndShowTheirGaps) {
    Open(OpenDlgRdProfiliMaseTotal, CanUse("gaps", false), "@press copy", "@ok");
    EXPECT_TRUE(GetClipboard().Text().value_or("").starts_with("Name\tTotal volume\t\r\n"));

    // Without ground at 50 neither the stretch from 40 nor the one to 60 can be counted, and the
    // two are told as a single gap.
    sections.AddNamedAtStac("No ground", 50);
    Open(OpenDlgRdProfiliMaseTotal, CanUse("gaps", true), "@press copy", "@ok");
    EXPECT_TRUE(GetClipboard().Text().value_or("").ends_with(
        "The stretch from 0+040.000 to 0+060.000 is not counted.\t\r\n"));
    site.Ask([&] { OpenDlgRdProfiliPovrsine(true, road); }, CanUse("volumeMethod", true),
             CanUse("areaMethod", false), "@ok");
}

TEST_F(ListDialogs, TotalsShowALongGapToItsEnd) {
    sections.AddNamedAtStac("No ground", 50);
    sections.AddNamedAtStac("None either", 55);
    // Looks at the list while the dialog is still open. The column's hint is the width that its
    // texts need, so a narrower viewport would cut the message off.
    Open(OpenDlgRdProfiliMaseTotal, UserInput([] {
             const auto* gaps = QApplication::activeModalWidget()->findChild<QAbstractItemView*>("gaps");
             EXPECT_GE(gaps->viewport()->width(), gaps->sizeHintForColumn(0));
         }),
         "@ok");
}

TEST_F(ListDialogs, SheetBeginsWithTheSectionOfThatNumber) {
    Open(OpenDlgRdZlaganjeProfilov, CanUse("first", false), "@set oneSheet on", "@set sheetFirst 0",
         "@refused ok", "@set sheetFirst 3", "@press size", "@set width 0", "@refused ok", "@set width 20",
         "@set left 0", "@ok", "@ok");
    EXPECT_EQ(road.GetProfiliListDesc().sheetWidth, 20);
    ASSERT_FALSE(road.GetPrecniToRedrawList().empty());
    EXPECT_EQ(road.GetPrecniToRedrawList().front().GetProfilDef(), &site.SectionAt(40));
    AcGePoint2d low, high;
    EXPECT_TRUE(TakePendingViewWindow(low, high));

    Open(OpenDlgRdZlaganjeProfilov, "@set range on", Shows("first", "3"), Shows("last", ""), "@ok");
    EXPECT_EQ(road.GetProfiliListDesc().last, 0);
}

TEST_F(ListDialogs, SheetsHaveTheChosenScaleAndAreToldToBeTooSmall) {
    Open(OpenDlgRdZlaganjeProfilov, Shows("scale", "100"), "@set scale 0", "@refused ok", "@set scale 50",
         "@set widths 1", "@press size", "@set left 0", "@set right 0", "@ok", "@ok");
    EXPECT_TRUE(site.HasPrinted("too wide for their sheet: 11, the first is P1.")) << site.Output();
    // The text is looked for in what the latest dialog has printed, so the warning from above
    // doesn't count here.
    Open(OpenDlgRdZlaganjeProfilov, "@set scale 200", "@set widths 4", "@ok");
    EXPECT_FALSE(site.HasPrinted("too wide")) << site.Output();
    const AcGeBoundBlock2d sheets = FindSheets(road);
    EXPECT_NEAR(sheets.maxPoint().x - sheets.minPoint().x, 4 * 18.5 * 2, 1e-9);

    EXPECT_FALSE(site.HasPrinted("too high")) << site.Output();
    Open(OpenDlgRdZlaganjeProfilov, "@press size", "@set height 6", "@ok", "@ok");
    EXPECT_TRUE(site.HasPrinted("too high for their sheet, which is made higher: 11, the first is P1."))
        << site.Output();
}

TEST_F(ListDialogs, SheetsHaveTheirSizesAgainAnotherDay) {
    Open(OpenDlgRdZlaganjeProfilov, "@set rows 2", "@press size", "@set width 42", "@set right 1", "@ok",
         "@ok");
    // With the description emptied, the sizes shown next must come from where the dialog has
    // stored them besides it.
    road.GetProfiliListDesc() = {};  // the workspace doesn't keep it
    Open(OpenDlgRdZlaganjeProfilov, Shows("rows", "2"), "@press size", Shows("width", "42.0"),
         Shows("right", "1.0"), Shows("left", "2.5"), "@cancel", "@cancel");
}

TEST_F(ListDialogs, AutomaticSectionsFollowTheIntervalAndDeletedOnesLeaveTheSheet) {
    Open(OpenDlgRdZlaganjeProfilov, "@ok");
    // The sections are counted before they are made: 0.001 over the 200 m would give 200 / 0.001 +
    // 1 = 200001. From 25 at intervals of 50 come 25, 75, 125 and 175. The inner ok takes effect
    // at once, so the cancel of the list that follows doesn't bring the old sections back.
    Open(OpenDlgRdPrecniSeznam, "@press automatic", "@set step 0", "@refused ok", "@set step 10",
         "@set interval 0.001", "@refused ok", UserInput([this] {
             EXPECT_TRUE(site.Messages().back().starts_with("That would make 200001 cross sections"))
                 << site.Messages().back();
         }),
         "@set interval 50", "@set start 25", "@set left 10", "@ok",
         Shows("rows",
               "No.\tName\tStation\tGround source\n1\tP1\t0+025.000\tSurface\n2\tP2\t0+075.000\tSurface\n"
               "3\tP3\t0+125.000\tSurface\n4\tP4\t0+175.000\tSurface"),
         "@cancel");
    EXPECT_NEAR(GroundAt(75).front().x, -10, 1e-9);
    // The sheet drawn at first refers to sections that are gone now; after the redrawing no entry
    // may be left without its section.
    road.RedrawQueuedPrecni();
    for (const c_RuMnPrecniToRedraw& drawn : road.GetPrecniToRedrawList()) EXPECT_TRUE(drawn.GetProfilDef());

    Open(OpenDlgRdPrecniSeznam, "@press automatic", "@set byInterval off", "@ok", "@ok");
    EXPECT_EQ(sections.GetInterval(), 0);
}

TEST_F(ListDialogs, SectionsThatComeAndGoDoSoInTheDrawnPlan) {
    road.DrawOs(false);
    const auto markers = [&] { return GetDrawnEntities(road, DrawingGroup::SectionMarkers).size(); };
    EXPECT_EQ(markers(), 11u);
    Open(OpenDlgRdPrecniSeznam, "@press automatic", "@set interval 50", "@ok", "@ok");
    // The markers have to be redrawn with the list's changes: 0, 50, 100, 150 and 200 take the
    // place of the 11 at 20 m.
    EXPECT_EQ(markers(), 5u);
}

TEST_F(ListDialogs, RegularSectionsTakeOverFromThoseAtMainPoints) {
    sections.RemoveAll();
    sections.SetAtCurveMainPoints(true);
    sections.AddIntervalDefs();
    ASSERT_TRUE(site.SectionAt(0).HasFlags(PrProfilDefFlag::AtMainPoint));
    // Deleted by hand, so it must not come back when the automatic sections are made anew.
    sections.Remove(&site.SectionAt(100));

    Open(OpenDlgRdPrecniSeznam, "@press automatic", "@set atCurves off", "@ok", "@ok");
    // The 11 regular stations less the one at 100. The section at 0 was there for a main point,
    // and has to outlive that reason with its ground.
    EXPECT_EQ(sections.GetCount(), 10);
    EXPECT_FALSE(GroundAt(0).empty());
}

TEST_F(ListDialogs, SectionsAreRenamedMovedAddedAndDeletedInTheGrid) {
    site.Answer(MessageAnswer::Ok);
    // Rows keep their numbers when a station changes: row 2 goes from 20 to 110, and row 3 is
    // still the one at 40. So 0 and 40 are deleted; 900 is refused as beyond the end, and 60
    // because a section stands there.
    Open(OpenDlgRdPrecniSeznam, "@select rows #2", "@cell rows Name Bridge", "@refused cell rows Station 5x",
         "@cell rows Station 110", "@select rows #1", "@also rows #3", "@key rows Delete", "@press new",
         "@press delete", "@press new", "@cell rows Station 77", "@press new", "@cell rows Name Culvert",
         "@refused cell rows Station 900", "@cell rows Station 33", "@refused cell rows Station 60",
         "@press source", "@set surface off", "@ok", "@press close");
    // 11 less the two deleted, plus those at 77 and 33. The new row that was deleted at once
    // doesn't count.
    EXPECT_EQ(sections.GetCount(), 11);
    EXPECT_EQ(site.SectionAt(77).GetName(), "P3") << "numbered, since it was given no name";
    EXPECT_EQ(site.SectionAt(110).GetName(), "Bridge");
    EXPECT_EQ(site.SectionAt(110).GetSampledPosition().GetStac(), 110);
    EXPECT_EQ(sections.GetAt(0)->GetName(), "Culvert");
    EXPECT_EQ(site.SectionAt(33).GetFlags(),
              PrProfilDefFlag::NamedByUser | PrProfilDefFlag::TerrainFromNearPoints);
}

TEST_F(ListDialogs, TheGroundOfADeletedProfileLeavesTheTerrainIfTheUserSaysSo) {
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    // The header point is 1 cm from the surveyed point at the axis and 2 cm higher, near enough to
    // count as the same place, so it shares that point's fate. With Yes it leaves the terrain and
    // the longitudinal profile together with the section's points; with No it stays in both.
    for (const MessageAnswer answer : {MessageAnswer::No, MessageAnswer::Yes}) {
        // The last is the height in a field book's header.
        const c_RuTrTockaId left = SurveyPoint({50, 8, 101}), axis = SurveyPoint({50.01, 0, 101}),
                            inHeader = SurveyPoint({50, 0, 101.02});
        c_RuMnPrProfilDef& profile = *sections.GetAt(sections.AddNamedAtStac("M", 50));
        profile.SetTerrainPoints({left, axis});
        profile.SetTerrainFromPoints(true);
        road.GetVpZemin().AddPoint(inHeader);
        // Two questions are answered in this order: whether to delete the section, and whether its
        // points leave the terrain.
        site.Answer(MessageAnswer::Ok);
        site.Answer(answer);
        Open(OpenDlgRdPrecniSeznam, "@select rows M", "@press delete", "@press close");
        const bool isThere = answer == MessageAnswer::No;
        for (const c_RuTrTockaId& id : {left, axis, inHeader})
            EXPECT_EQ(terrain.FindTocka(id) && !terrain.IsOwn(id), isThere);
        EXPECT_EQ(road.GetVpZemin().GetIncludedIds().size(), isThere ? 1u : 0u);
    }
}

TEST_F(ListDialogs, AHeightLevelledAtADeletedProfileStaysInTheLongitudinalProfile) {
    // Both heights stand on the axis at 50, like the header point of the test before, but 98 is 3
    // m lower than the section's 101, and the one at 101.02 has a name of its own. Either is
    // enough to keep the point although the user says Yes.
    for (const auto& [height, name] : {std::pair(98.0, ""), {101.02, "V50"}}) {
        const c_RuTrTockaId levelled = SurveyPoint({50, 0, height});
        GetZeminApp()->SetTockaName(levelled, name);
        road.GetVpZemin().SetPoints({levelled});
        c_RuMnPrProfilDef& profile = *sections.GetAt(sections.AddNamedAtStac("M", 50));
        profile.SetTerrainPoints({SurveyPoint({50, 8, 101}), SurveyPoint({50.01, 0, 101})});
        profile.SetTerrainFromPoints(true);
        site.Answer(MessageAnswer::Ok);
        site.Answer(MessageAnswer::Yes);
        Open(OpenDlgRdPrecniSeznam, "@select rows M", "@press delete", "@press close");
        EXPECT_EQ(road.GetVpZemin().GetIncludedIds(), c_RuTrTockaIdArray{levelled}) << name;
    }
}

TEST_F(ListDialogs, AProfileThatIsMovedTellsOfItsPointsInTheTerrain) {
    c_RuMnPrProfilDef& profile = *sections.GetAt(sections.AddNamedAtStac("M", 50));
    profile.SetTerrainPoints({SurveyPoint({50, 8, 101}), SurveyPoint({50, 0, 101})});
    profile.SetTerrainFromPoints(true);
    // The second move starts from 50.04, where the first has left the section. A shift of 4 cm is
    // passed over in silence, one of 25 m is not.
    for (const auto& [station, isTold] : {std::pair("50.04", false), {"75", true}}) {
        Open(OpenDlgRdPrecniSeznam, "@select rows M", "@cell rows Station " + std::string(station),
             "@press close");
        EXPECT_EQ(site.HasPrinted("M takes its surveyed ground along"), isTold) << station;
    }
}

TEST_F(ListDialogs, GroundSourceShowsWhatTheSectionsHaveAndChangesOnlyWhatIsEdited) {
    site.SectionAt(20).SetTerrainFromPoints(true);
    site.SectionAt(40).SetTerrainFromNearPoints(true);
    const auto flags = [&] {
        std::vector<std::uint32_t> all;
        for (const double stac : {20, 40, 60}) all.push_back(site.SectionAt(stac).GetFlags());
        return all;
    };
    const std::vector<std::uint32_t> before = flags();
    Open(OpenDlgRdPrecniSeznam, "@select rows #2", "@also rows #3", "@also rows #4", "@press source", "@ok",
         "@press close");
    EXPECT_EQ(flags(), before);
    Open(OpenDlgRdPrecniSeznam, "@select rows #2", "@also rows #3", "@also rows #4", "@press source",
         "@set points on", "@ok", "@press close");
    constexpr std::uint32_t Near = PrProfilDefFlag::TerrainFromNearPoints;
    EXPECT_EQ(flags(), (std::vector<std::uint32_t>{before[0] | Near, before[1], before[2] | Near}));
    // The one at 60 would have none.
    site.SectionAt(60).SetTerrainFromNearPoints(false);
    Open(OpenDlgRdPrecniSeznam, "@select rows #3", "@also rows #4", "@press source", "@set surface off",
         "@ok", "@press close");
    constexpr std::uint32_t Regular = PrProfilDefFlag::AtInterval;
    // 40 has near points left; 60 had the surface alone and gets near points in its place, as a
    // section must have some source.
    EXPECT_EQ(flags(), (std::vector<std::uint32_t>{before[0] | Near, Regular | Near, Regular | Near}));
    // The same rule the other way: near points were its last source, so switching them off brings
    // the surface back.
    Open(OpenDlgRdPrecniSeznam, "@select rows #4", "@press edit", "@set points off", "@ok", "@press close");
    EXPECT_EQ(site.SectionAt(60).GetFlags(), Regular | PrProfilDefFlag::TerrainFromSurface);
}

TEST_F(ListDialogs, ANewSectionHasGroundWhicheverIsTypedFirst) {
    Open(OpenDlgRdPrecniSeznam, "@press new", "@cell rows Station 50", "@cell rows Name Bridge", "@press new",
         "@cell rows Name Culvert", "@cell rows Station 0+070", "@cancel");
    for (const double stac : {50, 70}) EXPECT_EQ(GroundAt(stac).size(), GroundAt(60).size()) << stac;
}

TEST_F(ListDialogs, GroundPointsAreEditedByOffsetOrCoordinates) {
    // x differs from the station by 0.04 mm, so that a height edit which put the point back onto
    // the section would show in the exact comparison below.
    const c_RuTrTockaId left = SurveyPoint({50.00004, 8, 101}), right = SurveyPoint({50, -8, 99}),
                        dropped = SurveyPoint({50, -12, 98});
    sections.GetAt(sections.AddNamedAtStac("S", 50))->SetTerrainPoints({left, right, dropped});

    // Rows run from left to right: 1 is left, 2 right and 3 dropped. y points to the left of the
    // road, so Y -9 is the offset 9. The second new row gets an offset but no height, and is left
    // out of the ground.
    Open(OpenDlgRdPrecniSeznam, "@select rows #4", "@press edit", "@select rows #1", "@cell rows 4 101.5",
         "@cell rows Description Kerb", "@refused cell rows 4 text", "@select rows #3", "@press delete",
         "@set byCoordinates on", "@select rows #2", "@cell rows Y -9", "@cell rows Description Wall",
         "@set byOffset on", "@press new", "@cell rows 3 2", "@cell rows 4 100.25",
         "@cell rows Description Step", "@press new", "@cell rows 3 4", "@ok", "@ok");

    const AcGePoint2dArray ground = GroundAt(50);
    ASSERT_EQ(ground.size(), 3u);
    EXPECT_EQ(ground[1], AcGePoint2d(2, 100.25));
    EXPECT_EQ(ground[2], AcGePoint2d(9, 99));
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    EXPECT_EQ(terrain.FindTocka(left)->point, AcGePoint3d(50.00004, 8, 101.5));
    std::vector<std::string> descriptions;
    for (int i = 0; i < 3; ++i)
        descriptions.push_back(site.SectionAt(50).GetTerrainPoints().GetTocka(i)->opis);
    EXPECT_EQ(descriptions, (std::vector<std::string>{"Kerb", "Step", "Wall"}));
    EXPECT_TRUE(terrain.FindTocka(dropped));
}

TEST_F(ListDialogs, AChangedGroundPointStaysAsLongAsItsSectionStaysThere) {
    AcGePoint2dArray ground = GroundAt(60);
    const AcGePoint2dArray sampled = ground;
    ground[1].y = 77;
    Open(OpenDlgRdPrecniSeznam, "@select rows #4", "@press edit", "@select rows #2", "@cell rows 4 77", "@ok",
         "@ok");
    road.RecalcPrecniAll();
    EXPECT_EQ(GroundAt(60), ground);
    EXPECT_EQ(GroundAt(80), sampled) << "the surface isn't changed";

    // The axis swings by 9 cm there, and all points are sampled beside their old places.
    site.MoveApex(1, {200, 0.3});
    ASSERT_EQ(GroundAt(60).size(), ground.size());
    for (std::size_t i = 0; i < ground.size(); ++i) EXPECT_EQ(GroundAt(60)[i].y, ground[i].y) << i;
    site.MoveApex(1, {200, 0});
    EXPECT_EQ(GroundAt(60), ground);

    c_RuMnPrProfilDef& section = site.SectionAt(60);
    // The change is bound to station 60: at 70 the plain samples show, and back at 60 the change
    // is found again.
    section.SetStac(70);
    EXPECT_EQ(GroundAt(70), sampled);
    section.SetStac(60);
    EXPECT_EQ(GroundAt(60), ground);
}

TEST_F(ListDialogs, DeletingAChangedGroundPointGivesTheTerrainsOwnBack) {
    const AcGePoint2dArray sampled = GroundAt(60);
    const auto edit = [&](const char* section, const auto&... lines) {
        Open(OpenDlgRdPrecniSeznam, section, "@press edit", "@select rows #2", lines..., "@ok", "@ok");
    };
    const std::string told = "The terrain's own point is back";
    ASSERT_EQ(GroundAt(80), sampled);
    site.SectionAt(80).SetTerrainFromPoints(true);
    for (const auto& [section, station] :
         {std::pair("@select rows #4", 60), std::pair("@select rows #5", 80)}) {
        // Typed twice, the second change replaces the first, so that a single deletion leads back
        // to the terrain's point and not to 77.
        edit(section, "@cell rows 4 77");
        edit(section, "@cell rows 4 78");
        EXPECT_EQ(GroundAt(station)[1].y, 78);
        edit(section, "@press delete");
        EXPECT_EQ(GroundAt(station), sampled);
        EXPECT_TRUE(site.HasPrinted(told));
    }

    edit("@select rows #4", "@cell rows 3 -27", "@cell rows 4 77");  // moved, it stands for the same point
    edit("@select rows #4", "@press delete");
    EXPECT_EQ(GroundAt(60), sampled);
    // With the change gone this deletes the terrain's own point from the section, so one point
    // fewer remains and no message comes.
    edit("@select rows #4", "@press delete");
    EXPECT_EQ(GroundAt(60).size(), sampled.size() - 1);
    EXPECT_FALSE(site.HasPrinted(told));
}

TEST_F(ListDialogs, GroundIsSampledAgainForOneSectionOrAfterAQuestionForAll) {
    const auto heightOnAxis = [&](double stac) {
        const AcGePoint2dArray ground = GroundAt(stac);
        return std::ranges::min(ground, {}, [](const AcGePoint2d& point) { return std::abs(point.x); }).y;
    };
    // The surface rises by 1 m in 20 m along the road: 92 at 40, 93 at 60 and 100 at 200.
    site.Ground({-50, -50}, {250, 50}, [](double x, double) { return 90 + x / 20; });
    sections.Remove(&site.SectionAt(200));

    // No keeps the deleted section at 200 away, so 10 remain, while the Yes further down brings it
    // back as row 11.
    site.Answer(MessageAnswer::No);
    Open(OpenDlgRdPrecniSeznam, "@press reread", "@select rows #3", "@press edit", "@select rows #1",
         "@cell rows 4 77", "@press resample", "@ok", "@ok");
    EXPECT_NEAR(heightOnAxis(40), 92, 1e-9);
    EXPECT_NEAR(GroundAt(40).front().y, 92, 1e-9) << "what was typed before is dropped";
    EXPECT_NEAR(heightOnAxis(60), 93, 1e-9) << "it follows the terrain by itself";
    EXPECT_EQ(sections.GetCount(), 10);

    site.Answer(MessageAnswer::Yes);
    Open(OpenDlgRdPrecniSeznam, "@press reread", "@select rows #11", "@ok");
    EXPECT_NEAR(heightOnAxis(60), 93, 1e-9);
    EXPECT_NEAR(heightOnAxis(200), 100, 1e-9);
}

TEST_F(ListDialogs, ImportReadsTheColumnsInTheOrderOfTheirTitles) {
    const std::string path = File("points.txt", "101 A 50 5\n102 A 50 -5\n");
    Open(OpenDlgRdPrecniSeznam, "@press import", "@next", "@refused next", "@set file " + path, "@next",
         "@move columns 4 1", "@title columns Description", "@refused ok", "@select types #1", "@ok",
         "@finish", "@ok");
    EXPECT_EQ(site.SectionAt(50).GetName(), "A");
    EXPECT_EQ(GroundAt(50), (AcGePoint2dArray{{-5, 101}, {5, 102}}));
}

TEST_F(ListDialogs, ListOfStationsGetsItsGroundFromAFieldBook) {
    // 40.004 is taken for the section that stands at 40, so of the two stations 30 alone is new.
    site.AnswerFile(File("list.txt", "P1 30\nK2 40.004\n"));
    // The marker # begins a section, the next line has its name and the height on the axis, 100.5,
    // and the rest are offsets with heights relative to that: 100.5 + 0.25 = 100.75 at -4 and
    // 100.5 - 0.5 = 100 at 6.
    const std::string book = File("book.txt", "#\nP1 100.5\n-4 0.25 a\n0 0\n6 -0.5 b\n");
    // The columns follow choices that are changed after they were first shown.
    Open(OpenDlgRdPrecniSeznam, "@press importList", "@set file " + book, "@next", "@next", "@next", "@next",
         "@back", "@set fromAxis on", "@set aboveAxis on", "@next", "@next", "@set marker #", "@finish",
         "@ok");
    EXPECT_EQ(site.Messages(), (std::vector<std::string>{"Sections read from the list: 2, of which new: 1",
                                                         "Sections read: 1"}));
    const AcGePoint2dArray ground = GroundAt(30);
    ASSERT_GE(ground.size(), 2u);
    EXPECT_EQ(ground.front(), AcGePoint2d(-4, 100.75));
    EXPECT_EQ(ground.back(), AcGePoint2d(6, 100));
}

TEST_F(ListDialogs, TerrainLineImportSaysItsCountOrItsFailure) {
    Open(OpenDlgRdImpVpZemin, "@set byStation on", "@next",
         "@set file " + File("line.txt", "a 33 104 x\nb 66 105 y\n"), "@next", "@finish");
    EXPECT_EQ(site.Messages(), std::vector<std::string>{"2 points read."});
    double height = 0;
    EXPECT_TRUE(road.GetVisinaZemina(33, height));
    EXPECT_NEAR(height, 104, 1e-9);

    Open(OpenDlgRdImpVpZemin, "@next", "@set file /nowhere.txt", "@next", "@refused finish", "@cancel");
    EXPECT_EQ(site.Messages(), std::vector<std::string>{"The file /nowhere.txt can't be opened."});
}

TEST_F(ListDialogs, LabelsReachTheRoadOnlyWithOk) {
    // The dialog shows stations with this offset and the road stores them without: 1050 is 50, and
    // 999 would lie 1 m before the start.
    road.SetStacOffset(1000);
    // The copy is turned into a label by point: the pick at (120, 7) shows station 1+120.000, x
    // 250 lies beyond the end at 200, and x 130 is stored.
    Open(OpenDlgMnOtherObjects, "@press new", "@set name Culvert", "@set station 999", "@refused ok",
         "@set station 1050", "@set keepStation on", "@ok", "@press copy", "@set byPoint on", "@press pick",
         AcGePoint3d(120, 7, 0), Shows("station", "1+120.000"), "@set x 250", "@refused ok", "@set x 130",
         "@ok", "@ok");
    Open(OpenDlgMnOtherObjects, "@select rows #1", "@press delete", "@cancel");

    const c_RuMnBlockObjectsList& labels = road.GetBlockObjects();
    ASSERT_EQ(labels.size(), 2u);
    EXPECT_TRUE(labels[0].IsDefinedByStac());
    EXPECT_EQ(labels[0].GetPosition().GetStac(), 50);
    EXPECT_EQ(labels[1].GetName(), "Culvert");
    EXPECT_NEAR(labels[1].GetPosition().GetStac(), 130, 1e-9);

    // One that doesn't keep its station keeps its place when the axis begins earlier.
    Open(OpenDlgMnOtherObjects, "@press new", "@set name Well", "@set station 1150", "@set keepStation off",
         "@ok", "@ok");
    // The start moves 10 m back, so the place that was at 150 is at 160 now, while the label with
    // a kept station stays at 50 and moves in the plan.
    EditCurve(road.GetOs(), 0, [](auto& start) { start.SetTeme({-10, 0}, false); });
    ASSERT_EQ(labels.size(), 3u);
    EXPECT_EQ(labels[0].GetPosition().GetStac(), 50);
    EXPECT_NEAR(labels[2].GetPosition().GetStac(), 160, 1e-9);

    Open(OpenDlgMnOtherObjects, "@select rows #3", "@open rows", "@set name Spring", "@ok", "@ok");
    EXPECT_EQ(labels[2].GetName(), "Spring");
    EXPECT_NEAR(labels[2].GetPosition().GetStac(), 160, 1e-9);
}

TEST_F(ListDialogs, StakeOutTableIsPlacedAndDeleted) {
    Open(AddVisSitTabela, "0,300");
    const AcDbObjectId table = site.Only<AcDbTable>().objectId();
    // The point in the selection is no table and is passed over; it mustn't stop the deletion.
    Open(AddVisSitTabela, "Delete", site.Add(AcDbPoint({1, 1, 0})), table);
    EXPECT_TRUE(road.GetVisSitTables().empty());
    EXPECT_TRUE(site.All<AcDbTable>().empty());
}
