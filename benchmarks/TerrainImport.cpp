/*
 * Times the drawing of survey points as blocks, and the reading of such blocks into a terrain.
 * DrawnSurvey starts the terrain application, makes its own drawing the current one, fills surface
 * 0 and draws it once. DrawPoints repeats the drawing, and ReadBlocks reads the blocks into
 * surface 1, which it empties after each pass.
 */
#include "host/commands/LibraryEntry.h"
#include "platform/database/Database.h"
#include "platform/editor/Application.h"
#include "platform/os/System.h"
#include "terrain/application/TerrainApplication.h"
#include "terrain/application/TerrainResources.h"
#include "terrain/commands/DrawingImport.h"
#include "terrain/commands/PointBlocks.h"

#include <benchmark/benchmark.h>

// A survey of 100,000 points drawn as blocks, and read from such blocks.
namespace {

constexpr int Points = 100'000;

class DrawnSurvey {
public:
    DrawnSurvey() {
        // The folder is found from the address of a function that lies in the module, and is set
        // before the module gets its start message.
        ZeminResources().SetFolder(ModuleFolderOf(reinterpret_cast<const void*>(&GetZeminApp)));
        PylonEntryPoint(AcRx::kInitAppMsg, nullptr);
        // ReadBack searches the model space of this same drawing, so it has to be the current one
        // before anything is drawn.
        SetCurrentDatabase(&m_drawing);
        GetZeminApp()->NewProject(true, true);
        const c_RuTrSkupTockId group = Surface(0).EnsureSkupTock(SkupTockType::FromFiles)->id;
        // Rows of 300 points, a metre apart: point 301 lies at (500001, 100001). The heights run
        // from 300 to 306.
        for (int i = 0; i < Points; ++i)
            Terrain().AddTocka(group, c_RuTrTocka({500000.0 + i % 300, 100000.0 + i / 300, 300.0 + i % 7},
                                                  true, std::to_string(i), "rob ceste"));
        Draw();
    }

    c_RuTrDatabase& Terrain() { return GetZeminApp()->GetDatabase(); }
    c_RuTrPovrsina& Surface(int index) { return *Terrain().GetPovrsine()[index]; }
    void Draw() { Surface(0).DrawGroups(); }

    int ReadBack() {
        // Block and tags are looked up under the names of the default settings, so the points are
        // found only if they were drawn with the same names.
        const c_RuTrTockaNastavitve settings;
        PointBlocks blocks;
        blocks.selection = Opened<AcDbBlockTableRecord>(m_drawing.modelSpace())->entities();
        blocks.block = settings.blockName;
        blocks.heightTag = settings.heightTag;
        blocks.nameTag = settings.nameTag;
        blocks.opisTag = settings.opisTag;
        // The range has to include the heights from 300 to 306, or the count that ReadBlocks
        // checks would fall short.
        blocks.heights = {0, 800};
        DatabaseReceiver receiver(Surface(1).EnsureSkupTock(SkupTockType::FromBlocks)->id);
        return ReadPointBlocks(blocks, receiver);
    }

private:
    AcDbDatabase m_drawing;
};

void DrawPoints(benchmark::State& state) {
    DrawnSurvey survey;
    // The constructor has drawn the points before, so this measures drawing them again.
    for (auto _ : state) survey.Draw();
    state.SetItemsProcessed(state.iterations() * Points);
}

void ReadBlocks(benchmark::State& state) {
    DrawnSurvey survey;
    for (auto _ : state) {
        if (survey.ReadBack() != Points) {
            state.SkipWithError("points are missing");
            break;
        }
        // Each pass must begin with an empty surface 1, and emptying it isn't part of reading.
        state.PauseTiming();
        survey.Terrain().ClearPovrsina(survey.Surface(1).GetId());
        state.ResumeTiming();
    }
    state.SetItemsProcessed(state.iterations() * Points);
}

BENCHMARK(DrawPoints)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadBlocks)->Unit(benchmark::kMillisecond);

}  // namespace
