/*
 * Checks paths whose vertices carry a bulge for the segment that follows, in the plan and with
 * heights. Crossings, lengths and extents must follow the real arcs and not their chords, and
 * heights rise evenly with the length travelled in the plan. Records hold a count and then the
 * vertices.
 */
#include "host/geometry/Extents2d.h"
#include "host/geometry/Line2d.h"
#include "host/geometry/PolyArc2d.h"
#include "host/geometry/PolyArc3d.h"
#include "host/geometry/PolyLine25d.h"
#include "platform/os/Record.h"

#include <gtest/gtest.h>

#include <numbers>

using std::numbers::pi;

TEST(PolyArc3d, GivesHeightsWhereALineCrosses) {
    struct Case {
        const char* what;
        c_PolyArc3d path;
        c_Line2d line;
        std::vector<c_Point25d> crossings;
    };
    const double halfRoot = 5 / std::sqrt(2);
    // Bulge -1 from (-5, 0) to (5, 0) is the upper half circle of radius 5. At its top half the
    // way is done, so the height is 5; in "twice" a quarter and three quarters give 2.5 and 7.5. A
    // crossing at a shared vertex is reported once per segment.
    const Case cases[] = {
        {"straight", {{0, 0, 0, 0}, {10, 0, 10, 0}}, {{4, 0}, {4, 1}, c_Line2d::Unbounded}, {{4, 0, 4}}},
        {"over the top", {{-5, 0, 0, -1}, {5, 0, 10, 0}}, {{0, 0}, {0, 1}, c_Line2d::Unbounded}, {{0, 5, 5}}},
        {"twice",
         {{-5, 0, 0, -1}, {5, 0, 10, 0}},
         {{-9, halfRoot}, {9, halfRoot}, c_Line2d::Segment},
         {{-halfRoot, halfRoot, 2.5}, {halfRoot, halfRoot, 7.5}}},
        {"so flat that it counts as straight",
         {{0, 0, 0, 0.00001}, {0, 10, 10, 0}},
         {{-9, 4}, {9, 4}, c_Line2d::Unbounded},
         {{0, 4, 4}}},
        {"at a vertex of both segments",
         {{0, 0, 0, 0}, {10, 0, 10, 0}, {20, 0, 10, 0}},
         {{10, -1}, {10, 1}, c_Line2d::Unbounded},
         {{10, 0, 10}, {10, 0, 10}}},
        {"at the start of an arc",
         {{462000.3, 101000.7, 300, 0.3}, {462040.1, 101010.9, 310, 0}},
         {{462000.3, 100000}, {462000.3, 101000.7}, c_Line2d::Segment},
         {{462000.3, 101000.7, 300}}},
        {"beside", {{0, 0, 0, 0}, {10, 0, 10, 0}}, {{40, 0}, {40, 1}, c_Line2d::Unbounded}, {}},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(one.what);
        c_PolyLine25d found;
        ASSERT_EQ(one.path.GetLineIntersections(one.line, found), static_cast<int>(one.crossings.size()));
        for (std::size_t i = 0; i < found.size(); ++i) {
            EXPECT_NEAR(found[i].x, one.crossings[i].x, 1e-9);
            EXPECT_NEAR(found[i].y, one.crossings[i].y, 1e-9);
            EXPECT_NEAR(found[i].z, one.crossings[i].z, 1e-5);
        }
    }
}

TEST(PolyArc3d, MeasuresSegmentsInThePlan) {
    // The chord is 2. Bulge tan(3 * pi / 8) means a sweep of 3 * pi / 2 and a radius of sqrt(2),
    // which gives 3 * pi / sqrt(2). Neither the bulge's sign nor the 50 units of height matter.
    for (const auto& [bulge, length] : {std::pair{0.0, 2.0}, std::pair{1.0, pi}, std::pair{-1.0, pi},
                                        std::pair{std::tan(3 * pi / 8), 3 * pi / std::sqrt(2)}})
        EXPECT_NEAR(c_PolyArcPoint3d(0, 0, 50, bulge).GetSegmentLength({2, 0, 0, 0}), length, 1e-12) << bulge;
}

TEST(PolyArc3d, ExtentsHoldTheBows) {
    c_Extents2d extents{7, 7, 7, 7};
    c_PolyArc3d path;
    // An empty path leaves the extents untouched. A filled one starts them afresh: ymax falls from
    // 7 to 5 below.
    path.GetExtents(extents);
    EXPECT_EQ(extents.xmin, 7);
    path.AddVertex(-5, 0, 0, -1);
    path.AddVertex(5, 0, 10, 0);
    path.GetExtents(extents);
    EXPECT_NEAR(extents.ymax, 5, 1e-12);
    EXPECT_EQ(extents.xmin, -5);

    // A quarter circle of radius 10 around the origin, with its top aside of its middle.
    path = {{10 * std::cos(pi / 6), 5, 0, std::tan(pi / 8)}, {-5, 10 * std::sin(2 * pi / 3), 0, 0}};
    // The arc runs from 30 to 120 degrees. Its ends reach 5 and 8.66 and its middle 9.66, so the
    // top at 90 degrees has to be looked for separately.
    path.GetExtents(extents);
    EXPECT_NEAR(extents.ymax, 10, 1e-12);
}

TEST(PolyArcs, ReadOnlyWholeRecords) {
    RecordWriter out;
    c_PolyArc3d{{1, 2, 3, 4}}.Write(out);
    // A count of 4 bytes, then four doubles per vertex; the plan's vertices take three.
    ASSERT_EQ(out.Size(), 4 + 32u);
    c_PolyArc2d plan;
    plan.AddVertex(5, 6, 7);
    plan.Write(out);
    ASSERT_EQ(out.Size(), 36 + 4 + 24u);

    RecordReader in(out.Data());
    // The two old vertices must vanish, because reading replaces the path. A read at the end of
    // the data fails and leaves it empty.
    c_PolyArc3d path{{9, 9, 9, 9}, {8, 8, 8, 8}};
    EXPECT_TRUE(path.Read(in) && plan.Read(in));
    ASSERT_EQ(path.size(), 1u);
    EXPECT_EQ(path[0].bulge, 4);
    ASSERT_EQ(plan.size(), 1u);
    EXPECT_EQ(plan[0].bulge, 7);
    EXPECT_FALSE(path.Read(in));
    EXPECT_TRUE(path.empty());
}
