/*
 * Writes small files of calculated water levels, imports them with the river's command and checks
 * which section gets which level. A level has to find its section by the river's name, the station
 * and the place in plan, and a file is taken as a whole or not at all. From the level follow the
 * shores, which are sought on the ground, on the slopes of a new bed or on exported lines, and the
 * water line in the profile. Each import replaces the levels of the one before, which several
 * tests rely on.
 */
#include "platform/database/entities/Polylines.h"
#include "platform/database/entities/Texts.h"
#include "platform/os/Files.h"
#include "river/WaterLevels.h"
#include "tests/river/TestRiver.h"
#include "xsection/elements/ElementTypes.h"

namespace {

const std::string Head = "BEGIN HEADER:\r\n  UNITS: METRIC\r\nEND HEADER:\r\n\r\nBEGIN CROSS-SECTIONS:\r\n";
const std::string Tail = "END CROSS-SECTIONS:\r\n";

// The cut line runs along the northing 2030, whatever the station, so only a section at 30 lies
// where the file says. The level may be a list with one value for each flood.
std::string Section(const std::string& station, const std::string& level) {
    return "  CROSS-SECTION:\r\n    STREAM ID:STREAM_Reka\r\n    REACH ID:REACH_Reka\r\n    STATION:" +
           station +
           "\r\n    CUT LINE:\r\n      1010 , 2030\r\n      980 , 2030\r\n    WATER ELEVATION:" + level +
           "\r\n    WATER SURFACE EXTENTS:\r\n      1004, 2030, 996, 2030\r\n  END:\r\n";
}

// The search starts anew after each replacement, so the new name must not contain the old one, or
// the loop would never end.
std::string OfStream(const std::string& stream, std::string sections) {
    constexpr std::string_view Own = "STREAM_Reka";
    for (std::size_t at; (at = sections.find(Own)) != std::string::npos;)
        sections.replace(at, Own.size(), stream);
    return sections;
}

struct WaterLevels : TestRiver, testing::Test {
    void Import(const std::string& content) {
        SaveFile(folder / "reka.sdf", content);
        AnswerFile(folder / "reka.sdf");
        Command("RuViRgHecWaterEl");
    }
    void ImportThree() {
        // The sections stand at 10, 30 and 70. The result at 29.95 goes to the one at 30, the one
        // at 50.* finds no section and is passed over, and of the two values at 70 the first
        // counts.
        Import(Head + Section("70", "102.75, 109") + Section("50.*", "102.6") + Section("29.95", "102.5") +
               Section("10", "102.25") + Tail);
    }

    TemporaryFolder folder;
};

TEST_F(WaterLevels, ShowOnceInTheProfileAndItsTable) {
    ImportThree();
    River().DrawVp();
    River().DrawVp();

    const auto lines = OnLayer<AcDbPolyline>("VP_WATER_ELEVATION");
    ASSERT_EQ(lines.size(), 1u);
    c_Transform2d view{};
    River().GetVpTransform(view);
    AcGePoint2dArray drawn;
    for (int i = 0; i < lines[0]->numVerts(); ++i) {
        c_Point2d point = lines[0]->pointAt(i);
        view.InvertPoint(point);
        drawn.push_back({point.x, point.y});
    }
    EXPECT_TRUE(SameLine(drawn, {{10, 102.25}, {30, 102.5}, {70, 102.75}}));
    for (const char* level : {"102.25", "102.50", "102.75"})
        EXPECT_EQ(std::ranges::count(All<AcDbText>(), level, &AcDbText::textString), 1) << level;
}

TEST_F(WaterLevels, ReachFromShoreToShoreOfTheirOwnSectionAlsoAfterReopening) {
    // A hollow, 2 m deep at the axis.
    SectionAt(30).SetTerrainPoints({PointAt(30, -8), SurveyPoint({1000, 2030, 104}), PointAt(30, 6)});
    // From 106 at -8 the ground falls to 104 at the axis and rises to 106 at 6, so water at 105
    // reaches halfway on both sides, to -4 and 3. The third point stands at the axis.
    Import(Head + Section("70", "111") + Section("30", "105") + Tail);
    EXPECT_TRUE(SameLine(Points(30, "RUVI_TR_WATER_ELEVATION"), {{-4, 105}, {3, 105}, {0, 105}}));

    ASSERT_TRUE(Workspace().SaveToFile(folder / "reka.ruw") && OpenWorkspace(folder / "reka.ruw"));
    // The picture has its axis at 500 and its heights from 100, so the shores at -4 and 3 are
    // drawn at 496 and 503, and the level 105 at 5.
    ASSERT_TRUE(River().DrawPrecniAt(SectionAt(30), {500, 0, 1, 1}, false));
    const auto level = OnLayer<AcDbPolyline>("RUVI_WATER_ELEVATION");
    const auto surface = OnLayer<AcDbPolyline>("RUVI_TR_WATER_ELEVATION");
    ASSERT_EQ(level.size(), 1u);
    ASSERT_EQ(surface.size(), 1u);
    EXPECT_TRUE(SameLine({level[0]->pointAt(0), level[0]->pointAt(1)}, {{495, 5}, {505, 5}}));
    EXPECT_TRUE(SameLine({surface[0]->pointAt(0), surface[0]->pointAt(1)}, {{496, 5}, {503, 5}}));
    EXPECT_EQ(GetWaterLevel(SectionAt(70)), 111);
    EXPECT_FALSE(GetWaterLevel(SectionAt(10)));
}

// The ground lies at 106 and the bed at 100. A slope of 3:2 meets the ground 4 m beyond the bed's edge.
TEST_F(WaterLevels, ReachFromSlopeToSlopeInANewBed) {
    const auto shores = [&](const char* level) {
        Import(Head + Section("30", level) + Tail);
        return Points(30, "RUVI_TR_WATER_ELEVATION");
    };
    EXPECT_TRUE(SameLine(shores("103"), {{-3, 103}, {3, 103}, {0, 103}}));

    // A hollow is there already, and a wider bed was calculated.
    SectionAt(30).SetTerrainPoints({PointAt(30, -8), SurveyPoint({1000, 2030, 101}), PointAt(30, 6)});
    // The marks are set by element type and point, so those made from the section at 10 count at
    // 30 too. Water at 102 then reaches 1 + 2 / 1.5 = 7 / 3 m, to the slopes. At 105.5 it stands
    // over their ends and reaches the ground: 4.5 m up at 5 in 8 is 7.2 m, at 5 in 6 it is 5.4 m.
    MarkChannel();
    EXPECT_TRUE(SameLine(shores("102"), {{-7.0 / 3, 102}, {7.0 / 3, 102}, {0, 102}}));
    EXPECT_TRUE(SameLine(shores("105.5"), {{-7.2, 105.5}, {5.4, 105.5}, {0, 105.5}})) << "over the slopes";
}

// A slope of 3:2 begins at each of its ends.
TEST_F(WaterLevels, ReachFromSlopeToSlopeWhereTheBedLiesBesideTheAxis) {
    auto bed = std::make_unique<c_RuMnPrElement>(GetOrAddChannelType(River(), ChannelType::Bed));
    bed->AddFixedPoints(AcGePoint2dArray{{-8, 100}, {-6, 100}});
    SectionAt(30).GetProfil().AddElement(std::move(bed));
    // The water reaches 3 / 1.5 = 2 m beyond either end of the bed, from -10 to -4. The axis stays
    // dry, and the third point lies at -7 instead.
    Import(Head + Section("30", "103") + Tail);
    EXPECT_TRUE(SameLine(Points(30, "RUVI_TR_WATER_ELEVATION"), {{-10, 103}, {-4, 103}, {-7, 103}}));
}

// The old channel lies from 5 to 8 m, where its wall stays; the bed is widened up to that. Its left slope of
// 3:2 meets the ground at -5 m.
TEST_F(WaterLevels, ReachOverAnOldBankThatIsDugAway) {
    c_RuTrTockaIdArray ground;
    for (const auto& [offset, height] : {std::pair(-8, 106), {3, 106}, {5, 101}, {8, 101}, {9, 107}})
        ground.push_back(SurveyPoint({1000.0 + offset, 2030, height * 1.0}));
    SectionAt(30).SetTerrainPoints(ground);
    for (const auto& [name, points] : {std::pair(ChannelType::Bed, AcGePoint2dArray{{-1, 100}, {8, 100}}),
                                       {ChannelType::Slope.right, {{8, 100}, {8, 101}}}}) {
        auto line = std::make_unique<c_RuMnPrElement>(GetOrAddChannelType(River(), name));
        line->AddFixedPoints(points);
        SectionAt(30).GetProfil().AddElement(std::move(line));
    }
    // At 104 the old bank between 3 and 5 would stop the water, but the bed runs below it. On the
    // left the slope gives -1 - 4 / 1.5 = -11 / 3, on the right the old wall gives 8 + 3 / 6 =
    // 8.5, with and without marks.
    for (const bool isMarked : {false, true}) {
        if (isMarked) MarkChannel();
        Import(Head + Section("30", "104") + Tail);
        EXPECT_TRUE(SameLine(Points(30, "RUVI_TR_WATER_ELEVATION"), {{-11.0 / 3, 104}, {8.5, 104}, {0, 104}}))
            << isMarked;
    }
}

// Of 108 m, on ground of 106 m. The left one is 4 m farther away. Their dry sides are lines of their own.
TEST_F(WaterLevels, ReachFromDykeToDykeWhereTheirPointsWereExported) {
    const auto add = [&](const std::string& name, const AcGePoint2dArray& points) {
        auto line = std::make_unique<c_RuMnPrElement>(River().GetPrElemTipMap().GetOrAddType(name, name, 1));
        line->AddFixedPoints(points);
        River().ChangeFlagList(MarkedPoints::ForRiverExport)->SetFlag(line->GetElemTipId().number, 1, true);
        SectionAt(30).GetProfil().AddElement(std::move(line));
    };
    // The side facing the river falls from 108 to 106 within 2 m, so water at 107 reaches -13 and
    // 9. The dry sides would give -15 and 11; they are added first, so taking the first line found
    // would fail.
    for (const auto& [side, offset] : {std::pair(-1.0, -14.0), {1.0, 10.0}}) {
        const std::string name = "DYKE" + std::to_string(offset);
        add(name + " DRY", {{offset, 108}, {offset + 2 * side, 106}});
        add(name, {{offset, 108}, {offset - 2 * side, 106}});
    }
    Import(Head + Section("30", "107") + Tail);
    EXPECT_TRUE(SameLine(Points(30, "RUVI_TR_WATER_ELEVATION"), {{-13, 107}, {9, 107}, {0, 107}}));
}

TEST_F(WaterLevels, AreThoseOfTheFirstFloodWhichIsNamed) {
    const std::string floods = "NUMBER OF PROFILES: 2\r\nPROFILE NAMES:\r\n  \"HQ10\"\r\n  \"HQ100\"\r\n";
    Import(floods + Head + Section("30", "102.5, 103.1") + Tail);
    EXPECT_EQ(GetWaterLevel(SectionAt(30)), 102.5);
    EXPECT_TRUE(HasPrinted("first of the 2 floods in the file: HQ10.")) << Output();
    // Two floods are named again, but with a single level there was no choice to report.
    Import(floods + Head + Section("30", "102.5") + Tail);
    EXPECT_FALSE(HasPrinted("floods"));
}

// They are drawn as far as they are known: beyond there may be a sill.
TEST_F(WaterLevels, LeaveAGapInTheProfileWhereASectionHasNone) {
    // The sections at 30 and 50 get no level, so one line goes from 10 to 15 and another from 70
    // to 90, with nothing between them.
    for (const double stac : {15, 50, 90}) AddSection(stac);
    Import(Head + Section("10", "102.25") + Section("15", "102.25") + Section("70", "101") +
           Section("90", "101") + Tail);
    River().DrawVp();
    EXPECT_EQ(OnLayer<AcDbPolyline>("VP_WATER_ELEVATION").size(), 2u);
    EXPECT_TRUE(HasPrinted(River().GetName() + ": Cross sections without a water level: 2, the first at"))
        << Output();
}

// Above and below a sill they are metres apart.
TEST_F(WaterLevels, AreOfTheNearestResultWhereSectionsStandClosely) {
    AddSection(29.95);
    AddSection(30.04);
    Import(Head + Section("30.04", "101") + Section("30", "102") + Section("29.95", "103") + Tail);
    for (const auto& [stac, level] : {std::pair(29.95, 103), {30, 102}, {30.04, 101}})
        EXPECT_EQ(GetWaterLevel(SectionAt(stac)), level) << stac;

    // The section at 29.95 takes this result, so the one 5 cm away gets none. Without a section at
    // 29.95 it would go to the one at 30, as in the import of three.
    Import(Head + Section("29.95", "103") + Tail);
    EXPECT_FALSE(GetWaterLevel(SectionAt(30)));
}

TEST_F(WaterLevels, HoldOnlyWhereTheyWereCalculated) {
    c_RuMnPrProfilDefSeznam& sections = River().GetPrProfilDefSeznam();
    sections.RemoveAll();
    sections.SetInterval(20);
    Import(Head + Section("40", "103") + Section("60", "101.5") + Tail);
    // The closer interval adds a section at 50 between two known levels. It gets none, as levels
    // aren't interpolated.
    sections.SetInterval(10);
    EXPECT_FALSE(GetWaterLevel(SectionAt(50)));
    EXPECT_EQ(GetWaterLevel(SectionAt(60)), 101.5);

    // 3 m farther from the start, the section has kept its place.
    MoveApex(0, {1000, 1997});
    EXPECT_EQ(GetWaterLevel(SectionAt(63)), 101.5);
    EXPECT_EQ(sections.GetCount(), 12);  // every 10 m, and the end
}

// Its sections come to stand some centimetres beside their round stations.
TEST_F(WaterLevels, LetNoSectionStandTwiceOnceTheAxisIsTurnedAndTurnedBackAndMoved) {
    const auto lay = [&](const std::vector<c_Point2d>& apexes) {
        while (!River().GetOs().IsEmpty()) River().GetOs().RemoveKrivinaAt(0);
        for (const c_Point2d& apex : apexes) Axis({apex});
    };
    const std::vector<c_Point2d> upstream{{1000, 2000}, {1000, 2060}, {1020, 2100}};
    lay(upstream);
    c_RuMnPrProfilDefSeznam& sections = River().GetPrProfilDefSeznam();
    sections.RemoveAll();
    sections.SetInterval(20);
    for (c_RuMnPrProfilDef& section : sections.Items()) {
        auto wall =
            std::make_unique<c_RuMnPrElement>(River().GetPrElemTipMap().GetOrAddType("WALL", "WALL", 1));
        wall->AddFixedPoints(AcGePoint2dArray{{6, 100}, {6, 103}});
        section.GetProfil().AddElement(std::move(wall));
    }
    Import(Head + Section("20", "103") + Section("40", "103") + Section("80", "103") + Tail);
    lay({upstream.rbegin(), upstream.rend()});
    lay(upstream);
    // The first leg grows from 60 to 60.13 m, which shifts what lies behind the bend by
    // centimetres. A section left beside its round station must not get a second regular one next
    // to it.
    MoveApex(1, {1004, 2060});
    const auto isRegular = [](const c_RuMnPrProfilDef& section) {
        return section.HasFlags(PrProfilDefFlag::AtInterval);
    };
    EXPECT_EQ(std::ranges::count_if(sections.Items(), isRegular), 5);  // from 0 to 80
}

// The file has all its sections at 30.
TEST_F(WaterLevels, AreNamedWhereTheyWereCalculatedAtAnotherPlace) {
    const std::string warning = "lie elsewhere, so that their levels may be wrong: ";
    Import(Head + Section("30", "103") + Tail);
    EXPECT_FALSE(HasPrinted(warning)) << Output();
    // The section at 10 lies 20 m from the cut line at 2030. It alone is named, since the text
    // goes on right after its name.
    Import(Head + Section("10", "102") + Section("30", "103") + Tail);
    EXPECT_TRUE(HasPrinted(warning + SectionAt(10).GetName() + ". If")) << Output();
}

// The file has its cut line straight from end to end.
TEST_F(WaterLevels, AreThoseOfTheirPlaceWhereASectionBendsOnTheLand) {
    c_RuTrTockaIdArray ground;
    for (const AcGePoint3d& point : {AcGePoint3d{980, 2053, 108}, {1000, 2050, 108}, {1010, 2053, 108}})
        ground.push_back(SurveyPoint(point));
    // The section's ends lie on the line at 2053 while its middle, at the axis, is 3 m away at
    // 2050. That distance must not count as another place.
    AddSection(50).SetTerrainPoints(ground);
    std::string section = Section("50", "103");
    for (std::size_t at; (at = section.find(" 2030")) != std::string::npos;) section.replace(at, 5, " 2053");
    Import(Head + section + Tail);
    EXPECT_FALSE(HasPrinted("lie elsewhere")) << Output();
}

TEST_F(WaterLevels, MayBeThoseOfAVariantWhoseNameIsTheSameWhenShortened) {
    River().SetName("Baca varianta 1");
    RootFolder().AddObject(std::make_unique<c_RuRgRegulacijaObject>(&RootFolder(), "Baca varianta 2"));
    // With STREAM_ in front, 16 characters leave nine for the name, and both variants become "Baca
    // vari". The level is still taken, but the other variant is named.
    Import(Head + OfStream("STREAM_Baca vari", Section("30", "103")) + Tail);
    EXPECT_EQ(GetWaterLevel(SectionAt(30)), 103);
    EXPECT_TRUE(HasPrinted("calls 'Baca varianta 2' the same")) << Output();
}

TEST_F(WaterLevels, StayAsTheyWereAfterADamagedFile) {
    ImportThree();
    // The station 70 is in order in the files built on this, yet it must keep 102.75, since
    // nothing may be taken before the whole file is read. Cut off after two digits, 107 would pass
    // for a level of 10, so only the section's closing line shows that it is complete.
    const std::string sound = Head + Section("70", "108");
    const std::string next = Section("30", "107");
    for (const std::string& damaged :
         {sound + next.substr(0, next.find("107") + 2), sound + Section("30", "1o7") + Tail,
          sound + Section("30", "nan") + Tail, sound + Section("", "107") + Tail,
          sound + next.substr(next.find("STREAM")) + Tail,
          sound + next.substr(0, next.find("END:")) + next + Tail, Head + Section("500", "107") + Tail,
          std::string(5000, '\0')}) {
        Import(damaged);
        EXPECT_EQ(Messages().size(), 1u) << damaged;
        EXPECT_EQ(GetWaterLevel(SectionAt(70)), 102.75) << damaged;
        EXPECT_EQ(GetWaterLevel(SectionAt(30)), 102.5) << damaged;
    }

    // The file's own closing line may be missing as long as its last section is complete.
    Import(sound);
    EXPECT_TRUE(Messages().empty());
    EXPECT_EQ(GetWaterLevel(SectionAt(70)), 108);
}

TEST_F(WaterLevels, AreTakenThoughASectionWasntCalculated) {
    ImportThree();
    // An empty level is no damage, unlike one that can't be read. The section at 30 loses its
    // former level, as does the one at 10, which the file leaves out, and both are named.
    Import(Head + Section("70", "108") + Section("30", "") + Tail);
    EXPECT_TRUE(Messages().empty());
    EXPECT_EQ(GetWaterLevel(SectionAt(70)), 108);
    EXPECT_FALSE(GetWaterLevel(SectionAt(30)));
    EXPECT_TRUE(HasPrinted("has none for them: " + SectionAt(10).GetName() + ", " + SectionAt(30).GetName()))
        << Output();
}

TEST_F(WaterLevels, AreThoseOfThisRiverAndOfTheLastFile) {
    ImportThree();
    const std::string other = OfStream("STREAM_Sava", Section("30", "150") + Section("70", "150"));
    Import(Head + Section("70", "108") + other + Tail);
    EXPECT_EQ(GetWaterLevel(SectionAt(70)), 108);
    EXPECT_FALSE(GetWaterLevel(SectionAt(30)));
    EXPECT_TRUE(HasPrinted(SectionAt(10).GetName() + ", " + SectionAt(30).GetName())) << Output();

    // One that names no river of this name may come from a model that calls it otherwise.
    Import(Head + other + Tail);
    EXPECT_EQ(GetWaterLevel(SectionAt(30)), 150);

    // Of several, that which lies here: the other's section at 70 is elsewhere.
    const std::string here = OfStream("STREAM_Drava", Section("30", "160"));
    // Both rivers have a section at 30 that lies here, but the first one's at 70 has its cut line
    // at 2030 too, 40 m away, so the second river is taken. Where two fit equally well, as next,
    // nothing is imported and the levels stay.
    Import(Head + other + here + Tail);
    EXPECT_EQ(GetWaterLevel(SectionAt(30)), 160);
    Import(Head + here + OfStream("STREAM_Soca", Section("30", "170")) + Tail);
    ASSERT_EQ(Messages().size(), 1u);
    EXPECT_NE(Messages()[0].find("STREAM_Drava, STREAM_Soca, while this one would be STREAM_Reka."),
              std::string::npos)
        << Messages()[0];
    EXPECT_EQ(GetWaterLevel(SectionAt(30)), 160);

    // The hydraulic program keeps 16 characters, of which the last may be a blank.
    River().SetName("Kamniska Bistrica");
    // STREAM_Kamniska and the blank after it make 16 characters, and the blank is lost in the
    // file. The river has to be recognised by this name although another one is there.
    Import(Head + other + OfStream("STREAM_Kamniska", Section("30", "103")) + Tail);
    EXPECT_EQ(GetWaterLevel(SectionAt(30)), 103);
}

}  // namespace
