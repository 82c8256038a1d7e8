/*
 * Times the import and the export of a generated text file, which Survey writes before the timing
 * starts.
 */
#include "platform/os/Files.h"
#include "platform/os/Format.h"
#include "terrain/application/TerrainApplication.h"
#include "tests/TemporaryFolder.h"

#include <benchmark/benchmark.h>

// A survey of a million points as a text file, into the terrain database and back.
namespace {

struct Survey {
    Survey() {
        std::string lines;
        // Columns repeat after 1000 points and rows then step by one: point 1234 lies at
        // 500234.125, 100001.500.
        for (int i = 0; i < 1'000'000; ++i)
            lines += FormatText("T%d %.3lf %.3lf %.3lf teren\n", i, 500000.125 + i % 1000,
                                100000.5 + i / 1000, 300.25);
        SaveFile(path, lines);
    }

    // Must stay declared before path, which is initialised from it.
    TemporaryFolder folder;
    std::string path = folder / "survey.txt";
};

c_RuTrPovrsinaId NewSurface(c_ZeminApp& app) {
    app.NewProject(false, false);
    return app.GetDatabase().AddPovrsina(std::make_unique<c_RuTrPovrsina>());
}

void ImportPoints(benchmark::State& state) {
    const Survey survey;
    c_ZeminApp app;
    // Each import gets a new project and surface, whose creation is timed too.
    for (auto _ : state) app.ImportPointsFile(NewSurface(app), survey.path);
}

void ExportPoints(benchmark::State& state) {
    const Survey survey;
    c_ZeminApp app;
    const c_RuTrPovrsinaId surface = NewSurface(app);
    app.ImportPointsFile(surface, survey.path);
    // Writes over the survey file, which is no longer needed once imported.
    for (auto _ : state) app.ExportPointsFile(surface, survey.path);
}

BENCHMARK(ImportPoints)->Unit(benchmark::kMillisecond);
BENCHMARK(ExportPoints)->Unit(benchmark::kMillisecond);

}  // namespace
