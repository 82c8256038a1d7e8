/*
 * Runs the surface commands as a user would, with typed and picked input, and checks the messages
 * they print and the entities they leave in the drawing. The grid of the fixture makes the counts
 * predictable: the outlines run at half steps between the points, so no point lies on an edge. The
 * last test does without the fixture, since it begins with no surface at all. Commands have to be
 * registered before the first is typed, and a message box gets its answer before the command that
 * brings it up.
 */
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/Format.h"
#include "terrain/surfaces/TinSurface.h"
#include "terrain/ui/TerrainCommands.h"
#include "tests/terrain_model/TerrainHost.h"

#include <gtest/gtest.h>

namespace {

AcDbPolyline Square(double from, double to, bool closed) {
    return AcDbPolyline({{{from, from}, 0}, {{to, from}, 0}, {{to, to}, 0}, {{from, to}, 0}}, closed);
}

class SurfaceCommands : public testing::Test {
protected:
    // A surface with a point at each whole x and y from 0 to 9.
    SurfaceCommands() {
        RegisterZeminCommands();
        // Heights follow x alone, so the surface is a slope: i = 37 gives the point (7, 3) at
        // height 7.
        for (int i = 0; i < 100; ++i) surface.AddPoint(i % 10, i / 10, i % 10);
    }

    TerrainHost host;
    c_trPovrsinaCdt& surface = *c_trPovrsinaList::Get()->AddCdt("Teren");
};

TEST_F(SurfaceCommands, DrawThePointsAndTrianglesOfAnArea) {
    host.Type("vexotrDrawPoints", "0.5,0.5", "3.5,2.5");
    EXPECT_TRUE(host.HasPrinted("\nTrRes 50003: 6 ")) << host.Output();
    EXPECT_EQ(host.All<AcDbPoint>().size(), 6u);

    // Both squares surround the points with x and y of 4 and 5. The open one is refused, so only
    // the closed one yields the count of 4.
    const AcDbObjectId closed = host.Add(Square(3.5, 5.5, true)), open = host.Add(Square(3.5, 5.5, false));
    host.Type("vexotrDrawPoints", "Object", open);
    EXPECT_TRUE(host.HasPrinted("\nTrRes 50011")) << host.Output();
    host.Type("vexotrDrawPoints", "Object", closed);
    EXPECT_TRUE(host.HasPrinted("\nTrRes 50003: 4 "));

    host.Type("vexotrDrawTrng", "Previous");
    EXPECT_FALSE(host.All<AcDb3dPolyline>().empty());
}

TEST_F(SurfaceCommands, RemovePointsAtEntitiesAndInClosedOutlines) {
    // The point entity and the start of the line lie on grid points, but (2.5, 2) doesn't, hence 2
    // and not 3.
    const AcDbObjectId point = host.Add(AcDbPoint({1, 1, 0})),
                       line = host.Add(AcDbLine({2, 2, 0}, {2.5, 2, 0}));
    host.Answer(MessageAnswer::Ok);
    host.Type("trnremovepoints", point, line, "");
    EXPECT_TRUE(host.HasPrinted("\nTrRes 50005: 2 "));
    EXPECT_TRUE(GetZeminApp()->IsModified());

    // The open square surrounds four points too, those at 7 and 8; if it were taken, the count
    // would be 8.
    const AcDbObjectId closed = host.Add(Square(3.5, 5.5, true)), open = host.Add(Square(6.5, 8.5, false));
    host.Answer(MessageAnswer::Ok);
    host.Type("vexotrn_removearea", open, closed, "");
    EXPECT_TRUE(host.HasPrinted("\nTrRes 50011"));
    EXPECT_TRUE(host.HasPrinted("\nTrRes 50005: 4 ")) << host.Output();
    host.Type("vexotrn_removearea", "");
    EXPECT_TRUE(host.HasPrinted("\nTrRes 50010"));

    c_trPovrsinaList::Get()->RemoveAll();
    host.Type("trnremovepoints");
    EXPECT_TRUE(host.HasPrinted("\nTrRes 50006"));
}

TEST_F(SurfaceCommands, CountCrossingsOfAPolyline) {
    const AcDbObjectId line = host.Add(AcDbLine({0.5, 0.2, 0}, {2.5, 0.2, 0}));
    host.Type("cdtpoly", line);
    EXPECT_TRUE(host.HasPrinted("\nTrRes 50014: 6")) << host.Output();
    host.Type("trndel", line);
    EXPECT_TRUE(host.HasPrinted("\nTrRes 50014: 0"));
}

TEST(CdtCommands, TryOutTheTriangulation) {
    TerrainHost host;
    RegisterZeminCommands();
    host.Type("edge", "12");
    EXPECT_TRUE(host.HasPrinted("\nvexo.cdt: no surface !"));
    host.Type("cdtsample");
    const std::size_t sample = host.All().size();
    EXPECT_GT(sample, 20u);

    // The second 50,60 repeats a point, and the line from 10,10 to 10,10 has no length; these
    // bring the two refusals.
    host.Type("cdt", "50,60", "50,60", "Line", "10,10", "10,10", "Remove", "50,60", "Intersect", "5,5",
              "150,150", "", TestHost::Esc);
    for (const char* printed : {"Unable to add point!", "Unable to add constraint!"})
        EXPECT_TRUE(host.HasPrinted(printed)) << host.Output();
    EXPECT_FALSE(host.HasPrinted("Unable to remove point!"));
    EXPECT_FALSE(host.All<AcDbCircle>().empty()) << "the crossings";

    host.Type("edge", "e", "E3.sym", "e", "1a", "e", "3.x", TestHost::Esc);
    EXPECT_TRUE(host.HasPrinted("\nedge="));
    EXPECT_TRUE(host.HasPrinted("\nvexo.cdt: entered invalid edge name!"));
    const AcDbLine& breakLine = *host.All<AcDbLine>().at(0);
    host.Type("edge", breakLine.objectId(), TestHost::Esc);
    EXPECT_TRUE(host.HasPrinted(
        FormatText(" constraint  org(%.2lf,%.2lf)", breakLine.startPoint().x, breakLine.startPoint().y)));
    // `sample` counts entities of all kinds and this only the 3D polylines, so the bound is a
    // loose one.
    host.Type("cdt", "New", TestHost::Esc);
    EXPECT_LT(host.All<AcDb3dPolyline>().size(), sample);
}

}  // namespace
