/*
 * Lays a small test road on made-up ground, asks for its quantity or station reports, and checks
 * the result against volumes, stations and points that can be worked out by hand. Every case
 * builds its own TestRoad, so nothing carries over between cases, but inside one the order
 * matters: ground, axis and grade line are laid before the sections are made, and the reports come
 * last. Figures are read back from the text cells of a Report, by row name and column title or by
 * index, and so carry the rounding of that text. Stretches that a report could not count properly
 * are checked as sentences in its gaps.
 */
#include "platform/database/entities/Texts.h"
#include "platform/os/Format.h"
#include "road/reports/QuantityReports.h"
#include "road/reports/StationReports.h"
#include "tests/TestRoad.h"
#include "xsection/calc/building/PointPhrases.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/elements/Quantities.h"

namespace {

// The first cell of a row is its name. An unknown title gives an index one past the last title,
// which at() refuses by throwing if the row has no cell there, while an unknown row gives a text
// that matches no expected cell.
std::string CellOf(const Report& report, std::string_view rowName, std::string_view title) {
    const auto column = std::ranges::find(report.titles, title) - report.titles.begin();
    for (const Report::Row& row : report.rows)
        if (row[0] == rowName) return row.at(column);
    return "no such row";
}

// A cell that does not parse gives -1 instead of stopping the test, so a caller must make sure
// that -1 cannot pass for a result, as the check for an area above 1 does.
double NumberOf(const Report& report, std::string_view rowName, std::string_view title) {
    return ParseReal(CellOf(report, rowName, title)).value_or(-1);
}

// In the totals the quantities are the rows. In the lists by section they are the columns and the
// sections are the rows.
double TotalOf(const Report& report, std::string_view quantity) {
    return NumberOf(report, quantity, "Total volume");
}

}  // namespace

TEST(QuantityReports, OnLevelGroundEveryTotalIsTheSectionTimesTheLength) {
    TestRoad site;
    site.LayStraightRoad();
    const Report areas = ListSectionAreas(site.Road());
    const Report volumes = ListSectionVolumes(site.Road());
    const Report totals = ListTotalVolumes(site.Road());

    ASSERT_EQ(areas.rows.size(), 11u);
    for (const char* quantity :
         {"Fill", "Stripped topsoil", "Base course 1", "Slopes left", "Ground under the fill"}) {
        const double area = NumberOf(areas, "P3", quantity);
        EXPECT_GT(area, 1) << quantity;
        // A section's volume runs from it to the next one, 20 m on. The tolerance leaves room for
        // an area rounded to three decimals: an error of 0.0005 grows to 0.01 over 20 m, and to
        // 0.1 over the 200 m of the total.
        EXPECT_NEAR(NumberOf(volumes, "P3", quantity), area * 20, 0.011) << quantity;
        // P11 is the last section and has no stretch after it.
        EXPECT_EQ(CellOf(volumes, "P11", quantity), "0.000");
        EXPECT_NEAR(TotalOf(totals, quantity), area * 200, 0.11) << quantity;
    }
    const AcGePoint2dArray slope = site.Points(40, "BREZINA_NASIP_LEVO");
    ASSERT_FALSE(slope.empty());
    // A slope is measured by its length in the section, so its total is a surface: that length
    // times 200 m.
    EXPECT_NEAR(TotalOf(totals, "Slopes left"), slope.front().distanceTo(slope.back()) * 200, 0.01);
    EXPECT_TRUE(totals.gaps.empty());
}

TEST(QuantityReports, TotalsAverageTheEndsOfAStretchInEitherOrder) {
    TestRoad site;
    site.LayCurvedRoad();
    const Report areas = ListSectionAreas(site.Road());
    const double first = NumberOf(areas, "P2", "Fill"), middle = NumberOf(areas, "P3", "Fill"),
                 last = NumberOf(areas, "P4", "Fill");
    // With equal areas the weights in the sum below could not be told apart.
    ASSERT_GT(last, first + 1);

    const Report totals = ListTotalVolumes(site.Road(), site.SectionAt(60), site.SectionAt(20));
    // P2, P3 and P4 stand at 20, 40 and 60. Averaging the ends of both stretches gives 20 * (first
    // + middle) / 2 + 20 * (middle + last) / 2, in which the middle section counts twice as much
    // as an end.
    EXPECT_NEAR(TotalOf(totals, "Fill"), 10 * first + 20 * middle + 10 * last, 0.03);
    EXPECT_EQ(totals.rows, ListTotalVolumes(site.Road(), site.SectionAt(20), site.SectionAt(60)).rows);
    // Unlike the totals, the list by section does not average: it takes the section's own area
    // over the whole 20 m.
    EXPECT_NEAR(NumberOf(ListSectionVolumes(site.Road()), "P2", "Fill"), 20 * first, 0.011);
}

TEST(QuantityReports, LeaveOutAndNameWhatLiesBeyondTheGradeLine) {
    TestRoad site;
    site.Ground({-50, -50}, {250, 50}, [](double, double) { return 100; });
    site.Axis({{0, 0}, {200, 0}});
    site.GradeLine({{0, 102}, {130, 102}});
    site.Sections(20);

    const Report areas = ListSectionAreas(site.Road());
    // P8 stands at 140, past the end of the grade line at 130. P7 at 120 is the last section with
    // a fill, hence the 120 m below.
    EXPECT_EQ(CellOf(areas, "P8", "Fill"), "");
    const Report totals = ListTotalVolumes(site.Road());
    EXPECT_NEAR(TotalOf(totals, "Fill"), NumberOf(areas, "P1", "Fill") * 120, 0.07);
    // Passes for a zero as well as for a blank cell, which NumberOf turns into -1.
    EXPECT_LE(TotalOf(totals, "Cut"), 0);
    ASSERT_EQ(totals.gaps.size(), 2u);
    EXPECT_EQ(totals.gaps[1], "The stretch from 0+120.000 to 0+200.000 is not counted.");
    EXPECT_TRUE(ListTotalVolumes(site.Road(), site.SectionAt(0), site.SectionAt(120)).gaps.empty());

    // From 30 to 190, and the grade line typed to the end as the millimetre shows it.
    site.MoveApex(1, {200.0004, 0});
    site.GradeLine({{200, 102}});
    site.Road().GetPrProfilDefSeznam().SetAtCurveMainPoints(false);
    site.Road().GetPrProfilDefSeznam().SetStartStac(30);
    EXPECT_EQ(ListTotalVolumes(site.Road()).gaps,
              (std::vector<std::string>{"The stretch from 0+000.000 to 0+030.000 is not counted.",
                                        "The stretch from 0+190.000 to 0+200.000 is not counted."}));
    site.Road().GetPrProfilDefSeznam().SetStartStac(0);
    // Sections now run from 0 to 200, and the remaining 0.4 mm of road is too short to be named as
    // a gap.
    EXPECT_TRUE(ListTotalVolumes(site.Road()).gaps.empty());

    site.Road().GetPrProfilDefSeznam().RemoveAll();
    EXPECT_TRUE(ListSectionVolumes(site.Road()).rows.empty());
    // The row must still be there with a blank total, since CellOf would return another text if it
    // were missing.
    EXPECT_EQ(CellOf(ListTotalVolumes(site.Road()), "Fill", "Total volume"), "");
}

// An excavation of 4 m2 to which a scour hole reaches from the ground: 2 m wide, and 2 m deeper.
TEST(QuantityReports, NameAnAreaWhoseOutlineCrossesItself) {
    TestRoad site;
    site.Ground({-50, -50}, {250, 50}, [](double, double) { return 100; });
    site.Axis({{0, 0}, {200, 0}});
    site.GradeLine({{0, 102}, {200, 102}});
    site.Sections(20);
    const AcGePoint2dArray whole{{20, 100}, {20, 99}, {24, 99}, {24, 100}};
    // The added corners go down through the floor at 99 and up again, so the outline crosses
    // itself at (23, 99) and (21, 99). The true area is 4 + 4 = 8 m2, but a signed sum over the
    // corners gives 4 - 6 = -2, only 2 m2 in size.
    AcGePoint2dArray overHole = whole;
    overHole.insert(overHole.end(), {{23, 100}, {23, 97}, {21, 97}, {21, 100}});
    // The sound outlines at 40 and 100 enclose the two crossed ones, so the message must name 60
    // to 80 and nothing wider.
    for (const double stac : {40, 60, 80, 100}) {
        auto excavation = std::make_unique<c_RuMnPrPovrsina>(
            site.Road().GetPrElemTipMap().GetOrAddAreaType("EXCAVATION", "EXCAVATION", 3));
        for (const AcGePoint2d& corner : stac == 60 || stac == 80 ? overHole : whole)
            excavation->AddPoint(Fixed(corner.x, corner.y));
        site.SectionAt(stac).GetProfil().AddElement(std::move(excavation));
    }
    const Report totals = ListTotalVolumes(site.Road());
    ASSERT_EQ(totals.gaps.size(), 1u);
    EXPECT_EQ(totals.gaps[0],
              "EXCAVATION counts too little between stations 0+060.000 and 0+080.000: its outline crosses "
              "itself. Give it other points there.");
}

TEST(QuantityReports, CountTheUsersWallsWhereNoSlopeReachesTheGround) {
    TestRoad site;
    // Beyond 10 m on one side the ground falls by 0.8 m per metre, faster than a slope of 1 in 2,
    // so the slope from 104 never meets it.
    site.Ground(
        {-50, -50}, {250, 50}, [](double, double y) { return 100 + 0.8 * std::min(0.0, y + 10); }, 10);
    site.Axis({{0, 0}, {200, 0}});
    site.GradeLine({{0, 104}, {200, 104}});
    site.Sections(20);
    EXPECT_EQ(ListTotalVolumes(site.Road()).gaps.back(),
              "The stretch from 0+000.000 to 0+200.000 is not counted.");
    for (c_RuMnPrProfilDef& section : site.Road().GetPrProfilDefSeznam().Items()) {
        auto gabions = std::make_unique<c_RuMnPrPovrsina>(
            site.Road().GetPrElemTipMap().GetOrAddAreaType("GABIONS", "GABIONS", 3));
        for (const AcGePoint2d& corner : {AcGePoint2d(8, 100), {8, 102}, {9, 102}, {9, 100}})
            gabions->AddPoint(Fixed(corner.x, corner.y));
        section.GetProfil().AddElement(std::move(gabions));
    }
    const Report totals = ListTotalVolumes(site.Road());
    // Each wall is 1 m wide and 2 m high, so 2 m2 over 200 m. The fill stays blank, because its
    // own outline still cannot be closed.
    EXPECT_NEAR(TotalOf(totals, "GABIONS"), 2 * 200, 1e-3);
    EXPECT_EQ(CellOf(totals, "Fill", "Total volume"), "");
    ASSERT_FALSE(totals.gaps.empty());
    EXPECT_EQ(totals.gaps.back(), "From 0+000.000 to 0+200.000 only your own elements are counted.");
}

// The slopes reach 10 m inwards from the axis at a height of 102, 18 m at 106 and 24 m at 109.
TEST(QuantityReports, NameWhereSectionsLieOverOthers) {
    struct Case {
        std::vector<c_Point2d> axis;
        double radius, height;
        std::vector<std::string> stretches;
    };
    // The bend overlaps once the reach exceeds its radius: 10 m is less than 20, 24 m is more. The
    // hairpin's legs lie 30 m apart and two reaches of 18 m make 36. The loop crosses its first
    // leg at station 105 and again at about 456, so 10 m to either side, widened to whole
    // sections, gives 90 to 120 and 440 to 470.
    const std::vector<c_Point2d> bend{{0, 0}, {100, 0}, {100, 100}},
        hairpin{{0, 0}, {98, 0}, {98, 30}, {0, 30}},
        loop{{0, 0}, {200, 0}, {200, 100}, {105, 100}, {105, -40}};
    for (const auto& [axis, radius, height, stretches] : {
             Case{bend, 20, 102, {}},
             Case{bend, 20, 109, {"From 0+080.000 to 0+110.000"}},
             Case{hairpin, 15, 106, {"From 0+000.000 to 0+210.000"}},
             Case{loop, 30, 102, {"From 0+090.000 to 0+120.000", "From 0+440.000 to 0+470.000"}},
         }) {
        TestRoad site;
        site.Ground({-50, -50}, {250, 250}, [](double, double) { return 100; });
        site.Axis(axis, radius);
        site.GradeLine({{0, height}, {site.Road().GetOsEndStac(), height}});
        site.Sections(10);
        for (const Report& report : {ListTotalVolumes(site.Road()), ListSectionVolumes(site.Road())}) {
            std::vector<std::string> named;
            // Other gaps may be listed too, so only those about earth counted twice are kept, cut
            // down to their stretch.
            for (const std::string& gap : report.gaps)
                if (const auto end = gap.find(" the earth is counted twice"); end != std::string::npos)
                    named.push_back(gap.substr(0, end));
            EXPECT_EQ(named, stretches) << "radius " << radius << ", height " << height;
        }
    }
}

// The user has deleted sections, and the road gets longer at its start or end.
TEST(QuantityReports, CountAStretchWithoutSectionsOnceTheRoadIsLedOnNotUnnoticed) {
    const struct {
        int from, count, end;
        // With sections 20 m apart, the first case leaves none after 100 and lengthens the end,
        // and the second leaves none before 100 and lengthens the start. The others stay silent:
        // only the last section is gone, or the bare stretch is not at the end that moves.
        bool isNamed;
    } cases[] = {{6, 5, 1, true}, {0, 5, 0, true}, {10, 1, 1, false}, {3, 5, 1, false}, {0, 5, 1, false}};
    for (const auto& [from, count, end, isNamed] : cases) {
        TestRoad site;
        site.LayStraightRoad();
        // Later sections move down by one at each removal, so the same index removes a run of
        // neighbours.
        for (int i = 0; i < count; ++i) site.Road().GetPrProfilDefSeznam().RemoveAt(from);
        site.Ask([&] { site.MoveApex(end, {end == 0 ? -40.0 : 240.0, 0}); });
        EXPECT_EQ(site.HasPrinted("beyond a stretch"), isNamed) << from << ", " << count << ", " << end;
    }
}

TEST(StationReports, WrittenProfileHasTheHeightsOfEachSection) {
    TestRoad site;
    site.LayStraightRoad();
    const Report report = ListWrittenProfile(site.Road());
    ASSERT_EQ(report.rows.size(), 11u);
    const Report::Row& row = report.rows[2];
    EXPECT_EQ(row[1], "0+040.000");
    EXPECT_EQ(ParseReal(row[2]), 100);
    EXPECT_EQ(ParseReal(row[3]), 102);
    EXPECT_EQ(ParseReal(row[4]), 2);
    // The road falls to the left.
    EXPECT_LT(ParseReal(row[5]).value(), 102);
    EXPECT_GT(ParseReal(row[6]).value(), 102);
}

// It waits for the road to reach it again.
TEST(StationReports, LeaveOutASectionBeyondAShortenedRoadAsTheProfileDoes) {
    TestRoad site;
    site.LayStraightRoad();
    site.Road().GetPrProfilDefSeznam().AddNamedAtStac("Most", 170);
    site.Road().GetPrProfilDefSeznam().AddNamedAtStac("Zid", 195);
    site.MoveApex(1, {187, 0});
    // The section must still exist at 195, past the new end at 187, or its absence from the
    // drawing and lists would prove nothing.
    ASSERT_TRUE(site.Road().GetPrProfilDefSeznam().FindByName("Zid"));

    site.Road().DrawVp();
    const auto isDrawn = [&](const char* name) {
        return std::ranges::count(site.All<AcDbText>(), name, &AcDbText::textString) > 0;
    };
    EXPECT_TRUE(isDrawn("Most"));
    EXPECT_FALSE(isDrawn("Zid"));
    for (const Report& report : {ListWrittenProfile(site.Road()), ListStakeOut(site.Road())}) {
        const auto isListed = [&](const char* name) {
            return std::ranges::any_of(report.rows, [&](const Report::Row& row) { return row[0] == name; });
        };
        EXPECT_TRUE(isListed("Most"));
        EXPECT_FALSE(isListed("Zid"));
    }
}

TEST(StationReports, StakeOutListsSectionsThenApexesThenMainPoints) {
    TestRoad site;
    site.Axis({{0, 0}, {300, 0}, {300, 300}}, 100);
    const Report report = ListStakeOut(site.Road());
    const std::size_t sections = site.Road().GetPrProfilDefSeznam().GetCount();
    // Three apexes, counting both ends of the axis, and the two ends of the one curve.
    ASSERT_EQ(report.rows.size(), sections + 3 + 2);

    const auto place = [&](std::size_t row) {
        return AcGePoint2d(ParseReal(report.rows[row][2]).value(), ParseReal(report.rows[row][3]).value());
    };
    EXPECT_EQ(place(1), AcGePoint2d(20, 0));
    EXPECT_EQ(place(sections + 1), AcGePoint2d(300, 0));
    // A right-angled bend of radius 100 begins 100 m before its apex, at (200, 0), and ends 100 m
    // after it.
    EXPECT_EQ(place(sections + 3), AcGePoint2d(200, 0));
    EXPECT_EQ(place(sections + 4), AcGePoint2d(300, 100));
    // The arc is 100 * pi / 2 = 157.080 m long and starts at 200.
    EXPECT_EQ(report.rows[sections + 4][1], "0+357.080");
}
