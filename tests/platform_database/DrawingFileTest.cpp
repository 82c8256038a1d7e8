#include "platform/database/DrawingFile.h"

#include "platform/database/Annotations.h"
#include "platform/database/Curves.h"
#include "platform/database/Polylines.h"
#include "platform/os/Files.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

namespace {

// A file of its own for each test.
std::string TestFile(std::string_view ending = ".dxf") {
    const auto* const test = testing::UnitTest::GetInstance()->current_test_info();
    return testing::TempDir() + test->test_suite_name() + "_" + test->name() + std::string(ending);
}

AcDbObjectId Add(const AcDbObjectId& block, std::unique_ptr<AcDbEntity> entity) {
    const Opened<AcDbEntity> added(
        Opened<AcDbBlockTableRecord>(block, OpenMode::Write)->appendEntity(entity));
    return added->objectId();
}

AcDbObjectId Add(AcDbDatabase& drawing, std::unique_ptr<AcDbEntity> entity) {
    return Add(drawing.modelSpace(), std::move(entity));
}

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

std::unique_ptr<AcDbDatabase> DrawingWithEverything() {
    auto drawing = std::make_unique<AcDbDatabase>();
    const AcGePoint3d a{1, 2, 3}, b{10, 20, 30}, c{10, 2, 3};
    Add(*drawing, std::make_unique<AcDbPoint>(a));
    const Opened<AcDbLine> line(Add(*drawing, std::make_unique<AcDbLine>(a, b)), OpenMode::Write);
    line->setLayer("Os ceste");
    line->setLinetype("DASHED");
    line->setLinetypeScale(0.5);
    line->setColour(3);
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
    paragraph->setContents("Prva\\PDruga " + std::string(600, 'x'));
    paragraph->setLocation(b);
    Add(*drawing, std::move(paragraph));
    auto hatch = std::make_unique<AcDbHatch>();
    hatch->appendLoop({{{0, 0}, 0}, {{5, 0}, 1}, {{5, 5}, 0}});
    Add(*drawing, std::move(hatch));
    auto style = std::make_unique<AcDbDimStyleTableRecord>();
    style->setName("Kote");
    style->setArrows("_OBLIQUE", "_OBLIQUE");
    const AcDbObjectId styleId = drawing->dimStyles().add(std::move(style));
    Add(*drawing, std::make_unique<AcDbAlignedDimension>(a, b, c, "<>", styleId));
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

    const Opened<AcDbDictionary> root(drawing->namedObjectsDictionary(), OpenMode::Write);
    std::unique_ptr<AcDbObject> project = std::make_unique<AcDbDictionary>();
    root->setAt("RUVIP1", project);
    return drawing;
}

void Save(AcDbDatabase& drawing, const std::string& file) {
    std::string error;
    ASSERT_TRUE(WriteDrawing(drawing, file, error)) << error;
}

std::unique_ptr<AcDbDatabase> Read(const std::string& file) {
    std::string error;
    auto drawing = ReadDrawing(file, error);
    EXPECT_TRUE(drawing) << error;
    EXPECT_EQ(error, "");
    return drawing;
}

// What another program finds wrong with a file; empty for a sound one. It may save it too.
std::string Audit(const std::string& file, bool saves = false) {
    const std::string script = TestFile(".py"), findings = TestFile(".txt");
    SaveFile(script, R"(
import sys, ezdxf
doc = ezdxf.readfile(sys.argv[1])
audit = doc.audit()
with open(sys.argv[2], 'w') as out:
    for entry in audit.errors + audit.fixes: print(entry.code, entry.message, file=out)
if len(sys.argv) > 3: doc.save()
)");
    const std::string command =
        "/usr/bin/python3 " + script + " " + file + " " + findings + (saves ? " save" : "");
    if (std::system(command.c_str()) != 0) return "can't be read";
    std::string text;
    ReadFile(findings, text);
    return text;
}

TEST(DrawingFile, OtherProgramsFindNothingWrong) {
    const std::string file = TestFile();
    Save(*DrawingWithEverything(), file);
    EXPECT_EQ(Audit(file), "");
    Save(*Read(file), file);
    EXPECT_EQ(Audit(file), "");
}

// An object of a module, whose data no group of a drawing file holds.
class Notebook : public AcDbObject {
public:
    static void Load() {
        AcRxClass description;
        description.name = "TestNotebook";
        description.dxfName = "TEST_NOTEBOOK";
        description.application = "Test";
        description.create = []() -> std::unique_ptr<AcDbObject> { return std::make_unique<Notebook>(); };
        s_description = GetClassDictionary().add(description, "AcDbObject");
        GetClassDictionary().rebuildHierarchy();
    }
    static void Unload() {
        GetClassDictionary().remove(s_description);
        GetClassDictionary().rebuildHierarchy();
    }
    static const AcRxClass* desc() { return s_description; }
    const AcRxClass* isA() const override { return desc(); }
    bool needsBinaryRecord() const override { return true; }

    ErrorStatus dwgOutFields(AcDbDwgFiler& filer) const override {
        AcDbObject::dwgOutFields(filer);
        filer.out().Text(text, CodePage::Utf8, 10000);
        filer.writeSoftPointerId(entity);
        return filer.filerStatus();
    }
    ErrorStatus dwgInFields(AcDbDwgFiler& filer) override {
        AcDbObject::dwgInFields(filer);
        text = filer.in().Text(CodePage::Utf8, 10000);
        entity = filer.readSoftPointerId();
        return filer.filerStatus();
    }

    std::string text;
    AcDbObjectId entity;

private:
    inline static const AcRxClass* s_description = nullptr;
};

TEST(DrawingFile, ObjectsOfAModuleOutliveItInTheDrawing) {
    const std::string file = TestFile();
    Notebook::Load();
    {
        AcDbDatabase drawing;
        auto notebook = std::make_unique<Notebook>();
        notebook->text = std::string(300, 'x') + "ž";
        notebook->entity = Add(drawing, std::make_unique<AcDbPoint>());
        std::unique_ptr<AcDbObject> object = std::move(notebook);
        Opened<AcDbDictionary>(drawing.namedObjectsDictionary())->setAt("NOTES", object);
        Save(drawing, file);
    }
    Notebook::Unload();

    // Opened and saved where nobody knows the class, here and by another program.
    auto drawing = Read(file);
    Save(*drawing, file);
    EXPECT_EQ(Audit(file, true), "");
    drawing = Read(file);
    const AcDbObjectId id = Opened<AcDbDictionary>(drawing->namedObjectsDictionary())->getAt("NOTES");
    EXPECT_EQ(Opened<AcDbObject>(id)->isA(), AcDbObject::desc());

    for (int round = 0; round < 2; ++round) {
        Notebook::Load();
        Opened<Notebook> notebook(id);
        ASSERT_TRUE(notebook);
        EXPECT_EQ(notebook->text, std::string(300, 'x') + "ž");
        EXPECT_TRUE(Opened<AcDbPoint>(notebook->entity));
        EXPECT_FALSE(drawing->isModified());
        notebook.close();
        Notebook::Unload();
    }
}

}  // namespace
