/*
 * Checks the plain polyline as a list of points and as a shape: editing, heights at a station,
 * area, crossings, trimming, parallels, merging, drawing and storing. Functions that collect
 * points append to the list they are given, whereas GetOffset and the two-dimensional Read replace
 * it. Trimming changes the line in place, so steps within one test build on each other. The last
 * test covers the variant with heights, whose Read appends.
 */
#include "host/geometry/PolyLine2d.h"

#include "host/geometry/Extents2d.h"
#include "host/geometry/Line2d.h"
#include "host/geometry/PolyLine25d.h"
#include "host/geometry/Transform2d.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/Record.h"

#include <gtest/gtest.h>

namespace {

// The size is asserted first because the loop indexes both lines. A failed assertion leaves just
// this helper, and the calling test carries on.
void ExpectLine(const c_PolyLine2d& line, const c_PolyLine2d& expected) {
    ASSERT_EQ(line.size(), expected.size());
    for (std::size_t i = 0; i < line.size(); ++i) {
        EXPECT_NEAR(line[i].x, expected[i].x, 1e-9) << i;
        EXPECT_NEAR(line[i].y, expected[i].y, 1e-9) << i;
    }
}

const c_PolyLine2d Corner{{0, 0}, {10, 0}, {10, 10}};

}  // namespace

TEST(PolyLine2d, IsEditedByIndex) {
    c_PolyLine2d line;
    line.AddXY(1, 1);
    // An index past the end appends.
    line.InsertXYAt(99, 3, 3);
    line.InsertPointAt(1, {2, 2});
    // Source and target are the same line, so the points must survive the growth of their own
    // list. The result is 1, 2, 3, 1, 2, 3.
    line.InsertPolyLineAt(0, line);
    // Index 6 is one past the last of six points.
    EXPECT_FALSE(line.RemoveAt(6));
    EXPECT_TRUE(line.RemoveAt(0));
    line.Reverse();
    ExpectLine(line, {{3, 3}, {2, 2}, {1, 1}, {3, 3}, {2, 2}});
}

TEST(PolyLine2d, GivesTheHeightAtAStation) {
    struct Case {
        c_PolyLine2d line;
        double x;
        int result;
        double y;
    };
    const c_PolyLine2d slope{{0, 0}, {10, 10}}, step{{0, 1}, {5, 1}, {5, 2}, {9, 2}}, point{{3, 7}};
    // Outside the range y becomes the height of the nearer end, and the result tells the side: -1
    // before, 1 after. At the step x = 5 the first height counts. A line without points gives -1
    // and sets y to 0.
    const Case cases[] = {
        {slope, 5, 0, 5},  {slope, 10.000005, 0, 10}, {slope, -1, -1, 0}, {slope, 11, 1, 10}, {step, 5, 0, 1},
        {step, 5.5, 0, 2}, {point, 3, 0, 7},          {point, 2, -1, 7},  {point, 4, 1, 7},   {{}, 0, -1, 0}};
    for (const Case& one : cases) {
        double y = -9;
        EXPECT_EQ(one.line.GetYAtX(one.x, y), one.result) << one.x;
        EXPECT_DOUBLE_EQ(y, one.y) << one.x;
    }
}

TEST(PolyLine2d, MeasuresAreaFarFromTheOrigin) {
    c_PolyLine2d square{
        {462000.1, 5101000}, {462000.2, 5101000}, {462000.2, 5101000.1}, {462000.1, 5101000.1}};
    // Products of these coordinates are near 2.4e12, where doubles are about 0.0005 apart. An area
    // of 0.01 can be this exact only if it is measured from a point nearby.
    EXPECT_NEAR(square.GetArea(), 0.01, 1e-9);
    EXPECT_FALSE(square.IsPointInside({462000.11, 5101000.05}) &&
                 square.IsPointInside({462000.25, 5101000.05}));
    // The area is the same whether or not the ring is closed, but the inside test is relied on
    // only after closing.
    square.AddPoint(square.front());
    EXPECT_NEAR(square.GetArea(), 0.01, 1e-9);
    EXPECT_TRUE(square.IsPointInside({462000.15, 5101000.05}));
    EXPECT_FALSE(square.IsPointInside({462000.25, 5101000.05}));

    c_Extents2d extents;
    square.GetExtents(extents);
    EXPECT_EQ(extents.xmax, 462000.2);
}

TEST(PolyLine2d, FindsThePlaceOfAPoint) {
    double length = 0;
    const c_Point2d *prev, *next;
    // prev and next point into Corner's own storage. On a vertex they name its neighbours and skip
    // the vertex itself; at the start there is no previous point, so prev is null.
    ASSERT_TRUE(Corner.GetLengthToPoint({5, 0}, length, &prev, &next));
    EXPECT_EQ(length, 5);
    EXPECT_EQ(prev, &Corner[0]);
    EXPECT_EQ(next, &Corner[1]);
    ASSERT_TRUE(Corner.GetLengthToPoint({10, 0}, length, &prev, &next));
    EXPECT_EQ(length, 10);
    EXPECT_EQ(prev, &Corner[0]);
    EXPECT_EQ(next, &Corner[2]);
    ASSERT_TRUE(Corner.GetLengthToPoint({0, 0}, length, &prev, &next));
    EXPECT_EQ(prev, nullptr);
    EXPECT_FALSE(Corner.GetLengthToPoint({5, 1}, length));
    EXPECT_FALSE(c_PolyLine2d().GetLengthToPoint({0, 0}, length));

    c_Point2d nearest;
    EXPECT_EQ(Corner.GetNearestVertex({10, 12}, nearest), 2);
    EXPECT_EQ(c_PolyLine2d().GetNearestVertex({10, 12}, nearest), -1);
}

TEST(PolyLine2d, CrossesLines) {
    c_PolyLine2d points;
    const c_PolyLine2d roof{{0, 0}, {1, 1}, {2, 0}};
    // The line passes through the ridge, which belongs to both segments and is therefore found
    // twice.
    EXPECT_EQ(roof.GetLineIntersections({{1, 0}, {1, 5}, c_Line2d::Unbounded}, points), 2);
    ExpectLine(points, {{1, 1}, {1, 1}});
    // The return value counts the new crossings, although the list keeps the two from before.
    EXPECT_EQ(roof.GetIntersections({{-1, 0.5}, {3, 0.5}}, points), 2);
    ExpectLine(points, {{1, 1}, {1, 1}, {0.5, 0.5}, {1.5, 0.5}});
    EXPECT_EQ(roof.GetIntersections({}, points), 0);
}

TEST(PolyLine2d, IsTrimmedAtAPointOnIt) {
    struct Case {
        c_Point2d point;
        int whichEnd;
        bool isTrimmed;
        c_PolyLine2d left;
    };
    // End 1 cuts away the beginning and 2 the rest. A cut on a vertex adds no second copy of it,
    // and a cut at the very end may leave a single point. A point off the line or an unknown end
    // changes nothing.
    const Case cases[] = {
        {{5, 0}, 1, true, {{5, 0}, {10, 0}, {10, 10}}},
        {{5, 0}, 2, true, {{0, 0}, {5, 0}}},
        {{10, 0}, 1, true, {{10, 0}, {10, 10}}},
        {{10, 0}, 2, true, {{0, 0}, {10, 0}}},
        {{0, 0}, 1, true, Corner},
        {{0, 0}, 2, true, {{0, 0}}},
        {{10, 10}, 1, true, {{10, 10}}},
        {{10, 10}, 2, true, Corner},
        {{5, 1}, 1, false, Corner},
        {{5, 0}, 3, false, Corner},
    };
    for (const Case& one : cases) {
        SCOPED_TRACE(testing::Message() << one.point.x << "," << one.point.y << " end " << one.whichEnd);
        c_PolyLine2d line = Corner;
        EXPECT_EQ(line.TrimAt(one.point, one.whichEnd), one.isTrimmed);
        ExpectLine(line, one.left);
    }

    c_PolyLine2d line{{-10, 0}, {0, 0}};
    EXPECT_TRUE(line.TrimAt({PointTolerance, 0}, 2)) << "as far beyond the end as a point may be";
    ExpectLine(line, {{-10, 0}, {0, 0}});
}

// A pavement's edge is cut where the slope meets it.
TEST(PolyLine2d, TrimsWithWhatItCrosses) {
    c_PolyLine2d slope{{0, 5}, {10, -5}}, ground{{-5, 0}, {20, 0}};
    // The lines meet at (5, 0). The slope loses its end (2) and the ground its beginning (1), both
    // in one call.
    EXPECT_TRUE(slope.TrimWith(ground, 2, 1));
    ExpectLine(slope, {{0, 5}, {5, 0}});
    ExpectLine(ground, {{5, 0}, {20, 0}});

    c_Line2d line{{7, -1}, {7, 9}};
    // The plain line is cut as well: its p1 moves up from y = -1 to 0.
    EXPECT_TRUE(ground.TrimWithLine(1, line, 1));
    ExpectLine(ground, {{7, 0}, {20, 0}});
    EXPECT_EQ(line.p1.y, 0);
    // By now the slope ends at x = 5 and the ground starts at 7, so they no longer meet.
    EXPECT_FALSE(slope.TrimWith(ground, 1, 1));
}

TEST(PolyLine2d, RunsParallelToTheRight) {
    c_PolyLine2d out;
    // Right of the first leg is y = -1 and right of the second x = 11; the shifted legs are
    // prolonged to meet at (11, -1).
    EXPECT_TRUE(Corner.GetOffset(1, out));
    ExpectLine(out, {{0, -1}, {11, -1}, {11, 10}});
    EXPECT_TRUE(Corner.GetOffset(0, out));
    ExpectLine(out, Corner);
    // Two equal points have no direction to shift from. An empty line is refused even at distance
    // 0.
    EXPECT_FALSE((c_PolyLine2d{{1, 1}, {1, 1}}).GetOffset(1, out));
    EXPECT_FALSE(c_PolyLine2d().GetOffset(0, out));
}

TEST(PolyLine2d, MergesAStretch) {
    const c_PolyLine2d line{{0, 0}, {1, 1}, {2, 2}, {3, 3}, {4, 4}};
    const auto merged = [&](const c_PolyLine2d& part) {
        c_PolyLine2d result = line;
        result.MergeByX(part);
        return result;
    };
    // The part replaces the stretch between its own first and last x. An old point at the first x
    // stays, and the one at the last x goes.
    ExpectLine(merged({{1, 9}, {3, 9}}), {{0, 0}, {1, 1}, {1, 9}, {3, 9}, {4, 4}});
    ExpectLine(merged({{5, 9}}), {{0, 0}, {1, 1}, {2, 2}, {3, 3}, {4, 4}, {5, 9}});
    ExpectLine(merged({}), line);
}

TEST(PolyLine2d, GoesIntoTheDrawingAndBack) {
    AcDbPolyline polyline;
    Corner.ToAcDbPolyline(polyline);
    // Maps x to 10 + 2x and y to 20 + 0.5y, so (10, 10) becomes (30, 25).
    const c_Transform2d section(10, 20, 2, 0.5);
    section.ApplyToAcDbPolyline(polyline);
    c_PolyLine2d line;
    AppendAcDbPolylineVertices(polyline, line);
    ExpectLine(line, {{10, 20}, {30, 20}, {30, 25}});
    for (c_Point2d& p : line) section.InvertPoint(p);
    ExpectLine(line, Corner);
    EXPECT_EQ(section.InvertY(section.GetY(4)), 4);

    // Heights stay as they are.
    AcGePoint3d inSpace{1, 4, 7};
    section.ApplyToAcGePoint3d(inSpace);
    EXPECT_EQ(inSpace, AcGePoint3d(12, 22, 7));
    c_Point25d drawn, back;
    section.ApplyToPoint25d({1, 4, 7}, drawn);
    section.InvertPoint25d(drawn, back);
    EXPECT_EQ(AcGePoint3d(drawn.x, drawn.y, drawn.z), inSpace);
    EXPECT_EQ(AcGePoint3d(back.x, back.y, back.z), AcGePoint3d(1, 4, 7));
}

TEST(PolyLine2d, ReadsOnlyWholeRecords) {
    RecordWriter out;
    Corner.Write(out);
    ASSERT_EQ(out.Size(), 4 + 3 * 16u);
    EXPECT_EQ(out.Data().substr(0, 4), std::string("\3\0\0\0", 4));
    c_PolyLine2d line{{7, 7}};
    RecordReader in(out.Data());
    EXPECT_TRUE(line.Read(in));
    ExpectLine(line, Corner);

    // The first record promises three points but stops 4 bytes into the third. The second claims
    // 2147483647 points with data for three, so the count cannot be taken at its word. Either way
    // the old points must be gone.
    for (const std::string& damaged : {out.Data().substr(0, 40), "\xFF\xFF\xFF\x7F" + out.Data().substr(4)}) {
        RecordReader reader(damaged);
        EXPECT_FALSE(line.Read(reader));
        EXPECT_TRUE(line.empty());
    }
}

TEST(PolyLine25d, ReadingAddsToWhatIsThere) {
    RecordWriter out;
    c_PolyLine25d{{1, 2, 3}}.Write(out);
    ASSERT_EQ(out.Size(), 4 + 24u);
    c_PolyLine25d line;
    line.AddXYZ(0, 0, 0);
    line.InsertXYZAt(0, 9, 9, 9);
    RecordReader in(out.Data());
    EXPECT_TRUE(line.Read(in));
    // A failed read keeps the three points already there.
    EXPECT_FALSE(line.Read(in));
    ASSERT_EQ(line.size(), 3u);
    EXPECT_EQ(line[2].z, 3);
}
