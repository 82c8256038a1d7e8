/*
 * Checks how a river's sections are calculated and drawn, where its slopes end on the ground, and
 * how its banks keep to the axis and the survey. The slope tests put a ground under the section at
 * 30, recalculate and compare the slopes' corners with values worked out by hand; the ground has
 * to be set first, since the points are read from the result. Later tests change the axis, the
 * grade line or the survey and then read the banks or the drawing again.
 */
#include "design/objects/DesignClipboard.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Polylines.h"
#include "platform/database/entities/Texts.h"
#include "road/reports/QuantityReports.h"
#include "road/ui/commands/StationCommands.h"
#include "road/ui/curves/CurveEdits.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/drawing/EntityLinks.h"
#include "tests/river/TestRiver.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/LineElements.h"
#include "xsection/elements/Quantities.h"
#include "xsection/points/DirectedPoints.h"
#include "xsection/stations/AutomaticSections.h"

namespace {

struct Regulation : TestRiver, testing::Test {
    AcGePoint2dArray Bank(Side side) const {
        AcGePoint2dArray points;
        River().GetBreg(side).GetPoints2d(points);
        return points;
    }

    // From left to right, as offsets from the axis and heights.
    void SetGroundAt30(std::span<const AcGePoint2d> corners) {
        // The axis lies at the easting 1000 and starts at the northing 2000, so an offset of -8 at
        // 106 becomes (992, 2030, 106). This fits station 30 only while the axis stands as it was
        // first laid.
        c_RuTrTockaIdArray ground;
        for (const AcGePoint2d& corner : corners)
            ground.push_back(SurveyPoint({1000 + corner.x, 2030, corner.y}));
        SectionAt(30).SetTerrainPoints(ground);
    }
};

TEST_F(Regulation, EachSectionHasTheCommonBedOverItsOwnGround) {
    River().RecalcPrecniAll();
    // The ground at 30 lies at 103 + 3 = 106. From the bed's edge at -1 a slope of 3:2 climbs 6 m
    // within 4 m and so ends at -5.
    EXPECT_TRUE(SameLine(Points(30, ChannelType::Bed), {{-1, 100}, {1, 100}}));
    EXPECT_TRUE(SameLine(Points(30, ChannelType::Slope.left), {{-1, 100}, {-5, 106}}));

    // A bed from -3 to 2 goes into the river's common profile, and the slopes are taken out of
    // that. The sections still get slopes, now from the new edges: at 70 the ground lies at 110,
    // so the right one runs 10 / 1.5 = 6.67 m.
    auto bed = std::make_unique<c_RuMnPrElement>(GetOrAddChannelType(River(), ChannelType::Bed));
    bed->AddFixedPoints(AcGePoint2dArray{{-3, 100}, {2, 100}});
    River().GetPrProfil().AddElement(std::move(bed));
    for (const Side side : BothSides)
        River().GetPrProfil().RemoveFirstTmplElement(GetOrAddChannelType(River(), ChannelType::Slope[side]));
    River().RecalcPrecniAll();
    EXPECT_TRUE(SameLine(Points(30, ChannelType::Slope.left), {{-3, 100}, {-7, 106}}));
    EXPECT_TRUE(SameLine(Points(70, ChannelType::Slope.right), {{2, 100}, {2 + 20.0 / 3, 110}}));
}

// The bed's right end lies 20 cm over an old bed.
TEST_F(Regulation, ASlopeOverTheGroundEndsWhereItBeginsAndIsNamed) {
    // At 1 the ground lies at 99.8, so the right slope has nothing to climb and shrinks to a
    // single place. At -1 it lies at 106, and the left slope is the usual one.
    SetGroundAt30(AcGePoint2dArray{{-8, 106}, {0.5, 106}, {0.8, 99.8}, {4, 99.8}, {6, 106}});
    Ask([&] { River().DrawOs(true); });
    EXPECT_TRUE(SameLine(Points(30, std::string(ChannelType::Slope.right)), {{1, 100}, {1, 100}}));
    EXPECT_TRUE(SameLine(Points(30, std::string(ChannelType::Slope.left)), {{-1, 100}, {-5, 106}}));
    EXPECT_NE(Output().find("lies over the ground: 1,"), std::string::npos) << Output();
}

// Scoured by 10 cm, beside steep banks that the slopes still reach.
TEST_F(Regulation, ABedThatHangsInTheAirIsNamedAlsoWhereItsSlopesMeetTheBanks) {
    // From 1.1 to 1.5 the bank rises by 4.1 m, and the slope from (1, 100) runs into it at about
    // 100.19. The bed has to be named although both slopes have found a bank.
    SetGroundAt30(AcGePoint2dArray{{-8, 104}, {-1.5, 104}, {-1.1, 99.9}, {1.1, 99.9}, {1.5, 104}, {8, 104}});
    Ask([&] { River().DrawOs(true); });
    EXPECT_GT(Points(30, ChannelType::Slope.right).back().y, 100.1);
    EXPECT_NE(Output().find("lies over the ground: 1,"), std::string::npos) << Output();
}

// Scoured by 20 cm. The slopes of 3:2 come out of the plain 5 m from the axis.
TEST_F(Regulation, ASlopeThatComesOutOfTheBankBeyondTheGroundIsMissingAndItsBedNamed) {
    // The slope needs 4 m to climb from 100 to 106 and so comes out at 5. A plain up to 5.5 holds
    // that point. One that stops at 4.5 doesn't, and then the slope has no points at all, rather
    // than an end in the steep bank near the bed.
    for (const double end : {5.5, 4.5}) {
        SetGroundAt30(
            AcGePoint2dArray{{-end, 106}, {-1.5, 106}, {-1.1, 99.8}, {1.1, 99.8}, {1.5, 106}, {end, 106}});
        Ask([&] { River().DrawOs(true); });
        const bool isWide = end > 5;
        EXPECT_TRUE(SameLine(Points(30, ChannelType::Slope.right),
                             isWide ? AcGePoint2dArray{{1, 100}, {5, 106}} : AcGePoint2dArray{}));
        EXPECT_NE(Output().find("lies over the ground: 1,"), std::string::npos) << Output();
    }
}

// Slopes of 3:2 beside old banks that rise to 104 within half a metre, with a dyke farther behind.
TEST_F(Regulation, ASlopeCutsTheOldBankThatStandsCloseToWhereItComesOut) {
    // Climbing 4 m takes 8 / 3 m, so the slope comes out at 3.67 on the bank's flat top, before
    // the dyke's foot at 4.2.
    const AcGePoint2d behindBank(1 + 8 / 3.0, 104);
    // What counts is how far the bank's foot lies from where the slope first comes out. With the
    // old bed at 100.3 that is 1 + 0.3 / 1.5 = 1.2: a bank with its foot at 1.5 is still cut, one
    // at 1.6 leaves the end at 1.2. Higher up less is allowed: at 101.2 the slope comes out at
    // 1.8, and a foot at 1.9 is cut but one at 2 isn't.
    const struct {
        double oldBed, foot;
        AcGePoint2d end;
    } cases[] = {{99.7, 1.05, behindBank},
                 {99.999, 1, behindBank},
                 {100, 1.08, behindBank},
                 {100.03, 1.1, behindBank},
                 {100.3, 1.2, behindBank},
                 {100.3, 1.25, behindBank},
                 {101.2, 1.9, behindBank},
                 {99.7, 1.15, behindBank},
                 {100, 1.2, behindBank},
                 {100.3, 1.5, behindBank},
                 // Farther aside, or on the plain.
                 {99.7, 3, {24.6 / 7.1, 98.5 + 1.5 * 24.6 / 7.1}},
                 {100, 1.4, {1, 100}},
                 {100.03, 1.4, {1.02, 100.03}},
                 {100.3, 1.6, {1.2, 100.3}},
                 {101.2, 2, {1.8, 101.2}}};
    for (const auto& [oldBed, foot, end] : cases) {
        SetGroundAt30(AcGePoint2dArray{
            {-9, oldBed}, {foot, oldBed}, {foot + 0.5, 104}, {4.2, 104}, {4.4, 106}, {9, 106}});
        River().CalcPrecni(SectionAt(30), false, false);
        EXPECT_TRUE(SameLine(Points(30, ChannelType::Slope.right), {{1, 100}, end})) << oldBed << ' ' << foot;
    }
}

// The bed is dug 3 m deep, and on both sides the slope of 3:2 comes out 5 cm before what rises from the
// plain.
TEST_F(Regulation, ASlopeEndsBeforeADykeOrAFloodWallButNotBeforeABank) {
    AcGePoint2dArray unevenPlain{{3.05, 103}, {3.4, 104}, {5, 104}};  // falls by 4 %, measured to 5 cm
    // The plain falls by 2 cm each half metre, and i % 3 - 1 shifts its points by 0, 5 and -5 cm
    // in turn. Some therefore lie higher than the one before, which must not turn the bank into a
    // dyke.
    for (int i = 1; i < 80; ++i) unevenPlain.emplace_back(5 + i / 2.0, 104 - 0.02 * i + 0.05 * (i % 3 - 1));
    const AcGePoint2d beforeIt(3, 103);
    // Each ground is given for the right side, as offsets and heights. Behind a dyke, a road or a
    // wall it comes back to about the plain's 103, and the slope has to stop at 3. Behind a bank
    // it stays high, apart from a ditch or a road, and the slope goes on: it reaches 106 at 1 + 6
    // / 1.5 = 5.
    const struct {
        const char* what;
        AcGePoint2dArray built;
        AcGePoint2d end;
    } cases[] = {
        {"dyke with a berm and a ditch",
         {{3.05, 103},
          {5.05, 107},
          {9, 107},
          {12, 105},
          {15, 105},
          {18, 103},
          {20, 102},
          {22, 103},
          {40, 103}},
         beforeIt},
        {"dyke before a road's embankment",
         {{3.05, 103}, {4.55, 106}, {8, 106}, {12, 103}, {27, 103}, {31, 106}, {39, 106}, {43, 103}},
         beforeIt},
        {"road", {{3.05, 103}, {7.55, 106}, {17.55, 106}, {22, 103}, {30, 103}}, beforeIt},
        {"low flood wall", {{3.05, 103}, {3.06, 103.3}, {3.35, 103.3}, {3.36, 103}, {30, 103}}, beforeIt},
        {"flood wall before a valley's side",
         {{3.05, 103}, {3.06, 104.2}, {3.35, 104.2}, {3.36, 103.2}, {40, 107}},
         beforeIt},
        {"bank with a ditch",
         {{3.05, 103}, {3.2, 106}, {18, 106}, {19, 102}, {20, 102}, {21, 106}, {30, 106}},
         {5, 106}},
        {"bank with a road on the plain",
         {{3.05, 103}, {3.2, 106}, {9, 106}, {12, 108}, {20, 108}, {23, 106}, {40, 106}},
         {5, 106}},
        {"bank before a falling plain", unevenPlain, {1 + 8 / 3.0, 104}}};
    for (const auto& [what, built, end] : cases) {
        // The mirrored half goes in first and backwards, because the corners have to run from left
        // to right.
        AcGePoint2dArray ground;
        for (const AcGePoint2d& corner : built | std::views::reverse)
            ground.emplace_back(-corner.x, corner.y);
        ground.insert(ground.end(), built.begin(), built.end());
        SetGroundAt30(ground);
        River().CalcPrecni(SectionAt(30), false, false);
        EXPECT_TRUE(SameLine(Points(30, ChannelType::Slope.right), {{1, 100}, end})) << what;
        EXPECT_TRUE(SameLine(Points(30, ChannelType::Slope.left), {{-1, 100}, {-end.x, end.y}})) << what;
    }
}

// From a berm that is 1.5 m over the bed it comes out 30 cm higher, 25 cm before a wall on the meadow beside
// a narrow old bed, or before the bank of a wide one.
TEST_F(Regulation, ASlopeFromABermEndsOnTheMeadowBeforeAWallButNotInTheOldBed) {
    River().CalcPrecni(SectionAt(30), false, false);
    const c_RuMnPrElemTipId right = GetOrAddChannelType(River(), ChannelType::Slope.right);
    auto bank = SectionAt(30).GetProfil().FindElement(right)->Clone();
    c_RuMnPrPointReference berm = bank->GetFirstPointReference();
    // Each corner starts from the one before: from (1, 100) the first goes to (2, 101.5), the
    // second to the berm's end at (4, 101.5). Both go in before the last point, which still has to
    // seek the ground and is then given the berm's end as its base.
    for (const AcGeVector2d& way : {AcGeVector2d(1, 1.5), AcGeVector2d(2, 0)}) {
        auto corner = std::make_unique<c_RuMnPrElemPointVector>(berm);
        corner->SetDirectionXY(way.x, way.y);
        corner->SetDeltaX(way.x);
        berm = bank->InsertPointBefore(bank->GetLastPointReference(), std::move(corner));
    }
    static_cast<c_RuMnPrElemPointIntersect&>(*bank->GetLastPoint()).basePoint = berm;
    SectionAt(30).GetProfil().AddElement(std::move(bank));

    // What rises at 4.45 is the same in both grounds. With the old bed at 100 the flat part at
    // 101.8 is a meadow, and the slope ends on it after 0.3 / 1.5 = 0.2 m. With 101.8 the flat
    // part is the old bed itself, so the slope goes on for 2.8 / 1.5 = 1.87 m up to 104.3.
    for (const auto& [oldBed, end] :
         {std::pair(100.0, AcGePoint2d(4.2, 101.8)), {101.8, AcGePoint2d(4 + 2.8 / 1.5, 104.3)}}) {
        SetGroundAt30(AcGePoint2dArray{{-9, 101.8},
                                       {-0.6, oldBed},
                                       {0.6, oldBed},
                                       {0.9, 101.8},
                                       {4.45, 101.8},
                                       {4.5, 104.3},
                                       {30, 104.3}});
        River().CalcPrecni(SectionAt(30), false, false);
        EXPECT_TRUE(SameLine(Points(30, ChannelType::Slope.right), {{1, 100}, {2, 101.5}, {4, 101.5}, end}))
            << oldBed;
    }
}

// It is measured to 6 cm, and the bed lies 3 cm in the ground.
TEST_F(Regulation, ASlopeDoesNotSkimAValleysSideThatIsAsSteep) {
    AcGePoint2dArray ground{{-9, 100.03}, {1, 100.03}};
    // Compared with the slope, the ground lies 3 cm higher at 1, 3 cm lower at 2 and 9 cm higher
    // at 3. The slope comes out halfway between 1 and 2 and has to end there, although the next
    // point would cover it again.
    for (int i = 1; i < 10; ++i) ground.emplace_back(1 + i, 100 + 1.5 * i + (i % 2 ? -0.03 : 0.09));
    ground.emplace_back(30, 115);
    SetGroundAt30(ground);
    River().CalcPrecni(SectionAt(30), false, false);
    EXPECT_TRUE(SameLine(Points(30, ChannelType::Slope.right), {{1, 100}, {1.5, 100.75}}));
}

// It stands on both slopes, of which one was changed in the section before.
TEST_F(Regulation, AnExcavationRunsOnThroughANewSectionWhereASlopeChanges) {
    River().CalcPrecni(SectionAt(10), false, false);
    const c_RuMnPrElemTipId right = GetOrAddChannelType(River(), ChannelType::Slope.right);
    const c_RuMnPrElemTipId type = River().GetPrElemTipMap().GetOrAddAreaType("IZKOP", "IZKOP", 3);
    // The copy's end goes straight up, and only the section at 10 gets it, so the new section's
    // neighbours differ in their right slope.
    auto steeper = SectionAt(10).GetProfil().FindElement(right)->Clone();
    static_cast<c_RuMnPrElemPointIntersect&>(*steeper->GetLastPoint()).SetDirectionXY(0, 1);
    SectionAt(10).GetProfil().AddElement(std::move(steeper));
    for (const double stac : {10, 30}) {
        auto area = std::make_unique<c_RuMnPrPovrsina>(type);
        for (const Side side : BothSides)
            for (const int point : {1, 2})
                area->AddPoint(std::make_unique<c_RuMnPrElemPointVector>(
                    c_RuMnPrPointReference(GetOrAddChannelType(River(), ChannelType::Slope[side]), point)));
        SectionAt(stac).GetProfil().AddElement(std::move(area));
    }
    c_RuMnPrProfilDef& added = AddSection(20);
    TakeFromNeighbours(added, SectionAt(10), SectionAt(30));
    EXPECT_TRUE(added.GetProfil().FindTmplElement(type));
    EXPECT_EQ(ListSectionAreas(River()).titles, (Report::Row{"Name", "Station", "IZKOP"}));
}

TEST_F(Regulation, AnAdditionalAxisShowsOnlyInTheSectionsThatItCrosses) {
    c_RuMnAlignment& wall = *River().AddDodatnaOs("Zid");
    // The wall goes from 4 m to 8 m left of the axis within the first 40 m. That gives -5 at 10
    // and -7 at 30, and it doesn't reach 70.
    for (const c_Point2d& apex : {c_Point2d(996, 2000), c_Point2d(992, 2040)})
        wall.InsertKrivina(nullptr, std::make_unique<c_RuMnKrivLokPreh>(&wall, apex, 0, 0, 0), true, false);
    const auto offsetAt = [&](double stac) -> std::optional<double> {
        EXPECT_TRUE(River().CalcPrecni(SectionAt(stac), false, false));
        const auto* line =
            dynamic_cast<const c_RuMnPrElementXline*>(SectionAt(stac).GetProfil().FindElementByName("Zid"));
        return line ? std::optional(line->GetBasePoint().x) : std::nullopt;
    };
    EXPECT_NEAR(offsetAt(10).value_or(0), -5, 1e-6);
    EXPECT_NEAR(offsetAt(30).value_or(0), -7, 1e-6);
    EXPECT_FALSE(offsetAt(70));

    River().SetRegulacijaOption(true);
    ASSERT_TRUE(River().DrawPrecniAt(SectionAt(30), {0, 0, 1, 1}, false));
    const auto mirrored = OnLayer<AcDbPolyline>("PROS_Zid");
    ASSERT_EQ(mirrored.size(), 1u);
    EXPECT_NEAR(mirrored[0]->pointAt(0).x, 7, 1e-6);
}

TEST_F(Regulation, TheOptionMirrorsThePictureEveryTime) {
    River().SetRegulacijaOption(true);
    // The second round shows that only the picture is turned over. If drawing changed the
    // section's own points, the next picture would show them on the other side again. Heights are
    // drawn from 100, so 106 lies at 6.
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(River().DrawPrecniAt(SectionAt(30), {0, 0, 1, 1}, false));
        AcGePoint2dArray drawn;
        for (const AcDbPolyline* line : All<AcDbPolyline>())
            if (line->layer() == River().GetPrElemTipMap().FindByName(ChannelType::Slope.left)->layer)
                drawn = {line->pointAt(0), line->pointAt(1)};
        EXPECT_TRUE(SameLine(drawn, {{1, 0}, {5, 6}}));
        EXPECT_TRUE(SameLine(Points(30, ChannelType::Slope.left), {{-1, 100}, {-5, 106}}));
    }
}

TEST_F(Regulation, TheBedStepsAtACascadeAndTheTableHasTheGradeUpToIt) {
    // The grade line climbs from 100 to 100.4 at 40, which is 1 %, steps to 101.5 and falls to 100
    // at 100, which is 2.5 %. The bed so lies at 100.3 at 30 and at 101.5 - 0.75 = 100.75 at 70.
    AddCascade(River().GetNiveleta(), 1, 40, 100.4, 101.5);
    Ask([&] { PlanInfoCommand(River()); }, "Station", "40");
    EXPECT_TRUE(HasPrinted("= 100.400 , 101.500")) << Output();
    River().RecalcPrecniAll();
    EXPECT_TRUE(SameLine(Points(30, ChannelType::Bed), {{-1, 100.3}, {1, 100.3}}));
    EXPECT_TRUE(SameLine(Points(70, ChannelType::Bed), {{-1, 100.75}, {1, 100.75}}));

    std::vector<double> grades;
    for (const AcDbBlockReference* block : All<AcDbBlockReference>())
        for (const auto& value : block->attributes())
            if (value->tag() == "PADEC" && block->layer().ends_with("Skloni"))
                grades.push_back(std::abs(std::stod(value->textString())));
    EXPECT_EQ(grades, (std::vector<double>{1, 2.5}));
}

TEST_F(Regulation, ItsGradeLineGetsOneCascadeAtAStation) {
    c_RuMnAlignment& gradeLine = River().GetNiveleta();
    const int before = gradeLine.GetCount();
    // A second cascade at 40 is refused even with other heights, and adds nothing. The first one
    // stands between the line's two ends, at index 1.
    EXPECT_TRUE(InsertCascade(gradeLine, 40, 100.4, 101.5));
    EXPECT_FALSE(InsertCascade(gradeLine, 40, 99, 99));
    ASSERT_EQ(gradeLine.GetCount(), before + 1);
    EXPECT_EQ(gradeLine.GetKrivinaAt(1)->GetType(), CurveKind::Cascade);
}

TEST_F(Regulation, ABankGoesOnBeyondTheAxisFromPointToPoint) {
    c_RuTrTockaIdArray points;
    // The axis covers the northings 2000 to 2100, so two points lie before its start and two
    // beyond its end. Once it is shortened to 2090, the one at 2095 lies beyond it too.
    for (const double northing : {1970, 1990, 2005, 2095, 2110, 2130})
        points.push_back(SurveyPoint({995, northing, 100}));
    River().AddBregTocke(Side::Left, points);
    EXPECT_EQ(River().GetBreg(Side::Left).GetIdArray(), points);
    MoveApex(1, {1000, 2090});
    EXPECT_EQ(River().GetBreg(Side::Left).GetIdArray(), points);
}

TEST_F(Regulation, SaysThatItsBanksKeepTheHeightsOfADeletedSurvey) {
    River().AddBregTocke(Side::Left, {PointAt(10, -8), PointAt(30, -8)});
    Ask([&] { River().DrawVp(); });
    EXPECT_EQ(Output().find("of the banks"), std::string::npos);
    GetZeminApp()->GetDatabase().ClearAll();
    Ask([&] { River().DrawVp(); });
    EXPECT_NE(Output().find("2 points of the banks"), std::string::npos) << Output();
}

TEST_F(Regulation, ItsBanksRunThroughDeletedPointsAgainOnceTheseAreMeasuredAnew) {
    const TemporaryFolder folder;
    LayBanks();
    // Only the first of these is on a bank, so one point is set aside, while the survey still has
    // it.
    const c_RuTrTockaIdArray deleted = {PointAt(30, -8), PointAt(30, 0)};
    EXPECT_EQ(River().SetBregTockeAside(deleted), 1);
    for (const c_RuTrTockaId& id : deleted) GetZeminApp()->GetDatabase().RemoveTocka(id);
    River().DrawVp();
    EXPECT_TRUE(SameLine(Bank(Side::Left), {{10, 104}, {70, 110}}));

    ASSERT_TRUE(Workspace().SaveToFile(folder / "reka.ruw") && OpenWorkspace(folder / "reka.ruw"));
    // This is a new point at the deleted one's place in plan, 20 cm lower. The bank takes it up
    // with its new height, so what was set aside must have outlasted saving and reopening.
    GetZeminApp()->GetDefaultPovrsina()->AddImportedTocka({992, 2030, 105.8}, "", "");
    River().DrawVp();
    EXPECT_TRUE(SameLine(Bank(Side::Left), {{10, 104}, {30, 105.8}, {70, 110}}));
    EXPECT_TRUE(SameLine(Bank(Side::Right), {{10, 104}, {30, 106}, {70, 110}}));
}

// As where a section crossed a break line that isn't there any more.
TEST_F(Regulation, CalculatedPointsOfItsBanksFollowTheSurface) {
    c_RuTrPovrsina& surface = *GetZeminApp()->GetDefaultPovrsina();
    // It is stored 4 m above the ground, so that the height 105 can come only from the surface.
    const c_RuTrTockaId point = surface.AddIntersectionTocka({995, 2020, 109});
    River().AddBregTocke(Side::Left, {point});
    River().DrawVp();
    // The ground rises by 1 m in 10.
    EXPECT_TRUE(SameLine(Bank(Side::Left), {{20, 105}}));
}

TEST_F(Regulation, ItsBanksFollowTheSameSurveyInAnotherWorkspaceToo) {
    // Four corners span a plane that rises from 103 to 113 over 100 m. At the northing 2020 it
    // lies at 105, as the bank's point does.
    const auto survey = [&](double above) {
        c_RuTrTockaIdArray points;
        for (const double northing : {2000, 2100})
            for (const double easting : {950, 1050})
                points.push_back(SurveyPoint({easting, northing, 103 + (northing - 2000) / 10 + above}));
        return points;
    };
    survey(0);
    River().AddBregTocke(Side::Left,
                         {GetZeminApp()->GetDefaultPovrsina()->AddTriangulationTocka({995, 2020, 105})});
    ASSERT_TRUE(River().CopyToClipboard());

    // First the same survey, then one that is 50 cm higher. Its points are corrected by 20 cm
    // after pasting: the copy follows to 105.2 where the survey is the one it came from, and
    // otherwise keeps 105 and says so.
    for (const double above : {0., 0.5}) {
        DeleteCurrentWorkspace();
        CreateNewWorkspace();
        Workspace().AddProject(std::make_unique<c_RuMnDesignProject>("Drugi"));
        const c_RuTrTockaIdArray points = survey(above);
        c_RuRgRegulacijaObject& copy = *ToRegulacijaObject(PasteDesignObject(RootFolder()));
        for (const c_RuTrTockaId& id : points) {
            AcGePoint3d corrected;
            GetZeminApp()->GetTockaPoint(id, corrected);
            GetZeminApp()->GetDatabase().SetTockaPoint(id, corrected + AcGeVector3d(0, 0, 0.2));
        }
        Ask([&] { copy.DrawVp(); });
        const bool isSame = above == 0;
        AcGePoint2dArray bank;
        copy.GetBreg(Side::Left).GetPoints2d(bank);
        EXPECT_TRUE(SameLine(bank, {{20, isSame ? 105.2 : 105}}));
        EXPECT_EQ(Output().find("of the banks") == std::string::npos, isSame) << Output();
    }
}

TEST_F(Regulation, BanksArePickedFollowTheAxisAndAreSaved) {
    const TemporaryFolder folder;
    ZeminResources().SetFolder(RuviResources().FolderBeside("bin"));
    RegisterZeminRegApp();
    GetZeminApp()->GetDefaultPovrsina()->GetSettings() = {};
    // The point at 30 is drawn last, so that its block is the last one and can be picked for
    // deletion below.
    GetZeminApp()->GetDefaultPovrsina()->DrawTocke({PointAt(70, -8), PointAt(10, -8), PointAt(30, -8)}, "0");
    const AcDbObjectId middle = All<AcDbBlockReference>().back()->objectId();
    for (int i = 0; i < 2; ++i) Command("RuViRgVnosBrega", "Left", "Add", "all", "");
    EXPECT_TRUE(SameLine(Bank(Side::Left), {{10, 104}, {30, 106}, {70, 110}}));
    EXPECT_EQ(OnLayer<AcDbEntity>("RURDOS_BREGLEVO").size(), 1u);

    Command("RuViRgVnosBrega", "Left", "Delete", middle, "");
    EXPECT_NE(Output().find("from the bank: 1"), std::string::npos);
    River().AddBregTocke(Side::Right, {PointAt(30, 6)});
    // The start goes back by 5 m, so 10 becomes 15, 70 becomes 75, and 30 on the right bank
    // becomes 35.
    MoveApex(0, {1000, 1995});
    EXPECT_EQ(OnLayer<AcDbEntity>("RURDOS_BREGLEVO").size(), 1u);
    EXPECT_EQ(OnLayer<AcDbPolyline>("VP_BREGLEVO").size(), 1u);

    ASSERT_TRUE(Workspace().SaveToFile(folder / "reka.ruw") && OpenWorkspace(folder / "reka.ruw"));
    EXPECT_TRUE(SameLine(Bank(Side::Left), {{15, 104}, {75, 110}}));
    EXPECT_TRUE(SameLine(Bank(Side::Right), {{35, 106}}));
}

// The left one lies higher here.
TEST_F(Regulation, BothBanksShowTheirHeightsInTheProfile) {
    ZeminResources().SetFolder(RuviResources().FolderBeside("bin"));
    RegisterZeminRegApp();
    GetZeminApp()->GetDefaultPovrsina()->GetSettings() = {};
    // From 2005 to 2096 in steps of 13 makes eight points on each bank.
    for (double northing = 2005; northing < 2100; northing += 13) {
        River().AddBregTocke(Side::Left, {SurveyPoint({995, northing, 104})});
        River().AddBregTocke(Side::Right, {SurveyPoint({1005, northing, 103.7})});
    }
    River().DrawVp();
    for (const char* layer : {"VP_BREGLEVO", "VP_BREGDESNO"}) {
        const auto points = OnLayer<AcDbBlockReference>(layer);
        EXPECT_EQ(points.size(), 8u);
        for (const AcDbBlockReference* point : points)
            EXPECT_FALSE(std::ranges::all_of(point->attributes(), &std::string::empty, &AcDbText::textString))
                << layer << " " << point->position().x;
    }
}

}  // namespace
