/*
 * Tests how c_ZeminApp saves and loads projects: full round trips, hand-written records of older
 * layouts, damaged data, headers and messages, and the backups a save leaves. Fill puts content
 * into an app, WriteBody or WriteProjectFile turns it into bytes, and ReadBody or ReadProjectFile
 * takes them back. Two projects count as equal when BodyOf gives the same bytes for both. The
 * surfaces sit in one global c_trPovrsinaList rather than in the app, so two apps in a test share
 * them, and a body must be taken before that list is emptied.
 */
#include "terrain/surfaces/GridSurface.h"
#include "terrain/surfaces/SurfaceList.h"
#include "terrain/surfaces/TinSurface.h"
#include "tests/FullDisk.h"
#include "tests/TestHost.h"
#include "tests/terrain_model/TestLanguage.h"

#include <gtest/gtest.h>

namespace {

constexpr std::string_view Magic = "Vexo.Terrain data file";

// The surfaces beside the database: a TIN over a break line, and a grid.
class Surfaces {
public:
    // Fills the list by reading a record, not by adding surfaces directly: the local tin and grid
    // are written out and end with the constructor, while the list keeps what it read. The list
    // must be created before Read is called on it.
    Surfaces() {
        c_trPovrsinaList::Create();
        c_trPovrsinaCdt tin(4, "Posnetek Č");
        tin.settings.blockName = "TOČKA";
        // A 4 by 4 raster with height i squared. i / 4 is an integer division, so i = 11 lands at
        // x 500003, y 100002.1 with z 121, the height the round-trip test asks for.
        for (int i = 0; i < 16; ++i) tin.AddPoint(500000 + i % 4, 100000.1 + i / 4, i * i);
        c_trCdtLoader loader(tin);
        loader.AddSegment({500000.5, 100000.6, 1}, {500002.5, 100003, 2});
        loader.Build();
        c_trPovrsinaGrid grid(7, "Mreža");
        grid.blockWidth = 100;

        RecordWriter out;
        // The 7 is the last id given out, which is why AddCdt later returns 8; the 2 is the number
        // of surfaces that follow and must match the loop below.
        for (const int value : {1, 7, 2}) out.Int32(value);
        for (const c_trPovrsina* surface :
             {static_cast<c_trPovrsina*>(&tin), static_cast<c_trPovrsina*>(&grid)}) {
            // The type goes before the surface's own data, so that a reader can tell a TIN from a
            // grid before it reads the rest.
            out.Int32(surface->GetType());
            surface->Write(out);
        }
        RecordReader in(out.Data());
        c_trPovrsinaList::Get()->Read(in);
    }
    ~Surfaces() { c_trPovrsinaList::Destroy(); }
    c_trPovrsinaList* operator->() const { return c_trPovrsinaList::Get(); }
};

void Fill(c_ZeminApp& app) {
    c_RuTrDatabase& database = app.GetDatabase();
    const c_RuTrPovrsinaId id = database.AddPovrsina(std::make_unique<c_RuTrPovrsina>("Žabnica"));
    c_RuTrPovrsina& surface = *database.FindPovrsina(id);
    surface.InitNewSurfaceSettings();
    surface.AddManualTocka({1, 2, 3}, "T1", "rob ceste");
    surface.AddImportedTocka({5, 2, 4}, "", "");
    // Repeats the coordinates, name and description of the manual point, and the string below
    // starts there too. The round-trip test relies on this when it expects point 1 to be in
    // several groups.
    surface.AddImportedTocka({1, 2, 3}, "T1", "rob ceste");
    surface.AddTriangulationTocka({3, 2, 3.5});
    c_RuTrNiz line("jarek");
    line.constraint = true;
    const auto niz =
        database.AddNiz(surface.EnsureSkupNizov(SkupNizovType::Constraints)->id, std::move(line));
    // The vertex with three equal coordinates is needed elsewhere: TakesNoHeightThatNoGroundHas
    // finds it in the saved bytes as three eights in a row. No other point here may have them.
    for (const AcGePoint3d& vertex : {AcGePoint3d{1, 2, 3}, {8, 8, 8}, {9, 8, 7}})
        database.AddTockaToNiz(niz, c_RuTrTocka(vertex, true));
    const c_RuTrPovrsinaId civil = database.AddPovrsina(std::make_unique<c_RuTrPovrsina>("Osnova"));
    database.FindPovrsina(civil)->SetCivilSurface("EG");
    // The second surface becomes the default, so a reader that simply took the first one would be
    // noticed.
    database.SetDefaultPovrsina(civil);

    c_RuTrNamed3dBreakLine edge("rob");
    // The last argument is the bulge, and 1 makes a half circle. From (0, 0) to (2, 0) it has
    // radius 1 and dips to (1, -1), so ymin is -1 although both vertices lie at y 0.
    edge.vertices.AddVertex(0, 0, 5, 1);
    edge.vertices.AddVertex(2, 0, 6, 0);
    edge.UpdateExtents();
    app.GetBreakLines().push_back(edge);
}

// The body is what follows the header in a project file, and it includes the surfaces of the
// global list at the time of the call.
std::string BodyOf(const c_ZeminApp& app) {
    RecordWriter out;
    app.WriteBody(out);
    return out.Take();
}

// Member order matters. path is built from folder, and app comes after surfaces so that it is
// destroyed while the global list still exists.
class ProjectFile : public testing::Test {
protected:
    TestHost host;
    TestLanguage language;
    TemporaryFolder folder;
    Surfaces surfaces;
    c_ZeminApp app;
    const std::string path = folder / "site.terrain";
};

}  // namespace

TEST_F(ProjectFile, BringsAProjectBackWithoutADifference) {
    Fill(app);
    ASSERT_TRUE(app.WriteProjectFile(path));
    // Has to come before RemoveAll, because the body also holds the surfaces of the list. Emptying
    // the list then proves that the two found later came from the file.
    const std::string saved = BodyOf(app);
    surfaces->RemoveAll();

    c_ZeminApp back;
    ASSERT_TRUE(back.ReadProjectFile(path));
    EXPECT_EQ(BodyOf(back), saved);

    c_RuTrDatabase& database = back.GetDatabase();
    EXPECT_EQ(database.GetName(), app.GetDatabase().GetName());
    EXPECT_EQ(database.GetName().size(), 33u);
    EXPECT_EQ(database.GetDefaultPovrsina()->GetDisplayName(), "Osnova (C3D-EG)");
    const c_RuTrPovrsina& surface = *database.GetPovrsine().front();
    EXPECT_EQ(surface.GetSettings().layer, "RUTR_Žabnica");
    c_RuTrTockaId vertex;
    ASSERT_TRUE(surface.FindTockaAtXY(8, 8, vertex));
    EXPECT_EQ(database.FindTocka(vertex)->point.z, 8);
    EXPECT_TRUE(database.IsInSeveralGroups(c_RuTrTockaId(1)));
    EXPECT_TRUE(database.FindNiz(c_RuTrNizId(1))->constraint);
    EXPECT_DOUBLE_EQ(back.GetBreakLines().front().extents.ymin, -1);
    // Fill used the ids 1 and 2, so 3 shows that the id counter was restored and no id is given
    // out twice.
    EXPECT_EQ(database.AddPovrsina(std::make_unique<c_RuTrPovrsina>()), c_RuTrPovrsinaId(3));

    ASSERT_EQ(surfaces->GetSurfaces().size(), 2u);
    c_trPovrsina& tin = *surfaces->GetFirst();
    // The 16 raster points and the two ends of the break line make 18.
    EXPECT_EQ(GetNameWithCount(tin), "Posnetek Č (18)");
    EXPECT_EQ(tin.settings.blockName, "TOČKA");
    double z;
    EXPECT_TRUE(tin.GetZ(500003, 100002.1, z));
    EXPECT_EQ(z, 121);
    EXPECT_EQ(surfaces->GetSurfaces()[1]->GetType(), c_trPovrsina::Grid);
    EXPECT_EQ(surfaces->AddCdt("new")->GetId(), 8u);
}

// One that earlier versions took from a survey is left out, and one that no file can hold fails the record.
TEST_F(ProjectFile, TakesNoHeightThatNoGroundHas) {
    Fill(app);
    const std::string sound = BodyOf(app);
    // The raw bytes of a double in memory, which is also how they are looked for in the record.
    const auto bytesOf = [](double height) {
        return std::string(reinterpret_cast<const char*>(&height), sizeof height);
    };
    // The match starts at x of the vertex (8, 8, 8); skipping two doubles, 16 bytes, leads to its
    // z.
    const std::size_t place = sound.find(bytesOf(8) + bytesOf(8) + bytesOf(8)) + 2 * sizeof(double);
    for (const auto& [height, opens] : {std::pair(1.7e38, true), {double(NAN), false}, {INFINITY, false}}) {
        std::string damaged = sound;
        damaged.replace(place, sizeof height, bytesOf(height));
        c_ZeminApp back;
        RecordReader in(damaged);
        EXPECT_EQ(back.ReadBody(in), opens) << height;
        if (opens) {
            // The record opens, but writing it again must not bring the height back, so the point
            // was dropped and not merely tolerated.
            EXPECT_EQ(BodyOf(back).find(bytesOf(height)), std::string::npos);
        }
    }
}

// Versions of the records in a file. Each case is what one state of the program wrote, or could have.
struct Layout {
    // The rows in ReadsEveryOlderLayout fill these by position, so a new field or another order
    // has to be carried over there.
    int body, database, tocka, skupTock, niz, skupNizov, povrsina;
};

// One point in a group, a string through it and a surface that has both.
static std::string WriteLayout(const Layout& layout) {
    RecordWriter out;
    // Each kind of record moved from the system code page to UTF-8 at a version of its own, so
    // every caller passes the test for its record. Names with letters such as Č and Ž would come
    // back wrong if reader and writer disagreed.
    const auto text = [&](std::string_view value, bool isUtf8) {
        out.Text(value, isUtf8 ? CodePage::Utf8 : CodePage::System, 99);
    };
    const auto container = [&] {
        out.UInt16(1);
        out.UInt8(1);
        out.Int32(1);
    };
    // Serves both for a group of points and for the part of a string that lists its vertices. The
    // type is written only from version 4, yet the test expects the right type for older groups
    // too. Without the flag of version 2 a group counts as included; here it is written as false.
    const auto skupTock = [&](std::string_view name, int type, int id) {
        out.Int16(layout.skupTock);
        if (layout.skupTock >= 4) out.Int32(type);
        out.Int32(id);
        out.Int32(1);
        text(name, layout.skupTock >= 3);
        if (layout.skupTock >= 2) out.Bool(false);
        out.Int32(1);
        out.Int32(7);
    };

    out.Int32(layout.body);
    text("točke.txt", layout.body >= 4);
    // A byte that only versions 3 and 4 of the body have; reading it in any other version would
    // shift all that follows.
    if (layout.body == 3 || layout.body == 4) out.UInt8(9);
    out.Int32(layout.database);
    text("IMEŠ", layout.database >= 3);
    if (layout.database >= 2) out.Int32(1);
    // The highest ids in use, one for each kind of object: 7 belongs to the point and 2 to the
    // group of points below.
    for (const int lastId : {1, 1, 2, 1, 7}) out.Int32(lastId);

    container();
    out.Int16(layout.tocka);
    for (const int id : {7, 2}) out.Int32(id);
    for (const double value : {10.0, 20.0, 30.0}) out.Real(value);
    if (layout.tocka >= 2) out.UInt16(5);
    text("Č1", layout.tocka >= 3);
    text("", layout.tocka >= 3);
    container();
    skupTock("Tocke iz blokov", 6, 2);
    container();
    out.Int16(layout.niz);
    out.Int32(1);
    if (layout.niz >= 2) out.Bool(true);
    skupTock("Poly 1", 9, 1);
    container();
    out.Int16(layout.skupNizov);
    // Older versions have no number here, and the test still expects the group to be found as
    // Constraints.
    if (layout.skupNizov >= 3) out.Int32(1);
    for (const int id : {1, 1}) out.Int32(id);
    text("Nizi constraint", layout.skupNizov >= 2);
    for (const int value : {1, 1}) out.Int32(value);

    container();
    out.Int16(layout.povrsina);
    out.Int32(1);
    if (layout.povrsina >= 5) out.Int32(0);
    text("Žaga", layout.povrsina >= 6);
    if (layout.povrsina <= 2) out.UInt8(9);
    if (layout.povrsina >= 7) {
        for (const char* value : {"B", "B.dwg", "L"}) text(value, true);
        // The colour, which the test expects as 3 from version 7 on and as 2 for the layouts that
        // have none here.
        out.Int32(3);
        for (const char* value : {"V", "O", "N"}) text(value, true);
    }
    // A count and an id, twice: one group of points with id 2, then one group of strings with id
    // 1.
    for (const int value : {1, 2, 1, 1}) out.Int32(value);
    if (layout.povrsina >= 2) {
        out.Int32(2);
    } else {
        // Version 1 holds points and further rows of numbers in this place. The reader has to get
        // past all of it, or the end of the body would be misread.
        out.Int32(1);
        for (const double value : {1.0, 2.0, 3.0}) out.Real(value);
        text("a", false);
        text("b", false);
        out.Int32(1);
        for (const double value : {1.0, 2.0, 3.0, 4.0}) out.Real(value);
        out.Int32(0);
    }
    if (layout.povrsina >= 4) text("EG", layout.povrsina >= 6);

    for (const int value : {1, 0}) out.Int32(value);
    return out.Take();
}

TEST_F(ProjectFile, ReadsEveryOlderLayout) {
    for (const Layout& layout : {Layout{2, 1, 1, 1, 1, 1, 1},
                                 {3, 1, 1, 2, 1, 1, 2},
                                 {3, 2, 2, 2, 1, 2, 3},
                                 {4, 2, 2, 3, 2, 2, 4},
                                 {5, 3, 3, 3, 2, 2, 5},
                                 {5, 3, 3, 4, 2, 3, 6},
                                 {5, 3, 3, 4, 2, 3, 7}}) {
        SCOPED_TRACE("surface version " + std::to_string(layout.povrsina));
        const std::string record = WriteLayout(layout);
        RecordReader in(record);
        ASSERT_TRUE(app.ReadBody(in));
        // Nothing left over means the reader took exactly the fields that this mix of versions
        // has.
        EXPECT_EQ(in.Remaining(), 0u);
        EXPECT_FALSE(surfaces->GetFirst()) << "those of the project before are gone";
        // Every shorter piece of the record must fail and leave the project alone, since the
        // checks below still look at what the whole record gave.
        for (std::size_t length = 0; length < record.size(); ++length) {
            RecordReader cut(std::string_view(record).substr(0, length));
            ASSERT_FALSE(app.ReadBody(cut)) << length;
        }

        c_RuTrDatabase& database = app.GetDatabase();
        EXPECT_EQ(database.GetName(), "IMEŠ");
        const c_RuTrTocka* tocka = database.FindTocka(c_RuTrTockaId(7));
        ASSERT_TRUE(tocka);
        EXPECT_EQ(tocka->name, "Č1");
        EXPECT_EQ(tocka->point, (AcGePoint3d{10, 20, 30}));
        EXPECT_EQ(tocka->flags, layout.tocka >= 2 ? 5 : 0);

        const c_RuTrPovrsina* surface = database.GetDefaultPovrsina();
        ASSERT_TRUE(surface);
        EXPECT_EQ(surface->GetName(), "Žaga");
        EXPECT_EQ(surface->IsCivil(), false);
        EXPECT_EQ(surface->GetCivilSurfaceName(), layout.povrsina >= 4 ? "EG" : "");
        EXPECT_EQ(surface->GetSettings().colour, layout.povrsina >= 7 ? 3 : 2);
        const c_RuTrSkupTock* group = surface->FindSkupTockByType(SkupTockType::FromBlocks);
        ASSERT_TRUE(group);
        EXPECT_EQ(group->included, layout.skupTock < 2);
        EXPECT_EQ(group->GetTockaIds(), c_RuTrTockaIdArray{c_RuTrTockaId(7)});
        const c_RuTrSkupNizov* lines = surface->FindSkupNizovByType(SkupNizovType::Constraints);
        ASSERT_TRUE(lines);
        const c_RuTrNiz* niz = database.FindNiz(lines->GetNizIds().at(0));
        ASSERT_TRUE(niz);
        EXPECT_EQ(niz->constraint, layout.niz >= 2);
        EXPECT_EQ(niz->type, SkupTockType::OfNiz);
        c_RuTrTockaId there;
        EXPECT_TRUE(surface->FindTockaAtXY(10, 20, there));
    }
}

// Files from before there was a database, as projects of their own and inside workspaces.
TEST_F(ProjectFile, ReadsProjectsWithoutADatabase) {
    constexpr int Project = 0;  // the others are versions of workspaces
    for (const int workspace : {Project, 34, 36, 52}) {
        SCOPED_TRACE(workspace);
        const bool hasLines = workspace == Project || workspace >= 35;
        RecordWriter out;
        const auto vertices = [&] {
            out.Int32(2);
            // Two vertices of x, y, z and bulge: (0, 0, 5) and (1, 2, 3), both with bulge 0. The
            // second lies on the imported point, so the string must share that point's id instead
            // of getting a new one.
            for (const double value : {0.0, 0.0, 5.0, 0.0, 1.0, 2.0, 3.0, 0.0}) out.Real(value);
        };
        const auto extents = [&] {
            for (const double value : {0.0, 0.0, 1.0, 2.0}) out.Real(value);
        };
        if (workspace == Project) out.Int32(1);
        out.Text("c:\\točke.txt", workspace == Project ? CodePage::System : CodePage::Utf8, 99);
        out.Int32(2);
        // Both points have the same coordinates. Only the first is kept, so one point named Č1 is
        // expected.
        for (const char* name : {"Č1", "again"}) {
            for (const double value : {1.0, 2.0, 3.0}) out.Real(value);
            out.Text(name, CodePage::System, 99);
            out.Text("opis", CodePage::System, 99);
        }
        if (hasLines) {
            out.Int32(1);
            extents();
            vertices();
        }
        if (workspace == Project) {
            for (const int value : {1, 0}) out.Int32(value);
        } else if (hasLines) {
            out.Int32(1);
            out.Text("Črta", CodePage::System, 99);
            vertices();
            // Version 36 has no extents here, but ymax is expected to be 2 all the same, so they
            // must then come from the vertices.
            if (workspace >= 37) extents();
        }

        surfaces->AddCdt("Of the project before");
        RecordReader in(out.Data());
        ASSERT_TRUE(workspace == Project ? app.ReadBody(in) : app.ReadFromOldWorkspace(in, workspace));
        EXPECT_FALSE(surfaces->GetFirst());
        EXPECT_EQ(in.Remaining(), 0u);
        const c_RuTrPovrsina* surface = app.GetDatabase().GetDefaultPovrsina();
        ASSERT_TRUE(surface);
        EXPECT_EQ(surface->GetName(), "TrRes 283");
        const c_RuTrSkupTock* points = surface->FindSkupTockByType(SkupTockType::FromOldProjects);
        ASSERT_TRUE(points);
        ASSERT_EQ(points->GetTockaCount(), 1);
        EXPECT_EQ(app.GetDatabase().FindTocka(points->GetTockaIds()[0])->name, "Č1");
        std::vector<c_RuTrNizId> nizi;
        surface->GetNizIds(nizi);
        ASSERT_EQ(nizi.size(), hasLines ? 1u : 0u);
        for (const c_RuTrNizId& id : nizi) {
            const c_RuTrNiz* niz = app.GetDatabase().FindNiz(id);
            EXPECT_EQ(niz->name, "Poly 1");
            EXPECT_EQ(niz->GetTockaIds().at(1), points->GetTockaIds()[0]);
        }
        ASSERT_EQ(app.GetBreakLines().size(), workspace >= 35 ? 1u : 0u);
        for (const c_RuTrNamed3dBreakLine& line : app.GetBreakLines()) EXPECT_EQ(line.extents.ymax, 2);
    }
}

TEST_F(ProjectFile, SurvivesAnyDamage) {
    surfaces->RemoveAll();
    Fill(app);
    const std::string body = BodyOf(app);
    c_ZeminApp open;
    // Reads a record into the same open project each time. A refused record must change nothing;
    // an accepted one is put to use, with a point added to each surface and all surfaces removed,
    // so that broken links between the objects would show. The loop ends only if each removal
    // really takes a surface away.
    const auto read = [&](const std::string& record) {
        RecordReader in(record);
        const std::string before = BodyOf(open);
        if (!open.ReadBody(in)) {
            EXPECT_EQ(BodyOf(open), before) << "what was open stays as it was";
            return false;
        }
        c_RuTrDatabase& database = open.GetDatabase();
        for (const auto& surface : database.GetPovrsine()) surface->AddManualTocka({1, 2, 9}, "", "");
        while (!database.GetPovrsine().empty()) database.RemovePovrsina(database.GetPovrsine()[0]->GetId());
        return true;
    };
    // Stops one byte short of the whole body, which would be readable.
    for (std::size_t length = 0; length < body.size(); ++length) EXPECT_FALSE(read(body.substr(0, length)));
    for (const std::size_t kept : {std::size_t(0), body.size() / 2})
        EXPECT_FALSE(read(body.substr(0, kept) + std::string(body.size() - kept, '\0')))
            << "after a power cut";
    int readable = 0;
    for (std::size_t at = 0; at < body.size(); ++at) {
        // Flips the lowest bit, the highest bit and all bits of a byte: 0x41 becomes 0x40, 0xC1
        // and 0xBE.
        for (const char change : {'\x01', '\x80', '\xff'}) {
            std::string damaged = body;
            damaged[at] ^= change;
            readable += read(damaged);
        }
    }
    // Some changes, such as one letter in a name, can leave a readable record. At least one must,
    // or the accepting branch of read would never have run.
    EXPECT_GT(readable, 0);
}

TEST_F(ProjectFile, SaysWhyAFileCannotBeRead) {
    Fill(app);
    ASSERT_TRUE(app.WriteProjectFile(path));
    const std::string whole = ContentOf(path);
    // The header is Magic, 22 bytes, and three 32-bit numbers, 34 bytes in all.
    const std::string body = whole.substr(Magic.size() + 12);
    const auto withHeader = [&](int a, int b, int version) {
        RecordWriter out;
        out.Bytes(Magic);
        for (const int value : {a, b, version}) out.Int32(value);
        return out.Take() + body;
    };
    // An empty message means that the file opens. The piece of 30 bytes has Magic and two of the
    // three numbers, so it counts as cut short, while one that ends within Magic is not taken for
    // a project at all.
    const struct {
        std::string content;
        std::string message;
    } cases[] = {
        {withHeader(1, 0, 0), ""},
        {withHeader(1, 0, 2), "TrRes 279"},
        {withHeader(2, 0, 0), "TrRes 279"},
        {"Vexo.Terrain", "TrRes 280"},
        {"", "TrRes 280"},
        {whole.substr(0, 30), "TrRes 278"},
        {whole.substr(0, whole.size() - 1), "TrRes 278"},
    };
    for (const auto& one : cases) {
        SaveFile(path, one.content);
        host.Type();
        EXPECT_EQ(app.ReadProjectFile(path), one.message.empty());
        EXPECT_EQ(host.Messages().empty() ? "" : host.Messages().back(), one.message);
        EXPECT_EQ(BodyOf(app), body) << "what was open stays";
    }
    EXPECT_FALSE(app.ReadProjectFile(folder / "missing.terrain"));
    EXPECT_EQ(host.Messages().back(), "TrRes 277\n" + (folder / "missing.terrain"));
}

TEST_F(ProjectFile, KeepsTheFileThatASaveReplaces) {
    Fill(app);
    RecordWriter old;
    old.Bytes(Magic);
    // The last 0 is the version, and it gives the extra copy its name, site.terrain_v0.bak.
    for (const int value : {1, 0, 0}) old.Int32(value);
    SaveFile(path, old.Data());

    ASSERT_TRUE(app.WriteProjectFile(path));
    const std::string first = ContentOf(path);
    EXPECT_EQ(ContentOf(folder / "site.terrain.bak"), old.Data());
    EXPECT_EQ(ContentOf(folder / "site.terrain_v0.bak"), old.Data());

    // Makes the second save differ from the first, so the backup can be told from the new file.
    // With the _v0 copy removed as well, a second one would be noticed: the file now replaced is
    // no longer of version 0.
    app.ClearBreakLines();
    RemoveFile(folder / "site.terrain_v0.bak");
    ASSERT_TRUE(app.WriteProjectFile(path));
    EXPECT_EQ(ContentOf(folder / "site.terrain.bak"), first);
    EXPECT_FALSE(FileExists(folder / "site.terrain_v0.bak"));

    // The first pass only creates the file; the second replaces it and could leave a backup. A
    // file that itself ends in .bak, in capitals too, gets none.
    for (int i = 0; i < 2; ++i) ASSERT_TRUE(app.WriteProjectFile(folder / "site.BAK"));
    EXPECT_EQ(ContentOf(folder / "site.BAK"), ContentOf(path));
    EXPECT_FALSE(FileExists(folder / "site.BAK.bak"));
}

TEST_F(ProjectFile, LeavesFileAndBackupWhenTheDiskIsFull) {
    Fill(app);
    const std::string project = "Vexo.Terrain data file of before";
    SaveFile(path, project);
    SaveFile(folder / "site.terrain.bak", "the one before");

    {
        // Lives only in this block, so the checks after it run without the limit.
        const FullDisk full(100);
        EXPECT_FALSE(app.WriteProjectFile(path));
    }

    EXPECT_EQ(host.Messages(), std::vector<std::string>{"TrRes 276"});
    EXPECT_EQ(ContentOf(path), project);
    EXPECT_EQ(ContentOf(folder / "site.terrain.bak"), "the one before");
    // A folder cannot be opened as a file, which gives a different message from a write that fails
    // midway.
    EXPECT_FALSE(app.WriteProjectFile(folder.path()));
    EXPECT_EQ(host.Messages().back(), "TrRes 277");
}
