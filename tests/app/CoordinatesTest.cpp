/*
 * Carries a polyline's corners between two drawings by running the host on a script. The test
 * writes plot.dxf through the database classes, the host redraws its corners in a new drawing, and
 * the saved new.dxf is read back and compared.
 */
#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/Files.h"
#include "tests/RunCadhost.h"

#include <gtest/gtest.h>

namespace {

// An engineer takes the corners of a plot into a new drawing.
TEST(PlugIn, CarriesCoordinatesFromOneDrawingToAnother) {
    const TemporaryFolder folder;
    // Signs, a large value with decimals and a very small one are mixed, because the comparison at
    // the end is exact and shows any digit lost on the way.
    const BulgePath corners{{{-5, 3}, 0}, {{-5.25, -100000.125}, 0}, {{7, 0.000001}, 0}};
    AcDbDatabase plot;
    std::unique_ptr<AcDbEntity> polyline = std::make_unique<AcDbPolyline>(corners);
    Opened<AcDbBlockTableRecord>(plot.modelSpace(), OpenMode::Write)->appendEntity(polyline);
    std::string error;
    ASSERT_TRUE(WriteDrawing(plot, folder / "plot.dxf", error)) << error;
    // The corners are taken while the plot is open and drawn only after "new" has replaced it.
    SaveFile(folder / "carry.scr", "vc\nall\n\nnew\nvp\n");

    const CadhostEnding run = RunCadhost(
        folder, "--plugin " + ProgramFolder() + "RuviXrx.so --script carry.scr --save new.dxf plot.dxf");
    EXPECT_EQ(run.status, 0) << run.output;
    EXPECT_NE(run.output.find("\nVexo.IXO: loaded OK. Version: 1."), std::string::npos) << run.output;
    EXPECT_NE(run.output.find("\nA polyline with 3 points is drawn."), std::string::npos) << run.output;

    const auto drawing = ReadDrawing(folder / "new.dxf", error);
    ASSERT_TRUE(drawing) << error;
    const AcDbObjectIdArray drawn = Opened<AcDbBlockTableRecord>(drawing->modelSpace())->entities();
    ASSERT_EQ(drawn.size(), 1u);
    const Opened<AcDbPolyline> carried(drawn[0]);
    ASSERT_TRUE(carried);
    ASSERT_EQ(carried->numVerts(), 3);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(carried->pointAt(i), corners[i].point);
}

}  // namespace
