#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/dxf/DrawingReader.h"
#include "platform/database/entities/BlockBudget.h"
#include "platform/database/entities/Blocks.h"
#include "platform/database/entities/Curves.h"
#include "platform/os/Files.h"
#include "tests/TemporaryFolder.h"
#include "tests/platform_database/Picture.h"

TEST(OddDrawings, OnlyAValueMarkedAsAnAlphaMakesALayerTransparent) {
    for (const auto& [value, alpha] : {std::pair{"0", 1.0}, {"16777216", 1.0}, {"33554483", 0.2}}) {
        const std::string text =
            std::string("0\nSECTION\n2\nTABLES\n0\nTABLE\n2\nLAYER\n0\nLAYER\n2\nA\n62\n-2147483648\n") +
            "1001\nAcCmTransparency\n1071\n" + value + "\n0\nENDTAB\n0\nENDSEC\n0\nEOF\n";
        const auto drawing = DrawingReader(text).read();
        const Opened<AcDbLayerTableRecord> layer(drawing->layers().find("A"));
        EXPECT_DOUBLE_EQ(layer->alpha(), alpha) << value;
        EXPECT_EQ(layer->colour(), 255);
    }
}

TEST(OddDrawings, AnEllipseIsFullWithinRounding) {
    for (const double end : {6.28318530718, 6.2832})
        ExpectBox(AcDbEllipse({0, 0, 0}, {4, 0, 0}, 0.5, 0, end), {-4, -2}, {4, 2});
}

TEST(OddDrawings, ReferencesShareOneBudgetButSymbolsStayWhole) {
    AcDbDatabase drawing;
    const AcDbObjectId symbol = AddBlock(drawing, "symbol");
    AddTo<AcDbLine>(symbol, AcGePoint3d{0, 0, 0}, AcGePoint3d{1, 1, 0});
    AcDbObjectId nest = symbol;
    for (const char* name : {"a", "b", "c", "d"}) {
        const AcDbObjectId outer = AddBlock(drawing, name);
        for (int i = 0; i < 10; ++i) AddTo<AcDbBlockReference>(outer, AcGePoint3d(), nest);
        nest = outer;
    }
    const AcDbBlockReference large({}, nest);
    const BlockBudget budget(60'000);
    EXPECT_EQ(Picture(large).strokes().size(), 10'000u);
    EXPECT_LT(Picture(large).strokes().size(), 10'000u);
    EXPECT_LT(Picture(large).strokes().size(), 1000u);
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
    text.replace(text.find("\nBLOCK_RECORD"), 6, "\nBROKE");
    const auto damaged = DrawingReader(text).read();
    ASSERT_TRUE(damaged && WriteDrawing(*damaged, folder / "b.dxf", error));

    const auto saved = ReadDrawing(folder / "b.dxf", error);
    ReadFile(folder / "b.dxf", text);
    DxfScanner groups(text);
    int layouts = 0;
    bool isInLayout = false;
    for (DxfItem item; groups.next(item);) {
        if (item.code == 0 || item.code == 100) isInLayout = item.text == "AcDbLayout";
        if (item.code != 330 || !isInLayout) continue;
        ++layouts;
        EXPECT_TRUE(Opened<AcDbBlockTableRecord>(saved->getObjectId(item.handle()))) << item.text;
    }
    EXPECT_EQ(layouts, 2);
}
