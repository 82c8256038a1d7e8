/*
 * Times the import of a surface from text, its export to text, and its reading from a stored
 * record. Survey writes the text file into a temporary folder before the timing starts, and each
 * benchmark loads its surface from there. ImportText and OpenAgain fill a new surface in each
 * pass, so none finds points of the pass before.
 */
#include "terrain/surfaces/TinSurface.h"
#include "tests/TemporaryFolder.h"

#include <benchmark/benchmark.h>
#include <cmath>
#include <fstream>

// What a user waits for with a survey of a million points, on a grid as laser scans have them.
namespace {

struct Survey {
    explicit Survey(std::int64_t count) {
        std::ofstream file(path);
        // The usual six digits would lose the half metre of 500000.5.
        file.precision(10);
        const auto side = static_cast<std::int64_t>(std::sqrt(count));
        for (std::int64_t i = 0; i < count; ++i)
            file << 500000.5 + i % side << ' ' << 100000.5 + i / side << ' ' << 300 + i % 97 / 8.0 << '\n';
    }

    // The folder has to be declared before the path, which is made from it.
    const TemporaryFolder folder;
    const std::string path = folder / "survey.txt";
};

void ImportText(benchmark::State& state) {
    const Survey survey(state.range(0));
    for (auto _ : state) c_trPovrsinaCdt().ImportText(survey.path);
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

void ExportText(benchmark::State& state) {
    const Survey survey(state.range(0));
    c_trPovrsinaCdt surface;
    surface.ImportText(survey.path);
    // This writes over the imported file, which isn't needed any more, since the surface is in
    // memory.
    for (auto _ : state) surface.ExportText(survey.path);
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

void OpenAgain(benchmark::State& state) {
    const Survey survey(state.range(0));
    c_trPovrsinaCdt surface;
    surface.ImportText(survey.path);
    RecordWriter out;
    surface.Write(out);
    for (auto _ : state) {
        RecordReader in(out.Data());
        c_trPovrsinaCdt().Read(in);
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

BENCHMARK(ImportText)->Arg(1'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(ExportText)->Arg(1'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(OpenAgain)->Arg(1'000'000)->Unit(benchmark::kMillisecond);

}  // namespace
