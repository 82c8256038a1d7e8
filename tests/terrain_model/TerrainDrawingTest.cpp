/*
 * Draws surfaces into an empty test drawing and reads back the entities: blocks with attributes
 * for points, 3D polylines for strings. The settings of the surface decide the layer and the
 * block, and drawing groups again replaces what the previous call drew. Each test has its own
 * host, so counts of entities start from zero.
 */
#include "host/geometry/Transform2d.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Polylines.h"
#include "terrain/model/PointsOnCurve.h"
#include "tests/terrain_model/TerrainHost.h"

#include <gtest/gtest.h>

namespace {

std::string AttributesOf(const AcDbBlockReference& reference) {
    std::string texts;
    for (const auto& attribute : reference.attributes())
        texts += attribute->tag() + "=" + attribute->textString() + " ";
    return texts;
}

TEST(TerrainDrawing, GroupsReplaceTheirFormerPicture) {
    TerrainHost host;
    c_RuTrPovrsina& surface = host.Surface();
    surface.GetSettings() = {};
    const c_RuTrTockaId id = surface.AddManualTocka({10, 20, 305.256}, "A1", "jasek");
    surface.AddIntersectionTocka({11, 20, 305});  // calculated points aren't drawn
    for (const bool constraint : {true, false}) {
        c_RuTrNiz niz;
        niz.constraint = constraint;
        const c_RuTrNizId line =
            host.Terrain().AddNiz(surface.EnsureSkupNizov(SkupNizovType::Constraints)->id, niz);
        host.Terrain().AddTockaToNiz(line, c_RuTrTocka({10, 20, 305.256}, true));
        // The strings differ in their last height, 306 for the constraint and 307 for the other,
        // so the checks can tell which one went to the layer for constraints.
        host.Terrain().AddTockaToNiz(line, c_RuTrTocka({30, 20, constraint ? 306.0 : 307}, true));
    }
    surface.DrawGroups();
    // The second call must leave one block and two lines, not twice as many.
    surface.DrawGroups();

    const auto& point = host.Only<AcDbBlockReference>();
    EXPECT_EQ(AttributesOf(point), "VISINA=305.26 OZNAKA=A1 OPIS=jasek ");
    // The block lies at height 0; the real height of 305.256 appears only in its attribute,
    // rounded to 305.26.
    EXPECT_EQ(point.position(), AcGePoint3d(10, 20, 0));
    EXPECT_EQ(point.layer(), "RUTR_TERRAIN");
    c_RuTrTockaId shown;
    c_RuTrPovrsinaId shownSurface;
    EXPECT_TRUE(ReadTockaXData(point, shown, shownSurface));
    EXPECT_EQ(shown, id);
    EXPECT_EQ(shownSurface, surface.GetId());

    const auto lines = host.All<AcDb3dPolyline>();
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0]->layer(), "RUTR_TERRAIN_Constraints");
    EXPECT_EQ(lines[0]->vertices()[1].position, AcGePoint3d(30, 20, 306));
    EXPECT_EQ(lines[1]->layer(), "RUTR_TERRAIN");

    surface.EraseDrawnGroups();
    EXPECT_TRUE(host.All().empty());
}

TEST(TerrainDrawing, ViewsShowPointsByParameterAndHeight) {
    TerrainHost host;
    c_RuTrPovrsina& surface = host.Surface();
    c_RuTrTockeOnCurve points;
    points.AddTocka(surface.AddManualTocka({1, 2, 305.25}, "", ""), 12, true);
    // The first two numbers shift and the last two scale. Parameter 12 gives x = 100 + 12 = 112
    // and height 305.25 gives y = 3052.5 - 3000 = 52.5. Mirrored, the parameter is subtracted, so
    // x = 88.
    const c_Transform2d view{100, -3000, 1, 10};

    surface.DrawTockeOnCurve(points, view, "Profil");
    EXPECT_EQ(host.Only<AcDbBlockReference>().position(), AcGePoint3d(112, 52.5, 0));
    surface.DrawTockeOnCurveMirrored(points, view, "Profil");
    const auto& mirrored = *host.All<AcDbBlockReference>()[1];
    EXPECT_EQ(mirrored.position(), AcGePoint3d(88, 52.5, 0));
    EXPECT_EQ(mirrored.layer(), "Profil");
    EXPECT_EQ(mirrored.attributes()[0]->textString(), "305.25");
}

TEST(TerrainDrawing, WithoutTheBlockNoPointIsDrawn) {
    TerrainHost host;
    c_RuTrPovrsina& surface = host.Surface();
    surface.GetSettings().blockName = "TOCKA2";
    surface.GetSettings().blockFile = "missing.dwg";
    const c_RuTrTockaId id = surface.AddManualTocka({1, 2, 3}, "", "");
    // A block that is neither in the drawing nor in a readable file makes drawing fail and adds no
    // entity. Once the file is right, the same point can be drawn.
    EXPECT_FALSE(surface.DrawTocka(id));
    EXPECT_EQ(surface.DrawTocke({id}), 0);
    surface.GetSettings().blockFile = ZeminResources().DrawingsFolder() + "STTOCKA.dwg";
    EXPECT_TRUE(surface.DrawTocka(id));
    EXPECT_EQ(host.All().size(), 1u);

    surface.GetSettings().blockName = "DREVO";
    surface.GetSettings().blockFile = "missing.dwg";
    // The block has to be found before the old picture is erased; otherwise a wrong setting would
    // leave the drawing empty.
    host.Ask([&] { surface.DrawGroups(); });
    EXPECT_EQ(host.All().size(), 1u) << "the former picture stays";
    EXPECT_TRUE(host.HasPrinted("TrRes 420: DREVO missing.dwg")) << host.Output();
}

TEST(TerrainDrawing, LayersHaveNamesThatADrawingCanHold) {
    TerrainHost host;
    c_RuTrPovrsina& surface = host.Surface();
    surface.SetName("Posnetek 12/2023");
    surface.InitNewSurfaceSettings();
    EXPECT_EQ(surface.GetSettings().layer, "RUTR_Posnetek 12_2023");
    surface.GetSettings().layer = "Teren: staro";  // typed, or of an older project
    surface.AddManualTocka({1, 2, 3}, "", "");
    // The layer was set directly and still has its colon, so it is drawing that must replace the
    // character, as naming did with the slash above.
    surface.DrawGroups();
    EXPECT_EQ(host.Only<AcDbBlockReference>().layer(), "Teren_ staro");
}

}  // namespace
