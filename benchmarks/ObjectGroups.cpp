#include "host/AcListObjects.h"
#include "host/AcListProjects.h"
#include "host/ObjectArxGraphInt.h"
#include "host/ObjectGroup.h"
#include "platform/database/DrawingFile.h"

#include <benchmark/benchmark.h>

#include <filesystem>

// What it costs to draw, to draw again, to save and to open a picture of many lines: the triangles of a large
// terrain.
namespace {

class Drawing {
public:
    Drawing() {
        Ruvi_AcListObjects::rxInit();
        Ruvi_AcListProjects::rxInit();
        SetCurrentDatabase(&m_database);
    }
    AcDbDatabase& Database() { return m_database; }

    void DrawPicture(std::int64_t lines) {
        c_ObjectGroupGuard group("Terrain", 28, 1, 0);
        group.EraseGroup();
        for (std::int64_t i = 0; i < lines; ++i)
            GetGraphicalInterface().AddLine({double(i), 0, 300.25}, {double(i), 5, 301.5}, "TRIANGLES", 3,
                                            "");
    }

private:
    AcDbDatabase m_database;
};

void DrawGroup(benchmark::State& state) {
    for (auto _ : state) Drawing().DrawPicture(state.range(0));
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

void DrawGroupAgain(benchmark::State& state) {
    Drawing drawing;
    drawing.DrawPicture(state.range(0));
    for (auto _ : state) drawing.DrawPicture(state.range(0));
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

void SaveAndOpenGroup(benchmark::State& state) {
    Drawing drawing;
    drawing.DrawPicture(state.range(0));
    const std::string file = std::filesystem::temp_directory_path() / "object-groups.dxf";
    std::string error;
    for (auto _ : state) {
        if (!WriteDrawing(drawing.Database(), file, error) || !ReadDrawing(file, error))
            state.SkipWithError(error.c_str());
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
    std::filesystem::remove(file);
}

BENCHMARK(DrawGroup)->Arg(50'000)->Arg(200'000)->Unit(benchmark::kMillisecond);
BENCHMARK(DrawGroupAgain)->Arg(50'000)->Arg(200'000)->Unit(benchmark::kMillisecond);
BENCHMARK(SaveAndOpenGroup)->Arg(50'000)->Arg(200'000)->Unit(benchmark::kMillisecond);

}  // namespace
