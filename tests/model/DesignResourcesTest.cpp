/*
 * Checks how the program finds its texts and block drawings: texts by language with another one to
 * fall back on, drawings by bare name or by the tail of a path stored elsewhere, and the last
 * workspace through saved settings.
 */
#include "host/modules/ProgramDrawings.h"
#include "model/application/DesignApplication.h"
#include "platform/database/dxf/DrawingFile.h"
#include "platform/os/Files.h"
#include "tests/DesignLanguage.h"
#include "tests/TemporaryFolder.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

TEST(DesignResources, TakesAnotherLanguageWhenOneIsMissingAndKeepsItsOwnWhenAllAre) {
    const DesignLanguage language(Slovenian);
    EXPECT_EQ(LoadRuviString(FileCause::DiskFull), "Disk je poln.");
    EXPECT_TRUE(SetResourceLanguage(Czech));
    // Czech has no texts here, yet the switch succeeds with the English ones.
    EXPECT_EQ(LoadRuviString(FileCause::DiskFull), "The disk is full.");

    const TemporaryFolder empty;
    RuviResources().SetFolder(empty.path());
    // A failed switch leaves the English texts in place, whereas NoLanguage below also returns
    // false but drops them.
    EXPECT_FALSE(SetResourceLanguage(Slovenian));
    EXPECT_EQ(LoadRuviString(FileCause::DiskFull), "The disk is full.");

    EXPECT_FALSE(SetResourceLanguage(NoLanguage));
    EXPECT_EQ(LoadRuviString(FileCause::DiskFull), "");
}

TEST(DesignResources, FindsOnlyBareNamesAmongTheBlockDrawings) {
    const DesignLanguage language;
    EXPECT_TRUE(FileExists(MakePathInModuleDir("sttocka.dxf")));
    for (const char* path : {"C:a.dwg", "\\a.dwg", "signs/a.dwg"}) EXPECT_EQ(MakePathInModuleDir(path), path);
}

// As files hold them that were saved where the program stood elsewhere.
TEST(DesignResources, FindsItsOwnDrawingsByTheFullPathOfAnotherInstallation) {
    const DesignLanguage language;
    const std::string own = RuviResources().DrawingsFolder() + "Prometna/Znaki/Stop.dxf";
    // Whatever stands before the Dwg folder is ignored, as are its case and the kind of slash, and
    // Stop.dwg finds Stop.dxf.
    for (const char* path : {"C:\\Program Files\\Ruvi\\DWG\\Prometna\\Znaki\\Stop.dwg",
                             "/home/dwg/ruvi/bin/../Dwg/Prometna/Znaki/Stop.dxf", "Prometna/Znaki/Stop.dxf"})
        EXPECT_EQ(NativePath(DrawingPath(MakePathInModuleDir(path))), NativePath(own)) << path;
    EXPECT_EQ(StoredDrawingPath(RuviResources(), own), "Prometna/Znaki/Stop.dxf");
    // A folder named dwg is not enough: without a drawing of the program behind it the path stays
    // as it is.
    for (const char* path : {"/home/ana/Stop.dxf", "/home/dwg/Stop.dxf", "Dwg"}) {
        EXPECT_EQ(FindProgramDrawing(RuviResources(), path).ends_with(path), true) << path;
        EXPECT_EQ(StoredDrawingPath(RuviResources(), path), path);
    }
}

TEST(DesignApplication, RemembersTheLastWorkspaceThroughARunWithoutOne) {
    const TestHost host;
    const std::string path = "/" + std::string(600, 'a') + "/Škofja Loka.ruw";
    c_RuviApp first, second, third;
    first.SetLastWorkspace(path);
    first.WriteSettings();
    // The second application has no workspace, and its writing must not wipe the path that the
    // first one left.
    second.WriteSettings();
    third.ReadSettings();
    EXPECT_EQ(third.GetLastWorkspace(), path);
}
