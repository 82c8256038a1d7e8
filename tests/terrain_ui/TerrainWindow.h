/*
 * Gives window tests a running application: the constructor starts the host's entry point and then
 * the terrain's, and the destructor ends them in reverse order. Tests may send further messages
 * through Tell; the destructor sends its unload whatever they did before.
 */
#pragma once

#include "host/commands/LibraryEntry.h"
#include "platform/os/Files.h"
#include "platform/window/Palette.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/surfaces/SurfaceList.h"
#include "terrain/surfaces/TinSurface.h"
#include "terrain/ui/Palettes.h"
#include "terrain/ui/TerrainEntry.h"
#include "terrain/ui/TerrainPalette.h"
#include "tests/TestHost.h"
#include "tests/TestWindow.h"

#include <QApplication>
#include <QMainWindow>
#include <QMenu>
#include <QToolButton>

// The terrain application in the host's window, in English, with an empty project.
class TerrainWindow : public testing::Test {
protected:
    TerrainWindow() {
        PylonEntryPoint(AcRx::kInitAppMsg, nullptr);
        Tell(AcRx::kInitAppMsg);
        SetZeminLanguage(3);
        GetMainWindow()->show();
    }
    ~TerrainWindow() override {
        // Unloading asks about saving as long as the project is modified, so it is replaced by an
        // empty one first.
        app.NewProject(false, false);
        Tell(AcRx::kUnloadAppMsg);
        PylonEntryPoint(AcRx::kUnloadAppMsg, nullptr);
        GetMainWindow()->hide();
    }

    static void Tell(int message) {
        ZeminAppEntryPoint(reinterpret_cast<const void*>(&ShowTrPalette), message, nullptr, true);
    }

    c_RuTrPovrsina& AddSurface(std::string_view name) {
        c_RuTrDatabase& database = app.GetDatabase();
        // The database takes ownership and hands back a key for the lookup; the reference lasts as
        // long as it keeps the surface.
        return *database.FindPovrsina(database.AddPovrsina(std::make_unique<c_RuTrPovrsina>(name)));
    }

    TestHost host;
    TemporaryFolder folder;
    c_ZeminApp& app = *GetZeminApp();
};
