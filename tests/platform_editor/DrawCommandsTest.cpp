/*
 * Types whole drawing commands and compares the entities left in the database with the expected
 * geometry. Lines, polylines and the moving of vertices are covered, with their undo steps and the
 * limits that a locked or hidden layer sets. Entities that a test needs beforehand are added
 * straight to the database, and some are preselected to steer which of them a command changes.
 */
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/input/Prompts.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

TEST(DrawCommands, LinesRunFromPointToPointAndAreOneStep) {
    TestHost host;
    // "u" takes back (99,99), so "@0,10" counts from (10,0,6) and keeps its height. "@0,0" would
    // give a line without length and adds none, and "c" returns to the start at height 5.
    host.Type("line", "0,0,5", "10,0,6", "99,99", "u", "@0,10", "@0,0", "c");
    const auto lines = host.All<AcDbLine>();
    ASSERT_EQ(lines.size(), 3u);
    EXPECT_EQ(lines[1]->startPoint(), AcGePoint3d(10, 0, 6));
    EXPECT_EQ(lines[1]->endPoint(), AcGePoint3d(10, 10, 6));
    EXPECT_EQ(lines[2]->endPoint(), AcGePoint3d(0, 0, 5));
    host.Type("undo");
    EXPECT_TRUE(host.All().empty());
}

TEST(DrawCommands, APolylineHasStraightsAndArcs) {
    // A bulge is the tangent of a quarter of the arc's angle: 90° gives tan 22.5°, a half circle
    // gives 1, and clockwise arcs are negative.
    constexpr double Quarter = 0.41421356237;  // tan 22.5°
    // An arc leaves in the direction of the segment before it: heading east from (10,0) to (15,5)
    // is a quarter turn left, and on to (20,10) a quarter turn right. With no segment before it,
    // or after "t", the first point lies on the arc and the second ends it. Closing at the start
    // point adds no second vertex there. In the last case "c" comes too early, and (5,0) lies
    // straight behind, where no such arc can reach.
    const struct {
        const char* typed;
        BulgePath path;
        bool closed;
    } cases[] = {
        {"pline 0,0 10,0 50,50 u @0,5", {{{0, 0}}, {{10, 0}}, {{10, 5}}}, false},
        {"pline 0,0 10,0 a 15,5 20,10 l 30,10",
         {{{0, 0}}, {{10, 0}, Quarter}, {{15, 5}, -Quarter}, {{20, 10}}, {{30, 10}}},
         false},
        {"pline 0,0 a 5,5 10,0", {{{0, 0}, -1}, {{10, 0}}}, false},
        {"pline 0,0 10,0 a 10,4 l 0,4 a c", {{{0, 0}}, {{10, 0}, 1}, {{10, 4}}, {{0, 4}, 1}}, true},
        {"pline 0,0 10,0 a t 15,-5 20,0 l 0,0 c", {{{0, 0}}, {{10, 0}, 1}, {{20, 0}}}, true},
        {"pline 0,0 c 5,5 u 10,0 a 5,0", {{{0, 0}}, {{10, 0}}}, false},
    };
    for (const auto& [typed, path, closed] : cases) {
        SCOPED_TRACE(typed);
        TestHost host;
        // The open ones have no final empty answer, so what is drawn has to survive the input
        // running out.
        host.Type(typed);
        const AcDbPolyline& drawn = host.Only<AcDbPolyline>();
        EXPECT_EQ(drawn.isClosed(), closed);
        ASSERT_EQ(drawn.vertices().size(), path.size());
        for (int i = 0; i < drawn.numVerts(); ++i) {
            EXPECT_EQ(drawn.pointAt(i), path[i].point);
            EXPECT_NEAR(drawn.bulgeAt(i), path[i].bulge, 1e-9);
        }
    }
}

TEST(DrawCommands, AVertexMovesWithThoseSelectedThatMeetThereAndKeepsItsHeight) {
    TestHost host;
    const AcDbObjectId flat = host.Add(AcDbPolyline({{{0, 0}, 0.5}, {{100, 0}}}));
    const AcDbObjectId spatial = host.Add(AcDb3dPolyline({{100, 0, 7}, {100, 100, 8}}));
    host.Add(AcDbLine({100, 0, 0}, {200, 0, 0}));
    SetPickFirst({flat, spatial});
    // The offset counts from the vertex found, (100,0), not from the picked (101,1): the result is
    // (105,-5) instead of (106,-4). The line isn't selected and keeps its start.
    host.Type("movevertex", "101,1", "@5,-5");
    EXPECT_EQ(host.Only<AcDbPolyline>().vertices(), BulgePath({{{0, 0}, 0.5}, {{105, -5}}}));
    EXPECT_EQ(host.Only<AcDb3dPolyline>().vertices()[0].position, AcGePoint3d(105, -5, 7));
    EXPECT_EQ(host.Only<AcDbLine>().startPoint(), AcGePoint3d(100, 0, 0));
    // A typed height is taken over, as the 3 here, whereas a point without one leaves the vertex
    // at its own height.
    host.Type("undo", "movevertex", "200,0", "210,0,3", "movevertex", "500,500");
    EXPECT_EQ(host.Only<AcDbPolyline>().pointAt(1), AcGePoint2d(100, 0));
    EXPECT_EQ(host.Only<AcDbLine>().endPoint(), AcGePoint3d(210, 0, 3));
    EXPECT_NE(host.Output().find("No vertex"), std::string::npos);
    SetPickFirst({host.Only<AcDbLine>().objectId()});
    host.Type("movevertex", "100,0", "90,1");
    EXPECT_EQ(host.Only<AcDbLine>().startPoint(), AcGePoint3d(90, 1, 0));
}

TEST(DrawCommands, WhatLiesOnALockedLayerStaysAsItIs) {
    TestHost host;
    host.Add(AcDbLine({0, 0, 0}, {9, 0, 0}));
    AcDbLine boundary({0, 0, 0}, {0, 9, 0});
    boundary.setLayer("Meja");
    const AcDbObjectId locked = host.Add(boundary);
    const Opened<AcDbLayerTableRecord> layer(host.Database().layers().find("Meja"), OpenMode::Write);
    layer->setLocked(true);
    // The locked line is preselected, so its start at (0,0) would be the one to move.
    SetPickFirst({locked});
    host.Type("movevertex", "0,0", "5,5", "erase", "all", "");
    EXPECT_EQ(host.Only<AcDbLine>().objectId(), locked);
    EXPECT_EQ(host.Only<AcDbLine>().startPoint(), AcGePoint3d());
    EXPECT_TRUE(host.HasPrinted("Entities on locked layers stay as they are: 1."));

    layer->setOff(true);
    host.Database().setCurrentLayer(layer->objectId());
    host.Type("line", "0,0", "1,1");
    EXPECT_TRUE(host.HasPrinted("the current layer \"Meja\" is hidden"));
}
