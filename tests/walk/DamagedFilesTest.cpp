// What the program reads, cut and with changed bytes; whatever it takes of that is recalculated, drawn,
// edited and saved. RUVI_DAMAGES=100-200 takes those seeds in place of the usual one, and RUVI_WORKSPACE the
// full path of a workspace in place of the site's. With RUVI_TRACE set, each damage is printed.

#include "alignment/Overlong.h"
#include "alignment/ground/TerrainLine.h"
#include "design/objects/DesignClipboard.h"
#include "host/drawing/HostGraphicalInterface.h"
#include "host/geometry/Transform2d.h"
#include "host/ui/PaletteState.h"
#include "model/settings/DesignSettings.h"
#include "model/values/Units.h"
#include "platform/editor/view/View.h"
#include "platform/os/Format.h"
#include "road/import/SurveyFile.h"
#include "road/import/TextImport.h"
#include "road/ui/commands/CommandObject.h"
#include "terrain/surfaces/SurfaceList.h"
#include "terrain/surfaces/TinSurface.h"
#include "tests/RecordOf.h"
#include "tests/TestSite.h"
#include "tests/walk/Damage.h"
#include "tests/walk/Site.h"
#include "tests/walk/WorkLimit.h"
#include "xsection/profile/Profile.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

namespace {

// testing::Range leaves out its end, so 100-200 gives 101 seeds; without the variable only seed 1
// runs.
auto Seeds() {
    int first = 1, last = 1;
    if (const char* range = std::getenv("RUVI_DAMAGES")) std::sscanf(range, "%d-%d", &first, &last);
    return testing::Range(first, last + 1);
}

// A long run does more with each site that it has built.
int Rounds(int usual) {
    return std::getenv("RUVI_DAMAGES") ? 6 * usual : usual;
}

std::string Content(const std::string& path) {
    std::string content;
    EXPECT_EQ(ReadFile(path, content), FileCause::None) << path;
    return content;
}

std::vector<c_RuMnDesignObject*> Objects() {
    return GetCurrentWorkspace()->GetAllObjects();
}

// The tests work on a built site with a seed as their parameter. A step makes a sound file,
// damages a copy through `dice`, notes the damage and lets the program read it; what is accepted
// is mostly worked on further. The program may refuse a file, but must neither crash nor run past
// the work limit.
class Damaged : public Site, public testing::WithParamInterface<int> {
protected:
    // Takes back the limit that the last Note set, which would otherwise go on into the next test.
    void TearDown() override { LimitWork(0); }

    // Belongs before a risky step: it starts the time limit afresh and prints straight to stderr,
    // so that after a crash the last line names the damage.
    static void Note(const std::string& what) {
        LimitWork(MostSeconds);
        if (std::getenv("RUVI_TRACE")) std::fprintf(stderr, "damage: %s\n", what.c_str());
    }

    // Each part of an object has the same chance, or the many settings would hide the few curves.
    std::string DamageObject(std::string& record, const c_RuMnDesignObject& object) {
        const std::string whole = RecordOf(object);
        RecordWriter common;
        // The qualified call writes only the part that all kinds of objects share. As that stands
        // first in the whole record, its size tells where the part of the object's own kind
        // begins.
        object.c_RuMnDesignObject::Save(common);
        const std::string ofItsKind = whole.substr(common.Size());
        // One of twelve entries is drawn. The axis stands twice, and the first 600 and last 1500
        // bytes aim at the ends of a long record; the max keeps the start at 0 for a record
        // shorter than 1500.
        const std::string part =
            dice.Any({whole, ofItsKind, ofItsKind, ofItsKind.substr(0, 600),
                      ofItsKind.substr(std::max<std::size_t>(ofItsKind.size(), 1500) - 1500),
                      RecordOf(object.GetOs()), RecordOf(object.GetOs()), RecordOf(object.GetNiveleta()),
                      RecordOf(object.GetNastavitve()), RecordOf(object.GetVpZemin()),
                      RecordOf(object.GetUnits()), RecordOf(object.GetPrProfilDefSeznam())});
        // The record has to hold the object's bytes just as they are saved now, so an object can't
        // be damaged twice in the same record.
        const std::size_t start = record.find(whole);
        if (start == std::string::npos) throw std::runtime_error("The object isn't in the record.");
        const std::string& aim = part.empty() ? whole : part;
        return object.GetName() + DamageRecord(record, start + whole.find(aim), aim.size(), dice);
    }

    // Returns the name so that a call can stand as the argument of an import; the damage is then
    // done and noted just before the file is read.
    std::string DamagedFile(const std::string& name, std::string text) {
        Note(name + DamageText(text, dice));
        SaveFile(name, text);
        return name;
    }

    // A file that is refused must say so.
    bool Open(const std::string& path) {
        // The question about unsaved changes comes only when there are some; an answer given
        // without it would be left over.
        if (GetCurrentWorkspace()->HasUnsavedChanges()) host.Answer(MessageAnswer::No);
        bool isOpen = false;
        host.Ask([&] { isOpen = OpenWorkspace(path); });
        EXPECT_TRUE(isOpen || !host.Messages().empty() || HasPrinted("version"));
        return isOpen;
    }

    // Draws, recalculates and edits an object that has been read, to bring out bad values that
    // reading alone let through. An axis beyond the program's own limit isn't skipped, since
    // IsOverlong makes isLong false.
    void Work(c_RuMnDesignObject& object) {
        // Such a road is right, but too long for a test.
        const auto isLong = [&] { return object.GetOsEndStac() > 5000 && !IsOverlong(object.GetOs()); };
        if (isLong()) return;
        SetCommandDesignObject(&object);
        host.Type("ruvidrawos", "ruvidrawvp");
        if (c_RuRdRoadObject* const road = ToRoadObject(&object)) {
            host.Type("ruvios3d", "RuViProfiliMaseTotal", "@ok");
            host.Ask([&] {
                road->DrawOs(true);
                AcGePoint2d low, high;
                road->DrawPrecniOkvir(road->GetProfiliListDesc(), low, high);
            });
        }
        for (const bool isPlan : {true, false}) {
            host.Ask([&] { isPlan ? object.ZoomOs(true) : object.ZoomVp(); });
            host.Type("@picture drawing view.png");
        }
        // The file holds the curves as they were computed; an edit computes them from their parameters.
        host.Ask([&] {
            for (c_RuMnAlignment* line : {&object.GetOs(), &object.GetNiveleta()}) {
                line->Recalc();
                // Recalc can change the length, so it is checked again before the edit, and for
                // the grade line too, which runs along the same axis.
                if (!isLong()) line->BeginUpdate(), line->EndUpdate();
            }
        });
    }

    // Opening replaces the workspace, so no object pointer from before may be used afterwards.
    void ExpectToComeBack() {
        ASSERT_TRUE(GetCurrentWorkspace()->SaveToFile("again.ruw"));
        EXPECT_TRUE(Open("again.ruw"));
    }

    c_RuMnDesignObject& AnyRoad() {
        std::vector<c_RuMnDesignObject*> roads = Objects();
        std::erase_if(roads, [](c_RuMnDesignObject* object) { return !ToRoadObject(object); });
        return *dice.Any(roads);
    }

    void PasteObjects();
    void LoadCharacteristicProfiles();
    void ImportTexts();
    void OpenTerrainProjects();
    void ImportBlocks();
    void OpenDrawings();
    void ReadPaletteStates();

    const c_Ruvi_ResourceOverride resources;
    // Seeded by the parameter alone, so the same seed repeats the same damages as long as the
    // rolls stay in the same order.
    Dice dice{static_cast<unsigned>(GetParam())};
};

TEST_P(Damaged, Workspace) {
    if (const char* path = std::getenv("RUVI_WORKSPACE")) {
        ASSERT_TRUE(Open(path));
    }
    ASSERT_TRUE(GetCurrentWorkspace()->SaveToFile("sound.ruw"));
    const std::string sound = Content("sound.ruw");
    // Written only to learn its size: the terrain makes up the last bytes of the workspace file,
    // so in a file of 50000 bytes with 8000 of terrain the damage starts at 42000.
    RecordWriter terrain;
    GetZeminApp()->WriteBody(terrain);

    struct Case {
        std::string file;
        std::size_t object;
        std::string damage{};
    };
    // All cases are made before the first is opened, because DamageObject needs the objects of the
    // sound workspace. A case keeps an index and not a pointer, as opening replaces the objects.
    std::vector<Case> cases;
    while (std::ssize(cases) < Rounds(4)) {
        Case& next = cases.emplace_back(Case{sound, std::size_t(dice.Below(Objects().size()))});
        next.damage = dice.OneIn(8) ? "terrain" + DamageRecord(next.file, sound.size() - terrain.Size(),
                                                               terrain.Size(), dice)
                                    : DamageObject(next.file, *Objects()[next.object]);
    }
    for (const auto& [file, object, damage] : cases) {
        SCOPED_TRACE(damage);
        Note(damage);
        SaveFile("damaged.ruw", file);
        if (!Open("damaged.ruw")) continue;
        Note("(read)");
        // A damaged file may come back with fewer objects than were saved.
        if (object < Objects().size()) Work(*Objects()[object]);
        ExpectToComeBack();
    }
}

void Damaged::PasteObjects() {
    const std::vector<c_RuMnDesignObject*> originals = Objects();
    for (int i = 0; i < Rounds(1); ++i) {
        const c_RuMnDesignObject& original = *dice.Any(originals);
        const std::string_view format = GetClipboardFormatOf(original.GetObjectKind());
        // Kinds without a clipboard format can't be pasted, so such a round does nothing.
        if (format.empty()) continue;
        std::string record = RecordOf(original);
        Note(DamageObject(record, original));
        GetClipboard().SetData(format, record);
        if (c_RuMnDesignObject* const copy = PasteDesignObject(RootFolder())) Work(*copy);
    }
}

void Damaged::LoadCharacteristicProfiles() {
    c_RuRdRoadObject& road = *ToRoadObject(&AnyRoad());
    c_RuMnPrProfilDef& section = *road.GetPrProfilDefSeznam().GetAt(1);
    road.CalcPrecni(section, true, true);
    ASSERT_TRUE(section.GetProfil().SavePrp("sound.prp"));
    for (int i = 0; i < Rounds(4); ++i) {
        std::string file = Content("sound.prp");
        Note("profile" + DamageRecord(file, 0, file.size(), dice));
        SaveFile("damaged.prp", file);
        auto read = std::make_unique<c_RuMnPrProfil>(&road);
        if (!read->LoadPrp("damaged.prp")) continue;
        c_RuMnPrProfil& profile = *road.AddPrProfil(std::move(read));
        // The section refers to the profile only while it is drawn; without the removal the
        // damaged profiles of earlier rounds would be drawn again each time. The road keeps the
        // profile itself.
        section.GetProfil().AddReferencedProfil(profile);
        host.Ask([&] { road.DrawPrecniAt(section, {0, 0, 1, 1}, false); });
        section.GetProfil().RemoveReferencedProfil(profile.GetId());
    }
}

void Damaged::ImportTexts() {
    using enum DataType;
    using Form = FieldBookForm;
    const std::string points = "A 20 -5 100\nA 18 15 101.5\nB 70 0 102\nB 68 60 103\nB 67 110 99\n";
    // In the first block C is the name, 30 the station, 101 the height and 1500 the reference
    // reading; the lines below it pair an offset with a reading, such as -8 and 1000.
    const std::string book =
        "*\nC 30 101 1500\n-8 1000\n5.5 2750\n9 2500\n*\nD 80 102 1400\n-6 900\n12 2100\n";
    c_RuMnDesignObject& road = AnyRoad();
    // Each import gets its own damage and a new time limit, as DamagedFile calls Note. The results
    // aren't checked: a refusal is fine, and Work shows whether what was taken holds up.
    host.Ask([&] {
        ImportPrecniSeznam(road, DamagedFile("list.txt", "P7 35.5\nP8 ( s = 120.0 , h = 80 , e = 0.5 )\n"));
        ImportPrecniXYZ(road, DamagedFile("sections.txt", points), {Name, X, Y, Z});
        ImportPrecniSkupine(road, DamagedFile("book.txt", book),
                            {Form::Header::Station, Form::Offsets::FromPrevious, Form::Heights::StaffReading,
                             "*", Form::AxisPoint::IntoTerrainLine},
                            {Name, Station, Z, ReferenceLevelReading}, {OffsetFromPrevious, LevelReading});
        if (dice.OneIn(2))
            ImportVpZemin(road, DamagedFile("line.txt", "0 100\n60 101.5\n190 99\n"),
                          {Station, TerrainHeight});
        else
            ImportVpZemin2(road, DamagedFile("line.txt", points), {Name, X, Y, Z});
        GetZeminApp()->ImportPointsFile(road.GetDefaultPovrsinaId(),
                                        DamagedFile("survey.txt", Content("points.txt")));

        c_trPovrsinaList& surfaces = *c_trPovrsinaList::Get();
        c_trPovrsina* const tin = surfaces.AddCdt("Tin");
        tin->ImportText(DamagedFile("tin.txt", "0 0 100\n50 0 101\n50 40 102\n0 40 99.5\n25 20 104\n"));
        surfaces.Draw(tin);
    });
    Work(road);

    for (c_RuMnDesignObject* river : Objects()) {
        if (!Rivers.Has(river->GetObjectKind())) continue;
        SetCommandDesignObject(river);
        // The file name has to be waiting when the command asks for it, and the command works on
        // the object set above.
        host.AnswerFile(DamagedFile("damaged.sdf", Content("levels.sdf")));
        host.Type("RuViRgHecWaterEl");
        Work(*river);
    }
    GetClipboard().SetText(Content(DamagedFile("copied.txt", "10 20\n30.5 40\n-5 60\n")));
    host.Type("vp");
}

void Damaged::OpenTerrainProjects() {
    c_ZeminApp& terrain = *GetZeminApp();
    // Gives the project a string of constraint points, so that the file has such records to
    // damage.
    terrain.AddNizToPovrsina(
        terrain.EnsureFirstPovrsina(), SkupNizovType::Constraints,
        {SurveyPoint({45, -25, 103}), SurveyPoint({55, 65, 98}), SurveyPoint({150, 5, 104})});
    ASSERT_TRUE(terrain.WriteProjectFile("sound.terrain"));
    const std::string sound = Content("sound.terrain");
    c_RuRdRoadObject& road = *ToRoadObject(&AnyRoad());
    for (int i = 0; i < Rounds(4); ++i) {
        // The many points would hide the groups, strings and surfaces that follow them.
        const std::size_t size = dice.Any({sound.size(), sound.size() / 20});
        std::string file = sound;
        // The damage starts within the last `size` bytes: of 40000 that is either all or the 2000
        // from 38000 on.
        Note("terrain" + DamageRecord(file, sound.size() - size, size, dice));
        SaveFile("damaged.terrain", file);
        bool isRead = false;
        host.Ask([&] { isRead = terrain.ReadProjectFile("damaged.terrain"); });
        if (!isRead) continue;
        Note("(read)");
        host.Ask([&] {
            for (const auto& ground : terrain.GetDatabase().GetPovrsine()) ground->DrawTriangles();
            c_trPovrsinaList& surfaces = *c_trPovrsinaList::Get();
            for (const auto& surface : surfaces.GetSurfaces()) surfaces.Draw(surface.get());
            road.RecalcPrecniAll();
        });
        Work(road);
    }
    // Later steps work with the terrain again, so the last damaged one is replaced by the sound
    // one.
    ASSERT_TRUE(terrain.ReadProjectFile("sound.terrain"));
}

// Signs and labels are drawings that a user may replace by his own.
void Damaged::ImportBlocks() {
    c_ObjectArxGraphInt& drawing = GetGraphicalInterface();
    for (int i = 0; i < Rounds(10); ++i) {
        const std::string sound =
            Content(MakePathInModuleDir(dice.Any({"Prometna/Znaki/Stop.dxf", "OpiskrRd.dxf"})));
        // Three times in four the front of the file is spared and the damage falls from the
        // entities on; the undamaged front is put back when the file is saved.
        const std::size_t start = dice.OneIn(4) ? 0 : sound.find("\nENTITIES");
        std::string rest = sound.substr(start);
        Note("block" + DamageText(rest, dice));
        SaveFile("block.dxf", sound.substr(0, start) + rest);
        AcDbObjectId block, reference;
        if (!drawing.ImportBlockFromDwg("block.dxf", "Damaged", block, true, nullptr)) continue;
        Note("(read)");
        drawing.InsertBlockRefWithAttributes(block, reference, {0, -500, 0}, 1, 2, "0", {"R"}, {"120"}, {},
                                             ColourByLayer);
    }
    host.Ask([] { ZoomToBox({{-20, -520}, {20, -480}}); });
    host.Type("@picture drawing view.png");
}

// Its entities tell whose they are, and it keeps the lists of what is erased before an object is drawn again.
void Damaged::OpenDrawings() {
    host.AnswerFile(folder / "sound.dxf");
    host.Type("saveas");
    std::string drawing = Content("sound.dxf");
    for (int i = 0; i < Rounds(1); ++i) {
        std::string error, damaged = drawing;
        const std::size_t objects = damaged.rfind("\nOBJECTS");
        const std::size_t start = dice.Any({std::size_t(0), damaged.find("\nENTITIES"), objects});
        std::string rest = damaged.substr(start);
        Note("drawing" + DamageText(rest, dice));
        // replace changes `damaged` itself, so it holds just what was saved when it becomes the
        // next drawing.
        SaveFile("damaged.dxf", damaged.replace(start, std::string::npos, rest));
        // The damage that is taken gathers.
        if (GetDocumentManager().openDrawing("damaged.dxf", error)) drawing = damaged;
    }
    Work(AnyRoad());
}

void Damaged::ReadPaletteStates() {
    ASSERT_TRUE(WritePaletteSetState("sound.xml", "psMain", {}));
    for (int i = 0; i < Rounds(20); ++i) {
        c_PaletteSetState state;
        // The result is ignored, as a damaged file may be refused; whatever state is left must
        // still be written and read back.
        ReadPaletteSetState(DamagedFile("damaged.xml", Content("sound.xml")), "psMain", state);
        EXPECT_TRUE(WritePaletteSetState("damaged.xml", "psMain", state));
        EXPECT_TRUE(ReadPaletteSetState("damaged.xml", "psMain", state));
    }
}

// One test, because the site takes longer to build than most of these take.
TEST_P(Damaged, OtherFiles) {
    LoadCharacteristicProfiles();
    for (int i = 0; i < Rounds(1); ++i) ImportTexts();
    OpenTerrainProjects();
    ImportBlocks();
    OpenDrawings();
    PasteObjects();
    ReadPaletteStates();
    ExpectToComeBack();
}

// The names end in the seed, as in Damaged.Workspace/1, so a failure tells which seed to put in
// RUVI_DAMAGES.
INSTANTIATE_TEST_SUITE_P(, Damaged, Seeds(), testing::PrintToStringParamName());

using MistypedCoordinate = Site;

// An end typed far too far away has to be reported without flooding the drawing or losing the
// sections, and a sensible value has to bring the regular stations back.
TEST_F(MistypedCoordinate, IsToldAndCostsNoSectionsOrMarks) {
    c_RuMnDesignObject& road = *Objects().front();
    const auto moveEnd = [&](double x) {
        host.Ask([&] { EditCurve(road.GetOs(), 2, [&](auto& curve) { curve.SetTeme({x, 0}, false); }); });
    };
    const auto stations = [&] {
        std::string text;
        for (c_RuMnPrProfilDef& section : road.GetPrProfilDefSeznam().Items())
            if (double stac = 0; section.GetStac(stac)) text += FormatText("%.0lf ", stac);
        return text;
    };
    const std::size_t entities = host.All().size();
    moveEnd(2'000'000);
    EXPECT_TRUE(HasPrinted("The axis is longer than 300 km")) << host.Output();
    SetCommandDesignObject(&road);
    host.Type("ruvios3d");
    // The last is that of the apex, and at 58, where the curve began, the wall still ends.
    EXPECT_EQ(stations(), "0 50 58 77 97 100 112 132 150 200 2000004 ");
    // Twice the entities from before is the bound: marks at regular short distances along 2000 km
    // would go far past it.
    EXPECT_LT(host.All().size(), 2 * entities);

    moveEnd(300);
    // The message was printed after the first move, so this holds only because output from before
    // the last step no longer counts.
    EXPECT_FALSE(HasPrinted("longer than"));
    EXPECT_EQ(stations(), "0 50 58 68 88 100 120 140 150 200 250 300 306 ");

    host.Ask([&] { ToRoadObject(&road)->CreateVertLom(nullptr, 1e9, 100, 0); });
    EXPECT_TRUE(HasPrinted("The grade line is longer than 300 km")) << host.Output();
    EXPECT_LT(host.All().size(), 2 * entities);
}

}  // namespace
