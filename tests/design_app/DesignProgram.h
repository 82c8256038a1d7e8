/*
 * Runs the whole program for tests that drive it through typed commands, menus and dialogs. The
 * constructor starts the modules in the test host and the destructor unloads them; between them,
 * tests type into host and look at the workspace, the drawing or the output.
 */
#pragma once

#include "app/DesignEntry.h"
#include "design/workspace/Workspace.h"
#include "host/commands/LibraryEntry.h"
#include "platform/os/Clipboard.h"
#include "road/RoadObject.h"
#include "terrain/ui/TerrainEntry.h"
#include "tests/TestDialogs.h"

// The host with its window, and the terrain and design modules started in it, in English.
class DesignProgram : public testing::Test {
protected:
    DesignProgram() {
        // The clipboard may hold text from an earlier test.
        GetClipboard().SetText("");
        Start();
    }
    ~DesignProgram() override { Stop(); }

    static void Start() {
        PylonEntryPoint(AcRx::kInitAppMsg, nullptr);
        ZeminAppEntryPoint(Module(), AcRx::kInitAppMsg, nullptr, true);
        RuviEntryPoint(Module(), AcRx::kInitAppMsg, nullptr);
    }
    static void Stop() {
        // The reverse order of Start: the design module goes before the terrain, and the host's
        // commands last.
        RuviEntryPoint(Module(), AcRx::kUnloadAppMsg, nullptr);
        ZeminAppEntryPoint(Module(), AcRx::kUnloadAppMsg, nullptr, true);
        PylonEntryPoint(AcRx::kUnloadAppMsg, nullptr);
    }

    // These leave selected what they have added.
    void AddProject() { host.Type("ruvi", "@select workspace #1", "@menu 32775"); }
    // In the first project.
    c_RuRdRoadObject& AddRoad(const std::string& name) {
        if (GetCurrentWorkspace()->GetProjects().IsEmpty()) AddProject();
        host.Type("@select workspace #1 #1", "@menu 32772", "@set name " + name, "@ok");
        // A new object is added at the end of its folder, so the tail is the road just made.
        return *ToRoadObject(RootFolder().GetObjects().GetTail());
    }
    static c_RuMnFolderOfObjects& RootFolder() {
        return GetCurrentWorkspace()->GetProjects().GetHead()->GetRootFolder();
    }
    bool HasPrinted(std::string_view text) const { return host.HasPrinted(text); }

    TestHost host;
    TemporaryFolder folder;

private:
    static const void* Module() { return reinterpret_cast<const void*>(&RuviEntryPoint); }
};
