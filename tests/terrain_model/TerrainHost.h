#pragma once

#include "host/commands/LibraryEntry.h"
#include "platform/os/System.h"
#include "terrain/drawing/EntityLinks.h"
#include "terrain/surfaces/SurfaceList.h"
#include "tests/TestHost.h"
#include "tests/terrain_model/TestLanguage.h"

// A host with an empty drawing and a new terrain project, whose database has one surface. Block drawings are
// those that the program comes with.
class TerrainHost : public TestHost {
public:
    TerrainHost() {
        ZeminResources().SetFolder(ModuleFolderOf(reinterpret_cast<const void*>(&GetZeminApp)));
        PylonEntryPoint(AcRx::kInitAppMsg, nullptr);
        RegisterZeminRegApp();
        c_trPovrsinaList::Create();
        GetZeminApp()->NewProject(true, false);
    }
    ~TerrainHost() {
        GetZeminApp()->NewProject(false, false);
        c_trPovrsinaList::Destroy();
        PylonEntryPoint(AcRx::kUnloadAppMsg, nullptr);
    }

    c_RuTrDatabase& Terrain() const { return GetZeminApp()->GetDatabase(); }
    c_RuTrPovrsina& Surface() const { return *Terrain().GetDefaultPovrsina(); }

private:
    TestLanguage m_language;
};
