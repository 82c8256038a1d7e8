/*
 * Checks path lookup and file saving on a real file system, with a TemporaryFolder for each test
 * that touches files. Most saving tests look at two things afterwards: the content under the final
 * name, and the number of entries in the folder, which gives away temporary files left behind. A
 * FileSaver writes beside its target and replaces it only on Commit; SaveFile does the whole
 * sequence in one call. FileCause tells the ways of failing apart.
 */
#include "platform/os/Files.h"

#include "tests/FullDisk.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

// A failed read is reported with its path but doesn't stop the test, which then compares whatever
// content there is.
std::string Content(const std::string& path) {
    std::string content;
    EXPECT_EQ(ReadFile(path, content), FileCause::None) << path;
    return content;
}

// Counts links and folders as well as files, but doesn't look inside folders.
std::size_t FilesIn(const TemporaryFolder& folder) {
    return static_cast<std::size_t>(std::distance(fs::directory_iterator(folder.path()), {}));
}

TEST(Files, FindsNamesInAnyFormAndLetterCase) {
    const TemporaryFolder folder;
    fs::create_directories(folder / "Dwg");
    fs::create_directories(folder / "bin");
    ASSERT_EQ(SaveFile(folder / "Dwg/Sttočka.dwg", "x"), FileCause::None);

    EXPECT_EQ(NativePath(folder / "bin\\..\\DWG\\STTOČKA.dwg"), folder / "Dwg/Sttočka.dwg");
    // The missing folder is cancelled by the .. after it without having to exist. A last name that
    // isn't found keeps the spelling it was given.
    EXPECT_EQ(NativePath(folder / "missing\\..\\dwg\\New.dwg"), folder / "Dwg/New.dwg");
    EXPECT_EQ(NativePath(folder / "dwg\\"), folder / "Dwg/");
    EXPECT_TRUE(FileExists(folder / "dwg//sttočka.DWG"));
    EXPECT_FALSE(FileExists(folder / "Dwg"));

    // Two names that differ in case alone stay two files.
    ASSERT_EQ(SaveFile(folder / "Dwg/b", "1"), FileCause::None);
    fs::copy_file(folder / "Dwg/b", folder / "Dwg/B");
    // An exact match goes before one that differs in case.
    EXPECT_EQ(NativePath(folder / "Dwg/b"), folder / "Dwg/b");
    EXPECT_EQ(NativePath(folder / "Dwg/B"), folder / "Dwg/B");
}

TEST(Files, KeepsRelativePathsRelative) {
    EXPECT_EQ(NativePath("..\\..\\No Such\\a.txt"), "../../No Such/a.txt");
    EXPECT_EQ(NativePath("a/b/../c"), "a/c");
    // The parent of the root is the root itself.
    EXPECT_EQ(NativePath("/../x1"), "/x1");
    EXPECT_EQ(NativePath("a/.."), ".");
    EXPECT_EQ(NativePath(""), "");
    // A backslash at the end already counts as a separator, so no slash is added. An absolute
    // second part, as below, replaces the first.
    EXPECT_EQ(JoinPath("a\\", "b"), "a\\b");
    EXPECT_EQ(JoinPath("a", "b"), "a/b");
    EXPECT_EQ(JoinPath("a", "/b"), "/b");
}

TEST(Files, SavingFollowsLinksAndKeepsRights) {
    const TemporaryFolder folder;
    ASSERT_EQ(SaveFile(folder / "real", "old"), FileCause::None);
    fs::permissions(folder / "real", fs::perms::owner_read | fs::perms::owner_write);
    // The target is relative, so it has to be resolved from the link's folder and not from the
    // working directory.
    fs::create_symlink("real", folder / "link");
    ASSERT_EQ(SaveFile(folder / "link", "new"), FileCause::None);
    EXPECT_TRUE(fs::is_symlink(folder / "link"));
    EXPECT_EQ(Content(folder / "real"), "new");
    EXPECT_EQ(fs::status(folder / "real").permissions(), fs::perms::owner_read | fs::perms::owner_write);
    // Just the link and its target: the save left no temporary file and didn't turn the link into
    // a file of its own.
    EXPECT_EQ(FilesIn(folder), 2u);
}

TEST(Files, TheOldFileStandsUntilTheNewOneIsWhole) {
    const TemporaryFolder folder;
    ASSERT_EQ(SaveFile(folder / "a", "old"), FileCause::None);
    {
        // The saver goes out of scope without a Commit, which has to discard everything written.
        FileSaver saver(folder / "a");
        saver.Write(std::string(3'000'000, 'n'));
        EXPECT_EQ(Content(folder / "a"), "old");
    }
    EXPECT_EQ(Content(folder / "a"), "old");
    EXPECT_EQ(FilesIn(folder), 1u);
}

// A program that is killed while it saves can't tidy up; one that still writes must be left in peace.
TEST(Files, TheNextSaveTakesTheLeftoverOfAKilledOneAway) {
    const TemporaryFolder folder;
    const pid_t killed = fork();
    if (killed == 0) {
        FileSaver saver(folder / "a");
        saver.Write(std::string(3'000'000, 'n'));
        // _exit runs no destructors, so neither the saver nor the child's copy of the folder
        // object cleans up, just as if the process had been killed.
        _exit(0);
    }
    // The child must have ended before its leftover is counted and before the next save decides
    // whether anyone still writes it.
    waitpid(killed, nullptr, 0);
    ASSERT_EQ(FilesIn(folder), 1u);

    // This one is still writing in the same folder while a is saved. Its temporary file has to
    // survive that, or the Commit below would fail.
    FileSaver other(folder / "b");
    other.Write("other");
    EXPECT_EQ(SaveFile(folder / "a", "new"), FileCause::None);
    EXPECT_EQ(other.Commit(), FileCause::None);
    EXPECT_EQ(Content(folder / "b"), "other");
    EXPECT_EQ(FilesIn(folder), 2u);
}

TEST(Files, AFullDiskLeavesTheOldFile) {
    const TemporaryFolder folder;
    ASSERT_EQ(SaveFile(folder / "a", "old"), FileCause::None);
    {
        // The limit holds for this block only. 200,000 bytes don't fit, so the save fails part of
        // the way through.
        const FullDisk full(100'000);
        EXPECT_EQ(SaveFile(folder / "a", std::string(200'000, 'n')), FileCause::DiskFull);
    }
    EXPECT_EQ(Content(folder / "a"), "old");
    EXPECT_EQ(FilesIn(folder), 1u);
}

TEST(Files, SaysWhatIsWrong) {
    const TemporaryFolder folder;
    std::string content = "before";
    EXPECT_EQ(ReadFile(folder / "none", content), FileCause::NotFound);
    // A failed read empties the string, so stale content can't be taken for the file's.
    EXPECT_EQ(content, "");
    EXPECT_EQ(ReadFile(folder.path(), content), FileCause::BadPath);
    EXPECT_EQ(SaveFile(folder / "none/a", "x"), FileCause::BadPath);
    EXPECT_EQ(SaveFile(folder.path(), "x"), FileCause::BadPath);
    EXPECT_EQ(SaveFile("", "x"), FileCause::BadPath);
    EXPECT_EQ(SaveFile("/dev/null", "x"), FileCause::BadPath);  // would be replaced by a file
    EXPECT_EQ(RemoveFile(folder / "none"), FileCause::NotFound);
    EXPECT_EQ(FilesIn(folder), 0u);
}

TEST(Files, RemovesOneInAnyLetterCase) {
    const TemporaryFolder folder;
    ASSERT_EQ(SaveFile(folder / "a.bak", "x"), FileCause::None);
    EXPECT_EQ(RemoveFile(folder / "A.BAK"), FileCause::None);
    EXPECT_EQ(FilesIn(folder), 0u);
}

}  // namespace

TEST(Files, ABackupHasTheRightsOfItsFileAndReplacesALink) {
    const TemporaryFolder folder;
    constexpr fs::perms Private = fs::perms::owner_read | fs::perms::owner_write;
    SaveFile(folder / "road.spr", "secret");
    fs::permissions(folder / "road.spr", Private);
    SaveFile(folder / "other", "untouched");
    // The backup's name is already taken by a link to another file. Writing through it would
    // overwrite that file, so the link itself has to go.
    fs::create_symlink(folder / "other", folder / "road.spr.bak");

    KeepBackup(folder / "road.spr");
    EXPECT_EQ(Content(folder / "road.spr.bak"), "secret");
    // symlink_status doesn't follow links, so this looks at the entry under the backup's name and
    // not at a file it might point to.
    EXPECT_EQ(fs::symlink_status(folder / "road.spr.bak").permissions(), Private);
    EXPECT_EQ(Content(folder / "other"), "untouched");
    EXPECT_EQ(FilesIn(folder), 3u);
}
