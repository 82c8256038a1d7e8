/*
 * Runs the interactive commands that fill a triangulated surface and tell its heights. Each test
 * puts entities into the host's drawing or types coordinates, and passes the answers to the
 * prompts to host.Ask in the order the command asks for them. Results are checked in three ways:
 * the returned count, the numbered messages printed, and heights asked from the surface
 * afterwards.
 */
#include "terrain/commands/SurfaceInput.h"

#include "host/drawing/HostGraphicalInterface.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "terrain/surfaces/TinSurface.h"
#include "tests/terrain_model/TerrainHost.h"

#include <gtest/gtest.h>

namespace {

class SurfaceInput : public testing::Test {
protected:
    double HeightAt(double x, double y) {
        // Stays NAN where the surface has no height, so the comparisons in the tests fail there.
        double height = NAN;
        surface.GetZ(x, y, height);
        return height;
    }

    TerrainHost host;
    c_trPovrsinaCdt& surface = *c_trPovrsinaList::Get()->AddCdt("Teren");
};

TEST_F(SurfaceInput, ReadsATinFromWhatADrawingHolds) {
    host.Add(AcDbPoint({0, 0, 100}));
    host.Add(AcDbPoint({50, 50, 950}));  // the height of a label, say
    host.Add(AcDbFace({100, 0, 110}, {110, 0, 111}, {110, 10, 111}, {100, 10, 110}));
    host.Add(AcDbLine({0, 100, 100}, {100, 100, 110}));
    host.Add(AcDb3dPolyline({{0, 50, 100}, {50, 50, 105}, {100, 50, 110}}));
    int added = 0;
    host.Ask([&] { added = ReadTinFromDrawing(surface); }, "all", "", "0", "");
    // In the order of the entities: 1 for the point, 3 for the face, 1 for the line and 2 for the
    // pieces of the polyline. The point at 950 is passed over, as message 307 tells with the
    // limits 0 and 800. Message 308 splits the same 7 into 4 and 3.
    EXPECT_EQ(added, 1 + 3 + 1 + 2);
    EXPECT_TRUE(host.HasPrinted("TrRes 307: 1 0 800")) << host.Output();
    EXPECT_TRUE(host.HasPrinted("TrRes 308: 4 3"));
    // The line at y = 100 and the polyline at y = 50 both have the height 100 + x / 10, so x = 30
    // gives 103 between them.
    EXPECT_NEAR(HeightAt(30, 70), 103, 1e-9);
    EXPECT_TRUE(GetZeminApp()->IsModified());
}

TEST_F(SurfaceInput, SaysWhatATinPassesOver) {
    host.Add(AcDbPoint({0, 0, 100}));
    host.Add(AcDbPoint({0, 0, 101}));
    host.Add(AcDbPoint({0, 0, 100}));
    host.Add(AcDbLine({7, 7, 100}, {7, 7, 105}));
    host.Add(AcDbLine({0, 0, 103}, {9, 0, 103}));
    int added = 0;
    host.Ask([&] { added = ReadTinFromDrawing(surface); }, "all", "", "0", "");
    // The point at 101 contradicts the first one and is passed over, while the exact repeat of 100
    // counts. Of the lines, the one at (7, 7) has no length in plan.
    EXPECT_EQ(added, 2 + 1);
    for (const char* text : {"TrRes 412: 1 0 0", "TrRes 415: 1 7 7", "TrRes 417: 1 0 0", "TrRes 308: 2 1"})
        EXPECT_TRUE(host.HasPrinted(text)) << text << host.Output();
    EXPECT_EQ(HeightAt(0, 0), 100);
}

TEST_F(SurfaceInput, ReadsPointsFromBlocks) {
    AcDbObjectId block;
    GetGraphicalInterface().ImportBlockFromDwg(ZeminResources().DrawingsFolder() + "STTOCKA.dwg", "T", block,
                                               false, nullptr);
    // The blocks are inserted at z = 0 with the height only in the attribute, so the 2.5 below
    // can't come from their position. The answers "t" and "opis" are in small letters and still
    // have to match.
    for (const AcGePoint3d& p : {AcGePoint3d(0, 0, 1), {10, 0, 2}, {0, 10, 3}})
        GetGraphicalInterface().InsertBlockRef(block, {p.x, p.y, 0}, 0, 1, {}, {"OPIS"},
                                               {std::to_string(p.z)}, {});
    int added = 0;
    host.Ask([&] { added = ReadPointsFromBlocksInteractive(surface); }, "all", "", "t", "opis", "0", "");
    EXPECT_EQ(added, 3);
    EXPECT_NEAR(HeightAt(5, 5), 2.5, 1e-9);
}

TEST_F(SurfaceInput, AddsPointsAndTellsHeights) {
    host.Ask([&] { AddPointsInteractive(surface); }, "0,0", "1", "10,0,2", "", "nove", "0,10", "3", "20,10",
             "5", "10,14", "obstojece");
    EXPECT_EQ(surface.GetCount(), 3);
    host.Ask([&] { ShowHeightsInteractive(surface); }, "90,90", "5,5", TestHost::Esc);
    EXPECT_TRUE(host.HasPrinted("TrRes 138"));
    // (5, 5) is half way between the heights 2 and 3, so the empty answer after "10,0,2" took the
    // typed 2.
    EXPECT_TRUE(host.HasPrinted("TrRes 136: 2.5 ")) << host.Output();
}

}  // namespace
