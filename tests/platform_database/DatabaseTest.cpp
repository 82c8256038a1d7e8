/*
 * Checks the drawing in memory: what a new entity is given, what an id is worth once its object or
 * its whole drawing is gone, how extended data and dictionary entries are replaced, which names
 * are refused, and how one drawing is copied into another as a block. Each test builds its own
 * objects, so none leans on what another left. Objects are mostly passed about as ids and opened
 * through Opened, which tests as false when an id doesn't open.
 */
#include "platform/database/Database.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"

#include <gtest/gtest.h>

namespace {

// appendEntity is given a named pointer of the base type, not a temporary one to AcDbLine, hence
// the variable. The block is open for this one statement only.
AcDbObjectId AddLine(AcDbDatabase& drawing, const AcGePoint3d& start, const AcGePoint3d& end) {
    std::unique_ptr<AcDbEntity> line = std::make_unique<AcDbLine>(start, end);
    return Opened<AcDbBlockTableRecord>(drawing.modelSpace())->appendEntity(line);
}

TEST(Database, GivesANewEntityWhatTheDrawingGivesAll) {
    AcDbDatabase drawing;
    const Opened<AcDbLine> line(AddLine(drawing, {0, 0, 0}, {1, 1, 0}));
    EXPECT_EQ(line->layer(), "0");
    EXPECT_EQ(line->linetypeId(), drawing.linetypes().find("bylayer"));
    EXPECT_EQ(drawing.getObjectId(line->handle()), line->objectId());
    EXPECT_EQ(line->ownerId(), drawing.modelSpace());
}

TEST(Database, AnErasedObjectDoesNotOpenUntilItIsBroughtBack) {
    AcDbDatabase drawing;
    const AcDbObjectId id = AddLine(drawing, {0, 0, 0}, {1, 1, 0});
    // The pointer is taken before the erasure because the id doesn't open while the line is
    // erased; erase(false) has to go through it.
    AcDbObject* const line = acdbOpenObject(id, OpenMode::Write);
    EXPECT_EQ(line->erase(), ErrorStatus::eOk);
    EXPECT_EQ(line->erase(), ErrorStatus::eWasErased);
    EXPECT_FALSE(Opened<AcDbLine>(id));
    line->erase(false);
    EXPECT_TRUE(Opened<AcDbLine>(id));
}

TEST(Database, AnIdOutlivesItsDrawing) {
    auto drawing = std::make_unique<AcDbDatabase>();
    const AcDbObjectId id = AddLine(*drawing, {0, 0, 0}, {1, 1, 0});
    drawing.reset();
    // A second drawing is alive while the id is asked, so the checks also hold that the id doesn't
    // turn to another drawing.
    const AcDbDatabase next;
    EXPECT_FALSE(Opened<AcDbLine>(id));
    EXPECT_EQ(id.database(), nullptr);
    EXPECT_EQ(id.handle(), 0u);
}

TEST(Database, ReplacesExtendedDataOfTheApplicationsNamedOnly) {
    AcDbDatabase drawing;
    const Opened<AcDbLine> line(AddLine(drawing, {0, 0, 0}, {1, 1, 0}), OpenMode::Write);
    line->setXData(ResultBuffer().add(1001, "First").add(1070, 1).add(1001, "Second").add(1071, 2));
    // Each 1001 starts the part of one application. This call brings a part for "first" only, so
    // that of "Second" stays, and the name is matched without regard to case but comes back as
    // last written.
    line->setXData(ResultBuffer().add(1001, "first").add(1040, 0.5));
    EXPECT_EQ(line->xData("FIRST"), ResultBuffer().add(1001, "first").add(1040, 0.5));
    EXPECT_EQ(line->xData("Second"), ResultBuffer().add(1001, "Second").add(1071, 2));
    // A 1001 with nothing after it removes that application's part. The name stays registered in
    // the drawing.
    line->setXData(ResultBuffer().add(1001, "Second"));
    EXPECT_EQ(line->xData("Second"), ResultBuffer());
    EXPECT_TRUE(drawing.regApps().has("Second"));
}

TEST(Database, KeepsExtendedDataToTheLastBit) {
    // The integers lie on both sides of what one and two signed bytes hold: -128 fits in one and
    // 128 doesn't, -32769 is the first below two.
    ResultBuffer data = ResultBuffer()
                            .add(1001, "App")
                            .add(1070, -128)
                            .add(1070, 128)
                            .add(1071, -32769)
                            .add(1071, INT32_MIN)
                            .add(1040, 1.0)
                            .add(1040, -32768.5)
                            .add(1040, 32768.0)
                            .add(1040, 1e300)
                            .add(1040, -0.0)
                            .add(1010, AcGePoint3d{1, 0.1, -1e-17});
    // 255 is the longest length that fits in one byte, 256 the first that doesn't, and 70000 is
    // more than two bytes can count.
    for (const std::size_t length : {0, 255, 256, 70'000}) data.add(1000, std::string(length, 'a'));
    AcDbLine line;
    line.setXData(data);
    EXPECT_EQ(line.xData(), data);
    // -0.0 and 0.0 compare equal, so the comparison above can't tell a lost sign. Index 9 is the
    // tenth value added, the -0.0.
    EXPECT_TRUE(std::signbit(line.xData()[9].real()));
}

TEST(Database, ADictionaryReplacesWhatLiesUnderAKey) {
    AcDbDatabase drawing;
    const Opened<AcDbDictionary> root(drawing.namedObjectsDictionary(), OpenMode::Write);
    const int before = root->numEntries();
    std::unique_ptr<AcDbObject> first = std::make_unique<AcDbDictionary>();
    std::unique_ptr<AcDbObject> second = std::make_unique<AcDbDictionary>();
    const AcDbObjectId old = root->setAt("PROJECT", first);
    const AcDbObjectId now = root->setAt("project", second);
    EXPECT_EQ(root->getAt("Project"), now);
    EXPECT_FALSE(Opened<AcDbDictionary>(old));
    EXPECT_EQ(root->numEntries(), before + 1);
}

TEST(Database, RefusesNamesThatNoFileCanHold) {
    AcDbDatabase drawing;
    AcDbLine line;
    // The line belongs to no drawing, so the layer that it names is made in the current one, as
    // the last check shows.
    SetCurrentDatabase(&drawing);
    for (const char* name : {"", "a/b", "a<b", "*U1", "line\nfeed"})
        EXPECT_FALSE(line.setLayer(name)) << name;
    EXPECT_TRUE(line.setLayer("Šipka 1"));
    EXPECT_TRUE(drawing.layers().has("šIPKA 1"));
}

TEST(Database, AnotherDrawingBecomesABlockWithAllThatItNeeds) {
    AcDbDatabase source, drawing;
    // The pointer comes by value, so callers can pass one to a derived class and the converted
    // parameter can be given to appendEntity.
    const auto add = [](const AcDbObjectId& block, std::unique_ptr<AcDbEntity> entity) {
        return Opened<AcDbBlockTableRecord>(block)->appendEntity(entity);
    };
    const auto addBlock = [](AcDbDatabase& database, std::string_view name) {
        auto record = std::make_unique<AcDbBlockTableRecord>();
        record->setName(name);
        return database.blocks().add(std::move(record));
    };
    // An anonymous block of the same name exists in both drawings; "Known" does too and stays as it is here.
    const AcDbObjectId anonymous = addBlock(source, "*U1"), known = addBlock(source, "Known");
    addBlock(drawing, "*U1");
    const AcDbObjectId knownHere = addBlock(drawing, "Known");
    const Opened<AcDbCircle> circle(add(anonymous, std::make_unique<AcDbCircle>(AcGePoint3d{1, 2, 3}, 4)));
    auto layer = std::make_unique<AcDbLayerTableRecord>();
    layer->setName("Znaki");
    layer->setColour(30);
    // This id belongs to source. The copied layer must point at the linetype of the same name in
    // drawing instead.
    layer->setLinetype(source.linetypes().find("DOT"));
    circle->setLayer(source.layers().add(std::move(layer)));
    circle->setXData(ResultBuffer().add(1001, "Foreign").add(1070, 7));
    for (const AcDbObjectId& block : {anonymous, known})
        add(source.modelSpace(), std::make_unique<AcDbBlockReference>(AcGePoint3d{10, 0, 0}, block));

    const AcDbObjectId block = drawing.insertAsBlock("Symbol", source);
    EXPECT_FALSE(drawing.insertAsBlock("symbol", source));
    // Model space of source got the reference to the anonymous block first and that to "Known"
    // second, and the copy keeps this order.
    const AcDbObjectIdArray references = Opened<AcDbBlockTableRecord>(block)->entities();
    ASSERT_EQ(references.size(), 2u);
    EXPECT_EQ(Opened<AcDbBlockReference>(references[1])->blockTableRecord(), knownHere);
    const Opened<AcDbBlockTableRecord> copied(Opened<AcDbBlockReference>(references[0])->blockTableRecord());
    EXPECT_NE(copied->name(), "*U1");
    const Opened<AcDbCircle> copy(copied->entities().at(0));
    EXPECT_EQ(copy->center(), AcGePoint3d(1, 2, 3));
    EXPECT_EQ(copy->xData("Foreign"), circle->xData());
    EXPECT_TRUE(drawing.regApps().has("Foreign"));
    const Opened<AcDbLayerTableRecord> copiedLayer(drawing.layers().find("Znaki"));
    EXPECT_EQ(copiedLayer->colour(), 30);
    EXPECT_EQ(copiedLayer->linetype(), drawing.linetypes().find("DOT"));
}

}  // namespace
