/*
 * Checks that drawings survive the way through DXF files: written by WriteDrawing, read by
 * ReadDrawing or DrawingReader, and judged by a second program as well as by the tests' own
 * comparisons. Most tests save into a temporary folder, read the file back and look at the result.
 * Files built from text stand for what others write: old releases, several code pages, damage and
 * common mistakes. The last test adds classes of its own to the class dictionary and takes them
 * out again, to see that their objects stay in the drawing meanwhile.
 */
#include "platform/database/dxf/DrawingFile.h"

#include "platform/database/dxf/DrawingReader.h"
#include "platform/database/entities/Annotations.h"
#include "platform/database/entities/Curves.h"
#include "platform/database/entities/Polylines.h"
#include "platform/os/Files.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <stdexcept>

namespace {

// Returns the id that the entity reports once it has been opened in its block. The pointer is
// taken by value, so that one to a derived class converts on the way in and ownership leaves the
// caller.
AcDbObjectId Add(const AcDbObjectId& block, std::unique_ptr<AcDbEntity> entity) {
    const Opened<AcDbEntity> added(
        Opened<AcDbBlockTableRecord>(block, OpenMode::Write)->appendEntity(entity));
    return added->objectId();
}

AcDbObjectId Add(AcDbDatabase& drawing, std::unique_ptr<AcDbEntity> entity) {
    return Add(drawing.modelSpace(), std::move(entity));
}

// Returns the id of the block definition, not of a reference to it. The tag is the same as that of
// the attribute which DrawingWithEverything hangs on its reference.
AcDbObjectId AddBlockWithAttribute(AcDbDatabase& drawing) {
    auto record = std::make_unique<AcDbBlockTableRecord>();
    record->setName("Točka");
    const AcDbObjectId block = drawing.blocks().add(std::move(record));
    Add(block, std::make_unique<AcDbCircle>(AcGePoint3d{0, 0, 0}, 0.5));
    auto definition = std::make_unique<AcDbAttributeDefinition>();
    definition->setTag("VISINA");
    definition->setTextString("0.00");
    definition->setPosition({1, 0, 0});
    Add(block, std::move(definition));
    return block;
}

// Gives the writer one entity or more of each kind used here, with a layer that is only named and
// never added, extended data, a dimension style, an attribute and a dictionary. Points are reused,
// so the solid and the face have a fourth corner that falls on the first.
std::unique_ptr<AcDbDatabase> DrawingWithEverything() {
    auto drawing = std::make_unique<AcDbDatabase>();
    const AcGePoint3d a{1, 2, 3}, b{10, 20, 30}, c{10, 2, 3};
    Add(*drawing, std::make_unique<AcDbPoint>(a));
    const Opened<AcDbLine> line(Add(*drawing, std::make_unique<AcDbLine>(a, b)), OpenMode::Write);
    line->setLayer("Os ceste");
    line->setLinetype("DASHED");
    line->setLinetypeScale(0.5);
    line->setColour(3);
    // A value in a DXF file takes one line, so the line feed can't be written as it is. It is put
    // as a sign after a caret, and the caret of the text itself has to be told from that one.
    line->setXData(ResultBuffer()
                       .add(1001, "RuviRegApp")
                       .add(1070, 1)
                       .add(1071, -70000)
                       .add(1040, 0.1)
                       .add(1010, a)
                       .add(1000, "besedilo ^ z\nvrstico"));
    Add(*drawing, std::make_unique<AcDbRay>(a, AcGeVector3d{1, 0, 0}));
    Add(*drawing, std::make_unique<AcDbXline>(a, AcGeVector3d{0, 1, 0}));
    Add(*drawing, std::make_unique<AcDbCircle>(a, 5));
    Add(*drawing, std::make_unique<AcDbArc>(a, 5, 0.5, 2));
    Add(*drawing, std::make_unique<AcDbEllipse>(a, AcGeVector3d{4, 0, 0}, 0.5, 0, 3));
    Add(*drawing, std::make_unique<AcDbSolid>(a, b, c, a));
    Add(*drawing, std::make_unique<AcDbFace>(a, b, c, a));
    Add(*drawing, std::make_unique<AcDbPolyline>(BulgePath{{{0, 0}, 0.5}, {{4, 0}, 0}, {{4, 4}, 0}}, true));
    Add(*drawing, std::make_unique<AcDb3dPolyline>(AcGePoint3dArray{a, b, c}, true));
    auto old = std::make_unique<AcDb2dPolyline>();
    old->setVertices({{a, 0.2}, {b}, {c}});
    Add(*drawing, std::move(old));
    auto text = std::make_unique<AcDbText>();
    text->setTextString("Črta ^5");
    text->setPosition(a);
    Add(*drawing, std::move(text));
    auto paragraph = std::make_unique<AcDbMText>();
    // These are 612 characters, while one group of an MTEXT holds 250, so the contents have to be
    // split over several groups and joined again.
    paragraph->setContents("Prva\\PDruga " + std::string(600, 'x'));
    paragraph->setLocation(b);
    Add(*drawing, std::move(paragraph));
    auto hatch = std::make_unique<AcDbHatch>();
    // The second number of each vertex is the bulge of the edge that starts there: the tangent of
    // a quarter of its angle. 1 makes the edge from (5, 0) to (5, 5) a half circle, 0 a straight
    // line.
    hatch->appendLoop({{{0, 0}, 0}, {{5, 0}, 1}, {{5, 5}, 0}});
    Add(*drawing, std::move(hatch));
    auto style = std::make_unique<AcDbDimStyleTableRecord>();
    style->setName("Kote");
    style->setArrows("_OBLIQUE", "_OBLIQUE");
    const AcDbObjectId styleId = drawing->dimStyles().add(std::move(style));
    Add(*drawing, std::make_unique<AcDbAlignedDimension>(a, b, c, "<>", styleId));
    // The null id leaves this dimension without a style of its own choosing, beside the one above
    // that has "Kote".
    Add(*drawing, std::make_unique<AcDbRotatedDimension>(0.0, a, b, c, "<> m", AcDbObjectId()));
    auto table = std::make_unique<AcDbTable>();
    table->setSize(3, 2);
    table->setTextString(0, 0, "Naslov");
    table->setTextString(2, 1, "12.5");
    Add(*drawing, std::move(table));

    auto reference = std::make_unique<AcDbBlockReference>(b, AddBlockWithAttribute(*drawing));
    auto attribute = std::make_unique<AcDbAttribute>();
    attribute->setTag("VISINA");
    attribute->setTextString("312.45");
    reference->appendAttribute(std::move(attribute));
    Add(*drawing, std::move(reference));

    // Opened last, but destroyed before the drawing would be if this function failed to return it:
    // the drawing is declared first and handed out by moving the pointer, which leaves the objects
    // where they are.
    const Opened<AcDbDictionary> root(drawing->namedObjectsDictionary(), OpenMode::Write);
    std::unique_ptr<AcDbObject> project = std::make_unique<AcDbDictionary>();
    root->setAt("RUVIP1", project);
    return drawing;
}

// A fatal assertion returns from this function only, so a test goes on after a failed save. It
// also needs a function that returns nothing.
void Save(AcDbDatabase& drawing, const std::string& file) {
    std::string error;
    ASSERT_TRUE(WriteDrawing(drawing, file, error)) << error;
}

// Returns a value, so it can't use a fatal assertion: a failed read is recorded and the caller
// gets a null pointer. A successful read must leave the message empty.
std::unique_ptr<AcDbDatabase> Read(const std::string& file) {
    std::string error;
    auto drawing = ReadDrawing(file, error);
    EXPECT_TRUE(drawing) << error;
    EXPECT_EQ(error, "");
    return drawing;
}

// What another program prints; see other_program.py.
std::string AskOtherProgram(const std::string& arguments) {
    // OTHER_PROGRAM is a string literal that is joined to the space at compile time. What goes to
    // the error stream is caught too, so a crash of the other program also makes the output differ
    // from the empty text that the tests expect.
    FILE* const program = popen((OTHER_PROGRAM " " + arguments + " 2>&1").c_str(), "r");
    std::string output;
    char block[4096];
    while (const std::size_t count = fread(block, 1, sizeof block, program)) output.append(block, count);
    pclose(program);
    return output;
}

TEST(DrawingFile, OtherProgramsFindNothingWrong) {
    const TemporaryFolder folder;
    const std::string file = folder / "plan.dxf";
    Save(*DrawingWithEverything(), file);
    EXPECT_EQ(AskOtherProgram("audit " + file), "");
    // The second round saves what the reader made, not what the fixture built, so a fault in
    // reading shows in the audit too. The file is read whole before Save writes over it.
    Save(*Read(file), file);
    EXPECT_EQ(AskOtherProgram("audit " + file), "");
}

TEST(DrawingFile, KeepsWhatOtherProgramsMade) {
    const TemporaryFolder theirs, ours;
    ASSERT_EQ(AskOtherProgram("make " + theirs.path()), "");
    for (const char* release : {"R12", "R2000", "R2004", "R2007", "R2010", "R2013", "R2018"}) {
        const std::string name = std::string(release) + ".dxf";
        // Both folders get the same file names, by which the comparison can pair what was made
        // with what was saved here.
        Save(*Read(theirs / name), ours / name);
    }
    EXPECT_EQ(AskOtherProgram("compare " + theirs.path() + " " + ours.path()), "");

    // What hung on erased entities goes with them.
    const auto drawing = Read(theirs / "R2018.dxf");
    for (const AcDbObjectId& id : Opened<AcDbBlockTableRecord>(drawing->modelSpace())->entities())
        Opened<AcDbEntity>(id, OpenMode::Write)->erase();
    Save(*drawing, ours / "empty.dxf");
    EXPECT_EQ(AskOtherProgram("audit " + (ours / "empty.dxf")), "");
}

TEST(DrawingFile, KeepsTheOneBeforeAndForGoodWhatAnotherProgramLeft) {
    const TemporaryFolder folder;
    const std::string file = folder / "plan.dxf", theirs = "0\nSECTION\n2\nENTITIES\n0\nENDSEC\n0\nEOF\n";
    SaveFile(file, theirs);
    std::string before;
    for (const double x : {1, 2, 3}) {
        const auto drawing = Read(file);
        Add(*drawing, std::make_unique<AcDbPoint>(AcGePoint3d{x, 0, 0}));
        // Taken after reading and before saving, so after the loop it holds what the second round
        // saved, which is what the third save moved aside.
        before = ContentOf(file);
        Save(*drawing, file);
    }
    // The copy beside the file follows each save, whereas the original stays as it was before the
    // first one: after three rounds the first holds round two, the second still the foreign text.
    EXPECT_EQ(ContentOf(folder / "plan.dxf.bak"), before);
    EXPECT_EQ(ContentOf(folder / "plan.original.dxf"), theirs);

    // The surveyor sends a new map of the same name, and the old one once more.
    const std::string newer = "999\nnewer\n" + theirs;
    for (const std::string& map : {newer, theirs}) {
        SaveFile(file, map);
        Save(*Read(file), file);
    }
    // The new map gets -2 because the plain name is taken. When the old one comes again, its
    // content is already kept under the plain name, so no -3 appears.
    EXPECT_EQ(ContentOf(folder / "plan.original.dxf"), theirs);
    EXPECT_EQ(ContentOf(folder / "plan.original-2.dxf"), newer);
    EXPECT_FALSE(FileExists(folder / "plan.original-3.dxf"));
}

TEST(DrawingFile, WhatOtherProgramsMadeGoesIntoAnotherDrawingAsABlock) {
    const TemporaryFolder folder;
    ASSERT_EQ(AskOtherProgram("make " + folder.path()), "");
    for (const std::string name : {"R12.dxf", "R2018.dxf"}) {
        SCOPED_TRACE(name);
        const auto theirs = Read(folder / name);
        AcDbDatabase ours;
        // The reference is the only entity in ours and stands at the origin, so the extents of the
        // new drawing must be those of the foreign one, seen in plan.
        Add(ours, std::make_unique<AcDbBlockReference>(AcGePoint3d(), ours.insertAsBlock("PLAN", *theirs)));
        Save(ours, folder / "ours.dxf");
        EXPECT_EQ(AskOtherProgram("audit " + (folder / "ours.dxf")), "");
        const auto again = Read(folder / "ours.dxf");
        EXPECT_TRUE(again->extents().min.plan().isEqualTo(theirs->extents().min.plan()));
        EXPECT_TRUE(again->extents().max.plan().isEqualTo(theirs->extents().max.plan()));
    }
}

// As programs of release 12 write: lines for another system, letters of a code page, no handles and no
// subclasses. The layer is only named, the block stands before the one it holds.
constexpr std::string_view OldDrawing =
    "  0\r\nSECTION\r\n  2\r\nHEADER\r\n  9\r\n$ACADVER\r\n  1\r\nAC1009\r\n  9\r\n$DWGCODEPAGE\r\n"
    "  3\r\nANSI_1250\r\n  0\r\nENDSEC\r\n"
    "  0\r\nSECTION\r\n  2\r\nBLOCKS\r\n"
    "  0\r\nBLOCK\r\n  8\r\n0\r\n  2\r\nOUTER\r\n 70\r\n0\r\n 10\r\n1.0\r\n 20\r\n2.0\r\n"
    "  0\r\nINSERT\r\n  8\r\n0\r\n  2\r\nINNER\r\n 10\r\n5.0\r\n 20\r\n5.0\r\n"
    "  0\r\nENDBLK\r\n  8\r\n0\r\n"
    "  0\r\nBLOCK\r\n  8\r\n0\r\n  2\r\nINNER\r\n 70\r\n0\r\n 10\r\n0.0\r\n 20\r\n0.0\r\n"
    "  0\r\nPOINT\r\n  8\r\n0\r\n 10\r\n0.5\r\n 20\r\n0.25\r\n  0\r\nENDBLK\r\n  8\r\n0\r\n"
    "  0\r\nENDSEC\r\n"
    "  0\r\nSECTION\r\n  2\r\nENTITIES\r\n"
    "  0\r\nTEXT\r\n  8\r\n\xC8rte\r\n 10\r\n1.5\r\n 20\r\n2.5\r\n 30\r\n3.5\r\n 40\r\n2.0\r\n"
    "  1\r\n\xC8rta \\U+0416\r\n"
    "999\r\na comment\r\n"
    "  0\r\nPOLYLINE\r\n  8\r\n0\r\n 66\r\n1\r\n 70\r\n8\r\n"
    "  0\r\nVERTEX\r\n  8\r\n0\r\n 10\r\n1.0\r\n 20\r\n2.0\r\n 30\r\n3.0\r\n 70\r\n32\r\n"
    "  0\r\nVERTEX\r\n  8\r\n0\r\n 10\r\n4.0\r\n 20\r\n5.0\r\n 30\r\n6.0\r\n 70\r\n32\r\n"
    "  0\r\nSEQEND\r\n  8\r\n0\r\n"
    "  0\r\nINSERT\r\n  8\r\n0\r\n 66\r\n1\r\n  2\r\nOUTER\r\n 10\r\n100.0\r\n 20\r\n200.0\r\n"
    "  0\r\nATTRIB\r\n  8\r\n0\r\n 10\r\n1.0\r\n 20\r\n2.0\r\n 40\r\n2.0\r\n  1\r\n12.5\r\n"
    "  2\r\nVISINA\r\n 70\r\n0\r\n  0\r\nSEQEND\r\n  8\r\n0\r\n"
    "  0\r\nENDSEC\r\n  0\r\nEOF\r\n";

// Returns the entity of class T in model space, the last one if there are several; entities of
// other classes don't open as T and are passed over. The reference outlives the Opened that found
// it and holds until the drawing is destroyed, so it mustn't be used once the drawing has been
// replaced. With none found it throws, which fails the test instead of handing out a null
// reference.
template <typename T>
const T& Only(AcDbDatabase& drawing) {
    const T* found = nullptr;
    for (const AcDbObjectId& id : Opened<AcDbBlockTableRecord>(drawing.modelSpace())->entities())
        if (const Opened<T> entity{id}) found = entity.get();
    if (!found) throw std::runtime_error("no " + T::desc()->name);
    return *found;
}

TEST(DrawingFile, ReadsTheOldestFiles) {
    const TemporaryFolder folder;
    const std::string file = folder / "old.dxf";
    SaveFile(file, OldDrawing);
    auto drawing = Read(file);
    // The first round looks at the old file itself, the second at what was saved from it, with the
    // same expectations.
    for (int round = 0; round < 2; ++round) {
        const auto& text = Only<AcDbText>(*drawing);
        // Two ways of writing letters meet in one value: the byte C8 is Č in code page 1250, and
        // \U+0416 names Ж by its number.
        EXPECT_EQ(text.textString(), "Črta Ж");
        EXPECT_EQ(text.layer(), "Črte");
        EXPECT_EQ(text.position(), AcGePoint3d(1.5, 2.5, 3.5));
        // The flag 8 on the POLYLINE makes it a 3D one, so its vertices keep their heights.
        EXPECT_EQ(Only<AcDb3dPolyline>(*drawing).vertices().at(1).position, AcGePoint3d(4, 5, 6));
        const auto& reference = Only<AcDbBlockReference>(*drawing);
        EXPECT_EQ(reference.attributes().at(0)->textString(), "12.5");
        // The base point of OUTER is subtracted on insertion. The inner point (0.5, 0.25) moves by
        // (5, 5) to (5.5, 5.25), less (1, 2) is (4.5, 3.25), and the reference at (100, 200)
        // brings it to (104.5, 203.25).
        EXPECT_EQ(Opened<AcDbBlockTableRecord>(reference.blockTableRecord())->origin(), AcGePoint2d(1, 2));
        // The point lies in the inner block, which lies in the outer one.
        EXPECT_TRUE(reference.geometricExtents()->plan().contains({104.5, 203.25}));
        Save(*drawing, file);
        EXPECT_EQ(AskOtherProgram("audit " + file), "");
        drawing = Read(file);
    }
}

TEST(DrawingFile, ReadsLettersAsTheyWereWritten) {
    // The bytes as they stand in the file, and what they must become in UTF-8.
    struct Text {
        std::string letters;
        std::string meaning;
    };
    // The texts of one case go into one file, since the encoding of one can bear on how the others
    // are read.
    struct Case {
        std::string release;
        std::string page;  // none where it is empty
        std::vector<Text> texts;
    };
    // The same bytes can mean different things: C8 8E is ČŽ in page 1250 but Ȏ in UTF-8. For
    // AC1015 the page wins, for AC1021 UTF-8 does, as DXF files are in UTF-8 from that release on.
    // Bytes such as E8 followed by "rta" aren't valid UTF-8 and can only come from a page.
    const std::vector<Case> cases{
        // In the page that the file names, or in the usual one. Some would be other letters in UTF-8.
        {"AC1009", "ANSI_1250", {{"\xC8rta", "Črta"}, {"\xC8\x8E", "ČŽ"}}},
        {"AC1015", "ANSI_1250", {{"\xC8\x8E", "ČŽ"}}},
        {"AC1015", "ANSI_1250", {{"\xE8\x9A\x9E", "čšž"}}},
        {"AC1009", "", {{"\xC8\x8E", "ČŽ"}}},
        {"AC1015", "ANSI_1252", {{"\xC4\xE8", "Äè"}, {"Gr\xFC\xDF", "Grüß"}}},
        {"AC1009", "ANSI_932", {{"\x93\xB9\x98H", "道路"}, {"\xD0\xB4", "ﾐｴ"}}},
        {"AC1015", "ANSI_932", {{"\xD0\xB4", "ﾐｴ"}}},
        // In UTF-8, whatever page is named.
        {"AC1009", "", {{"Črta š", "Črta š"}}},
        {"AC1015", "ANSI_1250", {{"Črta š", "Črta š"}}},
        {"AC1015", "ANSI_1250", {{"План", "План"}}},
        {"AC1015", "ANSI_1252", {{"ćuprija", "ćuprija"}, {"Ж", "Ж"}}},
        {"AC1015", "ANSI_932", {{"道路", "道路"}}},
        {"AC1021", "ANSI_1250", {{"ČŽ", "ČŽ"}, {"Ȏ", "Ȏ"}}},
        {"AC1032", "ANSI_1252", {{"Ж", "Ж"}}},
        // Another program has added texts in its own way.
        {"AC1009", "ANSI_1250", {{"\xC8rta", "Črta"}, {"\xC8\x8E", "ČŽ"}, {"črta", "črta"}}},
        {"AC1015", "ANSI_1252", {{"Gr\xFC\xDF", "Grüß"}, {"Grüß", "Grüß"}}},
        {"AC1015", "ANSI_932", {{"\x93\xB9\x98H", "道路"}, {"道路", "道路"}}},
        {"AC1021", "ANSI_1250", {{"ČŽ", "ČŽ"}, {"\xE8rta", "črta"}}},
    };
    for (const auto& [release, page, texts] : cases) {
        std::string file = "0\nSECTION\n2\nHEADER\n9\n$ACADVER\n1\n" + release + "\n";
        // An empty page leaves the variable out altogether, which isn't the same as naming an
        // empty one.
        if (!page.empty()) file += "9\n$DWGCODEPAGE\n3\n" + page + "\n";
        file += "0\nENDSEC\n0\nSECTION\n2\nENTITIES\n";
        for (const Text& text : texts)
            file += "0\nTEXT\n8\n0\n10\n0\n20\n0\n40\n1\n1\n" + text.letters + "\n";
        // The joined text and the reader are temporaries that last until the end of this
        // statement, so read() is called within it.
        const auto drawing = DrawingReader(file + "0\nENDSEC\n0\nEOF\n").read();
        const AcDbObjectIdArray read = Opened<AcDbBlockTableRecord>(drawing->modelSpace())->entities();
        // Fatal, because the loop below indexes read by the number of texts. The entities must
        // come in the order of the file.
        ASSERT_EQ(read.size(), texts.size());
        for (std::size_t i = 0; i < texts.size(); ++i)
            EXPECT_EQ(Opened<AcDbText>(read[i])->textString(), texts[i].meaning) << release << " " << page;
    }
}

TEST(DrawingFile, GivesBackEveryBitHandleAndReference) {
    const TemporaryFolder folder;
    AcDbDatabase drawing;
    // These need every digit: 0.1 + 0.2 isn't the double nearest to 0.3, and 5e-324 is the
    // smallest a double can hold above zero. Up to 17 significant digits are needed to get a
    // double back exactly.
    const AcGePoint3d start{0.1 + 0.2, 1e-17, 511234.123456789012}, end{1.0 / 3, -1e300, 5e-324};
    const AcDbObjectId id = Add(drawing, std::make_unique<AcDbLine>(start, end));
    // The text ends in something that begins like a \U+ code but has no hexadecimal digits after
    // it, so it must come back as plain letters.
    const ResultBuffer data = ResultBuffer()
                                  .add(1001, "App")
                                  .add(1070, -5)
                                  .add(1071, 70000)
                                  .add(1040, 0.1)
                                  .add(1010, start)
                                  .add(1000, "a^b\nc\\U+ž");
    Opened<AcDbLine>(id, OpenMode::Write)->setXData(data);
    const AcDbHandle handle = id.handle();
    drawing.setCurrentLayer(drawing.layers().find("0"));
    EXPECT_TRUE(drawing.isModified());
    // Modules speak of another ending.
    Save(drawing, folder / "plan.DWG");
    EXPECT_FALSE(drawing.isModified());

    // The drawing was saved as plan.DWG, yet the file lies under the ending dxf.
    const auto read = Read(folder / "plan.dxf");
    EXPECT_FALSE(read->isModified());
    // The line is looked up by the handle from the first drawing, so the file must carry handles
    // and not give out new ones.
    const Opened<AcDbLine> line(read->getObjectId(handle));
    ASSERT_TRUE(line);
    EXPECT_EQ(line->startPoint(), start);
    EXPECT_EQ(line->endPoint(), end);
    EXPECT_EQ(line->xData(), data);
    EXPECT_EQ(read->extents().max, drawing.extents().max);
    // A handle is never given twice, whatever became of the object that had it.
    const AcDbObjectId next = Add(*read, std::make_unique<AcDbPoint>());
    EXPECT_EQ(drawing.getObjectId(next.handle()), AcDbObjectId());
}

TEST(DrawingFile, GivesBackTheLookOfLayersAndStyles) {
    const TemporaryFolder folder;
    {
        // The scope ends this drawing before the file is read, so what is checked afterwards comes
        // from the file alone.
        AcDbDatabase drawing;
        auto layer = std::make_unique<AcDbLayerTableRecord>();
        layer->setName("Meja");
        layer->setDescription("Meja posega");
        layer->setLinetype(drawing.linetypes().find("DASHED"));
        layer->setColour(140);
        layer->setLineweight(34);  // files know certain widths only
        layer->setAlpha(0.2);
        layer->setOff(true);
        layer->setFrozen(true);
        layer->setLocked(true);
        layer->setHidden(true);
        layer->setPlottable(false);
        drawing.setCurrentLayer(drawing.layers().add(std::move(layer)));
        auto style = std::make_unique<AcDbDimStyleTableRecord>();
        style->setName("Kote");
        style->setArrows("_OBLIQUE", "");
        style->setDecimals(3);
        drawing.dimStyles().add(std::move(style));
        Save(drawing, folder / "plan.dxf");
    }
    const auto drawing = Read(folder / "plan.dxf");
    const Opened<AcDbLayerTableRecord> layer(drawing->layers().find("MEJA"));
    EXPECT_EQ(drawing->currentLayer(), layer->objectId());
    EXPECT_EQ(layer->description(), "Meja posega");
    EXPECT_EQ(layer->linetype(), drawing->linetypes().find("DASHED"));
    EXPECT_EQ(layer->colour(), 140);
    // The 34 set above isn't among the widths that a file can hold, and 35 is the nearest that is.
    EXPECT_EQ(layer->lineweight(), 35);
    // The tolerance is one step in 255, which leaves room for a value kept in a single byte.
    EXPECT_NEAR(layer->alpha(), 0.2, 1 / 255.0);
    EXPECT_TRUE(layer->isOff() && layer->isFrozen() && layer->isLocked() && layer->isHidden());
    // Frozen and frozen in new viewports are separate marks, so setting the first mustn't set the
    // second.
    EXPECT_FALSE(layer->isPlottable() || layer->isFrozenInNewViewports());
    const Opened<AcDbDimStyleTableRecord> style(drawing->dimStyles().find("Kote"));
    EXPECT_EQ(style->firstArrow(), "_OBLIQUE");
    EXPECT_EQ(style->secondArrow(), "");
    EXPECT_EQ(style->decimals(), 3);
}

TEST(DrawingFile, SaysWhereAFileIsDamaged) {
    const TemporaryFolder folder;
    const std::string file = folder / "plan.dxf";
    const std::string sound = "0\nSECTION\n2\nENTITIES\n0\nPOINT\n10\n1.0\n20\n2.0\n0\nENDSEC\n0\nEOF\n";
    // Saves the text, expects it to be refused with a message that names the file, and returns the
    // message for the check of the line number.
    const auto errorOf = [&](const std::string& text) {
        SaveFile(file, text);
        std::string error;
        EXPECT_FALSE(ReadDrawing(file, error)) << text;
        EXPECT_NE(error.find(file), std::string::npos);
        return error;
    };
    std::string wrong = sound;
    wrong.replace(wrong.find("20"), 2, "2O");
    EXPECT_NE(errorOf(wrong).find("line 9"), std::string::npos);
    wrong = sound;
    wrong.replace(wrong.find("1.0"), 3, "1O0.5");  // which isn't 1
    EXPECT_NE(errorOf(wrong).find("line 8"), std::string::npos);
    EXPECT_NE(errorOf(sound.substr(0, sound.find("20"))).find("line 8"), std::string::npos);
    EXPECT_NE(errorOf("").find("line 0"), std::string::npos);
    EXPECT_NE(errorOf("AC1032\0binary").find("line 1"), std::string::npos);

    std::string error;
    EXPECT_FALSE(ReadDrawing(folder / "none.dxf", error));
    EXPECT_NE(error.find("none.dxf"), std::string::npos);
}

TEST(DrawingFile, MendsWhatOtherProgramsGetWrong) {
    const TemporaryFolder folder;
    const std::string file = folder / "plan.dxf";
    // The header ends twice, a table stands twice, and a layout doesn't say which dictionary holds it.
    SaveFile(file,
             "0\nSECTION\n2\nHEADER\n9\n$ACADVER\n1\nAC1015\n0\nENDSEC\n9\n$DIMASZ\n40\n2.5\n0\nENDSEC\n"
             "0\nSECTION\n2\nTABLES\n0\nTABLE\n2\nLAYER\n0\nLAYER\n2\nOs\n0\nENDTAB\n"
             "0\nTABLE\n2\nLAYER\n0\nLAYER\n2\nMeja\n0\nENDTAB\n"
             "0\nTABLE\n2\nBLOCK_RECORD\n0\nBLOCK_RECORD\n5\n1F\n2\n*Model_Space\n340\n22\n0\nENDTAB\n"
             "0\nENDSEC\n"
             "0\nSECTION\n2\nOBJECTS\n0\nDICTIONARY\n5\nC\n3\nACAD_LAYOUT\n350\n1A\n"
             "0\nDICTIONARY\n5\n1A\n3\nModel\n350\n22\n"
             "0\nLAYOUT\n5\n22\n100\nAcDbPlotSettings\n1\n\n100\nAcDbLayout\n1\nModel\n71\n0\n330\n1F\n"
             "0\nENDSEC\n0\nEOF\n");
    // What was read is saved and audited first; only then are the layers looked up, as both tables
    // must have been merged into one in the saved file too.
    Save(*Read(file), file);
    EXPECT_EQ(AskOtherProgram("audit " + file), "");
    const auto drawing = Read(file);
    EXPECT_TRUE(drawing->layers().has("Os") && drawing->layers().has("Meja"));
}

// Whatever befalls a file: a message or a drawing that can be saved.
TEST(DrawingFile, SurvivesEveryCutAndEveryChange) {
    const TemporaryFolder folder;
    // The reader must give a drawing or a message. A drawing also goes through the writer, since
    // what a damaged file left half done may show only there.
    const auto open = [&](std::string_view text) {
        DrawingReader reader(text);
        const auto drawing = reader.read();
        EXPECT_TRUE(drawing || !reader.error().empty());
        std::string error;
        if (drawing) WriteDrawing(*drawing, folder / "copy.dxf", error);
    };
    for (std::size_t size = 0; size < OldDrawing.size(); ++size) open(OldDrawing.substr(0, size));
    std::string changed(OldDrawing);
    for (std::size_t i = 0; i < changed.size(); ++i) {
        const char sound = changed[i];
        // A digit can turn one group code into another, a line feed shifts the pairing of codes
        // and values from there on, and FF occurs in no valid UTF-8.
        for (const char byte : {'0', '9', '\n', '\xFF'}) {
            changed[i] = byte;
            open(changed);
        }
        // Put back before the next position, so that only one byte is wrong at a time.
        changed[i] = sound;
    }
}

// What a module brings: an entity of its own, and an object whose data no group of a drawing file holds.
class Peg : public AcDbPoint {
public:
    using AcDbPoint::AcDbPoint;
    // Null until LoadModule sets it, and set anew by each load, because UnloadModule takes the
    // class it points at out of the dictionary. isA() relies on it, so an object needs the module
    // loaded.
    inline static const AcRxClass* description = nullptr;
    static const AcRxClass* desc() { return description; }
    const AcRxClass* isA() const override { return description; }
};

// Holds a text and a soft pointer to a Peg. The pointer doesn't own the Peg, but it has to lead to
// the same entity after the drawing has been read again.
class Notebook : public AcDbObject {
public:
    inline static const AcRxClass* description = nullptr;
    static const AcRxClass* desc() { return description; }
    const AcRxClass* isA() const override { return description; }
    bool needsBinaryRecord() const override { return true; }

    // The base class writes first, then the text, then the pointer. dwgInFields must read in just
    // this order, with the same code page and limit, or every later field is read from the wrong
    // place.
    ErrorStatus dwgOutFields(AcDbDwgFiler& filer) const override {
        AcDbObject::dwgOutFields(filer);
        filer.out().Text(text, CodePage::Utf8, 10000);
        filer.writeSoftPointerId(peg);
        return filer.filerStatus();
    }
    ErrorStatus dwgInFields(AcDbDwgFiler& filer) override {
        AcDbObject::dwgInFields(filer);
        text = filer.in().Text(CodePage::Utf8, 10000);
        peg = filer.readSoftPointerId();
        return filer.filerStatus();
    }

    std::string text;
    AcDbObjectId peg;
};

// Both classes are added under the names of their parents before the hierarchy is rebuilt once for
// the two. The descriptions must be set before an object of either class is made.
void LoadModule() {
    AcRxClassDictionary& classes = GetClassDictionary();
    Peg::description = classes.add(HostClass<Peg>("TestPeg", nullptr, "TEST_PEG", "Test"), "AcDbPoint");
    Notebook::description =
        classes.add(HostClass<Notebook>("TestNotebook", nullptr, "TEST_NOTEBOOK", "Test"), "AcDbObject");
    classes.rebuildHierarchy();
}

// Objects of these classes must be closed before this is called, as the test does with its
// notebook.
void UnloadModule() {
    AcRxClassDictionary& classes = GetClassDictionary();
    classes.remove(Peg::description);
    classes.remove(Notebook::description);
    classes.rebuildHierarchy();
}

TEST(DrawingFile, ObjectsOfAModuleOutliveItInTheDrawing) {
    const TemporaryFolder folder;
    const std::string file = folder / "plan.dxf";
    // 302 bytes in UTF-8, so the length doesn't fit in one byte, and the last letter takes two.
    const std::string text = std::string(300, 'x') + "ž";
    LoadModule();
    {
        AcDbDatabase drawing;
        auto notebook = std::make_unique<Notebook>();
        notebook->text = text;
        notebook->peg = Add(drawing, std::make_unique<Peg>(AcGePoint3d{1, 2, 3}));
        // setAt takes a pointer to the base class by reference, so the notebook is first moved
        // into one.
        std::unique_ptr<AcDbObject> object = std::move(notebook);
        Opened<AcDbDictionary>(drawing.namedObjectsDictionary())->setAt("NOTES", object);
        Save(drawing, file);
    }
    UnloadModule();

    // Opened and saved where nobody knows the classes, here and by another program.
    auto drawing = Read(file);
    Save(*drawing, file);
    EXPECT_EQ(AskOtherProgram("audit " + file + " save"), "");
    drawing = Read(file);
    const AcDbObjectId id = Opened<AcDbDictionary>(drawing->namedObjectsDictionary())->getAt("NOTES");
    // Without the module the notebook opens as a plain AcDbObject. Its data must be kept all the
    // same, as the loop below gets it back.
    EXPECT_EQ(Opened<AcDbObject>(id)->isA(), AcDbObject::desc());

    // The id was taken before the module came, and it must open as a Notebook after each load. The
    // second round shows that unloading loses nothing.
    for (int round = 0; round < 2; ++round) {
        LoadModule();
        Opened<Notebook> notebook(id);
        ASSERT_TRUE(notebook);
        EXPECT_EQ(notebook->text, text);
        EXPECT_EQ(Only<Peg>(*drawing).position(), AcGePoint3d(1, 2, 3));
        // The pointer kept in the notebook's own data must lead to the Peg of this drawing, not to
        // an id of the one first saved.
        EXPECT_EQ(Only<Peg>(*drawing).objectId(), notebook->peg);
        // Loading a module turns the objects into its classes, which doesn't count as a change by
        // the user.
        EXPECT_FALSE(drawing->isModified());
        // Closed by hand because the module goes at the end of this round, before notebook would
        // be destroyed.
        notebook.close();
        UnloadModule();
    }
}

}  // namespace
