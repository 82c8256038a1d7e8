/*
 * Writes small survey texts to a file, reads them into a road by one of the importers, and
 * compares the sections, the longitudinal profile, the terrain and the message to the user with
 * what they should be. The fixture's road starts without ground or regular sections, so what a
 * test finds there comes from its own steps. Sections, profile points and terrain are cleared
 * separately, and a test with several cases clears those that the next case must not see. Many
 * tests import twice, since a survey read again has to replace the former one without harming
 * other ground.
 */
#include "alignment/ground/GroundSampling.h"
#include "alignment/ground/TerrainLine.h"
#include "model/values/Units.h"
#include "platform/os/Format.h"
#include "platform/os/Text.h"
#include "road/import/SurveyFile.h"
#include "road/import/SurveyedSections.h"
#include "road/import/TextImport.h"
#include "road/sections/BetweenProfiles.h"
#include "terrain/files/SurveyRead.h"
#include "terrain/model/GroundMarks.h"
#include "tests/TestRoad.h"
#include "xsection/elements/ElementTypes.h"

#include <fstream>
#include <functional>
#include <set>

namespace {

using enum DataType;
using Header = FieldBookForm::Header;
using Offsets = FieldBookForm::Offsets;
using Heights = FieldBookForm::Heights;

// A road that runs north from (1000, 5000), whose stations begin at 1200. It has no ground and no sections.
class Import : public testing::Test, public TestRoad {
protected:
    // Station 1250 in a file is thus 50 along the axis, and the road ends at 1400. The interval of
    // 0 leaves out the regular sections.
    Import() {
        Axis({{1000, 5000}, {1000, 5200}});
        Sections(0);
        Road().SetStacOffset(1200);
    }

    // Another one in the same place.
    c_RuRdRoadObject& AddCopy(c_Point2d from = {1000, 5000}, c_Point2d to = {1000, 5200}) const {
        // The root folder owns the copy. Tests that go on with another neighbour take it out
        // again, as it would otherwise count as one more road on the same ground.
        c_RuRdRoadObject& copy =
            *RootFolder().AddObject(std::make_unique<c_RuRdRoadObject>(&RootFolder(), "Copy"));
        for (const c_Point2d apex : {from, to})
            copy.GetOs().InsertKrivina(
                nullptr, std::make_unique<c_RuMnKrivLokPreh>(&copy.GetOs(), apex, 0, 0, 0), true, false);
        // Like the first road, the copy starts without regular sections and with stations from
        // 1200, so that one text gives both the same places.
        copy.GetPrProfilDefSeznam().SetInterval(0);
        copy.SetStacOffset(1200);
        return copy;
    }

    // Each call overwrites the same file, so a path got earlier leads to the newest text. The
    // stream is a temporary that closes at the end of its statement, before the path is handed
    // out.
    std::string File(std::string_view content) const {
        std::ofstream(m_folder / "survey.txt") << content;
        return m_folder / "survey.txt";
    }

    // Gives offset or station, a slash and the height, with a space behind each point, so no
    // points give an empty string. The tiny addition keeps an offset of -0.0 or just below zero
    // from being printed as -0.00, which would spoil the comparison.
    static std::string Written(const c_RuTrTockeOnCurve& ground) {
        AcGePoint2dArray points;
        ground.GetPoints2d(points);
        std::string text;
        for (const AcGePoint2d& point : points) text += FormatText("%.2lf/%.2lf ", point.x + 1e-9, point.y);
        return text;
    }

    // Shows the profile's own points alone. Without the two switches, heights sampled from the
    // terrain and points near the axis could join them. The switches stay off afterwards.
    std::string Profile() const {
        Road().GetVpZemin().SetUseSampling(false);
        Road().GetVpZemin().SetUseNearPoints(false);
        return Written(*Road().GetVpZemin().GetPoints());
    }

    // Between the points of the terrain's surface, and on its lines.
    static std::set<double> GroundHeights() {
        // Collects the distinct heights in the first surface, which must exist. The grid of 3 m
        // starts beside the round coordinates at which the tests put their points, so that it
        // meets the triangles between them. Places outside the surface are skipped. A set with a
        // single height thus shows that nothing of a former survey has stayed.
        std::set<double> heights;
        c_RuTrPovrsina& surface = *GetZeminApp()->GetDatabase().GetPovrsine().front();
        for (double x = 991; x < 1009; x += 3)
            for (double y = 5001, z = 0; y < 5080; y += 3)
                if (surface.GetZ(x, y, z)) heights.insert(std::round(z * 1000) / 1000);
        std::vector<c_RuTrNizId> lines;
        surface.GetNizIds(lines);
        AcGePoint3dArray points;
        // The points of the lines are asked for themselves, since an old height could survive on a
        // line that the grid misses.
        for (const c_RuTrNizId& line : lines) GetZeminApp()->GetDatabase().FindNiz(line)->GetPoints3d(points);
        for (const AcGePoint3d& point : points) heights.insert(point.z);
        return heights;
    }

    int SectionCount() const { return Road().GetPrProfilDefSeznam().GetCount(); }

private:
    // Goes with the fixture, so paths from File() hold for the whole test.
    TemporaryFolder m_folder;
};

// One way to write down a section: its form, the columns of headers and of points, and the text
// that goes with them. The values at the end differ in form and stand for the same ground.
struct Book {
    FieldBookForm form;
    c_DataDescArray header;
    c_DataDescArray points;
    std::string text;
};

class FieldBooks : public Import, public testing::WithParamInterface<Book> {};

}  // namespace

// The line with semicolons, the one without a height and the one beyond the road's end at 1400 lay
// no point. Three is returned though two points arrive, so the result is not the number of points
// laid.
TEST_F(Import, TakesAProfileByStations) {
    EXPECT_EQ(
        ImportVpZemin(Road(),
                      File("Name Station Height\nP12 1250.00 312.45\r\n\nP-13 1270 313 more\n14;1280;314\n"
                           "\"P15\" 1290 315\nP16 1300\nbeyond 1500 316\n"),
                      {Name, Station, TerrainHeight}),
        3);
    EXPECT_EQ(Profile(), "50.00/312.45 70.00/313.00 ");
    // Coordinates are projected onto the axis, so y = 5010 is station 10. The points at 50 and 70
    // are gone, as a new profile takes the place of the former one.
    EXPECT_EQ(ImportVpZemin2(Road(), File("1000 5010 300\n1000 5020\n1000 5030 301.5"), {X, Y, Z}), 2);
    EXPECT_EQ(Profile(), "10.00/300.00 30.00/301.50 ");
}

TEST_F(Import, ChangesNothingWhenItFailsAndCountsDecimalCommas) {
    const c_DataDescArray columns{Station, TerrainHeight};
    // A good profile first, so that the failures below have something to spoil.
    ImportVpZemin(Road(), File("1250 312.45"), columns);
    EXPECT_EQ(ImportVpZemin(Road(), "/no/such/file", columns), ImportFailure::CannotOpen);
    // The file exists and is empty; what is reported is the lack of columns.
    EXPECT_EQ(ImportVpZemin2(Road(), File(""), {}), ImportFailure::NoColumns);
    EXPECT_EQ(ImportPrecniXYZ(Road(), File(""), {}), ImportFailure::NoColumns);
    EXPECT_EQ(ImportPrecniSkupine(Road(), File(""), {}, columns, {}), ImportFailure::NoGroupColumns);
    EXPECT_EQ(ImportPrecniSeznam(Road(), "/no/such/file"), ImportFailure::CannotOpen);

    // A comma in the height or the station makes a line unusable, also in the form 1+280,5. Read
    // up to the comma, 313,45 would be 45 cm too low, so the lines are counted, and the first is
    // quoted.
    Ask([&] { EXPECT_EQ(ImportVpZemin(Road(), File("1260 313,45\n1270,5 314\n1+280,5 315"), columns), 0); });
    EXPECT_NE(Output().find("3, the first: \"1260 313,45\""), std::string::npos) << Output();
    EXPECT_EQ(Profile(), "50.00/312.45 ");
}

TEST_F(Import, CutsLongNamesBetweenCharacters) {
    // The limit counts characters. These three take five bytes in UTF-8, where a cut after four
    // would split the last one.
    EXPECT_EQ(FirstCharacters("Ačšž", 3), "Ačš");
    ImportPrecniSeznam(Road(), File(std::string(2000, 'P') + " 1210"));
    EXPECT_EQ(SectionAt(10).GetName().size(), 511u);
}

// Two of the six lines count: 1220,5 has a decimal comma, C has no station, the bracketed form of
// D gives a road nothing, and 99999 is off the axis. A blank before a name and a word behind a
// station do no harm.
TEST_F(Import, ListsSectionsByNameAndStation) {
    EXPECT_EQ(
        ImportPrecniSeznam(
            Road(), File("Š-1 1210.5\nB 1220,5\nC\nD ( s = 1230 , h = 80 , e = 0.5 )\n E\t1240 x\nF 99999")),
        2);
    EXPECT_EQ(SectionCount(), 2);
    EXPECT_EQ(SectionAt(10.5).GetName() + SectionAt(40).GetName(), "Š-1E");
}

// A tab ends the name, so the 2 in it is not taken for the station. 1+210.500 is then 1210.5,
// which is 10.5 on the axis. P3 falls out for its comma.
TEST_F(Import, ReadsBackStationsAndNamesOfSeveralWordsAsTheProgramCopiesThem) {
    EXPECT_EQ(ImportPrecniSeznam(Road(), File("Bridge 2 over Sava\t1+210.500\nP2 1+220\nP3\t1+230,5\n")), 2);
    EXPECT_EQ(SectionAt(10.5).GetName() + SectionAt(20).GetName(), "Bridge 2 over SavaP2");

    const c_DataDescArray columns{Name, Station, TerrainHeight};
    EXPECT_EQ(ImportVpZemin(Road(), File("PR left\t1+250.000\t312.450\nP2 1+270 313\n"), columns), 2);
    EXPECT_EQ(Profile(), "50.00/312.45 70.00/313.00 ");

    // The header of a field book follows the same rule: PR and left stay together because a tab
    // stands behind them.
    ImportPrecniSkupine(Road(), File("*\nPR left\t1+280.000\n-2 300\n"), {Header::Station, Offsets::FromAxis},
                        {Name, Station}, {OffsetFromAxis, Z});
    EXPECT_EQ(SectionAt(80).GetName(), "PR left");
}

// A list's line may go on behind the station, with a height perhaps, so two numbers leave a doubt.
TEST_F(Import, TakesNamesInQuotationMarksFromAListAndTellsOfNumbersThatMayBelongToTheName) {
    // A number inside a pair of quotation marks belongs to the name. A single mark stays a letter
    // of the name, and in the last line a word parts 1260 from the 7, so there is no doubt there
    // either.
    Ask([&] {
        EXPECT_EQ(ImportPrecniSeznam(Road(),
                                     File("\"Yard 12\" 1238.5\n'Gate 3'\t1+240\n\"P\t1250 \nP5 1260 x 7\n")),
                  4);
    });
    EXPECT_EQ(Output().find("two numbers"), std::string::npos) << Output();
    EXPECT_EQ(SectionAt(38.5).GetName() + SectionAt(40).GetName() + SectionAt(50).GetName(),
              "Yard 12Gate 3\"P");

    Ask([&] { EXPECT_EQ(ImportPrecniSeznam(Road(), File("Yard 1212 1270.5\nP7 1275\n")), 2); });
    // The first number behind the name is taken for the station, which is 1212 and not 1270.5. The
    // line is used all the same, and the user is told of it.
    EXPECT_EQ(SectionAt(12).GetName(), "Yard");
    EXPECT_NE(Output().find("Lines with two numbers behind the name: 1, the first: \"Yard 1212 1270.5\""),
              std::string::npos)
        << Output();
}

// Reads single lines below the importers, to see how a record is cut up. A tab behind several
// words holds them together as one name, but in the second line the 40 is the station, although a
// blank and no tab stands before it.
TEST_F(Import, TakesWordsForANameOnlyWhereNoStationStandsAmongThem) {
    struct Case {
        const char* line;
        c_DataDescArray columns;
        const char* name;
        double first;
        const char* description;
    };
    // The last two cases show texts cut short: of D 12 the description keeps D, and of a name of
    // two words in the last column S1 is left.
    for (const auto& [line, columns, name, first, description] :
         std::vector<Case>{{"Bridge over Sava\t40\t105", {Name, Station, Z}, "Bridge over Sava", 40, ""},
                           {"S1 40\t105\t1\t2", {Name, Station, Z}, "S1", 40, ""},
                           {"S1 0+040\t105\t1", {Name, Station, Z}, "S1", 40, ""},
                           {"S1 wall\t40\t105\t1", {Name, Description, Station, Z}, "S1", 40, "wall"},
                           {"S1\t40\t105\tD 12", {Name, Station, Z, Description}, "S1", 40, "D"},
                           {"40\t105\tS1 left", {Station, Z, Name}, "S1", 40, ""}}) {
        SurveyFile file(File(line), Road().GetUnits());
        SurveyRecord record;
        ASSERT_TRUE(file.Open() && file.ReadLine());
        file.ParsePrecniLine(columns, record);
        EXPECT_EQ(record.name, name) << line;
        EXPECT_EQ(record.first, first) << line;
        EXPECT_EQ(record.description, description) << line;
    }
    // Had P1 1225.0 been taken for the name, the station would be 105.3, which lies before the
    // road's start at 1200.
    EXPECT_EQ(ImportPrecniSeznam(Road(), File("P1 1225.0\t105.3\n")), 1);
    EXPECT_EQ(SectionAt(25).GetName(), "P1");
}

// Their format is what the user sees; a file has always had metres.
TEST_F(Import, TakesPlainStationsForMetresWhereTheProgramShowsKilometres) {
    Road().ChangeUnits()->operator[](UnitFor::Stations).unit = c_RuMnUnit::Kilometres;
    // Taken for kilometres, 1210 would lie far beyond the road, and the count would be 1.
    EXPECT_EQ(ImportPrecniSeznam(Road(), File("A 1210\nB 1+220\n")), 2);
    EXPECT_EQ(SectionAt(10).GetName() + SectionAt(20).GetName(), "AB");
}

TEST_F(Import, PutsTheSectionsOfACorrectedListWhereItHasThem) {
    ImportPrecniSeznam(Road(), File("Bridge 1307\nEnd 1308\nEntry 1340\n"));
    // The address tells whether the section itself was moved, with what hangs on it, or replaced
    // by a new one at 107.42.
    c_RuMnPrProfilDef* const bridge = &SectionAt(107);
    // The second Entry is no correction of the first, which the list still has at 1340, so it
    // becomes a section of its own.
    EXPECT_EQ(ImportPrecniSeznam(Road(), File("Bridge 1307.42\nEnd 1308\nEntry 1340\nEntry 1340.9\n")), 4);
    EXPECT_EQ(SectionCount(), 4) << "a list may have a name twice";
    EXPECT_EQ(&SectionAt(107.42), bridge);
}

TEST_F(Import, GivesARailwaysSectionsTheirCantAndOffset) {
    struct Section : c_RuRdPrProfilDef {
        using c_RuRdPrProfilDef::c_RuRdPrProfilDef;
        // Keeps what the importer hands over, so that the test can look at it.
        void SetImportedTrack(double cant, double offset) override { track = {cant, offset}; }
        std::pair<double, double> track;
    };
    struct Railway : c_RuRdRoadObject {
        using c_RuRdRoadObject::c_RuRdRoadObject;
        DesignObjectKind GetObjectKind() const override { return DesignObjectKind::Railway; }
        // The importer's sections are made through the road, and this override gives out no other
        // type. The static_cast at the end of the test rests on that.
        std::unique_ptr<c_RuMnPrProfilDef> CreatePrProfilDef(
            std::uint32_t flags, std::string_view name, const c_RuMnAlgnPosDefinition* position) override {
            return std::make_unique<Section>(&GetPrProfilDefSeznam(), flags, name, position);
        }
    };
    ReplaceRoad<Railway>("Proga");
    Sections(0);
    Axis({{0, 0}, {2000, 0}});
    // The cant of 80 is in millimetres and becomes 0.08, while the offset is in metres. The second
    // line has a comma in e=0,5 and is left out. The new road has no station offset, so 1200 is
    // also the place on the axis.
    EXPECT_EQ(ImportPrecniSeznam(Road(), File("P5 ( s = 1200.0 , h = 80 , e = 0.5 )\nP6 (s=1220,h=0,e=0,5)")),
              1);
    EXPECT_EQ(static_cast<Section&>(SectionAt(1200)).track, std::pair(0.08, 0.5));
}

TEST_F(Import, MakesASectionOfThePointsOfOneName) {
    // The points of one name may stand anywhere in the file. Two tabs in a row are an empty
    // column, so the 21 behind them must not slip into the height. Such points are left out, like
    // the one whose line ends after y.
    const std::string file = File(
        "B 990 5040 301 fence\nA 995 5020 300\nB 1008 5040 303\nA 1005 5020 302\nA 1009 5020\n"
        "A\t1007\t5020\t\t21\nA\t1008\t5020\t\t21\tkerb\nB\t1009\t5040\t304\t21\tkerb\n");
    // The result of 0 is no failure here, as two sections come of it.
    EXPECT_EQ(ImportPrecniXYZ(Road(), file, {Name, X, Y, Z, Description}), 0);
    EXPECT_EQ(SectionAt(20).GetName() + SectionAt(40).GetName(), "AB");
    // The offset is x - 1000, and the points come out from left to right, whatever their order in
    // the file.
    EXPECT_EQ(Written(SectionAt(20).GetTerrainPoints()), "-5.00/300.00 5.00/302.00 ");
    EXPECT_EQ(Written(SectionAt(40).GetTerrainPoints()), "-10.00/301.00 8.00/303.00 9.00/304.00 ");
}

// Each line has a name, a station and an offset.
TEST_F(Import, MakesSectionsOfOneNameWhereItsPointsCrossTheAxisAtSeveralPlaces) {
    struct Place {
        const char* name;
        double along, across;
    };
    struct Case {
        const char* description;
        std::vector<Place> points;
        std::vector<std::pair<double, const char*>> sections;
        const char* told;
    };
    // Where a case expects no such message, the words that introduce a quoted line must be missing
    // altogether.
    const char *const nothing = nullptr, *const repeated = "stand in the file for others too",
                      *const scattered = "far apart along the axis: 1, the first: \"1\"";
    // In the first case the name 1 crosses the axis at 20 and at 60, which makes two sections; at
    // 20 and 20.4 in the second it is one. In the third its points run from 10 to 30 along the
    // road, and the section stands at 20, where they cross the axis. In the last a point at 40 has
    // slipped in under the name 1, and that name gives no section.
    const Case cases[] = {
        {"two days, both numbered from 1",
         {{"1", 20, -9}, {"1", 20, 9}, {"2", 40, -9}, {"2", 40, 9}, {"1", 60, 8}, {"1", 60, -8}},
         {{20, "-9.00/300.00 9.00/300.00 "},
          {40, "-9.00/300.00 9.00/300.00 "},
          {60, "-8.00/300.00 8.00/300.00 "}},
         repeated},
        {"there along one side, back along the other",
         {{"1", 20, -9}, {"1", 20, 1}, {"2", 40, -9}, {"2", 40, 9}, {"1", 20.4, 8}, {"1", 20, -1}},
         {{20, "-9.00/300.00 -1.00/300.00 1.00/300.00 8.00/300.00 "}, {40, "-9.00/300.00 9.00/300.00 "}},
         nothing},
        {"line by line along the road, and askew",
         {{"1", 10, -10}, {"2", 50, -10}, {"2", 60, 0}, {"1", 20, 0}, {"1", 30, 10}, {"2", 70, 10}},
         {{20, "-10.00/300.00 0.00/300.00 10.00/300.00 "}, {60, "-10.00/300.00 0.00/300.00 10.00/300.00 "}},
         nothing},
        {"a neighbour's name",
         {{"1", 20, -9}, {"1", 20, 9}, {"2", 40, -9}, {"1", 40, 5}, {"2", 40, 9}},
         {{40, "-9.00/300.00 9.00/300.00 "}},
         scattered},
    };
    for (const auto& [description, points, sections, told] : cases) {
        SCOPED_TRACE(description);
        std::string text;
        for (const auto& [name, along, across] : points)
            text += FormatText("%s %.2lf %.2lf 300\n", name, 1000 + across, 5000 + along);
        ImportPrecniXYZ(Road(), File(text), {Name, X, Y, Z});
        for (const auto& [stac, ground] : sections)
            EXPECT_EQ(Written(SectionAt(stac).GetTerrainPoints()), ground) << stac;
        const std::string& message = Messages().back();
        EXPECT_EQ(message.find(told ? told : "the first") != std::string::npos, told != nothing) << message;
        // Taken from the front until the list is empty, so that the next case finds no section of
        // the same name.
        while (SectionCount() > 0)
            Road().GetPrProfilDefSeznam().Remove(Road().GetPrProfilDefSeznam().GetAt(0));
    }
}

TEST_F(Import, LeavesPointsWithoutAMeasuredHeightOutAndNamesThem) {
    const FieldBookForm byStation{Header::Station, Offsets::FromAxis};
    FieldBookForm aboveAxis = byStation;
    aboveAxis.heights = Heights::AboveAxis;
    // Looks in the last message or, while there is none yet, in what was printed.
    const auto expectTold = [&](const char* reason, const char* line) {
        const std::string told = Messages().empty() ? Output() : Messages().back();
        EXPECT_NE(told.find(reason), std::string::npos) << told;
        EXPECT_NE(told.find(line), std::string::npos) << told;
    };
    // Beside a height of 300, a 0 stands for a point that was not measured.
    Ask([&] { EXPECT_EQ(ImportVpZemin(Road(), File("1250 300\n1260 0.0\n"), {Station, TerrainHeight}), 1); });
    EXPECT_EQ(Profile(), "50.00/300.00 ");
    expectTold("height is 0", "\"1260 0.0\"");

    ImportPrecniXYZ(Road(), File("A 990 5020 300\nA 995 5020 0.000\nA 1005 5020 302\n"), {Name, X, Y, Z});
    EXPECT_EQ(Written(SectionAt(20).GetTerrainPoints()), "-10.00/300.00 5.00/302.00 ");
    expectTold("height is 0", "\"A 995 5020 0.000\"");

    ImportPrecniSkupine(Road(), File("*\nB 1240\n-2 300\n1 0\n3 301\n"), byStation, {Name, Station},
                        {OffsetFromAxis, Z});
    EXPECT_EQ(Written(SectionAt(40).GetTerrainPoints()), "-2.00/300.00 3.00/301.00 ");
    expectTold("height is 0", "\"1 0\"");

    // Here the heights are differences, so -2 0 is a good point at 300 + 0. What must not be 0 is
    // the height in the header, to which they are added, and so section D is left out.
    ImportPrecniSkupine(Road(), File("*\nC 1260 300\n-2 0\n3 1\n*\nD 1280 0\n-2 0\n3 1\n"), aboveAxis,
                        {Name, Station, Z}, {OffsetFromAxis, HeightAboveAxis});
    EXPECT_EQ(Written(SectionAt(60).GetTerrainPoints()), "-2.00/300.00 3.00/301.00 ");
    // The sections at 20, 40 and 60, and none at 80.
    EXPECT_EQ(SectionCount(), 3);
    expectTold("missing in their header", "\"D 1280 0\"");

    // Ground at the sea.
    ImportPrecniXYZ(Road(), File("E 990 5100 3\nE 995 5100 0\nE 1005 5100 2\n"), {Name, X, Y, Z});
    // With neighbours at 3 and 2, a height of 0 is believed.
    EXPECT_EQ(Written(SectionAt(100).GetTerrainPoints()), "-10.00/3.00 -5.00/0.00 5.00/2.00 ");
}

TEST_F(Import, ReadsNamesWithAnyLetterAndNamesASecondSectionAtOneStation) {
    // Both names cross the axis at station 40, and the first one keeps the place.
    const std::string file = File("Š1 990 5040 301\nŠ1 1008 5040 303\nZ 990 5040 311\nZ 1009 5040 313\n");
    ImportPrecniXYZ(Road(), file, {Name, X, Y, Z});
    EXPECT_EQ(SectionCount(), 1);
    // A millimetre apart is still the same station, so D is refused as Z was.
    ImportPrecniSkupine(Road(), File("*\nČ 1250\n-2 300\n*\nD 1250.001\n-2 310\n"),
                        {Header::Station, Offsets::FromAxis}, {Name, Station}, {OffsetFromAxis, Z});
    EXPECT_EQ(SectionAt(50).GetName(), "Č");
    EXPECT_EQ(Written(SectionAt(50).GetTerrainPoints()), "-2.00/300.00 ");
    ASSERT_EQ(Messages().size(), 2u);
    for (const std::string& told : Messages()) {
        EXPECT_NE(told.find("Sections read: 1"), std::string::npos) << told;
        EXPECT_NE(told.find("another one stands at their station"), std::string::npos) << told;
    }
}

TEST_F(Import, ASurveyedSectionHasItsOwnGroundAloneInPlaceOfARegularOne) {
    Ground({950, 4950}, {1050, 5250}, [](double, double) { return 290; });
    Sections(50);
    const int count = SectionCount();
    // The section at 50 must be the same object afterwards, though the profile lies 2 mm beside
    // it. The other headers lack something: 1900 is off the road, Empty has no points, and Nowhere
    // has no station.
    c_RuMnPrProfilDef* const regular = &SectionAt(50);
    const FieldBookForm byStation{Header::Station, Offsets::FromAxis};
    ImportPrecniSkupine(Road(),
                        File("*\nA 1250.002\n-2 300.5\n3 301\n*\nOff 1900\n1 1\n*\nEmpty 1300\n"
                             "*\nNowhere\n1 1\n"),
                        byStation, {Name, Station}, {OffsetFromAxis, Z});
    EXPECT_EQ(SectionCount(), count);
    EXPECT_EQ(&SectionAt(50), regular) << "what was built on it stays";
    EXPECT_EQ(regular->GetName(), "A");
    EXPECT_EQ(Written(regular->GetTerrainPoints()), "-2.00/300.50 3.00/301.00 ");
    const std::string told = Messages().back();
    for (const char* text : {"Sections read: 1", "\"Off 1900\"", "\"Empty 1300\"", "\"Nowhere\""})
        EXPECT_NE(told.find(text), std::string::npos) << told;

    // A header with a name alone needs a section that exists. The regular ones are numbered from
    // P1 at 0, so P3 is the one at 100.
    const FieldBookForm byName{Header::Name, Offsets::FromAxis};
    ImportPrecniSkupine(Road(), File("*\nP3\n-4 300\n5 302\n"), byName, {Name}, {OffsetFromAxis, Z});
    EXPECT_EQ(Written(SectionAt(100).GetTerrainPoints()), "-4.00/300.00 5.00/302.00 ");

    // Other is refused because A has surveyed ground at 50, while the regular section at 150 just
    // takes the new name.
    EXPECT_EQ(ImportPrecniSeznam(Road(), File("Bridge 1350\nOther 1250\nEntry 1337\n")), 2);
    EXPECT_EQ(SectionAt(150).GetName(), "Bridge");
    // The list gives no heights, so a section made from it has to find its ground in the terrain.
    EXPECT_GT(SectionAt(137).GetTerrainPoints().GetCount(), 1);
    EXPECT_EQ(regular->GetName(), "A");
}

// Regular sections stand at 0, 50, 100 and so on.
TEST_F(Import, AProfileSomeCentimetresBesideASectionIsItsGroundUnlessAnotherStandsThere) {
    // At 3 cm from a regular section a profile still becomes its ground, and at 6 cm it is a
    // section of its own. Two profiles close together mark a step in the ground, so both have to
    // keep their places, even if a regular section stands within reach.
    const struct {
        const char* name;
        std::vector<double> profiles, sections;
    } cases[] = {{"behind it", {50.01}, {50}},
                 {"before it", {49.97}, {50}},
                 {"farther away", {50.06}, {50.06}},
                 {"below a sill", {50, 50.02}, {50, 50.02}},
                 {"above a sill", {49.98, 50}, {49.98, 50}},
                 {"on both sides of a sill before it", {49.96, 49.98}, {49.96, 49.98}},
                 {"the same behind it, read against the stream", {50.04, 50.02}, {50.02, 50.04}}};
    for (const auto& [name, profiles, sections] : cases) {
        SCOPED_TRACE(name);
        Road().GetPrProfilDefSeznam().RemoveAll();
        Sections(50);
        std::string text;
        // The name grows with the station, as in A5002 for 50.02, so names in order show that no
        // two profiles were swapped.
        for (const double stac : profiles)
            text += FormatText("*\nA%.0lf %.2lf\n-2 300\n3 301\n", 100 * stac, 1200 + stac);
        // The second reading must find the sections of the first and leave them where they are.
        for (int reading = 0; reading < 2; ++reading) {
            ImportPrecniSkupine(Road(), File(text), {Header::Station, Offsets::FromAxis}, {Name, Station},
                                {OffsetFromAxis, Z});
            std::vector<double> surveyed;
            std::vector<std::string> names;
            // Regular sections without surveyed points are passed over.
            for (const c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items())
                if (double stac = 0; section.GetStac(stac) && !section.GetAddedPoints().empty()) {
                    surveyed.push_back(std::round(100 * stac) / 100);
                    names.push_back(section.GetName());
                }
            EXPECT_EQ(surveyed, sections) << reading;
            EXPECT_TRUE(std::ranges::is_sorted(names)) << reading;
        }
    }
}

TEST_F(Import, AProfileThatIsMeasuredAgainBesideItsOldPlaceKeepsWhatWasBuiltOnIt) {
    // Two profiles 30 cm apart, both from 990 to 1010 across the road. Their distance is less than
    // the steps by which they are moved below, so the nearest former profile is not the right one.
    const auto survey = [&](double beside, int height) {
        std::string text;
        for (const int x : {990, 1010})
            text += FormatText("PR1 %d %.3lf %d\nPR2 %d %.3lf %d\n", x, 5050 + beside, height, x,
                               5050.3 + beside, height);
        ImportPrecniXYZ(Road(), File(text), {Name, X, Y, Z});
    };
    Sections(50);
    const int count = SectionCount();
    survey(0.05, 300);
    ASSERT_EQ(SectionCount(), count + 2);
    c_RuMnPrProfilDef& first = SectionAt(50.05);
    first.SetDescription("with a wall");

    // The first now lies beside where the second did.
    survey(0.355, 299);
    EXPECT_EQ(SectionCount(), count + 2);
    // PR1 now stands 5 mm from where PR2 was and has to be matched by its name. Matched by place
    // it would take over the section of PR2, and the wall would be left with another profile.
    EXPECT_EQ(&SectionAt(50.355), &first);
    EXPECT_EQ(Written(first.GetTerrainPoints()), "-10.00/299.00 10.00/299.00 ");
    EXPECT_EQ(SectionAt(50.655).GetName(), "PR2");
    EXPECT_NE(Messages().back().find("new place and ground: 2"), std::string::npos) << Messages().back();

    // And now where a regular one stands.
    survey(0, 298);
    // One less than before, because PR1 has taken the place of the regular section at 50.
    EXPECT_EQ(SectionCount(), count + 1);
    EXPECT_EQ(&SectionAt(50), &first);

    // Another place of the same name.
    survey(1.5, 297);
    // 1.5 m are too much for a second measurement, so PR1 and PR2 become new sections beside the
    // old ones: count + 1 + 2.
    EXPECT_EQ(SectionCount(), count + 3);
}

TEST_F(Import, AProfileThatIsMeasuredAgainIsKnownByItsNameWhateverItsGroundIsNow) {
    const auto survey = [&](double stac) {
        ImportPrecniSkupine(Road(), File(FormatText("*\nA %.1lf\n-5 300\n5 301\n", 1200 + stac)),
                            {Header::Station, Offsets::FromAxis}, {Name, Station}, {OffsetFromAxis, Z});
    };
    // The ids are copied before the loop, so that it does not walk a list from which points are
    // being taken.
    const auto deletePoints = [](const c_RuMnPrProfilDef& section) {
        const c_RuTrTockaIdArray points = section.GetAddedPoints();
        for (const c_RuTrTockaId& id : points) GetZeminApp()->GetDatabase().RemoveTocka(id);
    };
    // Three ways in which the section no longer shows its survey: the points are gone, they are
    // gone and the ground was worked out again without them, or the flags that are set say nothing
    // of a survey. The name A has to be enough.
    const struct {
        const char* name;
        std::function<void(c_RuMnPrProfilDef&)> change;
    } cases[] = {
        {"deleted", deletePoints},
        {"deleted and looked at",
         [&](c_RuMnPrProfilDef& section) { deletePoints(section), section.GetTerrainPoints(); }},
        {"with the terrain beside it",
         [](c_RuMnPrProfilDef& section) { section.SetFlags(PrProfilDefFlag::NamedByUser); }},
    };
    for (const auto& [name, change] : cases) {
        SCOPED_TRACE(name);
        Road().GetPrProfilDefSeznam().RemoveAll();
        survey(50);
        c_RuMnPrProfilDef& section = SectionAt(50);
        change(section);
        // This is 40 cm farther on and still counts as the same profile.
        survey(50.4);
        EXPECT_EQ(SectionCount(), 1);
        EXPECT_EQ(&SectionAt(50.4), &section);
        EXPECT_EQ(Written(section.GetTerrainPoints()), "-5.00/300.00 5.00/301.00 ");
    }
}

// A wall runs through all sections, so that each holds the user's work.
TEST_F(Import, AProfileThatIsMeasuredAgainGivesItsGroundToARegularSectionThatHoldsAWall) {
    const auto survey = [&](double beside, int height) {
        ImportPrecniXYZ(Road(),
                        File(FormatText("PR1 990 %.2lf %d\nPR1 1010 %.2lf %d\n", 5050 + beside, height,
                                        5050 + beside, height)),
                        {Name, X, Y, Z});
    };
    const c_RuMnPrElemTipId& wall = Road().GetPrElemTipMap().GetOrAddType("WALL", "WALL", 1);
    Sections(50);
    const int count = SectionCount();
    // The profile gets a section of its own at 49.6, beside the regular one at 50.
    survey(-0.4, 300);
    // Now both the section at 49.6 and the regular one hold a wall, so neither can be dropped for
    // being empty.
    for (c_RuMnPrProfilDef& section : Road().GetPrProfilDefSeznam().Items())
        section.GetProfil().AddElement(std::make_unique<c_RuMnPrElement>(wall));
    survey(0, 299);
    // The section at 49.6 is gone again. Its name and ground have moved to the regular section,
    // where the profile now stands.
    EXPECT_EQ(SectionCount(), count);
    EXPECT_EQ(SectionAt(50).GetName(), "PR1");
    EXPECT_EQ(Written(SectionAt(50).GetTerrainPoints()), "-10.00/299.00 10.00/299.00 ");
    EXPECT_NE(Messages().back().find("new place and ground: 1"), std::string::npos) << Messages().back();
}

// Makes the same trial with a field book, with coordinates and with a longitudinal profile. A
// single point left from the former survey would pull up the triangles around it and show as
// another height.
TEST_F(Import, ASurveyMadeAgainLeavesNothingOfTheWrongOneInTheSurface) {
    // Each with the first point at that offset, and all of them so high.
    const auto book = [&](double first, int height) {
        std::string text;
        for (const int stac : {0, 40, 80})
            text += FormatText("*\nS%d %d\n%.2lf %d\n0 %d\n10 %d\n", stac, 1200 + stac, first, height, height,
                               height);
        ImportPrecniSkupine(Road(), File(text), {Header::Station, Offsets::FromAxis}, {Name, Station},
                            {OffsetFromAxis, Z});
    };
    const auto coordinates = [&](double first, int height) {
        std::string text;
        for (const int stac : {0, 40, 80})
            for (const double offset : {first, 0.0, 10.0})
                text += FormatText("S%d %.2lf %d %d\n", stac, 1000 + offset, 5000 + stac, height);
        ImportPrecniXYZ(Road(), File(text), {Name, X, Y, Z});
    };
    const auto profile = [&](double first, int height) {
        std::string text;  // beside the axis, now left and now right, so that there is a surface
        // With first = -10 the points lie 0.20 m behind the tens, with -10.5 they lie at 0.21, so
        // the second profile is moved along the road as well.
        for (int i = 0; i < 9; ++i)
            text += FormatText("%.2lf %.2lf %d\n", 1000 + (i % 2 ? first : 10), 5000 + 10 * i - first / 50,
                               height);
        ImportVpZemin2(Road(), File(text), {X, Y, Z});
    };
    const std::pair<const char*, std::function<void(double, int)>> surveys[] = {
        {"book", book}, {"coordinates", coordinates}, {"profile", profile}};
    for (const auto& [name, survey] : surveys) {
        SCOPED_TRACE(name);
        // The second survey moves the outer left points by half a metre. The third keeps the
        // places and changes the heights alone.
        survey(-10, 301);
        survey(-10.5, 300);
        EXPECT_EQ(GroundHeights(), std::set<double>{300});
        survey(-10.5, 299);
        EXPECT_EQ(GroundHeights(), std::set<double>{299}) << "at the same places";
        // The next way of importing must start without the ground of this one.
        GetZeminApp()->GetDatabase().ClearAll();
    }
}

TEST_F(Import, ProfilesBesideThoseOfAnotherSurveyLeaveThemTheirGround) {
    // Four profiles 40 m apart, at 20, 60, 100 and 140 and by along farther on. Their numbers
    // start with first.
    const auto survey = [&](const char* name, int first, double along, int left, int right, int height) {
        std::string text;
        for (int i = 0; i < 4; ++i)
            text += FormatText("*\n%s%d %.2lf\n%d %d\n0 %d\n%d %d\n", name, first + i, 1220 + 40 * i + along,
                               left, height, height, right, height);
        ImportPrecniSkupine(Road(), File(text), {Header::Station, Offsets::FromAxis}, {Name, Station},
                            {OffsetFromAxis, Z});
    };
    // The second survey stands 50 cm behind the first, near enough for profiles measured again.
    // What speaks against it is another name, or a number that belongs elsewhere: the new A2 lies
    // at 20.5, the old one at 60. In that doubt both surveys are kept, even if their heights or
    // one of their sides agree.
    const struct {
        const char* description;
        const char* name;
        int first, left, right, height;
    } cases[] = {{"below sills", "B", 1, -20, 20, 299},
                 {"below sills, numbered one further", "A", 2, -20, 20, 299},
                 {"numbered on", "A", 5, -20, 20, 300},
                 {"perhaps the same, counted anew", "A", 2, -20, 10, 299},
                 {"from the other bank, with one more", "A", 2, -1, 20, 300}};
    for (const auto& [description, name, first, left, right, height] : cases) {
        SCOPED_TRACE(description);
        survey("A", 1, 0, -20, 10, 300);
        survey(name, first, 0.5, left, right, height);
        // Four old and four new ones, so none was taken for another.
        EXPECT_EQ(SectionCount(), 8);
        EXPECT_EQ(Written(SectionAt(20).GetTerrainPoints()), "-20.00/300.00 0.00/300.00 10.00/300.00 ");
        EXPECT_NE(Messages().back().find("surveyed before: 4, the first: \"" + std::string(name)),
                  std::string::npos)
            << Messages().back();
        while (SectionCount() > 0)
            Road().GetPrProfilDefSeznam().Remove(Road().GetPrProfilDefSeznam().GetAt(0));
    }
}

TEST_F(Import, AFieldBookReadAgainLeavesASillInTheProfile) {
    // A drop of 2 m between 1239.8 and 1240.2, with the section in its middle. If the second
    // reading cleared former points as far as 20 cm from the section, it would take away the edges
    // of the drop.
    ImportVpZemin(Road(), File("1230 301\n1239.8 301\n1240.2 299\n1250 299\n"), {Station, TerrainHeight});
    FieldBookForm form{Header::Station, Offsets::FromAxis};
    form.axisPoint = FieldBookForm::AxisPoint::IntoTerrainLine;
    for (int i = 0; i < 2; ++i)
        ImportPrecniSkupine(Road(), File("*\nP1 1240 301\n-10 301\n0 301\n10 301\n"), form,
                            {Name, Station, Z}, {OffsetFromAxis, Z});
    EXPECT_EQ(Profile(), "30.00/301.00 39.80/301.00 40.00/301.00 40.20/299.00 50.00/299.00 ");
}

TEST_F(Import, AFieldBookReadAgainRenewsItsPointsOnTheAxis) {
    FieldBookForm form{Header::Station, Offsets::FromAxis};
    form.axisPoint = FieldBookForm::AxisPoint::IntoTerrainLine;
    for (const char* const text : {"*\nP1 1240 301\n-10 301\n10 301\n*\nP2 1280 301\n-10 301\n10 301\n",
                                   "*\nP1 1240.3 300\n-10 300\n10 300\n*\nP2 1280 300\n-10 300\n10 300\n"})
        ImportPrecniSkupine(Road(), File(text), form, {Name, Station, Z}, {OffsetFromAxis, Z});
    // The first book's points are replaced, though P1 now lies 30 cm farther on. Left behind, 301
    // at 40.00 would stand right before 300 at 40.30.
    EXPECT_EQ(Profile(), "40.30/300.00 80.00/300.00 ");

    // Levelled, without a reading at the axis of the second one.
    form.heights = Heights::StaffReading;
    // The readings are in millimetres and give 301 + 0.5 - 2.5 = 299. P2 has no reading at offset
    // 0, so the profile loses its point at 80, the former one included.
    ImportPrecniSkupine(Road(),
                        File("*\nP1 1240.3 500 301\n-10 2500\n0 2500\n10 2500\n*\nP2 1280 500 301\n-10 2500\n"
                             "10 2500\n"),
                        form, {Name, Station, ReferenceLevelReading, Z}, {OffsetFromAxis, LevelReading});
    EXPECT_EQ(Profile(), "40.30/299.00 ");
    EXPECT_EQ(GroundHeights(), std::set<double>{299});
}

// The book has a blunder at station 40, and its correction stands 30 cm farther on.
TEST_F(Import, ABlunderLeavesTheLongitudinalProfileWithItsSurvey) {
    using enum FieldBookForm::AxisPoint;
    // In the first two cases the field book puts its own axis point into the profile, measured on
    // the axis or 2 cm beside it. In the other two V was levelled at the same station before. At
    // 300 it gives way to the section's 303 and goes with it; at 303 it is a measurement of its
    // own that agrees, and it stays.
    const struct {
        const char* levelled;
        FieldBookForm::AxisPoint axisPoint;
        double nearAxis;  // the offset of the point that was measured there
        const char* profile;
    } cases[] = {{"", IntoTerrainLine, 0, "40.30/301.00 "},
                 {"", IntoTerrainLine, 0.02, "40.30/301.00 "},
                 {"V 1240 300\nW 1250 300\n", Unused, 0, "40.30/301.00 50.00/300.00 "},
                 {"V 1240 303\nW 1250 300\n", Unused, 0, "40.00/303.00 50.00/300.00 "}};
    for (const auto& [levelled, axisPoint, nearAxis, profile] : cases) {
        // The expected profile alone would not tell the first two cases apart.
        SCOPED_TRACE(FormatText("%s, %.2lf", profile, nearAxis));
        // Sections, profile and terrain each hold a part of what was read, so all three are
        // cleared. The levelled text may then be empty, which imports nothing.
        Road().GetPrProfilDefSeznam().RemoveAll();
        Road().GetVpZemin().ClearPoints();
        GetZeminApp()->GetDatabase().ClearAll();
        ImportVpZemin(Road(), File(levelled), {Name, Station, TerrainHeight});
        FieldBookForm form{Header::Station, Offsets::FromAxis};
        form.axisPoint = axisPoint;
        for (const auto& [stac, height] : {std::pair(1240.0, 303), {1240.3, 301}}) {
            ImportPrecniSkupine(Road(),
                                File(FormatText("*\nA %.1lf %d\n-10 %d\n%.2lf %d\n10 %d\n", stac, height,
                                                height, nearAxis, height, height)),
                                form, {Name, Station, Z}, {OffsetFromAxis, Z});
            // The correction is read without asking for the axis point, and the profile still has
            // to follow it from 40 to 40.30.
            form.axisPoint = Unused;
        }
        EXPECT_EQ(Profile(), profile);
        // The blunder may stay in the terrain just where the profile keeps it too.
        EXPECT_EQ(GroundHeights().contains(303), Profile().find("303") != std::string::npos);
    }
}

// The ground along the axis was levelled by itself, before the sections or after them.
TEST_F(Import, WhatWasLevelledForTheLongitudinalProfileStaysThereWithoutTheSectionsSurvey) {
    const auto level = [&] {
        ImportVpZemin(Road(), File("V 1240 300\nW 1250 300\n"), {Name, Station, TerrainHeight});
    };
    // The two orders differ in which measurement at station 40 is the later one, and that one
    // shows in the profile.
    for (const bool isLevelledFirst : {true, false}) {
        Road().GetVpZemin().ClearPoints();
        GetZeminApp()->GetDatabase().ClearAll();
        if (isLevelledFirst) level();
        ImportPrecniSkupine(Road(), File("*\nA 1240\n-10 303\n0 303\n10 303\n"),
                            {Header::Station, Offsets::FromAxis}, {Name, Station}, {OffsetFromAxis, Z});
        if (!isLevelledFirst) level();
        EXPECT_EQ(Profile(), isLevelledFirst ? "40.00/303.00 50.00/300.00 " : "40.00/300.00 50.00/300.00 ");

        // Asked for while the section still exists, because the points to be removed are found
        // through it.
        const c_RuTrTockaIdArray ground = FindMeasuredGround({&SectionAt(40)});
        Road().GetPrProfilDefSeznam().RemoveAll();
        RemoveMeasuredGround(Road(), ground);
        // V shows 300 again in both orders, so its levelled height must not be lost when the
        // section's 303 covers it.
        EXPECT_EQ(Profile(), "40.00/300.00 50.00/300.00 ");
        // V and W are left, and none of the section's three points.
        EXPECT_EQ(GetZeminApp()->GetDatabase().GetPovrsine().front()->GetTockaCount(), 2);
    }
}

// The same file was read into the terrain, for the ground between.
TEST_F(Import, ASurveyMadeAgainIsRenewedInTheTerrainsOwnSurveyToo) {
    const auto sections = [&](const std::string& path) { ImportPrecniXYZ(Road(), path, {Name, X, Y, Z}); };
    const auto profile = [&](const std::string& path) { ImportVpZemin2(Road(), path, {Name, X, Y, Z}); };
    const std::function<void(const std::string&)> imports[] = {sections, profile};
    for (const auto& import : imports) {
        // Compares addresses, so the loop has to hold a reference to the array's element and not a
        // copy.
        const bool isProfile = &import == &imports[1];
        // Nine points either way. For the sections they form three rows 40 m apart. For the
        // profile they go along the axis at 5, 15, 25 and so on, with x at 990, 1000 and 1010 in
        // turn.
        const auto text = [&](double aside, int height) {
            std::string lines;
            for (int i = 0; i < 9; ++i)  // three sections, or along the axis, now left and now right
                lines += FormatText("S%d %d %.2lf %d\n", isProfile ? i : i / 3, 990 + 10 * (i % 3),
                                    5000 + (isProfile ? 10 * i + 5 : i / 3 * 40) + aside, height);
            return lines;
        };
        // Asked for in each round, because the terrain was cleared at the end of the one before.
        const c_RuTrPovrsinaId surface = GetZeminApp()->EnsureFirstPovrsina();
        // The terrain gets the file first, so that the import then finds points at the very same
        // places.
        EXPECT_EQ(GetZeminApp()->ImportPointsFile(surface, File(text(0, 301))), 9);
        import(File(text(0, 301)));
        import(File(text(0.02, 300)));
        EXPECT_EQ(GroundHeights(), std::set<double>{300});
        const c_RuTrPovrsina& povrsina = *GetZeminApp()->GetDatabase().FindPovrsina(surface);
        // Still nine: the corrected points, 2 cm aside, take the place of the former ones instead
        // of standing beside them.
        EXPECT_EQ(povrsina.FindSkupTockByType(SkupTockType::FromFiles)->GetTockaCount(), 9);
        GetZeminApp()->GetDatabase().ClearAll();
    }
}

// The first file went into the terrain alone, the corrected one into the sections. A wall's top stays behind
// its foot.
TEST_F(Import, ACorrectedSurveyRenewsTheTerrainsPointsUnderTheNamesOfNewSections) {
    // The wall's foot and top are 30 cm apart and differ by 3 m. If one new point renewed both,
    // one of the two heights would be lost.
    const auto text = [](double aside, double height) {
        return FormatText("S1 990 %.2lf %.1lf\nS1 1004 %.2lf %.1lf\nS1 1004.3 %.2lf %.1lf\n", 5040 + aside,
                          height, 5040 + aside, height, 5040 + aside, height + 3);
    };
    const c_RuTrPovrsinaId surface = GetZeminApp()->EnsureFirstPovrsina();
    // There is no section yet, and what ties the two files together is the name S1. Point 7 has
    // another name and lies far out, so it must keep its 290.
    GetZeminApp()->ImportPointsFile(surface, File(text(0, 301.5) + "7 900 5040 290\n"));
    ImportPrecniXYZ(Road(), File(text(0.02, 300)), {Name, X, Y, Z});
    // A multiset, so that a former point left beside its successor would be counted.
    std::multiset<double> heights;
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const c_RuTrPovrsina& povrsina = *terrain.FindPovrsina(surface);
    for (const c_RuTrTockaId& id : povrsina.FindSkupTockByType(SkupTockType::FromFiles)->GetTockaIds())
        heights.insert(terrain.FindTocka(id)->point.z);
    EXPECT_EQ(heights, (std::multiset<double>{290, 300, 300, 303}));
}

TEST_F(Import, HalfAProfileThatIsMeasuredAgainLeavesTheTerrainTheOtherHalf) {
    // The second file ends at the axis. Within its width 997 gives way to 995, while 1010 lies
    // outside and keeps 301.
    const std::string whole = "S1 990 5040 301\nS1 997 5040 301\nS1 1000 5040 301\nS1 1010 5040 301\n",
                      half = "S1 990 5040 300\nS1 995 5040 300\nS1 1000 5040 300\n";
    const c_RuTrPovrsinaId surface = GetZeminApp()->EnsureFirstPovrsina();
    GetZeminApp()->ImportPointsFile(surface, File(whole));
    // The whole profile goes into the section first, so that the half is a second measurement of
    // it.
    for (const std::string& text : {whole, half}) ImportPrecniXYZ(Road(), File(text), {Name, X, Y, Z});
    const c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    std::map<double, double> heights;
    const c_RuTrPovrsina& povrsina = *terrain.FindPovrsina(surface);
    for (const c_RuTrTockaId& id : povrsina.FindSkupTockByType(SkupTockType::FromFiles)->GetTockaIds())
        heights[terrain.FindTocka(id)->point.x] = terrain.FindTocka(id)->point.z;
    EXPECT_EQ(heights, (std::map<double, double>{{990, 300}, {995, 300}, {1000, 300}, {1010, 301}}));
}

TEST_F(Import, KeepsWhatWasTypedInASectionThatIsSurveyedAgain) {
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    const auto survey = [&](double aside, int height) {
        std::string text;
        for (const int x : {990, 1000, 1010})
            text += FormatText("S1 %ld %.2lf %ld\n", x, 5040 + aside, height);
        ImportPrecniXYZ(Road(), File(text), {Name, X, Y, Z});
    };
    survey(0, 301);
    // A height corrected by hand, from 301 to 302, has to count as the user's from now on.
    terrain.CorrectTocka(SectionAt(40).GetAddedPoints()[0], {990, 5040, 302}, "", "");
    const c_RuTrTockaId rock =
        GetZeminApp()->AddManualTocka(GetZeminApp()->EnsureFirstPovrsina(), {995, 5040, 303}, "", "");
    // No survey file has this point, so an import that took the section's points from the file
    // alone would lose it.
    SectionAt(40).AddTerrainPoint(rock);
    // Once in place and once 2 cm farther on, where the section and what was typed in it have to
    // move together.
    for (const double aside : {0.0, 0.02}) {
        survey(aside, 300);
        // The typed 302 and 303 stay, and the two other points go from 301 to 300.
        EXPECT_EQ(Written(SectionAt(40 + aside).GetTerrainPoints()),
                  "-10.00/302.00 -5.00/303.00 0.00/300.00 10.00/300.00 ");
        EXPECT_NE(Messages().back().find("that stay though this survey has others: 2"), std::string::npos)
            << Messages().back();
    }
}

// A river's bed is measured at 298, and its plain comes from the terrain. The user has typed a dyke there,
// and added a rock to the bed.
TEST_F(Import, AProfileThatIsMeasuredAgainKeepsTheTerrainBesideIt) {
    const auto survey = [&](double stac, int halfWidth, int height) {
        ImportPrecniSkupine(Road(),
                            File(FormatText("*\nA %.2lf\n%d %d\n%d %d\n", 1200 + stac, -halfWidth, height,
                                            halfWidth, height)),
                            {Header::Station, Offsets::FromAxis}, {Name, Station}, {OffsetFromAxis, Z});
    };
    // The bed is measured at the station before, 8 m to either side, and again at now with the
    // given half width. The message has to contain the text in told.
    const struct {
        const char* name;
        double before, now;
        int halfWidth;
        std::vector<double> heights;  // at the dyke, the left bank, the rock and the plain on the right
        const char* told;
        bool isDeleted = false;
    } cases[] = {
        {"in its place", 40, 40, 8, {305, 297, 299, 300}, "that stay though this survey has others: 1"},
        {"beside it", 40, 40.5, 8, {305, 297, 299, 300}, "that stay though this survey has others: 1"},
        {"at a section that holds work", 49.5, 50, 8, {305, 297, 299, 300}, "new place and ground: 1"},
        {"only the middle", 40, 40, 2, {305, 300, 299, 300}, "farther out before: 1, the first: \"A\""},
        {"with the plain", 40, 40, 25, {297.36, 298.21, 299, 297}, "and that are gone: 1"},
        {"after its points were deleted", 40, 40, 8, {305, 297, 297, 300}, "and that are gone: 1", true},
        {"likewise, at a section that holds work", 49.5, 50, 8, {305, 297, 297, 300}, "ground: 1", true},
    };
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    // With the plain measured too, the dyke gives way, and the ground runs from 297 at -25
    // straight to the rock, 299 at 3: it is 297 + 5 * 2 / 28 = 297.36 at -20, and 298.21 at -8.
    // With only the middle measured, the former banks at 8 m go, and the terrain's 300 is found
    // there. Where the points were deleted before, the rock goes as well and leaves 297.
    for (const auto& [name, before, now, halfWidth, heights, told, isDeleted] : cases) {
        SCOPED_TRACE(name);
        Road().GetPrProfilDefSeznam().RemoveAll();
        terrain.ClearAll();
        Ground(
            {950, 5000}, {1050, 5100}, [](double, double) { return 300; }, 5);
        Sections(50);
        // A description counts as work, so this section has to stay when the profile moves from
        // 49.5 onto it.
        SectionAt(50).SetDescription("with a wall");
        survey(before, 8, 298);
        c_RuMnPrProfilDef& section = SectionAt(before);
        const c_RuTrTockaIdArray measured = section.GetAddedPoints();
        // From here the terrain on both sides and the points near the section join its own points.
        // The new survey must not undo this setting.
        section.SetTerrainFromSurface(true);
        section.SetTerrainFromNearPoints(true);
        section.SetTerrainFromPoints(false);
        // Laid at the terrain's 300 and then corrected to 305, so that it counts as a height the
        // user has typed.
        const c_RuTrTockaId dyke = terrain.AddOwnTocka({{980, 5000 + before, 300}, false});
        terrain.CorrectTocka(dyke, {980, 5000 + before, 305}, "", "");
        section.AddTerrainPoints({dyke, GetZeminApp()->AddManualTocka(GetZeminApp()->EnsureFirstPovrsina(),
                                                                      {1003, 5000 + before, 299}, "", "")});
        // The section is left with the dyke and the rock, without a point of the first survey.
        if (isDeleted)
            for (const c_RuTrTockaId& id : measured) terrain.RemoveTocka(id);

        survey(now, halfWidth, 297);
        std::vector<double> found;
        for (const double offset : {-20, -8, 3, 25})
            found.push_back(
                std::round(GetHeightAt(SectionAt(now).GetTerrainPoints(), offset).value_or(0) * 100) / 100);
        EXPECT_EQ(found, heights);
        // True for neighbours less than 0.1 mm apart and also for a step back. That none is found
        // shows that the offsets rise and that no place has two points.
        const auto isSameOffset = [](double a, double b) { return b - a < 0.0001; };
        const std::vector<double>& offsets = SectionAt(now).GetTerrainPoints().GetParams();
        EXPECT_EQ(std::ranges::adjacent_find(offsets, isSameOffset), offsets.end());
        EXPECT_NE(Messages().back().find(told), std::string::npos) << Messages().back();
    }
}

TEST_F(Import, AProfileThatIsMeasuredAgainTellsOfHeightsThatItHasLeftInTheTerrain) {
    // The first profile's left end falls on this point and gives 301 against its 300. The second
    // book stands 50 cm farther on with 300 again, and the user must hear that a height of the
    // former profile stays here.
    GetZeminApp()->ImportPointsFile(GetZeminApp()->EnsureFirstPovrsina(), File("G1 990 5040 300\n"));
    for (const char* const book : {"*\nA 1240\n-10 301\n7 301\n", "*\nA 1240.5\n-10 300\n7 300\n"})
        ImportPrecniSkupine(Road(), File(book), {Header::Station, Offsets::FromAxis}, {Name, Station},
                            {OffsetFromAxis, Z});
    EXPECT_NE(Messages().back().find("former profiles that stay in the terrain: 1."), std::string::npos)
        << Messages().back();
}

TEST_F(Import, ASurveyMadeAgainForAVariantStandsInTheTerrainOnlyOnce) {
    const auto text = [&](double aside, int height) {
        std::string lines;
        for (int i = 0; i < 9; ++i)
            lines +=
                FormatText("S%d %d %.2lf %d\n", i / 3, 990 + 10 * (i % 3), 5000 + i / 3 * 40 + aside, height);
        return lines;
    };
    const c_RuTrPovrsinaId surface = GetZeminApp()->EnsureFirstPovrsina();
    // The survey reaches the terrain, the road and the copy, and its correction reaches the copy.
    // Four readings of nine points must leave nine in the terrain.
    GetZeminApp()->ImportPointsFile(surface, File(text(0, 301)));
    c_RuRdRoadObject& copy = AddCopy();
    ImportPrecniXYZ(Road(), File(text(0, 301)), {Name, X, Y, Z});
    ImportPrecniXYZ(copy, File(text(0, 301)), {Name, X, Y, Z});
    ImportPrecniXYZ(copy, File(text(0.02, 300)), {Name, X, Y, Z});
    const c_RuTrPovrsina& povrsina = *GetZeminApp()->GetDatabase().FindPovrsina(surface);
    EXPECT_EQ(povrsina.FindSkupTockByType(SkupTockType::FromFiles)->GetTockaCount(), 9);
}

// An engineer bills by it what is built of the road so far: an embankment of 2 m.
TEST_F(Import, WhatIsMeasuredForACopyLeavesTheOriginalAndTheTerrainTheirGround) {
    Ground({950, 4950}, {1050, 5250}, [](double, double) { return 300; });
    Sections(50);
    c_RuRdRoadObject& copy = AddCopy();
    // The same embankment, once by offsets and once by coordinates.
    const std::function<void()> imports[] = {
        [&] {
            ImportPrecniSkupine(copy, File("*\nP2 1250\n-50 300\n-5 302\n0 302\n5 302\n50 300\n"),
                                {Header::Station, Offsets::FromAxis}, {Name, Station}, {OffsetFromAxis, Z});
        },
        [&] {
            ImportPrecniXYZ(copy,
                            File("P2 950 5050 300\nP2 995 5050 302\nP2 1000 5050 302\n"
                                 "P2 1005 5050 302\nP2 1050 5050 300\n"),
                            {Name, X, Y, Z});
        }};
    // Taken while there is no import yet, so both show the level ground at 300.
    const std::string before = Written(SectionAt(50).GetTerrainPoints()),
                      profile = Written(*Road().GetVpZemin().GetPoints());
    for (const auto& import : imports) {
        SCOPED_TRACE(&import - imports);
        import();
        EXPECT_EQ(GroundHeights(), std::set<double>{300});
        EXPECT_EQ(Written(SectionAt(50).GetTerrainPoints()), before);
        // Makes the profile work out its ground again. One kept from before would look unchanged
        // even over a changed terrain.
        Road().GetVpZemin().Invalidate();
        EXPECT_EQ(Written(*Road().GetVpZemin().GetPoints()), profile);
        EXPECT_EQ(Written(copy.GetPrProfilDefSeznam().FindByName("P2")->GetTerrainPoints()),
                  "-50.00/300.00 -5.00/302.00 0.00/302.00 5.00/302.00 50.00/300.00 ");
    }
    // The terrain is read anew, and has points where the embankment was measured.
    GetZeminApp()->GetDatabase().ClearAll();
    // The terrain is level at 300 once more, so the 302 can come from nothing but the points that
    // the copy's section has kept.
    Ground({950, 4950}, {1050, 5250}, [](double, double) { return 300; });
    EXPECT_EQ(Written(copy.GetPrProfilDefSeznam().FindByName("P2")->GetTerrainPoints()),
              "-50.00/300.00 -5.00/302.00 0.00/302.00 5.00/302.00 50.00/300.00 ");
}

// After a slide. What was measured for a copy alone is newer than the road's former ground. What both stand
// on now needs no other import.
TEST_F(Import, NamesTheCopiesWhoseSectionsStayOnTheFormerProfiles) {
    Ground({950, 4950}, {1050, 5250}, [](double, double) { return 300; });
    c_RuRdRoadObject& copy = AddCopy();
    // Imports one profile with the given height on the axis and tells whether the message names
    // Copy. With isAlone the message must also say that the ground is for this design object
    // alone, and without it that must be missing.
    const auto isNamed = [&](c_RuRdRoadObject& road, double height, bool isAlone = false) {
        ImportPrecniSkupine(road, File(FormatText("*\nA 1250\n-20 300\n0 %.2lf\n20 300\n", height)),
                            {Header::Station, Offsets::FromAxis}, {Name, Station}, {OffsetFromAxis, Z});
        EXPECT_EQ(Messages().back().find("for this design object alone") != std::string::npos, isAlone)
            << height;
        return Messages().back().find("stand on the former profiles: 1, the first: \"Copy\"") !=
               std::string::npos;
    };
    // The copy has no section yet that could stand on a former profile.
    EXPECT_FALSE(isNamed(Road(), 300.5));
    // Now the copy stands on the same profile as the road, so reading it once more leaves nobody
    // behind.
    EXPECT_FALSE(isNamed(copy, 300.5));
    EXPECT_FALSE(isNamed(Road(), 300.5)) << "as it was";
    // The copy still has 300.5 on its axis while the road goes down to 298.
    EXPECT_TRUE(isNamed(Road(), 298)) << Messages().back();
    EXPECT_TRUE(isNamed(Road(), 296)) << "two surveys behind";
    // With 302 the copy gets ground of its own, so the road's next height does not leave it
    // behind.
    EXPECT_FALSE(isNamed(copy, 302, true));
    EXPECT_FALSE(isNamed(Road(), 297));
}

TEST_F(Import, AFieldBookIsGroundOfTheTerrainUnlessItsRoadLiesOnTheLineOfAnOlderOne) {
    const struct {
        const char* name;
        c_Point2d from, to;
        double stac;  // of the profile
        bool isCopy;
    } others[] = {{"copy", {1000, 5000}, {1000, 5200}, 0, true},
                  {"copy that was led on", {1000, 5000}, {1000, 5240}, 0, true},
                  {"copy that begins earlier", {1000, 4960}, {1000, 5200}, 40, true},
                  {"second track", {1004, 5000}, {1004, 5200}, 0, false},
                  {"begins where the other ends", {1000, 5200}, {1000, 5240}, 0, false},
                  {"ends where the other begins", {1000, 4960}, {1000, 5000}, 40, false},
                  {"branches off", {1000, 5000}, {1020, 5200}, 0, false}};
    // Reads a profile of 302 over ground at 300 and tells whether the terrain has taken it, judged
    // where the profile crosses the axis.
    const auto import = [&](c_RuMnDesignObject& road, double stac) {
        ImportPrecniSkupine(road, File(FormatText("*\nA %.0lf\n-20 302\n0 302\n20 302\n", 1200 + stac)),
                            {Header::Station, Offsets::FromAxis}, {Name, Station}, {OffsetFromAxis, Z});
        c_Point2d place;
        double height = 0;
        return road.GetOs().GetPointAtStac(stac, place) &&
               GetZeminApp()->GetZ(road.GetDefaultPovrsinaId(), place.x, place.y, height) && height == 302;
    };
    for (const auto& [name, from, to, stac, isCopy] : others) {
        SCOPED_TRACE(name);
        GetZeminApp()->GetDatabase().ClearAll();
        Ground({950, 4950}, {1050, 5250}, [](double, double) { return 300; });
        c_RuRdRoadObject& other = AddCopy(from, to);
        EXPECT_EQ(import(other, stac), !isCopy);
        // The road is older than the other one, so its survey goes into the terrain in all of
        // these cases, also where the other is a copy.
        EXPECT_TRUE(import(Road(), 0));
        RootFolder().RemoveObject(&other);
    }
}

// Its heights beside the terrain's would be a saw.
TEST_F(Import, TheGroundLineOfACopyIsTheTerrainsAndNamesTheOriginal) {
    Ground({950, 4950}, {1050, 5250}, [](double, double) { return 300; });
    c_RuRdRoadObject& copy = AddCopy();
    // The original is levelled first and the copy after it. Both times the message names the other
    // one, and the copy's profile has to show the new level.
    for (const auto& [road, other, level] : {std::tuple(&Road(), &copy, 302), {&copy, &Road(), 303}}) {
        std::string levelled;
        for (int stac = 1200; stac <= 1400; stac += 10) levelled += FormatText("%d %d\n", stac, level);
        Ask([&] { ImportVpZemin(*road, File(levelled), {Station, TerrainHeight}); });
        EXPECT_TRUE(
            HasPrinted("change the terrain, and so the ground of other design objects: " + other->GetName()))
            << Output();
        // Looks every 5 m, halfway between the levelled points as well, where a height of the
        // former ground would come through.
        for (double stac = 0, height = 0; stac <= 200; stac += 5)
            EXPECT_TRUE(copy.GetVpZemin().GetVisinaAtStac(stac, height) && height == level) << stac;
    }
}

// People stake out by the others' sections too.
TEST_F(Import, AFieldBookNamesTheOtherObjectsWhoseGroundItChanges) {
    const auto hilly = [](double x, double y) { return 300 + std::sin(x / 70) + std::cos(y / 90); };
    // The new profiles stand at 80 and 120 and reach 20 m to either side. The crossing road passes
    // right through the second one, while the one 300 m away shares the terrain but lies outside
    // their reach.
    const struct {
        const char* name;
        c_Point2d from, to;
        bool isChanged;
    } others[] = {{"in the same place", {1000, 5000}, {1000, 5200}, true},
                  {"its end moved by 1 cm", {1000, 5000}, {1000.01, 5200}, true},
                  {"second track", {1004, 5000}, {1004, 5200}, true},
                  {"passes on a bridge", {900, 5120}, {1100, 5120}, true},
                  {"farther away, on the same terrain", {1300, 5000}, {1300, 5200}, false},
                  {"where no ground was measured", {2000, 5000}, {2000, 5200}, false}};
    for (const auto& [name, from, to, isChanged] : others) {
        SCOPED_TRACE(name);
        GetZeminApp()->GetDatabase().ClearAll();
        Ground({850, 4900}, {1450, 5300}, hilly);
        c_RuRdRoadObject& other = AddCopy(from, to);
        // With sections every 20 m, some fall between the two profiles, where the new ground lies.
        other.GetPrProfilDefSeznam().SetInterval(20);
        // The message has to end with the name, so Copy is the last object in the list, and no
        // text follows it.
        const auto isNamed = [&] {
            ImportPrecniSkupine(Road(), File("*\nA 1280\n-20 305\n20 305\n*\nB 1320\n-20 305\n20 305\n"),
                                {Header::Station, Offsets::FromAxis}, {Name, Station}, {OffsetFromAxis, Z});
            return Messages().back().ends_with("the ground of other design objects: Copy");
        };
        EXPECT_EQ(isNamed(), isChanged) << Messages().back();
        EXPECT_FALSE(isNamed()) << "read again, it changes nothing";
        RootFolder().RemoveObject(&other);
    }
}

TEST_F(Import, ProfilesByCoordinatesGiveGroundToTheirOwnSectionsAloneAndThoseBetweenAreNamed) {
    Ground({950, 4950}, {1050, 5250}, [](double, double) { return 300; });
    Sections(50);
    // Profiles at 0, 50 and 150, with none at the regular section at 100.
    const auto survey = [&](int height) {
        std::string text;
        for (const int y : {5000, 5050, 5150})
            for (const int x : {950, 1000, 1050}) text += FormatText("S%d %d %d %d\n", y, x, y, height);
        ImportPrecniXYZ(Road(), File(text), {Name, X, Y, Z});
    };
    for (const int height : {302, 301}) {
        survey(height);
        EXPECT_EQ(Written(SectionAt(50).GetTerrainPoints()),
                  FormatText("-50.00/%d.00 0.00/%d.00 50.00/%d.00 ", height, height, height));
        double there = 0;
        // Even on the profile itself the terrain has kept its 300, so the new heights belong to
        // the section.
        EXPECT_TRUE(GetZeminApp()->GetDatabase().GetPovrsine().front()->GetZ(1000, 5050, there));
        EXPECT_EQ(there, 300);
    }
    // The section at 100 stands between two profiles and still has the terrain's 300. The one at
    // 200 lies behind the last profile and is not named.
    const SectionProblemRange between{SectionProblem::OffProfiles, 100, 100, "P3 (1+300.000)"};
    EXPECT_EQ(FindSectionsOffProfiles(Road()), between);
    SectionAt(150).SetFlags(PrProfilDefFlag::NamedByUser | PrProfilDefFlag::TerrainFromSurface);
    EXPECT_EQ(FindSectionsOffProfiles(Road()), between) << "also where the terrain goes on beside a profile";
    // Sections known before are passed over when the question is put again, so the answer shows
    // what a later change has added.
    const std::set<c_RuMnBaseObjectId> known = ListSectionsOffProfiles(Road());
    EXPECT_FALSE(FindSectionsOffProfiles(Road(), known));
    Road().GetPrProfilDefSeznam().AddNamedAtStac("New", 30);
    // The new section at 30 lies between the profiles at 0 and 50 and is not among the known ones.
    EXPECT_EQ(FindSectionsOffProfiles(Road(), known)->element, "New (1+230.000)");
    survey(300);
    EXPECT_FALSE(FindSectionsOffProfiles(Road())) << "the terrain is as measured";
}

// What is dug so far, 2 m deep. Nobody stands to the centimetre on a section, and one that stayed beside the
// profile without the excavation would take half of that out of the quantities.
TEST_F(Import, ARegularSectionGivesWayToAProfileOfTheWorksBesideItUnlessItHoldsTheUsersWork) {
    // The distance from the regular section at 50 is beside, and floor is the height of the
    // excavation's bottom. At 20 and 90 cm the regular section goes, at 1.5 m it stays. It also
    // stays if the profile equals the old ground, since its quantities are then the same.
    const struct {
        const char* name;
        double beside, floor;
        bool hasWall;
        std::vector<double> sections;
        const char* named;
    } cases[] = {
        {"behind it", 0.2, 298, false, {0, 50.2, 100, 150, 200}, ""},
        {"before it", -0.9, 298, false, {0, 49.1, 100, 150, 200}, ""},
        {"farther away", 1.5, 298, false, {0, 50, 51.5, 100, 150, 200}, ""},
        {"nothing is dug yet", 0.2, 300, false, {0, 50, 50.2, 100, 150, 200}, ""},
        {"a wall of a single section", 0.2, 298, true, {0, 50, 50.2, 100, 150, 200}, "P2 (1+250.000)"}};
    for (const auto& [name, beside, floor, hasWall, sections, named] : cases) {
        SCOPED_TRACE(name);
        GetZeminApp()->GetDatabase().ClearAll();
        Ground({950, 4950}, {1050, 5250}, [](double, double) { return 300; });
        c_RuRdRoadObject& copy = AddCopy();
        copy.GetPrProfilDefSeznam().SetInterval(50);
        // This is the section at 50. With a wall in it, it may not go, so the message names it
        // instead as one without the excavation.
        if (hasWall)
            copy.GetPrProfilDefSeznam().GetAt(1)->GetProfil().AddElement(
                std::make_unique<c_RuMnPrElement>(copy.GetPrElemTipMap().GetOrAddType("WALL", "WALL", 1)));
        std::string text;
        // The cut starts at 996 and rises to the old ground at 1040. With floor = 300 the profile
        // is as level as the terrain.
        for (const auto& [x, z] : {std::pair(960., 300.), {980, 300}, {995, 300}, {996, floor}, {1040, 300}})
            text += FormatText("W %.0lf %.2lf %.0lf\n", x, 5050 + beside, z);
        ImportPrecniXYZ(copy, File(text), {Name, X, Y, Z});
        const auto stations = [&] {
            std::vector<double> rounded;
            for (const c_RuMnPrProfilDef& section : copy.GetPrProfilDefSeznam().Items())
                rounded.push_back(std::round(100 * section.GetPosition().GetStac()) / 100);
            return rounded;
        };
        EXPECT_EQ(stations(), sections);
        const std::string told = "keep the ground from before, also in the quantities: ";
        EXPECT_EQ(Messages().back().find(told + named + ".") != std::string::npos, *named != 0)
            << Messages().back();
        // Changing the interval there and back lays the regular sections anew, also beside the
        // profile. LetRegularOnesGiveWay() then has to come to the same stations as the import
        // did.
        for (const double interval : {25, 50}) copy.GetPrProfilDefSeznam().SetInterval(interval);
        LetRegularOnesGiveWay(copy);
        EXPECT_EQ(stations(), sections) << "after the regular ones were laid anew";
        RootFolder().RemoveObject(&copy);
    }
}

TEST_F(Import, TellsOfProfilesWhoseHeightsHaveAnotherZero) {
    Ground({950, 4950}, {1050, 5250}, [](double, double) { return 300; });
    // The count of 1 leaves out Bed, whose bottom lies 4 m under the ground, as a river's may. The
    // other profile is 100 m too high in the first file and 100 m too low in the second.
    const auto isTold = [&] {
        return Messages().back().find("over or under the ground there was before: 1, the first: \"Wrong") !=
               std::string::npos;
    };
    ImportPrecniSkupine(Road(), File("*\nBed 1220\n-5 300\n0 296\n5 300\n*\nWrong 1280\n-5 400\n5 400\n"),
                        {Header::Station, Offsets::FromAxis}, {Name, Station}, {OffsetFromAxis, Z});
    EXPECT_TRUE(isTold()) << Messages().back();
    ImportPrecniXYZ(Road(),
                    File("Bed 995 5140 296\nBed 1005 5140 296\nWrong 995 5180 200\nWrong 1005 5180 200\n"),
                    {Name, X, Y, Z});
    EXPECT_TRUE(isTold()) << Messages().back();
}

TEST_F(Import, TellsOfAProfileThatStandsAtAnotherStationToo) {
    // Reads a book and tells whether the message points to an M2 that is left at 1+220.
    const auto read = [&](const char* book) {
        ImportPrecniSkupine(Road(), File(book), {Header::Station, Offsets::FromAxis}, {Name, Station},
                            {OffsetFromAxis, Z});
        return Messages().back().find("stay there: 1, the first: \"M2 (1+220.000)\"") != std::string::npos;
    };
    EXPECT_FALSE(read("*\nM1 1240\n-5 300\n5 300\n*\nM2 1220\n-5 303\n5 303\n"));
    // From 20 to 120 is too far for a profile measured again, so there are now two of that name,
    // and the message gives the station of the old one.
    EXPECT_TRUE(read("*\nM1 1240\n-5 300\n5 300\n*\nM2 1320\n-5 303\n5 303\n")) << Messages().back();
}

TEST_F(Import, KeepsTheVerticalWallsOfASection) {
    const FieldBookForm byStation{Header::Station, Offsets::FromAxis};
    // A wall is two points at one offset, and their order decides whether the ground goes down or
    // up there.
    const std::string walls = "-20.00/100.00 -4.00/100.00 -4.00/97.00 4.00/97.00 4.00/100.00 20.00/100.00 ";
    const auto read = [&](std::string_view book) {
        ImportPrecniSkupine(Road(), File(book), byStation, {Name, Station}, {OffsetFromAxis, Z});
    };
    // A runs from left to right. B goes outwards from the axis on both sides, so its left half has
    // to be turned round, with 100 before 97 at -4. C has three heights at one offset, which must
    // stay in the order 97, 98, 100.
    read(
        "*\nA 1250\n-20 100\n-4 100\n-4 97\n4 97\n4 100\n20 100\n"
        "*\nB 1260\n0 97\n4 97\n4 100\n20 100\n-4 97\n-4 100\n-20 100\n"  // outwards from the axis
        "*\nC 1270\n4 97\n4 98\n4 100\n5 100\n");
    EXPECT_EQ(Written(SectionAt(50).GetTerrainPoints()), walls);
    EXPECT_EQ(Written(SectionAt(60).GetTerrainPoints()),
              "-20.00/100.00 -4.00/100.00 -4.00/97.00 0.00/97.00 4.00/97.00 4.00/100.00 20.00/100.00 ");
    EXPECT_EQ(Written(SectionAt(70).GetTerrainPoints()), "4.00/97.00 4.00/98.00 4.00/100.00 5.00/100.00 ");

    // The same walls by coordinates, where two points have the same place in the plan and differ
    // in height alone.
    ImportPrecniXYZ(Road(),
                    File("D 980 5080 100\nD 996 5080 100\nD 996 5080 97\nD 1004 5080 97\nD 1004 5080 100\n"
                         "D 1020 5080 100\n"),
                    {Name, X, Y, Z});
    EXPECT_EQ(Written(SectionAt(80).GetTerrainPoints()), walls);
}

TEST_F(Import, ASurveyedSectionKeepsItsHeightsWhenOthersAreMeasuredInTheSamePlace) {
    // Starts with the station, so the caller puts the name before it.
    const auto bed = [&](int height) {
        return FormatText("1250\n-20 100\n-3 %d\n3 %d\n20 100\n", height, height);
    };
    const auto read = [&](c_RuMnDesignObject& object, const std::string& book) {
        ImportPrecniSkupine(object, File(book), {Header::Station, Offsets::FromAxis}, {Name, Station},
                            {OffsetFromAxis, Z});
    };
    const std::string before = "-20.00/100.00 -3.00/97.00 3.00/97.00 20.00/100.00 ";
    // Head and Foot claim the same station, and the first in the file gets it.
    read(Road(), "*\nHead " + bed(97) + "*\nFoot " + bed(96));
    EXPECT_EQ(Written(SectionAt(50).GetTerrainPoints()), before) << "the other one is left out";

    c_RuRdRoadObject& copy = AddCopy();
    read(copy, "*\nHead " + bed(97));
    // The road's bed goes down to 95. The copy has read points at the same places, and its heights
    // must not follow.
    read(Road(), "*\nHead " + bed(95));
    EXPECT_EQ(Written(SectionAt(50).GetTerrainPoints()),
              "-20.00/100.00 -3.00/95.00 3.00/95.00 20.00/100.00 ");
    EXPECT_EQ(Written(copy.GetPrProfilDefSeznam().FindByName("Head")->GetTerrainPoints()), before);
}

// An old road with a crown, measured on both sides of it.
TEST_F(Import, AFieldBooksHeaderGivesTheGroundAtTheAxisWhereNoLineOfPointsHasIt) {
    const auto unused = FieldBookForm::AxisPoint::Unused, used = FieldBookForm::AxisPoint::IntoTerrainLine;
    const std::string sides = "-3.00/300.00 3.00/300.00 ", crown = "-3.00/300.00 0.00/300.20 3.00/300.00 ";
    // Relative to 300.2 in the header, the points lie at 300.2 - 0.2 = 300. The header's height
    // becomes ground at 0 if the form wants it in the profile and no point was measured at the
    // axis; one that is 1 cm away goes before it. If the form does not ask for it, the height is
    // left out and the user is told.
    const struct {
        const char* name;
        Heights heights;
        FieldBookForm::AxisPoint axisPoint;
        const char* text;
        std::string ground;
        bool isTold;
    } cases[] = {
        {"perhaps a water level", Heights::AboveAxis, unused, "300.2\n-3 -0.2\n3 -0.2\n", sides, true},
        {"relative to the ground", Heights::AboveAxis, used, "300.2\n-3 -0.2\n3 -0.2\n", crown, false},
        {"wanted in the profile", Heights::Absolute, used, "300.2\n-3 300\n3 300\n", crown, false},
        {"perhaps another height", Heights::Absolute, unused, "300.2\n-3 300\n3 300\n", sides, true},
        {"measured twice", Heights::Absolute, used, "300.3\n-3 300\n0.01 300.2\n3 300\n",
         "-3.00/300.00 0.01/300.20 3.00/300.00 ", false},
        {"none measured", Heights::Absolute, used, "0\n-3 300\n3 300\n", sides, false},
        {"none written", Heights::Absolute, used, "\n-3 300\n3 300\n", sides, false},
    };
    for (const auto& [name, heights, axisPoint, text, ground, isTold] : cases) {
        SCOPED_TRACE(name);
        // The second reading meets the points that the first one left and has to give the same
        // ground and the same message.
        for (int reading = 0; reading < 2; ++reading) {
            ImportPrecniSkupine(Road(), File(std::string("*\nA 1250 ") + text),
                                {Header::Station, Offsets::FromAxis, heights, "*", axisPoint},
                                {Name, Station, Z},
                                {OffsetFromAxis, heights == Heights::AboveAxis ? HeightAboveAxis : Z});
            EXPECT_EQ(Written(SectionAt(50).GetTerrainPoints()), ground);
            EXPECT_EQ(Messages().back().find("Sections whose header has a height") != std::string::npos,
                      isTold)
                << Messages().back();
        }
    }
}

TEST_F(Import, ALevelledFieldBooksBenchmarkIsNoGroundInTheProfile) {
    FieldBookForm form{Header::Station, Offsets::FromAxis, Heights::StaffReading};
    form.axisPoint = FieldBookForm::AxisPoint::IntoTerrainLine;
    ImportPrecniSkupine(
        Road(), File("*\nA 1250 500 302\n-3 2500\n0 2400\n3 2500\n*\nB 1270 500 302\n-3 2500\n3 2500\n"),
        form, {Name, Station, ReferenceLevelReading, Z}, {OffsetFromAxis, LevelReading});
    // The instrument stands at 302 + 0.5 = 302.5, so the reading of 2400 on the axis is 300.10. B
    // has readings at its sides alone and gives the profile no point.
    EXPECT_EQ(Profile(), "50.00/300.10 ");
    // The highest ground is the point on the axis of A. The benchmark's 302 must not turn up in
    // the terrain.
    EXPECT_LE(*GroundHeights().rbegin(), 300.1);
    EXPECT_NE(Messages().back().find("without a reading at the axis: 1, the first: \"B 1270"),
              std::string::npos)
        << Messages().back();
}

// The heights are stations on the axis too. A marker may have a note beside it, which is no header.
TEST_F(Import, AFieldBooksPointIsNotTakenForAHeaderThatIsMissingOrStandsBesideTheMarker) {
    // With stations from 0, a height such as 50.5 is also a place on the road, so a point can pass
    // for a header.
    Road().SetStacOffset(0);
    const std::string points = "-18 52.1\n0 50.5\n12 49.9\n", hillside = "-18 69.1\n0 50.5\n12 39.9\n",
                      fromAxis = "0 50.5\n-18 52.1\n12 49.9\n";
    // The sections in leftOut have their header beside the marker, so the line below it is a
    // point. Those in inDoubt are read, although their header may be a point. In the fifth text
    // the second marker has no header, and -18 52.1 is read as a section named -18 at 52.1. A
    // number beside the marker that returns as the name below it speaks for a header.
    const struct {
        std::string text;
        int count;
        int leftOut;
        int inDoubt;
    } cases[] = {
        {"*A 30 50\n" + fromAxis, 0, 1, 0},
        {"*A 30 50\n" + hillside + "*B 90 50\n" + hillside, 0, 2, 0},
        {"*A 30\n" + points + "*B 90\n" + points, 0, 2, 0},
        {"*Profile A km 0.030\n" + points + "*Profile B km 0.090\n" + hillside, 0, 2, 0},
        {"*\nA 30\n" + points + "*\n" + points, 2, 0, 1},
        {"*\nA 30\n" + points + "*B 90\n" + fromAxis, 2, 0, 1},
        {"* Profile 5\n5 50\n" + points, 1, 0, 0},
        {"* Profile 5\n5 30\n" + points + "* Profile 6\n6 50\n" + points, 2, 0, 0},
        {"* List 3 2026\n5 30\n" + points + "* List 3 2026\n6 50\n" + points, 2, 0, 0},
        {"* Profile 5 2026\n5 30 50\n" + points, 1, 0, 1},
        {"* Profile 5 2026\n5 30 50\n" + points + "* Profile 6 2026\n6 50 50\n" + points, 2, 0, 0},
        {"*3 30 50\n3 30 50\n" + points, 1, 0, 0},
        {"* 5,5 m 7\nA 30 50\n" + points, 1, 0, 0},
    };
    for (const auto& [text, count, leftOut, inDoubt] : cases) {
        SCOPED_TRACE(text);
        Road().GetPrProfilDefSeznam().RemoveAll();
        EXPECT_EQ(ImportPrecniSkupine(Road(), File(text), {Header::Station, Offsets::FromAxis},
                                      {Name, Station, Z}, {OffsetFromAxis, Z, Name}),
                  count);
        const std::string& told = Messages().back();
        const auto tells = [&](const char* what, int number) {
            return told.find(FormatText(what, number)) != std::string::npos;
        };
        // If nothing is left out, the sentence with the number 0 must be missing as well.
        EXPECT_EQ(tells("left out: %d, because the line below their marker is a point", leftOut), leftOut > 0)
            << told;
        EXPECT_EQ(tells("header may be their first point: %d", inDoubt), inDoubt > 0) << told;
        // In the last text 5,5 m is a note beside the marker and no number with a decimal comma.
        EXPECT_EQ(told.find("decimal point"), std::string::npos) << told;
    }
}

// A station or a place reads like a point too.
TEST_F(Import, AFieldBookWhoseHeadersHaveNoNameMayHaveNotesBesideItsMarkers) {
    // Without a name, 1250 300 has the same shape as the points below it. A rule that went by the
    // shape alone would leave these sections out.
    for (const char* const marker : {"* P1", "****", "* Profile 5 2026"})
        EXPECT_EQ(ImportPrecniSkupine(Road(), File(marker + std::string("\n1250 300\n-18 302.1\n12 299.9\n")),
                                      {Header::Station, Offsets::FromAxis}, {Station, Z},
                                      {OffsetFromAxis, Z, Name}),
                  1);
}

TEST_P(FieldBooks, GiveTheSameGround) {
    const Book& book = GetParam();
    // A header with a name alone gives no station, so the section has to be there before the
    // import, which then adds none and returns 0.
    const bool exists = book.form.header == Header::Name;
    if (exists) Road().GetPrProfilDefSeznam().AddNamedAtStac("A", 50);
    // The line before the first marker belongs to no section and is passed over.
    EXPECT_EQ(
        ImportPrecniSkupine(Road(), File("Field book\n" + book.text), book.form, book.header, book.points),
        exists ? 0 : 1);
    ASSERT_EQ(SectionCount(), 1);
    EXPECT_EQ(SectionAt(50).GetName(), "A");
    // The header's height becomes ground on the axis if the form asks for it. In a levelled book
    // it is the benchmark's, and no point appears at 0.
    const bool hasHeader = book.form.axisPoint == FieldBookForm::AxisPoint::IntoTerrainLine &&
                           book.form.heights != Heights::StaffReading;
    EXPECT_EQ(Written(SectionAt(50).GetTerrainPoints()),
              std::string("-2.00/300.50 ") + (hasHeader ? "0.00/300.00 " : "") + "3.50/298.75 7.00/299.00 ");
    EXPECT_EQ(Profile(), hasHeader ? "50.00/300.00 " : "");
}

INSTANTIATE_TEST_SUITE_P(
    Import, FieldBooks,
    testing::Values(
        Book{{},
             {Name, X, Y},
             {X, Y, Z},
             "*\nA 1000 5050\n998 5050 300.5\n1003.5 5050 298.75\n1005 5050\n\n1006 5050 -9999\n1007 5050 "
             "299\n"},
        Book{{Header::Station, Offsets::FromAxis, Heights::AboveAxis, "#",
              FieldBookForm::AxisPoint::IntoTerrainLine},
             {Name, Station, Z},
             {OffsetFromAxis, HeightAboveAxis},
             "#\nOff 1900 300\n1 1\n#\nNoHeight 1210\n1 1\n#\n # 3\nA 1250 300\n-2 0.5\n3.5 -1.25\n7 -1\n"},
        Book{{Header::PlanPoint, Offsets::FromPrevious, Heights::AbovePrevious},
             {Name, X, Y, Z},
             {OffsetFromPrevious, HeightAbovePrevious},
             "*\nComma 1000 5010 300\n1,5 1\n2 1\n*\nA 1000 5050 300\n-2 0.5\n5.5 -1.75\n3.5 0.25\n"},
        Book{{Header::Name, Offsets::FromPrevious, Heights::StaffReading, "*",
              FieldBookForm::AxisPoint::IntoTerrainLine},
             {Name, Z, ReferenceLevelReading},
             {OffsetFromPrevious, LevelReading},
             "*\nUnknown 300 1500\n1 1000\n*\nA 300.00 1500\n-2 1000\n5.5 2750\n3.5 2500\n"}));

TEST_F(Import, APoleInARoadsProfileIsNoGround) {
    // Exactly POLE is a mark here, and it takes a point out of the ground where it stands raised.
    // The lower-case word in the last file is not recognised by this function.
    RegisterGroundMarks(
        [](std::string_view text) { return text == "POLE" ? GroundMark::WhereRaised : GroundMark::None; });
    GradeLine({{0, 302}, {200, 302}});
    ImportPrecniXYZ(Road(),
                    File("A 970 5020 300\nA 990 5020 300\nA 992 5020 306 POLE\nA 1005 5020 300.5 POLE\n"
                         "A 1030 5020 300\n"),
                    {Name, X, Y, Z, Description});
    EXPECT_NE(Messages().back().find("stand more than 2 m over the ground beside them: 1."),
              std::string::npos);
    // Works out the sections again and takes the top of the drawn ground at 20, so that a change
    // of flags just before the call has its effect.
    const auto highest = [&] {
        Road().RecalcPrecniAll();
        const AcGePoint2dArray ground = Points(20, "ZEMIN");
        return std::ranges::max_element(ground, {}, &AcGePoint2d::y)->y;
    };
    EXPECT_EQ(highest(), 300.5) << "what stands as low as the ground is ground";
    SectionAt(20).SetFlags(PrProfilDefFlag::TerrainFromSurface | PrProfilDefFlag::Surveyed);
    EXPECT_EQ(highest(), 300.5) << "with the terrain beside it";
    SectionAt(20).SetFlags(PrProfilDefFlag::TerrainFromPoints);
    EXPECT_EQ(highest(), 306) << "a section of a former file keeps its ground";

    // No mark applies to this 306, which rises 6 m over its neighbours, so the message gives the
    // section in which to look.
    ImportPrecniXYZ(Road(), File("B 970 5040 300\nB 992 5040 306 pole\nB 1030 5040 300\n"),
                    {Name, X, Y, Z, Description});
    EXPECT_NE(Messages().back().find("may stand on a pole or a rail: 1. The first is in section \"B\""),
              std::string::npos);
}

// Read into the terrain as well, as a survey has to be, they change its ground only now.
TEST_F(Import, ProfilesReadAgainIntoTheTerrainAreComparedWithTheGroundThere) {
    Ground({950, 4950}, {1050, 5250}, [](double, double) { return 300; });
    c_RuTrDatabase& terrain = GetZeminApp()->GetDatabase();
    // The group for points that come from files, to which the survey is added below.
    const c_RuTrSkupTock& files =
        *terrain.FindPovrsina(GetZeminApp()->EnsureFirstPovrsina())->EnsureSkupTock(SkupTockType::FromFiles);
    std::string text;
    std::vector<c_RuTrTocka> points;
    // The same twelve points go into the text for the sections and into the list for the terrain.
    for (const int y : {5043, 5063, 5083})
        for (const int x : {985, 995, 1005, 1015}) {
            text += FormatText("S%d %d %d 300.85\n", y, x, y);
            points.emplace_back(AcGePoint3d(x, y, 300.85), true);
        }
    ImportPrecniXYZ(Road(), File(text), {Name, X, Y, Z});
    // The sections have had 300.85 since the import, while the terrain around still has 300.
    // Compared with the sections, the new points would seem to change nothing, so the count of 12
    // shows that the terrain is what they are held against.
    EXPECT_EQ(AddSurvey(terrain, files, points).among.GetCount(), 12);
    EXPECT_EQ(AddSurvey(terrain, files, points).among.GetCount(), 0) << "the same file once more";
}
