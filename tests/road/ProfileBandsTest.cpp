/*
 * Draws one row of a road's longitudinal profile at a time and compares the texts, lines, circles
 * and blocks in the drawing with values worked out by hand. Each test lays its own TestProfile:
 * ground, axis, grade line and sections as far as the row needs them. Settings and extra sections
 * come next, then DrawBand, and only then are the entities read back by layer. Results are thus
 * those of the last drawing, so a changed setting needs another DrawBand before it can be checked.
 * In most rows the x of an entity is its station.
 */
#include "model/values/DataValue.h"
#include "model/values/Units.h"
#include "road/crossfall/CurveCrossFall.h"
#include "tests/road/TestProfile.h"

namespace {

// The ground rises from 100 by 1 %. The grade line falls from 103 by 2 %, and ends before the last section.
void LaySlope(TestProfile& site) {
    site.Ground({-50, -50}, {150, 50}, [](double x, double) { return 100 + x / 100; });
    site.Axis({{0, 0}, {100, 0}});
    // Ending at 60 leaves the section at 100 without a grade line, so rows that depend on it show
    // two values, not three. At 50 the height is 103 - 50 * 0.02 = 102.
    site.GradeLine({{0, 103}, {60, 101.8}});
    site.Sections(50);
}

bool Has(const Texts& texts, std::string_view text) {
    return std::ranges::find(texts, text) != texts.end();
}

}  // namespace

TEST(ProfileBands, ShowTheModelsValuesAtTheSections) {
    using enum ProfileBand;
    // The lanes are 4 m wide and fall by 2.5 % to the left.
    const std::pair<ProfileBand, Texts> cases[] = {
        {SectionName, {"P1", "P2", "P3"}},
        {SectionSpacing, {"50.0", "50.0"}},
        {SectionTerrainHeight, {"100.0", "100.5", "101.0"}},
        {SectionGradeLineHeight, {"103.0", "102.0"}},
        {SectionHeightDifference, {"3.0", "1.5"}},
        {PlanumHeight, {"102.29", "101.29"}},  // the underside of the base course
        {LeftAsphaltEdge2, {"102.9", "101.9"}},
        {RightAsphaltEdge5, {"103.1", "102.1"}},
        {WaterLevel, {}},
        {Station, {}},
        {SectionStation, {"0/0", "0/1", "_0.000", "_50.000", "_0.000", "50.0", "50.0"}},
        {SectionStation2, {"0.0", "0.1", "0.00", "50.00", "0.00"}},
    };
    TestProfile site;
    LaySlope(site);
    site.Settings().SetDouble(Setting::LaneWidth, 4);
    // None of the expected rows has a value for station 25: an automatic section must not show up
    // among the named ones.
    site.Road().GetPrProfilDefSeznam().AddAtStac(25);  // automatic
    for (const auto& [band, texts] : cases) {
        site.DrawBand(band);
        EXPECT_EQ(site.TextsOn(), texts) << GetVpTableFieldName(band);
        // A second title would mean that the row drawn before is still in the drawing.
        EXPECT_EQ(site.TextsOn("VpTabela"), Texts{"Title"});
    }
}

TEST(ProfileBands, HaveTheOuterEdgesOfOneCarriagewayOrTwoAsReportsDo) {
    for (const int isDual : {0, 1}) {
        TestProfile site;
        LaySlope(site);
        site.Settings().SetInt(Setting::DualCarriageway, isDual);
        site.Settings().SetDouble(Setting::LaneWidth, 4);
        // The outer edge lies 4 + 4 = 8 m from the axis, and 2.5 % of that lifts it by 0.2 to
        // 103.2. The inner edge at 4 m stays at 103.1.
        site.Settings().SetDouble(Setting::ExtraWidthRight, 4);
        site.DrawBand(ProfileBand::RightAsphaltEdge7);
        EXPECT_EQ(site.TextsOn(), (Texts{"103.2", "102.2"})) << isDual;
        c_RuMnDataVal height;
        EXPECT_TRUE(site.SectionAt(0).GetDataVal(DataType::RightAsphaltEdgeHeight, height));
        EXPECT_NEAR(height.GetDouble(), 103.2, 1e-9) << isDual;
        site.DrawBand(ProfileBand::RightAsphaltEdge3);
        EXPECT_EQ(site.TextsOn(), (Texts{"103.1", "102.1"})) << isDual;
    }
}

TEST(ProfileBands, StandInAFrameThatGrowsWithTheScale) {
    TestProfile site;
    LaySlope(site);
    site.Settings().SetDouble(Setting::ProfileScale, 500);
    site.DrawBand(ProfileBand::SectionName);
    // At this scale the row is 20 units high, from 10455 to 10475, and a 2 mm text is 1 unit high.
    // The name is centred on 10465 and ends half a unit before its section line at 50.
    EXPECT_TRUE(site.HasLine({-50, 10475}, {125, 10475}, "VpTabela"));
    EXPECT_TRUE(site.HasLine({125, 10475}, {125, 10455}, "VpTabela"));
    EXPECT_TRUE(site.HasLine({50, 10475}, {50, 10455}, "VP_Band2"));
    EXPECT_TRUE(site.HasLine({50, 10475}, {50, 10502.5}, "VP_Band2"));
    const AcDbText& name = *site.On<AcDbText>("VP_Band").at(1);
    EXPECT_EQ(name.alignmentPoint(), AcGePoint3d(49.5, 10465, 0));
    EXPECT_EQ(name.height(), 1);
}

TEST(ProfileBands, NeverShowAnEdgeFromBeforeTheLastEdit) {
    TestProfile site;
    LaySlope(site);
    site.Settings().SetDouble(Setting::LaneWidth, 4);
    site.Road().RecalcPrecniAll();
    site.DrawBand(ProfileBand::LeftAsphaltEdge4);
    // The edit must take the old edge heights out of the drawing at once. DrawVp then brings the
    // row back with the new height at 50, 105 - 0.1 = 104.9.
    site.Road().CreateVertLom(nullptr, 50, 105, 0);
    EXPECT_EQ(site.TextsOn(), Texts{});
    site.Road().DrawVp();
    EXPECT_EQ(site.TextsOn(), (Texts{"102.9", "104.9"}));
}

TEST(ProfileBands, MarkWholeHectometresOfTheStationsThatTheUserSees) {
    TestProfile site;
    // Seen stations run from 2350 to 2350 + 1249.9 = 3599.9. Measured along the slope they would
    // reach 3600.9, and a wrong mark "3.6" would appear.
    site.Axis({{0, 0}, {1249.9, 0}});
    site.GradeLine({{0, 100}, {1249.9, 150}});  // 1250.9 m along its slope
    site.Sections(0);
    site.Road().SetStacOffset(2350);
    site.DrawBand(ProfileBand::SectionKilometres);
    EXPECT_EQ(site.TextsOn(), (Texts{"2/4", "3/4"}));
    EXPECT_EQ(site.On<AcDbCircle>("VP_Band").at(0)->center().x, 2400);

    // The user sees this as 2499.9999, which rounds to a whole hectometre. It must read "0.00",
    // not "100.00".
    site.Road().GetPrProfilDefSeznam().AddNamedAtStac("A", 149.9999);
    site.DrawBand(ProfileBand::SectionStation2);
    EXPECT_EQ(site.TextsOn(), (Texts{"2.4", "2.5", "2.6", "2.7", "2.8", "2.9", "3.0", "3.1", "3.2", "3.3",
                                     "3.4", "3.5", "0.00"}));
}

// Sixteen sections within 36 m: two at each step of a ramp. Their values are 2 mm high.
TEST(ProfileBands, ShowAllStationsClearOfEachOtherWhereSectionsStandClosely) {
    TestProfile site;
    LaySlope(site);
    for (double step = 12.5; step < 50; step += 5)
        for (const double stac : {step - 0.05, step + 0.05})
            site.Road().GetPrProfilDefSeznam().AddNamedAtStac(std::nullopt, stac);
    site.DrawBand(ProfileBand::SectionStation);
    std::vector<double> places;
    // The underscore picks out the section stations and leaves out the hectometre marks and the
    // spacings.
    for (const AcDbText* text : site.On<AcDbText>(TestProfile::BandLayer))
        if (text->textString().starts_with('_')) places.push_back(text->position().x);
    std::ranges::sort(places);
    // Eight steps from 12.5 to 47.5 give 16 sections, and those at 0, 50 and 100 make 19. Without
    // this count, dropping crowded stations would pass the check of the gaps.
    ASSERT_EQ(places.size(), 19u);
    for (std::size_t i = 1; i < places.size(); ++i) EXPECT_GT(places[i] - places[i - 1], 2) << i;
}

TEST(ProfileBands, ShowRightHandCurvesAboveTheMiddleAndLeftHandOnesBelow) {
    TestProfile site;
    site.Ground({-50, -50}, {650, 350}, [](double, double) { return 100; });
    site.Axis({{0, 0}, {300, 0}, {300, 300}, {600, 300}}, 100);
    site.Road().SetPrecniSklonKrivine(&site.Curve(1), TypedCrossFall(4.5));
    site.DrawBand(ProfileBand::Directions);

    // A quarter circle of radius 100 is 157.08 long. Its tangent is 100, so the first curve runs
    // from 200 to 357.08 and the second, after 100 m of straight, from 457.08 to 614.16. Their
    // labels leave out whole hundreds: 357.080 becomes "_57.080".
    const double quarter = 157.0796;
    EXPECT_TRUE(site.HasLine({0, 10930}, {200, 10930}));
    EXPECT_TRUE(site.HasLine({200, 10930}, {200, 10920}));
    EXPECT_TRUE(site.HasLine({200, 10920}, {200 + quarter, 10920}));
    EXPECT_TRUE(site.HasLine({300 + quarter, 10940}, {300 + 2 * quarter, 10940}));
    const std::string angle = site.Road().GetUnits().FormatKot(std::acos(0));
    for (const std::string& text :
         Texts{"_0.000", "_57.080", "57.080_", "14.159_", "alpha=" + angle + " R=100m q=4.5 d=157.08"})
        EXPECT_TRUE(Has(site.TextsOn(), text)) << text;
}

TEST(ProfileBands, ShowTransitionsAsRamps) {
    TestProfile site;
    site.LayCurvedRoad();
    site.DrawBand(ProfileBand::Directions);
    // The tangent is the radius, the shift L^2 / 24 R and about half a transition long.
    const double start = site.Curve(1).GetStac(), end = site.Curve(1).GetEndStac();
    // With L = 30 and R = 100 the shift is 900 / 2400 = 0.375. At a right angle the tangent is
    // then 100.375.
    EXPECT_NEAR(start, 300 - 100.375 - 14.989, 0.002);
    EXPECT_TRUE(site.HasLine({start, 10930}, {start + 30, 10920}));
    EXPECT_TRUE(site.HasLine({end - 30, 10920}, {end, 10930}));
    EXPECT_EQ(std::ranges::count(site.TextsOn(), "30.0"), 2);
    EXPECT_EQ(site.TextsOn().size(), 7u);
}

TEST(ProfileBands, GiveEachGradeItsLengthAndItsSense) {
    TestProfile site;
    site.Axis({{0, 0}, {300, 0}});
    site.GradeLine({{0, 100}, {120, 103}, {200, 103}, {300, 101}}, 1000);
    site.DrawBand(ProfileBand::Grades);
    // The grades end at 120, 200 and 300, written without their whole hundreds.
    EXPECT_EQ(site.TextsOn(), (Texts{"20.0", "0.0", "0.0"}));

    Texts grades;
    for (const AcDbBlockReference* block : site.On<AcDbBlockReference>("VP_Band"))
        grades.push_back(Opened<AcDbBlockTableRecord>(block->blockTableRecord())->name() + " " +
                         site.Attribute(*block, "DOLZINA") + " " + site.Attribute(*block, "PADEC"));
    const c_RuMnUnits& units = site.Road().GetUnits();
    // Lengths run from vertex to vertex, and the level grade takes the falling block.
    EXPECT_EQ(grades,
              (Texts{"SklonUp 120.0 " + units.FormatNaklon(2.5), "SklonDown 80.0 " + units.FormatNaklon(0.0),
                     "SklonDown 100.0 " + units.FormatNaklon(-2.0)}));
}

TEST(ProfileBands, DrawTheEdgesWithinTheRowWhetherTheyAreHeightsOrCrossFalls) {
    TestProfile site;
    site.LayStraightRoad();
    // Draws the row anew on each call, so a setting changed in between takes effect, and gives the
    // start of two edges relative to the middle of the row at 10930.
    const auto rises = [&] {
        site.DrawBand(ProfileBand::Twist);
        const auto lines = site.On<AcDbPolyline>("VP_Band");
        return std::pair(lines.at(3)->pointAt(0).y - 10930, lines.at(4)->pointAt(0).y - 10930);
    };
    // 2.5 % of 3.5 m is 0.0875 m, and at 80 mm per metre that is 7 mm.
    EXPECT_NEAR(rises().first, -7, 1e-6);  // 2.5 % of 3.5 m, where 0.25 m are 20 mm
    EXPECT_NEAR(rises().second, 7, 1e-6);
    site.Settings().SetInt(Setting::DualCarriageway, 1);
    site.Settings().SetInt(Setting::SuperelevationMode, 3);
    // The same 2.5 % now gives 5 mm, as the row shows cross falls here instead of heights.
    EXPECT_NEAR(std::abs(rises().first), 5, 1e-6);
}

TEST(ProfileBands, MarkCrossFallsWhereTheSettingsSay) {
    // The cross fall is constant over the 200 m, so marking changes only leaves the start and
    // drops the end. A spacing of 0 adds no marks between. Neither does 1e-12, which would
    // otherwise ask for some 2e14 of them. The 7 shows that any value but 0 need not be 1 to
    // switch the option on.
    const struct {
        int atChangesOnly, between;
        double spacing;
        Texts stations;
    } cases[] = {
        {0, 0, 40, {"0.00 m", "200.00 m"}},
        {1, 0, 40, {"0.00 m"}},
        {0, 1, 80, {"0.00 m", "80.00 m", "160.00 m", "200.00 m"}},
        {1, 1, 100, {"0.00 m", "100.00 m"}},
        {0, 1, 0, {"0.00 m", "200.00 m"}},
        {7, 1, 1e-12, {"0.00 m"}},
    };
    TestProfile site;
    site.LayStraightRoad();
    for (const auto& one : cases) {
        site.Settings().SetInt(Setting::CrossFallMarksAtChangesOnly, one.atChangesOnly);
        site.Settings().SetInt(Setting::CrossFallMarksBetween, one.between);
        site.Settings().SetDouble(Setting::CrossFallMarksMaxSpacing, one.spacing);
        site.DrawBand(ProfileBand::CrossFalls);
        Texts stations = site.TextsOn();
        // Each mark carries one cross fall text besides its station. Erasing them counts them and
        // leaves just the stations to compare.
        EXPECT_EQ(std::erase(stations, "2.5%  2.5%"), one.stations.size());
        EXPECT_EQ(stations, one.stations);
    }
    // These look at the mark at station 0 from the last case: 2.5 % leans it by 2.5 units on
    // either side, over the 20 units from the middle to the edge of the row.
    EXPECT_TRUE(site.HasLine({-2.5, 10950}, {0, 10930}));
    EXPECT_TRUE(site.HasLine({0, 10930}, {2.5, 10910}));
}
