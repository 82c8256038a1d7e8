/*
 * Checks that unusual drawings are read, drawn and saved without loss or endless work. Tests of
 * the format build DXF text, pass it to DrawingReader, and most write the result to a file and
 * read it again, so reader and writer are checked together. Those about nested blocks build them
 * in memory and count the strokes that a Picture receives while a BlockBudget is alive.
 */
#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/dxf/DrawingReader.h"
#include "platform/database/entities/BlockBudget.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/tables/Group.h"
#include "platform/os/Files.h"
#include "tests/TemporaryFolder.h"
#include "tests/platform_database/Picture.h"

TEST(OddDrawings, OnlyAValueMarkedAsAnAlphaMakesALayerTransparent) {
    // The highest byte tells what the value is, the lowest holds the alpha. 33554483 is 2 *
    // 16777216 + 51, marked with 2, and 51 / 255 = 0.2; 0 and 16777216 lack that mark, so the
    // layer stays opaque.
    for (const auto& [value, alpha] : {std::pair{"0", 1.0}, {"16777216", 1.0}, {"33554483", 0.2}}) {
        const std::string text =
            std::string("0\nSECTION\n2\nTABLES\n0\nTABLE\n2\nLAYER\n0\nLAYER\n2\nA\n62\n-2147483648\n") +
            "1001\nAcCmTransparency\n1071\n" + value + "\n0\nENDTAB\n0\nENDSEC\n0\nEOF\n";
        const auto drawing = DrawingReader(text).read();
        const Opened<AcDbLayerTableRecord> layer(drawing->layers().find("A"));
        EXPECT_DOUBLE_EQ(layer->alpha(), alpha) << value;
        // -2147483648 has no positive counterpart in 32 bits, so dropping the sign can't yield a
        // colour; the layer has to end up with 255.
        EXPECT_EQ(layer->colour(), 255);
    }
}

// Some programs write layer and colour behind the marker of the entity's kind, others leave the common one
// out.
TEST(OddDrawings, EachEntityKeepsItsLayerAndColourWhereverTheyStand) {
    using Look = std::pair<std::string, int>;
    const std::vector<Look> wanted{{"kerb", 1}, {"pipe", 2}, {"kerb", 256}, {"pipe", 1}};
    const auto looksIn = [](const AcDbDatabase& drawing) {
        std::vector<Look> looks;
        for (const AcDbObjectId& id : Opened<AcDbBlockTableRecord>(drawing.modelSpace())->entities())
            looks.emplace_back(Opened<AcDbEntity>(id)->layer(), Opened<AcDbEntity>(id)->colour());
        return looks;
    };
    // Layer and colour are put between the two halves: behind the marker of the kind for LINE,
    // HATCH and LEADER, and with no AcDbEntity marker at all for LWPOLYLINE.
    const std::string kinds[][2] = {
        {"0\nLINE\n100\nAcDbEntity\n100\nAcDbLine\n", "370\n-1\n10\n0\n20\n0\n11\n9\n21\n9\n"},
        {"0\nLWPOLYLINE\n", "100\nAcDbPolyline\n90\n2\n70\n0\n10\n0\n20\n0\n10\n9\n20\n9\n"},
        {"0\nHATCH\n100\nAcDbEntity\n100\nAcDbHatch\n",
         "2\nSOLID\n70\n1\n71\n0\n91\n0\n75\n0\n76\n1\n98\n0\n"},
        {"0\nLEADER\n100\nAcDbEntity\n100\nAcDbLeader\n", "370\n-1\n76\n2\n10\n0\n20\n0\n10\n5\n20\n5\n"}};
    for (const auto& [before, behind] : kinds) {
        SCOPED_TRACE(before);
        std::string text =
            "0\nSECTION\n2\nHEADER\n9\n$ACADVER\n1\nAC1015\n0\nENDSEC\n0\nSECTION\n2\nENTITIES\n";
        for (const auto& [layer, colour] : wanted)
            text += before + "8\n" + layer + "\n62\n" + std::to_string(colour) + "\n" + behind;
        const auto drawing = DrawingReader(text + "0\nENDSEC\n0\nEOF\n").read();

        const TemporaryFolder folder;
        std::string error;
        ASSERT_TRUE(WriteDrawing(*drawing, folder / "a.dxf", error)) << error;
        EXPECT_EQ(looksIn(*ReadDrawing(folder / "a.dxf", error)), wanted);
        // What is changed since wins over what the file said.
        for (const AcDbObjectId& id : Opened<AcDbBlockTableRecord>(drawing->modelSpace())->entities())
            Opened<AcDbEntity>(id, OpenMode::Write)->setColour(3);
        ASSERT_TRUE(WriteDrawing(*drawing, folder / "a.dxf", error)) << error;
        for (const auto& [layer, colour] : looksIn(*ReadDrawing(folder / "a.dxf", error)))
            EXPECT_EQ(colour, 3);
    }
}

TEST(OddDrawings, HandlesMayHaveSixteenDigits) {
    // The line's handle has only zeros in its lower 32 bits, and all of them are above the largest
    // signed 64-bit number, so a handle cut short or read as signed would be lost. The group is
    // reached through two dictionaries.
    const std::string text =
        "0\nSECTION\n2\nENTITIES\n0\nLINE\n5\nFFFFFFFF00000000\n10\n0\n20\n0\n11\n9\n21\n9\n0\nENDSEC\n"
        "0\nSECTION\n2\nOBJECTS\n0\nDICTIONARY\n5\nD9B071D01A0AC000\n3\nACAD_GROUP\n350\nD9B071D01A0AC001\n"
        "0\nDICTIONARY\n5\nD9B071D01A0AC001\n3\nPAIR\n350\nD9B071D01A0AC002\n"
        "0\nGROUP\n5\nD9B071D01A0AC002\n340\nFFFFFFFF00000000\n0\nENDSEC\n0\nEOF\n";
    const TemporaryFolder folder;
    std::string error;
    ASSERT_TRUE(WriteDrawing(*DrawingReader(text).read(), folder / "a.dxf", error)) << error;
    const auto drawing = ReadDrawing(folder / "a.dxf", error);
    const Opened<AcDbGroup> group(drawing->getObjectId(0xD9B071D01A0AC002));
    ASSERT_TRUE(group);
    EXPECT_EQ(group->entities(), AcDbObjectIdArray{drawing->getObjectId(0xFFFFFFFF00000000)});
}

TEST(OddDrawings, AnEllipseIsFullWithinRounding) {
    // Both ends lie slightly above two pi. Taken as an angle past a full turn, they would leave a
    // tiny arc at 4,0 instead of the whole ellipse.
    for (const double end : {6.28318530718, 6.2832})
        ExpectBox(AcDbEllipse({0, 0, 0}, {4, 0, 0}, 0.5, 0, end), {-4, -2}, {4, 2});
}

TEST(OddDrawings, ReferencesShareOneBudgetButSymbolsStayWhole) {
    AcDbDatabase drawing;
    const AcDbObjectId symbol = AddBlock(drawing, "symbol");
    AddTo<AcDbLine>(symbol, AcGePoint3d{0, 0, 0}, AcGePoint3d{1, 1, 0});
    AcDbObjectId nest = symbol;
    // Each round puts ten references to the previous block into a new one, so four rounds make 10
    // * 10 * 10 * 10 = 10,000 lines out of one.
    for (const char* name : {"a", "b", "c", "d"}) {
        const AcDbObjectId outer = AddBlock(drawing, name);
        for (int i = 0; i < 10; ++i) AddTo<AcDbBlockReference>(outer, AcGePoint3d(), nest);
        nest = outer;
    }
    const AcDbBlockReference large({}, nest);
    const BlockBudget budget(60'000);
    // The same draw is repeated because what one uses is missing for the next: the first is still
    // whole, the third gets under a tenth. The budget isn't passed on; it counts while it lives.
    EXPECT_EQ(Picture(large).strokes().size(), 10'000u);
    EXPECT_LT(Picture(large).strokes().size(), 10'000u);
    EXPECT_LT(Picture(large).strokes().size(), 1000u);
    // A block without references inside is still drawn in full, however little is left.
    EXPECT_EQ(Picture(AcDbBlockReference({}, symbol)).strokes().size(), 1u);
}

TEST(OddDrawings, AFewBlocksInOneAnotherAreNoEndlessWork) {
    AcDbDatabase drawing;
    AcDbObjectId nest = AddBlock(drawing, "line");
    AddTo<AcDbLine>(nest, AcGePoint3d{0, 0, 0}, AcGePoint3d{1, 1, 0});
    for (const char* name : {"a", "b", "c", "d", "e", "f"}) {
        const AcDbObjectId outer = AddBlock(drawing, name);
        for (int i = 0; i < 10; ++i) AddTo<AcDbBlockReference>(outer, AcGePoint3d(), nest);
        nest = outer;
    }
    const BlockBudget budget(&drawing);
    EXPECT_LT(Picture(AcDbBlockReference({}, nest)).strokes().size(), 100'000u) << "of a million";
    EXPECT_TRUE(budget.isSpent());
}

TEST(OddDrawings, NoLayoutIsSavedWithoutItsBlockRecord) {
    const TemporaryFolder folder;
    AcDbDatabase sound;
    std::string text, error;
    ASSERT_TRUE(WriteDrawing(sound, folder / "a.dxf", error));
    ReadFile(folder / "a.dxf", text);
    // Only the first match is renamed, to BROKE_RECORD, with the length unchanged.
    text.replace(text.find("\nBLOCK_RECORD"), 6, "\nBROKE");
    const auto damaged = DrawingReader(text).read();
    ASSERT_TRUE(damaged && WriteDrawing(*damaged, folder / "b.dxf", error));

    const auto saved = ReadDrawing(folder / "b.dxf", error);
    ReadFile(folder / "b.dxf", text);
    DxfScanner groups(text);
    int layouts = 0;
    bool isInLayout = false;
    for (DxfItem item; groups.next(item);) {
        // A 330 also names the owner of an object, so it counts only behind the AcDbLayout marker,
        // until the next record or marker.
        if (item.code == 0 || item.code == 100) isInLayout = item.text == "AcDbLayout";
        if (item.code != 330 || !isInLayout) continue;
        ++layouts;
        EXPECT_TRUE(Opened<AcDbBlockTableRecord>(saved->getObjectId(item.handle()))) << item.text;
    }
    // Without this count the test would pass if no layout had been saved.
    EXPECT_EQ(layouts, 2);
}
