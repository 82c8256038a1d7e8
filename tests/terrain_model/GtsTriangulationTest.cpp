/*
 * Builds terrain models from points and break lines, then asks for heights whose right value is
 * known: on planes, on a level square, on profiles and on walls. A c_RuTrDmr needs CreateFromBox
 * first, which sets its limits and empties it. Points come in through AddPoint or AddPoints and
 * break lines through AddConstraintSegment; GetZ and CrossEdges read the result. GroundTest and
 * DmrTest keep a model for the tests that share a way of building it. The last test calls GTS
 * itself through CallGts, which has to turn a failure inside the library into a false result.
 */
#include "terrain/gts/GtsTriangulation.h"

#include "terrain/gts/GtsCall.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>
#include <gts.h>

#include <random>

namespace {

// Points and break lines that are hard on a triangulation, at national coordinates.
struct Ground {
    const char* name;
    int side;         // points stand on a grid with so many along a side; anywhere for 0
    double rotation;  // of the grid, so that nothing is exactly in line any more
    int points;
    int breakLines;  // most cross others, many go through points or along one another
};

class GroundTest : public testing::TestWithParam<Ground> {
protected:
    AcGePoint2d AnyPlace() {
        const double size = 1000;
        // Braces fix the order of the two draws, x before y, so that the fixed seed gives the same
        // places on each run.
        AcGeVector2d place{std::uniform_real_distribution(0.0, size)(random),
                           std::uniform_real_distribution(0.0, size)(random)};
        if (GetParam().side > 0) {
            const double width = size / GetParam().side;
            // With side 40 the width is 25, so 130.7 becomes 125. Many points then share a place:
            // 4000 of them have 1600 places to go to.
            place = {std::floor(place.x / width) * width, std::floor(place.y / width) * width};
        }
        // Turned about the corner from which Build grows its box by 2000. The farthest place is
        // about 1414 away, so it stays in the box at any angle.
        return AcGePoint2d{500000, 100000} + place.rotatedBy(GetParam().rotation);
    }
    // Triangulates ground of the given height; returns where its points are.
    template <typename Height>
    AcGePoint2dArray Build(Height height) {
        const auto onGround = [&](const AcGePoint2d& p) { return AcGePoint3d{p.x, p.y, height(p)}; };
        AcGeBoundBlock2d box({500000, 100000}, {500000, 100000});
        box.grow(2000);
        EXPECT_TRUE(dmr.CreateFromBox(box));
        AcGePoint2dArray places;
        const auto addPoints = [&](int count) {
            for (int i = 0; i < count; ++i) {
                places.push_back(AnyPlace());
                dmr.AddPoint(onGround(places.back()));
            }
        };
        // Half of the points come as one survey, then the break lines, then the other half one by
        // one. So lines have to go through points that are there already, and later points have to
        // fall into a net that already has lines.
        std::vector<c_Point25d> survey;
        for (int i = 0; i < GetParam().points / 2; ++i) {
            places.push_back(AnyPlace());
            survey.push_back({places.back().x, places.back().y, height(places.back())});
        }
        dmr.AddPoints(survey);
        for (int i = 0; i < GetParam().breakLines; ++i) {
            places.push_back(AnyPlace());
            places.push_back(AnyPlace());
            // Has to succeed too when both ends fall on the same place of the grid.
            EXPECT_TRUE(dmr.AddConstraintSegment(onGround(places.rbegin()[0]), onGround(places.rbegin()[1])));
        }
        addPoints(GetParam().points / 2);
        return places;
    }

    TestHost host;
    std::mt19937 random{1};
    c_RuTrDmr dmr;
};

// Any gap, overlap or flat triangle shows as a height that is missing or wrong.
TEST_P(GroundTest, APlaneHasItsHeightsEverywhere) {
    // Build starts the model anew for each slope, while random goes on, so the second plane stands
    // on other places. The level plane has to come out exactly, the sloping one exactly at its
    // points and within rounding between them.
    for (const AcGeVector2d slope : {AcGeVector2d{0, 0}, AcGeVector2d{0.3, -0.05}}) {
        const auto height = [&](const AcGePoint2d& p) {
            return 312.3 + slope.dot(p - AcGePoint2d{500000, 100000});
        };
        const AcGePoint2dArray places = Build(height);
        for (int i = 0; i < 3000; ++i) {
            const AcGePoint2d& a = places[random() % places.size()];
            const AcGePoint2d& b = places[random() % places.size()];
            // Every third place is a point itself. The others lie between a and b, at 0.01 to 0.92
            // of the way, thus inside the outline of the points, where there has to be a height.
            const AcGePoint2d p = i % 3 ? a + (b - a) * (i % 11 / 11.0 + 0.01) : a;
            double z = 0;
            ASSERT_TRUE(dmr.GetZ(p, z)) << GetParam().name;
            if (slope.x == 0 || i % 3 == 0)
                ASSERT_EQ(z, height(p)) << GetParam().name;
            else
                ASSERT_NEAR(z, height(p), 1e-9 * z) << GetParam().name;
        }
    }
}

INSTANTIATE_TEST_SUITE_P(, GroundTest,
                         testing::Values(Ground{"scattered", 0, 0, 2000, 50}, Ground{"grid", 40, 0, 4000, 60},
                                         Ground{"turned grid", 40, 0.3, 4000, 60},
                                         Ground{"few points with many lines", 10, 0, 60, 100}),
                         [](const auto& test) {
                             std::string name = test.param.name;
                             // GoogleTest takes only letters, digits and underscores in these
                             // names.
                             std::replace(name.begin(), name.end(), ' ', '_');
                             return name;
                         });

// AddPoints has to end with the same ground as AddPoint called in the order of the survey. That
// includes which of two heights at one place counts, and what happens to points that can't be
// used.
TEST(WholeSurvey, GivesTheGroundOfItsPointsOneByOne) {
    std::mt19937 random(1);
    const auto any = [&] { return std::uniform_real_distribution(0.0, 100.0)(random); };
    std::vector<c_Point25d> survey;
    for (int i = 0; i < 1000; ++i) survey.push_back({any(), any(), any()});
    // Measured twice, at the same place and a hair beside it.
    for (int i = 0; i < 200; ++i) survey.push_back({survey[i].x + i % 2 * 1e-6, survey[i].y, any()});
    // One lies far out of the box and the other has no place at all; both ways have to pass over
    // them and keep the rest.
    survey.insert(survey.end(), {{1e9, 0, 0}, {NAN, 0, 0}});

    c_RuTrDmr whole, oneByOne;
    for (c_RuTrDmr* dmr : {&whole, &oneByOne}) dmr->CreateFromBox({{0, 0}, {100, 100}});
    whole.AddPoints(survey);
    for (const c_Point25d& p : survey) oneByOne.AddPoint({p.x, p.y, p.z});
    // The first 1202 places are those of the survey, with the repeated and the useless ones; the
    // others lie anywhere in the box. Where both models have no height, z and expected stay 0 and
    // compare equal.
    for (std::size_t i = 0; i < 5000; ++i) {
        const AcGePoint2d p =
            i < survey.size() ? AcGePoint2d{survey[i].x, survey[i].y} : AcGePoint2d{any(), any()};
        double z = 0, expected = 0;
        ASSERT_EQ(whole.GetZ(p, z), oneByOne.GetZ(p, expected)) << i;
        ASSERT_NEAR(z, expected, 1e-6) << i;
    }
}

class DmrTest : public testing::Test {
protected:
    // A level square of height 0 that fills the box, so that any other height comes from what a
    // test adds.
    DmrTest() {
        dmr.CreateFromBox({{0, 0}, {10, 10}});
        for (const AcGePoint3d& corner : {AcGePoint3d{0, 0, 0}, {10, 0, 0}, {10, 10, 0}, {0, 10, 0}})
            dmr.AddPoint(corner);
    }
    double HeightAt(double x, double y) {
        // GetZ leaves z alone when it fails, so -1 stands for no height in these tests.
        double z = -1;
        dmr.GetZ({x, y}, z);
        return z;
    }

    TestHost host;
    c_RuTrDmr dmr;
};

// The place (4, 4) keeps 7 against a second point and against the end of a break line. The line
// then runs from 7 to 3 and has 5 in its middle. A line from a place to itself is accepted and
// changes nothing.
TEST_F(DmrTest, FirstPointAtAPlaceKeepsItsHeight) {
    EXPECT_TRUE(dmr.AddPoint({4, 4, 7}));
    EXPECT_FALSE(dmr.AddPoint({4, 4, 8}));
    EXPECT_TRUE(dmr.AddConstraintSegment({4, 4, 9}, {8, 4, 3}));
    EXPECT_EQ(HeightAt(4, 4), 7);
    EXPECT_EQ(HeightAt(6, 4), 5);
    EXPECT_TRUE(dmr.AddConstraintSegment({4, 4, 9}, {4, 4, 9}));
    EXPECT_EQ(HeightAt(6, 4), 5);
}

TEST_F(DmrTest, HasHeightsUpToItsOutlineOnly) {
    EXPECT_EQ(HeightAt(10, 10), 0);
    EXPECT_EQ(HeightAt(5, 10), 0);
    // The edge itself still has a height, 0.002 beyond it there is none.
    EXPECT_EQ(HeightAt(5, 10.002), -1);
    EXPECT_EQ(HeightAt(1e9, 0), -1);
    EXPECT_EQ(HeightAt(NAN, 0), -1);
    EXPECT_FALSE(dmr.AddPoint({1e9, 0, 0}));
    // One end out of the box refuses the whole line. The other end isn't added either, or the
    // height at (5, 5) would be 100 below.
    EXPECT_FALSE(dmr.AddConstraintSegment({5, 5, 100}, {1e9, 0, 0}));
    EXPECT_EQ(HeightAt(5, 5), 0);

    // Empties the model: the corners are gone, and without them there is no ground.
    dmr.CreateFromBox({{0, 0}, {10, 10}});
    EXPECT_EQ(HeightAt(5, 5), -1);
}

// Profiles every 20 m, whose points stand up to 3 cm off their lines. The outline joins points far apart.
TEST(FirstAndLastProfile, HaveTheHeightsMeasuredOnThem) {
    const struct {
        double across, height, aside;
    } measured[] = {{-30, 100, 0},    {-14, 100, 0.02}, {-7.5, 100, 0.03}, {-3, 103, 0.025}, {3, 103, 0.03},
                    {7.5, 100, 0.01}, {9, 99, 0.03},    {12, 100, 0.02},   {30, 101, 0}};
    // By hand, between neighbours.
    const AcGePoint2d expected[] = {{-22, 100},    {-9, 100},    {-5, 101.6667}, {-3, 103},    {0, 103},
                                    {5, 101.6667}, {8, 99.6667}, {9, 99},        {10.5, 99.5}, {21, 100.5}};
    TestHost host;
    for (const double turn : {0.0, 0.35, 2.0}) {
        const auto at = [&](double along, double across) {
            return AcGePoint2d{462000, 101000} + AcGeVector2d{along, across}.rotatedBy(turn);
        };
        std::vector<c_Point25d> survey;
        for (int i = 0; i <= 5; ++i)
            for (const auto& [across, height, aside] : measured) {
                // Goes the other way for the last profile, so that its points stand inside the
                // outline like those of the first.
                const AcGePoint2d p = at(20 * i + (i == 5 ? -aside : aside), across);
                survey.push_back({p.x, p.y, height});
            }
        c_RuTrDmr dmr;
        dmr.CreateFromBox({{461800, 100800}, {462200, 101200}});
        dmr.AddPoints(survey);
        // Within 12 mm of the outline, at both ends of the survey.
        for (const double along : {0.001, 0.012, 99.988, 99.999}) {
            for (const auto& [across, height] : expected) {
                double z = 0;
                ASSERT_TRUE(dmr.GetZ(at(along, across), z));
                EXPECT_NEAR(z, height, 0.005) << turn << " " << along << " " << across;
            }
            for (const int direction : {1, -1}) {
                // Each crossing has its length from the start as x and its height as y. The ends
                // are added by hand, 100 at across -30 and 101 at 30, so that any length asked for
                // below has a neighbour on both sides.
                std::vector<c_Point2d> line =
                    dmr.CrossEdges(at(along, -30 * direction), at(along, 30 * direction));
                line.insert(line.begin(), {0, direction > 0 ? 100.0 : 101.0});
                line.push_back({60, direction > 0 ? 101.0 : 100.0});
                for (const auto& [across, height] : expected) {
                    // Across -5 is at length 25 when the line starts at -30, and at 35 when it
                    // starts at 30.
                    const double length = 30 + across * direction;
                    const auto next = std::ranges::upper_bound(line, length, {}, &c_Point2d::x);
                    const c_Point2d &a = *(next - 1), &b = *next;
                    EXPECT_NEAR(std::lerp(a.y, b.y, (length - a.x) / (b.x - a.x)), height, 0.02)
                        << turn << " " << along << " " << across * direction;
                }
            }
        }
    }
}

// Its top is the survey's end, its foot is measured 5 cm behind: right behind the points of the top, or
// between them and with a break line.
TEST(FirstAndLastProfile, AreToldFromAWallAlongTheOutline) {
    TestHost host;
    for (const bool hasBreakLine : {false, true}) {
        c_RuTrDmr dmr;
        dmr.CreateFromBox({{0, 0}, {20, 20}});
        for (const double x : {0, 10, 20}) {
            dmr.AddPoint({x, 0, 4});
            // Without a break line the foot is at 0, 10 and 20, straight behind the top; with one
            // it is at 5, 10 and 15.
            dmr.AddPoint({hasBreakLine ? x / 2 + 5 : x, 0.05, 0});
            dmr.AddPoint({x, 20, 0});
        }
        if (hasBreakLine) dmr.AddConstraintSegment({0, 0, 4}, {20, 0, 4});
        double z = 0;
        // On the outline, between two points of the top. The foot of height 0 is 5 cm behind it
        // and must not give the outline its height, unlike the points up to 3 cm behind it in the
        // test before.
        EXPECT_TRUE(dmr.GetZ({5, 0}, z));
        EXPECT_EQ(z, 4) << hasBreakLine;
    }
}

// A wall of height 4 from one side to the other. Without it, the points beside it would join across.
TEST_F(DmrTest, BreakLinesHoldAgainstPointsBesideAndOnThem) {
    for (int i = 1; i < 10; ++i) {
        dmr.AddPoint({double(i), 4.9, 0});
        dmr.AddPoint({double(i), 5.1, 0});
    }
    dmr.AddConstraintSegment({0, 5, 4}, {10, 5, 4});
    EXPECT_EQ(HeightAt(3.5, 5), 4);
    // A point on the line becomes part of it with its own height. From 4 over 6 to 4 there is 5
    // half way on either side, and this isn't counted as a crossing.
    dmr.AddPoint({5, 5, 6});
    EXPECT_EQ(HeightAt(2.5, 5), 5);
    EXPECT_EQ(HeightAt(7.5, 5), 5);
    EXPECT_EQ(dmr.GetIntersConstraintCount(), 0u);

    // Where another crosses it, both go on through a common point.
    dmr.AddConstraintSegment({2, 4.9, 0}, {2, 5.1, 0});
    // The older line keeps its height at the crossing, 4 + 2 * 2 / 5 = 4.8. The newer one is led
    // up to it there, while its ends stay at 0.
    EXPECT_EQ(HeightAt(2, 5), 4.8);
    EXPECT_EQ(HeightAt(2, 4.9), 0);
    EXPECT_EQ(HeightAt(1, 5), 4.4);
    EXPECT_EQ(HeightAt(7.5, 5), 5);
    EXPECT_EQ(dmr.GetIntersConstraintCount(), 1u);
}

// One ends on another, as drawn by snapping to it: rounding puts its end to either side.
TEST(BreakLines, MeetWithoutConflict) {
    TestHost host;
    const AcGePoint2d centre{500000, 100000};
    for (int i = 0; i < 100; ++i) {
        // A hundred directions, nearly a full turn, so that rounding falls out in many ways.
        const AcGeVector2d along = AcGeVector2d{50, 0}.rotatedBy(0.06 * i);
        const auto at = [&](double share, double aside, double z) {
            const AcGePoint2d p = centre + along * share + along.right() * aside;
            return AcGePoint3d{p.x, p.y, z};
        };
        c_RuTrDmr dmr;
        dmr.CreateFromBox({centre - AcGeVector2d{60, 60}, centre + AcGeVector2d{60, 60}});
        for (const double side : {-1, 1}) dmr.AddPoint(at(0.3, side, 0));
        // This short line is there before the long one, the other short one comes after it. In
        // both orders the lines have to share a point and not count as crossing.
        dmr.AddConstraintSegment(at(0.3, 0, 8), at(0.3, 0.5, 8));
        dmr.AddConstraintSegment(at(-1, 0, 4), at(1, 0, 4));
        dmr.AddConstraintSegment(at(-0.3, 0, 8), at(-0.3, 0.5, 8));
        ASSERT_EQ(dmr.GetIntersConstraintCount(), 0u) << i;
        // The long line goes through the end of height 8 at 0.3 and has 4 at its own end. 0.65 is
        // half way between them, so the height is 6.
        for (const double share : {0.3, 0.65}) {
            double z = 0;
            ASSERT_TRUE(dmr.GetZ(at(share, 0, 0).plan(), z));
            ASSERT_NEAR(z, share == 0.3 ? 8 : 6, 1e-6) << i;
        }
    }
}

TEST(GtsCall, FailuresInsideGtsEndOnlyTheCall) {
    GtsVertex* corners[4];
    for (int i = 0; i < 4; ++i) corners[i] = gts_vertex_new(gts_vertex_class(), i % 2, i / 2, 0);
    GtsEdge* edges[4];
    // Edges 0 to 2 close the triangle (0, 0), (1, 0), (0, 1) of area 0.5. Edge 3 joins the fourth
    // corner to the first and isn't part of it.
    for (int i = 0; i < 4; ++i)
        edges[i] = gts_edge_new(gts_edge_class(), corners[i], corners[i == 2 ? 0 : (i + 1) % 4]);
    GtsTriangle* triangle = gts_triangle_new(gts_triangle_class(), edges[0], edges[1], edges[2]);

    double area = 0;
    // Repeated, as a failed call must leave nothing behind that disturbs the next one.
    for (int i = 0; i < 3; ++i) {
        EXPECT_FALSE(CallGts([&] {
            gts_triangle_vertices_edges(triangle, edges[3], corners, corners, corners, edges, edges, edges);
            // Reached only if the assertion didn't leave the call.
            ADD_FAILURE() << "an edge of another triangle is an assertion";
        }));
        EXPECT_FALSE(CallGts([&] { area = gts_triangle_area(nullptr); }));
        EXPECT_TRUE(CallGts([&] { area = gts_triangle_area(triangle); }));
        EXPECT_EQ(area, 0.5);
    }
}

}  // namespace
