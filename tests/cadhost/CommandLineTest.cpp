/*
 * Runs the host on various command lines and checks its status, its output and the files it
 * leaves. Status 2 means that the arguments or a file they name for reading were refused, and 1
 * that the script stopped or a result couldn't be written. A complaint begins with "cadhost: " and
 * closes the output.
 */
#include "platform/os/Files.h"
#include "tests/RunCadhost.h"

#include <gtest/gtest.h>

namespace {

class Cadhost : public testing::Test {
protected:
    Cadhost() {
        // The module lies here as .so while the command line names it .arx, so the host has to
        // change the ending.
        std::filesystem::copy_file(ProgramFolder() + "TestModule.so", folder / "TestModule.so");
        SaveFile(folder / "zoom.scr", "zoom e\n");
        SaveFile(folder / "wrong.scr", "nosuch\nzoom e\n");
        SaveFile(folder / "damaged.dxf", "no drawing");
    }
    TemporaryFolder folder;
};

TEST_F(Cadhost, RunsAScriptAndLeavesDrawingAndPicture) {
    const CadhostEnding run =
        RunCadhost(folder, "--plugin TestModule.arx --script zoom.scr --save out.dwg --picture out.png");
    EXPECT_EQ(run.status, 0);
    // The whole output is compared, so the order counts too: the module's messages 1 and 3 come
    // before the first command, and 2 after the last.
    EXPECT_EQ(
        run.output,
        "TestModule 1, TestModule 3, \nCommand: zoom e\nFirst corner or [Extents]: e\nTestModule 2, \n");
    EXPECT_TRUE(FileExists(folder / "out.dxf"));
    EXPECT_TRUE(FileExists(folder / "out.png"));
    // The drawing was asked for as out.dwg but written as out.dxf, and the first name must still
    // open it.
    EXPECT_EQ(RunCadhost(folder, "--script zoom.scr out.dwg").status, 0);
}

TEST_F(Cadhost, SaysWhyItDoesNotRun) {
    struct Case {
        const char* arguments;
        int status;
        const char* reason;
    };
    for (const auto& [arguments, status, reason] :
         {Case{"--other", 2, "--other"}, Case{"--script", 2, "needs a file"},
          Case{"--script none.scr", 2, "none.scr"}, Case{"--script zoom.scr none.dxf", 2, "none.dxf"},
          Case{"--script zoom.scr damaged.dxf", 2, "line 1"},
          Case{"--script zoom.scr --plugin none.arx", 2, "none.so"}, Case{"a.dxf b.dxf", 2, "only one"},
          Case{"--save a.dxf", 2, "--script"}, Case{"", 2, "screen"},
          Case{"--script wrong.scr --save out.dxf", 1, "stopped"},
          Case{"--script zoom.scr --save none/out.dxf", 1, "none/out.dxf"},
          Case{"--script zoom.scr --picture none/out.png", 1, "none/out.png"}}) {
        const CadhostEnding run = RunCadhost(folder, arguments);
        EXPECT_EQ(run.status, status) << arguments;
        const std::size_t complaint = run.output.find("cadhost: ");
        ASSERT_NE(complaint, std::string::npos) << arguments;
        EXPECT_NE(run.output.find(reason, complaint), std::string::npos) << run.output;
        // The first line break after the complaint is the last character, so the complaint is one
        // line with nothing after it.
        EXPECT_EQ(run.output.find('\n', complaint), run.output.size() - 1) << run.output;
    }
    // Only the case with wrong.scr names this file, so a script that stops saves nothing.
    EXPECT_FALSE(FileExists(folder / "out.dxf"));
}

TEST_F(Cadhost, LeavesADrawingThatHasChangedSinceItWasOpened) {
    ASSERT_EQ(RunCadhost(folder, "--script zoom.scr --save plan.dxf").status, 0);
    // The script writes a picture over the file of the open drawing, which changes it behind the
    // host's back before the final save.
    SaveFile(folder / "other.scr", "@picture drawing plan.dxf\n");
    const CadhostEnding run = RunCadhost(folder, "--script other.scr --save plan.dxf plan.dxf");
    EXPECT_EQ(run.status, 1);
    EXPECT_NE(run.output.find("plan.dxf has changed"), std::string::npos) << run.output;
}

}  // namespace
