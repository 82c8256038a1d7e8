/*
 * Runs the river's export command and checks both the geometry file that it writes and the
 * messages that it prints. GeoFile reads the file back by its format alone, so the numbers are
 * compared without the program's own reading code. Export answers the question for the file name,
 * runs the command and parses what lies at the fixture's path, so a test alters the river first
 * and then exports, often several times. The sections stand at stations 10, 30 and 70 on an axis
 * that runs north from (1000, 2000). The file lists them from the highest station down, with their
 * points from east to west.
 */
#include "platform/os/Files.h"
#include "road/sections/BetweenSections.h"
#include "terrain/application/TerrainApplication.h"
#include "tests/river/TestRiver.h"
#include "xsection/elements/ElementTypes.h"
#include "xsection/points/DirectedPoints.h"

#include <algorithm>
#include <fstream>
#include <set>
#include <sstream>

namespace {

// A reader that knows only the format: a key ends with a colon, and has the numbers up to the next key.
using Numbers = std::vector<double>;
using Block = std::map<std::string, Numbers>;

// Keys before the first CROSS-SECTION go into head, later ones into the section that was opened
// last. The closing END CROSS-SECTIONS therefore ends up in the last section. A file that can't be
// opened gives an empty head and no sections.
struct GeoFile {
    Block head;
    std::vector<Block> sections;

    explicit GeoFile(const std::string& path) {
        std::ifstream in(path);
        Numbers* numbers = nullptr;
        for (std::string line; std::getline(in, line);) {
            if (const std::size_t colon = line.find(':'); colon != line.npos) {
                const std::string key = line.substr(0, colon);
                if (key == "CROSS-SECTION") sections.emplace_back();
                // Taken anew at each key, after emplace_back may have moved the sections. Lines
                // without a key keep adding to the same numbers, and so does a key that comes
                // twice in one block.
                numbers = &(sections.empty() ? head : sections.back())[key];
                line.erase(0, colon + 1);
            }
            std::ranges::replace(line, ',', ' ');
            std::istringstream words(line);
            // Words before the first key are passed over, and reading a line stops at the first
            // word that isn't a number.
            for (double value = 0; numbers && words >> value;) numbers->push_back(value);
        }
    }
};

struct GeometryExport : TestRiver, testing::Test {
    GeoFile Export() {
        // The answer has to wait before the command starts, since the command asks for the file.
        AnswerFile(path);
        Command("RuViRgHecExp");
        return GeoFile(path);
    }

    // Must stay above path, which is built from it: members are initialised in the order of their
    // declaration.
    TemporaryFolder folder;
    std::string path = folder / "reka.geo";
};

TEST_F(GeometryExport, HoldsStationsReachesBanksAndPointsAsSeenDownstream) {
    LayBanks();
    MarkChannel();
    // Neither the picture's mirror nor the section that was calculated last may reach the file.
    River().SetRegulacijaOption(true);
    River().DrawPrecniAt(SectionAt(30), {0, 0, 1, 1}, false);

    GeoFile file = Export();
    EXPECT_EQ(Messages(), std::vector<std::string>{"The export to the HEC file is finished."});
    EXPECT_EQ(file.head["NUMBER OF CROSS-SECTIONS"], Numbers{3});
    // The file begins at the upstream end, so the axis is turned round: from northing 2100 down to
    // 2000.
    EXPECT_EQ(file.head["ENDPOINT"], (Numbers{1000, 2100, 1, 1000, 2000, 2}));
    EXPECT_EQ(file.head["CENTERLINE"], (Numbers{1000, 2100, 1000, 2000}));

    // The highest section's right slope swallows the ground at 6.
    const struct {
        double stac, reach, ground;
        // The bed is 1 m wide to either side, and the slopes of 3:2 reach the ground at 1 +
        // (ground - 100) / 1.5: 7.667 for 110, 5 for 106 and 3.667 for 104. Ground points between
        // there and the bed are dug away.
        Numbers eastings;
    } expected[] = {{70, 40, 110, {1010, 1007.667, 1001, 999, 992.333, 992, 980}},
                    {30, 20, 106, {1010, 1006, 1005, 1001, 999, 995, 992, 980}},
                    {10, 10, 104, {1010, 1006, 1003.667, 1001, 999, 996.333, 992, 980}}};
    ASSERT_EQ(file.sections.size(), 3u);
    for (int i = 0; const auto& [stac, reach, ground, eastings] : expected) {
        Block& section = file.sections[i++];
        EXPECT_EQ(section["STATION"], Numbers{stac});
        // The distance to the next section downstream: 70 - 30, 30 - 10, and for the last one the
        // 10 m that remain to the start of the axis. All three lengths of a section are equal.
        EXPECT_EQ(section["REACH LENGTHS"], Numbers(3, reach));
        // Counted from the eastern end, so the right bank at 1006 comes first and the left one at
        // 992 second.
        EXPECT_EQ(section["BANK POSITIONS"], (Numbers{0.133, 0.6}));  // 4 and 18 of 30 m
        EXPECT_EQ(section["CUT LINE"], (Numbers{1010, 2000 + stac, 980, 2000 + stac}));
        Numbers surface;
        // The two corners of the bed lie at 100, and all other points at the height of the
        // section's ground.
        for (const double x : eastings)
            surface.insert(surface.end(), {x, 2000 + stac, std::abs(x - 1000) == 1 ? 100 : ground});
        EXPECT_EQ(section["SURFACE LINE"], surface);
    }
    EXPECT_TRUE(file.sections.back().contains("END CROSS-SECTIONS"));
}

TEST_F(GeometryExport, HoldsBanksThatCrossASectionBetweenItsGroundPoints) {
    River().GetPrProfilDefSeznam().AddAtStac(50);  // has heights of the surface every 5 m
    for (const auto& [side, bank] :
         {std::pair{Side::Left, AcGePoint2d(997, 120)}, {Side::Right, {1006, 108}}})
        for (const double northing : {2045, 2055})
            River().AddBregTocke(side, {SurveyPoint({bank.x, northing, bank.y})});

    // The sections now come as 70, 50, 30, 10, so the new one has the index 1.
    Block section = Export().sections.at(1);
    EXPECT_EQ(section["BANK POSITIONS"], (Numbers{0.133, 0.433}));  // 4 and 13 of 30 m
    // The banks cross at places where the ground has no point of its own, so each crossing must be
    // added to the surface line with the bank's height.
    for (const Numbers& point : {Numbers{1006, 2050, 108}, Numbers{997, 2050, 120}})
        EXPECT_FALSE(std::ranges::search(section["SURFACE LINE"], point).empty()) << point[0];

    // The axis passes 2 m farther east there, and the end gets a section. The ground reaches from -20 to 5.
    MoveApex(1, {1004, 2100});
    // The ground now runs from 1007 to 982, which is 25 m, and the banks stay where they were:
    // (1007 - 1006) / 25 and (1007 - 997) / 25. With the section at the end, the one at 50 has the
    // index 2.
    EXPECT_EQ(Export().sections.at(2)["BANK POSITIONS"], (Numbers{0.04, 0.4}));
}

// The bed of all sections reaches 3 m to the west of the axis, and that of one section 4 m to the east.
TEST_F(GeometryExport, HasTheSameChannelOnceTheAxisIsLaidFromItsOtherEnd) {
    River().GetNiveleta().DeleteAll();
    // A level grade line keeps the bed at 100 from whichever end the stations are counted, so the
    // height of 100 finds its corners before and after.
    LayGradeLine(River().GetNiveleta(), {{0, 100}, {100, 100}}, 0, true);
    MarkChannel();
    const c_RuMnPrElemTipId type = GetOrAddChannelType(River(), ChannelType::Bed);
    // Copies the river's bed with one end moved: 0 is the western end and 1 the eastern. Put into
    // the river's own profile it counts for all sections, and put into a section's profile for
    // that one.
    const auto widen = [&](c_RuMnPrProfil& profile, int end, double width) {
        auto bed = River().GetPrProfil().FindTmplElement(type)->Clone();
        static_cast<c_RuMnPrElemPointVector&>(*bed->GetPointAt(end)).SetDeltaX(width);
        profile.AddElement(std::move(bed));
    };
    widen(River().GetPrProfil(), 0, 3);
    widen(SectionAt(30).GetProfil(), 1, 4);
    const GeoFile before = Export();

    c_RuMnAlignment& axis = River().GetOs();
    while (!axis.IsEmpty()) axis.RemoveKrivinaAt(0);
    Axis({{1000, 2100}, {1000, 2000}});
    const GeoFile after = Export();

    // Finds sections by their northing, since the stations change with the direction of the axis:
    // the section at northing 2030 has station 30 before and 70 after. Each point takes three
    // numbers, and a height of 100 marks the bed.
    const auto eastingsAt = [](const GeoFile& file, double northing) {
        std::set<double> eastings;
        for (const Block& section : file.sections)
            if (const Numbers& surface = section.at("SURFACE LINE"); surface[1] == northing)
                for (std::size_t i = 0; i < surface.size(); i += 3)
                    if (surface[i + 2] == 100) eastings.insert(surface[i]);
        return eastings;
    };
    for (const GeoFile* const file : {&before, &after}) {
        SCOPED_TRACE(file == &before ? "before" : "after");
        EXPECT_EQ(eastingsAt(*file, 2010), (std::set<double>{997, 1001}));
        EXPECT_EQ(eastingsAt(*file, 2030), (std::set<double>{997, 1004}));
    }
    EXPECT_FALSE(HasPrinted("look through"));
}

// A quarter of a circle of 50 m around (1050, 2050), between straights of 50 m.
TEST_F(GeometryExport, LaysTheCentreLineAlongTheArcsOfTheAxis) {
    // Adds a third apex to the axis, which then turns by a right angle at (1000, 2100). A radius
    // of 50 takes 50 m off either leg.
    Axis({{1100, 2100}});
    Curve(1).BeginEdit();
    Curve(1).SetRadij(50, false);
    Curve(1).EndEdit();
    const GeoFile file = Export();
    const Numbers& line = file.head.at("CENTERLINE");
    ASSERT_GT(line.size(), 8u);
    const auto fromCentre = [](double x, double y) { return std::hypot(x - 1050, y - 2050); };
    // Leaves out the first and the last point, which are the far ends of the straights.
    for (std::size_t i = 2; i + 4 < line.size(); i += 2) {
        EXPECT_NEAR(fromCentre(line[i], line[i + 1]), 50, 0.001);
        // The middle of a chord lies inside the arc by about length * length / (8 * 50). A limit
        // of 0.011 therefore lets the points be some 2.1 m apart at most.
        EXPECT_NEAR(fromCentre((line[i] + line[i + 2]) / 2, (line[i + 1] + line[i + 3]) / 2), 50, 0.011);
    }
}

TEST_F(GeometryExport, GivesBanksOnlyToASectionThatBothCross) {
    // The left bank passes 10 and 30, the right one 30 and 70, so the section at 30 is the one
    // that both cross. It stands in the middle of the file.
    River().AddBregTocke(Side::Left, {PointAt(10, -8), PointAt(30, -8)});
    River().AddBregTocke(Side::Right, {PointAt(30, 6), PointAt(70, 6)});
    const GeoFile file = Export();
    ASSERT_EQ(file.sections.size(), 3u);
    for (const int i : {0, 1, 2}) EXPECT_EQ(file.sections[i].contains("BANK POSITIONS"), i == 1);
    // The message names sections by rising station, against the order of the file.
    EXPECT_NE(
        Output().find("doesn't cross them: " + SectionAt(10).GetName() + ", " + SectionAt(70).GetName()),
        std::string::npos)
        << Output();
    // No points of the channel were marked in this test, so the file has no channel, and the
    // command says so.
    EXPECT_NE(Output().find("the ground alone"), std::string::npos);
}

// As after the axis has moved.
TEST_F(GeometryExport, NamesSectionsWithBothBanksOnOneSideOfTheChannel) {
    MarkChannel();
    // At station 10 both banks lie to the right of the channel, at 6 and 10. At 30 they lie on
    // either side of it, so P1 stands alone in the message.
    River().AddBregTocke(Side::Left, {PointAt(10, 6), PointAt(30, -8)});
    River().AddBregTocke(Side::Right, {PointAt(10, 10), PointAt(30, 6)});
    Export();
    EXPECT_TRUE(HasPrinted("one side of the channel: P1.")) << Output();
}

// The banks are at -8 and 6. With the bed 1 m to either side of the axis, the slope of 3:2 has dug away the
// right one in the last section alone, where the ground is highest.
TEST_F(GeometryExport, NamesSectionsInWhichABankStandsInTheBedOrOnItsSlope) {
    LayBanks();
    const struct {
        // With the ground at 106, a slope from the bed's end at -4.2 comes up at -8.2, so the bank
        // at -8 is just inside it and is let pass. From -6 it comes up at -10, and at -8 it is 3 m
        // deep.
        AcGePoint2dArray bed;
        bool isNamed;
    } cases[] = {{{{-4.2, 100}, {1, 100}}, false},                         // 30 cm under the slope's top
                 {{{-9, 103}, {-7, 102.95}, {-5, 100}, {1, 100}}, false},  // on a berm
                 {{{-6, 100}, {1, 100}}, true},
                 {{{-9, 100}, {1, 100}}, true}};
    for (const auto& [line, isNamed] : cases) {
        auto bed = std::make_unique<c_RuMnPrElement>(GetOrAddChannelType(River(), ChannelType::Bed));
        bed->AddFixedPoints(line);
        SectionAt(30).GetProfil().AddElement(std::move(bed));
        Export();
        // The text runs from the heading to the full stop, so a section that is named wrongly
        // fails the test as well. D1 is there in all cases, for its right bank.
        EXPECT_TRUE(HasPrinted(isNamed ? "on its dug slope: P2, D1." : "on its dug slope: D1.")) << Output();
    }
}

// The river has eaten the ground up to -12.
TEST_F(GeometryExport, NamesSectionsInWhichABankWasEaten) {
    LayBanks();
    c_RuTrTockaIdArray eaten = {PointAt(30, -20)};
    for (const auto& [offset, height] : {std::pair(-12, 110), {-11, 100}, {-8, 100}, {6, 100}})
        eaten.push_back(offset == 6 ? PointAt(30, 6) : SurveyPoint({1000.0 + offset, 2030.1, height * 1.0}));
    SectionAt(30).SetTerrainPoints(eaten);
    River().AddBregTocke(Side::Left, {SurveyPoint({992, 2040, 111})});
    Export();
    EXPECT_TRUE(HasPrinted("stands in the bed or on its dug slope: P2, D1.")) << Output();
}

TEST_F(GeometryExport, NamesSillsThatItHasAsSlopes) {
    // The first sill has equal heights before and after it and isn't named. The other two rise by
    // 0.6 and 0.5 with no section close by, so the file would spread their steps over the way from
    // 30 to 70.
    for (const auto& [stac, from, to] : {std::tuple(20, 100.2, 100.2), {40, 100.4, 101}, {50, 101, 101.5}})
        AddCascade(River().GetNiveleta(), River().GetNiveleta().GetCount() - 1, stac, from, to);
    Export();
    EXPECT_TRUE(HasPrinted("to the next: 0+040.000, 0+050.000. ")) << Output();

    for (const double stac : {40.0, 41.5, 49.5}) AddSection(stac);
    // The sill at 40 now has sections at 40 and 41.5 and is no longer named. The one at 50 has a
    // section just before it, but the next is at 70, which gives the range.
    EXPECT_EQ(FindSillsAsSlopes(River()),
              (SectionProblemRange{SectionProblem::SillsAsSlopes, 49.5, 70, "0+050.000"}));
    AddSection(51);
    EXPECT_FALSE(FindSillsAsSlopes(River()));
}

TEST_F(GeometryExport, PutsNearPointsOnTheCutLineAndStillFindsTheBanksAmongThem) {
    // The points lie up to 0.5 m beside the station, and the file has them all at northing 2050.
    const c_RuTrTockaIdArray points{SurveyPoint({992, 2050.4, 105}), SurveyPoint({996, 2049.5, 104}),
                                    SurveyPoint({1003, 2050.3, 103}), SurveyPoint({1008, 2049.8, 106})};
    AddSection(50).SetTerrainPoints(points);
    SectionAt(50).SetFlags(PrProfilDefFlag::TerrainFromNearPoints);
    // Each bank has a single point, so it has no line that could cross the section. It can be
    // found through the point that it shares with the ground.
    River().AddBregTocke(Side::Left, {points[1]});
    River().AddBregTocke(Side::Right, {points[2]});
    Block section = Export().sections.at(1);
    EXPECT_EQ(section["SURFACE LINE"],
              (Numbers{1008, 2050, 106, 1003, 2050, 103, 996, 2050, 104, 992, 2050, 105}));
    ASSERT_EQ(section["BANK POSITIONS"].size(), 2u);
    // The ground is 1008 - 992 = 16 m wide. The tolerance leaves room for the file's rounding, as
    // 5 / 16 = 0.3125 has more than three decimals.
    EXPECT_NEAR(section["BANK POSITIONS"][0], 5.0 / 16, 0.001);
    EXPECT_NEAR(section["BANK POSITIONS"][1], 12.0 / 16, 0.001);
}

TEST_F(GeometryExport, SkipsAPointThatTheTerrainHasLost) {
    ASSERT_TRUE(GetZeminApp()->GetDatabase().RemoveTocka(PointAt(30, -8)));
    Block section = Export().sections.at(1);
    // The point at 992 is gone and its neighbours stay. No channel is marked here, so the ground
    // point on the axis at 1000 appears too.
    EXPECT_EQ(section["SURFACE LINE"],
              (Numbers{1010, 2030, 106, 1006, 2030, 106, 1000, 2030, 106, 980, 2030, 106}));
}

TEST_F(GeometryExport, NamesASectionWithoutGround) {
    MarkChannel();
    AddSection(90).SetName("Most");
    // The section takes its ground from points but was given none. It still stands in the file,
    // first because of its high station, but without a surface line.
    SectionAt(90).SetFlags(PrProfilDefFlag::NamedByUser | PrProfilDefFlag::TerrainFromPoints);
    EXPECT_FALSE(Export().sections.at(0).contains("SURFACE LINE"));
    EXPECT_NE(Output().find("no ground: Most"), std::string::npos) << Output();
}

TEST_F(GeometryExport, NamesABedThatASectionCouldntTakeOverFromBothNeighbours) {
    const c_RuMnPrElemTipId type = GetOrAddChannelType(River(), ChannelType::Bed);
    // The neighbours' beds have two and three points, so the section at 30 can't get a shape
    // between them. It falls back on the usual bed, and the message tells where.
    for (const auto& [stac, line] :
         {std::pair(10, AcGePoint2dArray{{-2, 100}, {2, 100}}), {70, {{-2, 100}, {0, 99}, {2, 100}}}}) {
        auto bed = std::make_unique<c_RuMnPrElement>(type);
        bed->AddFixedPoints(line);
        SectionAt(stac).GetProfil().AddElement(std::move(bed));
    }
    Export();
    EXPECT_NE(Output().find("River bed has its usual shape at station 0+030.000"), std::string::npos)
        << Output();
}

// A low-flow channel that was dug later, and a berm in whose section the points were marked.
TEST_F(GeometryExport, NamesASectionWhoseChannelHasCornersThatArentMarked) {
    MarkChannel();
    Export();
    EXPECT_FALSE(HasPrinted("passes over"));
    auto bed = std::make_unique<c_RuMnPrElement>(GetOrAddChannelType(River(), ChannelType::Bed));
    // The new bed has three corners, one more than were marked, so P2 alone is named.
    bed->AddFixedPoints(AcGePoint2dArray{{-1, 100}, {0, 99}, {1, 100}});
    SectionAt(30).GetProfil().AddElement(std::move(bed));
    Export();
    EXPECT_TRUE(HasPrinted("the file passes over: P2")) << Output();

    const std::uint32_t slope = GetOrAddChannelType(River(), ChannelType::Slope.right).number;
    c_FlagList& marks = *River().ChangeFlagList(MarkedPoints::ForRiverExport);
    // Takes all marks from the right slope and then gives it the single mark 7. The slope is part
    // of the other sections as well, so P1 is now named along with P2.
    std::erase_if(marks, [&](const auto& mark) { return mark.first == slope; });
    marks.SetFlag(slope, 7, true);
    Export();
    EXPECT_TRUE(HasPrinted("the file passes over: P1, P2, ")) << Output();
}

// The slope ends at 5, where the ground lies at 106.
TEST_F(GeometryExport, KeepsTheGroundBetweenTheChannelAndADyke) {
    MarkChannel();
    const auto build = [&](const char* name, const AcGePoint2dArray& line) {
        auto built = std::make_unique<c_RuMnPrElement>(River().GetPrElemTipMap().GetOrAddType(name, name, 1));
        built->AddFixedPoints(line);
        return SectionAt(30).GetProfil().AddElement(std::move(built));
    };
    const auto rightOfTheBed = [&] {
        const Numbers surface = Export().sections.at(1)["SURFACE LINE"];
        Numbers offsets;
        // The surface line starts in the east, so the offsets come falling, and the loop ends at
        // the bed's corner at 1001.
        for (std::size_t i = 0; i < surface.size() && surface[i] > 1001; i += 3)
            offsets.push_back(surface[i] - 1000);
        return offsets;
    };
    const c_RuMnPrElemTipId dyke = build("DYKE", {{7, 106}, {8, 107}, {9, 106}});
    for (const int id : {1, 2, 3})
        River().ChangeFlagList(MarkedPoints::ForRiverExport)->SetFlag(dyke.number, id, true);
    // The ground point at 6 lies between the slope's top and the dyke and must stay. Once the berm
    // covers the way from 5 to 7, that point is gone.
    EXPECT_EQ(rightOfTheBed(), (Numbers{10, 9, 8, 7, 6, 5}));
    build("BERM", {{5, 106}, {7, 106}});
    EXPECT_EQ(rightOfTheBed(), (Numbers{10, 9, 8, 7, 5}));
}

// At the back of a berm, on either side of the river.
TEST_F(GeometryExport, ClimbsWallsFromTheRiverWhereverTheirOutlinesBegin) {
    const struct {
        // The outline is given in the order in which the wall was drawn, which may start at its
        // front or its back. The marks count its points from 1, and exported has what the file
        // must hold, from the river outwards.
        AcGePoint2dArray outline;
        std::set<int> marked;
        AcGePoint2dArray exported;
        AcGePoint2dArray under = {};
    } walls[] = {
        {{{7, 106}, {7, 108}, {7.5, 108}, {7.5, 105}, {6.5, 105}, {6.5, 106}},
         {2},
         {{5, 106}, {7, 106}, {7, 108}}},
        {{{7, 106}, {7, 108}, {7.5, 108}, {7.5, 106}, {7.5, 105}, {6.5, 105}, {6.5, 106}},
         {2, 3, 4},
         {{5, 106}, {7, 106}, {7, 108}, {7.5, 108}, {7.5, 106}}},
        {{{7, 106}, {7, 107}, {7.5, 107}, {7.5, 108}, {8, 108}, {8, 105}, {6.5, 105}, {6.5, 106}},
         {2, 3, 4},
         {{5, 106}, {7, 106}, {7, 107}, {7.5, 107}, {7.5, 108}}},
        // The top isn't drawn.
        {{{7.5, 108}, {7.5, 105}, {7, 105}, {7, 108}}, {1, 4}, {{5, 106}, {7, 106}, {7, 108}, {7.5, 108}}},
        // A coping juts out 5 cm over the face.
        {{{7, 105}, {7, 107.8}, {6.95, 107.8}, {6.95, 108}, {7.5, 108}, {7.5, 105}},
         {2, 5},
         {{5, 106}, {7, 106}, {7, 107.8}, {7.5, 108}}},
        {{{7.5, 108}, {7.5, 105}, {7, 105}, {7, 107.8}, {6.95, 107.8}, {6.95, 108}},
         {1, 6},
         {{5, 106}, {7, 106}, {7, 108}, {7.5, 108}}},
        // A gutter.
        {{{7.4, 106}, {7.4, 105}, {7, 105}, {7, 106}},
         {1, 2, 3},
         {{5, 106}, {7, 106}, {7, 105}, {7.4, 105}, {7.4, 106}}},
        // The coping is an element of its own.
        {{{6.95, 107.8}, {6.95, 108}, {7.5, 108}, {7.5, 107.8}, {6.95, 107.8}},
         {2, 3},
         {{5, 106}, {7, 106}, {7, 108}, {7.5, 108}},
         {{7, 105}, {7, 107.8}, {7.5, 107.8}, {7.5, 105}}},
    };
    // Every wall is built to the right of the river and then mirrored to the left, where the
    // file's order of points runs the other way along it.
    for (const double side : {1, -1}) {
        for (const auto& [outline, marked, exported, under] : walls) {
            c_FlagList& marks = *River().ChangeFlagList(MarkedPoints::ForRiverExport);
            // The marks belong to the river and not to a section, so those of the wall before
            // would still count.
            marks.clear();
            const auto build = [&](const char* name, AcGePoint2dArray line, const std::set<int>& ids) {
                for (AcGePoint2d& point : line) point.x *= side;
                const c_RuMnPrElemTipId type = River().GetPrElemTipMap().GetOrAddType(name, name, 1);
                auto built = std::make_unique<c_RuMnPrElement>(type);
                built->AddFixedPoints(line);
                SectionAt(30).GetProfil().AddElement(std::move(built));
                for (const int id : ids) marks.SetFlag(type.number, id, true);
            };
            build("BERM", {{5, 106}, {7, 106}}, {1, 2});
            build("WALL", outline, marked);
            if (!under.empty()) build("WALL UNDER COPING", under, {});

            const Numbers surface = Export().sections.at(1)["SURFACE LINE"];
            Numbers expected;
            // Written from east to west, a right-hand wall comes with its outermost point first,
            // so each point goes in front of the earlier ones. On the left they follow in the
            // order of the table.
            for (const AcGePoint2d& point : exported)
                expected.insert(side > 0 ? expected.begin() : expected.end(),
                                {1000 + side * point.x, 2030, point.y});
            EXPECT_FALSE(std::ranges::search(surface, expected).empty())
                << side << ": " << testing::PrintToString(surface);
        }
    }
}

TEST_F(GeometryExport, LaysTheChannelAlongTheLineOnWhichTheGroundWasMeasured) {
    MarkChannel();
    c_RuTrTockaIdArray ground;
    // The ground was measured askew, 1 m north for every 2 m east. The channel's points must
    // follow that line: the slope's top at 1005 comes to lie at 2050 + 5 / 2 = 2052.5.
    for (const double offset : {-20, 0, 20})
        ground.push_back(SurveyPoint({1000 + offset, 2050 + offset / 2, 106}));
    AddSection(50).SetTerrainPoints(ground);
    for (const auto& [side, easting] : {std::pair(Side::Left, 990), {Side::Right, 1010}})
        for (const double northing : {2030, 2070})
            River().AddBregTocke(side, {SurveyPoint({double(easting), northing, 106})});
    Block section = Export().sections.at(1);
    EXPECT_EQ(section["SURFACE LINE"],
              (Numbers{1020, 2060,   106, 1010, 2055,   106, 1005, 2052.5, 106, 1001, 2050.5, 100,
                       999,  2049.5, 100, 995,  2047.5, 106, 990,  2045,   106, 980,  2040,   106}));
    // The ground spans 40 m of easting, and the banks at 1010 and 990 lie 10 and 30 m from its
    // eastern end. Along the skewed line the shares are the same.
    EXPECT_EQ(section["BANK POSITIONS"], (Numbers{0.25, 0.75}));
}

TEST_F(GeometryExport, NamesSectionsThatCross) {
    Export();
    EXPECT_FALSE(HasPrinted("cross others"));
    River().GetOs().DeleteAll();
    // The axis turns by a right angle after 20 m and ends 10 m later. The section at 30 thus
    // stands square to the one at 10 and cuts across it.
    Axis({{1000, 2000}, {1000, 2020}, {990, 2020}});
    Export();
    EXPECT_TRUE(HasPrinted("cross others")) << Output();
}

TEST_F(GeometryExport, LeavesOutAndNamesASectionThatWaitsBeyondTheAxis) {
    SectionAt(10).SetName("Most");
    // The flag is added to those that the section has, so the rest of its settings stay.
    SectionAt(10).SetFlags(SectionAt(10).GetFlags() | PrProfilDefFlag::NamedByUser);
    // The axis now begins at northing 2020, which leaves the section at 10 before its start. The
    // file then ends with a section at station 0, and its count must agree with the sections that
    // are really in it.
    MoveApex(0, {1000, 2020});
    GeoFile file = Export();
    EXPECT_EQ(file.head["NUMBER OF CROSS-SECTIONS"], Numbers(1, double(file.sections.size())));
    EXPECT_EQ(file.sections.back()["STATION"], Numbers{0});
    EXPECT_TRUE(HasPrinted("beyond the ends of the axis: Most\n")) << Output();
}

TEST_F(GeometryExport, WarnsOfABedThatFallsAgainstTheWaterOfTheFile) {
    const std::string warning = "falls towards rising stations";
    Export();
    EXPECT_FALSE(HasPrinted(warning));
    // Up to the end, and not as far as the last section.
    for (const double end : {100, 60}) {
        // The file's water runs towards falling stations, so a bed that falls from 100 to 99 with
        // rising stations goes against it. The second grade line stops at 60, short of the last
        // section at 70.
        River().GetNiveleta().DeleteAll();
        GradeLine({{0, 100}, {end, 99}});
        Export();
        EXPECT_TRUE(HasPrinted(warning)) << end << Output();
    }

    // Without a grade line, the ground has the bed: here it rises, and then the last section is the lowest.
    River().GetNiveleta().DeleteAll();
    Export();
    EXPECT_FALSE(HasPrinted(warning));
    // The ground lies at 104, 106 and 110, so it rises with the stations. A point at 103 makes the
    // section at 70 lower than the one at 10.
    SectionAt(70).AddTerrainPoint(SurveyPoint({1002, 2070, 103}));
    Export();
    EXPECT_TRUE(HasPrinted(warning)) << Output();
}

TEST_F(GeometryExport, ReportsNoSuccessForAFileThatCannotBeWritten) {
    // The folder doesn't exist, so the file can't be created. The message of success must then
    // stay away, and the reason is printed instead.
    path = folder / "missing/reka.geo";
    Export();
    EXPECT_TRUE(Messages().empty());
    EXPECT_NE(Output().find("can't be written"), std::string::npos);
}

}  // namespace
