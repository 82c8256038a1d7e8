/*
 * Draws pictures through a model space writer whose entities are collected in a group of a named
 * project while a tag scope is entered. Entering a group takes away what it drew before, so
 * drawing a surface again replaces its lines and spares those of the user and of other surfaces.
 * The groups are saved with the drawing, and the tests reopen it, reload the plug-in or alter the
 * saved file to see that the replacing still works. The remaining tests cover the writer without
 * groups, layers, and showing and selecting entities.
 */
#include "host/commands/LibraryEntry.h"
#include "host/drawing/DrawingUtilities.h"
#include "host/drawing/TagScope.h"
#include "host/stored/OldTagProjects.h"
#include "host/stored/TagProject.h"
#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/View.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

namespace {

class Pictures : public testing::Test {
protected:
    // The body runs when the host has been built, and the destructor's body before it is torn
    // down, so the plug-in lives entirely within the host's lifetime.
    Pictures() { PylonEntryPoint(AcRx::kInitAppMsg, nullptr); }
    ~Pictures() override { PylonEntryPoint(AcRx::kUnloadAppMsg, nullptr); }

    // What a surface does whenever it is drawn.
    void DrawTriangles(int count, std::string_view surface = "EG") {
        c_ModelSpaceWriter writer(&host.Database());
        c_TagScope scope(writer);
        // With a count of 0 this still clears the group, which is how the tests remove a picture.
        ASSERT_TRUE(scope.Enter("vexo_trapp", surface, 1, 0, true));
        for (int i = 0; i < count; ++i) {
            writer.tagValue = i;
            writer.AddLine({double(i), 0, 0}, {0, 9, 0});
        }
    }
    void Save() {
        std::string error;
        ASSERT_TRUE(GetDocumentManager().saveDrawing(folder / "a.dxf", error)) << error;
    }
    void SaveAndReopen() {
        Save();
        Reopen();
    }
    void Reopen() {
        std::string error;
        ASSERT_TRUE(GetDocumentManager().openDrawing(folder / "a.dxf", error)) << error;
    }
    std::size_t CountLines() const { return host.All<AcDbLine>().size(); }

    TestHost host;
    TemporaryFolder folder;
};

TEST_F(Pictures, AreReplacedAlsoInALaterRun) {
    host.Add(AcDbLine({0, 0, 0}, {9, 9, 0}));  // the user's own
    DrawTriangles(4);
    DrawTriangles(2, "EG2");
    DrawTriangles(3);
    // The user's line, 3 of EG and 2 of EG2; the first 4 lines of EG are gone.
    EXPECT_EQ(CountLines(), 6u);
    SaveAndReopen();
    SaveAndReopen();  // also when nobody asked for the groups in between
    DrawTriangles(1);
    EXPECT_EQ(CountLines(), 4u);
    SaveAndReopen();

    // The plug-in is unloaded and loaded again under an open drawing.
    PylonEntryPoint(AcRx::kUnloadAppMsg, nullptr);
    // While the plug-in is unloaded there are no projects to find or make.
    EXPECT_EQ(FindOrCreateDgroupProject("vexo_trapp", "EG", nullptr), nullptr);
    PylonEntryPoint(AcRx::kInitAppMsg, nullptr);
    DrawTriangles(0);
    EXPECT_EQ(CountLines(), 3u);
    // The second line of EG2 was drawn with tag value 1 and has kept it through saving, reopening
    // and reloading.
    EXPECT_EQ(FindOrCreateDgroupProject("vexo_trapp", "EG2", nullptr)
                  ->GetRoot()
                  .FindOrCreateChild(1, 0)
                  .GetEntities()[1]
                  .tagValue,
              1u);
}

// Binary records in a drawing file are lines of hex digits.
std::string ReplaceOnce(std::string text, std::string_view old, std::string_view with) {
    const std::size_t place = text.find(old);
    EXPECT_NE(place, std::string::npos) << old;
    return text.replace(place, old.size(), with);
}

TEST_F(Pictures, OfANewerReleaseAreLeftAlone) {
    DrawTriangles(1);
    Save();
    std::string saved;
    ReadFile(folder / "a.dxf", saved);
    // The group's record begins with its version, 2, after the chunk's capacity and size.
    const std::string newer = ReplaceOnce(saved, "00100000400000000200", "00100000400000000300");
    SaveFile(folder / "a.dxf", newer);
    Reopen();
    DrawTriangles(2);
    DrawTriangles(2);
    // The line of the unreadable group stays, since nothing here knows that it belongs to the
    // picture. The second drawing replaced only the 2 lines of the first: 1 + 2 = 3.
    EXPECT_EQ(CountLines(), 3u);
    SaveAndReopen();
    DrawTriangles(0);
    // The lines drawn by this release were saved in a group of their own and can still be replaced
    // after reopening, while the newer group's line remains.
    EXPECT_EQ(CountLines(), 1u);
    Save();
    ReadFile(folder / "a.dxf", saved);
    EXPECT_NE(saved.find("00100000400000000300"), std::string::npos);
}

TEST_F(Pictures, OfOlderReleasesAreKept) {
    std::unique_ptr<AcDbObject> old = std::make_unique<VexoTag::c_TagProjectAcDbObject>();
    const std::string bytes = "any bytes";
    RecordReader in(bytes);
    AcDbDwgFiler filer(AcDbDwgFiler::Type::File, host.Database(), in);
    // The object takes in the bytes without understanding them and has to write the same ones
    // again. The hex digits searched for below are those of "any bytes".
    old->dwgInFields(filer);
    Opened<AcDbDictionary>(host.Database().namedObjectsDictionary())->setAt("OLD", old);
    SaveAndReopen();
    SaveAndReopen();
    std::string saved;
    ReadFile(folder / "a.dxf", saved);
    EXPECT_NE(saved.find("616E79206279746573"), std::string::npos);
}

TEST_F(Pictures, AWriterGoesBackToTheGroupFromBefore) {
    c_ModelSpaceWriter writer(&host.Database());
    c_TagScope outer(writer);
    ASSERT_TRUE(outer.Enter("vexo_trapp", "EG", 1, 0, true));
    writer.tagValue = 7;
    {
        c_TagScope inner(writer);
        ASSERT_TRUE(inner.Enter("vexo_trapp", "EG", 2, 0, true));
        writer.tagValue = 8;
        writer.AddPoint({1, 2, 3});
    }
    const AcDbObjectId circle = writer.AddCircle({1, 2}, 3);
    c_TagGroup& root = FindOrCreateDgroupProject("vexo_trapp", "EG", nullptr)->GetRoot();
    EXPECT_EQ(root.FindOrCreateChild(2, 0).GetEntities().size(), 1u);
    ASSERT_EQ(root.FindOrCreateChild(1, 0).GetEntities().size(), 1u);
    EXPECT_EQ(root.FindOrCreateChild(1, 0).GetEntities()[0].id, circle);
    EXPECT_EQ(root.FindOrCreateChild(1, 0).GetEntities()[0].tagValue, 7u);
}

TEST_F(Pictures, DrawWhatTheyAreGiven) {
    c_ModelSpaceWriter writer;
    // A writer made without a database draws nothing and returns a null id until it is opened.
    EXPECT_TRUE(writer.AddCircle({0, 0}, 1).isNull());
    ASSERT_TRUE(writer.Open());
    const AcDbObjectId layer = writer.EnsureLayer("vexo_points", 3);
    EXPECT_EQ(writer.EnsureLayer("VEXO_POINTS", 5), layer);

    c_PolyArc2d arc;
    // A path without vertices gives no entity.
    EXPECT_TRUE(writer.AddPolyArc(arc, false).isNull());
    arc.AddVertex(0, 0, 1);
    arc.AddVertex(10, 0, 0);
    writer.AddPolyArc(arc, true, layer, 4);
    writer.Add3dPolyline({{0, 0, 5}, {1, 1, 6}});
    // The colour -1 isn't stored as such but becomes ColourByLayer.
    writer.AddPoint({1, 2, 3}, layer, -1);

    const auto& drawnArc = host.Only<AcDbPolyline>();
    EXPECT_EQ(drawnArc.bulgeAt(0), 1);
    EXPECT_TRUE(drawnArc.isClosed());
    EXPECT_EQ(drawnArc.layer(), "vexo_points");
    EXPECT_EQ(drawnArc.colour(), 4);
    EXPECT_EQ(host.Only<AcDb3dPolyline>().vertices()[1].position.z, 6);
    EXPECT_EQ(host.Only<AcDbPoint>().position(), AcGePoint3d(1, 2, 3));
    EXPECT_EQ(host.Only<AcDbPoint>().colour(), ColourByLayer);

    AcDbPolyline joined({{{5, 5}, 0}});
    EXPECT_EQ(AppendPolylineVertices(drawnArc, joined), 2);
    // Appending a polyline to itself must stop at the 3 vertices it had at the start, although it
    // grows meanwhile. The copies take places 3 to 5, so the vertex with bulge 1 from place 1 is
    // found again at 4.
    EXPECT_EQ(AppendPolylineVertices(joined, joined), 3);
    EXPECT_EQ(joined.bulgeAt(4), 1);
}

TEST_F(Pictures, ALayerIsMadeOnceAsAsked) {
    AcDbObjectId id;
    ASSERT_TRUE(
        CreateLayerIfMissing(nullptr, id, "GRID", 255, "", 35, 40, "Raster", true, true, 1, false, true));
    const Opened<AcDbLayerTableRecord> layer(id);
    EXPECT_EQ(layer->colour(), 255);
    EXPECT_EQ(layer->linetype(), host.Database().linetypes().find("CONTINUOUS"));
    EXPECT_EQ(layer->lineweight(), 35);
    // The 40 passed above is a transparency in percent, which leaves an opacity of 0.6.
    EXPECT_DOUBLE_EQ(layer->alpha(), 0.6);
    EXPECT_EQ(layer->description(), "Raster");
    EXPECT_TRUE(layer->isFrozen() && layer->isOff() && layer->isHidden() && !layer->isPlottable());
    // The layer exists under this name in other capitals, so the call succeeds and changes
    // nothing.
    ASSERT_TRUE(CreateLayerIfMissing(nullptr, id, "grid", 1));
    EXPECT_EQ(layer->colour(), 255);
}

TEST_F(Pictures, AreShownAndSelected) {
    const AcDbObjectId point = host.Add(AcDbPoint({100, 50, 0}));
    const AcDbObjectId gone = host.Add(AcDbPoint({0, 0, 0}));
    Opened<AcDbPoint>(gone, OpenMode::Write)->erase();
    SelectAsPickFirst({gone, point});
    // Erased entities are passed over, here and when zooming.
    EXPECT_EQ(GetPickFirst(), AcDbObjectIdArray{point});
    ASSERT_TRUE(ZoomToEntities({gone, point}));
    EXPECT_EQ(GetView().center, AcGePoint2d(100, 50));
    // A single point has no size of its own, so the view gets a height of 1.
    EXPECT_EQ(GetView().height, 1);
    EXPECT_FALSE(ZoomToEntities({gone}));
    // A construction line is infinite and has no extents. One such entity makes the whole call
    // fail, and the view stays as it was.
    EXPECT_FALSE(ZoomToEntities({point, host.Add(AcDbXline({0, 0, 0}, {1, 1, 0}))}));
    EXPECT_EQ(GetView().height, 1);
}

}  // namespace
