/*
 * Draws pictures inside object groups and checks that a later drawing of the same picture finds
 * and erases exactly the old one. A group is named by a project and a few numbers; its guard opens
 * it, what is drawn meanwhile is recorded in it, and the end of the guard returns to the group
 * around it. The records are stored in the drawing, in a dictionary for each project, so the tests
 * follow them through saving, undo, closing and damaged files. Others pin down the stored bytes
 * and the numbering of projects.
 */
#include "host/drawing/ObjectGroup.h"

#include "host/drawing/DrawingTable.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/stored/DrawingProjects.h"
#include "host/stored/GroupEntities.h"
#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Curves.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

using namespace std::string_view_literals;

namespace {

class ObjectGroups : public testing::Test {
protected:
    // Groups and the list of projects are stored as objects of these classes, which must be
    // registered before a group is opened or a drawing with groups is read.
    ObjectGroups() {
        Ruvi_AcListObjects::rxInit();
        Ruvi_AcListProjects::rxInit();
    }

    void DrawLines(int count) {
        for (int i = 0; i < count; ++i)
            EXPECT_TRUE(GetGraphicalInterface().AddLine({double(i), 0, 0}, {double(i), 5, 0}, "ROAD", 3, ""));
    }
    // What a design object does whenever it has changed.
    void DrawRoad(int lines) {
        c_ObjectGroupGuard group("Road A", 3, 12, 0);
        group.EraseGroup();
        DrawLines(lines);
    }
    void SaveAndReopen() {
        std::string error;
        ASSERT_TRUE(GetDocumentManager().saveDrawing(folder / "road.dwg", error)) << error;
        host.OpenNewDrawing();
        ASSERT_TRUE(GetDocumentManager().openDrawing(folder / "road.dwg", error)) << error;
    }
    std::size_t CountLines() { return host.All<AcDbLine>().size(); }

    TestHost host;
    TemporaryFolder folder;
};

TEST_F(ObjectGroups, APictureDrawnAgainReplacesTheOldOne) {
    host.Add(AcDbLine({0, 0, 0}, {9, 9, 0}));  // the user's own
    DrawRoad(3);
    DrawRoad(2);
    EXPECT_EQ(CountLines(), 3u);
    // Index 0 is the user's line, so this erases one of the road's. The group still names it, and
    // that must disturb neither saving nor the next drawing.
    GetGraphicalInterface().EraseEntity(host.All<AcDbLine>()[1]->objectId());
    SaveAndReopen();
    DrawRoad(4);
    EXPECT_EQ(CountLines(), 5u);

    // More than older releases could count, as the triangles of a terrain are.
    DrawRoad(40000);
    SaveAndReopen();
    DrawRoad(1);
    EXPECT_EQ(CountLines(), 2u);
    EXPECT_EQ(host.All<AcDbLine>()[0]->endPoint(), AcGePoint3d(9, 9, 0));
}

TEST_F(ObjectGroups, APictureThatUndoBroughtBackIsReplacedWhole) {
    DrawRoad(3);
    {
        // The lock makes everything up to the end of its scope one action, which a single "u"
        // takes back.
        const DocumentLock action;
        DrawRoad(2);
    }
    host.Type("u");
    EXPECT_EQ(CountLines(), 3u);
    host.Type("redo");
    EXPECT_EQ(CountLines(), 2u);
    host.Type("u");
    SaveAndReopen();
    EXPECT_EQ(CountLines(), 3u);
    // Undo has to bring back the group's list together with its lines. With the list of the 2
    // later lines, the 3 old ones would stay beside the new one.
    DrawRoad(1);
    EXPECT_EQ(CountLines(), 1u);
}

// As the post of a traffic sign, which is a block of the picture's own.
TEST_F(ObjectGroups, ABlockThatUndoBroughtBackIsWhole) {
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    AcDbObjectId block, reference;
    drawing.CreateBlockDefinition("POST", block, false, nullptr);
    c_ObjectGroupGuard group("Road A", 3, 12, 0);
    EXPECT_TRUE(drawing.AddLineToBlock(block, {0, 0, 0}, {0, 2, 0}, "ROAD", 3, ""));
    EXPECT_TRUE(
        drawing.InsertBlockRefWithAttributes(block, reference, {5, 0, 0}, 0, 1, "ROAD", {}, {}, {}, 3));
    {
        const DocumentLock action;
        group.EraseGroup();
    }
    EXPECT_FALSE(Opened<AcDbBlockReference>(reference));
    host.Type("u");
    // The reference stands at (5, 0) and the block's line rises to 2, so these extents show that
    // the line inside the block has come back as well as the reference.
    EXPECT_EQ(host.Only<AcDbBlockReference>().geometricExtents()->max, AcGePoint3d(5, 2, 0));
}

TEST_F(ObjectGroups, APictureOfWhatHasChangedSinceDoesNotComeBack) {
    const auto draw = [this](int lines) {
        const DocumentLock action;
        DrawRoad(lines);
    };
    draw(3);
    draw(2);
    host.Type("u");
    EXPECT_EQ(CountLines(), 3u);
    // From here on the pictures drawn earlier no longer match the data. Undoing the next drawing
    // therefore leaves its 1 line instead of bringing back the 3. That line is up to date itself,
    // so it does return when the drawing of 4 is undone.
    NoteModuleDataChanged();
    draw(1);
    host.Type("u");
    EXPECT_EQ(CountLines(), 1u);
    draw(4);
    host.Type("u");
    EXPECT_EQ(CountLines(), 1u);
}

TEST_F(ObjectGroups, OneWithinAnotherTakesOnlyWhatIsDrawnInIt) {
    c_ObjectArxGraphInt& graphics = GetGraphicalInterface();
    // Counts a group's lines by erasing them, so it gives the full number only once for a group.
    const auto countOf = [&](int kind) {
        const c_ObjectGroupGuard group("Road A", kind, 1, 0);
        const std::size_t before = CountLines();
        graphics.EraseObjectGroup();
        return before - CountLines();
    };
    {
        const c_ObjectGroupGuard plan("Road A", 1, 1, 0);
        DrawLines(1);
        {
            const c_ObjectGroupGuard profile("Road A", 2, 1, 0);
            DrawLines(3);
            graphics.SetObjectGroupXData(ResultBuffer().add(1001, "RuviRegApp").add(1071, 7));
        }
        // The data was attached while the profile was the innermost group, so the plan around it
        // has none.
        EXPECT_TRUE(graphics.GetObjectGroupXData("RuviRegApp").empty());
        DrawLines(1);
    }
    DrawLines(1);
    {
        const c_ObjectGroupGuard profile("Road A", 2, 1, 0);
        EXPECT_EQ(graphics.GetObjectGroupXData("RuviRegApp")[1].integer(), 7);
    }
    ASSERT_TRUE(graphics.BeginObjectGroup5("Road A", 1, 1, 0, 0, 0));
    graphics.EraseObjectGroup();  // a longer key is another group
    graphics.EndObjectGroup();
    EXPECT_EQ(countOf(1), 2u);
    EXPECT_EQ(countOf(2), 3u);
    // The line drawn after both guards had ended belongs to no group and is the one left over.
    EXPECT_EQ(CountLines(), 1u);
}

TEST_F(ObjectGroups, AGroupEndsWithItsDrawing) {
    c_ObjectArxGraphInt& graphics = GetGraphicalInterface();
    {
        const c_ObjectGroupGuard outer("Road A", 1, 1, 0);
        DrawLines(1);
        GetDocumentManager().closeDrawing();
        {
            c_ObjectGroupGuard inner("Road A", 2, 1, 0);
            // Without a drawing there is nothing to erase from; the guard can still be made and
            // destroyed.
            EXPECT_FALSE(inner.EraseGroup());
        }
        EXPECT_FALSE(graphics.AddLine({0, 0, 0}, {1, 1, 0}, "", 1, ""));
        host.OpenNewDrawing();
        DrawLines(1);
        // The outer guard is still alive, but its group ended with the old drawing. The line in
        // the new one belongs to no group and must survive this call, and the project isn't
        // carried over either.
        graphics.EraseObjectGroup();
    }
    EXPECT_EQ(CountLines(), 1u);
    EXPECT_EQ(FindProjectIndex("Road A"), 0);
}

TEST_F(ObjectGroups, EachProjectHasItsOwn) {
    // Indexes begin at 1, and 0 stands for a project that isn't there. Unlike layer names, these
    // are told apart by case, so "A" and "a" are two projects.
    EXPECT_EQ(FindProjectIndex("A"), 0);
    EXPECT_EQ(GetProjectIndexOrAdd("A"), 1);
    EXPECT_EQ(GetProjectIndexOrAdd("a"), 2);
    EXPECT_EQ(GetProjectIndexOrAdd("Železnica"), 3);
    EXPECT_EQ(GetProjectIndexOrAdd("A"), 1);
    SaveAndReopen();
    EXPECT_EQ(GetProjectIndexOrAdd("New"), 4);
    std::string name;
    EXPECT_TRUE(GetProjectNameByIndex(3, name));
    // A failed lookup leaves the string alone, which is why the name found before is still in it.
    EXPECT_FALSE(GetProjectNameByIndex(7, name));
    EXPECT_EQ(name, "Železnica");

    {
        const c_ObjectGroupGuard group("A", 3, 12, -1);
        DrawLines(1);
    }
    const Opened<AcDbDictionary> root(host.Database().namedObjectsDictionary());
    // The dictionary is named after the project's index and its entries after the group's numbers,
    // joined by underscores with the sign kept. Drawings already saved are found by these names,
    // so they can't change freely.
    const Opened<AcDbDictionary> project(root->getAt("RUVIP1"));
    ASSERT_TRUE(project);
    EXPECT_TRUE(Opened<Ruvi_AcListObjects>(project->getAt("3_12_-1")));
}

// Whatever a damaged drawing names in the place of a group, its dictionary or an entity: drawing the picture
// again takes away nothing that others need.
TEST_F(ObjectGroups, LeaveADamagedDrawingWhole) {
    std::string error, saved;
    const auto drawAndSave = [&](const char* file) {
        DrawRoad(1);
        // Opens the road's group again, so that the table is recorded in it beside the line; that
        // makes the count of 2 searched for below.
        const c_ObjectGroupGuard group("Road A", 3, 12, 0);
        CreateTableStyle("IXO", 4, 7);
        c_Table table;
        table.Fill("IXO", {{"Title"}, {"Point"}, {"1"}});
        EXPECT_TRUE(table.AppendTable("", ColourByLayer, {}));
        EXPECT_TRUE(WriteDrawing(host.Database(), folder / file, error)) << error;
    };
    // Gives the place and length of the line that follows the given text, which has to occur in
    // the saved file.
    const auto valueAfter = [&](const std::string& before) {
        const std::size_t place = saved.find(before) + before.size();
        return std::pair(place, saved.find('\n', place) - place);
    };
    drawAndSave("sound.dxf");
    ReadFile(folder / "sound.dxf", saved);

    // Starts from the sound file each time, so a drawing has one damaged value only. Drawing and
    // saving once more must then succeed.
    const auto change = [&](const std::string& before, const std::string& value) {
        const auto [place, length] = valueAfter(before);
        SaveFile(folder / "damaged.dxf", std::string(saved).replace(place, length, value));
        ASSERT_TRUE(GetDocumentManager().openDrawing(folder / "damaged.dxf", error)) << error;
        drawAndSave("again.dxf");
    };
    // The table's block now seems to be model space itself, which must not be erased along with
    // the table.
    change("\nAcDbBlockReference\n2\n", "*Model_Space");
    // Takes the handle of the first object of a kind and puts it where the project's dictionary,
    // the table styles or the group's first entity is named: 6 kinds in 3 places, 18 damaged
    // drawings.
    for (const std::string kind : {"BLOCK_RECORD", "BLOCK", "ENDBLK", "LAYER", "LAYOUT", "LINE"}) {
        const auto [place, length] = valueAfter("\n0\n" + kind + "\n5\n");
        for (const char* reference :
             {"\nRUVIP1\n350\n", "\nACAD_TABLESTYLE\n350\n", "\nRuvi_AcListObjects\n70\n2\n330\n"})
            change(reference, saved.substr(place, length));
    }
}

// Writes an object's binary record and reads it into a new one.
template <typename T>
std::unique_ptr<T> Refile(const T& object, AcDbDatabase& drawing, std::string& record) {
    RecordWriter out;
    AcDbDwgFiler writer(AcDbDwgFiler::Type::Copy, drawing, out);
    EXPECT_EQ(object.dwgOutFields(writer), ErrorStatus::eOk);
    record = out.Data();
    RecordReader in(record);
    AcDbDwgFiler reader(AcDbDwgFiler::Type::Copy, drawing, in);
    auto read = std::make_unique<T>();
    EXPECT_EQ(read->dwgInFields(reader), ErrorStatus::eOk);
    return read;
}

TEST_F(ObjectGroups, BinaryRecordsAreThoseOfOlderReleases) {
    Ruvi_AcListProjects projects;
    std::string key, record;
    projects.AddProject("A", "", key);
    projects.AddProject("Č", "", key);
    int index = 0;
    EXPECT_TRUE(Refile(projects, host.Database(), record)->FindIndexByName("Č", index));
    EXPECT_EQ(index, 2);
    // The counter in four bytes and the number of projects in two, lowest byte first, then key,
    // name and an empty text for each project, with their lengths in front. Lengths count bytes,
    // so "Č" has 2 in UTF-8. The sv suffix keeps the zeros inside the literal.
    EXPECT_EQ(record,
              "\2\0\0\0\2\0"
              "\6\0\0\0RUVIP1\1\0\0\0A\0\0\0\0"
              "\6\0\0\0RUVIP2\2\0\0\0Č\0\0\0\0"sv);

    DrawLines(1);
    const AcDbObjectId line = host.Only<AcDbLine>().objectId();
    // An id takes 8 bytes. Up to 32767 ids the count takes 2 bytes, so 2 ids make 18; from 32768
    // on it takes 6. The two large values lie on either side of that limit.
    for (const std::size_t count : {std::size_t(2), std::size_t(32767), std::size_t(32768)}) {
        Ruvi_AcListObjects list;
        for (std::size_t i = 0; i < count; ++i) list.AppendId(line);
        EXPECT_EQ(Refile(list, host.Database(), record)->GetIds(), list.GetIds());
        EXPECT_EQ(record.size(), 8 * count + (count > 32767 ? 6 : 2));
    }

    // A count that the record can't hold.
    for (const std::string_view damaged :
         {"\2\0\1\0\0\0\0\0\0\0"sv, "\xFE\xFF"sv, "\xFF\xFF\xFF\xFF\xFF\x7F"sv}) {
        RecordReader in(damaged);
        AcDbDwgFiler reader(AcDbDwgFiler::Type::Copy, host.Database(), in);
        Ruvi_AcListObjects list;
        EXPECT_EQ(list.dwgInFields(reader), ErrorStatus::eDamagedRecord);
        EXPECT_TRUE(list.GetIds().empty());
    }
}

TEST_F(ObjectGroups, ADamagedRegistryIsReportedAndKeepsWhatItHas) {
    GetProjectIndexOrAdd("A");
    GetProjectIndexOrAdd("B");
    std::string error, saved;
    ASSERT_TRUE(WriteDrawing(host.Database(), folder / "a.dxf", error)) << error;
    ReadFile(folder / "a.dxf", saved);
    // Group 90 holds the counter, 70 the number of projects, and three texts under group 1 follow
    // for each project: key, name and an empty one.
    const std::string whole = "90\n2\n70\n2\n1\nRUVIP1\n1\nA\n1\n\n1\nRUVIP2\n1\nB\n1\n\n";
    const std::size_t place = saved.find(whole);
    ASSERT_NE(place, std::string::npos);

    const struct {
        const char *damaged, *message;
        int index;
    } cases[] = {
        {"70\n0\n", "expected group code 90 (projects counter)", 0},
        {"90\n2\n1\nRUVIP1\n", "expected group code 70 (projects count)", 0},
        {"90\n2\n70\n2\n1\nRUVIP1\n1\nA\n1\n\n2\nB\n", "expected group code 1 (prj_dict_key)", 1},
        {"90\n2\n70\n2000000000\n1\nRUVIP1\n1\nA\n1\n\n", "expected group code 1 (prj_dict_key)", 1},
        // What can be read but not be so: a new project must not take the place of another.
        {"90\n-1\n70\n1\n1\nRUVIP1\n1\nA\n1\n\n", "", 1},
        {"90\n2147483647\n70\n1\n1\nRUVIP1\n1\nA\n1\n\n", "", 1},
        {"90\n1\n70\n1\n1\n\n1\nA\n1\n\n", "", 0},
    };
    for (const auto& [damaged, message, index] : cases) {
        std::string text = saved;
        text.replace(place, whole.size(), damaged);
        SaveFile(folder / "b.dxf", text);
        const auto drawing = ReadDrawing(folder / "b.dxf", error);
        // An empty message is found in any string, so for those cases this check asks for nothing.
        EXPECT_NE(error.find(message), std::string::npos) << error;
        ASSERT_TRUE(drawing);
        SetCurrentDatabase(drawing.get());
        EXPECT_EQ(FindProjectIndex("A"), index);
        EXPECT_GT(GetProjectIndexOrAdd("C"), index);
        EXPECT_GT(GetProjectIndexOrAdd("A"), 0);
        // The drawing read in this round is destroyed at its end, so the host's database has to be
        // current again before that.
        SetCurrentDatabase(&host.Database());
    }
}

}  // namespace
