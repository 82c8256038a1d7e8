/*
 * Starts and ends the terrain application inside the host and checks what remains: unloading
 * offers to save a modified project and takes the resources and commands away, and a new start
 * brings them back. It also checks which bridge file is looked for once a module named aeccuiland
 * is loaded.
 */
#include "platform/editor/commands/Commands.h"
#include "terrain/ui/TerrainEntry.h"
#include "tests/terrain_ui/TerrainWindow.h"

#include <filesystem>

using ZeminEntry = TerrainWindow;

TEST_F(ZeminEntry, OffersSavingUntilItIsDoneBeforeItEnds) {
    AddSurface("Dolina");
    app.SetModified(true);
    // The folder of the first path doesn't exist, so that save fails and the question has to come
    // a second time.
    for (const char* file : {"missing/site.terrain", "site.terrain"}) {
        host.Answer(MessageAnswer::Yes);
        host.AnswerFile(folder / file);
    }
    Tell(AcRx::kUnloadAppMsg);
    EXPECT_TRUE(FileExists(folder / "site.terrain"));
    EXPECT_FALSE(GetCurrentResources());
    host.Type("ruvizemin");
    EXPECT_EQ(GetLastCommandEnd(), CommandEnd::Unknown);
    Tell(AcRx::kInitAppMsg);
    host.Type("ruvizemin");
    EXPECT_TRUE(GetMainWindow()->findChild<c_trMainDlgPalette*>());
}

TEST_F(ZeminEntry, LooksForTheBridgeOfThisHostBesideItself) {
    Tell(AcRx::kUnloadAppMsg);
    std::filesystem::copy_file(ZeminResources().Folder() + "TestModule.so", folder / "aeccuiland.so");
    std::string error;
    auto& modules = *FindHostService<AcRxDynamicLinker>("DynamicLinker");
    ASSERT_TRUE(modules.loadModule(folder / "aeccuiland.arx", error)) << error;
    Tell(AcRx::kInitAppMsg);
    EXPECT_NE(host.Output().find("loading extension for Civil 3D: '" + ZeminResources().Folder() +
                                 "CivBridge_2018.arx'"),
              std::string::npos);
}
