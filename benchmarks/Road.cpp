#include "benchmarks/LongRoad.h"
#include "tests/DesignLanguage.h"

#include <benchmark/benchmark.h>

// The first argument is the road's length in kilometres. Over 10 km the first may take a second and the
// second 100 ms, also with many lanes (its second argument), widened curves and drawn sheets; 100 km may take
// 12 times as long.
namespace {

void RecalculateAndDrawPlan(benchmark::State& state) {
    const DesignLanguage language;
    c_RuRdRoadObject& road = LayRoad(1000.0 * state.range(0));
    for (auto _ : state) {
        road.RecalcPrecniAll();
        road.DrawOs(true);
    }
    state.counters["sections"] = road.GetPrProfilDefSeznam().GetCount();
    DeleteCurrentWorkspace();
}

// The first bend, so that all sections move. Their sheets wait for the end of the command.
void MoveOneApex(benchmark::State& state) {
    const DesignLanguage language;
    c_RuRdRoadObject& road = LayRoad(1000.0 * state.range(0));
    if (const auto lanes = static_cast<int>(state.range(1))) BuildOut(road, lanes);
    auto& curve = static_cast<c_RuMnKrivLokPreh&>(*road.GetOs().GetKrivinaAt(1));
    int step = 0;
    for (auto _ : state) {
        curve.BeginEdit();
        curve.SetTeme(Place(ApexSpacing, 25 - 0.1 * (++step % 50)), true);
        curve.EndEdit();
    }
    DeleteCurrentWorkspace();
}

void MoveOneGradeBreak(benchmark::State& state) {
    const DesignLanguage language;
    c_RuRdRoadObject& road = LayRoad(1000.0 * state.range(0));
    BuildOut(road, static_cast<int>(state.range(1)));
    int step = 0;
    for (auto _ : state) {
        {
            const DocumentLock command;
            EditCurve<c_RuMnKrivVertLom>(road.GetNiveleta(), 1, [&](auto& gradeBreak) {
                gradeBreak.SetVisina(302 - 0.1 * (++step % 50), true);
            });
        }
        road.DrawWhatWaits();
    }
    DeleteCurrentWorkspace();
}

BENCHMARK(RecalculateAndDrawPlan)->Arg(10)->Arg(100)->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(MoveOneApex)
    ->Args({10, 0})
    ->Args({10, 20})
    ->Args({100, 0})
    ->Iterations(5)
    ->Unit(benchmark::kMillisecond);
BENCHMARK(MoveOneGradeBreak)->Args({10, 20})->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
