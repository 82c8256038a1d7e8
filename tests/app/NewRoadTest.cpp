/*
 * Runs the host with the plug-in on short scripts and checks the exit status and the printed text.
 * The runs of one test share a temporary folder, so a saved workspace or a settings file is there
 * for the next run. Language is chosen by the command line first, then by the saved setting, then
 * by the system's locale.
 */
#include "platform/os/Files.h"
#include "tests/RunCadhost.h"

#include <gtest/gtest.h>

namespace {

class NewRoad : public testing::Test {
protected:
    CadhostEnding Run(const std::string& script, const std::string& language = "") {
        SaveFile(folder / "test.scr", script);
        return RunCadhost(folder, "--plugin " + ProgramFolder() + "RuviXrx.so --script test.scr", language);
    }
    static std::string Beginning() { return ContentOf(RUVI_SOURCE_DIR "/resources/sample/new-road.scr"); }

    TemporaryFolder folder;
};

}  // namespace

TEST_F(NewRoad, IsSavedOnLeavingAndTakesCommandsInTheNextRun) {
    // The two lines after "quit" answer its questions: that the work is to be saved, and under
    // which name, which gives site.ruw.
    CadhostEnding run = Run(Beginning() + "ruvizoomos\nquit\nyes\nsite\n");
    ASSERT_EQ(run.status, 0) << run.output;

    const std::string open = "RuViOpenWorkspace\nsite.ruw\n";
    run = Run(open + "@select workspace #1 #1 Cesta\nruvizoomos\nquit\n");
    EXPECT_EQ(run.status, 0) << run.output;
    // Nothing is selected in a newly opened workspace, so the command on the third line stops the
    // script.
    run = Run(open + "ruvizoomos\n");
    EXPECT_EQ(run.status, 1);
    EXPECT_NE(run.output.find("line 3: Select a design object"), std::string::npos) << run.output;
}

TEST_F(NewRoad, HostDesignAndTerrainSpeakOneLanguage) {
    const std::string script =
        "ruvi\n@print workspace\nzemin\n@select terrain #1\n@menu 32768\n@print cancel\n@cancel\n";
    const auto expectWords = [&](const std::string& option, std::initializer_list<const char*> words) {
        const CadhostEnding run = Run(script, option);
        for (const char* word : words)
            EXPECT_NE(run.output.find(word), std::string::npos) << word << run.output;
    };
    // The last word lacks its first letter, so it matches whether that is a capital or not.
    const auto slovenian = {"\nUkaz: ", "\nDelovni prostor\n", "\nPrekliči\n", "ovršin"};
    const auto english = {"\nCommand: ", "\nWorkspace\n", "\nCancel\n", "urface"};
    // The started host inherits the variable from the test's own process.
    const auto setSystem = [](const char* locale) { setenv("LC_ALL", locale, 1); };
    setSystem("sl_SI.UTF-8");
    expectWords("", slovenian);
    expectWords("--language en", english);
    // A locale that is neither Slovenian nor English gives English.
    setSystem("de_AT.UTF-8");
    expectWords("", english);
    SaveFile(folder / "cadhost/settings.txt", "CADHOST\tLanguage\tsl\n");
    expectWords("", slovenian);
    expectWords("--language en", english);
    EXPECT_EQ(Run(script, "--language xx").status, 2);
    // The environment outlasts this test, so a neutral locale is left for the tests that follow in
    // the same process.
    setSystem("C.UTF-8");
}

// Answers with an underscore, such as _Objekt, are accepted even where the English prompt offers
// Object.
TEST_F(NewRoad, OneScriptAnswersThePromptsOfEitherLanguage) {
    SaveFile(folder / "points.txt", "0 0 1\n10 0 2\n0 10 3\n");
    const std::string script =
        "zemin\n@select terrain #1\n@menu 32768\n@set tin on\n@set name Hrib\n@ok\n@select terrain #1 Hrib\n"
        "@press BITMAP_IMPORT_FILE\n./points.txt\n@select terrain #1 Hrib\n@menu 32773\n_Objekt\n@esc\n" +
        Beginning() + "RuViPrProfilAdd\n_Stacionaza\n@esc\n@esc\n";
    const std::pair<const char*, std::vector<const char*>> runs[] = {
        {"--language sl",
         {"Prebranih točk: 3", "Izberi območje, prvi vogal [Objekt/View] :", "\nStacionaža: "}},
        {"--language en", {"Points read: 3", "Choose an area, first corner [Object/View] :", "\nStation: "}}};
    for (const auto& [language, texts] : runs) {
        const CadhostEnding run = Run(script, language);
        EXPECT_EQ(run.status, 0) << run.output;
        for (const char* text : texts)
            EXPECT_NE(run.output.find(text), std::string::npos) << text << run.output;
    }
}
