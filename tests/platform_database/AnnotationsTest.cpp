/*
 * Checks dimensions, hatches and tables through the box they cover, the strokes they draw and what
 * is left of them after a trip through a DXF file. A dimension keeps its picture as a block in the
 * drawing: UpdatePictures makes the missing ones, and a change to the dimension drops its old one.
 * Tables work out their box from row heights, column widths and the rules for breaking into parts.
 * The expected boxes are worked out by hand from the geometry.
 */
#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Curves.h"
#include "tests/TemporaryFolder.h"
#include "tests/platform_database/Picture.h"

#include <algorithm>
#include <numbers>

namespace {

// The texts in the picture that a drawing holds for an entity.
std::vector<std::string> TextsOfBlock(AcDbDatabase& drawing, std::string_view name) {
    std::vector<std::string> texts;
    const Opened<AcDbBlockTableRecord> block(drawing.blocks().find(name));
    if (!block) return texts;
    for (const AcDbObjectId& id : block->entities())
        if (const Opened<AcDbMText> text{id}) texts.push_back(text->contents());
    return texts;
}

// The points are 3 apart across and 4 up. The aligned dimension measures the straight distance, 5,
// while the one turned by a quarter takes only the upright part, 4.
TEST(Dimensions, MeasureInTheirDirection) {
    const AcDbAlignedDimension aligned({0, 0, 0}, {3, 4, 0}, {0, 5, 0}, "<>", {});
    EXPECT_DOUBLE_EQ(aligned.measurement(), 5);
    const AcDbRotatedDimension upright(std::numbers::pi / 2, {0, 0, 0}, {3, 4, 0}, {5, 0, 0}, "<>", {});
    EXPECT_DOUBLE_EQ(upright.measurement(), 4);
}

TEST(Dimensions, HavePictureAndArrowsReadyForOtherPrograms) {
    AcDbDatabase drawing;
    Opened<AcDbDimStyleTableRecord>(drawing.currentDimStyle())->setArrows("_OBLIQUE", "_OBLIQUE");
    const Opened<AcDbDimension> dimension(
        AddTo<AcDbAlignedDimension>(drawing.modelSpace(), AcGePoint3d{0, 0, 0}, AcGePoint3d{100, 0, 0},
                                    AcGePoint3d{0, 20, 0}, "a <> m", AcDbObjectId()));
    // Taken while there is no picture block yet, so the comparison below shows that making the
    // picture doesn't change the box.
    const auto before = dimension->geometricExtents();
    UpdatePictures(drawing);
    EXPECT_TRUE(drawing.blocks().has("_OBLIQUE"));
    const std::vector<AcDbObjectId> blocks = drawing.blocks().ids();
    // The picture is the newest block, added after the one for the arrows.
    const std::string name = Opened<AcDbBlockTableRecord>(blocks.back())->name();
    // The <> in the text stands for the measured length, here 100.00.
    EXPECT_EQ(TextsOfBlock(drawing, name), std::vector<std::string>{"a 100.00 m"});
    ExpectBox(*dimension, before->min.plan(), before->max.plan());

    // A change makes a new picture, and the old one goes.
    dimension->move({0, 10, 0});
    EXPECT_FALSE(drawing.blocks().has(name));
    ExpectBox(*dimension, before->min.plan() + AcGeVector2d{0, 10}, before->max.plan() + AcGeVector2d{0, 10});
    UpdatePictures(drawing);
    // The same count as before the move means that the new picture replaced the old one and no
    // block was left behind.
    EXPECT_EQ(drawing.blocks().ids().size(), blocks.size());
}

TEST(Dimensions, KeepTheirTextWhereItWasPlaced) {
    const TemporaryFolder folder;
    const std::string file = folder / "dimension.dxf";
    std::string error;
    AcDbDatabase drawing;
    const Opened<AcDbDimension> dimension(
        AddTo<AcDbRotatedDimension>(drawing.modelSpace(), 0.0, AcGePoint3d{0, 0, 0}, AcGePoint3d{100, 0, 0},
                                    AcGePoint3d{0, 20, 0}, "<>", AcDbObjectId()));
    dimension->setTextPoint({50, 40, 0});
    const double top = dimension->geometricExtents()->max.y;
    // The text is 2.5 high and centred on its point at y = 40, so its top is at 41.25, the highest
    // part of the dimension.
    EXPECT_NEAR(top, 40 + 2.5 / 2, 1e-6);
    ASSERT_TRUE(WriteDrawing(drawing, file, error)) << error;

    const auto read = ReadDrawing(file, error);
    ASSERT_TRUE(read) << error;
    const Opened<AcDbEntity> same(Opened<AcDbBlockTableRecord>(read->modelSpace())->entities().at(0),
                                  OpenMode::Write);
    // Without the move, the box could come from the picture stored in the file. A rebuilt one
    // shows that the text point itself was saved.
    same->move({0, 10, 0});  // which makes its picture anew
    EXPECT_NEAR(same->geometricExtents()->max.y, top + 10, 1e-6);
}

TEST(Hatches, AreFilledWithTheirHoles) {
    AcDbHatch hatch;
    // The bulge of 1 makes the right side a half circle of radius 5, which reaches x = 15. The
    // last point repeats the first and is left out of the stroke, hence four points.
    hatch.appendLoop({{{0, 0}, 0}, {{10, 0}, 1}, {{10, 10}, 0}, {{0, 10}, 0}, {{0, 0}, 0}});
    hatch.appendLoop({{{2, 2}, 0}, {{4, 2}, 0}, {{4, 4}, 0}});
    const Picture picture(hatch);
    ASSERT_EQ(picture.strokes().size(), 2u);
    EXPECT_TRUE(picture.strokes()[1].isFilled);
    EXPECT_EQ(picture.strokes()[0].path.size(), 4u);
    ExpectBox(hatch, {0, 0}, {15, 10});
}

// The table has a title row, a row of headings and four rows of data, 4 + 6 = 10 wide. Apart from
// the title, each text is made of its row and column, so "21" stands in row 2, column 1.
class Tables : public testing::Test {
protected:
    Tables() {
        table.setSize(6, 2);
        table.setColumnWidth(0, 4);
        table.setColumnWidth(1, 6);
        table.setTextString(0, 0, "Title");
        for (int row = 1; row < 6; ++row)
            for (int column : {0, 1}) table.setTextString(row, column, std::to_string(10 * row + column));
    }

    AcDbTable table;
};

TEST_F(Tables, GoOnBesideThemselvesUnderTheSameHeadings) {
    const double row = table.rowHeight(1);
    ExpectBox(table, {0, -6 * row}, {10, 0});
    AcDbTable::Breaks breaks;
    breaks.enabled = true;
    // The small extra keeps rounding from pushing the fourth row out. The four data rows then fill
    // two parts, 10 + 5 + 10 = 25 wide.
    breaks.height = 4 * row + 0.001;
    breaks.spacing = 5;
    breaks.repeatTop = true;
    table.setBreaks(breaks);
    // Title, headings and two rows in each part.
    ExpectBox(table, {0, -4 * row}, {25, 0});
    // No room for a single row: each part still has one.
    breaks.height = row / 2;
    table.setBreaks(breaks);
    // Title, headings and one data row make three rows in each part. Four data rows need four
    // parts with three gaps, 55 in all.
    ExpectBox(table, {0, -3 * row}, {4 * 10 + 3 * 5, 0});
}

TEST_F(Tables, ComeBackWholeFromAFileAndAsACopy) {
    AcDbDatabase drawing;
    SetCurrentDatabase(&drawing);
    // Holds a paragraph break, braces and a letter outside ASCII, which have a meaning of their
    // own in a multiline text or need care in the file.
    table.setTextString(2, 1, "a\\Pb {ž}");
    const std::unique_ptr<AcDbEntity> copy = table.clone();

    const TemporaryFolder folder;
    // AddTo takes over what it is given, so a clone goes in and the copy stays here to be
    // compared.
    const AcDbObjectId id = AddTo(drawing.modelSpace(), copy->clone());
    std::string error;
    ASSERT_TRUE(WriteDrawing(drawing, folder / "table.dxf", error)) << error;
    const auto read = ReadDrawing(folder / "table.dxf", error);
    ASSERT_TRUE(read) << error;

    for (const AcDbEntity* entity : {copy.get(), Opened<AcDbEntity>(read->getObjectId(id.handle())).get()}) {
        // The cast below is unchecked, so the exact class has to be certain first.
        ASSERT_TRUE(entity && entity->isA() == AcDbTable::desc());
        const auto& same = static_cast<const AcDbTable&>(*entity);
        ASSERT_EQ(same.numRows(), 6);
        EXPECT_EQ(same.numColumns(), 2);
        EXPECT_EQ(same.columnWidth(1), 6);
        for (int row = 0; row < 6; ++row)
            for (int column : {0, 1}) EXPECT_EQ(same.textString(row, column), table.textString(row, column));
    }
}

TEST_F(Tables, KeepTheTextsThatStayInside) {
    table.setSize(3, 3);
    EXPECT_EQ(table.textString(0, 0), "Title");
    EXPECT_EQ(table.textString(2, 1), "21");
    EXPECT_EQ(table.textString(2, 2), "");
    // Reading outside the table gives an empty text. Row 5 is gone after shrinking to three rows,
    // and the new third column starts out empty.
    EXPECT_EQ(table.textString(5, 0), "");
    // With no columns the table has no width but keeps the height of its rows.
    table.setSize(3, 0);
    ExpectBox(table, {0, -3 * table.rowHeight(0)}, {0, 0});
}

}  // namespace
