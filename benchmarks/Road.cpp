#include "benchmarks/LongRoad.h"
#include "tests/DesignLanguage.h"

#include <benchmark/benchmark.h>

// The argument is the road's length in kilometres. Over 10 km the first may take a second and the second 100
// ms; 100 km may take 12 times as long.
namespace {

void RecalculateAndDrawPlan(benchmark::State& state) {
    const DesignLanguage language;
    c_RuRdRoadObject& road = LayRoad(1000.0 * state.range(0));
    for (auto _ : state) {
        road.RecalcPrecniAll();
        road.DrawOs(true);
    }
    state.counters["sections"] = road.GetPrProfilDefSeznam().GetCount();
}

// The first bend, so that all sections move.
void MoveOneApex(benchmark::State& state) {
    const DesignLanguage language;
    c_RuRdRoadObject& road = LayRoad(1000.0 * state.range(0));
    auto& curve = static_cast<c_RuMnKrivLokPreh&>(*road.GetOs().GetKrivinaAt(1));
    int step = 0;
    for (auto _ : state) {
        curve.BeginEdit();
        curve.SetTeme(Place(ApexSpacing, 25 - 0.1 * (++step % 50)), true);
        curve.EndEdit();
    }
}

BENCHMARK(RecalculateAndDrawPlan)->Arg(10)->Arg(100)->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(MoveOneApex)->Arg(10)->Arg(100)->Iterations(5)->Unit(benchmark::kMillisecond);

}  // namespace
