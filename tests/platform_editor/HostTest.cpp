/*
 * Exercises the host around the commands: opening, saving and replacing drawings, undo, document
 * locks, loaded modules, system variables and the view. Most tests set up answers for the message
 * and file dialogs first, then type commands, and look at the database, the output or the saved
 * file. Files go to a temporary folder of the test's own. A drawing is often saved and opened
 * again, since what has to survive is the state in the file and not just that in memory.
 */
#include "platform/editor/commands/Commands.h"
#include "platform/editor/input/Prompts.h"
#include "platform/editor/view/View.h"

#include "platform/database/dxf/DrawingFile.h"
#include "platform/database/entities/Curves.h"
#include "platform/os/Files.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

namespace {

TEST(Host, AsksBeforeWorkIsLost) {
    TestHost host;
    const TemporaryFolder folder;
    host.Type("new");  // nothing was drawn: no question
    EXPECT_TRUE(host.Messages().empty());

    host.Add(AcDbPoint({1, 2, 3}));
    // Cancel calls off the whole command, so the point is still there.
    host.Answer(MessageAnswer::Cancel);
    host.Type("new");
    EXPECT_EQ(host.All().size(), 1u);

    // Yes saves first, and as the drawing has no file yet, a name is asked for. Only then is it
    // replaced by an empty one.
    host.Answer(MessageAnswer::Yes);
    host.AnswerFile(folder / "a.dwg");
    host.Type("new");
    EXPECT_EQ(host.All().size(), 0u);

    // The file is found although the case of its name differs, and the document's path must then
    // name a file that exists.
    host.AnswerFile(folder / "A.DWG");
    host.Type("open");
    EXPECT_EQ(host.Only<AcDbPoint>().position(), (AcGePoint3d{1, 2, 3}));
    EXPECT_TRUE(FileExists(GetDocumentManager().curDocument()->path()));

    // A name that can't be written to: the drawing stays, and so does the program.
    host.Add(AcDbPoint({4, 5, 6}));
    GetDocumentManager().curDocument()->setPath(folder / "none/a.dxf");
    host.Answer(MessageAnswer::Yes);
    // The folder "none" doesn't exist, so the save fails and the quit is called off. The erase
    // that follows shows that commands still run.
    host.Type("quit", "erase", "all", "");
    EXPECT_EQ(host.Messages().size(), 2u);
    EXPECT_EQ(host.All().size(), 0u);

    host.Answer(MessageAnswer::No);
    host.Type("quit", "zoom", "e");
    // Once the quit has gone through there is no next command, whatever input is left.
    EXPECT_FALSE(RunNextCommand());
}

TEST(Host, ADrawingComesBackWithItsView) {
    TestHost host;
    const TemporaryFolder folder;
    const auto saveAndOpen = [&] {
        // No answer is prepared for "new": after a save there are no changes to ask about.
        host.Type("save", "new");
        host.AnswerFile(folder / "a.dxf");
        host.Type("open");
    };
    host.Add(AcDbPoint({0, 0, 0}));
    host.Add(AcDbPoint({462000, 101000, 0}));
    host.AnswerFile(folder / "a.dxf");
    saveAndOpen();
    EXPECT_EQ(GetView().center, (AcGePoint2d{231000, 50500})) << "nobody has looked at it: all of it";

    // The window is 20 wide and 200 high, so its height decides, and a margin of 5 percent makes
    // it 210.
    host.Type("zoom", "461990,100900", "462010,101100");
    // The second round would show a margin added anew or a center that drifts with each save.
    for (int day = 0; day < 2; ++day) {
        saveAndOpen();
        EXPECT_EQ(GetView().center, (AcGePoint2d{462000, 101000}));
        EXPECT_DOUBLE_EQ(GetView().height, 210);
    }
}

TEST(Host, TakesAndKeepsTheViewOfAnotherProgram) {
    // Group 12/22 is the center relative to the target in 17/27, so (10,20) and (1000,2000) give
    // (1010,2020). Where the stored view is of no use, the expected center is that of the line
    // from (1000,2000) to (2000,3000), as if nobody had set a view.
    const struct {
        const char* groups;
        AcGePoint2d center;
    } cases[] = {{"12\n10\n22\n20\n17\n1000\n27\n2000\n40\n50\n", {1010, 2020}},
                 {"12\n0\n22\n0\n40\n50\n", {1500, 2500}},  // it would show nothing
                 {"12\n1010\n22\n2020\n16\n1\n26\n1\n36\n1\n40\n50\n", {1500, 2500}},  // oblique
                 {"12\n1010\n22\n2020\n40\n-50\n", {1500, 2500}}};
    for (const auto& [groups, center] : cases) {
        SCOPED_TRACE(groups);
        TestHost host;
        const TemporaryFolder folder;
        const std::string file = folder / "a.dxf";
        SaveFile(file, std::string("0\nSECTION\n2\nTABLES\n0\nTABLE\n2\nVPORT\n0\nVPORT\n2\n*ACTIVE\n") +
                           groups +
                           "14\n12.75\n0\nENDTAB\n0\nENDSEC\n0\nSECTION\n2\nENTITIES\n"
                           "0\nLINE\n10\n1000\n20\n2000\n11\n2000\n21\n3000\n0\nENDSEC\n0\nEOF\n");
        std::string error;
        ASSERT_TRUE(GetDocumentManager().openDrawing(file, error)) << error;
        EXPECT_EQ(GetView().center, center);

        // The new view has to be written into the record that the file brought along, not into a
        // fresh one, or its group 14 would be lost.
        host.Type("zoom", "1100,2100", "1300,2300", "save");
        ASSERT_TRUE(GetDocumentManager().openDrawing(file, error)) << error;
        EXPECT_EQ(GetView().center, (AcGePoint2d{1200, 2200}));
        EXPECT_NE(ContentOf(file).find("\n12.75\n"), std::string::npos) << "the record's other groups stay";
    }
}

TEST(Host, AFileThatCannotBeReadLeavesTheDrawing) {
    TestHost host;
    const TemporaryFolder folder;
    host.Add(AcDbPoint({1, 2, 3}));
    ASSERT_EQ(SaveFile(DrawingPath(folder / "bad.dwg"), "no drawing"), FileCause::None);
    std::string error;
    for (const char* name : {"bad.dwg", "none.dwg"}) {
        // Neither a file with unreadable content nor one that is missing may replace the open
        // drawing, and both have to give a message.
        EXPECT_FALSE(GetDocumentManager().openDrawing(folder / name, error));
        EXPECT_NE(error, "");
        EXPECT_EQ(host.All().size(), 1u);
    }
    // Another program's file isn't taken for the host's own beside it.
    SaveFile(folder / "plan.dwg", "AC1032");
    ASSERT_TRUE(GetDocumentManager().saveDrawing(folder / "plan.dxf", error)) << error;
    EXPECT_FALSE(GetDocumentManager().openDrawing(folder / "plan.dwg", error));
    EXPECT_NE(error.find("plan.dwg\" can't be read: only DXF"), std::string::npos) << error;
}

TEST(Host, TakesBackWhatACommandDid) {
    TestHost host;
    const TemporaryFolder folder;
    host.Add(AcDbPoint({1, 2, 3}));
    host.Add(AcDbPoint({4, 5, 6}));
    // The points were added outside of a command and a lock, so there is no step to take back.
    host.Type("u");
    EXPECT_NE(host.Output().find("Nothing to undo."), std::string::npos);

    host.Type("erase", "all", "");
    host.AnswerFile(folder / "a.dwg");
    host.Type("save");  // which changes nothing that could be taken back
    EXPECT_EQ(host.All().size(), 0u);
    host.Type("u");
    EXPECT_NE(host.Output().find("Undone: erase."), std::string::npos);
    EXPECT_EQ(host.All().size(), 2u);
    host.Type("redo");
    EXPECT_NE(host.Output().find("Redone: erase."), std::string::npos);
    EXPECT_EQ(host.All().size(), 0u);
    host.Type("redo");
    EXPECT_NE(host.Output().find("Nothing to redo."), std::string::npos);
    {
        // The outermost lock makes one step of all that happens under it. The end of the inner
        // lock must not split it, so a single undo removes both points. With no command running,
        // the step has no name to print.
        const DocumentLock palette;
        host.Add(AcDbPoint({7, 8, 9}));
        { const DocumentLock inner; }
        host.Add(AcDbPoint({7, 8, 9}));
    }
    host.Type("_undo");
    EXPECT_NE(host.Output().find("Undone: the last action."), std::string::npos);
    EXPECT_EQ(host.All().size(), 0u);

    host.Answer(MessageAnswer::No);
    host.Type("new", "u");
    EXPECT_NE(host.Output().find("Nothing to undo."), std::string::npos);
}

// An empty group is damage to other programs, so the file goes without; the drawing keeps it.
TEST(Host, TakesBackAnErasedGroupAfterSaving) {
    TestHost host;
    const TemporaryFolder folder;
    const std::string file = folder / "a.dxf";
    // The dictionaries lead from C through ACAD_GROUP to the group FENCE, whose one member is the
    // point with handle A0.
    SaveFile(file,
             "0\nSECTION\n2\nENTITIES\n0\nPOINT\n5\nA0\n10\n1\n20\n2\n0\nENDSEC\n"
             "0\nSECTION\n2\nOBJECTS\n0\nDICTIONARY\n5\nC\n100\nAcDbDictionary\n3\nACAD_GROUP\n350\nD\n"
             "0\nDICTIONARY\n5\nD\n330\nC\n100\nAcDbDictionary\n3\nFENCE\n350\nE\n"
             "0\nGROUP\n5\nE\n330\nD\n100\nAcDbGroup\n340\nA0\n0\nENDSEC\n0\nEOF\n");
    std::string error;
    ASSERT_TRUE(GetDocumentManager().openDrawing(file, error)) << error;
    host.Type("erase", "all", "", "save");
    EXPECT_EQ(ContentOf(file).find("FENCE"), std::string::npos);

    host.Type("u");
    EXPECT_TRUE(host.HasPrinted("Undone: erase.")) << host.Output();
    host.Type("save");
    EXPECT_NE(ContentOf(file).find("FENCE"), std::string::npos);
    // The point has to return with its old handle, since the group refers to its member by that.
    EXPECT_NE(ContentOf(file).find("\n340\nA0\n"), std::string::npos);
}

TEST(Host, LocksNestAndOutliveTheDrawing) {
    TestHost host;
    AcApDocument* document = GetDocumentManager().curDocument();
    EXPECT_EQ(document->lockMode(), DocumentLockMode::NotLocked);
    {
        const DocumentLock outer;
        { const DocumentLock inner; }
        EXPECT_EQ(document->lockMode(), DocumentLockMode::Write);
        // The drawing is replaced while the lock is held, so the lock ends after its document has
        // gone. The one that took its place must not stay locked, and it is asked for anew because
        // the old pointer may no longer be valid.
        host.OpenNewDrawing();
    }
    EXPECT_EQ(GetDocumentManager().curDocument()->lockMode(), DocumentLockMode::NotLocked);
}

TEST(Host, TellsModulesOfDrawingsAndUnloadsInReverse) {
    const TemporaryFolder folder;
    // The test module is built next to the running program, which Linux names in /proc/self/exe.
    // It is copied rather than linked, because the loader would take several links to one file for
    // the same library.
    const auto ownFolder = std::filesystem::canonical("/proc/self/exe").parent_path();
    for (const char* name : {"First.so", "Unlocked.so", "Refuses.so"})
        std::filesystem::copy_file(ownFolder / "TestModule.so", folder / name);

    TestHost host;
    auto& modules = *FindHostService<AcRxDynamicLinker>("DynamicLinker");
    std::string error;
    EXPECT_TRUE(modules.loadModule(folder / "first.ARX", error)) << error;
    EXPECT_TRUE(modules.loadModule(folder / "Unlocked.arx", error)) << error;
    // A bare name in another case finds the loaded module. It isn't started again, as "First 1"
    // stands once in the output, and the list keeps the name from the first load.
    EXPECT_TRUE(modules.loadModule("FIRST.arx", error)) << error;  // stands already
    for (const char* name : {"Refuses.arx", "None.arx"}) {
        EXPECT_FALSE(modules.loadModule(folder / name, error));
        EXPECT_NE(error, "");
    }
    EXPECT_EQ(modules.loadedApplications(), (std::vector<std::string>{"first.ARX", "Unlocked.arx"}));
    host.OpenNewDrawing();
    EXPECT_TRUE(host.Database().regApps().has("First"));
    EXPECT_FALSE(host.Database().isModified());  // nothing that the user would want to save
    // A module stays loaded unless it has allowed its unloading, which of these two only the
    // second has done. StopHost() unloads both regardless, the last loaded first.
    EXPECT_FALSE(modules.unloadModule("first.arx"));
    EXPECT_TRUE(modules.unloadModule("unlocked.arx"));
    EXPECT_TRUE(modules.loadModule(folder / "Unlocked.arx", error)) << error;
    StopHost();
    // The number is the message a module gets: 1 on loading, 2 on unloading, 3 for a drawing. A
    // module that refuses at 1 gets no other.
    EXPECT_EQ(host.Output(),
              "First 1, First 3, Unlocked 1, Unlocked 3, Refuses 1, "  // loaded into an open drawing
              "First 3, Unlocked 3, "                                  // another drawing
              "Unlocked 2, Unlocked 1, Unlocked 3, "                   // unloaded and back
              "Unlocked 2, First 2, ");
}

TEST(Host, KeepsVariablesAndView) {
    TestHost host;
    ResultItem value;
    EXPECT_TRUE(acedGetVar("ExtMin", value));
    // An empty drawing has no extents, so the lower corner holds a huge value instead of a
    // coordinate.
    EXPECT_EQ(std::get<AcGePoint3d>(value.value).x, 1e20);
    EXPECT_FALSE(acedGetVar("NOSUCH", value));
    // Setting an unknown name creates a variable, while VIEWSIZE below can't be set.
    EXPECT_TRUE(acedSetVar("MyVariable", {1000, std::string("a")}));
    EXPECT_TRUE(acedGetVar("MYVARIABLE", value));
    EXPECT_FALSE(acedSetVar("VIEWSIZE", {1040, 5.0}));

    // The box is much wider than high, so its width decides: the view has to exceed 160, with a
    // margin that stays below 20.
    ZoomToBox({{0, 0}, {160, 10}});
    EXPECT_EQ(GetView().center, (AcGePoint2d{80, 5}));
    EXPECT_GT(GetView().width(), 160);
    EXPECT_LT(GetView().width(), 180);
    const double height = GetView().height;
    // A box without extent moves the center but gives no height, so the old one stays.
    ZoomToBox({{7, 7}, {7, 7}});
    EXPECT_EQ(GetView().center, (AcGePoint2d{7, 7}));
    EXPECT_EQ(GetView().height, height);
    EXPECT_FALSE(SetView({{NAN, 0}, 10}));
    EXPECT_FALSE(SetView({{0, 0}, 0}));

    host.Add(AcDbLine({0, 0, 0}, {100, 40, 0}));
    host.Type("zoom", "e");
    EXPECT_EQ(GetView().center, (AcGePoint2d{50, 20}));
}

TEST(HostDeathTest, MayEndWithADrawingOpen) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");  // in a program that has done nothing else
    // Exiting destroys static objects while the drawing is still open. A crash there would end the
    // process with something other than 0.
    EXPECT_EXIT((GetDocumentManager().newDrawing(), std::exit(0)), testing::ExitedWithCode(0), "");
}

}  // namespace
