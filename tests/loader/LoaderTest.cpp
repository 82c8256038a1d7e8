/*
 * Runs the host with chosen plug-ins on a script of typed commands and judges the run by its
 * ending status and by phrases that must come in its output in a given order. Run stores the
 * script in the test's own folder and starts the host with it, and Says then reads the ending. A
 * command that the host doesn't know makes the status 1.
 */
#include "platform/os/Files.h"
#include "tests/RunCadhost.h"

#include <gtest/gtest.h>

namespace {

class Loader : public testing::Test {
protected:
    // `plugins` must end in a space, as Plugin leaves it, because the next option is joined on
    // directly.
    CadhostEnding Run(const std::string& script, const std::string& plugins = Plugin("loadzemin")) {
        SaveFile(folder / "test.scr", script);
        return RunCadhost(folder, plugins + "--script test.scr");
    }
    static std::string Plugin(const std::string& name) {
        return "--plugin " + ProgramFolder() + name + ".so ";
    }

    static testing::AssertionResult Says(const CadhostEnding& run, int status,
                                         const std::vector<std::string>& inOrder) {
        // The search goes on from the start of the last match, not from behind it, so equal
        // phrases count separately only with another between them.
        std::size_t at = 0;
        for (const std::string& words : inOrder)
            if ((at = run.output.find(words, at)) == std::string::npos)
                return testing::AssertionFailure() << "no \"" << words << "\" in" << run.output;
        if (run.status != status) return testing::AssertionFailure() << "status " << run.status << run.output;
        return testing::AssertionSuccess();
    }

    TemporaryFolder folder;
};

TEST_F(Loader, LoadsTheTerrainWhichWorksAndComesAgainAfterUnloading) {
    // The height rises by 4 over 40 in x and not at all in y, so 25,10 gives 100 + 25 / 10 = 102.5
    // whichever way the square is split.
    SaveFile(folder / "points.txt", "1 0 0 100\n2 40 0 104\n3 0 40 100\n4 40 40 104\n");
    const std::string session = R"(loadzemin
zemin
@select terrain #1
@menu 32768
@set database on
@set name Dolina
@ok
@select terrain #1 Dolina
@press BITMAP_IMPORT_FILE
./points.txt
@press BITMAP_DWG_DRAW_TRIANGULATION
RuViTrInfoHeight
25,10
unloadzemin
no
)";
    const CadhostEnding run = Run(session + "undo\nredo\nsaveas\n./between.dxf\n" + session + "zemin\n");
    EXPECT_TRUE(Says(run, 1,
                     {"102.5", "Zemin... unloaded", "Zemin...loaded", "102.5",
                      "LoadVexo.Zemin: ", "Unknown command \"zemin\""}));
}

TEST_F(Loader, TheTerrainSpeaksTheLanguageOfTheHost) {
    const std::string script = "loadzemin\nzemin\n@print terrain\n";
    EXPECT_TRUE(Says(Run(script, "--language sl " + Plugin("loadzemin")), 0, {"Projekt terena"}));
    EXPECT_TRUE(Says(Run(script, "--language en " + Plugin("loadzemin")), 0, {"Terrain project"}));
}

TEST_F(Loader, UnloadsBothModulesTogetherAndTheSecondAlone) {
    EXPECT_TRUE(Says(Run("unloadzemin\nloadzemin\nloadzeminut\nvc\n@esc\nunloadzemin\nvc\n"), 1,
                     {"Zemin... unloaded", "line 7"}));
    EXPECT_TRUE(
        Says(Run("loadzeminut\nunloadzeminut\nloadzemin\nunloadzeminut\nzemin\n"), 0,
             {"unloadzeminut command executed.", "Unable to unload '" + ProgramFolder() + "zeminxrx_ut.dll'.",
              "unloadzeminut command executed."}));
}

TEST_F(Loader, LooksInItsOwnFolderHoweverLongItsPath) {
    // The loader lies alone under a path of over 400 characters, and the message must still hold
    // the end of it.
    const std::string deep = folder / (std::string(200, 'a') + "/" + std::string(200, 'b'));
    std::filesystem::create_directories(deep);
    std::filesystem::copy(ProgramFolder() + "loadzemin.so", deep);
    EXPECT_TRUE(Says(Run("loadzemin\n", "--plugin " + deep + "/loadzemin.so "), 1,
                     {"Vexo.Zemin: Unable to load '", "bbb/zeminxrx.dll'."}));
}

TEST_F(Loader, ItsModulesAndTheMainPlugInRefuseEachOther) {
    for (const char* command : {"loadzemin\n", "loadzeminut\n"})
        EXPECT_TRUE(Says(Run(command, Plugin("RuviXrx") + Plugin("loadzemin")), 1,
                         {"can't run beside RuviXrx", "Unable to load"}));
    // Status 2 although the script is empty: the refusal comes from loading the plug-ins, not from
    // a command.
    EXPECT_TRUE(Says(Run("", Plugin("zeminxrx") + Plugin("RuviXrx")), 2, {"can't run beside zeminxrx"}));
}

}  // namespace
