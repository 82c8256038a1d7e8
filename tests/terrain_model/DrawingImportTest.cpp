/*
 * Runs the import commands as a user would and checks the ground that comes of them. A TerrainHost
 * holds a drawing and a surface: a test adds entities, and Ask runs a command while feeding it
 * answers in the order of its questions, the selection first and the limits of height last.
 * Messages are recognised by their number and values, such as "TrRes 308: 0 1", and the result by
 * counts of points and lines or by heights from GetZ. Where a later import must see other
 * entities, a new drawing is opened while the surface stays.
 */
#include "terrain/commands/DrawingImport.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "terrain/model/GroundMarks.h"
#include "terrain/model/PointsOnCurve.h"
#include "tests/terrain_model/TerrainHost.h"

#include <gtest/gtest.h>

namespace {

// What an import brought into the surface.
struct Imported {
    int points;
    int strings;
    bool operator==(const Imported&) const = default;
};

Imported ImportedInto(const c_RuTrPovrsina& surface) {
    std::vector<c_RuTrNizId> strings;
    surface.GetNizIds(strings);
    // The vertices of lines are not part of the point count, so a single imported line comes to
    // {0, 1}.
    return {surface.GetTockaCount(), static_cast<int>(strings.size())};
}

TEST(DrawingImport, TakesWhatLiesBetweenTheHeights) {
    const AcDb3dPolyline bent({{0, 0, 100}, {5, 5, 150}, {9, 0, 200}});
    AcDbPolyline contour({{{0, 0}, 0}, {{5, 0}, 1}, {{5, 5}, 0}}, true);
    contour.setElevation(120);
    // The limits are 100 and 200. A point at exactly 200 is still taken, a block reference there
    // is not. Faces and lines come whole or not at all: one corner at 201 or one end at 99 turns
    // the rest away.
    const struct {
        std::unique_ptr<AcDbEntity> entity;
        Imported expected;
    } cases[] = {
        {AcDbPoint({1, 1, 100}).clone(), {1, 0}},
        {AcDbPoint({1, 1, 200}).clone(), {1, 0}},
        {AcDbPoint({1, 1, 200.01}).clone(), {0, 0}},
        {AcDbBlockReference({1, 1, 199.99}, {}).clone(), {1, 0}},
        {AcDbBlockReference({1, 1, 200}, {}).clone(), {0, 0}},
        {AcDbFace({0, 0, 100}, {1, 0, 100}, {1, 1, 100}, {0, 1, 200}).clone(), {4, 0}},
        {AcDbFace({0, 0, 100}, {1, 0, 100}, {1, 1, 100}, {0, 1, 201}).clone(), {0, 0}},
        {AcDbLine({0, 0, 100}, {1, 0, 200}).clone(), {0, 1}},
        {AcDbLine({0, 0, 99}, {1, 0, 200}).clone(), {0, 0}},
        {AcDbLine({0, 0, 100}, {0, 0, 200}).clone(), {0, 0}},  // two heights at one place
        {bent.clone(), {0, 1}},
        {contour.clone(), {0, 1}},
        {AcDbCircle({1, 1, 150}, 1).clone(), {0, 0}},
    };
    for (const auto& [entity, expected] : cases) {
        TerrainHost host;
        host.Add(*entity);
        int result = 0;
        host.Ask([&] { result = ImportTockeFromDwgEntities(host.Surface()); }, "all", "", "100", "200");
        EXPECT_EQ(ImportedInto(host.Surface()), expected) << entity->isA()->name;
        EXPECT_EQ(result, expected.points + expected.strings);
        // An import that brings nothing must not leave the data marked as modified.
        EXPECT_EQ(GetZeminApp()->IsModified(), result > 0);
        // The circle is the one kind here that cannot be imported, and only it gives this message.
        // Entities refused for their heights do not.
        EXPECT_EQ(host.HasPrinted("TrRes 494: 1"), entity->isA() == AcDbCircle::desc());
    }
}

TEST(DrawingImport, ALineThatIsRefusedTakesNoSurveyPointWithIt) {
    TerrainHost host;
    const c_RuTrTockaId measured = host.Surface().AddManualTocka({5, 5, 150}, "A1", "");
    host.Add(AcDb3dPolyline({{0, 0, 140}, {5, 5, 150.004}, {9, 0, 145}}));  // the survey has centimetres
    // Begins at the survey point and fits there, but has 146 at (9, 0), where the line before has
    // 145. It is therefore refused as a whole.
    host.Add(AcDb3dPolyline({{5, 5, 150}, {20, 0, 140}, {9, 0, 146}}));
    host.Ask([&] { ImportTockeFromDwgEntities(host.Surface()); }, "all", "", "0", "");
    EXPECT_EQ(ImportedInto(host.Surface()), (Imported{1, 1}));
    EXPECT_TRUE(host.HasPrinted("TrRes 308: 0 1")) << host.Output();
    EXPECT_TRUE(host.HasPrinted("TrRes 309: 140 150"));

    std::vector<c_RuTrNizId> strings;
    host.Surface().GetNizIds(strings);
    const c_RuTrNiz& line = *host.Terrain().FindNiz(strings[0]);
    EXPECT_TRUE(line.constraint);
    // The line must run through the measured point itself, not through a second one at the same
    // place.
    EXPECT_EQ(line.GetTockaIds()[1], measured);
    c_RuTrTockaId there;
    EXPECT_FALSE(host.Surface().FindTockaAtXY(20, 0, there)) << "left over of the refused line";
    // One line was refused, and (9, 0) is where it contradicts the other.
    EXPECT_TRUE(host.HasPrinted("TrRes 414: 1 9 0")) << host.Output();
}

TEST(DrawingImport, LinesThatCrossBothShapeTheGround) {
    TerrainHost host;
    host.Add(AcDbLine({0, 5, 102}, {10, 5, 102}));
    host.Add(AcDbLine({4, 0, 100}, {4, 5.002, 102}));  // ends a hair beyond
    host.Add(AcDbLine({8, 0, 100}, {8, 10, 100}));
    host.Ask([&] { ImportTockeFromDwgEntities(host.Surface()); }, "all", "", "0", "");
    // At (8, 5) the lines come in with 102 and 100, and 102 stands. The third line then climbs to
    // the crossing, so halfway there, at (8, 2.5), it has 101 and not 100.
    const struct {
        AcGePoint2d place;
        double height;
    } ground[] = {{{2, 5}, 102}, {{6, 5}, 102}, {{9, 5}, 102}, {{8, 5}, 102}, {{4, 0}, 100}, {{8, 2.5}, 101}};
    host.Ask([&] {
        for (const auto& [place, height] : ground) {
            double z = 0;
            EXPECT_TRUE(host.Surface().GetZ(place.x, place.y, z));
            EXPECT_NEAR(z, height, 1e-9) << place.x << " " << place.y;
        }
    });
    EXPECT_TRUE(host.HasPrinted("TrRes 418: 8 5 102 100")) << host.Output();
    // Where the second line ends both heights are 102, so there is no difference to tell.
    EXPECT_FALSE(host.HasPrinted("TrRes 418: 4")) << host.Output();
}

TEST(DrawingImport, SaysWhichPointsFoundTheirPlaceTaken) {
    TerrainHost host;
    host.Surface().AddManualTocka({5, 5, 150}, "A1", "");
    // The first agrees with the survey point and makes up the result of 1. The other two
    // contradict it and are the 2 in the message, followed by their place.
    for (const double height : {150, 151, 152}) host.Add(AcDbPoint({5, 5, height}));
    host.Ask([&] { EXPECT_EQ(ImportTockeFromDwgEntities(host.Surface()), 1); }, "all", "", "0", "");
    EXPECT_TRUE(host.HasPrinted("TrRes 412: 2 5 5")) << host.Output();
}

// References to two blocks, with a height and more in their attributes.
void AddPointBlocks(TerrainHost& host) {
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    AcDbObjectId block, reference;
    for (const char* name : {"Tocka", "Drevo"})
        ASSERT_TRUE(drawing.ImportBlockFromDwg(ZeminResources().DrawingsFolder() + "STTOCKA.dwg", name, block,
                                               false, nullptr));
    const std::vector<std::string> tags{"VISINA", "OZNAKA", "OPIS"};
    // x tells the references apart. Beside plain heights there is one with a unit, an empty one,
    // one of 900, which is above the limit, and one with a leading blank.
    const struct {
        const char* block;
        double x;
        std::vector<std::string> values;
    } references[] = {
        {"Tocka", 1, {"12.5", "T1", "rob ceste"}},
        {"Tocka", 2, {"12.5m", "T2", ""}},
        {"Tocka", 3, {"", "T3", ""}},
        {"Tocka", 4, {"900", "T4", ""}},
        {"Drevo", 5, {" 14", "33", ""}},
    };
    for (const auto& one : references)
        drawing.InsertBlockRefByName(one.block, reference, {one.x, 0, 0}, 0, 1, {}, tags, one.values, {});
    // Not a block, so the import has to pass it over: message 50021 still counts five references
    // to two blocks.
    host.Add(AcDbPoint({9, 9, 9}));
}

TEST(DrawingImport, TakesHeightNameAndDescriptionFromBlocks) {
    // Empty answers bring the references at 1 and 5. The 900 falls outside 0 to 800, and "12.5m"
    // and the empty text are the two without a readable height, the first of them at (2, 0). An
    // unknown block or tag is asked for again, so those rows hold one answer more. With "oznaka"
    // as the tag for heights, the name 33 becomes the height of the single point.
    const struct {
        std::deque<UserInput> answers;
        int points;
        const char* printed;
    } cases[] = {
        // block, tags for height, name and description, heights
        {{"", "", "", "", "0", ""}, 2, "TrRes 311: 1 0 800"},
        {{"", "", "", "", "0", ""}, 2, "TrRes 416: 2 2 0 12.5m"},
        {{"tocka", "visina", "", "", "0", ""}, 1, "TrRes 310: 4 6"},
        {{"Hisa", "drevo", "", "", "", "0", ""}, 1, "TrRes 50022: Hisa"},
        {{"*", "KOTA", "oznaka", "", "", "0", "50"}, 1, "TrRes 50023: KOTA"},
        {{"*", TestHost::Esc}, 0, "TrRes 50021: 5 2"},
    };
    for (const auto& [answers, points, printed] : cases) {
        TerrainHost host;
        AddPointBlocks(host);
        const auto import = [&] {
            const c_RuTrSkupTock& group = *host.Surface().EnsureSkupTock(SkupTockType::FromBlocks);
            ImportTockeFromDwgBlocks(host.Surface().GetSettings(), group);
        };
        // The selection is the same for all cases and has to come before the answers from the
        // table.
        std::deque<UserInput> all{"all", ""};
        all.insert(all.end(), answers.begin(), answers.end());
        host.Ask(import, all);
        EXPECT_EQ(host.Surface().GetTockaCount(), points) << printed;
        EXPECT_TRUE(host.HasPrinted(printed)) << host.Output();
        c_RuTrTockaId id;
        // The reference at 1 is missing where another block or tag was chosen or the import was
        // broken off.
        if (!host.Surface().FindTockaAtXY(1, 0, id)) continue;
        const c_RuTrTocka& first = *host.Terrain().FindTocka(id);
        EXPECT_EQ(first.point.z, 12.5);
        EXPECT_EQ(first.name, "T1");
        EXPECT_EQ(first.opis, "rob ceste");
    }
}

TEST(DrawingImport, ACorrectedSurveyMovesItsPointsWhicheverWayTheyCameBefore) {
    TerrainHost host;
    const auto survey = [&](const c_RuTrSkupTockId& group, double aside, double height) {
        DatabaseReceiver receiver(group);
        // The points stand 5 m apart. The first two are moved by aside and the third is not, so a
        // near match and an exact one are both tried.
        for (int i = 0; i < 3; ++i)
            receiver.AddPoint(c_RuTrTocka({5 * i + (i < 2 ? aside : 0), 0, height}, true, std::to_string(i)));
        EXPECT_EQ(receiver.Finish().points, 0);
    };
    survey(host.Surface().EnsureSkupTock(SkupTockType::FromFiles)->id, 0, 101.5);
    // Comes 1 cm aside, 1.5 m lower and in another group. It must correct the three points that
    // are there, not add three more.
    survey(host.Surface().EnsureSkupTock(SkupTockType::FromBlocks)->id, 0.01, 100);
    c_RuTrTockaIdArray ids;
    host.Surface().GetTockaIdsOfIncludedGroups(ids);
    ASSERT_EQ(ids.size(), 3u);
    for (const c_RuTrTockaId& id : ids) EXPECT_EQ(host.Terrain().FindTocka(id)->point.z, 100);
}

// The lines of one drawing, and then those of another one.
TEST(DrawingImport, BreakLinesThatComeAgainTakeThePlaceOfTheFormerOnes) {
    using Lines = std::vector<AcGePoint3dArray>;
    // Two edges at 100 with the bottom at 98 between them. The height is read at (4, 3), which
    // lies on the bottom line.
    const Lines ditch{{{0, 5, 100}, {9, 5, 100}}, {{0, 3, 98}, {9, 3, 98}}, {{0, 1, 100}, {9, 1, 100}}};
    // strings counts the lines after both drawings: 3 means that the new ones took the place of
    // the old, 4 or 5 that some were added. Height decides along with distance. A line moved by 2
    // cm at the same height is the same line, while one 4 cm aside but 3 m higher is another.
    // Message 468 goes on with the start of a line that lies beside an older one, such as (0,
    // 3.04).
    const struct {
        const char* description;
        Lines lines;
        int strings;
        double bottom;
        const char* printed;
    } cases[] = {
        {"some centimetres aside, and drawn from the other end",
         {{{9.02, 5, 100}, {0.02, 5, 100}}, {{9.02, 3, 98}, {0.02, 3, 98}}, {{0, 1, 100}, {9, 1, 100}}},
         3,
         98,
         "TrRes 467"},
        {"the top of a wall, whose foot was the bottom's line, and an edge that has stayed",
         {{{0, 5, 100}, {9, 5, 100}}, {{0, 3.04, 101}, {9, 3.04, 101}}},
         4,
         98,
         "TrRes 468: 1 0 3.04"},
        {"all lies higher: that may be a kerb's top",
         {{{0, 5.03, 100.12}, {9, 5.03, 100.12}}, {{0, 1.03, 100.12}, {9, 1.03, 100.12}}},
         5,
         98,
         "TrRes 468"},
        {"the bottom was dredged, and measured at other places",
         {{{1, 3.2, 97.5}, {4.5, 3.2, 97.5}, {8, 3.2, 97.5}}},
         4,
         98,
         "TrRes 468: 1 1 3.2"},
        {"another ditch", {{{0, 13, 99}, {9, 13, 99}}}, 4, 98, "TrRes 308"},
    };
    for (const auto& [description, lines, strings, bottom, printed] : cases) {
        SCOPED_TRACE(description);
        TerrainHost host;
        for (const Lines& drawing : {ditch, lines}) {
            // The surface stays while the drawing changes, so "all" picks just the lines of this
            // round.
            host.OpenNewDrawing();
            for (const AcGePoint3dArray& line : drawing) host.Add(AcDb3dPolyline(line));
            host.Ask([&] { ImportTockeFromDwgEntities(host.Surface()); }, "all", "", "0", "");
        }
        EXPECT_EQ(ImportedInto(host.Surface()).strings, strings);
        EXPECT_TRUE(host.HasPrinted(printed)) << host.Output();
        double z = 0;
        EXPECT_TRUE(host.Surface().GetZ(4, 3, z));
        EXPECT_NEAR(z, bottom, 1e-9);
    }
}

// A road's edge, and the stream that passes under it.
TEST(DrawingImport, LinesThatCrossGiveTheSameGroundInWhicheverStepsTheyAreRead) {
    // A line is picked by a place on it: 35,0 is on the road and 22,9 on the stream.
    const std::deque<UserInput> road{"35,0", ""}, stream{"22,9", ""}, streamAndRoad{"22,9", "35,0", ""},
        all{"all", ""};
    const struct {
        const char* description;
        std::vector<std::deque<UserInput>> steps;
    } cases[] = {{"at once", {all}},
                 {"the stream later, with the road again", {road, all}},
                 {"the road later, with the stream again", {stream, all}},
                 {"the road again, alone", {all, road}},
                 {"picked the other way round", {streamAndRoad}}};
    for (const auto& [description, steps] : cases) {
        SCOPED_TRACE(description);
        TerrainHost host;
        host.Add(AcDb3dPolyline({{0, 0, 100}, {40, 0, 100}}));
        host.Add(AcDb3dPolyline({{22, -10, 98}, {22, 10, 98}}));
        // Taken as a copy, because the limits of height are appended and the table is const.
        for (std::deque<UserInput> answers : steps) {
            answers.insert(answers.end(), {"0", ""});
            host.Ask([&] { ImportTockeFromDwgEntities(host.Surface()); }, answers);
        }
        double z = 0;
        // The lines meet at (22, 0) with 100 and 98. If the stream's height stood there, the road
        // would sag to 100 - 2 * 20 / 22, about 98.2, at x = 20.
        EXPECT_TRUE(host.Surface().GetZ(20, 0, z));
        EXPECT_NEAR(z, 100, 1e-9);
    }
}

// The edge of a field comes again with the stream, and stood before the road.
TEST(DrawingImport, AStreamOfAnotherDrawingDoesNotLowerTheRoad) {
    TerrainHost host;
    const AcDb3dPolyline field({{0, 30, 100}, {40, 30, 100}});
    const auto import = [&] {
        host.Ask([&] { ImportTockeFromDwgEntities(host.Surface()); }, {"all", "", "0", ""});
    };
    host.Add(field);
    host.Add(AcDb3dPolyline({{0, 0, 100}, {40, 0, 100}}));
    import();
    host.OpenNewDrawing();
    host.Add(AcDb3dPolyline({{22, -10, 98}, {22, 10, 98}}));
    // This line is older in the surface than the road. Coming along with it must not make the
    // stream count as older than the road too, or the crossing would take 98.
    host.Add(field);
    import();
    double z = 0;
    EXPECT_TRUE(host.Surface().GetZ(20, 0, z));
    EXPECT_NEAR(z, 100, 1e-9);
}

// Contours round a spur that falls by 1:10 from its top at (0, 0). At first they are taken by their chords.
TEST(DrawingImport, ContoursFollowTheirArcs) {
    TerrainHost host;
    // A bulge is the tangent of a quarter of the arc's angle, so tan(pi / 8) makes a quarter
    // circle and 0 a straight chord. The third round reads the same arcs once more.
    for (const double bulge : {0., std::tan(std::numbers::pi / 8), std::tan(std::numbers::pi / 8)}) {
        host.OpenNewDrawing();
        for (const double radius : {30, 40, 50, 60}) {
            AcDbPolyline contour(
                {{{radius, -60}, 0}, {{radius, 0}, bulge}, {{0, radius}, 0}, {{-60, radius}, 0}});
            contour.setElevation(110 - radius / 10);
            host.Add(contour);
        }
        host.Ask([&] { ImportTockeFromDwgEntities(host.Surface()); }, "all", "", "0", "");
        // The arcs have to replace the chords between the same ends, and then themselves, so there
        // are four contours after each round.
        EXPECT_EQ(ImportedInto(host.Surface()).strings, 4);
    }
    for (const double angle : {0.1, 0.5, 0.785, 1.3}) {
        double z = 0;
        EXPECT_TRUE(host.Surface().GetZ(44 * std::cos(angle), 44 * std::sin(angle), z));
        // 110 - 44 / 10 = 105.6. Chords would not do: at 45 degrees the one of the 60 m contour
        // passes 60 * cos(pi / 4) = 42.4 m from the centre, so the place at 44 m would already lie
        // beyond it.
        EXPECT_NEAR(z, 105.6, 0.01) << angle;
    }
}

// Two rails on flat ground, and a ditch whose line begins at one of them. The survey and its drawing come in
// either order, and the drawing once more.
TEST(DrawingImport, LinesAlongRailsDontLiftTheGround) {
    // A point described as "Rail" is sure to lie above the ground, so its height must not shape
    // it.
    RegisterGroundMarks(
        [](std::string_view text) { return text == "Rail" ? GroundMark::Certain : GroundMark::None; });
    for (const std::string order : {"pll", "lpl"}) {
        SCOPED_TRACE(order);
        TerrainHost host;
        const TemporaryFolder folder;
        // Four ground points at height 100 surround the track, and the six points on the rails are
        // 1 m higher. A row holds name, x, y and height.
        std::string points = "1 0 -9 100\n2 0 9 100\n3 40 -9 100\n4 40 9 100\n";
        for (const int x : {0, 20, 40}) points += FormatText("Rail %d -1 101\nRail %d 1 101\n", x, x);
        SaveFile(folder / "points.txt", points);
        for (const double y : {-1, 1}) host.Add(AcDb3dPolyline({{0, y, 101}, {20, y, 101}, {40, y, 101}}));
        host.Add(AcDb3dPolyline({{40, 1, 101}, {40, 5, 99}}));
        int told = 0;
        for (const char next : order) {
            if (next == 'p')
                host.Ask(
                    [&] { GetZeminApp()->ImportPointsFile(host.Surface().GetId(), folder / "points.txt"); });
            else
                host.Ask([&] { ImportTockeFromDwgEntities(host.Surface()); }, "all", "", "0", "");
            // Counts the rounds in which message 493 was given. It is due in one of the three,
            // whichever order the survey and the drawing come in.
            told += host.HasPrinted("TrRes 493");
            EXPECT_FALSE(host.HasPrinted("TrRes 471")) << host.Output();
        }
        EXPECT_EQ(told, 1);
        double z = 0;
        // Without the rails the place lies in the triangle (0, -9, 100), (0, 9, 100), (40, 1,
        // 101), a quarter of the way up from 100 to 101. With the rails as ground it would be 101.
        EXPECT_TRUE(host.Surface().GetZ(10, 0, z));
        EXPECT_NEAR(z, 100.25, 1e-9) << "on the way up to where the ditch begins";
        c_RuTrTockeOnCurve crossed;
        // This cut crosses both rails, and neither may be met as a break line.
        EXPECT_EQ(host.Surface().IntersectCurveWithNizi(AcGeLineSeg2d({10, -9}, {10, 9}), crossed), 0);
    }
}

// Rails at y = -1 and 1 are surveyed every 20 m, and the edge of a road that crosses them at its points.
TEST(DrawingImport, ALineWithFurtherVerticesIsARailsUnlessItCrossesTheTrackOrHasSurveyedGround) {
    RegisterGroundMarks(
        [](std::string_view text) { return text == "Rail" ? GroundMark::Certain : GroundMark::None; });
    // What decides is which surveyed points a line uses. The first two follow one rail, past its
    // end or with vertices in between. The edge joins points of both rails, and the next line ends
    // on the ground point at (40, 9). The ditch and the pond touch a single rail point, the pond
    // at its start and again at its end.
    const struct {
        const char* name;
        AcGePoint3dArray vertices;
        bool isRail;
    } cases[] = {
        {"led on", {{0, 1, 101}, {20, 1, 101}, {40, 1, 101}, {50, 1, 101}}, true},
        {"smoothed", {{0, 1, 101}, {5, 1, 101}, {10, 1, 101}, {15, 1, 101}, {20, 1, 101}}, true},
        {"an edge that crosses", {{20, -6, 101}, {20, -1, 101}, {20, 1, 101}, {20, 6, 101}}, false},
        {"down to the ground", {{0, 1, 101}, {20, 1, 101}, {40, 1, 101}, {40, 9, 100}}, false},
        {"a ditch that begins there", {{40, 1, 101}, {40, 5, 99}}, false},
        {"a pond that begins there", {{40, 1, 101}, {40, 5, 99}, {30, 5, 99}, {40, 1, 101}}, false},
    };
    for (const auto& [name, vertices, isRail] : cases) {
        SCOPED_TRACE(name);
        TerrainHost host;
        const TemporaryFolder folder;
        SaveFile(folder / "points.txt",
                 "1 40 9 100\nRail 0 -1 101\nRail 0 1 101\nRail 20 -1 101\nRail 20 1 101\nRail 40 -1 101\n"
                 "Rail 40 1 101\n");
        GetZeminApp()->ImportPointsFile(host.Surface().GetId(), folder / "points.txt");
        host.Add(AcDb3dPolyline(vertices));
        host.Ask([&] { ImportTockeFromDwgEntities(host.Surface()); }, "all", "", "0", "");
        std::vector<c_RuTrNizId> lines;
        host.Surface().GetNizIds(lines);
        // The line is stored in either case. A rail merely goes without the constraint, which
        // keeps it from shaping the ground.
        ASSERT_EQ(lines.size(), 1u);
        EXPECT_EQ(host.Terrain().FindNiz(lines[0])->constraint, !isRail);
        EXPECT_EQ(host.HasPrinted("TrRes 493"), isRail);
    }
}

TEST(DrawingImport, TakesNoPictureOfTheTerrainForGround) {
    TerrainHost host;
    c_RuTrPovrsina& surface = host.Surface();
    for (const AcGePoint3d& point : {AcGePoint3d(0, 0, 101.5), {9, 0, 101.5}, {0, 9, 101.5}})
        surface.AddManualTocka(point, "", "");
    // From here on the drawing also holds the surface's own triangle. Message 419 counts it as the
    // one entity left out, and the fourth point is the one added at (20, 0).
    surface.DrawTriangles();
    host.Add(AcDbPoint({20, 0, 100}));
    host.Ask([&] { ImportTockeFromDwgEntities(surface); }, "all", "", "0", "");
    EXPECT_EQ(ImportedInto(surface), (Imported{4, 0}));
    EXPECT_TRUE(host.HasPrinted("TrRes 419: 1")) << host.Output();
}

TEST(DrawingImport, EscTakesALongImportBack) {
    TerrainHost host;
    for (int i = 0; i < 3000; ++i) host.Add(AcDbPoint({1.0 * i, 0, 5}));
    const auto import = [&] {
        host.PressEscWhileBusy();
        ImportTockeFromDwgEntities(host.Surface());
    };
    host.Ask(import, "all", "", "0", "");
    // Points that were already added when Esc came must be gone as well, not just the remaining
    // ones.
    EXPECT_EQ(host.Surface().GetTockaCount(), 0);
}

TEST(DrawingImport, BreakLinesReplaceOlderOnesOnlyWhenAsked) {
    TerrainHost host;
    host.Add(AcDbLine({0, 0, 5}, {10, 0, 15}));
    host.Add(AcDbArc({0, 0, 7}, 10, 0, std::numbers::pi / 2));
    host.Add(AcDbPoint({1, 1, 1}));
    // A reference, so the sizes below follow the program's own list from import to import.
    const auto& lines = GetZeminApp()->GetBreakLines();
    // There is nothing to replace yet, so this run gets one answer fewer than the later two. The
    // point gives no break line, which leaves the line and the arc.
    host.Ask([] { Import3dBreakLines(); }, "all", "");
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].vertices[1].z, 15);
    EXPECT_NEAR(lines[1].vertices[0].bulge, std::tan(std::numbers::pi / 8), 1e-12);
    EXPECT_NEAR(lines[1].extents.ymax, 10, 1e-9);
    EXPECT_TRUE(GetZeminApp()->IsModified());

    host.Ask([] { Import3dBreakLines(); }, "all", "", "");
    // An empty answer keeps the two older lines beside the two new ones. With "ne" below, all four
    // go before the two come in again.
    EXPECT_EQ(lines.size(), 4u);
    host.Ask([] { Import3dBreakLines(); }, "all", "", "ne");
    EXPECT_EQ(lines.size(), 2u);
}

}  // namespace
