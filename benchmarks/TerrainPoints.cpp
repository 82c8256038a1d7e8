/*
 * Times adding points to a terrain database, removing them in random order, and reading the
 * database back from its record. All three start from a Survey, which fills a database and keeps
 * the ids of its points. They run with 100,000 and with 4,000,000 points, and the reported points
 * per second make the two sizes comparable.
 */
#include "terrain/model/TerrainDatabase.h"

#include <benchmark/benchmark.h>
#include <algorithm>
#include <random>

// A survey on a grid, the hardest case for anything that tells points apart by their coordinates. The time
// for a point must stay about the same from a small to a large terrain.
namespace {

struct Survey {
    explicit Survey(std::int64_t count) {
        // Rounded down: 100,000 points give rows of 316 and a last row that is only partly filled,
        // 4,000,000 give a full square of 2000.
        const auto side = static_cast<std::int64_t>(std::sqrt(count));
        const c_RuTrPovrsinaId id = database.AddPovrsina(std::make_unique<c_RuTrPovrsina>());
        const c_RuTrSkupTockId group = database.FindPovrsina(id)->EnsureSkupTock(SkupTockType::FromFiles)->id;
        for (std::int64_t i = 0; i < count; ++i)
            points.push_back(database.AddTocka(
                group, c_RuTrTocka({500000.0 + i % side, 100000.0 + i / side, 300.0}, true)));
    }

    c_RuTrDatabase database;
    c_RuTrTockaIdArray points;
};

void AddPoints(benchmark::State& state) {
    // The survey is a temporary, so the time includes its destruction.
    for (auto _ : state) Survey(state.range(0));
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

void RemovePointsOneByOne(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        Survey survey(state.range(0));
        // Removal in the order of insertion could favour some containers. The fixed seed gives the
        // same order in each run.
        std::shuffle(survey.points.begin(), survey.points.end(), std::mt19937(1));
        state.ResumeTiming();
        for (const c_RuTrTockaId& id : survey.points) survey.database.RemoveTocka(id);
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

void ReadProject(benchmark::State& state) {
    RecordWriter out;
    Survey(state.range(0)).database.Write(out);
    for (auto _ : state) {
        // Reading uses a reader up, so each pass takes a new one over the same bytes.
        RecordReader in(out.Data());
        c_RuTrDatabase().Read(in);
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
}

BENCHMARK(AddPoints)->Arg(100'000)->Arg(4'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(RemovePointsOneByOne)->Arg(100'000)->Arg(4'000'000)->Unit(benchmark::kMillisecond);
BENCHMARK(ReadProject)->Arg(100'000)->Arg(4'000'000)->Unit(benchmark::kMillisecond);

}  // namespace
