/*
 * Tests surfaces without a drawing: heights, sections and crossings along paths, points as text,
 * the binary record, and the list that holds the surfaces. Expected heights come from simple
 * planes, such as z = x in AddSquare, so results can be checked against a formula. Records are
 * written to memory, read into a second surface or into the list, and then compared or damaged on
 * purpose. The list is a single shared object, so the fixture SurfaceList creates it for each test
 * and destroys it afterwards.
 */
#include "host/geometry/PolyArc2d.h"
#include "host/geometry/PolyLine2d.h"
#include "platform/editor/Jobs.h"
#include "platform/os/Files.h"
#include "terrain/surfaces/GridSurface.h"
#include "terrain/surfaces/SurfaceList.h"
#include "terrain/surfaces/TinSurface.h"
#include "tests/FullDisk.h"
#include "tests/RecordOf.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>
#include <numbers>
#include <random>

namespace {

// z is read only when GetZ succeeds. NAN stands for no ground, and a comparison with it is false,
// which the callers have to allow for.
double HeightAt(c_trPovrsina& surface, const c_Point2d& p) {
    double z;
    return surface.GetZ(p.x, p.y, z) ? z : NAN;
}

std::vector<double> StationsOf(const ct_trStacPoints& points) {
    std::vector<double> stations;
    for (const c_trStacPoint& p : points) stations.push_back(p.stac);
    return stations;
}

// A square of 20 by 20 around (0, 0): two triangles below, two above its diagonals. The height is x.
void AddSquare(c_trPovrsina& surface) {
    for (const c_Point2d& p : {c_Point2d(-10, -10), {10, -10}, {10, 10}, {-10, 10}, {0, 0}})
        surface.AddPoint(p.x, p.y, p.x);
}

}  // namespace

// A survey in the national grid, on a level place and on a slope that no coordinate matches: wherever one
// asks, on the way of a moving place and in a section too, the height is that of the plane.
TEST(TrPovrsina, GivesTheHeightsOfAPlane) {
    for (const double slope : {0.0, 0.07}) {
        const auto plane = [&](const c_Point2d& p) {
            return 300.1 + slope * (p.x - 500000) - slope / 3 * (p.y - 100000);
        };
        const auto isOnPlane = [&](const c_Point25d& p) {
            // On the level plane the height must be exact, without any rounding. On the slope
            // about 3e-7 is allowed at heights around 300.
            const double z = plane(p), rounding = slope == 0 ? 0 : 1e-9 * z;
            return std::abs(p.z - z) <= rounding;
        };
        std::mt19937 engine(1);
        // The engine gives whole numbers of 32 bits, so dividing by 2 to the power of 32 gives
        // values from 0 up to but not including 1.
        const auto random = [&] { return engine() / 4294967296.0; };
        c_trPovrsinaCdt surface;
        c_trCdtLoader loader(surface);
        for (int i = 0; i < 3000; ++i) {
            const c_Point2d p(500000 + 400 * random(), 100000 + 400 * random());
            loader.AddPoint(p.x, p.y, plane(p));
        }
        EXPECT_EQ(loader.Build(), 3000);

        const auto pos = surface.CreatePos(500200, 100200);
        for (int i = 0; i < 2000; ++i) {
            // Stays 20 inside the surveyed square of 400, because near its border random points
            // may leave places without a triangle.
            const c_Point2d p(500020 + 360 * random(), 100020 + 360 * random());
            ASSERT_TRUE(isOnPlane(c_Point25d(p, HeightAt(surface, p))));
            // MovePos takes a difference and not a target, so it is worked out from where the
            // place is now.
            ASSERT_TRUE(surface.MovePos(*pos, p.x - pos->x, p.y - pos->y));
            ASSERT_TRUE(pos->IsValid() && isOnPlane(*pos));
        }
        ct_trStacPoints section;
        // The section asks for 1000 to both sides but ends with the ground. A line through the
        // middle at 0.3 radians is about 400 / cos(0.3) = 418 long, some 4180 steps of 0.1, less
        // what is missing at the border.
        EXPECT_GT(surface.GetSection({500200, 100200}, 0.3, 0.1, 1000, 1000, section), 3600);
        for (const c_trStacPoint& p : section) ASSERT_TRUE(isOnPlane(p));
    }
}

TEST(TrPovrsina, CutsSectionsAcrossADirection) {
    c_trPovrsinaCdt surface;
    AddSquare(surface);
    const double north = std::numbers::pi / 2;
    // Going north the section lies along x, with positive stations to the right. The limits are
    // exclusive: 3 to the left gives 0, -1 and -2, and 2 to the right adds only 1. Steps of 0.1
    // must give the same pattern in spite of rounding. The edge of the ground does count, as x =
    // 10 in the third case. A step of zero or less, or a centre off the ground, gives nothing.
    const struct {
        c_Point2d centre;
        double step, left, right;
        std::vector<double> stations;
    } cases[] = {
        {{1, 2}, 1, 3, 2, {0, -1, -2, 1}},
        {{1, 2}, 0.1, 0.3, 0.2, {0, -0.1, -0.2, 0.1}},
        {{8, 0}, 1, 0, 1e9, {0, 1, 2}},  // ends with the ground
        {{1, 2}, 0, 3, 2, {}},
        {{1, 2}, -1, 3, 2, {}},
        {{50, 2}, 1, 3, 2, {}},
    };
    for (const auto& one : cases) {
        ct_trStacPoints section;
        // Left over from an earlier use; GetSection has to clear it, or the stations below
        // wouldn't match.
        section.AddPoint(99, 0, {});
        EXPECT_EQ(surface.GetSection(one.centre, north, one.step, one.left, one.right, section),
                  std::ssize(one.stations));
        EXPECT_EQ(StationsOf(section), one.stations);
        for (const c_trStacPoint& p : section) EXPECT_NEAR(p.x, one.centre.x + p.stac, 1e-12);
    }
}

// Straights and arcs over the square, through its middle and along its edges: each crossing comes once, with
// its height.
TEST(TrPovrsina, FindsEachCrossingOfAPathOnce) {
    c_trPovrsinaCdt surface;
    AddSquare(surface);
    const double eighth = 5 * std::numbers::pi / 4;  // of a circle of radius 5
    // The first path is a full circle in two halves, each with bulge 1. It meets the four spokes
    // at 1, 3, 5 and 7 eighths, and its vertices count too, at 0, 4 and 8. The second starts and
    // ends off the ground, so only its stations 10 to 30 count. The third runs along an edge,
    // which gives its vertices and not a crossing for each triangle beside it.
    const struct {
        std::vector<c_PolyArcPoint2d> path;
        std::vector<double> stations;
    } cases[] = {
        {{{5, 0, 1}, {-5, 0, 1}, {5, 0, 0}},
         {0, eighth, 3 * eighth, 4 * eighth, 5 * eighth, 7 * eighth, 8 * eighth}},
        {{{-20, 0, 0}, {20, 0, 0}}, {10, 20, 30}},
        {{{-10, -10, 0}, {0, 0, 0}, {5, 5, 0}, {5, 0, 0}},
         {0, std::sqrt(200), std::sqrt(450), std::sqrt(450) + 5}},
    };
    for (const auto& one : cases) {
        c_PolyArc2d path;
        path.assign(one.path.begin(), one.path.end());
        ct_trStacPoints points;
        // The last argument is the station at which the path starts and is added to each result.
        EXPECT_EQ(surface.IntersectPolyArc(path, points, 100), std::ssize(one.stations));
        ASSERT_EQ(points.size(), one.stations.size());
        for (std::size_t i = 0; i < points.size(); ++i) {
            EXPECT_NEAR(points[i].stac, 100 + one.stations[i], 1e-9);
            EXPECT_NEAR(points[i].z, points[i].x, 1e-9);
        }
    }
}

TEST(TrPovrsina, ReadsAndWritesPointsAsText) {
    const TemporaryFolder folder;
    const std::string path = folder / "points.txt";
    // Blanks, tabs and semicolons separate the numbers, and whatever follows the third is ignored.
    // An empty field between semicolons still counts, so in "1;2;;21" the 21 doesn't become the
    // height. Decimal commas, a leading name, nan and 1e300 are refused. The byte order mark is a
    // literal of its own because the 7 would otherwise be taken into its last hex escape.
    const struct {
        std::string line;
        std::string point;  // as it is written again
    } cases[] = {
        {"1 2 3", "1.0000 2.0000 3.0000\n"},
        {"\t1;2 ;3 tree 99\r", "1.0000 2.0000 3.0000\n"},
        {"-1.5 2e1 3.00005", "-1.5000 20.0000 3.0000\n"},
        {"\xEF\xBB\xBF"
         "7 8 9",
         "7.0000 8.0000 9.0000\n"},
        {"1 2 3 " + std::string(300, 'x') + " 4 5 6 7 8", "1.0000 2.0000 3.0000\n"},
        {"1 2", ""},
        {"1;2;;21", ""},
        {"1,5 2,5 318,8", ""},
        {"T1 1 2 3", ""},
        {"nan 1 2", ""},
        {"1e300 1 2", ""},
        {"", ""},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.line);
        SaveFile(path, one.line);
        c_trPovrsinaCdt surface;
        EXPECT_EQ(surface.ImportText(path), one.point.empty() ? 0 : 1);
        EXPECT_EQ(surface.IsEmpty(), one.point.empty());
        // Writes over the file just read. An empty surface must leave an empty file there, not the
        // old line.
        EXPECT_EQ(surface.ExportText(path), surface.GetCount());
        std::string written;
        ReadFile(path, written);
        EXPECT_EQ(written, one.point);
    }

    c_trPovrsinaCdt surface;
    // The second line has nothing between two tabs where the height should be, so only the first
    // gives a point.
    SaveFile(path, "1\t2\t3\t21\n4\t5\t\t21\n");
    EXPECT_EQ(c_trPovrsinaCdt().ImportText(path), 1) << "a code is no height";
    // A file that can't be read gives 0 points, while an export that can't be written gives -1, as
    // 0 is the proper count of an empty surface.
    EXPECT_EQ(surface.ImportText(folder / "missing.txt"), 0);
    EXPECT_EQ(surface.ExportText(folder / "missing/points.txt"), -1);
    for (int i = 0; i < 1000; ++i) surface.AddPoint(i, i % 7, 0);
    SaveFile(path, "old");
    {
        // The full disk lasts only for this block. The failed export must leave the previous
        // content of the file whole.
        const FullDisk full(100);
        EXPECT_EQ(surface.ExportText(path), -1);
    }
    std::string kept;
    ReadFile(path, kept);
    EXPECT_EQ(kept, "old");
}

// On a regular grid four points lie on one circle, and either diagonal of a square would do. After the file
// it must be the same one: between them the ground differs by much.
TEST(TrPovrsina, HasTheSameHeightsAfterTheFile) {
    for (int seed = 0; seed < 20; ++seed) {
        std::mt19937 engine(seed);
        const auto random = [&] { return engine() / 4294967296.0; };
        c_trPovrsinaCdt surface;
        // 400 points on 15 by 15 places repeat many of them, and the removals below also hit
        // places that hold no point.
        for (int i = 0; i < 400; ++i)
            surface.AddPoint(std::floor(15 * random()), std::floor(15 * random()), 10 * random());
        for (int i = 0; i < 60; ++i)
            surface.RemovePoint(std::floor(15 * random()), std::floor(15 * random()));
        // Between 0 and 4 break lines, depending on the seed, with ends that usually lie between
        // the grid places.
        for (int i = 0; i < seed % 5; ++i) {
            const double x = 15 * random(), y = 15 * random();
            surface.GetTriangulation().InsertConstraint({x, y, 1}, {y, 15 - x, 2});
        }

        const std::string record = RecordOf(surface);
        c_trPovrsinaCdt back;
        RecordReader in(record);
        ASSERT_TRUE(back.Read(in));
        EXPECT_EQ(back.GetCount(), surface.GetCount());
        // Starts and ends outside the grid, so the border of the ground is compared as well.
        for (double x = -0.5; x < 16; x += 0.25) {
            for (double y = -0.5; y < 16; y += 0.25) {
                const double z = HeightAt(surface, {x, y}), after = HeightAt(back, {x, y});
                ASSERT_EQ(std::isnan(z), std::isnan(after)) << x << ", " << y;
                // Written as a negated "greater than" so that two NANs pass; the line before has
                // already made sure that both or neither have a height.
                ASSERT_FALSE(std::abs(z - after) > 1e-9) << seed << "; " << x << ", " << y;
            }
        }
    }
}

class SurfaceList : public testing::Test {
protected:
    SurfaceList() { c_trPovrsinaList::Create(); }
    ~SurfaceList() override { c_trPovrsinaList::Destroy(); }

    // A list of one record for each surface, as a file holds it.
    static std::string MakeRecord(int count, const std::string& surface, int type = 1) {
        RecordWriter out;
        out.Int32(1);
        out.UInt32(9);
        out.Int32(count);
        for (int i = 0; i < count; ++i) {
            out.Int32(type);
            out.Bytes(surface);
        }
        return out.Take();
    }
    static bool Read(std::string_view record) {
        RecordReader in(record);
        return c_trPovrsinaList::Get()->Read(in);
    }

    c_trPovrsinaList& list() { return *c_trPovrsinaList::Get(); }
};

TEST_F(SurfaceList, KnowsTheActiveSurface) {
    EXPECT_EQ(list().GetActive(), nullptr);
    c_trPovrsina* const first = list().AddCdt("A");
    c_trPovrsina* const second = list().AddCdt("B");
    EXPECT_EQ(second->GetId(), 2u);
    // The first surface added becomes the active one, and adding a second doesn't change that.
    EXPECT_EQ(list().GetActive(), first);
    list().SetActiveId(2);
    EXPECT_EQ(list().GetActive(), second);
    list().Remove(second);
    EXPECT_EQ(list().GetActive(), first);
    EXPECT_EQ(list().DrawPointsInArea(second, {{0, 0}, {1, 1}}), 0) << "not listed any more";
    // The number of a removed surface isn't given again; only RemoveAll starts from 1.
    EXPECT_EQ(list().AddCdt("C")->GetId(), 3u);
    list().RemoveAll();
    EXPECT_EQ(list().AddCdt("D")->GetId(), 1u);
}

TEST_F(SurfaceList, ReadsWhatFilesHold) {
    const std::string tin = RecordOf(c_trPovrsinaCdt(3, "T")), grid = RecordOf(c_trPovrsinaGrid(4, "G"));
    // Changes the first byte of a record, which is the low byte of its version. The parameter is a
    // copy, so the original stays usable for the other cases.
    const auto withVersion = [](std::string record, char version) {
        record[0] = version;
        return record;
    };
    const struct {
        std::string record;
        std::size_t listed;  // 0 for a record that isn't read
    } cases[] = {
        {MakeRecord(1024, tin), 1024},
        {MakeRecord(1025, tin), 0},
        {MakeRecord(-1, tin), 0},
        {withVersion(MakeRecord(1, tin), 0), 1},
        {withVersion(MakeRecord(1, tin), 2), 0},
        {MakeRecord(2, grid, 2), 2},
        {MakeRecord(1, withVersion(grid, 3), 2), 0},
        {MakeRecord(1, tin, 3), 0},
        {MakeRecord(2, tin).substr(0, 200), 0},
    };
    for (const auto& one : cases) {
        list().RemoveAll();
        list().AddCdt("open");
        EXPECT_EQ(Read(one.record), one.listed > 0);
        // A record that is read replaces the list, so 1024 surfaces stay 1024 without "open". One
        // that is refused must leave "open" alone in it, even when it fails at a surface and not
        // at the start.
        EXPECT_EQ(list().GetSurfaces().size(), std::max<std::size_t>(one.listed, 1)) << "or what was open";
    }
}

TEST_F(SurfaceList, SurvivesAnyDamage) {
    c_trPovrsinaCdt tin(3, "T");
    AddSquare(tin);
    tin.GetTriangulation().InsertConstraint({-3, 4, 5}, {6, 7, 8});
    const std::string record = MakeRecord(1, RecordOf(tin));
    // Every beginning of the record that is too short must be refused, the empty one included.
    for (std::size_t length = 0; length < record.size(); ++length)
        ASSERT_FALSE(Read(std::string_view(record).substr(0, length))) << length;
    int readable = 0;
    for (std::size_t at = 0; at < record.size(); ++at) {
        std::string damaged = record;
        // Flips the highest and the lowest bit of one byte, which disturbs signs and sizes as well
        // as small numbers.
        damaged[at] ^= 0x81;
        if (!Read(damaged)) continue;
        ++readable;
        // Damage in a coordinate, say, can't be noticed on reading. Such a surface may hold odd
        // values, but adding a point and asking for a height must still come to an end.
        for (const auto& surface : list().GetSurfaces()) {
            surface->AddPoint(1, 1, 1);
            HeightAt(*surface, {2, 2});
        }
    }
    // Without this the test would pass even if every damaged record were refused and the calls
    // above never ran.
    EXPECT_GT(readable, 0);
}

TEST_F(SurfaceList, WritesNoPartOfAnExportThatIsStopped) {
    TestHost host;
    const TemporaryFolder folder;
    c_trPovrsinaCdt& surface = *list().AddCdt("");
    c_trCdtLoader loader(surface);
    // The whole number division gives the row: 200 rows of 200 points.
    for (int i = 0; i < 40000; ++i) loader.AddPoint(i % 200, i / 200, 1);
    loader.Build();
    host.Type();
    host.PressEscWhileBusy();
    // The Esc key stops the job on its way, and not even a part of the file may be left. The same
    // export without a key then writes all points, so the surface is unharmed.
    EXPECT_FALSE(RunJob([&] { surface.ExportText(folder / "points.txt"); }));
    EXPECT_FALSE(FileExists(folder / "points.txt"));
    EXPECT_EQ(surface.ExportText(folder / "points.txt"), 40000);
}

TEST(TrPovrsina, ShowsItsCountBehindTheName) {
    // The unit changes only above a limit: 1000 is still written out, 1001 becomes 1K, and one
    // more than a million becomes 1.0M.
    const std::pair<int, std::string> cases[] = {
        {1000, "G (1000)"}, {1001, "G (1K)"}, {1'000'000, "G (1000K)"}, {1'000'001, "G (1.0M)"}};
    for (const auto& [count, text] : cases) {
        c_trPovrsinaGrid grid(1, "G");
        grid.columns.emplace_back().blocks.push_back(std::make_unique<c_trGridBlock>());
        // Makes one column of that many zero heights. The block's nx and ny aren't set, so the
        // count has to come from the heights themselves.
        grid.columns[0].blocks[0]->heights.emplace_back(count);
        EXPECT_EQ(GetNameWithCount(grid), text);
    }
}
