/*
 * Types the main commands at the test host as a user would and checks which object they work on,
 * what they ask and print, and what the drawing, the workspace and the terrain hold afterwards.
 * Witness just notes the calls it gets, for the tests of which object a command reaches; other
 * tests lay real roads and compare pictures or messages. Answers to message boxes and file dialogs
 * are queued before the command that asks, so their order has to match its questions. KeptGround
 * adds a surveyed terrain and a road for the messages about sections that keep their own ground.
 */
#include "alignment/ground/TerrainLine.h"
#include "model/application/DesignApplication.h"
#include "model/settings/DesignSettings.h"
#include "platform/editor/commands/Commands.h"
#include "platform/editor/view/View.h"
#include "platform/os/Files.h"
#include "platform/window/Palette.h"
#include "platform/window/dialogs/Templates.h"
#include "road/ui/commands/CommandObject.h"
#include "road/ui/commands/Launchers.h"
#include "terrain/application/TerrainApplication.h"
#include "tests/TestDesign.h"
#include "tests/TestPicture.h"
#include "tests/TestSite.h"
#include "tests/design_app/DesignProgram.h"
#include "xsection/stations/ProfileDefinition.h"
#include "xsection/stations/StationList.h"

#include <QApplication>
#include <QDeadlineTimer>
#include <QDialog>
#include <QMainWindow>
#include <QMenuBar>

namespace {

// Tells what commands have done with it.
class Witness : public TestDesignObject {
public:
    using TestDesignObject::TestDesignObject;

    // Each word ends in a space, so the string shows the order of the calls and how often each
    // came.
    void UpdateOsTrup(bool) override { calls += "update "; }
    void DrawOs(bool withTrup) override { calls += withTrup ? "body " : "plan "; }
    void DrawOs3D() override { calls += "3D "; }
    void DrawVp() override { calls += "profile "; }
    void DrawOsPrecni() override { calls += "marks "; }
    void RedrawQueuedPrecni() override { calls += "sections "; }
    void EraseDrawing() override { calls += "erase "; }
    bool ZoomOs(bool always) override { return calls += always ? "zoom " : "zoom-if-needed ", true; }
    bool ZoomVp() override { return calls += "zoom-profile ", true; }

    std::string calls;
};

class MainCommands : public DesignProgram {
protected:
    // A project with two sewers, shown in the palette.
    void AddWitnesses() {
        c_RuMnFolderOfObjects& root =
            GetCurrentWorkspace()->AddProject(std::make_unique<c_RuMnDesignProject>("P"))->GetRootFolder();
        // The folder owns the objects; a and b are valid only as long as the project stays.
        a = root.AddObject(std::make_unique<Witness>(&root, "A"));
        b = root.AddObject(std::make_unique<Witness>(&root, "B"));
        a->kind = b->kind = DesignObjectKind::Sewer;
        host.Type("ruvi");
    }
    bool Quits() {
        // The zoom asks for its first corner only if the program still takes commands, so that
        // prompt means it has stayed.
        host.Type("quit", "zoom e");
        return !HasPrinted("First corner");
    }

    // The window looks now and then what to show.
    static std::string TitleOnceItIs(const std::string& expected) {
        const auto title = [] { return GetMainWindow()->windowTitle().toStdString(); };
        // Waits up to 5 s, handling events for at most 20 ms at a time. The title is returned
        // either way, so a failed comparison shows what it was.
        for (const QDeadlineTimer late(5000); title() != expected && !late.hasExpired();)
            QApplication::processEvents(QEventLoop::AllEvents, 20);
        return title();
    }

    Witness* a = nullptr;
    Witness* b = nullptr;
};

}  // namespace

TEST_F(MainCommands, WorkOnTheObjectThatIsSelected) {
    AddWitnesses();
    host.Type("ruvidrawvp");
    EXPECT_TRUE(HasPrinted("Select a design object"));

    // The button for the plan gives A "update plan sections zoom-if-needed", ruvizoomos gives
    // "zoom" and the profile's button the rest. Selecting the workspace afterwards leaves B the
    // object of the commands, so 3D and erase still reach it.
    host.Type("@select workspace #1 P A", "@press BITMAP_DRAW_PLAN", "ruvizoomos",
              "@press BITMAP_DRAW_PROFILE", "@select workspace #1 P B", "@press BITMAP_RECALCULATE",
              "@select workspace #1", "ruvios3d", "ruvideletedwg", "ruvidrawopp");
    EXPECT_EQ(a->calls, "update plan sections zoom-if-needed zoom profile zoom-profile ");
    EXPECT_EQ(b->calls, "body zoom-if-needed 3D erase ");
    EXPECT_TRUE(HasPrinted("doesn't apply to the kind of object that \"B\" is"));
}

TEST_F(MainCommands, ErasingADrawingTakesAllOfItAndAsksWhereUndoCannotHelp) {
    c_RuRdRoadObject& road = AddRoad("A1");
    LayAxis(road.GetOs(), {{0, 0}, {100, 0}});
    LayGradeLine(road.GetNiveleta(), {{0, 102}, {100, 102}});
    host.Type("ruvidrawos", "ruvidrawvp", "RuViDrawProfiliList", "@ok", "ruvios3d");
    const std::size_t drawn = host.All().size();
    host.Type("ruvideletedwg");
    EXPECT_EQ(host.All().size(), 0u);
    host.Type("undo");
    EXPECT_EQ(host.All().size(), drawn);

    // Once a setting has changed, the same command has to ask first: Cancel keeps the drawing, Ok
    // empties it.
    road.ChangeNastavitve()->SetInt(Setting::FirstSectionNumber, 10);
    host.Answer(MessageAnswer::Cancel);
    host.Type("ruvideletedwg");
    EXPECT_EQ(host.Messages().back(), "Delete all that is drawn of A1? This can't be undone.");
    EXPECT_EQ(host.All().size(), drawn);
    host.Answer(MessageAnswer::Ok);
    host.Type("ruvideletedwg");
    EXPECT_EQ(host.All().size(), 0u);
}

TEST_F(MainCommands, APaletteButtonEndsTheCommandThatWaits) {
    AddWitnesses();
    // The zoom still waits for a corner when the button is pressed; the profile is drawn
    // nonetheless, and the command typed next runs as well.
    host.Type("@select workspace #1 P A", "zoom", "@press BITMAP_DRAW_PROFILE", "ruvios3d");
    EXPECT_EQ(a->calls, "profile zoom-profile 3D ");
}

TEST_F(MainCommands, KeepTheirObjectUntilTheWorkspaceIsReallyReplaced) {
    const c_RuRdRoadObject& road = AddRoad("A1");
    SaveFile(folder / "damaged.ruw", "no workspace");
    // The first name answers the save, the second the opening that fails. The old workspace stays,
    // and with it the object.
    host.AnswerFile(folder / "site.ruw");
    host.AnswerFile(folder / "damaged.ruw");
    host.Type("RuViSave", "RuViOpenWorkspace", CanUse("BITMAP_RECALCULATE", true));
    EXPECT_EQ(GetCommandDesignObject(), &road);

    // Its road has the same id.
    host.AnswerFile(folder / "site.ruw");
    host.Type("RuViOpenWorkspace");
    // A lookup by id would find the new road here, so the object has to be forgotten when its
    // workspace goes.
    EXPECT_FALSE(GetCommandDesignObject());

    Stop();
    // Emptied while the module is stopped, so the name below can only come from what Start reads
    // back.
    GetRuviApp()->SetLastWorkspace("");
    Start();
    EXPECT_EQ(GetRuviApp()->GetLastWorkspace(), folder / "site.ruw");
}

TEST_F(MainCommands, ZoomToAPendingWindowOnce) {
    SetPendingViewWindow({100, 200}, {300, 400});
    // The apostrophe runs the command within the waiting zoom. The centre is the middle of the
    // window: (100 + 300) / 2 = 200 and (200 + 400) / 2 = 300.
    host.Type("zoom", "'RuViZoomWindow", TestHost::Esc);
    EXPECT_EQ(GetView().center, AcGePoint2d(200, 300));
    // From a reset view, a second use has to change nothing, because the first used the window up.
    SetView({});
    host.Type("RuViZoomWindow");
    EXPECT_EQ(GetView().center, AcGePoint2d(0, 0));
}

TEST_F(MainCommands, LeavingAsksOnceAndStaysUnlessTheChangesAreSafeOrGivenUp) {
    AddRoad("A1");
    // The terrain has changes of its own besides the workspace's, yet one question covers both.
    GetZeminApp()->SetModified(true);
    host.Answer(MessageAnswer::Cancel);
    EXPECT_FALSE(Quits());

    host.Answer(MessageAnswer::Yes);
    // The folder to save in does not exist, so saving fails and the program has to stay open.
    host.AnswerFile(folder / "missing/site.ruw");
    EXPECT_FALSE(Quits());

    host.Answer(MessageAnswer::No);
    EXPECT_TRUE(Quits());
    // Changes given up on quitting aren't asked about again when the module is unloaded.
    Stop();
    EXPECT_EQ(host.Messages().size(), 1u);
    Start();
}

TEST_F(MainCommands, TheTitleNamesDrawingAndWorkspaceEachWithItsOwnStar) {
    const auto expectTitle = [](const std::string& title) { EXPECT_EQ(TitleOnceItIs(title), title); };
    expectTitle("New drawing - New workspace - cadhost");
    AddRoad("A1");
    host.AnswerFile(folder / "map.dxf");
    // The road has changed the workspace and the line the drawing; saving the drawing takes away
    // only its own star.
    host.Type("line", "0,0", "9,9", "", "save");
    EXPECT_TRUE(HasPrinted("Drawing saved: " + (folder / "map.dxf")));
    expectTitle("map.dxf - New workspace* - cadhost");

    host.AnswerFile(folder / "site.ruw");
    host.Type("line", "0,0", "9,9", "", "RuViSave");
    EXPECT_TRUE(HasPrinted("Workspace saved: " + (folder / "site.ruw")));
    expectTitle("map.dxf* - site.ruw - cadhost");

    // Saved in a file of its own, the terrain is still not in the workspace's.
    GetZeminApp()->SetModified(true);
    host.AnswerFile(folder / "site.terrain");
    EXPECT_TRUE(GetZeminApp()->SaveProject());
    expectTitle("map.dxf* - site.ruw* - cadhost");
}

TEST_F(MainCommands, DrawAgainWhatHasChangedWhileTheDrawingWasClosed) {
    const std::string drawing = folder / "map.dxf", workspace = folder / "site.ruw";
    for (const double x : {0.0, 120.0})
        for (const double y : {-30.0, 30.0}) SurveyPoint({x, y, 100});
    AddRoad("A1");
    const auto road = [] { return ToRoadObject(RootFolder().GetObjects().GetTail()); };
    LayAxis(road()->GetOs(), {{0, 0}, {120, 0}});
    LayGradeLine(road()->GetNiveleta(), {{0, 103}, {120, 100}});
    const auto draw = [&] {
        host.Ask([] { GetZeminApp()->GetDefaultPovrsina()->DrawTriangles(); });
        host.Type("ruvidrawvp");
    };
    draw();
    host.Type("line", "0,-500", "9,-500", "");
    host.AnswerFile(drawing);
    host.Type("saveas", "undo");
    EXPECT_TRUE(HasPrinted("Undone: line")) << "saving is no step";
    host.Type("redo");
    host.AnswerFile(workspace);
    host.Type("RuViSaveAs");

    enum class Change { None, Settings, Ground };
    // The drawing's file isn't saved again in the loop, so each round opens the old one beside the
    // workspace as it is now. The changes add up: in the last round the file lacks both the new
    // scale and the new ground.
    for (const Change change : {Change::None, Change::Settings, Change::Ground}) {
        if (change == Change::Settings)
            road()->ChangeNastavitve()->SetDouble(Setting::ProfileHeightScale, 50);
        // Under the middle of the road the ground rises from 100 to 104, above the grade line's
        // 101.5 there.
        if (change == Change::Ground) SurveyPoint({60, 0, 104});
        draw();
        host.Type("RuViSave");
        const Picture newest = TakePicture(host.All(), LabelTexts::Included);
        host.Answer(MessageAnswer::No);
        host.AnswerFile(drawing);
        host.Type("open");
        EXPECT_EQ(HasPrinted("changed while the drawing was closed, and are drawn again: A1"),
                  change != Change::None);
        EXPECT_EQ(Differences(TakePicture(host.All(), LabelTexts::Included), newest), "");
    }
}

TEST_F(MainCommands, NameANewRoadThatADrawingLacksUntilThatIsSaved) {
    const auto layRoad = [&](const char* name) {
        AddRoad(name);
        LayAxis(ToRoadObject(RootFolder().GetObjects().GetTail())->GetOs(), {{0, 0}, {120, 0}});
    };
    layRoad("A1");
    host.AnswerFile(folder / "map.dxf");
    host.Type("ruvidrawos", "saveas");
    layRoad("B2");
    // In the first round the file dates from before B2, which is named as not drawn; the save at
    // the end notes it, and the second opening says nothing.
    for (const bool isNew : {true, false}) {
        host.Answer(MessageAnswer::No);
        host.AnswerFile(folder / "map.dxf");
        host.Type("open");
        EXPECT_EQ(HasPrinted("These are not drawn here: B2"), isNew);
        host.Type("save");
    }
}

TEST_F(MainCommands, NameARoadThatAnOpenedWorkspaceBringsBackWithoutItsDrawing) {
    for (const char* name : {"A1", "B2"}) {
        AddRoad(name);
        host.Type("ruos", "0,0", "90,0", TestHost::Esc);
    }
    host.AnswerFile(folder / "map.dxf");
    host.Type("saveas");
    host.AnswerFile(folder / "site.ruw");
    host.Type("RuViSaveAs");
    // The rounds build on each other: B2 is deleted with its picture and comes back without it,
    // then the same happens to A1, so that both lack their pictures at the end.
    for (const auto& [deleted, missing] : {std::pair("B2", "B2"), {"A1", "A1, B2"}}) {
        host.Answer(MessageAnswer::Ok);
        host.Type(std::string("@select workspace #1 #1 ") + deleted, "@key workspace Delete");
        host.Answer(MessageAnswer::No);
        host.AnswerFile(folder / "site.ruw");
        host.Type("RuViOpenWorkspace");
        EXPECT_TRUE(HasPrinted(std::string("These are not drawn here: ") + missing)) << deleted;
    }
}

TEST_F(MainCommands, ShowASectionOnItsSheetAgainOnceAStateWithoutItHasLeft) {
    // Looked up anew each time, because opening a workspace replaces its objects and a kept
    // pointer would dangle.
    const auto road = [] { return ToRoadObject(RootFolder().GetObjects().GetTail()); };
    const auto workspace = [&](const char* command, const char* name) {
        host.Answer(MessageAnswer::No);
        host.AnswerFile(folder / name);
        host.Type(command);
    };
    AddRoad("A1");
    LayAxis(road()->GetOs(), {{0, 0}, {120, 0}});
    // Three states are saved: axis.ruw has no grade line, first.ruw lacks the section added at 50,
    // and last.ruw has it and matches what is drawn.
    workspace("RuViSaveAs", "axis.ruw");
    LayGradeLine(road()->GetNiveleta(), {{0, 103}, {120, 100}});
    workspace("RuViSaveAs", "first.ruw");
    host.Type("RuViPrProfilAdd", "50,0", TestHost::Esc, "ruvidrawos", "ruvidrawvp", "RuViDrawProfiliList",
              "@ok");
    workspace("RuViSaveAs", "last.ruw");
    const auto picture = [&] { return TakePicture(host.All(), LabelTexts::Included); };
    const Picture drawn = picture();

    for (const char* const other : {"axis.ruw", "first.ruw"}) {
        SCOPED_TRACE(other);
        workspace("RuViOpenWorkspace", other);
        // A changed first number makes the pictures follow the other state, so that the sheets
        // really are redrawn without the section.
        road()->ChangeNastavitve()->SetInt(Setting::FirstSectionNumber, 10);
        host.Type("zoom", "e");
        EXPECT_NE(Differences(picture(), drawn), "");
        workspace("RuViOpenWorkspace", "last.ruw");
        EXPECT_EQ(Differences(picture(), drawn), "");
    }

    // Drawn anew from such a state, the sheets have no place for it.
    const auto countTitles = [&] { return std::ranges::count(host.All(), "PpIme", &AcDbEntity::layer); };
    const auto titles = countTitles();
    workspace("RuViOpenWorkspace", "first.ruw");
    // These sheets are laid out for the state without the section, so its title is the one that is
    // lacking afterwards.
    host.Type("ruvi", "@select workspace #1 #1 #1", "RuViDrawProfiliList", "@ok");
    workspace("RuViOpenWorkspace", "last.ruw");
    EXPECT_EQ(countTitles(), titles - 1);
}

TEST_F(MainCommands, DrawAgainWhatAnOpenedWorkspaceHasOtherwiseThanTheOpenDrawing) {
    AddRoad("A1");
    const auto road = [] { return ToRoadObject(RootFolder().GetObjects().GetTail()); };
    LayAxis(road()->GetOs(), {{0, 0}, {120, 0}});
    LayGradeLine(road()->GetNiveleta(), {{0, 103}, {120, 100}});
    host.AnswerFile(folder / "map.dxf");
    host.Type("ruvidrawvp", "saveas");

    const auto drawAtScale = [&](double scale) {
        road()->ChangeNastavitve()->SetDouble(Setting::ProfileHeightScale, scale);
        host.Type("ruvidrawvp");
        return TakePicture(host.All(), LabelTexts::Included);
    };
    const Picture saved = drawAtScale(50);
    host.AnswerFile(folder / "site.ruw");
    host.Type("RuViSaveAs");
    for (const bool isChanged : {false, true}) {
        // Only the second round has unsaved changes, drawn at 200 while the file holds 50, so only
        // then is an answer needed.
        if (isChanged) {
            EXPECT_NE(Differences(drawAtScale(200), saved), "");
            host.Answer(MessageAnswer::No);
        }
        host.AnswerFile(folder / "site.ruw");
        host.Type("RuViOpenWorkspace");
        EXPECT_EQ(HasPrinted("changed while the drawing was closed"), isChanged);
        EXPECT_EQ(Differences(TakePicture(host.All(), LabelTexts::Included), saved), "");
    }
}

class KeptGround : public MainCommands {
protected:
    KeptGround() {
        GetZeminApp()->EnsureFirstPovrsina();
        Read(100);
    }

    c_RuRdRoadObject& LayRoad() {
        c_RuRdRoadObject& added = AddRoad("A1");
        LayAxis(added.GetOs(), {{0, 0}, {120, 0}});
        return added;
    }

    // A survey with level ground, and other points than those measured for the section.
    void Read(double height) {
        std::string lines;
        // Two rows of six points: i / 2 is a whole number, so 0 gives (-10, -20), 1 gives (-10,
        // 20) and 11 gives (90, 20). The point numbers stay the same, so reading another height
        // acts as a correction of the survey.
        for (int i = 0; i < 12; ++i)
            lines += FormatText("%ld %ld %ld %.2lf\n", i, i / 2 * 20 - 10, i % 2 * 40 - 20, height);
        SaveFile(folder / "points.txt", lines);
        host.AnswerFile(folder / "points.txt");
        host.Type("ruvizemin", "@select terrain #1 #1", "@press BITMAP_IMPORT_FILE");
    }

    bool IsTold() const { return HasPrinted("keep their own ground: A1 (" + section.GetName() + ")"); }

    // Measured, and so in the terrain too.
    c_RuTrTockaIdArray Measure(const std::vector<AcGePoint3d>& points) {
        c_RuTrTockaIdArray ids;
        for (const AcGePoint3d& point : points) ids.push_back(SurveyPoint(point));
        return ids;
    }

    const TemporaryFolder folder;
    // Set up before the constructor's body reads the survey, and ahead of section, which refers to
    // the first one in this road's list.
    c_RuRdRoadObject& road = LayRoad();
    c_RuMnPrProfilDef& section = *road.GetPrProfilDefSeznam().GetAt(0);
};

TEST_F(KeptGround, IsToldWhenTheTerrainUnderItIsDeleted) {
    const auto isToldAfter = [&](const auto&... lines) {
        host.Answer(MessageAnswer::Ok);
        host.Type(lines...);
        return IsTold();
    };
    const auto deleteGroup = [&] {
        return isToldAfter("ruvizemin", "@select terrain #1 #1 #1", "@menu 32779");
    };
    EXPECT_FALSE(deleteGroup());
    section.AddTerrainPoint(GetZeminApp()->GetDatabase().AddOwnTocka({{0, 5, 101}, false}));
    Read(100);
    GetZeminApp()->GetDefaultPovrsina()->DrawGroups();
    // The window holds the points at x = 70 and 90 in both rows, which makes the four; the section
    // at 0 lies between those at -10 and 10.
    EXPECT_FALSE(isToldAfter("RuViDeleteTerrainPoint", "w", "65,-30", "95,30", "")) << "far away";
    EXPECT_TRUE(HasPrinted("deleted: 4")) << host.Output();
    EXPECT_TRUE(deleteGroup()) << host.Output();
    Read(100);
    EXPECT_TRUE(isToldAfter("RuViTrZeminDatabaseEmpty")) << host.Output();
    Read(100);
    host.Answer(MessageAnswer::No);  // the changes aren't saved
    host.Type("ruvizemin", "@select terrain #1", "@menu 32786");
    EXPECT_TRUE(IsTold()) << host.Output();
}

// Where it has been measured in profiles only, these are the terrain.
TEST_F(KeptGround, IsToldWhenTheMeasuredTerrainIsDeleted) {
    // Drops the survey that the constructor has read, so that only the measured points are left as
    // terrain.
    GetZeminApp()->GetDatabase().ClearAll();
    section.SetTerrainPoints(Measure({{0, 8, 100}, {0, -4, 100}}));
    section.SetTerrainFromPoints(true);
    // The second profile, at x = 20, gives the terrain breadth; the two points of the first lie on
    // one line and make no triangle.
    Measure({{20, 8, 100}, {20, -4, 100}});
    host.Answer(MessageAnswer::Ok);
    host.Type("ruvizemin", "@select terrain #1 #1 #1", "@menu 32779");
    EXPECT_TRUE(IsTold()) << host.Output();
}

TEST_F(KeptGround, IsToldWhenASurveyedProfileIsDeletedWithTheTerrain) {
    section.SetTerrainPoints(Measure({{0, 8, 100}, {0, -4, 100}}));
    section.SetTerrainFromPoints(true);
    GetZeminApp()->GetDefaultPovrsina()->DrawGroups();
    const auto isToldAfterDeletion = [&](const char* from, const char* to) {
        host.Answer(MessageAnswer::Ok);
        host.Type("RuViDeleteTerrainPoint", "w", from, to, "");
        return HasPrinted("have lost points too: A1 (" + section.GetName() + ")");
    };
    EXPECT_FALSE(isToldAfterDeletion("65,-30", "95,30")) << host.Output();
    // From -5 to 5 the window takes both measured points at x = 0 and none of the survey, whose
    // nearest are at -10 and 10.
    EXPECT_TRUE(isToldAfterDeletion("-5,-30", "5,30")) << host.Output();
}

TEST_F(KeptGround, IsToldOfTypedHeightsWhenASurveyIsCorrected) {
    section.AddTerrainPoint(GetZeminApp()->GetDatabase().AddOwnTocka({{0, 5, 101}, false}));
    // Reading the same height again changes nothing under the typed point, while half a metre less
    // does.
    for (const auto& [height, isTold] : {std::pair(100.0, false), {99.5, true}}) {
        Read(height);
        EXPECT_EQ(IsTold(), isTold) << host.Output();
    }

    // A terrain project may bring the correction too.
    host.AnswerFile(folder / "corrected.terrain");
    host.Type("ruvitrsaveas");
    Read(100);
    host.Answer(MessageAnswer::No);  // the changes aren't saved
    // The file holds 99.5 and the survey was read at 100 again, so the first opening changes the
    // ground; the second finds it as it is.
    for (const bool isTold : {true, false}) {
        host.AnswerFile(folder / "corrected.terrain");
        host.Type("ruvitropen");
        EXPECT_EQ(IsTold(), isTold) << host.Output();
    }
}

// Also of one that shapes the terrain itself. A dyke between the survey's points was always off the terrain.
TEST_F(KeptGround, IsToldOfMeasuredLinesWhenASurveyIsCorrected) {
    // Three points lie within 2 cm of the level survey, and the two at 102 form the dyke.
    const std::vector<AcGePoint3d> dyke{
        {0, 8, 100}, {0, 4, 100.02}, {0, 2, 102}, {0, -2, 102}, {0, -4, 99.99}};
    const auto expectTold = [&](const std::string& message) {
        // At 100.12 the three points near the ground are off by 10 to 13 cm, which is told; the 2
        // cm at most when it is at 100 are not. Back at 100 the message has to stay away again.
        for (const auto& [height, isTold] : {std::pair(100.0, false), {100.12, true}, {100.0, false}}) {
            Read(height);
            EXPECT_EQ(HasPrinted(message), isTold) << height << host.Output();
        }
    };
    c_RuTrTockaIdArray besideTerrain;
    for (const AcGePoint3d& point : dyke)
        besideTerrain.push_back(GetZeminApp()->GetDatabase().AddOwnTocka({point, false}));
    section.SetTerrainFromPoints(true);
    for (const c_RuTrTockaIdArray& profile : {besideTerrain, Measure(dyke)}) {
        section.SetTerrainPoints(profile);
        expectTold("keep their own ground: A1 (" + section.GetName() + ")");
    }
    // Without points in the section, only the ground line of the road's profile is left to be told
    // of, and that message names no section.
    section.SetTerrainPoints({});
    road.GetVpZemin().SetPoints(Measure({{5, 0, 100}, {45, 0, 100.01}, {75, 0, 99.99}}));
    expectTold("keep ground of their own: A1");
}

TEST_F(MainCommands, TheMenuBarSendsThemWhileTheModuleIsLoaded) {
    QAction* const palette = FindMenuEntry(*GetMainWindow()->menuBar(), 1);
    ASSERT_TRUE(palette);
    // The entry is triggered while the zoom waits, and the palette has to show its workspace page
    // all the same.
    host.Type(
        "zoom", [&] { palette->trigger(); }, Shows("workspace", "Workspace"));
    Stop();
    EXPECT_FALSE(FindMenuEntry(*GetMainWindow()->menuBar(), 1));
    host.Type("ruvi");
    EXPECT_EQ(GetLastCommandEnd(), CommandEnd::Unknown);
    Start();
}

TEST_F(MainCommands, TheOneAboutBoxShowsOnlyTheSupportThatIsSet) {
    WriteSetting(R"(RUVI\Tandrel\RUVI1.0\Support)", "Contact", "<b>Room 12");
    // The contact has to appear with its tag as plain text, and the web page, which isn't set,
    // can't be used. Asked for twice, there is still one box.
    host.Type("RuViAbout", "@cancel", "RuViAbout", Shows("version", GetRuviApp()->GetVersion()),
              Shows("contact", "<b>Room 12"), CanUse("webPage", false));
    EXPECT_EQ(GetMainWindow()->findChildren<QDialog*>().size(), 1);
}
