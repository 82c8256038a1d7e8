#include "model/application/DesignApplication.h"
#include "platform/os/Files.h"
#include "tests/DesignLanguage.h"
#include "tests/TemporaryFolder.h"
#include "tests/TestHost.h"

#include <gtest/gtest.h>

TEST(DesignResources, TakesAnotherLanguageWhenOneIsMissingAndKeepsItsOwnWhenAllAre) {
    const DesignLanguage language(Slovenian);
    EXPECT_EQ(LoadRuviString(FileCause::DiskFull), "Disk je poln.");
    EXPECT_TRUE(SetResourceLanguage(Czech));
    EXPECT_EQ(LoadRuviString(FileCause::DiskFull), "The disk is full.");

    const TemporaryFolder empty;
    RuviResources().SetFolder(empty.path());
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

TEST(DesignApplication, RemembersTheLastWorkspaceThroughARunWithoutOne) {
    const TestHost host;
    const std::string path = "/" + std::string(600, 'a') + "/Škofja Loka.ruw";
    c_RuviApp first, second, third;
    first.SetLastWorkspace(path);
    first.WriteSettings();
    second.WriteSettings();
    third.ReadSettings();
    EXPECT_EQ(third.GetLastWorkspace(), path);
}
