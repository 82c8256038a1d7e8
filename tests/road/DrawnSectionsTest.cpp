/*
 * Checks how a road's cross-sections are drawn, singly and on sheets, and how the pictures follow
 * later edits. Most tests lay a road, draw it with DrawPrecniOkvir or DrawPrecniAt, change
 * something and count what is then on certain layers. Edits may leave redrawing to be done:
 * FollowChanges notices changed settings, and DrawWhatWaits draws what is still queued, so tests
 * call them before they look. Several tests run twice, the second time with the drawing written
 * and read again in between. The last two tests need no road and check how a polyline with arcs is
 * transformed.
 */
#include "design/objects/DesignClipboard.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Transform2d.h"
#include "model/application/DesignResources.h"
#include "model/values/FlagList.h"
#include "platform/os/Format.h"
#include "road/drawing/DrawnSections.h"
#include "road/drawing/SectionSheets.h"
#include "road/drawing/SeenShapes.h"
#include "road/drawing/TransformedPolyline.h"
#include "road/sections/SheetLayout.h"
#include "tests/road/DrawnRoad.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/stations/SectionsToRedraw.h"

namespace {

using Mode = c_RuRdProfiliListDesc::Mode;

// The layer comes from the first asphalt type's element. Each drawn section has one polyline on
// it, so the tests count sections by the size of this list.
std::vector<const AcDbPolyline*> Carriageways(const DrawnRoad& site) {
    return site.On<AcDbPolyline>(
        site.Road().GetPrElemTipMap().FindById(site.Road().GetAsfaltTypes().at(0))->layer);
}

// Two columns of two cells, each 83 wide and 30 high.
c_RuRdProfiliListDesc SmallSheets(Mode mode, int first = 0, int last = 0) {
    // Margins of 2 leave 166 of the width of 170, which is twice 83. A sheet is 60 high and the
    // next one begins 120 below its top, so n sheets reach down to 60 - 120 * n.
    return {{1000, 0}, mode, first, last, 170, 60, 1, 1, 2, 2, 1, 2, 83};
}

TEST(DrawnSection, HasItsGradeLinePointAtThePlaceGiven) {
    DrawnRoad site;
    site.LayStraightRoad();
    ASSERT_TRUE(site.Road().DrawPrecniAt(site.SectionAt(40), {1000, 500, 1, 1}, true));
    // The road has its sections every 20, so there is none at 33. A temporary one is drawn there,
    // and the count of 11 shows that it isn't added to the road's own.
    ASSERT_TRUE(site.Road().ShowTempPrecniAtPoint({33, 8}, {2000, 500, 1, 1}, false));
    EXPECT_EQ(site.Road().GetPrProfilDefSeznam().GetCount(), 11);

    const auto lines = Carriageways(site);
    ASSERT_EQ(lines.size(), 2u);
    // distAtPoint gives a value only for a point on the polyline, so the carriageway has to run
    // through the very point where the section was placed.
    EXPECT_TRUE(lines[0]->distAtPoint({1000, 500}));
    EXPECT_TRUE(lines[1]->distAtPoint({2000, 500}));
    const std::string slope = site.Road().GetPrElemTipMap().FindByName("BREZINA_NASIP_LEVO")->layer;
    EXPECT_EQ(site.On<AcDbPolyline>(slope).size(), 2u);
}

TEST(DrawnSection, NeedsAnAxisAndAGradeLine) {
    DrawnRoad site;
    // Without an axis the call fails and says why. Further down there is an axis but no grade line
    // yet, and then nothing may be drawn either.
    site.Ask([&] { EXPECT_FALSE(site.Road().ShowTempPrecniAtPoint({0, 0}, {0, 0, 1, 1}, false)); });
    EXPECT_NE(site.Output().find("The point has no place on the axis."), std::string::npos);

    site.Axis({{0, 0}, {100, 0}});
    site.Sections(20);
    EXPECT_FALSE(site.Road().DrawPrecniAt(site.SectionAt(40), {0, 0, 1, 1}, true));
    EXPECT_TRUE(Carriageways(site).empty());
}

TEST(DrawnSection, WritesTheHeightsOfItsGroundClearOfItsOtherTexts) {
    DrawnRoad site;
    // From a cut on the left to a fill on the right.
    site.Ground(
        {-10, -30}, {60, 30}, [](double, double y) { return 102 + y / 6 + std::sin(y); }, 3);
    // The height of the ground is 102 + y / 6 + sin(y), which is 102 on the axis, as high as the
    // grade line. The sine makes it uneven, and the sampling step is set before the sections are
    // made.
    site.Road().GetPrProfilDefSeznam().SetSampling({.step = 1});
    site.Axis({{0, 0}, {50, 0}});
    site.GradeLine({{0, 102}, {50, 102}});
    site.Sections(20);
    site.Settings().SetInt(Setting::DrawSectionTerrainLabels, 1);
    GetZeminApp()->GetDefaultPovrsina()->GetSettings().blockFile = MakePathInModuleDir("STTOCKA.dwg");
    ASSERT_TRUE(site.Road().DrawPrecniAt(site.SectionAt(20), {1000, 500, 1, 1}, true));
    // The plan ends at x = 60 and the section stands at 1000, so from 900 on there are only the
    // section's own texts.
    site.ExpectNoneOnAnother(site.WrittenFrom(900));

    std::vector<std::string> heights = site.Values("PR_ZEMIN_OZNAKE", "VISINA");
    const auto points = heights.size();
    // Points whose height is left empty still count in points. More than half must have one,
    // otherwise a drawing that left out all heights would pass the check for overlaps.
    std::erase(heights, "");
    EXPECT_GT(heights.size(), points / 2);
    EXPECT_GT(points, 20u);
}

TEST(DrawnSection, MovesItsListOfAreasAsidePreciselyWhereSomethingRunsThroughIt) {
    // The offsets are from the section's place at (1000, 500). With 5 and 12 the list belongs at
    // (1005, 512) and stays there; in the other three cases something runs through that spot, and
    // the list has to stand elsewhere.
    const struct {
        double right, up;
        bool isFree;
    } cases[] = {{5, 12, true}, {-1, 12, false}, {5, 6, false}, {0, 2, false}};
    for (const auto& [right, up, isFree] : cases) {
        SCOPED_TRACE(testing::Message() << right << ", " << up);
        DrawnRoad site;
        site.LayStraightRoad();
        site.Settings().SetDouble(Setting::SectionAreasOffsetX, right);
        site.Settings().SetDouble(Setting::SectionAreasOffsetY, up);
        ASSERT_TRUE(site.Road().DrawPrecniAt(site.SectionAt(40), {1000, 500, 1, 1}, true));
        const auto lists = site.On("RUVI_BLOK_POVRSINE");
        ASSERT_EQ(lists.size(), 1u);
        EXPECT_GT(lists[0]->attributes().size(), 5u);
        // Compared in both directions: a list that is in the way must move, and one that is free
        // must not.
        EXPECT_EQ(lists[0]->position() == AcGePoint3d({1000 + right, 500 + up, 0}), isFree);

        // The list is drawn into one collection and all else into another, so that its texts are
        // tested against foreign lines only and not against its own.
        SeenShapes list, others;
        lists[0]->draw(list);
        for (const AcDbEntity* entity : site.All<AcDbEntity>())
            if (entity != lists[0]) entity->draw(others);
        for (const TextCorners& text : list.texts) {
            const auto isCrossing = [&](const PlanLine& line) { return IsCrossed(text, line); };
            EXPECT_TRUE(std::ranges::none_of(others.lines, isCrossing));
        }
        site.ExpectNoneOnAnother(site.WrittenFrom(900));
    }
}

TEST(Sheets, TakeAsManySectionsAsTheModeSays) {
    // Sections count from 0, so 3 is the one at 60, and All ignores the number. Sheets are filled
    // up: 3 to 5 are three sections, but the sheet takes a fourth. A last section of 0 means up to
    // the end, which gives 3 to 10, eight sections on two sheets. Eleven sections take three
    // sheets, as 4 + 4 + 3.
    const struct {
        c_RuRdProfiliListDesc layout;
        std::size_t sections, sheets;
        double firstStac;
    } cases[] = {{SmallSheets(Mode::All, 3), 11, 3, 0},
                 {SmallSheets(Mode::OneSheet, 1), 4, 1, 20},
                 {SmallSheets(Mode::FirstToLast, 3, 5), 4, 1, 60},
                 {SmallSheets(Mode::FirstToLast, 3, 0), 8, 2, 60},
                 {SmallSheets(Mode::FirstToLast, -1, -1), 11, 3, 0}};
    for (const auto& one : cases) {
        DrawnRoad site;
        site.LayStraightRoad();
        AcGePoint2d low, high;
        site.Road().DrawPrecniOkvir(one.layout, low, high);
        EXPECT_EQ(Carriageways(site).size(), one.sections);
        // Each sheet has eight lines on this layer, four for the inner and four for the outer
        // frame.
        EXPECT_EQ(site.On<AcDbLine>("RUVI_PROKVIR").size(), 8 * one.sheets);
        EXPECT_EQ(low, AcGePoint2d(1000, 60 - 120.0 * one.sheets));
        EXPECT_EQ(high, AcGePoint2d(1170, 0));

        const c_RuMnPrecniToRedrawList& drawn = site.Road().GetPrecniToRedrawList();
        EXPECT_EQ(drawn.at(0).GetProfilDef(), &site.SectionAt(one.firstStac));
        // Cells are filled down the column first: the second section stands in the lower half of
        // the sheet, and the third begins the next column. Its middle is at 1000 + 2 + 83 + 41.5 =
        // 1126.5.
        EXPECT_EQ(drawn.at(1).placement.originY, -46);
        EXPECT_EQ(drawn.at(2).placement.originX, 1126.5);
    }
}

// Of three sheets, with others beside them.
TEST(Sheets, ReplaceOnlyTheSectionsThatAreDrawnAnew) {
    // The sheets hold sections 0 to 3, 4 to 7 and 8 to 10. Drawing from 4 on matches whole sheets,
    // so the new ones take their place at -120. Drawing 2 to 5 takes two sections each from the
    // first two sheets, which stay, and the new sheet goes below the third, at -360.
    const struct {
        c_RuRdProfiliListDesc layout;
        double top;
        std::size_t sheets;
    } cases[] = {{SmallSheets(Mode::All), 0, 3},
                 {SmallSheets(Mode::OneSheet, 4), -120, 3},
                 {SmallSheets(Mode::FirstToLast, 4, 9), -120, 3},
                 {SmallSheets(Mode::OneSheet, 2), -360, 4}};  // two sheets keep two sections each
    for (const auto& one : cases) {
        for (const bool onAnotherDay : {false, true}) {
            DrawnRoad site;
            site.LayStraightRoad();
            AcGePoint2d low, high;
            c_RuRdProfiliListDesc beside = SmallSheets(Mode::OneSheet);
            // These sheets stand apart at 2000 and must be left alone by all that follows. They
            // add one sheet and four sections to each count below, hence sheets + 1 and 11 + 4 =
            // 15.
            beside.origin.x = 2000;
            site.Road().DrawPrecniOkvir(beside, low, high);
            site.Road().DrawPrecniOkvir(SmallSheets(Mode::All), low, high);
            if (onAnotherDay) site.ReopenDrawing();
            site.Road().DrawPrecniOkvir(one.layout, low, high);

            EXPECT_EQ(high.y, one.top);
            EXPECT_EQ(site.On<AcDbLine>("RUVI_PROKVIR").size(), 8 * (one.sheets + 1));
            EXPECT_EQ(Carriageways(site).size(), 15u);
            // A set, so that a section drawn twice counts once. With the 15 carriageways it shows
            // that each of the road's 11 sections stands there exactly once.
            std::set<const c_RuMnPrProfilDef*> there;
            for (const c_RuMnPrecniToRedraw& drawn : site.Road().GetPrecniToRedrawList())
                if (drawn.placement.originX < beside.origin.x) there.insert(drawn.GetProfilDef());
            EXPECT_EQ(there.size(), 11u);
        }
    }
}

TEST(Sheets, OfAnotherObjectGoBesideThoseThatAreThere) {
    DrawnRoad site;
    site.LayStraightRoad();
    site.Road().CopyToClipboard();
    c_RuRdRoadObject& other = *ToRoadObject(PasteDesignObject(site.RootFolder()));
    // Draws the road's sheets and tells where their left edge came to be. The layout asks for 1000
    // each time, so another result means that they had to go aside.
    const auto leftEdge = [](c_RuRdRoadObject& road, double widths, Mode mode = Mode::OneSheet) {
        c_RuRdProfiliListDesc layout = SmallSheets(mode);
        layout.widthFactor = widths;
        AcGePoint2d low, high;
        road.DrawPrecniOkvir(layout, low, high);
        return low.x;
    };
    EXPECT_EQ(leftEdge(site.Road(), 1), 1000);
    // The first road's sheet ends at 1170, and the next one keeps 60 away from it. The first
    // section's middle is then at 1230 + 2 + 41.5 = 1273.5.
    EXPECT_EQ(leftEdge(other, 1), 1230);
    EXPECT_EQ(other.GetPrecniToRedrawList().at(0).placement.originX, 1273.5);

    // Drawn again each keeps its place, as long as it fits there.
    site.ReopenDrawing();
    EXPECT_EQ(FindSheets(site.Road()).maxPoint(), AcGePoint2d(1170, 0));
    EXPECT_EQ(leftEdge(other, 1), 1230);
    EXPECT_EQ(leftEdge(site.Road(), 1), 1000);
    EXPECT_EQ(Carriageways(site).size(), 8u);
    // Twice as wide, the sheet would reach from 1000 to 1340 and cover the other road's, which
    // stands from 1230 to 1400. So it goes to 1400 + 60 = 1460, and its old frame is removed: 16
    // lines are two sheets.
    EXPECT_EQ(leftEdge(site.Road(), 2), 1460);
    EXPECT_EQ(site.On<AcDbLine>("RUVI_PROKVIR").size(), 16u);

    // Where there is room before them now, too. Those that had to go aside come back.
    EXPECT_EQ(leftEdge(other, 1), 1230);
    EXPECT_EQ(leftEdge(site.Road(), 1, Mode::All), 1000);
}

TEST(Sheets, TellOfTitleBlocksAndNotesThatHaveStayedBehind) {
    for (const bool onAnotherDay : {false, true}) {
        DrawnRoad site;
        site.LayStraightRoad();
        AcGePoint2d low, high;
        c_RuRdProfiliListDesc layout = SmallSheets(Mode::All);
        site.Road().DrawPrecniOkvir(layout, low, high);
        const AcGePoint2d second = site.Road().GetPrecniToRedrawList().at(1).GetPlace();
        // A note right by the second section, and below it a line in the lower right corner of the
        // first sheet, where a title block would be. Neither belongs to the road's own drawing.
        site.Add(AcDbLine({second.x, second.y - 1, 0}, {second.x + 1, second.y - 1, 0}));
        site.Add(AcDbLine({1150, -57, 0}, {1165, -57, 0}));
        if (onAnotherDay) site.ReopenDrawing();
        // Draws the sheets again and looks for the message. An empty argument matches the message
        // with any count.
        const auto hasTold = [&](const std::string& left) {
            site.Ask([&] { site.Road().DrawPrecniOkvir(layout, low, high); });
            return site.HasPrinted("have stayed behind" + left);
        };
        EXPECT_FALSE(hasTold(""));
        // The new section at 10 becomes the second, and the former second moves on to the next
        // cell without its note. The line in the corner still fits, as the sheet hasn't changed,
        // so one is left behind. Drawing once more moves nothing and must be silent.
        site.Road().GetPrProfilDefSeznam().AddNamedAtStac("Before the second", 10);
        EXPECT_TRUE(hasTold(": 1.")) << site.Output();
        EXPECT_FALSE(hasTold(""));
        // Sheets of 80 instead of 60 move both the cells and the lower edge, so now both lines are
        // out of place.
        layout.sheetHeight += 20;
        EXPECT_TRUE(hasTold(": 2.")) << site.Output();
    }
}

TEST(Sheets, HaveTheirSectionsAgainWhenTheAxisIsBack) {
    DrawnRoad site;
    site.LayStraightRoad();
    site.MoveApex(1, {210, 0});
    AcGePoint2d low, high;
    site.Road().DrawPrecniOkvir(SmallSheets(Mode::All), low, high);
    // At 30 the axis ends before most of the sections. When it is long again, they must be back on
    // the sheets in their old order: the sixth is the one at 5 * 20 = 100.
    site.MoveApex(1, {30, 0});
    site.MoveApex(1, {210, 0});
    EXPECT_EQ(Carriageways(site).size(), 11u);
    EXPECT_EQ(site.Road().GetPrecniToRedrawList().at(5).GetProfilDef(), &site.SectionAt(100));
}

// As undoing them does.
TEST(Sheets, ThatAreErasedDontComeBack) {
    DrawnRoad site;
    site.LayStraightRoad();
    AcGePoint2d low, high;
    // Erases from the left edge of the sheets on, as a user would by hand, without telling the
    // road. The plan lies further left and stays. It needs low, so the sheets have to be drawn
    // first.
    const auto erase = [&] {
        for (const AcDbEntity* entity : site.All<AcDbEntity>())
            if (const auto box = entity->geometricExtents(); box && box->min.x >= low.x)
                GetGraphicalInterface().EraseEntity(entity->objectId());
    };
    site.Road().DrawPrecniOkvir(SmallSheets(Mode::All), low, high);
    erase();
    // The edit concerns the erased sections too. Neither the queue nor a full redraw may bring
    // them back.
    site.MoveApex(1, {190, 0});
    site.Road().DrawWhatWaits();
    site.Road().RedrawQueuedPrecni();
    EXPECT_TRUE(Carriageways(site).empty());

    site.Road().DrawPrecniOkvir(SmallSheets(Mode::All), low, high);
    erase();
    c_RuRdProfiliListDesc larger = SmallSheets(Mode::All);
    // After an explicit command they are drawn again, here with another sheet size, and no sheet
    // may be marked as out of date on account of the erased ones.
    larger.sheetHeight *= 2;
    site.Road().DrawPrecniOkvir(larger, low, high);
    EXPECT_EQ(Carriageways(site).size(), 11u);
    EXPECT_TRUE(site.On<AcDbText>("PR_ZASTARELO").empty());
}

TEST(Sheets, AreHighEnoughForAHillside) {
    DrawnRoad site;
    // The ground rises by 1 for each 1 across, so it differs by 100 between the two sides of a
    // section.
    site.Ground({-50, -50}, {250, 50}, [](double, double y) { return 200 + y; });
    site.Axis({{0, 0}, {200, 0}});
    site.GradeLine({{0, 200}, {200, 200}});
    site.Sections(20);
    c_RuRdProfiliListDesc layout;
    layout.mode = Mode::OneSheet;
    AcGePoint2d low, high;
    site.Road().DrawPrecniOkvir(layout, low, high);
    // The height must be a whole multiple of the layout's sheet height. std::remainder gives the
    // distance to the nearest multiple, so a tiny error on either side passes.
    EXPECT_NEAR(std::remainder(high.y - low.y, layout.sheetHeight), 0, 1e-9) << "it can't be folded";

    const AcGeBoundBlock2d sheet(low, high);
    int drawn = 0;
    for (const AcDbEntity* entity : site.All<AcDbEntity>()) {
        const auto extents = entity->geometricExtents();
        if (!extents || extents->min.x < low.x) continue;  // the plan and the profile
        ++drawn;
        EXPECT_TRUE(sheet.contains(extents->min.plan()) && sheet.contains(extents->max.plan()))
            << entity->layer();
    }
    // Makes sure that the loop hasn't skipped nearly everything.
    EXPECT_GT(drawn, 100);
}

TEST(Sheets, WaitForTheEndOfAnEditAndAHandfulOfSectionsFollowsAtOnce) {
    DrawnRoad site;
    site.LayStraightRoad();
    AcGePoint2d low, high;
    // On a shorter axis the last section stands at its end.
    const struct {
        Mode mode;
        std::size_t drawn, afterEdit, afterEnd;
    } cases[] = {{Mode::OneSheet, 4, 2, 2}, {Mode::All, 11, 11, 3}};
    for (const auto& one : cases) {
        site.Road().DrawPrecniOkvir(SmallSheets(one.mode), low, high);
        site.MoveApex(1, {30, 0});
        EXPECT_EQ(Carriageways(site).size(), one.afterEdit);
        // It returns whether anything was waiting, so it must be false where the sheet has
        // followed already.
        EXPECT_EQ(site.Road().DrawWhatWaits(), one.afterEdit != one.afterEnd);
        EXPECT_EQ(Carriageways(site).size(), one.afterEnd);
        site.MoveApex(1, {200, 0});
        site.Road().DrawWhatWaits();
        EXPECT_EQ(Carriageways(site).size(), one.drawn);
    }
}

TEST(Sheets, DrawOnlyTheSectionsAnewForWhichTheGradeLineHasMoved) {
    DrawnRoad site;
    site.Ground({-50, -50}, {250, 50}, [](double, double) { return 100; });
    site.Axis({{0, 0}, {200, 0}});
    site.GradeLine({{0, 102}, {60, 102}, {120, 102}, {200, 102}}, 500);
    site.Sections(20);
    AcGePoint2d low, high;
    site.Road().DrawPrecniOkvir(SmallSheets(Mode::All), low, high);
    // Maps each station to the first entity of its section. Drawing a section anew gives it new
    // entities, so a changed id shows that it was redrawn.
    const auto pictures = [&] {
        std::map<double, AcDbObjectId> first;
        for (const c_RuMnPrecniToRedraw& drawn : site.Road().GetPrecniToRedrawList())
            first[drawn.GetProfilDef()->GetPosition().GetStac()] = drawn.GetEntities().at(0);
        return first;
    };
    // Describes each entity by its layer and extents, as ids differ after redrawing. Being a
    // multiset, it also notices an entity that is there twice.
    const auto all = [&] {
        std::multiset<std::string> entities;
        for (const AcDbEntity* entity : site.All<AcDbEntity>())
            if (const auto box = entity->geometricExtents(); box && box->min.x > low.x)
                entities.insert(FormatText("%s %.6lf %.6lf %.6lf %.6lf", entity->layer(), box->min.x,
                                           box->min.y, box->max.x, box->max.y));
        return entities;
    };

    const auto before = pictures();
    // Break 1 stands at 60 between those at 0 and 120, which keep their heights. The grade line
    // moves only between them, so the section at 0 and those from 140 on must keep their pictures.
    EditCurve<c_RuMnKrivVertLom>(site.Road().GetNiveleta(), 1,
                                 [](auto& gradeBreak) { gradeBreak.SetVisina(104, true); });
    std::vector<double> redrawn;
    for (const auto& [stac, picture] : pictures())
        if (picture != before.at(stac)) redrawn.push_back(stac);
    EXPECT_EQ(redrawn, (std::vector<double>{20, 40, 60, 80, 100, 120}));  // at 120 by its vertical curve
    const auto partly = all();
    // Draws everything anew. If the result differs from the partial one, a section was left out
    // that should have followed.
    site.Road().RedrawQueuedPrecni();
    EXPECT_EQ(partly, all());

    // What the constants change shows everywhere, also when only the grade line is edited afterwards.
    const auto then = pictures();
    site.Road().MarkChanged();
    EditCurve<c_RuMnKrivVertLom>(site.Road().GetNiveleta(), 1,
                                 [](auto& gradeBreak) { gradeBreak.SetVisina(103, true); });
    site.Road().DrawWhatWaits();
    // The section at 200 is out of reach of the edit at 60, so only MarkChanged can have caused it
    // to be redrawn.
    EXPECT_NE(pictures().at(200), then.at(200));
}

TEST(PlanAndProfile, FollowASettingWithTheBodyOrWithoutIt) {
    for (const bool withBody : {false, true}) {
        DrawnRoad site;
        site.LayStraightRoad();
        constexpr int RightEdge = 3;
        // Marks the right edge of the carriageway for the profile. It shows there only if the road
        // has a body, as isInProfile checks before and after the change.
        site.Road()
            .ChangeFlagList(MarkedPoints::InProfile)
            ->SetFlag(site.Road().GetAsfaltTypes().at(0).number, RightEdge, true);
        if (withBody) site.Road().EnsureBody();
        site.Road().DrawOs(withBody);
        site.Road().DrawVp();
        // The road runs along x, so its right side has negative y and the lowest value is the
        // outermost edge. One more unit of lane width must move it down by 1.
        const auto rightEdge = [&] {
            double lowest = 0;
            for (const AcDbPolyline* edge :
                 site.On<AcDbPolyline>(withBody ? "TRUP3D_ASFALT" : "ASFALTROB_DESNO"))
                lowest = std::min(lowest, edge->geometricExtents()->min.y);
            return lowest;
        };
        const auto isInProfile = [&] { return !site.On<AcDbPolyline>("VP_TRUP3D_ASFALT").empty(); };
        const double before = rightEdge();
        EXPECT_EQ(isInProfile(), withBody);

        DrawnSections& pictures = site.Road().GetDrawnSections();
        // It returns whether it had to redraw anything: not before the change, once after it, and
        // not a second time.
        EXPECT_FALSE(pictures.FollowChanges());
        site.Settings().SetDouble(Setting::LaneWidth, site.Settings().GetDouble(Setting::LaneWidth) + 1);
        EXPECT_TRUE(pictures.FollowChanges());
        EXPECT_NEAR(rightEdge(), before - 1, 1e-6);
        EXPECT_EQ(isInProfile(), withBody);
        EXPECT_FALSE(pictures.FollowChanges());
    }
}

TEST(Sheets, FollowASettingAndTellThatTheyLackASection) {
    for (const bool onAnotherDay : {false, true}) {
        DrawnRoad site;
        site.LayStraightRoad();
        AcGePoint2d low, high;
        site.Road().DrawPrecniOkvir(SmallSheets(Mode::FirstToLast, 2, 8), low, high);
        if (onAnotherDay) site.ReopenDrawing();
        // Does what follows a command, in this order: changed settings are noticed first, and then
        // what waits is drawn.
        const auto afterCommand = [&] {
            site.Road().GetDrawnSections().FollowChanges();
            return site.Road().DrawWhatWaits();
        };
        const auto width = [&] {
            const AcDbExtents box = Carriageways(site).at(0)->geometricExtents().value();
            return box.max.x - box.min.x;
        };
        EXPECT_FALSE(afterCommand());
        const double before = width();
        site.Settings().SetDouble(Setting::LaneWidth, site.Settings().GetDouble(Setting::LaneWidth) + 1);
        EXPECT_TRUE(afterCommand());
        EXPECT_GT(width(), before + 0.9);
        EXPECT_FALSE(afterCommand());

        // The road's first two sections were left out.
        const auto incomplete = [&] {
            std::vector<long> sheets;
            for (const AcDbText* text : site.On<AcDbText>("PR_ZASTARELO"))
                sheets.push_back(std::lround(-text->position().y / 120));
            return sheets;
        };
        // The sheets begin at section 2, which stands at 40. A section at 10 lies before them, and
        // so they lack nothing.
        site.Road().GetPrProfilDefSeznam().AddNamedAtStac("A", 10);
        afterCommand();
        EXPECT_TRUE(incomplete().empty());
        // The sheets hold 40 to 100 and 120 to 180. A section at 130 belongs between two on the
        // second sheet, which is number 1.
        site.Road().GetPrProfilDefSeznam().AddNamedAtStac("B", 130);
        afterCommand();
        EXPECT_EQ(incomplete(), std::vector<long>{1});
        site.Road().DrawPrecniOkvir(SmallSheets(Mode::All), low, high);
        EXPECT_TRUE(incomplete().empty());
    }
}

// The sections from 100 on were drawn, and all between them are younger.
TEST(Sheets, TellThatTheyLackASectionThatHasComeBackOnAnotherDay) {
    DrawnRoad site;
    site.LayStraightRoad();
    site.Road().GetPrProfilDefSeznam().AddNamedAtStac("A", 195);
    site.Sections(10);
    AcGePoint2d low, high;
    // Stations every 10 and the one at 195 make 22 sections, numbered 0 to 21. Number 10 is at
    // 100, and 21 is the last, at 200.
    site.Road().DrawPrecniOkvir(SmallSheets(Mode::FirstToLast, 10, 21), low, high);
    const auto countIncompleteAfter = [&](double end) {
        site.MoveApex(1, {end, 0});
        site.Road().GetDrawnSections().FollowChanges();
        site.Road().DrawWhatWaits();
        return site.On<AcDbText>("PR_ZASTARELO").size();
    };
    // On an axis of 190 the section at 195 has no place, so no sheet lacks it. At 200 it is back,
    // and the one sheet it belongs on must be marked, although the list that told what was drawn
    // is empty by then.
    EXPECT_EQ(countIncompleteAfter(190), 0u);
    site.ReopenDrawing();
    site.Road().GetPrecniToRedrawList().clear();  // as in a workspace that was read
    EXPECT_EQ(countIncompleteAfter(200), 1u);
}

TEST(Sheets, TellThatTheirSectionsHaveOutgrownThem) {
    DrawnRoad site;
    site.LayStraightRoad();
    AcGePoint2d low, high;
    const auto countOld = [&] { return site.On<AcDbText>("PR_ZASTARELO").size(); };
    const auto draw = [&] {
        site.Road().DrawPrecniOkvir({}, low, high);
        return countOld();
    };
    EXPECT_EQ(draw(), 0u);
    site.Settings().SetDouble(Setting::SectionScale, 200);
    // Redraws the sections in their old cells, where they no longer fit. Only the drawing command
    // makes new sheets, and then the mark must be gone.
    site.Road().GetDrawnSections().Redraw();
    EXPECT_GT(countOld(), 0u);
    EXPECT_EQ(draw(), 0u);

    // Too wide for the inner frame, and then for the outer one: drawing them anew wouldn't help.
    for (const double width : {50, 48, 46, 44, 42}) {
        // Removes the sheets of the pass before, so that each width starts from an empty place.
        site.Road().EraseDrawing();
        site.Road().DrawPrecniOkvir({.sheetWidth = width, .rightMargin = 1, .widthFactor = 1}, low, high);
        EXPECT_EQ(countOld(), 0u) << width;
    }
}

// The arc begins at 214.6 first, and then beyond the section at 220.
TEST(Sheets, StayInTheOrderOfTheRoad) {
    DrawnRoad site;
    site.LayCurvedRoad();
    site.MoveApex(1, {300, 0});  // gives the curve its sections
    AcGePoint2d low, high;
    site.Road().DrawPrecniOkvir(SmallSheets(Mode::All), low, high);
    const c_RuMnPrecniToRedrawList& drawn = site.Road().GetPrecniToRedrawList();
    const auto order = [&] {
        std::vector<double> stations;
        // GetStac writes through its reference parameter, here straight into the element that
        // emplace_back has just added.
        for (const c_RuMnPrecniToRedraw& each : drawn) each.GetProfilDef()->GetStac(stations.emplace_back());
        return stations;
    };
    const std::vector<double> before = order();
    ASSERT_TRUE(std::ranges::is_sorted(before));
    site.MoveApex(1, {310, 0});
    site.Road().DrawWhatWaits();
    const std::vector<double> after = order();
    EXPECT_TRUE(std::ranges::is_sorted(after));
    // The edit must really have moved a section, or the sorted order would prove nothing.
    EXPECT_NE(after, before);
}

// The third section's ground is measured far out: it takes both columns.
TEST(Sheets, HaveWideCellsOnlyWhereTheirSectionsAreWide) {
    DrawnRoad site;
    site.LayStraightRoad();
    c_RuTrTockaIdArray profile;
    // Points at 60 on either side make the section 120 wide, more than one column of 83 but less
    // than the two together.
    for (const double y : {-60, 60})
        profile.push_back(GetZeminApp()->GetDatabase().AddOwnTocka(c_RuTrTocka({40, y, 100}, true)));
    site.SectionAt(40).SetTerrainPoints(profile);
    AcGePoint2d low, high;
    site.Road().DrawPrecniOkvir(SmallSheets(Mode::All), low, high);
    std::map<double, int> sheets;  // the sections on each, by its lower edge
    // The first sheet lies between 0 and -60, so its sections give -1, the next one's -2, and so
    // on.
    for (const c_RuMnPrecniToRedraw& drawn : site.Road().GetPrecniToRedrawList())
        ++sheets[std::floor(drawn.placement.originY / 120)];
    // The sections at 0 and 20 fill one column, and the wide one at 40 no longer fits beside them.
    // It opens the second sheet, where only one more finds room. The rest are spread as usual: 2 +
    // 2 + 4 + 3 = 11.
    const std::map<double, int> expected{{-1, 2}, {-2, 2}, {-3, 4}, {-4, 3}};
    EXPECT_EQ(sheets, expected);
}

TEST(Sheets, BearAnyColumnWidth) {
    DrawnRoad site;
    site.LayStraightRoad();
    // With a tiny, negative or zero width the sheet still takes its four sections. At 500 a column
    // is wider than the whole sheet, and one column with two cells remains.
    for (const auto& [width, count] : {std::pair(1e-300, 4u), {-5, 4u}, {0, 4u}, {500, 2u}}) {
        c_RuRdProfiliListDesc layout = SmallSheets(Mode::OneSheet);
        layout.columnWidth = width;
        AcGePoint2d low, high;
        site.Road().EraseDrawing();
        site.Road().DrawPrecniOkvir(layout, low, high);
        EXPECT_EQ(Carriageways(site).size(), count) << width;
    }
}

TEST(TransformedPolyline, KeepsItsArcsBetweenTheirStraights) {
    // Crests, sags and an arc of more than a half circle, in tall, wide and mirrored views.
    for (const double bulge : {-0.1, 0.1, 2.0}) {
        for (const c_Transform2d view : {c_Transform2d{5, 7, 1, 10}, {5, 7, 3, 1}, {0, 0, -1, 2}}) {
            TestHost host;
            // The bulge belongs to the segment that starts at its vertex and is the tangent of a
            // quarter of the arc's angle. At 2.0 the arc spans about 254 degrees.
            const AcDbPolyline source({{{-50, -3}}, {{0, 0}, bulge}, {{40, 0}}, {{60, -1}}, {{90, -3}}});
            AddTransformedPolyline(source, view, "L", ColourByLayer, {});
            const auto straights = host.All<AcDbPolyline>();
            // The arc splits the polyline: one straight piece leads to it, and the other has the
            // three vertices from (40, 0) on.
            ASSERT_EQ(straights.size(), 2u);
            EXPECT_EQ(straights[1]->numVerts(), 3);

            const AcDbEllipse& arc = host.Only<AcDbEllipse>();
            // A circle scaled differently along x and y becomes an ellipse. The minor axis is the
            // major one turned by 90 degrees and shortened by the ratio.
            const auto pointAt = [&](double angle) {
                const AcGeVector2d major(arc.majorAxis().x, arc.majorAxis().y), minor(-major.y, major.x);
                return arc.center().plan() + major * std::cos(angle) +
                       minor * (arc.radiusRatio() * std::sin(angle));
            };
            const AcGePoint2d middle = pointAt((arc.startAngle() + arc.endAngle()) / 2);
            // An arc rises by bulge times half its chord, here 20 * bulge, and a positive bulge
            // lies to the right of the direction, thus below. The middle of the source's arc is
            // therefore (20, -20 * bulge), and the halfway angle of the ellipse must give its
            // image.
            EXPECT_NEAR(middle.distanceTo({view.GetX(20), view.GetY(-20 * bulge)}), 0, 1e-9);
            const AcGePoint2d begins = straights[0]->pointAt(1);
            // The ellipse's angles run one way only, so depending on the sign of the bulge and on
            // mirroring, the arc begins at its start or at its end angle.
            EXPECT_NEAR(std::min(begins.distanceTo(pointAt(arc.startAngle())),
                                 begins.distanceTo(pointAt(arc.endAngle()))),
                        0, 1e-9);
        }
    }
}

TEST(TransformedPolyline, LeavesOutAnArcThatTheViewFlattens) {
    TestHost host;
    // The view multiplies y by 0, so the arc would become an ellipse without any height. Only the
    // straight piece from (40, 0) to (60, 1) is left, as one entity.
    AddTransformedPolyline(AcDbPolyline({{{0, 0}, 0.2}, {{40, 0}}, {{60, 1}}}), {0, 0, 1, 0}, "L", 1, {});
    EXPECT_EQ(host.All().size(), 1u);
}

}  // namespace
