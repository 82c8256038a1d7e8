/*
 * Runs scripts through the command loop and checks the console text and dialog answers that come
 * out. Run makes a script the input source, runs commands until RunNextCommand returns false and
 * returns what was printed. The fixture sets the user dialogs to null for the length of a test,
 * and GetUserDialogs then answers from the script's lines. The test commands are lambdas without
 * captures, so they exchange values with the test bodies through static locals, which have to be
 * set before Run and read after it.
 */
#include "platform/editor/commands/Commands.h"
#include "platform/editor/input/InputSource.h"
#include "platform/editor/input/Prompts.h"
#include "platform/os/Files.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

namespace {

// A script as `cadhost --script` runs it, with the script's own dialogs.
class Script : public testing::Test {
protected:
    // The body runs before the members are destroyed, so the host still exists while the earlier
    // dialogs are put back.
    ~Script() override { SetUserDialogs(std::move(m_dialogs)); }

    // Capturing starts before the source is set, so the echo of the first line is caught too. The
    // earlier source is back in place before the text is returned.
    std::string Run(const std::string& script) {
        testing::internal::CaptureStdout();
        auto before = SetInputSource(NewScriptSource(script));
        while (RunNextCommand()) {
        }
        SetInputSource(std::move(before));
        return testing::internal::GetCapturedStdout();
    }

    TestHost host;

private:
    // Declared after host, so the dialogs are swapped once the host has been built.
    std::unique_ptr<UserDialogs> m_dialogs = SetUserDialogs(nullptr);
};

TEST_F(Script, PrintsTheDialogue) {
    // The script's lines are echoed behind the prompts they answer. "\r\n" ends one line, and the
    // last line counts without an ending.
    EXPECT_EQ(Run("zoom\r\n0,0\r\n10,10"),
              "Command: zoom\nFirst corner or [Extents]: 0,0\nOpposite corner: 10,10\n");
    // A byte order mark at the start isn't part of the command's name.
    EXPECT_EQ(Run("\uFEFFbad\n"), "Command: bad\nUnknown command \"bad\".\n");
    EXPECT_EQ(Run(""), "");
}

TEST_F(Script, AnswersDialogsWithItsNextLine) {
    const TemporaryFolder folder;
    static std::string story;
    // A static keeps its text when the test is repeated in one process.
    story.clear();
    FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")
        ->addCommand("TEST", "dialogs", "dialogs", 0, [] {
            UserDialogs& dialogs = GetUserDialogs();
            const auto ask = [&](MessageButtons buttons) {
                story += FormatText(
                    "%d ", static_cast<int>(dialogs.showMessage("?", "", buttons, MessageIcon::None)));
            };
            ask(MessageButtons::Ok);
            ask(MessageButtons::YesNo);
            ask(MessageButtons::YesNoCancel);
            ask(MessageButtons::OkCancel);
            ask(MessageButtons::OkCancel);
            story += FormatText("%d ", dialogs.chooseColour({}).value_or(-1));
            story += FormatText("%d ", dialogs.chooseColour({}).value_or(-1));
            ask(MessageButtons::YesNo);
            ask(MessageButtons::OkCancel);
            ask(MessageButtons::Ok);
        });
    Run("dialogs\nn\nCancel\n\nno\n5\n");
    EXPECT_EQ(story, "1 7 2 1 2 5 -1 7 2 1 ");
}

TEST_F(Script, NamesFilesWithTheirEnding) {
    const TemporaryFolder folder;
    ASSERT_EQ(SaveFile(folder / "old file.txt", "x"), FileCause::None);
    static std::string path, folderPath;
    folderPath = folder.path();
    static bool save, isForOthers;
    FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS")->addCommand("TEST", "file", "file", 0, [] {
        FileQuestion question;
        question.save = save;
        question.isForOtherPrograms = isForOthers;
        question.folder = folderPath;
        question.filter = "Text files (*.txt)|*.txt|Points (*.pts)|*.pts|All files (*.*)|*.*||";
        question.defaultExtension = "*.txt";
        path = GetUserDialogs().chooseFile(question).value_or("none");
    });
    save = true;
    Run("file\nnew\n");
    EXPECT_EQ(path, folder / "new.txt");
    // The ending is added first, and the existing file then lends the name its own spelling.
    Run("file\nOLD FILE\n");
    EXPECT_EQ(path, folder / "old file.txt");
    const struct {
        bool isForOthers;
        const char *typed, *named;
    } names[] = {{false, "Plan 1.2", "Plan 1.2.txt"},
                 {false, "Road 12.5.2026", "Road 12.5.2026.txt"},
                 {false, "Variant 2.", "Variant 2..txt"},
                 {false, "Plan 1.2.TXT", "Plan 1.2.TXT"},
                 {false, "survey.pts", "survey.pts"},
                 {true, "points.csv", "points.csv"},
                 {true, "Plan 1.2.G01", "Plan 1.2.G01"},
                 {true, "Plan 1.2", "Plan 1.2.txt"},
                 {true, "Road.v2", "Road.v2.txt"},
                 {true, "Bridge at km 2.300 left", "Bridge at km 2.300 left.txt"}};
    for (const auto& [forOthers, typed, named] : names) {
        isForOthers = forOthers;
        Run(FormatText("file\n%s\n", typed));
        EXPECT_EQ(path, folder / named);
    }
    isForOthers = false;
    save = false;
    // A question that opens instead of saving has no answer for a file that doesn't exist.
    Run("file\n" + folder.path() + "new.dat\n");
    EXPECT_EQ(path, "none");
    Run("file\nold file.txt\n");
    EXPECT_EQ(path, folder / "old file.txt");
    // The script ends before the question is answered, which counts as no choice.
    Run("file\n");
    EXPECT_EQ(path, "none");

    // As programs saved it that took ".2" for an extension.
    ASSERT_EQ(SaveFile(folder / "Plan 1.2", "x"), FileCause::None);
    Run("file\nPlan 1.2\n");
    EXPECT_EQ(path, folder / "Plan 1.2");
    ASSERT_EQ(SaveFile(folder / "Plan 1.2.txt", "x"), FileCause::None);
    // With both files there, the one with the ending goes first.
    Run("file\nPlan 1.2\n");
    EXPECT_EQ(path, folder / "Plan 1.2.txt");
}

}  // namespace
