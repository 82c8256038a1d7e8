/*
 * Exercises the graphics interface on documents, layers, views and blocks, and checks what it
 * leaves untouched as much as what it does. It gives up only a lock that it took itself, keeps
 * existing layers and blocks as they are, and takes an entity from the caller only once it has
 * been added. Blocks are made empty or from a drawing file, then filled, nested and inserted by
 * their ids. The origin, like the interface itself, outlasts a single call, so a test that shifts
 * it sets it back.
 */
#include "host/drawing/HostGraphicalInterface.h"

#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/editor/view/View.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

namespace {

class DrawingInterface : public testing::Test {
protected:
    std::vector<std::string> BlockNames() {
        std::vector<std::string> names;
        graphics.GetBlockNames(names);
        return names;
    }

    TestHost host;
    TemporaryFolder folder;
    c_ObjectArxGraphInt& graphics = GetGraphicalInterface();
};

TEST_F(DrawingInterface, ReleasesOnlyTheLockThatItTook) {
    AcApDocument& document = *GetDocumentManager().curDocument();
    {
        const DocumentLock command;
        // False means that the drawing was locked already and no lock was taken. The unlocking
        // that follows still succeeds, but must leave the command's lock in place.
        EXPECT_FALSE(graphics.LockDocument());
        EXPECT_TRUE(graphics.UnlockDocument());
        EXPECT_EQ(document.lockMode(), DocumentLockMode::Write);
    }
    EXPECT_TRUE(graphics.LockDocument());
    EXPECT_EQ(document.lockMode(), DocumentLockMode::Write);
    EXPECT_TRUE(graphics.UnlockDocument());
    EXPECT_EQ(document.lockMode(), DocumentLockMode::NotLocked);

    EXPECT_TRUE(graphics.LockDocument());
    // The interface's lock belongs to the drawing that was current before. Unlocking now must not
    // take away the lock that the command holds on the new one.
    host.OpenNewDrawing();
    const DocumentLock command;
    EXPECT_TRUE(graphics.UnlockDocument());
    EXPECT_EQ(GetDocumentManager().curDocument()->lockMode(), DocumentLockMode::Write);
}

TEST_F(DrawingInterface, LeavesLayersAsTheUserHasThem) {
    AcDbObjectId id;
    ASSERT_TRUE(graphics.EnsureLayerId(id, "ROAD_AXIS", 3));
    // The temporary closes the layer at the end of the statement, before it is looked up again
    // below.
    Opened<AcDbLayerTableRecord>(id, OpenMode::Write)->setFrozen(true);
    // The name matches without regard to case, so the layer stays frozen and keeps colour 3
    // instead of getting 5.
    EXPECT_TRUE(graphics.EnsureLayer("road_axis", 5));
    const Opened<AcDbLayerTableRecord> layer(id);
    EXPECT_TRUE(layer->isFrozen());
    EXPECT_EQ(layer->colour(), 3);
    EXPECT_EQ(layer->linetype(), host.Database().linetypes().find("CONTINUOUS"));
}

TEST_F(DrawingInterface, LeavesAnEntityToTheCallerWhenItCantBeAdded) {
    graphics.SetOrigin(10, 0);
    auto polyline = std::make_unique<AcDbPolyline>(BulgePath{{{1, 2}, 0.5}, {{3, 4}, 0}});
    std::unique_ptr<AcDbEntity> none;
    EXPECT_FALSE(graphics.AddEntity(none, "", 1));
    GetDocumentManager().closeDrawing();
    // The pointer is passed by reference and emptied only on success. After a failure the caller
    // still owns the polyline, at its old place (1, 2), so that a second attempt shifts it by the
    // origin once, to (11, 2), and not twice.
    EXPECT_FALSE(graphics.AddPolylineEntity(polyline, "", 1));
    ASSERT_TRUE(polyline);
    EXPECT_EQ(polyline->pointAt(0), AcGePoint2d(1, 2));
    host.OpenNewDrawing();
    EXPECT_TRUE(graphics.AddPolylineEntity(polyline, "", 1));
    EXPECT_FALSE(polyline);
    EXPECT_EQ(host.Only<AcDbPolyline>().pointAt(0), AcGePoint2d(11, 2));
    graphics.SetOrigin(0, 0);
}

TEST_F(DrawingInterface, ShowsAWindowOfTheDrawing) {
    host.Add(AcDbLine({0, 0, 0}, {100, 100, 0}));
    // The corners may come in either order. This window is 40 wide and 10 high, so its width
    // decides the view; the next one is 10 by 40 and its height decides.
    EXPECT_TRUE(graphics.ZoomWindow({60, 40}, {20, 30}));
    EXPECT_EQ(GetView().center, AcGePoint2d(40, 35));
    EXPECT_DOUBLE_EQ(GetView().width(), 40);
    EXPECT_TRUE(graphics.ZoomWindow({200, 10}, {210, 50}));  // where nothing is drawn yet
    EXPECT_EQ(GetView().center, AcGePoint2d(205, 30));
    EXPECT_DOUBLE_EQ(GetView().height, 40);
    // Zooming past the drawn line, which ends at 100, has widened the drawing's extents to the
    // window.
    EXPECT_EQ(host.Database().extents().max.x, 210);
    // A window without any size gives no view and is refused.
    EXPECT_FALSE(graphics.ZoomWindow({5, 5}, {5, 5}));
}

TEST_F(DrawingInterface, MakesBlocksFromDrawingFiles) {
    host.Add(AcDbCircle({0, 0, 0}, 2));
    AcDbAttributeDefinition definition;
    definition.setTag("HEIGHT");
    host.Add(definition);
    definition.setTag("FIXED");
    definition.setConstant(true);
    host.Add(definition);
    std::string error;
    ASSERT_TRUE(GetDocumentManager().saveDrawing(folder / "Post.dwg", error)) << error;
    host.OpenNewDrawing();
    EXPECT_TRUE(BlockNames().empty());

    AcDbObjectId post, id;
    std::string newName;
    EXPECT_FALSE(graphics.ImportBlockFromDwg(folder / "missing.dwg", "POST", post, false, nullptr));
    // The file was saved as "Post.dwg" and is found in spite of the capitals. Since the name POST
    // is still free, no other name is reported.
    EXPECT_TRUE(graphics.ImportBlockFromDwg(folder / "POST.DWG", "POST", post, true, &newName));
    EXPECT_EQ(newName, "");
    std::vector<std::string> tags;
    EXPECT_TRUE(graphics.GetBlockAttributeTags("post", tags));
    // The constant definition isn't listed, as there is no value to fill in for it.
    EXPECT_EQ(tags, std::vector<std::string>{"HEIGHT"});

    // A name that is taken: the block there serves, or the new one gets a name of its own.
    EXPECT_TRUE(graphics.ImportBlockFromDwg("never read", "Post", id, false, nullptr));
    EXPECT_EQ(id, post);
    EXPECT_TRUE(graphics.CreateBlockDefinition("RUVIBL1", id, false, nullptr));
    EXPECT_TRUE(graphics.ImportBlockFromDwg(folder / "Post.dwg", "POST", id, true, &newName));
    // Replacement names are numbered, and the first free number is taken: 1 is in use, so it is 2.
    EXPECT_EQ(newName, "RUVIBL2");
    EXPECT_EQ(BlockNames(), (std::vector<std::string>{"POST", "RUVIBL1", "RUVIBL2"}));
    EXPECT_TRUE(graphics.EraseBlockDefinition(id));
    EXPECT_FALSE(graphics.BlockExists("RUVIBL2"));
    // Takes the numbers up to 999, after which no replacement name is left and the call has to
    // fail.
    for (int i = 2; i <= 999; ++i)
        graphics.CreateBlockDefinition("RUVIBL" + std::to_string(i), id, false, nullptr);
    EXPECT_FALSE(graphics.CreateBlockDefinition("POST", id, true, nullptr));
    EXPECT_FALSE(graphics.EraseBlockDefinition(host.Database().modelSpace()));
}

TEST_F(DrawingInterface, PutsBlocksIntoBlocks) {
    AcDbObjectId mark, sign, id;
    graphics.CreateBlockDefinition("MARK", mark, false, nullptr);
    graphics.CreateBlockDefinition("SIGN", sign, false, nullptr);
    graphics.AddLineToBlock(mark, {0, 0, 0}, {1, 2, 0}, "", 1, "");
    EXPECT_TRUE(graphics.InsertBlockRefIntoBlock(sign, mark, id, {10, 0, 0}, 0, 3, "", {}, {}, {}));
    // The id of a block reference isn't that of a block, so this is refused. It is passed as a
    // copy because the same variable also receives the result, which is null after the failure.
    EXPECT_FALSE(
        graphics.InsertBlockRefIntoBlock(AcDbObjectId(id), mark, id, {10, 0, 0}, 0, 3, "", {}, {}, {}));
    EXPECT_TRUE(id.isNull());
    // A block that contained itself could never be drawn to an end.
    EXPECT_FALSE(graphics.InsertBlockRefIntoBlock(sign, sign, id, {0, 0, 0}, 0, 1, "", {}, {}, {}));
    EXPECT_FALSE(graphics.InsertBlockRef(host.Database().modelSpace(), {0, 0, 0}, 0, 1, "", {}, {}, {}));
    // A null id for the containing block means model space.
    EXPECT_TRUE(graphics.InsertBlockRefIntoBlock({}, sign, id, {100, 50, 0}, 0, 1, "", {}, {}, {}));

    double maxX = 0, maxY = 0, minX = 0, minY = 0;
    EXPECT_TRUE(graphics.GetBlockRefExtents(id, maxX, maxY, minX, minY));
    // The line from (0, 0) to (1, 2), scaled by 3 and moved by 10, reaches from (10, 0) to (13, 6)
    // in SIGN; inserting that at (100, 50) gives these numbers, the largest first.
    EXPECT_EQ((std::vector{maxX, maxY, minX, minY}), (std::vector<double>{113, 56, 110, 50}));
    EXPECT_TRUE(graphics.SetBlockRefPosition(id, {0, 0}));
    EXPECT_TRUE(graphics.SetBlockRefRotation(id, 0.5));
    EXPECT_EQ(host.Only<AcDbBlockReference>().rotation(), 0.5);
    EXPECT_TRUE(graphics.EraseEntity(id));
    EXPECT_FALSE(graphics.GetBlockRefExtents(id, maxX, maxY, minX, minY));
    EXPECT_FALSE(graphics.SetBlockRefPosition(id, {0, 0}));
}

}  // namespace
