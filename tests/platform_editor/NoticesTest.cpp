/*
 * Checks what the host tells the user unasked or asks before it acts: the command list, what a
 * drawing holds unseen, a failed backup, and a file that someone else has changed. The tests play
 * the other program by writing straight to the file, then look at the printed output, the messages
 * shown and the file's content.
 */
#include "platform/editor/commands/Commands.h"
#include "platform/os/Files.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

TEST(Notices, HelpListsTheCommandsByGroup) {
    TestHost host;
    auto& commands = *FindHostService<AcEdCommandStack>("ACAD_REGISTERED_COMMANDS");
    commands.addCommand("ROADS", "width", "sirina", CommandModal, [] {});
    commands.addCommand("ROADS", "Axis", "axis", CommandModal, [] {});
    host.Type("help");
    // The names are sorted, not in the order of adding. The local name follows in brackets unless
    // it differs by case alone, as with "Axis".
    EXPECT_NE(host.Output().find("\nROADS: Axis, width (sirina)"), std::string::npos) << host.Output();
    EXPECT_NE(host.Output().find("\nCADHOST: "), std::string::npos);
}

TEST(Notices, OpeningCountsWhatIsKeptButNotShown) {
    TestHost host;
    const TemporaryFolder folder;
    // Group 67 with 1 puts an entity in paper space. Of the five entities the first line is shown,
    // and one more isn't counted, which leaves 3.
    SaveFile(folder / "other.dxf",
             "0\nSECTION\n2\nENTITIES\n0\nLINE\n0\nHELIX\n0\nMESH\n0\nLINE\n67\n1\n0\nVIEWPORT\n67\n1\n"
             "0\nENDSEC\n0\nEOF\n");
    host.AnswerFile(folder / "other.dxf");
    host.Type("open");
    EXPECT_NE(host.Output().find("kept but not shown: 3."), std::string::npos) << host.Output();
}

TEST(Notices, ABackupThatIsMissingIsSaid) {
    TestHost host;
    const TemporaryFolder folder;
    // A folder in the place of the backup makes writing it fail.
    std::filesystem::create_directory(folder / "road.spr.bak");
    host.Ask([&] { KeepBackup(folder / "road.spr"); });
    EXPECT_EQ(host.Output().find("road.spr.bak"), std::string::npos) << "there was nothing to keep";
    SaveFile(folder / "road.spr", "old");
    host.Ask([&] { KeepBackup(folder / "road.spr"); });
    EXPECT_NE(host.Output().find("road.spr.bak\" can't be written"), std::string::npos);
}

TEST(Notices, ASaveOverWhatAnotherProgramHasSavedIsAskedFirst) {
    TestHost host;
    const TemporaryFolder folder;
    const std::string path = folder / "plan.dxf";
    host.AnswerFile(path);
    host.Type("saveas", "line", "0,0", "9,9", "", "save");
    EXPECT_TRUE(host.Messages().empty()) << "nobody else has saved it";

    const std::string theirs = "0\nSECTION\n2\nENTITIES\n0\nENDSEC\n0\nEOF\n";
    SaveFile(path, theirs);
    // After No the file is still the other program's, so the next save asks again. After Yes it is
    // the host's own, and the save after the loop asks nothing.
    for (const MessageAnswer answer : {MessageAnswer::No, MessageAnswer::Yes}) {
        host.Answer(answer);
        host.Type("save");
        EXPECT_EQ(host.Messages().size(), 1u);
        std::string saved;
        ReadFile(path, saved);
        EXPECT_EQ(saved == theirs, answer == MessageAnswer::No);
    }
    host.Type("save");
    EXPECT_TRUE(host.Messages().empty());

    // Also by another name of the same file.
    std::filesystem::create_symlink(path, folder / "link.dxf");
    SaveFile(path, theirs);
    host.AnswerFile(folder / "link.dxf");
    host.Answer(MessageAnswer::No);
    host.Type("saveas");
    EXPECT_EQ(ContentOf(path), theirs);
}

TEST(Notices, ASaveIsAskedFirstAlsoWhenTheOthersFileCouldNotBeRead) {
    TestHost host;
    const TemporaryFolder folder;
    const std::string path = folder / "plan.dxf", theirs = "no drawing";
    host.AnswerFile(path);
    host.Type("saveas", "line", "0,0", "9,9", "", "save");
    SaveFile(path, theirs);
    std::string error;
    // The failed attempt to open the file must not count as having seen its new content, or the
    // save below would overwrite it without asking.
    EXPECT_FALSE(GetDocumentManager().openDrawing(path, error));
    host.Answer(MessageAnswer::No);
    host.Type("save");
    EXPECT_EQ(ContentOf(path), theirs);
}
