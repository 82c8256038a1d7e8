/*
 * Pins down what a terrain surface answers while it is filled, changed, saved and read back. A
 * test fills a surface either point by point inside a frame laid out beforehand, or through a
 * builder that collects input and changes the surface in Build(). It then asks for heights through
 * HeightAt, compares whole states as the bytes from RecordOf, and lets MeshChecker look for
 * faults, where an empty string means none. StopsAt plays a user who breaks off a running change.
 * An offset of 5e-6 counts as the same place in these tests, while 2e-5 is already beside it.
 */
#include "tests/terrain_cdt/MeshChecker.h"
#include "tests/terrain_cdt/Pyramid.h"

#include "host/geometry/PolyLine2d.h"
#include "platform/os/JobMeter.h"
#include "platform/os/Record.h"
#include "terrain/cdt/Builder.h"
#include "tests/RecordOf.h"

#include <gtest/gtest.h>

#include <random>

using namespace cdt;

namespace {

// NAN where there is no ground.
double HeightAt(c_cdtSurface& surface, double x, double y) {
    // z starts as NAN and GetZ's answer is dropped, so a place without ground is told by what is
    // left in z. The hint starts empty too, so no search leans on the one before it.
    double z = NAN;
    c_cdtEdge* hint = nullptr;
    surface.GetZ(x, y, z, hint);
    return z;
}

// Passes on Read's own verdict. Bytes left over behind the surface are not looked at here, so a
// test that cares about them has to ask a reader itself.
bool ReadRecord(c_cdtSurface& surface, std::string_view record) {
    RecordReader in(record);
    return surface.Read(in);
}

// The user presses Esc when the work has looked for it so many times. False when it was over by then.
bool StopsAt(int look, const std::function<void()>& work) {
    // Static because the callback below captures nothing and still has to count down from call to
    // call. It is set anew for each run.
    static int left;
    left = look;
    // Says yes at call number look and at all later ones: with look = 3, left goes 2, 1, 0 and the
    // third call stops the job.
    SetProgressHost({.isStopped = [] { return --left <= 0; }});
    bool isStopped = false;
    try {
        work();
    } catch (const JobStopped&) {
        isStopped = true;
    }
    // The host is taken away before returning, or the used-up counter would also stop what the
    // test does next, such as reading heights.
    SetProgressHost({});
    return isStopped;
}

}  // namespace

// On a field that was staked out at an angle, the triangles along its border are as flat as rounding makes
// them. Heights there are as good as anywhere, on the border and on the points themselves too.
TEST(Surface, HeightsOnATiltedPlaneAreExactEverywhere) {
    const auto plane = [](double x, double y) { return 300 + 0.8 * (x - 500000) - 0.3 * (y - 100000); };
    // The steps are (0.9, 0.4) along i and (-0.4, 0.9) along j, at right angles and about 0.985
    // long. Products such as 0.9 * i are rounded, so the points of one border are not quite on one
    // line.
    const auto field = [](double i, double j) {
        return c_Point2d(500000 + 0.9 * i - 0.4 * j, 100000 + 0.4 * i + 0.9 * j);
    };
    c_cdtSurface surface;
    c_cdtBuilder builder(surface);
    for (int i = 0; i <= 30; ++i) {
        for (int j = 0; j <= 30; ++j) {
            const c_Point2d p = field(i, j);
            builder.AddPoint(p.x, p.y, plane(p.x, p.y));
        }
    }
    ASSERT_EQ(builder.Build(), 31 * 31);

    // A quarter is exact in binary, so the loops reach 30 itself and meet points, edges and
    // insides of triangles at 121 by 121 places.
    for (double i = 0; i <= 30; i += 0.25) {
        for (double j = 0; j <= 30; j += 0.25) {
            const c_Point2d p = field(i, j);
            ASSERT_NEAR(HeightAt(surface, p.x, p.y), plane(p.x, p.y), 1e-9 * 300) << i << ", " << j;
        }
    }
    // One metre left of the first corner there is no ground. NAN compares false with everything,
    // and the search still has to end with "no ground".
    EXPECT_TRUE(std::isnan(HeightAt(surface, 500000 - 1, 100000)));
    EXPECT_TRUE(std::isnan(HeightAt(surface, NAN, 100000)));
}

// The border of a survey is straight but for a hair. Beside it the height is that of the border, not what the
// flat triangle there would come to.
TEST(Surface, HeightsAtTheBorderStayBetweenThoseOfItsPoints) {
    auto surface = CreateSampleSurface(-1e7, 1e7, -1e7, 1e7);
    // The third point lies 1e-6 inside the line between the first two, so the triangle of these
    // three climbs by 1 within a millionth of a unit.
    for (const c_Point25d& p : {c_Point25d(0, 0, 1), {2, 0, 1}, {1, 1e-6, 2}, {1, 5, 1}})
        surface->InsertPoint(p.x, p.y, p.z);
    // Carried on to y = -5e-6, the plane of that triangle would give 1 - 5 = -4. The border
    // between two points of height 1 gives 1. The place below, 2e-5 outside, no longer counts as
    // border.
    EXPECT_NEAR(HeightAt(*surface, 0.5, -5e-6), 1, 1e-9);
    EXPECT_TRUE(std::isnan(HeightAt(*surface, 0.5, -2e-5)));
}

TEST(Surface, ThreePointsAreEnoughForGround) {
    c_cdtSurface surface;
    c_cdtBuilder builder(surface);
    for (const c_Point2d& p : {c_Point2d(0, 0), {100, 0}, {50, 10}}) builder.AddPoint(p.x, p.y, 7);
    builder.Build();
    // (50, 5) lies in the middle of the single triangle. The comparison is exact, so equal corner
    // heights must come out without a rounding error.
    EXPECT_EQ(HeightAt(surface, 50, 5), 7);
}

TEST(Surface, LevelGroundHasExactlyItsHeight) {
    std::mt19937 random(1);
    std::uniform_real_distribution<double> place(0, 100);
    c_cdtSurface surface;
    c_cdtBuilder builder(surface);
    for (int i = 0; i < 1000; ++i) builder.AddPoint(place(random), place(random), 312.37);
    builder.Build();
    // x runs from 10 to 90, well inside the scattered points. Weights that add up to one but for
    // rounding would miss 312.37 in the last digits, which ASSERT_EQ does not forgive.
    for (int i = 0; i < 1000; ++i) ASSERT_EQ(HeightAt(surface, 10 + 0.8 * place(random), 50), 312.37);
}

TEST(Surface, OfPointsAtOnePlaceTheFirstCounts) {
    auto surface = MakePyramid();
    // The offset of 5e-6 falls on the top of the pyramid, so the point is refused and the top
    // keeps its height of 10.
    EXPECT_FALSE(surface->InsertPoint(5 + 5e-6, 5, 99));
    EXPECT_EQ(HeightAt(*surface, 5, 5), 10);

    c_cdtBuilder builder(*surface);
    // The same rule holds within one batch: of the heights 1, 2 and 3 the first is kept. Build()
    // counts one new point, the sixth beside the pyramid's five.
    for (const double z : {1, 2, 3}) builder.AddPoint(7, 5, z);
    EXPECT_EQ(builder.Build(), 1);
    EXPECT_EQ(HeightAt(*surface, 7, 5), 1);
    EXPECT_EQ(surface->GetPointCount(), 6);
    EXPECT_EQ(surface->CountLivePoints(), 6);
    EXPECT_EQ(builder.Build(), 0) << "everything was built already";
    EXPECT_EQ(MeshChecker(*surface).FindFault(), "");
}

TEST(Surface, CrossingBreakLinesMeetAtTheHeightOfTheOlder) {
    auto surface = CreateSampleSurface(-100, 100, -100, 100);
    // At x = 5 the older line has 15, halfway between 10 and 20, and the newer one 100. The
    // crossing becomes a fifth point with height 15 and cuts both lines in two, which makes four
    // pieces.
    surface->InsertConstraint({0, 0, 10}, {10, 0, 20});
    surface->InsertConstraint({5, -5, 100}, {5, 5, 100});
    EXPECT_NEAR(HeightAt(*surface, 5, 0), 15, 1e-12);
    EXPECT_EQ(surface->GetPointCount(), 5);
    EXPECT_EQ(MeshChecker(*surface).CountConstraints(), 4);

    // A point on a break line divides it and keeps its own height.
    EXPECT_TRUE(surface->InsertPoint(2, 5e-6, 50));
    // The line alone would give 12 at x = 2. The point is drawn into it and splits the piece from
    // 0 to 5, so the count rises to five, while the line can still be followed from end to end.
    EXPECT_EQ(HeightAt(*surface, 2, 0), 50);
    const MeshChecker checker(*surface);
    EXPECT_EQ(checker.CountConstraints(), 5);
    EXPECT_TRUE(checker.HasConstraint({0, 0}, {10, 0}));
    // Both ends fall on one place, so there is no line left to insert.
    EXPECT_FALSE(surface->InsertConstraint({1, 1, 0}, {1, 1 + 5e-6, 0}));
}

// A break line along the edge of a pavement that was also measured point by point.
TEST(Surface, BreakLinesTakeThePointsOnTheirWay) {
    auto surface = CreateSampleSurface(-100, 100, -100, 100);
    // Odd points lie 5e-6 above the line and even ones as far below. The line has to run through
    // them, not past them: nine points and two ends make 11, with 10 pieces in between.
    for (int i = 1; i < 10; ++i) surface->InsertPoint(i, i % 2 ? 5e-6 : -5e-6, i);
    surface->InsertConstraint({0, 0, 0}, {10, 0, 10});
    EXPECT_EQ(surface->GetPointCount(), 11);
    EXPECT_EQ(MeshChecker(*surface).CountConstraints(), 10);
    EXPECT_EQ(MeshChecker(*surface).FindFault(), "");
}

// The points nearest to the place lie beyond all the break lines, which is more than a walk crosses.
TEST(Surface, FindsAHeightBehindACombOfBreakLines) {
    constexpr int Teeth = 51000;
    // A power of two, so i * Gap is exact and the lines are evenly spaced. They fill y from 0 to
    // about 797, while the loose points lie below, from y = -1 to -100.
    constexpr double Gap = 1.0 / 64;
    cdt::c_cdtSurface surface;
    cdt::c_cdtBuilder builder(surface);
    for (int i = 0; i < Teeth; ++i) builder.AddSegment(-5000, i * Gap, i, 5000, i * Gap, i);
    for (int i = 0; i < 10000; ++i) builder.AddPoint(i % 100, -1 - i / 100, 0);
    builder.Build();

    double z = 0;
    // Both questions share one hint, unlike in HeightAt. The first place lies below the lines and
    // the second behind nearly all of them.
    cdt::c_cdtEdge* hint = nullptr;
    ASSERT_TRUE(surface.GetZ(50.5, -50.5, z, hint));
    ASSERT_TRUE(surface.GetZ(50, 50990.25 * Gap, z, hint));
    EXPECT_NEAR(z, 50990.25, 1e-6);
}

TEST(Surface, RemovingAPointRestoresTheGroundWithoutIt) {
    auto surface = MakePyramid();
    const std::string before = RecordOf(*surface);
    EXPECT_TRUE(surface->InsertPoint(6, 5, 50));
    // Removal finds a point within the same tolerance as insertion does. The second call finds
    // nothing there, and the record must match the former one byte for byte, the order of the
    // points included.
    EXPECT_TRUE(surface->RemovePoint(6 + 5e-6, 5));
    EXPECT_FALSE(surface->RemovePoint(6, 5));
    EXPECT_EQ(RecordOf(*surface), before);
    // Halfway between the top of 10 and the side at x = 10 with height 0.
    EXPECT_NEAR(HeightAt(*surface, 7.5, 5), 5, 1e-12);

    // A corner of the square: the ground ends at the line between its neighbours.
    EXPECT_TRUE(surface->RemovePoint(10, 10));
    // The border now runs from (10, 0) to (0, 10) straight over the top at (5, 5), so (8, 8) is
    // outside. The slope towards x = 0 is untouched and rises by 2 per unit, which gives 4 at x =
    // 2.
    EXPECT_TRUE(std::isnan(HeightAt(*surface, 8, 8)));
    EXPECT_NEAR(HeightAt(*surface, 2, 5), 4, 1e-12);
    EXPECT_EQ(MeshChecker(*surface).FindFault(), "");
}

// Every metre outwards moves the frame; none of it may take long or turn a triangle over.
TEST(Surface, GrowsOutwardsPointByPoint) {
    auto surface = CreateSampleSurface(0, 10, 0, 10);
    // A place 2e-5 inside the left edge moves nothing. At 1e-6 it is too close: that edge goes to
    // one unit beyond the place, and the right one stays at 10.
    EXPECT_FALSE(surface->ExtendBounds(2e-5, 5));
    EXPECT_TRUE(surface->ExtendBounds(1e-6, 5));
    EXPECT_DOUBLE_EQ(surface->GetMesh()->corners[c_cdtMesh::LL].x, 1e-6 - 1);
    EXPECT_DOUBLE_EQ(surface->GetMesh()->corners[c_cdtMesh::UR].x, 10);

    // A spiral: about 63 points make a turn, and a turn lies some 12.6 further out than the last,
    // up to a radius of about 405. So the frame is pushed out on changing sides.
    for (int i = 0; i < 2000; ++i) {
        const double angle = 0.1 * i, radius = 5 + 0.2 * i;
        ASSERT_TRUE(surface->InsertPoint(radius * std::cos(angle), radius * std::sin(angle), i));
    }
    EXPECT_EQ(MeshChecker(*surface).FindFault(), "");
}

TEST(Surface, RemovesWhatLiesInPolygonsWithItsBreakLines) {
    auto surface = CreateSampleSurface(0, 1, 0, 1);
    // A grid of 20 by 20 points with whole coordinates. The two lines below run through grid
    // points, which divide them into 8 and 5 pieces.
    for (int i = 0; i < 400; ++i) surface->InsertPoint(i % 20, i / 20, i);
    surface->InsertConstraint({2, 2, 0}, {2, 10, 0});
    surface->InsertConstraint({10, 10, 0}, {15, 10, 0});
    // The ring is closed by repeating its first vertex. Its sides run at halves, so no grid point
    // lies on them and 5 by 5 points are inside.
    c_PolyLine2d square{{-0.5, -0.5}, {4.5, -0.5}, {4.5, 4.5}, {-0.5, 4.5}, {-0.5, -0.5}};

    EXPECT_EQ(surface->RemovePointsInPolygons({&square}, true), 25);
    const MeshChecker checker(*surface);
    EXPECT_EQ(checker.FindFault(), "");
    EXPECT_EQ(surface->GetPointCount(), 375);
    // (2, 2), (2, 3) and (2, 4) are gone, and with them the three pieces up to (2, 5). Of 13
    // pieces 10 are left, and the rest of the line stays fixed.
    EXPECT_TRUE(checker.HasConstraint({2, 5}, {2, 10}));
    EXPECT_TRUE(checker.HasConstraint({10, 10}, {15, 10}));
    EXPECT_EQ(checker.CountConstraints(), 10);

    // The flag tells which side goes: true removes what is inside the polygons, false what is
    // outside. Without polygons nothing is inside and everything is outside.
    EXPECT_EQ(surface->RemovePointsInPolygons({}, true), 0);
    EXPECT_EQ(surface->RemovePointsInPolygons({}, false), 375);
    EXPECT_EQ(MeshChecker(*surface).FindFault(), "");
}

// The squares of a grid can be halved in two ways, and the heights beside their middles tell which.
TEST(Surface, IsTheSameAgainWhenAChangeIsStopped) {
    c_cdtSurface surface;
    const auto add = [&](double from, double step, int side) {
        c_cdtBuilder builder(surface);
        // The heights jump about between 0 and 10, so the corners of many squares do not lie in
        // one plane and another halving shows.
        for (int i = 0; i < side * side; ++i)
            builder.AddPoint(from + step * (i % side), from + step * (i / side), i * 37 % 11);
        for (int i = 0; i < side; i += 5) builder.AddSegment(i, -1, 5, i + 2.5, side, 5);
        // The state must be taken before Build() begins to change the surface. The object lives
        // until after Build(), so a stop that leaves as an exception passes through its
        // destructor.
        const PutBackByJob kept(surface.Keep());
        builder.Build();
    };
    const auto heights = [&] {
        // The point count comes first. A surface that is not valid adds no heights, so the list
        // stays at one number.
        std::vector<double> all{double(surface.GetPointCount())};
        for (int i = 0; i < 40 * 40 && surface.IsValid(); ++i)
            all.push_back(HeightAt(surface, i % 40 + 0.5, i / 40 + 0.25));
        return all;
    };
    c_PolyLine2d square{{5.5, 5.5}, {25.5, 5.5}, {25.5, 25.5}, {5.5, 25.5}, {5.5, 5.5}};
    // The removal runs without a state kept by the test, so putting the surface back is up to
    // RemovePointsInPolygons itself.
    const std::function<void()> changes[] = {
        [&] { add(0, 1, 40); },
        [&] { add(-10.25, 0.75, 70); },
        [&] { surface.RemovePointsInPolygons({&square}, true); },
    };
    for (const auto& change : changes) {
        const std::string record = RecordOf(surface);
        const std::vector<double> ground = heights();
        int look = 1;
        // look goes 1, 2, 4, 7, 11, 17, 26, 40, 61 and so on, which tries early stops closely and
        // late ones sparsely. The loop ends with the first run that is not stopped, and that run
        // carries the change out for the next one to build on.
        for (; StopsAt(look, change); look += 1 + look / 2) {
            ASSERT_EQ(RecordOf(surface), record) << look;
            // NAN on both sides passes, because abs(NAN) > 1e-9 is false and gets negated. NAN on
            // one side is caught by the isnan comparison, and lists of different length are never
            // equal.
            ASSERT_TRUE(std::ranges::equal(heights(), ground, [](double a, double b) {
                return std::isnan(a) == std::isnan(b) && !(std::abs(a - b) > 1e-9);
            })) << look;
        }
        // The first look above 50 is 61, so the change was stopped and put back at eight moments
        // at least.
        EXPECT_GT(look, 50);
        EXPECT_NE(RecordOf(surface), record);
        EXPECT_EQ(MeshChecker(surface).FindFault(), "");
    }
}

TEST(Surface, RecordHoldsPointsInTheirOrderAndBreakLines) {
    c_cdtSurface surface;
    c_cdtBuilder builder(surface);
    builder.AddPoint(9, 1, 100);
    builder.AddPoint(1, 9, 200);
    builder.AddPoint(1, 1, 300);
    // The ends fall on points that exist already and keep their heights of 200 and 100. Build()
    // counts the line along with the three points, hence 4.
    builder.AddSegment(1, 9, 0, 9, 1, 0);
    EXPECT_EQ(builder.Build(), 4);

    RecordWriter expected;
    expected.Int32(1);
    expected.Int64(3);
    // The points span 1 to 9 both ways, and the frame stands one width of 8 outside them: 1 - 8 =
    // -7 and 9 + 8 = 17.
    for (const double value : {-7, -7, 0, 17, 17, 0}) expected.Real(value);
    for (const double value : {9, 1, 100, 1, 9, 200, 1, 1, 300}) expected.Real(value);
    expected.Int64(1);
    // The line may be written from either end, so its ends are cut off and checked by the sum of
    // their heights, 100 + 200.
    const std::string ends = RecordOf(surface).substr(expected.Size());
    EXPECT_EQ(RecordOf(surface).substr(0, expected.Size()), expected.Data());
    RecordReader in(ends);
    c_Point25d a, b;
    a.Read(in);
    b.Read(in);
    EXPECT_EQ(in.Remaining(), 0);
    EXPECT_EQ(a.z + b.z, 300);

    // Four bytes for the Int32 and eight for the Int64: without points no frame is written.
    EXPECT_EQ(RecordOf(c_cdtSurface()).size(), 12);
}

// Break lines that were laid before the ground was measured again: points a hair beside them stay there.
TEST(Surface, KeepsItsHeightsBesideBreakLines) {
    for (int seed = 0; seed < 10; ++seed) {
        std::mt19937 engine(seed);
        const auto random = [&] { return engine() / 4294967296.0; };
        // A whole number from 0 to 8, moved by up to 1.5e-5. Some of these places fall together,
        // and others stay apart by a hair.
        const auto nearNode = [&] { return std::floor(9 * random()) + 1.5e-5 * (2 * random() - 1); };
        auto surface = CreateSampleSurface(0, 10, 0, 10);
        for (int i = 0; i < 300; ++i) {
            const double x1 = nearNode(), y1 = nearNode(), x2 = nearNode(), y2 = nearNode();
            if (i % 10 == 0) surface->InsertConstraint({x1, y1, random()}, {x2, y2, random()});
            surface->InsertPoint(x1, y2, random());
        }
        std::vector<c_Point25d> ground;
        for (int i = 0; i < 1000; ++i) {
            const double x = 0.5 + 7 * random(), y = 0.5 + 7 * random();
            ground.push_back({x, y, HeightAt(*surface, x, y)});
        }
        // The copy has to be read before Rebuild() runs, so that it comes from the record of the
        // surface as it grew, the one whose heights were noted.
        c_cdtSurface copy;
        ASSERT_TRUE(ReadRecord(copy, RecordOf(*surface)));
        surface->Rebuild();
        for (const c_Point25d& p : ground) {
            ASSERT_NEAR(HeightAt(copy, p.x, p.y), p.z, 1e-9) << seed;
            ASSERT_NEAR(HeightAt(*surface, p.x, p.y), p.z, 1e-9) << seed;
        }
    }
}

TEST(Surface, ComesBackFromItsRecord) {
    std::mt19937 random(1);
    std::uniform_real_distribution<double> place(0, 1000);
    c_cdtSurface surface;
    c_cdtBuilder builder(surface);
    for (int i = 0; i < 3000; ++i) builder.AddPoint(place(random), place(random), place(random));
    for (int i = 0; i < 20; ++i)
        builder.AddSegment(place(random), place(random), 0, place(random), place(random), 0);
    builder.Build();

    c_cdtSurface copy;
    ASSERT_TRUE(ReadRecord(copy, RecordOf(surface)));
    EXPECT_EQ(MeshChecker(copy).FindFault(), "");
    EXPECT_EQ(MeshChecker(copy).CountConstraints(), MeshChecker(surface).CountConstraints());
    // Heights alone would not show a changed order of points; the bytes do.
    EXPECT_TRUE(RecordOf(copy) == RecordOf(surface));
    EXPECT_EQ(copy.GetPointCount(), surface.GetPointCount());
    for (int i = 0; i < 1000; ++i) {
        const double x = place(random), y = place(random), z = HeightAt(surface, x, y);
        // Places outside the border have no height to compare, and ASSERT_NEAR fails on NAN.
        if (std::isnan(z)) continue;
        ASSERT_NEAR(HeightAt(copy, x, y), z, 1e-9);
    }
}

TEST(Surface, ComesBackWithPointsAtTheEndOfTheWorld) {
    for (const bool oneByOne : {true, false}) {
        c_cdtSurface surface, copy;
        c_cdtBuilder builder(surface);
        // Single insertion starts from a small frame and has to widen it as far as coordinates go,
        // while the builder starts without one. In the first round Build() finds nothing
        // collected.
        if (oneByOne) surface.Init(0, 1, 0, 1);
        // The three points lie on the line y = -x, so there is no ground at all, and the record
        // must be accepted all the same.
        for (const double far : {-MaxCoordinate, 1e6, MaxCoordinate})
            oneByOne ? surface.InsertPoint(far, -far, 5) : builder.AddPoint(far, -far, 5);
        builder.Build();
        ASSERT_EQ(surface.GetPointCount(), 3);
        EXPECT_TRUE(ReadRecord(copy, RecordOf(surface)));
    }
}

// Whatever the file holds, the answer is a surface or "no".
TEST(Surface, SurvivesDamagedRecords) {
    auto surface = MakePyramid();
    surface->InsertConstraint({1, 2, 3}, {9, 7, 4});
    const std::string record = RecordOf(*surface);
    for (std::size_t size = 0; size < record.size(); ++size) {
        c_cdtSurface copy;
        EXPECT_FALSE(ReadRecord(copy, std::string_view(record).substr(0, size))) << size;
    }
    for (std::size_t i = 0; i < record.size(); ++i) {
        // Flips the lowest bit, one of the two highest or all eight. A changed height can still
        // make a proper record, so being accepted is allowed as long as the mesh has no fault.
        for (const int change : {0x01, 0x40, 0x80, 0xFF}) {
            std::string damaged = record;
            damaged[i] = static_cast<char>(damaged[i] ^ change);
            c_cdtSurface copy;
            if (ReadRecord(copy, damaged) && copy.IsValid()) {
                ASSERT_EQ(MeshChecker(copy).FindFault(), "") << "byte " << i << " changed by " << change;
            }
        }
    }
}

// Break lines that all cross each other would fill the memory with the points in which they meet.
TEST(Surface, RefusesRecordsWithoutEnd) {
    constexpr int Lines = 20000;
    RecordWriter out;
    out.Int32(1);
    out.Int64(1);
    for (const double value : {-1, -1, 0, Lines + 1, Lines + 1, 0, 1, 1, 0}) out.Real(value);
    out.Int64(Lines);
    for (int i = 0; i < Lines; ++i) {
        // Unshifted, the lines would all meet in the single point (10000, 10000). The shift of up
        // to 0.3 pulls them apart, and 20000 * 19999 / 2 pairs come to nearly 200 million
        // crossings. The frame, one unit wider, still holds the shifted ends.
        for (const double value : {0, i, 0, Lines, Lines - i, 0}) out.Real(value + 0.3 * std::sin(i));
    }
    c_cdtSurface surface;
    EXPECT_FALSE(ReadRecord(surface, out.Data()));
}

// Large loads of every shape, in the order that makes most work for a careless loader.
TEST(Builder, LoadsSurveysOfAnyShape) {
    constexpr int Count = 20000;
    // different is the number of places left, which Build() has to return. On the bend, a
    // parabola, all points lie on the border. On the circles no two points share a direction,
    // since no multiple of a full turn is a whole number.
    const struct {
        const char* name;
        c_Point2d (*point)(int i);
        int different;
    } surveys[] = {
        {"one place", [](int) { return c_Point2d(500000.1, 100000.1); }, 1},
        {"a line", [](int i) { return c_Point2d(i, 3); }, Count},
        {"a bend", [](int i) { return c_Point2d(0.05 * i, 1000 - std::pow(1000 - 0.05 * i, 2) / 1000); },
         Count},
        {"a grid of half metres",
         [](int i) { return c_Point2d(500000 + i % 200 / 2.0, 100000 + i / 200 / 2.0); }, Count},
        {"a grid of tenths", [](int i) { return c_Point2d(i % 200 / 10.0, i / 200 / 10.0); }, Count},
        {"circles", [](int i) { return c_Point2d((1 + i % 4) * std::cos(i), (1 + i % 4) * std::sin(i)); },
         Count},
    };
    for (const auto& survey : surveys) {
        c_cdtSurface surface;
        c_cdtBuilder builder(surface);
        for (int i = 0; i < Count; ++i) {
            const c_Point2d p = survey.point(i);
            builder.AddPoint(p.x, p.y, 1);
        }
        EXPECT_EQ(builder.Build(), survey.different) << survey.name;
        EXPECT_EQ(MeshChecker(surface).FindFault(), "") << survey.name;
    }
}

TEST(Builder, ForgetsWhatIsNotBuilt) {
    auto surface = MakePyramid();
    const std::string before = RecordOf(*surface);
    {
        c_cdtBuilder builder(*surface);
        builder.AddPoint(1, 2, 3);
        // Infinite or undefined values, and a line whose ends fall together, are refused at once
        // and not first in Build().
        EXPECT_FALSE(builder.AddPoint(INFINITY, 0, 0));
        EXPECT_FALSE(builder.AddPoint(1, 1, NAN));
        EXPECT_FALSE(builder.AddSegment(0, 0, 0, 5e-6, 0, 0));
    }
    // The builder has gone without Build(), and the point (1, 2, 3) it had accepted is gone with
    // it.
    EXPECT_EQ(RecordOf(*surface), before);
}
