/*
 * Runs the commands of a project on small files in a temporary folder: importing and exporting
 * points, saving, opening and starting anew. Most tests read one survey and then another that
 * differs in a known way, and check which points were moved, added or kept and what was said about
 * it. Messages are told by their number, which stands in the printed text before its values.
 * Imports whose messages matter run inside host.Ask, and host.Output then has what the latest Ask
 * printed. Tests that need ground marks register their own function first.
 */
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/model/GroundMarks.h"
#include "tests/TestHost.h"
#include "tests/terrain_model/TestLanguage.h"

#include <gtest/gtest.h>

#include <sstream>

namespace {

class ProjectCommands : public testing::Test {
protected:
    // Each call adds another surface to the same project, so that the cases of a test don't meet
    // each other's points.
    c_RuTrPovrsinaId AddSurface() {
        app.SetModified(true);
        return app.GetDatabase().AddPovrsina(std::make_unique<c_RuTrPovrsina>("Teren"));
    }
    int TockaCount(const c_RuTrPovrsinaId& surface) {
        // Vertices that belong to a line alone aren't in these groups, so they don't count.
        c_RuTrTockaIdArray ids;
        app.GetDatabase().FindPovrsina(surface)->GetTockaIdsOfIncludedGroups(ids);
        return static_cast<int>(ids.size());
    }

    TestHost host;
    TestLanguage language;
    TemporaryFolder folder;
    // Built from folder, which therefore has to stand before it. app comes last and is destroyed
    // first, while host and folder still exist.
    std::string path = folder / "site.terrain";
    c_ZeminApp app;
};

// Compares whole words with their capitals, so "rail" is no mark.
GroundMark MarkIn(std::string_view text) {
    return text == "Rail" ? GroundMark::Certain : text == "Pole" ? GroundMark::WhereRaised : GroundMark::None;
}

}  // namespace

TEST_F(ProjectCommands, ReadsOnePointALine) {
    // A line has x, y and height, with a name before and one word after them if there are more
    // cells. Blanks, tabs and semicolons separate, and quotes hold a cell together. An empty cell
    // between name and x is passed over, but an empty height isn't filled by what follows. A
    // decimal comma, nan or a value like 1e38 makes the line unusable, while a comma behind a
    // number or a unit such as in 300m does no harm.
    const struct {
        std::string line;
        std::optional<c_RuTrTocka> tocka;
    } cases[] = {
        {"P1 100.5 200.25 300", c_RuTrTocka({100.5, 200.25, 300}, true, "P1")},
        {"\t100.5;200.25;-3e2\r", c_RuTrTocka({100.5, 200.25, -300}, true)},
        {"P1 1 2 3 kerb", c_RuTrTocka({1, 2, 3}, true, "P1", "kerb")},
        {"P1 1 2 3 kerb stone", c_RuTrTocka({1, 2, 3}, true, "P1", "kerb")},
        {"'P 1' 1 2 3 \"kerb; stone\"", c_RuTrTocka({1, 2, 3}, true, "P 1", "kerb; stone")},
        {"1,2 100.5, 200, 300m", c_RuTrTocka({100.5, 200, 300}, true, "1,2")},
        {"P1 100,5 200 300", std::nullopt},
        {"499998.537 120001.390 300,205", std::nullopt},
        {"\uFEFF7 8 9", c_RuTrTocka({7, 8, 9}, true)},
        {"\x8Aota 1 2 3", c_RuTrTocka({1, 2, 3}, true, "Šota")},
        {"P1 " + std::string(300, ' ') + "1 2 3", c_RuTrTocka({1, 2, 3}, true, "P1")},
        {"P1 abc 200 300", std::nullopt},
        {"P1;100;200;;21", std::nullopt},
        {"P1;;100;200;300", c_RuTrTocka({100, 200, 300}, true, "P1")},
        {";100;200;300;kerb", c_RuTrTocka({100, 200, 300}, true, "", "kerb")},
        {"100;200;300;", c_RuTrTocka({100, 200, 300}, true)},
        {"P1\t\t100\t200\t300", c_RuTrTocka({100, 200, 300}, true, "P1")},
        {"200 300", std::nullopt},
        {"nan nan nan", std::nullopt},
        {"1e200 2 3", std::nullopt},
        {"1 2 1e38", std::nullopt},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.line);
        const c_RuTrPovrsinaId surface = AddSurface();
        // The empty line after it must not count as a point.
        SaveFile(folder / "points.txt", one.line + "\n\n");
        // The same file is read twice: the point is counted both times, but the surface still has
        // it once.
        const int count = one.tocka ? 1 : 0;
        EXPECT_EQ(app.ImportPointsFile(surface, folder / "points.txt"), count);
        EXPECT_EQ(app.ImportPointsFile(surface, folder / "points.txt"), count) << "counted again";
        ASSERT_EQ(TockaCount(surface), count) << "but not added";
        if (!one.tocka) continue;
        const c_RuTrTocka& read =
            *app.GetDatabase().FindTocka(app.GetDatabase()
                                             .FindPovrsina(surface)
                                             ->FindSkupTockByType(SkupTockType::FromFiles)
                                             ->GetTockaIds()[0]);
        EXPECT_EQ(read.point, one.tocka->point);
        EXPECT_EQ(read.name, one.tocka->name);
        EXPECT_EQ(read.opis, one.tocka->opis);
        EXPECT_TRUE(read.IsUserPoint());
    }
    // An unknown surface gives -1, which differs from the 0 of a file without points or one that
    // isn't there.
    EXPECT_EQ(app.ImportPointsFile(c_RuTrPovrsinaId(99), folder / "points.txt"), -1);
    EXPECT_EQ(app.ImportPointsFile(AddSurface(), folder / "missing.txt"), 0);
}

TEST_F(ProjectCommands, ReadsLinesThatEndWithACarriageReturn) {
    // A carriage return alone ends a line too; otherwise this would be one line of six numbers.
    SaveFile(folder / "points.txt", "1 2 3\r4 5 6\r");
    EXPECT_EQ(app.ImportPointsFile(AddSurface(), folder / "points.txt"), 2);
}

TEST_F(ProjectCommands, SaysWhichLinesItPassedOver) {
    SaveFile(folder / "points.txt", "1 2 3\r\n\r\n4,5 6 7\r\n8 2 1e38\r\nP 1 2 9\r\n2 2 -9999\r\n3 2 -5");
    host.Ask([&] { EXPECT_EQ(app.ImportPointsFile(AddSurface(), folder / "points.txt"), 2); });
    // How many lines gave no point, then the number of the first and its text.
    EXPECT_NE(host.Output().find("409: 3 3 4,5 6 7"), std::string::npos) << host.Output();
    EXPECT_NE(host.Output().find("309: -5 3"), std::string::npos) << "-9999 is no height";
    EXPECT_NE(host.Output().find("410: 1 5 P 1 2 9"), std::string::npos) << "the place is taken, at 3";
}

TEST_F(ProjectCommands, MovesPointsThatComeAgainUnderTheirNames) {
    const auto survey = [&](const c_RuTrPovrsinaId& surface, std::string_view lines) {
        SaveFile(folder / "points.txt", lines);
        host.Ask([&] { app.ImportPointsFile(surface, folder / "points.txt"); });
    };
    // A name alone doesn't make two points the same. Points move if the new places fit the old by
    // a common step, as when 0 and 5 become 0.5 and 5.5. One code with steps of 0.5, -2.5 and
    // -2.5, or numbers with uneven steps and heights 3 m up, belong to other points, and both sets
    // stay. Of two old points with the same number the near one is taken.
    const struct {
        const char* description;
        std::string before, after;
        std::vector<AcGePoint3d> expected;  // from west to east
    } cases[] = {
        {"one set-up of several was corrected",
         "7 0 0 100\n8 5 0 101\n9 10 0 100\n",
         "7 0.02 0.01 100\n8 5 0 100\n9 10 0 100\n",
         {{0.02, 0.01, 100}, {5, 0, 100}, {10, 0, 100}}},
        {"a code in two surveys, of which some points lie beside each other",
         "T 0 0 100\nT 5 0 100\nT 10 0 100\n",
         "T 0.5 0 98\nT 2.5 0 98\nT 7.5 0 98\n",
         {{0, 0, 100}, {0.5, 0, 98}, {2.5, 0, 98}, {5, 0, 100}, {7.5, 0, 98}, {10, 0, 100}}},
        {"another survey has the same numbers",
         "1 0 0 100\n2 5 0 100\n1 400 0 50\n2 405 0 50\n",
         "1 0.5 0 98\n2 5.5 0 98\n",
         {{0.5, 0, 98}, {5.5, 0, 98}, {400, 0, 50}, {405, 0, 50}}},
        {"another survey has one of them beside the old one by chance",
         "1 0 0 100\n2 5 0 100\n3 10 0 100\n4 15 0 100\n5 20 0 100\n",
         "1 0.5 0 98\n2 50 0 98\n3 55 0 98\n4 60 0 98\n5 65 0 98\n",
         {{0, 0, 100},
          {0.5, 0, 98},
          {5, 0, 100},
          {10, 0, 100},
          {15, 0, 100},
          {20, 0, 100},
          {50, 0, 98},
          {55, 0, 98},
          {60, 0, 98},
          {65, 0, 98}}},
        {"all points of a profile have its name, and there is one more now",
         "P3 0 0 100\nP3 5 0 100\nP3 10 0 100\n",
         "P3 0.4 0 98\nP3 0.8 0 98\nP3 5.4 0 98\nP3 10.4 0 98\n",
         {{0.4, 0, 98}, {0.8, 0, 98}, {5.4, 0, 98}, {10.4, 0, 98}}},
        {"foot and top of a wall had each other's names, and all is lower now",
         "1 0 0 102\n2 0.5 0 100\n3 10 0 102\n4 10.5 0 100\n",
         "2 0 0 101\n1 0.5 0 99\n4 10 0 101\n3 10.5 0 99\n",
         {{0, 0, 101}, {0.5, 0, 99}, {10, 0, 101}, {10.5, 0, 99}}},
        {"a wall's top comes right above its foot by rounding",
         "1 0 0 100\n2 0.00390625 0 104\n3 5 0 100\n",
         "1 0.5 0 99\n2 0.5 0 103\n3 5.5 0 99\n",
         {{0.5, 0, 99}, {0.50390625, 0, 103}, {5.5, 0, 99}}},
        {"foot and top of a wall with one code, by hand on two days",
         "Z 0 0 100\nZ 5 0 100\nZ 10 0 100\nZ 15 0 100\nZ 20 0 100\n",
         "Z 0.2 0 103\nZ 5.4 0 103\nZ 9.7 0 103\n",
         {{0, 0, 100},
          {0.2, 0, 103},
          {5, 0, 100},
          {5.4, 0, 103},
          {9.7, 0, 103},
          {10, 0, 100},
          {15, 0, 100},
          {20, 0, 100}}},
        {"foot and top of a wall, numbered from 1 on each of two days",
         "1 0 0 100\n2 5 0 100\n3 10 0 100\n4 15 0 100\n",
         "1 0.2 0 103\n2 5.4 0 103\n3 9.7 0 103\n4 15.5 0 103\n",
         {{0, 0, 100},
          {0.2, 0, 103},
          {5, 0, 100},
          {5.4, 0, 103},
          {9.7, 0, 103},
          {10, 0, 100},
          {15, 0, 100},
          {15.5, 0, 103}}},
        {"a line stands twice in the file",
         "1 0 0 100\n2 5 0 100\n2 5 0 100\n3 10 0 100\n",
         "1 0 0 101\n2 5 0 101\n2 5 0 101\n3 10 0 101\n",
         {{0, 0, 101}, {5, 0, 101}, {10, 0, 101}}},
        {"one takes the place that the next leaves",
         "1 0 0 100\n2 0.5 0 101\n3 1 0 102\n",
         "1 0.5 0 90\n2 1 0 91\n3 1.5 0 92\n",
         {{0.5, 0, 90}, {1, 0, 91}, {1.5, 0, 92}}},
    };
    for (const auto& [description, before, after, expected] : cases) {
        SCOPED_TRACE(description);
        const c_RuTrPovrsinaId surface = AddSurface();
        survey(surface, before);
        // In the last case each of the first two new places is still held by the next old point
        // when this starts. The moves have to be seen together, or the first would be refused.
        survey(surface, after);
        std::vector<AcGePoint3d> places;
        c_RuTrTockaIdArray ids;
        app.GetDatabase().FindPovrsina(surface)->GetTockaIdsOfIncludedGroups(ids);
        for (const c_RuTrTockaId& id : ids) places.push_back(app.GetDatabase().FindTocka(id)->point);
        // The order of the ids doesn't matter, so places are sorted from west to east. They are
        // compared exactly: 0.00390625 is 1 / 256, so neither it nor its sum with 0.5 is rounded
        // in a double.
        std::ranges::sort(places, {}, &AcGePoint3d::x);
        EXPECT_EQ(places, expected);
    }
    // From the last case, in which points that were known by name got new places and heights.
    EXPECT_NE(host.Output().find("465"), std::string::npos) << host.Output();
}

TEST_F(ProjectCommands, KeepsAHeightThatWasTypedWhenItsSurveyComesAgain) {
    c_RuTrDatabase& database = app.GetDatabase();
    const c_RuTrPovrsina& surface = *database.FindPovrsina(AddSurface());
    const auto heights = [&] {
        c_RuTrTockaIdArray ids;
        surface.GetTockaIdsOfIncludedGroups(ids);
        std::vector<double> found;
        for (const c_RuTrTockaId& id : ids) found.push_back(database.FindTocka(id)->point.z);
        return found;
    };
    // The second file has the same places 1 m lower, the third is another metre lower and half a
    // metre on.
    for (const char* const lines : {"1 0 0 100\n2 5 0 100\n3 9 0 100\n", "1 0 0 99\n2 5 0 99\n3 9 0 99\n",
                                    "1 0.5 0 98\n2 5.5 0 98\n3 9.5 0 98\n"}) {
        SaveFile(folder / "points.txt", lines);
        host.Ask([&] { app.ImportPointsFile(surface.GetId(), folder / "points.txt"); });
        const c_RuTrTockaId first = surface.FindSkupTockByType(SkupTockType::FromFiles)->GetTockaIds()[0];
        // True after the first file only, since the first point has 101 from then on. This is the
        // height typed by hand.
        if (heights() == std::vector(3, 100.0)) database.CorrectTocka(first, {0, 0, 101}, "1", "");
    }
    // The typed height outlasts both later surveys, while the other two points follow them down to
    // 98.
    EXPECT_EQ(heights(), (std::vector{101.0, 98.0, 98.0}));
    EXPECT_NE(host.Output().find("410: 1 1 1 0.5 0 98"), std::string::npos) << host.Output();
}

// Those that the survey has elsewhere aren't missing from it.
TEST_F(ProjectCommands, NamesPointsThatStandElsewhereUnderTheirNames) {
    // Twelve points at x = 10 * i + i * i, thus 0, 11, 24 and so on, with uneven gaps so that a
    // step along the row doesn't fit them. Those with i = 2, 6 and 10 are put aside.
    const auto survey = [](int first, double aside) {
        std::string lines;
        for (int i = 0; i < 12; ++i)
            lines += FormatText("%ld %ld %.1lf 100\n", first + i, 10 * i + i * i, i % 4 == 2 ? aside : 0);
        return lines;
    };
    // In the second case 3 of 12 points come 3 m aside, too far to be moved, so they are added and
    // make 15. Numbered one further, all places are taken already: nothing is added, and changed
    // numbers alone bring no message.
    const struct {
        const char* description;
        std::string before, after;
        int expected;
        bool isElsewhere;
    } cases[] = {
        {"only what was wrong is sent again", "1 0 0 100\n2 5 0 104\n3 9 3 100\n", "2 8 1 100\n", 4, true},
        {"some were wrong", survey(1, 0), survey(1, 3), 15, true},
        {"numbered one further", survey(1, 0), survey(2, 0), 12, false},
    };
    for (const auto& [description, before, after, expected, isElsewhere] : cases) {
        const c_RuTrPovrsinaId surface = AddSurface();
        for (const std::string& lines : {before, after}) {
            SaveFile(folder / "points.txt", lines);
            host.Ask([&] { app.ImportPointsFile(surface, folder / "points.txt"); });
        }
        EXPECT_EQ(TockaCount(surface), expected) << description;
        EXPECT_EQ(host.Output().find("480") != std::string::npos, isElsewhere) << host.Output();
        EXPECT_EQ(host.Output().find("472"), std::string::npos) << host.Output();
    }
}

TEST_F(ProjectCommands, MissesNoPointThatCameBetweenTheVerticesOfABreakLine) {
    c_RuTrDatabase& database = app.GetDatabase();
    c_RuTrPovrsina& surface = *database.FindPovrsina(AddSurface());
    const c_RuTrNizId line =
        database.AddNiz(surface.EnsureSkupNizov(SkupNizovType::Constraints)->id, c_RuTrNiz());
    std::string lines;
    for (int i = 0; i < 20; ++i) {
        lines += FormatText("%ld %ld 0 100\n", i, 5 * i);
        // Leaves out x = 10, 35, 60 and 85. The other 16 places of the survey are vertices before
        // it is read, and these four fall between them.
        if (i % 5 != 2) database.AddTockaToNiz(line, c_RuTrTocka({5.0 * i, 0, 100}, true));
    }
    SaveFile(folder / "points.txt", lines);
    host.Ask([&] { app.ImportPointsFile(surface.GetId(), folder / "points.txt"); });
    // 472 is for points that a delivery leaves out, and this one has all twenty.
    EXPECT_EQ(host.Output().find("472"), std::string::npos) << host.Output();
}

// As with other parameters of the country's grid. But each day's points may be numbered from 1.
TEST_F(ProjectCommands, MovesASurveyThatWasTransformedOtherwiseAsAWhole) {
    constexpr int Count = 20;
    using Place = AcGePoint3d (*)(int i);
    // Squares along x and three rows along y: distances differ from point to point, so a survey
    // that repeats them is surely the same figure.
    const Place uneven = [](int i) { return AcGePoint3d(i * i, 30 * (i % 3) + i, 100 + i % 7); };
    // Profiles of four points, walked up one and down the next, 20 m apart. Such a regular figure
    // looks the same farther on, so its shape proves nothing.
    const Place thereAndBack = [](int i) {
        return AcGePoint3d(20 * (i / 4), 20 * (i / 4 % 2 ? 3 - i % 4 : i % 4), 100);
    };
    // Only the first case moves the 20 points. Its turn of 1e-4 shifts the last one, at x = 361,
    // by no more than 3.6 cm. Shifts that differ by 0.1 or 0.2 m, every other height 0.3 m up, a
    // regular figure or a distance of 60 m speak for another survey, and then both are kept, which
    // makes 40.
    const struct {
        const char* description;
        Place place;
        double aside;
        double turn;
        double byHand;  // up to so far from the same figure
        double uneven;  // heights
        int expected;
    } cases[] = {
        {"another transformation", uneven, 12.2, 1e-4, 0, 0, Count},
        {"profiles farther on", thereAndBack, 12.2, 0, 0, 0, 2 * Count},
        {"the other edge, by hand", uneven, 12.2, 0, 0.1, 0, 2 * Count},
        {"on other ground", uneven, 12.2, 0, 0, 0.3, 2 * Count},
        {"a second platform of the same type", uneven, 60, 0, 0, 0, 2 * Count},
    };
    for (const auto& [description, place, aside, turn, byHand, unevenBy, expected] : cases) {
        const c_RuTrPovrsinaId surface = AddSurface();
        std::string first, then;
        for (int i = 0; i < Count; ++i) {
            const AcGePoint3d p = place(i);
            first += FormatText("%ld %.3lf %.3lf %.3lf\n", i, p.x, p.y, p.z);
            // For so small a turn, taking turn * y from x and adding turn * x to y is as good as a
            // rotation.
            then += FormatText("%ld %.3lf %.3lf %.3lf\n", i, aside + p.x - turn * p.y + i % 3 * byHand,
                               p.y + turn * p.x, p.z + i % 2 * unevenBy);
        }
        for (const std::string& lines : {first, then}) {
            SaveFile(folder / "points.txt", lines);
            // The count is the same whether points are moved or added, so the number in the
            // surface has to tell which it was.
            host.Ask([&] { EXPECT_EQ(app.ImportPointsFile(surface, folder / "points.txt"), Count); });
        }
        EXPECT_EQ(TockaCount(surface), expected) << description;
        // 466 says that the survey was moved as a whole, so it may come only where no points were
        // added.
        EXPECT_EQ(host.Output().find("466") != std::string::npos, expected == Count) << host.Output();
    }
}

// The points of a kerb every 2 m, which only have its code.
TEST_F(ProjectCommands, MovesPointsOfOneCodeByACommonWay) {
    const c_RuTrPovrsinaId surface = AddSurface();
    // The second file has each point 0.5 further in x and in y. All have the same name, so only
    // the step they have in common shows which old point each one was.
    for (const double aside : {0.0, 0.5}) {
        std::string lines;
        for (int x = 0; x < 40; x += 2) lines += FormatText("K %.3lf %.3lf 100\n", x + aside, aside);
        SaveFile(folder / "points.txt", lines);
        host.Ask([&] { EXPECT_EQ(app.ImportPointsFile(surface, folder / "points.txt"), 20); });
    }
    EXPECT_EQ(TockaCount(surface), 20);
}

// A street whose land has numbers, and its kerb a code.
TEST_F(ProjectCommands, LeavesNoKerbBesideASurveyThatWasAdjustedAnew) {
    // 20 numbered points of land and 40 of the kerb make 60 if each is moved. In the last case the
    // land still goes by its numbers, but its uneven steps give the kerb no common way to follow,
    // so the kerb's 40 points are added and make 100.
    const struct {
        const char* description;
        double turn;
        double byHand;  // up to so far the land isn't where it was
        double kerbAside;
        int expected;
    } cases[] = {
        {"turned by 6 cm at its end", 3e-4, 0, 0, 60},
        {"the kerb was adjusted otherwise", 0, 0, 0.5, 60},
        {"the land was measured again, and now the kerb's top", 0, 0.09, 0.15, 100},
    };
    for (const auto& [description, turn, byHand, kerbAside, expected] : cases) {
        const c_RuTrPovrsinaId surface = AddSurface();
        for (const bool isAgain : {false, true}) {
            std::string lines;
            // The first file is written without a turn. In the second the last point of the kerb,
            // at x = 195, comes 195 * 3e-4 = 5.9 cm aside, and the heights are 8 cm lower.
            const auto add = [&](const std::string& name, double x, double y) {
                const double angle = isAgain ? turn : 0;
                lines += FormatText("%s %.3lf %.3lf %.2lf\n", name, x - angle * y, y + angle * x,
                                    isAgain ? 99.92 : 100.0);
            };
            for (int i = 0; i < 20; ++i)
                add(std::to_string(i), i * i / 2.0, 10 + i % 3 * 10 + (isAgain ? i % 3 * byHand : 0));
            for (int i = 0; i < 40; ++i)
                add("K", 5 * i + (isAgain ? i % 3 * byHand : 0), isAgain ? kerbAside : 0);
            SaveFile(folder / "points.txt", lines);
            host.Ask([&] { app.ImportPointsFile(surface, folder / "points.txt"); });
        }
        EXPECT_EQ(TockaCount(surface), expected) << description;
    }
}

// Files without names, or with new ones: a survey that was adjusted anew, or a wall's top behind its foot.
TEST_F(ProjectCommands, SaysThatPointsLieBesideFormerOnes) {
    constexpr int Count = 20;
    // Without names, or with names from 1000 on where the first file had them from 500 on, nothing
    // ties new points to old ones. In the last two cases 60 points come again unchanged, and they
    // must not hide the 20 that don't.
    const struct {
        int firstName;
        int unchanged;  // points that come again as they were
    } cases[] = {{0, 0}, {500, 0}, {0, 3 * Count}, {500, 3 * Count}};
    for (const auto& [firstName, unchanged] : cases) {
        const c_RuTrPovrsinaId surface = AddSurface();
        const int count = Count + unchanged;
        for (const bool isAgain : {false, true}) {
            std::string lines;
            for (int i = 0; i < count; ++i) {
                // The first 20 come again 5 cm aside and 3 m higher, the others where they were.
                const bool isTop = isAgain && i < Count;
                if (firstName > 0) lines += std::to_string(firstName * (isAgain + 1) + i) + ' ';
                lines += FormatText("%ld %.3lf %ld\n", 5 * i, i * i + (isTop ? 0.05 : 0), isTop ? 103 : 100);
            }
            SaveFile(folder / "points.txt", lines);
            host.Ask([&] { EXPECT_EQ(app.ImportPointsFile(surface, folder / "points.txt"), count); });
        }
        // The raised points are added beside the old ones, which stay.
        EXPECT_EQ(TockaCount(surface), count + Count);
        EXPECT_NE(host.Output().find("471"), std::string::npos) << host.Output();
    }
}

// Only the user knows whether the ground has changed there.
TEST_F(ProjectCommands, TellsHowFarNewPointsLieOffTheFormerGround) {
    // Five pairs of points, one on each edge, from x = start to start + 40.
    const auto rows = [](const char* name, int start, double aside, double height) {
        std::string lines;
        for (int x = start; x <= start + 40; x += 10)
            for (const double y : {-aside, aside})
                lines += FormatText("%s%ld/%.0lf %ld %.1lf %.2lf\n", name, x, y, x, y, height);
        return lines;
    };
    // Sections 15 m apart. The points at -5, 0 and 5 are the bed, as their squares are below 30,
    // at 97 less the scour; the others stand on the banks at 100.5.
    const auto river = [](int from, int to, double scour) {
        std::string lines;
        for (int x = from; x <= to; x += 15)
            for (const int y : {-18, -8, -5, 0, 5, 8, 18})
                lines += FormatText("R%ld/%ld %ld %ld %.2lf\n", x, y, x, y, y * y < 30 ? 97 - scour : 100.5);
        return lines;
    };
    const std::string road = rows("A", 0, 2, 100);
    // A road 4 m wide along a parabola, from y = 50 at both ends down to 0 at x = 100. Triangles
    // across the bend cover land where nothing was measured.
    std::string bend;
    for (int x = 0; x <= 200; x += 10)
        for (const int y : {0, 4})
            bend += FormatText("%ld/%ld %ld %.2lf 100\n", x, y, x, y + (x - 100) * (x - 100) / 200.0);
    // A square grid about (0, 0) that leaves out its middle up to hole. Points less than 25 from
    // the centre in both x and y lie lower by pit, or higher if that is negative.
    const auto land = [](const char* name, int step, int hole, int size, double pit) {
        std::string lines;
        for (int x = -size; x <= size; x += step)
            for (int y = -size; y <= size; y += step)
                if (const int out = std::max(std::abs(x), std::abs(y)); out >= hole)
                    lines +=
                        FormatText("%s%ld/%ld %ld %ld %.2lf\n", name, x, y, x, y, out < 25 ? 100 - pit : 100);
        return lines;
    };
    // Row B runs from 5 to 45 and row A ends at 40, so 8 of the 10 new points have former ground,
    // 0.5 m above them. The gully at (22, 0) makes it 9 points and 0.6 m. There is silence for 8
    // cm, for new points beyond the former ground or in the bend, and where the new survey takes
    // the place of what was wrong.
    const struct {
        const char* description;
        std::string before, after;
        // Empty for silence. In the brook's case the heap of 101 falls to 100 at the corner (200,
        // 200), so the former ground at (101, 101) was 100.99, and the new 100 is 0.99 below it.
        // For the pit, 489 counts one former point and no line, 5 m off, at (8, 9).
        const char* told;  // count, metres, and the place of the farthest
    } cases[] = {
        {"the edges of a narrow road that was lowered", road, rows("B", 5, 1.5, 99.5), "471: 8 0.5 "},
        {"the same in a file that has all points, and a gully", road,
         road + rows("B", 5, 1.5, 99.5) + "B1 22 0 99.4\n", "471: 9 0.6 22 0"},
        {"the same road again", road, rows("B", 5, 1.5, 99.92), ""},
        {"the road goes on", road, rows("B", 50, 2, 98), ""},
        {"the land in a bend", bend, "B1 100 40 120\nB2 90 30 115\n", ""},
        {"a hill's top was too low, and comes with all others", road + "T 22 0 100\n", road + "T 22 0 103\n",
         ""},
        {"a hill's top was a little too high", road + "T 22 0 104\n", "T 22 0 103\n", ""},
        {"one of two surveys was too high, and the other one isn't corrected",
         rows("A", 0, 2, 100.4) + rows("B", 5, 1.5, 100.4), rows("B", 5, 1.5, 100), "471: 10 0.4 "},
        {"a flood has scoured a stretch of a river's bed", river(0, 120, 0),
         river(30, 90, 0.35) + "B1 52 1 96.65\n", ""},
        {"a stretch of a road was too high",
         rows("A", 0, 2, 100) + rows("A", 50, 2, 100) + rows("A", 100, 2, 100), rows("A", 50, 2, 99.6), ""},
        {"a brook measured more closely, and a heap that is gone beside it",
         "1 0 0 100\n2 200 0 100\n3 0 200 100\n4 200 200 100\n5 100 100 101\n",
         "6 50 5 98\n7 70 5 98\n8 90 5 97\n9 101 101 100\n10 99 99 100.2\n",
         "487: 1 101.000, 101.000 (0.99 m) "},
        {"a pit, and the former points there were deleted", land("A", 10, 40, 60, 0), land("B", 6, 0, 36, 5),
         ""},
        {"one of these was missed", land("A", 10, 40, 60, 0) + "A1 8 9 100\n", land("B", 6, 0, 36, 5),
         "489: 1 0 5 8"},
        {"a site in it that was measured too high", land("A", 40, 0, 80, 0), land("B", 5, 5, 15, -0.5),
         "471: "},
        {"the same, with former points on the corners of its box", land("A", 20, 0, 80, 0),
         land("B", 3, 0, 18, -0.5), "471: "},
    };
    for (const auto& [description, before, after, told] : cases) {
        const c_RuTrPovrsinaId surface = AddSurface();
        for (const std::string& lines : {before, after}) {
            SaveFile(folder / "points.txt", lines);
            host.Ask([&] { app.ImportPointsFile(surface, folder / "points.txt"); });
        }
        const std::size_t found = host.Output().find("471");
        // 471 has to come with each case that isn't silent, also where told begins with 487 or
        // 489. An empty text is found in any output, so this line is what checks the silent cases.
        EXPECT_EQ(found != std::string::npos, *told != 0) << description << host.Output();
        EXPECT_NE(host.Output().find(told), std::string::npos) << description << host.Output();
    }
}

// Without the line, the triangles would join the tops on either side of it.
TEST_F(ProjectCommands, KnowsTheFormerGroundByItsBreakLinesToo) {
    c_RuTrDatabase& database = app.GetDatabase();
    c_RuTrPovrsina& surface = *database.FindPovrsina(AddSurface());
    const c_RuTrNizId line =
        database.AddNiz(surface.EnsureSkupNizov(SkupNizovType::Constraints)->id, c_RuTrNiz());
    for (const double x : {0, 30}) database.AddTockaToNiz(line, c_RuTrTocka({x, 0, 100}, true));
    // Makes it a break line, which triangles may not cross.
    database.SetNizConstraint(line, true);
    // The first file puts a top 2 m from the line on either side, the second a point on the line
    // itself. A triangle between the tops would put the former ground at 103 there, 3 m above the
    // new point.
    for (const char* const lines : {"1 15 -2 103\n2 15 2 103\n", "3 15 0 100\n"}) {
        SaveFile(folder / "points.txt", lines);
        host.Ask([&] { app.ImportPointsFile(surface.GetId(), folder / "points.txt"); });
    }
    EXPECT_EQ(host.Output().find("471"), std::string::npos) << host.Output();
}

// A window takes no line that reaches out of it.
TEST_F(ProjectCommands, NamesAFormerBreakLineThatStaysWhereAllPointsWereDeleted) {
    c_RuTrDatabase& database = app.GetDatabase();
    c_RuTrPovrsina& surface = *database.FindPovrsina(AddSurface());
    const c_RuTrNizId crest =
        database.AddNiz(surface.EnsureSkupNizov(SkupNizovType::Constraints)->id, c_RuTrNiz());
    // Reaches 30 m beyond the survey at both ends, which covers y from -20 to 20, and stands 3 m
    // above it.
    for (const double y : {-50, 50}) database.AddTockaToNiz(crest, c_RuTrTocka({0, y, 103}, true));
    database.SetNizConstraint(crest, true);
    std::string former, now;
    for (int x = -40; x <= 40; x += 4)
        for (int y = -20; y <= 20; y += 5) {
            // The first survey has nothing within 15 m of the crest. The later ones cover that
            // strip as well, with places moved by 1 in x and y so that they don't fall on the
            // former ones.
            if (std::abs(x) > 15) former += FormatText("A%ld/%ld %ld %ld 100\n", x, y, x, y);
            now += FormatText("B%ld/%ld %ld %ld 100\n", x, y, x + 1, y + 1);
        }
    // Before each file the survey's points near the crest are deleted. Its vertices aren't among
    // these ids, so the line stays where its surroundings are gone.
    for (const std::string& lines : {former, now, now}) {
        c_RuTrTockaIdArray ids;
        surface.GetTockaIdsOfIncludedGroups(ids);
        for (const c_RuTrTockaId& id : ids)
            if (std::abs(database.FindTocka(id)->point.x) < 15) database.RemoveTocka(id);
        SaveFile(folder / "points.txt", lines);
        host.Ask([&] { app.ImportPointsFile(surface.GetId(), folder / "points.txt"); });
    }
    // No point and one line, 3 m off the new ground, found at x = 0.
    EXPECT_NE(host.Output().find("489: 0 1 3 0"), std::string::npos) << host.Output();
}

// All points stand where they did. Without names nothing says that they are the same.
TEST_F(ProjectCommands, LowersASurveyWhoseBenchmarkWasCorrected) {
    for (const bool isNamed : {true, false}) {
        const c_RuTrPovrsinaId surface = AddSurface();
        // The second file has the same places 0.4 m lower.
        for (const double height : {100.4, 100.0}) {
            std::string lines;
            for (int i = 0; i < 12; ++i)
                lines += FormatText("%s%ld %ld %.1lf\n", isNamed ? std::to_string(i) + ' ' : "", 5 * i, i * i,
                                    height);
            SaveFile(folder / "points.txt", lines);
            host.Ask([&] { app.ImportPointsFile(surface, folder / "points.txt"); });
        }
        c_RuTrTockaIdArray ids;
        app.GetDatabase().FindPovrsina(surface)->GetTockaIdsOfIncludedGroups(ids);
        // No place has a second point, whether the new heights were taken or not.
        EXPECT_EQ(ids.size(), 12u);
        // Named points take the corrected height, and 465 tells of it. Without names the old 100.4
        // stays, and 471 says that the new points lie off the former ground.
        for (const c_RuTrTockaId& id : ids)
            EXPECT_EQ(app.GetDatabase().FindTocka(id)->point.z, isNamed ? 100.0 : 100.4);
        EXPECT_NE(host.Output().find(isNamed ? "465" : "471"), std::string::npos) << host.Output();
    }
}

TEST_F(ProjectCommands, TakesHeightsThatWereRoundedToCentimetresForTheSame) {
    const c_RuTrPovrsinaId surface = AddSurface();
    for (const char* const lines : {"0 0 100.12\n5 0 101.40\n", "0 0 100.124\n5 0 101.432\n"}) {
        SaveFile(folder / "points.txt", lines);
        host.Ask([&] { app.ImportPointsFile(surface, folder / "points.txt"); });
    }
    EXPECT_NE(host.Output().find("410: 1 2 5 0 101.432"), std::string::npos) << host.Output();

    // Their places were rounded too, so that they stand beside the former ones.
    for (const char* const format : {"%.3lf %.3lf %.3lf\n", "%.2lf %.2lf %.2lf\n"}) {
        std::string lines;
        // Three decimals keep the 4 mm and two drop them, so the second file stands 4 mm beside
        // the first in x and y. y starts at 100, away from the two points above.
        for (int i = 0; i < 12; ++i) lines += FormatText(format, 5 * i + 0.004, 100 + i * i + 0.004, 100.004);
        SaveFile(folder / "points.txt", lines);
        host.Ask([&] { app.ImportPointsFile(surface, folder / "points.txt"); });
    }
    EXPECT_EQ(host.Output().find("471"), std::string::npos) << host.Output();
}

TEST_F(ProjectCommands, NamesWhatAnotherDeliveryLeavesOut) {
    // Points at (i, 0) with i as their name. A without of 0 leaves none out, since the books start
    // at 1 or later.
    const auto book = [](int first, int count, int without) {
        std::string lines;
        for (int i = first; i < first + count; ++i)
            if (i != without) lines += FormatText("%ld %ld 0 100\n", i, i);
        return lines;
    };
    // At step 2 the file has points 0, 2, 4 up to 18 and lacks those between them.
    const auto thinned = [](int step, double height) {
        std::string lines;
        for (int i = 0; i < 20; i += step) lines += FormatText("%ld %ld 0 %.2lf\n", i, i, height);
        return lines;
    };
    // A gap among points that came again is named. Points 500 to 504 aren't missed, as they belong
    // to another survey, though they were read between the halves of this one. A thinned file at
    // the same heights is just a choice of points, but when it is 7 cm lower, the points it lacks
    // keep the wrong height and are named.
    const struct {
        const char* description;
        std::vector<std::string> files;
        bool isNamed;
    } cases[] = {
        {"a blunder", {book(1, 5, 0), book(1, 5, 4)}, true},
        {"another survey, read between the halves of this one",
         {book(1, 20, 0), book(500, 5, 0), book(21, 20, 0), book(1, 40, 0)},
         false},
        {"every other point of a survey that was too high", {thinned(1, 100.07), thinned(2, 100)}, true},
        {"every other point as it was", {thinned(1, 100), thinned(2, 100)}, false},
    };
    for (const auto& [description, files, isNamed] : cases) {
        const c_RuTrPovrsinaId surface = AddSurface();
        for (const std::string& lines : files) {
            SaveFile(folder / "points.txt", lines);
            host.Ask([&] { app.ImportPointsFile(surface, folder / "points.txt"); });
        }
        EXPECT_EQ(host.Output().find("472") != std::string::npos, isNamed) << description << host.Output();
    }
}

TEST_F(ProjectCommands, TellsWhatNoGroundHas) {
    // A height of 0.000 among 300 and 301 is taken for one that wasn't measured, and 2 points are
    // left. With a height of 3 beside it, it may be a shore, so all 3 count and the range starts
    // at 0. A point whose x and y are the wrong way round against the others is still read, but
    // there is a message.
    const struct {
        const char* description;
        std::string lines;
        int count;
        const char* printed;
    } cases[] = {
        {"no height was measured", "1 0 0 300\n2 5 0 0.000\n3 9 0 301\n", 2, "474"},
        {"a shore", "1 0 0 3\n2 5 0 0.000\n3 9 0 301\n", 3, "309: 0 301"},
        {"north before east", "1 460000 5100000 300\n2 460005 5100000 300\n3 5100000 460009 300\n", 3, "473"},
    };
    for (const auto& [description, lines, count, printed] : cases) {
        SaveFile(folder / "points.txt", lines);
        host.Ask([&, count = count] {
            EXPECT_EQ(app.ImportPointsFile(AddSurface(), folder / "points.txt"), count);
        });
        EXPECT_NE(host.Output().find(printed), std::string::npos) << description << host.Output();
    }
}

// The crest of a wall has the code of a pole, and a track is measured twice, 7 m farther on.
TEST_F(ProjectCommands, NamesMarksThatMayBeMeantOtherwise) {
    RegisterGroundMarks(MarkIn);
    c_ZeminApp& terrain = *GetZeminApp();
    const c_RuTrPovrsinaId surface = terrain.EnsureFirstPovrsina();
    // Both rounds read into the same surface. Rails come every 15 m, first from x = 0 and then
    // from 7, so no new place is an old one although the track is the same.
    for (const int along : {0, 7}) {
        // One pole stands 5 m above the point 10 cm beside it, the other is level with its
        // neighbour, so the code alone doesn't say what is meant. The second file has just the
        // rails.
        std::string lines = along > 0 ? "" : "50 10 100\n52 8 100\nPole 50 10.1 105\nPole 52 8.1 100\n";
        for (int x = along; x < 100; x += 15)
            lines += FormatText("Rail %d 0.75 102\nRail %d -0.75 102\n", x, x);
        SaveFile(folder / "points.txt", lines);
        host.Ask([&] { terrain.ImportPointsFile(surface, folder / "points.txt"); });
        // Output starts anew with each Ask: 476 from the first round must not be found in the
        // second, where 477 takes its place.
        EXPECT_EQ(host.Output().find("476") != std::string::npos, along == 0) << host.Output();
        EXPECT_EQ(host.Output().find("477") != std::string::npos, along > 0) << host.Output();
    }
    // This project belongs to the application and not to the fixture, so it has to be emptied for
    // the tests that follow.
    terrain.NewProject(false, false);
}

// With a number for each place, as some surveyors write them, and a letter more the second time.
TEST_F(ProjectCommands, NamesRailsThatWereMeasuredAgainUnderOtherNames) {
    RegisterGroundMarks([](std::string_view text) {
        return text.starts_with("Rail") ? GroundMark::Certain : GroundMark::None;
    });
    c_ZeminApp& terrain = *GetZeminApp();
    // 3 cm beside the former rails is the same track under other names. 4 m beside them is a
    // second track, which needs no message.
    for (const auto& [beside, isTold] : {std::pair(0.03, true), {4, false}}) {
        for (const bool isFirst : {true, false}) {
            std::string lines;
            for (int i = 0; i < 6; ++i)
                for (const double rail : {0.75, -0.75})
                    lines += FormatText("%s %d %.2lf 102\n", FormatText(isFirst ? "Rail%d" : "Rail%dB", i),
                                        20 * i, rail + (isFirst ? 0 : beside));
            SaveFile(folder / "points.txt", lines);
            host.Ask([&] { terrain.ImportPointsFile(terrain.EnsureFirstPovrsina(), folder / "points.txt"); });
            EXPECT_EQ(host.Output().find("477") != std::string::npos, isTold && !isFirst) << host.Output();
        }
        // Without this the next pair would still find the rails of this one and be compared with
        // them.
        terrain.NewProject(false, false);
    }
}

// An instrument writes small letters. What stands as low as the ground is ground, whatever its code.
TEST_F(ProjectCommands, NamesMarksInSmallLetters) {
    // Knows its codes in capitals only, so what the files write in small letters isn't a mark by
    // itself.
    RegisterGroundMarks([](std::string_view text) {
        return text.starts_with("TRACK") ? GroundMark::Certain
               : text == "HOOK"          ? GroundMark::WhereRaised
                                         : GroundMark::None;
    });
    c_ZeminApp& terrain = *GetZeminApp();
    // Of three hooks the one at 107 is named; those at 100 and 101 are too near the ground. Both
    // points of track1 are named at ground height, since that code doesn't depend on it. A hook in
    // capitals is a mark already, and tree isn't one in capitals either.
    const struct {
        const char* lines;
        std::string told;
    } cases[] = {
        {"1 0 0 100 hook\n2 9 0 100\n3 5 1 107 hook\n4 6 1 101 hook\n", "488: 1 5 1 HOOK"},
        {"track1 0 0 100\ntrack1 1.5 0 100\n", "488: 2 0 0 TRACK1"},
        {"1 0 0 100\n2 9 0 100\n3 5 1 107 HOOK\n", ""},
        {"1 0 0 100\n2 9 0 100\n3 5 1 107 tree\n", ""},
    };
    for (const auto& [lines, told] : cases) {
        SaveFile(folder / "points.txt", lines);
        host.Ask([&] { terrain.ImportPointsFile(terrain.EnsureFirstPovrsina(), folder / "points.txt"); });
        EXPECT_NE(host.Output().find(told), std::string::npos) << lines << host.Output();
        EXPECT_EQ(host.Output().find("488") != std::string::npos, !told.empty()) << host.Output();
        terrain.NewProject(false, false);
    }
}

TEST_F(ProjectCommands, TakesACorrectedCodeOver) {
    RegisterGroundMarks(MarkIn);
    // A dash is a point without a code. A later file replaces codes point by point, even by none,
    // as long as it has codes at all. A file without any, with one number for all points or with
    // plain point numbers says nothing about codes, so the marks stay. In the last case the third
    // file repeats the second, so nothing is left to change.
    const struct {
        const char* description;
        std::vector<std::string> files;  // each the codes of all points, or their names
        bool isName;
        std::string marks;
        int recoded;  // by the last file
    } cases[] = {
        {"a rail", {"rail tree tree", "Rail tree tree"}, false, "Rail - -", 1},
        {"a rail without a number", {"rail 12 13", "Rail 12 13"}, true, "Rail - -", 1},
        {"no rail", {"Rail Rail Rail", "kerb kerb kerb"}, false, "- - -", 3},
        {"no rail, but a number", {"Rail Rail 13", "12 Rail 13"}, true, "- Rail -", 1},
        {"no code for one of them", {"Rail Rail Rail", "Rail - Rail"}, false, "Rail - Rail", 1},
        {"a program without codes", {"Rail tree Rail", "- - -"}, false, "Rail - Rail", 0},
        {"the year in place of codes",
         {"Rail - Rail", "2026 2026 2026", "2026 2026 2026"},
         false,
         "Rail - Rail",
         0},
        {"a number that is a code", {"Rail 11 12 12", "12 11 12 12"}, false, "- - - -", 1},
        {"a program that only knows numbers", {"Rail Rail Rail", "1 2 3"}, true, "Rail Rail Rail", 0},
        {"nothing new", {"rail", "Rail", "Rail"}, false, "Rail", 0},
    };
    // With 0.5 each further file also comes half a metre higher, so heights and codes change in
    // the same import.
    for (const double lifted : {0.0, 0.5})
        for (const auto& [description, files, isName, marks, recoded] : cases) {
            if (isName && lifted > 0) continue;  // nothing says that these are the same points
            c_RuTrPovrsina& surface = *app.GetDatabase().FindPovrsina(AddSurface());
            double height = 100;
            for (const std::string& codes : files) {
                std::istringstream words(codes);
                std::string lines, code;
                // Codes in place of names leave the points without a number. Otherwise the number
                // i is the name and the code follows the height.
                for (int i = 1; words >> code; ++i)
                    lines += isName ? FormatText("%s %ld 0 100\n", code, 10 * i)
                                    : FormatText("%ld %ld 0 %.1lf %s\n", i, 10 * i, height,
                                                 code == "-" ? "" : code);
                SaveFile(folder / "points.txt", lines);
                host.Ask([&] { app.ImportPointsFile(surface.GetId(), folder / "points.txt"); });
                height += lifted;
            }
            std::string found;
            for (const c_RuTrTockaId& id :
                 surface.FindSkupTockByType(SkupTockType::FromFiles)->GetTockaIds()) {
                const std::string_view mark = GetGroundMark(*app.GetDatabase().FindTocka(id));
                found += (found.empty() ? "" : " ") + std::string(mark.empty() ? "-" : mark);
            }
            EXPECT_EQ(found, marks) << description;
            // Where nothing was changed, the bare number is looked for, so that the message may
            // not come with any count.
            const std::string told = recoded > 0 ? "483: " + std::to_string(recoded) : "483";
            EXPECT_EQ(host.Output().find(told) != std::string::npos, recoded > 0)
                << description << host.Output();
            // Rail is the one word here with a capital R, so counting the letter counts rails.
            // Fewer than in the first file means that some are ground now, which 485 tells.
            const bool isGround = std::ranges::count(files[0], 'R') > std::ranges::count(marks, 'R');
            EXPECT_EQ(host.Output().find("485") != std::string::npos, isGround) << host.Output();
            // 486 belongs to marks that were kept although the last file has a number in their
            // place.
            const bool isNumbered = marks[0] == 'R' && std::isdigit(files.back()[0]);
            EXPECT_EQ(host.Output().find("486") != std::string::npos, isNumbered) << host.Output();
        }
}

// The surveyor doesn't know what the user has typed.
TEST_F(ProjectCommands, KeepsACodeThatWasTyped) {
    RegisterGroundMarks(MarkIn);
    c_RuTrDatabase& database = app.GetDatabase();
    c_RuTrPovrsina& surface = *database.FindPovrsina(AddSurface());
    // In small letters neither code is a mark, so the one found at the end can only be what was
    // typed.
    SaveFile(folder / "points.txt", "1 0 0 100 rail\n2 5 0 100 tree\n");
    app.ImportPointsFile(surface.GetId(), folder / "points.txt");
    const c_RuTrTockaId first = surface.FindSkupTockByType(SkupTockType::FromFiles)->GetTockaIds()[0];
    database.CorrectTocka(first, {0, 0, 100}, "1", "Rail");
    // The file still has the old code and would undo the correction.
    app.ImportPointsFile(surface.GetId(), folder / "points.txt");
    EXPECT_TRUE(IsGroundMark(*database.FindTocka(first)));
}

// A line goes through a point of the survey, which is deleted and comes again some centimetres aside.
TEST_F(ProjectCommands, MovesWhatALineHasKeptOfADeletedSurvey) {
    c_RuTrDatabase& database = app.GetDatabase();
    c_RuTrPovrsina& surface = *database.FindPovrsina(AddSurface());
    const c_RuTrNizId line =
        database.AddNiz(surface.EnsureSkupNizov(SkupNizovType::Constraints)->id, c_RuTrNiz());
    // Each round deletes the survey's points before it reads the next file, so the second file
    // meets only what the line has kept.
    for (const char* text : {"7 10 0 101.5\n", "7 10.02 0.01 100\n"}) {
        database.RemoveSkupTockTocke(surface.EnsureSkupTock(SkupTockType::FromFiles)->id);
        SaveFile(folder / "points.txt", text);
        host.Ask([&] { EXPECT_EQ(app.ImportPointsFile(surface.GetId(), folder / "points.txt"), 1); });
        // Happens in the first round only. The vertex is 3 mm beside the point just read in place
        // and height, near enough to belong to it.
        if (database.FindNiz(line)->GetTockaCount() == 0)
            database.AddTockaToNiz(line, c_RuTrTocka({10.003, 0, 101.503}, true));
    }
    AcGePoint3dArray vertices;
    database.FindNiz(line)->GetPoints3d(vertices);
    // The vertex has gone to the new place and height, and the line still has just this one.
    EXPECT_EQ(vertices, (AcGePoint3dArray{{10.02, 0.01, 100}}));
    EXPECT_EQ(TockaCount(surface.GetId()), 1);
}

// The line that was corrected with the survey has been read before it.
TEST_F(ProjectCommands, LeadsLinesToWhatStandsInPlaceOfTheirPoints) {
    c_RuTrDatabase& database = app.GetDatabase();
    c_RuTrPovrsina& surface = *database.FindPovrsina(AddSurface());
    const c_RuTrSkupNizovId lines = surface.EnsureSkupNizov(SkupNizovType::Constraints)->id;
    const auto addLine = [&](const AcGePoint3dArray& vertices) {
        const c_RuTrNizId line = database.AddNiz(lines, c_RuTrNiz());
        for (const AcGePoint3d& vertex : vertices) database.AddTockaToNiz(line, c_RuTrTocka(vertex, true));
        return line;
    };
    const auto survey = [&](std::string_view text) {
        SaveFile(folder / "points.txt", text);
        host.Ask([&] { app.ImportPointsFile(surface.GetId(), folder / "points.txt"); });
    };
    survey("1 0 0 101\n2 9 0 101\n3 9 9 101\n");
    addLine({{9, 0, 101}, {0, 0, 101}});
    // Starts at point 2 but ends at (5, 5), where the survey has no point.
    const c_RuTrNizId branch = addLine({{9, 0, 101}, {5, 5, 100}});
    // Stands where points 1 and 2 come to lie with the next survey.
    const c_RuTrNizId corrected = addLine({{0.02, 0, 99}, {9.02, 0, 99}});
    survey("1 0.02 0 99\n2 9.02 0 99\n3 9.02 9 99\n");

    // Led to the new points, the first line would join the same two places as the corrected one,
    // only the other way round. One of them is enough, and the corrected one stays beside the
    // branch.
    EXPECT_EQ(database.FindSkupNizov(lines)->GetNizIds(), (std::vector{corrected, branch}));
    AcGePoint3dArray vertices;
    database.FindNiz(branch)->GetPoints3d(vertices);
    // Its start went along with point 2; its other end has no point to follow and keeps place and
    // height.
    EXPECT_EQ(vertices, (AcGePoint3dArray{{9.02, 0, 99}, {5, 5, 100}}));
    EXPECT_EQ(TockaCount(surface.GetId()), 3);
}

TEST_F(ProjectCommands, NamesDeletedPointsThatComeAgain) {
    constexpr int Count = 10;
    // Ten points 10 m apart, the blunder 3 m above the rest. Without hasIt the file lacks its
    // line, as if it had never been measured.
    const auto read = [&](const c_RuTrPovrsinaId& surface, double height, int blunder, bool hasIt) {
        std::string lines;
        for (int i = 0; i < Count; ++i)
            if (i != blunder || hasIt)
                lines += FormatText("%ld %ld 0 %.2lf\n", i, 10 * i, height + 3 * (i == blunder));
        SaveFile(folder / "points.txt", lines);
        host.Ask([&] { app.ImportPointsFile(surface, folder / "points.txt"); });
    };
    // The first, a middle and the last point: at either end there is a neighbour on one side only.
    for (const int blunder : {0, 4, Count - 1})
        for (const bool wasDeleted : {true, false}) {
            const c_RuTrPovrsinaId surface = AddSurface();
            read(surface, 100.07, blunder, wasDeleted);
            c_RuTrTockaId id;
            // Finds nothing if the first file lacked the point. After this the surface has the
            // same nine points either way, and yet the message may come only for the one that was
            // deleted.
            if (app.GetDatabase().FindPovrsina(surface)->FindTockaAtXY(10 * blunder, 0, id))
                app.GetDatabase().RemoveTocka(id);
            read(surface, 100, blunder, true);
            EXPECT_EQ(host.Output().find("484") != std::string::npos, wasDeleted) << host.Output();
        }
}

// The last three points of one survey, and the first two of the next. Others have been measured in the place
// of the three, or not.
TEST_F(ProjectCommands, NamesPointsOfTwoSurveysThatWereDeletedTogether) {
    // With 209 the ninth point has another name although it stands in the place of the deleted
    // one, so the three of the first survey haven't all come again.
    for (const int lastName : {9, 209}) {
        const c_RuTrPovrsinaId surface = AddSurface();
        // Nine points from first on at (10 * i, 0), the last under a name given apart.
        const auto read = [&](int first, int nameOfNinth) {
            std::string lines;
            for (int i = first; i < first + 9; ++i)
                lines += FormatText("%ld %ld 0 100\n", i == first + 8 ? nameOfNinth : i, 10 * i);
            SaveFile(folder / "points.txt", lines);
            host.Ask([&] { app.ImportPointsFile(surface, folder / "points.txt"); });
        };
        read(1, 9);
        read(101, 109);
        // These follow one another in the order of reading, but 7 to 9 belong to the first file
        // and 101 and 102 to the second.
        for (const int i : {7, 8, 9, 101, 102}) {
            c_RuTrTockaId id;
            ASSERT_TRUE(app.GetDatabase().FindPovrsina(surface)->FindTockaAtXY(10 * i, 0, id));
            app.GetDatabase().RemoveTocka(id);
        }
        read(1, lastName);
        // Three points, the first at (70, 0), without the two of the other survey that were
        // deleted with them.
        EXPECT_EQ(host.HasPrinted("TrRes 484: 3 70 0"), lastName == 9) << host.Output();
        read(101, 109);
        // The file of the first survey in between must not use up what is known of these two.
        EXPECT_TRUE(host.HasPrinted("TrRes 484: 2 1010 0")) << host.Output();
    }
}

// The last point, or the first one, was deleted. A blunder may lie far away.
TEST_F(ProjectCommands, TakesNoPointMeasuredElsewhereForADeletedOne) {
    const std::string others = "2 10 0 100\n3 20 0 100\n4 30 0 100\n";
    // A deleted point comes again when name and place are the same, even 900 m away from the
    // others. A point 9 at 900 or -900 is a new one, although it has the deleted one's position in
    // the file.
    for (const auto& [deleted, x, now, isTold] :
         {std::tuple(std::string("5 40 0 100\n"), 40, std::string("9 900 0 100\n"), false),
          {"5 900 0 100\n", 900, "5 900 0 100\n", true},
          {"1 0 0 100\n", 0, "9 -900 0 100\n", false},
          {"1 -900 0 100\n", -900, "1 -900 0 100\n", true}}) {
        const c_RuTrPovrsinaId surface = AddSurface();
        const auto read = [&](const std::string& point) {
            // Points at 40 and 900 end the file, those at 0 and -900 begin it.
            SaveFile(folder / "points.txt", x > 20 ? others + point : point + others);
            host.Ask([&] { app.ImportPointsFile(surface, folder / "points.txt"); });
        };
        read(deleted);
        c_RuTrTockaId id;
        ASSERT_TRUE(app.GetDatabase().FindPovrsina(surface)->FindTockaAtXY(x, 0, id));
        app.GetDatabase().RemoveTocka(id);
        read(now);
        EXPECT_EQ(host.Output().find("484") != std::string::npos, isTold) << now << host.Output();
    }
}

// Such as those of a map: few of their vertices are points of the survey.
TEST_F(ProjectCommands, LeadsLinesAlongWithTheSurveyAfterWhichTheyWereDrawn) {
    c_RuTrDatabase& database = app.GetDatabase();
    c_RuTrPovrsina& surface = *database.FindPovrsina(AddSurface());
    const c_RuTrSkupNizovId lines = surface.EnsureSkupNizov(SkupNizovType::Constraints)->id;
    // Points 1 and 2 lie in the bed and change with it, 3 and 4 stay at 100.
    const auto survey = [&](double bed) {
        SaveFile(folder / "points.txt",
                 FormatText("1 0 0 %.1lf\n2 20 0 %.1lf\n3 40 0 100\n4 60 0 100\n", bed, bed));
        host.Ask([&] { app.ImportPointsFile(surface.GetId(), folder / "points.txt"); });
        return host.Output();
    };
    // The bed falls from 100 to 99.6. A vertex some centimetres from a point goes with it and
    // keeps its own difference, 100.01 to 99.61. Vertices farther off keep their height and are
    // counted, with the place of the first: 1 at (10, 0), or 3 from (-5, 0.3) on, without the one
    // at x = 50 where nothing has changed. A vertex 3 m above a point is neither moved nor named.
    const struct {
        const char* description;
        AcGePoint3dArray before, after;
        const char* told;
    } cases[] = {
        {"a vertex between the points",
         {{0.03, 0, 100.01}, {10, 0, 100}, {20, 0, 100}, {40, 0.04, 100}, {50, 0, 100}},
         {{0.03, 0, 99.61}, {10, 0, 100}, {20, 0, 99.6}, {40, 0.04, 100}, {50, 0, 100}},
         "481: 1 10 0"},
        {"beside the points, without a vertex there",
         {{-5, 0.3, 100.05}, {10, 0.3, 100}, {30, 0.3, 100}, {50, 0.3, 100}},
         {{-5, 0.3, 100.05}, {10, 0.3, 100}, {30, 0.3, 100}, {50, 0.3, 100}},
         "481: 3 -5 0.3"},
        {"a wall's top over them", {{0.03, 0, 103}, {20, 0.03, 103}}, {{0.03, 0, 103}, {20, 0.03, 103}}, ""},
    };
    for (const auto& [description, before, after, told] : cases) {
        SCOPED_TRACE(description);
        // Brings the bed back to 100, as the case before has left it at 99.6.
        survey(100);
        const c_RuTrNizId line = database.AddNiz(lines, c_RuTrNiz());
        for (const AcGePoint3d& vertex : before) database.AddTockaToNiz(line, c_RuTrTocka(vertex, true));
        const std::string output = survey(99.6);
        EXPECT_NE(output.find(told), std::string::npos) << output;
        EXPECT_EQ(output.find("481") != std::string::npos, *told != 0) << output;
        AcGePoint3dArray vertices;
        database.FindNiz(line)->GetPoints3d(vertices);
        ASSERT_EQ(vertices.size(), after.size());
        for (std::size_t i = 0; i < after.size(); ++i) {
            EXPECT_EQ(vertices[i].plan(), after[i].plan());
            // The height comes from adding a difference, so it may be a rounding error away from
            // the number written here.
            EXPECT_NEAR(vertices[i].z, after[i].z, 1e-9);
        }
        // The surface is shared by the cases, and this line would be found and named in the next
        // one.
        database.RemoveNiz(line);
    }
}

// The edge of a pit lies where there are no points, level with those on one side.
TEST_F(ProjectCommands, NamesLinesThatKeepTheHeightOfAWrongBenchmark) {
    c_RuTrDatabase& database = app.GetDatabase();
    for (const bool isCorrectedFirst : {false, true}) {
        c_RuTrPovrsina& surface = *database.FindPovrsina(AddSurface());
        const auto survey = [&](double height) {
            std::string lines;
            // Seven by seven points 10 m apart. From x = 30 on they lie 5 m lower, and heights
            // rise by 0.02 for each metre of y.
            for (int i = 0; i < 49; ++i)
                lines += FormatText("%ld %ld %ld %.2lf\n", i, i / 7 * 10, i % 7 * 10,
                                    height - (i / 7 > 2 ? 5 : 0) + 0.2 * (i % 7));
            SaveFile(folder / "points.txt", lines);
            host.Ask([&] { app.ImportPointsFile(surface.GetId(), folder / "points.txt"); });
        };
        survey(100.07);
        const c_RuTrNizId edge =
            database.AddNiz(surface.EnsureSkupNizov(SkupNizovType::Constraints)->id, c_RuTrNiz());
        database.SetNizConstraint(edge, true);
        // At x = 23 a straight slope from the points at 20 to those at 30 would already be 1.5 m
        // down. The edge keeps the upper level instead, with the wrong 7 cm or without them, so it
        // has to be compared with the points on that side.
        for (const double y : {5.0, 25.0, 45.0})
            database.AddTockaToNiz(edge,
                                   c_RuTrTocka({23, y, (isCorrectedFirst ? 100 : 100.07) + 0.02 * y}, true));
        survey(100);
        // Three vertices, the first at (23, 5), are named if the edge was drawn after the wrong
        // heights. An edge that is right already must not be.
        EXPECT_EQ(host.Output().find("481: 3 23 5") != std::string::npos, !isCorrectedFirst) << host.Output();
    }
}

// An empty cell isn't filled by the next one, be it in the middle of a line or at its end.
TEST_F(ProjectCommands, TakesNoCodeForAMissingHeight) {
    // Two lines with a height and three without. The quoted name has two separators in a row,
    // which belong to it and are no empty cell.
    const std::string sound = "1;10;10;300;21\n\"2;;b\";20;10;300\n",
                      missing = "3;30;10;;21\n4;40;10;\n5;50;10;;\n";
    // Both orders, so that it doesn't matter whether the first line read is a full one. file is a
    // copy, as the second round puts tabs in place of its semicolons.
    for (std::string file : {sound + missing, missing + sound}) {
        for (const char separator : {';', '\t'}) {
            std::ranges::replace(file, ';', separator);
            SaveFile(folder / "points.txt", file);
            host.Ask([&] { EXPECT_EQ(app.ImportPointsFile(AddSurface(), folder / "points.txt"), 2); });
            EXPECT_NE(host.Output().find("409: 3 "), std::string::npos) << host.Output();
        }
    }
}

// A column less makes heights of codes.
TEST_F(ProjectCommands, SaysSoWhenTheHeightsOfASurveyAreQuiteOthers) {
    const c_RuTrPovrsinaId surface = AddSurface();
    // Half a metre between two surveys passes without a message. In the last file the height is
    // missing and the code 101 is read for it, more than 200 m below the ground.
    for (const auto& [last, isTold] : {std::pair("312.4 101", false), {"312.9 101", false}, {"101", true}}) {
        std::string lines;
        for (int i = 0; i < 12; ++i) lines += FormatText("P%ld %ld %ld %s\n", i, 5 * i, i * i, last);
        SaveFile(folder / "points.txt", lines);
        host.Ask([&] { app.ImportPointsFile(surface, folder / "points.txt"); });
        EXPECT_EQ(host.Output().find("492") != std::string::npos, isTold) << host.Output();
    }
}

// With more columns than are read, and with a remark of two words.
TEST_F(ProjectCommands, FindsTheEmptyCellsBetweenTabs) {
    // Its six columns come first in the file and show which cell of the next line is the empty
    // one.
    const std::string full = "1\t10\t10\t300\t21\tkerb\n";
    // An empty fourth cell is a missing height, whatever follows it. An empty fifth leaves the
    // point without a code, and kerb doesn't move up into its place. Two tabs behind the name
    // count as one if three numbers still follow them.
    const struct {
        std::string line;
        std::optional<c_RuTrTocka> tocka;
    } cases[] = {
        {"4\t20\t20\t\t21\tkerb", std::nullopt},
        {"4\t20\t20\t\tkerb stone", std::nullopt},
        {"4\t20\t20\t301\t\tkerb", c_RuTrTocka({20, 20, 301}, true, "4")},
        {"\t20\t20\t301\t21\tkerb", c_RuTrTocka({20, 20, 301}, true, "", "21")},
        {"4\t\t20\t20\t301\t21", c_RuTrTocka({20, 20, 301}, true, "4", "21")},  // lines up the columns
    };
    for (const auto& [line, tocka] : cases) {
        SCOPED_TRACE(line);
        SaveFile(folder / "points.txt", full + line);
        const c_RuTrPovrsinaId surface = AddSurface();
        // The full line gives one point in any case; the other line adds the second, or nothing.
        ASSERT_EQ(app.ImportPointsFile(surface, folder / "points.txt"), tocka ? 2 : 1);
        if (!tocka) continue;
        const c_RuTrSkupTock& group =
            *app.GetDatabase().FindPovrsina(surface)->FindSkupTockByType(SkupTockType::FromFiles);
        const c_RuTrTocka& read = *app.GetDatabase().FindTocka(group.GetTockaIds()[1]);
        EXPECT_EQ(std::tie(read.point, read.name, read.opis),
                  std::tie(tocka->point, tocka->name, tocka->opis));
    }
}

TEST_F(ProjectCommands, WritesPointsThatReadBackTheSame) {
    const c_RuTrPovrsinaId id = AddSurface();
    c_RuTrPovrsina& surface = *app.GetDatabase().FindPovrsina(id);
    surface.AddManualTocka({1, 2, 3}, "P1", "kerb");
    surface.AddManualTocka({4, 2, 3}, "", "");
    surface.AddManualTocka({5, 2, 3}, "", "kerb");
    // The name has a blank and needs quotes. The remark has quotes and a line break, which would
    // break up its line in the file, so they are left out or become a blank.
    surface.AddManualTocka({512345.12345678, 100000.5, -3}, "T 1", "rob \"ceste\"\nlevi");
    // Made for the triangulation, so it is in the surface but not in the file.
    surface.AddTriangulationTocka({8, 8, 8});

    const std::string points = folder / "points.txt";
    ASSERT_TRUE(app.ExportPointsFile(id, points));
    // A missing name is written as empty quotes if a remark follows. Three numbers alone need no
    // such place holder.
    EXPECT_EQ(ContentOf(points),
              "P1 1.00000000 2.00000000 3.00000000 kerb\n"
              "4.00000000 2.00000000 3.00000000\n"
              "\"\" 5.00000000 2.00000000 3.00000000 kerb\n"
              "\"T 1\" 512345.12345678 100000.50000000 -3.00000000 \"rob ceste levi\"\n");
    const c_RuTrPovrsinaId copy = AddSurface();
    EXPECT_EQ(app.ImportPointsFile(copy, points), 4);
    c_RuTrTockaId far;
    // Looks for the exact numbers, so eight decimals have to bring the coordinates back unchanged.
    ASSERT_TRUE(app.GetDatabase().FindPovrsina(copy)->FindTockaAtXY(512345.12345678, 100000.5, far));
    EXPECT_EQ(app.GetDatabase().FindTocka(far)->name, "T 1");

    EXPECT_FALSE(app.ExportPointsFile(c_RuTrPovrsinaId(99), points));
    EXPECT_FALSE(ContentOf(points).empty()) << "nothing to write must not empty the file";
    EXPECT_FALSE(app.ExportPointsFile(id, folder / "missing/points.txt"));
}

TEST_F(ProjectCommands, SaysThatAFileOfPointsHasNoBreakLines) {
    const c_RuTrPovrsinaId id = AddSurface();
    c_RuTrDatabase& database = app.GetDatabase();
    c_RuTrPovrsina& surface = *database.FindPovrsina(id);
    const c_RuTrSkupNizovId group = surface.EnsureSkupNizov(SkupNizovType::Constraints)->id;
    // The first round has a line that isn't a break line, and there is nothing to say. The second
    // adds a break line, which a file of points can't hold.
    for (const bool isBreakLine : {false, true}) {
        database.SetNizConstraint(database.AddNiz(group, c_RuTrNiz()), isBreakLine);
        host.Ask([&] { EXPECT_TRUE(app.ExportPointsFile(id, folder / "points.txt")); });
        EXPECT_EQ(host.Output().find("491") != std::string::npos, isBreakLine) << host.Output();
    }
}

TEST_F(ProjectCommands, FirstSaveOfANewProjectAsksForItsName) {
    AddSurface();
    // The project has no path yet, so saving asks for a file and gets this answer.
    host.AnswerFile(path);
    ASSERT_TRUE(app.SaveProject());
    EXPECT_FALSE(app.IsModified());
    const std::string saved = ContentOf(path);

    // Has to forget the path too; otherwise the next save would go to the first file without
    // asking.
    app.NewProject(true, true);
    ASSERT_EQ(app.GetDatabase().GetPovrsine().size(), 2u);
    // The new surface takes its name from the texts of the language, and its layer is made from
    // that name.
    EXPECT_EQ(app.GetDatabase().GetPovrsine()[1]->GetName(), "TrRes 314");
    EXPECT_EQ(app.GetDatabase().GetPovrsine()[1]->GetSettings().layer, "RUTR_TrRes 314");
    host.AnswerFile(folder / "other.terrain");
    ASSERT_TRUE(app.SaveProject());
    EXPECT_EQ(ContentOf(path), saved);
    EXPECT_TRUE(FileExists(folder / "other.terrain"));
}

TEST_F(ProjectCommands, OpenKeepsTheProjectUntilAnotherIsRead) {
    int replaced = 0;
    // Counts how often the open project gives way to another.
    SetProjectListener([&] { ++replaced; });
    AddSurface();
    host.AnswerFile(path);
    ASSERT_TRUE(app.SaveProject());
    // Cut off after 60 bytes, so that reading starts but can't be finished.
    SaveFile(folder / "broken.terrain", ContentOf(path).substr(0, 60));

    // Not saved: the open project has two surfaces and the file one, which shows below which of
    // them is there.
    AddSurface();
    // Cancel stops before the file matters. No gives up the changes, but only once the other file
    // has been read: with the broken one the project stays with its two surfaces, its path and its
    // unsaved state.
    const struct {
        MessageAnswer answer;
        std::string file;
        bool opens;
        std::size_t surfaces;
    } cases[] = {
        {MessageAnswer::Cancel, path, false, 2},
        {MessageAnswer::No, folder / "broken.terrain", false, 2},
        {MessageAnswer::No, path, true, 1},
    };
    for (const auto& one : cases) {
        host.Answer(one.answer);
        EXPECT_EQ(app.OpenProject(one.file), one.opens);
        EXPECT_EQ(app.GetDatabase().GetPovrsine().size(), one.surfaces);
        EXPECT_EQ(app.GetProjectPath(), path);
        EXPECT_EQ(app.IsModified(), !one.opens);
        // 0 in the first two cases and 1 in the third, so a failed attempt doesn't reach the
        // listener.
        EXPECT_EQ(replaced, one.opens);
    }

    AddSurface();
    // Yes saves the added surface to the known path before the same file is read, so it comes back
    // with two.
    host.Answer(MessageAnswer::Yes);
    host.AnswerFile(path);
    EXPECT_TRUE(app.OpenProject());
    EXPECT_EQ(app.GetDatabase().GetPovrsine().size(), 2u) << "saved before it was opened again";
    // The listener refers to a variable of this test, so it has to be taken away before the test
    // ends.
    SetProjectListener({});
}
